/*
 * Shows a fixed set of portraits in a grid and applies the one the player confirms. A tap on a
 * cell posts a notification with the portrait's name; the cells react by moving the mark, and the
 * dialog by storing the name in `m_selected` and showing a price if one is due. Nothing changes on
 * the server until the player presses the button. `onChangeClick` then chooses between a free
 * change, a purchase and the use of a portrait item.
 */
#include "Classes/view/popup/lord/profile/ChangePicView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/store/use/UseToolView.h"

namespace game {

namespace {
const ViewEntry<ChangePicView> s_entry(
    "ChangePicView", [] { return ChangePicView::create(); }, true);

// The order here is the order in the grid. The names have no file extension; `isWorn` adds ".png"
// before it compares.
constexpr const char* portraits[] = {"g044", "g024", "g026", "g015", "g032", "g008", "g038", "g012", "g007", "g045"};
constexpr const char* portraitTapped = "on_pic_click";
constexpr int beforeDimmedLayer = 0;
constexpr unsigned columns = 4;
constexpr float headSide = 112;

bool isWorn(const std::string& name) { return name + ".png" == data()->playerInfo.getPic(); }
bool isOwned(const std::string& name) { return generals()->ifHasHeadPicById(CCCommonUtils::getIndexByPic(name)); }
// Gold is due only if the portrait is neither worn nor owned and the player has no portrait item
// that could pay for it.
bool isForSale(const std::string& name) { return !isWorn(name) && !isOwned(name) && toolInfo(itemIds::portrait).getCNT() < 1; }

/// Table cell for one portrait.
class ChangePicCell : public TableViewCell, public LayoutOwner {
public:
    static ChangePicCell* create() { return initialised(new ChangePicCell); }
    bool init() override {
        if (!TableViewCell::init() || !CCBLoadFile("ChangePicCell", this, this)) return false;
        // The handler reads `m_name` at the moment of the tap, so a cell that the table has reused
        // posts its current portrait and not its first one.
        TapArea::addTo(
            m_clickNode, [this] { post(portraitTapped, String::create(m_name)); }, steadyFinger, beforeDimmedLayer, false);
        news()->addObserver(this, &ChangePicCell::clickHead, portraitTapped);
        return true;
    }
    // Also called for reused cells, so it sets the name, the picture and the mark afresh each
    // time.
    void setData(const std::string& name, bool isMarked) {
        m_name = name;
        PlayerHead::showIn(m_head, headSide, name);
        m_selectNode->setVisible(isMarked);
    }

private:
    // The cells on view receive the tap of any one of them: the tapped cell shows its mark and the
    // others hide theirs. Posts under `portraitTapped` must carry a String, as the cast here isn't
    // checked.
    void clickHead(Object* name) { m_selectNode->setVisible(static_cast<String*>(name)->text() == m_name); }
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_head, m_selectNode, m_clickNode); }

    std::string m_name;
    CCSafeObject<Node> m_head, m_selectNode, m_clickNode;
};
}

ChangePicView* ChangePicView::create() { return initialised(new ChangePicView); }

bool ChangePicView::init() {
    if (!initWithLayout("ChangePicView")) return false;
    m_titleText->setString(lang(texts::choosePortrait));
    CCCommonUtils::setButtonTitle(m_changeBtn, lang(texts::ok));
    addGrid(m_listContainer, this);
    onTapBeside(m_viewBg);
    return true;
}

void ChangePicView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_viewBg, m_changeBtn, m_titleText, m_priceText);
    layout.selector("onChangeClick", this, &ChangePicView::onChangeClick).selector("onCloseClick", this, &ChangePicView::onCloseClick);
}

void ChangePicView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &ChangePicView::onPicClick, portraitTapped);
}

// The price line is cleared for a portrait that costs no gold, so the price of an earlier
// selection doesn't linger.
void ChangePicView::onPicClick(Object* name) {
    m_selected = static_cast<String*>(name)->text();
    const int price = CCCommonUtils::getGoldBuyItem(itemIds::portrait);
    m_priceText->setString(isForSale(m_selected) ? lang("client.portraitCosts", CC_CMDITOA(price)) : "");
}

void ChangePicView::onChangeClick(Object*, ControlEvent) {
    // The dialog closes whatever the outcome, even if no portrait has been tapped.
    closeSelf();
    if (m_selected.empty()) return;
    if (isWorn(m_selected))
        flyHintById(texts::alreadySelected);
    else if (isOwned(m_selected))
        request::changeToOwnedPortrait(CCCommonUtils::getIndexByPic(m_selected));
    else if (isForSale(m_selected))
        popups()->openPage(UseToolView::create("change.pic", rowOf({{"pic", m_selected}}), texts::selectPortrait));
    else
        items()->useItemChangePic(itemIds::portrait, m_selected);
}

// Rounds up, so that a partly filled row counts: 10 portraits in 4 columns give (10 + 3) / 4 = 3
// rows.
unsigned ChangePicView::numberOfCellsInTableView(CCMultiColTableView*) { return (std::size(portraits) + columns - 1) / columns; }

unsigned ChangePicView::numberOfGridsInCell(CCMultiColTableView*) { return columns; }

TableViewCell* ChangePicView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The last row has free places: with 10 portraits, indexes 10 and 11 get no cell.
    if (index >= std::size(portraits)) return nullptr;
    auto* cell = static_cast<ChangePicCell*>(table->dequeueGrid());
    if (!cell) cell = ChangePicCell::create();
    const std::string name = portraits[index];
    // Until the first tap the mark is on the portrait in use, afterwards on the selected one.
    // Working this out here keeps the mark right for cells that were out of view when the tap was
    // posted.
    cell->setData(name, m_selected.empty() ? isWorn(name) : name == m_selected);
    return cell;
}

}

/*
 * Shows the players blocked in chat, one per line, straight from the list in the global data. The
 * page keeps no copy: `refreshView` reloads the table and sets the label for an empty list, both
 * on entering and whenever "refreshShieldPanel" is posted. A tap on a row's button sends a request
 * with that row's player id, and the row itself stays until the list has changed and the table is
 * reloaded.
 */
#include "Classes/view/popup/account/ShieldUnlockPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/guiExt/PlayerHead.h"

namespace game {

namespace {
Ref<ShieldInfo> samplePlayer() { return adopt(new ShieldInfo(rowOf({{"uid", "7"}, {"name", "Loud Harold"}, {"abbr", "OAK"}}))); }

const ViewEntry<ShieldUnlockPopUpView> s_entry("ShieldUnlockPopUpView", [] {
    // Adds the sample only to an empty list, so that the page has at least one row when it is
    // opened through this entry.
    if (!data()->chatShieldInfo.list->count()) data()->chatShieldInfo.list->addObject(samplePlayer());
    return ShieldUnlockPopUpView::create();
});

constexpr float headSide = 96;

/// Table row for one blocked player.
class ShieldUnlockCellView : public TableViewCell, public LayoutOwner {
public:
    static ShieldUnlockCellView* create(const ShieldInfo* player) { return initialised(new ShieldUnlockCellView, player); }
    bool init(const ShieldInfo* player) {
        Node* layout = TableViewCell::init() ? CCBLoadFile("ShieldUnlockCellBG", this, this) : nullptr;
        if (!layout) return false;
        setContentSize(layout->getContentSize());
        // Set once here and not in `setCellData`, because the title is the same for every player.
        CCCommonUtils::setButtonTitle(m_unBlockBtn, lang(texts::unblock));
        setCellData(player);
        return true;
    }
    void setCellData(const ShieldInfo* player) {
        // The id is copied because the tap comes later and needs nothing else of the player.
        // Recycling the cell overwrites it, so the button acts on the player now shown.
        m_uid = player->uid;
        PlayerHead::showIn(m_picContainer, headSide, player->pic, player->uid, player->picVer);
        m_nameText->setString(nameWithAlliance(player->name, player->abbr, " "));
    }

private:
    using TableViewCell::init;
    void onUnBlockClick(Object*, ControlEvent) { request::unblockInChat(m_uid, Outcome(this).blocking()); }
    void bindLayout(LayoutBinder& layout) override {
        BIND_MEMBERS(layout, m_nameText, m_picContainer, m_unBlockBtn);
        layout.selector("onUnBlockClick", this, &ShieldUnlockCellView::onUnBlockClick);
    }

    std::string m_uid;
    CCSafeObject<CCLabelZDTTF> m_nameText;
    CCSafeObject<Node> m_picContainer;
    CCSafeObject<Button> m_unBlockBtn;
};

const ViewEntry<ShieldUnlockCellView> s_row("ShieldUnlockCellView", [] { return ShieldUnlockCellView::create(samplePlayer()); });
}

ShieldUnlockPopUpView* ShieldUnlockPopUpView::create() { return initialised(new ShieldUnlockPopUpView); }

bool ShieldUnlockPopUpView::init() {
    if (!initWithLayout("ShieldUnLockView")) return false;
    setShowUItype(HudPage);
    // Done before the grid is made in this container, so that the grid starts from the stretched
    // size.
    stretchToWindow({m_container});
    m_emptyLabel->setString(lang(texts::noPlayerIsBlocked));
    m_table = addGrid(m_container, this);
    return true;
}

void ShieldUnlockPopUpView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_container, m_emptyLabel); }

void ShieldUnlockPopUpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::unblock));
    news()->addObserver(this, &ShieldUnlockPopUpView::refreshView, "refreshShieldPanel");
    // The observer hears only of later changes, so the first fill has to be done here.
    refreshView();
}

void ShieldUnlockPopUpView::refreshView(Object*) {
    reloadInPlace(m_table);
    // Uses the same count as the table, so the label and the rows cannot contradict each other.
    m_emptyLabel->setVisible(numberOfCellsInTableView(m_table) == 0);
}

unsigned ShieldUnlockPopUpView::numberOfCellsInTableView(CCMultiColTableView*) { return data()->chatShieldInfo.list->count(); }

TableViewCell* ShieldUnlockPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // With one player per line, the grid index is also the index in the list. The cast requires
    // that the list holds nothing but `ShieldInfo` objects.
    const auto* player = static_cast<ShieldInfo*>(data()->chatShieldInfo.list->objectAtIndex(index));
    if (!player) return nullptr;
    auto* cell = static_cast<ShieldUnlockCellView*>(table->dequeueGrid());
    if (!cell) return ShieldUnlockCellView::create(player);
    cell->setCellData(player);
    return cell;
}

}

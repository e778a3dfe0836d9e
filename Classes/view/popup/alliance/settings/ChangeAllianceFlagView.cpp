/*
 * Shows the flags in a grid and requests the chosen one for the alliance. A tap on a cell posts
 * on_pic_click with the flag's name; the view stores it in m_chosen and the cells on screen set
 * their frames by it, so neither side calls the other. The button closes the dialog at once, and
 * the alliance's record is written only when the change is granted.
 */
#include "Classes/view/popup/alliance/settings/ChangeAllianceFlagView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"

namespace game {

namespace {
constexpr int listPriority = 1;
constexpr Size cellSize{100, 100};

const ViewEntry<ChangeAllianceFlagView> s_entry(
    "ChangeAllianceFlagView", [] { return ChangeAllianceFlagView::create(); }, true);
}

ChangeAllianceFlagView* ChangeAllianceFlagView::create() { return initialised(new ChangeAllianceFlagView); }

bool ChangeAllianceFlagView::init() {
    if (!initWithLayout("ChangeAllianceFlagView")) return false;
    const bool isFree = ownAlliance().iconChangeCount == 0;
    m_chosen = ownAlliance().icon;
    m_titleText->setString(lang(texts::chooseFlag));
    // While no flag change is on record, the button carries the title and the price node is
    // hidden; later the title is blank and the price node shows.
    fitButtonTitle(m_changeBtn, isFree ? lang(texts::change) : "");
    m_goldNode->setVisible(!isFree);
    m_btnTxt->setString(lang(texts::change));
    m_goldTxt->setString(CC_CMDITOA(allianceScreens::flagPrice()));
    addGrid(m_listContainer, this)->setTouchPriority(listPriority);
    onTapBeside(m_viewBg);
    return true;
}

void ChangeAllianceFlagView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_viewBg, m_goldNode, m_titleText, m_goldTxt, m_btnTxt, m_changeBtn);
    layout.selector("onChangeClick", this, &ChangeAllianceFlagView::onChangeClick);
}

void ChangeAllianceFlagView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &ChangeAllianceFlagView::onPicClick, "on_pic_click");
}

TableViewCell* ChangeAllianceFlagView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    table->dequeueGrid();
    // The name takes a two-digit number counted from 1: index 0 gives Alliance_symbol001 and index
    // 35, the last of the 6 by 6 grid, Alliance_symbol036. The padding holds for numbers up to 99;
    // a third digit would make 2 - size() wrap around.
    const std::string number = CC_ITOA(index + 1), name = "Alliance_symbol0" + std::string(2 - number.size(), '0') + number;
    // A cell created while the grid scrolls has missed earlier messages, so it gets its frame
    // state from m_chosen.
    return ChangeAllianceFlagCell::create(name, name == m_chosen);
}

void ChangeAllianceFlagView::onPicClick(Object* object) {
    if (const auto* name = dynamic_cast<String*>(object)) m_chosen = name->stringValue();
}

void ChangeAllianceFlagView::onChangeClick(Object*, ControlEvent) {
    // The dialog is closed without waiting for the answer, so the handler keeps its own copy of
    // the name and Outcome() is given no owner.
    const auto changed = [name = m_chosen] {
        ownAlliance().icon = name;
        post("msg_change_alliance_icon");
    };
    if (m_chosen == ownAlliance().icon)
        flyHintById(texts::alreadySelected);
    else if (!m_chosen.empty())
        request::changeAllianceFlag(CCCommonUtils::getIndexByPic(m_chosen), Outcome().granted(changed));
    closeSelf();
}

ChangeAllianceFlagCell* ChangeAllianceFlagCell::create(const std::string& name, bool isChosen) {
    return initialised(new ChangeAllianceFlagCell, name, isChosen);
}

bool ChangeAllianceFlagCell::init(const std::string& name, bool isChosen) {
    const Point middle(cellSize.width / 2, cellSize.height / 2);
    m_name = name;
    setContentSize(cellSize);
    allianceWidgets::showPicture(this, name + ".png")->setPosition(middle);
    m_frame = CCLoadSprite::createScale9Sprite("rect.png");
    m_frame->setContentSize(cellSize);
    m_frame->setPosition(middle);
    m_frame->setVisible(isChosen);
    // The negative order draws the frame behind the flag.
    addChild(m_frame, -1);
    TapArea::addTo(
        this, [name] { post("on_pic_click", String::create(name)); }, steadyFinger, listPriority, false);
    return true;
}

void ChangeAllianceFlagCell::onEnter() {
    TableViewCell::onEnter();
    news()->addObserver(this, &ChangeAllianceFlagCell::onPicClick, "on_pic_click");
}

void ChangeAllianceFlagCell::onExit() {
    news()->removeAllObservers(this);
    TableViewCell::onExit();
}

void ChangeAllianceFlagCell::onPicClick(Object* object) {
    // Each listening cell compares the name, so one message shows the new frame and hides the old
    // one.
    if (const auto* name = dynamic_cast<String*>(object)) m_frame->setVisible(name->stringValue() == m_name);
}

}

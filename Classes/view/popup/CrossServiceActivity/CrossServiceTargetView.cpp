/*
 * Drives a page with four tabs, of which the two rankings share one table and one node. After init
 * has loaded the layout and attached the table, showTab switches the visible node, rebuilds the
 * target list when needed and rewrites the text lines. The table asks this class for its rows:
 * placeAt turns a table index into a place or into the row of buttons, and
 * ActivityRankCell::setData shows the part of the row that fits. Reward buttons in both kinds of
 * row lead to openRewards.
 */
#include "Classes/view/popup/CrossServiceActivity/CrossServiceTargetView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/score/ActivityRewardView.h"

namespace game {

namespace {
// Places count from 0, so the negative buttonRow cannot be mistaken for one.
constexpr int targets = 5, places = 9, topPlaces = 3, buttonRow = -1;

// Indexes 0 to 8 are the places themselves; index 9, the last row, becomes -1.
int placeAt(long index) { return index < places ? static_cast<int>(index) : buttonRow; }

void openRewards() { openDialog(ActivityRewardView::create(events()->allianceRewards, ActivityRewardView::OfAlliances, usualRewardRanks)); }
}

CrossServiceTargetView* CrossServiceTargetView::create() { return initialised(new CrossServiceTargetView); }

bool CrossServiceTargetView::init() {
    if (!loadEventPage(this, "CrossServiceTargetView")) return false;
    const char* const titles[] = {texts::warTargets, texts::lordsInWar, texts::kingdomsInWar, texts::warRules};
    // The enum value indexes both the titles and m_tabs, so the enum, this array and the layout's
    // four buttons must keep one order.
    for (int tab = Targets; tab <= Rules; ++tab) fitButtonTitle(m_tabs[tab], lang(titles[tab]));
    fitButtonTitle(m_exitBtn, lang(texts::returnHome));
    m_titleLabel->setString(lang(texts::warRules));
    m_infoTxt->setString(lang(texts::howCitiesFightAbroad));
    m_timeTxt->setString(lang(texts::hoursLeft, "22"));
    addTable(m_tableNode, this);
    // Needs the bound tabs and nodes, and sets the starting visibility of the three content nodes.
    showTab(Targets);
    return true;
}

void CrossServiceTargetView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_exitBtn, m_tableNode, m_scNode, m_rankNode, m_introNode, m_timeTxt, m_titleLabel, m_infoTxt);
    layout.members("m_tab", m_tabs).members("m_txt", m_lines);
    layout.selector("onTabClick", this, &CrossServiceTargetView::onTabClick)
        .selector("onClickExitBtn", this, &CrossServiceTargetView::onClickExitBtn);
}

void CrossServiceTargetView::onEnter() {
    PopupBaseView::onEnter();
    // The title belongs to the HUD and not to this page, so it is set at each entry. Setting it
    // once in init would leave another page's title there when this one comes back.
    setTitleName(lang(texts::warOfKingdoms));
}

void CrossServiceTargetView::showTab(int tab) {
    // The first row holds the player's own figures, the second those of the kingdom.
    const char* const lines[][3] = {{texts::yourWarPoints, texts::yourWarRank, texts::yourVictories},
                                    {texts::kingdomsPoints, texts::kingdomsWarRank, texts::kingdomsVictories}};
    selectTab(m_tabs, tab);
    m_scNode->setVisible(tab == Targets);
    // Both rankings show the same node; the text lines below are what tells them apart.
    m_rankNode->setVisible(tab == Lords || tab == Kingdoms);
    m_introNode->setVisible(tab == Rules);
    if (tab == Targets) freshScrollView();
    for (std::size_t i = 1; i < m_lines.size(); ++i) m_lines[i]->setString(lang(lines[tab == Kingdoms][i - 1], "2"));
}

void CrossServiceTargetView::freshScrollView() {
    std::vector<Node*> rows;
    for (int i = 0; i < targets; ++i) rows.push_back(ActivityTargetCell::create(m_tableNode));
    RowList* list = RowList::create(m_scNode->getContentSize());
    list->setRows(rows, 0);
    // Removes the list from the previous visit to this tab; otherwise the lists would pile up in
    // the node.
    m_scNode->removeAllChildren();
    m_scNode->addChild(list);
}

// One more than the places, for the row of buttons at the end.
long CrossServiceTargetView::numberOfCellsInTableView(TableView*) { return places + 1; }

// The button row has place -1, which is also below topPlaces. Indexes 0 to 2 and 9 are therefore
// 105 high, and indexes 3 to 8 are 70 high.
Size CrossServiceTargetView::tableCellSizeForIndex(TableView*, long index) { return Size(640, placeAt(index) < topPlaces ? 105 : 70); }

TableViewCell* CrossServiceTargetView::tableCellAtIndex(TableView* table, long index) {
    // The cast holds because this method gives the table no other type of cell. A reused cell may
    // have shown another kind of row, so setData has to switch the visible parts again.
    auto* cell = static_cast<ActivityRankCell*>(table->dequeueCell());
    if (!cell) return ActivityRankCell::create(placeAt(index), m_tableNode);
    cell->setData(placeAt(index));
    return cell;
}

// The button's tag is taken as a Tab value, so the layout's tags must run from 0 to 3 in the order
// of the enum.
void CrossServiceTargetView::onTabClick(Object* sender, ControlEvent) { showTab(static_cast<Node*>(sender)->getTag()); }

void CrossServiceTargetView::onClickExitBtn(Object*, ControlEvent) {
    (new CSALeaveCommand)->sendAndRelease(Outcome().disabling(m_exitBtn));
}

// The row for one target

ActivityTargetCell* ActivityTargetCell::create(Node*) { return initialised(new ActivityTargetCell); }

bool ActivityTargetCell::init() {
    if (!loadEventRow(this, "ActivityTargetCell")) return false;
    m_nameTxt->setString(lang("client.winPoints"));
    fitButtonTitle(m_rwdBtn, lang(texts::rewardsTitle));
    return true;
}

void ActivityTargetCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_rwdBtn);
    layout.selector("onClickRwdBtn", this, &ActivityTargetCell::onClickRwdBtn);
}

void ActivityTargetCell::onClickRwdBtn(Object*, ControlEvent) { openRewards(); }

// The row for one place in a ranking

ActivityRankCell* ActivityRankCell::create(int place, Node*) { return initialised(new ActivityRankCell, place); }

bool ActivityRankCell::init(int place) {
    if (!loadEventRow(this, "ActivityRankCell")) return false;
    fitButtonTitle(m_btn1, lang(texts::pastWars));
    fitButtonTitle(m_btn2, lang(texts::rankingRewards));
    // Uses the same path as a reused cell, so new and recycled rows look alike. It must follow the
    // loading of the layout, which binds the nodes it switches.
    setData(place);
    return true;
}

void ActivityRankCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_top3Node, m_numspr, m_icon, m_sTxt, m_nameTxt2, m_scoreTxt2, m_normalNode, m_numTxt, m_nameTxt1, m_scoreTxt1,
                 m_btnNode, m_btn1, m_btn2);
    layout.selector("onRewardClick", this, &ActivityRankCell::onRewardClick);
}

// Makes exactly one of three nodes visible: -1 shows the buttons, 0 to 2 the row with a medal, and
// 3 or more the plain row.
void ActivityRankCell::setData(int place) {
    constexpr float faceSide = 61;
    const bool isTop = place >= 0 && place < topPlaces;
    m_btnNode->setVisible(place == buttonRow);
    m_top3Node->setVisible(isTop);
    m_normalNode->setVisible(place >= topPlaces);
    (isTop ? m_nameTxt2 : m_nameTxt1)->setString(isTop ? "test2" : "test1");
    (isTop ? m_scoreTxt2 : m_scoreTxt1)->setString("10000");
    (isTop ? m_sTxt : m_numTxt)->setString(CC_ITOA(place));
    // The medal and the picture are set for the top places alone; the other rows are finished
    // here.
    if (!isTop) return;
    // Places count from 0, but the medal of the first place has the number 2 in its file name.
    if (SpriteFrame* medal = CCLoadSprite::getSF(text::format("Alliance_Ranking%d.png", place + 2))) m_numspr->setDisplayFrame(medal);
    showPicture(m_icon, "g015.png", faceSide);
}

void ActivityRankCell::onRewardClick(Object*, ControlEvent) { openRewards(); }

}

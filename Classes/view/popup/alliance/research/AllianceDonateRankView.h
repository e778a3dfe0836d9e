/*
 * Declares a ranking page with three spans of time and the row it shows. The page remembers which
 * tab is shown and which tabs have been requested, and m_rows holds the list on display. The table
 * reads its number of rows and its cells from m_rows, so each change of that vector goes with a
 * reload.
 */
#pragma once

#include <array>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceDonateInfo.h"
#include "Classes/net/RequestInterval.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// Ranking of the members by their donations. Unused in the game.
class AllianceDonateRankView : public AllianceListPage {
public:
    static AllianceDonateRankView* create(int tab);
    bool init() override;
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rows.size()); }
    Size cellSizeForTable(TableView*) override { return {620, 100}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    // The values serve as indexes into the tab buttons, the request flags and the table of titles
    // and messages, so they have to run from 0 without gaps.
    enum Tab { Today, ThisWeek, Ever };

    void bindLayout(LayoutBinder& layout) override;
    void ask();
    void updateInfo(Object* = nullptr);
    void refreshDataByUid(Object* uid);
    void onTimer(float);
    void onTabClick(Object* sender, ControlEvent event);

    Tab m_shownTab = Today;
    // One flag for each Tab; a further tab needs a larger array.
    std::array<bool, 3> m_wasAsked{};
    // Spaces out the requests that the countdown sends once its time has passed.
    RequestInterval m_interval;
    std::vector<Ref<AllianceDonateInfo>> m_rows;

    // Nodes from the layout
    std::vector<CCSafeObject<Button>> m_tab;
    CCSafeObject<CCLabelZD> m_timeTitleText, m_timeLeftText, m_textTitle1, m_textTitle2, m_textTitle3;
    CCSafeObject<Node> m_timeNode;
};

/// Row for one member. A tap opens the player's own profile, or a menu of actions on another member.
class AllianceDonateRankCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceDonateRankCell* create(AllianceDonateInfo* member, long position);
    bool init(AllianceDonateInfo* member, long position);
    void setData(AllianceDonateInfo* member, long position);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTap();

    Ref<AllianceDonateInfo> m_member;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_numText, m_text1, m_text2, m_text3;
    // Used from index 1: the medals take 1 to 3, and m_sprBG also has the ground of the player's
    // own row at 4.
    std::vector<CCSafeObject<Node>> m_numspr, m_sprBG;
    CCSafeObject<Node> m_headNode, m_rankNode, m_hintBGNode, m_selfheadSpr, m_otherheadSpr;
};

}

/*
 * Declares a popup that is also the data source of its own table, whose three callbacks answer
 * from m_events. m_total and m_isAsking steer the loading of that log: the first tells when it is
 * complete, the second keeps a second request from starting while one is running.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AllianceEventInfo;
class AllianceInfo;
class CCLabelZD;
class PullToLoad;

/// Alternative main page of the alliance. Unused in the game: players see `AllianceInfoPopupView`.
class AllianceInfoView : public LayoutPopup, public TableViewDataSource {
public:
    static AllianceInfoView* create(AllianceInfo* alliance);
    bool init(AllianceInfo* alliance);
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void setTexts();
    void addLists();
    void makeIconsTappable();
    void showLog(bool isShown);
    void onArrowBtnClick(Object* sender, ControlEvent event);

    void callMore();
    void getCallData(Object* log);
    void listEvents();
    // The entry shown just above the given row: row 3 gets m_events[2], row 0 gets null because
    // nothing is newer. Correct only while m_events is sorted with the newest first.
    const AllianceEventInfo* newerThan(long index) const { return index > 0 ? m_events[index - 1].get() : nullptr; }

    // The default argument lets init() call the same method that later serves as the observer of a
    // notification.
    void changeAllicaneIcon(Object* object = nullptr);
    void updateAnnounce(Object* object);
    void updateAllianceEvent(Object* object);

    CCSafeObject<AllianceInfo> m_alliance;
    std::vector<CCSafeObject<AllianceEventInfo>> m_events;  // entries of the log, newest first
    int m_total = -1;                                       // length of the whole log; -1 until the server has sent it
    CCSafeObject<TableView> m_log;
    CCSafeObject<PullToLoad> m_pull;
    bool m_isAsking = false;

    // Nodes from the layout
    CCSafeObject<Node> m_allianceIcon, m_EditNode, m_announceNode, m_funList, m_eventNode, m_btnArrow, m_bottomNode;
    CCSafeObject<Node> m_mailSpr, m_inviteSpr, m_memberSpr, m_managerSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_leaderTxt, m_powerTxt, m_membersTxt, m_language, m_mailTxt, m_inviteTxt, m_memberTxt, m_managerTxt;
};

}

/*
 * Declares the dialog that pages through an event's rankings and is also the data source of its
 * own table. The table sees only m_rows, the places of the page at m_page.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Dialog to browse the rankings of an event's previous runs. The last page is the current run.
class ActivityHistoryView : public PopupBaseView, public LayoutOwner, public TableViewDataSource {
public:
    // AsKnown shows what the event object already holds. AskServer requests the history first and
    // fills the dialog when the answer is announced.
    enum Mode { AsKnown = 0, AskServer = 1 };
    /// Creates the dialog; returns null if `event` is null.
    static ActivityHistoryView* create(int mode, ActivityEventObj* event = nullptr);
    bool init(int mode, ActivityEventObj* event);
    void onEnter() override;
    void askServer() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void takeEvent();
    // Has a default argument because init calls it directly, while the news calls it with an
    // object.
    void loadPages(Object* = nullptr);
    void showPresentRanking(Object*);
    void onNoHistory();
    // Limits `index` to the existing pages, so the buttons can pass m_page - 1 or m_page + 1
    // unchecked.
    void showPage(int index);
    void fillPage();
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rows.size()); }
    Size cellSizeForTable(TableView*) override { return {570, 51}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }
    void onbuttonClick(Object*, ControlEvent);
    void onPrevHistroyClick(Object*, ControlEvent) { showPage(m_page - 1); }
    void onNextHistroyClick(Object*, ControlEvent) { showPage(m_page + 1); }

    int m_mode = AsKnown, m_page = 0;
    // Whether loadPages has run. Until then showPresentRanking changes no page.
    bool m_isAnswered = false;
    Ref<ActivityEventObj> m_event;
    std::vector<Ref<Array>> m_pages;
    std::vector<Ref<Dictionary>> m_rows;
    CCSafeObject<TableView> m_table;
    CCSafeObject<Node> m_infoList, m_touchNode;
    CCSafeObject<CCLabelZD> m_titleText, m_MyPosition, m_actRankTime, m_emptyText;
    CCSafeObject<Button> m_actRewardBtn, m_leftButton, m_rightButton;
};

}

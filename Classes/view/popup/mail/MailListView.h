#pragma once

#include <set>
#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/Outcome.h"
#include "Classes/net/QuestionPause.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class MailInfo;
class MailRow;
class PullToLoad;

/// Lies behind a mail list and closes a row that is swiped open when it is tapped.
class BGTouchLayer : public Node, public TouchDelegate {
public:
    static BGTouchLayer* create(Size size);
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override { return isTouchInside(this, touch); }
    void ccTouchEnded(Touch* touch) override;
};

/// What the pages that list mails share: the rows, fetching their contents, pulling for more, and choosing some to delete.
class MailListView : public PopupBaseView, public LayoutOwner, public TableViewDataSource {
public:
    void onEnter() override;
    void onExit() override;

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

    TableView* getTableView() const { return m_tableView; }
    /// The mailbox's keys of the rows, in their order.
    const Array* getDataList() const { return m_dataList; }
    bool isLoading() const { return m_requestsOut > 0; }

protected:
    static constexpr int mailSheet = 503;

    explicit MailListView(float rowHeight) : m_rowHeight(rowHeight) {}
    /// After the layout has been loaded and stretched.
    void initList();
    void bindLayout(LayoutBinder& layout) override;

    virtual MailRow* createRow(MailInfo* mail) const = 0;
    /// The keys of the mails to list.
    virtual Array* generateDataArr() = 0;
    virtual void requestNextPage(const Outcome& outcome) = 0;
    virtual std::string noMailText() const;
    /// Whether a page without rows stands for an empty mailbox.
    virtual bool tellsOfNoMail() const { return m_hasFirstPage && !isLoading(); }
    /// For a request that fills the list or changes it as a whole: a wheel turns, and nothing more can be asked for meanwhile.
    Outcome loading();
    virtual void showLoading() { setHasMore(m_hasMore); }
    virtual void setEditing(bool isOn);

    /// Shows the rows once their contents have come.
    void refreshList();
    void emptyList();
    void setHasMore(bool hasMore);
    void sendReloadMoreMail(Object* = nullptr);
    void refreshAddList(Object* count);
    /// For what the list asks without a finger: at once after a tap or a pull, and then only now and then.
    bool takeTurnToAsk();
    /// The player has asked.
    void endPause() { m_pause = {}; }
    virtual void deleteMailcellByIndex(Object* index);
    virtual void onOKDeleteAllMail();
    static void resetMailDeleteFlag();

    CCSafeObject<Node> m_listContainer, m_downNode;
    CCSafeObject<Array> m_dataList = Array::create();
    bool m_hasMore = false, m_firstEnter = true;

private:
    bool getDataContent(const Array* keys);
    void refreshDataList();
    void fillRoom(float = 0);
    void showNoMail();
    void selectAll();
    void showPull(bool farEnough);
    void onEditAllMail(Object* isOn);
    void onAllSelected(Object* sender, ControlEvent event);
    void onDelete(Object* sender, ControlEvent event);
    void onWriteMailBtnClick(Object* sender, ControlEvent event);
    void onAddSaveClick(Object* sender, ControlEvent event);

    const float m_rowHeight;
    CCSafeObject<TableView> m_tableView;
    CCSafeObject<PullToLoad> m_pull;
    CCSafeObject<Node> m_BGNode, m_nodeEdit;
    CCSafeObject<Button> m_btnAll, m_btnDel, m_wrireMailBtn;
    CCSafeObject<CCLabelZD> m_noMail;
    /// Each mail's contents are asked for once, whatever the server answers.
    std::set<std::string> m_askedUids;
    QuestionPause m_pause;
    int m_requestsOut = 0;
    bool m_allSelected = false, m_hasFirstPage = false;
};

}

#pragma once

#include <set>
#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/net/RequestInterval.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class MailInfo;
class MailRow;
class PullToLoad;

/// Layer behind a mail list. A tap on it closes the row that was opened by a swipe.
class BGTouchLayer : public Node, public TouchDelegate {
public:
    static BGTouchLayer* create(Size size);
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override { return isTouchInside(this, touch); }
    void ccTouchEnded(Touch* touch) override;
};

/// Base class of the pages that list mails: shows the rows, fetches the mails' contents, loads more mails on a pull, and lets the player
/// choose mails to delete.
class MailListView : public LayoutPopup, public TableViewDataSource {
public:
    void onEnter() override;
    void onExit() override;

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

    TableView* getTableView() const { return m_tableView; }
    /// The mailbox's keys of the listed mails, in the order of the rows.
    const Array* getDataList() const { return m_dataList; }
    bool isLoading() const { return m_requestsOut > 0; }

protected:
    static constexpr int mailSheet = 503;

    explicit MailListView(float rowHeight) : m_rowHeight(rowHeight) {}
    /// Call this after the layout has been loaded and stretched.
    void initList();
    void bindLayout(LayoutBinder& layout) override;

    virtual MailRow* createRow(MailInfo* mail) const = 0;
    /// Returns the keys of the mails to list.
    virtual Array* generateDataArr() = 0;
    virtual void requestNextPage(const Outcome& outcome) = 0;
    virtual std::string noMailText() const;
    /// Whether to say that there are no mails if the list is empty.
    virtual bool tellsOfNoMail() const { return m_hasFirstPage && !isLoading(); }
    /// Returns the outcome for a request that loads or changes the list. Meanwhile, a spinner is shown, and pulling the list loads nothing.
    Outcome loading();
    virtual void showLoading() { setHasMore(m_hasMore); }
    virtual void setEditing(bool isOn);

    /// Updates the rows. May first request missing contents of mails.
    void refreshList();
    void emptyList();
    void setHasMore(bool hasMore);
    void sendReloadMoreMail(Object* = nullptr);
    void refreshAddList(Object* count);
    /// Whether the list may send an automatic request now. If so, starts a pause of a few seconds before the next one.
    bool takeTurnToAsk();
    /// Allows the next automatic request at once.
    void endPause() { m_interval = {}; }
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
    /// Ids of the mails whose contents have been requested. Cleared when the list requests the first page, because that page replaces all
    /// mails.
    std::set<std::string> m_askedUids;
    RequestInterval m_interval;
    int m_requestsOut = 0;
    bool m_allSelected = false, m_hasFirstPage = false;
};

}

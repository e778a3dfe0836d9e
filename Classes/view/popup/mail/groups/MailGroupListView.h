#pragma once

#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class PullToLoad;

/// The row for one entry of a grouped report. Unused in the game.
class MailGroupRow : public TableViewCell, public LayoutOwner {
public:
    static constexpr int moreLabelTag = 10001;
    void setData(MailEntryInfo* entry, MailGroupInfo* group, int index);

protected:
    bool initRow(MailEntryInfo* entry, MailGroupInfo* group, int index);
    void bindLayout(LayoutBinder& layout) override;
    /// Adds the nodes that show the entry.
    virtual void show(MailEntryInfo& entry) = 0;
    /// Loads a layout whose heading shows a tile and the entry's time.
    bool loadEntry(const std::string& layoutName, int tile);

    const Ref<Node> m_container = Node::create();
    CCSafeObject<Label> m_nameText;

private:
    void onDeleteBtnClick(Object* sender, ControlEvent event);

    Ref<MailEntryInfo> m_record;
    Ref<MailGroupInfo> m_groupMail;
    CCSafeObject<CCLabelZD> m_moreLabel, m_posTxt, m_timeText;
    CCSafeObject<Node> m_posBG, m_underlineSpr;
};

/// Page that lists the entries of a grouped report. A pull loads older entries; leaving the page marks the report as read. The game opens
/// `MailContentView` instead.
class MailGroupListView : public LayoutPopup, public TableViewDataSource {
public:
    void onEnter() override;
    void onExit() override;
    void refresh(Object* = nullptr);
    void refreshAddList(Object* count);
    TableView* getTableView() const { return m_tableView; }

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rowRecords.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

protected:
    bool initList(MailGroupInfo* group, const std::string& titleId, const std::string& picture);
    virtual float heightOf(const MailEntryInfo& entry) const = 0;
    virtual MailGroupRow* createRow(MailEntryInfo* entry, int index) const = 0;

    Ref<MailGroupInfo> m_groupMail;

private:
    void bindLayout(LayoutBinder& layout) override;
    void setData();
    void showPull(bool farEnough);
    void sendReloadMoreMail();
    void readDialogContent();
    void onAddSaveClick(Object* sender, ControlEvent event);
    void onDeleteClick(Object* sender, ControlEvent event);

    /// The listed entries. The last one is null while the server has more.
    std::vector<Ref<MailEntryInfo>> m_rowRecords;
    CCSafeObject<TableView> m_tableView;
    CCSafeObject<PullToLoad> m_pull;
    CCSafeObject<CCLabelZD> m_titleText;
    CCSafeObject<Node> m_infoList, m_downNode, m_buildBG, m_bg, m_battlePicNode;
    CCSafeObject<Button> m_unSaveBtn, m_addSaveBtn;
};

}

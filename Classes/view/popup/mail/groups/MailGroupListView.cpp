/*
 * Builds a popup page that lists the entries of one mail group in a table, together with the
 * reusable rows of that table. `setData` of the page copies the group's entries into
 * `m_rowRecords` and appends a null while more can be loaded. The table's data source methods read
 * that copy, so `refresh` has to rebuild it before the table reloads. Derived classes supply row
 * heights, create rows and draw the entries. They have to run `initList` successfully before the
 * page is entered, because `onEnter` and `onExit` use `m_groupMail` without a null check.
 */
#include "Classes/view/popup/mail/groups/MailGroupListView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/mail/mailButtons.h"

namespace game {

bool MailGroupRow::initRow(MailEntryInfo* entry, MailGroupInfo* group, int index) {
    // Entry nodes go into this container and the hint label sits beside it, so `setData` can clear
    // the container without losing the label.
    addChild(m_container);
    m_moreLabel = addLabel(this, "", 22, {117, 62, 15}, {320, 20}, {0.5f, 0.5f});
    // `showPull` finds the label by this tag among the direct children of the row.
    m_moreLabel->setTag(moreLabelTag);
    // Reaches the virtual `show`, so it has to run after construction, when the override of the
    // derived row is in place.
    setData(entry, group, index);
    return true;
}

// Fills new rows and refills reused ones. A null entry leaves the container empty and shows just
// the hint to pull; the index is ignored.
void MailGroupRow::setData(MailEntryInfo* entry, MailGroupInfo* group, int) {
    // Set before `show` is called, because `loadEntry` reads the creation time from `m_record`.
    m_record = entry;
    m_groupMail = group;
    m_container->removeAllChildren();
    m_moreLabel->setString(entry ? "" : lang(texts::pullUpForMore));
    if (entry) show(*entry);
}

void MailGroupRow::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameText, m_posTxt, m_timeText, m_posBG, m_underlineSpr);
    layout.selector("onDeleteBtnClick", this, &MailGroupRow::onDeleteBtnClick);
}

// Returns false if the layout can't be loaded. Callers must then stop, because the labels belong
// to that layout.
bool MailGroupRow::loadEntry(const std::string& layoutName, int tile) {
    if (!CCBLoadFile(layoutName, m_container, this)) return false;
    m_timeText->setString(CCCommonUtils::timeStampToDate(m_record->createTime));
    showTileLink(tileText(tile), m_posTxt, m_underlineSpr);
    // The width is measured from the drawn text, so the tile text has to be set first.
    setWidth(m_posBG, drawnSize(m_posTxt).width);
    linkToTile(m_posBG, tile);
    return true;
}

void MailGroupRow::onDeleteBtnClick(Object*, ControlEvent) {
    // The saved mark is checked on the group, not on the entry: while the group is saved, none of
    // its entries can be deleted here.
    if (mailButtons::mayDelete(*m_groupMail)) mailbox()->removeOneMailResource(m_groupMail->uid, m_record->uid, CC_ITOA(m_record->type));
}

// Returns false for a null group or a layout that doesn't load. In both cases no table exists yet.
bool MailGroupListView::initList(MailGroupInfo* group, const std::string& titleId, const std::string& picture) {
    if (!group || !initWithLayout("MailResourceCCB")) return false;
    m_groupMail = group;
    holdSheets(this, {503});
    stretchToWindow({m_buildBG, m_bg, m_infoList}, {m_downNode});
    m_titleText->setString(lang(titleId));
    addPicture(m_battlePicNode, picture);
    m_tableView = addTable(m_infoList, this);
    m_pull = PullToLoad::create(m_tableView, [this] { sendReloadMoreMail(); });
    m_pull->setSlowPull(true);
    m_pull->onPull = [this](bool farEnough) { showPull(farEnough); };
    addChild(m_pull);
    // Comes last because it uses the group, the table, the pull control and the save buttons,
    // which are all set up above.
    refresh();
    return true;
}

void MailGroupListView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleText, m_infoList, m_downNode, m_buildBG, m_bg, m_battlePicNode, m_unSaveBtn, m_addSaveBtn);
    layout.selector("onAddSaveClick", this, &MailGroupListView::onAddSaveClick);
    layout.selector("onDeleteClick", this, &MailGroupListView::onDeleteClick);
}

void MailGroupListView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::mailTitle));
    const bool isHunt = m_groupMail->type == MailInfo::Monsters;
    // The group's type decides which change notification concerns this page; the other
    // notifications are the same for both kinds.
    news()->addObserver(this, &MailGroupListView::refresh, isHunt ? "mailMonster_List_Change" : "mailResource_List_Change");
    news()->addObserver(this, &MailGroupListView::refresh, "mailListDelete");
    news()->addObserver(this, &MailGroupListView::refresh, "mailsaveListChange");
    news()->addObserver(this, &MailGroupListView::refreshAddList, "mailListAdd");
}

void MailGroupListView::onExit() {
    // Uses the unread count at the time of leaving, not the one at the time of opening.
    readDialogContent();
    PopupBaseView::onExit();
}

// Example: with 20 entries loaded of a total of 45, there are 21 rows and the last is null. With
// all 45 loaded, there are 45 rows and pulling is switched off.
void MailGroupListView::setData() {
    const Array* entries = m_groupMail->entries();
    m_rowRecords.clear();
    for (int i = 0; i < countOf(entries); ++i) m_rowRecords.emplace_back(entries->at<MailEntryInfo>(i));
    const bool hasMore = countOf(entries) < m_groupMail->totalNum;
    if (hasMore) m_rowRecords.emplace_back();
    m_pull->setHasMore(hasMore);
}

void MailGroupListView::refresh(Object*) {
    mailButtons::showSaved(*m_groupMail, m_addSaveBtn, m_unSaveBtn);
    // Must precede the reload, during which the table asks for the row count and heights again.
    setData();
    reloadInPlace(m_tableView);
}

Size MailGroupListView::tableCellSizeForIndex(TableView*, long index) {
    constexpr float width = 604, hintHeight = 50;
    // `heightOf` takes a reference, so the null row gets the fixed hint height instead.
    return {width, m_rowRecords[index] ? heightOf(*m_rowRecords[index]) : hintHeight};
}

TableViewCell* MailGroupListView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    // The cast relies on `createRow` being the one source of rows for this table. A reused row may
    // have shown another entry or the hint, so it is filled again completely.
    auto* row = static_cast<MailGroupRow*>(table->dequeueCell());
    if (!row) return createRow(m_rowRecords[index], static_cast<int>(index));
    row->setData(m_rowRecords[index], m_groupMail, static_cast<int>(index));
    return row;
}

// Loading older entries

void MailGroupListView::showPull(bool farEnough) {
    // `cellAtIndex` returns null for a row that is not on screen at the moment; there is no label
    // to change then.
    const Node* lastRow = m_tableView->cellAtIndex(numberOfCellsInTableView(m_tableView) - 1);
    if (lastRow)
        static_cast<CCLabelZD*>(lastRow->getChildByTag(MailGroupRow::moreLabelTag))
            ->setString(lang(farEnough ? texts::releaseToLoadMore : texts::pullUpForMore));
}

void MailGroupListView::sendReloadMoreMail() {
    // Keeps a second pull from requesting the same page while the answer is pending. On failure,
    // `refresh` works the flag out again. On success nothing here does so; that is left to the
    // notifications that lead to `refresh`.
    m_pull->setHasMore(false);
    // The number of loaded pages is also the number of the next page, because pages count from 0. Round up, because the last page can be
    // incomplete.
    const int page = (countOf(m_groupMail->entries()) + MailController::pageSize - 1) / MailController::pageSize;
    mailbox()->reloadMailMore(ReloadConversation, page, text::toInt(m_groupMail->uid), 0,
                              Outcome(this).spinnerOver(m_infoList).failed([this] { refresh(); }));
}

// Refreshes the list, then scrolls a little towards its end if the notification carries a count
// other than zero. With null or an object of another type, it just refreshes.
void MailGroupListView::refreshAddList(Object* count) {
    constexpr float intoView = 200, seconds = 0.7f;
    refresh();
    const auto* added = dynamic_cast<Value*>(count);
    // A minimum offset of 0 or more means that the content fits into the view, so there is nothing
    // to scroll.
    if (!added || added->intValue() == 0 || m_tableView->minContainerOffset().y >= 0) return;
    // The offset is negative while content remains below the view, and 0 at the end of the list.
    // An offset of -500 becomes -300; -120 would become 80 and is capped at 0, so the list doesn't
    // scroll past its end.
    m_tableView->setContentOffsetInDuration({0, std::min(0.0f, m_tableView->getContentOffset().y + intoView)}, seconds);
}

// Saving, deleting and marking the report as read

void MailGroupListView::onAddSaveClick(Object*, ControlEvent) {
    // A group without loaded entries can't be saved or unsaved from here.
    if (!m_groupMail->entries()->count()) return;
    mailButtons::toggleSaved(m_groupMail, m_addSaveBtn, m_unSaveBtn);
}

void MailGroupListView::onDeleteClick(Object*, ControlEvent) {
    constexpr int noRow = -1;
    // On this page, saved reports can be deleted, except those about monsters.
    if (m_groupMail->type == MailInfo::Monsters && !mailButtons::mayDelete(*m_groupMail, "quest_icon_1.png")) return;
    // The mailbox may have dropped the mail while the page was open. The page then stays as it is.
    if (!mailbox()->find(m_groupMail->uid)) return;
    mailbox()->removeResourceMail(m_groupMail->uid, noRow);
    // Closing the page leads to `readDialogContent` through `onExit`. With nothing unread, that
    // method returns at once instead of marking a deleted mail as read.
    m_groupMail->unread = 0;
    post("mailListChange");
    popups()->goBackPopupView();
}

void MailGroupListView::readDialogContent() {
    // Does nothing if nothing is unread or the mailbox no longer holds the mail, so a page without
    // news sends no read notice.
    if (m_groupMail->unread < 1 || !mailbox()->find(m_groupMail->uid)) return;
    mailbox()->notyfyReadMail(m_groupMail->uid);
    mailbox()->setMailReadByUid(m_groupMail->uid);
    post("mailListChange");
}

}

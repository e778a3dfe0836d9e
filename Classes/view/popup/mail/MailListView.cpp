/*
 * Turns a list of mail keys into table rows. refreshList gets the keys from the subclass, requests
 * missing contents, and otherwise stores the keys in m_dataList and redraws. The data source
 * methods look up each key in the mailbox and add one row while more mails can be loaded. A pull,
 * an event or fillRoom requests the next page, and loading() counts open requests so that pulling
 * stays off meanwhile. The chosen mails are kept in the mailbox. initList has to run first because
 * it creates the table and the pull.
 */
#include "Classes/view/popup/mail/MailListView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/DataRecordCommand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/mail/MailRow.h"
#include "Classes/view/popup/mail/reports/reportParts.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"

namespace game {

namespace {
constexpr float rowWidth = 604, lastRowHeight = 60, editBarHeight = 80;
// Touch priority of the background layer. The dispatcher serves lower numbers first, so a row with
// a lower number can claim a touch before this layer does.
constexpr int behindRows = 3;

// Reads the number that an event carries. A null object or one of another type gives `otherwise`,
// so callers can choose a value that they reject.
int numberIn(Object* object, int otherwise) {
    const auto* number = dynamic_cast<Value*>(object);
    return number ? number->intValue() : otherwise;
}

Array* listOfOne(int number) {
    Array* list = Array::create();
    list->addObject(Integer::create(number));
    return list;
}

void recordUse(Array* detail) {
    constexpr int screenUse = 2, mailScreen = 8;
    (new DataRecordCommand(screenUse, listOfOne(mailScreen), detail))->sendAndRelease();
}
}

BGTouchLayer* BGTouchLayer::create(Size size) {
    BGTouchLayer* layer = initialised(new BGTouchLayer);
    layer->setContentSize(size);
    return layer;
}

void BGTouchLayer::onEnter() {
    Node::onEnter();
    // The last argument makes the layer swallow the touches that it claims, so delegates after it
    // do not get them.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, behindRows, true);
}

void BGTouchLayer::onExit() {
    // Undoes the registration of onEnter. Without it, the dispatcher would go on sending touches
    // to a layer that has left the scene.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void BGTouchLayer::ccTouchEnded(Touch* touch) {
    // Checks the position again at the end, so a touch that began on the layer and was dragged off
    // it does nothing.
    if (isTouchInside(this, touch)) post("mailListdeleterecover");
}

void MailListView::initList() {
    const Size size = m_listContainer->getContentSize();
    CCCommonUtils::setButtonTitle(m_btnAll, lang(texts::selectAll));
    CCCommonUtils::setButtonTitle(m_btnDel, lang(texts::deleteMail));
    CCCommonUtils::setButtonTitle(m_wrireMailBtn, lang(texts::writeNewMail));

    BGTouchLayer* ground = BGTouchLayer::create(size);
    ground->setPosition(m_listContainer->boundingBox().origin);
    m_BGNode->addChild(ground);
    m_tableView = addTable(m_listContainer, this);
    m_pull = PullToLoad::create(m_tableView, [this] {
        // A pull is the player's own request, so it does not wait for the pause between automatic
        // ones.
        endPause();
        sendReloadMoreMail();
    });
    m_pull->setSlowPull(true);
    m_pull->onPull = [this](bool farEnough) { showPull(farEnough); };
    addChild(m_pull);

    mailbox()->delState = false;
    resetMailDeleteFlag();
}

void MailListView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_BGNode, m_noMail, m_downNode, m_nodeEdit, m_btnAll, m_btnDel, m_wrireMailBtn);
    layout.selector("onAllSelected", this, &MailListView::onAllSelected);
    layout.selector("onDelete", this, &MailListView::onDelete);
    layout.selector("onWriteMailBtnClick", this, &MailListView::onWriteMailBtnClick);
    layout.selector("onAddSaveClick", this, &MailListView::onAddSaveClick);
}

void MailListView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &MailListView::refreshAddList, "mailListAdd");
    news()->addObserver(this, &MailListView::sendReloadMoreMail, "mailreloadmore");
    news()->addObserver(this, &MailListView::deleteMailcellByIndex, "mailListDelete");
    news()->addObserver(this, &MailListView::onEditAllMail, "mail_edit_msg");
    recordUse(nullptr);
}

void MailListView::onExit() {
    // Tells a later onEnter that the page is being shown again, not for the first time.
    m_firstEnter = false;
    mailbox()->delState = false;
    mailbox()->clearOpMails();
    setEditing(false);
    PopupBaseView::onExit();
}

// Rows of the list

long MailListView::numberOfCellsInTableView(TableView*) { return m_dataList->count() ? m_dataList->count() + m_hasMore : 0; }

Size MailListView::tableCellSizeForIndex(TableView*, long index) {
    // The index just past the keys has no object and stands for the row that loads more. With 20
    // mails and m_hasMore set, there are 21 rows, and row 20 gets lastRowHeight.
    return {rowWidth, m_dataList->objectAtIndex(index) ? m_rowHeight : lastRowHeight};
}

TableViewCell* MailListView::tableCellAtIndex(TableView* table, long index) {
    const bool isLastRow = !m_dataList->objectAtIndex(index);
    MailInfo* mail = isLastRow ? nullptr : mailbox()->find(m_dataList->stringAt(index));
    // A key whose mail has left the mailbox gives no cell. Only the last row may go on without a
    // mail.
    if (!mail && !isLastRow) return nullptr;
    auto* row = static_cast<MailRow*>(table->dequeueCell());
    if (!row) return createRow(mail);
    // A reused cell may have shown another mail or the last row, so it always gets its new data.
    // Null data makes it the last row.
    row->setData(mail, table);
    return row;
}

void MailListView::refreshList() {
    Array* keys = generateDataArr();
    // While contents are on their way, m_dataList keeps the old keys. The next call does not
    // request the same mails again, since their ids are in m_askedUids, so it can get past this
    // line.
    if (getDataContent(keys)) return;
    m_dataList = keys;
    refreshDataList();
}

bool MailListView::getDataContent(const Array* keys) {
    std::vector<std::string> requests;
    int missing = 0;
    for (unsigned i = 0; i < keys->count(); ++i) {
        const MailInfo* mail = mailbox()->find(keys->stringAt(i));
        // The insertion comes last so that only mails that really need a request are marked as
        // asked. It fails for an id that is already in the set, which prevents a second request.
        if (mail->contentFetched || !mail->isOnServer() || !m_askedUids.insert(mail->uid).second) continue;
        // Starts a new request whenever the previous one is full. Two missing mails with the ids 7
        // and 8 share the text "7|8|".
        if (missing++ % MailController::readAtOnce == 0) requests.emplace_back();
        requests.back() += mail->uid + "|";
    }
    // If a request fails, list the mails anyway: a row can be shown without the mail's contents.
    for (const std::string& uids : requests) mailbox()->readMailFromServer(uids, "", loading().failed(&MailListView::refreshList));
    return !requests.empty();
}

void MailListView::refreshDataList() {
    reloadInPlace(m_tableView);
    fillRoom();
    showNoMail();
}

void MailListView::fillRoom(float) {
    // If the rows leave more than this height of the list empty, load more mails.
    constexpr float room = 30;
    // A positive offset is the empty height below the rows. In a view 800 high, five rows of 136
    // and the last row of 60 take 740, so 60 stays empty and more mails are loaded.
    if (!m_hasMore || isLoading() || m_tableView->getContentOffset().y <= room) return;
    if (takeTurnToAsk())
        sendReloadMoreMail();
    else
        scheduleOnce(&MailListView::fillRoom, m_interval.secondsLeft());
}

bool MailListView::takeTurnToAsk() {
    const bool isMyTurn = m_interval.isOver();
    // The pause starts only when the turn is granted, so refused attempts do not prolong it.
    if (isMyTurn) m_interval.begin();
    return isMyTurn;
}

void MailListView::showNoMail() {
    m_noMail->setString(noMailText());
    m_noMail->setVisible(!m_dataList->count() && tellsOfNoMail());
}

std::string MailListView::noMailText() const { return lang(texts::noMailHere); }

void MailListView::emptyList() {
    m_dataList->removeAllObjects();
    m_askedUids.clear();
    // With m_hasFirstPage reset, an empty list does not claim that there are no mails before the
    // server has answered.
    m_allSelected = m_hasFirstPage = false;
    mailbox()->clearOpMails();
    m_tableView->reloadData();
    m_noMail->setVisible(false);
}

void MailListView::deleteMailcellByIndex(Object* index) {
    // An event without a number gives -1 and is ignored, as is the index of the last row, which
    // has no mail.
    const int row = numberIn(index, -1);
    if (row < 0 || row >= static_cast<int>(m_dataList->count())) return;
    // Removed here as well, because refreshList leaves m_dataList as it is when it first has to
    // request contents.
    m_dataList->removeObjectAtIndex(row);
    refreshList();
}

void MailListView::resetMailDeleteFlag() {
    for (const auto& [uid, mail] : mailbox()->mails) mail->highlight = false;
}

// Loading more mails

void MailListView::setHasMore(bool hasMore) {
    m_hasMore = hasMore;
    // m_hasMore keeps the answer regardless of loading, so showLoading can pass it in again when
    // the requests are done and pulling comes back on.
    m_pull->setHasMore(hasMore && !isLoading());
}

void MailListView::showPull(bool farEnough) {
    const Node* lastRow = m_tableView->cellAtIndex(m_dataList->count());
    // The table has no such cell if there is nothing more to load or if the last row is out of
    // view.
    if (lastRow)
        static_cast<CCLabelZD*>(lastRow->getChildByTag(MailRow::loadingTextTag))
            ->setString(lang(farEnough ? texts::releaseToLoadMore : texts::pullUpForMore));
}

void MailListView::sendReloadMoreMail(Object*) {
    // The first page replaces all mails, so their contents have to be requested again. The rows stay until the page arrives.
    if (mailbox()->mails.empty())
        emptyList();
    else if (!mailbox()->getNextPage())
        m_askedUids.clear();
    requestNextPage(loading().granted([this] {
        m_hasFirstPage = true;
        showNoMail();
    }));
}

void MailListView::refreshAddList(Object*) {
    // Checked on the old keys, before the refresh brings new ones. If "select all" is on and all
    // 20 rows are still chosen, newly listed mails are chosen too. If one was deselected, they are
    // not.
    bool areAllChosen = m_allSelected;
    for (unsigned i = 0; i < m_dataList->count(); ++i) areAllChosen &= mailbox()->isInOpMails(m_dataList->stringAt(i), 0);
    refreshList();
    if (!areAllChosen) return;
    selectAll();
    refreshDataList();
}

Outcome MailListView::loading() {
    // A count and not a flag, because requests overlap: refreshList may send several at once, and
    // the list is loading until the last one has ended.
    ++m_requestsOut;
    showLoading();
    return Outcome(this).spinnerOver(m_listContainer).releasing([this] {
        --m_requestsOut;
        showLoading();
    });
}

// Choosing and deleting mails

void MailListView::onEditAllMail(Object* isOn) {
    // Only the number 1 turns the mode on. Anything else, including no number, turns it off.
    setEditing(numberIn(isOn, 0) == 1);
    if (m_nodeEdit->isVisible() && UIComponent::exists()) hud()->changeMailDelState();
}

void MailListView::setEditing(bool isOn) {
    m_allSelected = false;
    if (isOn == m_nodeEdit->isVisible()) return;
    m_nodeEdit->setVisible(isOn);
    // Measured before the view is resized, because the offset of the top depends on the view's
    // height. With rows 1360 high in a view of 800, the top is at -560, so an offset of -400 means
    // scrolled by 160.
    const float bar = isOn ? editBarHeight : 0, scrolled = m_tableView->getContentOffset().y - m_tableView->minContainerOffset().y;
    const Size room = m_listContainer->getContentSize();
    m_tableView->setViewSize(Size(room.width, room.height - bar));
    m_tableView->setPositionY(bar);
    const float top = m_tableView->minContainerOffset().y;
    // Keeps the same row at the top: in a view of 720 the top is at -640, and scrolled by 160
    // gives -480. The limit matters when the bar goes away at the end of the list: -560 + 640
    // would be 80 and leave a gap, so it becomes 0.
    m_tableView->setContentOffset(Point(0, std::min(top + scrolled, std::max(top, 0.0f))));
}

void MailListView::selectAll() {
    for (unsigned i = 0; i < m_dataList->count(); ++i) mailbox()->addToOpMails(m_dataList->stringAt(i), 0);
}

void MailListView::onAllSelected(Object*, ControlEvent) {
    m_allSelected = !m_allSelected;
    // Cleared in both cases, so that selecting all starts from nothing and leaves exactly the
    // listed mails chosen.
    mailbox()->clearOpMails();
    if (m_allSelected) selectAll();
    refreshDataList();
}

void MailListView::onDelete(Object*, ControlEvent) {
    m_allSelected = false;
    if (mailbox()->canOp())
        YesNoDialog::show(lang(texts::askToDeleteMail), Callback::create(this, &MailListView::onOKDeleteAllMail));
    else
        flyHintById(texts::selectMailFirst);
}

void MailListView::onOKDeleteAllMail() { mailbox()->removeAllOpMails(); }

void MailListView::onWriteMailBtnClick(Object*, ControlEvent) {
    mailbox()->clearOpMails();
    m_allSelected = false;
    refreshDataList();
    popups()->openPage(MailWritePopUpView::create());
    recordUse(listOfOne(1));
}

void MailListView::onAddSaveClick(Object*, ControlEvent) { flyHintById(texts::featureComingSoon); }

}

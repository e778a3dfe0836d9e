/*
 * Runs searches by text and lists the answers page by page, with separate results for players and
 * alliances. A click on the search button or a pull on the list leads to send(), whose answer
 * reaches takePage() through the handler of its tab. takePage() fills the tab's Results and
 * reloads the table, which then asks numberOfCellsInTableView() and gridAtIndex() for the entries.
 * m_kind decides which Results are shown, so both tabs share one table and one text field.
 */
#include "Classes/view/popup/alliance/search/SearchView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/CommandBase.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"
#include "Classes/view/popup/alliance/search/SearchCell.h"

namespace game {

namespace {
constexpr int listPriority = 1;

const ViewEntry<SearchView> s_entry("SearchView", [] { return SearchView::create(); });
}

SearchView* SearchView::create() { return initialised(new SearchView); }

bool SearchView::init() {
    if (!initWithLayout("SearchView")) return false;
    stretchToWindow({m_listNode});
    m_box = allianceWidgets::addEditBox(m_editNode, {420, 44}, "world_title_3.png", 100);
    m_table = addGrid(m_listNode, this);
    m_table->setTouchPriority(listPriority);
    addChild(PullToLoad::create(m_table, [this] { loadMore(); }));
    fitButtonTitle(m_playerBtn, lang(texts::lords));
    fitButtonTitle(m_allianceBtn, lang(texts::allianceCaption));
    fitButtonTitle(m_searchBtn, lang(texts::startSearch));
    // This has to come after the table and buttons exist, because showTab() uses them and does the
    // first reload.
    showTab(SearchCell::Players);
    return true;
}

void SearchView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_editNode, m_listNode, m_playerBtn, m_allianceBtn, m_searchBtn);
    layout.selector("onClickPlayerBtn", this, &SearchView::onClickPlayerBtn);
    layout.selector("onClickAllianceBtn", this, &SearchView::onClickAllianceBtn);
    layout.selector("onClickSearchBtn", this, &SearchView::onClickSearchBtn);
}

void SearchView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::searchPage));
    reloadInPlace(m_table);
}

void SearchView::onClickPlayerBtn(Object*, ControlEvent) { showTab(SearchCell::Players); }

void SearchView::onClickAllianceBtn(Object*, ControlEvent) { showTab(SearchCell::Alliances); }

// Each tab keeps its own Results, so switching needs no request. The reload is needed because the
// number of columns also changes, from two for players to one for alliances. The button of the
// shown tab is disabled.
void SearchView::showTab(int kind) {
    m_kind = kind;
    m_playerBtn->setEnabled(kind != SearchCell::Players);
    m_allianceBtn->setEnabled(kind != SearchCell::Alliances);
    m_table->reloadData();
}

// Search requests

void SearchView::onClickSearchBtn(Object*, ControlEvent) {
    const std::string text = m_box->getText();
    const bool isTooShort = text.size() < SearchCell::shortestKey;
    Results& results = shown();
    // The rows for this text are already here, so drawing them again is enough.
    if (!isTooShort && text == results.key) return m_table->reloadData();
    results.rows.clear();
    results.total = 0;
    results.asked = text;
    // The rows are gone, so `key` must not keep the old text. After "abcd", "ab" and again "abcd",
    // the last search differs from the key "ab" and is sent. With the key still "abcd" it would
    // only redraw an empty list.
    if (isTooShort) results.key = text;
    m_table->reloadData();
    if (isTooShort)
        YesNoDialog::showYesDialog(SearchCell::statusText(SearchCell::KeyTooShort, m_kind));
    else
        send(text, 1);
}

void SearchView::loadMore() {
    const Results& results = shown();
    // The next page follows from the rows held: 40 rows with a page size of 20 give 40 / 20 + 1 =
    // 3. The check of `pageSize` also prevents a division by zero. The request uses `key` and not
    // the text field, which the player may have edited since.
    if (results.pageSize && results.status() == SearchCell::HasMore) send(results.key, results.count() / results.pageSize + 1);
}

void SearchView::send(const std::string& key, int page) {
    // The list takes no touches until the answer is handled, so that a second pull can't request
    // the same page again.
    m_table->setTouchEnabled(false);
    const bool forPlayers = m_kind == SearchCell::Players;
    // The handler is chosen when sending. An answer that arrives after a change of tab therefore
    // still goes to the results it belongs to.
    const auto take = forPlayers ? &SearchView::getPlayerData : &SearchView::getAllianceData;
    // The cast gives both branches of the conditional a common type, as two unrelated pointer
    // types would not compile.
    CommandBase* command =
        forPlayers ? static_cast<CommandBase*>(new SearchPlayerCommand(key, page)) : new SearchAllianceCommand(key, page);
    // Success and failure share one handler, because takePage() itself looks for an error code in
    // the answer.
    command->sendAndRelease(Outcome(this)
                                .spinnerOver(m_listNode)
                                .blocking(m_searchBtn)
                                .releasing([this] { m_table->setTouchEnabled(true); })
                                .granted(take)
                                .failed(take));
}

void SearchView::getPlayerData(Object* result) {
    takePage(m_players, result, [](Dictionary* row) { return adopt<Object>(new PlayerSearchInfo(row)); });
}

void SearchView::getAllianceData(Object* result) {
    takePage(m_alliances, result, [](Dictionary* row) { return Ref<Object>(AllianceInfo::create(row)); });
}

// Page 1 replaces the rows and sets the key and totals, while later pages only append rows.
// `makeRow` turns an entry into the object type of the tab.
void SearchView::takePage(Results& results, Object* object, const std::function<Ref<Object>(Dictionary*)>& makeRow) {
    const Dictionary* answer = answerOf(object);
    if (!answer) return;
    if (answer->has("errorCode")) {
        // A new search has already removed the rows of the previous one. As it was refused, forget the previous text too, so that the
        // player can search for it again.
        if (results.rows.empty()) results.key = results.asked = "";
        reloadInPlace(m_table);
        return flyHintById(answer->stringForKey("errorCode"));
    }
    const bool isFirst = answer->intForKey("page") == 1;
    if (isFirst) results.rows.clear();
    const Array* list = answer->arrayForKey("list");
    // The loop ends at the first index without a dictionary, and a missing list adds no rows.
    for (long i = 0; list && list->dictAt(i); ++i) results.rows.emplace_back(makeRow(list->dictAt(i)).get());
    if (!isFirst) return reloadInPlace(m_table);
    results.key = answer->stringForKey("key");
    results.total = answer->intForKey("total");
    // If the first page doesn't hold everything, it is a full page, so its row count is the page
    // size. Otherwise loadMore() has nothing to request and doesn't need the size.
    if (results.count() < results.total) results.pageSize = results.count();
    take(answer, "max", results.maximum);
    m_table->reloadData();
}

// List of the results

SearchCell::Status SearchView::Results::status() const {
    if (rows.empty()) return asked.size() < SearchCell::shortestKey ? SearchCell::KeyTooShort : SearchCell::NothingFound;
    // With a total of 120 and a maximum of 100, 40 rows give HasMore and 100 rows give TooMany.
    // With a total of 35, 35 rows give Complete. The total is compared before the maximum, so a
    // total equal to the maximum also counts as Complete.
    if (count() < total && count() < maximum) return SearchCell::HasMore;
    if (count() == total) return SearchCell::Complete;
    return count() == maximum ? SearchCell::TooMany : SearchCell::NoStatus;
}

/// Returns one row more than the results need: the last row shows the status.
unsigned SearchView::numberOfCellsInTableView(CCMultiColTableView* table) {
    const unsigned across = numberOfGridsInCell(table);
    // The division rounds up, and one line is added for the status. Five players, two across, give
    // (5 + 1) / 2 + 1 = 4 lines. Without results, only the status line remains.
    return (shown().count() + across - 1) / across + 1;
}

TableViewCell* SearchView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    const Results& results = shown();
    Object* row = index < results.rows.size() ? results.rows[index].get() : nullptr;
    // The index counts grids, not lines. For five players, index 5 is the gap beside the last
    // player and stays empty, and index 6, the first grid of the fourth line, shows the status.
    if (!row && index != (numberOfCellsInTableView(table) - 1) * numberOfGridsInCell(table)) return nullptr;
    // A cast of null gives null, so the status entry has neither a player nor an alliance.
    auto* player = dynamic_cast<PlayerSearchInfo*>(row);
    auto* alliance = dynamic_cast<AllianceInfo*>(row);
    const int status = row ? SearchCell::NoStatus : results.status();
    auto* cell = static_cast<SearchCell*>(table->dequeueGrid());
    if (!cell) return SearchCell::create(player, alliance, m_listNode, status, m_kind);
    cell->setData(player, alliance, m_listNode, status, m_kind);
    return cell;
}

}

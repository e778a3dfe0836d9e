/*
 * Shows the rankings of an event one run at a time and lets the player page through them.
 * loadPages turns the event's stored arrays into m_pages, showPage picks one of them, and fillPage
 * splits it into a date and the m_rows that the table reads. Depending on the mode, init loads the
 * pages at once or asks the server first, in which case the news "activityHistoryDataGet" triggers
 * loadPages. Later news about the event replaces just the current run's page. m_rows has to match
 * m_page before the table reloads, so fillPage runs before each reload.
 */
#include "Classes/view/popup/events/score/ActivityHistoryView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/net/request/events.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/score/ActivityRewardView.h"
#include "Classes/view/popup/events/score/ActivityScoreCells.h"
#include "engine/run/Calendar.h"

namespace game {

namespace {
std::string utcDay(std::int64_t time) {
    // calendar::utc returns a std::tm, which counts years from 1900 and months from 0, hence the
    // two corrections.
    const std::tm day = calendar::utc(time);
    return text::format("%4d-%2d-%2d", day.tm_year + 1900, day.tm_mon + 1, day.tm_mday);
}
}

ActivityHistoryView* ActivityHistoryView::create(int mode, ActivityEventObj* event) {
    return initialised(new ActivityHistoryView, mode, event);
}

bool ActivityHistoryView::init(int mode, ActivityEventObj* event) {
    if (!event || !loadEventDialog(this, "ActivityKingRank")) return false;
    m_mode = mode;
    m_event = event;
    onTapBeside(m_touchNode);
    m_titleText->setString(lang(texts::overallRankingTitle));
    fitButtonTitle(m_actRewardBtn, lang(texts::eventRewardsButton));
    // The table uses this object as its data source. m_rows is still empty here, so it starts with
    // no cells until loadPages fills them.
    m_table = addTable(m_infoList, this);
    takeEvent();
    mode == AskServer ? askServer() : loadPages();
    return true;
}

void ActivityHistoryView::askServer() {
    // Once pages are loaded, a repeated call sends nothing. In the mode AsKnown there is no
    // request at all.
    if (m_mode == AskServer && m_pages.empty()) request::eventHistory(m_event->id, Outcome().spinnerOver(m_infoList));
}

void ActivityHistoryView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_touchNode, m_titleText, m_MyPosition, m_actRankTime, m_emptyText, m_actRewardBtn, m_leftButton,
                 m_rightButton);
    layout.selector("onCloseClick", this, &ActivityHistoryView::onCloseClick)
        .selector("onbuttonClick", this, &ActivityHistoryView::onbuttonClick);
    layout.selector("onPrevHistroyClick", this, &ActivityHistoryView::onPrevHistroyClick);
    layout.selector("onNextHistroyClick", this, &ActivityHistoryView::onNextHistroyClick);
}

void ActivityHistoryView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &ActivityHistoryView::loadPages, "activityHistoryDataGet");
    news()->addObserver(this, &ActivityHistoryView::showPresentRanking, "activityDetailInfoRefresh");
}

/// In the mode `AskServer`, updates `m_event`: all event objects may have been replaced since the dialog opened.
void ActivityHistoryView::takeEvent() {
    ActivityEventObj* told = m_mode == AskServer ? events()->getEventObjFromArray(m_event->id) : nullptr;
    if (told) m_event = told;
    m_MyPosition->setString(lang(texts::yourRank, placeText(m_event->rank)));
}

void ActivityHistoryView::loadPages(Object*) {
    takeEvent();
    // Set even if the answer turns out to be empty, because showPresentRanking only needs to know
    // that the history has been loaded once.
    m_isAnswered = true;
    const Array* past = m_event->getRankLstData();
    Array* present = m_event->getRankLst();
    // This applies only if both arrays exist and are empty. A missing array goes on to the code
    // below, which skips it.
    if (past && past->count() == 0 && present && present->count() == 0) return onNoHistory();
    m_pages.clear();
    for (unsigned i = 0; past && i < past->count(); ++i)
        if (auto* run = dynamic_cast<Array*>(past->objectAtIndex(i))) m_pages.emplace_back(run);
    if (present) m_pages.emplace_back(present);
    m_emptyText->setString(!m_pages.empty() ? "" : lang(m_event->startTime > now() ? texts::eventHasNotBegun : texts::noRankingYet));
    // Opens the last page, which is the current run if the event has a ranking for it. Without
    // pages the index is -1, which showPage raises to 0.
    showPage(static_cast<int>(m_pages.size()) - 1);
}

/// Updates only the last page: the event's new data does not contain the rankings of previous runs.
void ActivityHistoryView::showPresentRanking(Object*) {
    takeEvent();
    Array* present = m_event->getRankLst();
    // News that comes before the history must not add a page: m_pages would no longer be empty,
    // and askServer would then skip its request.
    if (!m_isAnswered || !present) return;
    if (m_pages.empty())
        m_pages.emplace_back(present);
    else
        m_pages.back() = present;
    // m_page stays as it is, so a player who is reading an earlier run is not moved to the current
    // one.
    fillPage();
    reloadInPlace(m_table);
}

void ActivityHistoryView::onNoHistory() {
    flyHintById(texts::noRankingYet);
    m_leftButton->setEnabled(false);
    m_rightButton->setEnabled(false);
}

void ActivityHistoryView::showPage(int index) {
    // The inner limit gives -1 if there are no pages, so the outer one must come last to keep
    // m_page from going negative.
    m_page = std::max(0, std::min(index, static_cast<int>(m_pages.size()) - 1));
    fillPage();
    m_table->reloadData();
}

void ActivityHistoryView::fillPage() {
    const int count = static_cast<int>(m_pages.size());
    // With three pages and m_page 2, the left button is enabled and the right one is not, since 2
    // < 2 fails. Without pages both are disabled.
    m_leftButton->setEnabled(m_page > 0);
    m_rightButton->setEnabled(m_page < count - 1);
    m_rows.clear();
    // Testing count first keeps m_pages[m_page] from being read when there are no pages.
    for (unsigned i = 0; count && i < m_pages[m_page]->count(); ++i) {
        Dictionary* row = CCCommonUtils::castDict(m_pages[m_page]->objectAtIndex(i));
        // A row with "time" carries the date of the run and is not a place, so it goes to the
        // heading and gets no cell.
        if (row->has("time"))
            m_actRankTime->setString(utcDay(row->longForKey("time")));
        else
            m_rows.emplace_back(row);
    }
    const bool isPresent = m_page == count - 1;
    m_MyPosition->setVisible(isPresent);
    // Must follow the loop, because it replaces a date that the loop may have set.
    if (isPresent) m_actRankTime->setString(lang(texts::thisEvent));
}

TableViewCell* ActivityHistoryView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<ActivityHistoryCell*>(table->dequeueCell());
    if (!cell) return ActivityHistoryCell::create(m_rows[index], m_mode);
    // A reused cell still shows the place it had before, so it needs the data of its new index.
    cell->setData(m_rows[index]);
    return cell;
}

void ActivityHistoryView::onbuttonClick(Object*, ControlEvent) {
    openDialog(ActivityRewardView::create(m_event->getReward(), ActivityRewardView::OfEvent, m_event->rewardRank));
}

}

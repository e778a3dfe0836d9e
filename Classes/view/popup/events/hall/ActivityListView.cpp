/*
 * Lists the events in a table, showing the ones already known while a request for fresh ones is
 * under way. A notification or a return to the page copies the controller's sorted list and
 * reloads the table from that copy. The note about an empty list waits for the server's answer,
 * because until then an empty list may just mean that nothing has been loaded.
 */
#include "Classes/view/popup/events/hall/ActivityListView.h"

#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/net/request/events.h"
#include "Classes/view/guiExt/emptyNote.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/hall/ActivityListCell.h"

namespace game {

static const ViewEntry<ActivityListView> s_entry("ActivityListView", &ActivityListView::create);

ActivityListView* ActivityListView::create() { return initialised(new ActivityListView); }

bool ActivityListView::init() {
    if (!loadEventPage(this, "ActivityListView")) return false;
    m_table = addTable(m_infoList, this);
    events()->currentEvent.phaseTitle.clear();
    askServer();
    refreshDataList();
    return true;
}

void ActivityListView::askServer() {
    Outcome outcome(this);
    // The spinner is needed only if there are no known events to show in the meantime.
    if (events()->eventList.empty()) outcome.spinnerOver(m_infoList);
    const auto answered = [this] { showEmptyNote(m_infoList, m_events.empty() ? lang("client.noEvents") : ""); };
    request::events(outcome.granted(answered).failed(answered));
}

void ActivityListView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

void ActivityListView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::onCalendar));
    news()->addObserver(this, &ActivityListView::refreshDataList, "activityListGetRefresh");
    // Show the new list if one has arrived while another page covered this one.
    if (m_events != events()->eventList) refreshDataList();
}

void ActivityListView::showInPlaceOfList(Node* events) {
    m_table->removeFromParent();
    // Aligns the top edges: in an area 700 high, a node 500 high is placed at 200. A taller node
    // gets a negative position and extends below the area. The parameter hides the function
    // events() in this method.
    events->setPositionY(m_infoList->getContentSize().height - events->getContentSize().height);
    m_infoList->addChild(events);
}

void ActivityListView::refreshDataList(Object*) {
    // Sorts the shared list before copying it. onEnter() compares the two lists, so a different
    // order there also counts as a change.
    events()->sortActivityArr();
    m_events = events()->eventList;
    if (!m_events.empty()) showEmptyNote(m_infoList, "");
    reloadInPlace(m_table);
}

TableViewCell* ActivityListView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<ActivityListNewCell*>(table->dequeueCell());
    if (cell)
        cell->setData(m_events[index], m_infoList);
    else
        cell = ActivityListNewCell::create(m_events[index], m_infoList);
    // Gives earlier rows a higher z-order, so they are drawn over later ones: of five rows, the
    // first gets 5 and the last 1. A reused cell still has the value of its former row, so it is
    // set on each call.
    cell->setZOrder(static_cast<int>(numberOfCellsInTableView(table) - index));
    return cell;
}

}

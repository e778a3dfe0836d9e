// The current events by type. Each event is removed when it ends.
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/events/ActivityInfo.h"

namespace game {

void ActivityController::addActivity(const Dictionary* event) {
    ActivityInfo* row = ActivityInfo::create();
    row->parse(event);
    // An event that ends at this very second passes here, but doWhenTimeOver removes it within
    // this call.
    if (row->et < now()) return;
    timedEvents[row->t] = row;
    doWhenTimeOver(0);
    post("activityNumChange");
}

void ActivityController::addActivity(const Array* events) {
    for (unsigned i = 0; events && i < events->count(); ++i) addActivity(events->dictAt(i));
}

void ActivityController::removeActivity(const ActivityInfo* row) {
    if (!row) return;
    // Copied first, because erasing the entry may free the row.
    const int type = row->t;
    timedEvents.erase(type);
    post("activityNumChange");
}

bool ActivityController::isActivityTimeOver(const ActivityInfo* row) const { return !row || now() >= row->et; }

bool ActivityController::hasActivity(int type) const { return timedEvents.count(type) && !isActivityTimeOver(timedEvents.at(type)); }

void ActivityController::updateCurrentScore(int type, int score) {
    if (!timedEvents.count(type)) return;
    timedEvents[type]->score = score;
    post("activityScoreChange");
}

void ActivityController::doWhenTimeOver(float) {
    // Loops over a copy because removeActivity erases from timedEvents; the copy's references also
    // keep the rows alive until the loop ends.
    const auto rows = timedEvents;
    int soonest = std::numeric_limits<int>::max();
    for (const auto& [type, row] : rows) {
        if (isActivityTimeOver(row))
            removeActivity(row);
        else
            soonest = std::min(soonest, row->et - now());
    }
    // Drops the earlier timer, so that only one is pending. With events that end in 40 and 90
    // seconds, the new delay is 40. addActivity also comes here, so a new event that ends sooner
    // shortens the wait.
    scheduler()->unscheduleAllForTarget(this);
    if (!timedEvents.empty()) scheduler()->schedule(this, &ActivityController::doWhenTimeOver, 1, 1, static_cast<float>(soonest));
}

}

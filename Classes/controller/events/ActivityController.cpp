/*
 * Collects limited-time events and a new player's goals in one controller object, which is created
 * on first use and dropped at log-out. The init steps pass parts of the log-in state to it or send
 * a request for more. Lists of events either replace eventList and are sorted, or are merged into
 * it by id without sorting. For the goals, a table supplies the rows first, then the server's list
 * sets their states; a state without a row is skipped.
 */
#include "Classes/controller/events/ActivityController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/events/ThreeDaysInfo.h"
#include "Classes/view/popup/events/hall/ActivityListView.h"

namespace game {

namespace {
Ref<ActivityController> s_instance;
const PurgeAtLogOut s_purge(&ActivityController::purgeData);

const InitStepEntry s_conditions(19, [](Dictionary* state) {
    const Dictionary* values = CCCommonUtils::castDict(state->objectForKey("dataConfig"))->dictForKey("wb_condition");
    if (values) events()->wbCondition = {values->intForKey("k1"), values->intForKey("k2"), values->intForKey("k3")};
});
const InitStepEntry s_scoreEvent(22, [](Dictionary* state) { events()->updateCurrentEvent(state->dictForKey("scoreAct")); });
const InitStepEntry s_worldEvents(44, [](Dictionary*) { (new WorldActivityGetCommand)->sendAndRelease(); });
const InitStepEntry s_firstDays(47, [](Dictionary* state) {
    if (const Dictionary* goals = state->dictForKey("threeday")) events()->UpdateLastWishesData(goals);
    post("msg_activity_lastwishes_update");
});
}

ActivityController* ActivityController::getInstance() {
    if (!s_instance) s_instance = adopt(new ActivityController);
    return s_instance;
}

void ActivityController::purgeData() { s_instance = nullptr; }

void ActivityController::loginEventData() {
    rewardRecordHandle();
    // If the "scoreAct" step has already filled in the rank rewards, no request is sent.
    if (currentEvent.getRankReward()->count() == 0) (new ActivityEventCommand)->sendAndRelease();
}

void ActivityController::openActivityView() {
    if (dynamic_cast<ActivityListView*>(popups()->getCurrentPopupView())) return;
    playSound("city_building");
    popups()->openPage(ActivityListView::create());
}

// Events

ActivityEventObj* ActivityController::getEventObjFromArray(const std::string& id) const {
    for (const auto& event : eventList)
        if (event->id == id) return event;
    return nullptr;
}

void ActivityController::sortActivityArr() {
    const int now = data()->getWorldTime();
    // The rank is 0 for a running event, 1 for a future one and 2 for a past one. At time 1000, an
    // event from 900 to 1100 gets 0, one from 1200 to 1300 gets 1, and one that ended at 950 gets
    // 2. An event that ends exactly now still counts as running.
    const auto turn = [now](const ActivityEventObj* event) { return event->endTime < now ? 2 : event->startTime > now ? 1 : 0; };
    // The sort is stable, so events of equal rank keep their previous order.
    std::stable_sort(eventList.begin(), eventList.end(),
                     [&](const Ref<ActivityEventObj>& a, const Ref<ActivityEventObj>& b) { return turn(a) < turn(b); });
}

void ActivityController::paraseEventObj(const Array* events) {
    eventList.clear();
    for (unsigned i = 0; events && i < events->count(); ++i)
        if (const Dictionary* event = events->dictAt(i)) eventList.push_back(ActivityEventObj::create(event));
    sortActivityArr();
}

void ActivityController::addEventObjToArray(const Array* events) {
    for (unsigned i = 0; events && i < events->count(); ++i) {
        const Dictionary* event = events->dictAt(i);
        if (!event) continue;
        // The search includes events appended earlier in this loop, so a repeated id updates its
        // event instead of adding a second one.
        if (ActivityEventObj* known = getEventObjFromArray(event->stringForKey("id")))
            known->parse(event);
        else
            eventList.push_back(ActivityEventObj::create(event));
    }
}

std::string ActivityController::getActivityInfo() const {
    if (eventList.empty()) return "";
    const int count = static_cast<int>(eventList.size());
    // The remainder keeps the index valid even if getRand returns its upper limit: with 3 events,
    // 3 becomes 0.
    const ActivityEventObj* event = eventList[data()->getRand(0, count) % count];
    if (event->panelType == ActivityEventObj::Timeless) return lang(texts::specialEventIsWaiting);
    if (now() < event->startTime) return lang(texts::eventStartsIn, event->name, CC_SECTOA(event->startTime - now()));
    return now() < event->endTime ? lang(texts::eventEndsIn, event->name, CC_SECTOA(event->endTime - now())) : "";
}

// Goals of a new player's first days

void ActivityController::UpdateLastWishesData(const Dictionary* state) {
    lastWishOpen = state->boolForKey("open");
    lastWishEndTime = state->intForKey("endtime");
    // The flag must be set before this call, which reads it again after the count to decide
    // whether to announce the goals.
    if (lastWishOpen) InitLastWishArray(state->arrayForKey("quest"));
}

void ActivityController::InitLastWishArray(const Array* goals) {
    lastWishQuests.clear();
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("threedays");
    for (const std::string& id : rows->keys()) {
        lastWishQuests[id] = ThreeDaysInfo::create();
        lastWishQuests[id]->parse(rows->dictForKey(id));
    }
    UpdateLastWishes(goals);
    if (lastWishOpen) post("msg_open_activity_last_wishes");
}

void ActivityController::UpdateLastWishes(const Array* goals) {
    constexpr int allGoals = 7;
    int received = 0;
    // Both counts start from zero and cover only this list, so it must hold the states of all
    // goals, not just the changed ones. With 4 goals received and 2 finished but not received, 2
    // are claimable and the goals stay open; with 7 received, they close.
    lastWishClaimable = 0;
    for (unsigned i = 0; goals && i < goals->count(); ++i) {
        const Dictionary* state = goals->dictAt(i);
        const auto goal = lastWishQuests.find(state ? state->stringForKey("id") : "");
        if (goal == lastWishQuests.end()) continue;
        goal->second->parseServerDic(state);
        received += goal->second->receive;
        lastWishClaimable += goal->second->finish && !goal->second->receive;
    }
    if (received == allGoals) lastWishOpen = false;
}

}

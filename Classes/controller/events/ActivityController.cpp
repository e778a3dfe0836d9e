#include "Classes/controller/events/ActivityController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/events/ThreeDaysInfo.h"

namespace game {

namespace {
Ref<ActivityController> s_instance;
const PurgeAtLogOut s_purge(&ActivityController::purgeData);

const EnterInitStep s_firstDays(47, [](Dictionary* state) {
    if (const Dictionary* goals = state->dictForKey("threeday")) ActivityController::getInstance()->UpdateLastWishesData(goals);
});
}

ActivityController* ActivityController::getInstance() {
    if (!s_instance) s_instance = adopt(new ActivityController);
    return s_instance;
}

void ActivityController::purgeData() { s_instance = nullptr; }

// Events

ActivityEventObj* ActivityController::getEventObjFromArray(const std::string& id) const {
    for (const auto& event : eventList)
        if (event->id == id) return event;
    return nullptr;
}

void ActivityController::sortActivityArr() {
    const int now = GlobalData::shared()->getWorldTime();
    const auto turn = [now](const ActivityEventObj* event) { return event->endTime < now ? 2 : event->startTime > now ? 1 : 0; };
    std::stable_sort(eventList.begin(), eventList.end(),
                     [&](const Ref<ActivityEventObj>& a, const Ref<ActivityEventObj>& b) { return turn(a) < turn(b); });
}

void ActivityController::paraseEventObj(const Array* events) {
    eventList.clear();
    for (unsigned i = 0; events && i < events->count(); ++i)
        if (const Dictionary* event = events->dictAt(i)) eventList.push_back(adopt(new ActivityEventObj(event)));
    sortActivityArr();
}

void ActivityController::addEventObjToArray(const Array* events) {
    for (unsigned i = 0; events && i < events->count(); ++i) {
        const Dictionary* event = events->dictAt(i);
        if (!event) continue;
        if (ActivityEventObj* known = getEventObjFromArray(event->stringForKey("id")))
            known->parse(event);
        else
            eventList.push_back(adopt(new ActivityEventObj(event)));
    }
}

// The first days

void ActivityController::UpdateLastWishesData(const Dictionary* state) {
    lastWishOpen = state->boolForKey("open");
    lastWishEndTime = state->intForKey("endtime");
    if (!lastWishOpen) return;
    lastWishQuests.clear();
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("threedays");
    for (const std::string& id : rows->keys()) lastWishQuests[id] = adopt(new ThreeDaysInfo(rows->dictForKey(id)));
    UpdateLastWishes(state->arrayForKey("quest"));
    if (lastWishOpen) post("msg_open_activity_last_wishes");
}

void ActivityController::UpdateLastWishes(const Array* goals) {
    constexpr int allGoals = 7;
    int received = 0;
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

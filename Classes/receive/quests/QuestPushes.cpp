/*
 * Hands the lists in quest, achievement, daily task and affair pushes to the controllers that keep
 * them. Static entries tie each push name to its handler, and three names share the one for
 * quests. The handlers find their list under "params" through listIn.
 */
#include "Classes/receive/quests/QuestPushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/net/PushBase.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"task.push", &QuestDataPush::handleResponse},      {"push.task.complete", &QuestDataPush::handleResponse},
    {"push.task.new", &QuestDataPush::handleResponse},  {"push.achieve.complete", &AchieveCompletePush::handleResponse},
    {"achieve.push", &AchievementPush::handleResponse}, {"push.daily.quest", &DailyActivePush::handleResponse},
    {"affairs.push", &AffairsPush::handleResponse}};

// Needs a push that is not null. The list itself can be missing, which the daily and affairs
// handlers check.
const Array* listIn(const Dictionary* push, const char* key) {
    return CCCommonUtils::castDict(push->objectForKey("params"))->arrayForKey(key);
}
}

void QuestDataPush::handleResponse(Dictionary* push) { quests()->updateTask(listIn(push, "task")); }

void AchieveCompletePush::handleResponse(Dictionary* push) {
    AchievementController::getInstance()->updateAchievement(listIn(push, "achieve"));
}

void DailyActivePush::handleResponse(Dictionary* push) {
    DailyActiveController* daily = DailyActiveController::shared();
    const Array* tasks = listIn(push, "quest");
    if (!tasks || !daily->isOn()) return;
    for (unsigned i = 0; i < tasks->count(); ++i)
        if (const Dictionary* task = tasks->dictAt(i)) daily->updateItemInfo(task->stringForKey("id"), task, true);
    // Points and boxes are updated once, after all tasks have been passed on.
    daily->updateActivePoint();
    daily->updateBoxInfo();
}

void AffairsPush::handleResponse(Dictionary* push) {
    // Without a list of affairs, "affairsValue" is ignored too.
    if (!listIn(push, "affairs")) return;
    const Dictionary* news = push->dictForKey("params");
    AffairsController* affairs = AffairsController::getInstance();
    affairs->addAffairs(news->arrayForKey("affairs"));
    if (const Dictionary* values = news->dictForKey("affairsValue")) {
        take(values, "reward", affairs->reward);
        // Missing keys leave the old values as they are.
        if (values->has("people")) affairs->setPeople(values->intForKey("people"));
        // The time is divided by 1000, so 90000 becomes 90.
        if (values->has("time")) affairs->setRefreshTime(values->longForKey("time") / 1000, AffairsController::OwnPanel);
    }
}

}

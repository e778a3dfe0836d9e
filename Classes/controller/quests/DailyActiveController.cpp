/*
 * Turns the server's data about daily tasks into points and box states, and answers the screens'
 * questions from them. getDataFormServer empties the state and sends a request. init then fills
 * the tasks, adds up their points and stores the claimed threshold before it sets the box states,
 * which depend on both numbers. Screens learn of changes through posted events. Claiming a box
 * takes two steps: getBoxReward remembers the requested threshold, and updateCurReward later makes
 * it the claimed one.
 */
#include "Classes/controller/quests/DailyActiveController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/quests/AchievementCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
Ref<DailyActiveController> s_instance;
const PurgeAtLogOut s_purge(&DailyActiveController::purge);

using Tasks = std::vector<DailyActiveItemInfo*>;

// Sorts by falling ratio. Tasks with equal ratios can change places, because the swaps are not
// between neighbours: 0.2, 0.2, 0.5 swaps the first with the last. An empty list is fine, since
// the outer loop ends before size() - 1 can wrap around.
void sortArray(Tasks& tasks) {
    for (size_t i = 0; i < tasks.size(); ++i)
        for (size_t j = tasks.size() - 1; j > i; --j)
            if (tasks[i]->getRatio() < tasks[j]->getRatio()) std::swap(tasks[i], tasks[j]);
}
}

DailyActiveController* DailyActiveController::shared() {
    if (!s_instance) s_instance = adopt(new DailyActiveController);
    return s_instance;
}

void DailyActiveController::purge() { s_instance = nullptr; }

// Updates from the server

void DailyActiveController::getDataFormServer() {
    if (!isOn()) return;
    items.clear();
    // initBoxInfo keeps the thresholds that it already knows, so old boxes must go before the new
    // answer arrives.
    boxes.clear();
    m_points = m_claimedThreshold = 0;
    m_hasUnlockItem = m_hasInit = false;
    m_tomorrow = data()->tomorrowTime;
    (new DailyAcitveInitCmd)->sendAndRelease();
}

void DailyActiveController::init(const Dictionary* answer) {
    m_tomorrow = data()->tomorrowTime;
    initItemInfo(answer->arrayForKey("dailyQuest"));
    updateActivePoint();
    m_claimedThreshold = answer->intForKey("curReward");
    initBoxInfo(answer->arrayForKey("rewardList"));
    updateBoxInfo();
    m_hasInit = true;
    post("DAILYQEUST_INIT");
}

// Creates a task for each row of the "daily_quest" table first, then lays the server's values over
// them. A task that the server leaves out thus still exists, with the table's data.
void DailyActiveController::initItemInfo(const Array* tasks) {
    items.clear();
    if (const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("daily_quest"))
        for (const std::string& id : rows->keys()) items[id].initData(id);
    for (unsigned i = 0; tasks && tasks->dictAt(i); ++i) updateItemInfo(tasks->dictAt(i)->stringForKey("id"), tasks->dictAt(i), false);
}

void DailyActiveController::updateItemInfo(const std::string& id, const Dictionary* task, bool fromPush) {
    const auto [item, isNew] = items.try_emplace(id);
    if (isNew) item->second.initData(id);
    item->second.updateData(task, fromPush);
}

void DailyActiveController::initBoxInfo(const Array* list) {
    for (unsigned i = 0; list && i < list->count(); ++i) {
        const Dictionary* box = list->dictAt(i);
        const int threshold = box ? box->intForKey("point") : 0;
        // A threshold of 0 also stands for a missing entry, so it is skipped. Of two boxes with
        // the same threshold, the first stays.
        if (threshold && !boxes.count(threshold)) boxes[threshold].initData(box);
    }
}

void DailyActiveController::updateBoxInfo() {
    for (auto& [threshold, box] : boxes) {
        box.state = threshold <= m_claimedThreshold ? DailyActiveBoxInfo::Opened
                    : threshold <= m_points         ? DailyActiveBoxInfo::Ready
                                                    : DailyActiveBoxInfo::Locked;
        // Later boxes keep the state they had. With 20 claimed, 70 points and boxes at 20, 50 and
        // 60, the box at 20 becomes opened and the one at 50 ready, and the one at 60 is not
        // touched.
        if (box.state == DailyActiveBoxInfo::Ready) break;
    }
    post("DAILYQEUST_BOX_INIT");
}

void DailyActiveController::updateActivePoint() {
    m_points = 0;
    for (const auto& [id, item] : items)
        if (item.isShown) m_points += item.point * item.times;
}

void DailyActiveController::resetAllData() {
    m_points = m_pointsBefore = m_claimedThreshold = 0;
    m_tomorrow += secondsPerDay;
    for (auto& [id, item] : items) item.amount = item.times = 0;
    // With points and claimed threshold at 0, each box with a positive threshold becomes locked.
    updateBoxInfo();
    post("DAILYQEUST_INIT");
}

// For the screens

bool DailyActiveController::canGetReward() const {
    return isOn() && std::any_of(boxes.begin(), boxes.end(), [](const auto& box) { return box.second.state == DailyActiveBoxInfo::Ready; });
}

bool DailyActiveController::needShow() const {
    return isOn() &&
           std::any_of(items.begin(), items.end(), [](const auto& item) { return item.second.isShown && !item.second.isCompleted; });
}

Array* DailyActiveController::getSortItemArr() {
    const int castle = buildings()->getMainCityLv();
    Tasks news, open, completed, locked;
    for (auto& [id, item] : items) {
        item.isJustUnlocked = false;
        item.isLocked = item.isShown && item.unlockLevel > castle;
        if (item.isShown) (item.isLocked ? locked : !item.isCompleted ? open : item.isNewlyCompleted ? news : completed).push_back(&item);
    }
    // The exchange comes first in the condition, so the flag is cleared even if newly completed
    // tasks take the top group and no unlocked task is marked.
    if (std::exchange(m_hasUnlockItem, false) && news.empty()) {
        // A task counts as just unlocked if it needs exactly the current level: at castle level
        // 10, one that needs 10 is marked, while one that needs 11 is already in the locked group.
        for (DailyActiveItemInfo* item : open) item->isJustUnlocked = item->unlockLevel == castle;
        const auto older = std::stable_partition(open.begin(), open.end(), [](const auto* item) { return item->isJustUnlocked; });
        news.assign(open.begin(), older);
        open.erase(open.begin(), older);
    }
    sortArray(open);
    Array* ids = Array::create();
    for (const Tasks* group : {&news, &open, &completed, &locked})
        for (const DailyActiveItemInfo* item : *group) ids->addObject(String::create(item->id));
    return ids;
}

void DailyActiveController::goActTarget(const std::string& id) {
    const auto found = items.find(id);
    if (found == items.end()) return;
    const int kind = found->second.targetKind, target = found->second.targetParameter;
    // The HUD's buttons need no city, so they are handled before the check for the city scene.
    if (kind == DailyActiveItemInfo::HudButton || kind == DailyActiveItemInfo::OtherHudButton) return hud()->onMoveAndPlay(target);
    ImperialScene* city = ImperialScene::current();
    if (city && kind == DailyActiveItemInfo::SpecialBuilding) return city->onMoveToSpeBuildAndPlay(target);
    if (!city || kind != DailyActiveItemInfo::Building) return;
    if (const int building = buildings()->getMaxLvBuildByType(target))
        city->onMoveToBuildAndPlay(building);
    else
        flyHintById(texts::noSuchBuildingYet);
}

void DailyActiveController::getBoxReward(const std::string& threshold) {
    const auto box = boxes.find(text::toInt(threshold));
    if (box == boxes.end()) return;
    box->second.state = DailyActiveBoxInfo::Opened;
    // Until updateCurReward stores this threshold as claimed, another updateBoxInfo would make the
    // box ready again if the points still suffice.
    m_askedThreshold = box->first;
    (new DailyActiveRewardCmd)->sendAndRelease();
}

}

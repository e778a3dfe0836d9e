/*
 * Keeps the player's quests in step with the server's rows, requests their rewards and leads the
 * player to their targets in the city or on the world map. One catalogue, built from the "task"
 * table, owns every quest object; `currentQuests` refers to the same objects, so a row parsed once
 * is seen by both. `initQuest` replaces the current quests, `updateTask` changes some of them, and
 * `getRewardSuccessHandle` removes one. A walk to a target can span a change of scene: the ids and
 * kinds kept in members let `resumeInCity` or the polling in `getPositionNode` continue it
 * afterwards.
 */
#include "Classes/controller/quests/QuestController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/net/request/quests.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
// Holds the controller from the first `getInstance` until `purgeData`; the next use then builds a
// new one with a new catalogue.
Ref<QuestController> s_instance;
const PurgeAtLogOut s_purge(&QuestController::purgeData);

// A missing "task" array is harmless here: `initQuest` then just leaves the player without current
// quests.
void takeQuests(Dictionary* state) { quests()->initQuest(state->arrayForKey("task")); }
const InitStepEntry s_step(39, &takeQuests);

// `getSideQuests` cuts its list to this length, so `getCompleteQuestNum` also counts at most this
// many side quests.
constexpr size_t listedSideQuests = 3;
/// Seconds after which a request for a reward no longer blocks others, even without an answer.
constexpr float longestClaim = 5;
const std::string lastTutorialQuest = "2100101";

/// Shows a hint if work in the building prevents its upgrade.
void tellWorkIn(int buildingType) {
    // A building type without a positive queue type gets the id `none`, so that the lookup below
    // has no work to report.
    const int queueType = CCCommonUtils::getQueueTypeByBuildType(buildingType);
    const int queueId = queueType > 0 ? queues()->getMinTimeQidByType(queueType, "") : QueueController::none;
    const QueueInfo* queue = QueueController::find(queueId);
    // Work whose end time has been reached no longer blocks the upgrade, even if its queue entry
    // is still there.
    if (!queue || queue->updateTime <= now()) return;
    const std::string work = CCCommonUtils::getNameById(std::to_string(QueueController::getItemId(queue->key)));
    showHint(queueType == QUEUE_HEALING ? lang(texts::woundedStillHealing) : lang(texts::upgradeAfterWork, work));
}

// Null in any scene but the world map. Callers test the result each time, because the scene can
// change between two callbacks.
WorldMapView* shownMap() { return scenes()->getCurrentSceneId() == SCENE_ID_WORLD ? WorldMapView::instance() : nullptr; }

/// Posts the finished quest on Facebook, if the player and the server's rule allow it.
void shareFinishedQuest() {
    const char* const lastShareKey = "facebookShareDataTime";
    const auto found = data()->fbShares.find("finish_quest");
    if (found == data()->fbShares.end() || !FBUtilies::fbIsLogin()) return;
    const Dictionary* rule = found->second;
    const std::int64_t last = text::toInt(defaults()->getStringForKey(lastShareKey));
    // Without an earlier post the sum is 0 and the share is due at once. After a post at 1000 with
    // a "Limit" of 500, it is due from 1501 on.
    const bool isDue = (last ? last + rule->intForKey("Limit") : 0) < now();
    if (rule->intForKey("ON") != 1 || !isDue || !FBUtilies::fbHasGranted(rule->stringForKey("permissions"))) return;
    defaults()->setStringForKey(lastShareKey, std::to_string(now()));
    defaults()->flush();
    const std::string action = rule->stringForKey("action"), type = rule->stringForKey("object_type"),
                      object = rule->stringForKey("object");
    if (!action.empty() && !type.empty() && !object.empty()) FBUtilies::fbPostAction(action, type, object);
}
}

QuestController* QuestController::getInstance() {
    if (!s_instance) s_instance = adopt(new QuestController);
    return s_instance;
}

// A reward request that is still unanswered holds its own reference, so the old controller can
// outlive this call until the answer has been handled.
void QuestController::purgeData() { s_instance = nullptr; }

QuestController::QuestController() {
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("task");
    // Rows whose id reads as a negative number stay out of the catalogue; `findQuest` then returns
    // null for them, and `apply` ignores server rows that name them.
    for (const std::string& id : rows->keys())
        if (text::toInt(id) >= 0) m_catalogue[id] = adopt(new QuestInfo(rows->dictForKey(id)));
    news()->addObserver(this, &QuestController::delayLevelUp, "levelUp.reward.delay");
}

// Defined here because the header only declares `QuestInfo`, while destroying the maps of
// references needs the complete type.
QuestController::~QuestController() = default;

void QuestController::delayLevelUp(Object*) {
    constexpr float pause = 1.5f;
    // Runs once, 1.5 seconds after the notification, and not repeatedly.
    scheduler()->schedule(this, &QuestController::popUPUserUPdateView, 0, 0, pause);
}

void QuestController::popUPUserUPdateView(float) { post("PlayerLevelup"); }

// Updates from the server

void QuestController::initQuest(const Array* quests) {
    // Lifts the general block on claims. Ids in `m_claims` stay, so a quest with an unanswered
    // request cannot be claimed twice after a reload.
    resetGettingRewardFlag();
    currentQuests.clear();
    // The list was cleared above, so quests without a row here are no longer current; a null array
    // leaves the list empty.
    for (unsigned i = 0; quests && i < quests->count(); ++i) apply(quests->dictAt(i));
    post("questStateUpdate");
}

void QuestController::updateTask(const Array* quests) {
    if (!quests) return;
    const QuestInfo* quest = nullptr;
    for (unsigned i = 0; i < quests->count(); ++i) {
        const Dictionary* row = quests->dictAt(i);
        // `before` and the `quest` returned by `apply` are the same object. The old state must
        // therefore be read before `apply` overwrites it, or the step from in progress to
        // completed would go unnoticed.
        const QuestInfo* before = row ? findQuest(row->stringForKey("id")) : nullptr;
        const bool wasInProgress = before && before->state == QuestInfo::InProgress;
        // Null for an unknown row. The next condition may still use it, since `wasInProgress` is
        // true only for a quest that was found.
        quest = apply(row);
        // Reaching the amount counts as finished even if the state has not changed yet: progress 5
        // of 5 is enough.
        if (wasInProgress && (quest->state == QuestInfo::Completed || quest->progress >= quest->amount)) {
            // The quest no longer needs this building, so `explainBuilding` stops giving hints
            // about it.
            if (quest->goal == m_buildingToUpgrade) m_buildingToUpgrade = 0;
            guide()->willGuide(quest->guide);
        }
    }
    // Only the quest of the last row can start its tutorial step, so one update starts at most
    // one.
    if (quest && quest->state == QuestInfo::Completed) startGuideOf(*quest);
    post("questStateUpdate");
}

QuestInfo* QuestController::apply(const Dictionary* row) {
    QuestInfo* quest = row ? findQuest(row->stringForKey("id")) : nullptr;
    if (!quest) return nullptr;
    // Changes the catalogue's object in place, so pointers that views already hold show the new
    // values too.
    quest->parseServerDic(row);
    currentQuests[quest->id] = quest;
    return quest;
}

void QuestController::startGuideOf(const QuestInfo& quest) {
    // The reference keeps the popup alive between its removal and its second opening below.
    const Ref<PopupBaseView> open = popups()->getCurrentPopupView();
    // Any open popup other than the level-up popup keeps the tutorial step from starting.
    if (quest.guide.empty() || (open && !ViewTable::isA(open, "UserUpgradeView"))) return;
    guide()->setGuide(quest.guide);
    if (!open) return;
    // Open the level-up popup again, so that it lies above whatever the tutorial step has opened.
    popups()->removePopupView(open);
    popups()->addPopupView(open);
}

// Rewards

bool QuestController::getReward(const std::string& questId, Outcome outcome) {
    if (isClaimBlocked(questId)) return false;
    // Two locks work together. The id in `m_claims` blocks this quest until its answer arrives;
    // the flag blocks all quests, but for at most five seconds. After a claim for A at second 0, B
    // can be claimed from second 5 on, and A only after its answer.
    m_claims.insert(questId);
    m_isGettingReward = true;
    scheduler()->schedule(this, &QuestController::stopWaitingForReward, 0, 0, longestClaim);
    // The callback holds a reference to the controller, so `self` stays valid even if `purgeData`
    // runs before the answer.
    request::takeQuestReward(questId, outcome.releasing([self = Ref<QuestController>(this), questId] {
        self->m_claims.erase(questId);
        self->resetGettingRewardFlag();
        post("questClaimEnd");
    }));
    shareFinishedQuest();
    return true;
}

// Leaves `m_claims` alone: the quest whose answer is overdue stays blocked, while others can be
// claimed again.
void QuestController::stopWaitingForReward(float) {
    resetGettingRewardFlag();
    post("questClaimEnd");
}

// Copies the entries in three passes, one for each rank, so wood, power, experience becomes
// experience, power, wood. Entries with amount 0 are dropped. For a known quest `rewards` must not
// be null.
void QuestController::setQuestReward(const std::string& questId, Array* rewards) {
    QuestInfo* quest = findQuest(questId);
    if (!quest) return;
    const auto rankOf = [](int type) { return type == REWARD_EXP ? 0 : type == REWARD_POWER ? 1 : 2; };
    quest->reward = Array::create();
    for (const int rank : {0, 1, 2})
        for (unsigned i = 0; i < rewards->count(); ++i) {
            Dictionary* entry = rewards->dictAt(i);
            if (entry && rankOf(entry->intForKey("type")) == rank && Reward::of(entry).amount != 0) quest->reward->addObject(entry);
        }
    // The caller's array is empty afterwards; the kept entries live on in the quest's own array.
    rewards->removeAllObjects();
}

void QuestController::getRewardSuccessHandle(const std::string& questId) {
    // Frees claims for other quests. This quest's id leaves `m_claims` in the callback made by
    // `getReward`.
    m_isGettingReward = false;
    // Update the quest's record although the quest has ended, because its page may still be open.
    if (QuestInfo* quest = findQuest(questId)) quest->state = QuestInfo::Rewarded;
    // Only the list of current quests loses the entry; `findQuest` still returns the quest from
    // the catalogue.
    currentQuests.erase(questId);
    if (questId == lastTutorialQuest) {
        // The tutorial display on the HUD is checked only if no popup is open.
        if (UIComponent::exists() && !popups()->getCurrViewCount()) hud()->CheckGuideUIShow();
        AppLibHelper::sendAdjustTrack("tutorial_over");
        AppLibHelper::fbEventCompletedTutorial();
    }
    post("questStateUpdate");
}

// Shown quests

QuestInfo* QuestController::getRecommendQuest(bool alsoCompleted) const {
    QuestInfo* first = nullptr;
    for (const auto& [id, quest] : currentQuests) {
        bool counts = quest->state == QuestInfo::InProgress || (alsoCompleted && quest->state == QuestInfo::Completed);
        // The lowest `order1` wins. On a tie the strict comparison keeps the quest found first,
        // which is the one with the smaller id in string order.
        if (quest->kind == QuestInfo::Main && counts && (!first || quest->order1 < first->order1)) first = quest;
    }
    return first;
}

std::vector<Ref<QuestInfo>> QuestController::getSideQuests() const {
    std::vector<Ref<QuestInfo>> quests;
    for (const auto& [id, quest] : currentQuests)
        if (quest->kind == QuestInfo::Side && (quest->state == QuestInfo::InProgress || quest->state == QuestInfo::Completed))
            quests.push_back(quest);
    // Completed quests come first, because their rewards can be collected.
    const auto placeOf = [](const QuestInfo& quest) { return std::make_pair(quest.state == QuestInfo::InProgress, quest.order2); };
    std::stable_sort(quests.begin(), quests.end(), [&](const auto& left, const auto& right) { return placeOf(*left) < placeOf(*right); });
    // Cutting must follow sorting, or a collectable reward could drop off the list.
    if (quests.size() > listedSideQuests) quests.resize(listedSideQuests);
    return quests;
}

QuestInfo* QuestController::findQuest(const std::string& questId) const {
    // Searches the whole table, so it also finds quests that the server has not sent or that have
    // already been rewarded.
    const auto found = m_catalogue.find(questId);
    return found == m_catalogue.end() ? nullptr : found->second.get();
}

bool QuestController::onCheckSpeTask(const std::string& questId) const {
    const bool isOutside = questId == QuestInfo::updateQuest || questId == QuestInfo::likeQuest;
    // The count is tested before `at`, which would throw for a quest that is not current.
    return isOutside && currentQuests.count(questId) && currentQuests.at(questId)->state == QuestInfo::InProgress;
}

int QuestController::getCompleteQuestNum() const {
    const QuestInfo* main = getRecommendQuest(true);
    // The comparison adds 1 or 0. With three listed side quests the result is therefore at most 4.
    int count = main && main->state == QuestInfo::Completed;
    for (const auto& quest : getSideQuests()) count += quest->state == QuestInfo::Completed;
    return count;
}

// The way to a target

bool QuestController::goToQuestTarget(const QuestInfo* quest) {
    // The range check relies on the order of the goal types in `QuestInfo`: those with a target
    // lie between `FreePlot` and `World`.
    if (!quest || quest->goalType < QuestInfo::FreePlot || quest->goalType > QuestInfo::World) return false;
    // A new walk cancels an older one that was waiting for the city.
    m_questToResume.clear();
    if (quest->goalType == QuestInfo::World) {
        searchWorld(quest->goal);
        return false;
    }
    if (shownMap()) {
        // The city is not open yet, so the id is kept for `resumeInCity`, which starts the walk
        // again from there.
        m_questToResume = quest->id;
        popups()->removeAllPopupView();
        shownMap()->onWorldLeave();
        return false;
    }
    ImperialScene* city = ImperialScene::current();
    if (!city) return false;
    const bool isPlot = quest->goalType == QuestInfo::FreePlot;
    const int place = isPlot ? city->findCanBuildTile(quest->goal) : buildings()->getMaxLvBuildByType(quest->goal);
    // The two lookups have different ranges: tile 0 is a valid plot, whereas a building needs an
    // id of at least 1.
    if (place < (isPlot ? 0 : 1)) return false;
    // Gives this quest precedence in `wantedBuilding` when the player then chooses what to build.
    if (isPlot) m_questToBuild = quest->id;
    city->onMoveToBuildAndPlay(place);
    return true;
}

void QuestController::followQuest(const QuestInfo* quest) {
    // Must be read before `goToQuestTarget`, which may leave the scene. A walk that began on the
    // map gets no hint about missing buildings here.
    const bool isInCity = ImperialScene::current() && !shownMap();
    if (goToQuestTarget(quest)) {
        m_buildingToUpgrade = quest->goal;
        return tellWorkIn(quest->goal);
    }
    if (!quest || !isInCity) return;
    if (quest->goalType == QuestInfo::FreePlot) {
        // A quest that wants land itself gets no complaint about the lack of a plot; the next land
        // is shown in both cases.
        if (!quest->wantsLand) flyHintById("client.noFreePlot");
        ImperialScene::current()->showNextLand();
    } else if (quest->goalType == QuestInfo::Building) {
        showHint(lang("client.buildFirst", CCCommonUtils::getNameById(std::to_string(quest->goal))));
    }
}

void QuestController::explainBuilding(int type) {
    if (type == m_buildingToUpgrade) tellWorkIn(type);
}

int QuestController::wantedBuilding(const std::vector<int>& types) const {
    // The order of this list is the order of precedence: the quest led to a plot, the main quest,
    // then the side quests. Its first entry may be null, which the loop checks.
    std::vector<const QuestInfo*> quests{findQuest(m_questToBuild), getRecommendQuest(false)};
    for (const auto& quest : getSideQuests()) quests.push_back(quest);
    for (const QuestInfo* quest : quests) {
        const bool isOpen = quest && quest->state == QuestInfo::InProgress;
        // With an amount of 2 and one such building standing, the type is still wanted; with two
        // it is not.
        if (isOpen && std::count(types.begin(), types.end(), quest->building) &&
            buildings()->getBuildNumByType(quest->building) < quest->amount)
            return quest->building;
    }
    return 0;
}

// `goToQuestTarget` clears the stored id, so each walk resumes once. Without a stored quest
// nothing is found and nothing happens.
void QuestController::resumeInCity() { followQuest(findQuest(m_questToResume)); }

void QuestController::searchWorld(int kind) {
    constexpr float pollSeconds = 0.1f, longestSearch = 10;
    m_targetKind = kind;
    m_hasLandCome = false;
    // Observe before asking for tiles, so that their arrival is not missed; `giveUpSearch` chooses
    // its message by it.
    news()->addObserver(this, &QuestController::noteLand, "worldMapRefresh");
    popups()->removeAllPopupView();
    // Polls because the tiles arrive later, and possibly only after the change of scene below. The
    // second timer ends the search after 10 seconds.
    scheduler()->schedule(this, &QuestController::getPositionNode, pollSeconds);
    scheduler()->schedule(this, &QuestController::giveUpSearch, 0, 0, longestSearch);
    if (!shownMap()) return scenes()->gotoSceneById(SCENE_ID_WORLD);
    // Remove the old arrow while `arrowTileIndex` still names its tile; the next successful poll
    // overwrites the index.
    shownMap()->doDelBatchItem(GuideArrowTag, arrowTileIndex);
    // Request the map's tiles again: the known targets may have been hunted down or occupied since.
    shownMap()->goHome(true);
}

Node* QuestController::getNode(const std::string& kind, int& tileIndex) const {
    return shownMap() ? shownMap()->getNodeByTyeInQuest(kind, tileIndex) : nullptr;
}

void QuestController::getPositionNode(float) {
    constexpr float moveSeconds = 1.1f;
    static const std::map<int, std::string> kinds{{1, "wood"}, {2, "food"}, {3, "monster"}};
    const auto kind = kinds.find(m_targetKind);
    // A kind outside this table can never be found, so the search ends at once and without a
    // message.
    if (kind == kinds.end()) return cancelGetPositionNode();
    // No target yet: the timer stays active and tries again. On success the call has also stored
    // the tile for the arrow.
    if (!getNode(kind->second, arrowTileIndex)) return;
    m_targetKind = -1;
    cancelGetPositionNode();
    // The arrow appears only after a pause, which leaves the map time to move to the target.
    scheduler()->schedule(this, &QuestController::movingCallBack, 0, 0, moveSeconds);
}

// Ends both timers and the observer together, whether the search succeeded, failed or had an
// unknown kind.
void QuestController::cancelGetPositionNode(float) {
    scheduler()->unschedule(this, &QuestController::getPositionNode);
    scheduler()->unschedule(this, &QuestController::giveUpSearch);
    news()->removeObserver(this, "worldMapRefresh");
}

void QuestController::giveUpSearch(float) {
    cancelGetPositionNode();
    // If no tiles have arrived, the reason is the connection, not a lack of targets.
    if (shownMap()) flyHintById(m_hasLandCome ? "client.noTargetNearby" : "client.notSent");
}

void QuestController::movingCallBack(float) {
    // The player may have left the map during the pause, so the scene is checked again.
    if (shownMap()) shownMap()->doAddBatchItem(GuideArrowTag, arrowTileIndex);
}

}

#include "Classes/controller/quests/QuestController.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/notBuilt.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/net/request/events.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
Ref<QuestController> s_instance;
const PurgeAtLogOut s_purge(&QuestController::purgeData);

void takeQuests(Dictionary* state) { QuestController::getInstance()->initQuest(state->arrayForKey("task")); }
const EnterInitStep s_step(39, &takeQuests);

/// Only the first side quests of the list count on the HUD.
constexpr int countedSideQuests = 3;
const std::string lastTutorialQuest = "2100101";
}

QuestController* QuestController::getInstance() {
    if (!s_instance) s_instance = adopt(new QuestController);
    return s_instance;
}

void QuestController::purgeData() { s_instance = nullptr; }

void QuestController::delayLevelUp(Object*) {
    constexpr float pause = 1.5f;
    Director::getInstance()->getScheduler()->schedule(this, &QuestController::tellLevelUp, 0, 0, pause);
}

void QuestController::tellLevelUp(float) { post("PlayerLevelup"); }

QuestController::QuestController() {
    news()->addObserver(this, &QuestController::delayLevelUp, "levelUp.reward.delay");
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("task");
    for (const std::string& id : rows->keys())
        if (text::toInt(id) >= 0) m_catalogue[id] = adopt(new QuestInfo(rows->dictForKey(id)));
}

// The server's news

void QuestController::initQuest(const Array* quests) {
    currentQuests.clear();
    apply(quests);
}

void QuestController::updateTask(const Array* quests) {
    if (!quests) return;
    apply(quests);
    post("questStateUpdate");
}

void QuestController::apply(const Array* quests) {
    for (unsigned i = 0; quests && i < quests->count(); ++i) {
        const Dictionary* data = quests->dictAt(i);
        auto known = data ? m_catalogue.find(data->stringForKey("id")) : m_catalogue.end();
        if (known == m_catalogue.end()) continue;
        known->second->parseServerDic(data);
        currentQuests[known->first] = known->second;
    }
}

// Rewards

void QuestController::getReward(const std::string& questId) {
    constexpr float longestWait = 5;
    if (m_isGettingReward) return;
    m_isGettingReward = true;
    request::takeQuestReward(questId);
    Director::getInstance()->getScheduler()->schedule(this, &QuestController::resetGettingRewardFlag, 0, 0, longestWait);
}

void QuestController::resetGettingRewardFlag(float) {
    Director::getInstance()->getScheduler()->unschedule(this, &QuestController::resetGettingRewardFlag);
    m_isGettingReward = false;
}

void QuestController::getRewardSuccessHandle(const std::string& questId) {
    resetGettingRewardFlag();
    currentQuests.erase(questId);
    if (questId == lastTutorialQuest) {
        AppLibHelper::sendAdjustTrack("tutorial_over");
        AppLibHelper::fbEventCompletedTutorial();
    }
    post("questStateUpdate");
}

// What the player sees

QuestInfo* QuestController::getRecommendQuest(bool alsoCompleted) const {
    QuestInfo* first = nullptr;
    for (const auto& [id, quest] : currentQuests) {
        bool counts = quest->state == QuestInfo::InProgress || (alsoCompleted && quest->state == QuestInfo::Completed);
        if (quest->kind == QuestInfo::Main && counts && (!first || quest->order1 < first->order1)) first = quest;
    }
    return first;
}

int QuestController::getCompleteQuestNum() const {
    int sideQuests = 0;
    for (const auto& [id, quest] : currentQuests)
        sideQuests += quest->kind == QuestInfo::Side && quest->order2 > 0 && quest->state == QuestInfo::Completed;
    const QuestInfo* main = getRecommendQuest(true);
    return std::min(sideQuests, countedSideQuests) + (main && main->state == QuestInfo::Completed);
}

bool QuestController::goToQuestTarget(const QuestInfo* quest) {
    if (!quest) return false;
    ImperialScene* city = ImperialScene::current();
    if (quest->goalType == QuestInfo::World || (quest->goalType && !city)) {
        notBuilt("QuestController::goToQuestTarget in the world");
        return false;
    }
    int place = -1;
    if (quest->goalType == QuestInfo::FreePlot) place = city->findCanBuildTile(quest->goal);
    if (quest->goalType == QuestInfo::Building) place = FunBuildController::getInstance()->getMaxLvBuildByType(quest->goal);
    if (place < (quest->goalType == QuestInfo::Building ? 1 : 0)) return false;
    city->onMoveToBuildAndPlay(place);
    return true;
}

}

/*
 * Applies the replies to claims of quest, level and log-in rewards. Rewards mostly pass through
 * RewardController, the state of quests through QuestController, and level progress and gold go
 * straight into the global data.
 */
#include "Classes/command/quests/QuestCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

void QuestRewardCommand::handleAnswer(Dictionary* params) {
    const std::string text = prizes()->applyAndDescribe(params->arrayForKey("reward"));
    CCCommonUtils::flyHint("quest_icon_1.png", lang(texts::rewardReceived), text, 3, 0, m_isMainQuest);
    quests()->getRewardSuccessHandle(m_questId);
    quests()->updateTask(params->arrayForKey("task"));
}

void QuestRewardCommand::handleError(Dictionary* params) {
    ErrorDialogCommand::handleError(params);
    quests()->resetGettingRewardFlag();
}

void QuestRewardInfoGetCommand::handleAnswer(Dictionary* params) {
    bool hasAny = false;
    // Treats each key of the reply as a quest id if it holds an array and skips the rest. The
    // event is posted once, after the loop, and only if something was stored.
    for (const std::string& id : params->keys())
        if (Array* rewards = params->arrayForKey(id)) {
            quests()->setQuestReward(id, rewards);
            hasAny = true;
        }
    if (hasAny) post("questRewardDataBack");
}

void UserLevelRewardCommand::handleAnswer(Dictionary* params) {
    // Counts the claimed level first, then looks for another reward. With lordLevelUp at 4 and the
    // lord at level 7, it becomes 5; 5 is below 7, so the event is posted if row levelRows + 5 has
    // a "level_item".
    const int level = ++data()->lordLevelUp;
    if (level < data()->playerInfo.level &&
        !CCCommonUtils::getPropById(std::to_string(plus(PlayerInfo::levelRows, level)), "level_item").empty())
        post("levelUp.reward.delay");
    prizes()->retReward(params->arrayForKey("reward"), true);
}

void LoginRewardCommand::handleAnswer(Dictionary* params) {
    const auto reel = [params](const char* number) { return CCCommonUtils::castDict(params->objectForKey(number)); };
    // The reels bring new totals, not gains, so they replace the stored gold and silver.
    take(reel("1"), "total", data()->playerInfo.gold);
    take(reel("2"), "total", *RewardController::stockOf(REWARD_SILVER));
    const Array* generals = reel("3")->arrayForKey("gens");
    for (unsigned i = 0; generals && i < generals->count(); ++i)
        if (Dictionary* general = generals->dictAt(i)) GeneralManager::getInstance()->addGeneral(general);
    // Runs last, so that code called from the base handler finds the gold, silver and generals
    // already updated.
    CommandBase::handleAnswer(params);
}

}

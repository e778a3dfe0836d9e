/*
 * Takes in the server's replies about achievements, medals and daily tasks and hands them to the
 * controllers and the global data. The claims also show their rewards. A claimed achievement's id
 * is read back from the request's own content, since the command keeps no copy of it. The daily
 * commands all work on the shared DailyActiveController, and a claim updates its box info on
 * success and on failure.
 */
#include "Classes/command/quests/AchievementCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"

namespace game {

void AchieveGetCommand::handleAnswer(Dictionary* params) { AchievementController::getInstance()->takeList(params->arrayForKey("list")); }

void MedalInitCommand::handleAnswer(Dictionary* params) {
    if (const Array* medals = params->arrayForKey("medal")) AchievementController::getInstance()->initMedalInfo(medals);
}

void AchieveGetRewardCommand::handleAnswer(Dictionary* params) {
    // Without a "reward" list just the animation and the hint are skipped; the achievement is
    // still marked as claimed.
    if (Array* rewards = params->arrayForKey("reward")) {
        GCMRewardController* flights = GCMRewardController::getInstance();
        flights->flyToolReward(flights->getFlyArr(rewards));
        showHint(prizes()->applyAndDescribe(rewards));
    }
    AchievementController::getInstance()->markClaimed(getMsgContent()->stringForKey("id"), params->dictForKey("next"));
    take(params, "medal", data()->medal);
}

void AchieveGetRewardCommand::handleError(Dictionary* params) {
    ErrorDialogCommand::handleError(params);
    // A refused claim takes the medal total too, so both outcomes go by the server's number.
    take(params, "medal", data()->medal);
}

void DailyAcitveInitCmd::handleAnswer(Dictionary* params) { DailyActiveController::shared()->init(params); }

void DailyActiveRewardCmd::handleAnswer(Dictionary* params) {
    DailyActiveController* daily = DailyActiveController::shared();
    if (const Array* award = params->arrayForKey("award")) {
        GCMRewardController::getInstance()->retReward2(award, true);
        daily->updateCurReward();
    }
    // Stands outside the check, so the boxes are also updated when the reply has no award.
    daily->updateBoxInfo();
}

void DailyActiveRewardCmd::handleError(Dictionary* params) {
    DailyActiveController::shared()->updateBoxInfo();
    ErrorDialogCommand::handleError(params);
}

void DailyActiveFirstCmd::handleAnswer(Dictionary*) {
    DailyActiveController::shared()->updateBoxInfo();
    post("DAILYQEUST_BOX_INIT");
}

}

/*
 * Sends the player's dealings with affairs and carries the replies into AffairsController, which
 * holds the affairs. The handlers change that list first and then post "affairNumChange", so
 * listeners find the new state. Resources, queues and rewards that come along go to their own
 * controllers. Server times are divided by 1000 before they are stored, so 90000 becomes 90.
 */
#include "Classes/command/quests/AffairCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
/// The client's id of the special affair that appears when the city has `AffairsController::peopleMax` people. The server does not know
/// this affair.
const std::string peopleAffair = "0";

AffairsController* affairs() { return AffairsController::getInstance(); }
}

AffairDealCommand::AffairDealCommand(int answer, const std::string& uid) : ErrorDialogCommand("affair.deal") {
    putParam("index", answer);
    putParam("uid", uid);
}

void AffairDealCommand::handleAnswer(Dictionary* params) {
    // The check keeps a reply without "people" from overwriting the current number.
    if (params->has("people")) affairs()->setPeople(params->intForKey("people"));
    if (params->has("rewardTime"))
        affairs()->refreshAffairRewardTime(getMsgContent()->stringForKey("uid"),
                                           data()->changeTime(params->longForKey("rewardTime") / 1000));
    updateGold(params);
    if (params->dictForKey("newAffairs")) {
        affairs()->addAffairs(params->dictForKey("newAffairs"));
        post("affairNumChange");
    }
    if (Dictionary* queue = params->dictForKey("queue")) queues()->addQueueInfo(queue);
    if (Array* rewards = params->arrayForKey("reward")) prizes()->retReward(rewards, true);
}

void AffairRefreshCommand::handleAnswer(Dictionary* params) {
    // The old affairs must go before the new ones are added, or the removal could take new ones
    // with it. A mode other than these two removes nothing.
    if (m_mode == InTime) affairs()->removeUnDoAffairs(m_panel);
    if (m_mode == ForGold) {
        affairs()->removeAffairsWhenUseGold(m_panel);
        updateGold(params);
    }
    if (params->arrayForKey("affairs")) {
        affairs()->addAffairs(params->arrayForKey("affairs"));
        post("affairNumChange");
    }
    takeRefreshTime(params);
}

void AffairRefreshCommand::handleError(Dictionary* params) {
    ErrorDialogCommand::handleError(params);
    takeRefreshTime(params);
}

void AffairRefreshCommand::takeRefreshTime(const Dictionary* params) const {
    // Both the answer and the error come through here; an empty "time" leaves the stored refresh
    // time alone.
    if (!params->stringForKey("time").empty()) affairs()->setRefreshTime(params->longForKey("time") / 1000, m_panel);
}

AffairRewardCommand::AffairRewardCommand(const std::string& uid, int affairType)
    : ErrorDialogCommand("affair.reward"), m_uid(uid), m_affairType(affairType) {
    // The request for the special affair has no uid, so handleAnswer has to recognise it by m_uid.
    if (uid != peopleAffair) putParam("uid", uid);
}

void AffairRewardCommand::handleAnswer(Dictionary* params) {
    if (Array* rewards = params->arrayForKey("reward")) {
        // Types 1 and 2 get the ordinary title; another type, such as 3, gets the alliance's.
        const std::string title =
            m_affairType == 1 || m_affairType == 2 ? lang(texts::petitionSettled) : lang(texts::alliancePetitionSettled);
        CCCommonUtils::flyHint("quest_icon_0.png", title, prizes()->applyAndDescribe(rewards));
    }
    // Collecting the special affair starts the count of people again from 0. It is then removed by
    // its id like other affairs.
    if (m_uid == peopleAffair) affairs()->setPeople(0);
    affairs()->removeAffair(m_uid);
    post("affairNumChange");
}

}

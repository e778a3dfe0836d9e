/*
 * Applies the answers to commands about the player's profile: power, level, name, gift codes and
 * portrait. Handlers copy the answer, or values from the sent message, into the shared GlobalData,
 * and then let screens know by notification or callback. The level answer is the broadest and
 * refreshes troops, queues, resources, generals, quests, marches, gold and the mine.
 */
#include "Classes/command/lord/ProfileCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/command/answers.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetResult.h"
#include "Classes/receive/lord/PlayerReceives.h"

namespace game {

namespace {
/// Added to the version of the uploaded picture when the player selects a built-in portrait. The uploaded picture is not shown if its
/// version is at least this number.
constexpr int pictureSetAside = 1000000;

// Only updates troops that the map already has; a row with an unknown id adds nothing. A missing
// array counts as empty.
void takeTroops(const Array* rows, std::map<std::string, ArmyInfo>& troops) {
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        Dictionary* row = rows->dictAt(i);
        const auto found = troops.find(row ? row->stringForKey("id") : "");
        if (found != troops.end()) found->second.setArmyInfo(row);
    }
}

// Unlike troops, a general whose "uuid" is unknown is added, while a known one is updated in
// place, so the existing object stays valid for its holders.
void takeGenerals(const Array* rows) {
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        Dictionary* row = rows->dictAt(i);
        if (!row) continue;
        const auto found = data()->generals.find(row->stringForKey("uuid"));
        if (found == data()->generals.end())
            generals()->addGeneral(row);
        else
            found->second->updateGeneralData(row);
    }
}
}

void GetPowerInfoCommand::handleAnswer(Dictionary* params) {
    data()->playerInfo.updateInfo(params);
    CommandBase::handleAnswer(params);
}

// Resources, quests and marches are touched only if the answer has them, and the troop and general
// helpers accept missing arrays, so a partial answer keeps the rest of the client's data.
void UserLevelCommand::handleAnswer(Dictionary* params) {
    takeTroops(params->arrayForKey("army"), data()->armyList);
    takeTroops(params->arrayForKey("fort"), data()->fortList);
    queues()->initQueueData(params);
    if (Dictionary* resources = params->dictForKey("resource")) data()->resourceInfo.setResourceData(resources);
    takeGenerals(params->arrayForKey("userGenerals"));
    if (Array* quests = params->arrayForKey("task")) QuestController::getInstance()->initQuest(quests);
    if (Array* marches = params->arrayForKey("worldMarch")) world()->doWhenBackToGame(marches, false);
    takeGoldAndTell(params);
    SocialController::getInstance()->parse(params->dictForKey("mine"));
}

// The new name is taken from the request, not from the answer. The same notification is posted
// here and on refusal, so its listeners learn that the answer has come but not whether it
// succeeded.
void ChangeNickNameCommand::handleAnswer(Dictionary* params) {
    post("changeNameBack");
    takeGoldAndTell(params);
    PlayerModifyReceive::takeName(getMsgContent()->stringForKey("nickName"));
}

void ChangeNickNameCommand::handleError(Dictionary* params) {
    post("changeNameBack");
    AccountCommand::handleError(params);
}

// After the inherited handling, the caller's failure callback gets a result without data.
void CDkeyRewardCommand::handleError(Dictionary* params) {
    AccountCommand::handleError(params);
    callFail(NetResult::createWithSuccess(nullptr));
}

void ChangePicCommand::handleAnswer(Dictionary* params) {
    PlayerInfo& player = data()->playerInfo;
    player.pic = getMsgContent()->stringForKey("pic");
    // Derived from the portrait stored just above, so the two lines must keep their order.
    player.picType = CCCommonUtils::getIndexByPic(player.pic);
    // A version in the answer wins. Without one, the old version is raised past the limit: 3
    // becomes 1000003, which hides the uploaded picture but keeps its number recoverable.
    player.picVer = params->has("picVer") ? params->intForKey("picVer") : plus(player.picVer, pictureSetAside);
    takeGoldAndTell(params);
    post("msg_change_player_pic");
}

void UpdatePicCommand::handleAnswer(Dictionary* params) {
    // Without a version, nothing changes and no notification is posted, so listeners do not hear
    // of such an answer.
    if (!params->has("picVer")) return;
    data()->playerInfo.picVer = params->intForKey("picVer");
    post("MSG_UPLOADIMAGE_BACK");
}

}

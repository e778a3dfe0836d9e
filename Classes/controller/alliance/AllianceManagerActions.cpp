/*
 * Carries out alliance actions that need a request or a dialog. Asking for help, granting help and
 * expelling a member pass an `Outcome`: local state changes at once or on success, and a failure
 * restores it or reloads the list. Several of the functions that open a dialog first test a
 * condition, such as a building or a spare march, and show a hint or an alert if it is not met.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/city.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/alliance/AllianceMassTeamView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceResourceTradeView.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunTipView.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"

// Operations that other features call: help, invitations to move, and the dialogs that need a building.

namespace game {

namespace {
/// Returns whether the player has a building of this type. If not, shows the hint `hintId`.
bool requireBuilding(int type, const char* hintId) {
    // A highest level of 0 counts as having no such building.
    const bool stands = buildings()->getMaxLvBuildByType(type) > 0;
    if (!stands) flyHintById(hintId);
    return stands;
}
}

void AllianceManager::callHelp(int queueKey) {
    QueueInfo* queue = QueueController::find(queueKey);
    if (!queue) return;
    // Cleared before the server answers; `takeBack` sets it again if the request fails.
    queue->canHelp = false;
    (new AllianceCallHelpCommand(queue->uuid, queue->type, std::to_string(queue->itemId)))->sendAndRelease();
    // Copies the key and the job instead of keeping the pointer, because the queue may be gone or
    // busy with another job when the failure arrives. If item 5 has been replaced by item 8 by
    // then, the flag is left alone.
    const auto takeBack = [queueKey, job = queue->itemId] {
        QueueInfo* asked = QueueController::find(queueKey);
        if (asked && asked->itemId == job) asked->canHelp = true;
    };
    request::askAllianceForHelp(text::toInt(queue->uuid), queue->type, queue->itemId,
                                Outcome().granted([] { flyHintById(texts::youAskedForHelp); }).failed(takeBack));
}

void AllianceManager::sendHelpAllToServer(Outcome outcome) {
    // The count is copied before it is set to 0 below, and is added back, not assigned: if 5
    // requests were taken off and the count has risen to 2 in the meantime, a failure gives 7.
    const auto takeBack = [count = ownAlliance().helpCount] {
        ownAlliance().helpCount += count;
        post("msg_alliance_help_num_change");
    };
    ownAlliance().helpCount = 0;
    post("msg_alliance_help_num_change");
    const auto helped = [] {
        flyHintById(texts::youHelpedEveryone);
        // Reload the number of open requests: members may have asked for help, or received it, while the server was answering.
        request::helpRequests();
    };
    request::helpAll(outcome.granted(helped).failed(takeBack));
}

void AllianceManager::greetAllies() {
    const MailController* mail = mailbox();
    // Requests the members only if chat rooms are enabled and the list is empty, as it is after
    // `forgetAlliance`.
    if (mail->getChatRoomEnable() && !mail->allianceMemberList->count()) request::allianceMembers(ownAlliance().uid);
    sendNotice(lang(texts::iJustJoined), ChatInfo::AllianceNotice);
}

void AllianceManager::expel(const std::string& userId, const std::string& name) {
    // The id and the name are captured by value, because the references may no longer be valid
    // when the answer arrives.
    request::expelMember(userId, Outcome()
                                     .granted([userId, name] {
                                         sendNotice(lang(texts::memberWasExpelled, name), ChatInfo::AllianceNotice);
                                         // The count does not fall below 1, since the player who
                                         // expels someone is still a member.
                                         ownAlliance().curMember = std::max(1, ownAlliance().curMember - 1);
                                         post("msg_alliance_data_change", String::create(userId));
                                         // The lord's city on the open map must not offer reinforcements any more.
                                         if (WorldMapView* map = WorldMapView::instance()) map->askForTilesSoon();
                                     })
                                     .failed(&askForMembersAgain));
}

void AllianceManager::askForMembersAgain() { post("NeedSendGetAllianceInfo"); }

void AllianceManager::startInviteTeleport(const std::string& targetUid, const std::string& allianceId, int tile) {
    if (targetUid.empty() || allianceId.empty()) return;
    // The player can invite only within the own alliance and from `RANK_VETERAN` upwards.
    // Otherwise nothing is sent, and no hint appears.
    if (allianceId != data()->playerInfo.getAllianceId() || ownAlliance().rank < RANK_VETERAN) return;
    if (tile == -1) tile = WorldController::getIndexByPoint(world()->cityPoint);
    request::inviteToMove(targetUid, allianceId, tile);
}

void AllianceManager::endInviteTeleport() {
    flyHintById(texts::moveInvitationSent);
    post("msg.invite.teleport.send.success");
}

void AllianceManager::endTeleport(const std::string& mailId) {
    MailInfo* mail = mailbox()->find(mailId);
    // The mail may no longer be there, and mails of another type stay unchanged.
    if (mail && mail->type == MailInfo::TeleportInvitation) mail->teleportDeal = 1;
}

void AllianceManager::openYuanYunView(int tile) {
    // Reaching the limit is enough: with 2 of 2 marches under way, the alert appears and the
    // dialog does not open.
    if (world()->getCurrentMarchCount() >= WorldController::getMaxMarchCount())
        return world()->showMarchAlert(WorldController::getMaxMarchCount());
    // A tile of 0 or below opens nothing.
    if (tile > 0) popups()->addPopupView(YuanJunTipView::create(tile));
}

void AllianceManager::openAllianceTradeView(const std::string& userId, int cityLevel, int tile, const std::string& name) {
    if (requireBuilding(FUN_BUILD_EMBASSY, texts::tradingNeedsEmbassy))
        AllianceResourceTradeView::createResurceTradeByUid(userId, tile, cityLevel, name);
}

void AllianceManager::openAllianceMassView(int tile) {
    // Tested first, so that without the building there is a hint but no dialog and no sound.
    if (!requireBuilding(FUN_BUILD_HALL_OF_WAR, texts::needsWarHall)) return;
    popups()->addPopupView(AllianceMassTeamView::create(tile));
    playSound("world_atcbutton");
}

void AllianceManager::openMarketView() {
    if (!requireBuilding(FUN_BUILD_EMBASSY, texts::tradingNeedsEmbassy)) return;
    // Without an alliance, the page shows the player how to join one.
    allianceScreens::open(AllianceInfoMembersView::create(ownAlliance().uid, false, AllianceInfoMembersView::Browse));
}

void AllianceManager::onAttackView(int tile, int ownerType) {
    world()->openMarchDeploy(static_cast<unsigned>(tile), 1, 0, ownerType, -1, "", 0);
}

}

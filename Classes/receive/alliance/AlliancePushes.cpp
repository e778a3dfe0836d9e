/*
 * Applies pushes about the alliance to the shared data and then posts notifications so that open
 * screens redraw. The handlers are registered by name in one table, but AlliancePushReceive and
 * AllianceOptReceice also call some of them directly with dictionaries they have built. Hence some
 * read a nested "params" dictionary and others the dictionary itself, and both forms must keep
 * working. Handlers ignore a push that lacks the dictionary they need. They change the model first
 * and notify afterwards, because observers may read the new values at once.
 */
#include "Classes/receive/alliance/AlliancePushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceEventInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
// Connects the names of the pushes with their handlers. The names are part of the protocol and
// must match what the server sends.
const PushEntry s_entries[] = {{"push.al.join", &AllianceJoinPush::handleResponse},
                               {"push.al.leave", &AllianceLeavelPush::handleResponse},
                               {"push.al.dismiss", &AllianceDismissPush::handleResponse},
                               {"push.al.leader.trans", &PushAllianceLeaderTrans::handleResponse},
                               {"push.alliance.march.spd", &PushAllianceMarchSpd::handleResponse},
                               {"push.alliance.num", &PushAllianceNum::handleResponse},
                               {"push.al.update", &PushAllianceUpdate::handleResponse},
                               {"push.al.fight.bulletin", &PushAllianceFightBulletin::handleResponse},
                               {"player.rank", &PushPlayerAllianceRank::handleResponse},
                               {"push.al.help.new", &AlliacnePushHelpNew::handleResponse},
                               {"push.al.help.update", &AlliacnePushHelpUpdate::handleResponse},
                               {"push.al.event", &AllianceEventPush::handleResponse},
                               {"alliance.affair", &LeagueAffairsPush::handleResponse},
                               {"al.shop.update", &AllianceShopPush::handleResponse},
                               {"al.point.push", &AlliancePointPush::handleResponse}};

// Common end of leaving and disbanding. The data goes first, so that observers of the notification
// already find the player without an alliance.
void endMembership(const char* reason) {
    alliances()->forgetAlliance();
    post("msg_alliance_help_num_change");
    // Close all dialogs now, not when the notice appears: the alliance's screens have no data any more.
    popups()->removeAllPopupView();
    // The text is looked up now and stored in the lambda, because the notice may appear later.
    popups()->showNotice([text = lang(reason)] { YesNoDialog::showYesDialog(text); });
}

// Tells whether the player has asked for this help, as opposed to an ally.
bool isOwn(const Dictionary* help) { return help->stringForKey("senderId") == data()->playerInfo.uid; }

// Returns an empty text if the helper has no name or the job is of another type; the caller then
// shows no hint. Names of buildings and items are looked up from the ids in the message.
std::string thanks(const Dictionary* help) {
    const std::string helper = help->stringForKey("helpName");
    if (helper.empty()) return "";
    const auto nameOf = [help](const char* key) { return CCCommonUtils::getNameById(help->stringForKey(key)); };
    switch (help->intForKey("type")) {
        case QUEUE_BUILDING: return lang(texts::allyHelpedToBuild, helper, help->stringForKey("level"), nameOf("buildType"));
        case QUEUE_RESEARCH:
        case QUEUE_FORGE: return lang(texts::allyHelpedWithItem, helper, nameOf("itemId"));
        case QUEUE_HEALING: return lang(texts::allyHelpedToHeal, helper);
        default: return "";
    }
}

// Moves the end of the job with this uuid to the given time. Does nothing if the job is unknown or
// its queue is already free, for example because it finished before the push arrived.
void shortenJob(const std::string& queueUuid, int end) {
    QueueInfo* queue = QueueController::find(queues()->getQueueQidByUuid(queueUuid));
    if (!queue || queue->isFree()) return;
    // Like the server, move the start by as much as the end, so that the job's progress rises.
    queue->startTime -= queue->updateTime - end;
    // Must follow the shift of the start, which needs the old end. A job from 100 to 400 with the
    // new end 340 becomes 40 to 340: it still lasts 300, but at time 200 its progress rises from
    // 100/300 to 160/300.
    queue->updateTime = end;
    queues()->shorten(*queue);
    post("msg_check_time", Integer::create(text::toInt(queue->key)));
}
}

// Changes of the player's membership

void AllianceJoinPush::handleResponse(Dictionary* alliance) {
    // A null record ends the handler before any data changes.
    if (!alliance) return;
    // Must come first, because the notice, the check of membership and the report below read the
    // data that it stores.
    alliances()->enterAlliance(alliance);
    post("NeedSendGetAllianceInfo");
    popups()->showNotice(
        [text = lang(texts::youAreNowMember, ownAlliance().name)] { YesNoDialog::showAllianceConfirm(text, lang(texts::ok)); });
    // The animation belongs to the main screen, so it is skipped while that does not exist.
    if (data()->playerInfo.isFirstJoin == 1 && UIComponent::exists()) hud()->onFlygoldShow();
    // If the record did not make the player a member, the joining is not reported.
    if (!data()->playerInfo.isInAlliance()) return;
    Array* arguments = Array::create();
    arguments->addObject(String::create(ownAlliance().name));
    events()->facebookPostMethod("join_alliance", arguments);
}

// Reads nothing from "params" but requires it to be there, so direct callers pass an empty one.
void AllianceLeavelPush::handleResponse(Dictionary* push) {
    if (!paramsOf(push)) return;
    mailbox()->quitAllChatRoom();
    endMembership(texts::noLongerMember);
}

void AllianceDismissPush::handleResponse(Dictionary* push) {
    if (push) endMembership(texts::allianceDisbanded);
}

// Updates the leader and, if the player is affected, the player's own rank. Other members keep
// their rank.
void PushAllianceLeaderTrans::handleResponse(Dictionary* alliance) {
    if (!alliance) return;
    AllianceInfo& own = ownAlliance();
    take(alliance, "learderName", own.leaderName);
    take(alliance, "learderUid", own.leaderUid);
    take(alliance, "curMember", own.curMember);
    post("NeedSendGetAllianceInfo");
    // Without a leader in the push, the stored one may be outdated and proves nothing about the
    // player's rank.
    if (!alliance->has("learderUid") || own.leaderUid.empty()) return;
    // A replaced leader gets the rank from the push or, if it has none, the recruit's; a stored
    // leader's rank would otherwise remain.
    if (own.leaderUid == data()->playerInfo.uid)
        own.rank = RANK_LEADER;
    else if (own.rank == RANK_LEADER)  // the player has been replaced and loses the leader's rights
        own.rank = alliance->has("rank") ? alliance->intForKey("rank") : RANK_RECRUIT;
}

void PushPlayerAllianceRank::handleResponse(Dictionary* push) {
    if (const Dictionary* params = paramsOf(push)) take(params, "rank", ownAlliance().rank);
}

// Help with jobs

void AlliacnePushHelpNew::handleResponse(Dictionary* help) {
    if (!help) return;
    // The badge counts requests that the player can answer, so the player's own request does not
    // raise it.
    if (data()->playerInfo.isInAlliance() && !isOwn(help)) {
        ownAlliance().helpCount = plus(ownAlliance().helpCount, 1);
        post("msg_alliance_help_num_change");
    }
    // Posted for own requests too, so a list of requests can show them.
    post("msg_alliance_new_help", help);
}

void AlliacnePushHelpUpdate::handleResponse(Dictionary* help) {
    if (!help) return;
    // Help for the player's own job shortens that job; help for an ally's job matters to the badge
    // only once it is complete, as with 5 of 5.
    if (isOwn(help)) {
        if (const std::string text = thanks(help); !text.empty()) showHint(text);
        // The "updateTime" of the message is the new end of the job, not the time of the push.
        shortenJob(help->stringForKey("queueId"), help->intForKey("updateTime"));
    } else if (help->intForKey("nowCount") >= help->intForKey("maxCount")) {
        // The job has received all possible help, so the player can no longer help with it.
        ownAlliance().helpCount = std::max(0, ownAlliance().helpCount - 1);
    }
    post("msg_alliance_help_one_num", help);
    post("msg_alliance_help_num_change");
}

// Wars, and changes of the alliance's data

void PushAllianceMarchSpd::handleResponse(Dictionary* march) {
    if (march) post("msg_change_alliance_team_arrive_time", march);
}

// Updates the number of unseen wars from the total alone, without waiting for the list.
void PushAllianceNum::handleResponse(Dictionary* push) {
    // A push without the number is ignored and not taken as "no wars".
    if (!push || !push->has("n")) return;
    // Wars that the list does not contain yet count as unseen.
    const AllianceManager* manager = alliances();
    const int total = push->intForKey("n"), unlisted = std::max(0, total - static_cast<int>(manager->teams.size()));
    // With 5 wars, 3 of them listed and 1 of those unseen, 2 are unlisted and the result is 1 + 2
    // = 3. The limit matters when wars have ended: with a total of 1 and 3 unseen in the old list,
    // the result is 1, not 3.
    ownAlliance().militaryNum = std::min(total, manager->countUnseenWars() + unlisted);
    world()->allianceWarDirty = true;
    post("msg_change_alliance_military_num");
}

void PushAllianceUpdate::handleResponse(Dictionary* alliance) {
    if (!alliance) return;
    // Accepts both forms: a push that wraps the record in "params", and the bare record that
    // AlliancePushReceive passes.
    ownAlliance().updateAllianceInfo(alliance->has("params") ? alliance->dictForKey("params") : alliance);
    // The wars' list names the alliance by its tag.
    world()->allianceWarDirty = true;
    post("NeedSendGetAllianceInfo");
    // Reload the map's tiles: cities show the alliance's tag, and allies cannot be attacked.
    if (WorldMapView* map = WorldMapView::instance()) map->askForTilesSoon();
}

// The alliance's log, affairs and shop

void AllianceEventPush::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    // Research events are neither stored nor announced here.
    if (!event || event->intForKey("t") == AllianceEventInfo::Research) return;
    alliances()->addEvent(event);
    post("msg_add_alliance_event");
}

// Spreads one message over two controllers: the affairs and their refresh time go to
// AffairsController, and the same dictionary then goes to the queues.
void LeagueAffairsPush::handleResponse(Dictionary* push) {
    Dictionary* params = push ? push->dictForKey("params") : nullptr;
    if (!params) return;
    AffairsController::getInstance()->addAffairs(params->arrayForKey("affairs"));
    // The value is divided by 1000 before it is stored, so 90000 becomes 90.
    AffairsController::getInstance()->setRefreshTime(params->longForKey("league") / 1000, AffairsController::AlliancePanel);
    queues()->initQueueData(params);
}

void AllianceShopPush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    // A push about another alliance, such as one the player has just left, must not overwrite the
    // current alliance's stock and points.
    if (!params || params->stringForKey("allianceId") != data()->playerInfo.getAllianceId()) return;
    // The stock and the points are new totals that replace the stored ones, so receiving the same
    // push twice does no harm.
    items()->getToolInfoById(params->intForKey("goodsId")).allianceStock = params->intForKey("num");
    ownAlliance().alliancePoint = params->intForKey("alliancePoint");
}

// Sets the points to the new total, as the shop's push does, but without comparing the alliance's
// id.
void AlliancePointPush::handleResponse(Dictionary* push) {
    if (const Dictionary* params = paramsOf(push)) ownAlliance().alliancePoint = params->intForKey("alliancePoint");
}

}

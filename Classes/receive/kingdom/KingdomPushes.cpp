/*
 * Reacts to kingdom notifications by announcing the news and, for some of them, by updating the
 * player, the list of kingdoms or the world map. s_entries maps the push names to the handlers,
 * and each handler returns without effect if paramsOf finds no parameters. Announcements go
 * through announce, which gives them the same type and duration. Where an alliance and a player
 * can both be named, as for the throne, the alliance has priority.
 */
#include "Classes/receive/kingdom/KingdomPushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"push.kingdom.banner", &PushKingdomBanner::handleResponse},
    {"push.kingdom.king", &PushKingdomKing::handleResponse},
    {"push.kingdom.name", &PushKingdomName::handleResponse},
    {"push.kingdom.res", &PushKingdomRes::handleResponse},
    {"push.kingdom.throne.owner", &PushKingdomThroneOwne::handleResponse},
    {"push.kingdom.throne.owner.countdown", &PushKingdomThroneOwnerCountdown::handleResponse},
    {"push.kingdom.throne.pic", &PushKingdomThronePic::handleResponse},
    {"push.kingdom.winner", &PushKingdomWinner::handleResponse},
    {"push.kingdom.trebuchet.att", &WorldTrebuchetAttPush::handleResponse},
    {"push.kingdom.officer.add", &OfficerAddPush::handleResponse},
    {"push.kingdom.officer.cls", &OfficerClearPush::handleResponse},
};

constexpr double minute = 60000;  // milliseconds
constexpr int kingdomNotice = 1, shownSeconds = 60;

// Compares with the player's current serverId. The texts for a new king and for a new kingdom name
// depend on it.
bool isOfOwnKingdom(const Dictionary* event) { return event->intForKey("serverId") == data()->playerInfo.serverId; }

// The hint takes an end time, so the duration of 60 seconds is added to the present time. An empty
// icon is passed on when the caller has none.
void announce(const std::string& notice, const std::string& icon = "") {
    CCCommonUtils::flySystemUpdateHint(now() + shownSeconds, true, notice, kingdomNotice, icon);
}

void drawMapAnew() {
    // There may be no world map on the screen. Then there is nothing to redraw, and the callers go
    // on with the rest of their work.
    const WorldMapView* view = WorldMapView::instance();
    if (DynamicTiledMap* map = view ? view->getMap() : nullptr) map->updateDynamicMap(DynamicTiledMap::lastCentre);
}
}

void PushKingdomBanner::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    const std::string banner = event->stringForKey("banner");
    // loadBanner is called only for a banner that has a name; otherwise the announcement appears
    // without an icon.
    announce(lang(texts::kingRaisedNewBanner, event->stringForKey("kingName")), banner.empty() ? "" : loadBanner(banner));
}

void PushKingdomKing::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    const std::string king = event->stringForKey("kingName"), alliance = event->stringForKey("allianceName");
    // Updates the stored record of the kingdom that has the push's "serverId". If the list does
    // not contain that kingdom, nothing is added to it, but the event and the announcement still
    // follow.
    for (ServerListInfo& kingdom : world()->kingdoms) {
        if (kingdom.id != event->intForKey("serverId")) continue;
        kingdom.name = event->stringForKey("kingdomName");
        kingdom.kingAllianceName = alliance;
        kingdom.allianceIcon = event->stringForKey("allianceIcon");
        kingdom.kingName = king;
    }
    // Open maps must show the new king's name.
    post("serverListBack");
    // A king of another kingdom is announced with the kingdom's name. The return ends the handler
    // here, so that the text for the own kingdom does not follow.
    if (!isOfOwnKingdom(event)) return announce(lang("client.newKingElsewhere", king, event->stringForKey("kingdomName")));
    announce(alliance.empty() ? lang("client.newKing", king) : lang("client.newKingOfAlliance", alliance, king));
}

void PushKingdomName::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    const std::string king = event->stringForKey("kingName"), name = event->stringForKey("name");
    // Players of another kingdom also see which kingdom was renamed, by its number: "serverId" 12
    // gives "Kingdom#12" before the new name.
    announce(isOfOwnKingdom(event) ? lang("client.kingdomNamed", king, name)
                                   : lang("client.kingdomRenamed", king, "Kingdom#" + event->stringForKey("serverId"), name));
}

void PushKingdomRes::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    const std::string resource = CCCommonUtils::getResourceNameByType(event->intForKey("resType"));
    // The resource's name is passed twice because the text takes it in two places.
    announce(lang(texts::kingBoostedResource, event->stringForKey("kingName"), resource, resource));
}

void PushKingdomThroneOwne::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    const std::string alliance = event->stringForKey("allianceName");
    announce(alliance.empty() ? lang("client.throneTaken", event->stringForKey("name")) : lang("client.throneTakenByAlliance", alliance));
}

void PushKingdomThroneOwnerCountdown::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    // A countdown of zero or less has no time left to announce.
    if (!event || event->doubleForKey("countdown") <= 0) return;
    const std::string alliance = event->stringForKey("allianceName");
    // The countdown is in milliseconds and is rounded to the nearest minute, not cut off: 100000 /
    // 60000 is about 1.67 and gives "2". With the default rounding mode, halves go to the even
    // number, so 150000 also gives "2".
    const std::string minutes = std::to_string(std::llrint(event->doubleForKey("countdown") / minute));
    announce(alliance.empty() ? lang("client.throneHeld", event->stringForKey("name"), minutes)
                              : lang("client.throneHeldByAlliance", alliance, minutes));
}

void PushKingdomThronePic::handleResponse(Dictionary* push) {
    if (const Dictionary* event = paramsOf(push)) announce(lang(texts::kingRebuiltPalace, event->stringForKey("kingName")));
}

void PushKingdomWinner::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    PlayerInfo& player = data()->playerInfo;
    // Only members of the winning alliance get the new end time. Membership is checked first
    // because allianceInfo is read right after it.
    if (player.isInAlliance() && player.allianceInfo->uid == event->stringForKey("allianceId"))
        player.relinquishEndTime = event->doubleForKey("relinquishEndTime");
    const std::string alliance = event->stringForKey("allianceName"), name = event->stringForKey("name");
    // If the push names neither an alliance nor a player, the end time may have been stored, but
    // nothing is announced.
    if (!alliance.empty())
        announce(lang(texts::allianceWonThroneWar, alliance));
    else if (!name.empty())
        announce(lang(texts::playerWonThroneWar, name));
}

void WorldTrebuchetAttPush::handleResponse(Dictionary* push) {
    // The shot is drawn on the open world map. Without one it is dropped, not kept for later.
    if (paramsOf(push) && WorldMapView::instance()) WorldMapView::instance()->trebuchetAttack(paramsOf(push));
}

void OfficerAddPush::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    // "officer" is read as text here, for the player's record and for the name lookup, and as a
    // number below, to choose the announcement.
    const std::string office = event->stringForKey("officer"), holder = event->stringForKey("o");
    drawMapAnew();
    PlayerInfo& player = data()->playerInfo;
    // The push identifies the holder by name, which may match either of the player's two names.
    // The check for an empty holder keeps a push without a name from matching a player whose name
    // or nickname is empty.
    if (!holder.empty() && (holder == player.name || holder == player.nickName)) {
        player.officer = office;
        // The two relinquish values are replaced together, and only if the push has the end time.
        // Otherwise the player keeps the earlier ones.
        if (event->has("relinquishEndTime")) {
            player.relinquishEndTime = event->doubleForKey("relinquishEndTime");
            player.relinquishFlag = event->intForKey("relinquishFlag") != 0;
        }
    }
    // Ids below firstOfficer are not announced, although the player's record has been updated
    // above. Ids from firstOfficer to lastOfficer use the text for officers, and higher ids the
    // text for servants.
    const int id = event->intForKey("officer");
    if (id >= OfficeInfo::firstOfficer)
        announce(lang(id > OfficeInfo::lastOfficer ? texts::kingNamedPlayerServant : texts::kingMadePlayerOfficer, holder,
                      CCCommonUtils::getNameById(office)));
}

void OfficerClearPush::handleResponse(Dictionary* push) {
    const Dictionary* event = paramsOf(push);
    if (!event) return;
    drawMapAnew();
    // Here the player is recognised by uid, not by name as when an office is given. An empty
    // `officer` means that the player holds none.
    if (event->stringForKey("uid") == data()->playerInfo.uid) data()->playerInfo.officer.clear();
}

}

/*
 * Sends the map's requests about tiles, favourites and moves of the city, and carries their
 * answers to the world controller, the open map view or worldMoves. Several handlers read the
 * point, server or mail back from the request through getMsgContent, so these parameters must stay
 * in it until the answer arrives. The moves within a kingdom first settle a mail's invitation and
 * then report the new location.
 */
#include "Classes/command/world/MapCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/command/answers.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/net/NetResult.h"
#include "Classes/receive/world/WorldMapMoves.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

WorldCommand::WorldCommand(int x, int y, int timeStamp, int tileType) : WorldCommandBase("world.get", "timeStamp", timeStamp) {
    putParam("x", x);
    putParam("y", y);
    putParam("t", tileType);
}

void WorldCommand::handleAnswer(Dictionary* params) {
    const Dictionary* asked = getMsgContent();
    // Drops an answer for another centre: after a request for x 100, y 200, an answer for x 101, y
    // 200 is ignored.
    if (params->intForKey("x") != asked->intForKey("x") || params->intForKey("y") != asked->intForKey("y")) return;
    // Takes the tile type from the request, so that the view receives it together with the tiles.
    fill(params, {{"t", asked->intForKey("t")}});
    if (WorldMapView* view = WorldMapView::instance()) view->callBackMapInfo(params);
}

void WorldDetailCommand::handleAnswer(Dictionary* params) {
    if (const Array* results = params->arrayForKey("erp")) {
        // A new list replaces the old results instead of extending them; an answer without "erp"
        // keeps them. The loop ends at the first index that has no dictionary.
        world()->monsterSearchResults->removeAllObjects();
        for (unsigned i = 0; results->dictAt(i); ++i) world()->addMonsetResearchInfo(results->dictAt(i), false);
    }
    // The event needs both values; an answer with only one of them posts nothing.
    if (params->has("mmhp") && params->has("mchp")) post("msg.world.defail.view", params);
    CommandBase::handleAnswer(params);
}

GetNearestPointCommand::GetNearestPointCommand(int point, const std::string& mailUid)
    : CommandBase("point.nearest.find"), m_mailUid(mailUid) {
    putParam("point", point);
}

void GetNearestPointCommand::handleAnswer(Dictionary* params) {
    // Sends the mail's uid along, so that a listener can tell which mail the point belongs to.
    // Errors arrive here too, since handleError forwards to this method.
    post("msg.get.nearest.point.end", rowOf({{"params", params}, {"mailUid", m_mailUid}}));
}

WorldSearchUserCommand::WorldSearchUserCommand(const std::string& name, int page) : ErrorDialogCommand("world.search.user") {
    putParam("name", name);
    putParam("page", page);
}

// Favourite tiles

void WorldGetFavoriteCommand::handleAnswer(Dictionary* params) { callSuccess(NetResult::createWithSuccess(params->objectForKey("favo"))); }

WorldAddFavoriteCommand::WorldAddFavoriteCommand(int point, const std::string& name, int type, int serverId)
    : WorldCommandBase("world.favo.add", "point", point) {
    putParam("name", name);
    putParam("type", type);
    putParam("server", serverId);
}

void WorldAddFavoriteCommand::handleAnswer(Dictionary*) {
    // The answer is not used: the favourite is made from the request itself, which already holds
    // point, name, type and server and only needs a creation time.
    fill(getMsgContent(), {{"createTime", now()}});
    worldMoves::favouriteAdded(getMsgContent());
}

void WorldDelFavoriteCommand::handleAnswer(Dictionary* params) {
    // The key is built from point and server together, so both have to be in the request.
    world()->favorites.erase(WorldController::getFavoriteKey(getMsgContent()->intForKey("point"), getMsgContent()->intForKey("server")));
    CommandBase::handleAnswer(params);
}

// The player's city

void CityMoveCommandBase::addMailUid(const std::string& uid) {
    if (!uid.empty()) putParam("mailId", uid);
}

// Runs after every successful move within the kingdom, even if addMailUid set no "mailId".
void CityMoveCommandBase::useInvitation() const { alliances()->endTeleport(getMsgContent()->stringForKey("mailId")); }

void WorldCityMoveCommand::handleAnswer(Dictionary*) {
    useInvitation();
    worldMoves::movedWithItem(getMsgContent()->intForKey("point"));
}

void WorldCityMoveGoldCommand::handleAnswer(Dictionary* params) {
    useInvitation();
    updateGold(params, "remainGold");
    world()->onCityMoved(getMsgContent()->intForKey("point"));
}

void WorldCityMoveGoldCommand::handleError(Dictionary* params) {
    // A refusal updates the gold as well, before the hint appears and the command fails.
    updateGold(params);
    hintAndFail(params);
}

WorldCrossCityMoveCommand::WorldCrossCityMoveCommand(int point, int serverId) : CommandBase("cross.world.mv") {
    putParam("point", point);
    putParam("serverId", serverId);
}

void WorldCrossCityMoveCommand::handleAnswer(Dictionary* params) {
    const Dictionary* server = CCCommonUtils::castDict(params->objectForKey("serverInfo"));
    // The server's address comes from the nested "serverInfo", but the uid from the answer itself.
    worldMoves::movedToKingdom(
        {server->stringForKey("ip"), server->stringForKey("port"), server->stringForKey("zone"), params->stringForKey("uid")});
}

void WorldCrossCityMoveCommand::handleError(Dictionary* params) {
    showError(params);
    // An error ends in stayed, a success in movedToKingdom, so worldMoves learns the outcome
    // either way.
    worldMoves::stayed();
}

}

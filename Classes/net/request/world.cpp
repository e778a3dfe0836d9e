/*
 * Builds and sends the requests of the world map: looking at tiles, marches, moving and repairing
 * the city, favourites, alliance land and the throne. Nearly all use one message type, in which
 * the operation code decides what is asked. The local helpers create this message with the code
 * and one typical argument; the public functions add the remaining fields. Plain queries pass the
 * caller's outcome on unchanged, while most requests that change something wrap it in `onlyOnce`.
 * Those that pay gold go through `sendPaying` instead of `send`.
 */
#include "Classes/net/request/world.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/paidGold.h"
#include "Classes/net/request/send.h"
#include "DceRegionLst.pb.h"
#include "DceWorldOpt.pb.h"
#include "DceWorldPush.pb.h"

namespace game::request {

namespace {
// Base of the other helpers. On its own, it is enough for operations that need no argument besides
// the player's session.
DceWorldOpt ask(int code) {
    DceWorldOpt message;
    message.set_type(code);
    return message;
}

DceWorldOpt onTile(int code, int tile) {
    DceWorldOpt message = ask(code);
    message.set_gridid(tile);
    return message;
}

DceWorldOpt onMarch(int code, const std::string& marchId) {
    DceWorldOpt message = ask(code);
    // The model keeps march ids as text, but the message carries a number.
    message.set_marchid(text::toInt(marchId));
    return message;
}

DceWorldOpt inKingdom(int code, int kingdom) {
    DceWorldOpt message = ask(code);
    message.set_serverid(kingdom);
    return message;
}

DceWorldOpt favourite(int code, int tile, int kind, const std::string& name) {
    DceWorldOpt message = ask(code);
    // The favourite's tile goes into this nested point, not into the message's own `gridid`, which
    // `onTile` fills.
    ExFavoritePoint* point = message.mutable_fpoint();
    point->set_gridid(tile);
    point->set_type(kind);
    point->set_name(name);
    return message;
}
}

void enterWorld(const Outcome& outcome) { send(ask(op::world::Enter), outcome); }

void leaveWorld(const Outcome& outcome) { send(ask(op::world::Leave), outcome); }

void tilesAround(int kingdom, int tile, int time, int tutorialStep, const Outcome& outcome) {
    DceWorldOpt message = inKingdom(op::world::Look, kingdom);
    message.set_gridid(tile);
    message.set_timestamp(time);
    // With 0, the field stays unset instead of being sent as a step.
    if (tutorialStep) message.set_guide(tutorialStep);
    send(message, outcome);
}

void tileDetails(int kingdom, int tile, const Outcome& outcome) {
    DceWorldOpt message = inKingdom(op::world::TileDetails, kingdom);
    message.set_gridid(tile);
    send(message, outcome);
}

void allKingdoms(const Outcome& outcome) { send(DceRegionLst(), outcome); }

void incomingMarches(const Outcome& outcome) {
    // Uses a message type of its own, so the helpers above do not apply here.
    DceWorldPush message;
    message.set_type(31);
    send(message, outcome);
}

void startMarch(const March& march, const Outcome& outcome) {
    // The tile is a field of the message itself; everything else about the march belongs to the
    // nested `marchuse`.
    DceWorldOpt message = onTile(op::world::StartMarch, march.tile);
    ExMarchUse* use = message.mutable_marchuse();
    use->set_marchtype(march.kind);
    // Copied for all kinds of march, so a march that is no rally carries the default of -1.
    use->set_waittimeidx(march.gatheringTime);
    use->set_tarmarchid(text::toInt(march.rallyId));
    for (const auto& [kind, count] : march.troops) {
        // Copies each pair as it is, even with a count of 0. Unlike `onWounded`, nothing is
        // filtered here, so the caller must leave out kinds that should not march.
        ExMarchArmy* army = use->add_army();
        army->set_armyid(kind);
        army->set_count(count);
    }
    send(message, onlyOnce(outcome));
}

void scout(int tile, const Outcome& outcome) {
    // Scouting is the same operation as `startMarch`, told apart by the kind of march. It sends no
    // troops, rally or gathering time.
    DceWorldOpt message = onTile(op::world::StartMarch, tile);
    message.mutable_marchuse()->set_marchtype(March::Scout);
    send(message, onlyOnce(outcome));
}

void scoutingCost(int tile, const Outcome& outcome) { send(onTile(op::world::ScoutingCost, tile), outcome); }

void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, const Outcome& outcome) {
    DceWorldOpt message = onTile(op::world::StartMarch, tile);
    message.set_taruserid(userId);
    message.mutable_marchuse()->set_marchtype(March::Transport);
    // The position alone tells which resource an amount belongs to, so a 0 must be added too. For
    // example, {500, 0, 20} means 500 wood, no food and 20 iron; without the 0, the 20 would count
    // as food.
    for (std::int64_t amount : amounts) message.mutable_marchuse()->add_res(amount);
    send(message, onlyOnce(outcome));
}

void marchDetails(const std::string& marchId, const Outcome& outcome) { send(onMarch(op::world::MarchDetails, marchId), outcome); }

void recallMarch(const std::string& marchId, const Outcome& outcome) { send(onMarch(op::world::Recall, marchId), onlyOnce(outcome)); }

void recallMarchWithItem(const std::string& marchId, int itemId, const Outcome& outcome) {
    // Without an item, this is a different operation. Returning here keeps the item id out of the
    // message and sends the request only once.
    if (!itemId) return sendPaying(onMarch(op::world::RecallForGold, marchId), onlyOnce(outcome));
    DceWorldOpt message = onMarch(op::world::RecallWithItem, marchId);
    message.set_itemid(itemId);
    send(message, onlyOnce(outcome));
}

void speedUpMarch(const std::string& marchId, int itemId, const Outcome& outcome) {
    DceWorldOpt message = onMarch(op::world::SpeedUp, marchId);
    // There is no variant for gold as in `recallMarchWithItem`: an `itemId` of 0 would be sent as
    // it is.
    message.set_itemid(itemId);
    send(message, onlyOnce(outcome));
}

void ownMarches(const Outcome& outcome) { send(ask(op::world::ListMarches), outcome); }

void reinforcementRoom(int tile, const Outcome& outcome) { send(onTile(op::world::RoomForGuards, tile), outcome); }

void ignoreMarch(const std::string& marchId, const Outcome& outcome) { send(onMarch(op::world::IgnoreMarch, marchId), onlyOnce(outcome)); }

void moveCityWithItem(int tile, int itemId, const Outcome& outcome) {
    DceWorldOpt message = onTile(op::world::MoveWithItem, tile);
    message.set_itemid(itemId);
    send(message, onlyOnce(outcome));
}

void moveCityForGold(int tile, const Outcome& outcome) { sendPaying(onTile(op::world::MoveForGold, tile), onlyOnce(outcome)); }

void moveToKingdomWithItem(int kingdom, int tile, int itemId, const Outcome& outcome) {
    // Moving to another kingdom needs the kingdom and the tile, because a tile's index alone does
    // not tell the kingdom. Within the own kingdom, `moveCityWithItem` sends only the tile.
    DceWorldOpt message = inKingdom(op::world::EmigrateWithItem, kingdom);
    message.set_gridid(tile);
    message.set_itemid(itemId);
    send(message, onlyOnce(outcome));
}

void moveToKingdomForGold(int kingdom, int tile, const Outcome& outcome) {
    DceWorldOpt message = inKingdom(op::world::EmigrateForGold, kingdom);
    message.set_gridid(tile);
    sendPaying(message, onlyOnce(outcome));
}

// Not repeatable, but without the blocking that `onlyOnce` would add.
void rebuildCity(const Outcome& outcome) { send(ask(op::world::Rebuild), Outcome(outcome).notRepeatable()); }

void restoreDefence(const Outcome& outcome) { send(ask(op::world::Repair), onlyOnce(outcome)); }

// Paying is a separate operation, not a field of the one that `restoreDefence` sends.
void restoreDefenceForGold(const Outcome& outcome) { sendPaying(ask(op::world::PutOutFire), onlyOnce(outcome)); }

void favourites(const Outcome& outcome) { send(ask(op::world::ListFavourites), outcome); }

void addFavourite(int tile, int kind, const std::string& name, const Outcome& outcome) {
    // Sent with the caller's outcome as it is, whereas `removeFavourite` uses `onlyOnce`.
    send(favourite(op::world::AddFavourite, tile, kind, name), outcome);
}

void changeFavourite(int tile, int kind, const std::string& name, int kingdom, const Outcome& outcome) {
    DceWorldOpt message = favourite(op::world::ChangeFavourite, tile, kind, name);
    // For 0, the region stays unset. Here the kingdom belongs to the nested point, while
    // `removeFavourite` puts it into the message's `serverid`.
    if (kingdom) message.mutable_fpoint()->set_region(kingdom);
    send(message, outcome);
}

void removeFavourite(int kingdom, int tile, const Outcome& outcome) {
    DceWorldOpt message = inKingdom(op::world::RemoveFavourite, kingdom);
    message.mutable_fpoint()->set_gridid(tile);
    send(message, onlyOnce(outcome));
}

void allianceCities(const Outcome& outcome) { send(ask(op::world::AllianceCities), outcome); }

void throneBattles(const Outcome& outcome) { send(ask(op::world::ThroneBattles), outcome); }

void throneMarches(const Outcome& outcome) { send(ask(op::world::ThroneGarrison), outcome); }

void pastKings(int page, const Outcome& outcome) {
    DceWorldOpt message = ask(op::world::PastKings);
    message.set_page(page);
    send(message, outcome);
}

void officers(int kingdom, const Outcome& outcome) { send(inKingdom(op::world::ListOfficers, kingdom), outcome); }

}

#include "Classes/net/request/world.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/send.h"
#include "DceRegionLst.pb.h"
#include "DceWorldOpt.pb.h"
#include "DceWorldPush.pb.h"

namespace game::request {

namespace {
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
    ExFavoritePoint* point = message.mutable_fpoint();
    point->set_gridid(tile);
    point->set_type(kind);
    point->set_name(name);
    return message;
}
}

void enterWorld() { send(ask(op::world::Enter)); }

void leaveWorld() { send(ask(op::world::Leave)); }

void tilesAround(int kingdom, int tile, int time, int tutorialStep) {
    DceWorldOpt message = inKingdom(op::world::Look, kingdom);
    message.set_gridid(tile);
    message.set_timestamp(time);
    if (tutorialStep) message.set_guide(tutorialStep);
    send(message);
}

void tileDetails(int kingdom, int tile, Callback* callback) {
    DceWorldOpt message = inKingdom(op::world::TileDetails, kingdom);
    message.set_gridid(tile);
    send(message, callback);
}

void allKingdoms() { send(DceRegionLst()); }

void incomingMarches() {
    DceWorldPush message;
    message.set_type(31);
    send(message);
}

void startMarch(const March& march, Callback* callback) {
    DceWorldOpt message = onTile(op::world::StartMarch, march.tile);
    ExMarchUse* use = message.mutable_marchuse();
    use->set_marchtype(march.kind);
    use->set_waittimeidx(march.gatheringTime);
    use->set_tarmarchid(text::toInt(march.rallyId));
    for (const auto& [kind, count] : march.troops) {
        ExMarchArmy* army = use->add_army();
        army->set_armyid(kind);
        army->set_count(count);
    }
    send(message, callback);
}

void scout(int tile) {
    DceWorldOpt message = onTile(op::world::StartMarch, tile);
    message.mutable_marchuse()->set_marchtype(March::Scout);
    send(message);
}

void scoutingCost(int tile, Callback* callback) { send(onTile(op::world::ScoutingCost, tile), callback); }

void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, Callback* callback) {
    DceWorldOpt message = onTile(op::world::StartMarch, tile);
    message.set_taruserid(userId);
    message.mutable_marchuse()->set_marchtype(March::Transport);
    for (std::int64_t amount : amounts) message.mutable_marchuse()->add_res(amount);
    send(message, callback);
}

void marchDetails(const std::string& marchId) { send(onMarch(op::world::MarchDetails, marchId)); }

void recallMarch(const std::string& marchId, Callback* callback) { send(onMarch(op::world::Recall, marchId), callback); }

void recallMarchWithItem(const std::string& marchId, int itemId, engine::Callback* callback) {
    DceWorldOpt message = onMarch(itemId ? op::world::RecallWithItem : op::world::RecallForGold, marchId);
    if (itemId) message.set_itemid(itemId);
    send(message, callback);
}

void speedUpMarch(const std::string& marchId, int itemId, engine::Callback* callback) {
    DceWorldOpt message = onMarch(op::world::SpeedUp, marchId);
    message.set_itemid(itemId);
    send(message, callback);
}

void ownMarches() { send(ask(op::world::ListMarches)); }

void reinforcementRoom(int tile, Callback* callback) { send(onTile(op::world::RoomForGuards, tile), callback); }

void sendMarchHome(const std::string& marchId) { send(onMarch(op::world::SendMarchHome, marchId)); }

void moveCityWithItem(int tile, int itemId) {
    DceWorldOpt message = onTile(op::world::MoveWithItem, tile);
    message.set_itemid(itemId);
    send(message);
}

void moveCityForGold(int tile) { send(onTile(op::world::MoveForGold, tile)); }

void moveToKingdomWithItem(int kingdom, int tile, int itemId) {
    DceWorldOpt message = inKingdom(op::world::EmigrateWithItem, kingdom);
    message.set_gridid(tile);
    message.set_itemid(itemId);
    send(message);
}

void moveToKingdomForGold(int kingdom, int tile) {
    DceWorldOpt message = inKingdom(op::world::EmigrateForGold, kingdom);
    message.set_gridid(tile);
    send(message);
}

void rebuildCity() { send(ask(op::world::Rebuild)); }

void restoreDefence(engine::Callback* callback) { send(ask(op::world::Repair), callback); }

void restoreDefenceForGold() { send(ask(op::world::PutOutFire)); }

void favourites() { send(ask(op::world::ListFavourites)); }

void addFavourite(int tile, int kind, const std::string& name) { send(favourite(op::world::AddFavourite, tile, kind, name)); }

void changeFavourite(int tile, int kind, const std::string& name, int kingdom) {
    DceWorldOpt message = favourite(op::world::ChangeFavourite, tile, kind, name);
    if (kingdom) message.mutable_fpoint()->set_region(kingdom);
    send(message);
}

void removeFavourite(int kingdom, int tile) {
    DceWorldOpt message = inKingdom(op::world::RemoveFavourite, kingdom);
    message.mutable_fpoint()->set_gridid(tile);
    send(message);
}

void allianceCities() { send(ask(op::world::AllianceCities)); }

void throneBattles(Callback* callback) { send(ask(op::world::ThroneBattles), callback); }

void throneMarches() { send(ask(op::world::ThroneGarrison)); }

void pastKings(int page, Callback* callback) {
    DceWorldOpt message = ask(op::world::PastKings);
    message.set_page(page);
    send(message, callback);
}

void officers(int kingdom) { send(inKingdom(op::world::ListOfficers, kingdom)); }

}

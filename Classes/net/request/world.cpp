#include "Classes/net/request/world.h"

#include "Classes/engine.h"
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

void enterWorld() { send(ask(1)); }

void leaveWorld() { send(ask(2)); }

void tilesAround(int kingdom, int tile, int time, int tutorialStep) {
    DceWorldOpt message = inKingdom(3, kingdom);
    message.set_gridid(tile);
    message.set_timestamp(time);
    if (tutorialStep) message.set_guide(tutorialStep);
    send(message);
}

void tileDetails(int kingdom, int tile, Callback* callback) {
    DceWorldOpt message = inKingdom(4, kingdom);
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
    DceWorldOpt message = onTile(21, march.tile);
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
    DceWorldOpt message = onTile(21, tile);
    message.mutable_marchuse()->set_marchtype(March::Scout);
    send(message);
}

void scoutingCost(int tile, Callback* callback) { send(onTile(27, tile), callback); }

void sendResources(int tile, const std::string& userId, const std::vector<std::int64_t>& amounts, Callback* callback) {
    DceWorldOpt message = onTile(21, tile);
    message.set_taruserid(userId);
    message.mutable_marchuse()->set_marchtype(March::Transport);
    for (std::int64_t amount : amounts) message.mutable_marchuse()->add_res(amount);
    send(message, callback);
}

void marchDetails(const std::string& marchId) { send(onMarch(22, marchId)); }

void recallMarch(const std::string& marchId, Callback* callback) { send(onMarch(23, marchId), callback); }

void recallMarchWithItem(const std::string& marchId, int itemId, engine::Callback* callback) {
    DceWorldOpt message = onMarch(itemId ? 25 : 24, marchId);
    if (itemId) message.set_itemid(itemId);
    send(message, callback);
}

void speedUpMarch(const std::string& marchId, int itemId, engine::Callback* callback) {
    DceWorldOpt message = onMarch(26, marchId);
    message.set_itemid(itemId);
    send(message, callback);
}

void ownMarches() { send(ask(28)); }

void reinforcementRoom(int tile, Callback* callback) { send(onTile(29, tile), callback); }

void sendMarchHome(const std::string& marchId) { send(onMarch(30, marchId)); }

void moveCityWithItem(int tile, int itemId) {
    DceWorldOpt message = onTile(41, tile);
    message.set_itemid(itemId);
    send(message);
}

void moveCityForGold(int tile) { send(onTile(42, tile)); }

void moveToKingdomWithItem(int kingdom, int tile, int itemId) {
    DceWorldOpt message = inKingdom(43, kingdom);
    message.set_gridid(tile);
    message.set_itemid(itemId);
    send(message);
}

void moveToKingdomForGold(int kingdom, int tile) {
    DceWorldOpt message = inKingdom(44, kingdom);
    message.set_gridid(tile);
    send(message);
}

void rebuildCity() { send(ask(5)); }

void restoreDefence(engine::Callback* callback) { send(ask(62), callback); }

void restoreDefenceForGold() { send(ask(61)); }

void favourites() { send(ask(51)); }

void addFavourite(int tile, int kind, const std::string& name) { send(favourite(52, tile, kind, name)); }

void changeFavourite(int tile, int kind, const std::string& name, int kingdom) {
    DceWorldOpt message = favourite(54, tile, kind, name);
    if (kingdom) message.mutable_fpoint()->set_region(kingdom);
    send(message);
}

void removeFavourite(int kingdom, int tile) {
    DceWorldOpt message = inKingdom(53, kingdom);
    message.mutable_fpoint()->set_gridid(tile);
    send(message);
}

void allianceCities() { send(ask(71)); }

void throneBattles(Callback* callback) { send(ask(82), callback); }

void throneMarches() { send(ask(84)); }

void pastKings(int page, Callback* callback) {
    DceWorldOpt message = ask(83);
    message.set_page(page);
    send(message, callback);
}

void officers(int kingdom) { send(inKingdom(86, kingdom)); }

}

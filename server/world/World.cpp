// What the world map, the kingdom list and the block list ask.
#include <algorithm>

#include "DceAllianceOpt.pb.h"
#include "DceBanUserChat.pb.h"
#include "DceRegionLst.pb.h"
#include "DceSynUserData.pb.h"
#include "DceWorldOpt.pb.h"
#include "DceWorldPush.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseBanUserChat.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseRegionLst.pb.h"
#include "DseSynUserData.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"

namespace server {

namespace {
enum Code { Enter = 1, Leave, Look, ListFavourites = 51, AddFavourite, RemoveFavourite, ChangeFavourite };
constexpr size_t mostFavourites = 50;

int keepFavourite(PlayerState& player, const ExFavoritePoint& wanted, DseWorldOpt& reply) {
    if (wanted.gridid() <= 0 || wanted.name().size() > 100 || player.favourites.size() >= mostFavourites) return NotNow;
    ExFavoritePoint& kept = player.favourites[wanted.gridid()];
    kept = wanted;
    kept.set_region(int(PlayerState::region));
    kept.set_time(int(engine::clock::seconds()));
    *reply.add_fpoint() = kept;
    return Granted;
}

int actOnMap(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    reply.set_serverid(request.serverid());
    switch (request.type()) {
        case Enter:
        case Leave: return Granted;
        case Look: {
            reply.set_gridid(request.gridid());
            reply.set_timestamp(request.timestamp());
            fillTiles(request.gridid(), reply);
            player.fillCity(*reply.add_worldpt());
            return Granted;
        }
        case ListFavourites:
            for (const auto& [id, each] : player.favourites) *reply.add_fpoint() = each;
            return Granted;
        case AddFavourite:
        case ChangeFavourite: return keepFavourite(player, request.fpoint(), reply);
        case RemoveFavourite:
            if (!player.favourites.erase(request.fpoint().gridid())) return NotNow;
            *reply.add_fpoint() = request.fpoint();
            return Granted;
        default: return NotNow;
    }
}

/// Marches that come in would be told unasked; there are none.
void hearOfMarches(Session&, const DceWorldPush&) {}

int listKingdoms(Session&, const DceRegionLst&, DseRegionLst& reply) {
    ExRegion& kingdom = *reply.add_region();
    kingdom.set_regionid(int(PlayerState::region));
    kingdom.set_regionname("Ostmark");
    return Granted;
}

int tellTroops(Session& session, const DceSynUserData&, DseSynUserData& reply) {
    const PlayerState& player = session.player();
    reply.set_type(1);
    reply.set_userid(player.uid);
    reply.set_power(int(player.power()));
    reply.set_armypower(int(player.armyPower()));
    player.fillTotals(reply.mutable_money(), reply.mutable_res());
    // Five resources count only when more than five values come.
    reply.add_res(0);
    for (const auto& [id, each] : player.army) *reply.add_army() = each;
    for (const auto& [id, each] : player.traps) *reply.add_wall() = each;
    player.fillCity(*reply.mutable_userworld());
    return Granted;
}

int block(Session& session, const DceBanUserChat& request, DseBanUserChat& reply) {
    enum { Block = 1, Unblock };
    PlayerState& player = session.player();
    ExLiteUser& user = *reply.mutable_user();
    user.set_userid(request.taruid());
    if (request.type() == Unblock) {
        const auto found = player.blocked.find(request.taruid());
        if (found == player.blocked.end()) return NotNow;
        user = found->second;
        player.blocked.erase(found);
        return Granted;
    }
    DseGetUserInfo profile;
    fillNeighbour(request.taruid(), profile);
    if (request.type() != Block || profile.userid().empty()) return NotNow;
    user.set_nickname(profile.name());
    user.set_pic(profile.pic());
    player.blocked[profile.userid()] = user;
    return Granted;
}

/// The player is in no alliance: only the question for his own is granted, with nothing in it.
int actOnAlliance(Session&, const DceAllianceOpt& request, DseAllianceOpt&) { return request.type() == 1 ? Granted : NotNow; }

const Answers<DceWorldOpt, DseWorldOpt> acting(actOnMap);
const Answers<DceWorldPush, void> marches(hearOfMarches);
const Answers<DceRegionLst, DseRegionLst> kingdoms(listKingdoms);
const Answers<DceSynUserData, DseSynUserData> troops(tellTroops);
const Answers<DceBanUserChat, DseBanUserChat> blocking(block);
const Answers<DceAllianceOpt, DseAllianceOpt> alliance(actOnAlliance);
}

}

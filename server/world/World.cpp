// Requests of the world map, the list of kingdoms and the list of blocked players.
#include <algorithm>

#include "Classes/model/city/cityTypes.h"
#include "Classes/net/operations.h"
#include "DceBanUserChat.pb.h"
#include "DceRegionLst.pb.h"
#include "DceSynUserData.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseBanUserChat.pb.h"
#include "DseRegionLst.pb.h"
#include "DseSynUserData.pb.h"
#include "DseWorldOpt.pb.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"
#include "server/kingdom/Court.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"

namespace server {

namespace {
// The length of a name is counted in bytes, so a name in a script with several bytes per character
// reaches the limit with fewer characters.
constexpr size_t mostFavourites = 50, longestName = 100;

// Requests about tiles

int kingdomIn(const DceWorldOpt& request, const PlayerState& player) { return request.serverid() ? request.serverid() : kingdomOf(player); }

// Shows the tiles around a given one and remembers the kingdom in `kept::MapView`, where it stays
// until `leave` clears it or the player looks at another kingdom. Refused requests leave the
// remembered kingdom alone, because the checks come first.
int look(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    const int kingdom = kingdomIn(request, session.player());
    if (!Land::isKingdom(kingdom) || request.gridid() < 0) return NotNow;
    session.of<kept::MapView>().set_kingdom(kingdom);
    reply.set_serverid(kingdom);
    reply.set_gridid(request.gridid());
    reply.set_timestamp(request.timestamp());
    for (ExWorldPoint& point : Land(session, kingdom).around(request.gridid())) *reply.add_worldpt() = std::move(point);
    // The player's marches belong to the map of his own kingdom. On another kingdom's map they
    // would appear on tiles that merely have the same numbers.
    if (kingdom != kingdomOf(session.player())) return Granted;
    for (const kept::March& march : session.player().of<kept::Marches>().march()) *reply.add_march() = march.wire();
    return Granted;
}

// Describes one tile in detail. Unlike `look`, this does not change the kingdom that the map is
// remembered to show.
int describeTile(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    constexpr int levelsTooMany = 4;
    const int kingdom = kingdomIn(request, session.player());
    if (!Land::isKingdom(kingdom) || !Land::isTile(request.gridid())) return NotNow;
    reply.set_serverid(kingdom);
    ExWorldPoint& point = *reply.add_worldpt();
    point = Land(session, kingdom).at(request.gridid());
    // With a castle of level 5, a city of level 9 or more is marked as too strong, and one of
    // level 8 is not.
    if (point.has_city())
        point.mutable_city()->set_targettoostrong(point.city().citylv() >=
                                                  City(session.player()).levelOf(game::FUN_BUILD_CASTLE) + levelsTooMany);
    const kept::March* march = stationedAt(session.player(), point.gridid());
    // `stationedAt` is given a tile without a kingdom, so a march at home could match the same
    // tile number elsewhere. The comparison of kingdoms prevents that.
    if (march && kingdom == kingdomOf(session.player())) *reply.add_march() = march->wire();
    return Granted;
}

int leave(Session& session, const DceWorldOpt&, DseWorldOpt&) {
    session.of<kept::MapView>().clear_kingdom();
    return Granted;
}

/// Lists the cities of the player's alliance. The first tile is the leader's, which the minimap marks specially.
int listAllianceCities(Session& session, const DceWorldOpt&, DseWorldOpt& reply) {
    // Reserve the first place for the leader's tile, which is known only once the loop reaches
    // him. It stays 0 without an alliance. The leader's tile is also listed among the members, so
    // 3 members give 4 entries.
    reply.add_alngrids(0);
    const kept::Alliance* alliance = alliances::own(session);
    if (!alliance) reply.add_alngrids(session.player().gridId);
    for (int i = 0; alliance && i < alliance->members_size(); ++i) {
        const ExLiteUser& member = alliance->members(i);
        // For the player himself use his present tile, because he may have moved since he joined.
        const int tile = member.userid() == session.player().uid ? session.player().gridId : member.pos();
        reply.add_alngrids(tile);
        if (member.alliancerank() == alliances::Leader) reply.set_alngrids(0, tile);
    }
    return Granted;
}

// Favourites

int listFavourites(Session& session, const DceWorldOpt&, DseWorldOpt& reply) {
    for (const auto& [key, each] : session.player().favourites) *reply.add_fpoint() = each;
    return Granted;
}

/// Adds or changes a favourite. Without a kingdom in the request, the one that the map shows is meant.
int keepFavourite(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    PlayerState& player = session.player();
    const ExFavoritePoint& wanted = request.fpoint();
    if (!Land::isTile(wanted.gridid()) || wanted.name().size() > longestName) return NotNow;
    const int kingdom = wanted.region() > 0 ? wanted.region() : kingdomOnView(session);
    // The key combines kingdom and tile, so each tile has at most one favourite. The index
    // operator creates a missing entry and finds an existing one, which lets adding and changing
    // share this code.
    ExFavoritePoint& favourite = player.favourites[Land::keyOf(kingdom, wanted.gridid())];
    favourite = wanted;
    // Put the kingdom that was worked out and the server's time over the values from the client.
    // Otherwise a favourite without a region would keep that gap, although its key has the real
    // kingdom.
    favourite.set_region(kingdom);
    favourite.set_time(worldTime());
    *reply.add_fpoint() = favourite;
    // Counting after the insertion lets a player with 50 favourites still change one, because the
    // size stays 50. A new one makes it 51 and is answered with `TooManyFavourites`.
    return player.favourites.size() > mostFavourites ? TooManyFavourites : Granted;
}

// Removes a favourite by kingdom and tile. The kingdom must be in the request: here 0 does not
// stand for the one on view, as it does when a favourite is kept.
int removeFavourite(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    if (!Land::isKingdom(request.serverid()) || !Land::isTile(request.fpoint().gridid())) return NotNow;
    // `extract` gives an empty handle if the key is unknown, so a single lookup both removes the
    // favourite and tells whether there was one.
    const auto removed = session.player().favourites.extract(Land::keyOf(request.serverid(), request.fpoint().gridid()));
    if (!removed) return NotNow;
    reply.set_serverid(request.serverid());
    reply.add_fpoint()->set_gridid(request.fpoint().gridid());
    return Granted;
}

// Kingdoms, soldiers and blocked players

int listKingdoms(Session& session, const DceRegionLst&, DseRegionLst& reply) {
    // Kingdoms are numbered from 1 without gaps, and the first number that is not a kingdom ends
    // the list. Only the last kingdom is marked as hot: with 3 kingdoms, that is number 3.
    for (int id = 1; Land::isKingdom(id); ++id) {
        ExRegion& kingdom = *reply.add_region();
        kingdom.set_regionid(id);
        kingdom.set_regionname(nameOfKingdom(session.realm(), id));
        kingdom.set_hot(!Land::isKingdom(id + 1));
    }
    return Granted;
}

enum TroopsKind { Asked = 1, Unasked };

// Builds the message about the player's power, stores, army and traps, both for the reply in
// `countTroops` and for the unrequested message in `tellTroops`. Only `kind` differs between the
// two.
DseSynUserData troopsOf(const PlayerState& player, TroopsKind kind) {
    DseSynUserData troops;
    troops.set_type(kind);
    troops.set_userid(player.uid);
    troops.set_power(int(player.power()));
    troops.set_armypower(int(player.armyPower()));
    player.fillTotals(troops.mutable_money(), troops.mutable_res());
    // Add a sixth value, because clients read the five resources only if the list has more than five values.
    troops.add_res(0);
    for (const auto& [id, each] : player.army) *troops.add_army() = each;
    for (const auto& [id, each] : player.traps) *troops.add_wall() = each;
    fillHome(player, *troops.mutable_userworld());
    return troops;
}

int countTroops(Session& session, const DceSynUserData&, DseSynUserData& reply) {
    reply = troopsOf(session.player(), Asked);
    return Granted;
}

// Blocks or unblocks a player, as the request's type says. Any other type is refused.
int block(Session& session, const DceBanUserChat& request, DseBanUserChat& reply) {
    enum { Block = 1, Unblock };
    PlayerState& player = session.player();
    ExLiteUser& user = *reply.mutable_user();
    user.set_userid(request.taruid());
    if (request.type() == Unblock) {
        // Unblocking looks only at the stored entry, so it works even if the neighbour can no
        // longer be found.
        const auto found = player.blocked.find(request.taruid());
        if (found == player.blocked.end()) return NotNow;
        // Copy the entry into the reply before erasing it, because erasing destroys it and
        // invalidates `found`.
        user = found->second;
        player.blocked.erase(found);
        return Granted;
    }
    const ExLiteUser lord = neighbour(request.taruid());
    // An empty id in the result means that there is no such neighbour.
    if (request.type() != Block || lord.userid().empty()) return NotNow;
    user.set_nickname(lord.nickname());
    user.set_pic(lord.pic());
    // Blocking somebody twice replaces his entry, so the name and picture are renewed and no
    // duplicate arises.
    player.blocked[lord.userid()] = user;
    return Granted;
}

const Answers<DceWorldOpt, DseWorldOpt> unknown([](Session&, const DceWorldOpt&, DseWorldOpt&) -> int { return NotNow; });
const Operations<DceWorldOpt, DseWorldOpt> looking({op::world::Look}, look);
const Operations<DceWorldOpt, DseWorldOpt> describing({op::world::TileDetails}, describeTile);
const Operations<DceWorldOpt, DseWorldOpt> leaving({op::world::Leave}, leave);
const Operations<DceWorldOpt, DseWorldOpt> allies({op::world::AllianceCities}, listAllianceCities);
const Operations<DceWorldOpt, DseWorldOpt> listing({op::world::ListFavourites}, listFavourites);
// One function serves both codes, because `keepFavourite` overwrites the entry of a tile that is
// already kept.
const Operations<DceWorldOpt, DseWorldOpt> keeping({op::world::AddFavourite, op::world::ChangeFavourite}, keepFavourite);
const Operations<DceWorldOpt, DseWorldOpt> removing({op::world::RemoveFavourite}, removeFavourite);
const Answers<DceRegionLst, DseRegionLst> kingdoms(listKingdoms);
const Answers<DceSynUserData, DseSynUserData> counting(countTroops);
const Answers<DceBanUserChat, DseBanUserChat> blocking(block);
}

void tellTroops(Session& session) {
    // Settle the city first: `troopsOf` copies the figures at once, so later changes would not
    // reach the message.
    City::settle(session.player());
    session.pushAfter(troopsOf(session.player(), Unasked));
}

}

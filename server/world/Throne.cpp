/*
 * Answers the questions about the throne: who holds it, who held it before, which battles were
 * fought for it and who guards it. As long as `crownedKing` finds nobody, the kings are neighbours
 * picked by `kingOf`; afterwards `presentKing` puts the crowned lord before them.
 * `recordThroneBattle` brings in the changes: it adds to the battles in `kept::Land` and crowns
 * the player if he won. The list functions and `fillThrone` work out their replies from that state
 * at each request, and `lastNeighboursReign` also stores the date on which the older reigns are
 * based.
 */
#include "server/world/Throne.h"

#include "Classes/net/operations.h"
#include "DceWorldOpt.pb.h"
#include "DseWorldOpt.pb.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/kingdom/Court.h"
#include "server/kingdom/Court.pb.h"
#include "server/world/Battle.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"

namespace server {

namespace {
// These numbers go into the type of a battle record, which is stored in `kept::Land` as well as
// sent. Changing one would give a new meaning to the records already stored.
enum Event { Occupied = 0, Defended = 1, Conquered = 3 };
constexpr int reigns = 14, pageSize = 10, mostBattles = 30;
// Neighbours with exactly this city level count as former kings. A crowned player is shown with
// this level too, whatever his own castle has.
constexpr int kingsLevel = 8;

// The integer division rounds down to a whole number of weeks since 1970. At time 1000000, 1000000
// / 604800 is 1, so the war began at 604800.
int warStart() { return worldTime() / week * week; }

/// Returns a neighbour who was king: the last one if `reignsAgo` is 0, the one before him if it is 1, and so on.
ExLiteUser kingOf(int kingdom, int reignsAgo) {
    std::vector<ExLiteUser> mighty;
    for (const std::string& uid : neighbours(INT_MAX, kingdom))
        if (const ExLiteUser lord = neighbour(uid); lord.citylv() == kingsLevel) mighty.push_back(lord);
    // The index wraps around when there are fewer such lords than reigns. With 3 lords, 4 reigns
    // ago gives index 1, the same lord as 1 reign ago.
    return mighty[size_t(reignsAgo) % mighty.size()];
}

ExLiteUser presentKing(Realm& realm, int kingdom) {
    const kept::Holder* crowned = crownedKing(realm, kingdom);
    if (!crowned) return kingOf(kingdom, 0);
    ExLiteUser king = crowned->lord();
    // The holder's record has a copy of the lord. If he is a player of this realm, build the lord
    // from his present state instead, so that a later change of his name or alliance shows.
    if (realm.players.count(king.userid())) king = alliances::lordOf(realm.players.at(king.userid()));
    king.set_citylv(kingsLevel);
    return king;
}

/// Returns the time at which the first king (see `firstKing`) came to the throne. The first call estimates it and stores the result: the
/// start of the week of the first recorded battle or of his successor's coronation, whichever is earlier. Without either, it is the start
/// of the present week.
int lastNeighboursReign(Realm& realm, int kingdom) {
    auto& land = realm.of<kept::Land>();
    int time = land.has_last_neighbours_reign() ? land.last_neighbours_reign()
               : land.throne_battles_size()     ? land.throne_battles(0).time()
                                                : worldTime();
    if (const kept::Holder* successor = crownedKing(realm, kingdom)) time = std::min(time, successor->since());
    // Storing the time makes it independent of `throne_battles(0)`, which moves to a later battle
    // once `recordThroneBattle` drops the oldest. A time that is already rounded stays the same
    // when it is rounded again, so repeated calls keep it.
    land.set_last_neighbours_reign(time / week * week);
    return land.last_neighbours_reign();
}

void addReign(DseWorldOpt& reply, const ExLiteUser& king, int number, int since) {
    ExHistoryKingData& reign = *reply.add_kinghistory();
    reign.set_time(since);
    reign.set_idx(number);
    reign.set_userid(king.userid());
    reign.set_nickname(king.nickname());
    reign.set_pic(king.pic());
}

int listBattles(Session& session, const DceWorldOpt&, DseWorldOpt& reply) {
    const int kingdom = kingdomOnView(session);
    // New battles are added at the end of this list, so copying it backwards puts the newest
    // first. The first king's accession follows as the last row and has no defender.
    const auto& battles = session.realm().of<kept::Land>().throne_battles();
    // Players fight only for the throne of their own kingdom.
    if (kingdom == kingdomOf(session.player())) reply.mutable_kingbtlrecord()->Add(battles.rbegin(), battles.rend());
    const ExLiteUser king = kingOf(kingdom, 0);
    ExKingBtlRecord& first = *reply.add_kingbtlrecord();
    first.set_time(lastNeighboursReign(session.realm(), kingdom));
    first.set_type(Occupied);
    first.set_atkid(king.userid());
    first.set_atkname(king.nickname());
    return Granted;
}

int listKings(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    const int kingdom = kingdomOnView(session);
    const kept::Holder* crowned = crownedKing(session.realm(), kingdom);
    const int rows = reigns + (crowned ? 1 : 0);
    // Rounds up: 14 rows, or 15 with a crowned king, make 2 pages. Pages count from 0, and a page
    // outside the range gets the number of pages without rows.
    reply.set_totalpage((rows + pageSize - 1) / pageSize);
    if (request.page() < 0 || request.page() >= reply.totalpage()) return Granted;
    for (int row = request.page() * pageSize; row < std::min(rows, (request.page() + 1) * pageSize); ++row) {
        // Rows run from the newest reign to the oldest. With a crowned king, row 0 has number 15
        // and takes the first branch, row 1 has number 14 and is 0 reigns ago, and row 14 has
        // number 1 and is 13 reigns ago, dated 13 weeks before the last one.
        const int number = rows - row, ago = reigns - number;
        if (number > reigns)
            addReign(reply, presentKing(session.realm(), kingdom), number, crowned->since());
        else
            addReign(reply, kingOf(kingdom, ago), number, lastNeighboursReign(session.realm(), kingdom) - ago * week);
    }
    return Granted;
}

int listGarrison(Session& session, const DceWorldOpt&, DseWorldOpt& reply) {
    constexpr int mostMarches = 5, mostSoldiers = 20000;
    const ExLiteUser king = presentKing(session.realm(), kingdomOf(session.player()));
    // If the player is king, only his soldiers guard the throne. Another king always has guards of his own.
    if (king.userid() != session.player().uid) {
        ExWorldMarch& guard = *reply.add_march();
        *guard.mutable_user() = king;
        *guard.mutable_army() = garrisonOf(kingsLevel);
        guard.set_targridid(Land::throne);
        guard.set_tartype(ThronePoint);
        guard.set_marchstate(AtTarget);
    }
    for (const kept::March& march : session.player().of<kept::Marches>().march())
        if (march.wire().tartype() == ThronePoint && march.wire().marchstate() == AtTarget) *reply.add_march() = march.wire();
    // The limits are set on the first march alone, whether that is the king's guard or a march of
    // the player. A player who is king and has no soldiers there gets an empty list, which has no
    // march to carry them.
    if (reply.march_size()) {
        reply.mutable_march(0)->set_maxassembgroup(mostMarches);
        reply.mutable_march(0)->set_maxsoldiers(mostSoldiers);
    }
    return Granted;
}

const Operations<DceWorldOpt, DseWorldOpt> battles({op::world::ThroneBattles}, listBattles);
const Operations<DceWorldOpt, DseWorldOpt> kings({op::world::PastKings}, listKings);
const Operations<DceWorldOpt, DseWorldOpt> garrison({op::world::ThroneGarrison}, listGarrison);
}

ExLiteUser firstKing(int kingdom) { return kingOf(kingdom, 0); }

void fillThrone(Realm& realm, int kingdom, ExWorldPoint& point) {
    point.set_pttype(ThronePoint);
    *point.mutable_user() = presentKing(realm, kingdom);
    ExWPThrone& throne = *point.mutable_throne();
    // No war is shown if the first king has handed over the throne without any battle.
    throne.set_isfighting(!crownedKing(realm, kingdom) || realm.of<kept::Land>().throne_battles_size());
    throne.set_curbtlstarttm(warStart());
    // The war ends at the moment when the next one starts, so there is no pause between two wars.
    throne.set_curbtlfinishtm(warStart() + week);
    throne.set_nextbtltm(warStart() + week);
}

void recordThroneBattle(Session& session, const ExLiteUser& attacker, const ExLiteUser& defender, bool hasAttackerWon, int time) {
    auto& records = *session.realm().of<kept::Land>().mutable_throne_battles();
    // Make room before adding, so that the list never grows here beyond 30 battles. The oldest is
    // at the front.
    if (records.size() >= mostBattles) records.erase(records.begin());
    ExKingBtlRecord& battle = *records.Add();
    battle.set_time(time);
    battle.set_type(hasAttackerWon ? Conquered : Defended);
    battle.set_atkid(attacker.userid());
    battle.set_atkname(attacker.nickname());
    battle.set_defid(defender.userid());
    battle.set_defname(defender.nickname());
    // The crown passes only to the player of this session. A victory of somebody else is recorded
    // as `Conquered` but leaves the holder as he was.
    if (hasAttackerWon && attacker.userid() == session.player().uid) crown(session, attacker);
}

}

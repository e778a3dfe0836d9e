// A player's battle statistics, for his profile and the rankings.
#include "server/Session.h"
#include "server/world/Reports.h"

namespace server {

namespace {
/// Returns the player's own soldiers on this side, of all his marches.
ExFightUser soldiersOf(const std::string& uid, const Side& side) {
    // A player may have several marches on one side. Merging appends their lists of soldiers, so a
    // kind can occur more than once; countBattle just sums the entries and does not mind.
    ExFightUser soldiers;
    if (side.user.uid() == uid) soldiers = side.user;
    for (const Side& helper : side.helpers) soldiers.MergeFrom(soldiersOf(uid, helper));
    return soldiers;
}

void count(Session& session, const Side& attacker, const Side& defender, int) {
    const std::string& uid = session.player().uid;
    const bool hasAttacked = attacker.includes(uid);
    const Side& side = hasAttacked ? attacker : defender;
    // Whoever is not among the attackers is looked up among the defenders, and a player on neither
    // side gets nothing counted. The victory is that of the whole side, even for a helper.
    if (side.includes(uid)) countBattle(session.player(), soldiersOf(uid, side), hasAttacked, side.result.win());
}

const OnBattle counting(count);
}

void countBattle(PlayerState& player, const ExFightUser& soldiers, bool hasAttacked, bool hasWon) {
    ExUserArea& deeds = player.of<ExUserArea>();
    for (const auto* kinds : {&soldiers.army(), &soldiers.trap()})
        for (const ExFightArmy& kind : *kinds) deeds.set_armykill(deeds.armykill() + kind.killcnt());
    // Traps add to the kills above, but lost traps are not counted as dead soldiers.
    for (const ExFightArmy& kind : soldiers.army()) deeds.set_armydead(deeds.armydead() + kind.deadcnt());
    if (hasWon) {
        deeds.set_battleswin(deeds.battleswin() + 1);
        hasAttacked ? deeds.set_attackswin(deeds.attackswin() + 1) : deeds.set_defenseswin(deeds.defenseswin() + 1);
    } else {
        deeds.set_battleslose(deeds.battleslose() + 1);
        // A lost defence has no counter of its own and shows up just among the lost battles.
        if (hasAttacked) deeds.set_attackslose(deeds.attackslose() + 1);
    }
}

}

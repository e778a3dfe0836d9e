/*
 * Decides battles by comparing the summed strength of two sides, and books the losses. A Side is
 * built from a lord's soldiers, and enlist adds helpers, which are Sides themselves, so most of
 * its methods recurse. In fight, prepare must come first, because strength reads the bonuses and
 * lose the beds that it collects; creditKills then needs the losses of both sides. Afterwards
 * applyLosses or applyLossesAtHome carries the outcome over to the player's army.
 */
#include "server/world/Battle.h"

#include <algorithm>

#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "DseWorldPush.pb.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/kingdom/Court.h"
#include "server/world/Marches.h"

namespace server {

namespace {
/// `bonuses`: the number of effects that strengthen soldiers, for attack, defence and health. There is one set of them for all soldiers,
/// and one for each of the `arms` types of soldiers.
constexpr int bonuses = 3, arms = 4;

// The fallen are the dead and the wounded together.
int fallenOf(const ExFightArmy& kind) { return kind.totalcnt() - kind.leftcnt(); }

double powerOf(const ExFightArmy& kind) { return tables::row("arms", kind.armyid()).real("power"); }

/// Returns the per cent that the lord's bonuses add to the strength of this kind. Attack, defence and health count alike.
double bonusOf(const ExFightUser& lord, const ExFightArmy& kind) {
    // Group 0 holds the bonuses for all soldiers, and the groups from 1 on belong to one arm each.
    // If 10 per cent for all and 5 per cent for this arm apply, the sum is 15.
    const auto arm = int(tables::row("arms", kind.armyid()).number("arm"));
    double sum = 0;
    for (const ExFightEff& bonus : lord.addprop())
        if (const int group = (bonus.effid() - effects::Strength) / effects::strengthsOfArm; group == 0 || group == arm)
            sum += bonus.value();
    return sum;
}

// Call this after both sides have had their losses, since the enemy's totals are the kills to hand
// out. Enemy wounded count as kills, but destroyed traps do not.
void creditKills(Side& side, const Side& enemy) {
    std::int64_t kills = enemy.result.deadcnt() + enemy.result.woundedcnt();
    side.result.set_killcnt(int(kills));
    std::vector<ExFightArmy*> kinds;
    for (ExFightArmy& kind : *side.user.mutable_army()) kinds.push_back(&kind);
    for (ExFightArmy& trap : *side.user.mutable_trap()) kinds.push_back(&trap);
    for (Side& helper : side.helpers)
        for (ExFightArmy& kind : *helper.user.mutable_army()) kinds.push_back(&kind);
    std::int64_t soldiers = 0;
    for (const ExFightArmy* kind : kinds) soldiers += kind->totalcnt();
    // Distribute the kills by the size of each kind. Each share is taken from the rest, so that rounding loses none.
    for (ExFightArmy* kind : kinds) {
        // With 10 kills and three kinds of equal size, the shares are 10 / 3 = 3, then 7 / 2 = 3,
        // then 4 / 1 = 4. The lower bound of 1 avoids a division by zero when the remaining kinds
        // are empty.
        kind->set_killcnt(int(kills * kind->totalcnt() / std::max<std::int64_t>(1, soldiers)));
        kills -= kind->killcnt();
        soldiers -= kind->totalcnt();
    }
}
}

Side::Side(const ExLiteUser& lord, int tile, const Soldiers& soldiers) {
    user.set_uid(lord.userid());
    *user.mutable_user() = lord;
    user.set_pos(tile);
    result.set_userid(lord.userid());
    for (const ExMarchArmy& each : soldiers) {
        // Kinds without soldiers are dropped here. They do occur: survivorsOf keeps a kind of
        // which nobody is left, and garrisonOf gives counts of 0 for level 0.
        if (each.count() <= 0) continue;
        ExFightArmy& kind = *user.add_army();
        kind.set_armyid(each.armyid());
        kind.set_totalcnt(each.count());
        kind.set_leftcnt(each.count());
    }
}

void Side::enlist(const ExWorldMarch& march) {
    helpers.emplace_back(march.user(), march.fromgridid(), march.army());
    // Soldiers sent as reinforcement are not spared: they need beds like the lord's own.
    helpers.back().isSpared = march.marchtype() != Reinforce;
}

bool Side::includes(const std::string& uid) const {
    return user.uid() == uid || std::any_of(helpers.begin(), helpers.end(), [&](const Side& helper) { return helper.includes(uid); });
}

// Call this once for a side, before strength and lose. The bonuses are appended, so a second call
// would count them twice.
void Side::prepare(Realm& realm, Beds& beds) {
    const auto player = realm.players.find(user.uid());
    const bool isPlayer = player != realm.players.end();
    for (int arm = 0; arm <= arms; ++arm)
        for (int id = effects::Strength + effects::strengthsOfArm * arm, end = id + bonuses; id < end; ++id) {
            // A lord who is not among the realm's players has no effects of his own, but may have
            // some from an office.
            const double value = isPlayer ? player->second.effect(id) : officeEffect(realm, user.uid(), id);
            if (!value) continue;
            ExFightEff& bonus = *user.add_addprop();
            bonus.set_effid(id);
            bonus.set_value(value);
        }
    // This sets the number of beds and does not add to it, so several marches of one player still
    // share one stock. It must happen before the first loss, or beds already taken would be free
    // again.
    if (isPlayer) beds[user.uid()] = City(player->second).freeBeds();
    for (Side& helper : helpers) helper.prepare(realm, beds);
}

// Uses the numbers from before the battle, so losses do not change the result. 100 soldiers of
// power 2 with a bonus of 20 per cent count 240. Traps get no bonus.
double Side::strength() const {
    double sum = 0;
    for (const Side& helper : helpers) sum += helper.strength();
    for (const ExFightArmy& kind : user.army()) sum += powerOf(kind) * kind.totalcnt() * (1 + bonusOf(user, kind) / 100);
    for (const ExFightArmy& trap : user.trap()) sum += powerOf(trap) * trap.totalcnt();
    return sum;
}

// Call this once for a side, because the totals are added up in its result. Of 100 soldiers, a
// share of 0.25 fells 25; with a wounded share of 0.7, 17 of them are wounded and 8 die. If 10
// beds are free, 10 are wounded and 15 die, and the next kind finds no bed.
void Side::lose(double share, double woundedShare, Beds& beds) {
    double power = 0;
    // Spared soldiers neither need a bed nor use one up, so they leave the stock to the player's
    // other marches.
    const auto ownBeds = isSpared ? beds.end() : beds.find(user.uid());
    for (ExFightArmy& kind : *user.mutable_army()) {
        const int fallen = int(kind.totalcnt() * share);
        int wounded = isSpared ? fallen : int(fallen * woundedShare);
        if (ownBeds != beds.end()) {
            wounded = std::min(wounded, ownBeds->second);
            ownBeds->second -= wounded;
        }
        kind.set_leftcnt(kind.totalcnt() - fallen);
        kind.set_woundedcnt(wounded);
        kind.set_deadcnt(fallen - wounded);
        result.set_leftcnt(result.leftcnt() + kind.leftcnt());
        result.set_woundedcnt(result.woundedcnt() + wounded);
        result.set_deadcnt(result.deadcnt() + kind.deadcnt());
        // The lost power includes the wounded, not just the dead.
        power += powerOf(kind) * fallen;
    }
    for (ExFightArmy& trap : *user.mutable_trap()) {
        trap.set_deadcnt(int(trap.totalcnt() * share));
        trap.set_leftcnt(trap.totalcnt() - trap.deadcnt());
        result.set_trapcost(result.trapcost() + trap.deadcnt());
        power += powerOf(trap) * trap.deadcnt();
    }
    for (Side& helper : helpers) {
        // The helpers draw on the same stock of beds, after the soldiers of this lord.
        helper.lose(share, woundedShare, beds);
        result.set_leftcnt(result.leftcnt() + helper.result.leftcnt());
        result.set_woundedcnt(result.woundedcnt() + helper.result.woundedcnt());
        result.set_deadcnt(result.deadcnt() + helper.result.deadcnt());
        power += helper.result.powerlost();
    }
    result.set_powerlost(int(power));
}

void fight(Realm& realm, Side& attacker, Side& defender) {
    // Each side loses a fraction of its soldiers. The two fractions add up to `losses`: they are equal for equally strong sides;
    // otherwise the weaker side loses the greater one.
    constexpr double losses = 0.5, woundedShare = 0.7;
    Beds beds;
    attacker.prepare(realm, beds);
    defender.prepare(realm, beds);
    // A tie goes to the defender.
    const bool hasAttackerWon = attacker.strength() > defender.strength();
    Side& winner = hasAttackerWon ? attacker : defender;
    Side& loser = hasAttackerWon ? defender : attacker;
    winner.result.set_win(true);
    // With strengths of 300 and 100, the winner loses 0.25 / 3, about 8 per cent, and the loser
    // the rest of the 0.5, about 42 per cent. The lower bound of 1 avoids a division by zero when
    // both sides have no strength.
    const double winnersShare = losses / 2 * loser.strength() / std::max(1.0, winner.strength());
    winner.lose(winnersShare, woundedShare, beds);
    loser.lose(losses - winnersShare, woundedShare, beds);
    creditKills(winner, loser);
    creditKills(loser, winner);
}

Soldiers survivorsOf(const Side& side) {
    Soldiers soldiers;
    for (const ExFightArmy& kind : side.user.army()) {
        ExMarchArmy& left = *soldiers.Add();
        left.set_armyid(kind.armyid());
        left.set_count(kind.leftcnt());
    }
    return soldiers;
}

// Books the losses of the side's own lord; helpers are not touched. The dead leave the army
// altogether, the wounded move from the marching to the hurt, and the survivors still count as
// marching.
void applyLosses(PlayerState& player, kept::March& march, const Side& side) {
    *march.mutable_wire()->mutable_army() = survivorsOf(side);
    if (march.wire().matchgroup() != OwnMarch) return;
    for (const ExFightArmy& kind : side.user.army()) {
        ExArmy& army = player.army[kind.armyid()];
        army.set_march(army.march() - fallenOf(kind));
        army.set_hurt(army.hurt() + kind.woundedcnt());
    }
}

void applyLossesAtHome(PlayerState& player, const Side& side) {
    for (const ExFightArmy& kind : side.user.army()) {
        ExArmy& army = player.army[kind.armyid()];
        army.set_free(army.free() - fallenOf(kind));
        army.set_hurt(army.hurt() + kind.woundedcnt());
    }
    // Lost traps cannot be wounded, so the remaining number simply replaces the old one.
    for (const ExFightArmy& trap : side.user.trap()) player.traps[trap.armyid()].set_count(trap.leftcnt());
}

int loadOf(const Soldiers& soldiers) {
    double load = 0;
    for (const ExMarchArmy& kind : soldiers) load += tables::row("arms", kind.armyid()).real("load") * kind.count();
    return int(load);
}

int loadOf(const PlayerState& player, const Soldiers& soldiers) {
    int load = 0;
    for (const ExMarchArmy& kind : soldiers)
        load += int(rules::load(tables::row("arms", kind.armyid()).real("load") * kind.count(), player.effects()));
    // Each kind has been rounded down by itself, whereas the other loadOf rounds the sum once.
    return load;
}

Soldiers garrisonOf(int level) {
    constexpr std::pair<int, int> forALevel[] = {{107000, 60}, {107100, 20}, {107200, 40}};
    constexpr int levelOfSecondKinds = 7;
    Soldiers soldiers;
    for (const auto& [id, count] : forALevel) {
        ExMarchArmy& kind = *soldiers.Add();
        // An arm's second kind of soldiers has the next id.
        kind.set_armyid(level < levelOfSecondKinds ? id : id + 1);
        // Level 6 gives 360, 120 and 240 soldiers of the first kinds; level 7 gives 420, 140 and
        // 280 of the second.
        kind.set_count(count * level);
    }
    return soldiers;
}

Side defendersOf(const ExWorldPoint& city) { return {city.user(), city.gridid(), garrisonOf(city.user().citylv())}; }

void tellFight(Session& session, const kept::March& march, bool hasWon, const ExFightResult& result) {
    DseWorldPush news = newsOf(march, hasWon ? op::worldNews::MarchWon : op::worldNews::MarchLost);
    *news.mutable_fightrst() = result;
    // This must follow the copying of the result, which would overwrite it.
    news.mutable_fightrst()->set_hasbattle(true);
    session.pushAfter(news);
    tellTroops(session);
}

}

#include "server/world/Battle.h"

#include <algorithm>

#include "DseWorldPush.pb.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/world/Marches.h"

namespace server {

namespace {
int fallenOf(const ExFightArmy& kind) { return kind.totalcnt() - kind.leftcnt(); }

void creditKills(Side& side, const Side& enemy) {
    const int kills = enemy.result.deadcnt() + enemy.result.woundedcnt();
    side.result.set_killcnt(kills);
    std::vector<ExFightArmy*> kinds;
    for (ExFightArmy& kind : *side.user.mutable_army()) kinds.push_back(&kind);
    for (Side& helper : side.helpers)
        for (ExFightArmy& kind : *helper.user.mutable_army()) kinds.push_back(&kind);
    std::int64_t total = 0;
    for (const ExFightArmy* kind : kinds) total += kind->totalcnt();
    for (ExFightArmy* kind : kinds) kind->set_killcnt(int(std::int64_t(kills) * kind->totalcnt() / total));
}
}

Side::Side(const ExLiteUser& lord, int tile, const Soldiers& soldiers) {
    user.set_uid(lord.userid());
    *user.mutable_user() = lord;
    user.set_pos(tile);
    result.set_userid(lord.userid());
    for (const ExMarchArmy& each : soldiers) {
        if (each.count() <= 0) continue;
        ExFightArmy& kind = *user.add_army();
        kind.set_armyid(each.armyid());
        kind.set_totalcnt(each.count());
        kind.set_leftcnt(each.count());
    }
}

void Side::enlist(const ExWorldMarch& march) { helpers.emplace_back(march.user(), march.fromgridid(), march.army()); }

bool Side::includes(const std::string& uid) const {
    return user.uid() == uid || std::any_of(helpers.begin(), helpers.end(), [&](const Side& helper) { return helper.includes(uid); });
}

double Side::strength() const {
    double sum = 0;
    for (const Side& helper : helpers) sum += helper.strength();
    for (const ExFightArmy& kind : user.army()) sum += tables::row("arms", kind.armyid()).real("power") * kind.totalcnt();
    return sum;
}

void Side::lose(double share, double woundedShare) {
    double power = 0;
    for (ExFightArmy& kind : *user.mutable_army()) {
        const int fallen = int(kind.totalcnt() * share), wounded = int(fallen * woundedShare);
        kind.set_leftcnt(kind.totalcnt() - fallen);
        kind.set_woundedcnt(wounded);
        kind.set_deadcnt(fallen - wounded);
        result.set_leftcnt(result.leftcnt() + kind.leftcnt());
        result.set_woundedcnt(result.woundedcnt() + wounded);
        result.set_deadcnt(result.deadcnt() + kind.deadcnt());
        power += tables::row("arms", kind.armyid()).real("power") * fallen;
    }
    for (Side& helper : helpers) {
        helper.lose(share, woundedShare);
        result.set_leftcnt(result.leftcnt() + helper.result.leftcnt());
        result.set_woundedcnt(result.woundedcnt() + helper.result.woundedcnt());
        result.set_deadcnt(result.deadcnt() + helper.result.deadcnt());
        power += helper.result.powerlost();
    }
    result.set_powerlost(int(power));
}

void fight(Side& attacker, Side& defender) {
    constexpr double losersShare = 0.5, winnersShareAtMost = 0.25, woundedShare = 0.7;
    const bool hasAttackerWon = attacker.strength() > defender.strength();
    Side& winner = hasAttackerWon ? attacker : defender;
    Side& loser = hasAttackerWon ? defender : attacker;
    winner.result.set_win(true);
    winner.lose(winnersShareAtMost * loser.strength() / std::max(1.0, winner.strength()), woundedShare);
    loser.lose(losersShare, woundedShare);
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
}

int loadOf(const Soldiers& soldiers) {
    double load = 0;
    for (const ExMarchArmy& kind : soldiers) load += tables::row("arms", kind.armyid()).real("load") * kind.count();
    return int(load);
}

Soldiers garrisonOf(int level) {
    constexpr std::pair<int, int> forALevel[] = {{107000, 60}, {107100, 20}, {107200, 40}};
    Soldiers soldiers;
    for (const auto& [id, count] : forALevel) {
        ExMarchArmy& kind = *soldiers.Add();
        kind.set_armyid(id);
        kind.set_count(count * level);
    }
    return soldiers;
}

void tellFight(Session& session, const kept::March& march, bool hasWon, const ExFightResult& result) {
    DseWorldPush news = newsOf(march, hasWon ? MarchWon : MarchLost);
    *news.mutable_fightrst() = result;
    news.mutable_fightrst()->set_hasbattle(true);
    session.pushAfter(news);
    tellTroops(session);
}

}

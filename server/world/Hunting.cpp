// Attacks on monsters.
#include "Classes/net/operations.h"
#include "DseWorldPush.pb.h"
#include "server/Constants.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/Reports.h"

namespace server {

namespace {
/// Outcomes in the report of a hunt. Clients treat any other number like `MonsterGone`.
enum Outcome { HuntWon = 1, HuntLost = 2, MonsterGone = 4 };

int staminaForHunt() { return int(constant("monster", StaminaForHunt)); }

// Takes a positive or negative change, and sends the player his new stamina. It does not check for
// a negative result, so startHunt compares first.
void changeStamina(Session& session, int change) {
    PlayerState& player = session.player();
    player.energy += change;
    DseWorldPush news;
    news.set_type(op::worldNews::StaminaChanged);
    player.fillEnergy(*news.mutable_energy());
    session.pushAfter(news);
}

// The stamina is paid at the start; reachMonster returns it if the monster has gone by the time of
// arrival.
Refusal startHunt(Session& session, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    if (march.wire().tartype() != MonsterPoint) return TargetIsGone;
    if (session.player().energy < staminaForHunt()) return TooLittleStamina;
    changeStamina(session, -staminaForHunt());
    return Granted;
}

/// Gives the rewards for a hunt: experience and resources for each life taken, and items for the last one.
void grantSpoils(PlayerState& player, const Row& monster, int lives, bool isKilled, ExReward& reward) {
    for (const char* resource : {"wood", "food", "iron", "stone", "silver"}) {
        // The number of resources already in the reward serves as the code of the next one. The
        // names above must therefore stand in the order of the codes, and the reward must come
        // without resources.
        player.resources.at(size_t(reward.res_size())) += monster.number(resource) * lives;
        reward.add_res(monster.number(resource) * lives);
    }
    reward.set_exp(int(monster.number("exp")) * lives);
    player.gainExp(reward.exp());
    // Read after gainExp, so that the total includes this hunt.
    reward.set_exptotal(player.exp);
    if (!isKilled) return;
    for (const auto& [id, count] : pairs(monster.text("item"))) {
        ExBagItem& item = *reward.add_item();
        item.set_id(id);
        item.set_count(count);
        player.items[id] += count;
    }
}

// Health is counted in whole lives. If 3 of 5 lives are taken from a monster with 10 lives of 500
// each, 2 lives and 1000 of 5000 remain.
ExFightResult4Monster outcomeFor(const ExWPMonster& monster, int livesTaken) {
    ExFightResult4Monster outcome;
    outcome.set_monsterid(monster.monsterid());
    outcome.set_lifecnt(monster.lifecnt() - livesTaken);
    outcome.set_maxlifecnt(monster.maxlifecnt());
    outcome.set_killmonster(outcome.lifecnt() == 0);
    outcome.set_maxhp(monster.hp() * monster.maxlifecnt());
    outcome.set_lefthp(monster.hp() * outcome.lifecnt());
    return outcome;
}

void reachMonster(Session& session, kept::March& march, int time) {
    constexpr double woundedAtMost = 0.1;
    PlayerState& player = session.player();
    const ExWorldPoint lair = Land(session).at(march.wire().targridid());
    // The march goes home whatever happens, and must have turned before the player is told.
    turnHome(player, march, time);
    if (lair.pttype() != MonsterPoint) {
        changeStamina(session, staminaForHunt());
        ExMail4MonsterContent report;
        report.set_time(time);
        report.set_grid(lair.gridid());
        report.set_win(MonsterGone);
        // The map no longer shows the monster, so its kind comes from the march's copy of the
        // target.
        report.mutable_monrst()->set_monsterid(march.wire().tarpt().monster().monsterid());
        reportHunt(session, report);
        return tell(session, march, op::worldNews::MarchRecalled);
    }

    const ExWPMonster& monster = lair.monster();
    Side hunters(march.wire().user(), player.gridId, march.wire().army());
    Beds beds;
    hunters.prepare(session.realm(), beds);
    // Monsters kill no soldiers: without an entry in `beds`, the number of wounded is unlimited.
    beds.clear();
    // A strength of 2500 against 1000 per life takes 2 lives, but no more than are left. Less
    // strength than one life holds takes none, and the hunt is lost.
    const int lives = std::min(monster.lifecnt(), int(hunters.strength() / monster.hp()));
    // Stronger hunters suffer less: at 2500 against 1000 the share is 0.1 * 0.4, so 4 of 100
    // soldiers fall. At most a tenth do, and the wounded share of 1 means that none of them die.
    hunters.lose(woundedAtMost * std::min(1.0, monster.hp() / hunters.strength()), 1, beds);
    hunters.result.set_win(lives > 0);
    applyLosses(player, march, hunters);

    ExFightResult result;
    *result.mutable_monrst() = outcomeFor(monster, lives);
    if (lives > 0) {
        Land(session).take(lair.gridid(), lives);
        // Also fills the reward in the result, so it must run before the result is sent and copied
        // into the report.
        grantSpoils(player, tables::row("monster", monster.monsterid()), lives, result.monrst().killmonster(), *result.mutable_reward());
        kept::Home& home = player.of<kept::Home>();
        // One life taken is enough for the record; the monster need not be dead.
        home.set_highest_monster(std::max(home.highest_monster(), monster.level()));
    }
    tellFight(session, march, lives > 0, result);

    ExMail4MonsterContent report;
    report.set_time(time);
    report.set_grid(lair.gridid());
    report.set_win(lives > 0 ? HuntWon : HuntLost);
    report.set_killmonster(result.monrst().killmonster());
    *report.mutable_monrst() = result.monrst();
    *report.mutable_atkrst() = hunters.result;
    *report.mutable_reward() = result.reward();
    reportHunt(session, report);
}

const MarchKind hunting(Hunt, startHunt, reachMonster);
}

}

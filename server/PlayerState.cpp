/*
 * Works out values from a player's stored state and copies that state into protocol messages. The
 * power sums and `effect` find their table rows by adding a level to a type or id, so the tables
 * must keep the levels of one thing on consecutive ids. `fillInit` brings nearly everything
 * together: it calls the power sums, `fillTotals`, `fillCity` and `fillEnergy` and then copies the
 * records. `gainExp` changes the player, while the other methods only read him. `fillCity`, and
 * with it `fillInit`, needs a player with at least one building.
 */
#include "PlayerState.h"

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "DseInit.pb.h"
#include "DsePlayerPush.pb.h"
#include "DseTaskPush.pb.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Tables.h"
#include "server/mail/Mail.h"
#include "server/quests/Quests.h"
#include "server/world/World.pb.h"
#include "server/worldTime.h"

namespace server {

namespace {
// Uses reflection because the index is known only at run time: index 3 gives field number 5 + 2 *
// 3 = 11. The message must have a string field with that number, which limits how many values a
// constant set can hold.
void set(ExGameConstantSet& set, size_t index, const std::string& value) {
    // `ExGameConstantSet` has its values in the fields with the numbers 5, 7, 9 and so on.
    const auto* field = set.GetDescriptor()->FindFieldByNumber(int(5 + 2 * index));
    set.GetReflection()->SetString(&set, field, value);
}
}

double PlayerState::effect(int id) const {
    double sum = 0;
    const auto state = states.find(id);
    // The state counts only while its end lies in the future; one that ends this very second adds
    // nothing. Its value is added as it is, unlike the hundredths of the research below.
    if (state != states.end() && state->second.endtime() > worldTime()) sum += state->second.val();
    for (const auto& [type, science] : sciences) {
        const Row& row = tables::row("science", type + science.level());
        for (const std::string& each : split(row.text("para1"), '|')) {
            // "para1" can name several effects separated by '|', and each gets the full "para2".
            // With "para1" = "50|51" and "para2" = 250, both effect 50 and effect 51 gain 2.5.
            if (std::atoi(each.c_str()) == id) sum += row.number("para2") / 100.0;
        }
    }
    // Features come last, so they are handed the sum of the temporary effect and the research.
    OnEffect::run(*this, id, sum);
    return sum;
}

std::int64_t PlayerState::buildingPower() const {
    std::int64_t power = 0;
    for (const auto& [id, each] : buildings) power += tables::row("building", each.type() + each.level()).number("power");
    return power;
}

// Soldiers on a march count like those at home. The sum stays a double until the end, so fractions
// add up across types: two types worth 1.5 each give 3, not 2.
std::int64_t PlayerState::armyPower() const {
    double power = 0;
    for (const auto& [id, each] : army) power += tables::row("arms", id).real("power") * (each.free() + each.march());
    return std::int64_t(power);
}

std::int64_t PlayerState::trapPower() const {
    double power = 0;
    for (const auto& [id, each] : traps) power += tables::row("arms", id).real("power") * each.count();
    return std::int64_t(power);
}

std::int64_t PlayerState::sciencePower() const {
    std::int64_t power = 0;
    for (const auto& [id, each] : sciences) power += tables::row("science", id + each.level()).number("power");
    return power;
}

// Level 5 is row 100105. `gainExp` tests the row of the next level to learn whether there is one.
const Row& rowOfLevel(int level) { return tables::row("role", 100100 + level); }

std::int64_t PlayerState::lordPower() const { return rowOfLevel(level).number("power"); }

int PlayerState::expMax() const { return int(rowOfLevel(level).number("exp")); }

// One gain can bring several levels. If levels 1 and 2 need 100 and 200, a lord of level 1 with 90
// who gains 250 has 340, pays 100 and then 200, and ends at level 3 with 40.
void PlayerState::gainExp(int gained) {
    exp += gained;
    while (exp >= expMax() && rowOfLevel(level + 1)) {
        // Must come before the level rises, because `expMax` reads `level` and would otherwise
        // give the need of the next level.
        exp -= expMax();
        ++level;
    }
    // Matters only at the highest level, where the loop stops with experience left over: the
    // surplus is dropped and the bar stays full.
    exp = std::min(exp, expMax());
}

// Both lists are cleared first, so filling a message again does not append. The client tells
// resources apart by position, which is the resource code.
void PlayerState::fillTotals(google::protobuf::RepeatedField<std::int64_t>* money,
                             google::protobuf::RepeatedField<std::int64_t>* res) const {
    money->Clear();
    money->Add(gold);
    res->Clear();
    for (const std::int64_t amount : resources) res->Add(amount);
}

DsePlayerPush PlayerState::lordNews() const {
    DsePlayerPush news;
    news.set_level(level);
    news.set_exp(exp);
    news.set_maxexp(expMax());
    // The effect that tells the client how many teams of builders are rented: 100 for each.
    int teams = 0;
    // Each comparison adds 0 or 1, so only building queues whose end lies in the future count; two
    // of them send 200.
    for (const auto& [id, queue] : queues) teams += queue.type() == game::QUEUE_BUILDING && queue.endtm() > worldTime();
    ExEffect& effect = *news.add_effect();
    effect.set_id(effects::Builders);
    effect.set_val(100 * teams);
    return news;
}

void PlayerState::fillCity(ExWorldPoint& point) const {
    point.set_gridid(gridId);
    point.set_pttype(1);
    ExLiteUser& lord = *point.mutable_user();
    lord.set_userid(uid);
    lord.set_nickname(name);
    lord.set_pic(pic);
    lord.set_level(level);
    ExWPUserCity& city = *point.mutable_city();
    // The city takes its level from the building with the lowest id, as the map is sorted by id.
    // The map must not be empty here.
    city.set_citylv(buildings.begin()->second.level());
    int wall = 0;
    // Without a wall the value stays 0 and goes into the rule like that.
    for (const auto& [id, each] : buildings)
        if (each.type() == game::FUN_BUILD_WALL) wall = int(tables::row("building", game::FUN_BUILD_WALL + each.level()).number("para2"));
    city.set_citydefvalue(rules::wallDefence(wall, effects()));
    const auto peace = states.find(effects::PeaceShield);
    if (peace != states.end()) city.set_protectendtime(peace->second.endtime());
}

void PlayerState::fillEnergy(ExEnergy& sent) const {
    sent.set_energy(energy);
    sent.set_maxenergy(int(constant("monster", MostStamina)));
    const int countedFrom = of<kept::Home>().stamina_time();
    // A stored time of 0 means that no recovery is being counted, so the present time is sent
    // instead.
    sent.set_lastenergytime(countedFrom ? countedFrom : worldTime());
    sent.set_speed(secondsForStamina);
}

void PlayerState::fillInit(DseInit& init) const {
    init.set_srvtime(worldTime());
    init.set_userid(uid);
    init.set_openid(openId);
    init.set_name(name);
    init.set_username(name);
    init.set_pic(pic);
    init.set_region(region);
    init.set_level(level);
    init.set_levelup(rewardedLevel);
    init.set_exp(exp);
    init.set_expmax(expMax());
    init.set_guidestep(guideStep);
    init.set_chnamecount(nameChanges);
    fillTotals(init.mutable_money(), init.mutable_res());
    for (const int count : unreadMails(*this)) init.add_unreadmail(count);
    init.set_totalmail(int(mails.size()));
    *init.mutable_tasks() = questsOf(*this).task();
    for (const int plot : openedPlots) init.add_openedpos(plot);

    init.set_playerpower(lordPower());
    init.set_armypower(armyPower());
    init.set_buildingpower(buildingPower());
    init.set_sciencepower(sciencePower());
    init.set_fortpower(trapPower());
    init.set_power(power());

    for (const auto& [id, each] : buildings) *init.add_building() = each;
    for (const auto& [id, each] : queues) *init.add_queue() = each;
    for (const auto& [id, each] : army) *init.add_army() = each;
    for (const auto& [id, each] : traps) *init.add_wall() = each;
    for (const auto& [id, each] : sciences) *init.add_science() = each;
    for (const auto& [id, each] : states) *init.add_state() = each;
    for (const auto& [id, value] : pushSettings) {
        ExSetting& setting = *init.add_pushsetting();
        setting.set_id(id);
        setting.set_val(value);
    }

    for (const auto& [id, each] : blocked) *init.add_banuserlist() = each;
    for (const int portrait : ownedPortraits) init.add_headpiclst(portrait);

    fillCity(*init.mutable_userworld());
    fillEnergy(*init.mutable_energy());
    // Calling the mutable accessors is enough to make both messages present in the reply, though
    // empty.
    init.mutable_vip();
    init.mutable_lord();

    // The ids follow the order of `constantSets`, starting at 1, so reordering the sets changes
    // their ids.
    int id = 0;
    for (const ConstantSet& constants : constantSets()) {
        ExGameConstantSet& sent = *init.add_datacfg();
        sent.set_id(++id);
        sent.set_key(constants.name);
        for (size_t i = 0; i < constants.values.size(); ++i) set(sent, i, constants.values[i]);
    }
}

}

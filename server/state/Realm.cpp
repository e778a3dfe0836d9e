/*
 * Creates players and turns the whole realm into bytes and back. `write` and `read` mirror each
 * other, so a player field added to one needs its line in the other, or it is lost at the next
 * start. State held as records needs no such line: `pack` and `unpack` carry it by type name, for
 * each player and for the realm itself. `parse` expects a fresh realm and can leave it half filled
 * when it returns false, so the realm must then be discarded.
 */
#include "server/state/Realm.h"

#include "server/Hooks.h"
#include "server/events/Events.pb.h"
#include "server/state/Realm.pb.h"

namespace server {

namespace {
// Adds entries to the target or overwrites those with the same key, but removes none.
template <class From, class To>
void copyEntries(const From& from, To& to) {
    for (const auto& [key, value] : from) to[key] = value;
}

template <class From, class Number>
void copyNumbers(const From& from, google::protobuf::RepeatedField<Number>* to) {
    to->Add(from.begin(), from.end());
}

void write(const PlayerState& player, kept::Player& kept) {
    player.pack(*kept.mutable_records());
    kept.set_uid(player.uid);
    kept.set_open_id(player.openId);
    kept.set_name(player.name);
    kept.set_pic(player.pic);
    kept.set_level(player.level);
    kept.set_exp(player.exp);
    kept.set_rewarded_level(player.rewardedLevel);
    kept.set_name_changes(player.nameChanges);
    kept.set_guide_step(player.guideStep);
    kept.set_grid_id(player.gridId);
    kept.set_gold(player.gold);
    kept.set_energy(player.energy);
    kept.set_fed_until(player.fedUntil);
    kept.set_current_day(player.currentDay);
    copyNumbers(player.resources, kept.mutable_resources());
    copyNumbers(player.openedPlots, kept.mutable_opened_plots());
    copyNumbers(player.ownedPortraits, kept.mutable_owned_portraits());
    copyNumbers(player.rewardedQuests, kept.mutable_rewarded_quests());
    copyEntries(player.buildings, *kept.mutable_buildings());
    copyEntries(player.queues, *kept.mutable_queues());
    copyEntries(player.items, *kept.mutable_items());
    copyEntries(player.army, *kept.mutable_army());
    copyEntries(player.traps, *kept.mutable_traps());
    copyEntries(player.sciences, *kept.mutable_sciences());
    copyEntries(player.states, *kept.mutable_states());
    copyEntries(player.pushSettings, *kept.mutable_push_settings());
    copyEntries(player.mails, *kept.mutable_mails());
    copyEntries(player.blocked, *kept.mutable_blocked());
    copyEntries(player.favourites, *kept.mutable_favourites());
}

bool read(const kept::Player& kept, PlayerState& player) {
    // The number of resources must match, because `std::copy` below writes into the existing
    // elements without making room. A player without buildings counts as invalid too.
    if (kept.buildings().empty() || kept.resources_size() != int(player.resources.size())) return false;
    player.uid = kept.uid();
    player.openId = kept.open_id();
    player.name = kept.name();
    player.pic = kept.pic();
    player.level = kept.level();
    player.exp = kept.exp();
    player.rewardedLevel = kept.rewarded_level();
    player.nameChanges = kept.name_changes();
    player.guideStep = kept.guide_step();
    player.gridId = kept.grid_id();
    player.gold = kept.gold();
    player.energy = kept.energy();
    player.fedUntil = kept.fed_until();
    std::copy(kept.resources().begin(), kept.resources().end(), player.resources.begin());
    player.openedPlots.insert(kept.opened_plots().begin(), kept.opened_plots().end());
    player.ownedPortraits.insert(kept.owned_portraits().begin(), kept.owned_portraits().end());
    player.rewardedQuests.insert(kept.rewarded_quests().begin(), kept.rewarded_quests().end());
    copyEntries(kept.buildings(), player.buildings);
    copyEntries(kept.queues(), player.queues);
    copyEntries(kept.items(), player.items);
    copyEntries(kept.army(), player.army);
    copyEntries(kept.traps(), player.traps);
    copyEntries(kept.sciences(), player.sciences);
    copyEntries(kept.states(), player.states);
    copyEntries(kept.push_settings(), player.pushSettings);
    copyEntries(kept.mails(), player.mails);
    copyEntries(kept.blocked(), player.blocked);
    copyEntries(kept.favourites(), player.favourites);
    if (!player.unpack(kept.records())) return false;
    // This must follow `unpack`: a message without `current_day` takes the day from the player's
    // `ScoreEvents` record.
    player.currentDay = kept.has_current_day() ? kept.current_day() : player.of<kept::ScoreEvents>().paiduntil();
    return true;
}
}

// Puts the player into the map first, replacing one with the same uid, because the hooks receive
// both him and the realm. The sample hooks run last, so they can build on what the hooks for new
// players have done. The returned reference stays valid while other players are added, as map
// entries do not move.
PlayerState& Realm::addPlayer(const std::string& uid, const std::string& openId, Start start) {
    PlayerState& player = players[uid] = start == Start::Sample ? samplePlayer(uid, openId) : newPlayer(uid, openId);
    OnNewPlayer::run(player, *this);
    if (start == Start::Sample) OnSamplePlayer::run(player, *this);
    return player;
}

std::string Realm::serialize() const {
    kept::Realm kept;
    pack(*kept.mutable_records());
    for (const auto& [uid, player] : players) write(player, *kept.add_players());
    // The partial variants here and in `parse` accept messages whose required fields are unset,
    // instead of failing on them.
    return kept.SerializePartialAsString();
}

bool Realm::parse(const std::string& bytes) {
    kept::Realm kept;
    if (!kept.ParsePartialFromString(bytes)) return false;
    // Players are filed under the uid in their own message; the key in the saved map is not
    // stored, so the two must agree.
    for (const kept::Player& player : kept.players())
        if (!read(player, players[player.uid()])) return false;
    // A realm without players is refused, so one saved before its first player reads as invalid.
    return !players.empty() && unpack(kept.records());
}

}

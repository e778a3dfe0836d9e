#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "ExBaseData.pb.h"
#include "ExLiteUser.pb.h"
#include "ExMailData.pb.h"
#include "ExUserWorld.pb.h"
#include "server/state/Records.h"

class DseInit;
class DsePlayerPush;

namespace server {

class Row;

/// Seconds until the lord recovers a point of stamina, without bonuses.
constexpr int secondsForStamina = 300;

/// The state of one player. The members are the part that all features share; state/Realm.cpp saves them, except `hasHeardChat`. A
/// feature's own state is a message, see `of`. Protocol records (`Ex...`) are stored as clients receive them; idle queues have no `itemID`.
struct PlayerState : Records {
    static constexpr std::int64_t region = 1;

    std::string uid, openId, name;
    int pic = 0, level = 1, exp = 0;
    /// The lord level up to which the player has collected the rewards.
    int rewardedLevel = 1;
    int nameChanges = 0;
    int guideStep = 0;
    int gridId = 0;
    std::int64_t gold = 0;
    /// Stored amounts, by resource code: wood, food, iron, stone, silver.
    std::array<std::int64_t, 5> resources{};
    std::map<int, ExBuilding> buildings;
    std::map<int, ExQueue> queues;
    /// How many of each item the player has, by item id.
    std::map<int, int> items;
    std::map<int, ExArmy> army;
    std::map<int, ExWall> traps;
    std::map<int, ExScience> sciences;
    /// Temporary effects, by effect id.
    std::map<int, ExState> states;
    std::set<int> openedPlots;
    std::map<int, int> pushSettings;
    std::set<int> ownedPortraits;
    std::set<int> rewardedQuests;
    std::map<int, ExMail> mails;
    bool hasHeardChat = false;
    /// Players whom this player has blocked, by user id.
    std::map<std::string, ExLiteUser> blocked;
    /// Marked tiles of the world map.
    std::map<int, ExFavoritePoint> favourites;
    int energy = 0;
    /// Time up to which the soldiers' food has been taken from the store, in seconds.
    std::int64_t fedUntil = 0;
    /// The first day, counted from 1970, for which `OnDayEnd` has not run yet; 0 before the player's first log-in.
    int currentDay = 0;

    /// Returns the sum of what research, temporary effects and features (see `OnEffect`) add to the effect with this id.
    double effect(int id) const;
    /// Returns `effect` as a function, for the rules in `Classes/model/rules`.
    auto effects() const {
        return [this](int id) { return effect(id); };
    }
    std::int64_t buildingPower() const;
    std::int64_t armyPower() const;
    std::int64_t trapPower() const;
    std::int64_t sciencePower() const;
    std::int64_t lordPower() const;
    std::int64_t power() const { return lordPower() + armyPower() + buildingPower() + sciencePower() + trapPower(); }
    /// The experience needed to complete the lord's present level.
    int expMax() const;
    void gainExp(int gained);
    /// Sets the lord's level, with all rewards up to it collected.
    void reachLevel(int reached) { level = rewardedLevel = reached; }

    void fillInit(DseInit& init) const;
    /// Returns the push with the lord's level, his experience and the number of rented builders.
    DsePlayerPush lordNews() const;
    void fillCity(ExWorldPoint& point) const;
    void fillEnergy(ExEnergy& energy) const;
    void fillTotals(google::protobuf::RepeatedField<std::int64_t>* money, google::protobuf::RepeatedField<std::int64_t>* res) const;
};

/// Returns the row of the table "role" for a lord's level.
const Row& rowOfLevel(int level);
/// Returns a player before the tutorial, with only the first buildings.
PlayerState newPlayer(const std::string& uid, const std::string& openId);
/// Returns a player of level 5 who has finished the tutorial, with a city of twenty buildings.
PlayerState samplePlayer(const std::string& uid, const std::string& openId);

}

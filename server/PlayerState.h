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

/// All that the server knows of one player. Records of the wire stand as they are sent; empty queues have no `itemID`.
/// The members are what all features share, and state/Realm.cpp saves them. A feature's own state is a message: see `of`.
struct PlayerState : Records {
    static constexpr std::int64_t region = 1;

    std::string uid, openId, name;
    int pic = 0, level = 1, exp = 0;
    /// Up to which level the rewards for lord levels have been collected.
    int rewardedLevel = 1;
    int nameChanges = 0;
    int guideStep = 0;
    int gridId = 0;
    std::int64_t gold = 0;
    /// By resource code: wood, food, iron, stone, silver.
    std::array<std::int64_t, 5> resources{};
    std::map<int, ExBuilding> buildings;
    std::map<int, ExQueue> queues;
    /// Counts by item id.
    std::map<int, int> items;
    std::map<int, ExArmy> army;
    std::map<int, ExWall> traps;
    std::map<int, ExScience> sciences;
    /// What runs for a while, by effect id.
    std::map<int, ExState> states;
    std::set<int> openedPlots;
    std::map<int, int> pushSettings;
    std::set<int> ownedPortraits;
    std::set<int> rewardedQuests;
    /// By id.
    std::map<int, ExMail> mails;
    bool hasHeardChat = false;
    /// Players whose words are hidden, by user id.
    std::map<std::string, ExLiteUser> blocked;
    /// Marked tiles of the world map.
    std::map<int, ExFavoritePoint> favourites;
    int energy = 0;
    /// Up to when the soldiers have eaten.
    std::int64_t fedUntil = 0;
    /// The day, counted from 1970, whose end has not been worked on yet; 0 for a player who has never been here.
    int currentDay = 0;

    /// The sum of what research and running effects add to an effect's value.
    double effect(int id) const;
    /// The same as a function, as the rules in `Classes/model/rules` ask for it.
    auto effects() const {
        return [this](int id) { return effect(id); };
    }
    std::int64_t buildingPower() const;
    std::int64_t armyPower() const;
    std::int64_t trapPower() const;
    std::int64_t sciencePower() const;
    std::int64_t lordPower() const;
    std::int64_t power() const { return lordPower() + armyPower() + buildingPower() + sciencePower() + trapPower(); }
    /// Experience that completes the lord's level.
    int expMax() const;
    void gainExp(int gained);
    /// As a lord who has collected all rewards on the way.
    void reachLevel(int reached) { level = rewardedLevel = reached; }

    void fillInit(DseInit& init) const;
    /// What clients hear unasked when it changes: the lord's level, and the effects that open builders' queues.
    DsePlayerPush lordNews() const;
    void fillCity(ExWorldPoint& point) const;
    void fillEnergy(ExEnergy& energy) const;
    void fillTotals(google::protobuf::RepeatedField<std::int64_t>* money, google::protobuf::RepeatedField<std::int64_t>* res) const;
};

/// The table's row for a lord's level.
const Row& rowOfLevel(int level);
/// A lord before the tutorial, with the buildings that have a place of their own.
PlayerState newPlayer(const std::string& uid, const std::string& openId);
/// A lord of level 5 who has done the tutorial, in a city of twenty buildings.
PlayerState samplePlayer(const std::string& uid, const std::string& openId);

}

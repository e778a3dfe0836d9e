#pragma once

#include <map>
#include <string>
#include <vector>

#include "ExFight.pb.h"
#include "server/world/World.pb.h"

namespace server {

class Session;
struct PlayerState;
struct Realm;

using Soldiers = google::protobuf::RepeatedPtrField<ExMarchArmy>;

/// How many wounded the players' hospitals can take, by user id. All marches of a lord share his; without a bed for them, wounded
/// die. Neighbours have room for all.
using Beds = std::map<std::string, int>;

/// One side of a fight, and what has become of it.
struct Side {
    Side(const ExLiteUser& lord, int tile, const Soldiers& soldiers);
    /// Another lord's soldiers, who fight on this side and share its losses.
    void enlist(const ExWorldMarch& march);
    bool includes(const std::string& uid) const;
    /// Each lord's effects raise his soldiers' strength; the report lists them.
    void prepare(Realm& realm, Beds& beds);
    double strength() const;
    /// So large a share of each kind falls, and so large a share of those is only wounded.
    void lose(double share, double woundedShare, Beds& beds);

    ExFightUser user;
    /// Whoever follows another's call to a rally loses nobody for good: his wounded wait for a bed.
    bool isSpared = false;
    /// Of the whole side.
    ExFightResult4User result;
    /// In the order in which they were enlisted.
    std::vector<Side> helpers;
};

/// The stronger side wins, and loses the less the stronger it is.
void fight(Realm& realm, Side& attacker, Side& defender);
/// Takes the fallen out of the march and, if it is his own, out of the player's army; the wounded go to his hospital.
void applyLosses(PlayerState& player, kept::March& march, const Side& side);
/// Those of the side's own lord who still stand.
Soldiers survivorsOf(const Side& side);
/// As `applyLosses`, for the soldiers and traps that have defended the city.
void applyLossesAtHome(PlayerState& player, const Side& side);
/// What these soldiers can carry; a player's carry more by his effects.
int loadOf(const Soldiers& soldiers);
int loadOf(const PlayerState& player, const Soldiers& soldiers);
/// The soldiers of a neighbour with a castle of this level.
Soldiers garrisonOf(int level);
/// The same for scouts, attackers and rallies.
Side defendersOf(const ExWorldPoint& city);
/// Tells the player how the march has done; it has turned home or stays already.
void tellFight(Session& session, const kept::March& march, bool hasWon, const ExFightResult& result = {});

}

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

/// Free hospital beds, by the player's user id. All marches of a player share his beds; wounded soldiers without a bed die.
/// Neighbours have no entry, and their beds are unlimited.
using Beds = std::map<std::string, int>;

/// One side of a battle, with its losses.
struct Side {
    Side(const ExLiteUser& lord, int tile, const Soldiers& soldiers);
    /// Adds another lord's soldiers, who fight on this side and share its losses.
    void enlist(const ExWorldMarch& march);
    bool includes(const std::string& uid) const;
    /// Applies each lord's effects to the strength of his soldiers, and lists the effects for the report. Also adds the players' free beds
    /// to `beds`.
    void prepare(Realm& realm, Beds& beds);
    double strength() const;
    /// Removes the fraction `share` of each kind of soldiers. Of the removed soldiers, the fraction `woundedShare` is only wounded, as far
    /// as there are beds; all others die.
    void lose(double share, double woundedShare, Beds& beds);

    ExFightUser user;
    /// Set for lords who have joined another lord's rally: their soldiers are only wounded, even without a free bed.
    bool isSpared = false;
    /// The result of the whole side.
    ExFightResult4User result;
    /// The other lords on this side, in the order in which `enlist` added them.
    std::vector<Side> helpers;
};

/// Decides a battle. The stronger side wins; the stronger it is, the less it loses.
void fight(Realm& realm, Side& attacker, Side& defender);
/// Removes the losses from the march. If the march is the player's own, they also leave his army, and the wounded go to his
/// hospital.
void applyLosses(PlayerState& player, kept::March& march, const Side& side);
/// Returns the remaining soldiers of the side's own lord, without those of his helpers.
Soldiers survivorsOf(const Side& side);
/// Like `applyLosses`, for the soldiers and traps that have defended the city.
void applyLossesAtHome(PlayerState& player, const Side& side);
/// Returns how much these soldiers can carry. If `player` is given, his effects increase the amount.
int loadOf(const Soldiers& soldiers);
int loadOf(const PlayerState& player, const Soldiers& soldiers);
/// The soldiers of a neighbour with a castle of this level.
Soldiers garrisonOf(int level);
/// Returns the defenders of a neighbour's city or of the throne, which are the same for scouts, attackers and rallies.
Side defendersOf(const ExWorldPoint& city);
/// Reports the outcome of a march's battle to the player. Call it after `turnHome` or `stay`.
void tellFight(Session& session, const kept::March& march, bool hasWon, const ExFightResult& result = {});

}

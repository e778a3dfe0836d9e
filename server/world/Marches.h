#pragma once

#include "Classes/net/operations.h"
#include "server/Refusal.h"
#include "server/world/World.pb.h"

class DceWorldOpt;
class DseWorldOpt;
class DseWorldPush;
class ExWPResMine;

namespace server {

class Session;
struct PlayerState;
struct Side;

enum MarchType { Attack = 0, Scout = 1, Trade = 2, Rally = 3, JoinRally = 4, Hunt = 5, Reinforce = 6, Gather = 7, Occupy = 8 };
/// The state of a march. `Mustering`: the march leads a rally and waits at home for its members. Its `due` is the time at which it sets
/// off.
enum MarchState { Outbound = 0, AtTarget = 1, Homebound = 2, Mustering = 3 };
enum MarchOwner { OwnMarch = 0, AllysMarch = 1, StrangersMarch = 2 };

/// The rules of one kind of march, registered from its own file:
///     const MarchKind gathering(Gather, startGathering, reachField, leaveField);
/// All kinds share the rules for soldiers, the limit of marches, routes, speed-ups, recalls and the return home.
struct MarchKind {
    /// Checks the target and takes the costs of the march, which already has its route, target (`tarPT`) and soldiers.
    using Start = Refusal (*)(Session&, kept::March&, const DceWorldOpt&, DseWorldOpt&);
    /// Handles the arrival. Must call `turnHome` or `stay`, and notify the player.
    using Arrive = void (*)(Session&, kept::March&, int time);
    /// Applies the results of a stay. Called before the march turns home from its target, and before a rally sets off from the city, where
    /// it has waited for its members.
    using Leave = void (*)(Session&, kept::March&, int time);

    MarchKind(MarchType type, Start start, Arrive arrive, Leave leave = nullptr);
    /// Null if this kind is not registered.
    static const MarchKind* find(int type);

    Start start;
    Arrive arrive;
    Leave leave;
};

/// Handles all arrivals, departures and ends of stays of the player's marches that are due by `until`, in order of time. Call it before a
/// battle, for example, so that soldiers who arrive earlier take part.
void moveMarches(Session& session, int until);

// The legs of a march: the way out, the stay and the way home
/// Returns a new outbound march, which is not among the player's marches yet.
kept::March setOut(PlayerState& player, const ExWorldPoint& from, const ExWorldPoint& target, MarchType type, int time);
void turnHome(const PlayerState& player, kept::March& march, int time);
/// Turns a march home before it has reached its target. The way back takes as long as the march has been under way.
void turnBack(const PlayerState& player, kept::March& march, int time);
/// Lets the march stay where it is until this time or, if `until` is 0, until it is recalled.
void stay(kept::March& march, int until = 0);
/// Returns the seconds for each section of the route. The black land around the throne is a slower section of its own.
std::vector<int> wayTimes(const PlayerState& player, int from, int to, int marchType, int targetType);

// When the city moves
/// Gives the player's marches their new home tile. Marches under way keep their time of arrival.
void changeHome(Session& session, int tile);
/// Ends the player's marches at once, with soldiers and loads back home. Also ends raids against the player.
void bringAllHome(Session& session);

// Gathering, in Gathering.cpp
/// Returns the speed at which the player's soldiers would gather on the field, in hundred-thousandths of a resource per second.
int gatheringSpeed(const PlayerState& player, const ExWPResMine& field);

// Finding marches
kept::March* findMarch(PlayerState& player, int id);
const kept::March* stationedAt(const PlayerState& player, int tile);
int countOwnMarches(const PlayerState& player);

// Pushes
DseWorldPush newsOf(const kept::March& march, op::worldNews::Code kind);
void tell(Session& session, const kept::March& march, op::worldNews::Code kind);
/// Pushes the present state of the player's soldiers, wounded, resources and wall to his client.
void tellTroops(Session& session);

// Spoils, in Attacks.cpp
/// Loads the march with its share of the city's resources, the same fraction of each kind, as far as it can carry them, and sets the city
/// on fire. A burning city has nothing left.
void plunder(Session& session, kept::March& march, const ExWorldPoint& city, Side& attacker, int time);

// Neighbours who attack, in Raids.cpp
/// For tests: lets a neighbour set out against the player with the next tick.
void orderRaid(PlayerState& player);
/// Plans a neighbour's attack, unless one is planned already. Called when the player opens the world map; beginners are spared.
void expectRaid(PlayerState& player);
void reachPlayer(Session& session, kept::March& raid, int time);
void callOffRaids(Session& session);

}

#pragma once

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
/// `Mustering` is a rally that waits at home for its members; it is due when it sets off.
enum MarchState { Outbound = 0, AtTarget = 1, Homebound = 2, Mustering = 3 };
enum MarchOwner { OwnMarch = 0, AllysMarch = 1, StrangersMarch = 2 };
/// The kinds of push about a march.
enum MarchNews { MarchChanged = 1, MarchSpedUp = 2, MarchRecalled = 3, MarchWon = 5, MarchLost = 6, JoinerSpedUp = 22 };

/// The rules of one kind of march, entered from its own file:
///     const MarchKind gathering(Gather, startGathering, reachField, leaveField);
/// Soldiers, the limit of marches, the way, speed-ups, recalls and the homecoming are the same for all kinds.
struct MarchKind {
    /// Checks the target and takes what the march costs. It is on its first leg already, with `tarPT` and soldiers.
    using Start = Refusal (*)(Session&, kept::March&, const DceWorldOpt&, DseWorldOpt&);
    /// Must end in `turnHome` or `stay`, and tell the player.
    using Arrive = void (*)(Session&, kept::March&, int time);
    /// Its stay is over, or it is recalled: settles what it has done there, before it turns home. A rally stays at home first.
    using Leave = void (*)(Session&, kept::March&, int time);

    MarchKind(MarchType type, Start start, Arrive arrive, Leave leave = nullptr);
    /// Null for a kind that nobody has entered.
    static const MarchKind* find(int type);

    Start start;
    Arrive arrive;
    Leave leave;
};

/// Does all that is due by then, in its order. For what happens at a place that others may reach before.
void moveMarches(Session& session, int until);

// Legs
/// A new march on its way out, not yet among the player's.
kept::March setOut(PlayerState& player, const ExWorldPoint& from, const ExWorldPoint& target, MarchType type, int time);
void turnHome(const PlayerState& player, kept::March& march, int time);
/// Ends a way before its target: the soldiers need as long back as they have walked.
void turnBack(const PlayerState& player, kept::March& march, int time);
/// Until then; 0 for as long as nobody recalls it.
void stay(kept::March& march, int until = 0);
/// Seconds of each line of the way, which the black land around the throne breaks and slows.
std::vector<int> wayTimes(const PlayerState& player, int from, int to, int marchType, int targetType);

// When the city moves
/// Gives the player's marches their new home. Those under way arrive when they would have arrived.
void changeHome(Session& session, int tile);
/// Ends the player's marches at once: soldiers and loads are home. Raids against the player end, too.
void bringAllHome(Session& session);

// Gathering, in Gathering.cpp
/// Resources a second that the player's soldiers would gather there, as the wire counts them.
int gatheringSpeed(const PlayerState& player, const ExWPResMine& field);

// Searches
kept::March* findMarch(PlayerState& player, int id);
const kept::March* stationedAt(const PlayerState& player, int tile);
int countOwnMarches(const PlayerState& player);

// Pushes
DseWorldPush newsOf(const kept::March& march, MarchNews kind);
void tell(Session& session, const kept::March& march, MarchNews kind);
/// Soldiers, wounded, resources and the wall.
void tellTroops(Session& session);

// Spoils, in Attacks.cpp
/// The march takes its share of what the attackers find in the city, of each resource alike, as far as it can carry that.
/// A city that still burns has been emptied.
void plunder(Session& session, kept::March& march, const ExWorldPoint& city, Side& attacker, int time);

// Neighbours who attack, in Raids.cpp
/// With the next tick.
void orderRaid(PlayerState& player);
/// Now that the player has shown himself on the map, a neighbour will come.
void expectRaid(PlayerState& player);
void reachPlayer(Session& session, kept::March& raid, int time);
void callOffRaids(Session& session);

}

#pragma once

class ExLiteUser;
class ExWorldPoint;

namespace server {

class Session;
struct Realm;

/// The neighbour who reigns until a player wins the throne.
ExLiteUser firstKing(int kingdom);
/// Fills in the throne's tile: the present king, and the times of the war, which begins anew each week.
void fillThrone(Realm& realm, int kingdom, ExWorldPoint& point);
void recordThroneBattle(Session& session, const ExLiteUser& attacker, const ExLiteUser& defender, bool hasAttackerWon, int time);

}

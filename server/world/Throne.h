#pragma once

class ExLiteUser;
class ExWorldPoint;

namespace server {

class Session;
struct Realm;

/// The neighbour who reigns until a player wins the throne.
ExLiteUser firstKing(int kingdom);
/// The throne's tile as long as no player's soldiers hold it: it names the king, and each week is a war of its own.
void fillThrone(Realm& realm, int kingdom, ExWorldPoint& point);
void recordThroneBattle(Session& session, const ExLiteUser& attacker, const ExLiteUser& defender, bool hasAttackerWon, int time);

}

#pragma once

class ExLiteUser;
class ExWorldPoint;

namespace server {

class Session;

/// The neighbour who reigns until a player wins the throne.
ExLiteUser presentKing(int kingdom);
/// The throne's tile as long as no player's soldiers hold it: a neighbour is king, and each week is a war of its own.
void fillThrone(int kingdom, ExWorldPoint& point);
void recordThroneBattle(Session& session, const ExLiteUser& attacker, const ExLiteUser& defender, bool hasAttackerWon, int time);

}

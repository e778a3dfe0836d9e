#pragma once

#include <string>

class ExLiteUser;

namespace kept {
class Holder;
}

namespace server {

class Session;
struct Realm;

/// Returns the name that a king has given to the kingdom, or else its original name.
std::string nameOfKingdom(Realm& realm, int kingdom);

/// Returns the kingdom's king and the start of his reign; null while its first king, a neighbour, reigns.
const kept::Holder* crownedKing(Realm& realm, int kingdom);
/// Makes a player king without a battle. Does not notify his client.
void enthrone(Realm& realm, const std::string& uid);

/// Makes the lord king of the kingdom in which the player lives.
void crown(Session& session, const ExLiteUser& lord);
/// Takes the player's office away, because he moves to another kingdom. If he was king, the first king takes the throne again.
void leaveCourt(Realm& realm, const std::string& uid);

/// Returns what the lord's office at court adds to an effect.
double officeEffect(Realm& realm, const std::string& uid, int effect);

}

#pragma once

#include <string>

class ExLiteUser;

namespace kept {
class Holder;
}

namespace server {

class Session;
struct Realm;

/// Returns the lord who reigns and since when; null while the kingdom's first king, a neighbour, still does.
const kept::Holder* crownedKing(Realm& realm, int kingdom);
/// Makes a player king without a battle. Call this only before he logs in.
void enthrone(Realm& realm, const std::string& uid);

/// Makes the lord king of the players' kingdom.
void crown(Session& session, const ExLiteUser& lord);

/// Returns what the lord's office at court adds to an effect.
double officeEffect(Realm& realm, const std::string& uid, int effect);

}

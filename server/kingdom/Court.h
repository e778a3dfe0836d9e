#pragma once

#include <string>

class ExLiteUser;

namespace kept {
class Holder;
}

namespace server {

class Session;
struct Realm;

/// Who reigns there and since when; null while it is still the neighbour of the first day.
const kept::Holder* crownedKing(Realm& realm, int kingdom);
/// Seats a player on the throne without a battle, before he logs in.
void enthrone(Realm& realm, const std::string& uid);

/// Makes the lord king of the players' kingdom.
void crown(Session& session, const ExLiteUser& lord);

/// What the lord's office adds to an effect.
double officeEffect(Realm& realm, const std::string& uid, int effect);

}

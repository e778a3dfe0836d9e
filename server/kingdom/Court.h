#pragma once

class ExLiteUser;

namespace server {

class Session;

/// Makes the lord king of the players' kingdom.
void crown(Session& session, const ExLiteUser& lord);

}

#pragma once

namespace game {

class AllianceTeamInfo;

/// Returns the player's rally, which an ally is on his way to join. If `isOwnRally` is false, returns a stranger's attack on an ally.
AllianceTeamInfo* sampleWar(bool isOwnRally);

}

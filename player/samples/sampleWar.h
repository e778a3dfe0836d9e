#pragma once

namespace game {

class AllianceTeamInfo;

/// Returns the player's rally, with one ally on his way to it, or a stranger's attack on an ally.
AllianceTeamInfo* sampleWar(bool isOwnRally);

}

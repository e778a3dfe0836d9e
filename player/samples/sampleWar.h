#pragma once

namespace game {

class AllianceTeamInfo;

/// The player's rally with one ally on his way, or a stranger's attack on an ally.
AllianceTeamInfo* sampleWar(bool isOwnRally);

}

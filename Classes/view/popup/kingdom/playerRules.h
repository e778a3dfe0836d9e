#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"

namespace game {

/// Whether the player is the king of the kingdom whose map is open.
inline bool playerRules() {
    const PlayerInfo& player = data()->playerInfo;
    return OfficeInfo::isKings(player.officer) && player.isInSelfServer();
}

}

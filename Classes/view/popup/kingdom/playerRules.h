#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"

namespace game {

/// Whether the player is king of the kingdom on view.
inline bool playerRules() {
    const PlayerInfo& player = data()->playerInfo;
    return OfficeInfo::isKings(player.officer) && player.isInSelfServer();
}

}

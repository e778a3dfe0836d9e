#pragma once

#include "Classes/engine.h"

namespace game {

/// The action of a button in a tile's menu. Most values are part of the name of the button's image: `ButtonScout` has "tile_pop_icon3.png".
enum TileButtonState : int {
    ButtonNone = -1,
    ButtonTeleport = 0,
    ButtonOccupy = 1,
    ButtonProfile = 2,
    ButtonScout = 3,
    ButtonAttack = 4,
    ButtonTroops = 5,
    ButtonGoHome = 6,
    ButtonRally = 7,
    ButtonEnterCity = 8,
    ButtonReinforce = 9,
    ButtonTrade = 10,
    ButtonInformation = 11,
    ButtonSpeedUp = 15,
    ButtonRecall = 16,
    ButtonAllianceWars = 17,
    ButtonKing = 18,
    ButtonAppoint = 19,
    ButtonStatus = 20,
    ButtonInvite = 22,
    ButtonBuild = 23,
    ButtonRepair = 24,
    ButtonGarrison = 25,
    ButtonMine = 27,
    ButtonDefendThrone = 32,
};

}

#include "Classes/view/guiExt/jumpToTile.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

void jumpToTile(int tileIndex, bool opensTile) {
    popups()->removeAllPopupView();
    // Store the tile for the map, which opens the tile's popup as soon as it has loaded the surroundings.
    if (opensTile) world()->pendingTargetTile = tileIndex;
    if (WorldMapView* map = WorldMapView::instance())
        map->gotoTilePoint(WorldController::getPointByIndex(tileIndex), data()->playerInfo.serverId, false);
    else
        scenes()->gotoSceneById(SCENE_ID_WORLD, false, true, tileIndex);
}

}

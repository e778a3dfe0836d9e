#include "Classes/view/guiExt/jumpToTile.h"

#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

void jumpToTile(int tileIndex, bool opensTile) {
    PopupViewController::getInstance()->removeAllPopupView();
    // The map opens it once it has the tiles around it.
    if (opensTile) WorldController::getInstance()->pendingTargetTile = tileIndex;
    if (WorldMapView* map = WorldMapView::instance())
        map->gotoTilePoint(WorldController::getPointByIndex(tileIndex), GlobalData::shared()->playerInfo.serverId, false);
    else
        SceneController::getInstance()->gotoSceneById(SCENE_ID_WORLD, false, true, tileIndex);
}

}

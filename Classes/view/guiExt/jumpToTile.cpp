#include "Classes/view/guiExt/jumpToTile.h"

#include "Classes/app/notBuilt.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"

namespace game {

void jumpToTile(int tileIndex, bool opensTile) {
    PopupViewController::getInstance()->removeAllPopupView();
    SceneController* scenes = SceneController::getInstance();
    if (scenes->getCurrentSceneId() == SCENE_ID_WORLD) {
        notBuilt("WorldMapView::gotoTilePoint(WorldController::getPointByIndex(tileIndex), false)");
        if (opensTile) notBuilt("WorldMapView::doTilePanelOpen(tileIndex)");
        return;
    }
    if (opensTile) notBuilt("WorldController::openTargetIndex = tileIndex");
    scenes->gotoSceneById(SCENE_ID_WORLD, false, true, tileIndex);
}

}

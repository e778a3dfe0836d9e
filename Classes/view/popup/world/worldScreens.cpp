/*
 * Connects the screens of the world map with the controllers behind them: touches, dialogs, and
 * the player's own marches on a tile. The map can be closed, so functions that put a dialog on it
 * check for its instance first. The functions for stationed marches look the march up by the
 * tile's index on each call and keep nothing between calls.
 */
#include "Classes/view/popup/world/worldScreens.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/world/tiles/ScoutInfo.h"

namespace game {

namespace worldScreens {

PlayerInfo& player() { return data()->playerInfo; }

void listen(TouchDelegate* delegate, int priority, bool swallows) {
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(delegate, priority, swallows);
}

void unlisten(TouchDelegate* delegate) { Director::getInstance()->getTouchDispatcher()->removeDelegate(delegate); }

// Takes the last two digits and adds 1, so an id of "107003" gives 3 + 1 = 4.
int tierOf(const std::string& armyId) { return text::toInt(armyId) % 100 + 1; }

bool askIfShielded(std::function<void()> act) {
    // Read before `act` runs, because `act` may itself end the shield and the result must describe
    // the state before it. A result of true means that the question was shown, not that the player
    // agreed.
    const bool isShielded = player().protectEndTime > world()->getTime();
    if (isShielded)
        YesNoDialog::show(lang(texts::askToEndPeaceTreaty), std::move(act));
    else
        act();
    return isShielded;
}

void showOnMap(Node* dialog) {
    if (dialog && WorldMapView::instance()) WorldMapView::instance()->addPopupView(dialog);
}

void openScout(int tile) {
    // The argument of `showOnMap` is evaluated before its own check, so this check avoids creating
    // a dialog that nobody would show.
    if (WorldMapView::instance()) showOnMap(ScoutInfo::create(world()->tileAt(tile)));
}

void openLordPage(const std::string& uid) { GeneralsPopupView::create(uid); }

bool takeOwnGathering(WorldCityInfo& tile) {
    const MarchInfo* march = world()->findStationed(static_cast<int>(tile.cityIndex));
    // Cleared first, so that a tile without a march does not keep old values.
    tile.gathering = {};
    if (march) tile.gathering = {march->q, march->sdt, march->spd, march->collected, static_cast<double>(march->changeCollectSpdTime)};
    return march;
}

bool recallFrom(int tile) {
    const MarchInfo* march = world()->findStationed(tile);
    if (!march) return false;
    // The warnings for the tile are removed in the callback, not right away. It captures the tile
    // by value because it can run after this function has returned.
    WorldMapView::doAfterMarchCancel(rowOf({{"marchId", march->uuid}}),
                                     Outcome().granted([tile] { watchtower()->removeHeadingFor(tile, true); }));
    return true;
}

}

}

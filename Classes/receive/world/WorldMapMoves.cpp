#include "Classes/receive/world/WorldMapMoves.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"

namespace game::worldMoves {

namespace {
/// Returns the id of the item that the city's move uses up, or 0, and resets the type of the move.
int moveItem() {
    const bool isRandom = items()->getCityMoveType() == CityMoveType::Random;
    items()->setCityMoveType(CityMoveType::None);
    if (isRandom) return itemIds::randomMove;
    for (const int item : {itemIds::freeMove, itemIds::chosenMove})
        if (items()->getToolInfoById(item).getCNT() > 0) return item;
    return 0;
}
}

void keepPictureOfScene() {
    Director* director = Director::getInstance();
    scenes()->m_screenSnapshot = nullptr;
    if (WorldMapView* view = WorldMapView::instance()) view->doRemoveCover();
    const Size window = director->getWinSize();
    RenderTexture* picture = RenderTexture::create(static_cast<int>(window.width), static_cast<int>(window.height));
    if (!picture || !director->getRunningScene()) return;
    picture->clear(0, 0, 0, 1);
    picture->drawNode(director->getRunningScene());
    scenes()->m_screenSnapshot = picture;
}

void movedWithItem(int index) {
    if (const int item = moveItem()) items()->consume(item);
    world()->onCityMoved(index);
    post("msg_refreash_tool_data");
}

void movedToKingdom(const ServerChoice& place) {
    if (!place.keep()) {
        CCCommonUtils::flyText(lang(texts::somethingWentWrong));
        return stayed();
    }
    mailbox()->quitAllChatRoom();
    post("removeAllHint");
    keepPictureOfScene();
    if (FBUtilies::fbIsLogin()) FBUtilies::fbLogout();
    requestLogOut();
    popups()->removeAllPopupView();
}

void stayed() {
    WorldMapView* view = WorldMapView::instance();
    if (!view) return;
    view->isTouchLocked = false;
    view->getViewport()->setForceStopScroll(false);
}

void favouriteAdded(Dictionary* favourite) {
    // Add the favourite even if the map has been closed: the list is requested only once.
    Array* rows = Array::create();
    rows->addObject(favourite);
    world()->onFavoriteInfoCallback(rows);
    flyHintById(texts::addedToFavourites);
    WorldMapView* view = WorldMapView::instance();
    if (!view) return;
    view->onAddFavoriteCallback(favourite);
    // Show the button for favourites only on the open map: a page such as the list of favourites has no room for it.
    if (data()->isMainHudCreated && !popups()->getCurrentPopupView()) hud()->updateFavoriteIconVisible(true);
}

}

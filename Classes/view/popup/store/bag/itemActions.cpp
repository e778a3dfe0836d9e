/*
 * Decides by item id whether an item can be used at all and whether it has an action of its own.
 * Both functions are plain switches, whose default cases let an ordinary item through to the
 * normal request.
 */
#include "Classes/view/popup/store/bag/itemActions.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetController.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/lord/profile/ChangeNickNameView.h"
#include "Classes/view/popup/lord/profile/ChangePicView.h"

namespace game {

namespace {
// The order identifies the item by its uuid, not by its item id.
void moveCity(const ToolInfo& item) {
    Dictionary* order = rowOf({{"point", Integer::create(0)}, {"goodsId", item.uuid}});
    WorldMapView::doAfterCityMove(order);
    popups()->removeAllPopupView();
}
}

bool isOfUse(int itemId) {
    switch (itemId) {
        case itemIds::herald: return chat()->mayProclaim();
        case itemIds::giftBox:
        case itemIds::friendsGift:
        case itemIds::allianceGift: return NetController::shared()->hasAnswerer();
        default: return true;
    }
}

// True means that no plain request should follow, even if nothing happened: a rename item with a
// count of 0 opens no dialog but still returns true. The portrait case does not look at the count.
bool startOwnAction(int itemId) {
    const ToolInfo& item = toolInfo(itemId);
    switch (itemId) {
        case itemIds::randomMove:
            if (item.getCNT() > 0) moveCity(item);
            return true;
        case itemIds::rename:
            if (item.getCNT() > 0) popups()->addPopupView(ChangeNickNameView::create(std::to_string(itemId)));
            return true;
        case itemIds::portrait: popups()->addPopupView(ChangePicView::create()); return true;
        default: return false;
    }
}

}

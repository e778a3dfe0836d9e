#include "Classes/receive/world/WorldMapMoves.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/account/ServerChoice.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseWorldOpt.pb.h"

namespace game::worldMoves {

// The city

namespace {
/// Which item a move takes; 0 for none.
int moveItem() {
    constexpr int beginners = 200001, free = 200002, alliance = 200005;
    ToolController* items = ToolController::getInstance();
    if (std::exchange(items->cityMoveType, 0) == 1) return beginners;
    for (const int item : {alliance, free})
        if (items->getToolInfoById(item).getCNT() > 0) return item;
    return 0;
}
}

Object* moved(const DseWorldOpt& reply) {
    SoundController::sharedSound()->playEffects("harvest_light");
    // Who was on his way finds nothing there.
    EnemyInfoController::getInstance()->enemies.clear();
    WorldController::getInstance()->cityPoint = WorldController::getPointByIndex(static_cast<unsigned>(reply.gridid()));
    return String::create(std::to_string(reply.gridid()));
}

Object* movedWithItem(const DseWorldOpt& reply) {
    if (const int item = moveItem()) ToolController::getInstance()->useTool(item, 1, false, true);
    Object* tile = moved(reply);
    ReceiveUtil::tell("msg_refreash_tool_data");
    return tile;
}

Object* stayed(const DseWorldOpt&) {
    ReceiveUtil::tell("WORLD_CROSS_MOVE_REFUSED");
    return nullptr;
}

Object* movedToKingdom(const DseWorldOpt& reply) {
    const ExCrossMoveCity& place = reply.crossmovecity();
    ReceiveUtil::tell("removeAllHint");
    const ServerChoice choice{place.newaddr(), std::to_string(place.newport()), std::to_string(place.newregion()), place.newuserid()};
    if (!choice.keep()) return stayed(reply);
    requestLogOut();
    PopupViewController::getInstance()->removeAllPopupView();
    return nullptr;
}

// Favourite tiles

namespace {
void parseFavourite(const ExFavoritePoint& tile, Dictionary* row) {
    fill(row,
         {{"point", tile.gridid()}, {"name", tile.name()}, {"type", tile.type()}, {"server", tile.region()}, {"createTime", tile.time()}});
}
}

Object* favourites(const DseWorldOpt& reply) {
    Array* tiles = listOf(reply.fpoint(), &parseFavourite);
    WorldController::getInstance()->onFavoriteInfoCallback(tiles);
    return tiles;
}

Object* favouriteAdded(const DseWorldOpt& reply) {
    Object* tiles = favourites(reply);
    CCCommonUtils::flyHint("", "", lang("200233"));
    return tiles;
}

Object* favouriteRemoved(const DseWorldOpt& reply) {
    auto& favourites = WorldController::getInstance()->favorites;
    for (const ExFavoritePoint& tile : reply.fpoint()) favourites.erase(WorldController::getFavoriteKey(tile.gridid(), reply.serverid()));
    return String::create("0");
}

}

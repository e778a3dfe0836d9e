/*
 * Copies rows of server answers into the controller's maps and fields, and posts a message after
 * changes to marches, soldiers or stamina. Marches are kept by uuid, and while there are some, a
 * scheduled check removes those that are over. When one of the player's own marches ends, the
 * check calls updateTroop, whose answer comes back through onTroopBack and goes on to
 * ArmyController.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/troops.h"
#include "engine/run/Scheduler.h"

// What the server tells of marches, favourite tiles, kingdoms, soldiers and stamina.

namespace game {

void WorldController::initMarchInfo(const Array* rows) {
    // A known uuid updates the march that is already stored, and a new one adds an entry. With
    // null rows, the marches stay as they are and the message is still posted.
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (const Dictionary* row = rows->dictAt(i); row && row->has("uuid")) marches[row->stringForKey("uuid")].parse(row);
    if (!marches.empty()) Director::getInstance()->getScheduler()->schedule(this, &WorldController::endMarches, 1);
    post("msg_march_update");
}

void WorldController::endMarches(float) {
    bool isOwnHome = false;
    for (auto march = marches.begin(); march != marches.end();) {
        const bool isOver = march->second.isOver(getTime());
        // Read before erase() destroys the march. Because of the |=, several own marches that end
        // in one pass lead to a single request for the troops.
        isOwnHome |= isOver && march->second.isOwn();
        march = isOver ? marches.erase(march) : std::next(march);
    }
    // Must come before the return below, or the check would go on running after the last march of
    // another player.
    if (marches.empty()) Director::getInstance()->getScheduler()->unschedule(this, &WorldController::endMarches);
    if (!isOwnHome) return;
    post("msg_queue_remove");
    updateTroop();
}

void WorldController::updateTroop() { request::troopsAndResources(Callback::create(this, &WorldController::onTroopBack)); }

void WorldController::onFavoriteInfoCallback(const Array* tiles) {
    for (unsigned i = 0; tiles && i < tiles->count(); ++i) {
        const Dictionary* tile = tiles->dictAt(i);
        if (!tile) continue;
        const int index = tile->intForKey("point"), server = tile->intForKey("server");
        favorites[getFavoriteKey(index, server)] = {getPointByIndex(static_cast<unsigned>(index)), tile->stringForKey("name"),
                                                    tile->intForKey("type"), server, tile->intForKey("createTime")};
    }
}

void WorldController::parseServerList(const Dictionary* answer) {
    const Array* list = answer ? answer->arrayForKey("list") : nullptr;
    // Without a list, the kingdoms known so far are kept.
    if (!list) return;
    kingdoms.clear();
    PlayerInfo& player = GlobalData::shared()->playerInfo;
    for (unsigned i = 0; i < list->count(); ++i) {
        const Dictionary* row = list->dictAt(i);
        if (!row) continue;
        kingdoms.push_back({row->intForKey("id"), row->stringForKey("name"), row->boolForKey("hot")});
        if (kingdoms.back().id == player.serverId) player.serverName = kingdoms.back().name;
    }
}

void WorldController::onTroopBack(Object* answer) {
    // The cast gives null for a null answer and for one of another type, and then no message is
    // posted.
    const auto* troops = dynamic_cast<Dictionary*>(answer);
    const Array* soldiers = troops ? troops->arrayForKey("soldiers") : nullptr;
    if (!soldiers) return;
    for (unsigned i = 0; i < soldiers->count(); ++i)
        if (Dictionary* kind = soldiers->dictAt(i)) ArmyController::getInstance()->refreshArmyFreeNum(kind);
    post("msg_troops_back");
}

void WorldController::resetStaime(int points, double time) {
    stamina = points;
    lastStaminaTime = time;
    post("msg_currentStamine");
}

}

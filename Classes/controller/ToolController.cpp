/*
 * Keeps one record per item id and tells listeners by notification when an item's count changes.
 * Records come into being on first access, so reading and adding share one path.
 */
#include "Classes/controller/ToolController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/controller/LogOut.h"
#include "Classes/receive/Fields.h"

namespace game {

namespace {
ToolController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&ToolController::purgeData);
}

ToolController* ToolController::getInstance() {
    if (!s_instance) s_instance = new ToolController;
    return s_instance;
}

void ToolController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

ToolInfo& ToolController::getToolInfoById(int itemId) {
    // `operator[]` inserts a record for an unknown id, so a mere lookup makes the map grow. The
    // reference stays valid when other items are added, because `std::map` does not move its
    // elements.
    ToolInfo& item = m_items[itemId];
    item.itemId = itemId;
    return item;
}

void ToolController::addTool(int itemId, int count, const std::string& uuid) {
    ToolInfo& item = getToolInfoById(itemId);
    item.setCNT(count);
    // An empty `uuid` keeps the one already stored.
    if (!uuid.empty()) item.uuid = uuid;
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg.tool.change", Integer::create(itemId));
}

void ToolController::setStatusTime(int effect, int startTime, int endTime) {
    const int kind = CCCommonUtils::getToolType2ByEffectId(effect);
    if (kind != -1) statusTimes[kind] = rowOf({{"startTime", startTime}, {"endTime", endTime}});
}

}

#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"
#include "Classes/model/ToolInfo.h"

namespace game {

/// The player's items.
class ToolController : public Object {
public:
    static ToolController* getInstance();
    static void purgeData();

    /// An empty record for an unknown id.
    ToolInfo& getToolInfoById(int itemId);
    /// The item's new count.
    void addTool(int itemId, int count, const std::string& uuid);

    /// When an item's effect runs, by the kind of the items that bring it; unknown effects are left out.
    void setStatusTime(int effect, int startTime, int endTime);
    /// Kind → "startTime" and "endTime".
    std::map<int, Ref<Dictionary>> statusTimes;

private:
    std::map<int, ToolInfo> m_items;
};

}

#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"
#include "Classes/model/city/cityTypes.h"

namespace game {

constexpr int FUN_BUILD_CASTLE_ID = 400000000, FUN_BUILD_WALL_ID = 419000001;

/// Returns the resource that the building produces, or no value if there is none.
std::optional<ResourceType> productOf(int buildingType);

/// The state of a building. In the states `..._END`, `FunBuildController::advance` completes the job.
enum FunBuildStateType {
    BUILD_STATE_NORMAL = 0,
    BUILD_STATE_INIT = 1,
    BUILD_STATE_CREATE = 3,
    BUILD_STATE_UPGRADING = 4,
    BUILD_STATE_CREATE_END = 5,
    BUILD_STATE_UPGRADING_END = 6,
    BUILD_STATE_CREATE_ASKED = 8,
    BUILD_STATE_REMOVE = 9,
    BUILD_STATE_CHANGE = 10,
    BUILD_STATE_CHANGE2 = 11,
    BUILD_STATE_DESTROY = 12,
    BUILD_STATE_DESTROY_END = 13,
    BUILD_STATE_CANCEL_CREATE = 14,
    BUILD_STATE_CANCEL = 15,
};

/// The value of `FunBuildInfo::opType` for a demolition.
constexpr int BUILD_OPERATION_DESTROY = 2;

/// A building of the city, or a row of the table of buildings.
class FunBuildInfo : public Object {
public:
    FunBuildInfo() = default;
    explicit FunBuildInfo(Dictionary* row) { SetInfoFromXml(row); }

    void SetInfoFromXml(Dictionary* row);
    void SetInfoFromServer(Dictionary* data);
    /// Stores the castle's level, by which the loading scene selects its tips.
    void rememberLevel() const;
    /// Returns whether the city has the buildings that this one requires.
    bool isUnLock() const;
    /// Returns the amount of a resource that the next level costs.
    int cost(ResourceType resource) const;
    /// Returns whether the building is complete and works, also during an upgrade.
    bool isStanding() const;
    /// Returns whether the building is under construction for the first time. Its level may already be 1.
    bool isBeingBuilt() const {
        return state == BUILD_STATE_CREATE || state == BUILD_STATE_CREATE_ASKED || state == BUILD_STATE_CREATE_END;
    }
    /// Returns whether the player may end the job for free when little time is left. Demolitions have no free end, because the player
    /// may still want to cancel them.
    bool hasFreeEnd() const { return state != BUILD_STATE_DESTROY && state != BUILD_STATE_DESTROY_END; }

    int itemId = 0;
    std::string uuid, name;
    int time = 0, destroy_time = 0;
    std::string description, destip, tip, information, pic;
    int pos = 0, open = 0;
    int state = BUILD_STATE_INIT;
    int opType = 0;
    bool awaitingServer = false;  // the client's state may be wrong until the server's next building list
    int level = 0;
    double updateTime = 0;  // when the running job ends
    int type = 0, exp = 0, previousExp = 0, power = 0;
    int silver = 0, wood = 0, stone = 0, food = 0, iron = 0;
    std::string item;  // items that the next level costs: "id;count|…"
    int num = 1;
    std::string building;  // required buildings: "type;level|…"
    int para1 = 0, para2 = 0, para3 = 0, para4 = 0, para5 = 0;
    int store = 0;  // resources that were ready for collection at `refreshTime`
    double refreshTime = 0;
    std::string nextLevelParas;
    std::map<int, std::string> paras;
    std::vector<std::string> pic_order;
    std::string open_arms;
    bool boughtInstantly = false;
    double effectTime = 0;      // when the output boost ends
    std::vector<int> bookings;  // `Booking::number` of each job that the server may still refuse, oldest first
};

}

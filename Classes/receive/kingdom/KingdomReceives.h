#pragma once

class DseRegionLst;

namespace game {

/// All kingdoms, for the map of kingdoms.
class RegionLstReceive {
public:
    static void handleResponse(const DseRegionLst& reply);
};

}

#pragma once

class DseRegionLst;

namespace game {

/// Handles the list of all kingdoms for the map of kingdoms.
class RegionLstReceive {
public:
    static void handleResponse(const DseRegionLst& reply);
};

}

#pragma once

class DseRegionLst;

namespace game {

/// Handles the list of all kingdoms.
class RegionLstReceive {
public:
    static void handleResponse(const DseRegionLst& reply);
};

}

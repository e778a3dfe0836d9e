#pragma once

class DseRegionLst;
class DseSynUserData;

namespace game {

/// All kingdoms, for the map of kingdoms.
class RegionLstReceive {
public:
    static void handleResponse(const DseRegionLst& reply);
};

/// The player's soldiers, traps and resources as the server counts them, asked for or not.
class SysUserDataReceive {
public:
    static void handleResponse(const DseSynUserData& news, int index);
};

}

#pragma once

#include <cstddef>
#include <cstdint>

namespace game {

/// Memory regions that contain the process's code. Reading them allocates no memory, so that a crash handler can look up addresses.
class CCRegionMap {
public:
    struct Region {
        std::uintptr_t start, end;
        char path[196];
    };
    static CCRegionMap* sharedRegionMap();
    /// Replaces the list by the process's current regions.
    void refresh();
    /// Returns the region that contains the address; null if there is none. The end address of a region counts as inside.
    const Region* getRegionInfoByAddr(std::uintptr_t address) const;
    /// Returns the offset from the start of the region. An address outside all regions is returned unchanged.
    std::uintptr_t getOffsetInRegionMappingByAddr(std::uintptr_t address) const;
    struct Text {
        char text[24];
    };
    /// Returns the result of `getOffsetInRegionMappingByAddr` as hexadecimal text.
    Text getAddressDesc(std::uintptr_t address) const;

private:
    void addLine(const char* line);
    static constexpr std::size_t mostRegions = 1024;
    std::size_t m_count = 0;
    Region m_regions[mostRegions] = {};
};

}

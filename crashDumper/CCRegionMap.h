#pragma once

#include <cstddef>
#include <cstdint>

namespace game {

/// Where the process's code lies, as the system tells it. Reads without asking for memory, so that a crash can be looked up.
class CCRegionMap {
public:
    struct Region {
        std::uintptr_t start, end;
        char path[196];
    };
    static CCRegionMap* sharedRegionMap();
    /// Reads the mappings of code anew.
    void refresh();
    /// The region that holds the address, its end included; null for none.
    const Region* getRegionInfoByAddr(std::uintptr_t address) const;
    /// From the region's start; outside all regions the address itself.
    std::uintptr_t getOffsetInRegionMappingByAddr(std::uintptr_t address) const;
    struct Text {
        char text[24];
    };
    /// That offset as text.
    Text getAddressDesc(std::uintptr_t address) const;

private:
    void addLine(const char* line);
    static constexpr std::size_t mostRegions = 1024;
    std::size_t m_count = 0;
    Region m_regions[mostRegions] = {};
};

}

/*
 * Reads the process's memory map into a fixed table and looks addresses up in it. `refresh` cuts
 * the file into lines and `addLine` keeps the executable regions. The lookups see only what the
 * last `refresh` stored, so it has to run before them.
 */
#include "crashDumper/CCRegionMap.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace game {

CCRegionMap* CCRegionMap::sharedRegionMap() {
    static CCRegionMap instance;
    return &instance;
}

void CCRegionMap::refresh() {
    m_count = 0;
    int file = open("/proc/self/maps", O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    char line[1024];
    std::size_t length = 0;
    char block[512];
    for (ssize_t count; (count = read(file, block, sizeof block)) > 0;) {
        for (ssize_t i = 0; i < count; ++i) {
            if (block[i] != '\n') {
                // An overlong line loses its tail. `length` carries over between blocks, because a
                // line may be split across two reads.
                if (length < sizeof line - 1) line[length++] = block[i];
                continue;
            }
            line[length] = '\0';
            addLine(line);
            length = 0;
        }
    }
    close(file);
}

/// Adds the code region that a line of /proc/self/maps describes. The line has the form "start-end rwxp offset device inode path".
void CCRegionMap::addLine(const char* line) {
    char* next = nullptr;
    std::uintptr_t start = std::strtoul(line, &next, 16);
    if (*next != '-' || m_count == mostRegions) return;
    std::uintptr_t end = std::strtoul(next + 1, &next, 16);
    // `next` points at text such as " r-xp", so index 3 is the execute flag.
    if (std::strlen(next) < 5 || next[3] != 'x') return;
    // Skips permissions, offset, device and inode. An unnamed region ends up with an empty path.
    for (int field = 0; field < 4; ++field) {
        next += std::strspn(next, " ");
        next += std::strcspn(next, " ");
    }
    next += std::strspn(next, " ");
    Region& region = m_regions[m_count++];
    region.start = start;
    region.end = end;
    // The last byte is never written and stays 0 from the table's initialisation, so a cut path is
    // still terminated.
    std::strncpy(region.path, next, sizeof region.path - 1);
}

const CCRegionMap::Region* CCRegionMap::getRegionInfoByAddr(std::uintptr_t address) const {
    for (std::size_t i = 0; i < m_count; ++i)
        if (m_regions[i].start <= address && address <= m_regions[i].end) return &m_regions[i];
    return nullptr;
}

std::uintptr_t CCRegionMap::getOffsetInRegionMappingByAddr(std::uintptr_t address) const {
    const Region* region = getRegionInfoByAddr(address);
    return region ? address - region->start : address;
}

CCRegionMap::Text CCRegionMap::getAddressDesc(std::uintptr_t address) const {
    Text description;
    // In a region that starts at 0x7000, address 0x7123 gives "0x00000123".
    std::snprintf(description.text, sizeof description.text, "0x%08lX",
                  static_cast<unsigned long>(getOffsetInRegionMappingByAddr(address)));
    return description;
}

}

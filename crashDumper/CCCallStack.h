#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace game {

/// Return addresses of the current thread, innermost first. Allocates memory, so it must not be used in a signal handler. Unused in the
/// game.
class CCCallStack {
public:
    explicit CCCallStack(std::size_t depth);
    const std::vector<std::uintptr_t>& getAddresses() const { return m_addresses; }

private:
    std::vector<std::uintptr_t> m_addresses;
    const std::size_t m_depth;
};

}

#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace game {

/// The return addresses of the running thread, innermost first. It allocates, so it is not for signal handlers.
class CCCallStack {
public:
    explicit CCCallStack(std::size_t depth);
    const std::vector<std::uintptr_t>& getAddresses() const { return m_addresses; }

private:
    std::vector<std::uintptr_t> m_addresses;
    const std::size_t m_depth;
};

}

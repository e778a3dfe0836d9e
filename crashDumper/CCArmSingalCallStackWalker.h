#pragma once

#include <cstdint>

namespace game {

/// The registers at the moment of a fault, by the names of the phone's processor. Elsewhere the nearest ones stand in.
class CCArmSingalCallStackWalker {
public:
    /// Takes the context that the signal handler was given.
    explicit CCArmSingalCallStackWalker(const void* context);
    std::uintptr_t getPC() const { return m_pc; }
    /// Where the faulting function would have returned to.
    std::uintptr_t getLR() const { return m_lr; }
    /// Adds the registers to the report.
    void dump() const;

private:
    std::uintptr_t m_r[11], m_fp, m_ip, m_sp, m_lr, m_pc;
};

}

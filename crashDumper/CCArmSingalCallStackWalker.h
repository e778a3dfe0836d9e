#pragma once

#include <cstdint>

namespace game {

/// Processor registers at the moment of a crash, under their ARM names. On other processors, each contains the nearest equivalent.
class CCArmSingalCallStackWalker {
public:
    /// Reads the registers from `context`, the third argument of the signal handler.
    explicit CCArmSingalCallStackWalker(const void* context);
    std::uintptr_t getPC() const { return m_pc; }
    /// Returns the link register, which may contain the address to which the faulting function would have returned.
    std::uintptr_t getLR() const { return m_lr; }
    /// Adds the registers to the crash report.
    void dump() const;

private:
    std::uintptr_t m_r[11], m_fp, m_ip, m_sp, m_lr, m_pc;
};

}

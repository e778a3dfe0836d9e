/*
 * Collects return addresses by letting the unwinder call a lambda for each frame, until it meets a
 * zero address or has stored `depth` addresses.
 */
#include "crashDumper/CCCallStack.h"

#include <unwind.h>

namespace game {

CCCallStack::CCCallStack(std::size_t depth) : m_depth(depth) {
    const auto takeFrame = [](_Unwind_Context* frame, void* self) {
        auto& stack = *static_cast<CCCallStack*>(self);
        const std::uintptr_t address = _Unwind_GetIP(frame);
        if (!address || stack.m_addresses.size() == stack.m_depth) return _URC_END_OF_STACK;
        stack.m_addresses.push_back(address);
        return _URC_NO_REASON;
    };
    _Unwind_Backtrace(takeFrame, this);
}

}

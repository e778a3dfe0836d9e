#pragma once

#include <functional>
#include <string>

namespace game {

/// Something that an entry of the view table needs before it can be opened, such as a request that the server must have granted.
struct ViewPrecondition {
    /// `reach` starts what the entry needs and returns whether it is there; called each frame until then.
    ViewPrecondition(const char* entryName, std::function<bool()> reach);
    /// Calls the entry's `reach`; true at once for an entry without a precondition. Call it each frame until it returns true.
    static bool reach(const std::string& entryName);
};

}

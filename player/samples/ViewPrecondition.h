#pragma once

#include <functional>
#include <string>

namespace game {

/// What the server must have granted, or an update brought, before an entry of the view table has something to show.
struct ViewPrecondition {
    /// `reach` starts the way there, and tells whether it has been gone.
    ViewPrecondition(const char* entryName, std::function<bool()> reach);
    /// To be asked each frame until it gives true, as it does at once for an entry that needs nothing.
    static bool reach(const std::string& entryName);
};

}

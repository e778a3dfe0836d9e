#pragma once

namespace game {

/// Help desk of the Android shell. The present shell has none.
class HelpshiftLumo {
public:
    static constexpr bool hasPages() { return false; }
    /// Does nothing, because the shell has no help desk.
    static void showConversation() {}
};

}

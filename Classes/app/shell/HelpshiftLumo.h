#pragma once

namespace game {

/// Help desk of the Android shell. The present shell has none.
class HelpshiftLumo {
public:
    /// Returns whether the shell has help pages. It has none, so the game shows no button for them.
    static constexpr bool hasPages() { return false; }
    /// Does nothing, because the shell has no help desk.
    static void showConversation() {}
};

}

#pragma once

namespace game {

/// The way to the shell's help desk.
class HelpshiftLumo {
public:
    /// The shell has none to show, so no button leads there.
    static constexpr bool hasPages() { return false; }
    /// The shell takes no conversations, so nothing is handed to it.
    static void showConversation() {}
};

}

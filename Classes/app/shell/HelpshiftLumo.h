#pragma once

namespace game {

/// Access to the shell's help desk.
class HelpshiftLumo {
public:
    /// Returns false: this shell has no help pages, so no button leads there.
    static constexpr bool hasPages() { return false; }
    /// Does nothing, because this shell accepts no conversations.
    static void showConversation() {}
};

}

#pragma once

namespace game {

/// Access to the shell's help desk.
class HelpshiftLumo {
public:
    /// False, because this shell has no help pages: no button leads there.
    static constexpr bool hasPages() { return false; }
    /// Does nothing, because this shell accepts no conversations.
    static void showConversation() {}
};

}

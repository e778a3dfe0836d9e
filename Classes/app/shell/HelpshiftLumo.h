#pragma once

namespace game {

/// The way to the shell's help desk.
class HelpshiftLumo {
public:
    /// The shell takes no conversations, so nothing is handed to it.
    static void showConversation() {}
};

}

#pragma once

#include <deque>
#include <string>

#include "Classes/engine.h"

namespace game {

/// What comes to the game as scripts, and the notices that slide over the screen, one after another.
class LuaController : public Object {
public:
    static LuaController* getInstance();
    static void purgeData();

    /// Shows the notice, or keeps it until those before it are gone. The countdown to a stop of the server has a place of its
    /// own and stays until then. `kind` is a FlyHintType, the end world time in seconds.
    void addSystemUpdate(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon);

private:
    struct Notice {
        std::string text;
        int kind;
        std::string icon;
    };
    static Node* getChatNoticeContainer();
    void changeChatNotice();
    std::deque<Notice> m_waiting;
};

}

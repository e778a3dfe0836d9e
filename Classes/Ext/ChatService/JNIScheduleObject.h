#pragma once

#include <array>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Keeps what the player asked for on the shell's chat screen, and does it once the game is in front again.
class JNIScheduleObject : public Object {
public:
    struct Action {
        std::string name;
        std::array<std::string, 3> arguments;
        bool returnToChat = false;
    };

    static JNIScheduleObject* getInstance();

    /// The chat screen hands the game back, from this channel.
    void resume(int channel);
    void scheduleOnce(void (JNIScheduleObject::*entry)(float), float delay);
    void stopReturnToChat();
    bool isWatchingPopups() const { return m_watchingPopups; }

    void handleResume(float);
    void showLatestMessage(float);
    void updateMailCell(float);
    void refreshMailWriteName(float);

    Action action;

private:
    /// False for a name that the game does not know.
    bool runAction();
    void popupCloseEvent(Object*);

    bool m_watchingPopups = false;
};

}

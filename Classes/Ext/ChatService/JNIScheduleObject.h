#pragma once

#include <array>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Stores an action that the player chose on the shell's chat screen, and runs it when the game is in front again.
class JNIScheduleObject : public Object {
public:
    struct Action {
        std::string name;
        std::array<std::string, 3> arguments;
        bool returnToChat = false;
    };

    static JNIScheduleObject* getInstance();

    /// Called when the player returns from the chat screen to the game. `channel` was the open channel.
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
    /// Runs the stored action. False if its name is unknown.
    bool runAction();
    void popupCloseEvent(Object*);

    bool m_watchingPopups = false;
};

}

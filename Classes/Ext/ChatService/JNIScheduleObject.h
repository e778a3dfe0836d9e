#pragma once

#include <array>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Runs the actions that the player chooses on the chat screen of the Android shell, for example to view a report. An action is stored
/// until the player has returned to the game.
class JNIScheduleObject : public Object {
public:
    struct Action {
        std::string name;
        std::array<std::string, 3> arguments;
        bool returnToChat = false;
    };

    static JNIScheduleObject* getInstance();

    /// Called when the player returns from the chat screen to the game. `channel` is the channel that was open there.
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
    /// Runs the stored action. Returns false if there is no action with its name.
    bool runAction();
    void popupCloseEvent(Object*);

    bool m_watchingPopups = false;
};

}

#pragma once

#include <string>

namespace engine {
class Callback;
}

namespace game {

/// The dialogs about the connection. Tests can replace them by an object that records the calls.
class ConnectionDialogs {
public:
    virtual ~ConnectionDialogs() = default;
    static ConnectionDialogs* shared();
    /// Null restores the real dialogs.
    static void use(ConnectionDialogs* other);

    /// Shows the text "E100005" with the button "E100015", which runs the callback. Closing the dialog has no effect.
    virtual void offerReconnect(engine::Callback* reconnect);
    /// Shows a text with the button "E100015". Both the button and closing the dialog quit the game.
    virtual void endGame(const std::string& textId);
    /// Whether a dialog on top asks the player a question, even if it was opened in this frame. Meanwhile, no reconnect dialog opens.
    virtual bool isQuestionOpen() const;
    /// Shows a short text without buttons.
    virtual void tell(const std::string& text);
    /// Shows the notice "105324": the server stops at `time`, in `minutes` minutes.
    virtual void announceStop(double time, int minutes);
};

}

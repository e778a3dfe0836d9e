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

    /// Reports that the connection is lost (text "E100005"). The button "OK" runs the callback, closing the dialog has no effect.
    virtual void offerReconnect(engine::Callback* reconnect);
    /// Shows a text with the button "OK". Both the button and closing the dialog quit the game.
    virtual void endGame(const std::string& textId);
    /// Whether a dialog on top asks the player a question, even if it was opened in this frame. Meanwhile, no reconnect dialog opens.
    virtual bool isQuestionOpen() const;
    /// Shows the text in a dialog with one button, except during the tutorial.
    virtual void tell(const std::string& text);
    /// Shows the notice "105324": the server stops at `time`, in `minutes` minutes.
    virtual void announceStop(double time, int minutes);
};

}

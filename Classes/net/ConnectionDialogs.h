#pragma once

#include <string>

namespace engine {
class Callback;
}

namespace game {

/// Shows the dialogs about the connection to the server. Tests can replace this object by one that only records the calls.
class ConnectionDialogs {
public:
    virtual ~ConnectionDialogs() = default;
    static ConnectionDialogs* shared();
    /// Sets the object that shows the dialogs from now on. Null restores the normal one.
    static void use(ConnectionDialogs* other);

    /// Tells the player that the connection is lost. The button "OK" runs the callback, which reconnects.
    virtual void offerReconnect(engine::Callback* reconnect);
    /// Shows a text with the button "OK". The game quits when the player taps the button or closes the dialog.
    virtual void endGame(const std::string& textId);
    /// Returns true if a `YesNoDialog` is on top. While this is so, the game does not offer to reconnect.
    virtual bool isQuestionOpen() const;
    /// Shows the text in a dialog with one button. Does nothing during the tutorial.
    virtual void tell(const std::string& text);
    /// Starts the countdown to a stop of the server at `time`, which is in `minutes` minutes.
    virtual void announceStop(double time, int minutes);
};

}

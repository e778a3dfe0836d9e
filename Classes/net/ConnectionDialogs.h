#pragma once

#include <string>

namespace engine {
class Callback;
}

namespace game {

/// How the link speaks to the player. The product shows dialogs; a test may put a recording one in their place.
class ConnectionDialogs {
public:
    virtual ~ConnectionDialogs() = default;
    static ConnectionDialogs* shared();
    /// Null goes back to the product's.
    static void use(ConnectionDialogs* other);

    /// "E100005" with the button "E100015", which runs the callback; closing changes nothing.
    virtual void offerReconnect(engine::Callback* reconnect);
    /// A text with the button "E100015"; that and closing both quit the game.
    virtual void endGame(const std::string& textId);
    /// Whether any question to the player is on top, at once after it was asked: the link keeps its own back meanwhile.
    virtual bool isQuestionOpen() const;
    /// A text without a choice.
    virtual void tell(const std::string& text);
    /// A notice with the text "105324": the server stops at this time, in so many minutes.
    virtual void announceStop(double time, int minutes);
};

}

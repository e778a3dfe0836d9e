#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// Child node that keeps a page up to date, whichever notification reports a change. Calls the page's function whenever the page enters,
/// and in the frame after any notification.
class ModelWatch : public Node {
public:
    /// `show` sets texts, images and states from the model. It runs often and at any time, so it must not send a request each time, or
    /// change what the player has chosen or typed. It must not keep `page` alive, because the page owns the node.
    static void addTo(Node* page, std::function<void()> show);
    void onEnter() override;
    void update(float seconds) override;

private:
    void showPresent();

    std::function<void()> m_show;
    unsigned m_seen = 0;
};

}

#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A reward's picture that pops up and flies to the store in the main HUD, over a dimmed window.
class FlyRewardPic : public Node {
public:
    /// From a point of the window, after so many seconds. The kind of reward only names it.
    static void addFlyRewardAnim(const std::string& kind, Point start, const std::string& picture, float delay);

private:
    void playFlyAnim();
    void onFlyRewardDelete();
    Sprite* m_picture = nullptr;
    float m_delay = 0;
};

}

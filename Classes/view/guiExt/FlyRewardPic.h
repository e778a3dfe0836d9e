#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Image of a reward that appears over the dimmed window and flies to the store button of the main HUD.
class FlyRewardPic : public Node {
public:
    /// Shows the image at `start`, in window coordinates. At least `delay` seconds later, it flies to the store. `kind` has no effect.
    static void addFlyRewardAnim(const std::string& kind, Point start, const std::string& picture, float delay);

private:
    void playFlyAnim();
    void onFlyRewardDelete();
    Sprite* m_picture = nullptr;
    float m_delay = 0;
};

}

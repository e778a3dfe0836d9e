#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

class PopupBaseView;

/// Lets a screen follow the player's rank in his alliance, whichever answer or push has changed it. A screen that is
/// covered hears of it once it is on top again.
class RankWatch : public Node {
public:
    /// Lives as a child of the view, so the action must not keep that view alive.
    static void addTo(PopupBaseView* view, std::function<void()> follow);
    /// The page goes back when the player falls below this rank.
    static void closeBelow(PopupBaseView* page, int rank);

private:
    void look(float);

    std::function<void()> m_follow;
    int m_rank = 0;
};

}

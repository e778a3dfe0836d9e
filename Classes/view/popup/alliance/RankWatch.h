#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

class PopupBaseView;

/// Child node that calls a function when the player's rank within the alliance has changed. If the view is covered, the call waits.
class RankWatch : public Node {
public:
    /// `follow` must not keep the view alive, because the view owns the node.
    static void addTo(PopupBaseView* view, std::function<void()> follow);
    /// Closes the page when the player's rank falls below `rank`.
    static void closeBelow(PopupBaseView* page, int rank);

private:
    void look(float);

    std::function<void()> m_follow;
    int m_rank = 0;
};

}

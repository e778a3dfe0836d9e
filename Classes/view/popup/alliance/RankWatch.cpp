/*
 * Looks at the player's rank ten times a second from a child node of a view, and calls a function
 * when the rank differs from the last one handled.
 */
#include "Classes/view/popup/alliance/RankWatch.h"

#include "Classes/controller/PopupViewController.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

void RankWatch::addTo(PopupBaseView* view, std::function<void()> follow) {
    constexpr float secondsBetweenLooks = 0.1f;
    auto* watch = new RankWatch;
    watch->autorelease();
    watch->m_follow = std::move(follow);
    watch->m_rank = ownAlliance().rank;
    view->addChild(watch);
    watch->schedule(&RankWatch::look, secondsBetweenLooks);
}

void RankWatch::closeBelow(PopupBaseView* page, int rank) {
    addTo(page, [rank] {
        // With `rank` 4, a drop from 4 to 3 closes the page, but a drop from 5 to 4 does not. The
        // page to close is the current one, because `look` calls this only then.
        if (ownAlliance().rank < rank) popups()->goBackPopupView();
    });
}

void RankWatch::look(float) {
    // Ignore rank 0: the player has left the alliance, and all of the alliance's screens close anyway.
    const int rank = ownAlliance().rank;
    // `m_rank` keeps its old value while the view is covered or sliding, so a later look still
    // finds the difference. A rank that has changed back by then causes no call.
    if (!rank || rank == m_rank || popups()->isSliding() || popups()->getCurrentPopupView() != getParent()) return;
    // The function may close the view, which owns this node. This reference keeps both alive until
    // the call has returned.
    const Ref<Node> held = getParent();
    m_rank = rank;
    m_follow();
}

}

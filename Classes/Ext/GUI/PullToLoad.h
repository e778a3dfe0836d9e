#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Loads the next page of a vertical list when the player pulls the list past its end and lets go.
class PullToLoad : public Node, public TouchDelegate {
public:
    /// Creates the node, which the caller must add to its view, not to the list. `load` runs in the frame after the touch has ended, so it
    /// may reload the list.
    static PullToLoad* create(ScrollView* list, std::function<void()> load);
    void onEnter() override;
    void onExit() override;

    /// Set this to false once the list is complete.
    void setHasMore(bool hasMore) { m_hasMore = hasMore; }
    /// If true, the next page is loaded by pulling the list past its top, for lists that continue above their first row.
    void setAtTop(bool atTop) { m_isAtTop = atTop; }
    /// If true, a list that is pulled past its end follows the touch by only a fifth of the distance.
    void setHeavy(bool isHeavy) { m_isHeavy = isHeavy; }
    /// Called during a pull, for the text of the last row. `farEnough` is true if letting go now would load the next page.
    std::function<void(bool farEnough)> onPull;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    bool isFarEnough() const;
    void load(float);

    CCSafeObject<ScrollView> m_list;
    std::function<void()> m_load;
    bool m_hasMore = true, m_isAtTop = false, m_isHeavy = false;
};

}

#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Lets the player load more rows of a list. The player pulls the list past its end and lets go.
class PullToLoad : public Node, public TouchDelegate {
public:
    /// Creates the node for this list. Add the node to the view, not to the list. `load` runs in the frame after the touch has ended, so it
    /// may reload the list.
    static PullToLoad* create(ScrollView* list, std::function<void()> load);
    void onEnter() override;
    void onExit() override;

    /// Sets whether the list has further pages. With false, pulling loads nothing.
    void setHasMore(bool hasMore) { m_hasMore = hasMore; }
    /// Sets where the player pulls to load a page: past the top of the list if true, past its end if false.
    void setAtTop(bool atTop) { m_isAtTop = atTop; }
    /// Sets how far a list that is pulled past its end follows the touch: a fifth of the distance if true, the whole distance if false.
    void setSlowPull(bool isSlow) { m_isSlow = isSlow; }
    /// Called while the player drags the list, so that the view can show a hint. `farEnough` is true if letting go now would load the next
    /// page.
    std::function<void(bool farEnough)> onPull;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    bool isFarEnough() const;
    void load(float);

    CCSafeObject<ScrollView> m_list;
    std::function<void()> m_load;
    bool m_hasMore = true, m_isAtTop = false, m_isSlow = false;
};

}

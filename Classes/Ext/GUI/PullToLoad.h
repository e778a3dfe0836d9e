#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Watches a vertical list and asks for the next page when a finger pulls it past its end and lets go.
class PullToLoad : public Node, public TouchDelegate {
public:
    /// The owner adds it to its view, not to the list. `load` runs in the frame after the release, so it may reload the list.
    static PullToLoad* create(ScrollView* list, std::function<void()> load);
    void onEnter() override;
    void onExit() override;

    /// Off for a list that is complete.
    void setHasMore(bool hasMore) { m_hasMore = hasMore; }
    /// For a list that goes on above its first row.
    void setAtTop(bool atTop) { m_isAtTop = atTop; }
    /// For a list that follows a pull past its end at a fifth of the finger's way.
    void setHeavy(bool isHeavy) { m_isHeavy = isHeavy; }
    /// Hears during a pull whether letting go would load, for the text of the last row.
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

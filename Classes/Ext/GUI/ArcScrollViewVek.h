#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// What an entry of the arc shows.
struct ArcInfoVek {
    std::string name, picture;
    bool isLocked = false;
};

/// An entry: smaller, darker and lower the farther it is from the middle.
class ArcScrollCellVek : public Node, public LayoutOwner {
public:
    static ArcScrollCellVek* create(const ArcInfoVek& info);
    bool init(const ArcInfoVek& info);
    /// Takes its look for so many points from the middle.
    void follow(float distance);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<Node> m_buttonNode;
    CCSafeObject<CCLabelZD> m_buttonTxt;
    CCSafeObject<Sprite> m_icon;
};

/// Entries side by side on an arc, of which the one in the middle is chosen. A swipe moves on by one, a tap chooses the
/// entry it hits. Stands on the middle of its lower edge.
class ArcScrollViewVek : public Node, public TouchDelegate {
public:
    static ArcScrollViewVek* create(const std::vector<ArcInfoVek>& entries, int chosen, Size size);
    bool init(const std::vector<ArcInfoVek>& entries, int chosen, Size size);
    void onEnter() override;
    void onExit() override;

    /// Runs when another entry is chosen, by hand or by `choose`.
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }
    int getCurrent() const { return m_current; }
    /// Glides there; the nearest entry for a number that there is not.
    void choose(int index);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void visit(Renderer& renderer) override;

private:
    using Node::init;
    /// The strip's place when this entry is in the middle.
    static float placeFor(int index);
    int within(int index) const;

    CCSafeObject<Node> m_strip;
    std::vector<CCSafeObject<ArcScrollCellVek>> m_cells;
    std::function<void()> m_callback;
    int m_current = 0;
    float m_grip = 0;  // the strip's place when the finger came
};

}

#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// The side of the indicated point on which the bubble appears.
enum AllianceIntroTip_Direction { TIP_ABOVE = 0, TIP_BELOW = 1, TIP_LEFT = 2, TIP_RIGHT = 3 };

/// Speech bubble with an arrow. The bubble can blink.
class AllianceIntroTip : public Node, public LayoutOwner {
public:
    /// Creates a bubble that is `width` wide, or fits the text on one line if `width` is 0. `arrowOffset` moves the arrow along its side.
    static AllianceIntroTip* createAutoAdjust(AllianceIntroTip_Direction direction, const std::string& text, int width, int arrowOffset);
    /// Creates a bubble of fixed size with an arrow at `arrowPosition`. The arrow points to the left if `pointsLeft`, otherwise to the
    /// right. Unused in the game.
    static AllianceIntroTip* create(bool pointsLeft, Point arrowPosition, const std::string& text);
    bool init(AllianceIntroTip_Direction direction, const std::string& text, int width, int arrowOffset);
    bool init(bool pointsLeft, Point arrowPosition, const std::string& text);
    void onExit() override;

    void setText(const std::string& text);
    /// Returns the bubble without its arrow.
    const Node* getBubble() const { return m_bg; }
    void setAnimationAndPlay(int hiddenSeconds, int shownSeconds);
    /// Makes the bubble blink. Each time the bubble reappears, it shows a random one of these texts. Unused in the game.
    void setAutoChangeText(const std::vector<std::string>& textIds, int hiddenSeconds, int shownSeconds);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    std::vector<Node*> parts() const;
    Size textSize() const;
    void arrange(Size bubble);
    void changeText();

    AllianceIntroTip_Direction m_direction = TIP_ABOVE;
    bool m_fitsText = false;
    std::vector<std::string> m_textIds;

    // Nodes from the layout
    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<Sprite> m_arrow;
    CCSafeObject<CCLabelZD> m_tip;
};

}

#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// The side of its origin on which a bubble stands.
enum AllianceIntroTip_Direction { TIP_ABOVE = 0, TIP_BELOW = 1, TIP_LEFT = 2, TIP_RIGHT = 3 };

/// A speech bubble that points at its origin, fits itself to its text, and can blink.
class AllianceIntroTip : public Node, public LayoutOwner {
public:
    /// A width of 0 leaves the text in one line. The arrow is moved along its side by the offset.
    static AllianceIntroTip* createAutoAdjust(AllianceIntroTip_Direction direction, const std::string& text, int width, int arrowOffset);
    /// Of a fixed size, with the arrow to the left or else to the right.
    static AllianceIntroTip* create(bool pointsLeft, Point arrowPosition, const std::string& text);
    bool init(AllianceIntroTip_Direction direction, const std::string& text, int width, int arrowOffset);
    bool init(bool pointsLeft, Point arrowPosition, const std::string& text);
    void onExit() override;

    void setText(const std::string& text);
    /// What a finger can hit of it.
    const Node* getBubble() const { return m_bg; }
    void setAnimationAndPlay(int hiddenSeconds, int shownSeconds);
    /// Blinks, and comes back each time with one of these texts.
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

    // From the layout
    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<Sprite> m_arrow;
    CCSafeObject<CCLabelZD> m_tip;
};

}

#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class ThreeDaysInfo;

/// Popup with hints on how to reach a goal of the first days. Any tap closes the popup.
class ActivityLastWishTips : public PopupBaseView, public LayoutOwner {
public:
    static ActivityLastWishTips* create(const ThreeDaysInfo* goal);
    bool init(const ThreeDaysInfo* goal);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Adds a hint `depth` below the upper edge, and returns the hint's height.
    float addHint(const std::string& text, float depth);

    CCSafeObject<NineSlice> m_bg9Spr;
    CCSafeObject<Node> m_topNode;
    CCSafeObject<CCLabelZD> m_titleLabel;
};

}

#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class GoldExchangeItem;

/// Icon on the main HUD for the advertised offer, positioned by its centre. The countdown hides the parent node when the offer has ended.
class ActivityBox : public Node, public LayoutOwner {
public:
    /// Creates the icon; returns null if no offer is advertised.
    static ActivityBox* create(bool = false);
    bool init() override { return Node::init() && initActivityBox(); }

private:
    bool initActivityBox();
    void setData();
    void initMonthInfo();
    void onEnterFrame(float);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<GoldExchangeItem> m_offer;
    CCSafeObject<CCLabelZD> m_timeLabel;
    CCSafeObject<Node> m_contentNode, m_picNode;
};

}

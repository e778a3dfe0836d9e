#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// HUD icon of the repay event, centred on its position: shows the remaining time, and sparkles when the player has
/// reached a new tier.
class RepayIcon : public Node, public LayoutOwner {
public:
    static RepayIcon* create();
    bool init() override;
    void showPartical(bool show);

private:
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_lblTime, m_aniNode); }
    void tick(float);
    CCSafeObject<CCLabelZD> m_lblTime;
    CCSafeObject<Node> m_aniNode;
};

}

#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Animated coin beside the HUD's current quest, shown when the quest pays gold.
class AllianceAni : public CCAniNode, public LayoutOwner {
public:
    static AllianceAni* create();
    bool init() override;

    CCSafeObject<Sprite> m_alliance;

private:
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_alliance); }
};

}

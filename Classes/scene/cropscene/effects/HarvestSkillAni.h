#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The burst over a resource building when the harvest skill pays out; removes itself.
class HarvestSkillAni : public CCAniNode, public LayoutOwner {
public:
    /// Null for other things than wood, food, iron and stone.
    static HarvestSkillAni* create(int resourceType);
    bool init(int resourceType);

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder&) override {}
    void play(float seconds);
    void playSound(float seconds);
    void end();
    int m_type = 0;
};

}

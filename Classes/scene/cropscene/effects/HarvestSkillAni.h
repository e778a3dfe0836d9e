#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Effect above a resource building when the harvest skill is used. Removes itself at its end.
class HarvestSkillAni : public CCAniNode, public LayoutOwner {
public:
    /// Returns null if the resource is not wood, food, iron or stone.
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

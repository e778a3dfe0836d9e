#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The scaffold with its workers, on a building that is being built or upgraded.
class BuildCCB : public CCAniNode, public LayoutOwner {
public:
    static BuildCCB* create(bool large);
    bool init(bool large);
    /// Dust where the workers hew and saw.
    void onShowParticle();
    void onHideParticle();

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    std::vector<CCSafeObject<Node>> m_lumberNodes, m_miningNodes;
};

}

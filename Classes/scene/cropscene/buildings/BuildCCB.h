#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Scaffold with workers on a building that is being built, upgraded or demolished.
class BuildCCB : public CCAniNode, public LayoutOwner {
public:
    static BuildCCB* create(bool large);
    bool init(bool large);
    /// Shows dust at the workers' tools.
    void onShowParticle();
    void onHideParticle();

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    std::vector<CCSafeObject<Node>> m_lumberNodes, m_miningNodes;
};

}

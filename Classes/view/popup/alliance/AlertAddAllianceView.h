#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that reminds the player to join an alliance. The game opens `Joinalliance` instead.
class AlertAddAllianceView : public LayoutPopup {
public:
    static AlertAddAllianceView* create();
    bool init() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onJoinClick(Object* sender, ControlEvent event);

    // Nodes from the layout
    CCSafeObject<Node> m_clickNode;
    CCSafeObject<Button> m_btnJoin;
    CCSafeObject<CCLabelZD> m_txt1, m_txt2, m_txt3;
};

}

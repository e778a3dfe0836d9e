#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that explains the advantages of an alliance to a player without one.
class Joinalliance : public LayoutPopup {
public:
    static Joinalliance* create();
    bool init() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onJoinClick(Object* sender, ControlEvent event);

    // Nodes from the layout
    CCSafeObject<Node> m_mainnode;
    CCSafeObject<CCLabelZD> m_firstjoin, m_helplabel, m_describe1, m_describe2, m_describe3, m_miaoshuTxt;
};

}

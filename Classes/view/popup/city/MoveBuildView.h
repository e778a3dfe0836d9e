#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that asks whether to move a building to the chosen plot. The price is a move item or, if the player has none, gold.
class MoveBuildView : public LayoutPopup {
public:
    static MoveBuildView* create();
    bool init() override;
    /// If the player has declined, lets the player choose another plot.
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onOKClick(Object* sender, ControlEvent event);
    void keyPressedBtnCancel(Object* sender, ControlEvent event);

    bool m_isAgreed = false;
    int m_gold = 0;  // price of the move; 0 if the player has a move item
    CCSafeObject<CCLabelZD> m_infoLabel, m_btnMsgLabel, m_inBtnGoldNum, m_toolMsgLabel, m_toolCntLabel;
    CCSafeObject<Node> m_touchNode, m_goldNode, m_toolNode, m_iconNode;
};

}

#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Asks whether a building shall move to the chosen plot. It takes a move item or, without one, gold.
class MoveBuildView : public PopupBaseView, public LayoutOwner {
public:
    static MoveBuildView* create();
    bool init() override;
    /// However the question is left unanswered, another plot can be chosen.
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onOKClick(Object* sender, ControlEvent event);
    void keyPressedBtnCancel(Object* sender, ControlEvent event);

    bool m_isAgreed = false;
    int m_gold = 0;  // 0 when the player has the item
    CCSafeObject<CCLabelZD> m_infoLabel, m_btnMsgLabel, m_inBtnGoldNum, m_toolMsgLabel, m_toolCntLabel;
    CCSafeObject<Node> m_touchNode, m_goldNode, m_toolNode, m_iconNode;
};

}

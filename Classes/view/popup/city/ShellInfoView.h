#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog about the turret's shells, with a button to buy more.
class ShellInfoView : public LayoutPopup {
public:
    static ShellInfoView* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onBuyClick(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_touchNode, m_picNode;
    CCSafeObject<CCLabelZD> m_titleTTF, m_numInfoTTF, m_numTTF, m_infoTTF;
    CCSafeObject<Button> m_buyBtn;
};

}

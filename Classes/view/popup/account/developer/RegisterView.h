#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Dialog that stores an e-mail address as the device's account. Unused in the game.
class RegisterView : public LayoutPopup {
public:
    static RegisterView* create();
    bool init() override;

private:
    EditBox* addBox(float y);
    void onOk(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Button> m_btnOk;
    CCSafeObject<Node> m_subNode;
    CCSafeObject<EditBox> m_mail, m_password, m_passwordAgain;
};

}

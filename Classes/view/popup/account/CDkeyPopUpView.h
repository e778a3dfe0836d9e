/*
 * Declares a popup that sends a typed code to the server and closes itself after the answer. Its
 * button follows the text and the pending request.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog in which the player types and redeems a gift code.
class CDkeyPopUpView : public LayoutPopup {
public:
    static CDkeyPopUpView* create();
    bool init() override;

private:
    void checkCanUse(float seconds);
    void onBtnOkClick(Object* sender, ControlEvent event);
    void getRewardCallBack(Object* result);
    void bindLayout(LayoutBinder& layout) override;

    // True while a request is under way, so that a second tap does not send the code again.
    bool m_isAsking = false;
    CCSafeObject<Node> m_background;
    CCSafeObject<CCLabelZD> m_titleTxt, m_descTxt;
    CCSafeObject<Button> m_btnOk;
    CCSafeObject<EditBox> m_editBox;
};

}

#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCEditText;
class CCLabelZD;

/// Page for sending a suggestion to the game's developers. The text is kept until the server has accepted it.
class SuggestionView : public LayoutPopup {
public:
    static SuggestionView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void onPostBtnClick(Object* sender, ControlEvent event);

private:
    void bindLayout(LayoutBinder& layout) override;
    void onSent();
    void keepDraft(Object* = nullptr);

    CCSafeObject<CCEditText> m_editText;
    CCSafeObject<Node> m_editNode, m_infoNode, m_BG, m_infoBG;
    CCSafeObject<CCLabelZD> m_tips;
    CCSafeObject<Button> m_sendBtn;
};

}

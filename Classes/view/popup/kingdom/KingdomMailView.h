/*
 * Declares a mail form whose picture and names are passed in as ready values, so the page looks up
 * no player itself.
 */
#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class InputFieldMultiLine;

/// Page on which the king writes a mail to the whole kingdom. Unused in the game.
class KingdomMailView : public LayoutPopup {
public:
    static KingdomMailView* create(const std::string& picture, const std::string& allianceText, const std::string& playerName);
    bool init(const std::string& picture, const std::string& allianceText, const std::string& playerName);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void updateBtnStatus(Object*);
    void onBackClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<Node> m_iconNode, m_contentContainer, m_downNode;
    CCSafeObject<CCLabelZDTTF> m_playerTxt;
    CCSafeObject<CCLabelZD> m_allianceTxt, m_contentText;
    CCSafeObject<Button> m_closeBtn, m_sendBtn;
    CCSafeObject<Sprite> m_sprMailIcon;
    // Created in init rather than bound from the layout. The container that it is added to keeps
    // it alive, and updateBtnStatus must not run before it is set.
    InputFieldMultiLine* m_field = nullptr;
};

}

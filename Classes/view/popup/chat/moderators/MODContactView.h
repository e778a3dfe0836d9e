/*
 * Declares two pages that share the frame of ModeratorPage: one with buttons, a text and a node
 * for a language flag, the other with a single container for its content.
 */
#pragma once

#include "Classes/view/popup/chat/moderators/ModeratorPage.h"

namespace game {

class CCLabelZD;

/// Page for writing to a moderator. Unused in the game.
class MODContactView : public ModeratorPage {
public:
    static MODContactView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    // The default argument allows a direct call as well as one from a message. MODLanguageView.cpp
    // posts a message of the same name once a language has been chosen.
    void changeFlagIcon(Object* = nullptr);
    void onClickSendMail(Object* sender, ControlEvent event);
    void onClickIntro(Object* sender, ControlEvent event);
    void onClickLanBtn(Object* sender, ControlEvent event);
    void onClickMailBtn(Object* sender, ControlEvent event);

    CCSafeObject<Array> m_languages;
    CCSafeObject<Node> m_lanNode;
    CCSafeObject<Button> m_contactBtn, m_howToBtn, m_mailBtn;
    CCSafeObject<CCLabelZD> m_introText;
};

/// Page that explains what moderators do. Unused in the game.
class IntroPopUpView : public ModeratorPage {
public:
    static IntroPopUpView* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_container;
};

}

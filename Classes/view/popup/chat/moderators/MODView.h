/*
 * Declares the salary page, which refreshes its countdown in update and opens the manager's pages
 * from its buttons.
 */
#pragma once

#include "Classes/view/popup/chat/moderators/ModeratorPage.h"

namespace game {

class CCLabelZD;

/// Page for moderators. Unused in the game.
class MODView : public ModeratorPage {
public:
    static MODView* create();
    bool init() override;
    void update(float seconds) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void askSalary();
    void onClickReward(Object* sender, ControlEvent event);
    void onClickMODManager(Object* sender, ControlEvent event);
    void onClickMODList(Object* sender, ControlEvent event);

    // The first turns true with the server's answer about the salary, the second as soon as a
    // claim is sent.
    bool m_knowsSalary = false, m_hasClaimed = false;
    CCSafeObject<Button> m_rewardBtn, m_managerBtn, m_listBtn;
    CCSafeObject<CCLabelZD> m_timeText, m_introText1, m_introText2;
};

}

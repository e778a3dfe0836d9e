#pragma once

#include "Classes/view/popup/lord/profile/ProfilePage.h"

namespace game {

/// The lord's details on three tabs: attributes, bonuses of the army, and bonuses of the city. Opens from "Bonuses" on the player's own
/// page (`GeneralsPopupView`).
class RoleKingdomInfoView : public ProfilePage {
public:
    static RoleKingdomInfoView* create(PlayerInfo* player, int mode = 0);
    bool init(PlayerInfo* shown);

private:
    enum Tab { Figures, Army, City };
    using ProfilePage::init;
    std::vector<Node*> initPlayerStats() override;
    void select(Tab tab);
    void onFightClick(Object*, ControlEvent) { select(Figures); }
    void onResClick(Object*, ControlEvent) { select(Army); }
    void onCityClick(Object*, ControlEvent) { select(City); }
    void bindLayout(LayoutBinder& layout) override;

    Tab m_tab = Figures;
    CCSafeObject<Button> m_FightBtn, m_resourceBtn, m_cityBtn;
    CCSafeObject<CCLabelZD> m_userIdLabel;
};

}

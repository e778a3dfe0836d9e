#pragma once

#include <string>

#include "Classes/view/popup/lord/profile/ProfilePage.h"

namespace game {

/// A player's profile: his figures in groups, and the ways to his alliance and his mailbox.
class RoleInfoView : public ProfilePage {
public:
    /// Keeps the record, and brings it up to date.
    static RoleInfoView* create(PlayerInfo* player, int mode = 0);
    static RoleInfoView* createInfoByUid(const std::string& uid);
    bool init(PlayerInfo* shown);

private:
    using ProfilePage::init;
    void refreshPlayerData() override;
    std::vector<Node*> initPlayerStats() override;
    bool mayInvite() const;
    void onAllianceClick(Object* sender, ControlEvent event);
    void inviteFunc();
    void onMessageClick(Object* sender, ControlEvent event);
    void onCommentsClick(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Button> m_btnAlliance, m_msgBtn, m_comBtn;
};

}

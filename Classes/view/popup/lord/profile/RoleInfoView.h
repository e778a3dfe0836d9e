#pragma once

#include <string>

#include "Classes/view/popup/lord/profile/ProfilePage.h"

namespace game {

/// A player's profile: attributes in groups, and buttons for the player's alliance and for writing a mail.
class RoleInfoView : public ProfilePage {
public:
    /// Keeps another player's record, and updates it with the server's answer.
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

#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AllianceDonateInfo;
class CCLabelZDTTF;

/// Dialog with a column of buttons for actions on another player: write a mail, open the profile, block, expel from the alliance.
class PlayerInfoBtnPopUpView : public LayoutPopup {
public:
    /// Always returns null. The game calls `createBox` instead.
    static PlayerInfoBtnPopUpView* create(const std::string& uid);
    /// Creates the dialog without any buttons.
    static PlayerInfoBtnPopUpView* createBox();
    bool init() override;

    void InitCommonBtns(const std::string& name, const std::string& uid, bool withMail);
    /// Adds the buttons for a member of the player's own alliance.
    void InitBtns(AllianceDonateInfo* member);

private:
    void addButton(const std::string& title, void (PlayerInfoBtnPopUpView::*action)(Object*, ControlEvent));
    void onMailClick(Object* sender, ControlEvent event);
    void onViewClick(Object* sender, ControlEvent event);
    void onBlockClick(Object* sender, ControlEvent event);
    void onYesBlock();
    void onKickClick(Object* sender, ControlEvent event);
    void kickOutFun();
    void bindLayout(LayoutBinder& layout) override;

    std::string m_uid, m_name;
    CCSafeObject<CCLabelZDTTF> m_nameLabel;
    CCSafeObject<Node> m_bg, m_titleBg, m_totalNode;
};

}

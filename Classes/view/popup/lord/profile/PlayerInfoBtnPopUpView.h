#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class AllianceDonateInfo;
class CCLabelZDTTF;

/// What can be done with another player, as a stack of buttons: write to him, look at him, block him, expel him.
class PlayerInfoBtnPopUpView : public PopupBaseView, public LayoutOwner {
public:
    /// Always null: the box is switched off for the lists that ask for it, and they open nothing.
    static PlayerInfoBtnPopUpView* create(const std::string& uid);
    /// The box itself, still without buttons.
    static PlayerInfoBtnPopUpView* createBox();
    bool init() override;

    void InitCommonBtns(const std::string& name, const std::string& uid, bool withMail);
    /// For a member of the player's own alliance.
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

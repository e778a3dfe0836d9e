#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// Tells when the next point of stamina comes.
class ClickTipView : public Node {
public:
    static ClickTipView* create();
    bool init() override;
    void update(float seconds) override;

private:
    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<CCLabelZD> m_label;
};

/// A lord's page: his portrait, name and level. The player's own also shows experience and stamina and leads to his skills;
/// another's leads to his alliance, his figures and a conversation.
class GeneralsPopupView : public PopupBaseView, public LayoutOwner, public TouchDelegate {
public:
    /// Null stands for the player himself.
    static GeneralsPopupView* create(PlayerInfo* player = nullptr);
    /// Opens the page by itself: at once for the player's own id, else when the server has told of that lord.
    static void create(const std::string& uid);
    ~GeneralsPopupView() override;
    bool init(PlayerInfo* player);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    void update(float seconds) override;

    /// For the tutorial: "LE_back" is the return button, any other name the way to the skills.
    Node* getGuideNode(const std::string& name) const;
    /// Goes back when the page has faded.
    void fadeOut();
    void refreshView(Object* object = nullptr);
    void updatePlayerName(Object* object = nullptr);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    using PopupBaseView::init;
    GeneralsPopupView();
    static void onGetPlayerInfoCallback(Object* answer);
    void bindLayout(LayoutBinder& layout) override;
    void arrangeOwn();
    void arrangeOther();
    void arrangeAlliance();
    bool canInvite() const;
    void showLevel(Object* object = nullptr);

    void onOwnTap(const Touch* touch);
    void onOtherTap(const Touch* touch);
    void onAllianceClick();
    void inviteFunc(Object* answer);
    void onSkillBtnClick(Object* sender, ControlEvent event);
    void fadeThen(void (GeneralsPopupView::*next)());
    void onFaded();
    void openSkills();
    void goBack();

    CCSafeObject<PlayerInfo> m_playerInfo;
    bool m_isSelf = false;
    float m_barWidth = 0;
    void (GeneralsPopupView::*m_afterFading)() = nullptr;
    CCSafeObject<ClickTipView> m_staminaTip;
    CCSafeObject<Node> m_bustPic, m_buildBG, m_bottomNode, m_bNode, m_levelnode2, m_kingNode, m_skillNumNode;
    CCSafeObject<NineSlice> m_expBar, m_staminePro;
    CCSafeObject<Node> m_proBaseNode, m_resetNode, m_BuffBaseNode, m_MailBaseNode, m_AllianceBaseNode, m_otherInfoNode;
    CCSafeObject<Node> m_touchNode, m_nameTouch, m_clickNode2, m_clickNode7, m_clickNode8, m_clickNode9;
    std::vector<CCSafeObject<Node>> m_nameDecorations;
    CCSafeObject<Sprite> m_allianceIconSpr, m_allianceIconCheckSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_level, m_expTxt, m_pointText, m_stamineText, m_btnText, m_kingTTF, m_expName, m_staminaName;
    CCSafeObject<CCLabelZD> m_infoNodeTitle, m_buffNodeTitle, m_allianceNodeTitle, m_mailNodeTitle, m_otherInfoNodeTitle;
};

}

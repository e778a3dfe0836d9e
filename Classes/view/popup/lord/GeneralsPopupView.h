#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// Tooltip that shows when the next point of stamina is available.
class ClickTipView : public Node {
public:
    static ClickTipView* create();
    bool init() override;
    void update(float seconds) override;

private:
    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<CCLabelZD> m_label;
};

/// A lord's page: portrait, name and level. The player's own page also shows experience and stamina, and leads to the skills and bonuses.
/// Another lord's page leads to the alliance, the details and a conversation.
class GeneralsPopupView : public LayoutPopup, public TouchDelegate {
public:
    /// `player` is null for the player's own page.
    static GeneralsPopupView* create(PlayerInfo* player = nullptr);
    /// Creates and opens the page: immediately for the player's own id, otherwise when the lord's profile arrives, unless the player has
    /// gone elsewhere by then.
    static void create(const std::string& uid);
    ~GeneralsPopupView() override;
    bool init(PlayerInfo* player);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    void update(float seconds) override;

    /// Returns the node that the tutorial highlights: the return button for "LE_back", the skills button for any other name.
    Node* getGuideNode(const std::string& name) const;
    /// Fades the page out and then returns to the previous one.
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

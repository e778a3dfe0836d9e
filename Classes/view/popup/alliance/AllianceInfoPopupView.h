/*
 * Declares a popup page built around one alliance that the caller hands to create(). Control
 * reaches it in three ways: through the popup's own life cycle, such as onEnter() and askServer();
 * through handlers that take a single Object*; and through click handlers that take a sender and a
 * ControlEvent. What it displays sits in nodes from the layout, including a counter each for help,
 * members and wars.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AllianceInfo;
class CCLabelZD;

/// Main page of the player's alliance: its key figures, and buttons for its features, settings and mail.
class AllianceInfoPopupView : public LayoutPopup {
public:
    // Unscoped, so its values convert implicitly to int, the type that showNotifyByTypeAndNum()
    // takes.
    enum Badge { Help = 0, Members = 1, Wars = 2 };

    static AllianceInfoPopupView* create(AllianceInfo* alliance);
    // This overload hides the base class's init() by name. The private using-declaration below
    // brings it back for this class only.
    bool init(AllianceInfo* alliance);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    void refreshWhenGoBack() override { showFacts(); }
    void showNotifyByTypeAndNum(int type, int count);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void setTexts();
    void makeIconsTappable();
    void showFacts();
    void initFun();
    void closeWithoutAlliance(float);

    void changeAllicaneIcon(Object* object);
    void updateAnnounce(Object* object);
    void getNotifyCallBack(Object* counts);

    void onHelpClick(Object* sender, ControlEvent event);
    void onMemberClick(Object* sender, ControlEvent event);
    void onWarClick(Object* sender, ControlEvent event);
    void onBuildClick(Object* sender, ControlEvent event);
    void onConfigClick(Object* sender, ControlEvent event);
    void onMailClick(Object* sender, ControlEvent event);

    CCSafeObject<AllianceInfo> m_alliance;
    std::string m_shownFlag;

    // Nodes from the layout
    CCSafeObject<Node> m_flagNode, m_bottomNode, m_adviceNode, m_sideBar9Spr, m_helpNotifyNode, m_memberNotifyNode, m_warNotifyNode;
    CCSafeObject<Sprite> m_smallFlagSpr, m_helpSpr, m_memberSpr, m_warSpr, m_buildSpr;
    CCSafeObject<CCLabelZD> m_AllianceNameLabel, m_presidentTitleLabel, m_presidentLabel, m_bottomLabel, m_powerLabel, m_memberLabel;
    CCSafeObject<CCLabelZD> m_language, m_helpButtonLabel, m_memberButtonLabel, m_warButtonLabel, m_buildButtonLabel;
    CCSafeObject<CCLabelZD> m_helpNotifyNum, m_memberNotifyNum, m_warNotifyNum;
    CCSafeObject<Button> m_configButton, m_mailButton;
};

}

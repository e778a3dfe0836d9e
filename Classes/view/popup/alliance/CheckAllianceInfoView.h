/*
 * The class adds the alliance's data and introduction to JoiningPage, and overrides
 * openOwnAlliance to lead to the alliance's home screen.
 */
#pragma once

#include "Classes/view/popup/alliance/JoiningPage.h"

namespace game {

class CCLabelZD;

/// Public page about an alliance, for members and other players.
class CheckAllianceInfoView : public JoiningPage {
public:
    static CheckAllianceInfoView* create(AllianceInfo* alliance);
    bool init(AllianceInfo* alliance);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void setTexts();
    void addIntroduction();
    void showIntroduction();
    void showFlag();
    // The default argument lets the same method be an observer of notifications and a plain call.
    void initFun(Object* = nullptr);
    void openOwnAlliance() override;

    CCSafeObject<ScrollView> m_introduction;
    // Icon of the flag now on display. It is compared with the alliance's icon to avoid rebuilding
    // the same flag.
    std::string m_shownFlag;

    // Nodes from the layout
    CCSafeObject<Node> m_allianceIcon, m_funList, m_bottomNode, m_sideBar9Spr;
    CCSafeObject<Sprite> m_smallFlagSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_leaderTxt, m_presidentTitleLabel, m_powerTxt, m_membersTxt, m_language, m_bottomTitle,
        m_bottomLabel;
};

}

#pragma once

#include "Classes/view/popup/alliance/JoiningPage.h"

namespace game {

class CCLabelZD;

/// Page about an alliance from the results of `SearchView`.
class SearchAllianceInfoView : public JoiningPage {
public:
    static SearchAllianceInfoView* create(AllianceInfo* alliance);
    bool init(AllianceInfo* alliance);
    void onEnter() override;

    /// Adds a glowing frame to the button.
    static void addBtnPar(Button* button);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showIntroduction();
    void showFigures();
    void openOwnAlliance() override;

    // Nodes from the layout
    CCSafeObject<Node> m_allianceIcon, m_viewBg, m_funList, m_bottomNode, m_fireNode1, m_fireNode2;
    CCSafeObject<Sprite> m_smallFlagSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_leaderTxt, m_powerTxt, m_membersTxt, m_language;
    CCSafeObject<Label> m_announceTxt;
};

}

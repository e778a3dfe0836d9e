#pragma once

#include "Classes/view/popup/kingdom/court/CourtView.h"

namespace game {

class CCLabelZDTTF;

/// Page with the court of the kingdom whose map the player is viewing.
class CheckKingdomView : public CourtView {
public:
    static CheckKingdomView* create(int = 0);
    bool init() override;
    void onEnter() override;

private:
    void askServer() override;
    void getOfficersData(Object* answer);
    void showKingsOffice();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_kingNode, m_iconNode, m_giftNode, m_giftArea, m_scNode;
    CCSafeObject<CCLabelZDTTF> m_kingTxt, m_playerTxt, m_allianceTxt;
};

}

/*
 * Declares the page for the player's own court, which puts the server's answer into bound labels
 * and the inherited court.
 */
#pragma once

#include <string>

#include "Classes/view/popup/kingdom/court/CourtView.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class OfficeInfo;

/// Page with the court of the player's own kingdom.
class ManagerKingdomView : public CourtView {
public:
    static ManagerKingdomView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    OfficeInfo* getKing() const;

private:
    // Handles a posted answer, which may concern another kingdom; in that case the page keeps its
    // contents and goes on waiting.
    void getOfficersData(Object* object);
    void showKing(const OfficeInfo& king);
    void refreshBanner(const std::string& banner);
    void refreshKingdomBanner(Object* object);
    void refreshKingdomName(Object*);
    void onChangeNameClick(Object*, ControlEvent);
    void onGiftClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_kingNode, m_iconNode, m_flagNode, m_funBtnNode, m_scNode;
    // showKing makes this visible when the king's office has no holder and hides it otherwise.
    CCSafeObject<Sprite> m_vacantThrone;
    CCSafeObject<CCLabelZD> m_serverTF, m_regionTF;
    CCSafeObject<CCLabelZDTTF> m_playerTxt, m_allianceTxt;
    CCSafeObject<Button> m_changeNameBtn, m_changePositionBtn, m_giftBtn;
};

}

#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

/// Page for the report of a fight against a monster, with the reward in a chest. The game opens `MailContentView` instead.
class MonsterAttackPopUpView : public ReportView {
public:
    static MonsterAttackPopUpView* create(MailInfo* mail) { return initialised(new MonsterAttackPopUpView, mail); }
    bool init(MailInfo* mail);
    void onEnter() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void addSections() override;
    void tapped(Touch* touch) override;
    void showChest(Object* = nullptr);
    void openChest();
    void showBurst();
    void removeParticle(float) { m_particleNode->removeAllChildren(); }

    CCSafeObject<CCLabelZD> m_title1, m_firstKillHint, m_totalText, m_loseText, m_woundedText, m_surplusText;
    CCSafeObject<Node> m_upNode, m_firstNode, m_playerNode, m_particleNode, m_picNode1, m_chest1, m_selfCoord, m_battleBtn;
};

}

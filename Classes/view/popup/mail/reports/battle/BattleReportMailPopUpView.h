#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"
#include "Classes/view/popup/mail/reports/battle/BattleReportCells.h"

namespace game {

/// Page for a battle report, with the viewer's own side on the left. The game opens `MailContentView` instead.
class BattleReportMailPopUpView : public ReportView {
public:
    enum Result { Won, NoWinner, Lost };
    /// The values of `battleType` that this page distinguishes.
    enum BattleType { ForCity = 2, ForCityOrThrone = 3, ForScouts = 4, MonsterSiege = 6, ForFort = 7 };

    static BattleReportMailPopUpView* create(MailInfo* mail) { return initialised(new BattleReportMailPopUpView, mail); }
    bool init(MailInfo* mail);
    Result getReportResult() const;
    /// Converts one side's effects into bonuses, the highest `mailOrder` first.
    static std::vector<BattleReportWarEffect> generateWarEff(const Array* effects, bool isAttacker);

private:
    struct Banner {
        const char *picture, *textId;
    };

    void bindLayout(LayoutBinder& layout) override;
    std::string title() const override;
    void addSections() override;
    void tapped(Touch* touch) override;

    bool hasNoArmyInfo() const { return !m_mail->atkGen && m_mail->battleType != MonsterSiege; }
    bool isSiege() const { return m_mail->battleType == MonsterSiege || m_mail->msReport == 1; }
    /// Whether the viewer fought on this side, as the leader or as a helper.
    bool viewerFoughtOn(bool attackingSide) const;
    bool viewerAttacks() const { return viewerFoughtOn(true) || hasNoArmyInfo(); }
    std::string headlineName(bool isAttacker) const;
    Banner banner() const;

    void showHeadline();
    void addHint(const std::string& hint);
    void handleMonsterBattleInfo();
    void addMonsterAndUserInfo();
    void addRewards();
    void addUserInfo();
    void addUserEffect();
    void addDetailButton();
    void onBattleDetailClick(Object* sender, ControlEvent event);
    void onShareClick(Object* sender, ControlEvent event);

    std::string m_viewerUid;
    CCSafeObject<Node> m_upNode, m_battlePicNode, m_failNode, m_hintBG, m_hintLine;
    CCSafeObject<CCLabelZD> m_mailTitle, m_upTitle, m_hintText;
    CCSafeObject<Label> m_attackText;
};

}

#pragma once

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/mail/reading/RewardMailView.h"

namespace game {

/// Cell for one player who attacked the world boss: the damage to the boss, and the player's dead and wounded.
class WorldBossMailPlayerCellView : public ReportCell {
public:
    static WorldBossMailPlayerCellView* create(const Dictionary* attacker, double bossLife);

private:
    void bindLayout(LayoutBinder& layout) override;
    void setData(const Dictionary* attacker, double bossLife);

    CCSafeObject<Node> m_picNode;
    CCSafeObject<Label> m_nameTxt;
    CCSafeObject<CCLabelZD> m_killTxt, m_killCountTxt, m_deadTxt, m_deadCountTxt, m_woundTxt, m_woundCountTxt;
};

/// Page for an attack on the world boss: the boss's remaining life, the player's part, and the reward.
class WorldBossMailView : public RewardMailView {
public:
    static WorldBossMailView* create(MailInfo* mail) { return initialised(new WorldBossMailView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    std::string title() const override { return lang(texts::theGiant); }
    void addSections() override;
    void showBoss(const Dictionary* boss);
    void showOwnPart(const Dictionary* report);
    void refreshRewardView();
    void onGetRewardBtnPressed(Object* sender, ControlEvent event);

    CCSafeObject<CCLabelZD> m_mailTitle, m_monsterNameText, m_monsterLifeText, m_attackText, m_upTitle, m_rewardTxt;
    CCSafeObject<Label> m_upNodeText, m_hintText;
    CCSafeObject<Node> m_firstNode, m_bossNode, m_bar, m_upNode, m_rewardNode;
    std::vector<CCSafeObject<Node>> m_rwdNodes, m_rwdPicNodes, m_rwdCovers;
    std::vector<CCSafeObject<CCLabelZD>> m_rwdNums;
    CCSafeObject<Button> m_getRewardBtn;
};

/// Page for the mail that rewards players for killing the world boss. Unused in the game.
class WorldBossRewardMailView : public TextMailView {
public:
    static WorldBossRewardMailView* create(MailInfo* mail) { return initialised(new WorldBossRewardMailView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addBody() override;

    CCSafeObject<Label> m_titleText;
    CCSafeObject<Node> m_battlePicNode;
};

}

#pragma once

#include "Classes/view/popup/mail/groups/MailGroupListView.h"

namespace game {

/// Base class of the reports of a fight against a monster. Unused in the game.
class MailMonsterFightCell : public ReportCell {
protected:
    bool initFight(const MailMonsterInfo* fight, const std::string& layoutName, const std::string& titleId);
    void bindLayout(LayoutBinder& layout) override;
    void showArmy(const MailMonsterInfo& fight);
    void showRewards(const MailMonsterInfo& fight, Node* below);

    std::string m_monsterName, m_monsterLevel;
    CCSafeObject<CCLabelZD> m_firstkillTipText, m_tipText, m_missText;
    CCSafeObject<Node> m_armInfoNode, m_nodeMiss, m_nodeFail;

private:
    CCSafeObject<CCLabelZD> m_titleText, m_posTxt, m_timeText, m_nameText, m_rewardTitleText;
    CCSafeObject<CCLabelZD> m_powerTitleText, m_powerText, m_woundedTitleText, m_woundedText;
    CCSafeObject<CCLabelZD> m_killTitleText, m_killText, m_numTitleText, m_numText;
    CCSafeObject<Node> m_headNode, m_underlineSpr, m_posBG, m_rewardNode, m_rewardBG, m_totalNode;
};

/// Report of a fight with the result `Killed`. Unused in the game.
class MailMonsterFirstKillCell : public MailMonsterFightCell {
public:
    static MailMonsterFirstKillCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index);
};

/// Report of a fight that was lost. Unused in the game.
class MailMonsterFailCell : public MailMonsterFightCell {
public:
    static MailMonsterFailCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index, bool missed);
};

/// Report of a fight with the result `Won` or `FirstBlood`. Unused in the game.
class MailMonsterVictoryCell : public MailMonsterFightCell {
public:
    static MailMonsterVictoryCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index);
};

/// List row for one fight. Unused in the game.
class MailMonsterCell : public MailGroupRow {
public:
    static MailMonsterCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index);

private:
    void show(MailEntryInfo& entry) override;
};

/// Page that lists the player's fights against monsters. The game opens `MailContentView` instead.
class MailMonsterListView : public MailGroupListView {
public:
    static MailMonsterListView* create(MailMonsterCellInfo* group) { return initialised(new MailMonsterListView, group); }
    bool init(MailMonsterCellInfo* group);

private:
    float heightOf(const MailEntryInfo& entry) const override;
    MailGroupRow* createRow(MailEntryInfo* entry, int index) const override;
};

}

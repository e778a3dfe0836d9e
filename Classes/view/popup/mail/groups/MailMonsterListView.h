#pragma once

#include "Classes/view/popup/mail/groups/MailGroupListView.h"

namespace game {

/// What the three kinds of a fight's report share: the monster, the place, the army and the spoils.
class MailMonsterFightCell : public ReportCell {
protected:
    bool initFight(const MailMonsterInfo* fight, const std::string& layoutName, const std::string& titleId);
    void bindLayout(LayoutBinder& layout) override;
    void showArmy(const MailMonsterInfo& fight);
    /// Makes room for further rows; the node below them goes down with the cell's lower edge.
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

/// The monster was killed.
class MailMonsterFirstKillCell : public MailMonsterFightCell {
public:
    static MailMonsterFirstKillCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index);
};

/// The fight was lost, or the monster had gone.
class MailMonsterFailCell : public MailMonsterFightCell {
public:
    static MailMonsterFailCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index, bool missed);
};

/// The fight was won.
class MailMonsterVictoryCell : public MailMonsterFightCell {
public:
    static MailMonsterVictoryCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index);
};

/// Holds the report that fits a fight's outcome.
class MailMonsterCell : public MailGroupRow {
public:
    static MailMonsterCell* create(MailMonsterInfo* fight, MailMonsterCellInfo* group, int index);

private:
    void show(MailEntryInfo& entry) override;
};

/// The player's fights against monsters.
class MailMonsterListView : public MailGroupListView {
public:
    static MailMonsterListView* create(MailMonsterCellInfo* group) { return initialised(new MailMonsterListView, group); }
    bool init(MailMonsterCellInfo* group);

private:
    float heightOf(const MailEntryInfo& entry) const override;
    MailGroupRow* createRow(MailEntryInfo* entry, int index) const override;
};

}

#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

// The cells that show one side of a battle in the content block.

/// The leader of the side, and the side's lost power, kills, wounded, survivors, lost traps and dead. A tap on the leader opens the map at
/// the leader's tile.
class MailFightLeaderCell : public ReportCell {
public:
    static MailFightLeaderCell* create() { return initialised(new MailFightLeaderCell); }
    bool init() override { return load("MailFightLeaderCell"); }
    void setParam(int power, int kill, int hurt, int left, int trap, int dead);
    void setName(const std::string& name, int tileIndex, bool isAttacker, const std::string& picture, const std::string& level);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Label> m_nameLabel;
    CCSafeObject<CCLabelZD> m_levelLabel, m_pointLabel, m_powerLabel, m_kilLabel, m_hurtLabel, m_leftLabel, m_trapLabel, m_deadLabel;
    CCSafeObject<Node> m_underlineSpr, m_picNode, m_touchNode, m_bgRed, m_bgBlue, m_iconAttSpr, m_iconDefSpr, m_paramNode;
};

/// The side's bonuses, one per line.
class MailArmyParamCell : public ReportCell {
public:
    static MailArmyParamCell* create(const MailInfo* mail, bool isAttacker) { return initialised(new MailArmyParamCell, mail, isAttacker); }
    bool init(const MailInfo* mail, bool isAttacker);

private:
    void bindLayout(LayoutBinder& layout) override;
    void initParam(const Array* effects, bool isAttacker);
    void addParam(const std::string& name, const std::string& value);

    int m_count = 0;
    CCSafeObject<Node> m_baseNode, m_bg, m_bgRed, m_bgBlue;
    CCSafeObject<CCLabelZD> m_nameLabel, m_nameLabel1, m_numLabel1;
};

}

#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// One type of soldier, trap or tower, with the numbers of survivors, kills, wounded and dead.
class MailDetailSoldierCell : public ReportCell {
public:
    enum Kind { Soldier, Trap, Tower };

    /// `row` may have the keys "armId", "num", "kill", "hurt" and "dead".
    static MailDetailSoldierCell* create(const Dictionary* row, Kind kind) { return initialised(new MailDetailSoldierCell, row, kind); }
    bool init(const Dictionary* row, Kind kind);
    void setLineVisible(bool visible) { m_underLine->setVisible(visible); }

private:
    void bindLayout(LayoutBinder& layout) override;
    void setDetailTrapCell(const Dictionary* row);

    CCSafeObject<Node> m_picNode, m_underLine;
    CCSafeObject<CCLabelZD> m_leftLabel, m_killLabel, m_hurtLabel, m_deadLabel;
};

/// One player who took part in a battle, with the player's troops. A tap on the header opens the map at the player's tile.
class MailFightDetailCell : public ReportCell {
public:
    /// Index 0 is the leader of the side; the others are helpers.
    static MailFightDetailCell* create(const MailInfo* mail, bool isAttacker, int index) {
        return initialised(new MailFightDetailCell, mail, isAttacker, index);
    }
    bool init(const MailInfo* mail, bool isAttacker, int index);

private:
    void bindLayout(LayoutBinder& layout) override;
    void showHeader(const Dictionary* fighter, const std::string& name, bool isAttacker);

    CCSafeObject<Node> m_baseNode, m_bg, m_bgRed, m_bgBlue, m_iconAttSpr, m_iconDefSpr, m_picNode, m_underlineSpr, m_touchNode;
    CCSafeObject<Label> m_nameLabel;
    CCSafeObject<CCLabelZD> m_nameLabel1, m_pointLabel;
};

/// Dialog that lists all players who took part in a battle: attackers on the left, defenders on the right.
class MailFightDetailView : public LayoutPopup {
public:
    static MailFightDetailView* create(const MailInfo* mail) { return initialised(new MailFightDetailView, mail); }
    bool init(const MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_infoList, m_touchNode;
    CCSafeObject<CCLabelZD> m_titleText;
};

}

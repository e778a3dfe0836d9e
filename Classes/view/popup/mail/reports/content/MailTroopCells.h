#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

// Cells for the troops and traps in a report. If `about` is true, the numbers are estimates.

/// One type of soldier: portrait, name and number.
class MailSoldierCell : public ReportCell {
public:
    /// The number is hidden if `count` is below 0.
    static MailSoldierCell* create(const std::string& armyId, int count, bool about) {
        return initialised(new MailSoldierCell, armyId, count, about);
    }
    bool init(const std::string& armyId, int count, bool about);
    void setBgVisible(bool visible) { m_bg9Spr->setVisible(visible); }

protected:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode, m_bg9Spr;
    CCSafeObject<CCLabelZD> m_nameLabel, m_countLabel;
};

/// A player who reinforces the scouted target, with the player's soldiers if they are known.
class MailUsrArmyCell : public ReportCell {
public:
    static MailUsrArmyCell* create(const Dictionary* player, const Array* soldiers, bool about) {
        return initialised(new MailUsrArmyCell, player, soldiers, about);
    }
    bool init(const Dictionary* player, const Array* soldiers, bool about);

private:
    void bindLayout(LayoutBinder& layout) override;
    /// Adds a cell for each type of soldier, two in a row, and returns the height of all rows.
    float addSoldiers(const Array* soldiers, bool about);

    CCSafeObject<Node> m_picNode, m_baseNode, m_usrBGHaveSoldier, m_usrBGNoSoldier, m_bg;
    CCSafeObject<Label> m_nameLabel;
    CCSafeObject<CCLabelZD> m_countLabel;
};

/// A list of traps, one type per line.
class MailTrapCell : public ReportCell {
public:
    static MailTrapCell* create(const Array* traps, bool about) { return initialised(new MailTrapCell, traps, about); }
    bool init(const Array* traps, bool about);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_baseNode, m_bg9Spr;
    CCSafeObject<CCLabelZD> m_trapNameLabel1, m_trapNumLabel1;
};

}

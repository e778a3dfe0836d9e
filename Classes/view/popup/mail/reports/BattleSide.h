#pragma once

#include "Classes/model/mail/MailInfo.h"

namespace game {

/// The attackers' or the defenders' half of a battle report. The dictionaries are never null; the lists may be.
struct BattleSide {
    BattleSide(const MailInfo& mail, bool isAttacker);
    /// Returns the name of the leader or a helper with the alliance's tag, such as "(ABC)Name".
    std::string nameOf(const Dictionary* fighter) const;

    Dictionary *user, *total, *alliance;
    Array *troops, *helpers, *helpReports, *generalKills, *effects;
    int powerLost;
};

}

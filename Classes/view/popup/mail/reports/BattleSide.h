#pragma once

#include "Classes/model/mail/MailInfo.h"

namespace game {

/// The attackers' or the defenders' half of a battle report. Its dictionaries are never null; its lists may be.
struct BattleSide {
    BattleSide(const MailInfo& mail, bool isAttacker);
    /// "(ABC)Name", for the leader or a helper.
    std::string nameOf(const Dictionary* fighter) const;

    Dictionary *user, *total, *alliance;
    Array *troops, *helpers, *helpReports, *generals, *generalKills, *effects;
    int powerLost;
};

}

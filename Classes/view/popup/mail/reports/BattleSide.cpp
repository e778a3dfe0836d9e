/*
 * Picks one half of a battle report out of a MailInfo, so that code for a side need not ask each
 * time whether it shows attackers or defenders.
 */
#include "Classes/view/popup/mail/reports/BattleSide.h"

#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

// Stores plain pointers without retaining them, so use a BattleSide only while its mail lives.
BattleSide::BattleSide(const MailInfo& mail, bool isAttacker)
    : user(orEmpty(isAttacker ? mail.atkUser : mail.defUser)),
      total(orEmpty(isAttacker ? mail.atkArmyTotal : mail.defArmyTotal)),
      alliance(orEmpty(isAttacker ? mail.atkAlliance : mail.defAlliance)),
      troops(isAttacker ? mail.atkReport : mail.defReport),
      helpers(isAttacker ? mail.atkHelper : mail.defHelper),
      helpReports(isAttacker ? mail.atkHelpReport : mail.defHelpReport),
      generalKills(isAttacker ? mail.atkGenKill : mail.defGenKill),
      effects(isAttacker ? mail.atkWarEffect : mail.dfWarEffect),
      powerLost(isAttacker ? mail.atkPowerLost : mail.defPowerLost) {}

std::string BattleSide::nameOf(const Dictionary* fighter) const {
    // Helpers get this side's alliance tag too, whatever their own entry says.
    return nameWithAlliance(fighter->stringForKey("name"), alliance->stringForKey("allianceAbbrName"));
}

}

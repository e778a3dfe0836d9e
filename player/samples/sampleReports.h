#pragma once

#include "Classes/model/mail/MailInfo.h"

namespace game {

/// Full reports that belong to no mailbox, for the view table.
namespace sampleReports {

/// The player has taken a city, with a helper.
MailInfo* battle();
/// Monsters have attacked the player's city.
MailInfo* siege();
MailInfo* scouting();
MailInfo* scouted();
MailInfo* camp();
MailInfo* hunt();
MailInfo* delivery();
/// A new king, with a reward.
MailInfo* notice();
MailInfo* exploration();

}

}

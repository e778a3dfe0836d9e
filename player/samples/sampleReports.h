#pragma once

#include "Classes/model/mail/MailInfo.h"

namespace game {

/// Complete sample reports for the view table. They are in no mailbox.
namespace sampleReports {

/// A city that the player has taken, with a helper.
MailInfo* battle();
/// An attack of monsters on the player's city.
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

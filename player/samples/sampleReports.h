#pragma once

#include "Classes/model/mail/MailInfo.h"

namespace game {

/// Complete sample reports for the view table. They are in no mailbox.
namespace sampleReports {

/// A won attack on a city, in which an ally has helped the player.
MailInfo* battle();
/// An attack of monsters on the player's city.
MailInfo* siege();
MailInfo* scouting();
MailInfo* scouted();
MailInfo* camp();
MailInfo* hunt();
MailInfo* delivery();
/// The announcement of a new king, with a reward attached.
MailInfo* notice();
MailInfo* exploration();

}

}

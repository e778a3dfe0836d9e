#pragma once

namespace server {

class Session;

/// Counts bought gold for the week's repay event, mails the rewards of the tiers that it reaches, and gives the new total.
/// It is 0 in a realm that advertises nothing: no event runs there.
int earnRepayPoints(Session& session, int gold);

}

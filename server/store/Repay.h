#pragma once

namespace server {

class Session;

/// Adds bought gold to the player's points in the week's repay event, and mails him the rewards of the tiers that he reaches. Returns his
/// points of this week, or 0 in a realm without advertising, where no event runs.
int earnRepayPoints(Session& session, int gold);

}

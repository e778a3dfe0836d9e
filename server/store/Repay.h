#pragma once

namespace server {

class Session;

/// Adds bought gold to the player's points in the week's repay event, mails the rewards of the tiers that he reaches, and returns
/// the new points. Returns 0 in a realm without advertising, where no event runs.
int earnRepayPoints(Session& session, int gold);

}

#pragma once

namespace server {

struct Realm;

/// From now on an offer is named for the main screen and pops up over the city at each start, and the repay event runs.
/// Pictures and tests want the city free, so a realm begins without.
void advertiseOffers(Realm& realm);

}

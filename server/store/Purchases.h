#pragma once

namespace server {

struct Realm;

/// Turns on advertising: an offer on the main screen, which also pops up at the start, and the repay event. New realms have it
/// off, so that screenshots and tests show the city uncovered.
void advertiseOffers(Realm& realm);

}

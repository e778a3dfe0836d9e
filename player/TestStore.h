#pragma once

/// Plays the store platform on the desktop: asks whether to buy, says that nothing is charged, and holds each purchase
/// until the game has consumed it. It also fetches the local server's repay event at each log-in.
void installTestStore();

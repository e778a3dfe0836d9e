#pragma once

/// Registers a simulated app store. It asks whether to buy, says that nothing is charged, and keeps each purchase until the game
/// has consumed it. Also requests the local server's repay event at each log-in and when a new day begins, and lets the advertised offer
/// pop up at most once a day.
void installTestStore();

#pragma once

/// Plays the store platform on the desktop: asks whether to buy, says that nothing is charged, and holds each purchase
/// until the game has consumed it.
void installTestStore();

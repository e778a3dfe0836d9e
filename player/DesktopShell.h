#pragma once

#include <string>

/// Registers the desktop's replacements for the phone shell's functions, also those of the social network; `installTestStore` adds
/// those for purchases.
void installDesktopShell();
/// Shows the player, as soon as a dialog can open, that the game could not be saved in this file. Can be called on any thread.
void showUnsaved(const std::string& path);

#pragma once

#include <string>

/// Registers the desktop's replacements for the phone shell's functions: language, versions, device id, clipboard, web pages and
/// photos.
void installDesktopShell();
/// Shows the player, as soon as a dialog can open, that the game could not be saved in this file. Can be called on any thread.
void showUnsaved(const std::string& path);

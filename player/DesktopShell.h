#pragma once

/// Registers the desktop's replacements for the phone shell's functions: language, versions, device id, clipboard, web pages and
/// photos.
void installDesktopShell();

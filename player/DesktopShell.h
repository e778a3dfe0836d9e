#pragma once

/// Answers what the game asks of the device: language, versions, a device id, the clipboard, web pages and the end.
void installDesktopShell();

#pragma once

/// Registers a simulated social network: the log-in always succeeds, and there are a few sample friends.
void installDesktopSocial();

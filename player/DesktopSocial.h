#pragma once

/// Plays the social network: the log-in always succeeds, and a few sample friends are there.
void installDesktopSocial();

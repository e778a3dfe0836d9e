#pragma once

namespace game {

/// Look of the main HUD around a full-screen page.
enum HudLook {
    HudTitleBar = 0,
    /// Only the back arrow, without a title.
    HudBackArrow = 1,
    HudNone = 2,
    /// Title bar, gold, and room for buttons. Unused in the game.
    HudMailButtons = 3,
    HudWithoutSides = 4,
    /// Title bar, gold, and a frame with a separating line.
    HudPage = 5,
    /// Like `HudPage`, but leaves the title bar unchanged.
    HudPageBelowTitle = 6,
    HudCity = 7,
    HudFrame = 8,
    HudReport = 9,
    /// Gold and a frame. Leaves the title bar unchanged.
    HudPlainPage = 11,
    /// Like `HudCity`, with the builders instead of the quest line.
    HudBuilding = 12,
    /// Like `HudPage`, but the gold button resets the lord's skills instead of selling gold.
    HudSkillReset = 13,
    HudRanking = 14,
    /// The gold button opens the alliance's war records instead of selling gold.
    HudWarRecord = 15,
    /// Like `HudPage`, but the gold button invites players to the alliance. Unused in the game.
    HudInvitation = 16,
    HudWorld = 17,
};

}

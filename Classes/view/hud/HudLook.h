#pragma once

namespace game {

/// What the main HUD shows around a full-screen page.
enum HudLook {
    HudTitleBar = 0,
    /// And no title.
    HudBackArrow = 1,
    HudNone = 2,
    /// To delete what is chosen in the inbox.
    HudMailButtons = 3,
    HudWithoutSides = 4,
    /// Title, gold and a frame with the line of the shop.
    HudPage = 5,
    /// The same around the title as it is.
    HudPageBelowTitle = 6,
    HudCity = 7,
    HudFrame = 8,
    HudReport = 9,
    /// Gold and a frame around the title as it is.
    HudPlainPage = 11,
    /// The city without its quests.
    HudBuilding = 12,
    /// Resets the skills where others show their gold.
    HudSkillReset = 13,
    HudRanking = 14,
    /// Opens the alliance's wars where others show their gold.
    HudWarRecord = 15,
    /// Invites to the alliance where others show their gold.
    HudInvitation = 16,
    HudWorld = 17,
};

}

#pragma once

#include <string>

/// The screens that the city opens.
namespace game::views {

/// Without an index it opens at the building that the player was sent to build.
void openBuildList(int plot, int index = -1);
void openUpgrade(int buildingId);
void openDetails(int buildingId);
void openResearch(int academyId);
/// A block of wild land, to be cleared.
void openLand(int blockId);
/// What the tutorial wants built; 0 when it wants nothing.
int buildingOfTutorial();
/// The type of building whose place glows for the recommended quest: only two quests have one, for others it is 0.
int buildingOfQuest();
/// Where that building is to stand, when the quest names a plot; else the first that is offered.
int plotOfQuest();
/// Somebody of the city speaks to the player.
void talk(const std::string& text);

}

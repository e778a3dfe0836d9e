#pragma once

#include <string>

/// Functions that open screens from the city.
namespace game::views {

/// Without an `index`, the list opens at the building that the player was told to build.
void openBuildList(int plot, int index = -1);
void openUpgrade(int buildingId);
void openDetails(int buildingId);
void openResearch(int academyId);
/// Opens the dialog for clearing a block of wild land.
void openLand(int blockId);
/// Returns the building that the tutorial asks the player to build; 0 if there is none.
int buildingOfTutorial();
/// Returns the building type whose plot is highlighted for the recommended quest. Only two quests have one; 0 for all others.
int buildingOfQuest();
/// Returns the plot that the recommended quest names, else the first plot that can be built on.
int plotOfQuest();
/// Opens a dialog in which a person from the city speaks to the player.
void talk(const std::string& text);

}

#pragma once

#include <string>

/// Functions that link the city with screens, the tutorial and quests.
namespace game::views {

/// Opens the list of buildings that can be built on a plot. `index` is the entry to select; −1 selects the building that a quest asks for,
/// if there is one. A building that the tutorial asks for takes precedence.
void openBuildList(int plot, int index = -1);
void openUpgrade(int buildingId);
void openDetails(int buildingId);
void openResearch(int academyId);
/// Opens the dialog for clearing a block of wild land.
void openLand(int blockId);
/// Returns the building type that the tutorial asks the player to build or to tap; 0 if there is none.
int buildingOfTutorial();
/// Returns the building type whose plot is highlighted for the recommended quest. Only two quests have such a type; 0 for all others.
int buildingOfQuest();
/// Returns the plot that the recommended quest names, else plot 5. It may be occupied.
int plotOfQuest();
/// Opens a tip of the adviser.
void talk(const std::string& text);

}

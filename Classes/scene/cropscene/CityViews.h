#pragma once

#include <string>

/// Functions that open screens from the city.
namespace game::views {

/// Opens the list of buildings that can be built on a plot. `index` is the entry to show first; with −1, it is the one that a quest asks
/// for. During the tutorial, the building that the tutorial asks for comes first.
void openBuildList(int plot, int index = -1);
void openUpgrade(int buildingId);
void openDetails(int buildingId);
void openResearch(int academyId);
/// Opens the dialog for clearing a block of wild land.
void openLand(int blockId);
/// Returns the building type that the tutorial asks the player to build; 0 if there is none.
int buildingOfTutorial();
/// Returns the building type whose plot is highlighted for the recommended quest. Only two quests have such a type; 0 for all others.
int buildingOfQuest();
/// Returns the plot that the recommended quest names, else the first plot that can be built on.
int plotOfQuest();
/// Opens a dialog in which a person from the city speaks to the player.
void talk(const std::string& text);

}

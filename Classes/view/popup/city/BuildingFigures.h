#pragma once

#include <string>
#include <vector>

namespace game {

class FunBuildInfo;

/// One thing that a building does for the player, as a number.
struct BuildingFigure {
    std::string name, picture;
    std::string value;  // of the building's level, with its unit
    std::string bonus;  // what the player's research, items and offices add: "" or "+120"
};

/// What a building does at the level of the record.
std::vector<BuildingFigure> figuresOf(const FunBuildInfo& building);

/// With what all buildings of its type do together.
std::vector<BuildingFigure> detailFiguresOf(const FunBuildInfo& building);

/// The same as the upgrade's screen names it.
std::vector<BuildingFigure> upgradeFiguresOf(const FunBuildInfo& building);

/// A building's picture, the same at every level.
std::string buildingPicture(int buildingType);

}

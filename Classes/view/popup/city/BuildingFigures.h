#pragma once

#include <string>
#include <vector>

namespace game {

class FunBuildInfo;

/// One effect of a building, as a number with a name.
struct BuildingFigure {
    std::string name, picture;
    std::string value;  // the value at the building's current level, with its unit
    std::string bonus;  // what other effects, such as research, add to the value: "" or, for example, "+120"
};

/// Returns the effects of a building at its current level.
std::vector<BuildingFigure> figuresOf(const FunBuildInfo& building);

/// Like `figuresOf`. For a tent or a hospital, adds the capacity that all tents or all hospitals have together.
std::vector<BuildingFigure> detailFiguresOf(const FunBuildInfo& building);

/// Returns the effects that the upgrade dialog shows.
std::vector<BuildingFigure> upgradeFiguresOf(const FunBuildInfo& building);

/// Returns the picture of a building type; it is the same for every level.
std::string buildingPicture(int buildingType);

}

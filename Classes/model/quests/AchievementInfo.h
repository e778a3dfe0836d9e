#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One step of a series of achievements, and the player's progress in it. No screen of the game shows it.
struct AchievementInfo {
    enum State { InProgress, Complete, Claimed };
    void initData(const std::string& rowId);
    /// Reads "id", "num", "state" and "reward" from the server's data.
    void updateData(const Dictionary* data);
    /// Updates `isVisible` for the castle's present level. Returns whether it has changed.
    bool refreshVisibleFlag();

    std::string series, id, medal, name, description, mainIcon, subIcon;
    int state = InProgress;
    double target = 1, progress = 0;
    int showLevel = 0;  // castle level from which the achievement is visible
    int level = 0;      // level of the medal
    Ref<Array> rewards;
    bool isVisible = false;
};

/// A medal that a series of achievements leads to. No screen of the game shows it.
struct MedalInfo {
    void initData(const std::string& rowId);

    int id = 0, level = 0, colorStyle = 0;
    std::string name, mainIcon, baseIcon, achievement;
    bool isObtained = false;
};

}

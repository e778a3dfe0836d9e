#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A task that earns activity points each day. No screen of the game shows it.
struct DailyActiveItemInfo {
    enum TargetKind { Building = 1, HudButton = 2, OtherHudButton = 3, SpecialBuilding = 4 };
    void initData(const std::string& rowId);
    void updateData(const Dictionary* data, bool fromPush);
    float getRatio() const { return totalTimes > 0 ? static_cast<float>(times) / totalTimes : 0; }

    std::string id, name, picture, icon = "Ranking_icon.png", target, description;
    int amount = 0, totalAmount = 0;  // progress towards the next completion, and the progress that it requires
    int times = 0, totalTimes = 0;    // completions today, and their maximum
    int point = 0, unlockLevel = 0, targetKind = 0, targetParameter = 0, descriptionNumber = 0;
    bool isShown = false, isCompleted = false, isNewlyCompleted = false, isLocked = false, isJustUnlocked = false;
};

/// A box with rewards. The player can open it after earning `point` activity points in a day. No screen of the game shows it.
struct DailyActiveBoxInfo {
    enum State { Locked, Ready, Opened };
    void initData(const Dictionary* data);

    int state = Locked, point = 0;
    Ref<Array> rewards = Array::create();
};

}

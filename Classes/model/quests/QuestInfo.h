#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A quest: its data from the table "task", and the player's progress.
class QuestInfo : public Object {
public:
    enum State { InProgress = 1, Completed = 2, Rewarded = 3 };
    enum Kind { Main = 1, Side = 2 };
    enum GoalType { FreePlot = 1, Building = 2, World = 3 };
    /// The player completes these quests by updating the game, by liking its page and by buying gold.
    static constexpr const char *updateQuest = "2900101", *likeQuest = "2900102", *goldQuest = "2900103";

    explicit QuestInfo(const Dictionary* row);
    /// Updates the fields whose keys the server's data contains.
    void parseServerDic(const Dictionary* data);
    bool rewards(int type) const;
    bool isSpecial() const { return id == updateQuest || id == likeQuest || id == goldQuest; }

    std::string id;
    int state = 0;
    Ref<Array> reward;  // rows with "type" and "value"
    std::string name, title, target, guide;
    std::string icon1, icon2, rewardShow;
    int kind = 0, order1 = 0, order2 = 0;
    int progress = 0, amount = 0;
    int goal = 0;      // a building type, a plot or a kind of object on the map, depending on `goalType`
    int goalType = 0;  // a `GoalType`
    int building = 0;  // the building type for which a free plot is needed
    /// True if the goal is to open new land.
    bool wantsLand = false;
};

}

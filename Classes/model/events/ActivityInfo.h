#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The current event of one type, with the stages and prizes for the player's level. No screen shows it.
class ActivityInfo : public Object {
public:
    static ActivityInfo* create();
    void parse(const Dictionary* data);

    int level = 0, score = 0;
    int st = 0, et = 0;  // start and end, in seconds of server time
    int t = 0;           // event type
    std::string id, lv, rewardFlag;
    /// The points that an action earns, by the id of the action.
    std::map<int, int> action;
    std::vector<int> scoreRange;
    /// The prizes: rows with "type", "value", and the required score in "need".
    Ref<Array> prizeList = Array::create();
    Ref<Array> board;

private:
    /// Returns the index of the group of levels to which the player belongs. Each group has its own prizes and required scores.
    int levelIndex() const;
    void takePrizes(const Array* stages);
};

}

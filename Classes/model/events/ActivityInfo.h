#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The running event of one type, with the stages and prizes that fit the player's level.
class ActivityInfo : public Object {
public:
    static ActivityInfo* create();
    void parse(const Dictionary* data);

    int level = 0, score = 0;
    int st = 0, et = 0;  // start and end, in world time
    int t = 0;           // the type
    std::string id, lv, rewardFlag;
    /// Points by deed.
    std::map<int, int> action;
    std::vector<int> scoreRange;
    /// Rows with "type", "value" and the score that they "need".
    Ref<Array> prizeList = Array::create();
    Ref<Array> board;

private:
    /// Which of the levels' stages and prizes are the player's.
    int levelIndex() const;
    void takePrizes(const Array* stages);
};

}

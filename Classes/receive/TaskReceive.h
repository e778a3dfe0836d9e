#pragma once

class ExReward;
class ExTaskInfo;

namespace engine {
class Dictionary;
}

namespace game {

/// What the server tells of quests.
class TaskReceive {
public:
    static void makeExTaskInfoDic(const ExTaskInfo& quest, engine::Dictionary* row);
    /// As a list under "reward", without the totals that it leads to.
    static void makeExRewardDic(engine::Dictionary* row, const ExReward& reward);
};

}

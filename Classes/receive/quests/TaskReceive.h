#pragma once

class DseTaskPush;
class DseTaskReward;
class ExReward;
class ExTaskInfo;

namespace engine {
class Dictionary;
}

namespace game {

/// What the server tells of quests.
class TaskReceive {
public:
    static void handleTaskRewardResponse(const DseTaskReward& reply);
    static void handleTaskPushResponse(const DseTaskPush& push);
    static void makeExTaskInfoDic(const ExTaskInfo& quest, engine::Dictionary* row);
    /// As a list under "reward", without the totals that it leads to.
    static void makeExRewardDic(engine::Dictionary* row, const ExReward& reward);
    /// The player gets it and reads what it is. The main quests' notice looks different.
    static void grant(const ExReward& reward, bool isMainQuest = false);
};

}

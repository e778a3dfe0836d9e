#pragma once

class DseTaskPush;
class DseTaskReward;
class ExReward;
class ExTaskInfo;

namespace engine {
class Dictionary;
}

namespace game {

/// Handlers for the server's messages about quests.
class TaskReceive {
public:
    static void handleTaskRewardResponse(const DseTaskReward& reply);
    static void handleTaskPushResponse(const DseTaskPush& push);
    static void makeExTaskInfoDic(const ExTaskInfo& quest, engine::Dictionary* row);
    /// Adds the reward as a list under "reward". The list does not contain how much the player will have afterwards.
    static void makeExRewardDic(engine::Dictionary* row, const ExReward& reward);
    /// Gives the player the reward and shows a hint with its contents.
    static void grant(const ExReward& reward);
};

}

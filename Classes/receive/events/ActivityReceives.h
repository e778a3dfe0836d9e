#pragma once

class DseActivityRank;
class DseActivityThreeDays;
class ExActivity;
class ExThreeDays;

namespace engine {
class Dictionary;
}

namespace game {

/// Handles messages about events with points and rankings: the list of events, the details of one, or the rankings of its previous runs.
class ActivityRankReceive {
public:
    static void handleResponse(const DseActivityRank& reply);
    static void parseActivityMsg(const ExActivity& event, engine::Dictionary* row);

private:
    static void handleActivityRankList(const DseActivityRank& reply);
    static void handleActivityRankDetail(const DseActivityRank& reply);
    /// Handles the rankings of previous runs.
    static void handleActivityGeneralReward(const DseActivityRank& reply);
};

/// Handles messages about the goals of a new player's first days, and the reward for a goal.
class ActivityThreeDaysReceive {
public:
    static void handleResponse(const DseActivityThreeDays& reply, int index);
    static void parseGoal(const ExThreeDays& goal, engine::Dictionary* row);

private:
    static void takeGoals(const DseActivityThreeDays& news);
};

}

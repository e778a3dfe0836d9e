#pragma once

class DseActivityRank;
class DseActivityThreeDays;
class ExActivity;
class ExThreeDays;

namespace engine {
class Dictionary;
}

namespace game {

/// Events with points and rankings: the list, one with all its details, or how its past runs ended.
class ActivityRankReceive {
public:
    static void handleResponse(const DseActivityRank& reply);
    static void parseActivityMsg(const ExActivity& event, engine::Dictionary* row);

private:
    static void handleActivityRankList(const DseActivityRank& reply);
    static void handleActivityRankDetail(const DseActivityRank& reply);
    /// The rankings of past runs.
    static void handleActivityGeneralReward(const DseActivityRank& reply);
};

/// The goals of a new player's first days, and what a reached one brought.
class ActivityThreeDaysReceive {
public:
    static void handleResponse(const DseActivityThreeDays& reply, int index);
    static void parseGoal(const ExThreeDays& goal, engine::Dictionary* row);

private:
    static void takeGoals(const DseActivityThreeDays& news);
};

}

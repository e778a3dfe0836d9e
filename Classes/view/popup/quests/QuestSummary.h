#pragma once

#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class QuestInfo;

/// The parts that quest screens share: the progress bar with its numbers, and up to three rewards.
class QuestSummary {
public:
    void bindLayout(LayoutBinder& layout);
    void show(const QuestInfo& quest);

private:
    void showRewards(const QuestInfo& quest);

    static constexpr int rewardPlaces = 3;
    CCSafeObject<NineSlice> m_progress;
    CCSafeObject<CCLabelZD> m_progressTxt, m_rewardNums[rewardPlaces];
    CCSafeObject<Sprite> m_rewardIcons[rewardPlaces];
};

/// Replaces the content of `place` with the picture, scaled to `side` points. Returns null if `picture` is empty.
Sprite* showQuestIcon(Node* place, const std::string& picture, float side);
/// Styles a quest's button, which claims the reward or, with `claims` false, leads to the quest's target.
void styleQuestButton(Button* button, bool claims);
/// Disables a quest's button and shows it grey, because an earlier claim blocks this one.
void blockQuestButton(Button* button);
/// Starts a special quest: opens the gold store or the game's update. For the quest that asks players to like the game's page, only informs
/// the server.
void startSpecialQuest(const QuestInfo& quest);

}

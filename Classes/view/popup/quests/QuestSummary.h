#pragma once

#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class QuestInfo;

/// What all quest screens show alike: the bar with its figures, and up to three rewards.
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

/// Empties the place and puts the picture there, fitted to this side; null without a picture.
Sprite* showQuestIcon(Node* place, const std::string& picture, float side);
/// The look of a button that claims the reward, or else leads to the target.
void dressQuestButton(Button* button, bool claims);
/// Sends the player to where one of the special quests is done.
void startSpecialQuest(const QuestInfo& quest);

}

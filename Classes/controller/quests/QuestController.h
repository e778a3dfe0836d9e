#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

class QuestInfo;

/// The player's goals, and the one that the main HUD recommends.
class QuestController : public Object {
public:
    static QuestController* getInstance();
    static void purgeData();

    /// Null when there is none. Completed ones count when asked for.
    QuestInfo* getRecommendQuest(bool alsoCompleted) const;
    /// Whose rewards wait.
    int getCompleteQuestNum() const;
    /// Leads the player there; false when there is nothing to show.
    bool goToQuestTarget(const QuestInfo* quest);

    // The nearest targets that the world map has seen, and the tile with its arrow; −1 for none
    int foodTileIndex = -1, woodTileIndex = -1, monsterTileIndex = -1, arrowTileIndex = -1;
    void resetTileIndex() { foodTileIndex = woodTileIndex = monsterTileIndex = -1; }

    // Rewards
    /// Asks the server for it. Until the answer, or for a few seconds, no other can be asked for.
    void getReward(const std::string& questId);
    bool isGettingReward() const { return m_isGettingReward; }
    /// The reward has come; the quest is over.
    void getRewardSuccessHandle(const std::string& questId);

    // The server's news, as rows with "id", "state", "num", "order" and "reward"
    void initQuest(const Array* quests);
    void updateTask(const Array* quests);

    /// Those that the server has told of, by id.
    std::map<std::string, Ref<QuestInfo>> currentQuests;

private:
    QuestController();
    /// The lord has reached more levels than he has collected: the next popup follows the last one's flying items.
    void delayLevelUp(Object*);
    void tellLevelUp(float);
    void apply(const Array* quests);
    void resetGettingRewardFlag(float = 0);
    std::map<std::string, Ref<QuestInfo>> m_catalogue;
    bool m_isGettingReward = false;
};

}

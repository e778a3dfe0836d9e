#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

namespace game {

class QuestInfo;

/// The player's goals, and the one that the main HUD recommends.
class QuestController : public Object {
public:
    static QuestController* getInstance();
    static void purgeData();

    /// Null when there is none. Completed ones count when asked for.
    QuestInfo* getRecommendQuest(bool alsoCompleted) const;
    /// The side quests that the screen lists, in its order.
    std::vector<Ref<QuestInfo>> getSideQuests() const;
    /// Any quest of the table; null for an unknown id.
    QuestInfo* findQuest(const std::string& questId) const;
    /// It is one of the two that are done outside the game, and still open.
    bool onCheckSpeTask(const std::string& questId) const;
    /// Whose rewards wait.
    int getCompleteQuestNum() const;
    /// Leads the player there; false when there is nothing to show.
    bool goToQuestTarget(const QuestInfo* quest);
    /// The same, and tells the player when the city has no such place.
    void followQuest(const QuestInfo* quest);
    /// The player taps a building. If a quest sent him there to upgrade it, he is told what stands in the way.
    void explainBuilding(int type);
    /// Which of these types of buildings an open quest wants more of; the quest that the player last followed comes first. Else 0.
    int wantedBuilding(const std::vector<int>& types) const;
    /// The city calls it when its buildings stand: the way to a target may have begun on the map.
    void resumeInCity();
    /// On the map, the nearest "wood", "food" or "monster" and its tile; else null.
    Node* getNode(const std::string& kind, int& tileIndex) const;

    // The nearest targets that the world map has seen, and the tile with its arrow; −1 for none
    int foodTileIndex = -1, woodTileIndex = -1, monsterTileIndex = -1, arrowTileIndex = -1;
    void resetTileIndex() { foodTileIndex = woodTileIndex = monsterTileIndex = -1; }

    // Rewards
    /// Asks the server for it. False while the same or, for some seconds, another one is on its way.
    bool getReward(const std::string& questId, Outcome outcome = {});
    bool isGettingReward() const { return m_isGettingReward; }
    /// Replaces what a quest promises, and empties the list.
    void setQuestReward(const std::string& questId, Array* rewards);
    void resetGettingRewardFlag() { m_isGettingReward = false; }
    /// The reward has come; the quest is over.
    void getRewardSuccessHandle(const std::string& questId);

    // The server's news, as rows with "id", "state", "num", "order" and "reward"
    void initQuest(const Array* quests);
    void updateTask(const Array* quests);

    /// Those that the server has told of, by id.
    std::map<std::string, Ref<QuestInfo>> currentQuests;

private:
    QuestController();
    ~QuestController() override;
    /// The quest that the row tells of; null for an unknown one.
    QuestInfo* apply(const Dictionary* row);
    void stopWaitingForReward(float) { resetGettingRewardFlag(); }
    void startGuideOf(const QuestInfo& quest);
    /// The lord has reached more levels than he has collected: the next popup follows the last one's flying items.
    void delayLevelUp(Object*);
    void popUPUserUPdateView(float);

    // The search on the map
    void searchWorld(int kind);
    void getPositionNode(float);
    void cancelGetPositionNode(float = 0);
    void giveUpSearch(float);
    void noteLand(Object*) { m_hasLandCome = true; }
    void movingCallBack(float);

    std::string m_questToResume, m_questToBuild;
    /// Whether the map's land has arrived since the present search began.
    bool m_hasLandCome = false;
    int m_buildingToUpgrade = 0;
    int m_targetKind = -1;
    std::map<std::string, Ref<QuestInfo>> m_catalogue;
    bool m_isGettingReward = false;
    /// Those that have been asked for, also when the answer is so late that others may be.
    std::set<std::string> m_claims;
};

inline QuestController* quests() { return QuestController::getInstance(); }

}

#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

namespace game {

class QuestInfo;

/// Controller of the player's quests: their states, their rewards, and the way to their targets.
class QuestController : public Object {
public:
    static QuestController* getInstance();
    static void purgeData();

    /// Returns the main quest that the HUD recommends; null if there is none. With `alsoCompleted`, includes quests whose reward can be
    /// collected.
    QuestInfo* getRecommendQuest(bool alsoCompleted) const;
    /// Returns the side quests that the screen lists, in display order.
    std::vector<Ref<QuestInfo>> getSideQuests() const;
    /// Returns any quest of the table; null for an unknown id.
    QuestInfo* findQuest(const std::string& questId) const;
    /// Whether this is an open quest that is done outside the game. Unused in the game.
    bool onCheckSpeTask(const std::string& questId) const;
    /// Returns the number of listed quests whose rewards can be collected.
    int getCompleteQuestNum() const;
    /// Leads the player to the quest's target, if necessary with a change of scene. Returns true if the open city shows the target now.
    bool goToQuestTarget(const QuestInfo* quest);
    /// Like `goToQuestTarget`, but also shows what prevents the quest, such as a missing building.
    void followQuest(const QuestInfo* quest);
    /// If a quest has led the player to a building of this type, shows what work prevents its upgrade.
    void explainBuilding(int type);
    /// Returns which of these types of buildings a listed quest still needs; 0 for none. The quest that last led the player to a free plot
    /// takes precedence.
    int wantedBuilding(const std::vector<int>& types) const;
    /// Called by the city when its buildings are ready: shows the quest target for which the player has left the map.
    void resumeInCity();
    /// Moves the map to the nearest target and returns the target's node; null if there is none. `kind` is "wood", "food" or "monster".
    /// Sets `tileIndex` to the target's tile.
    Node* getNode(const std::string& kind, int& tileIndex) const;

    // Tiles of the nearest targets on the world map, and the tile that the arrow marks; −1 for none
    int foodTileIndex = -1, woodTileIndex = -1, monsterTileIndex = -1, arrowTileIndex = -1;
    void resetTileIndex() { foodTileIndex = woodTileIndex = monsterTileIndex = -1; }

    // Rewards
    /// Requests a quest's reward. Returns false, and sends nothing, if this reward is already requested. A request for another quest's
    /// reward also prevents this one, but only for a few seconds.
    bool getReward(const std::string& questId, Outcome outcome = {});
    bool isGettingReward() const { return m_isGettingReward; }
    /// Whether `getReward` must wait for the answer to an earlier request. "questClaimEnd" is posted when the wait may have ended.
    bool isClaimBlocked(const std::string& questId) const { return m_isGettingReward || m_claims.count(questId); }
    /// Replaces the quest's rewards. Unused in the game.
    void setQuestReward(const std::string& questId, Array* rewards);
    void resetGettingRewardFlag() { m_isGettingReward = false; }
    /// Called when the reward has arrived: ends the quest.
    void getRewardSuccessHandle(const std::string& questId);

    // Updates from the server, as rows with "id", "state", "num", "order" and "reward"
    void initQuest(const Array* quests);
    void updateTask(const Array* quests);

    /// The quests that the server has sent, by id, until their rewards arrive.
    std::map<std::string, Ref<QuestInfo>> currentQuests;

private:
    QuestController();
    ~QuestController() override;
    /// Updates the quest that a row describes, and returns it; null for an unknown quest.
    QuestInfo* apply(const Dictionary* row);
    void stopWaitingForReward(float);
    void startGuideOf(const QuestInfo& quest);
    /// Opens the level-up popup for the next unclaimed reward, after a pause.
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
    /// Whether the map's tiles have arrived since the present search began.
    bool m_hasLandCome = false;
    int m_buildingToUpgrade = 0;
    int m_targetKind = -1;
    std::map<std::string, Ref<QuestInfo>> m_catalogue;
    bool m_isGettingReward = false;
    /// Ids of the quests for which `getReward` is waiting for an answer.
    std::set<std::string> m_claims;
};

inline QuestController* quests() { return QuestController::getInstance(); }

}

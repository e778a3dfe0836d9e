#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/model/quests/AchievementInfo.h"

namespace game {

/// Controller of the player's achievements and medals. For each series of achievements, it holds the step to show. No page of the game
/// shows achievements or medals.
class AchievementController : public Object {
public:
    static AchievementController* getInstance();
    void purgeData();
    void setOpenFlag(int flag) { m_openFlag = flag; }

    // Queries
    /// Returns the series to which a step belongs.
    std::string getKeyByItemId(const std::string& id) const;
    Array* getVisbleAchievement() const;
    /// Returns the number of series that have a reward to claim.
    int getRewardAchieve() const;
    /// Returns the claimed and claimable part of all steps, from 0 to 1.
    float getAchieveProgress() const;
    Array* getMyMedalInfo() const;
    Array* getOtherMedalInfo() const;
    int getMedalComCnt() const;
    std::string getMedalIconName(const std::string& id, int = 0) const;
    /// Sets `colors` to the two colours of the medal's icon, with the keys 1 and 2; empty for an unknown medal. Each colour has eight
    /// values from 0 to 1.
    void getMedalIconColor(const std::string& id, std::map<int, std::vector<float>>& colors) const;

    // Updates from the server
    void takeList(const Array* list);
    void updateAchievement(const Dictionary* step, bool notify);
    void updateAchievement(const Array* steps);
    /// Marks a step as claimed. `next` is the following step of the series, which the screen then shows; null if there is none.
    void markClaimed(const std::string& id, const Dictionary* next);
    void refreshAllAchievementVisibleFlag();
    void initMedalInfo(const Array* medals);
    void updateMyMedalInfo();
    /// Replaces `otherMedals` by the medals of the player whose profile is open.
    void getOtherMedalInfo(const Array* medals);

    // Requests
    void getDataFromServer();
    void getMedalDataFormServer();
    void firstOpenPopup();
    void changePlayerMedalId();
    void getReward(const std::string& id);

    // Achievements on Google Play
    void doWhenComplete(const std::string& id);
    void doOpenGooglePlay();
    void doOpenGooglePlayAchievement();
    void postCompleteAchievementToGoogle();
    void postCompleteAchievement(Object* message);

    std::map<std::string, AchievementInfo> achievements;  // the step that each series shows, by series
    std::map<std::string, MedalInfo> myMedals, otherMedals;

private:
    std::set<std::string> m_claimed;
    int m_openFlag = 1;
    bool m_hasList = false, m_isReportPending = false, m_isFirstOpen = true;
};

}

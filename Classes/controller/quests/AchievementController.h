#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/model/quests/AchievementInfo.h"

namespace game {

/// The player's achievements, one step of each series, and the medals that they lead to.
class AchievementController : public Object {
public:
    static AchievementController* getInstance();
    void purgeData();
    void setOpenFlag(int flag) { m_openFlag = flag; }

    // Questions
    /// The series that a step belongs to.
    std::string getKeyByItemId(const std::string& id) const;
    Array* getVisbleAchievement() const;
    /// How many wait to be claimed.
    int getRewardAchieve() const;
    /// From 0 to 1.
    float getAchieveProgress() const;
    Array* getMyMedalInfo() const;
    Array* getOtherMedalInfo() const;
    int getMedalComCnt() const;
    std::string getMedalIconName(const std::string& id, int = 0) const;
    /// Under 1 and 2, eight shares each.
    void getMedalIconColor(const std::string& id, std::map<int, std::vector<float>>& colors) const;

    // The server's news
    void takeList(const Array* list);
    void updateAchievement(const Dictionary* step, bool notify);
    void updateAchievement(const Array* steps);
    /// `next` is the step that follows, or null.
    void markClaimed(const std::string& id, const Dictionary* next);
    void refreshAllAchievementVisibleFlag();
    void initMedalInfo(const Array* medals);
    void updateMyMedalInfo();
    /// Takes the medals of a player whose profile is looked at.
    void getOtherMedalInfo(const Array* medals);

    // Requests
    void getDataFromServer();
    void getMedalDataFormServer();
    void firstOpenPopup();
    void changePlayerMedalId();
    void getReward(const std::string& id);

    // The store's game service
    void doWhenComplete(const std::string& id);
    void doOpenGooglePlay();
    void doOpenGooglePlayAchievement();
    void postCompleteAchievementToGoogle();
    void postCompleteAchievement(Object* message);

    std::map<std::string, AchievementInfo> achievements;  // by series
    std::map<std::string, MedalInfo> myMedals, otherMedals;

private:
    std::set<std::string> m_claimed;
    int m_openFlag = 1;
    bool m_hasList = false, m_isReportPending = false, m_isFirstOpen = true;
};

}

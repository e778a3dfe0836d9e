#pragma once

#include <map>
#include <string>

#include "Classes/model/quests/DailyActiveInfo.h"

namespace game {

/// Controller of the daily tasks, the points that they earn, and the boxes that the points open. No page of the game shows them.
class DailyActiveController : public Object {
public:
    static DailyActiveController* shared();
    static void purge();

    // Updates from the server
    void getDataFormServer();
    void init(const Dictionary* answer);
    void initItemInfo(const Array* tasks);
    void updateItemInfo(const std::string& id, const Dictionary* task, bool fromPush);
    void initBoxInfo(const Array* list);
    /// Updates the state of the boxes. Only the lowest unopened box can be ready.
    void updateBoxInfo();
    void updateActivePoint();
    /// Called when the server has opened the requested box: stores its threshold, so that the box counts as opened.
    void updateCurReward() { m_claimedThreshold = m_askedThreshold; }
    /// Resets the points, the boxes and the tasks' counts for a new day. The game calls `getDataFormServer` instead.
    void resetAllData();

    // For the screens
    bool isOn() const { return m_openFlag == 1; }
    bool canGetReward() const;
    /// Whether at least one of today's tasks is not completed.
    bool needShow() const;
    /// Returns the number of points that the last box needs; 0 without boxes.
    int getTotalPoint() const { return boxes.empty() ? 0 : boxes.rbegin()->first; }
    /// Returns the ids of the tasks in display order: newly completed ones (if none, newly unlocked ones), open ones (nearest to completion
    /// first), completed and locked ones.
    Array* getSortItemArr();
    void goActTarget(const std::string& id);
    void getBoxReward(const std::string& threshold);

    int getActivePoints() const { return m_points; }
    void setActivePoints(int points) { m_points = points; }
    int getPreActPoint() const { return m_pointsBefore; }
    void setPreActPoint(int points) { m_pointsBefore = points; }
    double getTomorrowTime() const { return m_tomorrow; }
    void setTomorrowTime(double time) { m_tomorrow = time; }
    int getDailyActiveOpenFlag() const { return m_openFlag; }
    void setDailyActiveOpenFlag(int flag) { m_openFlag = flag; }
    /// Whether the castle's level has risen since the tasks were last requested or sorted.
    bool getHasUnlockItem() const { return m_hasUnlockItem; }
    void setHasUnlockItem(bool has) { m_hasUnlockItem = has; }
    bool getHasInit() const { return m_hasInit; }

    std::map<std::string, DailyActiveItemInfo> items;
    std::map<int, DailyActiveBoxInfo> boxes;  // boxes, by the number of points that opens them

private:
    int m_points = 0, m_pointsBefore = 0, m_openFlag = 0, m_askedThreshold = 0, m_claimedThreshold = 0;
    double m_tomorrow = 0;
    bool m_hasUnlockItem = false, m_hasInit = false;
};

}

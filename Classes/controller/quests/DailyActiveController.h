#pragma once

#include <map>
#include <string>

#include "Classes/model/quests/DailyActiveInfo.h"

namespace game {

/// The daily tasks, the points that they earn, and the boxes that the points open.
class DailyActiveController : public Object {
public:
    static DailyActiveController* shared();
    static void purge();

    // The server's news
    void getDataFormServer();
    void init(const Dictionary* answer);
    void initItemInfo(const Array* tasks);
    void updateItemInfo(const std::string& id, const Dictionary* task, bool fromPush);
    void initBoxInfo(const Array* list);
    /// Only the lowest box that is not open can be ready.
    void updateBoxInfo();
    void updateActivePoint();
    /// The box that was asked for is open.
    void updateCurReward() { m_claimedThreshold = m_askedThreshold; }
    /// A new day has begun.
    void resetAllData();

    // For the screens
    bool isOn() const { return m_openFlag == 1; }
    bool canGetReward() const;
    /// Some task is still to be done.
    bool needShow() const;
    /// What the last box asks for; 0 without boxes.
    int getTotalPoint() const { return boxes.empty() ? 0 : boxes.rbegin()->first; }
    /// Ids: what is new, then open tasks from the nearest to done, then completed and locked ones.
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
    /// The castle has risen since the tasks were last put in order.
    bool getHasUnlockItem() const { return m_hasUnlockItem; }
    void setHasUnlockItem(bool has) { m_hasUnlockItem = has; }
    bool getHasInit() const { return m_hasInit; }

    std::map<std::string, DailyActiveItemInfo> items;
    std::map<int, DailyActiveBoxInfo> boxes;  // by threshold

private:
    int m_points = 0, m_pointsBefore = 0, m_openFlag = 0, m_askedThreshold = 0, m_claimedThreshold = 0;
    double m_tomorrow = 0;
    bool m_hasUnlockItem = false, m_hasInit = false;
};

}

#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A reward that players of the purchase event get at a certain number of points.
struct RepayRewardStruct1 {
    enum Kind { Unknown, Item, Equipment, Resource, Power, Experience };
    int type = 0;
    std::string value;  // id of the item or equipment; for a resource, power or experience, `type` as text
    int num = 0;
    int kind = Unknown;
};

/// A tier of the purchase event: the number of points that it requires, and its rewards.
struct RepayRewardStruct {
    int point = 0;
    std::vector<RepayRewardStruct1> rewards;
};

/// Controller for the event in which purchases give points and points give rewards. Posts "repay.info.init" when the
/// points or rewards change.
class RepayController : public Object {
public:
    static RepayController* getInstance();
    static void purgeData();

    void initRepayInfo(const Dictionary* info);
    bool isBegin() const;
    /// Raises the player's total to `points`, if the event is running.
    void addPoint(int points);
    /// Returns the index of the first tier that requires more than these points, or else of the last tier.
    int getLVIndexByPoint(int points) const;
    /// Called when the player has seen the current points: `getChangeLV` returns false until a further tier, except the last, is reached.
    void resetChangeLV();

    virtual int getOldPayPoint() const { return m_oldPayPoint; }
    virtual int getNewPayPoint() const { return m_newPayPoint; }
    virtual std::int64_t getStartTime() const { return m_startTime; }
    virtual std::int64_t getEndTime() const { return m_endTime; }
    virtual bool getChangeLV() const { return m_changeLV; }
    int getSecondsLeft() const;

    /// All tiers, sorted by points. The first one, if any, is empty, for 0 points.
    std::vector<RepayRewardStruct> rewardTiers;

private:
    static bool sortRepayItem(const RepayRewardStruct& a, const RepayRewardStruct& b) { return a.point < b.point; }

    int m_oldPayPoint = 0, m_newPayPoint = 0;
    std::int64_t m_startTime = 0, m_endTime = 0;
    bool m_changeLV = false;
};

inline RepayController* repay() { return RepayController::getInstance(); }

}

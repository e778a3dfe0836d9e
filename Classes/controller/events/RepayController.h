#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// One reward of a tier.
struct RepayRewardStruct1 {
    enum Kind { Unknown, Item, Equipment, Resource, Power, Experience };
    int type = 0;
    std::string value;  // the id of an item or of equipment, else the type
    int num = 0;
    int kind = Unknown;
};

/// What is given for so many points.
struct RepayRewardStruct {
    int point = 0;
    std::vector<RepayRewardStruct1> rewards;
};

/// The event in which purchases bring points, and points bring rewards. Posts "repay.info.init" when they change.
class RepayController : public Object {
public:
    static RepayController* getInstance();
    static void purgeData();

    void initRepayInfo(const Dictionary* info);
    bool isBegin() const;
    /// The player's new total; points never fall.
    void addPoint(int points);
    /// The first tier that these points do not reach, else the last.
    int getLVIndexByPoint(int points) const;
    /// The player has seen the present points.
    void resetChangeLV();

    virtual int getOldPayPoint() const { return m_oldPayPoint; }
    virtual int getNewPayPoint() const { return m_newPayPoint; }
    virtual std::int64_t getStartTime() const { return m_startTime; }
    virtual std::int64_t getEndTime() const { return m_endTime; }
    virtual bool getChangeLV() const { return m_changeLV; }
    int getSecondsLeft() const;

    /// While the event runs: by points, behind an empty tier of 0.
    std::vector<RepayRewardStruct> rewardTiers;

private:
    static bool sortRepayItem(const RepayRewardStruct& a, const RepayRewardStruct& b) { return a.point < b.point; }

    int m_oldPayPoint = 0, m_newPayPoint = 0;
    std::int64_t m_startTime = 0, m_endTime = 0;
    bool m_changeLV = false;
};

inline RepayController* repay() { return RepayController::getInstance(); }

}

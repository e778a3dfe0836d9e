#pragma once

#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Whether a new day has begun since this server time. Days begin at midnight UTC.
bool isAnotherDayThan(int time);

/// Controller for the port's rewards, which nothing in the game claims.
class PortActController : public Object {
public:
    static constexpr int cargoNoticeId = 89757;
    static PortActController* getInstance();
    static void purgeData();

    // Sign-in
    void startGetDailyRwdData();
    void endGetDailyRwdData(const Dictionary* answer);
    void startGetCheckInRwd(bool vip, int num, int newNum, int oldNum);
    void endGetCheckInRwd(const Dictionary* answer, bool vip);
    bool isLastDayFirstIn() const { return isLastDayTaken() && !isLastDayTold; }
    int currentDay = 0;
    bool isSignedIn = false, isVipSignedIn = false, isLastDayTold = false;
    std::map<int, DailyRwdInfo> signInRows;

    // Time online
    void parseTimeDiv(const Dictionary* config);
    int getLvByTime(long seconds) const;
    int getOnlineTime() const;
    int getMaxRwdLv() const { return getLvByTime(getOnlineTime()); }
    /// Minutes online that a level requires; 0 if the level does not exist.
    int getStep(int level) const;
    bool isNewDay() const { return isAnotherDayThan(m_onlineStamp); }
    void startGetExchangeData(int notify);
    void endGetExchangeData(const Dictionary* answer, int notify);
    void startExchange(int level, const Outcome& outcome = {});
    void endExchange(const Dictionary* answer);
    int usedTime = 0, castleLevel = 0;
    std::map<int, TimeExInfo> exchangeRows;

    // The cargo ship
    bool isCanRwd() const;
    void addPush();
    void startTimeRwd();
    void endTimeRwd(Dictionary* answer);
    int cargoTime = 0;
    std::string cargoText;
    bool isCargoOn = false;

    void flyReward(const Array* rewards, bool up);
    void flyToolReward(const Array* items, bool up);

private:
    bool isLastDayTaken() const { return isSignedIn && currentDay == static_cast<int>(signInRows.size()); }
    void takeOnlineTime(const Dictionary* online);

    std::vector<int> m_steps;
    int m_onlineSeconds = 0, m_onlineStamp = 0;
};

inline PortActController* port() { return PortActController::getInstance(); }

}

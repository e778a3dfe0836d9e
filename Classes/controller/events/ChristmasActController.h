/*
 * Declares the state of a seasonal event with login gifts, an exchange of socks, and snowballs.
 * For each of these, a start method is paired with an end method that takes the server's answer as
 * a Dictionary. What the answers bring is kept in public fields, which screens can read directly.
 * `phaseTimes` holds times by name, and the getters for start, snow and end ask `phaseTime` for
 * one such name each.
 */
#pragma once

#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Controller for the Christmas and New Year event. Unused in the game.
class ChristmasActController : public Object {
public:
    static constexpr int socksId = itemIds::socks, loginDays = 14;
    // The numbers follow on from 1, so Announced is 2 and Over is 7. A phase put in the middle
    // shifts the later ones, and 0 stands for no phase.
    enum Phase { Unannounced = 1, Announced, Socks, SnowAnnounced, Snow, Ending, Over };
    /// Values of the notification "christmas.data.init".
    enum Data { LoginData = 1, SnowData, SocksData };

    static ChristmasActController* getInstance();
    static void purgeData();

    void startGetActTime();
    void endGetActTime(const Dictionary* answer);
    int checkActState() const;
    int getStartTime() const { return phaseTime("checkInStartTime"); }
    int getSnowTime() const { return phaseTime("snowBallStartTime"); }
    int getEndTime() const { return phaseTime("checkInEndTime"); }
    std::map<std::string, int> phaseTimes;

    void startGetLogin14Day(const Outcome& outcome = {});
    void endGetLogin14Day(const Dictionary* answer);
    void startGetLogin14RD(const Outcome& outcome = {});
    void endGetLogin14RD(const Dictionary* answer);
    bool isNewDay() const;
    int currentDay = 0;  // number of days whose gift has been claimed
    bool isTodayTaken = false;
    std::map<int, Ref<Array>> loginRewards;

    void startGetExchangeData(int notify, const Outcome& outcome = {});
    void endGetExchangeData(const Dictionary* answer, int notify);
    /// Exchanges socks for the level's rewards.
    void startExchange(int level);
    void endExchange(const Dictionary* answer);
    void pushSocksMsg(const Dictionary* push);
    int socksRefreshTime = 0, socksLevel = 0;
    std::string socksHistory;
    std::map<int, SocksExInfo> socksRows;

    void startGetSnowActData(int notify, const Outcome& outcome = {});
    void endGetSnowActData(const Dictionary* answer);
    struct SnowBall {
        // A 32-bit int of milliseconds overflows after about 24.8 days, so the time is held in a
        // double.
        double refreshTime = 0;  // milliseconds
        int level = 0, maxThrowCount = 0, todayThrowCount = 0, free = 0, exp = 0, remainGold = 0;
        int goldCostRecover = 0, goldThrowMultiply = 0, goldCostThrow = 0, resourceType = 0, resourceNum = 0;
        // Holds five values. Because the order is reversed, the last element of a five-element
        // "expArr" belongs at index 0.
        int expThresholds[5] = {};  // the server's "expArr", in reverse order
    } snow;

private:
    int phaseTime(const std::string& phase) const;

    int m_loginDataTime = 0, m_snowNotify = 0;
    bool m_isExchanging = false;
};

inline ChristmasActController* christmas() { return ChristmasActController::getInstance(); }

}

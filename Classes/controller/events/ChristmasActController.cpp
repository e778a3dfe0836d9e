/*
 * Keeps the client's state of a Christmas event: its phase times, daily gifts, an exchange of
 * socks and a snowball game. The methods work in pairs: one whose name begins with "start" sends a
 * command, and its counterpart with "end" stores the answer and in some cases posts a message for
 * the screens. Messages pushed by the server extend the history of the exchange between these
 * answers. checkActState derives the phase from the stored times and the clock, so it depends on
 * endGetActTime having run.
 */
#include "Classes/controller/events/ChristmasActController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/command/events/SeasonalCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/net/PushBase.h"

namespace game {

namespace {
ChristmasActController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&ChristmasActController::purgeData);

struct ChristmasPush {
    static void handleResponse(Dictionary* push) { christmas()->pushSocksMsg(CCCommonUtils::castDict(push->objectForKey("params"))); }
};
const PushEntry s_push("push.sock.new", &ChristmasPush::handleResponse);

// The server sends milliseconds: 1500000 becomes 1500 before worldSeconds converts it. A negative
// result becomes 0, which phaseTime also returns for an unknown time.
int secondsOf(const Dictionary* data, const char* key) { return std::max(0, worldSeconds(data->longForKey(key) / 1000)); }
}

ChristmasActController* ChristmasActController::getInstance() {
    if (!s_instance) s_instance = new ChristmasActController;
    return s_instance;
}

void ChristmasActController::purgeData() {
    // The plain pointer owns the reference from new, so it must be released by hand.
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

// Phases

void ChristmasActController::startGetActTime() { (new ChristmasActTimeCommand)->sendAndRelease(); }

void ChristmasActController::endGetActTime(const Dictionary* answer) {
    // Times that the answer lacks keep their earlier values.
    for (const char* key : {"entireStartPreviewTime", "snowBallStartPreviewTime", "snowBallStartTime", "snowBallEndTime",
                            "checkInStartTime", "checkInEndTime", "sockStartTime", "sockEndTime", "entireEndPreviewTime"})
        if (answer->has(key)) phaseTimes[key] = secondsOf(answer, key);
}

int ChristmasActController::phaseTime(const std::string& phase) const {
    const auto time = phaseTimes.find(phase);
    return time == phaseTimes.end() ? 0 : time->second;
}

int ChristmasActController::checkActState() const {
    int phase = Unannounced;
    // The names must stay in the order of the phases, since the loop counts the times already
    // reached and stops at the first one still ahead. If only the first two have been reached, the
    // result is two steps after Unannounced. A time not received is 0 and counts as reached, so
    // without data the loop runs through all six.
    for (const char* end : {"entireStartPreviewTime", "checkInStartTime", "snowBallStartPreviewTime", "snowBallStartTime",
                            "entireEndPreviewTime", "checkInEndTime"}) {
        if (now() < phaseTime(end)) break;
        ++phase;
    }
    return phase;
}

// Gifts of the fourteen days

void ChristmasActController::startGetLogin14Day(const Outcome& outcome) { (new ChristmasLogin14Command)->sendAndRelease(outcome); }

void ChristmasActController::endGetLogin14Day(const Dictionary* answer) {
    if (!answer) return;
    currentDay = answer->intForKey("currentDay");
    isTodayTaken = answer->intForKey("isValid") != 0;
    m_loginDataTime = now();
    loginRewards.clear();
    for (const Dictionary* row : rowsUnder(answer, "loginReward")) loginRewards[row->intForKey("day")] = row->arrayForKey("reward");
}

// Until the gifts have been loaded the stored time is 0, and no day counts as new.
bool ChristmasActController::isNewDay() const { return m_loginDataTime > 0 && isAnotherDayThan(m_loginDataTime); }

void ChristmasActController::startGetLogin14RD(const Outcome& outcome) { (new ChristmasLogin14CheckInCommand)->sendAndRelease(outcome); }

void ChristmasActController::endGetLogin14RD(const Dictionary* answer) {
    // After an error, the day and the flag keep their values.
    if (SeasonalCommand::hintError(answer)) return;
    SeasonalCommand::takeReward(answer);
    currentDay = std::min(answer->intForKey("day"), loginDays);
    isTodayTaken = true;
    post("christmas.loginRd.end", Integer::create(currentDay));
}

// Exchange of socks

void ChristmasActController::startGetExchangeData(int notify, const Outcome& outcome) {
    (new ChristmasExchangeInitCommand(notify))->sendAndRelease(outcome);
}

void ChristmasActController::endGetExchangeData(const Dictionary* answer, int notify) {
    if (const Dictionary* sock = answer->dictForKey("sock")) {
        socksRows.clear();
        socksRefreshTime = secondsOf(sock, "refreshTime");
        socksLevel = sock->intForKey("level");
        for (const Dictionary* row : rowsUnder(sock, "rewards")) socksRows.insert_or_assign(row->intForKey("level"), SocksExInfo(row));
    }
    socksHistory = answer->stringForKey("history");
    if (notify == 1) post("christmas.scoks.exchange");
}

void ChristmasActController::startExchange(int level) {
    // Ignores a further exchange while one is running; the outcome below ties the flag to the
    // request.
    if (m_isExchanging) return;
    const auto row = socksRows.find(level);
    const int price = row == socksRows.end() ? 0 : row->second.needNum;
    (new ChristmasExchangeCommand(level, price))->sendAndRelease(Outcome(this).raising(m_isExchanging));
}

void ChristmasActController::endExchange(const Dictionary* answer) {
    if (SeasonalCommand::hintError(answer)) return;
    socksLevel = answer->intForKey("level");
    // The answer may bring new rows. Passing 0 suppresses the message there, so that it is posted
    // once, after the reward has been taken.
    if (answer->has("sock")) endGetExchangeData(answer, 0);
    SeasonalCommand::takeReward(answer);
    post("christmas.scoks.exchange");
}

void ChristmasActController::pushSocksMsg(const Dictionary* push) {
    // "|" separates the entries: "a" followed by "b" becomes "a|b".
    if (push->has("msg")) socksHistory += "|" + push->stringForKey("msg");
}

// Snowball game

void ChristmasActController::startGetSnowActData(int notify, const Outcome& outcome) {
    // Stored here because the command doesn't carry it. endGetSnowActData reads and resets it, so
    // later answers don't post "christmas.data.init" again unasked.
    m_snowNotify = notify;
    (new SnowBallActivityGetCommand)->sendAndRelease(outcome);
}

void ChristmasActController::endGetSnowActData(const Dictionary* answer) {
    take(answer, "goldCostRecover", snow.goldCostRecover);
    take(answer, "maxThrowCount", snow.maxThrowCount);
    if (const Dictionary* ball = answer->dictForKey("snowBall")) {
        take(ball, "todayThrowCount", snow.todayThrowCount);
        take(ball, "curLevel", snow.level);
    }
    take(answer, "refreshTime", snow.refreshTime);
    take(answer, "goldThrowMultiply", snow.goldThrowMultiply);
    take(answer, "goldCostThrow", snow.goldCostThrow);
    take(answer, "resourceType", snow.resourceType);
    take(answer, "resourceNum", snow.resourceNum);
    take(answer, "free", snow.free);
    take(answer, "m_exp", snow.exp);
    if (Dictionary* resources = answer->dictForKey("resource")) data()->resourceInfo.setResourceData(resources);
    if (answer->has("remainGold")) {
        // The answer holds the new balance, not a difference, so it overwrites the player's gold.
        data()->playerInfo.gold = snow.remainGold = answer->intForKey("remainGold");
        post("city_resources_update");
    }
    // The list is stored in reverse: 10, 20, 30, 40, 50 becomes 50, 40, 30, 20, 10. The loop
    // expects five entries.
    if (const Array* gains = answer->arrayForKey("expArr"))
        for (int i = 0; i < 5; ++i) snow.expThresholds[i] = gains->intAt(4 - i);
    post("christmas.snow.end");
    if (std::exchange(m_snowNotify, 0) == 1) post("christmas.data.init", Integer::create(SnowData));
}

}

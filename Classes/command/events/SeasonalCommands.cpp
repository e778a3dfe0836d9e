/*
 * Applies the replies of the Christmas, port and April Fool's Day commands. Each handler gives the
 * reply to its season's controller, which keeps the data, and some then post a message so that
 * listeners can refresh. The two exchanges that cost items first deduct the price from the local
 * item count and then let the controller process the reply.
 */
#include "Classes/command/events/SeasonalCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/events/AprilFoolActController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"

namespace game {

namespace {
// Both April Fool commands send this type, so that the information and the reward concern the same
// activity.
constexpr int aprilFoolType = 5;

// addTool gets the new total, not a difference: with 10 items and a `count` of 3, it is passed 7.
void pay(int itemId, int count) { items()->addTool(itemId, toolInfo(itemId).getCNT() - count); }
}

// Uses the error code itself as the id of the hint's text. Returns false and shows nothing if the
// code is empty, so a caller can tell whether the player was informed.
bool SeasonalCommand::hintError(const Dictionary* answer) {
    const std::string code = answer->stringForKey("errorCode");
    if (!code.empty()) flyHintById(code);
    return !code.empty();
}

void SeasonalCommand::takeReward(const Dictionary* answer) {
    // This call also applies the reward, so it must run even when there turns out to be no text to
    // show.
    const std::string text = prizes()->applyAndDescribe(answer->arrayForKey("reward"));
    if (!text.empty()) showHint(text);
}

void SeasonalCommand::handleError(Dictionary* params) {
    hintError(params);
    CommandBase::handleError(params);
}

// Christmas

void ChristmasLogin14Command::handleAnswer(Dictionary* params) {
    christmas()->endGetLogin14Day(params);
    // The list is checked after the controller has processed the reply. If it is still empty,
    // listeners aren't told that login data is ready.
    if (!christmas()->loginRewards.empty()) post("christmas.data.init", Integer::create(ChristmasActController::LoginData));
}

void ChristmasLogin14CheckInCommand::handleAnswer(Dictionary* params) { christmas()->endGetLogin14RD(params); }

void ChristmasActTimeCommand::handleAnswer(Dictionary* params) { christmas()->endGetActTime(params); }

void ChristmasExchangeInitCommand::handleAnswer(Dictionary* params) {
    christmas()->endGetExchangeData(params, m_notify);
    // The controller gets `m_notify` in any case, but this message is posted only for 0.
    if (m_notify == 0) post("christmas.data.init", Integer::create(ChristmasActController::SocksData));
}

void ChristmasExchangeCommand::handleAnswer(Dictionary* params) {
    // The price is deducted when the exchange is answered, not when it is sent, so a refusal
    // leaves the local count alone. It comes before endExchange, which therefore already works
    // with the reduced count.
    pay(ChristmasActController::socksId, m_price);
    christmas()->endExchange(params);
}

// The presence of "errorCode" decides, not its value.
bool SnowBallCommand::isRefusal(const Dictionary* params) const { return params->has("errorCode"); }

void SnowBallCommand::handleAnswer(Dictionary* params) {
    // The base class runs first here, so anything it triggers still sees the controller's data
    // from before this reply.
    CommandBase::handleAnswer(params);
    christmas()->endGetSnowActData(params);
}

// The port

void DailyRewardInitCommand::handleAnswer(Dictionary* params) { port()->endGetDailyRwdData(params); }

void TimeExchangeInitCommand::handleAnswer(Dictionary* params) { port()->endGetExchangeData(params, m_notify); }

DailyRewardCheckInCommand::DailyRewardCheckInCommand(bool vip, int num, int newNum, int oldNum) : PortClaimCommand("signIn.reward") {
    putParam("vip", vip ? 1 : 0);
    putParam("num", num);
    putParam("newNum", newNum);
    putParam("oldNum", oldNum);
}

// Whether this was a VIP claim is read back from the request, where the constructor stored 1 or 0,
// so the reply needn't repeat it.
void DailyRewardCheckInCommand::handleAnswer(Dictionary* params) { port()->endGetCheckInRwd(params, getMsgContent()->boolForKey("vip")); }

TimeExchangeCommand::TimeExchangeCommand(int minutes, int onlineSeconds) : PortClaimCommand("online.reward") {
    putParam("online", minutes);
    putParam("time", onlineSeconds);
}

void TimeExchangeCommand::handleAnswer(Dictionary* params) { port()->endExchange(params); }

void TimeRwdCommand::handleAnswer(Dictionary* params) { port()->endTimeRwd(params); }

// April Fool's Day

AprilFoolActCommand::AprilFoolActCommand() : SeasonalCommand("activity.exchange.info") { putParam("type", aprilFoolType); }

void AprilFoolActCommand::handleAnswer(Dictionary* params) { AprilFoolActController::shared()->parseData(params); }

AprilFoolRewardCommand::AprilFoolRewardCommand(int level, int price) : SeasonalCommand("activity.exchange.reward"), m_price(price) {
    putParam("type", aprilFoolType);
    putParam("level", level);
}

void AprilFoolRewardCommand::handleAnswer(Dictionary* params) {
    // `m_price` was fixed when the command was created, so the deduction matches the price at that
    // moment even if the controller's data has changed since.
    pay(AprilFoolActController::itemId, m_price);
    AprilFoolActController::shared()->exchangeRewardBack(params);
}

}

#pragma once

// The named commands of Christmas, the port and April Fool's Day.

#include "Classes/command/events/TolerantCommand.h"

namespace game {

/// Hands the answer to its controller; a refusal shows as a hint.
class SeasonalCommand : public TolerantCommand {
public:
    using TolerantCommand::TolerantCommand;
    /// Shows the answer's error, if it has one.
    static bool hintError(const engine::Dictionary* answer);
    /// Applies the answer's "reward" and tells the player.
    static void takeReward(const engine::Dictionary* answer);

protected:
    void handleError(engine::Dictionary* params) override;
};

/// Asks for the fourteen daily gifts.
class ChristmasLogin14Command : public SeasonalCommand {
public:
    ChristmasLogin14Command() : SeasonalCommand("login14.info") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Takes today's gift.
class ChristmasLogin14CheckInCommand : public SeasonalCommand {
public:
    ChristmasLogin14CheckInCommand() : SeasonalCommand("login14.checkin") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Asks when the Christmas events run.
class ChristmasActTimeCommand : public SeasonalCommand {
public:
    ChristmasActTimeCommand() : SeasonalCommand("christmas.tree") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Asks what the socks can be exchanged for.
class ChristmasExchangeInitCommand : public SeasonalCommand {
public:
    explicit ChristmasExchangeInitCommand(int notify) : SeasonalCommand("christmas.exchange.init"), m_notify(notify) {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_notify;
};

/// Exchanges socks for a level's rewards.
class ChristmasExchangeCommand : public SeasonalCommand {
public:
    ChristmasExchangeCommand(int level, int price) : SeasonalCommand("christmas.exchange"), m_price(price) { putParam("level", level); }

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_price;
};

/// Who asked hears of the answer before the controller does. A refusal shows no hint, and is told by an empty "errorCode" as well.
class SnowBallCommand : public SeasonalCommand {
public:
    using SeasonalCommand::SeasonalCommand;

private:
    bool isRefusal(const engine::Dictionary* params) const override;
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override { CommandBase::handleError(params); }
};

/// Asks how the snowball game stands.
class SnowBallActivityGetCommand : public SnowBallCommand {
public:
    SnowBallActivityGetCommand() : SnowBallCommand("snowball.get") {}
};

/// Throws a snowball.
class SnowBallActivityThrowCommand : public SnowBallCommand {
public:
    explicit SnowBallActivityThrowCommand(int withGold) : SnowBallCommand("snowball.throw") { putParam("gold", withGold); }
};

/// Pays gold in the snowball game.
class SnowBallActivityBuyCommand : public SnowBallCommand {
public:
    explicit SnowBallActivityBuyCommand(int price) : SnowBallCommand("snowball.buy") { putParam("gold", price); }
};

/// Asks for the days of the port's sign-in.
class DailyRewardInitCommand : public SeasonalCommand {
public:
    DailyRewardInitCommand() : SeasonalCommand("signIn.info") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Asks for the chests that time online earns.
class TimeExchangeInitCommand : public SeasonalCommand {
public:
    explicit TimeExchangeInitCommand(int notify) : SeasonalCommand("online.info"), m_notify(notify) {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_notify;
};

/// A claim at the port, whose controller reads refusals as well.
class PortClaimCommand : public SeasonalCommand {
public:
    using SeasonalCommand::SeasonalCommand;

private:
    void handleError(engine::Dictionary* params) override { handleAnswer(params); }
};

/// Takes a gift of the sign-in.
class DailyRewardCheckInCommand : public PortClaimCommand {
public:
    DailyRewardCheckInCommand(bool vip, int num, int newNum, int oldNum);

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Exchanges minutes online for a chest.
class TimeExchangeCommand : public PortClaimCommand {
public:
    TimeExchangeCommand(int minutes, int onlineSeconds);

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Takes the cargo.
class TimeRwdCommand : public PortClaimCommand {
public:
    TimeRwdCommand() : PortClaimCommand("cargo.reward") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Asks what April Fool's Day offers.
class AprilFoolActCommand : public SeasonalCommand {
public:
    AprilFoolActCommand();

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Exchanges the event's items for a level's reward.
class AprilFoolRewardCommand : public SeasonalCommand {
public:
    AprilFoolRewardCommand(int level, int price);

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_price;
};

}

#pragma once

// Named commands for Christmas, the port and April Fool's Day. The game does not open the screens that send them.

#include "Classes/command/events/TolerantCommand.h"

namespace game {

/// Base class of the seasonal events' commands. By default, a refusal is shown as a hint.
class SeasonalCommand : public TolerantCommand {
public:
    using TolerantCommand::TolerantCommand;
    /// Shows the answer's error as a hint. Returns false if the answer has no error.
    static bool hintError(const engine::Dictionary* answer);
    /// Adds the answer's "reward" to the player's possessions and shows it as a hint.
    static void takeReward(const engine::Dictionary* answer);

protected:
    void handleError(engine::Dictionary* params) override;
};

/// Requests the daily gifts of Christmas. Unused in the game.
class ChristmasLogin14Command : public SeasonalCommand {
public:
    ChristmasLogin14Command() : SeasonalCommand("login14.info") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Claims today's Christmas gift. Unused in the game.
class ChristmasLogin14CheckInCommand : public SeasonalCommand {
public:
    ChristmasLogin14CheckInCommand() : SeasonalCommand("login14.checkin") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the times of the Christmas events. Unused in the game.
class ChristmasActTimeCommand : public SeasonalCommand {
public:
    ChristmasActTimeCommand() : SeasonalCommand("christmas.tree") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the rewards for socks. Unused in the game.
class ChristmasExchangeInitCommand : public SeasonalCommand {
public:
    explicit ChristmasExchangeInitCommand(int notify) : SeasonalCommand("christmas.exchange.init"), m_notify(notify) {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_notify;
};

/// Exchanges socks for a reward. Unused in the game.
class ChristmasExchangeCommand : public SeasonalCommand {
public:
    ChristmasExchangeCommand(int level, int price) : SeasonalCommand("christmas.exchange"), m_price(price) { putParam("level", level); }

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_price;
};

/// Base class of the snowball game's commands.
class SnowBallCommand : public SeasonalCommand {
public:
    using SeasonalCommand::SeasonalCommand;

private:
    bool isRefusal(const engine::Dictionary* params) const override;
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override { CommandBase::handleError(params); }
};

/// Requests the state of the snowball game. Unused in the game.
class SnowBallActivityGetCommand : public SnowBallCommand {
public:
    SnowBallActivityGetCommand() : SnowBallCommand("snowball.get") {}
};

/// Throws snowballs. Unused in the game.
class SnowBallActivityThrowCommand : public SnowBallCommand {
public:
    explicit SnowBallActivityThrowCommand(int withGold) : SnowBallCommand("snowball.throw") { putParam("gold", withGold); }
};

/// Buys a snowball for gold. Unused in the game.
class SnowBallActivityBuyCommand : public SnowBallCommand {
public:
    explicit SnowBallActivityBuyCommand(int price) : SnowBallCommand("snowball.buy") { putParam("gold", price); }
};

/// Requests the daily rewards of the port's sign-in. Unused in the game.
class DailyRewardInitCommand : public SeasonalCommand {
public:
    DailyRewardInitCommand() : SeasonalCommand("signIn.info") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the chests for time online. Unused in the game.
class TimeExchangeInitCommand : public SeasonalCommand {
public:
    explicit TimeExchangeInitCommand(int notify) : SeasonalCommand("online.info"), m_notify(notify) {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_notify;
};

/// Base class of the commands that claim a reward at the port.
class PortClaimCommand : public SeasonalCommand {
public:
    using SeasonalCommand::SeasonalCommand;

private:
    void handleError(engine::Dictionary* params) override { handleAnswer(params); }
};

/// Claims a daily reward of the port's sign-in. Unused in the game.
class DailyRewardCheckInCommand : public PortClaimCommand {
public:
    DailyRewardCheckInCommand(bool vip, int num, int newNum, int oldNum);

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Claims a chest for time online. Unused in the game.
class TimeExchangeCommand : public PortClaimCommand {
public:
    TimeExchangeCommand(int minutes, int onlineSeconds);

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Claims the cargo of the ship. Unused in the game.
class TimeRwdCommand : public PortClaimCommand {
public:
    TimeRwdCommand() : PortClaimCommand("cargo.reward") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the offers of the April Fool exchange. Unused in the game.
class AprilFoolActCommand : public SeasonalCommand {
public:
    AprilFoolActCommand();

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Exchanges April Fool items for a reward. Unused in the game.
class AprilFoolRewardCommand : public SeasonalCommand {
public:
    AprilFoolRewardCommand(int level, int price);

private:
    void handleAnswer(engine::Dictionary* params) override;
    int m_price;
};

}

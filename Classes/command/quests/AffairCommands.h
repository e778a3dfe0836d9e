#pragma once

#include "Classes/command/quests/QuestCommands.h"

// Named commands for affairs. Unused in the game.

namespace game {

/// Sends the player's answer to an affair; see AffairInfo.
class AffairDealCommand : public ErrorDialogCommand {
public:
    AffairDealCommand(int answer, const std::string& uid);

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests new affairs. They replace the unanswered ones of one list: the player's or the alliance's (`AffairsController::Panel`).
class AffairRefreshCommand : public ErrorDialogCommand {
public:
    enum Mode { InTime = 1, ForGold = 2 };
    AffairRefreshCommand(int mode, int panel) : ErrorDialogCommand("affair.refresh"), m_mode(mode), m_panel(panel) {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
    void takeRefreshTime(const engine::Dictionary* params) const;
    int m_mode, m_panel;
};

/// Collects an affair's reward.
class AffairRewardCommand : public ErrorDialogCommand {
public:
    AffairRewardCommand(const std::string& uid, int affairType);

private:
    void handleAnswer(engine::Dictionary* params) override;
    std::string m_uid;
    int m_affairType;
};

}

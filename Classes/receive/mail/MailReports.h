#pragma once

class ExMail;

namespace engine {
class Dictionary;
}

namespace game::mailReports {

/// Adds to `row` what the inbox shows of a battle report: the opponents' names and the result.
void fillBattleSummary(const ExMail& mail, engine::Dictionary* row);
void fillBattle(const ExMail& mail, engine::Dictionary* row);
/// Adds a scouting report, and how much of it the player's watchtower has revealed.
void fillScouting(const ExMail& mail, engine::Dictionary* row);
/// Adds the notice that another player has scouted the player.
void fillScouted(const ExMail& mail, engine::Dictionary* row);

}

#pragma once

class ExMail;

namespace engine {
class Dictionary;
}

namespace game::mailReports {

/// Adds to `row` what the inbox shows of a battle report: the opponents' names and the result.
void fillBattleSummary(const ExMail& mail, engine::Dictionary* row);
void fillBattle(const ExMail& mail, engine::Dictionary* row);
/// Adds a scouting report, and how much of it the page may show at the level of the player's watchtower.
void fillScouting(const ExMail& mail, engine::Dictionary* row);
/// Adds the notice that another player has scouted the player.
void fillScouted(const ExMail& mail, engine::Dictionary* row);

}

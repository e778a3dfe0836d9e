#pragma once

class ExMail;

namespace engine {
class Dictionary;
}

namespace game::mailReports {

/// Adds the opponents and the result of a battle, for the inbox.
void fillBattleSummary(const ExMail& mail, engine::Dictionary* row);
void fillBattle(const ExMail& mail, engine::Dictionary* row);
/// Adds a scouting report, limited to what the level of the player's watchtower reveals.
void fillScouting(const ExMail& mail, engine::Dictionary* row);
/// Adds the notice that another player has scouted the player.
void fillScouted(const ExMail& mail, engine::Dictionary* row);

}

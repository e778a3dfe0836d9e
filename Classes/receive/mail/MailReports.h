#pragma once

class ExMail;

namespace engine {
class Dictionary;
}

namespace game::mailReports {

/// Who fought whom and who won, for the inbox.
void fillBattleSummary(const ExMail& mail, engine::Dictionary* row);
void fillBattle(const ExMail& mail, engine::Dictionary* row);
/// As much as the level of the player's watchtower lets him see.
void fillScouting(const ExMail& mail, engine::Dictionary* row);
/// Somebody has scouted the player.
void fillScouted(const ExMail& mail, engine::Dictionary* row);

}

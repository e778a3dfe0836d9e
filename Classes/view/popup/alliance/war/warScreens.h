#pragma once

#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/model/alliance/YuanJunInfo.h"

namespace game {

/// Functions and constants that the lists and pages of wars share.
namespace warScreens {

/// Notification that a row posts when its countdown has ended.
constexpr const char* rowEnded = "msg_update_alliance_war_cell_data";
constexpr const char* listArrived = "ALLIANCE_GET_ALLIANCE_WAR";
// Notifications from the rows of a war's page. `rowTapped` and `memberSentHome` pass a march's id, `joinTapped` passes no data.
constexpr const char *rowTapped = "msg_alliance_war_detail_cell_click", *memberSentHome = "MSG_ALLIANCE_QIANFAN",
                     *joinTapped = "alliance_detail_cell_add";

/// Values of `YuanJunInfo::index` for rows that are not marches: a free place, and the note at the end of the list.
enum RowKind { JoinRow = 2, TargetRow = 3 };

/// Value of `AllianceTeamInfo::territoryStat` for a territory under attack.
constexpr int besieged = 6;

/// The current phase of a war, and the seconds until the phase ends.
struct Phase {
    enum Kind { Gathering, Marching, Siege, Over } kind;
    int left;
    /// Returns a text with the remaining time, or "" when the war is over.
    std::string text() const;
};

Phase phaseOf(const AllianceTeamInfo& war);
bool isSiege(const AllianceTeamInfo& war);
/// Returns the id of the title that says whether the player's alliance attacks or defends itself.
const char* titleOf(const AllianceTeamInfo& war);
std::vector<Ref<AllianceTeamInfo>> warsOf(Object* answer);
/// Returns the maximum number of marches in a rally, including the bonus from the player's effects.
int memberLimit();
bool isOnItsWay(const YuanJunInfo& march);
/// Shows the picture of a city with this level in `slot`, as wide as `slot`. Parts outside of `slot` are cut off.
void showCity(Node* slot, int level);
/// Fades out the tapped area, then closes all screens, shows the tile on the map and opens its menu. Unused in the game.
void blinkAndJump(Node* area, int tile);

}

}

#pragma once

#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/model/alliance/YuanJunInfo.h"

namespace game {

/// What the lists and pages of wars do alike.
namespace warScreens {

/// Posted by a row whose countdown is over.
constexpr const char* rowEnded = "msg_update_alliance_war_cell_data";
constexpr const char* listArrived = "ALLIANCE_GET_ALLIANCE_WAR";
// Posted by the rows of a war's page: with a march's id, with a player's, and with nothing
constexpr const char *rowTapped = "msg_alliance_war_detail_cell_click", *memberSentHome = "MSG_ALLIANCE_QIANFAN",
                     *joinTapped = "alliance_detail_cell_add";

/// `YuanJunInfo::index` of the rows that are no march.
enum RowKind { JoinRow = 2, TargetRow = 3 };

/// The state of a territory under attack.
constexpr int besieged = 6;

/// What a war is doing, and for how many seconds yet.
struct Phase {
    enum Kind { Gathering, Marching, Siege, Over } kind;
    int left;
    /// With the time; "" when it is over.
    std::string text() const;
};

Phase phaseOf(const AllianceTeamInfo& war);
bool isSiege(const AllianceTeamInfo& war);
/// The wars of an answer.
std::vector<Ref<AllianceTeamInfo>> warsOf(Object* answer);
/// How many marches a rally takes.
int memberLimit();
/// With what the player's effects add.
int raisedMemberLimit();
bool isOnItsWay(const YuanJunInfo& march);
/// Fills the node's size with a city of this level.
void showCity(Node* slot, int level);
/// Dims the area for a moment, then shows the tile on the map with its popup.
void blinkAndJump(Node* area, int tile);

}

}

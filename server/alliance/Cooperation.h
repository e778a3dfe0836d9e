#pragma once

#include <vector>

#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/alliance/Cooperation.pb.h"
#include "server/world/Battle.h"

/// What help, supplies and wars share.
namespace server::alliances {

/// Empty again whenever the player has changed his alliance.
kept::Cooperation& cooperation(Session& session);
/// The neighbours in the player's alliance, but for those who have not been seen for long.
std::vector<ExLiteUser> allies(Session& session);
bool isAlly(Session& session, const ExWorldPoint& tile);
/// The table's row for the level at which the player has this building.
const Row& buildingRow(Session& session, int type);

/// A neighbour's soldiers, setting out now.
ExWorldMarch marchOf(Session& session, const ExLiteUser& lord, const ExWorldPoint& target, int type, int seconds);
ExWorldMarch4Aln briefly(const ExWorldMarch& march);
int headCount(const Soldiers& soldiers);
/// The allies' soldiers in the player's city; in Supplies.cpp.
const google::protobuf::RepeatedPtrField<ExWorldMarch>& guards(Session& session);
/// False when no ally's march with this id is there.
bool sendGuardHome(Session& session, int marchId);
/// How many soldiers of others this neighbour's city takes.
int roomForGuards(const ExLiteUser& lord);

/// Clients know the own side of a war's result by the tag that the alliance has today; in Wars.cpp.
void retagResults(Realm& realm, const kept::Alliance& alliance, const std::string& oldTag);

/// Numbers as members of a JSON object, without its braces.
std::string fields(const std::vector<std::pair<std::string, std::int64_t>>& numbers);

}

#pragma once

#include <vector>

#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/alliance/Cooperation.pb.h"
#include "server/world/Battle.h"

/// State and functions that alliance help, supplies, wars, shop and research share.
namespace server::alliances {

/// Returns the state that the player shares with his alliance. Most of it is reset when he changes his alliance.
kept::Cooperation& cooperation(Session& session);
/// Returns the neighbours in the player's alliance, except those who have not been seen for a week.
std::vector<ExLiteUser> allies(Session& session);
bool isAlly(Session& session, const ExWorldPoint& tile);
/// Returns the row of the table "building" for this building type, at the highest level that the player has of it.
const Row& buildingRow(Session& session, int type);

/// Returns a march of a neighbour that sets out now.
ExWorldMarch marchOf(Session& session, const ExLiteUser& lord, const ExWorldPoint& target, int type, int seconds);
ExWorldMarch4Aln briefly(const ExWorldMarch& march);
int headCount(const Soldiers& soldiers);
/// Returns the allies' marches that guard the player's city; defined in Supplies.cpp.
const google::protobuf::RepeatedPtrField<ExWorldMarch>& guards(Session& session);
/// Sends an ally's guards home from the player's city; false if no such march has this id.
bool sendGuardHome(Session& session, int marchId);
/// Returns how many soldiers of allies this neighbour's city can take in.
int roomForGuards(const ExLiteUser& lord);

/// Updates the alliance's tag in past war results, because clients recognise their own side by it; defined in Wars.cpp.
void retagResults(Realm& realm, const kept::Alliance& alliance, const std::string& oldTag);

}

#pragma once

#include <string>

#include "server/Hooks.h"
#include "server/alliance/Alliances.pb.h"

class DseAllianceOpt;
class ExWorldPoint;

/// The realm's alliances: who belongs to which, and what he may do there.
namespace server::alliances {

enum Rank { Recruit = 1, Veteran = 3, Officer = 4, Leader = 5 };

/// Ids of the texts that the client shows.
enum AllianceRefusal {
    InNone = 1301,
    InOneAlready,
    NoSuchAlliance,
    NoRight,
    Full,
    NoMember,
    RankFull,
    UnfitName,
    NotAsked,
    LeaderIsAround,
    Blocked,
    NoRoom = 1320,
    TooLateForRally
};

constexpr int mostMembers = 50;

/// Adds help and wars to the answer that tells a member the state of his alliance.
using OnNews = Hook<struct News, Session&, DseAllianceOpt&>;

// Each null when there is none
kept::Alliance* find(Realm& realm, int id);
kept::Alliance* allianceOf(Realm& realm, const std::string& uid);
kept::Alliance* own(Session& session);
ExLiteUser* findMember(kept::Alliance& alliance, const std::string& uid);

/// 0 outside an alliance.
int ownRank(Session& session);
/// Granted, or why the player lacks this right of the table "alliancerights".
int checkRight(Session& session, const std::string& right);

/// Without members yet.
kept::Alliance& add(Realm& realm, const ExAllianceBase& base);
/// Ends his applications and invitations everywhere.
void admit(Realm& realm, kept::Alliance& alliance, ExLiteUser lord, int rank = Recruit);
void dismiss(Realm& realm, kept::Alliance& alliance, std::string uid);
/// Unseen for a week; such a leader can be replaced.
bool isLongAway(const ExLiteUser& lord);

// As the wire tells them
ExLiteUser lordOf(const PlayerState& player);
/// A player, or a neighbour with what his alliance knows of him; without a name when nobody has this id.
ExLiteUser lordWithId(Realm& realm, const std::string& uid);
/// "" when no player or neighbour bears this name.
std::string uidOfLordNamed(const Realm& realm, const std::string& name);
/// All whom searches find and rankings count, in an alliance or not.
std::vector<ExLiteUser> everybody(const Realm& realm);
void describe(const kept::Alliance& alliance, ExAlliance& record);
void describe(const kept::Alliance& alliance, ExAllianceLite& record);
/// The lord's alliance and his rank in it; nothing when he has none.
void fillMembership(Realm& realm, const std::string& uid, ExUserAlliance& membership);
/// Adds the alliance of the lord who holds the tile.
void markTile(Realm& realm, ExWorldPoint& tile);
void fillApplications(Session& session, ExUserAlliance& membership);

// Lists of lords and of candidates, by user id
inline const std::string& uidOf(const ExLiteUser& lord) { return lord.userid(); }
inline const std::string& uidOf(const kept::Candidate& candidate) { return candidate.lord().userid(); }

template <class Entry>
const Entry* entryOf(const google::protobuf::RepeatedPtrField<Entry>& list, const std::string& uid) {
    for (const Entry& entry : list)
        if (uidOf(entry) == uid) return &entry;
    return nullptr;
}

/// False when he is not in the list.
template <class Entry>
bool strike(google::protobuf::RepeatedPtrField<Entry>* list, const std::string& uid) {
    const auto found = std::find_if(list->begin(), list->end(), [&](const Entry& entry) { return uidOf(entry) == uid; });
    if (found == list->end()) return false;
    list->erase(found);
    return true;
}

/// Unless he stands there already.
void enlist(google::protobuf::RepeatedPtrField<kept::Candidate>* list, const ExLiteUser& lord);
std::string lowerCase(std::string text);

}

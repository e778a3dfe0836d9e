#pragma once

#include <string>
#include <vector>

#include "server/Hooks.h"
#include "server/alliance/Alliances.pb.h"

class DseAllianceOpt;
class ExWorldPoint;

/// The realm's alliances, their members and the members' rights.
namespace server::alliances {

enum Rank { Recruit = 1, Veteran = 3, Officer = 4, Leader = 5 };

/// Reasons to refuse a request, as ids of the texts that the client shows.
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
    TooLateForRally,
    RallyHasSetOff
};

constexpr int mostMembers = 50;

/// Numbers of the values in the constants "alliance_cost".
enum Cost { NamePrice = 1, TagPrice, FlagPrice, FoundingPrice = 5, FreeFoundingLevel, LeadershipPrice };
/// Returns the value with this number; defined in AllianceSettings.cpp.
int cost(Cost which);

/// Lets features add their data, such as help and wars, to the answer that describes the player's alliance.
using OnNews = Hook<struct News, Session&, DseAllianceOpt&>;

// These four functions return null if there is no such alliance or member.
kept::Alliance* find(Realm& realm, int id);
kept::Alliance* allianceOf(Realm& realm, const std::string& uid);
kept::Alliance* own(Session& session);
ExLiteUser* findMember(kept::Alliance& alliance, const std::string& uid);

/// The player's rank in his alliance; 0 if he has none.
int ownRank(Session& session);
/// Returns `Granted` if the player has this right of the table "alliancerights", or else the reason for the refusal.
int checkRight(Session& session, const std::string& right);

// An alliance has members from one kingdom only.
int kingdomOfAlliance(const kept::Alliance& alliance);
std::vector<const kept::Alliance*> alliancesIn(const Realm& realm, int kingdom);
/// Returns those of the kingdom's `neighbours` who have no alliance.
std::vector<const ExLiteUser*> lonersIn(const Realm& realm, int kingdom);
/// Returns all lords of this kingdom that searches and rankings cover, in an alliance or not.
std::vector<ExLiteUser> everybodyIn(const Realm& realm, int kingdom);

/// Adds an alliance without members.
kept::Alliance& add(Realm& realm, int kingdom, const ExAllianceBase& base);
/// Removes the lord from all alliances' lists of candidates.
void endCandidacies(Realm& realm, const std::string& uid);
/// Makes a lord a member, and ends his candidacies.
void admit(Realm& realm, kept::Alliance& alliance, ExLiteUser lord, int rank = Recruit);
void dismiss(Realm& realm, kept::Alliance& alliance, const std::string& uid);
/// Whether the lord has not been seen for a week. A leader who is away so long can be replaced.
bool isLongAway(const ExLiteUser& lord);

// Lords and alliances as protocol messages
ExLiteUser lordOf(const PlayerState& player);
/// Returns the player or neighbour with this id. Members of an alliance come with their rank and last log-in. If nobody has this id, the
/// name is "".
ExLiteUser lordWithId(Realm& realm, const std::string& uid);
/// Returns the user id of the player or neighbour with this name; "" if there is none.
std::string uidOfLordNamed(const Realm& realm, const std::string& name);
void describe(const kept::Alliance& alliance, ExAlliance& record);
void describe(const kept::Alliance& alliance, ExAllianceLite& record);
/// Fills in the lord's alliance and his rank in it; leaves the message empty if he has none.
void fillMembership(Realm& realm, const std::string& uid, ExUserAlliance& membership);
/// Adds to a map tile the alliance of the lord who holds it.
void markTile(Realm& realm, ExWorldPoint& tile);
void fillApplications(Session& session, ExUserAlliance& membership);

// Functions for lists of lords and lists of candidates
inline const std::string& uidOf(const ExLiteUser& lord) { return lord.userid(); }
inline const std::string& uidOf(const kept::Candidate& candidate) { return candidate.lord().userid(); }

template <class Entry>
const Entry* entryOf(const google::protobuf::RepeatedPtrField<Entry>& list, const std::string& uid) {
    for (const Entry& entry : list)
        if (uidOf(entry) == uid) return &entry;
    return nullptr;
}

/// Removes a lord from the list; false if he is not in it.
template <class Entry>
bool strike(google::protobuf::RepeatedPtrField<Entry>* list, const std::string& uid) {
    const auto found = std::find_if(list->begin(), list->end(), [&](const Entry& entry) { return uidOf(entry) == uid; });
    if (found == list->end()) return false;
    list->erase(found);
    return true;
}

/// Adds a lord to the list, unless he is already in it.
void enlist(google::protobuf::RepeatedPtrField<kept::Candidate>* list, const ExLiteUser& lord);

}

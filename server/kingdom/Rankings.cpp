// The kingdom's rankings of lords and alliances.
#include <algorithm>

#include "DceSimpleRank.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseSimpleRank.pb.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/world/OwnCity.h"

namespace server {

namespace {
// These numbers are what the request's type is compared with, and `tellRanking` takes every type
// up to `AlliancesByKills` as a ranking of alliances. Keep the alliance kinds first, and don't
// renumber the others.
enum Kind { AlliancesByPower, AlliancesByKills, PlayersByPower, PlayersByKills, PlayersByCastle, PlayersByLevel };
constexpr size_t listed = 50;

// Looks the player up with `find`, so that asking about a neighbour doesn't add him to the realm's
// players. A neighbour's kills come from the profile that `fillNeighbour` writes.
int killsOf(const Realm& realm, const std::string& uid) {
    if (const auto player = realm.players.find(uid); player != realm.players.end()) return player->second.of<ExUserArea>().armykill();
    DseGetUserInfo profile;
    fillNeighbour(uid, profile);
    return profile.lord().armykill();
}

// For the alliance kinds, this is one member's share of the sum. `AlliancesByPower` and any
// unknown type fall through to the lord's power.
int scoreOf(const Realm& realm, const ExLiteUser& lord, int kind) {
    switch (kind) {
        case PlayersByKills:
        case AlliancesByKills: return killsOf(realm, lord.userid());
        case PlayersByCastle: return lord.citylv();
        case PlayersByLevel: return lord.level();
        default: return lord.power();
    }
}

/// Returns the lords in the order of a ranking. With equal scores, the one with more power comes first.
std::vector<ExRankData> rankLords(Realm& realm, int kingdom, int kind) {
    std::vector<ExLiteUser> lords = alliances::everybodyIn(realm, kingdom);
    // Pairs compare their first halves first, so power decides only between equal scores. Lords
    // who are equal in both keep the order of `everybodyIn`, because the sort is stable.
    const auto standing = [&](const ExLiteUser& lord) { return std::pair(scoreOf(realm, lord, kind), lord.power()); };
    std::stable_sort(lords.begin(), lords.end(), [&](const auto& a, const auto& b) { return standing(a) > standing(b); });
    std::vector<ExRankData> rows(lords.size());
    for (size_t i = 0; i < lords.size(); ++i) {
        rows[i].mutable_user()->set_userid(lords[i].userid());
        rows[i].mutable_user()->set_nickname(lords[i].nickname());
        rows[i].mutable_user()->set_pic(lords[i].pic());
        rows[i].set_score(scoreOf(realm, lords[i], kind));
        if (const kept::Alliance* alliance = alliances::allianceOf(realm, lords[i].userid()))
            alliances::describe(*alliance, *rows[i].mutable_aln());
    }
    return rows;
}

std::vector<ExRankData> rankAlliances(const Realm& realm, int kingdom, int kind) {
    std::vector<ExRankData> rows;
    for (const kept::Alliance* alliance : alliances::alliancesIn(realm, kingdom)) {
        int score = 0;
        // An alliance's score is the sum over its members: two members with 300 and 200 kills give
        // 500.
        for (const ExLiteUser& member : alliance->members()) score += scoreOf(realm, member, kind);
        rows.emplace_back().set_score(score);
        alliances::describe(*alliance, *rows.back().mutable_aln());
    }
    std::stable_sort(rows.begin(), rows.end(), [](const ExRankData& a, const ExRankData& b) { return a.score() > b.score(); });
    return rows;
}

int tellRanking(Session& session, const DceSimpleRank& request, DseSimpleRank& reply) {
    const bool ranksAlliances = request.type() <= AlliancesByKills;
    const std::string& self = session.player().uid;
    const kept::Alliance* own = alliances::own(session);
    const int kingdom = kingdomOf(session.player());
    std::vector<ExRankData> rows =
        ranksAlliances ? rankAlliances(session.realm(), kingdom, request.type()) : rankLords(session.realm(), kingdom, request.type());
    // Runs through all rows, not just the listed ones, so that a player in place 73 still learns
    // his own rank although only the first 50 rows are sent.
    for (size_t i = 0; i < rows.size(); ++i) {
        // Without an alliance, `own` is null, no row matches and the own rank stays unset.
        const bool isOwn = ranksAlliances ? own && rows[i].aln().id() == own->id() : rows[i].user().userid() == self;
        if (isOwn) reply.set_selfrank(int(i) + 1);
        rows[i].set_rank(int(i) + 1);
        if (i < listed) *reply.add_rank() = rows[i];
    }
    return Granted;
}

const Answers<DceSimpleRank, DseSimpleRank> rankings(tellRanking);
}

}

// Who is first in the kingdom.
#include <algorithm>

#include "DceSimpleRank.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseSimpleRank.pb.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"

namespace server {

namespace {
enum Kind { AlliancesByPower, AlliancesByKills, PlayersByPower, PlayersByKills, PlayersByCastle, PlayersByLevel };
constexpr int listed = 50, castle = 400000;

ExRankData playerRow(const std::string& uid, const std::string& name, int pic, std::int64_t score) {
    ExRankData row;
    row.mutable_user()->set_userid(uid);
    row.mutable_user()->set_nickname(name);
    row.mutable_user()->set_pic(pic);
    row.set_score(int(score));
    return row;
}

std::int64_t scoreOf(PlayerState& player, int kind) {
    switch (kind) {
        case PlayersByPower: return player.power();
        case PlayersByKills: return player.of<ExUserArea>().armykill();
        case PlayersByCastle: return City(player).levelOf(castle);
        case PlayersByLevel: return player.level;
        default: return 0;
    }
}

std::int64_t scoreOf(const DseGetUserInfo& neighbour, int kind) {
    const int power = neighbour.lord().totalpower();
    switch (kind) {
        case PlayersByPower: return power;
        case PlayersByKills: return power / 7;
        case PlayersByCastle: return neighbour.level() - 2;
        default: return neighbour.level();
    }
}

void addAlliances(Realm& realm, DseSimpleRank& reply) {
    for (const kept::Alliance& alliance : realm.of<kept::Alliances>().all()) {
        ExAlliance whole;
        alliances::describe(alliance, whole);
        ExRankData& row = *reply.add_rank();
        alliances::describe(alliance, *row.mutable_aln());
        row.set_score(reply.type() == AlliancesByPower ? whole.power() : whole.power() / 9);
    }
    std::stable_sort(reply.mutable_rank()->begin(), reply.mutable_rank()->end(),
                     [](const ExRankData& a, const ExRankData& b) { return a.score() > b.score(); });
}

int tellRanking(Session& session, const DceSimpleRank& request, DseSimpleRank& reply) {
    if (request.type() <= AlliancesByKills) {
        addAlliances(session.realm(), reply);
        const kept::Alliance* own = alliances::own(session);
        ExAllianceLite described;
        if (own) alliances::describe(*own, described);
        for (int i = 0; own && i < reply.rank_size(); ++i)
            if (reply.rank(i).aln().id() == described.id()) reply.set_selfrank(i + 1);
        return Granted;
    }
    PlayerState& player = session.player();
    std::vector<ExRankData> rows = {playerRow(player.uid, player.name, player.pic, scoreOf(player, request.type()))};
    for (const std::string& uid : neighbours(listed)) {
        DseGetUserInfo neighbour;
        fillNeighbour(uid, neighbour);
        rows.push_back(playerRow(uid, neighbour.name(), neighbour.pic(), scoreOf(neighbour, request.type())));
    }
    std::stable_sort(rows.begin(), rows.end(), [](const ExRankData& a, const ExRankData& b) { return a.score() > b.score(); });
    for (size_t i = 0; i < rows.size(); ++i) {
        if (rows[i].user().userid() == player.uid) reply.set_selfrank(int(i) + 1);
        if (const kept::Alliance* alliance = alliances::allianceOf(session.realm(), rows[i].user().userid()))
            alliances::describe(*alliance, *rows[i].mutable_aln());
        rows[i].set_rank(int(i) + 1);
        if (i < listed) *reply.add_rank() = rows[i];
    }
    return Granted;
}

const Answers<DceSimpleRank, DseSimpleRank> rankings(tellRanking);
}

}

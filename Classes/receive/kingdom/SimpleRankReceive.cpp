#include "Classes/receive/kingdom/SimpleRankReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/GameController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceRankInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseSimpleRank.pb.h"

namespace game {

static EnterReply<DseSimpleRank> s_entry(&SimpleRankReceive::handleResponse);

namespace {
enum Ranking { AlliancesByPower = 0, AlliancesByKills = 1, PlayersByLevel = 5 };

void decodeAlliance(const ExRankData& entry, const char* scoreKey, Dictionary* row) {
    const ExAllianceLite& alliance = entry.aln();
    fill(row, {{"uid", alliance.id()},
               {"alliancename", alliance.name()},
               {"abbr", alliance.abbrname()},
               {"leader", alliance.leader()},
               {scoreKey, entry.score()},
               {"nums", entry.score()}});
    if (alliance.has_icon()) fill(row, {{"icon", alliance.icon()}});
}

/// The score is what the ranking is by; the screen shows the one that it asked for.
void decodePlayer(const ExRankData& entry, Dictionary* row) {
    fill(row, {{"uid", entry.user().userid()},
               {"alliancename", entry.aln().name()},
               {"abbr", entry.aln().abbrname()},
               {"pic", entry.user().pic()},
               {"name", entry.user().nickname()},
               {"power", entry.score()},
               {"armyKill", entry.score()},
               {"level", entry.score()},
               {"picVer", 100}});
}

template <class Record>
void replace(std::vector<Ref<Record>>& list, const Array* rows) {
    list.clear();
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        if (!rows->dictAt(i)) continue;
        list.emplace_back(Record::create());
        list.back()->update(rows->dictAt(i));
    }
}
}

void SimpleRankReceive::handleResponse(const DseSimpleRank& reply) {
    if (reply.type() < AlliancesByPower || reply.type() > PlayersByLevel) return;
    Dictionary* board = rowOf({{"selfRanking", reply.selfrank()}});
    if (reply.type() > AlliancesByKills) {
        fill(board, {{"ranking", listOf(reply.rank(), &decodePlayer)}});
        return handlePlayerRankList(board, "ranking");
    }
    const char* scoreKey = reply.type() == AlliancesByPower ? "fightpower" : "armyKill";
    const auto decode = [scoreKey](const ExRankData& entry, Dictionary* row) { decodeAlliance(entry, scoreKey, row); };
    fill(board, {{"ranking", listOf(reply.rank(), decode)}});
    handleAllianceRankList(board, "ranking");
}

void SimpleRankReceive::handleAllianceRankList(const Dictionary* board, const std::string& listKey) {
    GameController::getInstance()->removeWaitInterface();
    take(board, "selfRanking", data()->selfAllianceRank);
    replace(data()->allianceRankList, board->arrayForKey(listKey));
    ReceiveUtil::tell("alliance.rank");
}

void SimpleRankReceive::handlePlayerRankList(const Dictionary* board, const std::string& listKey) {
    GameController::getInstance()->removeWaitInterface();
    take(board, "selfRanking", data()->selfPlayerRank);
    replace(data()->playerRankList, board->arrayForKey(listKey));
    ReceiveUtil::tell("server.rank");
}

}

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

void takeAlliances(const DseSimpleRank& reply) {
    GlobalData* data = GlobalData::shared();
    data->selfAllianceRank = reply.selfrank();
    data->allianceRankList.clear();
    for (const ExRankData& entry : reply.rank()) {
        const ExAllianceLite& alliance = entry.aln();
        Dictionary* row = rowOf({{"uid", alliance.id()},
                                 {"alliancename", alliance.name()},
                                 {"abbr", alliance.abbrname()},
                                 {"leader", alliance.leader()},
                                 {reply.type() == AlliancesByPower ? "fightpower" : "armyKill", entry.score()},
                                 {"nums", entry.score()}});
        if (alliance.has_icon()) fill(row, {{"icon", alliance.icon()}});
        data->allianceRankList.emplace_back(AllianceRankInfo::create());
        data->allianceRankList.back()->update(row);
    }
    ReceiveUtil::tell("alliance.rank");
}

void takePlayers(const DseSimpleRank& reply) {
    GlobalData* data = GlobalData::shared();
    data->selfPlayerRank = reply.selfrank();
    data->playerRankList.clear();
    for (const ExRankData& entry : reply.rank()) {
        PlayerRankInfo* player = PlayerRankInfo::create();
        // The score is what the ranking is by; the screen shows the one that it asked for.
        player->update(rowOf({{"uid", entry.user().userid()},
                              {"alliancename", entry.aln().name()},
                              {"abbr", entry.aln().abbrname()},
                              {"pic", entry.user().pic()},
                              {"name", entry.user().nickname()},
                              {"power", entry.score()},
                              {"armyKill", entry.score()},
                              {"level", entry.score()},
                              {"picVer", 100}}));
        data->playerRankList.emplace_back(player);
    }
    ReceiveUtil::tell("server.rank");
}
}

void SimpleRankReceive::handleResponse(const DseSimpleRank& reply) {
    if (reply.type() < AlliancesByPower || reply.type() > PlayersByLevel) return;
    GameController::getInstance()->removeWaitInterface();
    if (reply.type() <= AlliancesByKills)
        takeAlliances(reply);
    else
        takePlayers(reply);
}

}

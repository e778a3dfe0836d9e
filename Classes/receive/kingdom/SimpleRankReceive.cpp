/*
 * Turns a leaderboard answer into records in the model. The answer's type selects how its rows are
 * decoded and which handler receives them. The handlers end in takeAlliances or takePlayers, which
 * store the player's or alliance's own rank, rebuild the list and notify the screens. All alliance
 * leaderboards share one list and all player leaderboards another, so a new answer overwrites the
 * one shown before it, even if that was for a different score.
 */
#include "Classes/receive/kingdom/SimpleRankReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceRankInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseSimpleRank.pb.h"

namespace game {

static ReplyEntry<DseSimpleRank> s_entry(&SimpleRankReceive::handleResponse);

namespace {
// The values are the server's type numbers. Types 2 to 4 have no name here, but they are valid and
// belong to players.
enum Ranking { AlliancesByPower = 0, AlliancesByKills = 1, PlayersByLevel = 5 };

// The score is stored twice: under `scoreKey`, which depends on the leaderboard, and under "nums",
// which is the same for both.
void decodeAlliance(const ExRankData& entry, const char* scoreKey, Dictionary* row) {
    const ExAllianceLite& alliance = entry.aln();
    fill(row, {{"uid", alliance.id()},
               {"alliancename", alliance.name()},
               {"abbr", alliance.abbrname()},
               {"leader", alliance.leader()},
               {scoreKey, entry.score()},
               {"nums", entry.score()}});
    // The key is left out when the message has no icon, so that a reader can tell a missing icon
    // from a sent one.
    if (alliance.has_icon()) fill(row, {{"icon", alliance.icon()}});
}

/// The answer has one score, whose meaning depends on the leaderboard. Store it under all keys; the screen reads the
/// one that it needs.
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

// The list is emptied first, so null `rows` leave an empty leaderboard, not the old one. Entries
// for which dictAt gives null are skipped, and the order of the others is kept.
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
    // The type is used below as an index into `handlers`, so values outside 0 to 5 must stop here.
    // A further leaderboard needs a new upper limit as well as a new handler.
    if (reply.type() < AlliancesByPower || reply.type() > PlayersByLevel) return;
    const auto decode = [type = reply.type()](const ExRankData& entry, Dictionary* row) {
        // Types 0 and 1 hold alliances, and everything above holds players.
        if (type > AlliancesByKills) return decodePlayer(entry, row);
        decodeAlliance(entry, type == AlliancesByPower ? "fightpower" : "armyKill", row);
    };
    // The position is the type number, so the order must not change: type 3 calls
    // handlePlayerKillRankList.
    constexpr void (*handlers[])(const Dictionary*) = {handleAllianceRankList,   handleAllianceKillRankList,   handlePlayerRankList,
                                                       handlePlayerKillRankList, handlePlayerBuildingRankList, handlePlayerLevelRankList};
    Dictionary* board = rowOf({{"selfRanking", reply.selfrank()}, {"ranking", listOf(reply.rank(), decode)}});
    // The handlers look for the board under "params", hence the extra dictionary around it.
    handlers[reply.type()](rowOf({{"params", board}}));
}

void SimpleRankReceive::handleAllianceRankList(const Dictionary* answer) { takeAlliances(answer->dictForKey("params"), "ranking"); }

// The rows were already decoded with the right score key, so the same storing code serves kills
// and power.
void SimpleRankReceive::handleAllianceKillRankList(const Dictionary* answer) { handleAllianceRankList(answer); }

void SimpleRankReceive::handlePlayerRankList(const Dictionary* answer) { takePlayers(answer->dictForKey("params"), "ranking"); }

void SimpleRankReceive::handlePlayerKillRankList(const Dictionary* answer) { handlePlayerRankList(answer); }

void SimpleRankReceive::handlePlayerBuildingRankList(const Dictionary* answer) { handlePlayerRankList(answer); }

void SimpleRankReceive::handlePlayerLevelRankList(const Dictionary* answer) { handlePlayerRankList(answer); }

void SimpleRankReceive::takeAlliances(const Dictionary* board, const std::string& listKey) {
    take(board, "selfRanking", data()->selfAllianceRank);
    // The list is complete before the notification, since a screen may read it at once.
    replace(data()->allianceRankList, board->arrayForKey(listKey));
    ReceiveUtil::tell("alliance.rank");
}

void SimpleRankReceive::takePlayers(const Dictionary* board, const std::string& listKey) {
    take(board, "selfRanking", data()->selfPlayerRank);
    replace(data()->playerRankList, board->arrayForKey(listKey));
    // One event serves the four player leaderboards. It does not say which of them has arrived.
    ReceiveUtil::tell("server.rank");
}

}

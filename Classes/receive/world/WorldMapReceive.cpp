#include "Classes/receive/world/WorldMapReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/AnswerTable.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/world/WorldMapMoves.h"
#include "DseWorldOpt.pb.h"

namespace game {

static EnterReply<DseWorldOpt> s_entry(&WorldMapReceive::handleResponse);

namespace {
using Reply = DseWorldOpt;

Array* marchesOf(const Reply& reply) { return listOf(reply.march(), &ReceiveUtil::parseMarchInfo); }

// Tiles

Object* tilesAround(const Reply& reply) {
    if (!reply.timestamp()) return nullptr;
    const Point centre = WorldController::getPointByIndex(static_cast<unsigned>(reply.gridid()));
    Dictionary* tiles = rowOf({{"x", static_cast<int>(centre.x)},
                               {"y", static_cast<int>(centre.y)},
                               {"timeStamp", reply.timestamp()},
                               {"serverId", reply.serverid()},
                               {"m", marchesOf(reply)},
                               {"points", listOf(reply.worldpt(), &ReceiveUtil::parseCityInfo)}});
    WorldController::getInstance()->initMarchInfo(tiles->arrayForKey("m"));
    ReceiveUtil::tell("WORLD_MAP_INFO_BACK", tiles);
    return tiles;
}

Object* tileDetails(const Reply& reply) {
    constexpr int mine = 3;
    Dictionary* details = Dictionary::create();
    if (!reply.worldpt_size()) return details;
    const ExWorldPoint& tile = reply.worldpt(0);
    fill(details, {{"uid", tile.user().userid()}, {"targetTooStrong", tile.city().targettoostrong()}});
    if (tile.pttype() == mine) {
        ReceiveUtil::parseResInfo(tile.res(), details);
        return details;
    }
    int soldiers = 0;
    if (reply.march_size())
        for (const ExMarchArmy& kind : reply.march(0).army()) soldiers += kind.count();
    fill(details, {{"q", soldiers}});
    return details;
}

Object* rebuiltCity(const Reply& reply) {
    if (!reply.worldpt_size()) return Dictionary::create();
    const ExWorldPoint& tile = reply.worldpt(0);
    return rowOf(
        {{"point", tile.gridid()}, {"cityDefValue", tile.city().citydefvalue()}, {"lastCityDefTime", tile.city().lastcitydeftime()}});
}

Object* alliancesCities(const Reply& reply) {
    Array* members = numbersOf(reply.alngrids());
    if (!members->count()) return rowOf({{"memberPointId", members}});
    const std::string marked = members->stringAt(0);
    members->removeObjectAtIndex(0);
    return rowOf({{"memberPointId", members}, {"pointId", marked}});
}

// Marches

Object* ownMarches(const Reply& reply) {
    Array* marches = marchesOf(reply);
    WorldController::getInstance()->marches.clear();
    WorldController::getInstance()->initMarchInfo(marches);
    return marches;
}

Object* marchStarted(const Reply& reply) {
    Dictionary* result = Dictionary::create();
    if (!reply.fightinfo().targetcitylevel()) return result;
    Dictionary* rally = Dictionary::create();
    ReceiveUtil::parseAllianceTeamInfo(reply.fightinfo(), rally);
    fill(result, {{"allianceBattleTeam", rally}});
    return result;
}

void parseTroop(const ExWorldMarch& march, Dictionary* row) {
    fill(row, {{"uuid", march.id()},
               {"uid", march.id()},
               {"name", march.user().nickname()},
               {"pic", CCCommonUtils::getPicByIndex(march.user().pic())},
               {"level", march.user().level()},
               {"targetPointIndex", march.targridid()},
               {"marchType", march.marchtype()},
               {"targetType", march.tartype()},
               {"marchState", march.marchstate()},
               {"startStamp", march.starttm()},
               {"endStamp", march.finishtm()}});
    ReceiveUtil::parseSoldiers(march.army(), row);
    // Only the march of whoever holds a place tells how many may gather there.
    if (march.maxassembgroup() || march.maxsoldiers())
        fill(row, {{"maxGroup", march.maxassembgroup()}, {"maxSoldiers", march.maxsoldiers()}});
}

Object* tellTroops(const Reply& reply) {
    Array* marches = listOf(reply.march(), &parseTroop);
    ReceiveUtil::tell("WORLD_GET_MARCH", marches);
    return marches;
}

Object* troops(const Reply& reply) { return reply.march_size() ? tellTroops(reply) : nullptr; }

Object* noTroops(const Reply&) { return tellTroops(Reply()); }

Object* scoutingCost(const Reply& reply) {
    const ExScoutNeed& need = reply.scoutneed();
    return rowOf(
        {{"scoutTime", need.scouttime()}, {"scoutCost", need.scoutcost()}, {"pic", CCCommonUtils::getPicByIndex(need.user().pic())}});
}

Object* ownTroops(const Reply& reply) {
    return rowOf({{"army", listOf(reply.army(), &ReceiveUtil::parseArmyInfo)}, {"m", marchesOf(reply)}});
}

Object* reinforcementRoom(const Reply& reply) {
    return rowOf({{"forces", reply.curreinforcearmycnt()}, {"max", reply.maxreinforcearmycnt()}});
}

// The city's wall

Object* boughtDefence(const Reply& reply) {
    GameController::getInstance()->removeWaitInterface();
    return rowOf({{"cityDef", reply.citydefvalue()}, {"lastCityDefTime", reply.lastcitydeftime()}});
}

Object* notBought(const Reply&) {
    GameController::getInstance()->removeWaitInterface();
    return nullptr;
}

Object* restoredDefence(const Reply& reply) {
    return rowOf({{"cityDefValue", reply.citydefvalue()}, {"lastCityDefTime", reply.lastcitydeftime()}});
}

// The throne

void parseThroneBattle(const ExKingBtlRecord& battle, Dictionary* row) {
    fill(row, {{"time", battle.time()},
               {"type", battle.type()},
               {"defId", battle.defid()},
               {"defName", battle.defname()},
               {"defAlnId", battle.defalnid()},
               {"defAlnName", battle.defalnname()},
               {"atkId", battle.atkid()},
               {"atkName", battle.atkname()},
               {"atkAlnId", battle.atkalnid()},
               {"atkAlnName", battle.atkalnname()}});
}

Object* throneBattles(const Reply& reply) { return rowOf({{"result", listOf(reply.kingbtlrecord(), &parseThroneBattle)}}); }

void parsePastKing(const ExHistoryKingData& king, Dictionary* row) {
    fill(row, {{"kPic", king.pic()},
               {"kName", king.nickname()},
               {"kUid", king.userid()},
               {"kAbbr", king.guildnameabbrname()},
               {"kTime", king.time()},
               {"kPeriodId", king.idx()}});
}

Object* pastKings(const Reply& reply) {
    return rowOf({{"totalPage", reply.totalpage()}, {"list", listOf(reply.kinghistory(), &parsePastKing)}});
}

void parseOfficer(const ExOfficeData& office, Dictionary* row) {
    fill(row, {{"positionId", office.officeid()},
               {"name", office.user().nickname()},
               {"uid", office.user().userid()},
               {"pic", CCCommonUtils::getPicByIndex(office.user().pic())},
               {"abbr", office.aln().abbrname()},
               {"alliancename", office.aln().name()},
               {"time", office.time()}});
}

Object* officers(const Reply& reply) {
    constexpr int king = 1800;
    Dictionary* kingdom =
        rowOf({{"serverId", reply.serverid()}, {"serverName", reply.regionname()}, {"officers", listOf(reply.office(), &parseOfficer)}});
    for (const ExOfficeData& office : reply.office())
        if (office.officeid() == king) fill(kingdom, {{"kingdomName", office.user().nickname()}, {"alliancename", office.aln().name()}});
    return kingdom;
}

Object* errorCode(const Reply& reply) { return rowOf({{"errorCode", reply.ret()}}); }

const AnswerTable<Reply>& answers() {
    using namespace worldMoves;
    static const AnswerTable<Reply> table = {
        {1, {&ownMarches, "WORLD_MARCHES_BACK"}},
        {3, {&tilesAround}},
        {4, {&tileDetails, nullptr, &errorCode}},
        {5, {&rebuiltCity, "REBUILD_CITY_BACK", &errorCode}},
        {21, {&marchStarted, "BATTLE_VIEW_MARCH_BACK"}},
        {22, {&troops, nullptr, &noTroops}},
        {27, {&scoutingCost, nullptr, &errorCode}},
        {28, {&ownTroops, "WORLD_OWN_TROOPS_BACK", &errorCode}},
        {29, {&reinforcementRoom, "WORLD_AL_REF_CNT"}},
        {41, {&movedWithItem, "WORLD_CITY_MOVED"}},
        {42, {&moved, "WORLD_CITY_MOVED"}},
        {43, {&movedToKingdom, nullptr, &stayed}},
        {44, {&movedToKingdom, nullptr, &stayed}},
        {51, {&favourites}},
        {52, {&favouriteAdded, "WORLD_FAVORITE_ADDED"}},
        {53, {&favouriteRemoved, "WorldFavoDelSuccess"}},
        {54, {&favouriteAdded, "WORLD_FAVORITE_ADDED"}},
        {61, {&boughtDefence, "buyCityDefSuccess", &notBought}},
        {62, {&restoredDefence, "dealUsrRcdSuccess"}},
        {71, {&alliancesCities, "getMemberPointBack"}},
        {82, {&throneBattles}},
        {83, {&pastKings}},
        {84, {&troops, nullptr, &noTroops}},
        {86, {&officers, "WORLD_OPEN_KINGMANAGE"}},
    };
    return table;
}
}

void WorldMapReceive::handleResponse(const DseWorldOpt& reply, int index) {
    // Of a kingdom that the player has left meanwhile.
    if (reply.serverid() && reply.serverid() != GlobalData::shared()->playerInfo.currentServerId) return;
    if (reply.ret() == 0) {
        ReceiveUtil::takeResources(reply.res());
        ReceiveUtil::takeGold(reply.money());
    }
    answers().deliver(reply, index);
}

}

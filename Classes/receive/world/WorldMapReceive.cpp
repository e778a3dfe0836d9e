/*
 * Turns the server's answers about the world map into dictionaries and arrays for the rest of the
 * client, and updates the shared world, city and wall data on the way. handleResponse() first
 * drops answers about kingdoms that no longer matter, then lets the table in answers() choose a
 * function by operation. An entry can also name an event and a second function for failed
 * requests. Totals of resources and gold are taken last, and only after success. Moves with an
 * item or to another kingdom, and new favourites, are passed on to worldMoves.
 */
#include "Classes/receive/world/WorldMapReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/AnswerTable.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/world/WorldMapMoves.h"
#include "Classes/scene/world/WorldMapView.h"
#include "DseWorldOpt.pb.h"

namespace game {

static ReplyEntry<DseWorldOpt> s_entry(&WorldMapReceive::handleResponse);

namespace {
using Reply = DseWorldOpt;

Array* marchesOf(const Reply& reply) { return listOf(reply.march(), &ReceiveUtil::parseMarchInfo); }

// Answers about tiles

Object* tilesAround(const Reply& reply) {
    // An answer without a timestamp is ignored: the map is not told, and the caller gets null.
    if (!reply.timestamp()) return nullptr;
    const Point centre = WorldController::getPointByIndex(static_cast<unsigned>(reply.gridid()));
    Dictionary* tiles = rowOf({{"x", static_cast<int>(centre.x)},
                               {"y", static_cast<int>(centre.y)},
                               {"timeStamp", reply.timestamp()},
                               {"serverId", reply.serverid()},
                               {"m", marchesOf(reply)},
                               {"points", listOf(reply.worldpt(), &ReceiveUtil::parseCityInfo)}});
    // The view receives the same dictionary that is returned, so a change made by one is seen by
    // the other.
    if (WorldMapView* view = WorldMapView::instance()) view->callBackMapInfo(tiles);
    return tiles;
}

Object* tileDetails(const Reply& reply) {
    Dictionary* details = Dictionary::create();
    // Without a tile the answer is an empty dictionary, not null, so readers find no keys but
    // still have an object.
    if (!reply.worldpt_size()) return details;
    const ExWorldPoint& tile = reply.worldpt(0);
    fill(details, {{"uid", tile.user().userid()}, {"targetTooStrong", tile.city().targettoostrong()}});
    // A resource field is described by its resource data alone; it has no soldier count under "q".
    if (tile.pttype() == ResourceFieldTile) {
        ReceiveUtil::parseResInfo(tile.res(), details);
        return details;
    }
    int soldiers = 0;
    // Adds up the first march only. Kinds of 300 and 200 soldiers give 500, and no march gives 0.
    if (reply.march_size())
        for (const ExMarchArmy& kind : reply.march(0).army()) soldiers = plus(soldiers, kind.count());
    fill(details, {{"q", soldiers}});
    return details;
}

Object* rebuiltCity(const Reply& reply) {
    // Without a valid tile nothing is changed: grid index 0 counts as no position.
    if (!reply.worldpt_size() || !reply.worldpt(0).gridid()) return Dictionary::create();
    constexpr int outsideRelicArea = 2;
    const ExWorldPoint& tile = reply.worldpt(0);
    world()->cityPoint = WorldController::getPointByIndex(tile.gridid());
    // An absent field would read as 0 and show a ruined wall, so a rebuilt city starts with full
    // defence instead.
    data()->cityDefValue = tile.city().has_citydefvalue() ? tile.city().citydefvalue() : fullWallDefence();
    data()->lastCityDefTime = tile.city().lastcitydeftime();
    data()->cityFireTime = tile.city().firetime();
    data()->cityInfoTime = world()->getTime();
    // The same value that a teleport sets for a city outside the relic rectangle.
    data()->relicState = outsideRelicArea;
    post("msg_show_city_fire");
    return rowOf({{"point", tile.gridid()}, {"cityDefValue", data()->cityDefValue}, {"lastCityDefTime", tile.city().lastcitydeftime()}});
}

Object* alliancesCities(const Reply& reply) {
    // The first number is a marked tile and the rest are the members' cities: 70, 71, 72 gives
    // "pointId" 70 and "memberPointId" 71, 72. With no numbers, "pointId" is left out.
    Array* members = numbersOf(reply.alngrids());
    if (!members->count()) return rowOf({{"memberPointId", members}});
    // Copied before the removal, which may release the array's first element.
    const std::string marked = members->stringAt(0);
    members->removeObjectAtIndex(0);
    return rowOf({{"memberPointId", members}, {"pointId", marked}});
}

// Answers about marches

Object* ownMarches(const Reply& reply) {
    Array* marches = marchesOf(reply);
    // A march that has returned home unnoticed is missing from this answer. If there is one, request the city's soldiers: those of the
    // march are back.
    if (world()->replaceOwnMarches(marches)) world()->updateTroop("");
    return marches;
}

Object* marchStarted(const Reply& reply) {
    Dictionary* result = Dictionary::create();
    // A target city level of 0 means there is no rally to describe, and the result stays empty.
    if (!reply.fightinfo().targetcitylevel()) return result;
    Dictionary* rally = Dictionary::create();
    ReceiveUtil::parseAllianceTeamInfo(reply.fightinfo(), rally);
    fill(result, {{"allianceBattleTeam", rally}});
    return result;
}

void parseTroop(const ExWorldMarch& march, Dictionary* row) {
    // Both "uuid" and "uid" hold the march's id; the player's own id is not passed on.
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
}

/// Adds how many marches and soldiers the throne's garrison can have. The server sends these limits with the marches of the throne's owner.
void addGarrisonLimits(const Reply& reply, Array* rows) {
    // The owner comes from the stored throne tile, not from the reply, so the limits can only be
    // matched if that tile is up to date.
    const std::string& holder = world()->tileAt(ways::frontTileOf(WorldController::throneIndex)).owner;
    // Counts by index because row i was built from march i; the rows must not be sorted or
    // filtered before this.
    for (int i = 0; i < reply.march_size(); ++i) {
        const ExWorldMarch& march = reply.march(i);
        // Rows of other players get neither key, so readers must look for the row that has them.
        if (march.user().nickname() == holder)
            fill(rows->dictAt(static_cast<unsigned>(i)), {{"maxGroup", march.maxassembgroup()}, {"maxSoldiers", march.maxsoldiers()}});
    }
}

Object* tellTroops(const Reply& reply) {
    Array* marches = listOf(reply.march(), &parseTroop);
    // The first march decides for the whole reply. The size is tested first because an empty reply
    // has no march 0.
    if (reply.march_size() && reply.march(0).tartype() == ThroneSeatTile) addGarrisonLimits(reply, marches);
    // Posted for an empty list too, so that observers can clear what they show.
    post("WORLD_GET_MARCH", marches);
    return marches;
}

// A successful answer without marches posts nothing and returns null, unlike a failed one, which
// noTroops() reports as an empty list.
Object* troops(const Reply& reply) { return reply.march_size() ? tellTroops(reply) : nullptr; }

// Uses a blank reply, so nothing left in the failed one reaches the observers.
Object* noTroops(const Reply&) { return tellTroops(Reply()); }

Object* scoutingCost(const Reply& reply) {
    const ExScoutNeed& need = reply.scoutneed();
    return rowOf(
        {{"scoutTime", need.scouttime()}, {"scoutCost", need.scoutcost()}, {"pic", CCCommonUtils::getPicByIndex(need.user().pic())}});
}

Object* ownTroops(const Reply& reply) {
    Dictionary* answer = rowOf({{"army", listOf(reply.army(), &ReceiveUtil::parseArmyInfo)}, {"m", marchesOf(reply)}});
    // Handed over directly, because this operation has no event in the table.
    TimeUpMarchProcesser::getInstance()->requestDataBack(answer);
    return answer;
}

Object* noOwnTroops(const Reply&) {
    // Null tells the waiting object that the request has failed; without this call it would hear
    // nothing.
    TimeUpMarchProcesser::getInstance()->requestDataBack(nullptr);
    return nullptr;
}

Object* reinforcementRoom(const Reply& reply) {
    return rowOf({{"forces", reply.curreinforcearmycnt()}, {"max", reply.maxreinforcearmycnt()}});
}

// Answers about moving the city

Object* movedWithItem(const Reply& reply) {
    worldMoves::movedWithItem(reply.gridid());
    return nullptr;
}

Object* movedForGold(const Reply& reply) {
    // Unlike a move with an item, there is nothing to remove from the bag here: the new gold total
    // is taken at the end of handleResponse().
    world()->onCityMoved(reply.gridid());
    return nullptr;
}

Object* movedToKingdom(const Reply& reply) {
    const ExCrossMoveCity& place = reply.crossmovecity();
    // The values fill ServerChoice by position, so their order must match its fields. The user id
    // is the new one, which the account has in the other kingdom.
    worldMoves::movedToKingdom({place.newaddr(), std::to_string(place.newport()), std::to_string(place.newregion()), place.newuserid()});
    return nullptr;
}

// Answers about favourite tiles

void parseFavourite(const ExFavoritePoint& tile, Dictionary* row) {
    fill(row,
         {{"point", tile.gridid()}, {"name", tile.name()}, {"type", tile.type()}, {"server", tile.region()}, {"createTime", tile.time()}});
}

Object* favourites(const Reply& reply) {
    world()->onFavoriteInfoCallback(listOf(reply.fpoint(), &parseFavourite));
    // Set only once the list has been stored, so that nobody relies on the favourites before they
    // are there.
    world()->areFavoritesKnown = true;
    return nullptr;
}

Object* favouriteAdded(const Reply& reply) {
    // Also serves changed favourites. Each row goes through worldMoves::favouriteAdded(), so each
    // one shows its own hint.
    const Array* rows = listOf(reply.fpoint(), &parseFavourite);
    for (unsigned i = 0; i < rows->count(); ++i) worldMoves::favouriteAdded(rows->dictAt(i));
    return nullptr;
}

Object* favouriteRemoved(const Reply& reply) {
    auto& kept = world()->favorites;
    // The key combines the tile with the kingdom of the reply, since the same tile index exists in
    // several kingdoms. Erasing an unknown key does nothing.
    for (const ExFavoritePoint& tile : reply.fpoint()) kept.erase(WorldController::getFavoriteKey(tile.gridid(), reply.serverid()));
    return String::create("0");
}

// Answers about the city's wall

void takeWall(const Reply& reply) {
    // Falls back to the client's own present value, because an absent field would read as 0.
    data()->cityDefValue = reply.has_citydefvalue() ? reply.citydefvalue() : presentWallDefence();
    // If the time is absent, the previous one stays valid.
    if (reply.has_lastcitydeftime()) data()->lastCityDefTime = reply.lastcitydeftime();
    data()->cityInfoTime = world()->getTime();
}

Object* boughtDefence(const Reply& reply) {
    takeWall(reply);
    // Needs takeWall() to have run first, since that sets cityInfoTime to the current time. The
    // fire's time thereby becomes now.
    data()->cityFireTime = data()->cityInfoTime;
    post("msg_show_city_fire");
    return rowOf({{"cityDef", reply.citydefvalue()}, {"lastCityDefTime", reply.lastcitydeftime()}});
}

Object* restoredDefence(const Reply& reply) {
    // Repairing changes the defence and its times but leaves cityFireTime alone.
    takeWall(reply);
    return rowOf({{"cityDefValue", reply.citydefvalue()}, {"lastCityDefTime", reply.lastcitydeftime()}});
}

// Answers about the throne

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
    Dictionary* kingdom =
        rowOf({{"serverId", reply.serverid()}, {"serverName", reply.regionname()}, {"officers", listOf(reply.office(), &parseOfficer)}});
    for (const ExOfficeData& office : reply.office())
        if (office.officeid() == OfficeInfo::king)
            fill(kingdom, {{"kingdomName", office.user().nickname()}, {"alliancename", office.aln().name()}});
    return kingdom;
}

/// Returns whether an answer about this kingdom still matters. Tile data of a kingdom that the player has left does not; the player's own
/// data and favourites do.
bool countsFrom(int kingdom, int operation) {
    const PlayerInfo& player = data()->playerInfo;
    // A range test, so the numbers of the favourites' operations must stay together, with listing
    // first and changing last.
    const bool isOfFavourites = operation >= op::world::ListFavourites && operation <= op::world::ChangeFavourite;
    const bool isOfLand = operation == op::world::Look || operation == op::world::TileDetails;
    // With home kingdom 5 and kingdom 7 on view, tiles of 5 are dropped, marches of 5 are kept,
    // and favourites are kept whatever the kingdom.
    return isOfFavourites || kingdom == player.currentServerId || (!isOfLand && kingdom == player.serverId);
}

Object* errorCode(const Reply& reply) { return rowOf({{"errorCode", reply.ret()}}); }

const AnswerTable<Reply>& answers() {
    // Built on the first call and shared afterwards. The order inside an entry matters: the
    // function for success, the event or null, then the function for failure. An operation without
    // the third has no answer of its own for errors.
    static const AnswerTable<Reply> table = {
        {op::world::Enter, {&ownMarches}},
        {op::world::Look, {&tilesAround}},
        {op::world::TileDetails, {&tileDetails, nullptr, &errorCode}},
        {op::world::Rebuild, {&rebuiltCity, "REBUILD_CITY_BACK", &errorCode}},
        {op::world::StartMarch, {&marchStarted, "BATTLE_VIEW_MARCH_BACK"}},
        {op::world::MarchDetails, {&troops, nullptr, &noTroops}},
        {op::world::ScoutingCost, {&scoutingCost, nullptr, &errorCode}},
        {op::world::ListMarches, {&ownTroops, nullptr, &noOwnTroops}},
        {op::world::RoomForGuards, {&reinforcementRoom, "WORLD_AL_REF_CNT"}},
        {op::world::MoveWithItem, {&movedWithItem}},
        {op::world::MoveForGold, {&movedForGold}},
        {op::world::EmigrateWithItem, {&movedToKingdom}},
        {op::world::EmigrateForGold, {&movedToKingdom}},
        {op::world::ListFavourites, {&favourites}},
        {op::world::AddFavourite, {&favouriteAdded}},
        {op::world::RemoveFavourite, {&favouriteRemoved, "WorldFavoDelSuccess"}},
        {op::world::ChangeFavourite, {&favouriteAdded}},
        {op::world::PutOutFire, {&boughtDefence, "buyCityDefSuccess"}},
        {op::world::Repair, {&restoredDefence, "dealUsrRcdSuccess"}},
        {op::world::AllianceCities, {&alliancesCities, "getMemberPointBack"}},
        {op::world::ThroneBattles, {&throneBattles}},
        {op::world::PastKings, {&pastKings}},
        {op::world::ThroneGarrison, {&troops, nullptr, &noTroops}},
        {op::world::ListOfficers, {&officers, "WORLD_OPEN_KINGMANAGE"}},
    };
    return table;
}
}

void WorldMapReceive::handleResponse(const DseWorldOpt& reply, int index) {
    // A kingdom of 0 means that the reply names none, and it is accepted. A dropped reply also
    // leaves resources and gold untouched.
    if (reply.serverid() && !countsFrom(reply.serverid(), reply.type())) return;
    answers().deliver(reply, index);
    // Apply the server's totals last, because they replace whatever the observers of the answer have calculated themselves.
    if (reply.ret() != 0) return;
    ReceiveUtil::takeResources(reply.res());
    // Gold is taken only if tellsGold() accepts the value for this request; otherwise the present
    // amount stays.
    if (ReceiveUtil::tellsGold(reply.money(), index)) ReceiveUtil::takeGold(reply.money());
}

}

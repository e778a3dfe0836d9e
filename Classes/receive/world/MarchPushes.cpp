#include "Classes/receive/world/MarchPushes.h"

#include <optional>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/effects.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"push.world.march", &withParams<WorldMarchPush>},
    {"push.world.march.spd", &withParams<WorldMarchSpeedUpPush>},
    {"push.world.march.retreat", &withParams<WorldMarchCancelPush>},
    {"push.world.march.win", &withParams<WorldMarchWinPush>},
    {"push.monster.siege.def.fail", &withParams<WorldMarchWinPush>},
    {"push.world.march.fail", &withParams<WorldMarchLosePush>},
    {"push.monster.siege.def.win", &withParams<WorldMarchLosePush>},
    {"push.world.march.del", &withParams<WorldMarchDeletePush>},
    {"push.world.res.spd", &withParams<ResourceSpeedPush>},
    {"push.world.march.compete", &WorldMarchCompetePush::handleResponse},
    {"push.world.march.add", &WorldMarchAddPush::handleResponse},
    {"push.world.tower", &WorldTowerPush::handleResponse},
};

/// After a fight, the way home begins and ends this many seconds later than the server has said.
constexpr int fightSeconds = 2;
constexpr int guessedWayHome = 12;

struct Hint {
    const char *title, *text;
};
constexpr Hint hasFought{texts::targetReached, texts::troopsReachedTarget}, hasScouted{texts::scoutingDone, texts::scoutsAreReturning},
    hasHelped{texts::troopsArrived, texts::troopsReachedDestination}, hasDelivered{texts::suppliesDelivered, texts::caravanIsReturning};

/// Returns the open map if it shows the player's own kingdom, otherwise null.
WorldMapView* mapOfHome() { return data()->playerInfo.isInSelfServer() ? WorldMapView::instance() : nullptr; }

void playMarchSound() { playSound("world_march"); }

/// Shows the hint if the march is the player's own.
void tell(const MarchInfo& march, Hint hint) {
    if (march.isOwn()) CCCommonUtils::flyHint("march_icon.png", lang(hint.title), lang(hint.text, march.o));
}

/// Returns whether the march is still under way on the client. If the march has returned, a late notification must not announce its fight.
bool isUnderWay(const Dictionary* row) { return row && world()->findMarch(row->stringForKey("uuid")); }

/// Returns the record of the row's march; null if the row has no march id. An unknown march gets a new record with the data of the row.
MarchInfo* marchOf(const Dictionary* row) {
    if (!row || row->stringForKey("uuid").empty()) return nullptr;
    const auto [entry, isNew] = world()->marches.try_emplace(row->stringForKey("uuid"));
    MarchInfo& march = entry->second;
    if (isNew) {
        march.parse(row);
        march.marchTag = world()->getMarchTag();
    }
    return &march;
}

void announce(const MarchInfo& march) {
    if (!march.isOwn()) return;
    queues()->addMarchQueueInfo(march.uuid);
    post("msg_march_update", String::create(march.uuid));
}

void fightFirst(MarchInfo& march) {
    march.actionMark = MarchInfo::Fight;
    march.st = plus(march.st, fightSeconds);
    march.et = plus(march.et, fightSeconds);
}

void takeSpoils(const Dictionary* row) {
    for (const char* key : {"reward", "rateReward", "killReward"})
        if (Array* rewards = row->arrayForKey(key)) prizes()->retReward(rewards, true);
    take(row, "stamina", world()->stamina);
    take(row, "lastStaminaTime", world()->lastStaminaTime);
}

// Starting a march

bool isHostile(const MarchInfo& march) { return march.mType == MethodBattle || march.mType == MethodGather || march.mType == MethodOccupy; }

void endProtection(const MarchInfo& march) {
    constexpr int firstShield = 500000, lastShield = 500004;
    // An end time in the past. It is not 0, because the map still has to remove the shield's image.
    constexpr int justEnded = 2;
    world()->players[march.o].protectEnd = justEnded;
    if (!march.isOwn()) return;
    data()->playerInfo.protectEndTime = 0;
    if (const auto shield = data()->statusList.find(effects::PeaceShield); shield != data()->statusList.end()) {
        shield->second.endTime = 0;
        items()->setStatusTime(effects::PeaceShield, 0, 0);
    }
    for (int status = firstShield; status <= lastShield; ++status) data()->effectStates[status] = 0;
}

void returnFromCity(MarchInfo& march, bool isNews) {
    if (march.mType == MethodJoinRally) {
        if (isNews) tell(march, hasHelped);
        if (march.targetAlnId != data()->playerInfo.getAllianceId()) fightFirst(march);
    } else if (isNews && march.isOwn() && (march.mType == MethodTrade || march.mType == MethodScout)) {
        tell(march, march.mType == MethodTrade ? hasDelivered : hasScouted);
        playMarchSound();
    }
}

/// Requests the tiles around the player's city: starting this march may have ended its protection.
void lookAtOwnCity() {
    WorldMapView* view = mapOfHome();
    const auto self = world()->players.find(data()->playerInfo.name);
    if (view && self != world()->players.end() && self->second.protectEnd > 1)
        view->getMap()->updateDynamicMap(DynamicTiledMap::getTilePointByNewViewPoint(world()->cityPoint));
}

/// Applies the new arrival time to a rally. If one of the player's marches takes part in it, marks that march as departed and returns
/// true.
bool speedUpRally(const Dictionary* row) {
    const std::string uuid = row->stringForKey("uuid");
    if (MarchInfo* rally = world()->findMarch(row->stringForKey("team")); rally && rally->dp == row->intForKey("dp")) {
        rally->et = row->intForKey("et");
        rally->pushed = true;
    }
    for (auto& [id, member] : world()->marches) {
        if (!member.isOwn() || member.team != uuid || id == uuid) continue;
        member.sType = MarchInfo::Out;
        member.mType = MethodRally;
        return true;
    }
    return false;
}

// Marches that have won

void settle(MarchInfo& march, const Dictionary* row) {
    march.actionMark = row->boolForKey("fight") ? MarchInfo::Fight : MarchInfo::Arrive;
    march.sType = MarchInfo::AtTarget;
}

void fightAndTurn(MarchInfo& march, const Dictionary* row) {
    march.parseLeg(row);
    march.updateSoldiers(row);
    march.sType = MarchInfo::Back;
    fightFirst(march);
}

void setOnFire(const WorldCityInfo& city, int until) {
    if (city.owner.empty()) return;
    world()->players[city.owner].fireEnd = until;
    WorldMapView* view = mapOfHome();
    if (!view) return;
    view->doDelBatchItem(FireTag, static_cast<int>(city.cityIndex));
    // Show no fire whose end time has passed, because nothing would remove it.
    if (until > world()->getTime()) view->doAddBatchItem(FireTag, static_cast<int>(city.cityIndex));
}

Hint winAtCity(MarchInfo& march, const Dictionary* row, const WorldCityInfo& city) {
    if (march.mType != MethodReinforce && march.mType != MethodJoinRally) {
        setOnFire(city, row->intForKey("ft"));
        fightAndTurn(march, row);
        return march.mType == MethodRally ? hasHelped : hasFought;
    }
    march.actionMark = MarchInfo::Arrive;
    march.sType = MarchInfo::AtTarget;
    if (march.mType == MethodReinforce) return hasHelped;
    march.tct = row->has("tct") ? row->intForKey("tct") : -1;
    march.team = row->stringForKey("team");
    march.st = row->intForKey("st");
    march.et = row->intForKey("et");
    take(row, "mt", march.mt);
    march.updateSoldiers(row);
    return hasHelped;
}

Hint winAtMonster(MarchInfo& march, const Dictionary* row, WorldCityInfo& lair) {
    if (march.isOwn() && row->has("mId")) {
        const int level = text::toInt(CCCommonUtils::getPropById(row->stringForKey("mId"), "level"));
        world()->monsterLevel = std::max(world()->monsterLevel, level);
    }
    fightAndTurn(march, row);
    if (row->has("lifecnt")) {
        lair.monsterLife = row->intForKey("lifecnt");
        lair.monsterLifeChanged = true;
    }
    return hasFought;
}

/// Applies the victory to the march and its target. Returns the hint to show, if any.
std::optional<Hint> win(MarchInfo& march, const Dictionary* row) {
    const int target = march.sType == MarchInfo::Back ? march.sp : march.dp;
    const int front = march.tType == CityTile ? ways::frontTileOf(target) : target;
    WorldCityInfo unseen;
    WorldCityInfo& tile = data()->playerInfo.isInSelfServer() ? world()->tileAt(front) : unseen;
    switch (march.tType) {
        case CityTile: return winAtCity(march, row, tile);
        case FieldMonsterTile: return winAtMonster(march, row, tile);
        case CampTile:
        case ResourceFieldTile:
            tile.owner = row->stringForKey("o");
            settle(march, row);
            return hasFought;
        case ThroneSeatTile:
            settle(march, row);
            if (WorldMapView* view = mapOfHome(); view && world()->hasTilesArrived)
                view->getMap()->updateDynamicMap(DynamicTiledMap::lastCentre);
    }
    return std::nullopt;
}
}

void WorldMarchPush::handleResponse(Dictionary* row) {
    constexpr int leastLag = 2;
    const bool isNews = isUnderWay(row);
    MarchInfo* march = marchOf(row);
    if (!march) return;
    const int start = march->sp;
    march->parse(row);
    march->pushed = true;
    // If the start tile has changed, the city has moved. The soldiers now march from its new location.
    if (march->sType == MarchInfo::Out && march->sp != start) march->returnedFromTarget = true;
    const bool isBack = march->sType == MarchInfo::Back;
    if (isBack && march->tType == ResourceFieldTile && isHostile(*march))
        march->actionMark = row->has("empty") ? MarchInfo::LeaveEmptied : MarchInfo::Leave;
    if (row->has("prt")) endProtection(*march);
    if (isBack && march->tType == CityTile) returnFromCity(*march, isNews);
    // Check the clock only with a march that has departed: while a rally is gathering, its start time is in the future.
    if (march->sType == MarchInfo::Out || isBack) world()->catchUp(row->intForKey("st"), leastLag);
    if (!march->isOwn()) return;
    // Remove the selected soldiers from the city, except for marches that the game has sent: `WorldController::outcomeOfMarch` does so for
    // them. Scouts and trades do not use the selection.
    if (!isBack && march->mType != MethodScout && march->mType != MethodTrade) troops()->retSaveBattle();
    if (march->sType == MarchInfo::Out && isHostile(*march)) lookAtOwnCity();
    announce(*march);
}

void WorldMarchSpeedUpPush::handleResponse(Dictionary* row) {
    MarchInfo* march = marchOf(row);
    if (!march) return;
    // Mark the list of the alliance's wars as outdated, because it also shows the arrival time.
    world()->allianceWarDirty = true;
    if (row->has("team") && row->intForKey("sType") == MarchInfo::Out && speedUpRally(row)) return;
    march->pushed = true;
    march->et = row->intForKey("et");
    march->parseMarchTime(row->arrayForKey("mt2"));
    announce(*march);
}

void WorldMarchCancelPush::handleResponse(Dictionary* row) {
    MarchInfo* march = marchOf(row);
    if (!march) return;
    if (march->sType == MarchInfo::AtTarget && (march->tType == CampTile || march->tType == ResourceFieldTile))
        march->actionMark = MarchInfo::Leave;
    march->updateSoldiers(row);
    march->parseLeg(row);
    march->mt = march->et - march->st;
    march->returnedFromTarget = row->boolForKey("returnfromtar");
    march->pushed = true;
    march->sType = MarchInfo::Back;
    announce(*march);
}

void WorldMarchWinPush::handleResponse(Dictionary* row) {
    const bool isNews = isUnderWay(row);
    MarchInfo* march = marchOf(row);
    if (!march) return;
    const std::optional<Hint> hint = win(*march, row);
    if (hint && isNews) tell(*march, *hint);
    if (!march->isOwn()) return;
    takeSpoils(row);
    if (march->sType == MarchInfo::AtTarget) march->parseWork(row);
    if (isNews) playMarchSound();
    queues()->addMarchQueueInfo(march->uuid);
}

void WorldMarchLosePush::handleResponse(Dictionary* row) {
    const bool isNews = isUnderWay(row);
    MarchInfo* march = marchOf(row);
    if (!march) return;
    march->parseLeg(row);
    march->updateSoldiers(row);
    march->sType = MarchInfo::Back;
    if (row->boolForKey("fight")) {
        march->endEstimated = march->et == 0;
        fightFirst(*march);
        if (march->endEstimated) march->et = static_cast<int>(world()->getTime()) + guessedWayHome;
    } else {
        march->pushed = true;
    }
    WorldCityInfo* lair = march->tType == FieldMonsterTile && data()->playerInfo.isInSelfServer() ? world()->findTile(march->sp) : nullptr;
    if (lair) {
        lair->monsterLifeChanged = true;
        take(row, "lifecnt", lair->monsterLife);
    }
    if (!march->isOwn()) return;
    const int target = march->tType;
    if (isNews && (target == CityTile || target == CampTile || target == ResourceFieldTile || target == FieldMonsterTile)) {
        tell(*march, target == CityTile && march->mType == MethodRally ? hasHelped : hasFought);
        playMarchSound();
    }
    takeSpoils(row);
    queues()->updateMarchQueueInfo(march->uuid);
}

void WorldMarchDeletePush::handleResponse(Dictionary* row) {
    MarchInfo* march = row ? world()->findMarch(row->stringForKey("uuid")) : nullptr;
    if (!march) return;
    march->sType = MarchInfo::Back;
    march->et = 0;
    announce(*march);
}

void ResourceSpeedPush::handleResponse(Dictionary* row) {
    MarchInfo* march = row ? world()->findMarch(row->stringForKey("uuid")) : nullptr;
    if (!march) return;
    march->collected = march->changeCollectSpdTime = 0;
    march->parseWork(row);
    queues()->addMarchQueueInfo(march->uuid);
}

void WorldMarchCompetePush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    if (!params || !params->has("targetPoint") || !params->has("userName")) return;
    const Point tile = WorldController::getPointByIndex(static_cast<unsigned>(params->intForKey("targetPoint")));
    const std::string place = " (X:" + std::to_string(static_cast<int>(tile.x)) + " Y:" + std::to_string(static_cast<int>(tile.y)) + ") ";
    CCCommonUtils::flyText(lang(texts::reachedPlaceBeforeYou, params->stringForKey("userName"), place));
}

void WorldMarchAddPush::handleResponse(Dictionary* push) {
    if (!paramsOf(push)) return;
    Array* rows = Array::create();
    rows->addObject(paramsOf(push));
    world()->initMarchInfo(rows);
}

void WorldTowerPush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    if (MarchInfo* march = params ? world()->findMarch(params->stringForKey("uuid")) : nullptr)
        march->parseEffects(params->dictForKey("es"));
}

}

/*
 * Keeps the table of marches in line with the server and carries it forward between pushes. Rows
 * from the server enter through initMarchInfo, which also gives the player's marches a queue. In
 * each update, updateMarches moves the marches on the open map, turns those home whose work is
 * done, and collects the ones that have arrived. These leave through forgetMarch, which clears the
 * view, the table and the queue together. The ids of arrived marches are remembered, so that a
 * late row does not bring them back.
 */
#include <set>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/troops.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"

// The marches on the map: their data from the server, and their movement between two pushes.

namespace game {

namespace {
// Limits the drawing work of one update: updateMarches adds up what updateMarchTarget returns and
// stops calling it at this number. The time checks still go on for the marches after that.
constexpr int spritesMovedInAFrame = 20;

/// Returns whether the march turns home on its own after reaching its target.
bool turnsByItself(const MarchInfo& march) {
    // A march of another kind, such as a reinforcement or a battle for a camp, stays in its state
    // after arrival until new data changes it.
    return march.mType == MethodScout || march.mType == MethodTrade || march.mType == MethodMonster ||
           (march.mType == MethodBattle && march.tType == CityTile);
}

void hintHomecoming(const MarchInfo& march) {
    const auto hint = [&](const char* title, const char* text) {
        CCCommonUtils::flyHint("march_icon.png", lang(title), lang(text, march.o));
    };
    if (march.tType == ResourceFieldTile) return hint(texts::gatherersAtHome, texts::troopsAreBack);
    if (march.tType == CampTile || march.tType == FieldMonsterTile) return hint(texts::troopsAtHome, texts::troopsAreBack);
    // The target has decided the hint up to here; only for a city does the kind of march matter.
    // Kinds numbered above MethodOccupy get no hint.
    if (march.tType != CityTile || march.mType > MethodOccupy) return;
    switch (march.mType) {
        case MethodScout: return hint(texts::scoutsAtHome, texts::scoutsAreBack);
        case MethodTrade: return hint(texts::caravanAtHome, texts::theyAreBack);
        case MethodReinforce: return hint(texts::reinforcementsAtHome, texts::theyAreBack);
        case MethodMonster: return;
        default:
            if (!march.endEstimated) hint(texts::troopsAtHome, texts::troopsAreBack);
    }
}

/// Returns the row of a made-up march of the player, which is on its way home to `city`. It starts near `city + offset`.
Dictionary* madeUpMarch(int id, Point city, Point offset, int arm, int start, int end) {
    constexpr int soldiers = 100000;
    const auto scatter = [] { return static_cast<float>(CCMathUtils::getRandomInt(0, 2)); };
    const Point from = city + offset + Point(scatter(), scatter());
    Array* army = Array::create();
    army->addObject(rowOf({{"armId", arm}, {"total", soldiers}, {"dead", 0}}));
    // Uses the keys of a server row, so initMarchInfo can read it like a real one. Because the
    // march is already on its way back, the client removes it by itself once `et` has passed.
    return rowOf({{"uuid", id},
                  {"sp", WorldController::getIndexByPoint(from)},
                  {"dp", WorldController::getIndexByPoint(city)},
                  {"st", start},
                  {"et", end},
                  {"mType", int{MethodBattle}},
                  {"tType", int{CityTile}},
                  {"oType", int{MarchInfo::Own}},
                  {"sType", int{MarchInfo::Back}},
                  {"o", ""},
                  {"color", 1},
                  {"army", army}});
}

/// Called when the rally of this march has set off. Removes the countdown from the march's queue, but keeps the queue,
/// because the soldiers are still away.
void endRallyCountdown(const MarchInfo& member) {
    // checkOverTimeMarch calls this again in later updates while the member still waits. The check
    // of the type leaves a queue alone that is no longer a rally countdown.
    const QueueInfo* queue = QueueController::find(queues()->getMarchQueueQid(member.uuid));
    if (!queue || queue->type == QUEUE_MARCH_RALLY) queues()->addMarchQueueInfo(member.uuid);
}
}

// The table of marches

MarchInfo* WorldController::findMarch(const std::string& uuid) {
    // The pointer stays valid while other marches are added, but not after forgetMarch has erased
    // this one.
    const auto found = marches.find(uuid);
    return found == marches.end() ? nullptr : &found->second;
}

const MarchInfo* WorldController::findStationed(int tile) const {
    const auto found = std::find_if(marches.begin(), marches.end(), [tile](const auto& each) {
        const MarchInfo& march = each.second;
        return march.isOwn() && march.sType == MarchInfo::AtTarget && march.dp == tile && !march.isInRally();
    });
    return found == marches.end() ? nullptr : &found->second;
}

int WorldController::getCurrentMarchCount() const {
    return static_cast<int>(std::count_if(marches.begin(), marches.end(), [](const auto& each) {
        // A march on its way home still counts; its place is free once forgetMarch has erased it.
        const MarchInfo& march = each.second;
        return march.isOwn() && !march.isScripted() && !march.uuid.empty() && march.uuid != "0";
    }));
}

void WorldController::initMarchInfo(const Array* rows) {
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        const Dictionary* row = rows->dictAt(i);
        if (!row || row->stringForKey("uuid").empty() || isHomeAlready(*row)) continue;
        MarchInfo& march = marches[row->stringForKey("uuid")];
        march.parse(row);
        // Without this, effects from the previous row could outlast their removal by the server.
        march.effects.clear();
        march.parseEffects(row->dictForKey("es"));
        if (!march.marchTag) march.marchTag = getMarchTag();
        if (!march.isOwn()) continue;
        if (march.sType == MarchInfo::AtTarget) march.parseWork(row);
        queues()->addMarchQueueInfo(march.uuid);
    }
    // Has to follow the loop, because a member's row may come before the row of its rally.
    joinRalliesUnderWay();
}

bool WorldController::isHomeAlready(const Dictionary& row) const {
    // A remembered id alone is not enough to ignore a row. If the march came home at 1000, a row
    // with `et` 1000 is dropped at 1003, but one with `et` 1200 is accepted, and so is one that
    // says the march is at its target.
    return m_homecomers.count(row.stringForKey("uuid")) && row.intForKey("sType") != MarchInfo::AtTarget &&
           row.intForKey("et") <= getTime();
}

void WorldController::joinRalliesUnderWay() {
    for (auto& [uuid, march] : marches) {
        if (!march.isOwn() || march.mType != MethodJoinRally || march.sType != MarchInfo::AtTarget || march.st > getTime()) continue;
        const MarchInfo* rally = findMarch(march.team);
        if (!rally) continue;
        // The member takes over the rally's end, state and kind. With the new kind it no longer
        // meets the condition above, and followsItsRally can recognise it.
        march.et = rally->et;
        march.sType = rally->sType;
        march.mType = rally->mType;
        queues()->addMarchQueueInfo(uuid);
    }
}

bool WorldController::replaceOwnMarches(const Array* rows, bool endsTutorial) {
    // Starts with the player's marches and strikes out those that the server lists. With A, B, C
    // here and B, C, D in the rows, A is forgotten and D is added. Null rows strike out nothing,
    // so the whole set goes.
    std::set<std::string> over;
    for (const auto& [uuid, march] : marches)
        if (march.isOwn() && (endsTutorial || !march.isScripted())) over.insert(uuid);
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (const Dictionary* row = rows->dictAt(i)) over.erase(row->stringForKey("uuid"));
    for (const std::string& uuid : over) forgetMarch(uuid);
    initMarchInfo(rows);
    return !over.empty();
}

void WorldController::removeOwnMarches() {
    // Advance before the call: forgetMarch erases the entry, which would invalidate an iterator
    // that still points to it.
    for (auto next = marches.begin(); next != marches.end();)
        if (const MarchInfo& march = (next++)->second; march.isOwn()) forgetMarch(march.uuid);
    removeAllQueue();
}

void WorldController::removeOthersMarches() {
    for (auto march = marches.begin(); march != marches.end();) march = march->second.isOwn() ? std::next(march) : marches.erase(march);
}

// The id is passed by value because callers may hand over the `uuid` of the very entry that is
// erased here. The march must be in the table, or `at` throws.
void WorldController::forgetMarch(std::string uuid) {
    MarchInfo& march = marches.at(uuid);
    // Makes the march look finished, with an end no later than now, before the view is updated for
    // the last time.
    march.actionMark = MarchInfo::NoAction;
    march.sType = MarchInfo::Back;
    march.et = std::min(march.et, static_cast<int>(getTime()));
    if (WorldMapView* view = WorldMapView::instance(); view && isWorldShown) view->updateMarchTarget(march, getTime(), 1);
    const int qid = queues()->getMarchQueueQid(uuid);
    marches.erase(uuid);
    queues()->removeQueue(qid);
}

void WorldController::removeAllQueue() {
    auto& table = data()->queueList;
    for (auto queue = table.begin(); queue != table.end();) queue = queue->second.isOfMarch() ? table.erase(queue) : std::next(queue);
    post("msg_queue_remove");
}

// Updates in every frame

void WorldController::updateMarches(float seconds) {
    TimeUpMarchProcesser* timeUp = TimeUpMarchProcesser::getInstance();
    std::vector<std::string> ended;
    int moved = 0;
    for (auto& [uuid, march] : marches) {
        // A member that travels with its rally is neither moved nor checked for its end here.
        if (march.uuid.empty() || followsItsRally(march)) continue;
        if (isWorldShown && moved < spritesMovedInAFrame) moved += WorldMapView::instance()->updateMarchTarget(march, getTime(), seconds);
        if (checkOverTimeMarch(march, seconds))
            ended.push_back(uuid);
        else
            timeUp->check(march);
    }
    // Erasing waits until the loop over `marches` is over, since forgetMarch changes that table.
    for (const std::string& uuid : ended) {
        if (marches.at(uuid).isOwn()) timeUp->addTimeUpMarch(uuid);
        forgetMarch(uuid);
    }
}

/// Whether the soldiers of this rally member travel with the rally. They are then drawn as part of the rally's march.
bool WorldController::followsItsRally(const MarchInfo& march) {
    if (march.mType != MethodRally || march.team.empty() || march.uuid == march.team) return false;
    // A member that is already marked as returning still follows while its rally is on the way out
    // or fighting.
    if (march.sType != MarchInfo::Back) return march.sType == MarchInfo::Out;
    const MarchInfo* rally = findMarch(march.team);
    return rally && (rally->sType == MarchInfo::Out || rally->actionMark == MarchInfo::Fight || rally->actionMark == MarchInfo::Fighting);
}

bool WorldController::checkOverTimeMarch(MarchInfo& march, float seconds) {
    // Wait one second, so that a push from the server takes precedence.
    const double overdue = getTime() - 1;
    if (march.sType == MarchInfo::Back) {
        const bool isHome = overdue + seconds > march.et;
        // The insertion succeeds once for each id, so the troops are requested and the hint is
        // shown a single time.
        if (isHome && m_homecomers.insert(march.uuid).second && march.isOwn()) comeHome(march);
        return isHome;
    }
    if (!march.isOwn()) return false;
    // The way home starts at the time the work ended, not at the time this is noticed. If
    // gathering ends at 1000 and is seen at 1001.2, the march still sets off at 1000.
    if (march.sType == MarchInfo::AtTarget && march.tType == ResourceFieldTile && march.getDigEndTime() < overdue)
        turnHome(march, march.getDigEndTime());
    else if (march.sType == MarchInfo::Out && turnsByItself(march) && march.et < overdue)
        turnHome(march, march.et);
    else if (march.sType == MarchInfo::AtTarget && march.isRally() && march.st < overdue)
        endRallyCountdown(march);
    return false;
}

void WorldController::turnHome(MarchInfo& march, double time) {
    // Must come before getMarchTime, which measures from sp to dp. The times of the sections are
    // reversed to match: 30, 10, 20 becomes 20, 10, 30.
    std::swap(march.sp, march.dp);
    std::reverse(march.lineTimes.begin(), march.lineTimes.end());
    march.sType = MarchInfo::Back;
    march.st = static_cast<int>(time);
    // The cast cuts off fractions: a start at 1000 and a way of 75.6 seconds give 1075, and `mt`
    // becomes 75.
    march.et = static_cast<int>(time + getMarchTime(march));
    march.mt = march.et - march.st;
    queues()->addMarchQueueInfo(march.uuid);
}

// Returning home

void WorldController::comeHome(const MarchInfo& march) {
    if (march.isScripted() || march.getSoldierCount() <= 0) return;
    updateTroop(march.uuid);
    hintHomecoming(march);
    playSound("world_march");
}

// The id is not used, since the answer covers the player's troops as a whole.
void WorldController::updateTroop(const std::string&) { request::troopsAndResources(Outcome(this).granted(&WorldController::onTroopBack)); }

void WorldController::onTroopBack(Object* answer) {
    const auto* troops = dynamic_cast<Dictionary*>(answer);
    if (!troops) return;
    if (const Array* soldiers = troops->arrayForKey("soldiers")) {
        for (unsigned i = 0; i < soldiers->count(); ++i)
            if (Dictionary* kind = soldiers->dictAt(i)) armies()->refreshArmyFreeNum(kind);
        post("msg_troops_back");
    }
    if (const Array* generals = troops->arrayForKey("generals"); generals && generals->count())
        GeneralManager::getInstance()->returnFromMarch(*generals);
    // An answer without gold must leave the present amount as it is.
    if (!troops->has("gold")) return;
    data()->playerInfo.gold = troops->intForKey("gold");
    hud()->updateGold(data()->playerInfo.gold);
}

// Marches that exist only on the client

void WorldController::addGuideData() {
    // Places the marches two thirds of the way home: 10000 of 15000 seconds have passed.
    constexpr int secondsGone = 10000, secondsLeft = 5000;
    const Point offsets[] = {{-4, -4}, {-1, 4}, {4, -1}};
    playSound("world_march");
    const int time = static_cast<int>(getTime());
    Array* rows = Array::create();
    for (int i = 0; i < 3; ++i) rows->addObject(madeUpMarch(i + 1, cityPoint, offsets[i], i, time - secondsGone, time + secondsLeft));
    initMarchInfo(rows);
}

void WorldController::addTestData() {
    constexpr int most = 10, reach = 8, arms = 4, seconds = 30;
    // Use negative ids, so that they differ from every id that the server sends.
    static int s_lastId = 0;
    const auto away = [] { return static_cast<float>(CCMathUtils::getRandomInt(-reach, reach)); };
    const int time = static_cast<int>(getTime());
    Array* rows = Array::create();
    // The counter lives on between calls, so a second call adds new marches instead of overwriting
    // the earlier ones. The remainder picks one of the arms 0 to 3.
    for (int left = CCMathUtils::getRandomInt(1, most); left > 0; --left)
        rows->addObject(madeUpMarch(--s_lastId, cityPoint, {away(), away()}, left % arms, time, time + seconds));
    initMarchInfo(rows);
}

}

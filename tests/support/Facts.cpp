/*
 * Collects the same named numbers from the server's player state and from the client's models, so
 * that tests can compare the two sides. Both collectors must build their names alike, because
 * `differences` matches values by name alone. Most values of 0 are left out, and a missing name
 * counts as 0. `paidBetween` instead compares two maps of the same side, taken before and after a
 * payment.
 */
#include "tests/support/Facts.h"

#include <sstream>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "DseTaskPush.pb.h"
#include "engine/run/Clock.h"
#include "server/PlayerState.h"
#include "server/mail/Mail.h"
#include "server/quests/Quests.h"

namespace game {

namespace {
// These must equal the names that `note` builds, such as "resource" and code 1, or the tolerances
// in `differences` would not apply.
constexpr const char *food = "resource 1", *stone = "resource 3", *jobEnd = "end of the job in queue";

void note(Facts& facts, const std::string& kind, int id, std::int64_t value) {
    // Leaving out 0 makes an entry that one side keeps at 0 equal to one that the other side
    // lacks.
    if (value) facts[kind + " " + std::to_string(id)] = value;
}
}

Facts factsOnServer(const server::PlayerState& lord) {
    Facts facts{{"gold", lord.gold}, {"level", lord.level}, {"experience", lord.exp}, {"power", lord.power()}};
    facts["stamina"] = lord.energy;
    for (int code = 0; code < static_cast<int>(lord.resources.size()); ++code) note(facts, "resource", code, lord.resources[code]);
    for (const auto& [id, each] : lord.buildings)
        note(facts, "building", FunBuildController::getBuildKey(each.type(), each.pos()), each.level());
    // Jobs whose end has passed are skipped on both sides, so a finished queue that only one side
    // has cleared makes no difference.
    for (const auto& [id, queue] : lord.queues)
        if (queue.itemid() && queue.updatetm() > engine::clock::seconds()) note(facts, jobEnd, id, queue.updatetm());
    for (const auto& [id, kind] : lord.army) {
        note(facts, "soldiers", id, kind.free());
        note(facts, "wounded", id, kind.hurt());
    }
    for (const auto& [id, science] : lord.sciences) note(facts, "research", id, science.level());
    for (const auto& [id, count] : lord.items) note(facts, "item", id, count);
    const DseTaskPush quests = server::questsOf(lord);
    // The 1 is added because `note` drops 0: a quest in state 0 is stored as 1 and so differs from
    // a missing quest.
    for (const ExTaskInfo& quest : quests.task()) note(facts, "state of quest", quest.taskid(), quest.taskstate() + 1);
    int page = 0;
    // The page number also advances past a page without unread mails: counts of 3, 0 and 5 give
    // entries for pages 0 and 2.
    for (const int count : server::unreadMails(lord)) note(facts, "unread mails on page", page++, count);
    return facts;
}

Facts factsInGame() {
    const PlayerInfo& lord = data()->playerInfo;
    Facts facts{{"gold", lord.gold}, {"level", lord.level}, {"experience", lord.exp}, {"power", std::llround(lord.getTotalPower())}};
    facts["stamina"] = world()->stamina;
    // Stops before gold, which already has its own entry.
    for (int code = 0; code < static_cast<int>(ResourceType::Gold); ++code)
        note(facts, "resource", code, data()->resourceInfo.amount(static_cast<ResourceType>(code)));
    for (const auto& [id, building] : data()->buildingList) note(facts, "building", id, building.level);
    // Marches are left out because `factsOnServer` reads only `lord.queues`.
    for (const auto& [id, queue] : data()->queueList)
        if (!queue.isFree() && !queue.isOfMarch() && queue.updateTime > now()) note(facts, jobEnd, id, queue.updateTime);
    for (const auto& [id, kind] : data()->armyList) note(facts, "soldiers", std::stoi(id), kind.free);
    for (const auto& [id, kind] : data()->treatList) note(facts, "wounded", std::stoi(id), kind.dead);
    for (const auto& [id, science] : data()->scienceInfo.items) note(facts, "research", id, science.level);
    for (const auto& [id, item] : items()->items) note(facts, "item", id, item.count);
    for (const auto& [id, quest] : QuestController::getInstance()->currentQuests)
        note(facts, "state of quest", std::stoi(id), quest->state + 1);
    int page = 0;
    for (const int count : data()->unreadMail) note(facts, "unread mails on page", page++, count);
    return facts;
}

// Takes copies, because looking up a missing name with `[]` adds it with the value 0.
std::string differences(Facts inGame, Facts onServer, int leeway) {
    // Accept small differences in the values that client and server calculate separately.
    for (const auto& [name, most] : {std::pair{food, leeway}, {stone, leeway}, {"stamina", 1}, {"power", 1}})
        if (std::abs(inGame[name] - onServer[name]) <= most) inGame[name] = onServer[name];
    Facts all = inGame;
    // `all` now has the names of both sides, so a value that only the server knows is reported,
    // too.
    all.insert(onServer.begin(), onServer.end());
    std::ostringstream lines;
    const auto isSame = [&](const std::string& name) {
        constexpr int travel = 3;
        const std::int64_t apart = std::abs(inGame[name] - onServer[name]);
        // The queue's number follows `jobEnd` in the name, so only the beginning is compared. Ends
        // 3 seconds apart are accepted, 4 seconds are reported.
        return !apart || (name.rfind(jobEnd, 0) == 0 && apart <= travel);
    };
    for (const auto& [name, value] : all)
        if (!isSame(name)) lines << name << ": " << inGame[name] << " on the client, " << onServer[name] << " on the server\n";
    return lines.str();
}

Facts paidBetween(const Facts& before, const Facts& after) {
    Facts paid;
    for (const auto& [name, value] : before) {
        const auto left = after.find(name);
        // A name missing afterwards has dropped to 0: if the last 3 of an item are used up, 3 - 0
        // = 3 are paid.
        const std::int64_t less = value - (left == after.end() ? 0 : left->second);
        // Increases are ignored, and so are decreases of other facts, such as power or soldiers,
        // which are not a price.
        if (less > 0 && (name == "gold" || name.rfind("resource", 0) == 0 || name.rfind("item", 0) == 0)) paid[name] = less;
    }
    return paid;
}

}

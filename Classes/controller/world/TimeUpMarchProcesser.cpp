#include "Classes/controller/world/TimeUpMarchProcesser.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/world.h"

namespace game {

namespace {
constexpr int secondsBetweenRequests = 5, mostRequests = 3;

Ref<TimeUpMarchProcesser> s_instance;
const PurgeAtLogOut s_purge([] { s_instance = nullptr; });

double mapTime() { return WorldController::getInstance()->getTime(); }
}

TimeUpMarchProcesser* TimeUpMarchProcesser::getInstance() {
    if (!s_instance) s_instance = adopt(new TimeUpMarchProcesser);
    return s_instance;
}

void TimeUpMarchProcesser::check(const MarchInfo& march) {
    if (!march.isOwn() || march.o != data()->playerInfo.name || march.sType != MarchInfo::Out)
        removeTimeUpMarch(march.uuid);
    else if (march.et < mapTime())
        addTimeUpMarch(march.uuid);
}

bool TimeUpMarchProcesser::isNeedSendRequest() const {
    const auto isDue = [](const auto& march) { return march.second < mapTime() - secondsBetweenRequests; };
    return !m_waiting.empty() && std::all_of(m_waiting.begin(), m_waiting.end(), isDue);
}

void TimeUpMarchProcesser::sendRequest() {
    for (auto& [uuid, asked] : m_waiting) asked = mapTime();
    ++m_retries;
    request::ownMarches();
}

void TimeUpMarchProcesser::refresh() {
    if (m_retries < mostRequests && isNeedSendRequest()) sendRequest();
}

void TimeUpMarchProcesser::clear() {
    m_waiting.clear();
    m_retries = 0;
}

void TimeUpMarchProcesser::requestDataBack(const Dictionary* answer) {
    clear();
    if (!answer) return;
    const Array* army = answer->arrayForKey("army");
    for (unsigned i = 0; army && i < army->count(); ++i)
        if (Dictionary* kind = army->dictAt(i)) ArmyController::getInstance()->refreshArmyFreeNum(kind);
    WorldController* world = WorldController::getInstance();
    // The records stay, for this answer may cross the news of a fight that the map has still to show.
    world->replaceOwnMarches(answer->arrayForKey("m"), true);
    for (auto& [uuid, march] : world->marches) march.pushed |= march.isOwn();
    // A server that still calls a march late is asked again after the usual pause, not in the next frame.
    for (const auto& [uuid, march] : world->marches) check(march);
    for (auto& [uuid, asked] : m_waiting) asked = mapTime();
}

}

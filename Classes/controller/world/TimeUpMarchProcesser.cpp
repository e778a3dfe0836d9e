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
constexpr int mostQuestions = 3;

Ref<TimeUpMarchProcesser> s_instance;
const PurgeAtLogOut s_purge([] { s_instance = nullptr; });

double mapTime() { return world()->getTime(); }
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
    const auto mayBeAsked = [this](const std::string& uuid) {
        const auto questions = m_questions.find(uuid);
        return questions == m_questions.end() || questions->second < mostQuestions;
    };
    return m_interval.isOver() && std::any_of(m_waiting.begin(), m_waiting.end(), mayBeAsked);
}

void TimeUpMarchProcesser::sendRequest() {
    for (const std::string& uuid : m_waiting) ++m_questions[uuid];
    m_interval.begin();
    request::ownMarches();
}

void TimeUpMarchProcesser::refresh() {
    if (isNeedSendRequest()) sendRequest();
}

void TimeUpMarchProcesser::clear() {
    m_waiting.clear();
    m_questions.clear();
}

void TimeUpMarchProcesser::requestDataBack(const Dictionary* answer) {
    const std::set<std::string> waited = std::exchange(m_waiting, {});
    if (!answer) return;
    const Array* army = answer->arrayForKey("army");
    for (unsigned i = 0; army && i < army->count(); ++i)
        if (Dictionary* kind = army->dictAt(i)) armies()->refreshArmyFreeNum(kind);
    // Update the records of the marches instead of creating new ones: a record may contain a fight that the map has not shown yet.
    const Array* rows = answer->arrayForKey("m");
    world()->replaceOwnMarches(rows, true);
    for (auto& [uuid, march] : world()->marches) march.pushed |= march.isOwn();
    // Some marches are already home on the client, but the server still lists them. Request these again later: the server adds their loot
    // to the resources only when they are home on the server, too.
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (const Dictionary* row = rows->dictAt(i); row && !world()->findMarch(row->stringForKey("uuid")))
            addTimeUpMarch(row->stringForKey("uuid"));
    const auto isHomeAtLast = [&](const std::string& uuid) {
        return m_questions[uuid] > 1 && !m_waiting.count(uuid) && !world()->findMarch(uuid);
    };
    if (std::any_of(waited.begin(), waited.end(), isHomeAtLast)) world()->updateTroop("");
}

}

#include <limits>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"

// Each march of the player has a queue. The queue's key is the text that describes what the march is doing.

namespace game {

namespace {
/// Queue ids are also the ids of device notifications. Those of marches start here, above all others, so that no two are the same.
constexpr int firstMarchQueue = 1000000;
constexpr int noEnd = std::numeric_limits<int>::max();

void show(QueueInfo& queue, QueueType type, const std::string& status, int start, int end) {
    queue.type = type;
    queue.key = status;
    queue.startTime = start;
    queue.updateTime = end;
}

void showStay(QueueInfo& queue, const MarchInfo& march) {
    const int time = static_cast<int>(world()->getTime());
    if (march.isInRally())
        show(queue, QUEUE_MARCH_RALLY, lang(texts::rallyingNow), march.tct, march.st);
    else if (march.isRally())
        show(queue, QUEUE_MARCH_STATION, lang(texts::stationedTroops), time, noEnd);
    else if (march.tType == ResourceFieldTile)
        show(queue, QUEUE_MARCH_COLLECT, lang(texts::gathering), march.sdt, static_cast<int>(march.getDigEndTime()));
    else if (march.tType == CityTile)
        show(queue, QUEUE_MARCH_STATION, lang(texts::reinforcing), time, noEnd);
    else
        show(queue, QUEUE_MARCH_ASSIST, lang(texts::stationedTroops), time, noEnd);
}

std::string statusOnTheWay(const MarchInfo& march) {
    if (march.sType == MarchInfo::Back) return lang(texts::marchIsReturning);
    if (march.sType != MarchInfo::Out) return "";
    const Point target = WorldController::getPointByIndex(static_cast<unsigned>(march.dp));
    return lang(texts::marchingToCoordinates, std::to_string(static_cast<int>(target.x)), std::to_string(static_cast<int>(target.y)));
}
}

int QueueController::getMarchQueueQid(const std::string& marchUuid) const {
    const MarchInfo* march = world()->findMarch(marchUuid);
    return march ? firstMarchQueue + march->marchTag : none;
}

void QueueController::addMarchQueueInfo(const std::string& marchUuid) {
    const MarchInfo* march = world()->findMarch(marchUuid);
    if (!march || !march->isOwn()) return;
    const int qid = getMarchQueueQid(marchUuid);
    QueueInfo& queue = data()->queueList[qid];
    queue.qid = qid;
    queue.uuid = marchUuid;
    if (march->sType == MarchInfo::AtTarget)
        showStay(queue, *march);
    else
        show(queue, QUEUE_MARCH, statusOnTheWay(*march), march->st, march->et);
    // Show no countdown if the end time is only an estimate.
    if (march->endEstimated) queue.updateTime = 1;
    post("msg_queue_remove");
}

bool QueueController::checkMarchStatus() const {
    return std::any_of(world()->marches.begin(), world()->marches.end(), [&](const auto& each) {
        const MarchInfo& march = each.second;
        const bool isInTheField = march.tType == CampTile || march.tType == ResourceFieldTile || march.tType == FieldMonsterTile;
        const bool isHarmless = march.mType == MethodTrade || march.mType == MethodMonster || march.mType == MethodReinforce;
        // `et` is the time of arrival. A march that joins a rally then waits until the rally starts at `st`, so use the later time.
        return march.isOwn() && !isInTheField && !isHarmless && std::max(march.st, march.et) > world()->getTime();
    });
}

}

#include "Classes/controller/city/refusedEnd.h"

#include <map>
#include <utility>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/NetManager.h"
#include "Classes/receive/account/InitDataParse.h"

namespace game {

namespace {
/// By queue uuid: the end time of the refused job for which the state was requested last.
std::map<std::string, int> s_asked;
const PurgeAtLogOut s_purge([] { s_asked.clear(); });
}

Outcome askForStateIfRefused(const std::string& queueUuid) {
    const QueueInfo* queue = QueueController::find(queues()->getQueueQidByUuid(queueUuid));
    return Outcome().failed([queueUuid, end = queue ? queue->updateTime : 0] {
        // After a lost connection, no request is needed: the next log-in brings the state.
        if (!NetManager::getInstance()->isConnected()) return;
        if (std::exchange(s_asked[queueUuid], end) != end) InitDataParse::ask();
    });
}

}

#include "Classes/controller/city/askForStateIfRefused.h"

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
/// Prevents repeated requests: the key is a queue's uuid, the value the end time of the last job for which the state was requested.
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

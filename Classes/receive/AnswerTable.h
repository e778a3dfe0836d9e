#pragma once

#include <map>

#include "Classes/engine.h"
#include "Classes/net/NetManager.h"
#include "Classes/receive/ReceiveUtil.h"

namespace game {

/// Handlers for the answers to one kind of request, by operation. A handler returns the decoded answer, or null. The result goes to the
/// screens that observe the notification, if there is one, and to the callback of the sender.
template <class Reply>
class AnswerTable {
public:
    using Handler = Object* (*)(const Reply& reply);
    struct Row {
        Handler granted;
        const char* notification = nullptr;
        /// Handler for refusals, if the screens or the sender need their details.
        Handler refused = nullptr;
    };
    AnswerTable(std::initializer_list<std::pair<const int, Row>> rows) : m_rows(rows) {}

    void deliver(const Reply& reply, int index) const {
        if (reply.ret() >= 1 && reply.ret() <= 9999) ReceiveUtil::showErrorMsg("", reply.type(), reply.ret());
        const bool isGranted = reply.ret() == 0;
        const auto row = m_rows.find(reply.type());
        const Handler handler = row == m_rows.end() ? nullptr : isGranted ? row->second.granted : row->second.refused;
        // A handler's changes may end the player's log-in, so keep a reference to the result.
        const Ref<Object> result = handler ? handler(reply) : nullptr;
        if (handler && row->second.notification && (isGranted || result)) ReceiveUtil::tell(row->second.notification, result);
        if (isGranted)
            NetManager::getInstance()->executeCallbackFunc(index, result);
        else
            NetManager::getInstance()->refuse(index, result);
    }

private:
    std::map<int, Row> m_rows;
};

}

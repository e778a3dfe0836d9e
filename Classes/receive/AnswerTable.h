#pragma once

#include <map>

#include "Classes/engine.h"
#include "Classes/net/NetManager.h"
#include "Classes/receive/ReceiveUtil.h"

namespace game {

/// Table of the handlers for one type of reply, by operation. A handler returns the decoded reply, or null. This result is posted with the
/// row's notification, if there is one, and passed to the callback of the request.
template <class Reply>
class AnswerTable {
public:
    using Handler = Object* (*)(const Reply& reply);
    struct Row {
        Handler granted;
        const char* notification = nullptr;
        /// Handler for refusals; null if they need none. After a refusal, the notification is posted only if this handler returns a result.
        Handler refused = nullptr;
    };
    AnswerTable(std::initializer_list<std::pair<const int, Row>> rows) : m_rows(rows) {}

    void deliver(const Reply& reply, int index) const {
        if (reply.ret() >= 1 && reply.ret() <= 9999) ReceiveUtil::showErrorMsg("", reply.type(), reply.ret());
        const bool isGranted = reply.ret() == 0;
        const auto row = m_rows.find(reply.type());
        const Handler handler = row == m_rows.end() ? nullptr : isGranted ? row->second.granted : row->second.refused;
        // Keep a reference to the result. An observer of the notification may log the player out, which can destroy objects of the model.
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

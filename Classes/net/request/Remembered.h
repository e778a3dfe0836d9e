#pragma once

#include <map>
#include <memory>

#include "Classes/net/NetManager.h"
#include "Classes/net/request/send.h"

namespace game::request {

/// Stores one value for each open request, for requests whose reply does not repeat this value. The reply's handler can read the value
/// here. It is removed when the handler has read it, or when the request fails.
template <class T>
class Remembered {
public:
    void send(const google::protobuf::Message& message, Outcome outcome, const T& value) {
        const auto index = std::make_shared<int>();
        outcome.failed([this, index] { m_values.erase(*index); });
        *index = request::send(message, outcome);
        m_values[*index] = value;
    }
    /// Returns the value that is stored for the request with this index, and removes it. If there is none, returns an empty value.
    T take(int index) {
        if (NetManager::getInstance()->isForeign(index)) return T();
        const auto value = m_values.extract(index);
        return value ? value.mapped() : T();
    }

private:
    std::map<int, T> m_values;
};

}

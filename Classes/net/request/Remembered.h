#pragma once

#include <map>
#include <memory>

#include "Classes/net/NetManager.h"
#include "Classes/net/request/send.h"

namespace game::request {

/// Stores a value for each pending request whose reply does not repeat this value, so that the reply's handler can take it. The value is
/// removed when the handler takes it or the request fails.
template <class T>
class Remembered {
public:
    void send(const google::protobuf::Message& message, Outcome outcome, const T& value) {
        const auto index = std::make_shared<int>();
        outcome.failed([this, index] { m_values.erase(*index); });
        *index = request::send(message, outcome);
        m_values[*index] = value;
    }
    /// Removes and returns the value of the request with this index; an empty value if there is none.
    T take(int index) {
        if (NetManager::getInstance()->isForeign(index)) return T();
        const auto value = m_values.extract(index);
        return value ? value.mapped() : T();
    }

private:
    std::map<int, T> m_values;
};

}

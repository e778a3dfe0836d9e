#pragma once

#include <map>
#include <memory>

#include "Classes/net/NetManager.h"
#include "Classes/net/request/send.h"

namespace game::request {

/// What the handler of an answer needs to know of the request, where the answer does not repeat it. Kept until the handler asks
/// or the request has failed.
template <class T>
class Remembered {
public:
    void send(const google::protobuf::Message& message, Outcome outcome, const T& value) {
        const auto index = std::make_shared<int>();
        outcome.failed([this, index] { m_values.erase(*index); });
        *index = request::send(message, outcome);
        m_values[*index] = value;
    }
    /// For the request with this index; an empty one when nothing is known of it.
    T take(int index) {
        if (NetManager::getInstance()->isForeign(index)) return T();
        const auto value = m_values.extract(index);
        return value ? value.mapped() : T();
    }

private:
    std::map<int, T> m_values;
};

}

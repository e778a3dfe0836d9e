#pragma once

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <string>

namespace server {

/// The state of the features. Each feature keeps its state in protobuf messages of its own, at most one of each type. The types need no
/// entry in a central list.
class Records {
public:
    Records() = default;
    Records(const Records& other) { *this = other; }
    Records(Records&&) = default;
    Records& operator=(const Records& other);
    Records& operator=(Records&&) = default;

    /// Returns the message of this type, which is empty at first.
    template <class Record>
    Record& of() {
        auto& held = m_messages[Record::descriptor()->full_name()];
        if (!held) held = std::make_unique<Record>();
        return static_cast<Record&>(*held);
    }
    template <class Record>
    const Record& of() const {
        const auto held = m_messages.find(Record::descriptor()->full_name());
        return held == m_messages.end() ? Record::default_instance() : static_cast<const Record&>(*held->second);
    }

    /// Serialized messages by type name.
    using Packed = google::protobuf::Map<std::string, std::string>;
    void pack(Packed& packed) const;
    /// Reads the messages that `pack` has written; false if one of them is invalid. Types that no longer exist are skipped.
    bool unpack(const Packed& packed);

private:
    std::map<std::string, std::unique_ptr<google::protobuf::Message>> m_messages;
};

}

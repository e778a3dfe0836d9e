#pragma once

#include <optional>
#include <string>

#include "server/state/Realm.h"

namespace server {

/// The file in which the realm outlives the process: a checksum, then the message.
class RealmFile {
public:
    explicit RealmFile(std::string path) : m_path(std::move(path)) {}

    /// Nothing when there is no file, or a damaged one: that is put aside under the ending ".damaged".
    std::optional<Realm> read() const;
    /// Whole or not at all, whenever the process ends.
    void write(const Realm& realm);

private:
    std::string m_path;
    bool m_hasFailed = false;
};

}

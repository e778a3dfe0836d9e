#pragma once

#include <optional>
#include <string>

#include "server/state/Realm.h"

namespace server {

/// The file that saves the realm between starts: a checksum, then the serialized realm.
class RealmFile {
public:
    explicit RealmFile(std::string path) : m_path(std::move(path)) {}

    /// Returns nothing if the file is missing or damaged. A damaged file is renamed with the ending ".damaged".
    std::optional<Realm> read() const;
    /// Replaces the file atomically, so that it stays valid if the process ends meanwhile.
    void write(const Realm& realm);

private:
    std::string m_path;
    bool m_hasFailed = false;
};

}

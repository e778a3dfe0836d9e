#pragma once

#include <functional>
#include <optional>
#include <string>

#include "server/state/Realm.h"

namespace server {

/// Reserves a saved game, so that no other process uses it at the same time: each process saves its whole realm, and would undo what the
/// player does in the other one. The reservation ends with this object or the process.
class RealmLock {
public:
    explicit RealmLock(const std::string& path);
    ~RealmLock();
    RealmLock(const RealmLock&) = delete;
    RealmLock& operator=(const RealmLock&) = delete;
    /// Whether another process has reserved the saved game.
    bool isRefused() const { return m_isRefused; }

private:
    int m_file = -1;
    bool m_isRefused = false;
};

/// The file that saves the realm between starts: a checksum, then the serialized realm.
class RealmFile {
public:
    using Report = std::function<void(const std::string& path)>;
    /// `reportFailure`, if set, is called at the first failure to write the file, on any thread. Later failures are not reported: on an
    /// almost full disk, every other attempt may fail.
    RealmFile(std::string path, Report reportFailure) : m_path(std::move(path)), m_reportFailure(std::move(reportFailure)) {}

    /// Returns nothing if the file is missing or damaged. A damaged file is renamed with the ending ".damaged".
    std::optional<Realm> read() const;
    /// Replaces the file atomically, so that it stays valid if the process ends meanwhile.
    void write(const Realm& realm);

private:
    std::string m_path;
    Report m_reportFailure;
    bool m_hasFailed = false;
};

}

#include "server/state/RealmFile.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <zlib.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <utility>

#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace server {

namespace {
constexpr size_t checksumLength = 8;

/// Returns the checksum by which a damaged file is detected. Parsing is not enough for this: a truncated or altered message can often still
/// be parsed.
std::string checksumOf(const std::string& bytes) {
    char digits[checksumLength + 1];
    std::snprintf(digits, sizeof digits, "%08x", unsigned(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size())));
    return digits;
}
}

RealmLock::RealmLock(const std::string& path) {
    // Lock a file of its own, because saving replaces the file with the realm. Programs that the game starts, such as a browser, must not
    // inherit the lock.
    engine::Files::shared()->createDirectory(std::filesystem::path(path).parent_path());
    m_file = open((path + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    m_isRefused = m_file >= 0 && flock(m_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

RealmLock::~RealmLock() {
    if (m_file >= 0) close(m_file);
}

std::optional<Realm> RealmFile::read() const {
    engine::Files::shared()->removeDrafts(m_path);
    if (access(m_path.c_str(), F_OK) != 0) return std::nullopt;
    std::ostringstream content;
    content << std::ifstream(m_path, std::ios::binary).rdbuf();
    const std::string bytes = content.str();
    const std::string message = bytes.substr(std::min(checksumLength, bytes.size()));
    Realm realm;
    if (bytes.substr(0, checksumLength) == checksumOf(message) && realm.parse(message)) return realm;

    const std::string aside = m_path + ".damaged";
    std::rename(m_path.c_str(), aside.c_str());
    engine::log::error("The saved game is damaged. It is kept as %s, and a fresh one begins.", aside.c_str());
    return std::nullopt;
}

void RealmFile::write(const Realm& realm) {
    const std::string message = realm.serialize();
    const auto* files = engine::Files::shared();
    files->createDirectory(std::filesystem::path(m_path).parent_path());
    if (files->write(m_path, checksumOf(message) + message) || std::exchange(m_hasFailed, true)) return;
    engine::log::error("The game cannot be saved in %s", m_path.c_str());
    if (m_reportFailure) m_reportFailure(m_path);
}

}

/*
 * Resolves names to files and reads, writes and removes them. A read looks in the search paths,
 * then in the package folders, then asks the asset reader, and loads the bytes only after that. A
 * write fills a temporary neighbour and renames it over the target; `removeDrafts` clears
 * neighbours that an interruption left. The folder lists, the writable path and the reader share
 * one mutex: lookups hold it together, setters hold it alone. It is not recursive, so a method
 * that holds it must not call another one that locks it.
 */
#include "engine/device/Files.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <shared_mutex>

#include "engine/device/Log.h"

namespace engine {

namespace fs = std::filesystem;

struct Files::State {
    mutable std::shared_mutex mutex;
    std::vector<std::string> searchPaths, packagePaths;
    std::string writablePath;
    AssetReader assetReader;
};

namespace {
/// Ending of the names of temporary files. `mkstemp` replaces each X by a random character.
constexpr const char* draftEnding = ".XXXXXX";

/// Returns whether this ending of a file name marks a temporary file. Such an ending has six random characters; in earlier versions of the
/// game, it was the process id. An ending of six lower-case letters, as in "city.backup", or of one or two digits, as in "city.1", does not
/// count: a user may have made that copy.
bool isDraftEnding(const std::string& ending) {
    const auto isAllOf = [&ending](const char* signs) { return ending.find_first_not_of(signs) == std::string::npos; };
    // An empty ending also counts as all digits here, and its size then rejects it. So
    // "city.12345" is a draft, but "city." and "city.12" are not.
    if (isAllOf("0123456789")) return ending.size() > 2;
    // The constant includes the point, hence the one added: "a1B2c3" has 6 characters, and 6 + 1
    // equals the 7 of ".XXXXXX".
    return ending.size() + 1 == std::strlen(draftEnding) && !isAllOf("abcdefghijklmnopqrstuvwxyz");
}

bool isAbsolute(const std::string& path) { return !path.empty() && path[0] == '/'; }

std::string asFolder(std::string path) {
    // An empty path stays empty. With a slash added, it would turn from the working directory into
    // the root folder.
    if (!path.empty() && path.back() != '/') path += '/';
    return path;
}

bool isPlainFile(const std::string& path) {
    struct stat info;
    return stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

std::string environmentOr(const char* name, const std::string& otherwise) {
    // A variable that is set but empty counts as unset.
    const char* value = std::getenv(name);
    return value && *value ? value : otherwise;
}

std::vector<std::string> defaultPackagePaths() {
    std::vector<std::string> folders;
    std::string list = environmentOr("GAME_PACKAGE", "build/package:data");
    // "build/package:data" is cut at 13, which gives "build/package/", and then from 14 to 18,
    // which gives "data/". The next start, 19, exceeds the size and ends the loop. Empty pieces,
    // as in "a::b", are skipped.
    for (std::size_t start = 0; start <= list.size();) {
        std::size_t end = std::min(list.find(':', start), list.size());
        if (end > start) folders.push_back(asFolder(list.substr(start, end - start)));
        start = end + 1;
    }
    return folders;
}

std::string defaultWritablePath() {
    std::string home = environmentOr("HOME", "/tmp") + "/.local/share";
    return environmentOr("XDG_DATA_HOME", home) + "/walled-city/";
}

bool readPlainFile(const std::string& path, std::string& contents) {
    if (!isPlainFile(path)) return false;
    std::FILE* file = std::fopen(path.c_str(), "rb");
    if (!file) return false;
    struct stat info;
    // Request one byte more than the file's size, so that the first read also detects the end of the file.
    const std::size_t step = fstat(fileno(file), &info) == 0 ? static_cast<std::size_t>(info.st_size) + 1 : 65536;
    std::size_t done = 0;
    // A full buffer means that more may follow, so the loop goes on. For a file of 10 bytes, the
    // step is 11; the read returns 10, and the loop ends after one pass. If the file has grown
    // since its size was taken, further passes fetch the rest.
    do {
        contents.resize(done + step);
        done += std::fread(contents.data() + done, 1, step, file);
    } while (done == contents.size());
    contents.resize(done);
    bool whole = !std::ferror(file);
    std::fclose(file);
    return whole;
}
}

// The instance is never destroyed, because worker threads may still read while the process ends.
Files* Files::shared() {
    static auto* instance = new Files;
    return instance;
}

Files::Files() : m_state(new State) {
    m_state->packagePaths = defaultPackagePaths();
    m_state->writablePath = defaultWritablePath();
}

std::string Files::fullPathForFilename(const std::string& name) const {
    if (name.empty()) return "";
    if (isAbsolute(name)) return isPlainFile(name) ? name : "";
    // The lock is held while folders are probed and the asset reader runs, so the reader must not
    // call a method of this class that locks.
    std::shared_lock<std::shared_mutex> lock(m_state->mutex);
    for (auto* folders : {&m_state->searchPaths, &m_state->packagePaths})
        for (auto& folder : *folders)
            if (isPlainFile(folder + name)) return folder + name;
    return m_state->assetReader && m_state->assetReader(name, nullptr) ? name : "";
}

bool Files::isFileExist(const std::string& name) const { return !fullPathForFilename(name).empty(); }

bool Files::read(const std::string& name, std::string& contents) const {
    std::string path = fullPathForFilename(name);
    if (path.empty()) return false;
    if (readPlainFile(path, contents)) return true;
    std::shared_lock<std::shared_mutex> lock(m_state->mutex);
    // Reached when the path is no readable plain file, which is the normal case for a package
    // asset. An absolute path is never offered to the reader.
    return !isAbsolute(path) && m_state->assetReader && m_state->assetReader(path, &contents);
}

bool Files::glance(const std::string& name, std::string& contents, bool& isWhole) const {
    constexpr off_t most = 1 << 16, end = 64;
    const std::string path = fullPathForFilename(name);
    struct stat info;
    // `stat` also fails for a missing file and for a name that only the asset reader knows. Both
    // go to `read`, which tells them apart.
    isWhole = stat(path.c_str(), &info) != 0 || info.st_size <= most;
    if (isWhole) return read(name, contents);
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    contents.resize(2 * end);
    // The file has more than 65536 bytes at this point, so the two blocks of 64 bytes cannot
    // overlap. A short read counts as failure.
    const bool isRead =
        file >= 0 && pread(file, contents.data(), end, 0) == end && pread(file, contents.data() + end, end, info.st_size - end) == end;
    if (file >= 0) close(file);
    return isRead;
}

std::string Files::getString(const std::string& name) const {
    std::string contents;
    return read(name, contents) ? contents : "";
}

bool Files::write(const std::string& path, const std::string& contents) const {
    if (!isAbsolute(path)) {
        log::error("not written, since the path is not absolute: %s", path.c_str());
        return false;
    }
    // The temporary file lies in the target's folder, because `rename` cannot cross file systems.
    // `mkstemp` puts the real name into this string, which the rename and the cleanup then use.
    std::string beside = path + draftEnding;
    int file = mkstemp(beside.data());
    bool written = file >= 0;
    for (std::size_t done = 0; written && done < contents.size();) {
        ssize_t count = ::write(file, contents.data() + done, contents.size() - done);
        if (count > 0)
            done += static_cast<std::size_t>(count);
        else
            written = count < 0 && errno == EINTR;
    }
    // Flush the file to disk before it is renamed, so that even a power failure leaves no incomplete file.
    written = written && fsync(file) == 0;
    // Save the error now, since `close` and `unlink` may overwrite it before it is logged.
    int reason = errno;
    if (file >= 0) close(file);
    if (written && std::rename(beside.c_str(), path.c_str()) == 0) return true;
    if (written) reason = errno;
    if (file >= 0) unlink(beside.c_str());
    log::warning("cannot write %s: %s", path.c_str(), std::strerror(reason));
    return false;
}

void Files::removeDrafts(const std::string& path) const {
    const std::string pattern = fs::path(path).filename();
    std::error_code error;
    for (fs::directory_iterator entry(fs::path(path).parent_path(), error), end; !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().filename();
        const std::size_t point = name.rfind('.');
        if (point == std::string::npos || !isDraftEnding(name.substr(point + 1))) continue;
        // For "shot.png.a1B2c3", the ending is "a1B2c3", and "shot.png" is compared with the
        // pattern, so "*.png" matches it as well.
        if (fnmatch(pattern.c_str(), name.substr(0, point).c_str(), 0) == 0) removeFile(entry->path());
    }
}

std::string Files::getWritablePath() const {
    std::shared_lock<std::shared_mutex> lock(m_state->mutex);
    return m_state->writablePath;
}

void Files::setWritablePath(const std::string& path) {
    std::unique_lock<std::shared_mutex> lock(m_state->mutex);
    m_state->writablePath = asFolder(path);
}

void Files::setPackagePaths(const std::vector<std::string>& folders) {
    std::unique_lock<std::shared_mutex> lock(m_state->mutex);
    m_state->packagePaths.clear();
    for (auto& folder : folders) m_state->packagePaths.push_back(asFolder(folder));
}

void Files::setAssetReader(AssetReader reader) {
    std::unique_lock<std::shared_mutex> lock(m_state->mutex);
    m_state->assetReader = std::move(reader);
}

void Files::addSearchPath(const std::string& folder) {
    // Removing the folder first moves a known one to the front instead of listing it twice. This
    // call takes the lock itself, so it must come before the lock below.
    removeSearchPath(folder);
    std::unique_lock<std::shared_mutex> lock(m_state->mutex);
    m_state->searchPaths.insert(m_state->searchPaths.begin(), asFolder(folder));
}

void Files::removeSearchPath(const std::string& folder) {
    std::unique_lock<std::shared_mutex> lock(m_state->mutex);
    auto& paths = m_state->searchPaths;
    paths.erase(std::remove(paths.begin(), paths.end(), asFolder(folder)), paths.end());
}

bool Files::createDirectory(const std::string& path) const {
    std::error_code error;
    fs::create_directories(path, error);
    // The answer depends on whether the folder exists now, so one that was there before also
    // counts as success.
    return fs::is_directory(path, error);
}

bool Files::removeDirectory(const std::string& path) const {
    std::error_code error;
    // Normalizing also catches spellings of the root such as "/a/..", which would otherwise delete
    // everything within reach.
    if (!isAbsolute(path) || fs::path(path).lexically_normal() == "/" || !fs::is_directory(path, error)) return false;
    fs::remove_all(path, error);
    return !error;
}

bool Files::removeFile(const std::string& path) const { return unlink(path.c_str()) == 0; }

bool Files::renameFile(const std::string& from, const std::string& to) const { return std::rename(from.c_str(), to.c_str()) == 0; }

}

/*
 * Fetches an archive into a file, compares its MD5 checksum, unpacks it into a work folder and
 * finally swaps the finished folder with the installed one. `work` runs these steps on the
 * download's own thread and reports only through `tell`, which fills a queue guarded by a mutex.
 * `update` takes one message per frame from it and calls the listener. In the other direction
 * there is only the flag m_isStopped, which the long steps keep checking so that `stop` can join
 * the thread soon. The installed files stay as they are until the final swap.
 */
#include "Classes/app/updates/ArchiveDownload.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <strings.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/checksums.h"
#include "Classes/app/Settings.h"
#include "Classes/net/safeAddress.h"
#include "engine/device/Authorities.h"
#include "engine/device/Files.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Zip.h"
#include "engine/run/Errands.h"

namespace game {

namespace fs = std::filesystem;

namespace {
// The longest wait between two looks at m_isStopped while the network is idle.
constexpr int pollMilliseconds = 20;
constexpr long httpOk = 200;
// Limit for the unpacked files, 1 GiB. This is four times the default limit of 256 MiB for the
// archive itself.
constexpr long long largestFolder = 1LL << 30;

/// Returns all `ArchiveDownload` objects. The set is never destroyed, because their destructors use it, even while the program ends.
std::set<ArchiveDownload*>& livingDownloads() {
    static auto* all = new std::set<ArchiveDownload*>;
    return *all;
}

// `room` is the number of bytes that may still be written. It turns negative when the archive
// exceeds its limit.
struct Sink {
    std::FILE* file;
    long long room;
};

// libcurl always passes 1 as the element size, so `count` is the number of bytes. Returning less
// than `count` makes libcurl abort the transfer. With 100 bytes of room, a block of 150 leaves
// -50, so nothing is written and the download fails.
std::size_t writeBlock(char* bytes, std::size_t, std::size_t count, void* target) {
    auto& sink = *static_cast<Sink*>(target);
    sink.room -= static_cast<long long>(count);
    return sink.room < 0 ? 0 : std::fwrite(bytes, 1, count, sink.file);
}

// The sink must outlive the transfer, because libcurl keeps only its address. A transfer that
// stays below 1 byte per second for `stallSeconds` is aborted. CURLOPT_NOSIGNAL is needed because
// this does not run on the main thread, where signals for timeouts could disturb other code.
void configure(CURL* curl, const ArchiveDownload::Order& order, Sink& sink) {
    // curl_easy_setopt is variadic and reads numbers as long. The value keeps its exact type here,
    // hence the suffix L and the casts at the calls.
    const auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, order.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    // Follow no redirects, because they could lead to another server than the configured one.
    set(CURLOPT_FOLLOWLOCATION, 0L);
    set(CURLOPT_SSL_VERIFYPEER, 1L);
    set(CURLOPT_SSL_VERIFYHOST, 2L);
    if (!authorities::file().empty()) set(CURLOPT_CAINFO, authorities::file().c_str());
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(order.stallSeconds));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(order.stallSeconds));
    set(CURLOPT_WRITEFUNCTION, writeBlock);
    set(CURLOPT_WRITEDATA, &sink);
}

// Gives 0 while the length is unknown, which libcurl reports as -1. The result is rounded down: 3
// of 8 bytes are 37 percent.
int percentOf(CURL* curl) {
    curl_off_t done = 0, all = 0;
    curl_easy_getinfo(curl, CURLINFO_SIZE_DOWNLOAD_T, &done);
    curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &all);
    return all > 0 ? static_cast<int>(done * 100 / all) : 0;
}

// The last block is usually short, so `read` fails although bytes have arrived. The test of
// gcount() still writes them: a file of 150000 bytes is copied as 65536, 65536 and 18928 bytes.
bool copyFile(const fs::path& from, const fs::path& to, const std::function<bool()>& isWanted) {
    std::ifstream source(from, std::ios::binary);
    std::ofstream copy(to, std::ios::binary);
    char block[65536];
    while (isWanted() && copy && (source.read(block, sizeof block) || source.gcount() > 0)) copy.write(block, source.gcount());
    // The end of the source is reached only if all of it was read, so a missing source gives
    // false. The flush brings up write errors that the buffer would otherwise hide.
    return source.eof() && copy.flush();
}

/// Copies those files of the folder `old` to the folder `fresh` that are missing there.
bool carryOver(const fs::path& old, const fs::path& fresh, const fs::path& archive, const std::function<bool()>& isWanted) {
    std::error_code error;
    // Without an old folder there is nothing to carry over, which counts as success unless the
    // test itself failed.
    if (!fs::exists(old, error)) return !error;
    for (fs::recursive_directory_iterator entry(old, error), end; !error && entry != end; entry.increment(error)) {
        // With `old` as /d/res, the entry /d/res/a/b.png becomes a/b.png below `fresh`.
        const fs::path target = fresh / entry->path().lexically_relative(old);
        // The iterator visits a folder before its contents, so the parent of each file already
        // exists. The archive is left out because it may lie in the old folder itself. Files that
        // exist in `fresh` are newer and win.
        if (entry->is_directory(error))
            fs::create_directories(target, error);
        else if (entry->path() != archive && !fs::exists(target, error) && !copyFile(entry->path(), target, isWanted))
            return false;
        if (error) return false;
    }
    // After an error the iterator equals `end`, so leaving the loop does not prove that all
    // entries were visited.
    return !error;
}

/// Waits until the contents of a file or folder have been written to disk. Returns false if this fails.
bool flush(const fs::path& path) {
    // Opening for reading is enough for fsync, and it works for folders as well.
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isDone = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
    return isDone;
}

/// Replaces the folder by the folder `fresh`. If the file system allows it, this is a single step, so that the folder is never missing.
bool replaceFolder(const std::string& folder, const std::string& fresh, const std::string& aside) {
    // After the exchange, `fresh` holds the old files, and `install` deletes them with its work
    // folder. The call fails if `folder` does not exist yet, for example at the first
    // installation, and the renames below then do the work.
    if (syscall(SYS_renameat2, AT_FDCWD, fresh.c_str(), AT_FDCWD, folder.c_str(), RENAME_EXCHANGE) == 0) return true;
    const Files* files = Files::shared();
    // The old folder moves aside first and comes back if the new one cannot take its place.
    const bool hadOld = files->renameFile(folder, aside);
    if (files->renameFile(fresh, folder)) return true;
    if (hadOld) files->renameFile(aside, folder);
    return false;
}
}

ArchiveDownload::ArchiveDownload(Order order, Listener listener) : m_order(std::move(order)), m_listener(std::move(listener)) {
    // Initialise the transfer library now, because this must be done on the main thread.
    HttpClient::getInstance();
    // The static variable registers the handler only once, however many downloads are created.
    [[maybe_unused]] static const int atExit = std::atexit(&ArchiveDownload::stopAll);
    livingDownloads().insert(this);
    scheduler()->scheduleUpdate(this);
    // The thread starts last, when the object is complete and registered. The value that `work`
    // returns becomes the last message. The captured errand lives as long as the thread's function
    // object.
    m_thread = std::thread([this, errand = errands::begin()] { tell(work()); });
}

// The thread must be joined before the members that it uses are destroyed.
ArchiveDownload::~ArchiveDownload() {
    stop();
    livingDownloads().erase(this);
}

std::string ArchiveDownload::host() { return Settings::get("downloads", Settings::get("web")); }

std::string ArchiveDownload::addressOf(const std::string& fileName) { return host() + "/zeb/lua/" + HttpClient::encode(fileName); }

void ArchiveDownload::stopAll() {
    for (ArchiveDownload* download : livingDownloads()) download->stop();
}

// The flag must be set before the join, or the wait could last for the whole download. A second
// call does nothing more, which matters when the destructor runs after `stopAll`. The download's
// own thread must not call this, because it cannot join itself.
void ArchiveDownload::stop() {
    m_isStopped = true;
    if (m_thread.joinable()) m_thread.join();
}

void ArchiveDownload::tell(Event event, int percent) {
    const std::lock_guard lock(m_mutex);
    // Progress that has not been delivered yet is replaced: if 10 percent is waiting and 11
    // arrives, the listener hears only 11. Other events are never dropped.
    if (event == Event::Progress && !m_messages.empty() && m_messages.back().event == event) m_messages.pop_back();
    m_messages.push_back({event, percent});
}

void ArchiveDownload::update(float) {
    std::unique_lock lock(m_mutex);
    if (m_messages.empty()) return;
    const Message message = m_messages.front();
    m_messages.pop_front();
    // The listener must run without the lock. It may release this object, and the destructor would
    // then wait for a thread that itself waits for the mutex in `tell`.
    lock.unlock();
    // Set before the listener is called, so that `isRunning` already returns false during the last
    // event.
    m_isRunning = message.event == Event::Progress || message.event == Event::Downloaded;
    if (!m_isRunning) scheduler()->unscheduleUpdate(this);
    // Keep this object alive until the end of the function, because the listener may release it.
    const Ref<Object> self = this;
    m_listener(message.event, message.percent);
}

// Functions that run on the download's thread

ArchiveDownload::Event ArchiveDownload::work() {
    const bool isKept = m_order.reusesArchive && Files::shared()->isFileExist(m_order.archivePath) && matchesChecksum();
    // If an archive is reused, the listener never hears Event::Downloaded, but only the final
    // event.
    if (!isKept) {
        const Event fetched = fetch();
        if (fetched != Event::Downloaded) return fetched;
        tell(fetched);
    }
    // A reused archive has already passed the check above, so it is not read a second time.
    const bool isSound = isKept || matchesChecksum();
    if (!isSound && !m_isStopped) log::warning("%s does not match the announced checksum", m_order.address.c_str());
    const bool isInstalled = isSound && install();
    // The archive goes after success and failure alike. A later attempt can find one only if the
    // program ended before this point.
    Files::shared()->removeFile(m_order.archivePath);
    return isInstalled ? Event::Installed : Event::UnpackFailed;
}

ArchiveDownload::Event ArchiveDownload::fetch() {
    if (m_isStopped || !isSafeAddress(m_order.address)) return Event::DownloadFailed;
    Files::shared()->createDirectory(fs::path(m_order.archivePath).parent_path());
    std::FILE* file = std::fopen(m_order.archivePath.c_str(), "wb");
    if (!file) return Event::CannotWrite;
    const bool isWhole = transfer(file);
    // fclose comes first in the condition because it must run even after a failed transfer. It can
    // also fail itself, when the last buffered bytes do not fit on the disk.
    if (std::fclose(file) == 0 && isWhole) return Event::Downloaded;
    Files::shared()->removeFile(m_order.archivePath);
    return Event::DownloadFailed;
}

// Uses the multi interface because its loop regains control between steps and can check
// m_isStopped, whereas curl_easy_perform would block until the end.
bool ArchiveDownload::transfer(std::FILE* file) {
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    const std::unique_ptr<CURLM, CURLMcode (*)(CURLM*)> loop(curl_multi_init(), curl_multi_cleanup);
    if (!curl || !loop) return false;
    Sink sink{file, m_order.largestArchive};
    configure(curl.get(), m_order, sink);
    curl_multi_add_handle(loop.get(), curl.get());
    int running = 1, told = 0;
    while (running && !m_isStopped && curl_multi_perform(loop.get(), &running) == CURLM_OK) {
        const int percent = percentOf(curl.get());
        if (std::exchange(told, percent) != percent) tell(Event::Progress, percent);
        if (running) curl_multi_poll(loop.get(), nullptr, 0, pollMilliseconds, nullptr);
    }
    int waiting = 0;
    long status = 0;
    const CURLMsg* end = curl_multi_info_read(loop.get(), &waiting);
    // There is no message if the loop ended early, for example after `stop`. The substitute code
    // makes this count as a failure.
    const CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    curl_multi_remove_handle(loop.get(), curl.get());
    // libcurl reports CURLE_OK even for an error page such as 404, so the status must be checked,
    // too.
    if (result == CURLE_OK && status == httpOk) return true;
    if (!m_isStopped) log::warning("Download of %s failed: %s, status %ld", m_order.address.c_str(), curl_easy_strerror(result), status);
    return false;
}

bool ArchiveDownload::matchesChecksum() const {
    if (!m_order.hasChecksum) return true;
    std::ifstream file(m_order.archivePath, std::ios::binary);
    MD5 sum;
    sum.update(file, [this] { return !m_isStopped; });
    return strcasecmp(sum.toString().c_str(), m_order.checksum.c_str()) == 0;
}

bool ArchiveDownload::install() const {
    const Files* files = Files::shared();
    // The work folder's name is the target's name with a suffix, so `folder` must not end with a
    // slash, or the work folder would lie inside it. As a sibling it can be swapped in by
    // renaming.
    const std::string workshop = m_order.folder + checksums::unfinished, unpacked = workshop + "/unpacked";
    const std::string fresh = m_order.root.empty() ? unpacked : unpacked + "/" + m_order.root;
    const auto isThere = [&](const std::string& name) { return files->isFileExist(fresh + "/" + name); };
    // Accepts any arguments, because its users may call it with different ones. `copyFile` passes
    // none.
    const auto isWanted = [this](auto...) { return !m_isStopped; };
    // Removes what an interrupted attempt may have left behind.
    files->removeDirectory(workshop);
    // The order matters. The required files are checked before old files are carried over, so that
    // an old file cannot stand in for one missing from the archive. The checksums are noted last,
    // so that they cover both kinds.
    const bool isReady = Zip::unpack(m_order.archivePath, unpacked, largestFolder, isWanted) &&
                         std::all_of(m_order.required.begin(), m_order.required.end(), isThere) &&
                         (!m_order.sharesFolder || carryOver(m_order.folder, fresh, m_order.archivePath, isWanted)) &&
                         checksums::note(fresh, isWanted);
    // This is the last chance to stop. Once the folders are swapped, the installation counts as
    // done.
    const bool isInstalled = isReady && reachesDisk(fresh) && !m_isStopped && replaceFolder(m_order.folder, fresh, workshop + "/old");
    // The renaming changes the parent folder, so that folder is flushed as well. A failure here
    // does not undo the installation.
    if (isInstalled) flush(fs::path(m_order.folder).parent_path());
    files->removeDirectory(workshop);
    return isInstalled;
}

/// Waits until the new files have been written to disk. Otherwise, after a power cut, some files could be empty although the settings list
/// them as installed.
bool ArchiveDownload::reachesDisk(const std::string& folder) const {
    std::error_code error;
    // A failed flush ends the installation only for regular files. For folders inside it is
    // tolerated.
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (m_isStopped || (!flush(entry->path()) && entry->is_regular_file())) return false;
    // Ignore whether this succeeds, because some file systems cannot flush a folder.
    flush(folder);
    return !error;
}

}

#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Downloads an archive on a thread of its own, and installs its files in a folder. If anything fails, no file is installed.
///
/// The listener is called on the main thread, with at most one event per frame. The thread is stopped when this object is destroyed or the
/// game ends.
class ArchiveDownload : public Object {
public:
    struct Order {
        std::string address, archivePath;
        /// `folder` is the folder in which the files are installed. `root` is the folder inside the archive that contains these files, or
        /// "" if they are at the top.
        std::string folder, root;
        /// The MD5 checksum that the archive must have. It is not checked if `hasChecksum` is false.
        std::string checksum;
        bool hasChecksum = true;
        /// True if an archive that an earlier attempt has left at `archivePath` may be used instead of a new download.
        bool reusesArchive = false;
        /// True if other archives are installed in the same folder, too. The installation then keeps their files. Otherwise, it removes all
        /// files that are not in this archive.
        bool sharesFolder = true;
        /// Names of files that the archive must contain. If one is missing, the archive is not installed.
        std::vector<std::string> required;
        long long largestArchive = 256LL << 20;
        int stallSeconds = 30;
    };
    enum class Event { Progress, Downloaded, Installed, CannotWrite, DownloadFailed, UnpackFailed };
    using Listener = std::function<void(Event event, int percent)>;

    ArchiveDownload(Order order, Listener listener);
    ~ArchiveDownload() override;
    /// Returns false from the listener's last event on.
    bool isRunning() const { return m_isRunning; }
    void update(float seconds) override;

    /// Returns the address of the server from which all archives are downloaded.
    static std::string host();
    static std::string addressOf(const std::string& fileName);

private:
    struct Message {
        Event event;
        int percent;
    };
    static void stopAll();
    void stop();
    void tell(Event event, int percent = 0);

    // Functions that run on the download's thread
    Event work();
    Event fetch();
    bool transfer(std::FILE* file);
    bool matchesChecksum() const;
    bool install() const;
    bool reachesDisk(const std::string& folder) const;

    const Order m_order;
    const Listener m_listener;
    bool m_isRunning = true;
    std::atomic<bool> m_isStopped{false};
    std::mutex m_mutex;
    std::deque<Message> m_messages;
    std::thread m_thread;
};

}

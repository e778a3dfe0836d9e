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

/// Downloads an archive on its own thread and installs its files in a folder: all of them, or none.
///
/// Calls the listener on the main thread, with at most one event per frame. The thread ends with this object or with the process.
class ArchiveDownload : public Object {
public:
    struct Order {
        std::string address, archivePath;
        /// `folder` is replaced. `root` is the folder inside the archive that contains the new files; "" for the archive's root.
        std::string folder, root;
        /// The archive's MD5, which is checked unless `hasChecksum` is false.
        std::string checksum;
        bool hasChecksum = true;
        /// Whether to use an archive that an earlier attempt has left at `archivePath`, if its checksum is right.
        bool reusesArchive = false;
        /// True if other archives are installed in the same folder, too. Files in the folder that this archive lacks are then kept.
        bool sharesFolder = true;
        /// Files that must be in the archive; otherwise it is not installed.
        std::vector<std::string> required;
        long long largestArchive = 256LL << 20;
        int stallSeconds = 30;
    };
    enum class Event { Progress, Downloaded, Installed, CannotWrite, DownloadFailed, UnpackFailed };
    using Listener = std::function<void(Event event, int percent)>;

    ArchiveDownload(Order order, Listener listener);
    ~ArchiveDownload() override;
    /// True until the listener has received the last event.
    bool isRunning() const { return m_isRunning; }
    void update(float seconds) override;

    /// Returns the address of the server for all archives, as configured in the package.
    static std::string host();
    /// Returns the address of a script package or picture pack.
    static std::string addressOf(const std::string& fileName);

private:
    struct Message {
        Event event;
        int percent;
    };
    static void stopAll();
    void stop();
    void tell(Event event, int percent = 0);

    // On the download's thread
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

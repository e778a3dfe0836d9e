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

/// Fetches an archive on a thread of its own and puts its files into a folder: all of them, or none.
///
/// The listener hears of it on the main thread, one message a frame. The thread ends with this object or with the process.
class ArchiveDownload : public Object {
public:
    struct Order {
        std::string address, archivePath;
        /// What is replaced, and the folder inside the archive that holds its files: "" for the archive's root.
        std::string folder, root;
        /// The archive's MD5. Only an order that says so goes without.
        std::string checksum;
        bool hasChecksum = true;
        /// An archive that an earlier try left at its path serves, if the checksum allows.
        bool reusesArchive = false;
        /// Other archives lie in the same folder: files that this one lacks stay.
        bool sharesFolder = true;
        /// Files without which the folder is of no use.
        std::vector<std::string> required;
        long long largestArchive = 256LL << 20;
        int stallSeconds = 30;
    };
    enum class Event { Progress, Downloaded, Installed, CannotWrite, DownloadFailed, UnpackFailed };
    using Listener = std::function<void(Event event, int percent)>;

    ArchiveDownload(Order order, Listener listener);
    ~ArchiveDownload() override;
    /// Until the listener hears of the end.
    bool isRunning() const { return m_isRunning; }
    void update(float seconds) override;

    /// Where all archives come from, as the package says.
    static std::string host();
    /// The address of a file among the scripts and picture packs.
    static std::string addressOf(const std::string& fileName);

private:
    struct Message {
        Event event;
        int percent;
    };
    static void stopAll();
    void stop();
    void tell(Event event, int percent = 0);

    // On the thread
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

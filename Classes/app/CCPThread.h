#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "engine/run/Errands.h"

namespace game {

/// Work for another thread, with everything that it needs.
struct CCMessage {
    std::function<void()> work;
    engine::errands::Errand errand = {};
};

/// Named thread that processes its messages in order, and sleeps while there are none.
class CCPThread {
public:
    static std::unique_ptr<CCPThread> create(const std::string& name);
    /// Waits for the running message to end, and drops the others.
    ~CCPThread();
    /// Can be called on any thread.
    void postMessage(CCMessage message);

private:
    explicit CCPThread(const std::string& name);
    void loop();

    std::mutex m_mutex;
    std::condition_variable m_ready;
    std::deque<CCMessage> m_queue;
    bool m_ends = false;
    std::thread m_thread;  // last, because the thread uses the members above
};

}

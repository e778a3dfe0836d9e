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

/// A piece of work for another thread, with all that it needs.
struct CCMessage {
    std::function<void()> work;
    engine::errands::Errand errand = {};
};

/// A named thread that does the work of its messages in order, and sleeps while it has none.
class CCPThread {
public:
    static std::unique_ptr<CCPThread> create(const std::string& name);
    /// Waits for the running message; the others are dropped.
    ~CCPThread();
    /// Any thread may call.
    void postMessage(CCMessage message);

private:
    explicit CCPThread(const std::string& name);
    void loop();

    std::mutex m_mutex;
    std::condition_variable m_ready;
    std::deque<CCMessage> m_queue;
    bool m_ends = false;
    std::thread m_thread;  // last: it uses the others
};

}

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

/// A function to be run on another thread.
struct CCMessage {
    std::function<void()> work;
    engine::errands::Errand errand = {};
};

/// Thread with a name. Runs the functions of its messages in the order in which they were posted, and sleeps while there are none.
class CCPThread {
public:
    static std::unique_ptr<CCPThread> create(const std::string& name);
    /// Waits until the running message is finished. Messages that have not begun are dropped.
    ~CCPThread();
    /// Adds a message, which this thread will run. Can be called on any thread.
    void postMessage(CCMessage message);

private:
    explicit CCPThread(const std::string& name);
    void loop();

    std::mutex m_mutex;
    std::condition_variable m_ready;
    std::deque<CCMessage> m_queue;
    bool m_ends = false;
    std::thread m_thread;  // declared last, because the thread uses the members above
};

}

#include "Classes/app/CCPThread.h"

#include <pthread.h>

namespace game {

namespace {
/// Maximum length of a thread's name. The system does not accept longer ones.
constexpr std::size_t longestName = 15;
}

std::unique_ptr<CCPThread> CCPThread::create(const std::string& name) { return std::unique_ptr<CCPThread>(new CCPThread(name)); }

CCPThread::CCPThread(const std::string& name) : m_thread([this] { loop(); }) {
    pthread_setname_np(m_thread.native_handle(), name.substr(0, longestName).c_str());
}

CCPThread::~CCPThread() {
    {
        std::lock_guard<std::mutex> lock(m_mutex);
        m_ends = true;
    }
    m_ready.notify_one();
    m_thread.join();
}

void CCPThread::postMessage(CCMessage message) {
    message.errand = engine::errands::begin();
    {
        std::lock_guard<std::mutex> lock(m_mutex);
        m_queue.push_back(std::move(message));
    }
    m_ready.notify_one();
}

void CCPThread::loop() {
    std::unique_lock<std::mutex> lock(m_mutex);
    for (;;) {
        m_ready.wait(lock, [this] { return m_ends || !m_queue.empty(); });
        if (m_ends) return;
        CCMessage message = std::move(m_queue.front());
        m_queue.pop_front();
        lock.unlock();
        // Keep `errand` until `message` has released all its objects. Only then does the work count as finished.
        const engine::errands::Errand errand = message.errand;
        message.work();
        message = {};
        lock.lock();
    }
}

}

/*
 * Spreads numbered jobs over the calling thread and helper threads. Each thread takes the next
 * index from a shared counter and may start another helper while jobs remain, so the number of
 * threads builds up step by step. The caller works too, then joins the helpers and throws the
 * first error again.
 */
#include "tools/art/Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace art {
namespace {

/// Returns the number of threads that `inParallel` may still start. All its calls share this number, so a nested call gets only the threads
/// that are left.
std::atomic<int>& spareThreads() {
    // The caller's own thread is already subtracted: 8 cores give 8 / 2 - 1 = 3, and one core or
    // an unknown number gives 0.
    static std::atomic<int> spare{static_cast<int>(std::max(2u, std::thread::hardware_concurrency()) / 2) - 1};
    return spare;
}

class Work {
public:
    Work(std::size_t count, const std::function<void(std::size_t)>& one) : m_count(count), m_one(one) {}

    void run() {
        for (std::size_t i = m_next++; i < m_count; i = m_next++) {
            if (m_next < m_count) callHelper();
            try {
                m_one(i);
            } catch (...) {
                const std::lock_guard<std::mutex> lock(m_guard);
                if (!m_error) m_error = std::current_exception();
                // Leaves no index for the other threads, so they stop after their current job.
                m_next = m_count;
            }
        }
    }

    void finish() {
        for (std::size_t i = 0;; ++i) {
            std::thread helper;
            {
                const std::lock_guard<std::mutex> lock(m_guard);
                if (i == m_helpers.size()) break;
                helper = std::move(m_helpers[i]);
            }
            // Joins without the lock, because a helper that still runs may need it to add another
            // helper or to store its error.
            helper.join();
        }
        if (m_error) std::rethrow_exception(m_error);
    }

private:
    void callHelper() {
        if (--spareThreads() < 0) {
            ++spareThreads();
            return;
        }
        const std::lock_guard<std::mutex> lock(m_guard);
        m_helpers.emplace_back([this] {
            run();
            ++spareThreads();
        });
    }

    const std::size_t m_count;
    const std::function<void(std::size_t)>& m_one;
    std::atomic<std::size_t> m_next{0};
    std::mutex m_guard;
    std::vector<std::thread> m_helpers;
    std::exception_ptr m_error;
};

}

void inParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    Work all(count, work);
    all.run();
    all.finish();
}

}

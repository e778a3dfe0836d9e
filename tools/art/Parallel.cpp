#include "tools/art/Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace art {

void inParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next{0};
    std::exception_ptr error;
    std::mutex guard;
    const auto run = [&] {
        for (std::size_t i = next++; i < count; i = next++) {
            try {
                work(i);
            } catch (...) {
                const std::lock_guard<std::mutex> lock(guard);
                if (!error) error = std::current_exception();
                next = count;
            }
        }
    };
    const std::size_t helpers = std::min<std::size_t>(count, std::max(2u, std::thread::hardware_concurrency()) / 2);
    std::vector<std::thread> threads;
    for (std::size_t i = 1; i < helpers; ++i) threads.emplace_back(run);
    run();
    for (auto& thread : threads) thread.join();
    if (error) std::rethrow_exception(error);
}

}

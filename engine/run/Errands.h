#pragma once

#include <functional>
#include <memory>

/// Counts the unfinished work of other threads, such as downloads, so that tests can wait for it before a frame. Sockets do not count.
namespace engine::errands {

/// Reference that a piece of work holds. The work is finished when its last reference is released.
using Errand = std::shared_ptr<void>;
Errand begin();
bool areOver();

/// Passes the results of other threads on to the main thread. Only tests call this. After the first call, new results wait for the next
/// call, so that none arrives in the middle of a frame.
void admitOutcomes();
/// Stores `work` until the next `admitOutcomes` and returns true, or returns false if `work` can run without waiting. Only the director
/// calls this.
bool keep(std::function<void()>& work);
/// Discards the waiting results. Later results are passed on at once, until `admitOutcomes` is called again.
void dropKept();

/// Wakes the thread that waits in `awaitNews`. Other threads call this when they have made progress, even if no work is finished.
void tellNews();
/// Waits until another thread calls `tellNews`, at most for this time. Returns at once if that has happened since the last wait.
void awaitNews(int milliseconds);

}

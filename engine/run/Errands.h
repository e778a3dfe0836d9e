#pragma once

#include <functional>
#include <memory>

/// Keeps track of other threads' work whose results go to the main thread. The game never waits for this work. Tests finish all of it
/// before the next frame begins.
namespace engine::errands {

/// Reference that a piece of work holds. The work is finished when its last reference is released.
using Errand = std::shared_ptr<void>;
Errand begin();
bool areOver();

/// Passes the results of other threads on to the main thread. From the first call on, results wait for the next call, so that a frame
/// receives only those that existed when it began.
void admitOutcomes();
/// For the director: takes `work` if it must wait for `admitOutcomes`, and returns whether it did.
bool keep(std::function<void()>& work);
/// Discards the waiting results. Later ones no longer wait.
void dropKept();

/// Wakes `awaitNews`, because a thread has made progress, even if no work is finished.
void tellNews();
/// Waits for `tellNews`, at most for this time.
void awaitNews(int milliseconds);

}

#pragma once

#include <functional>
#include <memory>

/// What other threads have in hand for the main thread. The game never waits for them; tests let all of them come to their
/// end before the next frame begins.
namespace engine::errands {

/// Held by the work; it is over when the last holder lets go.
using Errand = std::shared_ptr<void>;
Errand begin();
bool areOver();

/// From the first call on, what other threads hand to the main thread waits for the next one, so that a frame meets only
/// what was there when it began.
void admitOutcomes();
/// For the director: takes work that is to wait.
bool keep(std::function<void()>& work);
/// Everything passes again.
void dropKept();

/// Something has moved, though nothing may be over yet.
void tellNews();
/// Until there are news, at most so long.
void awaitNews(int milliseconds);

}

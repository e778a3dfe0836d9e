#pragma once

#include <cstddef>
#include <functional>

namespace art {

/// Runs `work(0)` to `work(count - 1)` in parallel. All calls together use half of the processor's cores. Throws the first exception of
/// `work`.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& work);

}

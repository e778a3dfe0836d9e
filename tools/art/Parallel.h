#pragma once

#include <cstddef>
#include <functional>

namespace art {

/// Runs `work(0)` to `work(count - 1)`, all calls together on half of the cores. The first exception comes back to the caller.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& work);

}

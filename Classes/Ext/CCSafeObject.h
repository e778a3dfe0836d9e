#pragma once

#include "engine/base/Object.h"

namespace game {

/// Keeps what a view, controller or record points at alive; converts to the held pointer.
template <class T>
using CCSafeObject = engine::Ref<T>;

}

#pragma once

#include "engine/base/Object.h"

namespace game {

/// Reference that keeps an object alive. Converts to a plain pointer.
template <class T>
using CCSafeObject = engine::Ref<T>;

}

#pragma once

#include "engine/base/Object.h"

namespace game {

/// Pointer that keeps its object alive. It can be used like a plain pointer.
template <class T>
using CCSafeObject = engine::Ref<T>;

}

#pragma once

#include "Classes/engine.h"

namespace game {

/// Null when there is no push, or it has none.
inline Dictionary* paramsOf(const Dictionary* push) { return push ? push->dictForKey("params") : nullptr; }

/// For handlers that go on also without any.
inline Dictionary* paramsOrEmpty(const Dictionary* push) { return paramsOf(push) ? paramsOf(push) : Dictionary::create(); }

/// Lets a handler that reads a plain row take a named push.
template <class Handler>
void withParams(Dictionary* push) {
    Handler::handleResponse(paramsOf(push));
}

}

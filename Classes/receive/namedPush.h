#pragma once

#include "Classes/engine.h"

namespace game {

/// Returns the parameters of a named push; null if there is no push or if it has none.
inline Dictionary* paramsOf(const Dictionary* push) { return push ? push->dictForKey("params") : nullptr; }

/// Returns the push's parameters, or an empty dictionary if there are none.
inline Dictionary* paramsOrEmpty(const Dictionary* push) { return paramsOf(push) ? paramsOf(push) : Dictionary::create(); }

/// Passes only the parameters of a named push to the handler, not the whole push.
template <class Handler>
void withParams(Dictionary* push) {
    Handler::handleResponse(paramsOf(push));
}

}

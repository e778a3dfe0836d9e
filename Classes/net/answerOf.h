#pragma once

#include "Classes/engine.h"
#include "Classes/net/NetResult.h"

namespace game {

/// Returns the dictionary in a named command's result, or null if there is none.
inline Dictionary* answerOf(Object* result) {
    const auto* answer = dynamic_cast<NetResult*>(result);
    return answer ? dynamic_cast<Dictionary*>(answer->getData()) : nullptr;
}

}

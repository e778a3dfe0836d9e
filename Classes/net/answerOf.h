#pragma once

#include "Classes/engine.h"
#include "Classes/net/NetResult.h"

namespace game {

/// Returns the reply to a named command as a dictionary. Returns null if the result contains none.
inline Dictionary* answerOf(Object* result) {
    const auto* answer = dynamic_cast<NetResult*>(result);
    return answer ? dynamic_cast<Dictionary*>(answer->getData()) : nullptr;
}

}

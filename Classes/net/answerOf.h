#pragma once

#include "Classes/engine.h"
#include "Classes/net/NetResult.h"

namespace game {

/// The dictionary that a named command's callback hears; null where the result holds none.
inline Dictionary* answerOf(Object* result) {
    const auto* answer = dynamic_cast<NetResult*>(result);
    return answer ? dynamic_cast<Dictionary*>(answer->getData()) : nullptr;
}

}

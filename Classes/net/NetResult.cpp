/*
 * Creates the results of commands, all autoreleased, so whoever keeps one must retain it.
 */
#include "Classes/net/NetResult.h"

#include "Classes/engine.h"

namespace game {

NetResult* NetResult::create(Error code, Object* data) {
    auto* result = new NetResult(code, data);
    result->autorelease();
    return result;
}

NetResult* NetResult::createWithSuccess(Object* data) { return create(Success, data); }

// Null `params` still give the code `Refused`, not `RefusedWithoutDetails`.
NetResult* NetResult::createWithFail(Dictionary* params) {
    return create(Refused, params ? String::create(params->stringForKey("errorCode")) : nullptr);
}

}

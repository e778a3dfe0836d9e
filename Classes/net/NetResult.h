#pragma once

#include "Classes/Ext/CCSafeObject.h"

namespace engine {
class Dictionary;
}

namespace game {

/// The result of a named command. The command's callback receives it.
class NetResult : public engine::Object {
public:
    enum Error { Success = 0, Refused = 4, RefusedWithoutDetails = 24 };

    static NetResult* create(Error code, engine::Object* data);
    static NetResult* createWithSuccess(engine::Object* data);
    /// Creates the result of a failed command. Its data is the text "errorCode" from `params`, or null if `params` is null.
    static NetResult* createWithFail(engine::Dictionary* params);

    Error getErrorCode() const { return m_code; }
    engine::Object* getData() const { return m_data; }

private:
    NetResult(Error code, engine::Object* data) : m_code(code), m_data(data) {}
    Error m_code;
    CCSafeObject<engine::Object> m_data;
};

}

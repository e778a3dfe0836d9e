#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "engine/device/HttpClient.h"

namespace game {

class HFHttpClient;
class HFHttpResponse;

/// An HTTP request that can upload a local file. Only requests of the type `Post` upload it, as a form with two parts: "file" contains the
/// file, "data" the request's data.
class HFHttpRequest : public engine::HttpRequest {
public:
    using Completion = void (engine::Object::*)(HFHttpClient*, HFHttpResponse*);

    void setUploadFile(const std::string& path) { m_uploadFile = path; }
    const std::string& getUploadFile() const { return m_uploadFile; }
    void setUserData(engine::Object* data) { setUserObject(data); }
    engine::Object* getUserData() const { return getUserObject(); }

    template <class T>
    void setResponseCallback(T* target, void (T::*completion)(HFHttpClient*, HFHttpResponse*)) {
        m_target = target;
        m_completion = static_cast<Completion>(completion);
    }

private:
    friend class HFHttpClient;
    std::string m_uploadFile;
    Completion m_completion = nullptr;
};

}

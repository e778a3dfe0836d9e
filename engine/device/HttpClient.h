#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

class HttpClient;
class HttpResponse;

/// Request to a web server. The target of the response callback is kept alive until the response has been delivered.
class HttpRequest : public Object {
public:
    enum class Type { Get, Post, Put, Delete, Unknown };
    using Method = void (Object::*)(HttpClient*, HttpResponse*);

    virtual void setRequestType(Type type) { m_type = type; }
    virtual Type getRequestType() const { return m_type; }
    virtual void setUrl(const std::string& url) { m_url = url; }
    virtual std::string getUrl() const { return m_url; }
    virtual void setRequestData(const std::string& data) { m_data = data; }
    virtual const std::string& getRequestData() const { return m_data; }
    virtual void setTag(const std::string& tag) { m_tag = tag; }
    virtual std::string getTag() const { return m_tag; }
    virtual void setHeaders(const std::vector<std::string>& lines) { m_headers = lines; }
    virtual const std::vector<std::string>& getHeaders() const { return m_headers; }
    template <class T>
    void setResponseCallback(T* target, void (T::*method)(HttpClient*, HttpResponse*)) {
        m_target = target;
        m_method = static_cast<Method>(method);
    }
    /// Sets a function that receives the response, for callers without an object.
    void setResponseFunction(std::function<void(HttpResponse*)> function) { m_function = std::move(function); }
    Object* getTarget() const { return m_target; }
    /// Part of a multipart form, for example a file. The fields of the request data are sent in the same form.
    struct FormPart {
        std::string name, value, fileName, contentType;
        /// Path of a file whose contents are sent instead of `value`; "" to send `value`. The file is read when the transfer begins.
        std::string path = {};
    };
    void addFormPart(const FormPart& part) { m_parts.push_back(part); }
    const std::vector<FormPart>& getFormParts() const { return m_parts; }
    /// Sets the maximum size of the response in bytes; 256 MB by default. A transfer that exceeds it is ended and fails.
    void setLargestResponse(std::size_t bytes) { m_largestResponse = bytes; }
    std::size_t getLargestResponse() const { return m_largestResponse; }
    void setUserObject(Object* object) { m_userObject = object; }
    Object* getUserObject() const { return m_userObject; }

protected:
    friend class HttpClient;
    Type m_type = Type::Unknown;
    std::string m_url, m_data, m_tag;
    std::vector<std::string> m_headers;
    std::vector<FormPart> m_parts;
    std::size_t m_largestResponse = 256u << 20;
    Ref<Object> m_target;
    Method m_method = nullptr;
    std::function<void(HttpResponse*)> m_function;
    Ref<Object> m_userObject;
};

/// Response to a request. Only a 2xx status counts as success.
class HttpResponse : public Object {
public:
    explicit HttpResponse(HttpRequest* request) : m_request(request) {}
    virtual HttpRequest* getHttpRequest() const { return m_request; }
    virtual bool isSucceed() const { return m_succeed; }
    virtual const std::string& getResponseData() const { return m_body; }
    virtual long getResponseCode() const { return m_code; }
    virtual const std::string& getErrorBuffer() const { return m_error; }

    Ref<HttpRequest> m_request;
    bool m_succeed = false;
    std::string m_body, m_header, m_error;
    long m_code = -1;
};

/// Sends requests one after another on a worker thread, and delivers the responses on the main thread. Certificates and host names are
/// verified. POST and PUT requests follow no redirects, so their data reaches no other host.
class HttpClient : public Object {
public:
    static HttpClient* getInstance();
    HttpClient();
    ~HttpClient() override;
    void send(HttpRequest* request);
    void setTimeoutForConnect(int seconds) { m_connectTimeout = seconds; }
    /// Sets whether connections stay open for later requests; false by default.
    void setKeepsConnections(bool keeps);
    bool keepsConnections() const;
    void setIpv4Only(bool only);
    /// Sends a request on the calling thread and waits for the response.
    void perform(const HttpRequest& request, HttpResponse& response) const;
    static std::string encode(const std::string& text);

private:
    struct Worker;
    void work();
    void transfer(void* handle, const HttpRequest& request, HttpResponse& response) const;
    void deliver(HttpRequest& request, HttpResponse& response);
    std::unique_ptr<Worker> m_worker;
    int m_connectTimeout = 30;
};

}

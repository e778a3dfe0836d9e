#pragma once

#include <curl/curl.h>
#include <cstddef>

namespace engine {

class HttpRequest;

/// One transfer's handle with its options and header lines, for as long as the transfer lasts.
class CURLRaiiHF {
public:
    using Writer = std::size_t (*)(char* data, std::size_t one, std::size_t count, void* sink);

    /// Borrows a handle that keeps its connections for later; without one it makes its own.
    explicit CURLRaiiHF(CURL* shared);
    ~CURLRaiiHF();
    CURLRaiiHF(const CURLRaiiHF&) = delete;
    CURLRaiiHF& operator=(const CURLRaiiHF&) = delete;

    /// What all kinds of requests share; false when the library refuses any of it.
    bool init(const HttpRequest& request, Writer bodyWriter, void* body, Writer headerWriter, void* header);
    template <class Value>
    bool setOption(CURLoption option, Value value) {
        return curl_easy_setopt(m_handle, option, value) == CURLE_OK;
    }
    CURL* getHandle() const { return m_handle; }
    /// The library's words for what went wrong; empty when it has none.
    const char* getError() const { return m_error; }

private:
    bool setHeaders(const HttpRequest& request);

    CURL* const m_handle;
    const bool m_isOwn;
    curl_slist* m_headers = nullptr;
    char m_error[CURL_ERROR_SIZE] = "";
};

}

#pragma once

#include <curl/curl.h>
#include <cstddef>

namespace engine {

class HttpRequest;

/// Holds the libcurl handle, options and header lines of one transfer.
class CURLRaiiHF {
public:
    using Writer = std::size_t (*)(char* data, std::size_t one, std::size_t count, void* sink);

    /// Uses the `shared` handle, which keeps its connections for later transfers. If that is null, creates a handle of its own.
    explicit CURLRaiiHF(CURL* shared);
    ~CURLRaiiHF();
    CURLRaiiHF(const CURLRaiiHF&) = delete;
    CURLRaiiHF& operator=(const CURLRaiiHF&) = delete;

    /// Sets options that all kinds of requests have. Returns false if libcurl rejects an essential one.
    bool init(const HttpRequest& request, Writer bodyWriter, void* body, Writer headerWriter, void* header);
    template <class Value>
    bool setOption(CURLoption option, Value value) {
        return curl_easy_setopt(m_handle, option, value) == CURLE_OK;
    }
    CURL* getHandle() const { return m_handle; }
    /// Returns libcurl's error message, which may be empty.
    const char* getError() const { return m_error; }

private:
    bool setHeaders(const HttpRequest& request);

    CURL* const m_handle;
    const bool m_isOwn;
    curl_slist* m_headers = nullptr;
    char m_error[CURL_ERROR_SIZE] = "";
};

}

/*
 * Holds one transfer's libcurl state for the length of a scope. Call `init` once, before setting
 * the options of a particular request: it fills the handle and builds the header list. The
 * destructor releases or resets the handle and frees the list, so the transfer must run within the
 * object's lifetime.
 */
#include "engine/device/CURLRaiiHF.h"

#include "engine/device/HttpClient.h"
#include "engine/device/Log.h"

namespace engine {

CURLRaiiHF::CURLRaiiHF(CURL* shared) : m_handle(shared ? shared : curl_easy_init()), m_isOwn(!shared) {}

CURLRaiiHF::~CURLRaiiHF() {
    // The shared handle is used again, so reset its options, which point to this transfer's data.
    if (m_isOwn)
        curl_easy_cleanup(m_handle);
    else
        curl_easy_reset(m_handle);
    // libcurl does not copy the list, so free it only after the handle has dropped it.
    curl_slist_free_all(m_headers);
}

bool CURLRaiiHF::init(const HttpRequest& request, Writer bodyWriter, void* body, Writer headerWriter, void* header) {
    if (!m_handle || !setOption(CURLOPT_ERRORBUFFER, static_cast<char*>(m_error))) return false;
    setOption(CURLOPT_NOSIGNAL, 1L);
    setOption(CURLOPT_PROTOCOLS_STR, "http,https");
    setOption(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    setOption(CURLOPT_SSL_VERIFYPEER, 1L);
    setOption(CURLOPT_SSL_VERIFYHOST, 2L);
    const bool writes = setOption(CURLOPT_WRITEFUNCTION, bodyWriter) && setOption(CURLOPT_WRITEDATA, body) &&
                        setOption(CURLOPT_HEADERFUNCTION, headerWriter) && setOption(CURLOPT_HEADERDATA, header);
    return writes && setHeaders(request) && setOption(CURLOPT_URL, request.getUrl().c_str());
}

bool CURLRaiiHF::setHeaders(const HttpRequest& request) {
    const std::string url = request.getUrl();
    for (const std::string& line : request.getHeaders()) {
        // A line break would start another header line. Such an entry is skipped, and the request
        // still goes out.
        if (line.find_first_of("\r\n") == std::string::npos)
            m_headers = curl_slist_append(m_headers, line.c_str());
        else
            log::error("header with a line break left out of %s", url.substr(0, url.find('?')).c_str());
    }
    // Do not wait for permission to send the body (100-continue): some servers never give it.
    m_headers = curl_slist_append(m_headers, "Expect:");
    return setOption(CURLOPT_HTTPHEADER, m_headers);
}

}

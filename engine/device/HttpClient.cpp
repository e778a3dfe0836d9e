/*
 * Queues HTTP requests, runs them through libcurl and hands the responses back. `send` appends a
 * job and starts the worker thread if needed; the worker takes one job at a time, runs `transfer`,
 * and posts `deliver` to the main thread. `perform` runs the same `transfer` directly on the
 * caller's thread. The mutex guards the queue, while the atomic flags are also read without it,
 * even in the middle of a transfer. Requests must not change between `send` and delivery, since
 * the worker reads them without a lock.
 */
#include "engine/device/HttpClient.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/device/Authorities.h"
#include "engine/device/CURLRaiiHF.h"
#include "engine/device/Files.h"
#include "engine/run/Director.h"
#include "engine/run/Errands.h"

namespace engine {

namespace {
constexpr long secondsForAll = 60;

struct Sink {
    std::string& text;
    std::size_t largestSize;
};

std::size_t collect(char* data, std::size_t one, std::size_t count, void* target) {
    auto& sink = *static_cast<Sink*>(target);
    // Returning fewer bytes than offered makes libcurl end the transfer with an error. Body and
    // header have a sink each, so the limit applies to each of them separately.
    if (sink.text.size() + one * count > sink.largestSize) return 0;
    sink.text.append(data, one * count);
    return one * count;
}

void startCurl() {
    // A static initializer runs exactly once, even if several threads create clients at the same
    // time.
    static const bool started = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    (void)started;
}

std::string decode(const std::string& text) {
    std::string plain = text;
    // Replace each plus before the escapes are decoded, so that an escaped plus survives:
    // "a+b%2Bc" becomes "a b+c".
    for (char& c : plain)
        if (c == '+') c = ' ';
    int length = 0;
    std::unique_ptr<char, void (*)(void*)> decoded(curl_easy_unescape(nullptr, plain.data(), static_cast<int>(plain.size()), &length),
                                                   curl_free);
    return decoded ? std::string(decoded.get(), static_cast<std::size_t>(length)) : text;
}

/// Creates the multipart form of a request: first the fields of the request data, then the form parts. Returns null if a file cannot be
/// read.
curl_mime* makeForm(CURL* curl, const HttpRequest& request) {
    curl_mime* form = curl_mime_init(curl);
    // libcurl copies the name and the value, so the strings passed in may be temporary.
    auto add = [form](const std::string& name, const std::string& value) {
        curl_mimepart* part = curl_mime_addpart(form);
        curl_mime_name(part, name.c_str());
        curl_mime_data(part, value.data(), value.size());
        return part;
    };
    const std::string& data = request.getRequestData();
    // "a=1&b" gives the field "a" with the value "1", then "b" with an empty value. The position
    // of the equals sign is capped at the field's end, so that "b" cannot take one from a later
    // field. Empty fields, as in "a=1&&b=2", are skipped.
    for (std::size_t start = 0; start < data.size();) {
        std::size_t end = std::min(data.find('&', start), data.size());
        std::size_t equals = std::min(data.find('=', start), end);
        if (end > start)
            add(decode(data.substr(start, equals - start)), equals < end ? decode(data.substr(equals + 1, end - equals - 1)) : "");
        start = end + 1;
    }
    for (auto& given : request.getFormParts()) {
        std::string contents;
        if (!given.path.empty() && !Files::shared()->read(given.path, contents)) {
            // The caller receives only null, so the unfinished form must be freed here.
            curl_mime_free(form);
            return nullptr;
        }
        curl_mimepart* part = add(given.name, given.path.empty() ? given.value : contents);
        if (!given.fileName.empty()) curl_mime_filename(part, given.fileName.c_str());
        if (!given.contentType.empty()) curl_mime_type(part, given.contentType.c_str());
    }
    return form;
}
}

struct HttpClient::Worker {
    struct Job {
        Ref<HttpRequest> request;
        Ref<HttpResponse> response;
        errands::Errand errand;
    };
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<Job> waiting;
    std::atomic<bool> ended{false}, keepsConnections{false}, isIpv4Only{false};
    std::thread thread;
};

HttpClient* HttpClient::getInstance() {
    static Ref<HttpClient> instance = adopt(new HttpClient);
    return instance;
}

HttpClient::HttpClient() : m_worker(new Worker) { startCurl(); }

HttpClient::~HttpClient() {
    {
        // Set the flag under the mutex. Otherwise the worker could check it, miss the change and
        // the wake-up, and then wait forever. A running transfer polls the same flag in its
        // progress callback and stops early, so the join does not last until the timeout.
        std::lock_guard<std::mutex> lock(m_worker->mutex);
        m_worker->ended = true;
    }
    m_worker->wake.notify_all();
    if (m_worker->thread.joinable()) m_worker->thread.join();
}

void HttpClient::send(HttpRequest* request) {
    if (!request) return;
    Worker& worker = *m_worker;
    std::lock_guard<std::mutex> lock(worker.mutex);
    worker.waiting.push_back({request, adopt(new HttpResponse(request)), errands::begin()});
    worker.wake.notify_one();
    // The first request starts the thread, so a client that only uses `perform` never has one.
    if (!worker.thread.joinable()) worker.thread = std::thread([this] { work(); });
}

void HttpClient::work() {
    Worker& worker = *m_worker;
    // This handle belongs to the worker thread alone. It lives as long as the loop, which is what
    // keeps connections open from one job to the next.
    const std::unique_ptr<CURL, void (*)(CURL*)> shared(curl_easy_init(), curl_easy_cleanup);
    for (;;) {
        std::unique_lock<std::mutex> lock(worker.mutex);
        worker.wake.wait(lock, [&] { return worker.ended || !worker.waiting.empty(); });
        if (worker.ended) return;
        // Move the job out of the queue instead of copying it: its objects must be released on the main thread, so this thread may keep no
        // reference.
        Worker::Job job = std::move(worker.waiting.front());
        worker.waiting.pop_front();
        // Release the lock before the transfer, or `send` would block the main thread until the
        // server has answered.
        lock.unlock();
        transfer(worker.keepsConnections ? shared.get() : nullptr, *job.request, *job.response);
        if (worker.ended) {
            lock.lock();
            // The transfer may have been cut short, so nothing is delivered. The job goes back
            // into the queue, and its objects are released with the queue by the thread that
            // destroys the client.
            worker.waiting.push_front(std::move(job));
            return;
        }
        // Taken out before the job moves into the function below, so the errand stays here until
        // the hand-over call has returned.
        const errands::Errand errand = std::move(job.errand);
        Director::getInstance()->performOnMainThread([this, job = std::move(job)] { deliver(*job.request, *job.response); });
    }
}

void HttpClient::deliver(HttpRequest& request, HttpResponse& response) {
    // Clear the references in the request first: a target that stores its request would otherwise keep itself alive.
    Ref<Object> target = std::move(request.m_target);
    auto function = std::move(request.m_function);
    // A moved-from function has an unspecified state, so empty it explicitly.
    request.m_function = nullptr;
    if (target && request.m_method) (target->*request.m_method)(this, &response);
    if (function) function(&response);
}

void HttpClient::setKeepsConnections(bool keeps) { m_worker->keepsConnections = keeps; }

bool HttpClient::keepsConnections() const { return m_worker->keepsConnections; }

void HttpClient::setIpv4Only(bool only) { m_worker->isIpv4Only = only; }

// Passes no shared handle, because the worker may be using its own at this moment and a libcurl
// handle serves one thread at a time.
void HttpClient::perform(const HttpRequest& request, HttpResponse& response) const { transfer(nullptr, request, response); }

void HttpClient::transfer(void* handle, const HttpRequest& request, HttpResponse& response) const {
    const std::size_t largest = request.getLargestResponse();
    Sink body{response.m_body, largest}, header{response.m_header, largest};
    CURLRaiiHF scope(handle);
    if (!scope.init(request, collect, &body, collect, &header)) {
        response.m_error = "The transfer cannot be set up";
        return;
    }
    CURL* curl = scope.getHandle();
    auto set = [&](CURLoption option, auto value) { scope.setOption(option, value); };
    const auto type = request.getRequestType();
    set(CURLOPT_FOLLOWLOCATION, static_cast<long>(type != HttpRequest::Type::Post && type != HttpRequest::Type::Put));
    if (m_worker->isIpv4Only) set(CURLOPT_IPRESOLVE, static_cast<long>(CURL_IPRESOLVE_V4));
    set(CURLOPT_MAXREDIRS, 5L);
    if (!authorities::file().empty()) set(CURLOPT_CAINFO, authorities::file().c_str());
    set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(m_connectTimeout));
    set(CURLOPT_TIMEOUT, secondsForAll);
    set(CURLOPT_ACCEPT_ENCODING, "");
    // If the server announces a larger body, receive nothing of it.
    set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(largest));
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFODATA, &m_worker->ended);
    set(
        CURLOPT_XFERINFOFUNCTION,
        +[](void* ended, curl_off_t, curl_off_t, curl_off_t, curl_off_t) -> int { return static_cast<std::atomic<bool>*>(ended)->load(); });

    std::unique_ptr<curl_mime, void (*)(curl_mime*)> form(nullptr, curl_mime_free);
    // The order must match `HttpRequest::Type`; the last entry makes `Unknown` a GET. The method
    // is set by name because the body options below would otherwise turn a PUT or DELETE into a
    // POST.
    static const char* names[] = {"GET", "POST", "PUT", "DELETE", "GET"};
    set(CURLOPT_CUSTOMREQUEST, names[static_cast<int>(type)]);
    // With form parts, the request data becomes fields of the form; otherwise it is sent unchanged
    // as the body. libcurl does not copy that body, so the request must outlive the transfer. A
    // POST without data still sends an empty body, while a GET without data sends none.
    if (!request.getFormParts().empty()) {
        form.reset(makeForm(curl, request));
        if (!form) {
            response.m_error = "The file to upload cannot be read";
            return;
        }
        set(CURLOPT_MIMEPOST, form.get());
    } else if (type == HttpRequest::Type::Post || type == HttpRequest::Type::Put || !request.getRequestData().empty()) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.getRequestData().size()));
        set(CURLOPT_POSTFIELDS, request.getRequestData().data());
    }

    CURLcode result = curl_easy_perform(curl);
    long code = 0;
    // Without any answer from a server, the code stays -1. A transfer can also break off after the
    // status line, so a code of 200 may come with a failure.
    if (curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &code) == CURLE_OK && code > 0) response.m_code = code;
    response.m_succeed = result == CURLE_OK && response.m_code >= 200 && response.m_code < 300;
    // The message in the buffer is more specific, but libcurl does not fill it for every error.
    if (result != CURLE_OK) response.m_error = *scope.getError() ? scope.getError() : curl_easy_strerror(result);
}

std::string HttpClient::encode(const std::string& text) {
    std::unique_ptr<char, void (*)(void*)> encoded(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), curl_free);
    return encoded && !text.empty() ? encoded.get() : "";
}

}

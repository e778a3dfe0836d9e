/*
 * Checks what the HTTP client sends, which answers count as success, and which certificates it
 * accepts, using small servers that the tests start. Most tests build a request with the helper
 * and run it through the fixture's perform(), which keeps the latest response for the checks that
 * follow. Two tests use send() instead, which returns before the answer is there, so they wait for
 * the server or the callback. In the certificate test the order counts, because gathering a
 * certificate changes what the client accepts afterwards.
 */
#include "engine/device/HttpClient.h"

#include <chrono>

#include "engine/device/Authorities.h"
#include "engine/device/Files.h"
#include "tests/support/CannedServer.h"
#include "tests/support/Stage.h"
#include "tests/support/TlsServer.h"

using namespace engine;

namespace {
Ref<HttpRequest> request(const std::string& url, HttpRequest::Type type = HttpRequest::Type::Get, const std::string& data = "") {
    Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setUrl(url);
    request->setRequestType(type);
    request->setRequestData(data);
    return request;
}

class Receiver : public Object {
public:
    void onAnswer(HttpClient*, HttpResponse* response) {
        bodies += response->getHttpRequest()->getTag() + response->getResponseData() + " ";
    }
    std::string bodies;
};

struct HttpClientTest : Stage {
    // Replaces the response of the previous call, so a returned pointer is valid only until the
    // next call. The fixture owns the response.
    HttpResponse* perform(const Ref<HttpRequest>& request) {
        response = adopt(new HttpResponse(request));
        client->perform(*request, *response);
        return response;
    }
    Ref<HttpClient> client = adopt(new HttpClient);
    Ref<HttpResponse> response;
};
}

TEST_F(HttpClientTest, RequestsAreSentAsGiven) {
    CannedServer server;
    using Type = HttpRequest::Type;
    struct Case {
        Type type;
        // The request must begin with start, while end may occur anywhere in it. Data with a zero
        // byte needs an explicit length, since a plain literal would end at that byte.
        std::string data, start, end;
    } cases[] = {
        {Type::Get, "", "GET / HTTP/1.1\r\n", "\r\n\r\n"},
        {Type::Post, "a=1&b=2", "POST / HTTP/1.1\r\n", "\r\n\r\na=1&b=2"},
        {Type::Post, "", "POST / HTTP/1.1\r\n", "Content-Length: 0\r\n"},
        {Type::Put, std::string("\0x", 2), "PUT / HTTP/1.1\r\n", std::string("\r\n\r\n\0x", 6)},
        {Type::Delete, "", "DELETE / HTTP/1.1\r\n", "\r\n\r\n"},
    };
    for (auto& each : cases) {
        Ref<HttpRequest> asked = request(server.address(), each.type, each.data);
        // The second entry would reach the server as two headers. The client must log an error and
        // leave it out, while the correct header beside it is still sent.
        asked->setHeaders({"X-Own: 1", "X-Smuggled: 1\r\nX-Other: 1"});
        expectError("line break");
        EXPECT_TRUE(perform(asked)->isSucceed());
        std::string seen = server.requests().back();
        EXPECT_EQ(seen.find(each.start), 0u) << seen;
        EXPECT_NE(seen.find(each.end), std::string::npos) << seen;
        EXPECT_NE(seen.find("X-Own: 1\r\n"), std::string::npos) << seen;
        EXPECT_EQ(seen.find("X-Other"), std::string::npos) << seen;
        // With an Expect header, a client waits for an interim answer before it sends the body.
        EXPECT_EQ(seen.find("Expect"), std::string::npos) << seen;
    }
    // A blank becomes %20 rather than a plus sign, and é is escaped as its two UTF-8 bytes.
    EXPECT_EQ(HttpClient::encode("a b&\xC3\xA9"), "a%20b%26%C3%A9");
}

TEST_F(HttpClientTest, FilesAreSentAsForms) {
    CannedServer server;
    Ref<HttpRequest> asked = request(server.address(), HttpRequest::Type::Post, "uid=7&note=a%20b+c");
    // One form part turns the whole request into a multipart form. The pairs in the request data
    // are split and decoded into fields of their own, so a%20b+c arrives as "a b c", while the
    // line break inside the file contents is kept.
    asked->addFormPart({"picture", "PNG\r\nbytes", "head.png", "image/png"});
    EXPECT_TRUE(perform(asked)->isSucceed());
    std::string seen = server.requests().back();
    for (const char* part : {"multipart/form-data; boundary=", "name=\"uid\"\r\n\r\n7\r\n", "name=\"note\"\r\n\r\na b c\r\n",
                             "name=\"picture\"; filename=\"head.png\"\r\nContent-Type: image/png\r\n\r\nPNG\r\nbytes\r\n"})
        EXPECT_NE(seen.find(part), std::string::npos) << part << " in " << seen;
}

TEST_F(HttpClientTest, OnlyCompleteResponsesWith2xxSucceed) {
    CannedServer server;
    struct Case {
        const char* answer;
        bool succeeds;
        // The code is -1 if no valid status line arrived. If only the body is cut short, here
        // after 5 of 9 announced bytes, the code stays 200 although the transfer fails.
        long code;
        bool hasReason;  // whether an error text is given: only if the transfer fails, not if the server reports an error
    } cases[] = {
        {"HTTP/1.1 204 None\r\n\r\n", true, 204, false},
        {"HTTP/1.1 404 Missing\r\nContent-Length: 2\r\n\r\nno", false, 404, false},
        {"HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n", false, 500, false},
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nshort", false, 200, true},
        {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n", false, 302, true},
        {"nonsense\r\n\r\n", false, -1, true},
    };
    for (auto& each : cases) {
        server.give(each.answer);
        perform(request(server.address()));
        EXPECT_EQ(response->isSucceed(), each.succeeds) << each.answer;
        EXPECT_EQ(response->getResponseCode(), each.code) << each.answer;
        EXPECT_EQ(!response->getErrorBuffer().empty(), each.hasReason) << each.answer;
    }
    // No server is expected on this port, so there is no status line and the code must be -1.
    perform(request("http://127.0.0.1:1/"));
    EXPECT_FALSE(response->isSucceed());
    EXPECT_EQ(response->getResponseCode(), -1);
    EXPECT_FALSE(perform(request("file:///etc/passwd"))->isSucceed());
    EXPECT_EQ(response->getResponseData(), "");
}

TEST_F(HttpClientTest, ResponsesAboveTheRequestsLimitFail) {
    CannedServer server;
    const std::string body(2000, 'x');
    // Without an announced length, the body ends with the connection.
    for (const char* length : {"Content-Length: 2000\r\n", ""}) {
        server.give(std::string("HTTP/1.1 200 OK\r\n") + length + "\r\n" + body);
        // The limit is inclusive: 2000 bytes pass with a limit of 2000 and fail with 1999. Without
        // an announced length, the client can only notice this by counting the bytes that arrive.
        for (const std::size_t largest : {2000, 1999}) {
            Ref<HttpRequest> asked = request(server.address());
            asked->setLargestResponse(largest);
            EXPECT_EQ(perform(asked)->isSucceed(), largest == body.size()) << largest << " " << length;
        }
    }
}

TEST_F(HttpClientTest, ResponsesArriveInOrderAndKeepTheirTarget) {
    CannedServer server;
    Ref<Receiver> receiver = adopt(new Receiver);
    Weak<Receiver> watched = receiver.get();
    for (const char* tag : {"1", "2", "3"}) {
        Ref<HttpRequest> asked = request(server.address());
        asked->setTag(tag);
        asked->setResponseCallback(receiver.get(), &Receiver::onAnswer);
        client->send(asked);
    }
    // The tag is read from the request that belongs to the response, so this text proves both the
    // order and the pairing.
    ASSERT_TRUE(runUntil([&] { return receiver->bodies == "1body 2body 3body "; })) << receiver->bodies;

    Ref<HttpRequest> last = request(server.address());
    last->setResponseCallback(receiver.get(), &Receiver::onAnswer);
    client->send(last);
    // From here on, only the pending request can keep the receiver alive.
    receiver = nullptr;
    EXPECT_TRUE(watched.get());
    ASSERT_TRUE(runUntil([&] { return !watched.get(); })) << "the target must be released after its response";
}

TEST_F(HttpClientTest, TheClientEndsAtOnceDuringATransfer) {
    CannedServer server;
    server.give("", 60);
    bool answered = false;
    Ref<HttpRequest> asked = request(server.address());
    asked->setResponseFunction([&](HttpResponse*) { answered = true; });
    client->send(asked);
    while (server.requests().empty()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    // The server has seen the request by now, so the client is in the middle of the transfer.
    auto start = std::chrono::steady_clock::now();
    client = nullptr;
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    // These frames give a late answer the chance to be delivered, which must not happen once the
    // client is gone.
    frames(2);
    EXPECT_FALSE(answered);
}

TEST_F(HttpClientTest, UnknownCertificatesAreRejected) {
    TlsServer server;
    ASSERT_NE(server.port, 0);
    std::string named = "https://localhost:" + std::to_string(server.port) + "/",
                numbered = "https://127.0.0.1:" + std::to_string(server.port) + "/";
    // This must run before the certificate is gathered, because the client accepts the server from
    // then on.
    EXPECT_FALSE(perform(request(named))->isSucceed());
    EXPECT_NE(response->getErrorBuffer().find("certificate"), std::string::npos) << response->getErrorBuffer();
    const std::string folder = Files::shared()->getWritablePath(), single = folder + "system/", joined = folder + "joined.pem";
    EXPECT_FALSE(authorities::gather(folder + "none", joined));
    Files::shared()->createDirectory(single);
    // The text resembles the head of a certificate file but contains no certificate, so there is
    // nothing to join.
    Files::shared()->write(single + "00673b5b.0", "Certificate:\n    Issuer: nobody");
    EXPECT_FALSE(authorities::gather(single, joined)) << "without a certificate, the joined file would reject every server";
    Files::shared()->write(single + "04f60c28.0", Files::shared()->getString(server.certificate));
    EXPECT_TRUE(authorities::gather(single, joined));
    // The client is not told about the joined file here and must take it into account by itself.
    EXPECT_TRUE(perform(request(named))->isSucceed()) << response->getErrorBuffer();
    EXPECT_FALSE(perform(request(numbered))->isSucceed()) << "this is a certificate for another name";
}

/*
 * Sends requests through the shared HFHttpClient to servers on this machine and checks both what
 * arrives there and what the response callback hears. In two tests the fixture's ScriptedServer
 * reads the raw request and writes the reply by hand, while the redirection test uses two
 * CannedServer objects. Sender turns each response into one line of text, so that a single
 * assertion compares order, status, success and body. The client is a singleton that outlives each
 * test, so the tests wait until their requests are answered.
 */
#include <unistd.h>

#include <fstream>

#include "Classes/engine.h"
#include "Classes/net/HFHttpClient.h"
#include "engine/device/Files.h"
#include "tests/net/ScriptedServer.h"
#include "tests/support/CannedServer.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

class Sender : public Object {
public:
    std::vector<std::string> heard;
    void onDone(HFHttpClient* client, HFHttpResponse* response) {
        EXPECT_EQ(client, HFHttpClient::getInstance());
        // A reply with status 404 and the text "body" becomes "404 no body"; an empty body leaves
        // a space at the end, as in "307 no ".
        heard.push_back(std::to_string(response->getResponseCode()) + (response->isSucceed() ? " yes " : " no ") +
                        response->getResponseData());
        // The success flag has to agree with the two other signs of success, so a 307 or 404
        // counts as a failure although a reply did arrive.
        EXPECT_EQ(response->isSucceed(), response->getErrorBuffer().empty() && response->getResponseCode() == 200);
    }
};

class Upload : public Stage {
protected:
    /// Posts the file, replies with this status and returns what the server received.
    std::string post(const std::string& file, const char* status) {
        const CCSafeObject<HFHttpRequest> request = engine::adopt(new HFHttpRequest);
        request->setRequestType(HttpRequest::Type::Post);
        request->setUrl("http://127.0.0.1:" + peer.port() + "/gateway");
        request->setRequestData("a=1&b");
        request->setUploadFile(file);
        request->setResponseCallback(sender.get(), &Sender::onDone);
        HFHttpClient::getInstance()->send(request);
        std::string arrived;
        // A request that is not sent never connects, so the wait ends after half a second and the
        // returned text stays empty.
        if (peer.accept(500)) {
            // Reading stops after 200 ms of silence. The reply is written only then, so the text
            // holds the headers and the body even if they come in several pieces.
            arrived = peer.readAll(200);
            peer.write(std::string("HTTP/1.1 ") + status + "\r\nContent-Length: 4\r\nConnection: close\r\n\r\nbody");
        }
        // The count is taken after the reply is written, so the callback must arrive later, within
        // the frames that runUntil runs. This also holds for a request that fails without being
        // sent.
        const std::size_t before = sender->heard.size();
        EXPECT_TRUE(runUntil([&] { return sender->heard.size() > before; }));
        return arrived;
    }

    ScriptedServer peer;
    CCSafeObject<Sender> sender = engine::adopt(new Sender);
};

TEST_F(Upload, FileAndTextAreSentAsAForm) {
    // The process id in the name keeps test processes that run at the same time from sharing the
    // file.
    const std::string name = "upload-test" + std::to_string(getpid()) + ".jpg", file = testing::TempDir() + name;
    // The temporary stream is destroyed at the end of this statement, which flushes and closes the
    // file before it is uploaded.
    std::ofstream(file) << "picture bytes";
    const std::string form = post(file, "200 OK");
    EXPECT_THAT(form, testing::AllOf(testing::HasSubstr("name=\"file\"; filename=\"" + name + "\""), testing::HasSubstr("picture bytes"),
                                     testing::HasSubstr("name=\"data\"\r\n\r\na=1&b\r\n")));
    std::remove(file.c_str());
    // Without a file there is no form: the text itself follows the blank line after the headers.
    EXPECT_THAT(post("", "404 Not Found"), testing::EndsWith("\r\n\r\na=1&b"));
    EXPECT_EQ(post(file, "200 OK"), "") << "a request with a missing file must not be sent";
    EXPECT_THAT(sender->heard, testing::ElementsAre("200 yes body", "404 no body", "-1 no "));
    EXPECT_EQ(HFHttpClient::getInstance()->getRequestQueueSize(), 0);
    // Only the fixture's own reference may remain, so the client must have released the callback's
    // target after each response.
    EXPECT_EQ(sender->retainCount(), 1);
}

TEST_F(Upload, OnlyGetRequestsFollowARedirection) {
    CannedServer elsewhere, gateway;
    gateway.give("HTTP/1.1 307 Moved\r\nLocation: " + elsewhere.address() + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
    for (const auto type : {HttpRequest::Type::Post, HttpRequest::Type::Put, HttpRequest::Type::Get}) {
        const CCSafeObject<HFHttpRequest> request = engine::adopt(new HFHttpRequest);
        request->setRequestType(type);
        request->setUrl(gateway.address());
        request->setResponseCallback(sender.get(), &Sender::onDone);
        HFHttpClient::getInstance()->send(request);
    }
    // The four rounds expect 0, 1, 2 and 3 responses: none after the first frames() call, then one
    // more after each.
    for (std::size_t count = 0; count <= 3; ++count) {
        frames();
        EXPECT_EQ(sender->heard.size(), count);
    }
    // The gateway redirects all three requests, but only the last one, the GET, brings back the
    // reply of the second server.
    EXPECT_THAT(sender->heard, testing::ElementsAre("307 no ", "307 no ", "200 yes body"));
}

TEST_F(Upload, NextRequestReusesTheConnection) {
    for (std::size_t count = 1; count <= 2; ++count) {
        const CCSafeObject<HFHttpRequest> request = engine::adopt(new HFHttpRequest);
        request->setRequestType(HttpRequest::Type::Get);
        request->setUrl("http://127.0.0.1:" + peer.port() + "/");
        HFHttpClient::getInstance()->send(request);
        // Only the first round accepts a client. Another accept would hang up the connection whose
        // reuse is tested, so the second request has to arrive on the same socket.
        ASSERT_TRUE(count > 1 || peer.accept(5000));
        EXPECT_THAT(peer.readAll(500), testing::StartsWith("GET /")) << count;
        // The length of 0 tells the client where the reply ends, and without a "Connection: close"
        // header it may keep the socket open.
        peer.write("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    }
    // These requests have no callback, so the empty queue is the sign that both are finished.
    EXPECT_TRUE(runUntil([] { return HFHttpClient::getInstance()->getRequestQueueSize() == 0; }));
}

}
}

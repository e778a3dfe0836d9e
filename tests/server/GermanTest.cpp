/*
 * Logs in as a German player and checks replies that hold the same English sentence twice, once
 * typed by the player and once written by a neighbour or the server. Requests are written in
 * protobuf text format and replies are turned back into text, so a check is a search for quoted
 * strings. The typed sentence must come back as typed, with the German one beside it in the same
 * reply.
 */
#include <google/protobuf/text_format.h>

#include "DceAllianceOpt.pb.h"
#include "DceChat.pb.h"
#include "DceChatRecord.pb.h"
#include "DceGMMail.pb.h"
#include "DceInit.pb.h"
#include "DceMailOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseChatReord.pb.h"
#include "DseGMMail.pb.h"
#include "DseInit.pb.h"
#include "DseMailOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/German.h"
#include "tests/support/CityClient.h"

using namespace server;

namespace {
class German : public CityClient {
protected:
    void SetUp() override {
        CityClient::SetUp();
        getReady();
        DceInit logIn;
        logIn.set_language(germanMark);
        ask<DseInit>(logIn);
    }
    template <class Request>
    static Request read(const std::string& text) {
        // ASSERT_TRUE needs a function returning void, so a misspelt field is only reported here,
        // together with its text.
        Request request;
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &request)) << text;
        return request;
    }
    // Request cannot be deduced from a string, so callers name both types. This overload would
    // hide the inherited ask, hence the using-declaration after it.
    template <class Reply, class Request>
    std::string ask(const std::string& request) {
        // Utf8DebugString keeps umlauts as they are; DebugString would escape them, and "übrig"
        // would never be found.
        return CityClient::ask<Reply>(read<Request>(request)).Utf8DebugString();
    }
    using CityClient::ask;
    /// Returns the neighbour who has written this text to the player.
    std::string writerOf(const std::string& text) {
        // ShortDebugString escapes quotes and non-ASCII bytes, so the text must contain neither.
        for (const auto& [id, mail] : player().mails)
            if (mail.chatmail().ShortDebugString().find(text) != std::string::npos) return mail.senderid();
        return "";
    }
};
}

/// The player types what a neighbour or the server has also written. Only their text is translated.
TEST_F(German, TypedTextIsNotTranslated) {
    const auto expectBoth = [](const std::string& reply, const std::string& typed, const std::string& german) {
        // The quotation marks belong to the search: the text must fill a whole field, not just
        // occur within a longer one.
        EXPECT_THAT(reply, testing::AllOf(testing::HasSubstr('"' + typed + '"'), testing::HasSubstr('"' + german + '"')));
    };
    send(read<DceChat>("type: 0 language: 2 content: 'Does anyone have iron to spare?'"));
    expectBoth(ask<DseChatRecord, DceChatRecord>("type: 0 startIndex: 0 endIndex: 12"), "Does anyone have iron to spare?",
               "Hat jemand Eisen übrig?");

    // The leading space lets this field be appended to other text-format fields.
    const std::string partner = " tarUserID: '" + writerOf("I offer 1100 wood") + "'";
    EXPECT_THAT((ask<DseMailOpt, DceMailOpt>("type: 1 contents: 'Too little, my friend.'" + partner)),
                testing::HasSubstr("\"Too little, my friend.\""));
    expectBoth(ask<DseMailOpt, DceMailOpt>("type: 14" + partner), "Too little, my friend.", "Zu wenig, mein Freund.");

    ask<DseAllianceOpt, DceAllianceOpt>("type: 65 allianceID: 100008 strContents: 'Has anybody heard from our leader?'");
    expectBoth(ask<DseAllianceOpt, DceAllianceOpt>("type: 66 allianceID: 100008"), "Has anybody heard from our leader?",
               "Hat jemand von unserem Anführer gehört?");

    ask<DseAllianceOpt, DceAllianceOpt>("type: 11 gold: 100 base { name: 'Oak Wardens' intro: 'We hunt together.' }");
    expectBoth(ask<DseAllianceOpt, DceAllianceOpt>("type: 3"), "We hunt together.", "Wir jagen zusammen.");

    const std::string answer = "Thank you for writing. We have looked into it, and all is well with your city.";
    ask<DseGMMail, DceGMMail>("type: 2 content: '" + answer + "'");
    engine::clock::advance(5);
    expectBoth(ask<DseGMMail, DceGMMail>("type: 1"), answer,
               "Danke, dass du schreibst. Wir haben nachgesehen: Mit deiner Stadt ist alles in Ordnung.");
}

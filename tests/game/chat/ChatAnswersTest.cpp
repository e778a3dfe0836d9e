/*
 * Feeds chat answers written as protobuf text into the game and checks what the chat controller
 * keeps of them: the order of lines, the paging of the history, blocked senders and separate
 * channels. The history tests send their request first and then feed the page that page() builds.
 * Further tests cover the batches and actions exchanged with the shell, the reading of
 * translations and the refusal of blank lines.
 */
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/ChatService/JNIScheduleObject.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "DseBanUserChat.pb.h"
#include "DseChatReord.pb.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

struct ChatAnswers : Answers {
    /// Returns an answer with `count` chat lines, numbered from `first` downwards.
    static std::string page(int first, int count, const std::string& sender = "u") {
        std::string lines = "ret: 0";
        // Lines run from new to old: page(40, 20) holds 40 down to 21. Only the first line is by
        // `sender` and the rest are by u, so a page can contain exactly one line of a blocked
        // player.
        for (int i = 0; i < count; ++i)
            lines += " infos { content: '" + std::to_string(first - i) + "' user { userID: '" + (i ? "u" : sender) + "' } }";
        return lines;
    }
    ChatController* chat = ChatController::getInstance();
    ChatShieldInfo& blocked = data()->chatShieldInfo;
};

TEST_F(ChatAnswers, NewLinesComeLastAndOlderOnesFirst) {
    feed<DsePushChat>("infos { type: 0 content: '41' } infos { type: 2 content: 'psst' subtype: 4 mailID: 8 } infos { type: 5 }");
    ASSERT_TRUE(chat->sendRequestChat(ChatInfo::Country));
    feed<DseChatRecord>(page(40, 20));
    ASSERT_EQ(chat->countryChats.size(), 21u);
    // The page arrives with its newest line first and is stored in reverse, ahead of the pushed
    // line: 21 is at index 0, 40 at index 19 and 41 at index 20.
    EXPECT_EQ(chat->countryChats.front().msg + " " + chat->countryChats[19].msg + " " + chat->countryChats.back().msg, "21 40 41");
    ASSERT_EQ(chat->allianceChats.size(), 1u);
    EXPECT_EQ(chat->allianceChats[0].reportUid, "8");
}

TEST_F(ChatAnswers, HistoryLoadsPastABlockedPlayer) {
    feed<DseBanUserChat>("type: 1 ret: 5 user { userID: 'bad' }");
    EXPECT_FALSE(blocked.isShield("bad")) << "refused";
    feed<DseBanUserChat>("type: 1 ret: 0 user { userID: 'bad' nickName: 'B' }");
    EXPECT_TRUE(blocked.isShield("bad"));

    chat->sendRequestChat(ChatInfo::Country);
    // Of the 20 lines the blocked player's is dropped, which leaves 19. The page was still a full
    // one, so the next request must go out; counting the kept lines instead would end the history
    // here.
    feed<DseChatRecord>(page(40, 20, "bad"));
    EXPECT_EQ(chat->countryChats.size(), 19u);
    EXPECT_TRUE(chat->sendRequestChat(ChatInfo::Country));
    // This page has 19 lines, one short of 20, which marks the end of the history: 19 + 19 = 38
    // lines, and a further request is turned down. The alliance's history has an end of its own.
    feed<DseChatRecord>(page(20, 19));
    EXPECT_EQ(chat->countryChats.size(), 38u);
    EXPECT_FALSE(chat->sendRequestChat(ChatInfo::Country)) << "that was the last page";
    EXPECT_TRUE(chat->sendRequestChat(ChatInfo::Alliance));

    feed<DsePushChat>("infos { user { userID: 'bad' } }");
    EXPECT_EQ(chat->countryChats.size(), 38u);
    // Type 2 lifts the block. The same push that left the size at 38 now adds a line and makes it
    // 39.
    feed<DseBanUserChat>("type: 2 ret: 0 user { userID: 'bad' }");
    feed<DsePushChat>("infos { user { userID: 'bad' } }");
    EXPECT_EQ(chat->countryChats.size(), 39u);
}

TEST_F(ChatAnswers, AHistoryPageReachesItsOwnChannel) {
    chat->sendRequestChat(ChatInfo::Country);
    chat->sendRequestChat(ChatInfo::Alliance);
    // Both channels have asked, the alliance last. The page must therefore be filed by the type in
    // its lines and not by the latest request.
    feed<DseChatRecord>("infos { type: 0 content: '9' } infos { type: 0 content: '8' }");
    EXPECT_EQ(chat->countryChats.size(), 2u);
    EXPECT_TRUE(chat->allianceChats.empty());
}

TEST_F(ChatAnswers, TheShellGetsBatchesOfTwenty) {
    ChatServiceLumo::enableNativeChat = true;
    Array* messages = Array::create();
    // 45 messages make two full batches of 20 and a rest of 5.
    for (int i = 0; i < 45; ++i) messages->addObject(ChatMailInfo::create(ChatInfo(), false));
    chat->notifyMsgToAndroid(messages, ChatServiceLumo::AllianceChannel, "");
    std::vector<unsigned> sizes;
    for (const std::string& key : chat->nativeBatches->keys()) sizes.push_back(chat->nativeBatches->arrayForKey(key)->count());
    EXPECT_EQ(sizes, (std::vector<unsigned>{20, 20, 5}));
}

TEST_F(ChatAnswers, OnlyKnownActionsFromTheShellAreConsumed) {
    JNIScheduleObject* resumer = JNIScheduleObject::getInstance();
    // An unknown action keeps its name after the frames have run, and nothing starts to watch the
    // popups.
    resumer->action = {"dance", {}, true};
    resumer->resume(ChatServiceLumo::CountryChannel);
    frames(2);
    EXPECT_EQ(resumer->action.name, "dance");
    EXPECT_FALSE(resumer->isWatchingPopups());

    // A known action is consumed: its name is cleared and the watch on the popups begins. The
    // close event posted below ends that watch.
    resumer->action = {"banPlayer", {"n1"}, true};
    resumer->resume(ChatServiceLumo::CountryChannel);
    frames(2);
    EXPECT_EQ(resumer->action.name, "");
    EXPECT_TRUE(resumer->isWatchingPopups());
    post("msg_popup_close_event", Integer::create(0));
    EXPECT_FALSE(resumer->isWatchingPopups());
    EXPECT_FALSE(ChatServiceLumo::isChatDialogNeedBack);
}

TEST(ChatTranslation, AnswersAreRead) {
    // The first text of each inner pair is read, and several sentences are joined with a space:
    // "A." and "B." give "A. B.". Unreadable or cut answers must yield an empty language and an
    // empty translation, hence ":".
    const std::pair<const char*, const char*> cases[] = {{R"([[["Hello there","Bonjour"]],,"fr",,,,0.9])", "fr:Hello there"},
                                                         {R"([[["A.","X."],["B.","Y."]],,"de",,,,[]])", "de:A. B."},
                                                         {R"([[["Hi","Salut"]],,"fr"])", "fr:Hi"},
                                                         {"", ":"},
                                                         {",,,,", ":"},
                                                         {R"([[[""]],,"])", ":"},
                                                         {"<html>busy</html>", ":"}};
    for (const auto& [answer, expected] : cases) {
        // Both strings start with old content, so the test also fails if an unreadable answer
        // leaves them untouched.
        std::string language = "old", translation = "old";
        ChatController::getTranslateInfo(answer, language, translation);
        EXPECT_EQ(language + ":" + translation, expected) << answer;
    }
}

TEST_F(ChatAnswers, BlankLinesAreNotSent) {
    EXPECT_FALSE(chat->sendCountryChat("   ", ChatInfo::Country, ChatInfo::Ordinary));
    EXPECT_TRUE(chat->sendCountryChat("a b", ChatInfo::Country, ChatInfo::Ordinary));
}

}
}

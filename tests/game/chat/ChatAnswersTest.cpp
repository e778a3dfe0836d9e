#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "DseBanUserChat.pb.h"
#include "DseChatReord.pb.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

struct ChatAnswers : Answers {
    /// Lines number `first` and older.
    static std::string page(int first, int count, const std::string& sender = "u") {
        std::string lines = "ret: 0";
        for (int i = 0; i < count; ++i)
            lines += " infos { content: '" + std::to_string(first - i) + "' user { userID: '" + (i ? "u" : sender) + "' } }";
        return lines;
    }
    ChatController* chat = ChatController::getInstance();
    ChatShieldInfo& blocked = GlobalData::shared()->chatShieldInfo;
};

TEST_F(ChatAnswers, NewLinesComeLastAndOlderOnesFirst) {
    feed<DsePushChat>("infos { type: 0 content: '41' } infos { type: 2 content: 'psst' subtype: 4 mailID: 8 } infos { type: 5 }");
    ASSERT_TRUE(chat->sendRequestChat(ChatInfo::Country));
    feed<DseChatRecord>(page(40, 20));
    ASSERT_EQ(chat->countryChats.size(), 21u);
    EXPECT_EQ(chat->countryChats.front().msg + " " + chat->countryChats[19].msg + " " + chat->countryChats.back().msg, "21 40 41");
    ASSERT_EQ(chat->allianceChats.size(), 1u);
    EXPECT_EQ(chat->allianceChats[0].reportUid, "8");
}

TEST_F(ChatAnswers, HistoryGoesOnBehindABlockedPlayer) {
    feed<DseBanUserChat>("type: 1 ret: 5 user { userID: 'bad' }");
    EXPECT_FALSE(blocked.isShield("bad")) << "refused";
    feed<DseBanUserChat>("type: 1 ret: 0 user { userID: 'bad' nickName: 'B' }");
    EXPECT_TRUE(blocked.isShield("bad"));

    chat->sendRequestChat(ChatInfo::Country);
    feed<DseChatRecord>(page(40, 20, "bad"));
    EXPECT_EQ(chat->countryChats.size(), 19u);
    EXPECT_TRUE(chat->sendRequestChat(ChatInfo::Country));
    feed<DseChatRecord>(page(20, 19));
    EXPECT_EQ(chat->countryChats.size(), 38u);
    EXPECT_FALSE(chat->sendRequestChat(ChatInfo::Country)) << "that was the last page";
    EXPECT_TRUE(chat->sendRequestChat(ChatInfo::Alliance));

    feed<DsePushChat>("infos { user { userID: 'bad' } }");
    EXPECT_EQ(chat->countryChats.size(), 38u);
    feed<DseBanUserChat>("type: 2 ret: 0 user { userID: 'bad' }");
    feed<DsePushChat>("infos { user { userID: 'bad' } }");
    EXPECT_EQ(chat->countryChats.size(), 39u);
}

TEST_F(ChatAnswers, BlankLinesAreNotSent) {
    EXPECT_FALSE(chat->sendCountryChat("   ", ChatInfo::Country, ChatInfo::Ordinary));
    EXPECT_TRUE(chat->sendCountryChat("a b", ChatInfo::Country, ChatInfo::Ordinary));
}

}
}

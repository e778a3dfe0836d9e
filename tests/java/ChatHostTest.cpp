/*
 * Plays the shell's chat screen against the native chat code: a Java host class makes the calls,
 * and the tests compare what it read or what the game did. ChatHostTest uses a bare engine stage
 * and lets the host read batches stored beforehand. ChatOrdersTest logs in first and goes through
 * play, which starts a named round and waits for its result. An empty result text means that the
 * host has not finished yet. Orders are observed where they leave the game, at the NetController
 * answerer or in the game server's request count.
 */
#include <gmock/gmock.h>

#include <thread>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/ChatService/JNIScheduleObject.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/webPictures/HFUrlImage.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/NetController.h"
#include "engine/device/Shell.h"
#include "tests/support/GameStage.h"

using namespace game;

namespace {
constexpr const char* host = "com/vaku/chatservice/host/GameHost";

std::string seenByScreen() { return Shell::callString(host, "seen", "()Ljava/lang/String;"); }

using ChatHostTest = engine::Stage;

struct ChatOrdersTest : GameStage {
    void SetUp() override {
        frameThread::claim();
        ASSERT_TRUE(logIn());
        settle();
    }
    /// Lets the shell's chat screen make one group of its calls ("command", "type", "talk" or "leave"), and then ask the game for some
    /// values. Returns these values.
    std::string play(const std::string& round) {
        EXPECT_TRUE(Shell::call(host, "play", "(Ljava/lang/String;)V", {round}));
        EXPECT_TRUE(eventually([] { return !seenByScreen().empty(); }));
        // The text is fetched again after the wait, which relies on a read leaving it in place.
        return seenByScreen();
    }
};

// Collects the events in one string, so a single comparison checks content and order together.
// Only "back" lacks a closing bar, since it is expected last.
struct ListeningView : ChatServiceMessageListener {
    void sendMessage(const std::string& text) override { heard += "sent " + text + "|"; }
    void onTextChanged(const std::string& text) override { heard += "typed " + text + "|"; }
    void onBackPressed() override { heard += "back"; }
    void setHeightFromNative(int width, int height) override { heard += text::format("%dx%d|", width, height); }
    std::string heard;
};

/// Returns the command's name and its parameters, in the order of their keys.
std::string wordsOf(const std::string& name, const Dictionary* params) {
    std::vector<std::string> keys = params->keys();
    // Sorting makes the words independent of the dictionary's own key order.
    std::sort(keys.begin(), keys.end());
    std::string words = name;
    for (const std::string& key : keys) {
        // Left out so that the expected texts need not contain its value.
        if (key == "cmdBaseTime") continue;
        const Array* list = params->arrayForKey(key);
        if (!list) words += " " + params->stringForKey(key);
        // A list becomes one word joined by commas: n1 and n2 give " n1,n2". An empty list adds
        // nothing, not even the space.
        for (unsigned i = 0; list && i < list->count(); ++i) words += (i ? "," : " ") + list->stringAt(i);
    }
    return words;
}
}

TEST_F(ChatHostTest, ChatScreenReadsABatchOnItsOwnThread) {
    frameThread::claim();
    ChatServiceLumo::enableNativeChat = true;
    ChatController* chat = ChatController::getInstance();
    // Read before the batches are stored, because visit has to name the batches that the two calls
    // below create.
    const int messageBatch = ChatServiceLumo::m_curSendChatIndex, userBatch = ChatServiceLumo::m_curUserInfoIndex;
    Array* messages = Array::create();
    for (int i = 0; i < 500; ++i) {
        const ChatInfo line(rowOf({{"type", 2}, {"post", 5}, {"reportUid", i}, {"senderPic", "0"}, {"msg", "🏰" + std::to_string(i)}}));
        messages->addObject(ChatMailInfo::create(line, false));
    }
    chat->notifyChatMsgToAndroid(messages);
    Array* users = Array::create();
    users->addObject(rowOf({{"uid", "n1"}, {"name", "Edda"}, {"rank", 4}}));
    chat->getMultiUserInfoCallback(rowOf({{"uids", users}}));

    ASSERT_TRUE(Shell::call(host, "visit", "(II)V", {messageBatch, userBatch}));
    std::string seen;
    runUntil(
        [&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            // The text that ends the wait is kept in seen, so the comparison below needs no second
            // read.
            return !(seen = seenByScreen()).empty();
        },
        4000);
    EXPECT_EQ(seen, "67 230620|500 🏰499 g044 1 499|null null|Edda 4 -1");
    // Taking the action out leaves the shared object empty for whatever runs next. The second
    // argument is expected to be empty, hence the space at the end of the expected text.
    const JNIScheduleObject::Action action = std::exchange(JNIScheduleObject::getInstance()->action, {});
    EXPECT_EQ(action.name + " " + action.arguments[0] + " " + action.arguments[1], "showPlayerInfo n1 ");
    ChatController::purgeData();
}

TEST_F(ChatOrdersTest, CompleteOrdersBecomeCommands) {
    data()->chatShieldInfo.addToList(rowOf({{"uid", "n2"}}));
    std::vector<std::string> sent;
    // Records the commands in the order they are sent. It refers to the local list, so it has to
    // be removed before this test ends.
    NetController::shared()->setAnswerer([&](const std::string& name, Dictionary* params) -> Dictionary* {
        sent.push_back(wordsOf(name, params));
        return nullptr;
    });
    play("command");
    // Gives orders that are still pending time to reach the answerer before it is removed.
    frames(2);
    NetController::shared()->setAnswerer(nullptr);
    settle();
    // These requests do not appear among the recorded commands, so they are counted at the server.
    EXPECT_EQ(servers.game().requestCount("DceBanUserChat"), 2) << "blocking uses a wire request";
    // Order and number must match exactly, so an additional command fails the test too. The bar in
    // "Edda|Ida" belongs to the value itself, as wordsOf joins lists with commas.
    EXPECT_THAT(sent, testing::ElementsAreArray(std::vector<std::string>{
                          "chat.notice 200011 Hear 🏰 77 1", "chat.get.by.seq 9 a1 3 1", "chat.ban 14400 n3", "chat.ban 3600 n3",
                          "chat.unban n3", "get.user.info.multi n1,n2", "mread.chat n1 5 20", "chat.room.mk n1,n2 Edda|Ida",
                          "chat.room.member.invite r1 n1,n2", "chat.room.member.kick r1 n2", "chat.room.name r1 Hall",
                          "chat.room.send r1 Hello", "chat.room.msg 20 r1 4", "chat.room.member.quit r1"}));
}

TEST_F(ChatOrdersTest, InputLineReportsToItsViewWhileItExists) {
    {
        ListeningView view;
        ChatServiceLumo::setSendMessageListener(&view);
        play("type");
        EXPECT_EQ(view.heard, "typed He|sent Hello|640x90|back");
    }
    // The view is destroyed by now and the test has not reset the listener, so this round checks
    // that typing without a view does no harm.
    play("type");
}

TEST_F(ChatOrdersTest, SentLinesAndOlderPagesArrive) {
    // A reference, so that the wait below sees the vector grow; a copy would keep its old size.
    const std::vector<ChatInfo>& lines = ChatController::getInstance()->countryChats;
    const std::size_t held = lines.size();
    play("talk");
    ASSERT_TRUE(eventually([&] { return lines.size() > held + 20; }));
    std::string own;
    // All own ordinary lines are joined, so a line that arrived twice would make the text longer
    // than expected. The text mixes Arabic, a "%s" and an emoji, which must all pass through
    // unchanged.
    for (const ChatInfo& line : lines)
        if (line.isOwn() && line.post == ChatInfo::Ordinary) own += line.msg + " " + line.sendLocalTime;
    EXPECT_EQ(own, "مرحبا %s 🏰 77");
}

TEST_F(ChatOrdersTest, ChatScreenReadsPricesAndReturnsToTheGame) {
    ChatController::getInstance()->setNoticePrice(100);
    ToolController::getInstance()->getToolInfoById(ChatController::noticeItem).setCNT(0);
    // Set to true first, so that the check for false proves that leaving the screen cleared it.
    ChatServiceLumo::isChatShowing = true;
    // The expected address and cache path come from the game's own functions, so the test checks
    // that the screen gets the same values as the game.
    const std::string url = CCCommonUtils::getCustomPicUrl("n1", 3);
    EXPECT_EQ(play("leave"), "100 true false 0 " + url + " " + HFUrlImageCache::getCachePath(url));
    EXPECT_FALSE(ChatServiceLumo::isChatShowing);
    EXPECT_EQ(ChatServiceLumo::m_channelType, ChatServiceLumo::AllianceChannel);
    EXPECT_EQ(MailController::getInstance()->pendingRoomName, "Edda");
    seconds(1.5f);
}

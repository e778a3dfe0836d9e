#include <thread>

#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/ChatService/JNIScheduleObject.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "engine/device/Shell.h"
#include "tests/support/Stage.h"

using namespace game;

namespace {
constexpr const char* host = "com/vaku/chatservice/host/GameHost";
using ChatHostTest = engine::Stage;
}

TEST_F(ChatHostTest, TheScreenTakesALongBatchFromItsOwnThread) {
    frameThread::claim();
    ChatServiceLumo::enableNativeChat = true;
    ChatController* chat = ChatController::getInstance();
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
            return !(seen = Shell::callString(host, "seen", "()Ljava/lang/String;")).empty();
        },
        4000);
    EXPECT_EQ(seen, "67 230620|500 🏰499 g044 1 499|null null|Edda 4 -1");
    const JNIScheduleObject::Action action = std::exchange(JNIScheduleObject::getInstance()->action, {});
    EXPECT_EQ(action.name + " " + action.arguments[0] + " " + action.arguments[1], "showPlayerInfo n1 ");
    ChatController::purgeData();
}

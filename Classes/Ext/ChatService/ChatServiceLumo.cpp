/*
 * Holds the state of the shell's chat screen, takes its switches from the server's data, and
 * forwards a few calls to Java. Each of these calls is made only while `enableNativeChat` is set.
 */
#include "Classes/Ext/ChatService/ChatServiceLumo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/JNIScheduleObject.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "engine/device/Shell.h"

namespace game {

// Define these variables here, not inline in the header. Otherwise, other libraries that Java loads would get their own copies.
bool ChatServiceLumo::enableNativeChat = true;
bool ChatServiceLumo::enableNativeMail = false;
bool ChatServiceLumo::enableChatRoom = true;
bool ChatServiceLumo::isChatShowing = false;
bool ChatServiceLumo::isForumShowing = false;
bool ChatServiceLumo::m_isInMailDialog = false;
bool ChatServiceLumo::isChatDialogNeedBack = false;
int ChatServiceLumo::m_curPopupWindowNum = 0;
bool ChatServiceLumo::m_rememberPosition = false;
bool ChatServiceLumo::m_isNoticItemUsed = false;
int ChatServiceLumo::m_channelType = NoChannel;
int ChatServiceLumo::m_curSendChatIndex = 0;
int ChatServiceLumo::m_curSendMailIndex = 0;
int ChatServiceLumo::m_curUserInfoIndex = 0;
int ChatServiceLumo::m_curAllianceMemberIndex = 0;
std::string ChatServiceLumo::m_curMailUid;
ChatServiceMessageListener* ChatServiceLumo::sendMessageListener = nullptr;

namespace {
// Any value except 0 turns a switch on. Until this step runs, the defaults above apply: native
// chat is on and native mail is off.
void takeSwitches(Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    ChatServiceLumo::enableNativeChat = CCCommonUtils::castDict(config->objectForKey("function_on"))->intForKey("k2") != 0;
    ChatServiceLumo::enableNativeMail = CCCommonUtils::castDict(config->objectForKey("function_on2"))->intForKey("k6") != 0;
}

// The entries hand over their functions together with a step number, so nothing here calls them
// directly.
const InitStepEntry s_database(14, [](Dictionary*) { ChatServiceLumo::initDabatase(); });
const InitStepEntry s_switches(19, &takeSwitches);
}

// Clears the pointer only if it still refers to this listener. One that was set later stays
// registered.
ChatServiceMessageListener::~ChatServiceMessageListener() {
    if (ChatServiceLumo::sendMessageListener == this) ChatServiceLumo::sendMessageListener = nullptr;
}

// Here only the value 1 counts, while `takeSwitches` accepts any value except 0.
bool ChatServiceLumo::coversGame() { return isChatShowing && data()->functionOnK2 == 1; }

// The Java method is found by its name and signature, so the spelling must be the same on both
// sides.
void ChatServiceLumo::initDabatase() {
    if (enableNativeChat) Shell::call("org/dro/VEK/ZD", "initDatabase", "()V");
}

// The signature names four strings, so four must be passed. The last two are left empty.
void ChatServiceLumo::trackExceptionOnFB(Text what, Text where) {
    if (!enableNativeChat) return;
    Shell::call("com/dro/vek/sns/FBUtil", "appEventException",
                "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", {what, where, std::string(), std::string()});
}

void ChatServiceLumo::stopReturnToChat() {
    if (enableNativeChat) JNIScheduleObject::getInstance()->stopReturnToChat();
}

}

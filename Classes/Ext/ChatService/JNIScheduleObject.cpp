/*
 * Carries out what the player chose on the chat screen once the game is visible again, then
 * updates the matching game screens. resume schedules handleResume, which runs the stored action
 * and, if asked to, watches closing popups until popupCloseEvent can reopen the chat screen. The
 * flags in ChatServiceLumo link these steps, and everything here belongs on the frame thread.
 */
#include "Classes/Ext/ChatService/JNIScheduleObject.h"

#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
using Bridge = ChatServiceLumo;
// The action has to come before the refresh: handleResume sets isChatDialogNeedBack, which
// updateMailCell then reads to decide whether to keep the channel.
constexpr float actionDelay = 0.01f, refreshDelay = 1;
constexpr const char* popupClosed = "msg_popup_close_event";

void refreshHud() {
    if (UIComponent::exists()) hud()->refreshUIComponent();
}
}

JNIScheduleObject* JNIScheduleObject::getInstance() {
    // Created once and not deleted here, so the pointer held by the scheduler and the observer
    // list stays valid.
    static auto* s_instance = new JNIScheduleObject;
    return s_instance;
}

void JNIScheduleObject::resume(int channel) {
    Bridge::m_channelType = channel;
    Bridge::isChatShowing = Bridge::isForumShowing = false;
    if (!action.name.empty()) scheduleOnce(&JNIScheduleObject::handleResume, actionDelay);
    // Channels other than mail and room go to showLatestMessage, which shows a message only for
    // country and alliance and otherwise just refreshes the HUD.
    const bool isMail = channel == Bridge::MailChannel || channel == Bridge::RoomChannel;
    scheduleOnce(isMail ? &JNIScheduleObject::updateMailCell : &JNIScheduleObject::showLatestMessage, refreshDelay);
}

void JNIScheduleObject::scheduleOnce(void (JNIScheduleObject::*entry)(float), float delay) {
    scheduler()->schedule(this, entry, 0, 0, delay);
}

// Functions that run the action chosen on the chat screen, and then open the chat screen again

void JNIScheduleObject::handleResume(float) {
    Bridge::isChatDialogNeedBack = true;
    if (!runAction()) return;
    // Read after runAction, because sendMail may clear returnToChat. The exchange runs only if a
    // return is wanted and keeps a second action from adding the observer twice.
    if (action.returnToChat && !std::exchange(m_watchingPopups, true))
        news()->addObserver(this, &JNIScheduleObject::popupCloseEvent, popupClosed);
    action = {};
}

bool JNIScheduleObject::runAction() {
    // A copy, so the arguments stay intact even if a call below replaces the stored action.
    const auto [first, second, third] = action.arguments;
    if (action.name == "joinAlliance") {
        chat()->joinAlliance(first);
    } else if (action.name == "sendMail") {
        if (Bridge::enableNativeMail) action.returnToChat = false;
        chat()->sendMail(second, first);
    } else if (action.name == "showPlayerInfo") {
        chat()->showPlayerInfo(first);
    } else if (action.name == "joinAllianceBtnClick") {
        chat()->joinAllianceBtnClick();
    } else if (action.name == "viewBattleReport") {
        chat()->viewBattleReport(first, text::toInt(third));
    } else if (action.name == "viewDetectReport") {
        chat()->viewDetectReport(first, text::toInt(third));
    } else if (action.name == "banPlayer") {
        // Makes the same call as the JNI function shieldPlayer, not the one that bans for a
        // period.
        chat()->shieldPlayer(first);
    } else if (action.name == "gotoCoordinate") {
        // Arguments "120" and "45" become Point(120, 45), which is converted to a tile index.
        jumpToTile(WorldController::getIndexByPoint(Point(text::toInt(first), text::toInt(second))), true);
    } else {
        return false;
    }
    return true;
}

void JNIScheduleObject::popupCloseEvent(Object*) {
    // Waits until the popup count is back at the stored number. With 2 stored, 2 open and 1 to go
    // back to, the sum is 3 and nothing happens yet.
    if (popups()->getCurrViewCount() + popups()->getGoBackViewCount() != Bridge::m_curPopupWindowNum) return;
    if (!m_watchingPopups || !Bridge::isChatDialogNeedBack || Bridge::isChatShowing) return;
    Bridge::isChatDialogNeedBack = false;
    Bridge::m_rememberPosition = true;
    Bridge::showChatActivityFrom2dx();
    stopReturnToChat();
}

void JNIScheduleObject::stopReturnToChat() {
    // Clearing the flag in the same step makes repeated calls harmless.
    if (std::exchange(m_watchingPopups, false)) news()->removeObserver(this, popupClosed);
}

// Functions that update the game's screens after the chat screen has closed

void JNIScheduleObject::showLatestMessage(float) {
    if (Bridge::m_channelType == Bridge::CountryChannel) chat()->showLatestMessage(ChatInfo::Country);
    if (Bridge::m_channelType == Bridge::AllianceChannel) chat()->showLatestMessage(ChatInfo::Alliance);
    refreshHud();
}

void JNIScheduleObject::updateMailCell(float) {
    MailController* mails = mailbox();
    mails->updateMailList();
    refreshHud();
    mails->nativeBatches->removeAllObjects();
    Bridge::m_curSendMailIndex = 0;
    // While a return to the chat screen is pending, the channel is kept.
    if (!Bridge::isChatDialogNeedBack) Bridge::m_channelType = Bridge::NoChannel;
}

void JNIScheduleObject::refreshMailWriteName(float) { post("mail.room.name.refresh"); }

}

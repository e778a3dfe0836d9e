#pragma once

#include <string>

namespace game {

/// Receives the text from the chat screen of the Android shell. Unused in the game.
class ChatServiceMessageListener {
public:
    virtual ~ChatServiceMessageListener();
    virtual void sendMessage(const std::string& /*text*/) {}
    virtual void onTextChanged(const std::string& /*text*/) {}
    virtual void onBackPressed() {}
    virtual void setHeightFromNative(int /*width*/, int /*height*/) {}
};

/// Connects the game to the chat screen of the Android shell, which can replace the game's own chat and mail windows.
class ChatServiceLumo {
public:
    using Text = const std::string&;

    /// Kinds of channels on the shell's chat screen.
    enum Channel { NoChannel = -1, CountryChannel = 0, AllianceChannel = 1, MailChannel = 2, RoomChannel = 3 };

    static bool enableNativeChat, enableNativeMail, enableChatRoom;
    static bool isChatShowing, isForumShowing, m_isInMailDialog;
    /// True if the chat screen should open again when exactly `m_curPopupWindowNum` popups are left. The game cannot open it, however.
    static bool isChatDialogNeedBack;
    static int m_curPopupWindowNum;
    static bool m_rememberPosition, m_isNoticItemUsed;
    static int m_channelType;
    /// The numbers of the next batches of chat messages, mails and players for the chat screen. `m_curAllianceMemberIndex` has no effect.
    static int m_curSendChatIndex, m_curSendMailIndex, m_curUserInfoIndex, m_curAllianceMemberIndex;
    static std::string m_curMailUid;
    static ChatServiceMessageListener* sendMessageListener;

    static void setSendMessageListener(ChatServiceMessageListener* listener) { sendMessageListener = listener; }
    /// Returns true if the server has enabled the shell's chat screen and `isChatShowing` is set, which the game never does.
    static bool coversGame();
    static void initDabatase();
    static void trackExceptionOnFB(Text what, Text where);
    static void stopReturnToChat();

    // All functions below do nothing, because the game cannot control the chat screen. That screen fetches its data itself.

    // Functions that control the chat screen and its input line
    static void showChatActivityFrom2dx() {}
    static void exitChatActivityFrom2dx() {}
    static void showMemberSelectorFrom2dx() {}
    static void showForumFrom2dx(Text /*url*/) {}
    static void showChatInputView() {}
    static void hideChatInputView() {}
    static void enableChatInputView() {}
    static void disableChatInputView() {}
    static std::string getChatInputText() { return ""; }
    static void setSendButtonText(Text) {}
    static void setEditTextHintText(Text) {}
    static void toggleFullScreen(bool) {}
    static void setChatHorn() {}
    static void setGameLanguage() {}
    static void notifyChangeLanguage() {}
    static void flyHint(Text /*icon*/, Text /*title*/, Text /*text*/, float /*seconds*/, float /*y*/, bool /*usesDefault*/) {}
    static void flySystemUpdateHint(double /*seconds*/, bool /*showNow*/, bool /*isTip*/, Text /*text*/, Text /*icon*/) {}

    // Functions that send data about players to the chat screen
    static void setPlayerInfo() {}
    static void onPlayerChanged() {}
    static void setCurrentUserId(Text /*uid*/) {}
    static void setPlayerAllianceInfo(Text /*abbreviation*/, Text /*allianceId*/, int /*rank*/, bool /*isFirstJoin*/) {}
    static void resetPlayerFirstJoinAlliance() {}
    static void resetPlayerIsInAlliance() {}
    static void onJoinAnnounceInvitationSuccess() {}
    static void notifyUserInfo(int /*batch*/) {}
    static void notifyUserUids(Text /*uids*/, Text /*updateTimes*/) {}

    // Functions that send chat messages to the chat screen
    static std::string getChannelInfo() { return ""; }
    static void postChannelInfo(Text) {}
    static bool getHasRequestDataBefore(Text /*channel*/) { return false; }
    static void notifyMessageIndex(int /*batch*/, Text /*channel*/) {}
    static void postNoMoreMessage(int /*channel*/) {}
    static void postChannelNoMoreData(int /*channel*/, bool /*hasNone*/) {}
    static void clearCountryMsg() {}

    // Functions that send private conversations and chat rooms to the chat screen
    static void setMailInfo(Text /*fromUid*/, Text /*mailUid*/, Text /*name*/, int /*type*/) {}
    static void setIsInMailDialog() {}
    static void deleteUserMail(Text /*fromUid*/) {}
    static void clearMailMsg() {}
    static void clearCurMailData() {}
    static void setChannelMemberArray(int /*channel*/, Text /*roomId*/, Text /*uids*/) {}
    static void updateChannelMemberArray(int /*channel*/, Text /*roomId*/, Text /*uids*/, bool /*haveJoined*/) {}
    static void setChatRoomFounder(Text /*roomId*/, Text /*uid*/) {}
    static void postIsChatRoomMemberFlag(Text /*roomId*/, bool /*isMember*/) {}
    static void notifyChatRoomNameChanged(Text /*name*/) {}
    static void deleteChatRoom(Text /*roomId*/) {}
};

}

#pragma once

namespace game {

/// The bridge to the shell's own chat screen, which may show conversations in place of the game's.
class ChatServiceLumo {
public:
    /// Kinds of channels on that screen.
    enum Channel { MailChannel = 2, RoomChannel = 3 };

    static inline bool enableNativeMail = false, enableChatRoom = false;
    static inline bool isChatShowing = false, isChatDialogNeedBack = false;
    static inline bool m_isNoticItemUsed = false;
    static inline int m_channelType = 0;
    /// Under which the next batch of mail messages waits for the screen.
    static inline int m_curSendMailIndex = 0;
};

}

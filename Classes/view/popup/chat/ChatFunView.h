#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Small bar above a chat message, with buttons to write to its sender and to block or unblock the sender. Any touch closes the bar.
class ChatFunView : public PopupBaseView, public LayoutOwner {
public:
    /// Creates the bar for the message at this index. Returns null if there is none, or if it is from the player or the system.
    static ChatFunView* create(long index, int channel, Point place);
    bool init(long index, int channel, Point place);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showBlocked(bool isBlocked);
    void onBoardsBlocked(Object* answer);
    void onMailBtnClick(Object* sender, ControlEvent event);
    void onBlockBtnClick(Object* sender, ControlEvent event);
    static void askToBlockOnBoard(const std::string& uid, const std::string& name);
    static void unblockOnBoard(const std::string& uid, const std::string& name);

    ChatInfo m_line;
    int m_channel = ChatInfo::Country;
    bool m_isBlocked = false;
    CCSafeObject<Node> m_topLayer;
    CCSafeObject<Button> m_buttonSendMail, m_buttonBlock;
};

}

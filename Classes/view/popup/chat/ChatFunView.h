#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The small bar over a line of chat: write to its sender, block or unblock him. Any touch closes it.
class ChatFunView : public PopupBaseView, public LayoutOwner {
public:
    /// Null for the player's own lines and the system's.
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

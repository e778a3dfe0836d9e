#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Tip that an adviser gives when the player has been idle. Any tap closes the tip. A tap beside it also reaches the node below, since the
/// tip may have appeared just before the tap.
class NpcTalkView : public LayoutPopup, public TouchDelegate {
public:
    static NpcTalkView* create(const std::string& text);
    bool init(const std::string& text);
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch*) override { onClose(); }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Closes the tip, and restarts the idle time after which the next one appears.
    void onClose();

    CCSafeObject<CCLabelZD> m_contentText, m_nameText, m_nextTTF;
    CCSafeObject<Node> m_iconNode, m_txtNode, m_portrait, m_panel;
};

}

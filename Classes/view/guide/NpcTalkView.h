#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// The adviser's tip for a player who has been idle. Any tap closes it, and one beside it still does what it was meant to: the tip
/// may have come just before.
class NpcTalkView : public PopupBaseView, public LayoutOwner, public TouchDelegate {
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
    /// The quiet before the next tip begins now.
    void onClose();

    CCSafeObject<CCLabelZD> m_contentText, m_nameText, m_nextTTF;
    CCSafeObject<Node> m_iconNode, m_txtNode, m_portrait, m_panel;
};

}

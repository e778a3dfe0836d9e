#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Speech bubble of people on the streets. Unused in the game.
class TalkNoticeCell : public CCAniNode, public LayoutOwner {
public:
    static TalkNoticeCell* create(int = 0);
    bool init() override;
    void onEnter() override;
    void onExit() override;

    /// Shows the next text above `speaker`.
    void onShow(Object* speaker);
    void onRemove(Object* speaker);

private:
    void bindLayout(LayoutBinder& layout) override;
    void onHide(float seconds = 0);
    void onEnterFrame(float seconds);
    void onClickThis();

    std::size_t m_next = 0;
    Weak<Node> m_speaker;
    CCSafeObject<NineSlice> m_bg9Spr;
    CCSafeObject<CCLabelZD> m_msgLabel;
};

}

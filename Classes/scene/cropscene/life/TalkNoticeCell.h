#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// The bubble in which people on the streets tell of the events, each text once. A tap leads to the event hall.
class TalkNoticeCell : public CCAniNode, public LayoutOwner {
public:
    static TalkNoticeCell* create(int = 0);
    bool init() override;
    void onEnter() override;
    void onExit() override;

    /// Follows the speaker, who has the same parent, for a while.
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

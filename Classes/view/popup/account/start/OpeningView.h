#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Introduction with three lines of text and the title music, shown only at the very first start. Posts "opening_play_end" at its end.
class OpeningView : public PopupBaseView, public LayoutOwner {
public:
    /// The y coordinate of the content's centre. Place the view so that this point is at half the window's height.
    static constexpr float middle = 463.5f;

    static OpeningView* create();
    bool init() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void OpenEnd();
    void skip(Object* sender, ControlEvent event);
    void playMusic();

    CCSafeObject<Node> m_textNode;
    CCSafeObject<CCLabelZD> m_desTF1, m_desTF2, m_desTF3, m_skip;
};

}

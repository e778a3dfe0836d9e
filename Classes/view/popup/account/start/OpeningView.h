#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Three lines of story with the title music, shown once, at the very first start. Posts "opening_play_end".
class OpeningView : public PopupBaseView, public LayoutOwner {
public:
    /// The height, in its own points, that belongs in the middle of the window.
    static constexpr float middle = 463.5f;

    static OpeningView* create();
    bool init() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void OpenEnd();
    void skip(Object* sender, ControlEvent event);
    void playMusic();

    CCSafeObject<CCLabelZD> m_desTF1, m_desTF2, m_desTF3, m_skip;
};

}

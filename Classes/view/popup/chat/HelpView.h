#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// The web page with the game's news. Unused in the game.
class HelpView : public LayoutPopup {
public:
    static HelpView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_buildBG, m_infoList); }

    CCSafeObject<Node> m_buildBG, m_infoList;
};

}

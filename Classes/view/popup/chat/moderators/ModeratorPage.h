#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Base class of the pages about moderators. Unused in the game.
class ModeratorPage : public LayoutPopup {
public:
    void onEnter() override;

protected:
    bool initPage(const char* layoutName, const char* titleId);
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_bgContainer, m_bottomNode); }

private:
    const char* m_titleId = "";
    CCSafeObject<Node> m_bgContainer, m_bottomNode;
};

}

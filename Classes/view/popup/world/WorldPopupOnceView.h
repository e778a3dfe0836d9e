/*
 * Declares a popup that takes its container and labels from a layout and creates its sections in
 * code.
 */
#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Introduction to the world map. Unused in the game.
class WorldPopupOnceView : public LayoutPopup {
public:
    static WorldPopupOnceView* create() { return initialised(new WorldPopupOnceView); }
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    Node* makeSection(int number);

    CCSafeObject<Node> m_infoList;
    // init writes to entries 1 and 2, so the layout must supply at least three.
    std::vector<CCSafeObject<CCLabelZD>> m_infoLabels;
};

}

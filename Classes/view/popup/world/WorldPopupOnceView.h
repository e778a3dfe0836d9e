#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Introduces the world map in four sections: resources, monsters, enemies, the alliance.
class WorldPopupOnceView : public PopupBaseView, public LayoutOwner {
public:
    static WorldPopupOnceView* create() { return initialised(new WorldPopupOnceView); }
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    Node* makeSection(int number);
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<Node> m_infoList;
    std::vector<CCSafeObject<CCLabelZD>> m_infoLabels;
};

}

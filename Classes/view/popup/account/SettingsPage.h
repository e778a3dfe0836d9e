#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Base of the full-screen settings pages: a list on a panel that reaches down to the window's lower edge.
class SettingsPage : public LayoutPopup, public TableViewDataSource {
public:
    bool init() override;
    void onEnter() override;

    static void drawSwitch(Sprite* track, Sprite* knob, bool on);
    /// Inverts a stored switch and returns its new state. A switch that was never stored counts as on.
    static bool toggle(const char* key);
    static void toggleMusic();
    static void toggleEffects() { toggle("isEffectOn"); }

protected:
    virtual const char* titleId() const = 0;

    CCSafeObject<TableView> m_list;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_popupBG;
    CCSafeObject<Node> m_bg, m_listContainer;
};

}

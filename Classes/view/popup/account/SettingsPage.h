#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// A full-screen page of settings: a list on a panel that reaches down to the window's end.
class SettingsPage : public PopupBaseView, public LayoutOwner, public TableViewDataSource {
public:
    bool init() override;
    void onEnter() override;

    static void drawSwitch(Sprite* track, Sprite* knob, bool on);
    /// Turns a stored switch, which is on until it is first turned, and tells its new state.
    static bool toggle(const char* key);
    static void toggleMusic();
    static void toggleEffects() { toggle("isEffectOn"); }

protected:
    /// The text of the title bar.
    virtual const char* titleId() const = 0;

    CCSafeObject<TableView> m_list;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_popupBG;
    CCSafeObject<Node> m_bg, m_listContainer;
};

}

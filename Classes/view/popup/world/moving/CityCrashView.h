#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Screen that covers the game while the player's city has no place on the map: the city has been destroyed, and not rebuilt yet.
class CityCrashView : public Node, public LayoutOwner, public TouchDelegate {
public:
    static CityCrashView* create() { return initialised(new CityCrashView); }
    /// Opens the screen if the city has lost its place. Closes it if the city has a new one, and shows this place on the map.
    static void followCity();
    static bool isShown();
    /// Closes the screen if it is open.
    static void close();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch*) override { return true; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickButtonRebuild(Object* sender, ControlEvent event);
    void onRebuildCallback(Object* answer);
    static void showNewCity();

    CCSafeObject<Button> m_buttonRebuild;
    CCSafeObject<CCLabelZD> m_info, m_buttonLabel;
};

}

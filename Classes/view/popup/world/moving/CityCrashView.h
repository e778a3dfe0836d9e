#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Covers the game when the player's city has been destroyed, until the city is rebuilt elsewhere.
class CityCrashView : public Node, public LayoutOwner, public TouchDelegate {
public:
    static CityCrashView* create() { return initialised(new CityCrashView); }
    /// Adds the cover on top of the scene, unless the scene has one already.
    static void cover(Node* scene);
    static bool isShown();
    /// Removes the cover after the city has been rebuilt on this tile, and moves the map there.
    static void leadTo(int tile);
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch*) override { return true; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickButtonRebuild(Object* sender, ControlEvent event);
    void onRebuildCallback(Object* answer);
    void offerAgain();
    static void showNewCity(int index);

    CCSafeObject<Button> m_buttonRebuild;
    CCSafeObject<CCLabelZD> m_info, m_buttonLabel;
};

}

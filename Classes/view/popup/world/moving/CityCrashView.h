#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Covers the game when the player's city has fallen, until it is rebuilt somewhere else.
class CityCrashView : public Node, public LayoutOwner, public TouchDelegate {
public:
    static CityCrashView* create() { return initialised(new CityCrashView); }
    /// Over everything else, unless one is there already.
    static void cover(Node* scene);
    static bool isShown();
    /// The city stands again, at this tile: the cover goes, and the map shows it.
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

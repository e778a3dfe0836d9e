#pragma once

#include "Classes/engine.h"

namespace game {

/// The game's only scene, which exists as long as the game runs. It contains eleven display levels, and above them one for dialogs that
/// must cover everything. It also handles the back key.
class SceneContainer : public Scene, public KeypadDelegate {
public:
    static constexpr int levels = 11, aboveAll = levels;
    static SceneContainer* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;
    int getPriority() override { return 1; }  // the tutorial and text fields receive the back key first

private:
    void backWithoutPopup();
    void backInPopup(class PopupBaseView* popup);
};

}

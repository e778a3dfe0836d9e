#pragma once

#include "Classes/engine.h"

namespace game {

/// The only scene, which runs for the whole life of the game. It has eleven display levels, one more for dialogs that must stay above
/// everything, and handles the back key.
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

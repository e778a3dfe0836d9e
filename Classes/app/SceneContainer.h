#pragma once

#include "Classes/engine.h"

namespace game {

/// The one scene that runs for the whole life of the game: eleven display levels, one for what has to be answered whatever
/// else is open, and the back key.
class SceneContainer : public Scene, public KeypadDelegate {
public:
    static constexpr int levels = 11, aboveAll = levels;
    static SceneContainer* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;
    int getPriority() override { return 1; }  // the tutorial and text fields hear the key first

private:
    void backWithoutPopup();
    void backInPopup(class PopupBaseView* popup);
};

}

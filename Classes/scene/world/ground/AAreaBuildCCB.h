#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// An animation on an alliance's building. Unused in the game.
class AAreaBuildCCB : public CCAniNode {
public:
    static AAreaBuildCCB* create() { return initialised(new AAreaBuildCCB); }
    void setCCBName(const std::string& layout);
    void onEnter() override;
    void OnPlayOver();
    void OnRemoveSelf() { removeFromParent(); }
};

}

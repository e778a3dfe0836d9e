#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// An animation on a building of an alliance: fades in as it enters, and goes when it has faded out.
class AAreaBuildCCB : public CCAniNode {
public:
    static AAreaBuildCCB* create() { return initialised(new AAreaBuildCCB); }
    void setCCBName(const std::string& layout);
    void onEnter() override;
    void OnPlayOver();
    void OnRemoveSelf() { removeFromParent(); }
};

}

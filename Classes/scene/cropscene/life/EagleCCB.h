#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Bird that flies across the city from time to time.
class EagleCCB : public CCAniNode, public LayoutOwner {
public:
    static EagleCCB* create();
    bool init() override;
    void onEnter() override;

private:
    void bindLayout(LayoutBinder&) override {}
    void fly(float seconds = 0);
    void rest();
};

}

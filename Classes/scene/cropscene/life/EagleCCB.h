#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// A bird that crosses the city now and then.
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

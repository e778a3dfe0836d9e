#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

/// Developers' screen that connects to their server. Unused in the game.
class TestView : public Layer, public LayoutOwner {
public:
    static TestView* create();
    bool init() override;
    void connectServer();

private:
    void keypressedBtnOk(Object*, ControlEvent) {}
    void keypressedBtnCancel(Object*, ControlEvent) {}
    void bindLayout(LayoutBinder& layout) override;
};

}

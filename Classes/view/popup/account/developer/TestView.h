#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

/// Empty layer that connects to the developers' server, if the settings name one.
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

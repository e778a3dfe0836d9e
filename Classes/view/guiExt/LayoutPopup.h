#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Base class of pages and dialogs that consist of one layout and have the size of this layout.
class LayoutPopup : public PopupBaseView, public LayoutOwner {
protected:
    bool initWithLayout(const std::string& name);
    /// Sets the text of the title bar, and the look of the main HUD around the page (one of `HudLook`).
    void showTitle(const std::string& title, int hudLook);
    void onCloseClick(Object*, ControlEvent);
};

}

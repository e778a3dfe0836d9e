#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// A page or dialog that is one layout, and as large as that.
class LayoutPopup : public PopupBaseView, public LayoutOwner {
protected:
    bool initWithLayout(const std::string& name);
    /// Loads a common sheet for as long as the popup lives.
    void holdSheet(int number);
    /// The title bar's text, and the look of the main HUD around the page.
    void showTitle(const std::string& title, int hudLook);
    void onCloseClick(Object*, ControlEvent);
};

}

/*
 * Builds a popup from a named layout, failing if either the base class or the layout does, and
 * offers derived pages a common title and close handler.
 */
#include "Classes/view/guiExt/LayoutPopup.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

bool LayoutPopup::initWithLayout(const std::string& name) {
    const Node* root = PopupBaseView::init() ? CCBLoadFile(name, this, this) : nullptr;
    if (root) setContentSize(root->getContentSize());
    return root != nullptr;
}

void LayoutPopup::showTitle(const std::string& title, int hudLook) {
    showHud(hudLook);
    setTitleName(title);
}

void LayoutPopup::onCloseClick(Object*, ControlEvent) { closeSelf(); }

}

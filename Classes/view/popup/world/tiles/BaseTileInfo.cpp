/*
 * Implements the common base of dialogs over the map, together with a grid of buttons numbered
 * from 1. A dialog starts with init, which can load the TileInfo layout, or with loadDialog, which
 * skips that layout and loads the one it is given. The layout must be loaded before
 * setButtonCount, which needs m_buttonNode. The setters for names and states then find a button by
 * its number, so they have no effect until it exists.
 */
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr Size buttonSize{244, 74}, wideButtonSize{500, 74};
constexpr float rowHeight = 84, columnX = 128, gridTop = 405;
}

bool BaseTileInfo::init(bool loadsLayout) {
    if (!PopupBaseView::init()) return false;
    setModelLayerOpacity(0);
    if (Node* root = loadsLayout ? CCBLoadFile("TileInfo", this, this) : nullptr) setContentSize(root->getContentSize());
    onTapBeside(m_tileBg, [this] { closeThis(); });
    return true;
}

bool BaseTileInfo::loadDialog(const std::string& layout) {
    if (!init(false) || !CCBLoadFile(layout, this, this)) return false;
    setContentSize(windowSize());
    onTapBeside(m_touchNode, [this] { closeThis(); });
    return true;
}

void BaseTileInfo::onExit() {
    PopupBaseView::onExit();
    // Show the popups that were queued behind this dialog, unless another view opens immediately.
    Director::getInstance()->performOnMainThread([] {
        // The lambda captures nothing, so it can still run after this dialog has been destroyed.
        if (!popups()->getCurrViewCount()) popups()->showPushPop();
    });
}

void BaseTileInfo::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_subNode, m_tileBg, m_title, m_buttonNode, m_touchNode);
    layout.selector("onCloseClick", this, &BaseTileInfo::onCloseClick);
}

void BaseTileInfo::keyPressedBtnFavorite(Object*, ControlEvent) {
    showOnMap(getFavoriteView());
    closeThis();
}

// The dialog's grid of buttons

void BaseTileInfo::setButtonCount(unsigned count, bool wide) {
    m_buttonNode->removeAllChildren();
    m_buttons.clear();
    m_states.assign(count, ButtonNone);
    unsigned lastRow = 0;
    for (unsigned i = 1; i <= count; ++i) {
        // With an odd count, the last button stands alone in the middle of row 0 and the others
        // start in row 1. For 3 buttons, button 3 gets place 0, while buttons 1 and 2 get places 2
        // and 3, the left and right of row 1. For 4 buttons, the places are 0 to 3, which fill
        // rows 0 and 1.
        const bool isAlone = count % 2 && i == count;
        const unsigned place = isAlone ? 0 : count % 2 ? i + 1 : i - 1, row = place / 2;
        Button* button = Button::create(CCLoadSprite::createScale9Sprite("btn_green3.png"));
        button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("Btn_grey.png"), ControlStateDisabled);
        CCCommonUtils::setButtonTitleColor(button, WHITE);
        button->setPreferredSize(isAlone && wide ? wideButtonSize : buttonSize);
        button->setPosition(isAlone ? 0 : place % 2 ? columnX : -columnX, gridTop - row * rowHeight - getBgHeight());
        m_buttonNode->addChild(button, 0, i);
        m_buttons.emplace_back(button);
        lastRow = std::max(lastRow, row);
    }
    // The background grows after the loop because each button's y depends on the height before the
    // change. Three buttons end in row 1 and add 84.
    setBgHeight(getBgHeight() + lastRow * rowHeight);
}

void BaseTileInfo::setButtonName(unsigned index, const std::string& text) {
    if (Button* button = getButton(index)) CCCommonUtils::setButtonTitle(button, text);
}

void BaseTileInfo::setButtonState(unsigned index, TileButtonState state) {
    // Buttons count from 1 but m_states from 0, so button 3 is stored at position 2. This records
    // the state without changing the button's look.
    if (getButton(index)) m_states[index - 1] = state;
}

void BaseTileInfo::setBgHeight(float height) {
    if (m_tileBg) m_tileBg->setContentSize(m_tileBg->getContentSize().width, height);
}

}

/*
 * Builds three small text dialogs whose panels are sized by the texts in them. Each init runs the
 * base class first, loads a layout, sets the texts, and only then measures the labels and places
 * the parts. This order matters, because the heights depend on font, width and text. A tap beside
 * the panel closes each dialog, and the last one has a button for it as well.
 */
#include "Classes/view/popup/TipsView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
/// Returns the label's height on the screen, in whole points.
int heightOf(const CCLabelZD* label) { return static_cast<int>(label->getContentSize().height * label->getOriginScaleY()); }

// Gives the view the size of the window after loading its layout. PopupBaseView::init must have
// succeeded before.
bool load(PopupBaseView* view, const char* layout) {
    if (!CCBLoadFile(layout, view, view)) return false;
    view->setContentSize(windowSize());
    return true;
}

const ViewEntry<TipsView> s_tips(
    "TipsView", [] { return TipsView::create(lang(texts::whatFoodIsFor)); }, true);
const ViewEntry<TipsNewView> s_newTips(
    "TipsNewView", [] { return TipsNewView::create(lang(texts::food), lang(texts::whatFoodIsFor)); }, true);
const ViewEntry<TipsVipView> s_vipTips(
    "TipsVipView", [] { return TipsVipView::create(lang(texts::food), lang(texts::whatFoodIsFor)); }, true);
}

// The dialog with only a text

TipsView* TipsView::create(const std::string& text, TextAlign align) { return initialised(new TipsView, text, align); }

bool TipsView::init(const std::string& text, TextAlign align) {
    constexpr float width = 420, rim = 60;
    // The layout names are shifted: this class loads TipsNewView, and the class TipsNewView loads
    // TipsNewView02.
    if (!PopupBaseView::init() || !load(this, "TipsNewView")) return false;
    m_msgLabel->setHorizontalAlignment(align);
    m_msgLabel->setVerticalAlignment(VerticalAlign::Top);
    // Fixes the width and leaves the height open, so that long text wraps and the label's height
    // can be measured.
    m_msgLabel->setDimensions(width, 0);
    m_msgLabel->setString(text);
    // Enlarge the panel if the text does not fit into the height that the layout gives it.
    const Size size = m_buildBG->getContentSize();
    // With a layout height of 180, a text of 200 gives 260, while a text of 100 leaves the panel
    // at 180.
    m_buildBG->setContentSize(Size(size.width, std::max(size.height, static_cast<float>(heightOf(m_msgLabel)) + rim)));
    onTapBeside(m_buildBG);
    return true;
}

void TipsView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_buildBG, m_msgLabel); }

// The dialog with a title

TipsNewView* TipsNewView::create(const std::string& title, const std::string& text, TextAlign align, float titleSize, float textSize) {
    return initialised(new TipsNewView, title, text, align, titleSize, textSize);
}

bool TipsNewView::init(const std::string& title, const std::string& text, TextAlign align, float titleSize, float textSize) {
    if (!PopupBaseView::init() || !load(this, "TipsNewView02")) return false;
    // The title's size decides for both labels, so a caller who passes it has to pass a text size
    // too.
    if (titleSize > 0) {
        m_titleLabel->setFontSize(titleSize);
        m_msgLabel->setFontSize(textSize);
    }
    for (CCLabelZD* label : {m_titleLabel.get(), m_msgLabel.get()}) label->setHorizontalAlignment(align);
    m_titleLabel->setString(title);
    m_msgLabel->setString(text);

    const int titleHeight = heightOf(m_titleLabel), textHeight = heightOf(m_msgLabel);
    // Unlike in TipsView, the panel can also become lower than in the layout. The 50 points are 10
    // above the title, 10 between the texts and 30 below, if the nodes are anchored at their
    // centres.
    const Size size(m_buildBG->getContentSize().width, static_cast<float>(titleHeight + textHeight + 50));
    m_buildBG->setContentSize(size);
    // Counts down from the panel's upper edge. With a title of 30 and a text of 100, the panel is
    // 180 high, and relative to its centre the title is at 65, m_buildBG2 at 45 and the text at
    // -10.
    const float titleY = m_buildBG->getPositionY() + size.height / 2 - static_cast<float>(titleHeight / 2) - 10;
    m_titleLabel->setPositionY(titleY);
    m_buildBG2->setPositionY(titleY - static_cast<float>(titleHeight / 2) - 5);
    m_msgLabel->setPositionY(titleY - static_cast<float>(titleHeight / 2) - static_cast<float>(textHeight / 2) - 10);
    onTapBeside(m_buildBG);
    return true;
}

void TipsNewView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_buildBG, m_buildBG2, m_titleLabel, m_msgLabel); }

// The dialog with a title and a button

TipsVipView* TipsVipView::create(const std::string& title, const std::string& text) { return initialised(new TipsVipView, title, text); }

bool TipsVipView::init(const std::string& title, const std::string& text) {
    if (!PopupBaseView::init() || !load(this, "TipsVIPView")) return false;
    CCCommonUtils::setButtonTitle(m_btnOk, lang(texts::ok));
    m_msgLabel->setString(text);
    m_msgLabelTitle->setString(title);

    const int buttonHeight = static_cast<int>(m_btnOk->getContentSize().height);
    const int height = heightOf(m_msgLabel) + buttonHeight + 160;
    const Size before = m_buildBG->getContentSize();
    // Puts the button's lower edge 30 points above the panel's, with 0 as the panel's centre. For
    // a text of 100 and a button of 60, the height is 320 and the button's y is -100.
    m_btnOk->setPositionY(static_cast<float>(buttonHeight) / 2 + 30 - static_cast<float>(height / 2));
    m_buildBG->setContentSize(Size(before.width, static_cast<float>(height)));
    // The upper edge moves by half of the change in height, and this node moves with it: from 260
    // to 320, it rises by 30. The old size has to be read before the panel is resized.
    m_upNode->setPositionY(m_upNode->getPositionY() + static_cast<float>((height - static_cast<int>(before.height)) / 2));
    // Uses the node's new position, so it must follow the move.
    m_msgLabel->setPositionY(m_upNode->getPositionY());
    onTapBeside(m_buildBG);
    return true;
}

void TipsVipView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_btnOk, m_buildBG, m_msgLabel, m_msgLabelTitle, m_upNode);
    layout.selector("onClickCloseBtn", this, &TipsVipView::onClickCloseBtn);
}

void TipsVipView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

}

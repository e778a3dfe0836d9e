/*
 * Shows what the player lacks and offers to continue for gold. The static create packs the amounts
 * into a Missing, and init loads the layout first because the labels it then fills are bound
 * through bindLayout. Next, addAmounts puts an icon and a number into m_resNode for each kind that
 * is short. Between onEnter and onExit the dialog is also a touch delegate, so a tap outside
 * m_touchNode closes it, as do both buttons; the OK button runs the callback before that.
 */
#include "Classes/view/popup/ConfirmDialogView.h"

#include <algorithm>
#include <vector>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
// The sample amounts leave silver and items at zero, so four kinds remain and the two-row
// arrangement appears. With a null callback the OK button just closes the dialog.
ViewEntry<ConfirmDialogView> s_entry(
    "ConfirmDialogView", [] { return ConfirmDialogView::create(112500, 12500, 1300, 6000, 0, 120, 0, nullptr); }, true);
}

ConfirmDialogView* ConfirmDialogView::create(int food, int wood, int iron, int stone, int silver, int gold, int items, Callback* confirm,
                                             const std::string& tip, const std::string& button) {
    // The gold price stands between silver and items in the parameter list but is not part of
    // Missing, so the braces must keep the field order of that struct.
    return initialised(new ConfirmDialogView, Missing{food, wood, iron, stone, silver, items}, gold, confirm, tip, button);
}

bool ConfirmDialogView::init(const Missing& missing, int gold, Callback* confirm, const std::string& tip, const std::string& button) {
    if (!initWithLayout("ConfirmDialogNew")) return false;
    m_confirm = confirm;
    m_useGoldTxt->setString(CC_CMDITOA(gold));
    // An empty caption or tip selects the default text, so callers can pass either one alone.
    m_btnTxt->setString(button.empty() ? lang(texts::train) : button);
    m_tipTxt->setString(tip.empty() ? lang(texts::resourcesAreMissing) : tip);
    m_needTip->setString(lang(texts::missingCaption));
    m_titleText->setString(lang(texts::missingCaption));
    addAmounts(missing);
    return true;
}

// Shows an icon and an amount for each missing kind: up to three kinds in one row, more than three in two smaller rows.
void ConfirmDialogView::addAmounts(const Missing& missing) {
    struct Part {
        int amount;
        const char* icon;
        float fontSize;
        bool grows = false;
    };
    std::vector<Part> parts{{missing.food, "icon_food.png", 24},  {missing.wood, "icon_wood.png", 24},
                            {missing.iron, "icon_iron.png", 24},  {missing.stone, "icon_silver.png", 24},
                            {missing.silver, "ui_money.png", 22}, {missing.items, "item_039.png", 22, true}};
    // Dropping amounts of zero or less first makes the arrangement depend on what is really
    // missing. If nothing remains, columns becomes 0, but the loop below does not run and so does
    // not divide by it.
    parts.erase(std::remove_if(parts.begin(), parts.end(), [](const Part& part) { return part.amount <= 0; }), parts.end());

    constexpr float step = 150, rowHeight = 62, iconLeftOfMiddle = 35;
    const int count = static_cast<int>(parts.size());
    const bool hasTwoRows = count > 3;
    // Rounds up so that the upper row takes the odd part: five parts give three columns, with
    // three parts above and two below.
    const int columns = hasTwoRows ? (count + 1) / 2 : count;
    m_resNode->setScale(hasTwoRows ? 0.8f : 1);
    for (int i = 0; i < count; ++i) {
        // Centres the columns around the node's origin. With four parts there are two columns, at
        // x = -0.5 * 150 - 35 = -110 and x = 0.5 * 150 - 35 = 40. The integer division i / columns
        // gives row 0 or 1, hence y = 31 or -31.
        const Point place((i % columns - (columns - 1) / 2.0f) * step - iconLeftOfMiddle,
                          hasTwoRows ? (0.5f - i / columns) * rowHeight : 0);
        Sprite* icon = CCLoadSprite::createSprite(parts[i].icon);
        CCCommonUtils::setSpriteMaxSize(icon, 60, parts[i].grows);
        icon->setPosition(place);
        m_resNode->addChild(icon);
        CCLabelZD* amount = CCLabelZD::create(CC_ITOA_K(parts[i].amount), parts[i].fontSize);
        // Anchored at its left edge, so a longer number grows away from the icon.
        amount->setAnchorPoint(0, 0.5f);
        amount->setColor(Color3(255, 122, 92));
        amount->setPosition(place + Point(32, 0));
        m_resNode->addChild(amount);
    }
}

void ConfirmDialogView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_tipTxt, m_needTip, m_btnTxt, m_useGoldTxt, m_titleText, m_resNode, m_touchNode, m_btnOk);
    layout.selector("keyPressedBtnOk", this, &ConfirmDialogView::keyPressedBtnOk);
    layout.selector("keyPressedBtnCancel", this, &ConfirmDialogView::keyPressedBtnCancel);
}

void ConfirmDialogView::onEnter() {
    PopupBaseView::onEnter();
    // Register after the dimmed layer, which claims all touches: the delegate that registered last is asked first.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
}

void ConfirmDialogView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

bool ConfirmDialogView::ccTouchBegan(Touch* touch) {
    // Declining the touch leaves it to the delegates asked later, such as those of the dialog's
    // buttons.
    if (isTouchInside(m_touchNode, touch)) return false;
    closeSelf();
    return true;
}

void ConfirmDialogView::keyPressedBtnOk(Object*, ControlEvent) {
    // The callback may drop the last other reference to this dialog, so this one keeps it alive
    // until closeSelf has run.
    Ref<ConfirmDialogView> self = this;
    if (m_confirm) m_confirm->execute();
    closeSelf();
}

void ConfirmDialogView::keyPressedBtnCancel(Object*, ControlEvent) { closeSelf(); }

}

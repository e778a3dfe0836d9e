/*
 * Asks the player to confirm buying a shop item with gold, optionally with a choice of how many.
 * init shows the item and its price, and showSliderBar adds a number field and a slider that are
 * kept in step through showCount. Pressing the buy button leads to the gold store if the total is
 * too high, to a second question for several pieces, or straight to the purchase. The purchase
 * itself is left to the caller's callback, which receives the count. m_isEnding marks a dialog
 * that is buying or closing, so that later presses have no effect.
 */
#include "Classes/view/popup/store/mall/StoreBuyConfirmDialog.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceType.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/CountSlider.h"

namespace game {

namespace {
// Twelve digits do not fit into an int, so typed numbers are read as 64-bit values and limited
// before they are converted.
constexpr int mostDigits = 12;

/// Offers the gold store. When the player goes back from there, `wayBack` opens this purchase again.
void offerGold(const std::function<void()>& wayBack) {
    YesNoDialog* offer = YesNoDialog::gotoPayTips();
    // Kept in a reference of its own, because setYesCallback below replaces it in the dialog and
    // the new callback still has to run it.
    const Ref<Callback> toStore = offer ? offer->getYesCallback() : nullptr;
    if (!toStore) return;
    offer->setYesCallback(Callback::create([toStore, wayBack](Object*) {
        popups()->reopenAfterDialogs(wayBack);
        toStore->execute();
    }));
}

/// Registers the dialog in the table of views. The function that opens the view is empty, because `create` has already opened the dialog.
const ViewEntry<StoreBuyConfirmDialog> s_entry(
    "StoreBuyConfirmDialog",
    [] {
        StoreBuyConfirmDialog* dialog = StoreBuyConfirmDialog::create(1103, nullptr);
        if (dialog) dialog->showSliderBar(20);
        return dialog;
    },
    true, [](Node*) {});
}

StoreBuyConfirmDialog* StoreBuyConfirmDialog::create(int entryId, Callback* yes) {
    StoreBuyConfirmDialog* dialog = initialised(new StoreBuyConfirmDialog, entryId);
    if (dialog) dialog->setYesCallback(yes);
    popups()->addPopupView(dialog);
    return dialog;
}

bool StoreBuyConfirmDialog::init(int entryId) {
    if (!initWithLayout("StoreBuyConfirmDialog")) return false;
    m_entryId = entryId;
    onTapBeside(m_sprBG, [this] { onClickCloseBtn(); });
    const ToolInfo& item = toolInfo(shopEntry(entryId).shopItemID);
    CCCommonUtils::createGoodsIcon(item.itemId, m_picNode, Size(93, 93), nullptr, m_lblTitle, m_lblDesc);
    m_numLabel->setString(item.type == ITEM_SUPPLIES ? item.para : "");
    Sprite* gold = CCLoadSprite::createSprite(CCCommonUtils::getResourceIconByType(static_cast<int>(ResourceType::Gold)));
    m_costNode->addChild(CCCommonUtils::setSpriteMaxSize(gold, 40));
    // Measured after scaling, since setCostString places the icon and the number by the width seen
    // on screen.
    m_iconWidth = gold->boundingBox().size.width;
    m_unitPrice = shopEntry(entryId).price;
    m_numNode->setVisible(false);
    m_bagLabel->setString(lang("client.goesIntoBag"));
    setCostString();
    return true;
}

void StoreBuyConfirmDialog::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_sprBG, m_costNode, m_editNode, m_numNode, m_barNode, m_picNode, m_costNum, m_bagLabel, m_lblTitle, m_lblDesc,
                 m_numLabel);
    layout.selector("keyPressedBtnOk", this, &StoreBuyConfirmDialog::keypressedBtnOk);
    layout.selector("onAddClick", this, &StoreBuyConfirmDialog::onAddClick);
    layout.selector("onSubClick", this, &StoreBuyConfirmDialog::onSubClick);
    layout.selector("onClickCloseBtn", this, &StoreBuyConfirmDialog::onClickCloseBtn);
    layout.selector("onCloseClick", this, &StoreBuyConfirmDialog::onCloseClick);
}

std::function<void()> StoreBuyConfirmDialog::getReopening() const {
    // Copies the values instead of capturing the dialog, because the function runs after this
    // dialog has closed.
    return [entryId = m_entryId, yes = m_yes, count = m_count, hasSlider = m_slider != nullptr] {
        StoreBuyConfirmDialog* dialog = create(entryId, yes);
        if (!dialog || !hasSlider) return;
        dialog->showSliderBar();
        dialog->m_slider->setCount(count);
    };
}

// Choosing how many to buy

void StoreBuyConfirmDialog::showSliderBar() {
    // With 1000 gold and a price of 30, 33 pieces are affordable, and a limit of 20 lowers that to
    // 20. A limit of 0 means no limit. The inner max avoids a division by zero, and the outer one
    // leaves a count of 1 for a player who cannot afford any, so that the buy button can still
    // offer gold.
    const int affordable = std::max(1, data()->playerInfo.gold / std::max(1, m_unitPrice)), limit = items()->buyCountLimit;
    showSliderBar(limit ? std::min(limit, affordable) : affordable);
}

void StoreBuyConfirmDialog::showSliderBar(int maximum) {
    const Size size = m_editNode->getContentSize();
    // Clearing both nodes lets this be called again without stacking a second field and slider on
    // the first.
    m_editNode->removeAllChildren();
    m_barNode->removeAllChildren();
    m_field = EditBox::create(size, CCLoadSprite::createScale9Sprite("tongyong_toumingdi_07.png"));
    m_field->setInputMode(EditBox::InputMode::Numeric);
    m_field->setReturnType(EditBox::ReturnType::Done);
    m_field->setMaxLength(mostDigits);
    m_field->setFontSize(24);
    m_field->setTextAlignment(TextAlign::Center);
    m_field->setDelegate(this);
    m_field->setPosition(size.width / 2, size.height / 2);
    m_editNode->addChild(m_field);
    // The field has to exist by now, because the slider's callback writes the count into it.
    m_slider = CountSlider::addTo(m_barNode, maximum, [this](int count) { showCount(count); });
    m_slider->setCount(1);
    m_numNode->setVisible(true);
}

void StoreBuyConfirmDialog::showCount(int count) {
    m_count = count;
    m_field->setText(std::to_string(count));
    setCostString();
}

void StoreBuyConfirmDialog::setCostString() {
    m_costNum->setString(CC_CMDITOA(total()));
    m_costNum->setColor(total() <= data()->playerInfo.gold ? WHITE : Color3{255, 0, 0});
    const float textWidth = m_costNum->getContentSize().width * m_costNum->getOriginScaleX();
    // Centres the icon and the number as a group around 0, with a gap of a quarter icon between
    // them. For an icon 40 wide and a text 60 wide, the node goes to 20 - (50 + 60) / 2 = -35 and
    // the number to -35 + 30 = -5.
    m_costNode->setPositionX(m_iconWidth / 2 - (1.25f * m_iconWidth + textWidth) / 2);
    m_costNum->setPositionX(m_costNode->getPositionX() + 0.75f * m_iconWidth);
}

void StoreBuyConfirmDialog::onAddClick(Object*, ControlEvent) { m_slider->setCount(m_count + 1); }

void StoreBuyConfirmDialog::onSubClick(Object*, ControlEvent) { m_slider->setCount(m_count - 1); }

// Keeps the digits and writes the number back, so "0a7" becomes "7". The field may show more than
// the maximum while the player types; m_count is limited at once, and the slider follows when
// editing ends.
void StoreBuyConfirmDialog::editBoxTextChanged(EditBox* box, const std::string& typed) {
    std::string digits;
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(digits), [](char each) { return each >= '0' && each <= '9'; });
    box->setText(std::to_string(text::toLong(digits)));
    // The player can press the buy button while the keyboard is open, so the price must follow each typed digit.
    m_count = static_cast<int>(std::clamp<std::int64_t>(text::toLong(digits), 1, m_slider->getMaximum()));
    setCostString();
}

/// Replaces the typed number by the one that will be bought, which is within the slider's range.
void StoreBuyConfirmDialog::editBoxEditingDidEnd(EditBox* box) {
    // The minimum is taken in 64 bits, so that a long number cannot overflow in the cast.
    m_slider->setCount(static_cast<int>(std::min<std::int64_t>(text::toLong(box->getText()), m_slider->getMaximum())));
}

// Confirming the purchase and closing the dialog

void StoreBuyConfirmDialog::keypressedBtnOk(Object*, ControlEvent) {
    if (m_isEnding) return;
    // Applies a number whose editing has not ended yet, before the total is compared with the
    // player's gold. There is no field if the slider was never shown.
    if (m_field) editBoxEditingDidEnd(m_field);
    if (total() > data()->playerInfo.gold) {
        // Has to be built before the dialog closes, because it reads the entry, callback and count
        // from it.
        const std::function<void()> reopening = getReopening();
        closeDialog();
        offerGold(reopening);
    } else if (m_count < 2) {
        // A single piece is bought without a further question.
        onOKBuy();
    } else {
        const std::string order = m_lblTitle->getString() + " x " + CC_CMDITOA(m_count);
        YesNoDialog::show(lang(texts::askToBuyNamedItem, order), Callback::create(this, &StoreBuyConfirmDialog::onOKBuy));
    }
}

void StoreBuyConfirmDialog::onOKBuy() {
    // The callback is checked first, so a dialog without one is not marked as ending and can still
    // be closed. The exchange lets the callback run at most once.
    if (!m_yes || std::exchange(m_isEnding, true)) return;
    m_yes->setObject(Integer::create(m_count));
    m_yes->execute();
    // Uses closeSelf rather than closeDialog, so m_close does not run after a purchase.
    closeSelf();
}

void StoreBuyConfirmDialog::onClickCloseBtn(Object*, ControlEvent) {
    // Set before the animation starts, so that nothing can be bought during the quarter second in
    // which the dialog shrinks.
    if (std::exchange(m_isEnding, true)) return;
    m_sprBG->runAction(Sequence::create(ScaleTo::create(0.25f, 0), Callback::createWeak(this, &StoreBuyConfirmDialog::closeDialog)));
}

void StoreBuyConfirmDialog::closeDialog() {
    // Keeps the dialog alive, as closeSelf may release the last other reference and m_close is
    // read afterwards.
    const Ref<Node> self = this;
    closeSelf();
    // Emptied before it runs, so that closing again cannot call it twice.
    if (const Ref<Callback> closed = std::exchange(m_close, nullptr)) closed->execute();
}

}

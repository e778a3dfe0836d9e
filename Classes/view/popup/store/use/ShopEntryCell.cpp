/*
 * Runs the behaviour shared by rows that show one shop entry. A subclass first calls load, then
 * showEntry, which fills in the fixed parts of the row and ends in showCount, where the number of
 * items held decides between the use button and the buy button. The use button leads to onUseTool.
 * A purchase goes from askToBuy through the subclass's onYes to buyAndUse, which calls onUseTool
 * once the purchase is granted. While a request is running, m_isWaiting keeps onClickUseBtn and
 * askToBuy from starting anything new.
 */
#include "Classes/view/popup/store/use/ShopEntryCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

bool ShopEntryCell::load(const std::string& layout, float iconSize) {
    Node* root = TableViewCell::init() ? CCBLoadFile(layout, this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_iconSize = iconSize;
    return true;
}

void ShopEntryCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_useBtn, m_buyBtn, m_picNode, m_lockNode, m_useNode, m_buyNode, m_nameLabel, m_desLabel, m_des2Label, m_numLabel,
                 m_btnMsgLabel, m_inBtnGoldNum);
    layout.selector("onClickUseBtn", this, &ShopEntryCell::onClickUseBtn);
    layout.selector("onClickBuyBtn", this, &ShopEntryCell::onClickBuyBtn);
}

void ShopEntryCell::onEnter() {
    TableViewCell::onEnter();
    for (const char* name : {"msg.tool.change", "msg_refreash_tool_data"}) news()->addObserver(this, &ShopEntryCell::refreashData, name);
    // Update the number of items, which may have changed while another page covered this one.
    if (m_entryId) showCount();
}

void ShopEntryCell::onExit() {
    news()->removeAllObservers(this);
    TableViewCell::onExit();
}

// Updating the row

ToolInfo& ShopEntryCell::item() const { return toolInfo(shopEntry(m_entryId).shopItemID); }

int ShopEntryCell::price() const { return shopEntry(m_entryId).price; }

void ShopEntryCell::showEntry(int entryId) {
    m_entryId = entryId;
    // A row can be reused for another entry and still holds the previous icon, so both nodes are
    // emptied before the new icon is added.
    m_picNode->removeAllChildren();
    m_lockNode->removeAllChildren();
    if (item().itemId)
        CCCommonUtils::createGoodsIcon(item().itemId, m_picNode, Size(m_iconSize, m_iconSize), nullptr, m_nameLabel, m_desLabel);
    m_des2Label->setString("");
    m_inBtnGoldNum->setString(CC_CMDITOA(price()));
    // The text gets the width of the button less 20: a button 150 wide leaves 130 for it.
    m_btnMsgLabel->setFittingString(lang(texts::buyAndUse), 20, Size(m_buyBtn->getContentSize().width - 20, 0));
    CCCommonUtils::setButtonTitle(m_useBtn, lang(texts::useItem));
    showCount();
}

void ShopEntryCell::showCount() {
    const int count = item().getCNT();
    m_numLabel->setString(count > 0 ? lang(texts::ownedAlready) + CC_CMDITOA(count) : "");
    offerUse(count > 0);
}

// After this call exactly one of the two buttons is visible and enabled.
void ShopEntryCell::offerUse(bool isHeld) {
    m_useNode->setVisible(isHeld);
    m_useBtn->setEnabled(isHeld);
    m_buyNode->setVisible(!isHeld);
    m_buyBtn->setEnabled(!isHeld);
}

void ShopEntryCell::refreashData(Object*) { showCount(); }

// Buying and using the item

void ShopEntryCell::onClickUseBtn(Object*, ControlEvent) {
    if (!m_isWaiting) onUseTool();
}

bool ShopEntryCell::canPay() const { return affords(price()); }

void ShopEntryCell::askToBuy(const char* textId) {
    // The running request is checked first, so that a further click does not bring up the offer of
    // the gold store that canPay can make.
    if (m_isWaiting || !canPay()) return;
    YesNoDialog::showButtonAndGold(lang(textId), Callback::create(this, &ShopEntryCell::onYes), lang(texts::buyAndUse), price());
}

/// The outcome keeps this row alive, so that the list does not reuse it for another entry before the server has answered.
Outcome ShopEntryCell::waiting(Node* cover) { return Outcome(this).raising(m_isWaiting).blocking(cover); }

void ShopEntryCell::buyAndUse(const std::string& source, Node* cover) {
    // onUseTool is virtual, so the subclass decides how the bought item is used. If the purchase
    // is not granted, nothing is used.
    const Outcome bought = waiting(cover).granted([this] { onUseTool(); });
    items()->buy(m_entryId, 1, bought, source);
}

void ShopEntryCell::sendUse(Node* cover, bool isConfirmed) { items()->useTool(item().itemId, 1, true, isConfirmed, waiting(cover)); }

}

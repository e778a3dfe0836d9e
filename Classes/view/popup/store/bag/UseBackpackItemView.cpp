/*
 * Shows one item and offers either to use it or, if the player has none, to buy one and use it at
 * once. A granted purchase continues through onBought into use, which is also where the use button
 * leads. There the item's own action has priority over the plain request.
 */
#include "Classes/view/popup/store/bag/UseBackpackItemView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/bag/itemActions.h"

namespace game {

static const ViewEntry<UseBackpackItemView> s_entry(
    "UseBackpackItemView", [] { return UseBackpackItemView::create(itemIds::materialBox); }, true);

UseBackpackItemView* UseBackpackItemView::create(int itemId) { return initialised(new UseBackpackItemView, itemId); }

bool UseBackpackItemView::init(int itemId) {
    if (!initWithLayout("UseBackpackItemView")) return false;
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    onTapBeside(m_bg);
    m_itemId = itemId;
    const ToolInfo& item = toolInfo(itemId);
    CCCommonUtils::createGoodsIcon(itemId, m_iconNode, Size(92, 92), m_numTxt, m_titleText, m_desc);
    CCCommonUtils::setButtonTitle(m_useBtn, lang(texts::useItem));
    // The use button and the purchase node exclude each other: a count of 1 shows the button, a
    // count of 0 shows the node. An item whose use value is 0 keeps its button visible but
    // disabled.
    m_useBtn->setVisible(item.getCNT() > 0);
    m_useBtn->setEnabled(item.use != 0);
    m_goldNode->setVisible(item.getCNT() < 1);
    m_btnMsgLabel->setString(lang(texts::buyAndUse));
    // Prints the price without decimals, so 250.0 becomes "250".
    m_inBtnGoldNum->setString(text::format("%.f", item.price));
    return true;
}

void UseBackpackItemView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_iconNode, m_goldNode, m_titleText, m_desc, m_numTxt, m_btnMsgLabel, m_inBtnGoldNum, m_useBtn,
                 m_useAnBuyBtn);
    layout.selector("onUseClick", this, &UseBackpackItemView::onUseClick);
    layout.selector("onUseAndBuyClick", this, &UseBackpackItemView::onUseAndBuyClick);
    layout.selector("onCloseClick", this, &UseBackpackItemView::onCloseClick);
}

std::function<void()> UseBackpackItemView::getReopening() const {
    // Captures the id instead of the dialog, so reopening builds a fresh one with the current
    // count and does not depend on this one.
    return [itemId = m_itemId] { popups()->addPopupView(create(itemId)); };
}

void UseBackpackItemView::onUseAndBuyClick(Object*, ControlEvent) {
    // Buys exactly one. Only a granted purchase goes on to use the item.
    items()->buy(m_itemId, 1, Outcome(this).disabling(m_useAnBuyBtn).granted(&UseBackpackItemView::onBought), "UseBackpackItemView");
}

void UseBackpackItemView::onBought() {
    m_numTxt->setString(CC_CMDITOA(toolInfo(m_itemId).getCNT()));
    use();
}

void UseBackpackItemView::use() {
    // Closes first, so that a popup opened by the item's own action appears after this one has
    // been dismissed.
    closeSelf();
    if (!startOwnAction(m_itemId)) items()->useTool(m_itemId, 1);
}

}

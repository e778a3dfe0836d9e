/*
 * Shows the alliance's shop with three items to a row and two tabs. In one, members with the right
 * to do so spend alliance points to stock items; in the other, members spend honour on items that
 * are available. The page asks the server for the goods when it is created, and messages make it
 * rebuild its list and refresh the balance. Each cell copies its part of the list, compares the
 * price with the balance and asks for confirmation before it sends a purchase.
 */
#include "Classes/view/popup/alliance/cooperation/AllianceShopView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/store/ToolInfo.h"
#include "Classes/net/CommandBase.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"

namespace game {

namespace {
// Items in one row of the table. The cells use it as the bound for their arrays of layout nodes,
// so a change here needs as many nodes there.
constexpr long slots = 3;
constexpr int paidWithPoints = 6, paidWithHonour = 7;

int priceOf(int itemId) { return static_cast<int>(toolInfo(itemId).priceAll); }

// No handler for the result is attached here. The page reacts to the messages that it observes in
// onEnter.
void sendAndWait(CommandBase* command) { command->sendAndRelease(Outcome().blocking()); }
}

AllianceShopView* AllianceShopView::create(int, int) { return initialised(new AllianceShopView); }

bool AllianceShopView::init() {
    if (!load("AllianceShopView")) return false;
    // The icons of the goods are needed only while the shop exists, so their images are released
    // together with it.
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    fitButtonTitle(m_tab[StockTab], lang(texts::restockShop));
    fitButtonTitle(m_tab[ExchangeTab], lang(texts::store));
    m_noMSG->setString(lang(texts::shelvesAreEmpty));
    // Asks here and not in onEnter, which just redraws what is already known when the page comes
    // back to the screen.
    askServer();
    return true;
}

void AllianceShopView::askServer() {
    if (data()->playerInfo.isInAlliance()) sendAndWait(new AllianceShopShowCommand);
}

void AllianceShopView::bindLayout(LayoutBinder& layout) {
    // The base class binds the list area, without which load could not place the table.
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_noMSG, m_pointLabel, m_pointNumLabel, m_allianceContributionSpr, m_alliancePointSpr);
    layout.members("m_tab", m_tab);
    layout.selector("onTabClick", this, &AllianceShopView::onTabClick);
    layout.selector("onTipBtnClick", this, &AllianceShopView::onTipBtnClick);
}

void AllianceShopView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::allianceShop), HudPlainPage);
    news()->addObserver(this, &AllianceShopView::updateInfo, "al.shop.show");
    news()->addObserver(this, &AllianceShopView::updateInfo, "al.shop.buy.usr");
    // When an item is stocked, refreshing the balance is enough: the tab for stocking shows no
    // quantities, and a change of tab rebuilds the list anyway.
    news()->addObserver(this, &AllianceShopView::refreshPoint, "al.shop.buy.al");
    updateInfo();
}

void AllianceShopView::refreshPoint(Object*) {
    const bool isExchange = m_shownTab == ExchangeTab;
    selectTab(m_tab, m_shownTab);
    m_pointLabel->setString(lang(isExchange ? texts::honour : texts::alliancePoints));
    m_pointNumLabel->setString(CC_CMDITOA(isExchange ? ownAlliance().accPoint : ownAlliance().alliancePoint));
    m_allianceContributionSpr->setVisible(isExchange);
    m_alliancePointSpr->setVisible(!isExchange);
}

void AllianceShopView::updateInfo(Object*) {
    refreshPoint();
    m_itemList.clear();
    // The tab for stocking lists all the shop's items. The other one leaves out those with no
    // stock, unless onsale is 1, which marks an item that never runs out.
    for (const int id : items()->allianceShopItems)
        if (m_shownTab == StockTab || toolInfo(id).allianceStock > 0 || toolInfo(id).onsale == 1) m_itemList.push_back(id);
    m_noMSG->setVisible(m_itemList.empty());
    reloadInPlace(m_table);
}

void AllianceShopView::onTabClick(Object* sender, ControlEvent) {
    // The tags of the tab buttons in the layout have to equal the values of Tab.
    m_shownTab = static_cast<Tab>(static_cast<Node*>(sender)->getTag());
    updateInfo();
    // The other tab can have a quite different list, so the table is loaded afresh here, in
    // addition to the reload in place by updateInfo.
    m_table->reloadData();
}

void AllianceShopView::onTipBtnClick(Object*, ControlEvent) {
    const auto tell = [](const char* title, const char* first, const char* second) {
        popups()->addPopupView(TipsVipView::create(lang(title), lang(first) + "\n\n\n\n" + lang(second)));
    };
    if (m_shownTab == ExchangeTab)
        tell(texts::honour, texts::whatHonourBuys, texts::howToEarnHonour);
    else
        tell(texts::alliancePoints, texts::whoStocksShop, texts::donationsAddAlliancePoints);
}

// Rounds up, so that a last row that is not full still counts: 7 items give (7 + 2) / 3 = 3 rows,
// and an empty list gives 0.
long AllianceShopView::numberOfCellsInTableView(TableView*) { return (static_cast<long>(m_itemList.size()) + slots - 1) / slots; }

TableViewCell* AllianceShopView::tableCellAtIndex(TableView*, long index) {
    return rowWith<AllianceShopCell>(index, m_shownTab, m_itemList);
}

AllianceShopCell* AllianceShopCell::create(long row, AllianceShopView::Tab tab, const std::vector<int>& items) {
    return initialised(new AllianceShopCell, row, tab, items);
}

bool AllianceShopCell::init(long row, AllianceShopView::Tab tab, const std::vector<int>& items) {
    if (!CCBLoadFile("AllianceShopCell", this, this)) return false;
    // The tap areas are made once for each cell and remember just their slot. The item and the tab
    // are looked up at the time of the tap, so a reused cell acts on its present contents.
    for (int slot = 0; slot < slots; ++slot)
        TapArea::addTo(m_hintNode[slot], [this, slot] { m_isExchange ? onClickUseBtn(m_items[slot]) : onClickBuyBtn(m_items[slot]); });
    setData(row, tab, items);
    return true;
}

void AllianceShopCell::bindLayout(LayoutBinder& layout) {
    layout.members("m_hintNode", m_hintNode).members("m_picNode", m_picNode).members("m_nameBGSpr", m_nameBGSpr);
    layout.members("m_nunBGSpr", m_nunBGSpr).members("m_allianceContributionSpr", m_allianceContributionSpr);
    layout.members("m_alliancePointSpr", m_alliancePointSpr).members("m_nameText", m_nameText);
    layout.members("m_numText", m_numText).members("m_priceText", m_priceText);
}

void AllianceShopCell::setData(long row, AllianceShopView::Tab tab, const std::vector<int>& items) {
    m_isExchange = tab == AllianceShopView::ExchangeTab;
    // Row 2 of 7 items copies from index 6 up to min(7, 9) = 7, which is a single item. The row
    // has to start within the list, as it does for the rows counted by numberOfCellsInTableView.
    m_items.assign(items.begin() + row * slots, items.begin() + std::min(static_cast<long>(items.size()), (row + 1) * slots));
    for (std::size_t slot = 0; slot < slots; ++slot) {
        // Slots beyond the last item are hidden and keep their old contents, which the next line
        // therefore need not clear.
        m_hintNode[slot]->setVisible(slot < m_items.size());
        if (slot >= m_items.size()) continue;
        const ToolInfo& item = toolInfo(m_items[slot]);
        m_nameText[slot]->setFittingString(item.getName(), 19, {180, 50});
        m_priceText[slot]->setString(CC_CMDITOA(priceOf(item.itemId)));
        // A reused cell still holds the icon of its previous item, and the new one would be drawn
        // over it.
        m_picNode[slot]->removeAllChildren();
        CCCommonUtils::createGoodsIcon(item.itemId, m_picNode[slot], {130, 130});
        m_numText[slot]->setString(!m_isExchange ? "" : item.onsale == 1 ? lang(texts::alwaysInStock) : CC_CMDITOA(item.allianceStock));
        m_nunBGSpr[slot]->setVisible(m_isExchange && item.onsale != 1);
        m_allianceContributionSpr[slot]->setVisible(m_isExchange);
        m_alliancePointSpr[slot]->setVisible(!m_isExchange);
    }
}

void AllianceShopCell::onEnter() {
    TableViewCell::onEnter();
    // Does not swallow the touch, so the table can still scroll and the tap areas still react. The
    // cell uses it just to enlarge the name of the touched item.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
}

void AllianceShopCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    // Once the delegate is removed, the cell hears nothing more of a touch in progress, so an
    // enlarged name has to be put back here.
    releaseNames();
    TableViewCell::onExit();
}

// Claims the touch only if it hits a visible slot, because only then is there a name to put back
// later.
bool AllianceShopCell::ccTouchBegan(Touch* touch) {
    for (int slot = 0; slot < slots; ++slot) {
        if (!isTouchOnShown(m_hintNode[slot], touch)) continue;
        m_nameBGSpr[slot]->setScale(1.2f);
        return true;
    }
    return false;
}

// A touch that has moved too far for a tap is a scroll, so the name returns to its normal size.
void AllianceShopCell::ccTouchMoved(Touch* touch) {
    if (!isTap(touch)) releaseNames();
}

void AllianceShopCell::releaseNames() {
    for (const auto& name : m_nameBGSpr) name->setScale(1);
}

void AllianceShopCell::onClickUseBtn(int itemId) {
    if (priceOf(itemId) > ownAlliance().accPoint) return flyHintById(texts::notEnoughHonour);
    // Holds the item's number and not the cell, which may show another item or be gone by the time
    // the player confirms.
    const auto buy = [itemId](Object*) {
        sendAndWait(new AllianceShopUserBuyCommand(CC_ITOA(itemId)));
        FBUtilies::appEventAllianceHonorExchange(toolInfo(itemId).getName(), itemId, buildings()->getMainCityLv(), data()->playerInfo.level,
                                                 ownAlliance().rank);
    };
    YesNoDialog::showButtonAndPriceType(lang(texts::askToTradeHonour, toolInfo(itemId).getName()), Callback::create(buy),
                                        lang(texts::buyNow), paidWithHonour, priceOf(itemId));
}

// The right is checked before the price, so that a member who lacks it is told about his rank and
// not about missing points. A price equal to the balance is accepted.
void AllianceShopCell::onClickBuyBtn(int itemId) {
    if (!alliances()->hasRight(RIGHT_SHOP)) return flyHintById(texts::rankCannotStockShop);
    if (priceOf(itemId) > ownAlliance().alliancePoint) return flyHintById(texts::notEnoughAlliancePoints);
    const auto stock = [itemId](Object*) {
        sendAndWait(new AllianceShopLeaderBuyCommand(CC_ITOA(itemId)));
        FBUtilies::appEventAllianceScoreUsage(toolInfo(itemId).getName(), itemId, ownAlliance().rank);
    };
    YesNoDialog::showButtonAndPriceType(lang(texts::askToStockItem, toolInfo(itemId).getName()), Callback::create(stock),
                                        lang(texts::buyNow), paidWithPoints, priceOf(itemId));
}

}

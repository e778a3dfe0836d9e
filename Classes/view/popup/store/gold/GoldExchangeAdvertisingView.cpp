/*
 * Shows the advertised offers as pages of a horizontal table that turns by itself and follows the
 * finger. refreshData collects the offers, adds the copies at both ends and reloads the table;
 * each cell then picks a scripted page, a card page, a festive page or the default page. Timer,
 * swipes and refreshes all go through turnTo, which keeps m_page in range, moves the table and
 * updates the title, price and dots outside it. After a turn that ends on a copy, leaveCopy jumps
 * to the original.
 */
#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ButtonLightEffect.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/view/popup/store/gold/GoldExchangeAdvertisingView.h"
#include "Classes/view/popup/store/gold/GoldExchangeCells.h"
#include "Classes/view/popup/store/gold/OfferPanels.h"

namespace game {

namespace {
constexpr float pageWidth = 540, pageHeight = 220, secondsPerPage = 10;
// The table follows the finger after more than 10 points of movement, but a release turns the page
// only after more than 20.
constexpr float dragFrom = 10, swipeFrom = 20, longestPull = 200, betweenDots = 30;

const ViewEntry<GoldExchangeAdvertisingView> s_entry("GoldExchangeAdvertisingView", [] { return GoldExchangeAdvertisingView::create(); });

bool isCard(const GoldExchangeItem* offer) { return offer->type == "5"; }

/// Returns the cards that the player does not have, then the offers by rank.
std::vector<Ref<GoldExchangeItem>> advertisedOffers() {
    std::vector<Ref<GoldExchangeItem>> offers;
    // An offer counts as running up to and including its end second. A popup_image of "close"
    // keeps an offer out of the carousel.
    for (const auto& [id, offer] : data()->exchangeItems)
        if (offer->isLimited() && !offer->bought && offer->end >= now() && offer->popup_image != "close") offers.push_back(offer);
    // Higher popup values come first. The stable sort keeps offers of equal rank in the order of
    // the map, so pages do not change places between refreshes.
    std::stable_sort(offers.begin(), offers.end(), [](const auto& a, const auto& b) { return a->popup > b->popup; });
    // Cards are added after sorting, so their rank has no effect. Each one goes to the very front,
    // which puts several cards in the reverse order of the map.
    for (const auto& [id, offer] : data()->exchangeItems) {
        const auto card = data()->monthCards.find(id);
        if (isCard(offer) && (card == data()->monthCards.end() || !card->second->canReward())) offers.insert(offers.begin(), offer);
    }
    return offers;
}

// Compares the whole name, so a popup_image such as "winter2" does not count as festive.
bool isFestive(const GoldExchangeItem* offer) {
    for (const char* theme : {"thanksgiving", "winter", "christmas", "newyear", "silent", "throne", "equip", "lover", "chunjie"})
        if (offer->popup_image == theme) return true;
    return false;
}

void addLight(Node* page, Rect button) {
    // A button width of 0 means that there is no button to light up.
    if (Node* light = button.size.width > 0 ? ButtonLightEffect::create(button.size) : nullptr) {
        light->setPosition(button.origin);
        page->addChild(light);
    }
}

/// Creates the page that the offer's Lua script draws. Null if there is no script or it draws nothing, and for cards and festive offers,
/// which have pages of their own.
Node* createScriptedPage(const GoldExchangeItem* offer) {
    LuaController* scripts = LuaController::getInstance();
    if (isCard(offer) || isFestive(offer) || !scripts->checkLuaValid(offer->popup_image, offer->md5)) return nullptr;
    Node* page = Node::create();
    const Rect button = scripts->createExchangeAdvCell(page, offer->toString());
    if (page->getChildrenCount() == 0) return nullptr;
    addLight(page, button);
    return page;
}

// The card test comes first, so a card with a festive picture still gets the card page.
OfferNode* createPage(GoldExchangeItem* offer) {
    if (isCard(offer)) return MonthCardAdvertisingCell::create(offer, true);
    if (isFestive(offer)) return GoldExchangeHallweenCell::create(offer);
    return GoldExchangeAdvertisingCommCell::create(offer);
}
}

// The page for one offer

GoldExchangeAdvertisingCommCell* GoldExchangeAdvertisingCommCell::create(GoldExchangeItem* offer) {
    return initialised(new GoldExchangeAdvertisingCommCell, offer);
}

bool GoldExchangeAdvertisingCommCell::init(GoldExchangeItem* offer) {
    if (!initOffer(offer, "GoldAdvertisingCommonCell")) return false;
    showGoldAndPercent();
    m_moreLabel->setString(lang(texts::more));
    m_newPriceLabel->setString(priceText(offer));
    m_btnGivePackage->setVisible(offer->extraFlag);
    m_showMoreNode->setVisible(!offer->item.empty());
    // Without further contents the "more" part is hidden, and the price part moves down by 20.
    if (offer->item.empty()) m_showMoneyNode->setPositionY(m_showMoneyNode->getPositionY() - 20);
    // Uses dragFrom, the distance at which the carousel starts to move, to tell a tap on the page
    // from a drag.
    for (Node* area : m_touchMoreNodes)
        TapArea::addTo(
            area, [this] { openContents(); }, dragFrom, 1, false);
    startCountdown();
    return true;
}

void GoldExchangeAdvertisingCommCell::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_showMoreNode, m_showMoneyNode);
}

GoldExchangeAdvertisingCell* GoldExchangeAdvertisingCell::create(GoldExchangeItem* offer) {
    auto* cell = initialised(new GoldExchangeAdvertisingCell);
    cell->setData(offer);
    return cell;
}

void GoldExchangeAdvertisingCell::setData(GoldExchangeItem* offer) {
    // The table reuses its cells, so the page of the previous offer has to go first.
    removeAllChildren();
    if (Node* scripted = createScriptedPage(offer)) return addChild(scripted);
    OfferNode* page = createPage(offer);
    if (!page) return;
    addLight(page, page->getCostBtnRect());
    // Fits the page into 540 x 220 without distortion and centres it horizontally. A page of 540 x
    // 275 gets the smaller of 1 and 0.8, becomes 432 wide and starts at x = 54.
    const float scale = std::min(pageWidth / page->getContentSize().width, pageHeight / page->getContentSize().height);
    page->setScale(scale);
    page->setPositionX((pageWidth - scale * page->getContentSize().width) / 2);
    addChild(page);
}

// The carousel of all offers

GoldExchangeAdvertisingView* GoldExchangeAdvertisingView::create() { return initialised(new GoldExchangeAdvertisingView); }

bool GoldExchangeAdvertisingView::init() {
    useOfferPictures(this);
    const Node* layout = Node::init() ? CCBLoadFile("GoldAdvertisingView", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    PayFailureNotice::addTo(this);
    m_getLabel->setString(lang(texts::priceCaption, ""));
    m_table = TableView::create(this, m_scrollContainer->getContentSize());
    m_table->setDirection(ScrollDirection::Horizontal);
    // This class handles the drags itself, so that a release always ends on a whole page.
    m_table->setTouchEnabled(false);
    m_scrollContainer->addChild(m_table);
    // Comes last because it reloads and moves m_table.
    refreshData();
    return true;
}

void GoldExchangeAdvertisingView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_getLabel, m_newPriceLabel, m_titleLabel, m_scrollContainer, m_bgNode, m_pageNode, m_costBtn);
    layout.selector("onClickCostBtn", this, &GoldExchangeAdvertisingView::onClickCostBtn);
}

void GoldExchangeAdvertisingView::onEnter() {
    Node::onEnter();
    // The touches are not swallowed, so the buttons and tap areas on the pages receive them as
    // well.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
    news()->addObserver(this, &GoldExchangeAdvertisingView::refreshData, "pay_return");
    news()->addObserver(this, &GoldExchangeAdvertisingView::startTurning, "goldexchange.advertising.scroll");
    news()->addObserver(this, &GoldExchangeAdvertisingView::stopTurning, "goldexchange.advertising.stop.scroll");
}

void GoldExchangeAdvertisingView::onExit() {
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    data()->isInOuterActivity = false;
    Node::onExit();
}

void GoldExchangeAdvertisingView::refreshData(Object*) {
    m_pages = advertisedOffers();
    // Offers A, B, C become the pages C, A, B, C, A: pages 1 to 3 are the originals, 0 and 4 the
    // copies. First and last are held in their own references because the insertion moves the
    // elements. A single offer gets no copies and stays on page 0.
    if (isEndless()) {
        const Ref<GoldExchangeItem> first = m_pages.front(), last = m_pages.back();
        m_pages.insert(m_pages.begin(), last);
        m_pages.push_back(first);
    }
    m_table->reloadData();
    turnTo(m_page, 0);
    startTurning();
}

void GoldExchangeAdvertisingView::turnTo(int page, float seconds) {
    // The number of offers may have shrunk since the last call. With no pages at all the result is
    // 0, so showCurrent has to check for an empty list.
    m_page = std::clamp(page, 0, std::max(0, pageCount() - 1));
    const Point offset(-pageWidth * static_cast<float>(m_page), 0);
    if (seconds > 0) {
        m_table->setContentOffsetInDuration(offset, seconds);
        // Waits until the slide is over, plus a tenth of a second, so that the jump from a copy
        // does not cut the movement short.
        scheduleOnce(&GoldExchangeAdvertisingView::leaveCopy, seconds + 0.1f);
    } else {
        m_table->setContentOffset(offset);
    }
    showCurrent();
}

// With the five pages C, A, B, C, A, page 0 leads to page 3 and page 4 to page 1. Both show the
// same offer, so the jump goes unnoticed. It takes 0 seconds and therefore schedules no further
// check.
void GoldExchangeAdvertisingView::leaveCopy(float) {
    if (isEndless() && m_page == 0) turnTo(pageCount() - 2, 0);
    if (isEndless() && m_page == pageCount() - 1) turnTo(1, 0);
}

void GoldExchangeAdvertisingView::showCurrent() {
    // Maps a page to its dot, with copies sharing the dot of their original. For three offers,
    // pages 0 to 4 give dots 2, 0, 1, 2, 0.
    const int count = isEndless() ? pageCount() - 2 : 1, current = (m_page + count - 1) % count;
    m_pageNode->removeAllChildren();
    for (int i = 0; i < count; ++i) {
        Sprite* dot = CCLoadSprite::createSprite(i == current ? "Recharge_fanye2.png" : "Recharge_fanye.png");
        // Centres the row of dots around the node: three dots stand at -30, 0 and 30.
        dot->setPositionX(betweenDots * static_cast<float>(2 * i - count + 1) / 2);
        m_pageNode->addChild(dot);
    }
    const GoldExchangeItem* offer = m_pages.empty() ? nullptr : m_pages[m_page].get();
    m_bgNode->setVisible(!offer);
    m_costBtn->setVisible(offer != nullptr);
    m_getLabel->setVisible(offer != nullptr);
    m_titleLabel->setString(!offer ? lang(texts::noOffersToday) : isCard(offer) ? lang(texts::monthlyCard) : offer->title());
    m_newPriceLabel->setString(offer ? priceText(offer) : "");
}

void GoldExchangeAdvertisingView::startTurning(Object*) {
    // Stopping first makes the full ten seconds start again, which ccTouchBegan relies on to keep
    // a page from turning right after a touch.
    stopTurning();
    if (isEndless()) schedule(&GoldExchangeAdvertisingView::turnOn, secondsPerPage);
}

void GoldExchangeAdvertisingView::stopTurning(Object*) { unschedule(&GoldExchangeAdvertisingView::turnOn); }

void GoldExchangeAdvertisingView::turnOn(float) { turnTo(m_page + 1, 0.5f); }

void GoldExchangeAdvertisingView::onClickCostBtn(Object*, ControlEvent) {
    // m_pages dates from the last refresh, so the offer is looked up again by its id before the
    // payment starts.
    if (!m_pages.empty()) payments()->callPayment(GoldExchangeItem::findForSale(m_pages[m_page]->id), "GoldExchangeView");
}

bool GoldExchangeAdvertisingView::ccTouchBegan(Touch* touch) {
    if (!isTouchInside(m_scrollContainer, touch)) return false;
    m_dragStart = m_table->getContentOffset().x;
    startTurning();
    return true;
}

void GoldExchangeAdvertisingView::ccTouchMoved(Touch* touch) {
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    // The offset is 0 at page 0 and falls by 540 per page. Its upper limit of 200 keeps the table
    // from being pulled far beyond its left end.
    if (std::abs(way) > dragFrom) m_table->setContentOffset(Point(std::min(longestPull, m_dragStart + way), 0));
}

void GoldExchangeAdvertisingView::ccTouchEnded(Touch* touch) {
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    // Each comparison counts as 0 or 1: a way of -50 gives the next page, 50 the previous one.
    // Between -20 and 20 the page stays the same and slides back into place.
    turnTo(m_page + (way < -swipeFrom) - (way > swipeFrom), 0.1f);
}

Size GoldExchangeAdvertisingView::cellSizeForTable(TableView*) { return Size(pageWidth, pageHeight); }

TableViewCell* GoldExchangeAdvertisingView::tableCellAtIndex(TableView* table, long index) {
    if (index >= pageCount()) return nullptr;
    auto* cell = static_cast<GoldExchangeAdvertisingCell*>(table->dequeueCell());
    if (!cell) return GoldExchangeAdvertisingCell::create(m_pages[index]);
    cell->setData(m_pages[index]);
    return cell;
}

}

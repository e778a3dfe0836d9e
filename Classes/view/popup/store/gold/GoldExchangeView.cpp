/*
 * Fills the store page with either offers or packs of gold. The enabled state of the two tab
 * buttons is the record of the chosen tab: `chooseTab` sets it and `refreshShowData` reads it to
 * pick the list. Rows are built anew from `data()->exchangeItems` on each refresh, which
 * `onEnter`, a tab change or one of the observed messages triggers. `show` then hands them to the
 * scroll view.
 */
#include "Classes/view/popup/store/gold/GoldExchangeView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/guiExt/emptyNote.h"
#include "Classes/view/popup/store/gold/GoldExchangeCells.h"
#include "Classes/view/popup/store/gold/PackRows.h"

namespace game {

namespace {

const ViewEntry<GoldExchangeView> s_entry("GoldExchangeView", [] { return GoldExchangeView::create(); });
const ViewEntry<GoldExchangeView> s_packsEntry("GoldExchangeViewPacks", [] {
    GoldExchangeView* store = GoldExchangeView::create();
    // The page is not running yet, so this just switches the buttons; `onEnter` fills the list.
    if (store) store->onTab2Click(nullptr, ControlEventTouchUpInside);
    return store;
});

bool isOnOffer(const GoldExchangeItem* offer) {
    if (!offer->isLimited() || now() >= offer->end || offer->canbuycode != 0) return false;
    // An offer with the `beforePayId` "0" passes at once. For the rest, `events()` decides whether
    // they are valid now.
    const bool isNext = offer->beforePayId == "0" || events()->ifExchangeGoldValid(offer->id);
    return isNext && payments()->ifShowExchangeItem(offer);
}

bool isOnShelf(const GoldExchangeItem* pack, int castleLevel) {
    const bool isGold = pack->type == "1" || pack->type == "2";
    // Both level limits are inclusive: with 5 and 10, castles of level 5 and level 10 see the
    // pack.
    return isGold && pack->showOn && pack->showMinLevel <= castleLevel && castleLevel <= pack->showMaxLevel && pack->canbuycode == 0;
}
}

GoldExchangeView* GoldExchangeView::create() { return initialised(new GoldExchangeView); }

bool GoldExchangeView::init() {
    useOfferPictures(this);
    if (!initWithLayout("GoldExchangeView")) return false;
    setShowUItype(HudPage);
    PayFailureNotice::addTo(this);
    m_list = addScrollView(m_container);
    CCCommonUtils::setButtonTitle(m_tab1, lang(texts::offers));
    CCCommonUtils::setButtonTitle(m_tab2, lang(texts::goldTitle));
    // Starts with the packs if there is no offer and no monthly card. The rows made for this test
    // are not displayed.
    chooseTab(!offerRows().empty());
    return true;
}

void GoldExchangeView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_container, m_tab1, m_tab2);
    layout.selector("onTab1Click", this, &GoldExchangeView::onTab1Click).selector("onTab2Click", this, &GoldExchangeView::onTab2Click);
    layout.selector("onCloseClick", this, &GoldExchangeView::onCloseClick);
}

void GoldExchangeView::onEnter() {
    // Rebuild the list, because the offers may have changed while another page covered this one.
    showNewOffers(nullptr);
    PopupBaseView::onEnter();
    setTitleName(lang(texts::goldTitle));
    for (const char* name : {"exchange.info", "GoldExchangeView_refresh", "GoldExchange.Change"})
        news()->addObserver(this, &GoldExchangeView::showNewOffers, name);
    post("msg_change_pop_layer_close_other");
}

void GoldExchangeView::onExit() {
    post("msg_change_pop_layer_open_ori");
    PopupBaseView::onExit();
}

void GoldExchangeView::onTab1Click(Object*, ControlEvent) { chooseTab(true); }

void GoldExchangeView::onTab2Click(Object*, ControlEvent) { chooseTab(false); }

void GoldExchangeView::chooseTab(bool isOffers) {
    m_tab1->setEnabled(!isOffers);
    m_tab2->setEnabled(isOffers);
    // Before the page runs there is nothing to refresh, because `onEnter` builds the list for the
    // tab chosen by then.
    if (isRunning()) refreshShowData();
}

void GoldExchangeView::refreshShowData(Object*) {
    if (m_tab2->isEnabled())
        initTableList1();
    else
        initTableList2();
}

/// Keeps the scroll position, because new offers can arrive while the player is reading the list.
void GoldExchangeView::showNewOffers(Object*) {
    refillInPlace(m_list, [this] { refreshShowData(); });
}

void GoldExchangeView::show(const std::vector<Node*>& rows) {
    stackRows(m_list, rows);
    showEmptyNote(m_container, rows.empty() ? lang("client.nothingOnOffer") : "");
}

void GoldExchangeView::initTableList1() { show(offerRows()); }

std::vector<Node*> GoldExchangeView::offerRows() const {
    std::vector<Node*> cells;
    for (const auto& [id, offer] : data()->exchangeItems)
        if (isOnOffer(offer)) cells.push_back(GoldExchangeHallweenCell::create(offer));
    // The card follows the offers. While it runs it gets the cell for buying it again, and from
    // the second `monthcardend` on the cell that advertises it.
    if (GoldExchangeItem* card = GoldExchangeItem::find(events()->getMonthCardId())) {
        if (now() < card->monthcardend)
            cells.push_back(GoldExchangeMonthCardCell::create(card));
        else
            cells.push_back(GoldExchangeHallweenCell::create(card));
    }
    return cells;
}

void GoldExchangeView::initTableList2() {
    constexpr float gap = 15;
    const int castleLevel = buildings()->getMainCityLv();
    std::vector<Node*> rows;
    int count = 0;
    for (const auto& [id, pack] : data()->exchangeItems) {
        Node* view = isOnShelf(pack, castleLevel) ? GoldExchangeItemView::create(pack) : nullptr;
        if (!view) continue;
        // Counts just the packs that got a cell, so a skipped pack leaves no gap in the grid.
        const int column = count++ % 2;
        const Size size = view->getContentSize();
        if (column == 0) {
            // Each new row goes to the front, so packs A to E give the rows E, C D, A B.
            // `rows.front()` is therefore the row being filled.
            rows.insert(rows.begin(), Node::create());
            rows.front()->setContentSize(Size(m_container->getContentSize().width, size.height));
        }
        view->setAnchorPoint(0.5f, 0.5f);
        // The position is the cell's centre. With cells 300 wide the columns lie at 15 + 150 = 165
        // and 15 + 315 + 150 = 480.
        view->setPosition(gap + static_cast<float>(column) * (size.width + gap) + size.width / 2, size.height / 2);
        rows.front()->addChild(view);
    }
    show(rows);
}

}

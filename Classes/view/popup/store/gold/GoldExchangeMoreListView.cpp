/*
 * Shows what one offer contains in a dialog and starts its purchase. `init` finds the offer by id
 * and keeps it, binds the layout, fills the labels and the list once, and then lets `tick` update
 * the countdown. The dialog closes by itself when the offer ends or when "recharge_open_mail"
 * arrives.
 */
#include "Classes/view/popup/store/gold/GoldExchangeMoreListView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/store/gold/OfferNode.h"
#include "Classes/view/popup/store/gold/PackRows.h"

namespace game {

namespace {
// Opened by name, the dialog shows offer 9101; `OfferNode::openContents` calls `create` with the
// id of its own offer.
const ViewEntry<GoldExchangeMoreListView> s_entry(
    "GoldExchangeMoreListView", [] { return GoldExchangeMoreListView::create(9101); }, true);
}

GoldExchangeMoreListView* GoldExchangeMoreListView::create(int offerId) { return initialised(new GoldExchangeMoreListView, offerId); }

bool GoldExchangeMoreListView::init(int offerId) {
    m_offer = GoldExchangeItem::find(std::to_string(offerId));
    useOfferPictures(this);
    if (!m_offer || !initWithLayout("GoldExchangeMoreListView")) return false;
    onTapBeside(m_touchNode);
    m_nameLabel->setString(lang(texts::whatElseIsInside));
    m_goldNumText->setString(m_offer->gold_doller);
    // Must come before `strikeThrough`, which takes the bar's width from this label.
    m_oldPriceLabel->setString(payments()->ifHasPriceCut(m_offer) ? priceText(m_offer, true) : "");
    m_newPriceLabel->setString(priceText(m_offer));
    strikeThrough(m_cellHongGang, m_oldPriceLabel);
    m_countDownNode->setVisible(!m_offer->isMonthCard());
    listEntries(m_infoList, entriesOf(*m_offer), GoldExchangeMoreListCell::create);
    schedule(&GoldExchangeMoreListView::tick, countdownInterval);
    tick(0);
    return true;
}

void GoldExchangeMoreListView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_goldNumText, m_timeLabel, m_oldPriceLabel, m_newPriceLabel, m_cellHongGang, m_infoList,
                 m_countDownNode, m_touchNode);
    layout.selector("onClickCostBtn", this, &GoldExchangeMoreListView::onClickCostBtn);
    layout.selector("onClickCloseBtn", this, &GoldExchangeMoreListView::onClickCloseBtn);
}

void GoldExchangeMoreListView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &GoldExchangeMoreListView::closeView, "recharge_open_mail");
}

void GoldExchangeMoreListView::onExit() {
    data()->isInOuterActivity = false;
    PopupBaseView::onExit();
}

void GoldExchangeMoreListView::tick(float) {
    m_timeLabel->setString(CC_SECTOA(std::max(0, m_offer->end - now())));
    // `init` calls `tick` before the dialog is on stage, so `isRunning` keeps it from closing
    // itself before it has been shown.
    if (isRunning() && m_offer->hasEnded()) closeSelf();
}

void GoldExchangeMoreListView::onClickCostBtn(Object*, ControlEvent) {
    // Uses the kept offer just for its id: the object sold is the one found now, and if there is
    // none the dialog closes.
    if (const GoldExchangeItem* offer = GoldExchangeItem::findForSale(m_offer->id))
        payments()->callPayment(offer, "GoldExchangeView");
    else
        closeSelf();
}

void GoldExchangeMoreListView::onClickCloseBtn(Object*, ControlEvent) {
    closeSelf();
    // Pairs with the message that stops the scrolling in `OfferNode::openContents`.
    post("goldexchange.advertising.scroll");
}

}

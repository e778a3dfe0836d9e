/*
 * Advertises one offer on a panel with its picture, price, contents and remaining time. `init`
 * loads the layout through `initOffer` first, because the `show...` methods write to members that
 * the layout binds, and starts the countdown last. `mode` decides whether a tap beside the panel
 * closes it and whether the list is complete and can be touched.
 */
#include "Classes/view/popup/store/gold/GoldExchangeSaleView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/view/popup/store/gold/PackRows.h"

namespace game {

GoldExchangeSaleView* GoldExchangeSaleView::create(GoldExchangeItem* offer, int mode) {
    return initialised(new GoldExchangeSaleView, offer, mode);
}

bool GoldExchangeSaleView::init(GoldExchangeItem* offer, int mode) {
    if (!initOffer(offer, "GoldExchangeSaleActView")) return false;
    if (mode == StandAlone) closeOnTapBeside();
    PayFailureNotice::addTo(this);
    m_countDownNode->setVisible(!offer->isMonthCard());
    m_monthDayLabel->setString(offer->isMonthCard() ? lang(texts::dailyForThirtyDays) : "");
    if (m_titleLabel) m_titleLabel->setString(offer->name);
    showGoldAndPercent();
    showPrice();
    showContents(mode == StandAlone);
    showPicture();
    startCountdown();
    return true;
}

void GoldExchangeSaleView::bindLayout(LayoutBinder& layout) {
    OfferNode::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleBg, m_cutNode, m_normalPrice, m_monthDayLabel);
}

void GoldExchangeSaleView::showPrice() {
    const bool isCut = payments()->ifHasPriceCut(m_offer);
    m_cutNode->setVisible(isCut);
    m_priceNode->setVisible(!isCut);
    m_oldPriceLabel->setString(priceText(m_offer, true));
    m_newPriceLabel->setString(priceText(m_offer));
    m_normalPrice->setString(priceText(m_offer));
    // Needs the old price in its label already, since the bar is scaled to the label's width.
    strikeThrough(m_cellHongGang, m_oldPriceLabel);
    if (!isCut) widenCostBtn();
}

void GoldExchangeSaleView::showContents(bool isWhole) {
    const auto entries = isWhole ? entriesOf(*m_offer) : entriesOf(*m_offer, m_offer->popup_image == "thanksgiving" ? 5 : 4, 0);
    const auto createRow = [this](int id, int count, int kind) {
        return GoldExchangeSaleCell::create(id, count, m_offer->popup_image, kind);
    };
    listEntries(m_listNode, entries, createRow)->setTouchEnabled(isWhole);
}

void GoldExchangeSaleView::showPicture() {
    const Size room(574, 253), window = windowSize();
    // If there is no picture for this offer, the sprite from the layout stays. The scales are
    // computed after the exchange because they depend on the current sprite's size: a picture 287
    // wide gets the horizontal scale 574 / 287 = 2.
    if (SpriteFrame* picture = CCLoadSprite::getSF(m_offer->popup_image + "_02.png")) m_titleBg->setSpriteFrame(picture);
    m_titleBg->setScaleX(room.width / m_titleBg->getContentSize().width);
    m_titleBg->setScaleY(room.height / m_titleBg->getContentSize().height);
    if (m_offer->popup_image != "lover") return;
    // Negative z orders draw the petals behind the panel's children with order 0 or more.
    int z = -2;
    for (const char* name : {"Petal_1", "Petal_2"})
        if (Node* petals = ParticleController::createParticle(name, Point(window.width / 2, window.height))) addChild(petals, z++);
}

void GoldExchangeSaleView::tick(float) {
    m_timeLabel->setString(CC_SECTOA(m_offer->shownSecondsLeft()));
    // The monthly card is exempt, so its panel stays open whatever `end` holds. `isRunning` skips
    // the closing during the first call, which comes from `init`.
    if (isRunning() && m_offer->end <= now() && !m_offer->isMonthCard()) popups()->removeAllPopupView();
}

void GoldExchangeSaleView::onClickCostBtn(Object*, ControlEvent) {
    if (GoldExchangeItem::findForSale(m_offer->id))
        buy("GoldExchangePopupView");
    else
        closePopup();
}

}

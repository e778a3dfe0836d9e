#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaCommand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"
#include "Classes/view/popup/events/banners/ScriptEventViews.h"
#include "Classes/view/popup/store/StoreView.h"
#include "Classes/view/popup/store/gold/GoldExchangeMoreListView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/store/gold/RechargeACTVCell.h"

namespace game {

namespace {
constexpr int againLater = 2, onlyOnce = 3;

const GoldExchangeItem* openOffer(const std::string& id) {
    const GoldExchangeItem* offer = GoldExchangeItem::find(id);
    return offer && offer->isLimited() && !offer->bought && offer->popup_image != "close" && offer->end > now() ? offer : nullptr;
}
}

// Functions that open screens

void LuaController::showDetailPopup(Text offerId) {
    if (auto* view = GoldExchangeMoreListView::create(text::toInt(offerId))) popups()->addPopupView(view);
    post("goldexchange.advertising.stop.scroll");
}

void LuaController::showActRwdViewByActId(Text eventId) {
    if (auto* view = ActivityRwdView::createByActId(eventId)) popups()->addPopupView(view);
}

void LuaController::openBagView(int store) {
    StoreView* view = StoreView::create();
    if (!view) return;
    if (store)
        view->onClickStoreBtn(nullptr, {});
    else
        view->onClickBagBtn(nullptr, {});
    popups()->openPage(view);
}

void LuaController::toSelectUser(Text offerId, bool closeAll, int backTo) {
    // Copy the id, because it may belong to a popup that is closed below.
    const std::string id = offerId;
    if (closeAll) popups()->removeAllPopupView();
    payments()->setItemId(id);
    auto* picker = AllianceInviteView::create(0, PickPurpose::GiftPack, id, "");
    if (!picker) return;
    picker->setBackTo(backTo);
    popups()->openPage(picker);
}

void LuaController::backToExchange(int backTo) {
    constexpr int advertisedOffer = 1, goldStore = 2;
    if (backTo == goldStore) popups()->openPage(GoldExchangeView::create());
    if (backTo != advertisedOffer) return;
    if (auto* view = RechargeACTVCell::create(RechargeACTVCell::OfferBox)) popups()->addPopupView(view);
}

// Functions for purchases and gifts

void LuaController::callPayment(Text offerId) {
    if (openOffer(offerId)) payments()->callPayment(GoldExchangeItem::findForSale(offerId), "GoldExchangePopupView");
}

void LuaController::callPaymentToFriend(Text offerId, Text friendUid, Text friendName) {
    const GoldExchangeItem* offer = openOffer(offerId);
    if (offer && canSendExchange(offerId, friendUid, friendName, onlyOnce, false)) payments()->callPaymentToFriend(offer, friendUid);
}

bool LuaController::canSendExchange(Text offerId, Text receiverUid, Text receiverName, int kind, bool showTip) const {
    if (offerId.empty() || receiverUid.empty() || receiverName.empty()) return false;
    if (kind == 0) {
        const GoldExchangeItem* offer = GoldExchangeItem::find(offerId);
        if (!offer) return false;
        kind = text::toInt(offer->type);
    }
    const bool isRefused = std::any_of(m_gifts.begin(), m_gifts.end(), [&](const ExchangeGiftStruct& gift) {
        const bool stillCounts = kind == onlyOnce || (kind == againLater && gift.sendTime > now());
        return gift.offerId == offerId && gift.receiverUid == receiverUid && stillCounts;
    });
    if (isRefused && showTip) YesNoDialog::show(lang(texts::alreadyGotYourGift, receiverName));
    return !isRefused;
}

void LuaController::initExchangeGiftInfo(const Array* gifts) {
    for (unsigned i = 0; gifts && i < gifts->count(); ++i)
        if (const Dictionary* row = gifts->dictAt(i))
            m_gifts.push_back({row->stringForKey("exchangeId"), row->stringForKey("receiverId"), row->stringForKey("uid"),
                               row->doubleForKey("sendTime") / 1000});
}

void LuaController::updateExchangeGiftInfo(Text receiverUid, Text offerId, double sendTime) {
    const auto known = std::find_if(m_gifts.begin(), m_gifts.end(), [&](const ExchangeGiftStruct& gift) {
        return gift.offerId == offerId && gift.receiverUid == receiverUid;
    });
    if (known != m_gifts.end())
        known->sendTime = sendTime;
    else
        m_gifts.push_back({offerId, receiverUid, data()->playerInfo.uid, sendTime});
}

// Functions that send requests to the server

void LuaController::getActExcData() {
    constexpr int scriptedEvent = 6;
    std::string ids;
    for (const ActivityEventObj* event : events()->eventList)
        if (event->panelType == scriptedEvent && (event->exchange == "1" || event->exchange == "2"))
            ids += (ids.empty() ? "" : "|") + event->id;
    if (!ids.empty()) sendCMD("act.exchange", rowOf({{"ids", ids}}));
}

void LuaController::sendCMD(Text name, const Dictionary* params) { (new LuaCommand(name, params))->sendAndRelease(); }

void LuaController::backCMD(Text name, Dictionary* result) {
    if (result) m_results->setObject(result, name);
}

}

/*
 * Registers store views, mostly for offers that are already in the global data. `offerOfType`
 * picks an offer by its type, and helpers add what the views need besides it, such as rewards, an
 * end time or payment channels. These additions go into shared data before the view is created and
 * stay there afterwards. An offer can be null, so the helpers check it before they write to it.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/model/store/FirstPayInfo.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/view/popup/store/gold/ActivityBox.h"
#include "Classes/view/popup/store/gold/GoldExchangeCells.h"
#include "Classes/view/popup/store/gold/OfferPanels.h"
#include "Classes/view/popup/store/gold/RechargeACTVCell.h"
#include "Classes/view/popup/store/gold/RechargePopupView.h"
#include "Classes/view/popup/store/mall/ToolCell.h"
#include "engine/device/Json.h"

namespace game {

namespace {
/// Returns the first offer of this type, or null.
GoldExchangeItem* offerOfType(const std::string& type) {
    for (const auto& [id, offer] : data()->exchangeItems)
        if (offer->type == type) return offer;
    return nullptr;
}

GoldExchangeItem* ofEvent() { return offerOfType("3"); }

/// Returns a sample record that contains rewards under this key.
Dictionary* rewardsAs(const char* key) {
    // One record serves both the monthly card and the first payment, which differ only in the key
    // of the rewards.
    return rowOf(
        {{"count", 30}, {key, Json::parse(R"([{"type": 5, "num": 150}, {"type": 7, "value": {"id": 200203, "num": 2}}])").toObject()}});
}

GoldExchangeItem* card() { return offerOfType("4"); }

GoldExchangeItem* cardWithRewards() {
    GoldExchangeItem* offer = card();
    // The record is stored under the id of the offer and takes the place of a former one. Without
    // an offer nothing is stored, and the caller gets null.
    if (offer) data()->monthCards[offer->id] = adopt(new MonthCardInfo(rewardsAs("reward")));
    return offer;
}

Node* runningCard() {
    constexpr int timeLeft = 9 * 3600;
    GoldExchangeItem* offer = card();
    // Nine hours are 32400 seconds. The end is written to the shared offer itself, so it remains
    // after the view is created.
    if (offer) offer->monthcardend = now() + timeLeft;
    return GoldExchangeMonthCardCell::create(offer);
}

Node* firstPayRewards() {
    data()->firstPayInfo.parse(rewardsAs("firstPayReward"));
    return GoldFirstPayView::create();
}

void advertise(const GoldExchangeItem* offer) {
    // The offer is passed on through this id in the global data, because neither
    // `RechargeACTVCell` nor `ActivityBox` gets it as an argument. Without an offer the former id
    // stays.
    if (offer) data()->popupId = offer->id;
    events()->setShowPopupInfo(false);
}

Node* advertisement(const GoldExchangeItem* offer) {
    advertise(offer);
    return RechargeACTVCell::create(RechargeACTVCell::OfferBox);
}

Node* advertisingIcon() {
    advertise(ofEvent());
    return ActivityBox::create();
}

Node* waysToPay() {
    // `channels()` gives access to the list itself, so this replaces the channels before the view
    // is created.
    RechargePopupView::channels() = {{1, "icon_gem,PIN"}, {2, "icon_mail,SMS"}};
    return RechargePopupView::create(offerOfType("1"), "GoldExchangeView");
}

Node* chest() {
    constexpr int id = 200502;
    ToolController* items = ToolController::getInstance();
    // Contents that are already known are kept, so the sample is added only when this chest has
    // none.
    if (!items->findToolRewards(id)) {
        Array *rewards = Array::create(), *chests = Array::create();
        // The plus sign turns the enumerator into a plain integer for the record.
        rewards->addObject(rowOf({{"type", +REWARD_GOODS}, {"value", rowOf({{"id", 200203}, {"num", 3}})}}));
        rewards->addObject(rowOf({{"type", +REWARD_WOOD}, {"value", 20000}}));
        chests->addObject(rowOf({{"id", id}, {"reward", rewards}}));
        items->initToolReward(rowOf({{"store", chests}}));
    }
    return ToolCell::create(id);
}

constexpr bool dialog = true;
const ViewEntry<GoldExchangeAtvView> s_event("GoldExchangeAtvView", [] { return GoldExchangeAtvView::create(ofEvent(), 0); });
const ViewEntry<GoldExchangeFirstPayCell> s_firstPay("GoldExchangeFirstPayCell",
                                                     [] { return GoldExchangeFirstPayCell::create(ofEvent(), 1); });
const ViewEntry<GoldFirstPayView> s_firstPayRewards("GoldFirstPayView", &firstPayRewards);
// Both names open the same class, and only the flag tells them apart.
const ViewEntry<MonthCardAdvertisingCell> s_cards[] = {
    {"MonthCardAdvertisingCell", [] { return MonthCardAdvertisingCell::create(cardWithRewards(), true); }},
    {"MonthCardSaleActView", [] { return MonthCardAdvertisingCell::create(cardWithRewards(), false); }},
};
const ViewEntry<MonthCardBuyView> s_card("MonthCardBuyView", [] { return MonthCardBuyView::create(cardWithRewards(), false, nullptr); });
const ViewEntry<GoldExchangeMonthCardCell> s_runningCard("GoldExchangeMonthCardCell", &runningCard);
const ViewEntry<RechargeACTVCell> s_advertisement(
    "RechargeACTVCell", [] { return advertisement(ofEvent()); }, dialog);
const ViewEntry<RechargeACTVCell> s_advertisedCard(
    "RechargeACTVCell.monthlyCard", [] { return advertisement(card()); }, dialog);
const ViewEntry<ActivityBox> s_advertisingIcon("ActivityBox", &advertisingIcon);
const ViewEntry<RechargePopupView> s_waysToPay("RechargePopupView", &waysToPay);
const ViewEntry<ToolCell> s_chest("ToolCell", &chest, dialog);
}

}

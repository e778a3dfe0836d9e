/*
 * Handles the push about payments and the push with new exchange offers. A payment push either
 * carries the result of a purchase, which goes to `payParseData` before the payment page is
 * closed, or just a new gold balance. Offers get their display texts, are stored and are then
 * announced to the views.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "engine/device/Shell.h"

// Handlers of the named pushes about purchases and offers.

namespace game {

namespace {
// Gets the Java object through its static `getInstance` and calls `removeWebView` on it. If the
// first call yields no object, nothing more happens.
void closePaymentPage() {
    constexpr const char* shell = "org/dro/VEK/ZD";
    ShellValue found;
    Shell::call(shell, "getInstance", "()Lorg/dro/VEK/ZD;", {}, &found);
    const auto* instance = std::get_if<Ref<Object>>(&found);
    if (instance && *instance) Shell::callOn(*instance, shell, "removeWebView", "()V");
}

struct PayPush {
    static void handleResponse(Dictionary* push) {
        Dictionary* params = paramsOrEmpty(push);
        // A push with both keys takes only this branch, because `payParseData` reads the gold from
        // the same dictionary.
        if (params->has("buy_gold_pack")) {
            CCCommonUtils::payParseData(params);
            closePaymentPage();
        } else if (params->has("gold")) {
            data()->playerInfo.gold = params->intForKey("gold");
            post("city_resources_update");
        }
    }
};

/// Adds the display texts of the name and the gold to an offer.
void putIntoWords(Dictionary* offer) {
    if (offer->has("nameId")) fill(offer, {{"name", lang(offer->stringForKey("nameId"))}});
    if (offer->has("gold_doller_num")) fill(offer, {{"gold_doller", CC_CMDITOA(offer->intForKey("gold_doller_num"))}});
}

struct GoldExchangePush {
    static void handleResponse(Dictionary* push) {
        const Array* offers = paramsOrEmpty(push)->arrayForKey("exchange");
        // The texts are added before `storeAll`, so the offers are complete when they are stored
        // and announced.
        for (unsigned i = 0; offers && i < offers->count(); ++i)
            if (Dictionary* offer = offers->dictAt(i)) putIntoWords(offer);
        GoldExchangeItem::storeAll(offers);
        post("GoldExchange.Change");
    }
};

const PushEntry s_pay("push.pay", &PayPush::handleResponse);
const PushEntry s_offers("exchange.new", &GoldExchangePush::handleResponse);
}

}

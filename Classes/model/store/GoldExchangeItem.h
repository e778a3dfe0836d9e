#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A pack of gold or another offer for money.
class GoldExchangeItem : public Object {
public:
    explicit GoldExchangeItem(Dictionary* data);

    /// Returns the offer with this id from the model, or null. A new list from the server replaces all objects, so a screen must hold a
    /// `Ref` to the offer that it shows.
    static GoldExchangeItem* find(const std::string& id);
    /// Returns the offer with this id if it is still for sale, or else null.
    static const GoldExchangeItem* findForSale(const std::string& id);
    /// Adds an offer to the model, in place of the one with the same id.
    static void store(Dictionary* row);
    static void storeAll(const Array* rows);
    /// Replaces all offers of the model. `saleBought` stays set until the new list counts the purchase: the server may not know of the
    /// payment yet.
    static void replaceAll(const Array* rows);

    bool isLimited() const { return type == "3"; }
    bool isMonthCard() const { return type == "4"; }
    /// Returns whether the time of a limited offer is over.
    bool hasEnded() const;
    /// Returns the name of the offer. If the server has sent a text id as the name, returns its text.
    std::string title() const;
    /// Returns the seconds that the countdown shows. If `time` is set, the countdown restarts every `time` hours.
    int shownSecondsLeft() const;
    /// Returns the fields, separated by commas, for Lua scripts.
    std::string toString() const;

    std::string id, type;  // `type`: "1" and "2" for packs of gold, "3" for a limited time, "4" and "5" for monthly cards
    std::string name, nameId, product_id, beforePayId;
    std::string gold_doller, name_doller, gold_doller_num;  // the gold and the bonus as display texts, and the gold as a number
    std::string dollar, showPrice, price;
    std::string gift, item, equipment;  // "id;count|…"
    std::string percent, popup_image, md5;
    std::string lasBuyTime, dollarLast, dollarTotal, cntTotal;
    int start = 0, end = 0, time = 0;
    bool bought = false, saleBought = false;
    bool extraFlag = false;  // the player may buy the offer as a gift
    int popup = 0, priceValue = 0, limitType = 0, payDatadollar = 0, canbuycode = 0, monthcardend = 0;
    int ori_dollar = 0, pay_dollar = 0, ori_rmb = 0, pay_rmb = 0;  // in hundredths of the currency
    /// The store shows a pack of gold only if `showOn` is true and the castle's level is between `showMinLevel` and `showMaxLevel`.
    bool showOn = false;
    int showMinLevel = 0, showMaxLevel = 0;
};

}

#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A pack of gold or another offer for money.
class GoldExchangeItem : public Object {
public:
    explicit GoldExchangeItem(Dictionary* data);

    /// In the model; null when there is none. A new list replaces all records, so whoever shows one holds a count of it.
    static GoldExchangeItem* find(const std::string& id);
    /// Into the model, in place of the pack with the same id.
    static void store(Dictionary* row);
    static void storeAll(const Array* rows);

    bool isLimited() const { return type == "3"; }
    bool isMonthCard() const { return type == "4"; }
    /// The name, which some servers send as a text id.
    std::string title() const;
    /// What a countdown shows: with `time`, it begins anew every so many hours.
    int shownSecondsLeft() const;
    /// For the scripts.
    std::string toString() const;

    std::string id, type;  // "1" and "2" packs of gold, "3" for a limited time, "4" and "5" cards for a month
    std::string name, nameId, product_id, beforePayId;
    std::string gold_doller, name_doller, gold_doller_num;  // gold and what is added, as texts to show; the plain number
    std::string dollar, showPrice, price;
    std::string gift, item, equipment;  // "id;count|…"
    std::string percent, popup_image, md5;
    std::string lasBuyTime, dollarLast, dollarTotal, cntTotal;
    int start = 0, end = 0, time = 0;
    bool bought = false, saleBought = false;
    bool extraFlag = false;  // it may be bought as a gift
    int popup = 0, priceValue = 0, limitType = 0, payDatadollar = 0, canbuycode = 0, monthcardend = 0;
    int ori_dollar = 0, pay_dollar = 0, ori_rmb = 0, pay_rmb = 0;  // hundredths
    /// Whether the store shows it, and between which levels of the castle.
    bool showOn = false;
    int showMinLevel = 0, showMaxLevel = 0;
};

}

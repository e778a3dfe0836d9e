/*
 * Turns the server's rows into offers and keeps them in the model's map `exchangeItems`, with the
 * offer's id as the key. Each row reaches the map through `store`, which builds a new object from
 * it; `storeAll` repeats this for a list, and `replaceAll` empties the map first and then carries
 * `saleBought` over from the old objects. Lookups go through `find`, to which `findForSale` adds
 * the conditions of a sale. The remaining methods derive texts and remaining seconds from the
 * stored fields and the current time.
 */
#include "Classes/model/store/GoldExchangeItem.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/quickLogin.h"

namespace game {

// Two tables pair the keys of the row with members, so a further plain field needs only one more
// entry. A key that the row lacks leaves the member's default from the header.
GoldExchangeItem::GoldExchangeItem(Dictionary* data) {
    const std::pair<const char*, std::string*> texts[] = {{"id", &id},
                                                          {"type", &type},
                                                          {"name", &name},
                                                          {"nameId", &nameId},
                                                          {"product_id", &product_id},
                                                          {"beforePayId", &beforePayId},
                                                          {"gold_doller", &gold_doller},
                                                          {"name_doller", &name_doller},
                                                          {"gold_doller_num", &gold_doller_num},
                                                          {"dollar", &dollar},
                                                          {"showPrice", &showPrice},
                                                          {"price", &price},
                                                          {"gift", &gift},
                                                          {"item", &item},
                                                          {"equipment", &equipment},
                                                          {"percent", &percent},
                                                          {"popup_image", &popup_image},
                                                          {"md5", &md5},
                                                          {"lasBuyTime", &lasBuyTime},
                                                          {"dollarLast", &dollarLast},
                                                          {"dollarTotal", &dollarTotal},
                                                          {"cntTotal", &cntTotal}};
    // The key "price" is in both tables: `price` keeps the text and `priceValue` the number.
    const std::pair<const char*, int*> numbers[] = {{"start", &start},
                                                    {"end", &end},
                                                    {"time", &time},
                                                    {"popup", &popup},
                                                    {"price", &priceValue},
                                                    {"limitType", &limitType},
                                                    {"payDatadollar", &payDatadollar},
                                                    {"canbuycode", &canbuycode},
                                                    {"monthcardend", &monthcardend},
                                                    {"ori_dollar", &ori_dollar},
                                                    {"pay_dollar", &pay_dollar},
                                                    {"ori_rmb", &ori_rmb},
                                                    {"pay_rmb", &pay_rmb}};
    for (const auto& [key, member] : texts) take(data, key, *member);
    for (const auto& [key, member] : numbers) take(data, key, *member);
    take(data, "bought", bought);
    // This must follow the loops, which fill `type` and `time`. With 0, `shownSecondsLeft` counts
    // a limited offer down to its end without restarting.
    if (type == "3") time = 0;

    std::vector<std::string> condition;
    CCCommonUtils::splitString(data->stringForKey("showCondition"), "|", condition);
    // Guarantees three pieces, so that the indexes below are valid even if the condition is short
    // or missing. For example, "1|5|30" shows the offer for castle levels 5 to 30.
    condition.resize(3);
    showOn = condition[0] == "1";
    showMinLevel = text::toInt(condition[1]);
    showMaxLevel = text::toInt(condition[2]);
}

// Searches with `find` rather than `[]`, because `[]` would insert an empty entry for an unknown
// id, and `replaceAll` dereferences every entry.
GoldExchangeItem* GoldExchangeItem::find(const std::string& id) {
    const auto found = data()->exchangeItems.find(id);
    return found == data()->exchangeItems.end() ? nullptr : found->second.get();
}

// Only limited offers can fail the check of `hasEnded`; other types stay for sale until
// `canbuycode` or `saleBought` stops them.
const GoldExchangeItem* GoldExchangeItem::findForSale(const std::string& id) {
    const GoldExchangeItem* offer = find(id);
    if (!offer) return nullptr;
    // The store always sells the monthly card, even while an earlier one is still valid.
    const bool isForSale = offer->isMonthCard() || (offer->canbuycode == 0 && !offer->saleBought && !offer->hasEnded());
    return isForSale ? offer : nullptr;
}

// An offer that is stored again is a new object, so its `saleBought` starts as false. Only
// `replaceAll` preserves the flag.
void GoldExchangeItem::store(Dictionary* row) { data()->exchangeItems[row->stringForKey("id")] = adopt(new GoldExchangeItem(row)); }

// A null list stores nothing, and entries without a dictionary are skipped.
void GoldExchangeItem::storeAll(const Array* rows) {
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (Dictionary* row = rows->dictAt(i)) store(row);
}

void GoldExchangeItem::replaceAll(const Array* rows) {
    // Empties the map but keeps the old offers alive in `before` until the method returns, because
    // the loop below still reads their flags. With a null list, the model ends up without offers.
    const auto before = std::exchange(data()->exchangeItems, {});
    storeAll(rows);
    for (const auto& [id, offer] : data()->exchangeItems) {
        const auto old = before.find(id);
        // Suppose that the old offer was marked as bought and its `cntTotal` was 2. A new total of
        // 2 keeps the mark, and a new total of 3 clears it, since the purchase is then counted. An
        // offer without a predecessor stays unmarked.
        if (old != before.end())
            offer->saleBought = old->second->saleBought && text::toInt(offer->cntTotal) <= text::toInt(old->second->cntTotal);
    }
}

// The second `end` itself already counts as over. `start` plays no part here.
bool GoldExchangeItem::hasEnded() const { return isLimited() && end <= now(); }

std::string GoldExchangeItem::title() const {
    const std::string localised = lang(name);
    return localised.empty() ? name : localised;
}

int GoldExchangeItem::shownSecondsLeft() const {
    constexpr std::int64_t hour = 3600;
    // An `end` in the past gives 0 instead of a negative countdown.
    const int left = std::max(0, end - now());
    // With `time` 24 and 100000 seconds left, the period is 86400 seconds and the countdown shows
    // 13600. The 64-bit `hour` makes the product 64 bits wide, so a large `time` does not overflow
    // an `int`.
    return time > 0 ? static_cast<int>(left % (time * hour)) : left;
}

// The values have no keys, so a reader can tell them apart only by their position. Inserting or
// reordering fields shifts the ones that follow.
std::string GoldExchangeItem::toString() const {
    std::string line;
    for (const std::string& field : {id, type, gold_doller, dollar, name_doller, gift, item, percent, price, name, product_id})
        line += field + ",";
    for (const int field : {start, end, time, int(bought), popup, priceValue, int(saleBought)}) line += std::to_string(field) + ",";
    line += popup_image + "," + equipment;
    // `equipment` ends without a comma, so the flag brings its own. On a channel that is not
    // listed, the line has no such field.
    for (const char* channel : {channels::googlePlay, "AppStore", "tstore", "nstore", "amazon"})
        if (data()->publishChannel == channel) line += extraFlag ? ",1" : ",0";
    log::debug("%s", line.c_str());
    return line;
}

}

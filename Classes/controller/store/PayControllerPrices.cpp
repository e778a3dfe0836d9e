/*
 * Turns the price of a pack into the text that the player sees, and keeps the prices that the
 * store reports. `takeStorePrices` saves them in the user defaults under the product ids, and
 * derives a currency symbol and an exchange rate from the entry of "gold_1". On Google,
 * `getPriceText` goes through `getDollarText` to `localPrice`, which prefers the saved text and
 * otherwise converts the dollars. If neither is known, the text is in US dollars.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/GoldExchangeItem.h"

namespace game {

namespace {
constexpr const char* symbolKey = "gp_price_symbole";
constexpr const char* rateKey = "gp_price_exchange_rate";
constexpr const char* symbolBehindKey = "gp_price_symbole_back";
constexpr int standardProducts = 6;
/// The price of the product "gold_1" in dollars. Its local price gives the exchange rate.
constexpr double dollarsOfFirstProduct = 4.99;

bool paysInDollars() { return data()->isGoogle() || data()->publishChannel == "AppStore"; }
double numberOf(const std::string& decimal) { return String::create(decimal)->doubleValue(); }

/// Whether this is the id of a product. The user defaults hold prices under the product's id, so any other id could overwrite a setting.
bool isProduct(const std::string& id) {
    // The number is turned back into text and compared, so that one spelling passes: "gold_1"
    // fits, but "gold_01" does not.
    if (id.rfind("gold_", 0) == 0 && id == "gold_" + std::to_string(text::toInt(id.substr(5)))) return true;
    const auto& packs = data()->exchangeItems;
    return std::any_of(packs.begin(), packs.end(), [&](const auto& pack) { return pack.second->product_id == id; });
}

/// Removes the thousands separators from a number, and replaces its decimal separator with a point. A separator before exactly three last
/// digits separates thousands, except in currencies that have thousandths.
std::string plainNumber(std::string number, const std::string& currency) {
    static const std::set<std::string> withThousandths{"BHD", "JOD", "KWD", "LYD", "OMR", "TND"};
    number.erase(std::remove(number.begin(), number.end(), ' '), number.end());
    std::string decimals;
    const std::size_t last = number.find_last_of(",.");
    // The spaces must be gone by now, because this counts the characters after the last separator.
    // "1.234,50" has two, so ".50" is cut off and the result is "1234.50". "1,234" has three and
    // gives "1234", while "1.500" in "KWD" stays "1.500".
    if (last != std::string::npos && (number.size() - last != 4 || withThousandths.count(currency))) {
        decimals = "." + number.substr(last + 1);
        number.resize(last);
    }
    number.erase(std::remove_if(number.begin(), number.end(), [](char sign) { return sign == ',' || sign == '.'; }), number.end());
    return number + decimals;
}

void takeCurrency(std::string price) {
    constexpr const char* numeric = "0123456789,. ";
    // The store may use two kinds of no-break spaces, and in Switzerland apostrophes, to separate the thousands.
    for (const char* separator : {"\u00a0", "\u202f", "'", "\u2019"}) CCCommonUtils::StringReplace(price, separator, " ");
    const bool isSymbolBehind = price.find_first_of(numeric) == 0;
    // Spaces count as part of the number, so "9,98 €" splits into "9,98 " and "€". If the search
    // finds no border, it returns `npos`, and the minimum puts the border at the end.
    const std::size_t border = std::min(price.size(), isSymbolBehind ? price.find_first_not_of(numeric) : price.find_first_of(numeric));
    std::string number = price.substr(0, border), symbol = price.substr(border);
    if (!isSymbolBehind) std::swap(number, symbol);
    number = plainNumber(number, symbol);
    // Text on both sides, as in "$4.99 USD", leaves letters in the number. Returning here keeps
    // the earlier symbol, rate and position, which belong together.
    if (number.empty() || number.find_first_not_of("0123456789.") != std::string::npos) return;
    defaults()->setStringForKey(symbolKey, symbol);
    // "9,98 €" gives 9.98 / 4.99 = 2, so `localPrice` shows 9.99 dollars as "19.98€".
    defaults()->setFloatForKey(rateKey, static_cast<float>(numberOf(number) / dollarsOfFirstProduct));
    defaults()->setBoolForKey(symbolBehindKey, isSymbolBehind);
}

bool knowsRate() { return !defaults()->getStringForKey(symbolKey).empty() && defaults()->getFloatForKey(rateKey) > 0; }

/// Returns the price in the player's currency; "" if the store has sent neither this price nor an exchange rate.
std::string localPrice(double dollars, const std::string& productId) {
    // Without a product id, the price is converted even if the store has sent one. `getPriceText`
    // needs this for the list price, because the saved text is the price to be paid now.
    const std::string listed = productId.empty() ? "" : defaults()->getStringForKey(productId);
    if (!listed.empty() || !knowsRate()) return listed;
    const std::string symbol = defaults()->getStringForKey(symbolKey);
    const float rate = defaults()->getFloatForKey(rateKey);
    const std::string number = text::format("%.2f", dollars * rate);
    const std::string price = defaults()->getBoolForKey(symbolBehindKey) ? number + symbol : symbol + number;
    log::debug("symbole:%s,rate:%f,final:%s", symbol.c_str(), rate, price.c_str());
    return price;
}
}

int PayController::getDollarNumMulti(const GoldExchangeItem* pack, bool listPrice) const {
    if (paysInDollars()) return listPrice ? pack->ori_dollar : pack->pay_dollar;
    return listPrice ? pack->ori_rmb : pack->pay_rmb;
}

float PayController::getPayDataValue(const GoldExchangeItem* pack) const {
    // This divides integers, so the cents are dropped: 499 gives 4.0.
    const int whole = getDollarNumMulti(pack, false) / 100;
    return static_cast<float>(whole);
}

std::string PayController::getDollarTextMulti(const GoldExchangeItem* pack, bool listPrice) const {
    return text::format("%s%.2f", paysInDollars() ? "US $" : "CNY ¥", getDollarNumMulti(pack, listPrice) / 100.0);
}

std::string PayController::getDollarText(Text dollar, Text productId) const {
    constexpr int wonPerTenth = 100, rialPerDollar = 35 * 1000;
    const std::string& channel = data()->publishChannel;
    const double dollars = numberOf(dollar);
    // 4.99 dollars are 49.9 tenths, rounded up to 50, which gives "₩5000".
    if (channel == "tstore" || channel == "nstore") return text::format("₩%.f", std::ceil(dollars * 10) * wonPerTenth);
    if (channel == "cafebazaar") return CC_CMDITOA(std::llround(std::ceil(dollars) * rialPerDollar)) + "IRR";
    const std::string local = data()->isGoogle() ? localPrice(dollars, productId) : "";
    return local.empty() ? "US $" + dollar : local;
}

std::string PayController::getPriceText(const GoldExchangeItem* pack, bool listPrice) const {
    static const std::set<std::string> ownCurrency{"tstore", "nstore", "cafebazaar"};
    if (!paysInDollars() && !ownCurrency.count(data()->publishChannel)) return getDollarTextMulti(pack, listPrice);
    const auto inDollars = [](int cents) { return text::format("%.2f", cents / 100.0); };
    // Offers from the server have no price text, only a price in cents.
    if (!listPrice) return getDollarText(pack->dollar.empty() ? inDollars(pack->pay_dollar) : pack->dollar, pack->product_id);
    // With a local price for the product but no rate, the list price could only appear in dollars,
    // beside a price in the local currency. The empty text avoids that mixture.
    const bool isOnlyNewKnown = data()->isGoogle() && !knowsRate() && !defaults()->getStringForKey(pack->product_id).empty();
    return isOnlyNewKnown ? "" : getDollarText(inDollars(pack->ori_dollar), "");
}

void PayController::takeStorePrices(Text list) {
    // An empty list makes the game forget the standard products' prices and the rate; saved prices
    // of other packs stay. `symbolBehindKey` needs no reset, because `localPrice` reads it only
    // after `knowsRate` has succeeded.
    if (list.empty()) {
        for (int i = 1; i <= standardProducts; ++i) defaults()->setStringForKey("gold_" + std::to_string(i), "");
        defaults()->setFloatForKey(rateKey, 0);
        defaults()->setStringForKey(symbolKey, "");
    }
    for (const std::string& entry : CCCommonUtils::splitString(list, ";")) {
        const std::vector<std::string> parts = CCCommonUtils::splitString(entry, ":");
        if (parts.size() < 2 || !isProduct(parts[0])) continue;
        defaults()->setStringForKey(parts[0], parts[1]);
        if (parts[0] == "gold_1") takeCurrency(parts[1]);
    }
    defaults()->flush();
}

}

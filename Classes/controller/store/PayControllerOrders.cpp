/*
 * Keeps the receipts that the server has not confirmed on the device, so that they survive a
 * restart, and sends them again one at a time. An order is stored once, and moves to the list of
 * confirmed ids when the server has accepted it; from then on it is not stored again. Each change
 * reads the whole list, alters it and writes it back. When no stored order is left to send, the
 * store itself is asked for open purchases. Receipts of one kind go straight to the purchase
 * server over HTTP, and its answer ends the purchase.
 */
#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/quickLogin.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Json.h"

namespace game {

namespace {
// The keys, separators and order of fields describe data that is already on players' devices.
// Changing one makes the stored orders unreadable.
constexpr const char* ordersKey = "ZEBPurchaseInfoList";
constexpr const char* confirmedKey = "ZEB_PURCHASE_SUCCESSED_KEY";
constexpr const char* betweenRecords = "|*|";
constexpr const char* betweenFields = "|#|";
/// Replaces "|" inside a value, where it could form a separator.
constexpr const char* escapedBar = "{bar}";
// Seven fields are named, but a record has 10: `addOrderCache` leaves the last three empty.
// `readOrders` drops records of any other length.
enum OrderField { Kind, OrderId, Value1, Value2, Value3, Value4, Value5, FieldCount = 10 };

using Texts = std::vector<std::string>;

// Empty pieces have to be kept, because an order with empty fields must still give 10.
Texts split(const std::string& list, const char* separator) {
    Texts pieces;
    const Array* found = list.empty() ? nullptr : CCCommonUtils::split(list, separator);
    for (unsigned i = 0; found && i < found->count(); ++i) pieces.push_back(found->stringAt(i));
    return pieces;
}

std::string join(const Texts& pieces, const char* separator) {
    std::string list;
    for (std::size_t i = 0; i < pieces.size(); ++i) list += (i ? separator : "") + pieces[i];
    return list;
}

Texts replaced(Texts values, const char* pattern, const char* replacement) {
    for (std::string& value : values) CCCommonUtils::StringReplace(value, pattern, replacement);
    return values;
}

// Does not escape anything, so callers must replace "|" first. The flush keeps a receipt even if
// the game ends right afterwards.
void write(const char* key, const Texts& records) {
    defaults()->setStringForKey(key, join(records, betweenRecords));
    defaults()->flush();
}

/// Returns the stored orders, the newest first, without damaged ones.
std::vector<Texts> readOrders() {
    std::vector<Texts> orders;
    for (const std::string& record : split(defaults()->getStringForKey(ordersKey), betweenRecords)) {
        // Split first and restore the bars afterwards. A value "a|#|b" is stored as
        // "a{bar}#{bar}b"; restored too early, it would fall into two fields.
        const Texts fields = split(record, betweenFields);
        if (fields.size() == FieldCount) orders.push_back(replaced(fields, escapedBar, "|"));
    }
    return orders;
}

void writeOrders(const std::vector<Texts>& orders) {
    Texts records;
    for (const Texts& order : orders) records.push_back(join(replaced(order, "|", escapedBar), betweenFields));
    write(ordersKey, records);
}

Texts readConfirmed() { return replaced(split(defaults()->getStringForKey(confirmedKey), betweenRecords), escapedBar, "|"); }

// The predicate holds a reference to `orderId`, so it must not outlive that string.
auto hasId(const std::string& orderId) {
    return [&orderId](const Texts& order) { return order[OrderId] == orderId; };
}
}

void PayController::addOrderCache(Text kind, Text orderId, Text value1, Text value2, Text value3, Text value4, Text value5) {
    std::vector<Texts> orders = readOrders();
    // The store may report the same purchase again. An order that is confirmed or already waiting
    // is not added a second time.
    if (checkPurchaseSuccessed(orderId) || std::any_of(orders.begin(), orders.end(), hasId(orderId))) return;
    orders.insert(orders.begin(), Texts{kind, orderId, value1, value2, value3, value4, value5, "", "", ""});
    writeOrders(orders);
}

void PayController::removeOrderCache(Text orderId) {
    std::vector<Texts> orders = readOrders();
    orders.erase(std::remove_if(orders.begin(), orders.end(), hasId(orderId)), orders.end());
    writeOrders(orders);
}

bool PayController::checkPurchaseSuccessed(Text orderId) const {
    const Texts confirmed = readConfirmed();
    return std::find(confirmed.begin(), confirmed.end(), orderId) != confirmed.end();
}

void PayController::addToPurchaseIdList(Text orderId) {
    if (orderId.empty()) return;
    // Comes before the check below, so that a waiting copy goes away even if the id is already
    // confirmed.
    removeOrderCache(orderId);
    if (checkPurchaseSuccessed(orderId)) return;
    Texts confirmed = readConfirmed();
    confirmed.push_back(orderId);
    write(confirmedKey, replaced(confirmed, "|", escapedBar));
}

void PayController::checkPurchaseInfoList() {
    // Each call sends at most one order, and `m_sentAgain` makes the next call go on with the one
    // after it. An order of an unknown kind stays stored and delays the question to the store: if
    // it is the only one, the first call just marks it and the second call asks.
    bool metForeignKind = false;
    for (const Texts& order : readOrders()) {
        if (!m_sentAgain.insert(order[OrderId]).second) continue;
        if (sendAgain(order)) return;
        metForeignKind = true;
    }
    if (!metForeignKind) checkHistoryPurchase();
}

bool PayController::sendAgain(const Texts& order) {
    Text kind = order[Kind], id = order[OrderId], itemId = order[Value3];
    if (kind == "AppStore") {
        // The id is either a plain pack such as "9006" or a gift such as "9006_1001" with exactly
        // two parts. Others are not sent, but still count as handled.
        const Texts parts = CCCommonUtils::splitString(itemId, "_");
        if (itemId.find('_') == std::string::npos || parts.size() == 2) dealSendPayInfo(id, order[Value1], order[Value2], itemId);
    } else if (kind == "nstore") {
        sendNstoreProof(id, order[Value1], itemId);
    } else if (kind == "tstore") {
        sendTstoreProof(id, order[Value1], itemId);
    } else if (kind == "amazon") {
        sendAmazonProof(order[Value4], order[Value5], order[Value2], order[Value1], id, itemId);
    } else {
        return false;
    }
    return true;
}

void PayController::checkHistoryPurchase() {
    // The flag goes up even if the call fails, so the store is asked once until a log-in after a
    // lost connection or a log-out lowers it.
    if (!std::exchange(m_isHistoryAsked, true)) callShell("com/dro/vek/jni/Jni", "queryHistoryPurchase", {});
}

// Reads the copy on the device, because `m_itemId` is empty after a restart.
bool PayController::mayHaveBought(Text packId) const { return !m_isHistoryAsked && packId == defaults()->getStringForKey("catch_item_id"); }

// Receipts that go to the purchase server

void PayController::dealSendPayInfo(Text, Text receipt, Text productId, Text packId) {
    constexpr int channel = 21201;
    const std::string& uid = data()->playerInfo.uid;
    const std::pair<const char*, std::string> query[] = {{"channel", std::to_string(channel)},
                                                         {"login_channel", std::to_string(channel)},
                                                         {"uid", uid},
                                                         {"openid", defaults()->getStringForKey(quickLogin::openId)},
                                                         {"region", defaults()->getStringForKey(quickLogin::region)},
                                                         {"deviceType", "IOS"},
                                                         {"origin", "2000"},
                                                         {"receipt", receipt},
                                                         {"appOrderID", makeOrderId(channel, uid)},
                                                         {"productid", productId},
                                                         {"itemid", packId}};
    Texts pairs;
    // Encoding keeps characters such as "&" or "=" in a receipt from breaking the query.
    for (const auto& [name, value] : query) pairs.push_back(name + ("=" + HttpClient::encode(value)));
    const Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setRequestType(HttpRequest::Type::Post);
    request->setUrl(Settings::get("pay", Settings::get("web")) + "/ios/payCallback?" + join(pairs, "&"));
    request->setTag("error_report");
    request->setResponseCallback(this, &PayController::onGetPayInfoResult);
    HttpClient::getInstance()->send(request);
}

void PayController::onGetPayInfoResult(HttpClient*, HttpResponse* response) {
    if (!response) return;
    setItemId("");
    m_donateUID.clear();
    m_payState = Idle;
    if (response->getResponseData().empty()) return;
    // An answer without "code" counts as a failure, because the default is 1. Code 0 shows the
    // success text; otherwise the server's "msg" is shown, or "wrong" if there is none.
    const Json answer = Json::parse(response->getResponseData(), "the purchase server's answer");
    showHint(answer.getInt("code", 1) == 0 ? lang(texts::purchaseSuccessful) : answer.getString("msg", "wrong"));
}

}

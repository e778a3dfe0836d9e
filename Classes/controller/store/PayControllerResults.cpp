#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/store/PayCommands.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/NetResult.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
// The shell's classes that consume a confirmed purchase
constexpr const char* billing = "org/dro/VEK/Payment";
constexpr const char* otherStores = "com/dro/vek/jni/Jni";

bool namesReceiver(const std::string& itemId) { return itemId.find('_') != std::string::npos; }

/// Marks the player as back from the store. Does nothing while the game is in the background, because its return to the foreground does the
/// same.
void endStay() {
    if (!data()->isInBackground) data()->isInOuterActivity = data()->isPaying = false;
}

/// Returns the server's answer to a receipt; none if `result` is null.
std::optional<int> statusOf(const NetResult* result) {
    if (!result) return {};
    if (result->getErrorCode() != NetResult::Success) return PayCommand::Refused;
    return CCCommonUtils::castDict(result->getData())->intForKey("status");
}

void onProofAnswered(const NetResult* result, const char* consumer) {
    if (result && result->getErrorCode() == NetResult::Success) {
        const Dictionary* order = CCCommonUtils::castDict(result->getData());
        Shell::call(consumer, "onConsumeCallback", "(Ljava/lang/String;I)V", {order->stringForKey("orderId"), order->intForKey("status")});
        return;
    }
    const auto* textId = result ? dynamic_cast<String*>(result->getData()) : nullptr;
    const std::string reason = textId ? lang(textId->text()) : "";
    YesNoDialog::showYesDialog(reason.empty() ? "Unknow Error!" : reason);
}
}

// Results from the stores

void PayController::onPayCallback(int code, Text) {
    constexpr int firstKnown = 1, cancelled = 3, lastKnown = 4;
    // Ignore results that no running purchase awaits, except cancellations: some stores open without setting the state to `Running`, and
    // their cancelled purchases have to be reset, too.
    if (code != cancelled && (m_payState == Idle || m_payState == Answered)) return;
    m_lastResult = code;
    if (code == cancelled)
        onPayCancel();
    else
        setPayState(m_payState == Cancelled ? Idle : Answered);
    if (code >= firstKnown && code <= lastKnown) payForGoldFinished();
}

void PayController::payForGoldFinished() {
    const Ref<Callback> callback = std::exchange(m_callback, nullptr);
    if (!callback) return;
    callback->setObject(Integer::create(m_lastResult));
    callback->execute();
}

void PayController::onPayCancel() {
    m_payState = Idle;
    m_atStore.reset();
    endStay();
}

void PayController::onPayFailed(int code) {
    data()->isInOuterActivity = false;
    onPayCancel();
    if (code == failedVisibly) post("pay_failed");
}

void PayController::showErrorDialog() {
    const std::string store = data()->isGoogle() ? "Google" : data()->publishChannel;
    if (!store.empty()) YesNoDialog::showYesDialog(lang(texts::purchaseFailed, store));
}

void PayController::callPaymentCheck(Text orderId, Text purchaseTime, Text productId, Text signData, Text signature) {
    // The purchase in the store is complete. Allow the next one now, because the server may never answer.
    m_payState = Idle;
    const std::string itemId = packOf(productId);
    setGoldExchangeSaleBoughtFlag(itemId);
    sendProof(new PayCommand("pay", orderId, itemId,
                             {{"orderId", orderId},
                              {"productId", productId},
                              {"purchaseTime", purchaseTime},
                              {"signData", signData},
                              {"signature", signature},
                              {"itemId", itemId}}),
              billing);
}

void PayController::callPaymentTstoreSendGoods(Text txid, Text signdata, Text itemId) {
    defaults()->setStringForKey("tstore_txid_cache", txid);
    defaults()->setStringForKey("tstore_receipt_cache", signdata);
    defaults()->setStringForKey("catch_item_id", itemId);
    setGoldExchangeSaleBoughtFlag(itemId);
    addOrderCache("tstore", txid, signdata, "", itemId, "", "");
    sendTstoreProof(txid, signdata, itemId);
}

void PayController::callPaymentNstoreSendGoods(Text paymentSeq, Text nonce, Text itemId) {
    addOrderCache("nstore", paymentSeq, nonce, "", itemId, "", "");
    setGoldExchangeSaleBoughtFlag(itemId);
    sendNstoreProof(paymentSeq, nonce, itemId);
}

void PayController::callPaymentCafebazaarSendGoods(Text orderId, Text purchaseToken, Text sku, Text itemId) {
    setGoldExchangeSaleBoughtFlag(itemId);
    sendProof(
        new PayCommand("pay.android", orderId, itemId,
                       {{"itemId", itemId}, {"orderId", orderId}, {"purchaseToken", purchaseToken}, {"sku", sku}, {"pf", "cafebazaar"}}),
        otherStores);
}

void PayController::callPaymentTencentSendGoods(Text orderId, Text openid, Text itemId) {
    setGoldExchangeSaleBoughtFlag(itemId);
    sendProof(
        new PayCommand("pay.android", orderId, itemId, {{"itemId", itemId}, {"orderId", orderId}, {"openid", openid}, {"pf", "tencent"}}),
        otherStores);
}

void PayController::callPaymentAmazonSendGoods(Text productType, Text purchaseTime, Text sku, Text amazonUserId, Text orderId,
                                               Text itemId) {
    const std::string item = itemId.empty() ? packOf(sku) : itemId;
    addOrderCache("amazon", orderId, amazonUserId, sku, item, productType, purchaseTime);
    if (!namesReceiver(item)) setGoldExchangeSaleBoughtFlag(item);
    sendAmazonProof(productType, purchaseTime, sku, amazonUserId, orderId, item);
}

void PayController::callPaymentIOSSendGoods(Text orderId, Text receipt, Text productId, Text itemId) {
    std::string item = itemId.empty() ? packOf(productId) : itemId;
    addOrderCache("AppStore", orderId, receipt, productId, item, "", "");
    if (namesReceiver(item)) {
        const std::vector<std::string> parts = CCCommonUtils::splitString(item, "_");
        if (parts.size() >= 2) {
            item = parts[0];
            m_donateUID = parts[1];
        }
        if (m_donateUID.empty()) return;
    } else if (m_donateUID.empty()) {
        setGoldExchangeSaleBoughtFlag(item);
    }
    dealSendPayInfo(orderId, receipt, productId, item);
}

void PayController::setGoldExchangeSaleBoughtFlag(Text packId, bool) {
    const auto isBuying = [&packId](const std::optional<Purchase>& purchase) { return purchase && purchase->packId == packId; };
    // Do not mark a gift, or an offer whose goods have arrived before: no later list would count the purchase and end the mark.
    if (!m_donateUID.empty() || !(isBuying(m_atStore) || isBuying(m_paid))) return;
    GoldExchangeItem* pack = GoldExchangeItem::find(packId);
    if (pack && pack->isLimited()) pack->saleBought = true;
}

std::string PayController::packOf(Text productId) const {
    const std::string kept = m_itemId.empty() ? defaults()->getStringForKey("catch_item_id") : m_itemId;
    std::vector<std::string> fitting;
    for (const auto& [id, pack] : data()->exchangeItems)
        if (pack->product_id == productId) fitting.push_back(id);
    return fitting.empty() || std::count(fitting.begin(), fitting.end(), kept) ? kept : fitting.front();
}

// Sending receipts to the server

void PayController::sendTstoreProof(Text txid, Text signdata, Text itemId) {
    sendProof(new PayCommand("pay.tstore", txid, itemId, {{"txid", txid}, {"signdata", signdata}}), otherStores);
}

void PayController::sendNstoreProof(Text paymentSeq, Text nonce, Text itemId) {
    sendProof(new PayCommand("pay.android", paymentSeq, itemId,
                             {{"itemId", itemId}, {"orderId", paymentSeq}, {"nonce", nonce}, {"paymentSeq", paymentSeq}, {"pf", "nstore"}}),
              otherStores);
}

void PayController::sendAmazonProof(Text productType, Text purchaseTime, Text sku, Text amazonUserId, Text orderId, Text itemId) {
    const bool isGift = namesReceiver(itemId);
    const std::vector<std::string> parts = CCCommonUtils::splitString(itemId, "_");
    if (isGift && parts.size() != 2) return;
    auto* command = new PayCommand("pay.amazon", orderId, itemId,
                                   {{"productType", productType},
                                    {"purchaseTime", purchaseTime},
                                    {"sku", sku},
                                    {"amazonUserId", amazonUserId},
                                    {"orderId", orderId},
                                    {"itemId", isGift ? parts[0] : itemId}});
    if (isGift) command->putParam("toUID", parts[1]);
    sendProof(command, otherStores);
}

/// Sends a receipt to the server. The answer must not change `m_payState`, because the next purchase may be running by then.
void PayController::sendProof(PayCommand* command, const char* consumer) {
    // The store also reports purchases of earlier sessions, whose goods may have arrived long ago.
    if (m_atStore) m_paid = std::exchange(m_atStore, std::nullopt);
    setPayState(Idle);
    const auto answered = [this, consumer, packId = command->getPackId()](Object* answer) {
        const auto* result = dynamic_cast<NetResult*>(answer);
        const std::optional<int> status = statusOf(result);
        // If the phone has ended the game during the purchase, only this answer shows that new goods are coming.
        if (status == PayCommand::Delivered && !m_paid) m_paid.emplace(packId);
        if (status == PayCommand::Refused) m_paid.reset();
        onProofAnswered(result, consumer);
    };
    command->sendAndRelease(Outcome().granted(answered).failed(answered));
}

}

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/command/store/PayCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/net/NetResult.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/gold/FreeListView.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
// The shell's classes that consume a confirmed purchase
constexpr const char* billing = "org/dro/VEK/Payment";
constexpr const char* otherStores = "com/dro/vek/jni/Jni";

enum Status { Delivered = 0, Invalid = 1, DeliveredBefore = 2 };

bool namesReceiver(const std::string& itemId) { return itemId.find('_') != std::string::npos; }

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

/// True when this was the player's first purchase.
bool takeTotals(Dictionary* result) {
    PlayerInfo& player = data()->playerInfo;
    const bool hadPaid = player.payTotal > 0;
    take(result, "gold", player.gold);
    take(result, "payTotal", player.payTotal);
    if (UIComponent::exists()) UIComponent::getInstance()->updateGold(player.gold);
    return !hadPaid && player.payTotal > 0;
}

void markBought(GoldExchangeItem& pack) {
    pack.bought = true;
    if (pack.type != "5") return;
    Ref<MonthCardInfo>& card = data()->monthCards[pack.id];
    if (!card) card = adopt(new MonthCardInfo(rowOf({{"itemId", pack.id}})));
    card->buyCard();
}

void showGoods(Dictionary* result, const std::string& itemId, bool closesPopups) {
    PopupViewController* popups = PopupViewController::getInstance();
    Array* rewards = result->arrayForKey("reward");
    if (rewards || closesPopups) popups->removeAllPopupView();
    if (rewards) {
        popups->addPopupView(FreeListView::create(itemId));
        RewardController::getInstance()->retReward(rewards, true);
    }
    post("pay_return", String::create(itemId));
    if (Dictionary* next = result->dictForKey("exchange")) GoldExchangeItem::store(next);
    post("GoldExchange.Change");
}

void report(Dictionary* result, const std::string& itemId) {
    // A server that delivers by mail names no cost: taking that mail reports the purchase.
    if (result->has("cost")) AppLibHelper::sendPayLog(result->stringForKey("cost"), itemId);
    for (const char* event : {"first_pay", "first_pay_today"})
        if (result->has(event)) AppLibHelper::sendAdjustTrack(event);
    if (result->has("repay_add")) RepayController::getInstance()->addPoint(result->intForKey("repay_add"));
}

void tellReceiver(const Dictionary* gift, const std::string& itemId, const std::string& packName) {
    constexpr int giftMail = 10;
    if (gift->has("receiverName"))
        MailController::getInstance()->sendMail(gift->stringForKey("receiverName"), "", lang("101005", packName), "", "", false, giftMail);
    if (gift->longForKey("sendTime") > 0 && gift->has("receiverId"))
        LuaController::getInstance()->updateExchangeGiftInfo(gift->stringForKey("receiverId"), itemId,
                                                             gift->doubleForKey("sendTime") / 1000);
    LuaController::toSelectUser(itemId, false, 0);
}
}

// What the stores tell

void PayController::onPayCallback(int code, Text) {
    constexpr int firstKnown = 1, cancelled = 3, lastKnown = 4;
    if (m_payState == Idle || m_payState == Answered) return;
    m_lastResult = code;
    m_payState = m_payState == Cancelled ? Idle : Answered;
    if (code < firstKnown || code > lastKnown) return;
    if (code == cancelled) onPayCancel();
    payForGoldFinished();
}

void PayController::payForGoldFinished() {
    const Ref<Callback> callback = std::exchange(m_callback, nullptr);
    if (!callback || !callback->takesObject()) return;
    callback->setObject(Integer::create(m_lastResult));
    callback->execute();
}

void PayController::onPayFailed(int code) {
    data()->isInOuterActivity = false;
    m_payState = Idle;
    if (code == failedVisibly) post("pay_failed");
}

void PayController::showErrorDialog() {
    const std::string store = data()->isGoogle() ? "Google" : data()->publishChannel;
    if (!store.empty()) YesNoDialog::showYesDialog(lang("101296", store));
}

void PayController::callPaymentCheck(Text orderId, Text purchaseTime, Text productId, Text signData, Text signature) {
    // The store is done. The server may never answer, so the next purchase does not wait for it.
    m_payState = Idle;
    const std::string itemId = m_itemId.empty() ? keptItemId() : m_itemId;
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
    UserDefaults* defaults = UserDefaults::sharedUserDefault();
    defaults->setStringForKey("tstore_txid_cache", txid);
    defaults->setStringForKey("tstore_receipt_cache", signdata);
    defaults->setStringForKey("catch_item_id", itemId);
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
    const std::string item = itemId.empty() ? keptItemId() : itemId;
    addOrderCache("amazon", orderId, amazonUserId, sku, item, productType, purchaseTime);
    if (!namesReceiver(item)) setGoldExchangeSaleBoughtFlag(item);
    sendAmazonProof(productType, purchaseTime, sku, amazonUserId, orderId, item);
}

void PayController::callPaymentIOSSendGoods(Text orderId, Text receipt, Text productId, Text itemId) {
    std::string item = itemId.empty() ? keptItemId() : itemId;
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
    GoldExchangeItem* pack = GoldExchangeItem::find(packId);
    if (pack && pack->isLimited()) pack->saleBought = true;
}

std::string PayController::keptItemId() const { return UserDefaults::sharedUserDefault()->getStringForKey("catch_item_id"); }

// To the server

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

/// The answer leaves the state alone: by then the next purchase may be running.
void PayController::sendProof(PayCommand* command, const char* consumer) {
    m_payState = Idle;
    command->setCallback(Callback::create([consumer](Object* result) { onProofAnswered(dynamic_cast<NetResult*>(result), consumer); }));
    command->sendAndRelease();
}

// What the server tells

bool PayController::payParseData(Dictionary* result) {
    const int status = result->intForKey("status");
    const std::string orderId = result->stringForKey("orderId"), itemId = result->stringForKey("itemId");
    if (status == Invalid) {
        removeOrderCache(orderId);
        if (GoldExchangeItem* pack = GoldExchangeItem::find(itemId)) pack->saleBought = false;
        YesNoDialog::showYesDialog(lang("E100002"));
        return true;
    }
    if (status != Delivered && status != DeliveredBefore) return false;
    addToPurchaseIdList(orderId);
    if (status == DeliveredBefore) return true;

    const bool isFirst = takeTotals(result), isGift = result->boolForKey("exchangegift");
    if (!isGift) setGoldExchangeSaleBoughtFlag(itemId);
    std::string packName;
    if (GoldExchangeItem* pack = GoldExchangeItem::find(itemId)) {
        packName = pack->title();
        if (!isGift) markBought(*pack);
        showGoods(result, itemId, isFirst && !isGift);
    }
    report(result, itemId);
    if (isGift && !packName.empty()) tellReceiver(CCCommonUtils::castDict(result->objectForKey("exchangeto")), itemId, packName);
    if (isGift || !result->has("google_code")) YesNoDialog::showYesDialog(lang(isGift ? "101004" : "E100010"));
    return true;
}

}

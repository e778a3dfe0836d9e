#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace engine {
class HttpClient;
class HttpResponse;
}

namespace game {

class GoldExchangeItem;
class PayCommand;

/// Controller of purchases for money: starts them in the shell's store, sends the store's receipts to the server until they are confirmed,
/// and formats the prices.
class PayController : public Object {
public:
    using Text = const std::string&;
    enum State { Idle = 0, Running = 1, Answered = 2, Cancelled = 3 };
    /// The store's code for a failure that the game shows to the player.
    static constexpr int failedVisibly = -1;

    static PayController* getInstance();
    /// Returns the id of the player who is logged in; "" before. Thread-safe.
    static std::string getUserUid();

    virtual int getPayState() const { return m_payState; }
    virtual void setPayState(int state);
    virtual std::string getOrderId() const { return m_orderId; }
    virtual std::string getProductId() const { return m_productId; }
    virtual std::string getGross() const { return m_gross; }
    virtual std::string getAmount() const { return m_amount; }
    virtual std::string getCurrency() const { return m_currency; }
    virtual std::string getDescription() const { return m_description; }
    virtual std::string getProductType() const { return m_productType; }
    virtual std::string getDonateUID() const { return m_donateUID; }

    // Starting a purchase, in PayController.cpp
    void initGoogle();
    /// Does nothing: no supported store needs a list of product ids.
    void initAppstorePurchase(const std::vector<std::string>& /*productIds*/) {}
    void callPayment(const GoldExchangeItem* pack, Text source);
    void callPaymentToFriend(const GoldExchangeItem* pack, Text uid);
    void payWithGoogle(Text productId, Text region, Text uid, Text channel, Text gold, Text money, Text packId, Text level, Text vipLevel);
    void payWithYingYongBao(Text packId, Text productId, Text amount, Text region, Text uid, Text name, Text level, Text channel,
                            Text orderId);
    void payGoogle(Text productId, Callback* callback);
    void payNorrow(Text packId, Text dollar, Text gold, Text source, Text channel);
    void payForGold(int gold, Text gross, Text currency, Callback* callback);
    void pay(Text productId, Text amount, Text gross, Text currency, Text description, Callback* callback);
    void payAndroid(Text first, Text second, Text third, Text fourth);
    void payAndroidToUid(Text first, Text second, Text third, Text fourth, Text uid);
    /// Stores the id of the chosen pack on the device, for a result that arrives after a restart.
    void setItemId(Text id);

    // Prices, in PayControllerPrices.cpp. `listPrice` selects the price before the discount.
    /// Returns the price in hundredths of the currency.
    int getDollarNumMulti(const GoldExchangeItem* pack, bool listPrice) const;
    float getPayDataValue(const GoldExchangeItem* pack) const;
    bool ifHasPriceCut(const GoldExchangeItem* pack) const { return getDollarNumMulti(pack, true) > 0; }
    bool ifShowExchangeItem(const GoldExchangeItem* pack) const { return getDollarNumMulti(pack, false) > 0; }
    std::string getDollarTextMulti(const GoldExchangeItem* pack, bool listPrice) const;
    /// Returns a pack's price in the format of the player's store. The price before the discount is "" if only the present price is known
    /// in the player's currency.
    std::string getPriceText(const GoldExchangeItem* pack, bool listPrice = false) const;
    std::string getDollarText(Text dollar, Text productId) const;
    /// Saves the prices that the phone's store has sent, in the player's currency: "product:price;…".
    void takeStorePrices(Text list);

    // Results of purchases, in PayControllerResults.cpp
    void onPayCallback(int code, Text message);
    void onPayCancel();
    void onPayFailed(int code);
    void showErrorDialog();
    /// Called when the server has sent a new list of packs. It does so after each purchase, and at other times. After a purchase, posts
    /// "recharge_open_mail", so that the player is thanked.
    void noteNewPacks();
    void callPaymentCheck(Text orderId, Text purchaseTime, Text productId, Text signData, Text signature);
    void callPaymentTstoreSendGoods(Text txid, Text signdata, Text itemId);
    void callPaymentNstoreSendGoods(Text paymentSeq, Text nonce, Text itemId);
    void callPaymentCafebazaarSendGoods(Text orderId, Text purchaseToken, Text sku, Text itemId);
    void callPaymentTencentSendGoods(Text orderId, Text openid, Text itemId);
    /// `itemId` is the pack's id. For a gift, "_" and the receiver's uid follow.
    void callPaymentAmazonSendGoods(Text productType, Text purchaseTime, Text sku, Text amazonUserId, Text orderId, Text itemId);
    void callPaymentIOSSendGoods(Text orderId, Text receipt, Text productId, Text itemId);
    /// Marks a limited offer as bought, so that the player cannot pay twice before the server's new list arrives. Does nothing unless the
    /// player is buying this offer for himself now.
    void setGoldExchangeSaleBoughtFlag(Text packId, bool = true);

    // Orders that wait for the server, in PayControllerOrders.cpp
    void addOrderCache(Text kind, Text orderId, Text value1, Text value2, Text value3, Text value4, Text value5);
    void removeOrderCache(Text orderId);
    bool checkPurchaseSuccessed(Text orderId) const;
    void addToPurchaseIdList(Text orderId);
    /// Sends the newest unconfirmed order that was not sent again since the log-in. If none is left, asks the store for open purchases,
    /// once.
    void checkPurchaseInfoList();
    void checkHistoryPurchase();
    /// Returns whether the phone's store may still report a purchase of this pack: the player has last gone there for it, and the game has
    /// not asked for open purchases yet.
    bool mayHaveBought(Text packId) const;
    void dealSendPayInfo(Text orderId, Text receipt, Text productId, Text packId);

    /// Called when the player returns from the store, which may never send a result. Allows a new purchase after some seconds.
    void awaitResult();
    /// Called at log-in: sets the id that `getUserUid` returns. After a lost connection, also looks for open purchases.
    void beginLogIn();
    /// Clears the data of this session, except open purchases.
    void endLogIn();

private:
    /// A purchase from the opening of the phone's store until its goods arrive.
    struct Purchase {
        /// Creates a purchase that the server's list of packs does not count yet.
        explicit Purchase(Text pack);
        /// Returns whether the server's list of packs counts this purchase, so that its goods have arrived.
        bool isCounted() const;

        std::string buyer, packId;
        /// How often the buyer had bought the pack before.
        int timesBefore;
        /// Whether new packs have arrived while the store was still asking the player.
        bool hasNewPacks = false;
    };

    static std::string makeOrderId(int channel, Text uid);
    /// Calls a method of the shell that takes only strings. Returns false if the method is missing.
    static bool callShell(const char* type, const char* method, const std::vector<std::string>& texts);
    bool refuseWhileBusy() const;
    /// Calls a method of the shell that opens the phone's store. Returns false if the method is missing: no purchase has begun then.
    bool openStore(const char* type, const char* method, const std::vector<std::string>& texts);
    /// Thanks the player if the goods have arrived before the store's receipt or while the connection was lost. The server then does not
    /// announce new packs again.
    void thankIfDelivered();
    void leaveForStore(const char* type, const char* method, const std::vector<std::string>& texts);
    void payDirectly(const char* method, const std::vector<std::string>& texts);
    void doPayGoogle();
    void doPay();
    void payForGoldFinished();

    void giveUp(float seconds);

    /// Returns the id of the pack that the player chose last or, if only other packs contain this product, of the first of them.
    std::string packOf(Text productId) const;
    void sendProof(PayCommand* command, const char* consumer);
    void sendTstoreProof(Text txid, Text signdata, Text itemId);
    void sendNstoreProof(Text paymentSeq, Text nonce, Text itemId);
    void sendAmazonProof(Text productType, Text purchaseTime, Text sku, Text amazonUserId, Text orderId, Text itemId);
    bool sendAgain(const std::vector<std::string>& order);
    void onGetPayInfoResult(HttpClient* client, HttpResponse* response);

    int m_payState = Idle, m_lastResult = 0;
    std::string m_orderId, m_productId, m_gross, m_amount, m_currency, m_description;
    std::string m_productType, m_donateUID, m_itemId;
    Ref<Callback> m_callback;
    /// The purchase in the phone's store, until the store reports its end or the goods arrive. Not saved: if the phone ends the game while
    /// its store is open, nothing tells whether the player has bought something.
    std::optional<Purchase> m_atStore;
    /// The purchase that the store has confirmed, until its goods arrive or the server refuses the receipt. Meanwhile the next one may
    /// begin. A purchase of an earlier session counts only from the server's answer that it delivers the goods.
    std::optional<Purchase> m_paid;
    /// The player's total payment at the last log-in; empty if goods have arrived since. The server may report their payment only at the
    /// next log-in, where it must not be mistaken for that of a later purchase.
    std::optional<std::int64_t> m_totalAtLogIn;
    std::set<std::string> m_sentAgain;
    bool m_isHistoryAsked = false, m_isGiftAnnounced = false;
};

inline PayController* payments() { return PayController::getInstance(); }

}

/*
 * Starts purchases in the phone's store through the shell and follows the recorded ones until
 * their goods arrive. The chosen pack's id must be set before the store opens, because the record
 * in `m_atStore` is made from it. A higher count in the server's list of packs or a higher total
 * payment later shows the delivery, and the player is thanked. While `m_payState` is Running, the
 * methods that check it refuse a second purchase. Open purchases survive a log-out, but are
 * dropped when another player logs in.
 */
#include "Classes/controller/store/PayController.h"

#include <ctime>
#include <mutex>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/net/CommandBase.h"
#include "Classes/net/NetManager.h"
#include "engine/device/Json.h"
#include "engine/device/Shell.h"
#include "engine/run/Calendar.h"
#include "engine/run/Clock.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
constexpr const char* platform = "org/dro/VEK/Loginment";
constexpr const char* billing = "org/dro/VEK/Payment";
constexpr const char* otherStores = "com/dro/vek/jni/Jni";

// Guards `s_uid`, which other threads may read through `getUserUid` while a log-in or log-out
// writes it.
std::mutex s_uidMutex;
std::string s_uid;

void shareUid(const std::string& uid) {
    const std::lock_guard lock(s_uidMutex);
    s_uid = uid;
}

/// Returns how often the player has bought this pack, as the server's last list says.
int timesBought(const std::string& packId) {
    const GoldExchangeItem* pack = GoldExchangeItem::find(packId);
    return pack ? text::toInt(pack->cntTotal) : 0;
}

std::string vipLevelText() { return std::to_string(VipUtil::getVipLevel(data()->playerInfo.vipScore)); }

/// Marks the player as away in the store. When the player returns, the game then neither closes the popups nor logs out.
void setAway(bool isAway) { data()->isInOuterActivity = data()->isPaying = isAway; }

const PurgeAtLogOut s_purge([] { payments()->endLogIn(); });
const InitStepEntry s_player(33, [](Dictionary*) { payments()->beginLogIn(); });
}

PayController* PayController::getInstance() {
    static const Ref<PayController> instance = adopt(new PayController);
    return instance;
}

std::string PayController::getUserUid() {
    const std::lock_guard lock(s_uidMutex);
    return s_uid;
}

void PayController::beginLogIn() {
    // Must be read before `shareUid` replaces the uid. `endLogIn` empties it, so a uid that is
    // still there means that the session ended without a log-out.
    const bool wasConnectionLost = !getUserUid().empty();
    shareUid(data()->playerInfo.uid);
    // The goods of an unfinished purchase go to the lord who made it, not to the lord of a new game.
    for (std::optional<Purchase>* purchase : {&m_atStore, &m_paid})
        if (*purchase && (*purchase)->buyer != data()->playerInfo.uid) purchase->reset();
    if (wasConnectionLost) {
        // Compares with the total of the previous log-in, so it must run before `m_totalAtLogIn`
        // is replaced below. With 500 stored and 600 reported now, a payment has arrived.
        thankIfDelivered();
        // A receipt may have been lost with the connection. Look for open purchases now, because the city does so only when it opens.
        m_sentAgain.clear();
        m_isHistoryAsked = false;
        GameController::getInstance()->enableQueryHistoryPurchase();
    }
    m_totalAtLogIn = data()->playerInfo.payTotal;
}

// Leaves `m_atStore` and `m_paid` alone, because their goods may still arrive. `beginLogIn` checks
// their buyer against the next player.
void PayController::endLogIn() {
    shareUid("");
    m_payState = Idle;
    m_callback = nullptr;
    m_sentAgain.clear();
    m_isHistoryAsked = false;
}

void PayController::initGoogle() { callShell(billing, "callPayInit", {}); }

// Has to run before `openStore`, which builds the `Purchase` from `m_itemId`. `mayHaveBought`
// compares with the copy on the device.
void PayController::setItemId(Text id) {
    m_itemId = id;
    defaults()->setStringForKey("catch_item_id", id);
    defaults()->flush();
}

// Packs

void PayController::callPayment(const GoldExchangeItem* pack, Text) {
    // Refuse before storing anything, because a running purchase must keep its pack and its receiver.
    if (!pack || refuseWhileBusy()) return;
    m_donateUID.clear();
    NetManager::getInstance()->setAutoConnect(true);
    setItemId(pack->id);
    const PlayerInfo& player = data()->playerInfo;
    const std::string region = storedText(quickLogin::region), channel = storedText(quickLogin::channel),
                      level = std::to_string(player.level);
    // The two stores take the price in different forms. Google's gets hundredths, so 4.99 becomes
    // "499"; the other gets ten times the value as a rounded whole number, so 4.99 becomes 49.9
    // and then "50".
    if (data()->isGoogle())
        payWithGoogle(pack->product_id, region, player.uid, channel, pack->gold_doller_num, std::to_string(getDollarNumMulti(pack, false)),
                      pack->id, level, vipLevelText());
    else
        payWithYingYongBao(pack->id, pack->product_id, text::format("%.f", getPayDataValue(pack) * 10), region, player.uid, player.name,
                           level, channel, makeOrderId(text::toInt(channel), player.uid));
}

void PayController::payWithGoogle(Text productId, Text region, Text uid, Text channel, Text gold, Text money, Text packId, Text level,
                                  Text vipLevel) {
    if (refuseWhileBusy()) return;
    m_payState = Running;
    m_productType = productId;
    m_callback = nullptr;
    const std::string extra = "{\"itemid\":" + Json::quote(packId) + ",\"region\":" + Json::quote(region) +
                              ",\"diamond\":" + Json::quote(gold) + ",\"money\":" + Json::quote(money) + "}";
    leaveForStore(
        platform, "sendGooglePay",
        {productId, region, uid, channel, extra, storedText(quickLogin::openId), makeOrderId(text::toInt(channel), uid), level, vipLevel});
}

void PayController::payWithYingYongBao(Text packId, Text productId, Text amount, Text region, Text uid, Text name, Text level, Text channel,
                                       Text orderId) {
    if (refuseWhileBusy()) return;
    m_productType = packId;
    m_callback = nullptr;
    // The order of the values is fixed: pack, region, uid, channel, open id, level, VIP level. An
    // example is "9006%2%1001%5%abc%12%3".
    std::string extra = packId;
    for (const std::string& value : {region, uid, channel, storedText(quickLogin::openId), level, vipLevelText()}) extra += "%" + value;
    data()->isInOuterActivity =
        openStore(platform, "sendYingYongBaoPay", {packId, productId, amount, region, uid, name, level, channel, orderId, extra});
}

// Gifts

void PayController::callPaymentToFriend(const GoldExchangeItem* pack, Text uid) {
    if (!pack || refuseWhileBusy()) return;
    m_donateUID = uid;
    if (!m_isGiftAnnounced) {
        auto* action = new CommandBase("pay.action");
        action->putParam("exchangeId", pack->id);
        action->putParam("pf", data()->publishChannel);
        action->sendAndRelease(Outcome().raising(m_isGiftAnnounced));
    }
    // `doPayGoogle` passes on `m_itemId` and `m_donateUID`, so both must be set before `payGoogle`
    // runs.
    setItemId(pack->id);
    payGoogle(pack->product_id, nullptr);
    FBUtilies::appEventGiftPackage("GoldExchangePopupView", pack->id, text::toInt(pack->id), buildings()->getMainCityLv(),
                                   data()->playerInfo.level);
}

void PayController::payGoogle(Text productId, Callback* callback) {
    if (m_payState == Running) return;
    m_payState = Running;
    m_productType = productId;
    m_callback = callback;
    doPayGoogle();
}

void PayController::doPayGoogle() { leaveForStore(billing, "callBuyGold", {m_productType, m_itemId, m_donateUID}); }

// Stores other than Google Play

void PayController::payNorrow(Text packId, Text dollar, Text gold, Text source, Text channel) {
    // The purchase is recorded under `m_itemId`, not under `packId`, so `setItemId` must have been
    // called with this pack before.
    data()->isInOuterActivity = openStore(otherStores, "payClicked", {packId, dollar, gold, source, channel});
}

void PayController::payForGold(int gold, Text gross, Text currency, Callback* callback) {
    pay("todo", std::to_string(gold), gross, currency, std::to_string(gold) + " Gold", callback);
}

void PayController::pay(Text productId, Text amount, Text gross, Text currency, Text description, Callback* callback) {
    if (m_payState == Running) return;
    m_productId = productId;
    m_amount = amount;
    m_gross = gross;
    m_currency = currency;
    m_description = description;
    m_callback = callback;
    m_lastResult = 0;
    m_payState = Running;
    doPay();
}

void PayController::doPay() {
    // If the shell lacks the method, no result will come. The state must then return to Idle, or
    // later purchases would be refused.
    if (!callShell("org/dro/VEK/Pay", "doPay", {m_productId, m_gross, m_amount, m_currency, m_description})) m_payState = Idle;
}

void PayController::payAndroid(Text first, Text second, Text third, Text fourth) {
    payDirectly("payClicked", {first, second, third, fourth});
}

void PayController::payAndroidToUid(Text first, Text second, Text third, Text fourth, Text uid) {
    payDirectly("payClickedToUser", {first, second, third, fourth, uid});
}

void PayController::payDirectly(const char* method, const std::vector<std::string>& texts) {
    // Only on this channel does the method set Running and turn away a second call. On others, the
    // state changes only if the store fails to open.
    if (data()->publishChannel == "tstore") {
        if (m_payState == Running) return;
        m_payState = Running;
    }
    leaveForStore(otherStores, method, texts);
}

// The shell

PayController::Purchase::Purchase(Text pack) : buyer(data()->playerInfo.uid), packId(pack), timesBefore(timesBought(pack)) {}

// If the player had bought the pack 2 times before, a list that says 3 counts this purchase. A
// pack that has left the list gives 0, which is never more than before.
bool PayController::Purchase::isCounted() const { return timesBought(packId) > timesBefore; }

// Settles the confirmed purchase first, as it is older than the one at the store. The new count is
// passed on to a following purchase of the same pack: if both began at 1 and the list now says 2,
// the second gets `timesBefore` 2 and is counted only from 3.
void PayController::noteNewPacks() {
    std::optional<Purchase>& purchase = m_paid ? m_paid : m_atStore;
    if (!purchase) return;
    if (!m_paid && m_payState == Running) {
        // The store is still asking the player, so the reason for the new packs may be another one, such as a new day.
        m_atStore->hasNewPacks = true;
        // `thankIfDelivered` reads the flag when `setPayState` changes the state, and the purchase
        // is settled then.
        return;
    }
    // If the server's list counts the purchase, it also shows whether the offer can be bought again. Some servers count none.
    for (const auto& [id, pack] : data()->exchangeItems)
        if (pack->cntTotal.empty() || (id == purchase->packId && purchase->isCounted())) pack->saleBought = false;
    // If the next purchase of the same pack has begun meanwhile, the goods that are counted now do not belong to it.
    if (m_atStore && m_atStore->packId == purchase->packId) m_atStore->timesBefore = timesBought(m_atStore->packId);
    // `purchase` is a reference, so this empties `m_paid` or `m_atStore` itself. Without a total,
    // `hasPaidMore` stays false until the next log-in stores one.
    purchase.reset();
    m_totalAtLogIn.reset();
    post("recharge_open_mail");
}

void PayController::thankIfDelivered() {
    const std::optional<Purchase>& purchase = m_paid ? m_paid : m_atStore;
    if (!purchase) return;
    // Look at the total payment, too, because the server may have removed the sold pack from its list.
    const bool hasPaidMore = m_totalAtLogIn && data()->playerInfo.payTotal > *m_totalAtLogIn;
    if (purchase->hasNewPacks || purchase->isCounted() || hasPaidMore) noteNewPacks();
}

// The state is set first, because `noteNewPacks` does not settle an unconfirmed purchase while it
// is Running. Writing `m_payState` directly skips this look for delivered goods.
void PayController::setPayState(int state) {
    m_payState = state;
    thankIfDelivered();
}

bool PayController::refuseWhileBusy() const {
    if (m_payState == Running) flyHintById(texts::anotherPurchaseUnderWay);
    return m_payState == Running;
}

void PayController::awaitResult() {
    constexpr float patience = 10;
    scheduler()->schedule(this, &PayController::giveUp, 0, 0, patience);
}

void PayController::giveUp(float) {
    // If a result has come meanwhile, the state is no longer Running and stays untouched. Giving
    // up does not itself drop `m_atStore`, so later goods are still recognised.
    if (m_payState == Running) setPayState(Idle);
}

void PayController::leaveForStore(const char* type, const char* method, const std::vector<std::string>& texts) {
    // A timer left from an earlier visit to the store would otherwise set the new purchase to Idle
    // too early.
    scheduler()->unschedule(this, &PayController::giveUp);
    setAway(true);
    if (openStore(type, method, texts)) return;
    // The store has not opened and will send no result.
    setAway(false);
    m_payState = Idle;
}

bool PayController::openStore(const char* type, const char* method, const std::vector<std::string>& texts) {
    // Recorded before the call, so that `timesBefore` holds the count from before the purchase. An
    // older record here is replaced.
    m_atStore.emplace(m_itemId);
    if (callShell(type, method, texts)) return true;
    m_atStore.reset();
    return false;
}

bool PayController::callShell(const char* type, const char* method, const std::vector<std::string>& texts) {
    // Builds the JNI signature: two texts give "(Ljava/lang/String;Ljava/lang/String;)V", none
    // gives "()V".
    std::string signature = "(";
    for (std::size_t i = 0; i < texts.size(); ++i) signature += "Ljava/lang/String;";
    return Shell::call(type, method, signature + ")V", std::vector<ShellValue>(texts.begin(), texts.end()));
}

std::string PayController::makeOrderId(int channel, Text uid) {
    // `std::tm` counts years from 1900 and months from 0, so 124 and 2 become "202403". The
    // channel is padded to four digits: 7 gives "0007", but 21201 keeps all five.
    const std::tm local = calendar::local(clock::seconds());
    return text::format("%04d%02d%02d%02d%02d%02d_%04d_%02d_%s", local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour,
                        local.tm_min, local.tm_sec, channel, 0, uid.c_str());
}

}

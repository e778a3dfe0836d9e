/*
 * Plays purchases of packs from the tap on an offer to the gold in the mail, with the store app
 * replaced by functions hooked into the shell. callPayment() opens the store, callPaymentCheck()
 * brings its receipt, and the server's answer, push or next log-in state tells the client that the
 * goods have come. These steps may arrive in different orders, be refused or be cut off by a lost
 * connection, and most of the tests check that the offer, the pay state and the thanks still come
 * out right. The later tests cover prices, cards, gifts and payment events. The controllers are
 * shared between tests, so the fixture clears stored orders before a test and ends purchases after
 * it.
 */
#include <gmock/gmock.h>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/PushBase.h"
#include "Classes/net/request/mail.h"
#include "Classes/receive/store/PayReceive.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/gold/GoldExchangeCells.h"
#include "Classes/view/popup/store/gold/GoldExchangeMoreListView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/store/gold/PackRows.h"
#include "Classes/view/popup/store/gold/RechargeACTVCell.h"
#include "DsePayPush.pb.h"
#include "engine/device/Shell.h"
#include "engine/run/Clock.h"
#include "server/store/Purchases.pb.h"
#include "tests/support/Answers.h"
#include "tests/support/GameStage.h"
#include "tests/support/Shown.h"
#include "tests/support/allBelow.h"

namespace game {
namespace {
using testing::ElementsAre;
using Texts = std::vector<std::string>;

// The orders waiting to be sent are kept under this key as one string, which is empty when none
// are left.
constexpr const char* ordersKey = "ZEBPurchaseInfoList";

// Logs a player in with no purchase under way and records the game's calls to the shell, so that a
// test can play the store's part by hand.
class Purchases : public GameStage {
protected:
    void SetUp() override {
        // User defaults can outlast a test. The keys go before the log-in, so that the game does
        // not start with an order or a confirmed purchase of an earlier test.
        for (const char* key : {ordersKey, "ZEB_PURCHASE_SUCCESSED_KEY", "catch_item_id"}) defaults->removeKey(key);
        ASSERT_TRUE(logIn());
        settle();
        // On this channel purchases go through sendGooglePay. Some tests switch the channel and
        // leave it so, relying on this line to set it back for the next one.
        data()->publishChannel = "21102";
        // With this function in place the shell has a store. It returns an empty value and reports
        // no result, so a purchase stays open until the test brings one.
        Shell::setFunction("org/dro/VEK/Loginment", "sendGooglePay", [](const auto&) { return ShellValue(); });
        Shell::setWatcher([this](const auto&, const std::string& method, const std::vector<ShellValue>& arguments) {
            // The entry is made before the arguments are looked at, so a call without any text
            // counts too. Positions within an entry count the texts alone, because numbers and
            // other values are left out.
            Texts& texts = calls[method].emplace_back();
            for (const ShellValue& argument : arguments)
                if (const auto* text = std::get_if<std::string>(&argument)) texts.push_back(*text);
        });
    }
    void TearDown() override {
        // End all purchases, because the controller outlives the test.
        pay->onPayCancel();
        pay->noteNewPacks();
        // The watcher holds a pointer to this fixture, and so does the queryHistoryPurchase
        // function that one test installs. Both must go before the fixture does, even when that
        // test ends early.
        Shell::setWatcher(nullptr);
        Shell::setFunction("org/dro/VEK/Loginment", "sendGooglePay", nullptr);
        Shell::setFunction("com/dro/vek/jni/Jni", "queryHistoryPurchase", nullptr);
    }

    template <class T>
    std::vector<T*> all() {
        return allBelow<T>(scene());
    }
    /// Opens the panel that advertises this offer.
    OfferNode* advertise(const std::string& offerId) {
        data()->popupId = offerId;
        PopupViewController::getInstance()->addPopupView(RechargeACTVCell::create(RechargeACTVCell::OfferBox));
        seconds(1);
        return all<OfferNode>().at(0);
    }
    // The rectangle is given in the cell's own coordinates, while a tap needs a point on the
    // screen.
    void pressBuy(OfferNode* cell) { tap(cell->convertToWorldSpace(cell->getCostBtnRect().origin)); }
    // Plays the store's answer. The store knows a pack by its product name, such as gold_6 for
    // 9001, offer_builder for 9101 and offer_war for 9102. The order number tells a new receipt
    // from a repeated one.
    void storeConfirms(const std::string& order, const std::string& product) {
        pay->callPaymentCheck(order, "1", product, "data", "signature");
    }
    void wait() {
        frames(3);
        settle();
    }
    /// Delivers a pack as a live server does, which gets the receipt from the store itself. It reports the total payment only at log-in.
    void deliver(int packId) {
        servers.game().changePlayer(player().uid, [packId](server::PlayerState& lord) {
            kept::Purchases& purchases = lord.of<kept::Purchases>();
            // The client can recognize a delivery in the log-in state by either of two numbers:
            // the total payment, here 99 cents higher, and the count of this pack.
            purchases.set_cents(purchases.cents() + 99);
            ++(*purchases.mutable_bought())[packId];
        });
    }
    /// Waits for the log-in after a lost connection.
    void awaitLogIn() {
        // A log-in builds the packs anew, so a different object for 9001 shows that it has
        // happened. Holding a reference to the old pack keeps its memory in use. Otherwise the new
        // one could get the same address, and the wait would not end.
        const Ref<GoldExchangeItem> before = GoldExchangeItem::find("9001");
        ASSERT_TRUE(eventually([&] { return GoldExchangeItem::find("9001") != before; }));
        wait();
    }
    // The server sends a mail for a delivered pack, so the number of these mails tells how often
    // its goods have come.
    std::vector<int> receipts(int packId) const {
        std::vector<int> ids;
        for (const auto& [id, mail] : player().mails)
            if (mail.payid() == packId) ids.push_back(id);
        return ids;
    }

    PayController* pay = payments();
    UserDefaults* defaults = UserDefaults::sharedUserDefault();
    // Holds a list of calls by method name. Reading a method that was not called creates an empty
    // list, so tests can check for emptiness without looking the name up first.
    std::map<std::string, std::vector<Texts>> calls;
};

TEST_F(Purchases, APackIsBoughtInTheStoreAndItsGoldTakenFromTheMail) {
    const int gold = data()->playerInfo.gold;
    GoldExchangeView* store = GoldExchangeView::create();
    PopupViewController::getInstance()->addPopupInView(store);
    store->onTab2Click(nullptr, ControlEventTouchUpInside);
    seconds(1);
    const auto packs = all<GoldExchangeItemView>();
    // The second-last cell is the first purchase and the last cell is the other pack, tapped while
    // that purchase is still open.
    Node* first = packs[packs.size() - 2];
    tap(first);
    tap(packs.back());
    ASSERT_EQ(calls["sendGooglePay"].size(), 1u) << "the second tap starts no second purchase";
    EXPECT_EQ(calls["sendGooglePay"][0][0], "gold_first");
    EXPECT_EQ(defaults->getStringForKey("catch_item_id"), "9000");

    storeConfirms("order-1", "gold_first");
    // The answer renews the pack, so it is looked up again on each pass. A canbuycode other than 0
    // means that it can no longer be bought.
    ASSERT_TRUE(eventually([] { return GoldExchangeItem::find("9000")->canbuycode != 0; }));
    wait();
    EXPECT_THAT(calls["onConsumeCallback"], ElementsAre(Texts{"order-1"}));
    EXPECT_THAT(calls["trackEvent"], ElementsAre(Texts{"first_pay"}));
    ASSERT_EQ(receipts(9000).size(), 1u);
    // Buying brings a mail, and taking its reward brings the 800 gold, which the server and the
    // client must both count.
    request::takeMailReward(std::to_string(receipts(9000)[0]));
    wait();
    EXPECT_EQ(player().gold, gold + 800);
    EXPECT_EQ(data()->playerInfo.gold, gold + 800);
    EXPECT_THAT(calls["sendPayLog"], ElementsAre(Texts{"1.990000", ""}))
        << "the payment is logged once, not for the answer and the mail each";
}

TEST_F(Purchases, QuickPurchasesAreEachAnsweredAndAnOrderCountsOnce) {
    pay->callPayment(GoldExchangeItem::find("9001"), "");
    storeConfirms("a", "gold_6");
    // The second purchase opens before the answer to order "a" has come. That answer must finish
    // the first one without touching the state of this one.
    pay->callPayment(GoldExchangeItem::find("9002"), "");
    wait();
    EXPECT_EQ(pay->getPayState(), PayController::Running) << "the first answer does not end the second purchase";
    storeConfirms("b", "gold_1");
    // The store repeats order "a". It is consumed once more, which makes three calls, but the
    // server delivers nothing for it: there is still one mail for each pack.
    storeConfirms("a", "gold_6");
    wait();
    EXPECT_THAT(calls["onConsumeCallback"], ElementsAre(Texts{"a"}, Texts{"b"}, Texts{"a"}));
    EXPECT_EQ(receipts(9001).size(), 1u);
    EXPECT_EQ(receipts(9002).size(), 1u);
}

TEST_F(Purchases, AFailedOrRefusedOfferSaysSoAndCanBeBoughtAgain) {
    PopupViewController* popups = PopupViewController::getInstance();
    popups->addPopupInView(GoldExchangeView::create());
    seconds(1);
    ASSERT_EQ(all<GoldExchangeHallweenCell>().size(), 2u) << "the second offer waits for the first";
    OfferNode* offer = all<GoldExchangeHallweenCell>()[0];
    pressBuy(offer);
    pay->onPayFailed(PayController::failedVisibly);
    seconds(1);
    ASSERT_EQ(all<YesNoDialog>().size(), 1u);
    EXPECT_EQ(all<YesNoDialog>()[0]->getMessage(), lang(texts::purchaseFailed, "Google"));
    popups->removeLastPopupView();
    seconds(1);

    // This press reaches the store because the failure has ended the purchase before.
    pressBuy(offer);
    servers.game().refuseNext("pay", 103114);
    // Simulate that the player has opened another pack before the store confirms the first one.
    pay->setItemId("9102");
    storeConfirms("a", "offer_builder");
    // The receipt marks its pack as sold at once, before the server has answered. It finds the
    // pack by the product name, offer_builder, and not by the pack opened last.
    EXPECT_FALSE(GoldExchangeItem::find("9102")->saleBought);
    EXPECT_TRUE(GoldExchangeItem::find("9101")->saleBought);
    wait();
    ASSERT_EQ(all<YesNoDialog>().size(), 1u);
    EXPECT_TRUE(receipts(9101).empty());
    EXPECT_TRUE(calls["onConsumeCallback"].empty()) << "a refused receipt is not consumed, so the store keeps the purchase";
    popups->removeLastPopupView();
    seconds(1);
    pressBuy(offer);
    // Three presses make three calls: the failed one, the refused one and this one. The refusal
    // must therefore have taken the sold mark off again.
    EXPECT_EQ(calls["sendGooglePay"].size(), 3u);
}

TEST_F(Purchases, AShellWithoutTheStoreBlocksNothing) {
    Shell::setFunction("org/dro/VEK/Loginment", "sendGooglePay", nullptr);
    // This notification is the thanks for a purchase. take() returns what has been posted since it
    // was last called, so an empty text means no thanks.
    RecordedNotifications recorded{"recharge_open_mail"};
    // The second channel pays through another shell function, which this test does not install
    // either. On both, callPayment() has to end the purchase by itself, because no store will
    // report a result.
    for (const char* channel : {"21102", "1043"}) {
        data()->publishChannel = channel;
        pay->callPayment(GoldExchangeItem::find("9001"), "");
        EXPECT_EQ(pay->getPayState(), PayController::Idle);
        EXPECT_FALSE(data()->isPaying);
        pay->noteNewPacks();
        EXPECT_EQ(recorded.take(), "") << channel;
    }
}

TEST_F(Purchases, ASilentStoreBlocksNoFurtherPurchase) {
    pay->callPayment(GoldExchangeItem::find("9001"), "");
    // Coming back to the game does not end the purchase at once. The game goes on waiting for a
    // result, but for less than the 11 seconds that pass below.
    post("applicationWillEnterForeground");
    EXPECT_EQ(pay->getPayState(), PayController::Running) << "the purchase's result may still arrive";
    seconds(11);
    EXPECT_EQ(pay->getPayState(), PayController::Idle);
}

TEST_F(Purchases, OnlyARunningPurchaseHoldsUpTheNext) {
    // Pairs the pay state at the moment when the result arrives with the number of that result.
    // After each of them a new purchase must reach the store, which makes two calls in a round.
    const struct {
        int state, result;
    } cases[] = {{PayController::Running, 1}, {PayController::Running, 5}, {PayController::Running, 3}, {PayController::Idle, 3}};
    for (const auto& each : cases) {
        calls.clear();
        pay->callPayment(GoldExchangeItem::find("9001"), "");
        pay->setPayState(each.state);
        pay->onPayCallback(each.result, "");
        pay->callPayment(GoldExchangeItem::find("9001"), "");
        EXPECT_EQ(calls["sendGooglePay"].size(), 2u) << each.result;
        // The second purchase of the round is still open here and would hold up the first one of
        // the next round.
        pay->setPayState(PayController::Idle);
    }
    pay->callPayment(GoldExchangeItem::find("9001"), "");
    pay->setPayState(PayController::Idle);
    // The result comes while the state is already Idle. It must still end the purchase, or the new
    // packs below would be taken for its goods and bring thanks.
    pay->onPayCallback(3, "");
    RecordedNotifications recorded{"recharge_open_mail"};
    pay->noteNewPacks();
    EXPECT_EQ(recorded.take(), "") << "other stores open without a running state";
}

TEST_F(Purchases, AReceiptLostWithTheConnectionIsSentLater) {
    // The store reports order "a" again when the game asks for earlier purchases. That gives the
    // game a way to recover a receipt that did not get through.
    Shell::setFunction("com/dro/vek/jni/Jni", "queryHistoryPurchase", [this](const auto&) {
        storeConfirms("a", "offer_builder");
        return ShellValue();
    });
    RecordedNotifications recorded{"recharge_open_mail"};
    pay->callPayment(GoldExchangeItem::find("9101"), "");
    // Stay disconnected until the receipt is lost. After a purchase, the game would connect again at once.
    NetManager* link = NetManager::getInstance();
    link->setAutoConnect(false);
    servers.game().closeConnections();
    ASSERT_TRUE(eventually([link] { return !link->isConnected(); }));
    storeConfirms("a", "offer_builder");
    frames(3);
    ASSERT_TRUE(receipts(9101).empty());
    link->setAutoConnect(true);
    // Exactly one mail: the receipt must arrive after the reconnection, and repeating it must not
    // deliver the goods twice.
    EXPECT_TRUE(eventually([this] { return receipts(9101).size() == 1; }));
    wait();
    EXPECT_EQ(recorded.take(), "recharge_open_mail");
}

TEST_F(Purchases, AReceiptSentDuringALogInBringsThanks) {
    RecordedNotifications recorded{"recharge_open_mail"};
    pay->callPayment(GoldExchangeItem::find("9101"), "");
    const int logIns = servers.game().requestCount("DceInit");
    servers.game().closeConnections();
    // Counting the DceInit requests places the receipt after the start of the new log-in, whose
    // answer knows nothing of it yet. The thanks must then come from the receipt's own answer.
    ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > logIns; }));
    // The log-in state does not contain this purchase.
    storeConfirms("a", "offer_builder");
    EXPECT_TRUE(eventually([] { return GoldExchangeItem::find("9101")->canbuycode != 0; }));
    EXPECT_EQ(recorded.take(), "recharge_open_mail");
}

TEST_F(Purchases, GoodsSentDuringALostConnectionBringThanks) {
    // The store itself sends the receipt to the server.
    NetController::shared()->setAnswerer(nullptr);
    RecordedNotifications recorded{"recharge_open_mail"};
    // The receipt comes before the new log-in state in the first round and after it in the second.
    // Both orders must lead to thanks once.
    for (const bool isStoreSlow : {false, true}) {
        SCOPED_TRACE(isStoreSlow);
        pay->callPayment(GoldExchangeItem::find("9001"), "");
        servers.game().closeConnections();
        if (!isStoreSlow) storeConfirms("a", "gold_6");
        // Simulate a server that no longer lists the bought pack: it counts only another one.
        const int total = isStoreSlow ? 198 : 99;
        // The count of 9002 is 1 in both rounds. In the second one just the total, which rises
        // from 99 to 198, shows that something was paid.
        servers.game().changePlayer(player().uid, [total](server::PlayerState& lord) {
            kept::Purchases& purchases = lord.of<kept::Purchases>();
            purchases.set_cents(total);
            (*purchases.mutable_bought())[9002] = 1;
        });
        ASSERT_TRUE(eventually([total] { return data()->playerInfo.payTotal == total; }));
        wait();
        if (isStoreSlow) storeConfirms("a", "gold_6");
        EXPECT_EQ(recorded.take(), "recharge_open_mail");
    }
}

TEST_F(Purchases, ThanksWaitForTheGoodsOfEachPurchase) {
    NetController::shared()->setAnswerer(nullptr);
    RecordedNotifications recorded{"recharge_open_mail"};
    const auto buy = [this] { pay->callPayment(GoldExchangeItem::find("9001"), ""); };
    // Raises the count on the server and then tells the client about it. The order matters,
    // because the pushed count is read from the changed record, and at() needs the pack to be
    // listed there.
    const auto announceGoods = [this] {
        deliver(9001);
        const int count = player().of<kept::Purchases>().bought().at(9001);
        PayReceive::handlePayPushResponse(read<DsePayPush>("pay { id: 9001 cntTotal: " + std::to_string(count) + " }"));
    };
    // The connection is lost before the goods are delivered, so the log-in state shows the old
    // count. The receipt alone brings no thanks; the push with the higher count does, 1 in the
    // first round and 2 in the second.
    for (const int purchase : {1, 2}) {
        buy();
        servers.game().closeConnections();
        awaitLogIn();
        storeConfirms("a", "gold_6");
        EXPECT_EQ(recorded.take(), "") << purchase;
        announceGoods();
        EXPECT_EQ(recorded.take(), "recharge_open_mail") << purchase;
    }
    // Goods are matched with purchases by their count. The push with count 3 belongs to order "a",
    // although the next purchase is already open. Order "b" then has to wait for count 4.
    buy();
    storeConfirms("a", "gold_6");
    buy();
    announceGoods();
    EXPECT_EQ(recorded.take(), "recharge_open_mail");
    storeConfirms("b", "gold_6");
    EXPECT_EQ(recorded.take(), "") << "only the goods of the purchase before have arrived";
    announceGoods();
    EXPECT_EQ(recorded.take(), "recharge_open_mail");

    // The delivery happens while the client is away. The log-in state shows count 5 instead of 4,
    // so the receipt finds its goods already there.
    buy();
    servers.game().closeConnections();
    deliver(9001);
    awaitLogIn();
    storeConfirms("c", "gold_6");
    EXPECT_EQ(recorded.take(), "recharge_open_mail") << "the goods have arrived while the connection was lost";
}

TEST_F(Purchases, AnOfferIsNotSoldTwiceBeforeItsGoodsArrive) {
    NetController::shared()->setAnswerer(nullptr);
    OfferNode* panel = advertise("9101");
    pressBuy(panel);
    servers.game().closeConnections();
    awaitLogIn();
    storeConfirms("a", "offer_builder");
    // The panel was opened before the log-in renewed the packs. Its button must still notice that
    // the offer is sold and waiting for its goods.
    pressBuy(panel);
    EXPECT_EQ(calls["sendGooglePay"].size(), 1u);

    // Another purchase raises the total payment.
    NetManager::getInstance()->setAutoConnect(true);
    // The total rises but the count of 9101 does not, so this payment must not be taken for the
    // delivery of the offer.
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) { lord.of<kept::Purchases>().set_cents(99); });
    servers.game().closeConnections();
    awaitLogIn();
    EXPECT_FALSE(GoldExchangeItem::findForSale("9101"));
}

TEST_F(Purchases, AnOfferStaysSoldWhileOnlyOtherGoodsArrive) {
    NetController::shared()->setAnswerer(nullptr);
    // Pushes a list with both packs and returns whether 9101 can be bought afterwards. The offer
    // has an hour left, so a false result cannot come from its time running out.
    const auto announce = [](const char* timesBought) {
        const std::string offer = "pay { id: 9101 type: 3 start: " + std::to_string(now()) + " duration: 3600 " + timesBought + " }";
        PayReceive::handlePayPushResponse(read<DsePayPush>("pay { id: 9001 cntTotal: 1 } " + offer));
        return GoldExchangeItem::findForSale("9101") != nullptr;
    };
    pay->callPayment(GoldExchangeItem::find("9001"), "");
    storeConfirms("a", "gold_6");
    pay->callPayment(GoldExchangeItem::find("9101"), "");
    storeConfirms("b", "offer_builder");
    EXPECT_FALSE(announce("cntTotal: 0")) << "the player would pay twice";
    EXPECT_TRUE(announce("cntTotal: 1")) << "its goods have arrived";

    pay->callPayment(GoldExchangeItem::find("9001"), "");
    storeConfirms("c", "gold_6");
    pay->callPayment(GoldExchangeItem::find("9101"), "");
    // Count 2 arrives while the store is still asking. The receipt that follows must not mark the
    // offer as sold, because no further goods would come to remove the mark.
    announce("cntTotal: 2");
    storeConfirms("d", "offer_builder");
    EXPECT_TRUE(GoldExchangeItem::findForSale("9101")) << "its goods have arrived before its receipt, with those of another pack";

    pay->callPayment(GoldExchangeItem::find("9101"), "");
    storeConfirms("e", "offer_builder");
    pay->callPayment(GoldExchangeItem::find("9001"), "");
    storeConfirms("f", "gold_6");
    // Without a count for 9101 there is nothing to compare. The push itself must then be taken as
    // the delivery, or the offer would stay off sale.
    EXPECT_TRUE(announce("")) << "some servers do not count purchases";
}

TEST_F(Purchases, AReceiptAfterItsGoodsLeavesTheOfferOnSale) {
    NetController::shared()->setAnswerer(nullptr);
    pay->callPayment(GoldExchangeItem::find("9101"), "");
    pay->setPayState(PayController::Idle);  // the player has returned, and the store is slow
    const std::string time = " type: 3 start: " + std::to_string(now()) + " duration: 3600 }";
    for (const char* what : {"the first receipt", "the same receipt again"}) {
        // The market names let a receipt find its pack even while another purchase is open, as at
        // the end of this test.
        const std::string offers =
            "pay { id: 9101 marketName: \"offer_builder\" cntTotal: 1" + time + "pay { id: 9102 marketName: \"offer_war\"" + time;
        PayReceive::handlePayPushResponse(read<DsePayPush>(offers));
        storeConfirms("a", "offer_builder");
        EXPECT_TRUE(GoldExchangeItem::findForSale("9101")) << what;
    }
    pay->callPayment(GoldExchangeItem::find("9102"), "");
    // Order "a" was settled before. It must neither mark 9101 as sold again nor use up the open
    // purchase of 9102, which order "b" then confirms.
    storeConfirms("a", "offer_builder");
    storeConfirms("b", "offer_war");
    EXPECT_TRUE(GoldExchangeItem::findForSale("9101")) << "the same receipt during the next purchase";
    EXPECT_FALSE(GoldExchangeItem::findForSale("9102")) << "the next goods are on their way";
}

TEST_F(Purchases, AnOfferWithoutLimitIsSoldAgainAfterItsGoods) {
    NetController::shared()->setAnswerer(nullptr);
    // The receipt comes before the new log-in in the first round and after it in the second. The
    // goods are in the log-in state both times, so the sold mark must be gone in both.
    for (const bool isStoreSlow : {false, true}) {
        pay->callPayment(GoldExchangeItem::find("9101"), "");
        servers.game().closeConnections();
        if (!isStoreSlow) storeConfirms("a", "offer_builder");
        deliver(9101);
        awaitLogIn();
        if (isStoreSlow) storeConfirms("a", "offer_builder");
        // The local server has no limited offer that can be bought again.
        GoldExchangeItem::find("9101")->canbuycode = 0;
        calls.clear();
        pressBuy(advertise("9101"));
        EXPECT_EQ(calls["sendGooglePay"].size(), 1u) << isStoreSlow;
        // Ends the purchase that the press has just opened, so that the next round begins without
        // one.
        pay->onPayCancel();
        PopupViewController::getInstance()->removeAllPopupView();
    }
}

TEST_F(Purchases, AnOfferBoughtElsewhereIsGoneAfterALostConnection) {
    const auto isForSale = [] { return GoldExchangeItem::find("9101")->canbuycode == 0; };
    ASSERT_TRUE(isForSale());
    // The count changes on the server alone, as if the player had paid on another device. The
    // client has no purchase under way and learns of it from the next log-in state.
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) { (*lord.of<kept::Purchases>().mutable_bought())[9101] = 1; });
    // No purchase is open that would make the game connect again, so the test asks for it.
    NetManager::getInstance()->setAutoConnect(true);
    servers.game().closeConnections();
    EXPECT_TRUE(eventually([&] { return !isForSale(); }));
}

TEST_F(Purchases, OpenScreensOutliveTheirOffers) {
    data()->popupId = "9101";
    PopupViewController::getInstance()->addPopupView(GoldExchangeMoreListView::create(9101));
    RechargeACTVCell::showAtCityStart();
    RechargeACTVCell::showAtCityStart();
    EXPECT_EQ(all<RechargeACTVCell>().size(), 1u);
    // The pushed list holds nothing but 9000 and takes the offers away that the open screens show.
    // Playing on for two seconds proves that the screens keep what they need: the list still has
    // its five rows.
    PayReceive::handlePayPushResponse(read<DsePayPush>("pay { id: 9000 }"));
    seconds(2);
    EXPECT_EQ(all<GoldExchangeMoreListCell>().size(), 5u);
    EXPECT_EQ(GoldExchangeMoreListView::create(77), nullptr);
}

TEST_F(Purchases, AWithdrawnOffersPanelClosesWhenItIsTapped) {
    OfferNode* panel = advertise("9101");
    // The offer disappears from the list while its panel is open. The tap must close the panel
    // instead of starting a purchase of a pack that is no longer sold.
    PayReceive::handlePayPushResponse(read<DsePayPush>("pay { id: 9000 }"));
    pressBuy(panel);
    seconds(1);
    EXPECT_TRUE(all<RechargeACTVCell>().empty());
    EXPECT_TRUE(calls["sendGooglePay"].empty());
}

TEST_F(Purchases, OpenScreensCloseWhenTheirOfferIsBought) {
    data()->playerInfo.payTotal = 1;
    data()->popupId = "9101";
    PopupViewController::getInstance()->addPopupView(RechargeACTVCell::create(RechargeACTVCell::OfferBox));
    PopupViewController::getInstance()->addPopupView(GoldExchangeMoreListView::create(9101));
    pay->callPayment(GoldExchangeItem::find("9101"), "");
    storeConfirms("a", "offer_builder");
    wait();
    // The answer closes both screens without a tap. The bought offer is no longer proposed as a
    // popup, while the other one, 9102, stays valid.
    EXPECT_TRUE(all<RechargeACTVCell>().empty());
    EXPECT_TRUE(all<GoldExchangeMoreListView>().empty());
    EXPECT_EQ(ActivityController::getInstance()->getPayIdToPopup(), "");
    EXPECT_TRUE(ActivityController::getInstance()->ifExchangeGoldValid("9102"));
}

TEST_F(Purchases, AnOfferThatThePlayerHasOpenedOpensOnlyOnce) {
    data()->popupId = "9101";
    for (const bool isOpen : {true, false}) {
        // Allows the popup again in each round, so that the 0 of the second round comes from the
        // panel seen before and not from an earlier start.
        ActivityController::getInstance()->setShowPopupInfo(true);
        PopupViewController::getInstance()->addPopupView(RechargeACTVCell::create(RechargeACTVCell::OfferBox));
        if (!isOpen) PopupViewController::getInstance()->removeAllPopupView();
        RechargeACTVCell::showAtCityStart();
        EXPECT_EQ(all<RechargeACTVCell>().size(), isOpen ? 1u : 0u) << "the player has seen the offer";
        PopupViewController::getInstance()->removeAllPopupView();
    }
}

TEST_F(Purchases, AnOfferEndsOnItsOpenScreens) {
    GoldExchangeItem* offer = GoldExchangeItem::find("9101");
    PopupViewController::getInstance()->addPopupInView(GoldExchangeView::create());
    const std::size_t rows = all<GoldExchangeHallweenCell>().size();
    PopupViewController::getInstance()->addPopupView(GoldExchangeMoreListView::create(9101));
    // The offer has two seconds left and the game plays four, so it runs out while both screens
    // are open. The store loses one row, and the list of its contents closes.
    const int end = offer->end = now() + 2;
    seconds(4);
    EXPECT_EQ(all<GoldExchangeMoreListView>().size(), 0u);
    EXPECT_EQ(all<GoldExchangeHallweenCell>().size(), rows - 1);
    EXPECT_EQ(offer->end, end) << "the offer is not extended by a day";
}

TEST_F(Purchases, OffersBeginAgainWhenTheirTimeIsOver) {
    const int end = GoldExchangeItem::find("9101")->end;
    // Moves the clock to one second after the end of the offer. The pack is looked up again below
    // because the new period may come with a new object.
    engine::clock::advance(end + 1 - now());
    wait();
    EXPECT_GT(GoldExchangeItem::find("9101")->end, end);
}

TEST_F(Purchases, AnOfferThatComesByItselfDoesNotScrollTheStore) {
    GoldExchangeView* store = GoldExchangeView::create();
    PopupViewController::getInstance()->addPopupInView(store);
    store->onTab2Click(nullptr, ControlEventTouchUpInside);
    ScrollView* list = findShown<ScrollView>(store);
    // The list must be able to scroll by more than 20, or the position chosen below would lie
    // outside its range.
    ASSERT_LT(list->minContainerOffset().y, -20);
    // A position 20 away from the end of the range is not one that a rebuilt list would take by
    // itself, so keeping it shows that the position was preserved.
    list->setContentOffset(list->minContainerOffset() + Point(0, 20));
    for (const char* change : {"GoldExchange.Change", "GoldExchangeView_refresh"}) {
        post(change);
        EXPECT_EQ(list->getContentOffset().y, list->minContainerOffset().y + 20) << change;
    }
}

TEST_F(Purchases, TheStoreOpensOnTheGoldWhenNothingIsOnOffer) {
    // Leaves the packs of types 1 and 2 on sale and marks all others as bought.
    for (auto& [id, offer] : data()->exchangeItems) offer->canbuycode = offer->type == "1" || offer->type == "2" ? 0 : 1;
    // Runs over a copy, because erasing from the container during a loop over it would invalidate
    // the iterator.
    for (const auto& [id, offer] : std::map(data()->exchangeItems.begin(), data()->exchangeItems.end()))
        if (offer->isMonthCard()) data()->exchangeItems.erase(id);
    GoldExchangeView* store = GoldExchangeView::create();
    PopupViewController::getInstance()->addPopupInView(store);
    frames(2);
    EXPECT_FALSE(all<GoldExchangeItemView>().empty());
    store->onTab1Click(nullptr, ControlEventTouchUpInside);
    EXPECT_TRUE(findText(store, lang("client.nothingOnOffer")));
}

TEST_F(Purchases, OnlyAPurchaseShowsThanks) {
    RecordedNotifications recorded{"recharge_open_mail"};
    const auto renewList = [] { PayReceive::handlePayPushResponse(read<DsePayPush>("pay { id: 9000 }")); };
    renewList();
    EXPECT_EQ(recorded.take(), "");
    pay->callPayment(GoldExchangeItem::find("9000"), "");
    pay->onPayCancel();
    renewList();
    EXPECT_EQ(recorded.take(), "");
    pay->callPayment(GoldExchangeItem::find("9000"), "");
    // The log-in ends while the purchase is open, so the next list counts as its goods. The second
    // list must add nothing: one purchase is thanked for once.
    pay->endLogIn();
    renewList();
    renewList();
    EXPECT_EQ(recorded.take(), "recharge_open_mail");

    pay->callPayment(GoldExchangeItem::find("9000"), "");
    pay->endLogIn();
    // Another lord logs in while the purchase is open. beginLogIn() has to drop it, so the list
    // that follows brings no thanks. The uid is put back at the end for the rest of the test.
    const std::string buyer = std::exchange(data()->playerInfo.uid, "another lord");
    pay->beginLogIn();
    renewList();
    EXPECT_EQ(recorded.take(), "") << "the purchase belongs to the lord of the previous game";
    data()->playerInfo.uid = buyer;

    // The list can arrive while the store is still asking: at midnight, or because the server is faster than the store.
    for (const bool isBought : {false, true}) {
        pay->callPayment(GoldExchangeItem::find("9000"), "");
        // The list alone decides nothing while the store is asking. A receipt afterwards brings
        // the thanks at once, and a cancelled purchase brings none.
        renewList();
        EXPECT_EQ(recorded.take(), "");
        isBought ? pay->callPaymentCheck("order", "1", "pack", "", "") : pay->onPayCancel();
        EXPECT_EQ(recorded.take(), isBought ? "recharge_open_mail" : "");
    }
}

TEST_F(Purchases, ASlowPurchaseIsThankedFor) {
    RecordedNotifications recorded{"recharge_open_mail"};
    pay->callPayment(GoldExchangeItem::find("9001"), "");
    post("applicationWillEnterForeground");
    // By now the game has stopped waiting and would allow another purchase. The late receipt must
    // still be sent and thanked for.
    seconds(11);
    storeConfirms("a", "gold_6");
    wait();
    EXPECT_EQ(recorded.take(), "recharge_open_mail") << "the store has confirmed the purchase late";

    pay->callPayment(GoldExchangeItem::find("9001"), "");
    storeConfirms("b", "gold_6");
    pay->callPayment(GoldExchangeItem::find("9002"), "");
    wait();
    // Cancelling the second pack must not lose the thanks for the first, whose goods came in the
    // meantime.
    pay->onPayCancel();
    EXPECT_EQ(recorded.take(), "recharge_open_mail") << "the goods have arrived while the store was asking about the next pack";

    pay->callPayment(GoldExchangeItem::find("9001"), "");
    servers.game().refuseNext("pay", 103114);
    storeConfirms("c", "gold_6");
    wait();
    // New packs after a refusal must not be taken for the goods of the refused purchase.
    pay->noteNewPacks();
    EXPECT_EQ(recorded.take(), "") << "the server has refused the receipt";
}

TEST_F(Purchases, StoredOrdersAreSentAgainOneByOne) {
    // Begins with a record that cannot be read. It must not keep the orders added after it from
    // being sent.
    defaults->setStringForKey(ordersKey, "damaged|#|record");
    // The values contain the same marks that separate fields and records in the stored string, so
    // they must be stored in a way that brings them back whole.
    pay->addOrderCache("nstore", "old", "a|#|b|*|c|#", "", "9001", "", "");
    pay->addOrderCache("amazon", "new", "user", "sku", "9002", "kind", "1");
    // Adding the same order again must not store it twice, which the single mail for 9002 below
    // confirms.
    pay->addOrderCache("amazon", "new", "user", "sku", "9002", "kind", "1");
    pay->endLogIn();
    defaults->reload();

    // One call sends one order, the newest first: 9002 now and 9001 with the next call.
    pay->checkPurchaseInfoList();
    wait();
    EXPECT_EQ(receipts(9002).size(), 1u);
    EXPECT_TRUE(receipts(9001).empty());
    pay->checkPurchaseInfoList();
    wait();
    EXPECT_EQ(receipts(9001).size(), 1u);
    EXPECT_TRUE(calls["queryHistoryPurchase"].empty());

    pay->addOrderCache("nstore", "old", "", "", "9001", "", "");
    EXPECT_EQ(defaults->getStringForKey(ordersKey), "") << "confirmed orders are not stored again";
    // With no order left, the game asks the store for earlier purchases instead. The second call
    // must not ask again.
    pay->checkPurchaseInfoList();
    pay->checkPurchaseInfoList();
    EXPECT_EQ(calls["queryHistoryPurchase"].size(), 1u);
}

TEST_F(Purchases, PricesAreWordedForTheChannel) {
    // The asked price is that of gold_2. When the list has no price for it, the price is worked
    // out from gold_1, which stands for 4.99 dollars: HK$9.98 / 4.99 * 1 = HK$2.00, and ₩5,500 /
    // 4.99 * 9.98 = ₩11000.00. The rows also vary the separators: the comma is a decimal mark in
    // 4,99 but separates thousands in 5,500. A listed price for gold_2 itself is shown as it is.
    const struct {
        const char *channel, *list, *dollar, *shown;
    } cases[] = {{"tstore", "", "4.99", "₩5000"},
                 {"cafebazaar", "", "4.99", "175,000IRR"},
                 {"21102", "", "9.99", "US $9.99"},
                 {"21102", "gold_1:4,99 €", "9.99", "9.99€"},
                 {"21102", "gold_1:HK$9.98;QuickLogin_OpenId:stolen", "1", "HK$2.00"},
                 {"21102", "gold_1:₩5,500", "9.98", "₩11000.00"},
                 {"21102", "gold_1:1\u00a0890 Ft", "9.98", "3780.00Ft"},
                 {"21102", "gold_1:1.234,50 €", "9.98", "2469.00€"},
                 {"21102", "gold_1:Rs.1,400.00", "9.98", "Rs2800.00"},
                 {"21102", "gold_1:KWD 1.530", "9.98", "KWD3.06"},
                 {"21102", "gold_1:CHF 1'234.50", "9.98", "CHF2469.00"},
                 {"21102", "gold_1:CHF 1\u2019234.50", "9.98", "CHF2469.00"},
                 {"21102", "gold_1:free;gold_2:£8", "9.99", "£8"}};
    for (const auto& each : cases) {
        data()->publishChannel = each.channel;
        // An empty list first removes the prices of the row before.
        pay->takeStorePrices("");
        pay->takeStorePrices(each.list);
        EXPECT_EQ(pay->getDollarText(each.dollar, "gold_2"), each.shown) << each.list;
    }
    // A price list may set prices and nothing else, so its entry with this name must not reach the
    // setting.
    EXPECT_NE(defaults->getStringForKey("QuickLogin_OpenId"), "stolen");

    data()->publishChannel = "1043";
    // pay_rmb counts hundredths, so 650 is shown as 6.50.
    GoldExchangeItem pack(rowOf({{"id", 1}, {"pay_rmb", 650}}));
    EXPECT_EQ(pay->getDollarTextMulti(&pack, false), "CNY ¥6.50");
    pay->callPayment(&pack, "");
    EXPECT_EQ(calls["sendYingYongBaoPay"].at(0).at(2), "60");
}

TEST_F(Purchases, APackCostsWhatItsStoreCharges) {
    const struct {
        const char *channel, *list, *price, *before;
    } cases[] = {{"21102", "", "US $4.99", "US $19.99"},
                 {"21102", "gold_1:4,99 €;offer_builder:5,49 €", "5,49 €", "19.99€"},
                 {"21102", "offer_builder:£5", "£5", ""},
                 {"tstore", "", "₩5000", "₩20000"},
                 {"1043", "", "CNY ¥30.00", "CNY ¥0.00"}};
    // The amounts are in hundredths: 499 is 4.99 dollars and 1999 is 19.99. The earlier price is
    // not in the store's list and needs the rate of gold_1, so it stays empty when the list names
    // offer_builder alone.
    GoldExchangeItem pack(rowOf({{"product_id", "offer_builder"}, {"pay_dollar", 499}, {"ori_dollar", 1999}, {"pay_rmb", 3000}}));
    for (const auto& each : cases) {
        SCOPED_TRACE(each.list);
        data()->publishChannel = each.channel;
        // Empties the pack's own entry as well, so that a price from an earlier row is not shown
        // again.
        defaults->setStringForKey("offer_builder", "");
        pay->takeStorePrices("");
        pay->takeStorePrices(each.list);
        EXPECT_EQ(pay->getPriceText(&pack), each.price);
        EXPECT_EQ(pay->getPriceText(&pack, true), each.before);
    }
}

TEST_F(Purchases, AResultBuysACardThatHadNoRecord) {
    GoldExchangeItem::store(rowOf({{"id", 7}, {"type", 5}}));
    const int gold = data()->playerInfo.gold;
    EXPECT_FALSE(CCCommonUtils::payParseData(rowOf({{"status", 9}, {"itemId", 7}, {"gold", 1}})));
    // A result with status 2 carries gold and cost too, yet it must neither change the gold nor be
    // logged.
    CCCommonUtils::payParseData(rowOf({{"status", 2}, {"itemId", 7}, {"gold", 1}, {"cost", "9.99"}}));
    EXPECT_EQ(data()->playerInfo.gold, gold);
    CCCommonUtils::payParseData(rowOf({{"status", 0}, {"itemId", 7}, {"gold", 1}, {"cost", "9.99"}}));
    EXPECT_THAT(calls["sendPayLog"], ElementsAre(Texts{"9.99", "7"}));
    // The gold in a result is the new balance and not an amount to add, so the player ends up with
    // 1.
    EXPECT_EQ(data()->playerInfo.gold, 1);
    EXPECT_TRUE(data()->monthCards.at("7")->getBuy());
}

TEST_F(Purchases, TheMonthlyCardPaysOnThirtyDays) {
    constexpr int card = 9201, day = 86400;
    // Moves the clock to noon of the next day. At 10:00, for example, 86400 + 43200 - 36000 =
    // 93600 seconds, or 26 hours, lead there. The hours taken off below therefore cannot slip into
    // another day.
    engine::clock::advance(static_cast<double>(day + day / 2 - engine::clock::seconds() % day));
    data()->popupId = "9201";
    EXPECT_EQ(ActivityController::getInstance()->getPayIdToPopup(), "9201");
    storeConfirms("order-1", "card_month");
    ASSERT_TRUE(eventually([&] { return receipts(card).size() == 1; }));
    EXPECT_TRUE(eventually([] { return ActivityController::getInstance()->getPayIdToPopup().empty(); })) << "the monthly card is active";
    for (std::size_t days = 1; days <= 31; ++days) {
        // Check each day at an earlier hour than that of the purchase, so that the card is still valid on its last day.
        engine::clock::advance(days == 1 ? day - 3600 : day);
        wait();
        // The first mail comes with the purchase, so n days later there are n + 1. After 29 days
        // that makes 30, and days 30 and 31 add none.
        ASSERT_EQ(receipts(card).size(), std::min<std::size_t>(days + 1, 30)) << "after days: " << days;
    }
}

TEST_F(Purchases, AGiftLeavesTheOfferOnSaleAndIsNotedForItsReceiver) {
    LuaController* scripts = LuaController::getInstance();
    const int limited = 3;
    ASSERT_TRUE(scripts->canSendExchange("9101", "42", "Magnus Winby", limited, false));
    Dictionary* receiver = rowOf({{"receiverName", "Magnus Winby"}, {"receiverId", 42}, {"sendTime", "4000000000000"}});
    Dictionary* result = rowOf({{"buy_gold_pack", 1}, {"status", 0}, {"itemId", 9101}, {"exchangegift", "true"}, {"exchangeto", receiver}});
    // Takes the path of a real push. Marked as a gift, the result must show a message and leave
    // the player's own offer unsold.
    PushBase::handleResponse(rowOf({{"cmd", "push.pay"}, {"params", result}}));
    const auto* thanks = dynamic_cast<YesNoDialog*>(PopupViewController::getInstance()->getCurrentPopupView());
    ASSERT_TRUE(thanks);
    EXPECT_EQ(thanks->getMessage(), lang(texts::boughtGiftSent));
    EXPECT_FALSE(GoldExchangeItem::find("9101")->bought || GoldExchangeItem::find("9101")->saleBought);
    // The same question was answered with true before the push. The gift is now noted for this
    // receiver, so the pack cannot be sent to him again.
    EXPECT_FALSE(scripts->canSendExchange("9101", "42", "Magnus Winby", limited, false));
    wait();
}

TEST_F(Purchases, EvenKingdomsSeeTheCardAtTheDaysSecondStart) {
    ActivityController* events = ActivityController::getInstance();
    data()->playerInfo.serverId = 2;
    data()->tomorrowTime = now() + 100;
    defaults->setIntegerForKey("day_load_count", 2);
    EXPECT_FALSE(events->showMonthCard()) << "yesterday's starts do not count";
    // Asking is not a start: the second call must not raise the count. Once the count is 2 for
    // today, the card is shown.
    EXPECT_FALSE(events->showMonthCard());
    defaults->setIntegerForKey("day_load_count", 2);
    EXPECT_TRUE(events->showMonthCard());
}

TEST_F(Purchases, AFriendsLinkIsRedeemedOnce) {
    Texts sent;
    // Records what would be sent and gives no answer.
    NetController::shared()->setAnswerer([&](const std::string&, Dictionary* params) -> Dictionary* {
        sent.push_back(params->stringForKey("key") + " " + params->stringForKey("type"));
        return nullptr;
    });
    // The first link yields its request ids with type 1. The second yields its key without the
    // part from the underscore on, with type 0. The third has neither and sends nothing. Each link
    // is handled twice, yet there are just two requests in all.
    for (const char* link : {"app://?request_ids=1,2&ref=x", "app://?feed_key=abc_feed", "app://other"}) {
        defaults->setStringForKey("fbAPPLink", link);
        ActivityController::getInstance()->rewardRecordHandle();
        ActivityController::getInstance()->rewardRecordHandle();
    }
    frames(2);
    // The answerer refers to the local list, so it must be removed before the test returns.
    NetController::shared()->setAnswerer(nullptr);
    EXPECT_THAT(sent, ElementsAre("1,2 1", "abc 0"));
}

TEST_F(Purchases, RepayPointsRiseThroughTheTiersWhileTheEventRuns) {
    // Held by a reference because the array is used again after several seconds of play.
    const Ref<Array> tiers = Array::create();
    // The tiers are given from high to low, and the controller must order them itself. 50 points
    // lie before the first tier, 100 reach it, and 600 stay at index 2 because there is no further
    // tier.
    for (const int point : {500, 100}) tiers->addObject(rowOf({{"point", point}}));
    RepayController* repay = RepayController::getInstance();
    repay->initRepayInfo(
        rowOf({{"startTime", (now() - 1) * 1000LL}, {"endTime", (now() + 2) * 1000LL}, {"payPoint", 50}, {"payRewards", tiers}}));
    for (const auto& [points, tier] : {std::pair{50, 1}, {100, 2}, {600, 2}}) EXPECT_EQ(repay->getLVIndexByPoint(points), tier);
    CCCommonUtils::payParseData(rowOf({{"repay_add", 120}, {"google_code", 0}}));
    // Points are totals and do not fall: 50 becomes 120 through the payment result, and the lower
    // 60 is ignored. Passing 100 changes the tier.
    repay->addPoint(60);
    EXPECT_EQ(repay->getNewPayPoint(), 120);
    EXPECT_TRUE(repay->getChangeLV());
    seconds(3);
    // The event has ended by now, so even a higher total is ignored.
    repay->addPoint(900);
    EXPECT_EQ(repay->getNewPayPoint(), 120);

    // Gives the same array to an event that has not begun. The tiers must come out as before, and
    // the event must begin by itself as time passes.
    repay->initRepayInfo(
        rowOf({{"startTime", (now() + 1) * 1000LL}, {"endTime", (now() + 9) * 1000LL}, {"payPoint", 50}, {"payRewards", tiers}}));
    EXPECT_FALSE(repay->isBegin());
    seconds(3);
    EXPECT_TRUE(repay->isBegin());
    for (const auto& [points, tier] : {std::pair{50, 1}, {100, 2}}) EXPECT_EQ(repay->getLVIndexByPoint(points), tier) << points;
}

}
}

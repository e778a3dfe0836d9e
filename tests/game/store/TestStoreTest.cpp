/*
 * Buys packs through the payment controller against a local game server and checks the mails,
 * repay points and pop-ups that follow. The test store and the changed realm are in place before
 * the game starts, so the first log-in already meets them. `buy` goes from the payment call
 * through the confirmation dialog to `wait`, which removes open pop-ups, so a pop-up must be
 * examined before the next `wait`. Mails are compared with a count taken earlier in the same test,
 * because the start may have brought some.
 */
#include "player/TestStore.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/NetController.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/events/repay/RepayView.h"
#include "server/store/Purchases.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

class TestStore : public PlayStage {
protected:
    void SetUp() override {
        installTestStore();
        servers.game().changeRealm(server::advertiseOffers);
        start();
    }
    /// Starts the game and waits until the store's open purchases have been requested.
    void start() {
        launch();
        ASSERT_TRUE(enterCity());
        seconds(6);
        wait();
    }
    void wait() {
        frames(3);
        settle();
        popups()->removeAllPopupView();
        seconds(0.5f);
    }
    void buy(const std::string& packId) {
        payments()->callPayment(GoldExchangeItem::find(packId), "");
        ASSERT_TRUE(dialog());
        confirm();
        seconds(1);
        wait();
    }
    std::size_t mails() const { return player().mails.size(); }
};

// The restart test below shows that 9001 is worth 200 points, so 9002 brings 1000 of the 1200. Its
// 1000 points pass two tiers at once; the next 200 reach no further tier, which leaves the pack's
// own mail.
TEST_F(TestStore, PurchasesClimbTheRepayTiersAndEachTierPaysOnce) {
    const std::size_t before = mails();
    buy("9002");
    EXPECT_EQ(mails(), before + 3) << "one mail for the pack and one for each of two tiers";
    buy("9001");
    EXPECT_EQ(mails(), before + 4);
    EXPECT_EQ(repay()->getNewPayPoint(), 1200);

    tap(hud()->m_repayNode);
    seconds(1);
    EXPECT_TRUE(dynamic_cast<RepayView*>(popups()->getCurrentPopupView()));
}

TEST_F(TestStore, TheNextRepayEventBeginsWithTheNewWeek) {
    // Stopping one second before the end lets both changes happen while the game runs: first the
    // old event stops, then the new one begins.
    engine::clock::advance(repay()->getSecondsLeft() - 1);
    ASSERT_TRUE(eventually([] { return !repay()->isBegin(); }));
    EXPECT_TRUE(eventually([] { return repay()->isBegin(); }));
}

TEST_F(TestStore, SellsOnAChannelThatPaysInYuan) {
    const std::size_t before = mails();
    data()->publishChannel = "nstore";
    buy("9001");
    EXPECT_EQ(mails(), before + 2) << "one mail for the pack and one for the first tier";
}

TEST_F(TestStore, SellsOnlyWithAServerThatAcceptsReceipts) {
    NetController::shared()->setAnswerer(nullptr);
    payments()->callPayment(GoldExchangeItem::find("9001"), "");
    EXPECT_FALSE(dialog());
    wait();
    EXPECT_FALSE(data()->isPaying);
}

TEST_F(TestStore, ABoughtGuildShowsItsTeamOfBuildersAtOnce) {
    // `buyTool` takes the number of the store entry, while `useTool` takes that of the item
    // itself.
    constexpr int guild = 200100, guildEntry = 1138;
    const Node* teams = hud()->m_buildNode;
    ASSERT_EQ(teams->getChildrenCount(), 1u);
    items()->buyTool(1, guildEntry, 1, {});
    wait();
    ASSERT_TRUE(items()->useTool(guild, 1));
    EXPECT_TRUE(eventually([teams] { return teams->getChildrenCount() == 2; }));
}

TEST_F(TestStore, TheOfferPopsUpOnceADayButNotOnTheFirst) {
    // Forget the start in `SetUp`, which would be the player's first.
    UserDefaults::sharedUserDefault()->setStringForKey("offer_day." + player().uid, "");
    // The three passes are the first entry, an entry one day later and a second entry on that
    // later day. The offer may open in the middle one, while its HUD button is visible in all
    // three.
    for (const bool isNewDay : {false, true, false}) {
        if (isNewDay) engine::clock::advance(secondsPerDay);
        ASSERT_TRUE(enterCity());
        seconds(2);
        EXPECT_EQ(ViewTable::isA(popups()->getCurrentPopupView(), "RechargeACTVCell"), isNewDay);
        EXPECT_TRUE(hud()->m_rechargeNode->isVisible());
    }
}

TEST_F(TestStore, PurchasesBeforeARestartBringThanksAndNoOffer) {
    // On a new day the offer would be due, so its absence below comes from the stored purchases.
    engine::clock::advance(secondsPerDay);
    UserDefaults::sharedUserDefault()->setStringForKey("catch_item_id", "9101");
    UserDefaults::sharedUserDefault()->setStringForKey("test_store_purchases", "order-1:offer_builder;order-2:gold_1;");
    ASSERT_TRUE(enterCity());
    seconds(2);
    EXPECT_FALSE(popups()->getCurrentPopupView());
    EXPECT_TRUE(eventually([this] { return question() == lang(texts::purchaseWaitsInMail); }));
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
}

TEST_F(TestStore, ARefusedPaidOrderIsDeliveredAfterARestart) {
    const std::size_t before = mails();
    servers.game().refuseNext("pay", 103114);
    buy("9001");
    EXPECT_EQ(mails(), before);
    // The first restart delivers the order. The second must find nothing left to deliver, so the
    // count stays at two mails and the points stay at 200.
    for (int restarts = 0; restarts < 2; ++restarts) {
        start();
        EXPECT_EQ(mails(), before + 2) << "one mail for the pack and one for the first tier";
    }
    EXPECT_EQ(repay()->getNewPayPoint(), 200);
}

}
}

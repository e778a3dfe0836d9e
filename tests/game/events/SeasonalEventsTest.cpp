/*
 * Plays seasonal events through the client against a local test server: a winter hub with socks
 * and snowballs, a port, a spring exchange and a lottery. The tests share one pattern: change or
 * refuse something on the server, act through a controller or a tapped page, settle, then compare
 * the client's numbers with the expected ones or with the server's. A refusal or a clock jump has
 * to be arranged before the action it should affect. Where several actions are sent before
 * settling, the test is about double clicks: their answers are still under way when the next one
 * starts.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/AprilFoolActController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/events/LotteryController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/NetController.h"
#include "Classes/net/request/city.h"
#include "Classes/view/popup/Christmas/ChristmasAndNewYearView.h"
#include "Classes/view/popup/Christmas/SnowBallActivityViewPopUp.h"
#include "Classes/view/popup/Christmas/SocksExchangeView.h"
#include "Classes/view/popup/events/AprilFoolActView.h"
#include "Classes/view/popup/events/TimeExchangeView.h"
#include "engine/device/Json.h"
#include "engine/run/Clock.h"
#include "server/events/Seasonal.pb.h"
#include "server/worldTime.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"
#include "tests/support/addWell.h"
#include "tests/support/allBelow.h"

namespace game {
namespace {

// The cast is unchecked, so the text must be a JSON object at its top level. An array would be
// treated as a dictionary without any error here.
Dictionary* dict(const std::string& json) { return static_cast<Dictionary*>(Json::parse(json).toObject()); }

// Gives null when nothing matches, so it serves both as a getter and as a test for presence.
template <class T>
T* findIn(Node* node) {
    const std::vector<T*> found = allBelow<T>(node);
    return found.empty() ? nullptr : found.front();
}

struct Seasonal : PlayStage {
    static ChristmasActController* christmas() { return ChristmasActController::getInstance(); }
    // The client's own count. The server's count is in player().items, and the tests compare the
    // two to notice a payment booked on one side alone.
    static int socks() { return toolInfo(ChristmasActController::socksId).getCNT(); }
    // The result of the wait is dropped, so callers must check the returned pointer. It is null
    // when the hub holds no such tab, for instance after its data was refused, while the hub
    // itself stays open as the current popup.
    template <class Tab>
    Tab* openHub(int phase) {
        Node* hub = ChristmasAndNewYearView::create(phase);
        popups()->addPopupInView(static_cast<PopupBaseView*>(hub));
        eventually([&] { return findIn<Tab>(hub) && findIn<Tab>(hub)->isVisible(); });
        return findIn<Tab>(hub);
    }
};

TEST_F(Seasonal, ThePhaseFollowsWorldTimeInEveryZone) {
    ASSERT_TRUE(logIn());
    data()->timeZoneHours = 8;
    // The order of these keys is the order of the phases, as the loop below moves one time after
    // the other to the present.
    const char* starts[] = {"entireStartPreviewTime", "checkInStartTime",     "snowBallStartPreviewTime",
                            "snowBallStartTime",      "entireEndPreviewTime", "checkInEndTime"};
    // Times are sent in milliseconds. The LL suffix makes the product 64 bits wide, as seconds
    // since 1970 times 1000 do not fit into an int.
    for (const char* key : starts) christmas()->endGetActTime(rowOf({{key, (now() + 60) * 1000LL}}));
    int phase = 1;
    // With all six times a minute ahead the state is 1. Every turn checks the state, then lets one
    // more time arrive, so the turns see 1 to 6 and 7 remains for the check after the loop.
    for (const char* key : starts) {
        EXPECT_EQ(christmas()->checkActState(), phase++);
        christmas()->endGetActTime(rowOf({{key, now() * 1000LL}}));
    }
    EXPECT_EQ(christmas()->checkActState(), 7);
}

TEST_F(Seasonal, AtMidnightOpenPagesAndTheCityUpdate) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& player) { addWell(player); });
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(openHub<SocksExchangeView>(ChristmasActController::Socks));
    christmas()->startGetLogin14RD();
    request::wishes();
    settle();
    SacrificeInfo& wishes = data()->sacrificeInfo;
    // The number of free wishes is read once, before the first request, so answers that lower it
    // cannot shorten the loop.
    for (int left = wishes.getLeftFreeCount(); left > 0; --left) request::makeWish(1, wishes.amounts[1], 0);
    settle();
    // Both must be used up here. Otherwise the wait after midnight would succeed without any
    // update having happened.
    ASSERT_FALSE(wishes.canFreePray());
    ASSERT_TRUE(christmas()->isTodayTaken);

    // Kept in a local, because tomorrowTime itself moves on by a day when the update arrives,
    // which the last line checks.
    const int midnight = static_cast<int>(data()->tomorrowTime);
    engine::clock::advance(midnight - now());
    EXPECT_TRUE(eventually([&] { return wishes.canFreePray() && !christmas()->isTodayTaken; }));
    EXPECT_EQ(data()->tomorrowTime, midnight + secondsPerDay);
}

TEST_F(Seasonal, ADayIsClaimedOnceAndRefusedExchangesAreFree) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(openHub<SocksExchangeView>(ChristmasActController::Socks));
    EXPECT_TRUE(findText(popups()->getCurrentPopupView(), "2,000")) << "the page shows the whole amount";
    // Two claims leave before the first answer. Together they may bring one day and its 30 socks,
    // not two.
    christmas()->startGetLogin14RD();
    christmas()->startGetLogin14RD();
    settle();
    EXPECT_EQ(std::pair(christmas()->currentDay, socks()), std::pair(1, 30));

    // The refusal has to be set before the request it concerns. It applies to the next exchange
    // alone, so the taps further down are answered normally.
    servers.game().refuseNext("christmas.exchange", 101334);
    christmas()->startExchange(1);
    EXPECT_EQ(socks(), 30) << "nothing is paid before the answer";
    settle();
    EXPECT_EQ(std::pair(christmas()->socksLevel, socks()), std::pair(0, 30));
    Node* cell = findIn<SocksExchangeCell>(popups()->getCurrentPopupView());
    // The x comes from the cell, 505 from its left edge, while the y is measured from the top of
    // the window, 370 below it.
    const Point button(cell->convertToWorldSpace({505, 100}).x, Director::getInstance()->getWinSize().height - 370);
    // The second tap comes before the first is answered. One exchange costs 10 socks, so 30 must
    // become 20 and the level 1; two paid exchanges would show up in both numbers.
    tap(button);
    tap(button);
    settle();
    EXPECT_EQ(std::pair(christmas()->socksLevel, socks()), std::pair(1, 20));
    // Compares with the server's store, as a client that merely lowered its own count would pass
    // the line above.
    EXPECT_EQ(player().items.at(ChristmasActController::socksId), 20);
    EXPECT_EQ(data()->playerInfo.gold, player().gold);
}

TEST_F(Seasonal, AThrowIsPaidOnceAndARefusalFreesTheButtons) {
    ASSERT_TRUE(enterCity());
    auto* tab = openHub<SnowBallActivityViewPopUp>(ChristmasActController::Snow);
    ASSERT_TRUE(tab);
    const int gold = data()->playerInfo.gold;
    servers.game().refuseNext("snowball.throw", 101334);
    tab->onGoldThrowClick();
    // A click on a busy tab does nothing, so the next throw has to wait until the refusal has
    // freed the buttons.
    ASSERT_TRUE(eventually([tab] { return !tab->isBusy(); }));
    tab->onGoldThrowClick();
    // This click meets a busy tab. Three clicks were made by now, one refused and one ignored, so
    // gold falls by 30 once.
    tab->onGoldThrowClick();
    ASSERT_TRUE(runUntil([tab] { return !tab->isBusy(); }, 300));
    EXPECT_EQ(data()->playerInfo.gold, gold - 30);
    tab->onResThrowClick();
    ASSERT_TRUE(runUntil([tab] { return !tab->isBusy(); }, 300));
    EXPECT_EQ(data()->resourceInfo.wood, player().resources[0]);
    // One throw for gold and one for resources count. The refused and the ignored click leave no
    // trace.
    EXPECT_EQ(christmas()->snow.todayThrowCount, 2);
}

TEST_F(Seasonal, ANewDayResetsThrowsAlsoWithAllBalls) {
    constexpr int allBalls = 5, thrown = 2;
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        kept::Seasonal& state = lord.of<kept::Seasonal>();
        // The stored day must be today's, or the throws would belong to a past day and the count
        // of 2 asserted below would not reach the client.
        state.set_day(server::worldDay());
        state.set_balls(allBalls);
        state.set_throws(thrown);
    });
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(openHub<SnowBallActivityViewPopUp>(ChristmasActController::Snow));
    ASSERT_EQ(christmas()->snow.todayThrowCount, thrown);
    engine::clock::advance(static_cast<int>(data()->tomorrowTime) - now());
    EXPECT_TRUE(eventually([] { return christmas()->snow.todayThrowCount == 0; }));
}

TEST_F(Seasonal, ExpiredStateIsNotRequestedInQuickSuccession) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(openHub<SnowBallActivityViewPopUp>(ChristmasActController::Snow));
    // Taken after the tab has opened, so the request that filled it is not part of the difference.
    const int before = servers.game().requestCount("snowball.get");
    // Set the client's clock ahead: every state that the server sends then seems to have expired already.
    data()->setWorldTime(static_cast<int>(data()->tomorrowTime) + 60);
    seconds(4);
    EXPECT_LE(servers.game().requestCount("snowball.get"), before + 2) << "one for the new day, one for the expired state";
}

TEST_F(Seasonal, ARefusedGiftOfTheDayCanBeClaimedAgain) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(openHub<SocksExchangeView>(ChristmasActController::Socks));
    // After the answer has settled, two more frames let the page redraw, so the next press
    // searches the texts that are then shown.
    const auto press = [this](const char* textId) {
        tap(findText(popups()->getCurrentPopupView(), lang(textId)));
        settle();
        frames(2);
    };
    press(texts::dailyGifts);
    servers.game().refuseNext("login14.checkin", 101334);
    // The first press is refused and leaves the day at 0. The second shows that the button still
    // works and brings day 1.
    for (const int daysTaken : {0, 1}) {
        press(texts::claimDailyGift);
        EXPECT_EQ(christmas()->currentDay, daysTaken);
    }
}

TEST_F(Seasonal, ATabRequestsItsDataAgainAfterARefusal) {
    ASSERT_TRUE(enterCity());
    servers.game().refuseNext("christmas.exchange.init", 101334);
    // The refused data leaves the hub without its socks page, hence the null result. The hub is
    // then taken from the popups, since openHub does not hand it out.
    ASSERT_FALSE(openHub<SocksExchangeView>(ChristmasActController::Socks));
    Node* hub = popups()->getCurrentPopupView();
    // Leaving the socks tab and coming back is what makes the hub ask for the missing data again.
    const auto visitTabs = [&] {
        for (const char* tab : {texts::dailyGifts, texts::sockExchange}) {
            tap(findText(hub, lang(tab)));
            settle();
            frames(2);
        }
    };
    visitTabs();
    EXPECT_TRUE(findIn<SocksExchangeView>(hub));

    // The page requests an expired list again by itself, but must not repeat the request after a refusal.
    const auto letListExpire = [&] {
        christmas()->socksRefreshTime = now() - 1;
        seconds(1.1f);
        settle();
        return christmas()->socksRefreshTime < now();
    };
    servers.game().refuseNext("christmas.exchange.init", 101334);
    // Refused, the list stays expired. Changing tabs then fetches a new one, and the last call,
    // without a refusal, sees the page renew its list by itself.
    EXPECT_TRUE(letListExpire());
    visitTabs();
    EXPECT_GT(christmas()->socksRefreshTime, now());
    EXPECT_FALSE(letListExpire());

    servers.game().refuseNext("login14.info", 101334);
    christmas()->startGetLogin14Day();
    settle();
    EXPECT_FALSE(christmas()->loginRewards.empty()) << "the known rewards are still shown";
}

TEST_F(Seasonal, UnansweredActionsCostNothingAndFreeTheButtons) {
    ASSERT_TRUE(enterCity());
    auto* tab = openHub<SnowBallActivityViewPopUp>(ChristmasActController::Snow);
    ASSERT_TRUE(tab);
    // The exchange data must be loaded while the server still answers; from setAnswerer(nullptr)
    // on, nothing arrives any more.
    christmas()->startGetExchangeData(0);
    settle();
    toolInfo(ChristmasActController::socksId).setCNT(30);
    NetController::shared()->setAnswerer(nullptr);
    // The second attempt shows that the first left no lock behind: the tab is free again at once,
    // and the 30 socks stay unpaid.
    for (int attempt = 0; attempt < 2; ++attempt) {
        tab->onGoldThrowClick();
        EXPECT_FALSE(tab->isBusy());
        christmas()->startExchange(1);
        EXPECT_EQ(socks(), 30);
    }
}

TEST_F(Seasonal, ThePortCountsStepsUpToTheFirstGapAndCapsItsDay) {
    ASSERT_TRUE(logIn());
    PortActController* port = PortActController::getInstance();
    // The steps are minutes and k4 is missing, so counting ends at three. 599 seconds are just
    // short of 10 minutes and give level 0, 600 give 1, 3599 give 2, and 9999 give 3 although they
    // also exceed k5's 61 minutes.
    port->parseTimeDiv(dict(R"({"k1": 10, "k2": 30, "k3": 60, "k5": 61})"));
    for (const auto& [seconds, level] : {std::pair(599, 0), {600, 1}, {3599, 2}, {9999, 3}}) EXPECT_EQ(port->getLvByTime(seconds), level);
    port->endGetDailyRwdData(dict(R"({"currentDay": 1, "loginReward": [{"day": 1}, {"day": 2}]})"));
    // Day 9 lies beyond the two listed rewards. The port must still take this for its last day.
    port->endGetCheckInRwd(dict(R"({"day": 9})"), false);
    EXPECT_TRUE(port->isLastDayFirstIn());
    // The time arrives in milliseconds, 5000 becoming 5 seconds, and the four goods land in the
    // same store that socks() reads.
    port->endTimeRwd(dict(R"({"cargo": {"rewardTime": 5000}, "reward": {"goods": [{"itemId": "209000", "count": 4}]}})"));
    EXPECT_EQ(std::pair(port->cargoTime, socks()), std::pair(5, 4));
}

TEST_F(Seasonal, ThePortsGiftsAreEachTakenOnce) {
    ASSERT_TRUE(enterCity());
    PortActController* port = PortActController::getInstance();
    const auto held = [] { return toolInfo(200201).getCNT() + toolInfo(200202).getCNT(); };
    const int before = held();
    port->startGetDailyRwdData();
    // The first turn takes both daily gifts and the timed one, four items together. The second
    // asks for the same again and must leave the sum where it was.
    for (int attempt = 0; attempt < 2; ++attempt) {
        for (const bool vip : {false, true}) port->startGetCheckInRwd(vip, 0, 0, 0);
        port->startTimeRwd();
        settle();
        EXPECT_EQ(held(), before + 4);
    }
    EXPECT_EQ(port->currentDay, 1);
    EXPECT_GT(port->cargoTime, now());
    EXPECT_EQ(data()->playerInfo.gold, player().gold);
}

TEST_F(Seasonal, AChestOpensInTimeThoughItsListCouldNotBeRenewed) {
    ASSERT_TRUE(enterCity());
    PortActController* port = PortActController::getInstance();
    port->startGetExchangeData(1);
    settle();
    PopupBaseView* page = PopupBaseView::create();
    page->addChild(TimeExchangeView::create());
    popups()->addPopupInView(page);
    servers.game().refuseNext("online.info", 101334);
    post("msg_funbuild_open");
    settle();
    ASSERT_EQ(port->getMaxRwdLv(), 0);
    // The jump completes the waiting time, and the 1.1 seconds after it give a page that updates
    // once a second the chance to offer the chest.
    clock::advance(60);
    seconds(1.1f);
    tap(findText(page, lang(texts::openChest)));
    settle();
    EXPECT_EQ(port->usedTime, 60);
}

TEST_F(Seasonal, AprilFoolItemsArePaidWhenTheExchangeIsGranted) {
    ASSERT_TRUE(logIn());
    AprilFoolActController* event = AprilFoolActController::shared();
    ToolInfo& bells = toolInfo(AprilFoolActController::itemId);
    event->startExchangeData();
    settle();
    bells.setCNT(25);
    // The client believes in 25 bells both times; only the server's count differs. With 0 there
    // the exchange is refused and 25 remain, with 25 it is granted for 10, leaving level 1 and 15
    // bells.
    for (const auto& [held, level, left] : {std::tuple(0, 0, 25), {25, 1, 15}}) {
        servers.game().changePlayer(server::LocalServers::uid,
                                    [held = held](server::PlayerState& lord) { lord.items[AprilFoolActController::itemId] = held; });
        event->exchangeReward();
        EXPECT_EQ(bells.getCNT(), 25) << "nothing is paid before the answer";
        settle();
        EXPECT_EQ(std::pair(event->getLevel(), bells.getCNT()), std::pair(level, left));
    }
}

TEST_F(Seasonal, TheJestersOffersAreBackAfterALostConnection) {
    ASSERT_TRUE(enterCity());
    popups()->addPopupInView(AprilFoolActView::create());
    settle();
    ASSERT_FALSE(AprilFoolActController::shared()->rows.empty());
    servers.game().closeConnections();
    // A fatal failure inside logInAgain leaves that function alone. The macro ends this test as
    // well.
    ASSERT_NO_FATAL_FAILURE(logInAgain());
    EXPECT_TRUE(eventually([] { return !AprilFoolActController::shared()->rows.empty(); }));
}

TEST_F(Seasonal, TheAprilFoolCountdownHidesAfterTheLastPhase) {
    ASSERT_TRUE(enterCity());
    AprilFoolActController* event = AprilFoolActController::shared();
    event->startExchangeData();
    settle();
    event->setIsAprilFoolActOpen(0);
    AprilFoolActView* page = AprilFoolActView::create();
    popups()->addPopupInView(page);
    settle();
    // Set after settling, so that no answer still under way can replace it.
    event->setRefreshTime(now() + 60);
    seconds(1.1f);
    const auto counts = [page] {
        const auto labels = allBelow<CCLabelZD>(page);
        // rfind with position 0 tests for a prefix: the label begins with the fixed words, and the
        // remaining time after them changes every second.
        return std::any_of(labels.begin(), labels.end(),
                           [](const CCLabelZD* label) { return label->getString().rfind(lang(texts::newOffersIn) + "  ", 0) == 0; });
    };
    ASSERT_TRUE(counts());
    engine::clock::advance(60);
    seconds(1.1f);
    EXPECT_FALSE(counts());
}

TEST_F(Seasonal, TheLotteryKeepsAKnownOrderAndBeginsEachCycleEmpty) {
    ASSERT_TRUE(logIn());
    LotteryController* lottery = LotteryController::shared();
    // Returns the id of the second prize, which is enough to tell the orders apart. The same three
    // ids in another order keep the first order, so b stays second; with d in place of c the list
    // is new and is taken as it comes.
    const auto secondOf = [lottery](const char* info) {
        lottery->parseLotteryData(rowOf({{"lotteryInfo", info}, {"normal", "1|2|3|4|5|6|7|8|9"}, {"rewards", "0:5:4|1:5:2"}}));
        return lottery->cycle.rewardInfo[1][0];
    };
    EXPECT_EQ(secondOf("a:1|b:1|c:1"), "b");
    EXPECT_EQ(secondOf("c:1|a:1|b:1"), "b");
    EXPECT_EQ(secondOf("a:1|d:1|b:1"), "d");
    // The nine normal prizes keep their order, and "100:1" is inserted at indexes 2, 5 and 9,
    // which makes twelve fields.
    EXPECT_EQ(lottery->normalBoard, (LotteryController::Texts{"1", "2", "100:1", "3", "4", "100:1", "5", "6", "7", "100:1", "8", "9"}));
    lottery->parseLotteryData2(dict(R"({"lottery_cost2": {"k1": 1, "k2": 2, "k3": 3}})"));
    // A value of 60 with multiple 3 is stored as 20, the amount before multiplying.
    lottery->lotteryAct2CmdBack(dict(R"({"position": 7, "rewards": {"rewardId": 9, "type": 0, "value": 60, "multiple": 3}})"));
    EXPECT_EQ(lottery->cycle.drawn[7], (LotteryController::Texts{"0", "20", "2"}));
    EXPECT_EQ(lottery->getLotteryCost2(), 3);
    // An answer with a new list of prizes starts the cycle over, so the price falls from k3's 3
    // back to k1's 1.
    lottery->lotteryActCmdBack(dict(R"({"lottery": "x:1", "rewards": {"rewardId": 100}})"));
    EXPECT_EQ(lottery->getLotteryCost2(), 1);
}

TEST_F(Seasonal, EveryPrizeOfTheLotteryHasItsNameAndPicture) {
    ASSERT_TRUE(logIn());
    LotteryController* lottery = LotteryController::shared();
    const std::string basket = CCCommonUtils::getNameById("200301");
    // The two pictures come from different methods and need not agree, as for types 2 to 4. Names
    // group the digits as 1,500 while titles do not, and type 202 ignores the amount of 1500 and
    // shows X5.
    const struct {
        int type;
        std::string name, title, description;
        const char *icon, *boardIcon;
    } prizes[] = {
        {0, "1,500 " + lang(texts::wood), "1500 " + lang(texts::wood), "", "ui_wood.png", "ui_wood.png"},
        {1, "1,500 " + lang(texts::food), "1500 " + lang(texts::food), "", "ui_food.png", "ui_food.png"},
        {2, "1,500 " + lang(texts::iron), "1500 " + lang(texts::iron), "", "ui_stone.png", "ui_iron.png"},
        {3, "1,500 " + lang(texts::lotterySilver), "", "", "ui_silver.png", "ui_stone.png"},
        {4, "1,500 " + lang(texts::lotterySilver), "1500 ", "", "ui_silver.png", "ui_steel.png"},
        {5, "1,500 " + lang(texts::gold), "1500 " + lang(texts::gold), "", "Lottery_gold.png", "ui_gold.png"},
        {12, "1,500 " + lang(texts::chips), lang(texts::chips), lang(texts::paysForWheelSpin), "item409.png",
         "Lottery_bargaining-chip1.png"},
        {13, "1,500 " + lang(texts::diamonds), lang(texts::diamonds), lang(texts::paysForBoardField), "item410.png",
         "Lottery_bargaining-chip2.png"},
        {202, "X5", "X5", lang(texts::multipliesNextPrize), ".png", ".png"},
        {200301, basket + " X 1,500", basket, lang(texts::addsWoodToStores), "item_wood_1.png", "item_wood_1.png"},
    };
    for (const auto& prize : prizes) {
        SCOPED_TRACE(prize.type);
        EXPECT_EQ(LotteryController::getLotteryName(prize.type, 1500), prize.name);
        EXPECT_EQ(LotteryController::getIcon(std::to_string(prize.type)), prize.icon);
        EXPECT_EQ(LotteryController::getLotteryIcon(prize.type), prize.boardIcon);
        // Made anew for every prize, so texts of the one before cannot slip into the comparison.
        LotteryController::Texts shown;
        lottery->setReward2Map(1, {std::to_string(prize.type), "1500", "0"});
        lottery->getItemDes(1, shown, false);
        EXPECT_EQ(shown, (LotteryController::Texts{prize.title, prize.description}));
    }
}

TEST_F(Seasonal, OnlySuppliesOfTheLotteryShowHowMuchTheyHold) {
    ASSERT_TRUE(logIn());
    const std::pair<const char*, std::string> icons[] = {{"200371", "1.0K"}, {"200372", "10"}, {"200501", ""}, {"5", ""}};
    for (const auto& [id, amount] : icons) {
        Sprite* icon = Sprite::create();
        // A sprite without a picture has no size of its own. The 100 by 100 gives the label an
        // icon to fit, against which its height of at most 30.5 is judged.
        icon->setContentSize(100, 100);
        LotteryController::addCountInfo(icon, id);
        const CCLabelZDBMFont* label = findIn<CCLabelZDBMFont>(icon);
        // A missing label counts as an empty text, which is what the last two ids expect.
        EXPECT_EQ(label ? label->getString() : "", amount) << id;
        if (label) EXPECT_LE(label->boundingBox().size.height, 30.5f) << id;
    }
}

}
}

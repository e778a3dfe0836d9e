/*
 * Checks the city's numbers: wishes at the well, output and bonuses in the overviews, prices,
 * affairs and the gold that replies carry. Tests prepare one of two sides. Changes through
 * servers.game() alter the server's player before a page asks for it, while writes to data() alter
 * the client's copy, and an open page needs an event to read them again. Some tests hand a reply
 * straight to BaseModifyReceive to check how it changes the data without a request. Where both
 * sides keep a value, such as gold, the tests compare them.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/effects.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/city.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildMoreInfoView.h"
#include "Classes/view/popup/city/BuildingFigures.h"
#include "Classes/view/popup/city/FunBuildView.h"
#include "Classes/view/popup/city/MainCityView.h"
#include "Classes/view/popup/city/SacrificePopUpView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "DseBaseModify.pb.h"
#include "player/samples/ViewPrecondition.h"
#include "server/Prices.h"
#include "server/Refusal.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

// Needs the exact text. A label ends its branch: its own children are not searched, and neither is
// anything below a hidden node.
bool shows(Node* node, const std::string& text) {
    if (!node || !node->isVisible()) return false;
    if (auto* label = dynamic_cast<CCLabelZD*>(node)) return label->getString() == text;
    for (Node* child : node->getChildren())
        if (shows(child, text)) return true;
    return false;
}

class CityEconomy : public GameStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(logIn());
        settle();
    }

    /// Opens the page of a wishing well with one free wish per day. Returns its cell for food.
    Node* openWell() {
        // The well is given to the server's player before the page opens. The key 999 is only the
        // server's number for it.
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& player) {
            ExBuilding& well = player.buildings[999];
            well.set_type(428000);
            well.set_level(1);
            well.set_pos(17);
        });
        SacrificePopUpView* view = SacrificePopUpView::create(428000017);
        // The id is made of the type 428000 and the plot 17 set above, so the three numbers must
        // stay in step.
        popups()->addPopupInView(view);
        settle();
        seconds(1);
        return view->getGuideNode();
    }
    // Waits for the reply and a moment longer, so that the next tap is a wish of its own and not
    // the second half of a double tap.
    void wish(Node* cell) {
        tap(cell);
        settle();
        seconds(0.5f);
    }
};

TEST_F(CityEconomy, OnlyTheFirstPaidWishAsks) {
    Node* food = openWell();
    ASSERT_TRUE(food);
    const int gold = data()->playerInfo.gold;
    const auto before = data()->resourceInfo.amount(ResourceType::Food);
    wish(food);
    EXPECT_EQ(player().gold, gold);
    // The free wish brings 2000 food. The tolerance allows for food that is produced or eaten
    // meanwhile.
    EXPECT_NEAR(static_cast<double>(data()->resourceInfo.amount(ResourceType::Food) - before), 2000, 20);

    wish(food);
    auto* question = dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView());
    ASSERT_TRUE(question);
    EXPECT_EQ(question->getPrice(), "5");
    question->keypressedBtnOk(nullptr, {});
    settle();
    seconds(1);
    // This second paid wish costs 7 and must go through without a question. If one appeared, the
    // count would stay at 2.
    wish(food);
    EXPECT_EQ(data()->sacrificeInfo.prayCount, 3);
    EXPECT_EQ(player().gold, gold - 5 - 7);
    EXPECT_EQ(data()->playerInfo.gold, player().gold);

    // With a guard of 60 seconds, the next tap still falls into the span of the last one. The old
    // value must be put back because it is static and other tests use it.
    const double guard = std::exchange(DoubleTapGuard::seconds, 60);
    wish(food);
    DoubleTapGuard::seconds = guard;
    EXPECT_EQ(player().gold, gold - 5 - 7) << "the second tap of a double tap makes no wish";
}

TEST_F(CityEconomy, TheWellCountsAWishWhosePricesAreNotSent) {
    ASSERT_TRUE(openWell());
    DseBaseModify reply;
    reply.set_type(op::city::Wish);
    // One wish made of five free ones leaves 4, although the reply contains no prices.
    reply.mutable_pray()->set_praycount(1);
    reply.mutable_pray()->set_praycountfree(5);
    servers.game().push(reply);
    settle();
    seconds(1);
    EXPECT_TRUE(shows(popups()->getCurrentPopupView(), lang(texts::free) + ": 4"));
}

TEST_F(CityEconomy, ARefusedWishFreesTheButtons) {
    Node* food = openWell();
    ASSERT_TRUE(food);
    servers.game().refuseNext("DceBaseModify", server::NotNow, 72);
    wish(food);
    EXPECT_EQ(data()->sacrificeInfo.prayCount, 0);
    // The notice about the refusal would cover the cell and catch the next tap.
    if (auto* notice = dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView())) notice->closeSelf();
    seconds(1);
    wish(food);
    EXPECT_EQ(data()->sacrificeInfo.prayCount, 1);
}

TEST_F(CityEconomy, TheOverviewFollowsResearchAndBoosts) {
    FunBuildController* buildings = FunBuildController::getInstance();
    MainCityView* view = MainCityView::create(FUN_BUILD_CASTLE_ID);
    popups()->addPopupInView(view);
    seconds(1);
    // Taken before any bonus is set. With a base of 1000, the first bonus of 50 percent shows 500.
    // The 30 percent for all resources are then added to it, not multiplied, which gives 800.
    const int base = static_cast<int>(buildings->outputPerHour[ResourceType::Food]);
    data()->effectValues[202] = 5000;
    post("city_resources_update");
    EXPECT_TRUE(shows(view, CC_CMDITOA(base / 2) + "/h"));
    data()->effectValues[200] = 3000;
    post("city_resources_update");
    EXPECT_TRUE(shows(view, CC_CMDITOA(static_cast<int>(base * 0.8)) + "/h")) << "the total includes the bonus for all resources";

    EXPECT_EQ(MainCityView::getGoodsAdd(FUN_BUILD_FOOD), 0);
    // The boost lasts as long as its end lies in the future. It belongs to this farm, so wood must
    // stay without an addition.
    buildings->getFunbuildById(413000100).effectTime = now() + 60;
    EXPECT_GT(MainCityView::getGoodsAdd(FUN_BUILD_FOOD), 0);
    EXPECT_EQ(MainCityView::getGoodsAdd(FUN_BUILD_WOOD), 0);
}

TEST_F(CityEconomy, TimeCostsTheGoldThatWasShown) {
    // Compares the client's formula with the server's for each second of more than a day. It stops
    // at the first difference, since one wrong rule could fail for thousands of values.
    for (int seconds = 1; seconds < 90000; ++seconds)
        ASSERT_EQ(CCCommonUtils::getGoldByTime(seconds, rules::Waiting::Building), server::prices::time(seconds, rules::Waiting::Building))
            << seconds;
}

TEST_F(CityEconomy, ABarracksDetailsOfferToStopItsTraining) {
    // Brings the game to a barracks that is training. The call is repeated until it reports
    // success.
    ASSERT_TRUE(eventually([] { return ViewPrecondition::reach("ProductionSoldiersViewBusy"); }));
    FunBuildView* view = FunBuildView::create(423000006);
    popups()->addPopupView(view);
    frames(20);
    EXPECT_TRUE(shows(view, lang(texts::cancelTraining)));
}

// Returns a reference to the player's building and no copy, so it must not outlive the building.
const FunBuildInfo& highest(int type) { return buildings()->getFunbuildById(buildings()->getMaxLvBuildByType(type)); }

/// Returns the bonus of the building's figure with this name.
std::string bonusOf(const FunBuildInfo& building, const char* name) {
    // "missing" tells an absent figure from one that exists but has no bonus, which returns an
    // empty text.
    for (const BuildingFigure& figure : figuresOf(building))
        if (figure.name == lang(name)) return figure.bonus;
    return "missing";
}

TEST_F(CityEconomy, TradeResearchSavesNoTimePerHelp) {
    // In hundredths, 800000 is a load of 8,000. The embassy shows both figures, and the research
    // must count for only one of them.
    data()->effectValues[effects::TradeLoad] = 800000;
    EXPECT_EQ(bonusOf(highest(FUN_BUILD_EMBASSY), texts::secondsSavedPerHelp), "");
    EXPECT_EQ(bonusOf(highest(FUN_BUILD_EMBASSY), texts::tradeLoad), "+8,000");
}

TEST_F(CityEconomy, ARoundBonusShowsInFull) {
    const FunBuildInfo &farm = highest(FUN_BUILD_FOOD), &wall = highest(FUN_BUILD_WALL);
    // Decimal fractions can fall just below the exact value: 0.29 * 100 gives 28.999… and would be
    // cut to 28. The expected numbers use whole-number arithmetic, so such a loss shows up.
    for (int percent = 1; percent <= 70; ++percent) {
        data()->effectValues[effects::FoodOutput] = data()->effectValues[effects::WallDefencePercent] = 100 * percent;
        EXPECT_EQ(bonusOf(farm, texts::outputPerHour), "+" + CC_CMDITOA(farm.para1 * percent / 100)) << percent << " %";
        EXPECT_EQ(bonusOf(wall, texts::wallDefence), "+" + CC_CMDITOA(wall.para2 * percent / 100)) << percent << " %";
    }
}

TEST_F(CityEconomy, TheLevelTableFillsItsTextsWithTheirNumbers) {
    FunBuildInfo& castle = FunBuildController::getInstance()->getFunbuildById(FUN_BUILD_CASTLE_ID);
    // Bars separate the rows. In the second row a star joins two texts, one filled with 12345 and
    // one with 1000 and 2000. The last row gives three numbers to one text, a form that the table
    // does not fill.
    castle.information = "400990;220059|400991,1;220177,12345*170198,1000,2000|400991,2;220177,7,8,9";
    BuildMoreInfoView* view = BuildMoreInfoView::create(FUN_BUILD_CASTLE_ID, false, -1);
    popups()->addPopupView(view);
    frames(20);
    EXPECT_TRUE(shows(view, lang(texts::outputPerHour)));
    EXPECT_TRUE(shows(view, lang(texts::levelText, "12,345")));
    EXPECT_TRUE(shows(view, lang(texts::defenceOfMaximum, "1,000", "2,000")));
    EXPECT_FALSE(shows(view, lang(texts::levelText, "7"))) << "a line of four parts stays empty";
}

TEST_F(CityEconomy, BuildingsHaveAHighestLevelOfTheirOwn) {
    // This is a copy on purpose of the test: the level below does not change the player's castle.
    FunBuildInfo castle = FunBuildController::getInstance()->getFunbuildById(FUN_BUILD_CASTLE_ID);
    castle.level = 10;
    // If the lord's limit were 10 as well, the title could use the wrong limit and the test would
    // still pass.
    ASSERT_GT(data()->playerMaxParams[0], castle.level) << "the lord's highest level is above the castle's";
    EXPECT_EQ(levelTitle(castle), lang(texts::levelText, "10") + lang(texts::highestLevelMark));
}

TEST_F(CityEconomy, AffairsKeepToTheirPanelsAndCoolDowns) {
    AffairsController* affairs = AffairsController::getInstance();
    affairs->addAffairs(rowOf({{"uid", "own"}, {"type", 2}}));
    // The time is in milliseconds. The long factor matters, because seconds since 1970 times 1000
    // do not fit into 32 bits.
    affairs->addAffairs(rowOf({{"uid", "allied"}, {"type", 3}, {"rewardTime", (now() + 60) * 1000LL}}));
    EXPECT_TRUE(affairs->canDealAffairs(1));
    EXPECT_FALSE(affairs->canDealAffairs(2));
    // The new end lies one second in the past, so the second panel's wait is over at once.
    affairs->changeCDTime(data()->changeTime(now() - 1), 2);
    EXPECT_TRUE(affairs->canDealAffairs(2));

    affairs->setPeople(120);
    // Setting the same number again must not add another entry: the first panel still holds two
    // affairs afterwards.
    affairs->setPeople(120);
    affairs->removeAffairsWhenUseGold(1);
    EXPECT_EQ(affairs->getAffairListByType(1).size(), 2u);
    affairs->removeUnDoAffairs(1);
    EXPECT_EQ(affairs->getAffairListByType(1).count("own"), 0u);

    const int held = items()->getToolInfoById(200202).getCNT();
    // No affair has this number. The call must fail before it uses up the item.
    EXPECT_FALSE(affairs->costCD(4711, "200202"));
    EXPECT_EQ(items()->getToolInfoById(200202).getCNT(), held);
}

TEST_F(CityEconomy, ZeroGoldInAnAnswerCountsOnlyAfterAPayment) {
    const auto& gold = data()->playerInfo.gold;
    // Unlike gold, which is a reference and follows later changes, this is a copy of the amount at
    // the start.
    const auto held = gold;
    DseBaseModify reply;
    reply.set_type(op::city::Move);
    // The field is repeated, so a zero in it is really present in the reply. A move costs no gold,
    // and the zero must not be taken for the new balance.
    reply.add_money(0);
    BaseModifyReceive::handleResponse(reply, -1);
    EXPECT_EQ(gold, held);

    const int price = QueueController::rentPrice(FunBuildController::getInstance()->constants.rentSeconds);
    // Only the server's player gets exactly the price. Paying leaves 0 there, and after a payment
    // the client must accept that zero.
    servers.game().changePlayer(server::LocalServers::uid, [price](server::PlayerState& there) { there.gold = price; });
    request::rentQueue(QueueController::secondBuilders);
    EXPECT_TRUE(eventually([&] { return gold == 0; }));
}

TEST_F(CityEconomy, AWishBringsTheServersAmountAlsoWithoutAPrice) {
    constexpr int listWishes = 71;
    DseBaseModify reply;
    reply.set_type(listWishes);
    reply.set_ret(0);
    for (int amount : {100, 200, 300, 400, 500}) reply.mutable_pray()->add_res(amount);
    BaseModifyReceive::handleResponse(reply, -1);
    // Indexes start at 0, so entry 1 is the second amount sent. It must be stored even though the
    // reply has no price.
    EXPECT_EQ(data()->sacrificeInfo.amounts[1], 200);
}

}
}

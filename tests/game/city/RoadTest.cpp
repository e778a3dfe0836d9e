/*
 * Plays a client against a local server and checks that both agree on buildings, resources, gold
 * and builders, also when answers are refused, late or lost. Tests mostly tap what is on the
 * screen, wait for the exchange with the server to finish, and then compare the client's data with
 * the server's player state. Some change the server's state directly, so the client learns of it
 * only with a later answer or log-in. The other tests follow pages and the return button through
 * purchases. Time passes only as the tests let it, which is why waits and clock steps stand
 * between actions and checks.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/lord.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildMoreInfoView.h"
#include "Classes/view/popup/city/BuildUpgradeView.h"
#include "Classes/view/popup/city/FunBuildView.h"
#include "Classes/view/popup/city/MainCityView.h"
#include "Classes/view/popup/city/SacrificePopUpView.h"
#include "Classes/view/popup/troops/CityDefenseView.h"
#include "Classes/view/popup/troops/TroopsCells.h"
#include "Classes/view/popup/troops/TroopsView.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"
#include "server/Refusal.h"
#include "server/lord/Skills.pb.h"
#include "server/world/World.pb.h"
#include "server/worldTime.h"
#include "tests/support/Look.h"
#include "tests/support/RoadStage.h"
#include "tests/support/addWell.h"

namespace game {
namespace {

constexpr int castle = FUN_BUILD_CASTLE_ID;

/// Fixture for a player's first steps in the city, such as upgrades and purchases of gold, mostly by taps.
class Road : public RoadStage {
protected:
    // A failed assertion here keeps the test body from running, so each test may rely on a loaded
    // city.
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        seconds(1);
    }

    testing::AssertionResult shows(const std::string& text) const { return showsText(scene(), text); }
    // A failed assertion leaves only this helper, not the test that called it. Callers that cannot
    // go on have to check for that themselves.
    void press(const std::string& caption) {
        const Node* label = findText(scene(), caption);
        ASSERT_TRUE(label) << caption;
        // A caption below a button is a child of the button, so tap the button.
        const Node* button = label;
        while (button && !dynamic_cast<const Button*>(button)) button = button->getParent();
        // A label outside any button is tapped at its own origin, converted to screen coordinates.
        if (button)
            tap(button);
        else
            tap(label->convertToWorldSpace(Point()));
        seconds(0.7f);
    }
    /// Returns the parent of the selected tab's button. All other buttons are enabled.
    static Node* chosenTab(Node* node) {
        // Hidden subtrees are skipped, so a disabled button on a tab that is not shown cannot be
        // taken for the selected one. The search goes depth first and ends at the first match.
        if (!node || !node->isVisible()) return nullptr;
        if (auto* button = dynamic_cast<Button*>(node); button && !button->isEnabled()) return button->getParent();
        for (Node* child : node->getChildren())
            if (Node* found = chosenTab(child)) return found;
        return nullptr;
    }
    // The first "Upgrade" is in the ring of buttons around the castle, the second on the page that
    // it opens. The helper returns once the question is confirmed, without waiting for the server,
    // so callers can observe the time before the answer.
    void startUpgrade() {
        tap(findBuilding(castle)->getTouchNode());
        seconds(0.7f);
        press("Upgrade");
        ASSERT_TRUE(popups()->getCurrentPopupView());
        press("Upgrade");
        // This upgrade of the castle ends the protection of beginners, so the game asks first.
        ASSERT_EQ(question(), lang(texts::askToLoseProtectionAtLevelSix));
        press(lang(texts::ok));
    }

    FunBuildController& buildings() { return *FunBuildController::getInstance(); }
    // Needs the gold store to be open. The purchase is imitated by handing the client a payment
    // result, and the notification then brings up the dialog whose button leads to the mail.
    // Callers wrap this in `ASSERT_NO_FATAL_FAILURE`, since a failure in here would otherwise let
    // them tap on the wrong page.
    void buyGoldAndOpenTheMail(int cents) {
        ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "GoldExchangeView"));
        CCCommonUtils::payParseData(rowOf({{"status", 0}, {"payTotal", cents}, {"itemId", "9001"}, {"google_code", 0}}));
        post("recharge_open_mail");
        frames(2);
        press(lang(texts::goNow));
        ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "MailPopUpView"));
    }
    FunBuildInfo& building() { return FunBuildController::getInstance()->getFunbuildById(castle); }
    int wood() { return data()->resourceInfo.amount(ResourceType::Wood); }
    QueueInfo& builders() { return *QueueController::find(QueueController::builders); }
    // Reads the level from the server's state, where buildings are stored under other numbers, so
    // each one's key is computed from type and position. The result -1 equals no real level, so a
    // missing building fails the comparisons.
    int levelThere() {
        for (const auto& [number, each] : player().buildings)
            if (FunBuildController::getBuildKey(each.type(), each.pos()) == castle) return each.level();
        return -1;
    }
    int woodThere() { return static_cast<int>(player().resources[0]); }
};

TEST_F(Road, ABuildingGrowsByALevel) {
    const int level = building().level, before = wood();
    const double power = data()->playerInfo.getTotalPower();
    startUpgrade();
    ASSERT_TRUE(eventually([&] { return !builders().isFree(); }));
    settle();
    EXPECT_LT(wood(), before);
    EXPECT_EQ(wood(), woodThere());
    // The price is paid at the start, but the level rises only when the job ends.
    EXPECT_EQ(levelThere(), level);

    // The time left shows above the building and in the HUD's list of builders.
    popups()->removeAllPopupView();
    seconds(1.5f);
    const int left = builders().updateTime - data()->getWorldTime();
    // The label may have been drawn just before the clock moved on, so one second more than the
    // computed rest is accepted too.
    EXPECT_TRUE(shows(CC_SECTOA(left)) || shows(CC_SECTOA(left + 1))) << CC_SECTOA(left);

    // One second past the end makes sure the job is over for both sides. The client and the server
    // must then both report the new level.
    clock::advance(left + 1);
    ASSERT_TRUE(eventually([&] { return building().level == level + 1 && levelThere() == level + 1; }));
    settle();
    EXPECT_TRUE(builders().isFree());
    EXPECT_GT(data()->playerInfo.getTotalPower(), power);
}

TEST_F(Road, ABoughtBuildingReactsToTheNextTap) {
    const int level = building().level;
    // The gold is added on the server only, and the request for the buildings carries it to the
    // client, which needs it to pay for the immediate upgrade.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.gold = 100000; });
    buildings().getDataFromServer();
    settle();
    ASSERT_TRUE(buildings().startUpFunBuild(castle, buildings().upgradeJob(castle).goldAtOnce, false));
    // The clock is not advanced: paying `goldAtOnce` ends the job without any building time.
    ASSERT_TRUE(eventually([&] { return building().level == level + 1; }));
    seconds(2);
    ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "UserUpgradeView"));
    // The page that celebrates the upgrade must be closed first, as it lies above the building to
    // be tapped.
    pressBack();
    seconds(2);
    tap(findBuilding(castle)->getTouchNode());
    seconds(0.7f);
    EXPECT_TRUE(shows("Details"));

    // No page is open now, only the ring, so the back key leads to the dialog about leaving the
    // game.
    pressBack();
    frames(2);
    EXPECT_FALSE(shows("Details")) << "no ring stays open below the dialog that asks whether to leave";
}

TEST_F(Road, OpenPagesShowABuildingsNewLevel) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        there.gold = 1000000;
        addWell(there);
    });
    // Entering again loads the changed state, so the client knows of both the gold and the new
    // well.
    ASSERT_TRUE(enterCity());
    settle();
    const struct {
        int type;
        std::function<PopupBaseView*(int)> create;
    } cases[] = {{FUN_BUILD_CASTLE, &MainCityView::create},
                 {FUN_BUILD_WOOD, [](int id) { return BuildMoreInfoView::create(id); }},
                 {FUN_BUILD_FOOD, &FunBuildView::create},
                 {FUN_BUILD_WALL, &CityDefenseView::create},
                 {FUN_BUILD_HOSPITAL, [](int) { return TroopsView::create(TROOPS_SOLDIERS); }},
                 {FUN_BUILD_WATCHTOWER, &WatchtowerView::create},
                 {FUN_BUILD_WELL, &SacrificePopUpView::create}};
    // Each case opens the page, upgrades the building beneath it at once, and compares three
    // looks: before, after, and newly opened.
    for (const auto& [type, create] : cases) {
        SCOPED_TRACE(type);
        const int id = buildings().getMaxLvBuildByType(type), level = buildings().getFunbuildById(id).level;
        // The title with the building's name and level belongs to the HUD and not to the page, so
        // it is added to the look by hand.
        const auto look = [] {
            Look look = lookOf(popups()->getCurrentPopupView());
            look.push_back(hud()->m_popupTitleName->getString() + " " + hud()->m_popupTitleLevel->getString());
            return look;
        };
        const auto openAnew = [&, page = create] {
            popups()->removeAllPopupView();
            popups()->addPopupInView(page(id));
            rest();
            return look();
        };
        const Look before = openAnew();
        ASSERT_TRUE(buildings().startUpFunBuild(id, buildings().upgradeJob(id).goldAtOnce, false));
        ASSERT_TRUE(eventually([&] { return buildings().getFunbuildById(id).level > level; }));
        rest();
        const Look after = look();
        // Without this check a page that shows nothing of the level would pass, because its old
        // look would equal the new one as well.
        EXPECT_NE(differences(before, after), "");
        // `openAnew` closes the page, so the look after the upgrade has to be taken before this
        // call.
        EXPECT_EQ(differences(after, openAnew()), "") << "the open page looks like a newly opened one";
    }
}

TEST_F(Road, AMoveGoesOnAfterTheBackKeyAndEndsWithItsBanner) {
    tap(findBuilding(castle)->getTouchNode());
    seconds(0.7f);
    ASSERT_TRUE(shows("Details"));
    buildings().OpenMoveBuild();
    frames(2);
    EXPECT_FALSE(shows("Details")) << "the ring would lie over the buildings to choose from";
    // The first position picks the building to move, the second the plot to move it to.
    buildings().SetMoveBuildPos(102);
    buildings().SetMoveBuildPos(109);
    frames(2);
    pressBack();
    // The back key takes back just the last choice: 109 is dropped and 102 stays, so the move goes
    // on and its banner remains.
    EXPECT_EQ(buildings().movePlots, std::vector<int>{102});
    ASSERT_TRUE(shows(lang(texts::chooseNewPlot)));

    buildings().SetMoveBuildPos(108);
    frames(2);
    press(lang(texts::ok));
    // The building that stood on 102 is now looked up by the key for plot 108, the choice that
    // replaced 109.
    ASSERT_TRUE(eventually([&] { return findBuilding(FunBuildController::getBuildKey(FUN_BUILD_FOOD, 108)); }));
    EXPECT_FALSE(shows(lang(texts::chooseNewPlot)));
    EXPECT_FALSE(buildings().isMoving);
}

TEST_F(Road, ABuildingBeingDemolishedCannotBeMoved) {
    const int sawmill = buildings().getBuildIdByPos(102);
    ASSERT_TRUE(buildings().startDestroyBuild(sawmill));
    settle();
    // Brings the building into view first, since a tap can only hit what is on the screen.
    ImperialScene::current()->onMoveToBuildAndPlay(sawmill, false);
    seconds(1.2f);
    buildings().OpenMoveBuild();
    tap(findBuilding(sawmill)->getTouchNode());
    EXPECT_TRUE(buildings().movePlots.empty());
}

TEST_F(Road, AfterBuyingGoldThePlayerReturnsToTheBuilding) {
    constexpr int stable = 424000008;
    // With no gold, paying for an immediate upgrade has to lead to the question about buying more.
    data()->playerInfo.gold = 0;
    popups()->addPopupView(BuildUpgradeView::create(stable));
    seconds(0.7f);
    press(lang(texts::upgradeNow));
    // This confirms the wish to spend gold; the second confirmation below accepts the way to the
    // store.
    confirm();
    ASSERT_EQ(question(), lang(texts::askToBuyMoreGold));
    confirm();
    seconds(0.7f);
    ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "GoldExchangeView"));

    tap(UIComponent::getInstance()->m_popupReturnBtn);
    seconds(0.7f);
    ASSERT_TRUE(dynamic_cast<BuildUpgradeView*>(popups()->getCurrentPopupView()));
    // Exactly one page means the store has been replaced by the building's page and does not lie
    // beneath it.
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
    EXPECT_TRUE(findText(popups()->getCurrentPopupView(), lang(buildings().getFunbuildById(stable).name)));

    // Once the player has left the stable's page, a lack of gold elsewhere must not lead back to it.
    for (const bool isOnAnotherPage : {false, true}) {
        // Sets the stable as the place to return to, as the upgrade page would have left it.
        // Closing all pages must then make it void, both with nothing open and with the settings
        // open: the return button ends at zero pages or at the one settings page.
        UIComponent::getInstance()->setReturnPopType(1);
        UIComponent::getInstance()->setReturnPopParam(stable, 0);
        popups()->removeAllPopupView();
        if (isOnAnotherPage) ViewTable::open("SettingPopUpView");
        YesNoDialog::gotoPayTips();
        frames(2);
        confirm();
        seconds(0.7f);
        tap(UIComponent::getInstance()->m_popupReturnBtn);
        seconds(0.7f);
        EXPECT_EQ(popups()->getCurrViewCount(), isOnAnotherPage ? 1 : 0);
        EXPECT_FALSE(dynamic_cast<BuildUpgradeView*>(popups()->getCurrentPopupView()));
    }
}

TEST_F(Road, GoldTakenFromAMailLeadsBackToTheBuilding) {
    constexpr int stable = 424000008;
    // A player's first purchase closes the store. Later ones leave it open.
    for (const int cents : {99, 198}) {
        // Set in each round, because the way to the store opens only when the gold does not
        // suffice. The order of the two amounts matters, as the second purchase must be made by a
        // player who has bought before.
        data()->playerInfo.gold = 0;
        popups()->addPopupView(BuildUpgradeView::create(stable));
        seconds(0.7f);
        press(lang(texts::upgradeNow));
        confirm();
        confirm();
        seconds(0.7f);
        ASSERT_NO_FATAL_FAILURE(buyGoldAndOpenTheMail(cents));
        tap(UIComponent::getInstance()->m_popupReturnBtn);
        seconds(0.7f);
        EXPECT_TRUE(dynamic_cast<BuildUpgradeView*>(popups()->getCurrentPopupView())) << cents;
        popups()->removeAllPopupView();
    }
}

TEST_F(Road, GoldTakenFromAMailLeadsBackThroughThePages) {
    for (const int cents : {99, 198}) {
        // Opened in this order, the pages must come back in reverse: first the store for items,
        // then the VIP page, one for each tap on the return button.
        ViewTable::open("VipDetailView");
        ViewTable::open("StoreView");
        YesNoDialog::gotoPayTips();
        frames(2);
        confirm();
        seconds(0.7f);
        ASSERT_NO_FATAL_FAILURE(buyGoldAndOpenTheMail(cents));
        for (const char* page : {"StoreView", "VipDetailView"}) {
            tap(UIComponent::getInstance()->m_popupReturnBtn);
            seconds(0.7f);
            EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), page)) << cents << " " << page;
        }
        popups()->removeAllPopupView();
    }
}

TEST_F(Road, ThePurchaseNoticeLeadsToTheMailOnly) {
    constexpr int stable = 424000008;
    // Posts the notification while the stable's page is open, without a visit to the gold store
    // before it.
    const auto open = [] {
        popups()->addPopupView(BuildUpgradeView::create(stable));
        CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("recharge_open_mail");
    };
    open();
    frames(2);
    press(lang(texts::goNow));
    EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "MailPopUpView"));
    EXPECT_EQ(popups()->getCurrViewCount(), 1) << "no other page covers the mail";
    popups()->removeAllPopupView();

    open();
    frames(2);
    // This time the notice is declined, which leaves the stable's page open beneath it, so the
    // upgrade can be started from there.
    pressBack();
    press(lang(texts::upgradeNow));
    confirm();
    seconds(0.7f);
    ASSERT_EQ(popups()->getCurrViewCount(), 0) << "the started job has closed the stable's page";
    tap(UIComponent::getInstance()->m_nodeGoldIcon);
    seconds(0.7f);
    ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "GoldExchangeView"));
    // The store was opened from the HUD this time. Closing it must end at the city, with no return
    // to the stable left over from the notice.
    pressBack();
    seconds(0.7f);
    EXPECT_FALSE(popups()->getCurrentPopupView());
}

TEST_F(Road, EachResourceBarOffersItsOwnSupplies) {
    const UIComponent* hud = UIComponent::getInstance();
    const std::pair<ResourceType, Node*> bars[] = {{ResourceType::Wood, hud->m_woodBarNode},
                                                   {ResourceType::Food, hud->m_foodBarNode},
                                                   {ResourceType::Iron, hud->m_ironBarNode},
                                                   {ResourceType::Stone, hud->m_stoneBarNode}};
    // The amount held is looked for only beside the selected tab's button. Finding it anywhere on
    // the page would not show that the bar had opened its own tab.
    for (const auto& [type, bar] : bars) {
        tap(bar);
        const std::string held = CC_ITOA_K(data()->resourceInfo.amount(type));
        EXPECT_TRUE(findText(chosenTab(popups()->getCurrentPopupView()), held)) << held;
        popups()->removeAllPopupView();
        seconds(0.5f);
    }
}

// Zero is a real amount here: an answer that reports it must overwrite the client's gold and not
// be taken for a missing value.
TEST_F(Road, ABuildingListMayReportThatNoGoldIsLeft) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.gold = 0; });
    buildings().getDataFromServer();
    EXPECT_TRUE(eventually([] { return data()->playerInfo.gold == 0; }));
}

TEST_F(Road, EveryPurchaseCanSpendTheLastGold) {
    // The march's target is 103 fields and two map rows away from the city, counted in grid ids.
    const int home = player().gridId, outside = home + 103 + 2 * WorldController::mapWidth;
    // Prices are what the player owns in each case, so a purchase must accept gold that equals its
    // price. Where `buy` ignores the price, the number must match what is charged, or the rest
    // would not be 0. The order matters too: the alliance has to exist before its name and flag
    // can change.
    const struct {
        const char* what;
        int price;
        std::function<void(int price)> buy;
    } cases[] = {
        {"a portrait", CCCommonUtils::getGoldBuyItem(itemIds::portrait), [](int price) { request::changePortraitForGold(3, price); }},
        {"new skills", CCCommonUtils::getGoldBuyItem(itemIds::skillReset), [](int price) { request::resetTalentsForGold("", 0, price); }},
        {"an alliance", 100, [](int price) { request::createAlliance("Oak Wardens", "", 0, price); }},
        {"its name", 200, [](int price) { request::renameAlliance("Elm Wardens", price); }},
        {"its flag", 100, [](int) { request::changeAllianceFlag(2); }},
        {"water for the fire", 20, [](int) { request::restoreDefenceForGold(); }},
        {"a move", CCCommonUtils::getGoldBuyItem(itemIds::chosenMove), [&](int) { request::moveCityForGold(home); }},
        {"a march's return", CCCommonUtils::getGoldBuyItem(itemIds::recall),
         [&](int) {
             request::startMarch({outside, request::March::Occupy, -1, "", {{107000, 10}}});
             settle();
             // The march must have reached the server's state before its id can be read there,
             // hence the `settle` above. The trailing step is the purchase under test; starting
             // the march is just its preparation.
             request::recallMarchWithItem(std::to_string(player().of<kept::Marches>().march(0).wire().id()), 0);
         }},
    };
    for (const auto& each : cases) {
        data()->playerInfo.gold = each.price;
        // Runs before each case, as the previous one spent the gold. Without items the player has
        // to pay, the fire gives the water a purpose, and a learned skill leaves something to
        // reset.
        servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
            there.gold = each.price;
            there.items.clear();
            there.of<kept::Home>().set_burns_until(server::worldTime() + 3600);
            (*there.of<kept::Skills>().mutable_levels())[600100] = 1;
        });
        each.buy(each.price);
        settle();
        // Both sides are checked, since the client could show 0 while the server had refused or
        // charged another amount.
        EXPECT_EQ(player().gold, 0) << each.what;
        EXPECT_EQ(data()->playerInfo.gold, 0) << each.what;
    }
}

TEST_F(Road, ARefusedUpgradeCostsNothingAndIsExplained) {
    const int level = building().level, before = wood();
    // The refusal must be in place before the upgrade starts, as it applies to the next matching
    // request.
    servers.game().refuseNext("DceBaseModify", server::NotNow, 14);
    startUpgrade();
    ASSERT_TRUE(eventually([&] { return question() == lang(texts::notPossibleNow); }));
    settle();
    // Wood and level are compared with the values read at the start, so anything the client had
    // already deducted must be given back by now.
    EXPECT_EQ(wood(), before);
    EXPECT_EQ(building().level, level);
    EXPECT_EQ(levelThere(), level);
    EXPECT_TRUE(builders().isFree());
}

TEST_F(Road, ALateRefusalClosesTheJobsRing) {
    // Only the server's resources are emptied. The client still believes it can pay, begins the
    // job on its own, and learns of the refusal from the late answer.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.resources = {}; });
    servers.game().answerLate("DceBaseModify", 5, 14);
    startUpgrade();
    // The request must have arrived before the clock is moved on, or the delay of 5 would not yet
    // be running.
    ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceBaseModify", 14) > 0; }));
    seconds(1);
    tap(findBuilding(castle)->getTouchNode());
    ASSERT_TRUE(shows("Speed up"));
    // Let the server's refusal arrive while the ring of buttons fades in.
    clock::advance(5);
    ASSERT_TRUE(eventually([&] { return question() == lang(texts::serverSaysNotEnoughResources); }));
    seconds(3);
    EXPECT_FALSE(shows("Speed up"));
    // Looks for a visible part of the castle that is tinted so that its red falls below 200. The
    // tint comes and goes, so a single look could miss it, and the check below watches for a while
    // instead.
    const auto isPulsing = [this] {
        return findShown<Sprite>(findBuilding(castle), [](Sprite* part) { return part->getColor().r < 200; });
    };
    EXPECT_FALSE(runUntil(isPulsing, 48));
}

// If the builders became free before the server confirms the end of a job, they could start another one, which the late reply would then
// end.
TEST_F(Road, BuildersStayBusyUntilAFreeFinishIsAnswered) {
    constexpr int smallFarm = 413000107;
    // No gold is spent, so this job takes time and keeps the builders busy.
    ASSERT_TRUE(buildings().startUpFunBuild(smallFarm, 0, false));
    settle();
    servers.game().answerLate("DceBaseModify", 5, op::city::SpeedUpForFree);
    // The client asks to end the job for free, but the answer is held back by 5 seconds of the
    // clock.
    ASSERT_TRUE(buildings().costCD(smallFarm, "", 0));
    seconds(1);
    tap(findBuilding(castle)->getTouchNode());
    seconds(1);
    // The castle's ring must not offer an upgrade while the answer is outstanding. Once the clock
    // has passed the delay, the same tap offers it again.
    EXPECT_FALSE(shows("Upgrade"));
    clock::advance(5);
    seconds(1);
    tap(findBuilding(castle)->getTouchNode());
    EXPECT_TRUE(eventually([&] { return shows("Upgrade"); }));
}

// The server sends the log-in state before it receives the order for the job. Applying that state must not remove the job.
TEST_F(Road, AJobBegunRightAfterALostConnectionIsKept) {
    constexpr int smallFarm = 413000107;
    popups()->addPopupView(BuildUpgradeView::create(smallFarm));
    servers.game().closeConnections();
    ASSERT_TRUE(eventually([&] { return question() == lang(texts::connectionLost); }));
    // Counted before the confirmation, so that the log-in caused by the new connection can be told
    // from the earlier ones.
    const int logIns = servers.game().requestCount("DceInit");
    confirm();
    // Stops as soon as the server has seen the log-in, without waiting for its state to be
    // applied. That is the moment in which the job has to begin.
    ASSERT_TRUE(runUntil([&] { return servers.game().requestCount("DceInit") > logIns; }, 200));
    while (popups()->getCurrentPopupView()) press("Upgrade");
    seconds(2);
    settle();
    EXPECT_FALSE(builders().isFree());
    // Equal amounts show that the job was paid for on both sides and that the log-in state did not
    // undo the payment on the client.
    EXPECT_EQ(wood(), woodThere());
}

TEST_F(Road, AfterALostAnswerClientAndServerAgree) {
    // The server carries out the request and then closes the connection, so the client cannot tell
    // whether its job has begun.
    servers.game().closeInsteadOfAnswering("DceBaseModify", 14);
    startUpgrade();
    ASSERT_TRUE(eventually([&] { return question() == lang(texts::connectionLost); }));
    confirm();
    // The server had started the job; the new log-in reports it to the client.
    EXPECT_TRUE(eventually([&] { return !builders().isFree() && wood() == woodThere(); }));
    EXPECT_EQ(building().level, levelThere());
    // An item id other than 0 marks the builders' queue as occupied on the server, so the
    // agreement is not merely that of two idle sides.
    EXPECT_NE(player().queues.at(QueueController::builders).itemid(), 0);
}

}
}

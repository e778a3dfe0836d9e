/*
 * Plays the building pages as a user would: a test logs in to local servers, opens a page, taps
 * captions and then compares what is shown with the data. Two copies of the state matter here. The
 * client's copy, reached through data() and the controllers, often changes at once, while the
 * server's copy, reached through player(), follows after the request has travelled. Tests
 * therefore wait with eventually() for the server's side and for replies. No city scene is open,
 * so work that its tick would do is done by hand where a test needs it.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildListView.h"
#include "Classes/view/popup/city/BuildUpgradeView.h"
#include "Classes/view/popup/city/FunBuildView.h"
#include "Classes/view/popup/city/TileOpenView.h"
#include "Classes/view/popup/lord/profile/UserUpgradeView.h"
#include "Classes/view/popup/store/PropSpeedupView.h"
#include "Classes/view/popup/troops/CityDefenseView.h"
#include "server/Refusal.h"
#include "tests/support/GameStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

constexpr int castle = FUN_BUILD_CASTLE_ID, farm = 413000102, quarterHour = 200202, secondBuilders = QueueController::secondBuilders;

/// Returns the first visible label with this text, or null.
CCLabelZD* labelIn(Node* node, const std::string& text) {
    // A hidden node ends the search for its whole branch, so a label under an invisible parent
    // does not count even if it is visible itself.
    if (!node || !node->isVisible()) return nullptr;
    auto* label = dynamic_cast<CCLabelZD*>(node);
    if (label && label->getString() == text) return label;
    for (Node* child : node->getChildren())
        if (CCLabelZD* found = labelIn(child, text)) return found;
    return nullptr;
}

// Gives the tests short words for user actions and for both copies of the state. Captions are
// looked up in the topmost popup only, so a dialog that covers a page takes over the search.
class BuildingScreens : public GameStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(logIn());
        settle();
    }

    PopupBaseView* top() const { return popups()->getCurrentPopupView(); }
    // The assertion leaves only this function when the view is null, and the test goes on without
    // the page. The frames give the page time to open before a test looks for its labels.
    template <class T>
    void open(T* view) {
        ASSERT_TRUE(view);
        popups()->addPopupView(view);
        frames(20);
    }
    testing::AssertionResult shows(const std::string& text) const { return showsText(top(), text); }
    // Returns the world position of the label's origin. A missing label is reported as a failure
    // and gives the point (0, 0), so a following tap lands in the corner.
    Point placeOf(const std::string& text) const {
        CCLabelZD* label = labelIn(top(), text);
        EXPECT_TRUE(label) << text;
        return label ? label->convertToWorldSpace(Point()) : Point();
    }
    void press(const std::string& caption) {
        tap(placeOf(caption));
        frames(2);
    }
    // Gives an empty text when the top popup is no question or there is none. This lets tests poll
    // it while they wait for a dialog.
    std::string question() const {
        const auto* dialog = dynamic_cast<YesNoDialog*>(top());
        return dialog ? dialog->getMessage() : "";
    }
    // Needs a YesNoDialog on top, because the cast does not check it. Tests look at question()
    // first.
    void answerYes() {
        static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        frames(2);
    }

    FunBuildInfo& building(int id) { return buildings->getFunbuildById(id); }
    ResourceInfo& resources() { return data()->resourceInfo; }
    int count(int item) { return items()->getToolInfoById(item).getCNT(); }
    QueueInfo& builders() { return *QueueController::find(QueueController::builders); }
    // Looks in the server's copy, which numbers its buildings differently, so each id is built
    // again from type and plot. Returns -1 for no building. Callers compare with >= 0, since a
    // building still under construction may have level 0.
    int levelThere(int id) {
        for (const auto& [number, each] : player().buildings)
            if (FunBuildController::getBuildKey(each.type(), each.pos()) == id) return each.level();
        return -1;
    }
    FunBuildController* buildings = FunBuildController::getInstance();
};

TEST_F(BuildingScreens, NeedsOfAnyNumberShowAndFollowTheStores) {
    // The farm's upgrade keeps the builders busy. Otherwise the castle's page would have no row
    // about them.
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    resources().setAmount(ResourceType::Stone, 100);
    open(BuildUpgradeView::create(castle));
    // The page has one row each for the builders, two buildings and four resources.
    for (const char* need : {"Farm is being upgraded", "Wall Lv.5", "Barracks Lv.5", "Stone", "Iron", "Food", "Wood"})
        EXPECT_TRUE(shows(need)) << need;
    const float before = placeOf("Wood").y;
    // The y axis points upwards, so dragging the list up must raise the y of its rows.
    drag(placeOf("Iron"), placeOf("Iron") + Point(0, 90));
    frames(30);
    EXPECT_GT(placeOf("Wood").y, before);

    // When the amount of a resource changes, its row makes the page create new rows. This removes the row while its own timer call still
    // runs, which must be safe.
    EXPECT_TRUE(shows("100"));
    resources().setAmount(ResourceType::Stone, 5000);
    // A little more than a second makes sure that a timer that runs once a second has fired.
    seconds(1.1f);
    EXPECT_TRUE(shows("5,000"));
}

TEST_F(BuildingScreens, OpenUpgradePageFollowsANewLogIn) {
    open(BuildUpgradeView::create(farm));
    // At level n the page offers n + 1. The text for n + 2 can appear only after the level has
    // risen, and the check below makes sure that it is absent before.
    const std::string next = std::to_string(building(farm).level + 2);
    ASSERT_FALSE(shows(next));
    // Simulate progress that was made on another device and arrives with the new log-in.
    building(farm).level += 1;
    buildings->clearUpBuildingInfo(farm);
    post("msg_log_in_applied");
    EXPECT_TRUE(shows(next));
}

TEST_F(BuildingScreens, HintsWaitForTheWindowAboutANewLevel) {
    // A hint that waits already exists as a node but has no height yet, so its scale decides
    // whether it counts as shown.
    const auto shownHint = [this] { return findShown<FlyHint>(scene(), [](FlyHint* hint) { return hint->getScaleY() > 0; }); };
    FlyHint::create("", "", "Before");
    frames(12);
    ASSERT_TRUE(shownHint());
    open(UserUpgradeView::create());
    EXPECT_FALSE(shownHint());
    FlyHint::create("", "", "Later");
    seconds(3);
    EXPECT_FALSE(shownHint());
    static_cast<UserUpgradeView*>(top())->answerBackKey();
    EXPECT_TRUE(eventually([&] { return shownHint() != nullptr; }));
}

TEST_F(BuildingScreens, CountdownsSkipNoSecond) {
    // Use a frame time that does not divide a second evenly: updates then drift against the seconds of the countdown.
    constexpr float frame = 0.033f;
    ASSERT_TRUE(buildings->startUpFunBuild(castle, 0, false));
    settle();
    const int end = builders().updateTime;
    // Both pages count down to the same moment, so one loop can check them with the same numbers.
    data()->cityFireTime = end;
    // The pages are kept as functions because each must be created when its turn comes. The first
    // page's run takes almost 50 seconds of game time.
    const std::function<PopupBaseView*()> pages[] = {[] { return PropSpeedupView::create(QueueController::builders); },
                                                     [] { return CityDefenseView::create(FUN_BUILD_WALL_ID); }};
    for (const auto& create : pages) {
        open(create());
        const int first = end - now();
        std::string seen;
        // 1500 frames of 0.033 seconds are 49.5 seconds.
        for (int i = 0; i < 30 * 50; ++i) {
            frames(1, frame);
            // The text of every single frame is collected, so a second that was never drawn is
            // missing from the whole string.
            seen += allTextIn(top());
        }
        // The first and the last second are left out because they may be visible only in part. If
        // the countdown starts at 600 and 551 seconds remain, the texts for 599 down to 552 must
        // have been seen.
        for (int left = first - 1; left > end - now(); --left)
            EXPECT_NE(seen.find(CC_SECTOA(left)), std::string::npos) << left << " in " << seen.substr(0, 100);
        popups()->removeAllPopupView();
    }
}

TEST_F(BuildingScreens, WithAPlotTheUpgradeViewBuildsThere) {
    constexpr int plot = 109;
    // A type without a building behind it gives no view at all.
    EXPECT_FALSE(BuildUpgradeView::create(499000, plot));
    open(BuildUpgradeView::create(FUN_BUILD_FOOD, plot));
    press(lang(texts::build));
    EXPECT_TRUE(eventually([&] { return levelThere(FunBuildController::getBuildKey(FUN_BUILD_FOOD, plot)) >= 0; }));
    EXPECT_FALSE(top());
}

TEST_F(BuildingScreens, AtTheServersHighestLevelNothingMoreIsOffered) {
    // Entry 2 limits the level of buildings. It must be set before the page is created, which then
    // shows the mark instead of the button.
    data()->playerMaxParams[2] = building(farm).level;
    open(BuildUpgradeView::create(farm));
    EXPECT_TRUE(shows(lang(texts::levelText, std::to_string(building(farm).level)) + lang(texts::highestLevelMark)));
    EXPECT_FALSE(shows("Upgrade"));
}

TEST_F(BuildingScreens, AnUpgradeStartsWithOneTapAndARefusalIsShown) {
    const int wood = resources().amount(ResourceType::Wood);
    // The refusal applies to the next request of this kind, so it must be set up before the tap.
    servers.game().refuseNext("DceBaseModify", server::NotNow, 14);
    open(BuildUpgradeView::create(farm));
    press("Upgrade");
    ASSERT_TRUE(eventually([&] { return question() == lang(texts::notPossibleNow); }));
    // One popup means that only the notice is left: the upgrade page has closed without waiting
    // for the reply. The wood and the builders must be given back after the refusal.
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
    EXPECT_EQ(resources().amount(ResourceType::Wood), wood);
    EXPECT_TRUE(builders().isFree());
    popups()->removeAllPopupView();
    settle();
    // A refused upgrade counts as cancelled until the city's next tick. This test has no city, so reset the state here.
    building(farm).state = BUILD_STATE_NORMAL;

    open(BuildUpgradeView::create(farm));
    press("Upgrade");
    // The client changes the state right after the tap. The server's queue is filled later, hence
    // the wait in the next line.
    EXPECT_EQ(building(farm).state, BUILD_STATE_UPGRADING);
    ASSERT_TRUE(eventually([&] { return player().queues.at(QueueController::builders).itemid() != 0; }));
}

TEST_F(BuildingScreens, GoldReplacesMissingResourcesOnlyWhenAgreed) {
    resources().setAmount(ResourceType::Wood, 10);
    open(BuildUpgradeView::create(farm));
    press("Upgrade");
    ASSERT_TRUE(shows(lang(texts::missingForUpgrade)));
    EXPECT_EQ(building(farm).state, BUILD_STATE_NORMAL);
    // A tap beside the dialog closes it without agreeing, and the upgrade must not start.
    tap(Point(30, 30));
    frames(2);
    EXPECT_EQ(building(farm).state, BUILD_STATE_NORMAL);

    press("Upgrade");
    // The first tap opens the dialog again. The second hits the button with the same caption
    // inside the dialog, because captions are searched in the top popup.
    press("Upgrade");
    EXPECT_EQ(building(farm).state, BUILD_STATE_UPGRADING);
    EXPECT_FALSE(top());
}

TEST_F(BuildingScreens, HiredBuildersCanBeKeptForALongerJob) {
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    const int now = data()->getWorldTime();
    // The first builders are busy with the farm, so the castle needs the hired ones. They leave in
    // ten minutes, before the castle would be done.
    QueueController::find(secondBuilders)->endTime = now + 600;
    data()->pushedEffects[350] = 100;
    open(BuildUpgradeView::create(castle));
    press("Upgrade");
    EXPECT_NE(question().find(lang(texts::askToKeepHiredBuilders, "2")), std::string::npos) << question();
    answerYes();
    ASSERT_TRUE(eventually([&] { return QueueController::find(secondBuilders)->endTime > now + 86400; }));
}

TEST_F(BuildingScreens, BuildersAreKeptForAsManySpansAsTheJobNeeds) {
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    const int now = data()->getWorldTime(), gold = data()->playerInfo.gold, fiveDays = 5 * 86400;
    // One payment keeps the builders for two days. Two payments and the remaining ten minutes
    // reach just past four days, which is too short for five, so the question names 6 days and the
    // price is three times rentGold.
    QueueController::find(secondBuilders)->endTime = now + 600;
    data()->pushedEffects[350] = 100;
    // The page must be created after this change, since the question depends on the length of the
    // job.
    building(castle).time = fiveDays;
    open(BuildUpgradeView::create(castle));
    press("Upgrade");
    EXPECT_NE(question().find(lang(texts::askToKeepHiredBuilders, "6")), std::string::npos) << question();
    answerYes();
    ASSERT_TRUE(eventually([&] { return data()->playerInfo.gold == gold - 3 * buildings->constants.rentGold; }));
    EXPECT_GE(QueueController::find(secondBuilders)->endTime, now + fiveDays);
}

TEST_F(BuildingScreens, ABuildingIsChosenFromTheListAndBuilt) {
    // Simulate a table in which a new building costs items.
    Dictionary* costs = CCRapidXMLParser::getInstance()->getObjectByKey(FUN_BUILD_WOOD);
    // The entry has the form "item;amount", and the list shows the amount as "X 3".
    costs->setString(std::to_string(itemIds::plans) + ";3", "item");
    open(BuildListView::create(109, 0));
    EXPECT_TRUE(shows("X 3"));
    // The table belongs to a shared parser. Without this line the cost would stay for the rest of
    // this test and for later ones.
    costs->removeObjectForKey("item");
    popups()->removeAllPopupView();

    open(BuildListView::create(109, 0));
    // The list opens with the sawmill chosen, so this x is the place of the chosen building. The
    // checks below compare other buildings with it.
    const Point first = placeOf("Sawmill");
    press("Farm");
    frames(30);
    EXPECT_NEAR(placeOf("Sawmill").x, first.x, 1) << "a tap chooses nothing";
    EXPECT_FALSE(allShown<FlyHint>(scene()).empty()) << "the hint explains how to choose";
    const Point arrowLeft(26, 356), arrowRight(614, 356);
    // The left arrow goes one building back, from the sawmill to the farm, and the right arrow
    // returns to the sawmill.
    for (const auto& [arrow, chosen] : {std::pair(arrowLeft, "Farm"), std::pair(arrowRight, "Sawmill")}) {
        tap(arrow);
        frames(30);
        EXPECT_NEAR(placeOf(chosen).x, first.x, 1);
    }
    drag(Point(80, 350), Point(600, 350));
    frames(30);
    EXPECT_NEAR(placeOf("Farm").x, first.x, 1);
    // Drag further than the last building: the carousel stops there.
    for (int i = 0; i < 6; ++i) drag(Point(560, 350), Point(160, 350));
    frames(30);
    EXPECT_NEAR(placeOf("Sawmill").x, first.x, 1);
    // The button builds whatever stands in the chosen place, which is the sawmill again after the
    // drags.
    press("Build");
    EXPECT_FALSE(top());
    const int sawmill = FunBuildController::getBuildKey(FUN_BUILD_WOOD, 109);
    ASSERT_TRUE(eventually([&] { return levelThere(sawmill) >= 0; }));
}

TEST_F(BuildingScreens, ALockedBuildingExplainsWhyItCannotBeBuilt) {
    building(castle).level = 4;
    open(BuildListView::create(20, 1));
    // Neither way of building may close the list while the castle is one level too low.
    press("Build");
    press("Build now");
    EXPECT_TRUE(dynamic_cast<BuildListView*>(top()));
    EXPECT_TRUE(shows("Castle Lv.5"));

    const auto countPadlocks = [this] {
        const std::vector<Sprite*> pictures = allShown<Sprite>(top());
        SpriteFrame* padlock = CCLoadSprite::loadResource("build_lock.png");
        // Compares frames by address, which works because the loader hands out the same frame for
        // the same name.
        return std::count_if(pictures.begin(), pictures.end(), [=](Sprite* each) { return each->getSpriteFrame() == padlock; });
    };
    const auto locked = countPadlocks();
    building(castle).level = 5;
    post("msg_refreash_build_upgrade");
    // Other buildings in the list may need more than level 5, so the number must fall but need not
    // reach zero.
    EXPECT_LT(countPadlocks(), locked);
}

TEST_F(BuildingScreens, ARefusedSpeedUpItemReturnsAfterClosingToo) {
    ASSERT_TRUE(buildings->startUpFunBuild(castle, 0, false));
    settle();
    const int held = count(quarterHour), end = builders().updateTime;
    // The first pass leaves the page open until the refusal arrives, the second closes it before.
    // The item and the end time must come back in both.
    for (bool closes : {false, true}) {
        SCOPED_TRACE(closes);
        servers.game().refuseNext("DceBaseModify", server::NotNow, 33);
        open(PropSpeedupView::create(QueueController::builders));
        press("15m");
        const Point use = placeOf("Use");
        // The touch is made by hand because press() lets frames pass after the tap, and the reply
        // could be handled before the page is closed.
        touchDown(use);
        frames();
        touchUp(use);
        // Close the page before the reply is handled, which happens in the next frame at the earliest.
        if (closes) popups()->removeAllPopupView();
        ASSERT_TRUE(eventually([&] { return question() == lang(texts::notPossibleNow); }));
        EXPECT_EQ(count(quarterHour), held);
        EXPECT_EQ(builders().updateTime, end);
        frames(5);
        popups()->removeAllPopupView();
    }
    open(PropSpeedupView::create(QueueController::builders));
    press("15m");
    press("Use");
    ASSERT_TRUE(eventually([&] { return player().items.at(quarterHour) == held - 1; }));
    // The item "15m" takes 15 * 60 = 900 seconds off the job.
    EXPECT_EQ(builders().updateTime, end - 900);
    // The page shows how many items are left.
    ASSERT_TRUE(eventually([&] { return shows("x" + std::to_string(held - 1)); }));
}

TEST_F(BuildingScreens, AJobThatEndsDuringTheDialogIsNotStopped) {
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    open(FunBuildView::create(farm));
    press(lang(texts::cancelUpgrade));
    EXPECT_EQ(question(), lang(texts::askToCancelUpgrade));
    // Time runs out while the question is still open, so the player's yes comes too late.
    engine::clock::advance(building(farm).time);
    // End the job, as the city's tick does in the real game.
    queues()->startFinishQueue(QueueController::builders, false);
    answerYes();
    EXPECT_TRUE(dynamic_cast<FunBuildView*>(top()));
    EXPECT_TRUE(findText(scene(), lang(texts::upgradeFinished))) << "the hint names the upgrade, not a training";
    // A late yes that still sent the request would have made this state BUILD_STATE_CANCEL.
    EXPECT_EQ(building(farm).state, BUILD_STATE_UPGRADING);
}

TEST_F(BuildingScreens, ADemolitionIsStoppedAsOneAndNotAsAnUpgrade) {
    ASSERT_TRUE(buildings->startDestroyBuild(farm));
    settle();
    open(FunBuildView::create(farm));
    press(lang("client.stopDemolition"));
    EXPECT_EQ(question(), lang("client.askToStopDemolition"));
    answerYes();
    settle();
    EXPECT_FALSE(top()) << "a demolition has no refund to ask about";
    // Here the state shows that the demolition was stopped on the client.
    EXPECT_EQ(building(farm).state, BUILD_STATE_CANCEL);
    EXPECT_TRUE(findText(scene(), lang("client.buildingIsKept")));
}

TEST_F(BuildingScreens, SoldiersWhoWaitToBeCollectedCannotBeStopped) {
    constexpr int barracks = 423000006;
    // The queue is filled directly instead of by a request, so the test decides the length of the
    // training: five seconds.
    QueueInfo& training = *QueueController::find(queues()->canMakeItemByType(QUEUE_INFANTRY, 1));
    training.key = QueueController::getKey(107000, QUEUE_INFANTRY);
    training.startTime = data()->getWorldTime();
    training.updateTime = training.startTime + 5;
    open(FunBuildView::create(barracks));
    EXPECT_TRUE(shows(lang(texts::cancelTraining)));
    engine::clock::advance(5);
    seconds(1.1f);
    EXPECT_FALSE(shows(lang(texts::cancelTraining)));
    EXPECT_FALSE(shows(lang(texts::demolish))) << "barracks with waiting soldiers cannot be demolished";
}

TEST_F(BuildingScreens, ABuildingMovesOnlyWhenThePlayerAgrees) {
    buildings->OpenMoveBuild();
    // The first call picks up the building on plot 102, the second names the target and opens the
    // question.
    buildings->SetMoveBuildPos(102);
    buildings->SetMoveBuildPos(109);
    frames(2);
    EXPECT_TRUE(shows(lang(texts::askToMoveBuilding)));
    tap(Point(30, 30));
    EXPECT_FALSE(top());
    // After a no, only the target is forgotten. The building stays picked up, so the next call
    // needs just a new plot.
    EXPECT_EQ(buildings->movePlots, std::vector<int>{102});

    buildings->SetMoveBuildPos(108);
    frames(2);
    press("OK");
    // A building's id contains its plot, so the farm has a new id after the move. Plot 102 then
    // reports 0, which means empty.
    ASSERT_TRUE(eventually([&] { return buildings->getBuildIdByPos(108) == FunBuildController::getBuildKey(FUN_BUILD_FOOD, 108); }));
    EXPECT_EQ(buildings->getBuildIdByPos(102), 0);
}

TEST_F(BuildingScreens, LandIsClearedWithOneTap) {
    open(TileOpenView::create(9993));
    press("Clear it");
    EXPECT_FALSE(top()) << question();
    // The popup is gone at once, but the plot counts as opened only when the server has it in its
    // own list.
    ASSERT_TRUE(eventually([&] { return player().openedPlots.count(110) > 0; }));
}

}
}

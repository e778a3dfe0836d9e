/*
 * Drives the city scene with taps, server pushes, clock jumps and scripted server answers, and
 * checks what then shows on screen, in the client's data and in the server's copy of the player.
 * The shared fixture logs in, builds the city and offers helpers that find nodes by type or id and
 * read the button ring as one string. Many tests write straight into the client's records, let the
 * scene run for a second or more so that its periodic updates notice, and then compare. Delayed or
 * refused answers show how the client takes back a change it made before the server replied.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/city.h"
#include "Classes/receive/city/CityPushes.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/scene/cropscene/buildings/FunBuildState.h"
#include "Classes/scene/cropscene/buildings/WallBuild.h"
#include "Classes/scene/cropscene/effects/FlyCell.h"
#include "Classes/scene/cropscene/life/CityAir.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"
#include "Classes/view/popup/city/FunBuildView.h"
#include "Classes/view/popup/store/PropSpeedupView.h"
#include "server/Refusal.h"
#include "tests/support/GameStage.h"
#include "tests/support/Look.h"
#include "tests/support/Shown.h"
#include "tests/support/allBelow.h"

namespace game {
namespace {

// A building's id is its type times 1000 plus its plot: 413000100 is type 413000 on plot 100.
// Dividing by 1000 gives the type back, and the remainder gives the plot.
constexpr int castle = 400000000, barracks = 423000006, stable = 424000008, farm = 413000100, hall = 407000016, hospital = 411000105;

// Every test starts with a fresh scene, a logged-in player and a city that already has buildings.
// Scenes and nodes can be replaced during a test, so the helpers look them up again on each call
// instead of keeping them.
class City : public GameStage {
protected:
    // The scene has to run before the log-in, and the log-in has to succeed before the city is
    // entered. A fatal failure here, also one inside enter(), makes the test framework skip the
    // test's body.
    void SetUp() override {
        // Remove all popups: a notice from the previous test may still be open.
        PopupViewController::purgeData();
        Director::getInstance()->runWithScene(SceneContainer::create());
        frames(2);
        ASSERT_TRUE(logIn());
        enter();
    }
    // Also used by tests that have removed the city and want it rebuilt from changed data. In that
    // case a failed assertion leaves just this function, and the calling test goes on.
    void enter() {
        scenes()->doInitScene(SCENE_ID_CITY, false, true, true, -1);
        // The city is built over several frames, so the first building proves just that
        // construction has begun. The extra second lets the remaining ones follow.
        ASSERT_TRUE(eventually([this] { return !all<FunBuild>().empty(); }));
        seconds(1);
    }
    template <class T>
    std::vector<T*> all() const {
        // The returned pointers hold no reference. Use them before running frames that could
        // delete the nodes, or keep a Ref as the demolition test does.
        return allBelow<T>(scene());
    }
    // Free plots are FunBuild nodes too, with the bare plot number as their id: node(11) is the
    // empty plot 11, while node(428000011) is a building on it. Returns null if neither exists, so
    // callers that use the result directly rely on the building being there.
    FunBuild* node(int id) const {
        for (FunBuild* each : all<FunBuild>())
            if (each->getId() == id) return each;
        return nullptr;
    }
    /// Returns the captions in the ring of buttons around a building, from left to right. "" if the ring is closed.
    std::string ring() const {
        // The view must exist even while the ring is closed, because front() needs a non-empty
        // list. A closed ring gives "" since none of its buttons is shown.
        FunBuildBtnsView* view = all<FunBuildBtnsView>().front();
        std::vector<Button*> buttons = allBelow<Button>(view);
        // The order in the node tree need not match the order on screen, so the position decides.
        std::sort(buttons.begin(), buttons.end(), [](Button* a, Button* b) { return a->getPositionX() < b->getPositionX(); });
        std::string captions;
        for (Button* button : buttons) {
            // A button can hold several texts next to its pictures. The last direct text child is
            // taken as the caption, so a shown button needs at least one.
            std::vector<TextNode*> texts;
            for (Node* child : button->getChildren())
                if (auto* text = dynamic_cast<TextNode*>(child)) texts.push_back(text);
            // The separator goes before every caption but the first: "" becomes "Details", then
            // "Details|Upgrade".
            if (button->isShown()) captions += (captions.empty() ? "" : "|") + texts.back()->getString();
        }
        return captions;
    }
    // Taps the middle of the interaction between finger and city: the touch area of the node, not
    // the node itself. The wait outlasts the short pause after a tap in which the city ignores
    // touches, so that a following tap counts.
    void tapBuilding(int id) {
        Node* area = node(id)->getTouchNode();
        tap(area);
        seconds(0.7f);
    }
    // Returns a reference to the client's own record, so writing to it changes what the city shows
    // without telling the server.
    FunBuildInfo& info(int id) { return buildings->getFunbuildById(id); }
    // Makes every queue of this type look as if it had been working for 60 seconds and had `left`
    // seconds to go. With 0 the job is already over and its result waits to be collected. This
    // changes the client's data alone.
    void train(int queueType, int kind, int left) {
        for (auto& [qid, queue] : data()->queueList) {
            if (queue.type != queueType) continue;
            queue.key = QueueController::getKey(kind, queueType);
            queue.startTime = data()->getWorldTime() - 60;
            queue.updateTime = data()->getWorldTime() + left;
        }
    }
    // Looks the scene up on each call because tests replace it. A city must be current.
    ImperialScene& city() { return *ImperialScene::current(); }

    FunBuildController* buildings = FunBuildController::getInstance();
};

TEST_F(City, TheCityIsBuiltOverSeveralFrames) {
    scenes()->clearLastScene(SCENE_ID_CITY);
    scenes()->doInitScene(SCENE_ID_CITY, false, true, true, -1);
    std::size_t standing = 0, most = 0;
    ASSERT_TRUE(eventually([&] {
        // exchange() stores the new count and returns the previous one, so the difference is what
        // was added since the last check: counts of 0, 5 and 10 give a `most` of 5. The counts are
        // unsigned, so a shrinking city would wrap to a huge number and fail the test as well.
        const std::size_t before = std::exchange(standing, all<FunBuild>().size());
        most = std::max(most, standing - before);
        return city().isBuilt();
    }));
    EXPECT_GT(standing, 30u);
    // A low limit per step keeps the building work spread out, while the count above makes sure
    // that there was enough to spread.
    EXPECT_LE(most, 5u);
}

TEST_F(City, TheRingOffersWhatTheBuildingCanDoNow) {
    // With 5000 seconds left, the job is too long to be finished for free, so the ring has to
    // offer the paid ways.
    const auto busy = [&](int id) {
        info(id).state = BUILD_STATE_UPGRADING;
        info(id).updateTime = data()->getWorldTime() + 5000;
    };
    // The rows share one city and their changes stay, so the order counts: the barracks and the
    // farm are checked idle before they become busy. The last row lowers the highest level to the
    // hall's present one, which takes away its upgrade button.
    const struct {
        const char* name;
        int id;
        std::function<void()> prepare;
        const char* buttons;
    } cases[] = {
        {"a building with one function", barracks, [] {}, "Details|Upgrade|Train"},
        {"a building with two functions", castle, [] {}, "Details|Upgrade|Overview|Boosts"},
        {"a field with a boost item", farm, [] {}, "Boost|Boost|Details|Upgrade|Collect"},
        {"at work, with a speed-up item", stable, [&] { train(QUEUE_CAVALRY, 107100, 5000); }, "Details|Speed up|Use an item|Train"},
        {"a building that is being upgraded", barracks, [&] { busy(barracks); }, "Details|Speed up|Use an item"},
        {"a field that is being upgraded", farm, [&] { busy(farm); }, "Details|Speed up|Use an item"},
        {"a building at its highest level", hall, [&] { data()->playerMaxParams[2] = info(hall).level; }, "Wars|Details"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        each.prepare();
        // The captions are read with no frame in between, so the ring must be filled before this
        // call returns.
        city().showBuildBtns(each.id);
        EXPECT_EQ(ring(), each.buttons);
    }
}

TEST_F(City, UpgradeArrowsMatchTheRingsButtons) {
    constexpr int wall = 419000001;
    // The castle is put one level above the wall so that its level does not hold back the wall's
    // upgrade. The assertion then confirms that nothing else does either, as `why` would name the
    // reason.
    info(castle).level = info(wall).level + 1;
    ASSERT_EQ(buildings->upgradeJob(wall).withResources.why, "");
    const auto arrows = [&] {
        // Refreshes the arrow directly instead of waiting for the city's next update.
        node(wall)->onUpdateUpIcon();
        // Arrows are counted in the whole scene. Other buildings may have some too, so the test
        // compares the count before and after instead of expecting a fixed number.
        const std::vector<Sprite*> pictures = allShown<Sprite>(scene());
        return std::count_if(pictures.begin(), pictures.end(),
                             [](Sprite* each) { return each->getSpriteFrame() == CCLoadSprite::getSF("build_arrow.png"); });
    };
    const auto before = arrows();
    train(QUEUE_TRAPS, 107900, 5000);
    EXPECT_EQ(arrows(), before - 1) << "no arrow while the building makes traps";
}

TEST_F(City, ATapOpensTheRingAndTheNextOneClosesIt) {
    tapBuilding(barracks);
    EXPECT_EQ(ring(), "Details|Upgrade|Train");
    // A page that has come and gone while the ring was open must not change what the next tap
    // does: it still closes the ring.
    PopupViewController::getInstance()->openPage(PopupBaseView::create());
    PopupViewController::getInstance()->removeAllPopupView();
    tapBuilding(barracks);
    EXPECT_EQ(ring(), "");
    // A tap on another building moves the ring there.
    tapBuilding(barracks);
    tapBuilding(castle);
    EXPECT_EQ(ring(), "Details|Upgrade|Overview|Boosts");
    // After the ring has closed by itself, one tap opens it again.
    all<FunBuildBtnsView>().front()->setVisible(false);
    // The castle's ring was the last one opened. Had the city gone by that alone, this tap would
    // count as the closing one and the ring would stay hidden.
    tapBuilding(castle);
    EXPECT_EQ(ring(), "Details|Upgrade|Overview|Boosts");
    // Dragging the map does not count as a tap.
    drag({320, 300}, {420, 420});
    // The drag covers 100 by 120 points, about 156 in a straight line. The wait gives a wrongly
    // recognised tap time to close the ring before it is read.
    seconds(1);
    EXPECT_EQ(ring(), "Details|Upgrade|Overview|Boosts");
}

TEST_F(City, ButtonsReactToTapsOnTheirCaptions) {
    tapBuilding(barracks);
    // The caption is a child of the button, so this checks that a touch on the text reaches the
    // button around it.
    tap(findText(all<FunBuildBtnsView>().front(), "Details"));
    frames(2);
    EXPECT_TRUE(ViewTable::isA(PopupViewController::getInstance()->getCurrentPopupView(), "FunBuildView"));
}

TEST_F(City, ATapBesideTheRingReachesTheGround) {
    tapBuilding(barracks);
    ASSERT_EQ(ring(), "Details|Upgrade|Train");
    const std::vector<Button*> buttons = allShown<Button>(all<FunBuildBtnsView>().front());
    // The assertion on the ring guarantees at least one shown button, so the iterator can be
    // dereferenced.
    const Button* left =
        *std::min_element(buttons.begin(), buttons.end(), [](Button* a, Button* b) { return a->getPositionX() < b->getPositionX(); });
    // The point is given in the button's own coordinates: 40 points to the left of its edge and 40
    // above its bottom. Nothing of the ring is there, so the touch must fall through to the ground
    // and close the ring.
    tap(left->convertToWorldSpace({-40, 40}));
    seconds(0.7f);
    EXPECT_EQ(ring(), "");
}

TEST_F(City, RingOfADemolitionStaysOpenWithItsPrice) {
    ASSERT_TRUE(buildings->startDestroyBuild(farm));
    settle();
    // The building and the builders' queue both carry the end time. They are set together because
    // the ring's price is compared with the building's time, while the speed-up page is opened for
    // the queue.
    info(farm).updateTime = QueueController::find(QueueController::builders)->updateTime = now() + 200;
    // An upgrade with 200 seconds left could be finished for free under this limit. That makes the
    // case meaningful: a demolition has to keep its price all the same.
    ASSERT_GT(data()->buildingFreeTime, 200);
    city().showBuildBtns(farm);
    seconds(2.5f);
    EXPECT_EQ(ring(), "Details|Speed up|Use an item");
    // Calculated after the wait, so that it uses the same remaining time as the ring on screen.
    const std::string price = CC_CMDITOA(CCCommonUtils::getGoldByTime(static_cast<int>(info(farm).updateTime) - now(), 1));
    EXPECT_TRUE(showsText(all<FunBuildBtnsView>().front(), price));

    // The reference keeps the button alive through the tap, which may close the ring and remove
    // its nodes.
    const Ref<Button> speedUp =
        findShown<Button>(all<FunBuildBtnsView>().front(), [](Button* each) { return findText(each, "Speed up") != nullptr; });
    tap(speedUp.get());
    frames(10);
    const auto* question = dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView());
    ASSERT_TRUE(question);
    // The question must ask for the same amount that the button showed.
    EXPECT_EQ(question->getPrice(), price);
    popups()->removeAllPopupView();

    PopupBaseView* items = PropSpeedupView::create(QueueController::builders);
    popups()->addPopupView(items);
    frames(10);
    // The page for speed-up items follows the same rule as the ring and must not call the
    // demolition free.
    EXPECT_FALSE(showsText(items, lang("client.isFreeNow")));
}

TEST_F(City, ABoughtDemolitionIsNotOfferedForFree) {
    // The answer to the demolition takes 5 seconds, but the check comes about 3 seconds after the
    // start. The purchase is therefore made and judged while the first request is still open.
    servers.game().answerLate("DceBaseModify", 5, op::city::Demolish);
    ASSERT_TRUE(buildings->startDestroyBuild(farm));
    seconds(1);
    ASSERT_TRUE(buildings->costCD(farm, "", 2));
    seconds(2);
    EXPECT_FALSE(showsText(scene(), lang(texts::free)));
}

TEST_F(City, AHintLeavesTheRingsButtonsFree) {
    for (const int id : {barracks, castle, stable, farm}) {
        tapBuilding(id);
        // The hint is created while the ring is open, so its place can depend on the buttons. Each
        // shown button must be more than 100 points above or below it.
        const FlyHint* hint = FlyHint::create("", "", "Done");
        frames();
        for (const Button* button : allShown<Button>(all<FunBuildBtnsView>().front()))
            EXPECT_GT(std::abs(button->convertToWorldSpace({}).y - hint->getPositionY()), 100) << id;
        // The second tap closes the ring again, so that the next building starts from the same
        // state.
        tapBuilding(id);
    }
}

TEST_F(City, ABoostThatIsUnderWayIsNotSoldAgain) {
    // Both rounds take only a few seconds, so the second one happens long before the answer
    // arrives after 20 seconds. The client has to remember by itself that a boost is under way.
    servers.game().answerLate("DceBaseModify", 20, op::city::Boost);
    for (int time = 0; time < 2; ++time) {
        city().showBuildBtns(farm);
        for (Button* button : allShown<Button>(all<FunBuildBtnsView>().front()))
            if (findText(button, "1d")) {
                tap(button);
                // The tap may rebuild the ring, so the remaining pointers in the list are not used
                // after it.
                break;
            }
        seconds(0.6f);
        // In the second round there may be no such button or no question. Either is fine, because
        // the test judges only the number of requests.
        if (auto* question = dynamic_cast<YesNoDialog*>(PopupViewController::getInstance()->getCurrentPopupView()))
            tap(findText(question, question->getYesTitle()));
        seconds(0.6f);
    }
    EXPECT_EQ(servers.game().requestCount("DceBaseModify", op::city::Boost), 1);
}

TEST_F(City, AnOpenRingFollowsTheBag) {
    constexpr int boost = 200027;
    // Moves the clock and then runs the scene for over a second, so that an update once a second
    // can notice the jump.
    const auto pass = [this](int time) {
        engine::clock::advance(time);
        seconds(1.1f);
    };
    // Each change builds on the one before. The boost lasts 9000 seconds: after 3600 about 5400
    // are left, and a further 5401 carry the clock past its end. The first three changes run no
    // frames, so the open ring must follow them immediately.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"the last boost item has been used", [] { items()->addTool(boost, 0); }},
        {"new boost items have arrived", [] { items()->addTool(boost, 2); }},
        {"a boost was started from the bag", [&] { buildings->startBoost(farm, now() + 9000); }},
        {"an hour has passed", [&] { pass(3600); }},
        {"the boost has ended", [&] { pass(5401); }},
    };
    city().showBuildBtns(farm);
    for (const auto& [name, change] : changes) {
        SCOPED_TRACE(name);
        const std::string before = ring();
        change();
        const std::string after = ring();
        // Two checks work together: the ring must have changed at all, and it must equal a ring
        // opened anew for the same state.
        EXPECT_NE(after, before);
        city().showBuildBtns(farm);
        EXPECT_EQ(after, ring());
    }
}

TEST_F(City, OpenDetailsFollowTheBuilding) {
    constexpr int otherFarm = 413000102, newWell = 428000011, late = 5;
    // Prepares a refusal that arrives late. The client believes it has 50000 wood and food and
    // starts the job, while the server's player has nothing and turns it down after `late`
    // seconds.
    const auto refuse = [this](int operation) {
        data()->resourceInfo.wood = data()->resourceInfo.food = 50000;
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.resources = {}; });
        servers.game().answerLate("DceBaseModify", late, operation);
    };
    // `time` is how far the clock jumps to reach the event, and `isKept` tells whether the page
    // stays open after it. The farm is boosted before it is demolished, and the later rows use
    // other buildings because it is gone by then. The comma in the first row lets `begin` report
    // success after a call whose result is not used.
    const struct {
        const char* name;
        int id, time;
        std::function<bool()> begin;
        bool isKept = true;
    } cases[] = {
        {"the boost ends", farm, 60, [&] { return buildings->startBoost(farm, now() + 60), true; }},
        {"the building is demolished", farm, info(farm).time, [&] { return buildings->startDestroyBuild(farm); }, false},
        {"the upgrade is refused", otherFarm, late,
         [&] { return refuse(op::city::Upgrade), buildings->startUpFunBuild(otherFarm, 0, false); }},
        {"the construction is refused", newWell, late,
         [&] { return refuse(op::city::Build), buildings->startOpenFunBuild(428000, 11, 0, false); }, false},
    };
    // Gives null once the page has closed, which is the expected result for a demolished or
    // refused building.
    const auto page = [this] { return findShown<FunBuildView>(scene()); };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // Replaces whatever is open with a new page for the same building and returns its look, as
        // the standard to compare with.
        const auto openAnew = [&] {
            PopupViewController::getInstance()->removeAllPopupView();
            PopupViewController::getInstance()->addPopupView(FunBuildView::create(each.id));
            seconds(0.5f);
            return lookOf(page());
        };
        ASSERT_TRUE(each.begin());
        // Taken while the job is running, so it must differ from the look after the end.
        const Look before = openAnew();
        engine::clock::advance(each.time);
        settle();
        seconds(3.1f);
        EXPECT_EQ(page() != nullptr, each.isKept);
        if (!each.isKept || !page()) continue;
        // The look is captured before openAnew() runs below, because that call removes the page
        // that has been open all along.
        const Look after = lookOf(page());
        EXPECT_NE(differences(before, after), "");
        EXPECT_EQ(differences(after, openAnew()), "") << "the open page looks like a newly opened one";
    }
}

TEST_F(City, ADoubleTapIgnoresButtonsMovedUnderIt) {
    // The test needs the usual guard time and puts the previous value back in its last line. The
    // checks in between are all non-fatal, since a fatal one would leave the test before that
    // line.
    const double before = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    // Emptying the field first removes its sign for collecting, which could otherwise take the
    // taps.
    buildings->startGetFunBuildProduct(farm);
    settle();
    seconds(1.1f);
    const Point top = node(farm)->getTop();
    // Puts the farm 45 points from the left edge at once. Opening a ring there makes the city move
    // aside, which brings the ring's buttons under the finger.
    city().onMoveToPosDir(top.x, top.y, 45, 600, 0);
    seconds(0.1f);
    const Node* area = node(farm)->getTouchNode();
    // Kept as a point on the screen, so that the second tap hits the same spot even though the
    // city has moved.
    const Point place = area->convertToWorldSpace({area->getContentSize().width / 2, 5});
    for (int time = 0; time < 2; ++time) {
        tap(place);
        seconds(0.32f);
    }
    seconds(0.5f);
    EXPECT_NE(ring(), "");
    // The second tap lands 0.32 seconds after the first and must not press a boost button that has
    // just slid under it.
    EXPECT_EQ(servers.game().requestCount("DceBaseModify", op::city::Boost), 0);
    DoubleTapGuard::seconds = before;
}

TEST_F(City, ATouchBegunDuringAPauseIsNoTap) {
    Node* area = node(barracks)->getTouchNode();
    tap(area);
    const Point other = node(stable)->getTouchNode()->convertToWorldSpace({50, 50});
    // Begin the next touch during the short pause after a tap, in which the city ignores touches.
    seconds(0.3f);
    touchDown(other);
    // The finger lifts 0.7 seconds after the first tap, when the pause is over. What counts is
    // that the touch began during the pause, so it must not open the stable's ring.
    seconds(0.4f);
    touchUp(other);
    seconds(0.7f);
    EXPECT_EQ(ring(), "Details|Upgrade|Train");
}

TEST_F(City, AJobShowsItsTimeAndEndsWithTheNextLevel) {
    // Read before the start, because afterwards the building has a running job and later a higher
    // level.
    const int level = info(stable).level, length = buildings->upgradeJob(stable).seconds;
    const std::size_t badges = all<FunBuildState>().size();
    ASSERT_TRUE(buildings->startUpFunBuild(stable, 0, false));
    seconds(1.1f);
    EXPECT_EQ(all<FunBuildState>().size(), badges + 1) << "a bar with the time shows above the stable";
    // Confirms that the server knows the job too, before the clock is moved past its end.
    ASSERT_NE(player().queues.at(QueueController::builders).itemid(), 0);
    engine::clock::advance(length + 1);
    seconds(1.1f);
    EXPECT_EQ(info(stable).level, level + 1);
    // The server numbers its buildings in its own way, not by the client's type and plot, so this
    // is the stable's number there.
    EXPECT_TRUE(eventually([&] { return player().buildings.at(6).level() == level + 1; }));
    EXPECT_TRUE(QueueController::find(QueueController::builders)->isFree());
}

TEST_F(City, AnUpgradeKeepsItsBadgeWhenOtherJobsEnd) {
    constexpr int wall = 419000001;
    // The upgrades below have 60 seconds left, so they must fall under this limit for the badge to
    // appear.
    ASSERT_GT(data()->buildingFreeTime, 60);
    for (const auto& [id, work] : {std::pair{hospital, QUEUE_HEALING}, {wall, QUEUE_TRAPS}}) {
        SCOPED_TRACE(id);
        info(id).state = BUILD_STATE_UPGRADING;
        info(id).updateTime = now() + 60;
        train(work, 107000, 5000);
        seconds(2.1f);
        EXPECT_TRUE(node(id)->getGuideNode("cd"));
        // Ends the other job in the same building. Its own sign goes, but the upgrade's badge has
        // to survive that.
        queues()->startFinishQueue(queues()->getMinTimeQidByType(work, ""), false);
        seconds(2.1f);
        EXPECT_TRUE(node(id)->getGuideNode("cd")) << "the job can still be finished for free";
    }
}

TEST_F(City, TheSignOfTheWoundedOpensTheInfirmarysRing) {
    const Node* house = node(hospital)->getTouchNode();
    const Size size = house->getContentSize();
    // The point lies 20 above the top of the house's touch area, so this tap meets the sign and
    // not the building.
    tap(house->convertToWorldSpace({size.width / 2, size.height + 20}));
    seconds(0.7f);
    EXPECT_EQ(ring(), "Details|Upgrade|Heal");

    const auto signs = [&] {
        const std::vector<Sprite*> pictures = allShown<Sprite>(scene());
        return std::count_if(pictures.begin(), pictures.end(),
                             [](Sprite* each) { return each->getSpriteFrame() == CCLoadSprite::getSF("icon_bandage.png"); });
    };
    EXPECT_EQ(signs(), 1);
    // From here the building has two things to show, the wounded and an upgrade that is free to
    // finish. The upgrade wins.
    info(hospital).state = BUILD_STATE_UPGRADING;
    info(hospital).updateTime = now() + 60;
    seconds(2.1f);
    EXPECT_EQ(signs(), 0) << "the upgrade's badge takes the place of the sign";
}

TEST_F(City, HelpIsRequestedOncePerJob) {
    // Without free time, the badge of the job can show the call for help instead of the free
    // finish.
    buildings->constants.freeTime = 0;
    data()->playerInfo.setAllianceId("1");
    ASSERT_TRUE(buildings->startUpFunBuild(stable, 0, false));
    settle();
    seconds(1.1f);
    // The flag is cleared as soon as the player asks and has to come back if the server refuses.
    const auto mayAsk = [] { return QueueController::find(QueueController::builders)->canHelp; };
    servers.game().refuseNext("DceBaseModify", server::NotNow, op::city::AskForHelp);
    // In the first round the click clears the flag and settle() brings the refusal. The second
    // round starts by checking that flag and offer are back, and then asks again.
    for (const char* time : {"first", "after the refusal"}) {
        SCOPED_TRACE(time);
        EXPECT_TRUE(mayAsk());
        EXPECT_TRUE(showsText(scene(), lang("client.callForHelp")));
        node(stable)->onClickThis();
        EXPECT_FALSE(mayAsk());
        settle();
        // Closes any page that the click or the answer has opened, so that it does not affect the
        // next round.
        PopupViewController::getInstance()->removeAllPopupView();
        seconds(1.1f);
    }
}

TEST_F(City, AnEmptyFieldShowsNoSignAfterALateAnswer) {
    constexpr int smallFarm = 413000107;
    buildings->startGetFunBuildProduct(smallFarm);
    settle();
    // The order of events is the point here. The click comes after 1.1 seconds, the building is
    // back to normal by 3.2, and the answer to the upgrade arrives at 5. The last check, at 6.2,
    // therefore sees the city after the late answer.
    servers.game().answerLate("DceBaseModify", 5, op::city::Upgrade);
    ASSERT_TRUE(buildings->startUpFunBuild(smallFarm, 0, false));
    seconds(1.1f);
    node(smallFarm)->onClickThis();
    seconds(2.1f);
    ASSERT_EQ(info(smallFarm).state, BUILD_STATE_NORMAL);
    seconds(3);
    EXPECT_FALSE(node(smallFarm)->getGuideNode("collect"));
}

TEST_F(City, TheHelpOfferEndsWithTheMembership) {
    buildings->constants.freeTime = 0;
    data()->playerInfo.setAllianceId("1");
    ASSERT_TRUE(buildings->startUpFunBuild(stable, 0, false));
    settle();
    // Runs the scene long enough to refresh the badges and counts those that react to a click.
    // Comparing two counts leaves out badges that belong to other buildings.
    const auto offers = [this] {
        seconds(1.1f);
        const std::vector<FunBuildState*> badges = all<FunBuildState>();
        return std::count_if(badges.begin(), badges.end(), [](const FunBuildState* badge) { return badge->isCanClick(); });
    };
    const auto asMember = offers();
    data()->playerInfo.setAllianceId("");
    EXPECT_EQ(offers(), asMember - 1);
}

TEST_F(City, ABusyEmbassyOffersNoHelpToOthers) {
    const int embassy = buildings->getMaxLvBuildByType(FUN_BUILD_EMBASSY);
    buildings->constants.freeTime = 0;
    data()->playerInfo.setAllianceId("1");
    ASSERT_TRUE(buildings->startUpFunBuild(embassy, 0, false));
    settle();
    // Makes it look as if help had already been requested for this job, so the embassy's badge has
    // no call of its own to offer.
    QueueController::find(QueueController::builders)->canHelp = false;
    data()->playerInfo.allianceInfo->helpCount = 1;
    int shown = 0;
    // A sign that flickers for a moment would slip past a single look, so the text is searched for
    // again and again while the scene runs.
    for (int frame = 0; frame < 150; ++frame) {
        frames();
        shown += showsText(scene(), lang(texts::helpAlly));
    }
    EXPECT_EQ(shown, 0);
    // The jump ends one second after the job does, counted from the present time.
    engine::clock::advance(info(embassy).updateTime - now() + 1);
    seconds(2.1f);
    EXPECT_TRUE(showsText(scene(), lang(texts::helpAlly))) << "the embassy offers help again after its job";
}

TEST_F(City, TheFreeFinishIsOfferedOnlyWhileItIsFree) {
    ASSERT_TRUE(buildings->startUpFunBuild(stable, 0, false));
    settle();
    // The second 60 matters as much as the first: after the time left has grown to 5000 and the
    // offer has gone, it must return when the time shrinks again.
    for (const int left : {60, 5000, 60}) {
        info(stable).updateTime = now() + left;
        seconds(1.1f);
        EXPECT_EQ(node(stable)->getGuideNode("cd") != nullptr, left == 60)
            << "the offer follows the time that is left, because a speed-up may be refused";
    }
}

TEST_F(City, AHigherWellGrantsItsFreeWishesAtOnce) {
    constexpr int well = 428000017;
    // Adds a well of level 1 on plot 17 to the server's player. The client will know it as
    // 428000017 after the next full load.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        ExBuilding& building = there.buildings[999];
        building.set_id(999);
        building.set_type(428000);
        building.set_level(1);
        building.set_pos(17);
    });
    scenes()->clearLastScene(SCENE_ID_CITY);
    // The flag is still true from the first log-in. It has to be cleared before reconnecting, or
    // the wait below would end at once with the old data.
    data()->isInitFinish = false;
    NetManager::getInstance()->ReConnect();
    ASSERT_TRUE(eventually([] { return data()->isInitFinish; }));
    enter();
    const int wishes = data()->sacrificeInfo.prayCountFree;
    const Point top = node(well)->getTop();
    // The bubble must be on the screen to be tapped, so the camera goes there without an
    // animation.
    city().onMoveToPos(top.x, top.y, ImperialScene::FocusCentre, 0, 0.8f);
    seconds(1.1f);
    tap(all<AllianceIntroTip>().front()->getBubble());
    seconds(0.7f);
    // "Details" has seven letters, so this compares the first caption and leaves the others open.
    EXPECT_EQ(ring().substr(0, 7), "Details") << "a tap on the bubble counts as a tap on the well";
    // Paying the gold price finishes the upgrade without waiting, so the wishes must rise together
    // with the level.
    ASSERT_TRUE(buildings->startUpFunBuild(well, buildings->upgradeJob(well).goldAtOnce, false));
    ASSERT_TRUE(eventually([&] { return info(well).level == 2; }));
    EXPECT_EQ(data()->sacrificeInfo.prayCountFree, wishes + 1);
}

TEST_F(City, ARefusedConstructionFreesItsPlot) {
    servers.game().refuseNext("DceBaseModify", server::NotNow, 11);
    // The empty plot has its own node. It gives way to the new building and has to return after
    // the refusal.
    ASSERT_TRUE(node(11));
    ASSERT_TRUE(buildings->startOpenFunBuild(428000, 11, 0, false));
    EXPECT_TRUE(eventually([&] { return node(11) && !data()->buildingList.count(428000011); }));
    // A plot that is free again is returned as it was asked for.
    EXPECT_EQ(city().findCanBuildTile(11), 11);

    ASSERT_TRUE(buildings->startOpenFunBuild(428000, 11, 0, false));
    seconds(1.1f);
    EXPECT_EQ(ring().substr(0, 7), "Details") << "the city opens the new building's ring";
    // Delay the refusal, so that the city already shows the building as finished.
    servers.game().keepOrder();
    servers.game().answerLate("DceBaseModify", 1.5, op::city::ListBuildings);
    servers.game().refuseNext("DceBaseModify", server::NotNow, op::city::SpeedUpForFree);
    // This list is answered after 1.5 seconds, and since the order is kept, the refusal of the
    // speed-up waits behind it. At 1.1 seconds the city still shows level 1; at 3.2 the refusal
    // has come and the construction is back.
    buildings->getDataFromServer();
    ASSERT_TRUE(buildings->costCD(428000011, "", 0));
    seconds(1.1f);
    EXPECT_EQ(info(428000011).level, 1);
    seconds(2.1f);
    EXPECT_TRUE(node(428000011)->getGuideNode("cd")) << "after a refused speed-up, the construction is shown again";
    // The refused speed-up must not stop the job itself, which now ends in the normal way.
    engine::clock::advance(60);
    seconds(1.1f);
    EXPECT_EQ(info(428000011).level, 1);
    EXPECT_EQ(city().findCanBuildTile(11), 17) << "the next free plot";
}

TEST_F(City, ThePowerCountsAJobThatEndedBeforeItsSpeedUp) {
    constexpr int half = 10;
    // The hud is needed for the last check, which reads the power from it.
    scenes()->addGUI();
    const auto power = [] { return data()->playerInfo.getTotalPower(); };
    const double before = power();
    ASSERT_TRUE(buildings->startOpenFunBuild(428000, 11, 0, false));
    seconds(1.1f);
    // Delay the refusal until the city has finished the building, and then the building list that corrects the refusal's effect.
    servers.game().keepOrder();
    // The first list is answered after 20 seconds and holds back the refusal behind it, and the
    // next one after 0.1. After one jump of 10 and 3.1 seconds of running, about 13 have passed
    // and the client still counts the building. The second jump passes 20 and lets the refusal in.
    for (const double delay : {2.0 * half, 0.1}) servers.game().answerLate("DceBaseModify", delay, op::city::ListBuildings);
    servers.game().refuseNext("DceBaseModify", server::JobEnded, op::city::SpeedUpForFree);
    buildings->getDataFromServer();
    ASSERT_TRUE(buildings->costCD(428000011, "", 0));
    engine::clock::advance(half);
    seconds(3.1f);
    EXPECT_GT(power(), before);
    engine::clock::advance(half);
    // Catches the short moment after the refusal in which the power has dropped and the correcting
    // list has not yet arrived.
    ASSERT_TRUE(eventually([&] { return power() == before; }));
    // Makes the hud take over the low value, so that the final check proves it followed the later
    // rise.
    hud()->setUserData();
    ASSERT_TRUE(eventually([&] { return power() > before; }));
    seconds(3.1f);
    EXPECT_TRUE(showsText(hud(), CC_CMDITOAL(largeNumber(power()))));
}

TEST_F(City, OneSwipeCollectsFromSeveralFields) {
    scenes()->addGUI();
    const int food = data()->resourceInfo.amount(ResourceType::Food);
    std::vector<Point> badges;
    for (int id : {413000100, 413000102}) {
        const Point top = node(id)->getTop();
        city().onMoveToPos(top.x, top.y, ImperialScene::FocusCentre, 0, 0.8f);
    }
    // The camera moves in the loop above change every position on the screen, so the badges are
    // measured in a second loop, once the view has its final place.
    for (int id : {413000100, 413000102}) {
        Node* button = node(id)->getGuideNode("collect");
        ASSERT_TRUE(button) << id;
        badges.push_back(button->convertToWorldSpace({48, 50}));
    }
    touchDown(badges[0]);
    // One touch passes from the first badge to the second without lifting, and both fields must be
    // collected.
    touchMove(badges[1]);
    touchUp(badges[1]);
    EXPECT_TRUE(eventually([this] { return !all<FlyCell>().empty(); })) << "the food flies to its counter";
    EXPECT_TRUE(eventually([&] { return data()->resourceInfo.amount(ResourceType::Food) > food; }));
    EXPECT_TRUE(eventually([&] {
        // One copy is searched, so that both iterators belong to the same map while the server's
        // state may change between checks.
        const server::PlayerState there = player();
        return std::count_if(there.buildings.begin(), there.buildings.end(),
                             [](const auto& each) { return each.second.type() == 413000 && each.second.store() == 0; }) == 2;
    }));
    seconds(1.1f);
    EXPECT_FALSE(node(413000100)->getGuideNode("collect"));
}

TEST_F(City, ARefusedCollectionIsOfferedAgain) {
    const Point top = node(farm)->getTop();
    city().onMoveToPos(top.x, top.y, ImperialScene::FocusCentre, 0, 0.8f);
    servers.game().refuseNext("DceBaseModify", server::NotNow, 21);
    tap(node(farm)->getGuideNode("collect"));
    // The sign goes as soon as it is tapped, before the server has answered.
    EXPECT_FALSE(node(farm)->getGuideNode("collect"));
    settle();
    EXPECT_TRUE(all<FlyCell>().empty()) << "a refused collection shows no flying resources";
    seconds(2.1f);
    // The output is still in the field after the refusal, so the sign has to come back.
    EXPECT_TRUE(node(farm)->getGuideNode("collect"));
}

TEST_F(City, ARingsButtonTakesTheTapFromABadgeUnderIt) {
    const Point top = node(farm)->getTop();
    city().onMoveToPos(top.x, top.y, ImperialScene::FocusCentre, 0, 0.8f);
    // Opens the barracks' ring at the farm's place, which brings it near the farm's badge.
    city().onShowBtnsView(top.x, top.y, barracks);
    seconds(1);
    FunBuildBtnsView* view = all<FunBuildBtnsView>().front();
    const auto middleOf = [](Node* button) { return button->convertToWorldSpace({48, 48}); };
    const Point badge = middleOf(node(farm)->getGuideNode("collect"));
    // The distance is measured on the screen, but the view lies in the zoomed map, so it is
    // divided by the scale: at zoom 0.8, 80 points on the screen are 100 on the map. Afterwards
    // the detail button covers the badge exactly.
    view->setPosition(view->getPosition() + (badge - middleOf(view->getGuideNode("detail"))) * (1 / city().getTouchLayerScale()));
    touchDown(badge);
    touchUp(badge);
    frames(2);
    // If the badge had received the touch as well, the field would have been collected and its
    // sign gone.
    EXPECT_TRUE(node(farm)->getGuideNode("collect"));
    EXPECT_TRUE(ViewTable::isA(PopupViewController::getInstance()->getCurrentPopupView(), "FunBuildView"));
}

TEST_F(City, TradeWithoutAnAllianceOffersToJoinOne) {
    alliances()->openMarketView();
    PopupBaseView* list = PopupViewController::getInstance()->getCurrentPopupView();
    ASSERT_TRUE(ViewTable::isA(list, "AllianceInfoMembersView"));
    EXPECT_TRUE(findText(list, lang(texts::findAlliance)));
}

TEST_F(City, ClearedLandShowsItsPlots) {
    // Plot 110 lies in land that is still closed, so the search answers with another plot. After
    // the land has been cleared, it returns 110 itself.
    EXPECT_EQ(city().findCanBuildTile(110), 108) << "only open land is offered";
    const auto lands = [this] { return all<SpeBuild>().size(); };
    const std::size_t before = lands();
    ASSERT_TRUE(buildings->startOpenTile(9993, 0));
    EXPECT_TRUE(eventually([&] { return lands() == before - 1; }));
    EXPECT_EQ(city().findCanBuildTile(110), 110);
}

TEST_F(City, LandClearedDuringALostConnectionOpens) {
    const auto lands = [this] { return all<SpeBuild>().size(); };
    // The node of a closed plot exists already but shows no picture, so looking for the node alone
    // would prove nothing.
    const auto isShown = [this](int plot) { return !allShown<Sprite>(node(plot)).empty(); };
    const std::size_t before = lands();
    ASSERT_FALSE(isShown(110));
    // Opens the plots on the server alone, so the client can learn of it only through the new load
    // after reconnecting.
    servers.game().changePlayer(server::LocalServers::uid, [this](server::PlayerState& there) {
        for (int plot : buildings->bigTiles.at(9993).plots()) there.openedPlots.insert(plot);
    });
    data()->isInitFinish = false;
    NetManager::getInstance()->ReConnect();
    EXPECT_TRUE(eventually([&] { return lands() == before - 1; }));
    EXPECT_TRUE(isShown(110));
}

TEST_F(City, LandFollowsACastleThatGrewWhileOffline) {
    // Collects the ids of the lands that cannot be unlocked yet. Other special places are left out
    // because they are not among the big tiles.
    const auto closed = [this] {
        std::set<int> ids;
        for (const SpeBuild* land : all<SpeBuild>())
            if (buildings->bigTiles.count(land->getId()) && !land->canUnlock()) ids.insert(land->getId());
        return ids;
    };
    ASSERT_EQ(closed(), (std::set<int>{9994, 9995, 9996}));
    // A castle of level 7 is enough for land 9994, but not for 9995 and 9996.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        for (auto& [id, building] : there.buildings)
            if (building.type() == castle / 1000) building.set_level(7);
    });
    data()->isInitFinish = false;
    NetManager::getInstance()->ReConnect();
    EXPECT_TRUE(eventually([&] { return closed() == std::set<int>{9995, 9996}; }));
}

TEST_F(City, AQuestsGlowMovesWithItsBuilding) {
    constexpr int free = 11;
    Array* open = Array::create();
    open->addObject(rowOf({{"id", "2400101"}, {"state", 1}}));
    quests()->initQuest(open);
    // Looks for a particle effect within one point of the plot's glow position. The building is
    // looked up anew on each call, since its id contains the plot and changes with the move.
    const auto glows = [this] {
        const Node* plot = node(buildings->getMaxLvBuildByType(FUN_BUILD_COLLEGE))->getParent();
        const Point middle = plot->convertToWorldSpace({130, 65});
        const std::vector<ParticleSystem*> found = all<ParticleSystem>();
        return std::any_of(found.begin(), found.end(),
                           [&](ParticleSystem* each) { return each->convertToWorldSpaceAR({}).distance(middle) < 1; });
    };
    ASSERT_TRUE(glows());
    buildings->OpenMoveBuild();
    // The pair names the plot the building leaves and the one it goes to. The first is the
    // remainder of its id.
    buildings->movePlots = {buildings->getMaxLvBuildByType(FUN_BUILD_COLLEGE) % 1000, free};
    buildings->StartMoveBuild(200032, 0);
    settle();
    ASSERT_EQ(buildings->getMaxLvBuildByType(FUN_BUILD_COLLEGE) % 1000, free);
    EXPECT_TRUE(glows());
}

TEST_F(City, FadingLandIgnoresTaps) {
    // Kept in a variable because `land` is an iterator into it.
    const std::vector<SpeBuild*> places = all<SpeBuild>();
    const auto land = std::find_if(places.begin(), places.end(), [](SpeBuild* place) { return place->canUnlock(); });
    ASSERT_NE(land, places.end());
    (*land)->onPlayUnlock();
    (*land)->onClickThis();
    frames(2);
    EXPECT_EQ(PopupViewController::getInstance()->getCurrViewCount(), 0);
}

TEST_F(City, TheFirstHarvestIsReportedToTheTutorialOnce) {
    struct Listener : Object {
        // Counts just the one step of the tutorial, since other steps may arrive under the same
        // notification. Comparing with a std::string compares the text and not the pointers.
        void hear(Object* event) { tours += static_cast<String*>(event)->getCString() == std::string("fengshou1"); }
        int tours = 0;
    };
    const Ref<Listener> tutorial = adopt(new Listener);
    news()->addObserver(tutorial.get(), &Listener::hear, "guide_index_change");
    city().makeCanPlayArrowPoint();
    city().onFlyOutPut(farm, 100);
    EXPECT_EQ(tutorial->tours, 1);
    // Long enough for a report that is repeated or delayed to show up as a second count.
    seconds(11);
    EXPECT_EQ(tutorial->tours, 1);
    // The observer is removed before the listener is released at the end of the test.
    news()->removeAllObservers(tutorial.get());
}

TEST_F(City, SparksShowABoostAndWaitingSoldiersWhileTheyLast) {
    const auto sparks = [this](FunBuild* building) {
        const std::vector<ParticleSystem*> found = all<ParticleSystem>();
        const Point middle = building->convertToWorldSpace({building->getContentSize().width / 2, 80});
        return std::count_if(found.begin(), found.end(),
                             [&](ParticleSystem* each) { return each->convertToWorldSpaceAR({}).distance(middle) < 40; });
    };
    // The layout may have effects of its own near the stable, so the stable is compared with this
    // starting number, while the farm must start with none.
    const auto ofLayout = sparks(node(stable));
    ASSERT_EQ(sparks(node(farm)), 0);
    info(farm).effectTime = now() + 100;
    // Nothing left to train means that the soldiers are ready and waiting.
    train(QUEUE_CAVALRY, 107100, 0);
    seconds(2.1f);
    EXPECT_EQ(sparks(node(farm)), 2);
    EXPECT_EQ(sparks(node(stable)), ofLayout + 1);
    info(farm).effectTime = now() - 1;
    // Collects the soldiers, which must end the sparks just as the expired boost does at the farm.
    queues()->autoHavestEquip(queues()->getCanRecQidByType(QUEUE_CAVALRY), stable);
    seconds(2.1f);
    EXPECT_EQ(sparks(node(farm)), 0);
    EXPECT_EQ(sparks(node(stable)), ofLayout);
}

TEST_F(City, TheSunSetsInTheEveningAndFlamesEndWithTheirTime) {
    const auto particles = [](Node* root) {
        std::vector<ParticleSystem*> found = allBelow<ParticleSystem>(root);
        return found.size();
    };
    const auto advanceTo = [](int hour) {
        const std::time_t time = clock::seconds();
        // Moves forward by whole hours to the next time the wanted hour comes: from 15 to 12 that
        // is (12 + 24 - 15) % 24 = 21 hours. Minutes are kept, and within the wanted hour nothing
        // moves.
        clock::advance((hour + 24 - std::localtime(&time)->tm_hour) % 24 * 3600);
    };
    data()->cityStyle = 1;  // a city style without rain and snow
    advanceTo(12);
    const Ref<Node> map = Node::create();
    const Ref<CityAir> air = CityAir::create(map);
    // The style matters while the air is created, so it can be reset right after.
    data()->cityStyle = 0;
    EXPECT_EQ(particles(air), 4u);
    advanceTo(18);
    air->tick();
    EXPECT_EQ(particles(air), 0u);

    data()->cityFireTime = now() + 100;
    // The flames appear on the map, not on the air's own node, which is why the two are counted
    // separately.
    air->tick();
    EXPECT_GT(particles(map), 0u);
    clock::advance(200);
    air->tick();
    EXPECT_EQ(particles(map), 0u);
}

TEST_F(City, AdviceComesAfterTenQuietMinutesAndOnlyOnce) {
    PopupViewController* popups = PopupViewController::getInstance();
    post("msg.talk.open");
    EXPECT_EQ(popups->getCurrViewCount(), 0);
    // Feeds the scheduler 600 steps of one second, which makes ten minutes pass for its timers
    // without running the stage for that long.
    for (int tick = 0; tick < 600; ++tick) Director::getInstance()->getScheduler()->tick(1);
    post("msg.talk.open");
    ASSERT_EQ(popups->getCurrViewCount(), 1);
    EXPECT_TRUE(ViewTable::isA(popups->getCurrentPopupView(), "NpcTalkView"));
    seconds(1);
    // One tap must do two things: close the tip and open the castle's ring.
    tapBuilding(castle);
    EXPECT_EQ(popups->getCurrViewCount(), 0);
    EXPECT_EQ(ring().substr(0, 7), "Details") << "the tap was meant for the castle, before the tip came";
    post("msg.talk.open");
    EXPECT_EQ(popups->getCurrViewCount(), 0);
}

TEST_F(City, PushesUpdateTheStoresAndKnownFields) {
    // A push carries the new stock and not a difference, so 77 replaces what was there.
    ResourcesPush::handleResponse(rowOf({{"wood", 77}}));
    EXPECT_EQ(data()->resourceInfo.amount(ResourceType::Wood), 77);
    Array* fields = Array::create();
    // Plot 100 holds the known farm and takes the new store. Plot 129 has no building in the
    // client's data, and the push must not create one.
    for (int plot : {100, 129}) fields->addObject(rowOf({{"itemId", 413000}, {"pos", plot}, {"store", 5}, {"refreshTime", now()}}));
    ResBuildingsPush::handleResponse(rowOf({{"params", rowOf({{"refreshBuildings", fields}})}}));
    EXPECT_EQ(buildings->getOutPut(farm, true), 5);
    EXPECT_FALSE(data()->buildingList.count(413000129));
}

TEST_F(City, StoneHasOnePictureUnderAllItsNames) {
    const SpriteFrame* stone = CCLoadSprite::loadResource("icon_stone.png");
    // Equal rectangles mean that the names lead to the same region of the picture sheet.
    for (const char* name : {"icon_silver.png", "item_032.png"})
        EXPECT_TRUE(CCLoadSprite::loadResource(name)->getRect() == stone->getRect()) << name;
}

TEST_F(City, TheCameraMovesToItsTargetAndBack) {
    // Where a fixed point of the map appears on the screen shows how the camera stands, so the
    // same measurement before and after proves the return.
    const Point before = city().getSceenPt(1500, 1500);
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_savePos");
    city().onMoveToPos(1900, 1400, ImperialScene::FocusCentre, 0.3f, 1.2f, true);
    city().onMoveToPos(1000, 1400, ImperialScene::FocusCentre, 0.3f, 1.2f, true);
    seconds(1);
    // Centred means the screen point (320, 426). The first target is there, so the second call had
    // no effect.
    EXPECT_LT(city().getSceenPt(1900, 1400).distance({320, 426}), 2) << "a second move during the first one is ignored";
    EXPECT_FLOAT_EQ(city().getTouchLayerScale(), 1.2f);
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_goback");
    seconds(1);
    EXPECT_LT(city().getSceenPt(1500, 1500).distance(before), 2);
}

TEST_F(City, TheCityFirstShowsAWaitingCargo) {
    PortActController* port = PortActController::getInstance();
    port->isCargoOn = true;
    port->cargoTime = now() - 1;
    // Makes the next entry count as the first one, when the waiting cargo gets the camera.
    buildings->hasEnteredCity = false;
    scenes()->clearLastScene(SCENE_ID_CITY);
    enter();
    EXPECT_LT(city().getSceenPt(1890, 1682).distance({320, 426}), 2);
    port->cargoTime = 0;
}

TEST_F(City, PointingAtABuildingRestoresTheUsualZoom) {
    city().onMoveToPos(1500, 1500, ImperialScene::FocusCentre, 0, 0.5f, true);
    // Starts from a zoom of 0.5, so that a zoom of 1 at the end is the work of this call.
    city().onMoveToBuildAndPlay(barracks, false);
    seconds(1.2f);
    EXPECT_FLOAT_EQ(city().getTouchLayerScale(), 1);
    EXPECT_LT(city().getSceenPt(node(barracks)->getCentre().x, node(barracks)->getCentre().y).distance({320, 426}), 2);
}

TEST_F(City, TheSmithysPlotStaysReserved) {
    constexpr int place = 7, elsewhere = 17, smithy = FUN_BUILD_FORGE * 1000 + elsewhere;
    EXPECT_FALSE(node(place)) << "the plot is reserved for the smithy";
    // Creates the smithy's record as a copy of the barracks and then replaces what identifies it:
    // id, type and plot. Once it stands on plot 17, plot 7 is no longer held back and gets its
    // node.
    FunBuildInfo& moved = data()->buildingList[smithy];
    moved = info(barracks);
    moved.itemId = smithy;
    moved.type = FUN_BUILD_FORGE;
    moved.pos = elsewhere;
    scenes()->clearLastScene(SCENE_ID_CITY);
    enter();
    EXPECT_TRUE(node(smithy));
    EXPECT_TRUE(node(place));
}

TEST_F(City, TheCameraReturnsAlsoFromAnUnfinishedMove) {
    const Point before = city().getSceenPt(1500, 1500);
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_savePos");
    city().onMoveToPosDir(0, 0, 300, 600, 0.25f);
    // Three frames are less than the move's 0.25 seconds, so the return begins while the camera is
    // still on its way.
    frames(3);
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_goback");
    seconds(1);
    EXPECT_LT(city().getSceenPt(1500, 1500).distance(before), 2);
}

TEST_F(City, ADialogDoesNotInterruptACameraMove) {
    const float before = city().getTouchLayerScale();
    city().onMoveToPos(1500, 1500, ImperialScene::FocusCentre, 0.3f, 1.3f, true);
    frames(3);
    // The position is saved in the middle of the move. Going back to that halfway point would be
    // wrong, so the camera must end at the move's target.
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_savePos");
    ASSERT_GT(city().getTouchLayerScale(), before);
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_goback");
    seconds(1);
    EXPECT_FLOAT_EQ(city().getTouchLayerScale(), 1.3f);
    EXPECT_LT(city().getSceenPt(1500, 1500).distance({320, 426}), 2);
}

TEST_F(City, ADialogKeepsTheCameraMovedForARing) {
    // Places the map's lower edge 200 points above the bottom of the screen, a view that a ring
    // near the edge can need. Saving and returning must not pull it back inside the map.
    city().onMoveToPosDir(1500, 0, 320, 200, 0);
    const Point before = city().getSceenPt(1500, 0);
    ASSERT_NEAR(before.y, 200, 1) << "the camera has moved past the map's edge";
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_savePos");
    CCSafeNotificationCenter::sharedNotificationCenter()->postNotification("msg_main_scence_goback");
    seconds(1);
    EXPECT_EQ(city().getSceenPt(1500, 0), before);
}

TEST_F(City, TheRingKeepsTheJobsBadgeBelowTheHud) {
    constexpr float hudHeight = 105;
    for (const int id : {castle, buildings->getMaxLvBuildByType(FUN_BUILD_COLLEGE)}) {
        info(id).state = BUILD_STATE_UPGRADING;
        info(id).updateTime = now() + 100;
        seconds(1.5f);
        const Point place = node(id)->getOrigin(), centre = node(id)->getCentre();
        for (const float zoom : {0.82f, 1.0f, 1.3f}) {
            SCOPED_TRACE(std::to_string(id) + " at zoom " + std::to_string(zoom));
            city().onMoveToPos(centre.x, centre.y, ImperialScene::FocusCentre, 0, zoom, true);
            std::vector<Point> places;
            // The first opening may move the city to make room. The place is measured after each
            // one, and from the first to the third it must stay within 2 points in total.
            for (int time = 0; time < 3; ++time) {
                city().showBuildBtns(id);
                seconds(0.5f);
                places.push_back(city().getSceenPt(place.x, place.y));
            }
            EXPECT_LT(places[0].distance(places[1]) + places[1].distance(places[2]), 2) << "further taps must not move the city";
            const Node* badge = node(id)->getGuideNode("cd");
            ASSERT_TRUE(badge);
            // The upper edge of the badge on the screen, to be compared with the space the hud
            // leaves free.
            const float top = badge->convertToWorldSpace(Point(0, badge->getContentSize().height)).y;
            // At a higher zoom, the window is too low for the castle's ring and its badge.
            if (zoom <= 1) EXPECT_LE(top, windowSize().height - hudHeight);
        }
    }
}

TEST_F(City, TheCityMovesOnlyAsFarAsTheRingNeeds) {
    const Point place = node(barracks)->getCentre();
    // At 160 points from the left edge the ring has enough room and the city stays. At 100 it has
    // to move to the right. One point of tolerance covers rounding.
    for (const auto& [at, moves] : {std::pair(160, false), {100, true}}) {
        city().onMoveToPosDir(place.x, place.y, static_cast<float>(at), 426, 0);
        tapBuilding(barracks);
        ASSERT_NE(ring(), "");
        EXPECT_EQ(city().getSceenPt(place.x, place.y).x > static_cast<float>(at) + 1, moves) << at;
        tapBuilding(barracks);
    }
}

TEST_F(City, SpecialPlacesOpenTheirScreenOnce) {
    const struct {
        int id;
        const char* screen;
    } cases[] = {{SpeBuild::ArmyFlags, "TroopsView"}, {9993, "TileOpenView"}, {9996, nullptr}};
    PopupViewController* popups = PopupViewController::getInstance();
    for (const auto& each : cases) {
        SCOPED_TRACE(each.id);
        Ref<SpeBuild> place = SpeBuild::create(each.id);
        scene()->addChild(place);
        // The second touch comes 0.15 seconds after the first, and together they must open a
        // single screen. A place without a screen must open none.
        place->ccTouchEnded(nullptr);
        seconds(0.15f);
        place->ccTouchEnded(nullptr);
        seconds(1);
        EXPECT_EQ(popups->getCurrViewCount(), each.screen ? 1 : 0);
        if (each.screen) EXPECT_TRUE(ViewTable::isA(popups->getCurrentPopupView(), each.screen));
        popups->removeAllPopupView();
        place->removeFromParent();
        seconds(1);
    }
}

TEST_F(City, EventPlacesShowTheirState) {
    // Gives each place an effects layer of its own, so that the signs found there belong to this
    // place alone. The layers are set before setNamePos().
    const auto signsOf = [this](int id) {
        CityLayers layers;
        layers.effects = Node::create();
        scene()->addChild(layers.effects);
        SpeBuild* place = SpeBuild::create(id);
        place->setLayers(layers);
        scene()->addChild(place);
        place->setNamePos();
        frames();
        return std::pair<SpeBuild*, Node*>(place, layers.effects);
    };
    PortActController* port = PortActController::getInstance();
    port->isCargoOn = true;
    port->cargoTime = now() + 3;
    const auto [cargo, countdown] = signsOf(SpeBuild::CargoBox);
    EXPECT_TRUE(findText(countdown, "00:00:03"));
    EXPECT_FALSE(findShown<TapArea>(countdown));
    seconds(4);
    ASSERT_TRUE(findShown<TapArea>(countdown)) << "the cargo can be taken";
    // The cargo is taken away in the data while its tap area is still on the screen. The tap must
    // then remove the area.
    port->cargoTime = 0;
    tap(findShown<TapArea>(countdown));
    EXPECT_FALSE(findShown<TapArea>(countdown)) << "the cargo has been taken on another device";

    items()->setMerchante_state(0);
    const auto [merchant, tip] = signsOf(SpeBuild::Merchant);
    // The copy `tip = tip` is needed because a lambda cannot capture a structured binding directly
    // before C++20.
    EXPECT_TRUE(runUntil([&, tip = tip] { return findText(tip, lang(texts::rareGoodsMyLord)); }, 200));
    items()->setMerchante_state(2);
    EXPECT_FALSE(signsOf(SpeBuild::Merchant).first->isVisible());

    data()->playerInfo.gmFlag = 1;
    const auto [mine, lock] = signsOf(SpeBuild::GoldMine);
    EXPECT_TRUE(findText(lock, lang(texts::goldMine)));
    const std::size_t locked = allShown<Sprite>(lock).size();
    defaults()->setStringForKey("facebookUserID", "7");
    seconds(1.1f);
    EXPECT_EQ(allShown<Sprite>(lock).size(), locked - 1) << "the lock disappears after the first log-in to the social network";
}

TEST_F(City, TheTavernsBubbleShowsForFiveSecondsInThirtyFive) {
    CityLayers layers;
    layers.effects = Node::create();
    scene()->addChild(layers.effects);
    SpeBuild* tavern = SpeBuild::create(SpeBuild::Tavern);
    tavern->setLayers(layers);
    scene()->addChild(tavern);
    tavern->setNamePos();
    int shown = 0;
    for (int second = 0; second < 70; ++second) {
        seconds(1);
        // One look per second over 70 seconds covers two full periods of 35, with 5 seconds of
        // bubble in each, which makes 10 wherever the period begins.
        shown += findShown<NineSlice>(layers.effects) != nullptr;
    }
    EXPECT_EQ(shown, 10);
}

TEST_F(City, ADamagedWallBurnsAndOpensTheDefencePage) {
    WallBuild* wall = WallBuild::create();
    scene()->addChild(wall);
    Node *back = Node::create(), *front = Node::create();
    for (Node* layer : {back, front}) scene()->addChild(layer);
    wall->setNamePos(30, 40, back, front);
    const std::size_t pieces = back->getChildrenCount() + front->getChildrenCount();
    ASSERT_GT(pieces, 0u);
    const Ref<Touch> gate = adopt(new Touch(0, Point(50, 50))), flames = adopt(new Touch(0, Point(390, 190)));
    seconds(1.1f);
    // On an undamaged wall there is nothing to touch at the place of the flames.
    EXPECT_FALSE(wall->ccTouchBegan(flames));
    data()->cityDefValue = 1;
    seconds(1.1f);
    EXPECT_TRUE(wall->isBurning());
    EXPECT_TRUE(wall->ccTouchBegan(gate));
    wall->ccTouchEnded(gate);
    // The gate touch darkens the wall's pieces for a moment and opens no page. The colour is back
    // after 0.2 seconds.
    EXPECT_LT(back->getChildren().front()->getColor().r, 255);
    seconds(0.2f);
    EXPECT_EQ(back->getChildren().front()->getColor().r, 255);
    EXPECT_EQ(PopupViewController::getInstance()->getCurrViewCount(), 0);
    // The page for the defence opens when the touch on the flames begins, without waiting for its
    // end.
    EXPECT_TRUE(wall->ccTouchBegan(flames));
    EXPECT_TRUE(ViewTable::isA(PopupViewController::getInstance()->getCurrentPopupView(), "CityDefenseView"));
    // The wall's pieces lie in two layers that it does not own, so it has to take them out of
    // both.
    wall->doBuildDelete();
    EXPECT_EQ(back->getChildrenCount() + front->getChildrenCount(), 0u);
}

TEST_F(City, TheRingKeepsItsSizeAtEveryZoom) {
    city().showBuildBtns(barracks);
    const Node* view = all<FunBuildBtnsView>().front();
    for (float zoom : {0.4f, 1.5f}) {
        city().onMoveToPos(1500, 1500, ImperialScene::FocusCentre, 0, zoom, true);
        frames(2);
        // 100 units of the view must cover 90 points on the screen. As the map is zoomed, the view
        // has to scale against it: 2.25 at zoom 0.4 and 0.6 at zoom 1.5.
        EXPECT_NEAR(view->convertToWorldSpace({100, 0}).x - view->convertToWorldSpace({0, 0}).x, 90, 0.1f);
    }
}

TEST_F(City, ABoostKeepsAFieldsStoredOutput) {
    buildings->startGetFunBuildProduct(farm);
    settle();
    clock::advance(600);
    settle();
    // The output after 600 seconds from an empty store. The boost changes the rate, so a wrong
    // calculation would apply it to this past time as well.
    const int held = buildings->getOutPut(farm, true);
    ASSERT_GT(held, 0);
    request::boostOutputForGold(info(farm).uuid, info(farm).para3);
    ASSERT_TRUE(eventually([&] { return info(farm).effectTime > 0; }));
    EXPECT_NEAR(buildings->getOutPut(farm, true), held, 1);
}

TEST_F(City, BuildingsThatOnlyCountForRulesTakeNoPlot) {
    constexpr int plot = 17, unseen = 416000000 + plot;
    FunBuildInfo& record = data()->buildingList[unseen];
    // Copies the hall's record and gives it a type that the city does not draw. The record exists
    // in the data, but plot 17 must still be offered as free.
    record = data()->buildingList[hall];
    record.itemId = unseen;
    record.type = 416000;
    record.pos = plot;
    seconds(2);
    EXPECT_FALSE(node(unseen));
    EXPECT_TRUE(node(plot));
}

TEST_F(City, ReturningToTheCityRequestsMissingResearch) {
    settle();
    // Makes the research look unknown, so the flag can become true again only if the return to the
    // city leads to a new answer.
    data()->scienceInfo.isStateKnown = false;
    scenes()->clearLastScene(SCENE_ID_CITY);
    enter();
    EXPECT_TRUE(eventually([] { return data()->scienceInfo.isStateKnown; }));
}

TEST_F(City, ReturningRebuildsTheCityWithoutDuplicates) {
    const std::size_t nodes = all<FunBuild>().size(), badges = all<FunBuildState>().size();
    // Leaves the city altogether. The empty list two lines below confirms that the equal counts
    // later come from newly built nodes and not from old ones.
    scenes()->clearLastScene(SCENE_ID_WORLD);
    frames(2);
    EXPECT_TRUE(all<FunBuild>().empty());
    enter();
    EXPECT_EQ(all<FunBuild>().size(), nodes);
    EXPECT_EQ(all<FunBuildState>().size(), badges);
    EXPECT_GT(nodes, 20u);
}

}
}

/*
 * Plays the troop pages as a player would: it taps window points or buttons, lets the local server
 * answer and compares the client's model with the player kept there. Refusals, late answers and
 * lost connections are arranged on the server before the request they are meant for is sent.
 * `press` waits for the answer, so tests that look at the time in between use `tap`. Pages that
 * stay open during a change are compared with newly opened ones, which shows whether they have
 * followed it. The start values recur in the expected numbers: 600 free militia soldiers, 120
 * wounded, 60000 wood and 5000 gold.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TrainingOrder.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/net/operations.h"
#include "Classes/receive/troops/SysUserDataReceive.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/troops/HealthingView.h"
#include "Classes/view/popup/troops/ProductTrapView.h"
#include "Classes/view/popup/troops/ProductionSoldiersView.h"
#include "DseSynUserData.pb.h"
#include "server/Refusal.h"
#include "server/world/World.pb.h"
#include "tests/support/Look.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

constexpr int barracks = 423000006, wall = 419000001, hospital = 411000105;

// Places of the buttons, in window points
constexpr Point atOnceButton{174, 62}, inTimeButton{466, 62};
constexpr Point minusButton{60, 252}, nextPage{584, 540}, kindInfo{586, 734}, finishJob{502, 200};

struct TroopsRoad : PlayStage {
    void SetUp() override { ASSERT_TRUE(enterCity()); }

    static ArmyInfo& militia() { return data()->armyList.at("107000"); }
    static TreatInfo& woundedMilitia() { return data()->treatList.at("107000"); }
    // A failed assertion ends this helper but not the calling test.
    void open(const std::string& name) {
        ASSERT_TRUE(ViewTable::open(name));
        seconds(0.5f);
    }
    static Look lookOnTop() { return lookOf(popups()->getCurrentPopupView()); }
    /// Checks that the open page has changed and now looks like a newly opened one. Closes all pages.
    void expectFresh(const std::string& page, const Look& before) {
        const Look after = lookOnTop();
        // Without this check a change that no page shows would let the second comparison pass for
        // nothing.
        EXPECT_NE(differences(before, after), "");
        // The old page is removed first, so that the next one is built from the model alone.
        popups()->removeAllPopupView();
        open(page);
        EXPECT_EQ(differences(after, lookOnTop()), "") << "the open page looks like a newly opened one";
        popups()->removeAllPopupView();
    }
    /// Returns the visible nodes of this type in the view on top, in drawing order.
    template <class T>
    std::vector<T*> shown() {
        return allShown<T>(popups()->getCurrentPopupView());
    }
    // Takes a point or a node. The half second lets the page react, and `settle` then lets the
    // server's answer come in.
    template <class Place>
    void press(Place place) {
        tap(place);
        seconds(0.5f);
        settle();
    }
    void sayYes() {
        ASSERT_TRUE(dialog());
        // Calls the handler of the button directly, so the place of the button in the dialog does
        // not matter.
        dialog()->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        seconds(0.5f);
        settle();
    }
    static bool makesTraps() { return dynamic_cast<ProductTrapView*>(popups()->getCurrentPopupView()); }
    /// Returns all visible text of the view on top, except labels with a colon, such as times.
    std::string textOnTop() {
        std::string all;
        // Each label ends with a bar. A search for "|600|" therefore finds a whole label and not
        // the end of 1600. The first label has no bar before it.
        for (const TextNode* label : shown<TextNode>())
            if (label->getString().find(':') == std::string::npos) all += label->getString() + "|";
        return all;
    }
    void type(EditBox* box, const std::string& text) {
        tap(box);
        while (!box->getText().empty()) box->deleteBackward();
        // The text goes in while the keyboard is open; closing it makes the box bring the count
        // into its range.
        box->insertText(text);
        box->closeKeyboard();
        frames();
    }
    void wait(int time) {
        // The whole time passes in a single frame, so an hour costs no more than a second. The
        // normal frames after it let timers react to the jump.
        frames(1, static_cast<float>(time));
        seconds(1.5f);
        settle();
    }
    void collect(int building) {
        // The message carries the building's id and a 1, separated by a semicolon.
        post("msg_quick_troops", String::createWithFormat("%d;1", building));
        settle();
    }
    void expectAsOnServer() {
        // Walks through the kinds that the server knows, so a kind held by the client alone is not
        // noticed here. A kind without an entry among the wounded counts as nobody wounded and
        // nobody in healing.
        server::PlayerState truth = player();
        for (const auto& [id, kind] : truth.army) {
            const TreatInfo* wounded = ArmyController::findWounded(std::to_string(id));
            EXPECT_EQ(data()->armyList.at(std::to_string(id)).free, kind.free()) << id;
            EXPECT_EQ(wounded ? std::pair(wounded->dead, wounded->heal) : std::pair(0, 0), std::pair(kind.hurt(), kind.cure())) << id;
        }
        for (const auto& [id, kind] : truth.traps) EXPECT_EQ(data()->fortList.at(std::to_string(id)).free, kind.count()) << id;
        // The power may differ by one, which leaves room for rounding; the counts, gold and wood
        // have to match exactly.
        EXPECT_NEAR(data()->playerInfo.armyPower, truth.armyPower(), 1);
        EXPECT_NEAR(data()->playerInfo.fortPower, truth.trapPower(), 1);
        EXPECT_EQ(data()->playerInfo.gold, truth.gold);
        EXPECT_EQ(data()->resourceInfo.wood, truth.resources[0]);
    }
};

// The minus button lowers the suggested batch from 68 to 67. It costs 67 * 40 = 2680 wood, brings
// the free soldiers from 600 to 667 and raises the upkeep by 2 for each new soldier.
TEST_F(TroopsRoad, SoldiersAreTrainedSpedUpAndCollected) {
    const int upkeep = armies()->getTotalUpKeep();
    open("ProductionSoldiersView");
    press(minusButton);
    press(inTimeButton);
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    EXPECT_EQ(militia().train, 67);
    EXPECT_EQ(data()->resourceInfo.wood, 60000 - 67 * 40);

    // The same page now shows the running job, with a button that finishes it for gold.
    open("ProductionSoldiersView");
    press(finishJob);
    EXPECT_LT(data()->playerInfo.gold, 5000);
    collect(barracks);
    EXPECT_EQ(militia().free, 667);
    EXPECT_EQ(armies()->getTotalUpKeep(), upkeep + 67 * 2);
    expectAsOnServer();
}

// A clock that is set from a late answer can lag behind the server. The start of a new job would
// then lie in the future, and the page would show more than its full time.
TEST_F(TroopsRoad, AJobHasNoMoreThanItsFullTimeLeftAfterASlowLogIn) {
    // Arranged after `SetUp` has entered the city, so it is the second log-in that is slow.
    servers.game().answerLate("DceInit", 5);
    ASSERT_TRUE(enterCity());
    open("ProductionSoldiersView");
    press(inTimeButton);
    // The queue is looked up by its kind, because the order does not return its number.
    const QueueInfo* job = QueueController::find(queues()->getMinTimeQidByType(QUEUE_INFANTRY, ""));
    ASSERT_TRUE(job && job->updateTime > job->startTime);
    EXPECT_LE(job->updateTime - now(), job->updateTime - job->startTime);
}

TEST_F(TroopsRoad, ThePriceFollowsTheCountWhileItIsTyped) {
    open("ProductionSoldiersView");
    EditBox* box = shown<EditBox>().front();
    tap(box);
    while (!box->getText().empty()) box->deleteBackward();
    box->insertText("7");
    // Read while the keyboard is still open. If the price waited for the box to close, the text
    // below would differ.
    const std::string typed = textOnTop();
    box->closeKeyboard();
    frames();
    EXPECT_EQ(textOnTop(), typed);
}

TEST_F(TroopsRoad, EachOfTheFourBuildingsTrainsItsOwnSoldiers) {
    // Type 426000 at place 11 becomes building 426000011, the fourth in the list below.
    ASSERT_TRUE(buildings()->startOpenFunBuild(426000, 11, 0, false));
    settle();
    // Lets the construction end, since the new building has to train like the others.
    wait(60);
    std::set<std::string> trained;
    for (const int building : {barracks, 424000008, 425000009, 426000011}) {
        SCOPED_TRACE(building);
        popups()->addPopupInView(ProductionSoldiersView::create(building));
        seconds(0.5f);
        press(inTimeButton);
        std::vector<std::string> started;
        // The batch of the building before was collected, so exactly one kind may be in training
        // here.
        for (const auto& [id, kind] : data()->armyList)
            if (kind.train > 0) started.push_back(id);
        ASSERT_EQ(started.size(), 1u);
        // The first four digits name the kind of soldiers, and a second building with the same
        // digits would make the insertion fail.
        EXPECT_TRUE(trained.insert(started[0].substr(0, 4)).second) << "each building trains its own kind of soldiers";
        wait(3600);
        collect(building);
        EXPECT_EQ(data()->armyList.at(started[0]).train, 0);
        expectAsOnServer();
    }
}

TEST_F(TroopsRoad, TheTypedCountIsKeptInRangeAndBought) {
    open("ProductionSoldiersView");
    EditBox* box = shown<EditBox>().at(0);
    // Too large a number falls to the batch limit of 68, nothing and zero rise to 1, and letters
    // are skipped, so "1a2" becomes 12. The last entry also decides what is bought: 600 + 12 =
    // 612.
    for (const auto& [typed, taken] : {std::pair{"999999999999", "68"}, {"", "1"}, {"0", "1"}, {"1a2", "12"}}) {
        type(box, typed);
        EXPECT_EQ(box->getText(), taken) << typed;
    }
    press(atOnceButton);
    EXPECT_EQ(militia().free, 612);
    expectAsOnServer();
}

TEST_F(TroopsRoad, CollectedSoldiersLeaveTheChosenCountAlone) {
    constexpr int stable = 424000008;
    for (const char* page : {"ProductionSoldiersView", "ProductTrapView"}) {
        SCOPED_TRACE(page);
        // The batch comes from another building, so the page opened later still shows its order
        // controls and not a running job.
        popups()->addPopupInView(ProductionSoldiersView::create(stable));
        seconds(0.5f);
        press(inTimeButton);
        wait(3600);
        open(page);
        // The trap page has no box for the count until a row is unfolded.
        if (makesTraps()) press(Point(540, 602));
        EditBox* box = shown<EditBox>().at(0);
        type(box, "5");
        // The collected soldiers change the free room, and a page that starts afresh on this would
        // replace the typed 5 with its suggestion.
        collect(stable);
        EXPECT_EQ(box->getText(), "5");
        popups()->removeAllPopupView();
    }
}

TEST_F(TroopsRoad, AConfirmedOrderKeepsItsCount) {
    // Without resources on either side, the order first asks the player to agree to a price.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& poor) { poor.resources.fill(0); });
    data()->resourceInfo.setAmount(ResourceType::Wood, 0);
    open("ProductionSoldiersView");
    type(shown<EditBox>().at(0), "5");
    press(inTimeButton);
    const int present = militia().free;
    // While the question is open, the castle is full for a moment.
    for (const int count : {TrainingOrder::roomForSoldiers(), present}) {
        militia().free = count;
        post("armyNumChange");
    }
    // Buttons are listed in drawing order, so this is the one drawn last in the question.
    press(shown<Button>().back());
    // The order has to use the five that the player agreed to, not a count worked out again after
    // the two changes.
    EXPECT_EQ(player().army[107000].train(), 5);
}

// One batch gives 600 + 68 = 668. If the second tap also ordered, the count would be 736.
TEST_F(TroopsRoad, ADoubleTapBuysOneBatchAlsoFromAQuickServer) {
    open("ProductionSoldiersView");
    doubleTap(atOnceButton);
    EXPECT_EQ(militia().free, 668);
}

TEST_F(TroopsRoad, ADoubleTapOnAKindOfTrapsOrdersNone) {
    open("ProductTrapView");
    // The lowest row moves up when the first tap unfolds it, which puts its order button under the second tap.
    constexpr Point lowest(540, 37);
    doubleTap(lowest);
    EXPECT_EQ(player().resources[0], 60000);
    // The row is still unfolded, so the same point now meets its order button, and a single tap
    // orders.
    press(lowest);
    EXPECT_LT(player().resources[0], 60000);
}

// The soldiers are reduced without any event while the gold store lies on top. The page below can
// learn of it only by counting again when it returns to the top.
TEST_F(TroopsRoad, PagesCoveredByTheGoldStoreCountTheFallen) {
    for (const char* name : {"TroopsView", "BattleView"}) {
        SCOPED_TRACE(name);
        open(name);
        popups()->openPage(GoldExchangeView::create());
        seconds(1);
        militia().free -= 50;
        popups()->goBackPopupView();
        seconds(1);
        // Makes sure that going back led to the covered page and not past it.
        ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), name));
        const Look back = lookOf(popups()->getCurrentPopupView());
        popups()->removeAllPopupView();
        open(name);
        EXPECT_EQ(differences(back, lookOf(popups()->getCurrentPopupView())), "");
    }
}

TEST_F(TroopsRoad, PagesTurnToOtherKindsAndLockedOnesTrainNothing) {
    open("ProductionSoldiersView");
    auto* view = dynamic_cast<ProductionView*>(popups()->getCurrentPopupView());
    // Two pages on from the militia lies a kind that is still locked, and there the page offers no
    // button for training.
    press(nextPage);
    press(nextPage);
    EXPECT_FALSE(view->getGuideNode(""));
    // Dragging to the right turns back one page, to 107001. The order given there shows that the
    // button has returned and that it belongs to the kind in view.
    drag({200, 550}, {260, 550});
    seconds(0.5f);
    press(inTimeButton);
    EXPECT_EQ(player().army[107001].train(), 68);
}

// The kind 107002, which the page test above finds locked, can be trained as soon as the research
// is done, without a new log-in.
TEST_F(TroopsRoad, ResearchOpensTheNextRankAtOnce) {
    constexpr int secondBanner = 731000, veterans = 730500;
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& scholar) {
        // `int(...)` makes a temporary value. The map's reference parameter would otherwise bind
        // to the local constant, which this lambda does not capture.
        ExScience& known = scholar.sciences[int(secondBanner)];
        known.set_id(secondBanner);
        known.set_level(1);
    });
    research()->doDirResearchScience(veterans, 1000);
    settle();
    open("ProductionSoldiersView");
    press(inTimeButton);
    EXPECT_GT(player().army[107002].train(), 0);
}

// A refusal must leave the client as it was, for a new order and for a finished batch alike. Both
// are tried again afterwards and bring 600 + 68 = 668 soldiers.
TEST_F(TroopsRoad, ARefusedOrderCanBeGivenAgain) {
    open("ProductionSoldiersView");
    servers.game().refuseNext("DceBaseModify", server::NotNow);
    press(inTimeButton);
    sayYes();
    // Gives a second notice about the same refusal time to appear, which it must not.
    seconds(4);
    EXPECT_EQ(question(), "");
    press(inTimeButton);
    EXPECT_EQ(player().army[107000].train(), 68);

    wait(3600);
    servers.game().refuseNext("DceBaseModify", server::NotNow);
    collect(barracks);
    EXPECT_NE(question(), "");
    // Compared before the notice is closed: the refused batch must still be waiting on the client
    // too.
    expectAsOnServer();
    sayYes();
    collect(barracks);
    EXPECT_EQ(militia().free, 668);
    expectAsOnServer();
}

TEST_F(TroopsRoad, AnOrderThatIsAnsweredLateGoesOnAsUsual) {
    open("ProductionSoldiersView");
    servers.game().answerLate("DceBaseModify", 5);
    // `press` would wait for the answer, but the question has to be seen before it arrives.
    tap(inTimeButton);
    seconds(4);
    EXPECT_NE(question(), "");
    // Counted before the confirmation, because that is the moment at which a needless log-in could
    // start.
    const int logIns = servers.game().requestCount("DceInit");
    confirm();
    // The late answer is still accepted: it closes the page and leaves a batch of 68 in training.
    EXPECT_TRUE(eventually([] { return popups()->getCurrViewCount() == 0; }));
    EXPECT_EQ(militia().train, 68);
    EXPECT_EQ(servers.game().requestCount("DceInit"), logIns) << "the connection is not lost, so no new log-in starts";
}

// The server carries out the order but closes the connection instead of answering. After the next
// log-in the bought batch must still reach the free troops, even if its page lay below another one
// at the time.
TEST_F(TroopsRoad, ABoughtBatchArrivesThoughItsAnswerIsLost) {
    const struct {
        const char* page;
        bool isCovered;
    } cases[] = {{"ProductionSoldiersView", false}, {"ProductTrapView", false}, {"ProductionSoldiersView", true}};
    for (const auto& [page, isCovered] : cases) {
        SCOPED_TRACE(page + std::string(isCovered ? " below another page" : ""));
        open(page);
        // A row has to be unfolded before the trap page has the buttons used below.
        if (makesTraps()) press(Point(540, 602));
        const ArmyInfo& kind = makesTraps() ? data()->fortList.at("107900") : militia();
        // `kind` refers to the live entry, so the old count is copied before the order.
        const int before = kind.free;
        const Node* inTime = dynamic_cast<ProductionView*>(popups()->getCurrentPopupView())->getGuideNode("");
        ASSERT_TRUE(inTime);
        // Naming the operation lets other requests of the same command through, and the order for
        // soldiers has a different one from that for traps.
        servers.game().closeInsteadOfAnswering("DceBaseModify", makesTraps() ? op::city::BuildTrapsAtOnce : op::city::TrainAtOnce);
        // Both buttons of an order stand at the same height. On the trap page it depends on the
        // unfolded row, so it is taken from the button for training in time.
        tap(Point(atOnceButton.x, inTime->getParent()->convertToWorldSpace(inTime->getPosition()).y));
        if (isCovered) open("GoldExchangeView");
        ASSERT_TRUE(eventually([this] { return question() != ""; }));
        logInAgain();
        // The ordering page returns to the top before the arrival is checked.
        if (isCovered) popups()->goBackPopupView();
        EXPECT_TRUE(eventually([&] { return kind.free > before; }));
        expectAsOnServer();
        popups()->removeAllPopupView();
    }
}

TEST_F(TroopsRoad, TheSpinnerTurnsOnTheTappedButton) {
    open("ProductionSoldiersView");
    servers.game().answerLate("DceBaseModify", 2);
    tap(inTimeButton);
    seconds(0.5f);
    // The answer takes two seconds, so half a second after the tap the spinner must still be
    // there, and just once.
    const std::vector<WaitInterface*> spinners = shown<WaitInterface>();
    ASSERT_EQ(spinners.size(), 1u);
    const Sprite* wheel = findShown<Sprite>(spinners[0]);
    ASSERT_TRUE(wheel);
    // Places are compared in window points, since the wheel's own position is relative to its
    // parent.
    EXPECT_LT(wheel->convertToWorldSpaceAR({}).distance(inTimeButton), 30);
}

TEST_F(TroopsRoad, AFullCastleSaysHowManySoldiersItHolds) {
    FunBuildInfo& castle = buildings()->getFunbuildById(FUN_BUILD_CASTLE_ID);
    const std::string reason = lang("client.castleIsFull", CC_CMDITOA(castle.para2));
    // Barracks that are being built train nobody, although the castle has room.
    int& batch = buildings()->getFunbuildById(barracks).para1;
    // `batch` refers to the building's own value: it is set to 0 for the first page and restored
    // below.
    const int usual = std::exchange(batch, 0);
    open("ProductionSoldiersView");
    EXPECT_EQ(textOnTop().find(reason), std::string::npos);
    batch = usual;
    // The militia soldiers alone already reach the castle's limit, whatever other soldiers there
    // are.
    militia().free = castle.para2;
    post("armyNumChange");
    EXPECT_NE(textOnTop().find(reason), std::string::npos) << textOnTop();
    castle.para2 += 10000;
    post("armyNumChange");
    EXPECT_EQ(textOnTop().find(reason), std::string::npos);
    EXPECT_EQ(shown<EditBox>().at(0)->getText(), "68") << "the page suggests a full batch, as when it opens";
}

// The order is still without an answer when its page is closed and opened again. The new page did
// not send it, but it has to change to the running job once the answer arrives.
TEST_F(TroopsRoad, AnOpenPageShowsAJobThatBeginsWhileItIsOpen) {
    for (const char* page : {"ProductionSoldiersView", "ProductTrapView"}) {
        SCOPED_TRACE(page);
        open(page);
        if (makesTraps()) press(Point(540, 602));
        servers.game().answerLate("DceBaseModify", 2);
        // A tap does not wait, so the page can be replaced during the two seconds before the
        // answer.
        tap(dynamic_cast<ProductionView*>(popups()->getCurrentPopupView())->getGuideNode(""));
        popups()->removeAllPopupView();
        open(page);
        const std::string before = textOnTop();
        // Longer than the delay of two seconds. Labels with a running time are left out of the
        // text, so they do not disturb the comparison.
        seconds(3);
        const std::string after = textOnTop();
        EXPECT_NE(after, before);
        popups()->removeAllPopupView();
        open(page);
        EXPECT_EQ(after, textOnTop()) << "the open page looks like a newly opened one";
        popups()->removeAllPopupView();
    }
}

TEST_F(TroopsRoad, AnOpenPageCountsTheFallenSoldiers) {
    open("ProductionSoldiersView");
    // The bars on both sides keep the search from matching a part of a longer number.
    ASSERT_NE(textOnTop().find("|600|"), std::string::npos);
    data()->armyList.at("107000").free = 570;
    post("armyNumChange");
    EXPECT_NE(textOnTop().find("|570|"), std::string::npos);
}

TEST_F(TroopsRoad, OpenPagesShowIronOnceTheCastleAllowsIt) {
    int& castle = FunBuildController::getInstance()->getFunbuildById(FUN_BUILD_CASTLE_ID).level;
    for (const char* page : {"BuildingHospitalPopUpView", "ProductTrapView"}) {
        SCOPED_TRACE(page);
        // The limit is set one above the present level, so the increase below is what reaches it.
        // `castle` refers to the real level and keeps rising, so the second page gets a new limit.
        FunBuildController::getInstance()->constants.ironLevel = castle + 1;
        open(page);
        const Look before = lookOnTop();
        ++castle;
        ArmyController::postTroopChange();
        expectFresh(page, before);
    }
}

// The page stays open while the connection is lost and the player logs in again with other counts:
// 600 free soldiers become 540 and 120 wounded become 108.
TEST_F(TroopsRoad, OpenPagesCountTheTroopsOfTheNextLogIn) {
    for (const char* page :
         {"TroopsView", "BattleView", "BuildingHospitalPopUpView", "FireSoldierView", "SoldierInfoView", "ProductTrapView"}) {
        SCOPED_TRACE(page);
        open(page);
        const Look before = lookOnTop();
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            for (auto& [id, kind] : lord.army) {
                // Multiplied before it is divided, as 9 / 10 alone would be 0 in whole numbers.
                kind.set_free(kind.free() * 9 / 10);
                kind.set_hurt(kind.hurt() * 9 / 10);
            }
            ExWall& traps = lord.traps[107900];
            // The player may not have held this kind before, and a new entry has no id of its own.
            traps.set_id(107900);
            traps.set_count(traps.count() + 10);
        });
        servers.game().closeConnections();
        // An assertion that fails inside the helper ends the helper alone; this wrapper ends the
        // test as well.
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        seconds(0.5f);
        settle();
        expectFresh(page, before);
    }
}

TEST_F(TroopsRoad, SelectAllIsTickedOnlyWhenAllWoundedAreChosen) {
    constexpr Point all{591, 744};
    open("BuildingHospitalPopUpView");
    type(shown<EditBox>().at(0), "50");
    // With 50 of 120 chosen the box is not ticked, so the first tap chooses all. If it had stayed
    // ticked, this tap would clear the choice.
    press(all);
    EXPECT_EQ(woundedMilitia().toHeal, 120);
    press(all);
    EXPECT_EQ(woundedMilitia().toHeal, 0);
}

TEST_F(TroopsRoad, WithAllTickedTheNewlyWoundedAreChosenToo) {
    // Changes the server and the client by the same ten, as a lost defence would, and then tells
    // the open page.
    const auto wound = [this] {
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            ExArmy& kind = lord.army[107000];
            kind.set_hurt(kind.hurt() + 10);
        });
        woundedMilitia().dead += 10;
        post("armyNumChange");
    };
    // Without wood on the client, the order below has to ask about the price first.
    data()->resourceInfo.setAmount(ResourceType::Wood, 0);
    open("BuildingHospitalPopUpView");
    wound();
    // All 120 were chosen when the page opened, and the ten new ones join them.
    EXPECT_EQ(woundedMilitia().toHeal, 130);
    // The player agrees to the price for these, not for those who arrive while the question is open.
    press(inTimeButton);
    wound();
    press(shown<Button>().back());
    // By now 140 are wounded, but the order covers the 130 whose price was shown.
    EXPECT_EQ(woundedMilitia().heal, 130);
}

// The choice is kept with the wounded themselves. A page opened on top must leave it alone, while
// leaving the hospital's page clears it, so that it does not come up again elsewhere.
TEST_F(TroopsRoad, TheWoundedStayChosenWhileThePlayerFetchesSupplies) {
    open("BuildingHospitalPopUpView");
    EXPECT_EQ(woundedMilitia().toHeal, 120);
    type(shown<EditBox>().at(0), "50");
    ASSERT_TRUE(ViewTable::open("UseResToolView"));
    seconds(0.5f);
    popups()->goBackPopupView();
    seconds(0.5f);
    EXPECT_EQ(woundedMilitia().toHeal, 50);
    popups()->goBackPopupView();
    seconds(0.5f);
    EXPECT_EQ(woundedMilitia().toHeal, 0);
}

TEST_F(TroopsRoad, TheWoundedStayChosenUntilTheServerHealsThem) {
    open("BuildingHospitalPopUpView");
    type(shown<EditBox>().at(0), "50");
    // The same order is refused first and accepted late afterwards. In both cases the choice must
    // stay visible until the server has healed the soldiers.
    for (const bool isRefused : {true, false}) {
        const int sent = servers.game().requestCount("DceBaseModify");
        if (isRefused)
            servers.game().refuseNext("DceBaseModify", server::NotNow, 0, 2);
        else
            servers.game().answerLate("DceBaseModify", 2);
        tap(atOnceButton);
        seconds(1);
        EXPECT_EQ(shown<EditBox>().at(0)->getText(), "50") << "during the wait";
        // A second tap during the wait must send nothing, which the request count below shows.
        tap(atOnceButton);
        settle();
        seconds(2);
        EXPECT_EQ(servers.game().requestCount("DceBaseModify"), sent + 1);
        // An accepted order shows no notice that would have to be closed.
        if (!isRefused) continue;
        sayYes();
        EXPECT_EQ(shown<EditBox>().at(0)->getText(), "50") << "after the refusal";
    }
    // The accepted order heals 50, so 600 become 650, and the choice is cleared only now.
    EXPECT_EQ(militia().free, 650);
    EXPECT_EQ(woundedMilitia().toHeal, 0);
    expectAsOnServer();
}

TEST_F(TroopsRoad, ARaidDuringTheDialogDoesNotRaiseItsPrice) {
    // Sets the four resources on both sides, so client and server agree about what the raid has
    // left. More than a second passes afterwards, which gives the open page time to follow.
    const auto keepOfEach = [this](int amount) {
        servers.game().changePlayer(server::LocalServers::uid, [amount](server::PlayerState& raided) {
            for (std::size_t code = 0; code < 4; ++code) raided.resources[code] = amount;
        });
        for (const ResourceType each : {ResourceType::Wood, ResourceType::Food, ResourceType::Iron, ResourceType::Stone})
            data()->resourceInfo.setAmount(each, amount);
        post("city_resources_update");
        seconds(1.1f);
    };
    const struct {
        const char* page;
        Point start;
        int held;
    } orders[] = {{"ProductionSoldiersView", inTimeButton, 1400},
                  {"BuildingHospitalPopUpView", inTimeButton, 1400},
                  {"SciencePopupNewView", {460, 175}, 590}};
    for (const auto& [page, start, held] : orders) {
        SCOPED_TRACE(page);
        keepOfEach(held);
        open(page);
        press(start);
        // Kept before the raid, since this is the price that the player has read.
        const std::string question = textOnTop();
        const std::int64_t gold = player().gold;
        keepOfEach(0);
        press(shown<Button>().back());
        // The price is taken from the server's gold. The order may fail and cost nothing, but if
        // it is carried out, the amount must be a whole label of the question.
        const std::string paid = std::to_string(gold - player().gold);
        EXPECT_TRUE(paid == "0" || question.find("|" + paid + "|") != std::string::npos) << paid << " gold are paid for\n" << question;
        popups()->removeAllPopupView();
    }
}

TEST_F(TroopsRoad, AnOpenPageFollowsTheCurrentResources) {
    for (const char* page :
         {"ProductionSoldiersView", "BuildingHospitalPopUpView", "BuildUpgradeView", "SciencePopupNewView", "AllianceResourceTradeView"}) {
        SCOPED_TRACE(page);
        // Use two amounts of wood that are too small for any cost, so that the costs keep their colour and only the amount changes.
        data()->resourceInfo.setAmount(ResourceType::Wood, 500);
        open(page);
        const Look before = lookOnTop();
        data()->resourceInfo.setAmount(ResourceType::Wood, 7);
        // The amount was changed without a word to the page, and this event is what tells it.
        post("city_resources_update");
        seconds(1.1f);
        expectFresh(page, before);
    }
}

TEST_F(TroopsRoad, AfterALostAnswerAnOrderShowsAsAJob) {
    open("ProductionSoldiersView");
    servers.game().closeInsteadOfAnswering("DceBaseModify");
    tap(inTimeButton);
    // The server did carry out the order, so after the log-in the open page has to show the job
    // with its finish button instead of offering the order again.
    logInAgain();
    EXPECT_EQ(player().army[107000].train(), 68);
    press(finishJob);
    EXPECT_LT(data()->playerInfo.gold, 5000);
    expectAsOnServer();
}

TEST_F(TroopsRoad, ABatchCollectedWithoutAnAnswerIsNotOffered) {
    // Looks for the sign of waiting troops at the barracks in the city. It waits over a second
    // first, so that the building has had time to update the sign.
    const auto offersTroops = [this] {
        seconds(1.1f);
        const std::vector<FunBuild*> nodes = allShown<FunBuild>(ImperialScene::current());
        return std::any_of(nodes.begin(), nodes.end(),
                           [](FunBuild* each) { return each->getId() == barracks && each->getGuideNode("troop"); });
    };
    open("ProductionSoldiersView");
    press(inTimeButton);
    wait(3600);
    EXPECT_TRUE(offersTroops());
    servers.game().closeInsteadOfAnswering("DceBaseModify");
    post("msg_quick_troops", String::createWithFormat("%d;1", barracks));
    logInAgain();
    EXPECT_EQ(militia().free, 668);
    // The batch was collected on the server before the connection closed. A sign that is still
    // there would offer the same soldiers again.
    EXPECT_FALSE(offersTroops());
}

TEST_F(TroopsRoad, AfterALostAnswerAHealingClosesItsScreen) {
    open("BuildingHospitalPopUpView");
    servers.game().closeInsteadOfAnswering("DceBaseModify");
    tap(inTimeButton);
    logInAgain();
    // The healing had already started on the server, so its order page has nothing left to offer
    // and closes.
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    expectAsOnServer();
}

TEST_F(TroopsRoad, AJobThatEndsClosesItsScreen) {
    open("ProductionSoldiersView");
    press(inTimeButton);
    // Opened again, the page shows the running job, and it has to close by itself when that job
    // ends.
    open("ProductionSoldiersView");
    wait(3600);
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    collect(barracks);
    // Collecting a second time must add nothing: the count stays at 600 + 68.
    collect(barracks);
    EXPECT_EQ(militia().free, 668);
    expectAsOnServer();
}

TEST_F(TroopsRoad, SoldiersAreDismissed) {
    open("ProductionSoldiersView");
    press(kindInfo);
    press(Point(320, 212));
    // A tap on the middle of the slider chooses half of the 600 soldiers.
    press(shown<Slider>().at(0));
    press(Point(320, 178));
    EXPECT_NE(question().find(militia().getName() + ": 300"), std::string::npos) << question();
    sayYes();
    EXPECT_EQ(militia().free, 300);
    expectAsOnServer();
}

TEST_F(TroopsRoad, TrapsAreBuiltUpToTheWallsRoom) {
    // The wall has room for 1900 traps, so these leave 20, far fewer than a usual batch.
    data()->fortList.at("107902").free = 1880;
    popups()->addPopupInView(ProductTrapView::create(wall));
    auto* view = dynamic_cast<ProductionView*>(popups()->getCurrentPopupView());
    frames();
    press(Point(540, 602));
    ASSERT_TRUE(view->getGuideNode(""));
    const Node* button = view->getGuideNode("");
    // The row decides how high the buttons stand. The height comes from the button for building in
    // time, the side from the one for building at once.
    press(Point(atOnceButton.x, button->getParent()->convertToWorldSpace(button->getPosition()).y));
    EXPECT_EQ(data()->fortList.at("107900").free, 20);
    // With the wall full, the order button has to disappear from the open page.
    EXPECT_FALSE(view->getGuideNode(""));
    expectAsOnServer();
}

TEST_F(TroopsRoad, TheOpenWallCountsTheTrapsLeftAfterARaid) {
    int left = 600;
    for (const char* page : {"ProductTrapView", "CityDefenseView"}) {
        open(page);
        DseSynUserData news;
        news.set_type(2);
        news.set_userid(data()->playerInfo.uid);
        news.add_wall()->set_id(107900);
        // Each page gets a lower number than the one before, 599 and then 598, so the second
        // cannot pass with the count from the first push.
        news.mutable_wall(0)->set_count(--left);
        servers.game().push(news);
        // The count ends one label and the limit behind it begins with a slash, hence the bar
        // between them.
        EXPECT_TRUE(eventually([&] { return textOnTop().find(std::to_string(left) + "|/") != std::string::npos; })) << page;
    }
}

TEST_F(TroopsRoad, TheWoundedAreHealedInTimeForGoldAndDismissed) {
    constexpr Point chooseAll{590, 746}, dismissFirst{592, 670};
    // The page opens with everyone chosen, so the tap clears the choice before the new count is
    // typed.
    const auto choose = [&](const char* count) {
        open("BuildingHospitalPopUpView");
        press(chooseAll);
        type(shown<EditBox>().at(0), count);
    };
    choose("50");
    press(inTimeButton);
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    // Of the 120 wounded, 70 still wait. The 50 in healing cost 12 wood each and are free after
    // the wait: 600 + 50 = 650.
    EXPECT_EQ(std::pair(woundedMilitia().dead, woundedMilitia().heal), std::pair(70, 50));
    EXPECT_EQ(data()->resourceInfo.wood, 60000 - 50 * 12);
    wait(101);
    EXPECT_EQ(militia().free, 650);
    expectAsOnServer();

    choose("30");
    press(inTimeButton);
    popups()->addPopupInView(HealthingView::create(hospital));
    frames();
    // A live server may leave the healed soldiers out of its reply.
    servers.game().leaveOutNext("DceBaseModify", "cureArmy", op::city::SpeedUpWithGold);
    press(Point(320, 96));
    // Without the healed soldiers in the reply, the client has to move the 30 from healing to the
    // free ones by itself.
    EXPECT_EQ(militia().free, 680);
    expectAsOnServer();
    // The HUD gets three seconds to arrive at the new total power.
    seconds(3);
    EXPECT_TRUE(showsText(hud(), CC_CMDITOAL(largeNumber(data()->playerInfo.getTotalPower()))));

    choose("10");
    press(atOnceButton);
    EXPECT_EQ(militia().free, 690);

    open("BuildingHospitalPopUpView");
    press(dismissFirst);
    type(shown<EditBox>().at(0), "5");
    press(Point(320, 290));
    EXPECT_NE(question().find(militia().getName() + ": 5"), std::string::npos) << question();
    sayYes();
    // After 50, 30 and 10 have been healed, 30 wounded remain, and five of them are dismissed.
    EXPECT_EQ(woundedMilitia().dead, 25);
    expectAsOnServer();
}

TEST_F(TroopsRoad, ARefusedEndOfAHealingWaitsForTheServer) {
    open("BuildingHospitalPopUpView");
    press(inTimeButton);
    // The refusal is meant for operation 53, which ends the healing, so other requests are not
    // affected.
    servers.game().refuseNext("DceBaseModify", server::NotNow, 53);
    wait(3600);
    // The client has to ask again after the refusal. The 120 healed soldiers then bring the free
    // ones from 600 to 720.
    ASSERT_TRUE(eventually([] { return militia().free == 720; }));
    settle();
    expectAsOnServer();
}

TEST_F(TroopsRoad, CancelledJobsLeaveNobodyBehind) {
    open("BuildingHospitalPopUpView");
    press(inTimeButton);
    QueueController* queues = QueueController::getInstance();
    queues->startCancelQueue(queues->getMinTimeQidByType(QUEUE_HEALING, ""));
    settle();
    // The healing is called off, so the 120 return to the wounded and nobody stays in the queue.
    EXPECT_EQ(woundedMilitia().dead, 120);
    expectAsOnServer();
}

// Leaves a wall with 900 points of damage and a fire that burns for another 20 minutes.
void setCityOnFire(server::PlayerState& raided) {
    kept::Home& home = raided.of<kept::Home>();
    home.set_damage(900);
    home.set_damage_time(now());
    home.set_burns_until(now() + 1200);
}

TEST_F(TroopsRoad, TheWallStaysDamagedWhenTheFireHasBurntOut) {
    servers.game().changePlayer(server::LocalServers::uid, &setCityOnFire);
    // `SetUp` has already loaded the city without a fire, so the game starts anew to fetch the
    // changed player.
    launch();
    ASSERT_TRUE(eventually([this] { return isInCity() && data()->cityFireTime > now(); }));
    wait(1300);
    // The fire takes one point in 36 seconds: 1200 / 36 gives 33 whole points. The last 100 of the
    // 1300 seconds lie after its end and must cost nothing.
    EXPECT_EQ(presentWallDefence(), 6650 - 900 - 33);
    servers.game().closeConnections();
    ASSERT_NO_FATAL_FAILURE(logInAgain());
    // The server works out the same loss, so the log-in must neither repair the wall nor count the
    // fire twice.
    EXPECT_EQ(presentWallDefence(), 6650 - 900 - 33);
}

TEST_F(TroopsRoad, ABurningWallStaysDamagedAfterASparsePush) {
    servers.game().changePlayer(server::LocalServers::uid, &setCityOnFire);
    launch();
    ASSERT_TRUE(eventually([this] { return isInCity() && data()->cityFireTime > now(); }));
    wait(600);
    const int defence = presentWallDefence();
    DseSynUserData push;
    push.set_type(2);
    push.set_userid(data()->playerInfo.uid);
    // The push carries a city with its level but without damage or fire. Fields that are absent
    // must not be taken as zero, or the wall would look repaired.
    push.mutable_userworld()->mutable_city()->set_citylv(5);
    SysUserDataReceive::handleResponse(push, -1);
    EXPECT_EQ(presentWallDefence(), defence);
}

TEST_F(TroopsRoad, AnUpgradeRepairsTheWall) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& raided) {
        setCityOnFire(raided);
        raided.gold = 100000;
        // Raises the castle and, above, the gold, so that neither stands in the way of the wall's
        // upgrade.
        for (auto& [id, building] : raided.buildings)
            if (building.type() == FUN_BUILD_CASTLE) building.set_level(6);
    });
    launch();
    ASSERT_TRUE(eventually([this] { return isInCity() && data()->cityFireTime > now(); }));
    wait(600);
    // Makes sure that there is damage to repair; otherwise the check after the upgrade would prove
    // nothing.
    ASSERT_LT(presentWallDefence(), fullWallDefence());
    const int level = buildings()->getFunbuildById(wall).level;
    // The price is worked out just before the call, from the same job that is then finished at
    // once.
    ASSERT_TRUE(buildings()->startUpFunBuild(wall, buildings()->upgradeJob(wall).goldAtOnce, false));
    wait(0);
    EXPECT_EQ(buildings()->getFunbuildById(wall).level, level + 1);
    EXPECT_EQ(presentWallDefence(), fullWallDefence());
    servers.game().closeConnections();
    ASSERT_NO_FATAL_FAILURE(logInAgain());
    // Repeated after a new log-in, to show that the server has repaired the wall as well.
    EXPECT_EQ(presentWallDefence(), fullWallDefence());
}

constexpr Point putOut{320, 58};

TEST_F(TroopsRoad, AFireThatEndsDuringTheDialogCostsNothing) {
    servers.game().changePlayer(server::LocalServers::uid, &setCityOnFire);
    launch();
    ASSERT_TRUE(eventually([this] { return isInCity() && data()->cityFireTime > now(); }));
    open("CityDefenseView");
    press(putOut);
    // Ends the fire while the question is open. The confirmation has to look at the fire again
    // instead of paying for one that is already out.
    data()->cityFireTime = world()->getTime();
    sayYes();
    EXPECT_EQ(data()->playerInfo.gold, 5000);
}

TEST_F(TroopsRoad, TheWallIsPutOutAndRepaired) {
    constexpr Point repair{320, 196};
    servers.game().changePlayer(server::LocalServers::uid, &setCityOnFire);
    launch();
    ASSERT_TRUE(eventually([this] { return isInCity() && data()->cityFireTime > now(); }));
    open("CityDefenseView");
    // Six minutes of fire cost 360 / 36 = 10 points, which the value below contains.
    wait(360);
    press(putOut);
    // Confirm and close everything before the reply arrives: the model must be updated without the page.
    ASSERT_TRUE(dialog());
    dialog()->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
    popups()->removeAllPopupView();
    settle();
    open("CityDefenseView");
    EXPECT_LE(data()->cityFireTime, now());
    EXPECT_EQ(data()->cityDefValue, 6650 - 900 - 10);
    EXPECT_EQ(data()->playerInfo.gold, 5000 - 20);
    press(repair);
    press(repair);
    // Two taps in a row must end exactly at the full 6650 and leave no question open.
    EXPECT_EQ(data()->cityDefValue, 6650);
    EXPECT_EQ(question(), "");
}

}
}

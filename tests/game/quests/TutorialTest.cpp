/*
 * Plays the tutorial from a new account to its end while taps, the back key, delays, refusals and
 * lost connections get in its way. `enter` starts a session and `followPointer` carries the player
 * through the steps, calling a given function on the way, and that function causes the trouble.
 * `expectAllDone` then compares the result with one fixed city. The tests that close the
 * connection or refuse requests at each step ask merely that the guide ends.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/net/operations.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/view/guide/GuideView.h"
#include "Classes/view/guide/PlotViews.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "tests/game/quests/GuidedStage.h"

namespace game {
namespace {

struct Tutorial : GuidedStage {
    Tutorial() { startAnew(); }

    // Type and level are added into one number: type 400000 at level 2 gives 400002. The multiset
    // keeps equal buildings, so an extra one is noticed.
    std::multiset<int> buildings() const {
        std::multiset<int> typesAndLevels;
        for (const auto& [id, building] : player().buildings) typesAndLevels.insert(building.type() + building.level());
        return typesAndLevels;
    }

    // The figures come from the server's copy of the player, and the last check compares the
    // client with it. The gold must lie between 300 + 10 = 310 and 320, because a gift of 10 is
    // allowed on top.
    void expectAllDone() {
        EXPECT_EQ(buildings(), (std::multiset<int>{400002, 413001, 415001, 417001, 419001, 423001}));
        EXPECT_GT(player().army[107000].free(), 0);
        EXPECT_TRUE(player().rewardedQuests.count(2100101));
        EXPECT_GE(player().gold, goldAtFirst + goldOfQuest) << "the item that speeds up the training is a gift, so no gold is spent";
        EXPECT_LE(player().gold, goldAtFirst + goldOfQuest + gift);
        EXPECT_EQ(data()->playerInfo.gold, player().gold);
    }

    static constexpr int goldAtFirst = 300, goldOfQuest = 10, gift = 10;
};

TEST_F(Tutorial, FollowingThePointerEndsTheTutorialForGood) {
    enter();
    ASSERT_EQ(guide()->getCurrentId(), "3070010");
    followPointer();
    expectAllDone();
    EXPECT_TRUE(quests()->getRecommendQuest(false));
    // A second session shows that the end was stored and does not just hold in the client's
    // memory.
    enter();
    EXPECT_FALSE(guide()->isInTutorial());
    EXPECT_FALSE(guide()->getGView());
}

TEST_F(Tutorial, CaptionsDoNotCoverTheHole) {
    enter();
    int captions = 0;
    followPointer([&] {
        runUntil([] { return guide()->getGView() && guide()->getGView()->getHole().size.width > 0; }, 60);
        const Node* box = findShown<NineSlice>(shown<GuidePlotView>());
        // A step without a caption box is passed over, so the count after the run proves that some
        // boxes were compared.
        if (!box) return;
        ++captions;
        // Both corners are taken to world coordinates, because the hole is compared in them.
        const Point corner = box->convertToWorldSpace({}),
                    end = box->convertToWorldSpace(Point(box->getContentSize().width, box->getContentSize().height));
        const Rect hole = guide()->getGView()->getHole();
        EXPECT_FALSE(Rect(corner.x, corner.y, end.x - corner.x, end.y - corner.y).intersectsRect(hole)) << guide()->getCurrentId();
    });
    EXPECT_GT(captions, 0);
}

TEST_F(Tutorial, ALevelUpWaitsForTheEnd) {
    const auto showsLevelUp = [] { return ViewTable::isA(popups()->getCurrentPopupView(), "UserUpgradeView"); };
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        // One point below the limit, so the next experience gained in the tutorial raises the
        // level.
        there.exp = there.expMax() - 1;
        there.guideStep = 3075000;
    });
    enter();
    followPointer([&] { EXPECT_FALSE(showsLevelUp()) << guide()->getCurrentId(); });
    ASSERT_EQ(data()->playerInfo.level, 2);
    ASSERT_TRUE(showsLevelUp());
    seconds(1);
    tap(Point(10, 10));
    settle();
    EXPECT_EQ(player().rewardedLevel, 2);
}

TEST_F(Tutorial, StrayTapsTheBackKeyAndShortAbsencesDoNoHarm) {
    enter();
    followPointer([this] {
        // A tap inside the hole could do the lesson, so such places are skipped. The view is
        // fetched again for each place, since a tap may replace it.
        for (const Point place : {Point(60, 50), Point(580, 50), Point(320, 50), Point(50, 800), Point(590, 820), Point(30, 430)})
            if (const GuideView* view = guide()->getGView(); view && !view->getHole().containsPoint(place)) tap(place);
        if (guide()->getGView()) pressBack();
        EXPECT_FALSE(dialog()) << guide()->getCurrentId();

        const int open = popups()->getCurrViewCount();
        // The absence is made zero seconds long, too short for the return to open a popup.
        data()->backgroundTime = now();
        post("applicationWillEnterForeground");
        EXPECT_EQ(popups()->getCurrViewCount(), open) << guide()->getCurrentId();
    });
    expectAllDone();
}

TEST_F(Tutorial, TheBackKeyWorksLikeTheHighlightedBackArrow) {
    enter();
    int pressed = 0;
    followPointer([&] {
        const std::string step = guide()->getCurrentId();
        if (guide()->getStepAttribute(step, "area") != "AC_back") return;
        // A failed ASSERT leaves just this function and not the test, so the count at the end also
        // shows that the key was tried.
        ASSERT_TRUE(runUntil([] { return guide()->getGView()->getHole().size.width > 0; }));
        pressBack();
        EXPECT_NE(guide()->getCurrentId(), step);
        ++pressed;
    });
    EXPECT_GT(pressed, 0);
    expectAllDone();
}

TEST_F(Tutorial, AfterTheBackKeyTheHighlightStillTakesTaps) {
    const std::string atCastle = "3075200";
    enter();
    guide()->setGuide(atCastle);
    ASSERT_TRUE(runUntil([] { return guide()->getGView() && guide()->getGView()->getHole().size.width > 0; }));
    seconds(0.5f);
    pressBack();
    const Rect hole = guide()->getGView()->getHole();
    tap(hole.origin + Point(hole.size.width / 2, hole.size.height / 2));
    EXPECT_TRUE(eventually([&] { return guide()->getCurrentId() != atCastle; }));
}

TEST_F(Tutorial, WaitingUntilEveryJobHasEndedLosesNothing) {
    // Seconds that the player waits at each step. The soldiers' training then ends while the pointer is at the ring of buttons (120) or
    // still at the barracks (300).
    for (const int pause : {120, 300}) {
        SCOPED_TRACE(pause);
        enter();
        followPointer([&] {
            // The time jumps after the pointer is shown, and the second that follows lets the
            // client act on jobs that ended meanwhile.
            runUntil([] { return guide()->getGView() && guide()->getGView()->getHole().size.width > 0; }, 60);
            clock::advance(pause);
            seconds(1);
        });
        expectAllDone();
        startAnew();
    }
}

TEST_F(Tutorial, AHighlightWithoutItsButtonBlocksTaps) {
    enter();
    guide()->setGuide("3071600");
    ASSERT_TRUE(runUntil([] { return guide()->getGView()->getHole().size.width > 0; }));
    Node* button = guide()->getNode("BU_415000_collect");
    const Rect hole = guide()->getGView()->getHole();
    Touch touch(0, hole.origin + Point(hole.size.width / 2, hole.size.height / 2));
    // False lets the touch through to the button below. Once the button is hidden, the cover takes
    // the touch, so that nothing behind it reacts.
    EXPECT_FALSE(guide()->getGView()->ccTouchBegan(&touch));
    button->setVisible(false);
    EXPECT_TRUE(guide()->getGView()->ccTouchBegan(&touch));
}

TEST_F(Tutorial, AScreenOverTheTargetIsClosed) {
    enter();
    followPointer([] {
        const std::string area = guide()->getStepAttribute(guide()->getCurrentId(), "area");
        if (area.rfind("MC_", 0) == 0) views::openBuildList(16);
    });
    expectAllDone();
}

TEST_F(Tutorial, QuittingAtEveryStepLosesNothing) {
    enter();
    followPointer([this] {
        settle();
        enter();
    });
    expectAllDone();
}

TEST_F(Tutorial, ALostConnectionAtAnyStepLetsTheTutorialEnd) {
    enter();
    followPointer([this] {
        servers.game().closeConnections();
        seconds(1);
        enter();
    });
    EXPECT_FALSE(guide()->hasGuide());
}

TEST_F(Tutorial, AStepLostWithTheConnectionIsTaughtAgain) {
    const std::string lastStory = "3077000";
    // False loses the request itself, true just the answer after the server has acted. The client
    // sees a lost connection in both cases, and the lessons must come out alike.
    for (const bool isHeard : {false, true}) {
        SCOPED_TRACE(isHeard);
        enter();
        followPointer([&] {
            const std::string area = guide()->getStepAttribute(guide()->getCurrentId(), "area");
            if (guide()->getCurrentId() == lastStory) {
                // Saving the last step is lost as well, so the client has to reach this story a
                // second time.
                settle();
                servers.game().closeInsteadOfHearing("DceBaseModify", op::city::SaveGuideStep);
            }
            if (area != "LI_build" && area != "BC_400000_up") return;
            isHeard ? servers.game().closeInsteadOfAnswering("DceBaseModify") : servers.game().closeInsteadOfHearing("DceBaseModify");
        });
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
        seconds(0.7f);
        confirm();
        ASSERT_TRUE(eventually([&] { return guide()->getCurrentId() == lastStory; })) << "the end of the tutorial was lost, too";
        followPointer();
        expectAllDone();
        startAnew();
    }
}

TEST_F(Tutorial, ASlowConnectionSkipsNoLesson) {
    enter();
    // Finishing a job for free is answered 4 seconds late at each step, so the guide must wait
    // instead of running ahead.
    followPointer([this] { servers.game().answerLate("DceBaseModify", 4, op::city::SpeedUpForFree); });
    expectAllDone();
}

TEST_F(Tutorial, AQuestionIsAboveTheDarkCover) {
    enter();
    bool hasAsked = false;
    followPointer([&] {
        if (guide()->getStepAttribute(guide()->getCurrentId(), "area") != "SO_train") return;
        ASSERT_TRUE(runUntil([] { return guide()->hasGuide() && guide()->getGView()->getHole().size.width > 0; }));
        // The delay of 8 seconds must be longer than the client's patience, or no dialog would
        // appear.
        servers.game().answerLate("DceBaseModify", 8, op::city::Train);
        tap(guide()->getNode("SO_train"));
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; })) << "the server has not answered for some seconds";
        EXPECT_TRUE(popups()->getKeptOnTop());
        hasAsked = true;
    });
    EXPECT_TRUE(hasAsked);
    expectAllDone();
}

TEST_F(Tutorial, AQuestionClosesWithTheOtherPopups) {
    enter();
    guide()->setGuide("3075200");
    ASSERT_TRUE(runUntil([] { return guide()->hasGuide(); }));
    YesNoDialog::showYesDialog("Sure?");
    ASSERT_TRUE(popups()->getKeptOnTop());
    popups()->removeAllPopupView();
    EXPECT_FALSE(popups()->getKeptOnTop());
}

TEST_F(Tutorial, AMarchUpdateEndsNoLaterLesson) {
    enter();
    guide()->setGuide("3000100");
    // The current step is neither of these two, so the call must leave it alone.
    guide()->doNextGuide(3070504, 3070510);
    EXPECT_EQ(guide()->getCurrentId(), "3000100");
}

TEST_F(Tutorial, ARefusalAtAnyStepLetsTheTutorialEnd) {
    enter();
    followPointer([this] {
        // Both requests are refused anew at each step, so a lesson may stay undone, and the end
        // check asks just that the guide is over.
        for (const char* request : {"DceBaseModify", "DceTaskReward"}) servers.game().refuseNext(request, 7);
    });
    EXPECT_FALSE(guide()->hasGuide());
}

}
}

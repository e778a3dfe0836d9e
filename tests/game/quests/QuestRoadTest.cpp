/*
 * Follows quests through the sample city: what is recommended, where the arrow leads, how rewards
 * are claimed and what the screens offer meanwhile. Tests that need another state change the
 * player on the server and enter the city again, so that the client loads it; others hand rows
 * straight to the controllers. Claims are judged by the gold and by the number of requests that
 * reached the server. The last tests turn to achievements, medals, daily tasks, affairs and the
 * log-in reels.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/quests/AffairCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/effects/GuideArrow.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/quests/AchievementDetailPopUpView.h"
#include "Classes/view/popup/quests/AchievementNewPopUpView.h"
#include "Classes/view/popup/quests/LoginRewardView.h"
#include "engine/base/endsWith.h"
#include "engine/device/Shell.h"
#include "server/Tables.h"
#include "server/quests/Quests.h"
#include "tests/support/Answers.h"
#include "tests/support/PopupStage.h"
#include "tests/support/Shown.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

// Starts each test in the city. A failed assertion in SetUp makes GoogleTest skip the body, so the
// tests may rely on being there.
struct QuestRoad : PopupStage {
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        seconds(1);
        settle();
    }
    static QuestController* quests() { return QuestController::getInstance(); }
    // Null when another popup, or none, is in front, so it also tells whether the screen has
    // closed.
    static AchievementNewPopUpView* screen() { return dynamic_cast<AchievementNewPopUpView*>(popups()->getCurrentPopupView()); }
    void openScreen() {
        tap(hud()->getNodeByIndex("UI_achievement"));
        seconds(0.5f);
    }
};

TEST_F(QuestRoad, TheCastlesRewardIsNotHiddenByTheWallThatFollows) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        there.rewardedQuests.insert(2200104);
        for (auto& [id, building] : there.buildings)
            if (building.type() == 400000) building.set_level(6);
    });
    ASSERT_TRUE(enterCity());
    seconds(1);
    // Both calls see the same state; the flag alone decides between 2200102 and 2200103, so the
    // two are not interchangeable.
    EXPECT_EQ(quests()->getRecommendQuest(false)->id, "2200102");
    EXPECT_EQ(quests()->getRecommendQuest(true)->id, "2200103");
}

TEST_F(QuestRoad, AFinishedSideQuestLeadsTheListAndIsCounted) {
    const std::vector<std::string> open{"2100201", "2100202", "2100203", "2200201", "2200202", "2200203"};
    for (const std::string& finished : open) {
        // Each of the six ids is the finished one in turn (state 2, the rest state 1), while the
        // order of the rows stays the same, so its place in the input cannot explain why it leads.
        Array* rows = Array::create();
        for (const std::string& id : open) rows->addObject(rowOf({{"id", id}, {"state", id == finished ? 2 : 1}}));
        quests()->initQuest(rows);
        EXPECT_EQ(quests()->getSideQuests().front()->id, finished);
        EXPECT_EQ(quests()->getCompleteQuestNum(), 1) << finished;
    }
}

TEST_F(QuestRoad, QuestsWithoutAnAvailableTargetSaySo) {
    // One quest wants a plot when none is free, the other a building that does not stand yet. Both
    // get a hint, but just the first has something for the arrow to point at.
    const struct {
        int goalType, goal;
        std::string words;
    } cases[] = {{QuestInfo::FreePlot, -1, lang("client.noFreePlot")},
                 {QuestInfo::Building, 428000, lang("client.buildFirst", lang(texts::wishingWell))}};
    for (const auto& each : cases) {
        const Ref<QuestInfo> quest = adopt(new QuestInfo(rowOf({{"id", 1}, {"gotype", each.goalType}, {"go", each.goal}})));
        quests()->followQuest(quest);
        EXPECT_TRUE(labelled(each.words, scene())) << each.words;
        seconds(2);
        EXPECT_EQ(findShown<GuideArrow>(scene()) != nullptr, each.goalType == QuestInfo::FreePlot)
            << "the arrow points at the land to be cleared";
        // Hint and arrow must be gone before the next case, which expects no arrow.
        seconds(6);
    }
}

TEST_F(QuestRoad, ATapBelowTheArrowClearsTheLand) {
    ImperialScene::current()->showNextLand();
    // The camera has arrived, and the bouncing arrow is at its lowest point.
    seconds(2);
    const GuideArrow* arrow = findShown<GuideArrow>(scene());
    ASSERT_TRUE(arrow);
    // The point lies 20 units under the arrow's anchor, so this checks that a tap there still
    // reaches the land.
    tap(arrow->convertToWorldSpaceAR({0, -20}));
    seconds(1);
    EXPECT_TRUE(popups()->getCurrentPopupView());
}

TEST_F(QuestRoad, QuestsWithABusyBuildingSaySo) {
    static constexpr int barracks = 423000, barracksQueue = 1;
    const Ref<QuestInfo> quest = adopt(new QuestInfo(rowOf({{"id", 1}, {"gotype", int(QuestInfo::Building)}, {"go", barracks}})));
    const std::string words = lang(texts::upgradeAfterWork, lang(texts::militia));
    quests()->followQuest(quest);
    EXPECT_FALSE(labelled(words, scene()));
    for (const auto& [id, queue] : data()->queueList)
        if (queue.type == barracksQueue) queues()->updateQueueInfo(id, now() + 600, 10700000);
    quests()->followQuest(quest);
    EXPECT_TRUE(labelled(words, scene()));
    // The first hint has to vanish, otherwise the check after the tap could find the old one.
    seconds(5);
    ASSERT_FALSE(labelled(words, scene()));
    tap(findShown<FunBuild>(scene(), [](const FunBuild* each) { return each->getType() == barracks; })->getTouchNode());
    seconds(0.5f);
    EXPECT_TRUE(labelled(words, scene())) << "the hint shows again where the button is missing";
}

TEST_F(QuestRoad, TheArrowStaysWhenAnOfferCloses) {
    YesNoDialog::show("An offer");
    const Ref<QuestInfo> quest = adopt(new QuestInfo(rowOf({{"id", 1}, {"gotype", int(QuestInfo::Building)}, {"go", 423000}})));
    quests()->followQuest(quest);
    // The eight seconds under the dialog do not use up the arrow's time: it is still there two
    // seconds after the dialog closes, and gone six seconds later.
    seconds(8);
    popups()->removeAllPopupView();
    seconds(2);
    EXPECT_TRUE(findShown<GuideArrow>(scene()));
    seconds(6);
    EXPECT_FALSE(findShown<GuideArrow>(scene()));
}

TEST_F(QuestRoad, ACompletedQuestStaysCompleteWhenSoldiersFall) {
    static constexpr int soldiers = 2100204;
    // Reopens the quest by forgetting its reward and sets the free soldiers of each kind. The
    // pause lets the game take in this army before the next change.
    const auto changeArmy = [this](int free) {
        servers.game().changePlayer(server::LocalServers::uid, [free](server::PlayerState& lord) {
            lord.rewardedQuests.erase(soldiers);
            for (auto& [id, kind] : lord.army) kind.set_free(free);
        });
        seconds(1.1f);
    };
    changeArmy(100);
    changeArmy(0);
    // Entering again takes the state from the server, so the completion reached with 100 soldiers
    // must have been kept there; with 0 the goal is no longer met.
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(quests()->currentQuests.at(std::to_string(soldiers))->state, QuestInfo::Completed);
}

TEST_F(QuestRoad, AFinishedQuestShowsTheNextGoalAndPaysOnce) {
    // Raising building type 417000 to level 4 is what completes quest 2200103, the one claimed
    // below. The two tests that follow use the same set-up.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        for (auto& [id, building] : there.buildings)
            if (building.type() == 417000) building.set_level(4);
    });
    ASSERT_TRUE(enterCity());
    seconds(1);
    EXPECT_EQ(quests()->getRecommendQuest(false)->id, "2200103");
    const int gold = data()->playerInfo.gold;
    openScreen();
    ASSERT_TRUE(screen());
    const Node* claim = screen()->getGuideNode("AC_reward");
    ASSERT_TRUE(claim);
    // The second tap follows the first without a pause; 20 gold, and not 40, must arrive in the
    // client and on the server.
    tap(claim);
    tap(claim);
    settle();
    seconds(1);
    EXPECT_EQ(data()->playerInfo.gold, gold + 20);
    EXPECT_EQ(player().gold, gold + 20);
    ASSERT_TRUE(screen()->getGuideNode("AC_go"));
    tap(screen()->getGuideNode("AC_go"));
    seconds(0.5f);
    EXPECT_FALSE(screen());
}

TEST_F(QuestRoad, AfterALostAnswerAClaimedQuestIsNotOffered) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        for (auto& [id, building] : there.buildings)
            if (building.type() == 417000) building.set_level(4);
    });
    ASSERT_TRUE(enterCity());
    seconds(1);
    openScreen();
    ASSERT_TRUE(screen() && screen()->getGuideNode("AC_reward"));
    // The connection closes in place of an answer, so the client cannot tell whether the claim was
    // granted. After the dialog it has to learn from the server that it was.
    servers.game().closeInsteadOfAnswering("DceTaskReward");
    tap(screen()->getGuideNode("AC_reward"));
    ASSERT_TRUE(eventually([this] { return dialog(); }));
    seconds(0.6f);
    confirm();
    EXPECT_TRUE(eventually([] { return screen() && screen()->getGuideNode("AC_go"); }));
}

TEST_F(QuestRoad, ARefusedClaimCanBeMadeAgain) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        for (auto& [id, building] : there.buildings)
            if (building.type() == 417000) building.set_level(4);
    });
    ASSERT_TRUE(enterCity());
    seconds(1);
    const int gold = data()->playerInfo.gold;
    openScreen();
    ASSERT_TRUE(screen());
    // The Ref keeps the button alive for the second tap, whatever the screen does to its nodes
    // meanwhile.
    const Ref<Node> claim = screen()->getGuideNode("AC_reward");
    servers.game().refuseNext("DceTaskReward", 7);
    tap(claim);
    ASSERT_TRUE(eventually([this] { return dialog(); }));
    seconds(0.5f);
    confirm();
    seconds(5);
    EXPECT_EQ(data()->playerInfo.gold, gold);
    tap(claim);
    settle();
    EXPECT_EQ(data()->playerInfo.gold, gold + 20);
}

TEST_F(QuestRoad, AnUnansweredClaimBlocksOthersForFiveSeconds) {
    servers.game().answerLate("DceTaskReward", 600);
    quests()->getReward("2200103");
    // At 4 seconds the second quest's claim is held back and the count stays 1; after 1.5 more it
    // is sent, and the count is 2.
    seconds(4);
    quests()->getReward("2100201");
    settle();
    EXPECT_EQ(servers.game().requestCount("DceTaskReward"), 1);
    seconds(1.5f);
    quests()->getReward("2100201");
    settle();
    EXPECT_EQ(servers.game().requestCount("DceTaskReward"), 2);
    // The block set by the second claim has lapsed by now, so the refusal comes from the first
    // claim's own record.
    seconds(5.5f);
    EXPECT_FALSE(quests()->getReward("2200103")) << "the first claim may have been granted, so it is not sent again";
}

TEST_F(QuestRoad, ARewardIsOfferedAgainOnceItsClaimHasEnded) {
    QuestInfo* quest = quests()->getSideQuests().front();
    quest->state = QuestInfo::Completed;
    quest->progress = quest->amount;
    servers.game().answerLate("DceTaskReward", 600);
    quests()->getReward(quest->id);
    // Two limits are at work: after five seconds other quests can be claimed again, but this one
    // stays closed until its own claim is given up, within the 60 seconds below.
    seconds(5.5f);
    openScreen();
    const auto* row = findShown<AchievementNewTaskCell>(screen());
    ASSERT_TRUE(row);
    EXPECT_FALSE(row->getGuideNode("AC_reward")) << "the button can be tapped, but does nothing";
    seconds(60);
    ASSERT_TRUE(row->getGuideNode("AC_reward"));
    tap(row->getGuideNode("AC_reward"));
    settle();
    EXPECT_EQ(servers.game().requestCount("DceTaskReward"), 2);
}

TEST_F(QuestRoad, AQuestsPageStaysUntilItsRewardCanBeClaimed) {
    QuestInfo* quest = quests()->findQuest("2200103");
    quest->state = QuestInfo::Completed;
    servers.game().answerLate("DceTaskReward", 600);
    // An open claim for a different quest blocks this one's, so the tap below cannot claim
    // anything and the page must not close.
    quests()->getReward("2100201");
    popups()->addPopupInView(AchievementDetailPopUpView::create(quest));
    seconds(1);
    tap(findShown<Button>(popups()->getCurrentPopupView(),
                          [](Button* each) { return each->getCurrentTitle() == lang(texts::claimQuestReward); }));
    seconds(1);
    EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "AchievementDetailPopUpView"));
}

TEST_F(QuestRoad, AFinishedQuestsLessonWaitsForThePopups) {
    QuestInfo* quest = quests()->getRecommendQuest(false);
    quest->guide = "3070830";
    openScreen();
    Array* finished = Array::create();
    finished->addObject(rowOf({{"id", quest->id}, {"state", 2}}));
    quests()->updateTask(finished);
    seconds(0.5f);
    EXPECT_FALSE(GuideController::share()->isInTutorial());
    popups()->removeAllPopupView();
    seconds(0.5f);
    EXPECT_EQ(GuideController::share()->getCurrentId(), "3070830");
}

TEST_F(QuestRoad, TheSpecialQuestsLeadOutOfTheGameOrToTheGold) {
    useTable("task", R"(<row id="2900101" type3="2" para2="1" name="151123" title="151132"/>
                        <row id="2900102" type3="2" para2="1" name="151123" title="151132"/>
                        <row id="2900103" type3="2" para2="1" name="151123" title="151132"/>)");
    QuestController::purgeData();
    std::string done;
    // Notes the reports in the same string as the market calls, so the order of the two is checked
    // as well.
    NetController::shared()->setAnswerer([&](const std::string& name, Dictionary* params) -> Dictionary* {
        if (name == "praise.receive") done += "report" + params->stringForKey("platforom");
        return nullptr;
    });
    Shell::setFunction("org/lumo/ext/CppCallJava", "gotoMarket", [&](auto&) {
        done += "market ";
        return std::string();
    });
    const struct {
        const char *quest, *done, *onTop;
    } cases[] = {{"2900101", "market report1", "AchievementNewPopUpView"},
                 {"2900102", "report2", "AchievementNewPopUpView"},
                 {"2900103", "", "GoldExchangeView"}};
    for (const auto& each : cases)
        for (const bool inDetails : {false, true}) {
            SCOPED_TRACE(each.quest + std::string(inDetails ? " in its details" : " in the list"));
            // findQuest needs the list that initQuest fills, so the list comes first. done is
            // cleared after the views have opened and then holds the effects of the tap alone.
            Array* open = Array::create();
            open->addObject(rowOf({{"id", each.quest}, {"state", 1}}));
            quests()->initQuest(open);
            popups()->addPopupInView(AchievementNewPopUpView::create());
            if (inDetails) popups()->addPopupInView(AchievementDetailPopUpView::create(quests()->findQuest(each.quest)));
            seconds(1);
            done.clear();
            ASSERT_TRUE(labelled(lang(texts::goNow)));
            tap(labelled(lang(texts::goNow)));
            seconds(1);
            EXPECT_EQ(done, each.done);
            EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), each.onTop));
            EXPECT_FALSE(quests()->isGettingReward());
            popups()->removeAllPopupView();
        }
    // The answerer above refers to local variables, so the servers take the commands back before
    // the test ends.
    servers.serveNamedCommands();
}

TEST_F(QuestRoad, TargetsLeadToTheMapAndBack) {
    quests()->goToQuestTarget(quests()->findQuest("2200206"));
    ASSERT_TRUE(eventually([] { return quests()->arrowTileIndex > 0; }));
    EXPECT_EQ(scenes()->getCurrentSceneId(), SCENE_ID_WORLD);
    seconds(3);
    quests()->goToQuestTarget(quests()->getRecommendQuest(false));
    EXPECT_TRUE(eventually([this] { return isInCity(); }));
}

TEST_F(QuestRoad, SoldiersOnTheMarchStillCount) {
    const server::Row& quest = server::tables::row("task", 2200205);
    server::PlayerState lord = player();
    const int atHome = server::progress(lord, quest);
    ASSERT_GT(atHome, 0);
    for (auto& [id, kind] : lord.army) {
        // March is filled from free before free is cleared; the other way round the soldiers would
        // be lost.
        kind.set_march(kind.free());
        kind.set_free(0);
    }
    EXPECT_EQ(server::progress(lord, quest), atHome);
}

// Thousands are grouped here, 2,000, while achievements shorten them, as in the 5.0K of the next
// test.
TEST_F(QuestRoad, LargeGoalsAreReadableInAQuestsName) { EXPECT_EQ(quests()->findQuest("2200205")->name, "Command 2,000 troops"); }

TEST_F(QuestRoad, ASeriesShowsItsLowestUnclaimedStep) {
    // achievements is keyed by series and holds the current step: once 2500101 is claimed, 2500102
    // takes its place.
    AchievementController* controller = AchievementController::getInstance();
    ASSERT_EQ(controller->achievements.count("1"), 1u);
    EXPECT_EQ(controller->achievements["1"].id, "2500101");
    EXPECT_EQ(controller->achievements["1"].state, AchievementInfo::Complete);
    const int gold = data()->playerInfo.gold;
    controller->getReward("2500101");
    ASSERT_TRUE(eventually([&] { return controller->achievements["1"].id == "2500102"; }));
    EXPECT_EQ(data()->playerInfo.gold, gold + 20);
    EXPECT_EQ(controller->myMedals["2509001"].level, 1);

    // State 2 means claimed here, unlike in quests, where it means completed. 2500203 arrives
    // before 2500202 and must give way to it, as the lower step that is still unclaimed.
    controller->updateAchievement(rowOf({{"id", 2500201}, {"state", 2}}), false);
    controller->updateAchievement(rowOf({{"id", 2500203}}), false);
    controller->updateAchievement(rowOf({{"id", 2500202}}), false);
    EXPECT_EQ(controller->achievements["2"].description, "Command 5.0K troops");
}

TEST_F(QuestRoad, TheGameServiceGetsClaimedStepsOnceKnown) {
    std::string told;
    Shell::setWatcher([&told](const std::string& type, const std::string& method, const std::vector<ShellValue>& arguments) {
        if (endsWith(type, "MyGooglePlusUtil")) told += method + "(" + show(Shell::box(arguments.at(0))) + ")";
    });
    data()->publishChannel = "21102";
    AchievementController* controller = AchievementController::getInstance();
    controller->purgeData();
    post("onResponsed3rdPlatform", String::create(R"({"msgId": "another"})"));
    post("onResponsed3rdPlatform", String::create(R"({"msgId": "login_sucess_google"})"));
    EXPECT_EQ(told, "");
    Array* list = Array::create();
    for (const auto& [id, state] : {std::pair(2500101, 2), {2500102, 1}, {2500201, 0}})
        list->addObject(rowOf({{"id", id}, {"state", state}}));
    controller->takeList(list);
    // Of the three steps just 2500101 is claimed (state 2), so one achievement is unlocked.
    EXPECT_EQ(told, "submitScore(5)unlockAchievements(achievement_1_1)");
    Shell::setWatcher(nullptr);
    EXPECT_EQ(controller->getRewardAchieve(), 1);
    // The complete step 2500102 counts like the claimed one, (1 + 1) / 6; state 0 adds nothing.
    EXPECT_FLOAT_EQ(controller->getAchieveProgress(), 2.0f / 6) << "one claimed, one complete";
}

TEST_F(QuestRoad, AnotherLordsMissingMedalsAreListedToo) {
    AchievementController* controller = AchievementController::getInstance();
    Array* medals = Array::create();
    // Id 7 is no known medal and is left out; 2509001 was not reported and is listed as not
    // obtained, which makes two.
    for (const char* id : {"2509002", "7"}) medals->addObject(rowOf({{"id", id}, {"level", 2}}));
    controller->getOtherMedalInfo(medals);
    EXPECT_EQ(controller->getOtherMedalInfo()->count(), 2u);
    EXPECT_FALSE(controller->otherMedals["2509001"].isObtained);
    EXPECT_TRUE(controller->otherMedals["2509002"].isObtained);
    EXPECT_EQ(controller->otherMedals["2509002"].level, 2);
}

TEST_F(QuestRoad, DailyTasksAreOrderedAndABoxOpensOnce) {
    DailyActiveController* daily = DailyActiveController::shared();
    // Shortens the order to the last digit of the ids, so a 3 stands for 2600103.
    const auto order = [daily] {
        std::string lastDigits;
        const Array* ids = daily->getSortItemArr();
        for (unsigned i = 0; i < ids->count(); ++i) lastDigits += ids->stringAt(i).back();
        return lastDigits;
    };
    ASSERT_TRUE(daily->getHasInit());
    EXPECT_EQ(order(), "1324") << "half done, untouched, completed, locked";
    daily->items["2600103"].unlockLevel = 5;
    // The newly unlocked task leads just once: reading the list uses up its lead, so the first
    // call gives 3124 and the next 1324 again.
    daily->setHasUnlockItem(true);
    EXPECT_EQ(order(), "3124");
    EXPECT_EQ(order(), "1324");

    ASSERT_TRUE(daily->canGetReward());
    const int gold = data()->playerInfo.gold;
    daily->getBoxReward("20");
    daily->getBoxReward("20");
    seconds(1);
    settle();
    EXPECT_EQ(data()->playerInfo.gold, gold + 10);
    EXPECT_FALSE(daily->canGetReward());
}

TEST_F(QuestRoad, AnAffairIsAnsweredAndThenPickedUp) {
    // Hands an answer to the command as if it had come from the server. Mind that the two commands
    // below take the uid and the number 1 in opposite orders.
    const auto answer = [](CommandBase* command, const char* name, Dictionary* params) {
        EXPECT_TRUE(adopt(command)->handleRecieve(rowOf({{"cmd", name}, {"params", params}})));
    };
    AffairsController* affairs = AffairsController::getInstance();
    affairs->addAffairs(rowOf({{"uid", "7"}, {"type", 1}}));
    answer(new AffairDealCommand(1, "7"), "affair.deal", rowOf({{"rewardTime", (now() + 60) * 1000LL}, {"people", 40}}));
    EXPECT_FALSE(affairs->canDealAffairs(AffairsController::OwnPanel));
    EXPECT_EQ(affairs->getPeoPle(), 40);

    // A refused reward leaves the affair in the list to be picked up later; an answer without
    // errorCode removes it.
    answer(new AffairRewardCommand("7", 1), "affair.reward", rowOf({{"errorCode", "7"}}));
    EXPECT_EQ(affairs->getAffairListByType(AffairsController::OwnPanel).count("7"), 1u);
    answer(new AffairRewardCommand("7", 1), "affair.reward", Dictionary::create());
    EXPECT_EQ(affairs->getAffairListByType(AffairsController::OwnPanel).count("7"), 0u);
}

TEST_F(QuestRoad, TheReelsBlockTouchesUntilTheyStopOrLeave) {
    const auto takesTouches = [] { return Director::getInstance()->getTouchDispatcher()->isDispatchEvents(); };
    // In one pass the reels stop by themselves within 12 seconds, in the other the view is closed
    // while they turn, and closing has to let touches through again.
    for (const bool leaves : {false, true}) {
        data()->isLoginAward = true;
        const Ref<LoginRewardView> view = LoginRewardView::create();
        frames(2);
        tap(Point(320, 290));
        ASSERT_TRUE(eventually([&] { return !takesTouches(); }));
        if (!leaves) seconds(12);
        EXPECT_EQ(takesTouches(), !leaves);
        view->closeSelf();
        EXPECT_TRUE(takesTouches());
    }
}

TEST_F(QuestRoad, TheHudShowsTheGoldFromTheReels) {
    // Closing the view at the two earlier moments must not lose the gold or leave the hud with an
    // old figure.
    constexpr float soonAfterTheTap = 0.5f, whileReelsTurn = 3, afterTheyStop = 14;
    for (const float stay : {soonAfterTheTap, whileReelsTurn, afterTheyStop}) {
        data()->isLoginAward = true;
        const int gold = data()->playerInfo.gold;
        const Ref<LoginRewardView> view = LoginRewardView::create();
        frames(2);
        tap(Point(320, 290));
        seconds(stay);
        if (stay < afterTheyStop) view->closeSelf();
        seconds(3);
        EXPECT_GT(data()->playerInfo.gold, gold);
        EXPECT_TRUE(showsText(hud(), CC_CMDITOA(data()->playerInfo.gold))) << "after " << stay << " seconds";
        // For the two shorter stays this is a second call on a closed view, which the Ref keeps
        // alive.
        view->closeSelf();
    }
}

}
}

/*
 * Plays through research, skills, talents and portraits against a local game server and checks
 * that the model, the open popups and the server agree afterwards. Most tests bring a popup or a
 * request into position with a fixture helper, let time or an answer pass, and then read levels,
 * points, gold and screen texts. Faults such as a refusal, a late answer or a closed connection
 * are ordered from the server first, because they apply to requests that come later. A change made
 * with changePlayer exists on the server alone until a push, a reload or a log-in brings it to the
 * client.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/lord/TalentController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/lord.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/receive/alliance/AlliancePushes.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/ChangePicPopupView.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"
#include "Classes/view/popup/lord/research/SciencePopupViews.h"
#include "Classes/view/popup/lord/skills/GeneralSkillCell.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"
#include "Classes/view/popup/lord/skills/GeneralSkillUpdatePopUpView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "DsePlayerPush.pb.h"
#include "server/Refusal.h"
#include "server/store/Vip.pb.h"
#include "server/worldTime.h"
#include "tests/support/Look.h"
#include "tests/support/RoadStage.h"
#include "tests/support/addWell.h"

namespace game {
namespace {

// Tests rely on the values behind these ids: the first level of masonry adds 2 to buildingSpeed,
// and three levels of onslaught add 6 to troopAttack and unlock charge.
constexpr int masonry = 700100, ramparts = 720100, buildingSpeed = 300, troopAttack = 10;
constexpr const char *onslaught = "600100", *charge = "600300";

/// Fixture for research, skills and portraits. Compares model, screen and server.
class LordRoad : public RoadStage {
protected:
    // A fatal failure here makes the test framework skip the body of the test, so each body can
    // count on a loaded city.
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        rest();
    }
    // Searches depth first and returns the first button with this title. An invisible node ends
    // the search of its whole branch, so a hidden page's button is not found. The result is null
    // if nothing matches, which callers have to expect.
    static const Node* findButton(const Node* node, const std::string& title) {
        if (!node->isVisible()) return nullptr;
        if (auto* button = dynamic_cast<const Button*>(node); button && button->getCurrentTitle() == title) return button;
        for (const Node* child : node->getChildren())
            if (const Node* found = findButton(child, title)) return found;
        return nullptr;
    }
    static float effect(int id) { return CCCommonUtils::getEffectValueByNum(id); }
    static int level(int type) { return research()->getScienceLevel(type); }
    static int freePoints() { return generals()->getFreePointsOfLord(); }

    // Opens the tree of researches, selects masonry and presses the button of its dialog. An
    // ASSERT inside a helper leaves only the helper, so callers wrap the call in
    // ASSERT_NO_FATAL_FAILURE to stop as well.
    void startMasonry() {
        auto* academy = static_cast<ScienceListView*>(ViewTable::open("ScienceListView"));
        rest();
        ASSERT_TRUE(press(academy->getGuideNode("SC2", std::to_string(masonry))));
        ASSERT_TRUE(top<SciencePopupNewView>());
        ASSERT_TRUE(press(top<SciencePopupNewView>()->getGuideNode(masonry)));
    }
    // Walks from the HUD through the lord's page and the skill tree to the dialog of onslaught,
    // which stays on top. The pages passed on the way matter: tests go back through them to look
    // at the tree or at the badge.
    void openOnslaught() {
        ASSERT_TRUE(press(hud()->m_playerBG));
        ASSERT_TRUE(top<GeneralsPopupView>());
        ASSERT_TRUE(press(top<GeneralsPopupView>()->getGuideNode("LE_talent")));
        ASSERT_TRUE(top<GeneralSkillListPopUpView>());
        ASSERT_TRUE(press(top<GeneralSkillListPopUpView>()->getGuideNode(std::string("TA_") + onslaught)));
        ASSERT_TRUE(top<GeneralSkillUpdatePopUpView>());
    }
    // Swipes 250 points to the left to reach the next portrait and presses its button. What
    // follows depends on the item, the gold and the server, so the caller has to answer any
    // question itself.
    void takeNextPortrait() {
        ViewTable::open("ChangePicPopupView");
        rest();
        drag({450, 450}, {200, 450});
        rest();
        ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(texts::selectPortrait))));
    }
    // Compares the state of this moment and does not wait. Call it when the answers to earlier
    // requests have arrived, or the client may rightly be ahead of the server or behind it.
    void expectSameAsServer() {
        EXPECT_EQ(data()->playerInfo.gold, player().gold);
        EXPECT_EQ(data()->playerInfo.getTotalPower(), player().power());
        for (int id : {buildingSpeed, troopAttack}) EXPECT_FLOAT_EQ(effect(id), player().effect(id)) << id;
    }
};

TEST_F(LordRoad, AResearchEndsOnceAndCountsAtOnce) {
    const float before = effect(buildingSpeed);
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    const ScienceItemInfo& science = *data()->scienceInfo.find(masonry);
    ASSERT_TRUE(science.isRunning());
    // One single frame covers all the time that is left, so the end of the research falls inside
    // one update. The three seconds after it give a second end the chance to show itself as a
    // level of 2 or as a question.
    frames(1, static_cast<float>(science.getSecondsLeft()));
    seconds(3);
    rest();
    EXPECT_EQ(level(masonry), 1);
    EXPECT_FLOAT_EQ(effect(buildingSpeed), before + 2);
    EXPECT_EQ(question(), "");
    // A queue id of 0 means that no queue works on this research, so the academy is free again.
    EXPECT_EQ(ScienceController::getQueueId(masonry), 0);
    expectSameAsServer();

    ASSERT_TRUE(press(hud()->m_popupReturnBtn));
    EXPECT_FALSE(top<PopupBaseView>());
}

TEST_F(LordRoad, ARefusedEndOfAResearchWaitsForTheServer) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    // The refusal has to be in place before the time jump, since the jump makes the client report
    // the end. Only this first report is refused; the level must still arrive without any action
    // of the player.
    servers.game().refuseNext("DceBaseModify", server::NotNow, 43);
    frames(1, 3600);
    ASSERT_TRUE(eventually([] { return level(masonry) == 1; }));
    confirm();
    rest();
    EXPECT_TRUE(top<ScienceListView>());
    expectSameAsServer();
}

TEST_F(LordRoad, AResearchIsNotSoldAgainBeforeItsEndIsAnswered) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    // The answer takes 40 seconds, so there is a span in which the time of the research is over
    // but its level is not yet granted. The dialog then offers the research anew, and both offers
    // must be turned down.
    servers.game().answerLate("DceBaseModify", 40, op::city::Researched);
    frames(1, 3600);
    rest();
    ASSERT_TRUE(press(top<ScienceListView>()->getGuideNode("SC2", std::to_string(masonry))));
    ASSERT_TRUE(top<SciencePopupNewView>());
    for (const char* offer : {texts::startResearch, texts::researchNow}) {
        ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(offer))));
        EXPECT_EQ(question(), lang(texts::anotherJobInProgress)) << offer;
        pressBack();
    }
    // Now the late answer is due. The level arrives, and the same button that was turned down
    // before starts the next level and takes a queue.
    clock::advance(40);
    rest();
    EXPECT_EQ(level(masonry), 1);
    ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(texts::startResearch))));
    EXPECT_NE(ScienceController::getQueueId(masonry), 0);
    expectSameAsServer();
}

TEST_F(LordRoad, AnOpenResearchShowsItsNewLevelAfterALogIn) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    servers.game().answerLate("DceBaseModify", 40, op::city::Researched);
    frames(1, 3600);
    rest();
    ASSERT_TRUE(press(top<ScienceListView>()->getGuideNode("SC2", std::to_string(masonry))));
    // The connection goes down while the answer is still under way, so the new level can reach the
    // client only with the data of the log-in. The dialog stays open meanwhile and has to pick up
    // the level from there.
    servers.game().closeConnections();
    logInAgain();
    rest();
    EXPECT_EQ(level(masonry), 1);
    // The look is taken before the dialog closes and compared with a freshly opened one. Any text
    // or button left over from the old level shows up as a difference.
    const Look open = lookOf(top<SciencePopupNewView>());
    pressBack();
    ASSERT_TRUE(press(top<ScienceListView>()->getGuideNode("SC2", std::to_string(masonry))));
    EXPECT_EQ(differences(open, lookOf(top<SciencePopupNewView>())), "");
}

TEST_F(LordRoad, ARefusedEndOfAResearchIsNotSentForEver) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    // Five refusals are more than the client may use up. With the expected count of 2, the first
    // report and one repetition, three of them remain; a client that repeats without limit would
    // go on through the ten rests.
    for (int i = 0; i < 5; ++i) servers.game().refuseNext("DceBaseModify", server::NotNow, 43);
    frames(1, 3600);
    for (int i = 0; i < 10; ++i) rest();
    EXPECT_EQ(servers.game().requestCount("DceBaseModify", 43), 2);
}

TEST_F(LordRoad, GoldEndsARunningResearch) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    rest();
    const int gold = data()->playerInfo.gold;
    const Node* begun = top<ScienceListView>()->getGuideNode("SC2", std::to_string(masonry));
    const Node* speedUp = findButton(top<PopupBaseView>(), lang(texts::speedUp));
    ASSERT_TRUE(begun && speedUp);
    // Heights grow upwards. The left side is the top edge of the running research and the right
    // side the bottom edge of the button, so the research has to lie entirely below the button.
    EXPECT_LT(begun->convertToWorldSpace(Point(0, begun->getContentSize().height)).y, speedUp->convertToWorldSpace(Point()).y)
        << "the panel covers the running research";
    ASSERT_TRUE(press(speedUp));
    confirm();
    rest();
    EXPECT_EQ(level(masonry), 1);
    EXPECT_LT(data()->playerInfo.gold, gold);
    EXPECT_FALSE(data()->scienceInfo.findRunning());
    expectSameAsServer();
}

TEST_F(LordRoad, TheResearchDialogsPriceFollowsAlliesHelp) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(texts::speedUp))));
    const QueueInfo& queue = *QueueController::find(ScienceController::getQueueId(masonry));
    // Hands the client an update for this very queue, as if allies had helped. The parameter
    // counts seconds from now and becomes the new end time: with 900 seconds left, a third means
    // an end in 300 seconds.
    const auto shortenTo = [&](int left) {
        const std::string& uid = data()->playerInfo.uid;
        AlliacnePushHelpUpdate::handleResponse(rowOf({{"senderId", uid}, {"queueId", queue.uuid}, {"updateTime", now() + left}}));
    };
    const std::string price = dialog()->getPrice();
    shortenTo((queue.updateTime - now()) / 3);
    frames();
    EXPECT_NE(dialog()->getPrice(), price);
    EXPECT_TRUE(findText(shown<ScienceListView>(), dialog()->getPrice())) << "the dialog shows the same price as the page below it";
    // With no time left there is nothing to pay for, so the question has to disappear by itself.
    shortenTo(0);
    EXPECT_EQ(question(), "");
}

TEST_F(LordRoad, ALateConfirmationPaysForNoOtherResearch) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(texts::speedUp))));
    const std::string asked = question();
    const int gold = data()->playerInfo.gold;
    // Simulate a change of the research on another device.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        for (auto& [id, queue] : lord.queues)
            if (queue.itemid() == masonry) queue.set_itemid(ramparts);
    });
    // The exchanged queue is known to the server alone so far. Asking for the data again brings it
    // to the client while the question about masonry may still be open.
    InitDataParse::ask();
    rest();
    ASSERT_TRUE(ScienceController::getQueueId(ramparts));
    // Two outcomes are allowed: the question has gone, or it still stands and its confirmation has
    // no effect. In both cases the gold stays the same and ramparts gains no level.
    if (question() == asked) confirm();
    rest();
    EXPECT_EQ(data()->playerInfo.gold, gold);
    EXPECT_EQ(level(ramparts), 0);
}

TEST_F(LordRoad, TheGoldStoreLeadsBackToTheRunningResearch) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    // While the research runs, its node opens SciencePopupTimeNewView and not the
    // SciencePopupNewView from which it was started. The way back from the store has to lead to
    // this same kind of dialog.
    ASSERT_TRUE(press(top<ScienceListView>()->getGuideNode("SC2", std::to_string(masonry))));
    ASSERT_TRUE(top<SciencePopupTimeNewView>());
    data()->playerInfo.gold = 0;
    ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(texts::researchNow))));
    confirm();
    ASSERT_EQ(question(), lang(texts::askToBuyMoreGold));
    confirm();
    rest();
    ASSERT_TRUE(ViewTable::isA(top<PopupBaseView>(), "GoldExchangeView"));
    // The store is the only view that counts now, so the dialog and the tree are not simply
    // uncovered by closing it. They have to be brought back in their old order, which the two back
    // steps check.
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
    pressBack();
    rest();
    EXPECT_TRUE(top<SciencePopupTimeNewView>()) << screenText();
    pressBack();
    rest();
    EXPECT_TRUE(top<ScienceListView>()) << "the back key closes the dialog before the tree";
}

TEST_F(LordRoad, ABoughtResearchCountsAtOnceAndTakesNoQueue) {
    const float before = effect(buildingSpeed);
    auto* academy = static_cast<ScienceListView*>(ViewTable::open("ScienceListView"));
    rest();
    ASSERT_TRUE(press(academy->getGuideNode("SC2", std::to_string(masonry))));
    ASSERT_TRUE(top<SciencePopupNewView>());
    ASSERT_TRUE(press(findButton(top<PopupBaseView>(), lang(texts::researchNow))));
    confirm();
    rest();
    // Leaves time for a needless report of the end, so that the request count of 0 below has some
    // weight.
    seconds(3);
    EXPECT_EQ(level(masonry), 1);
    EXPECT_FLOAT_EQ(effect(buildingSpeed), before + 2);
    EXPECT_EQ(servers.game().requestCount("DceBaseModify", 43), 0) << "a bought research needs no request for its end";
    expectSameAsServer();
}

TEST_F(LordRoad, ACancelledResearchFreesTheAcademyAndBringsNoLevel) {
    ASSERT_NO_FATAL_FAILURE(startMasonry());
    // The id is read while the queue exists; after the cancellation the same call returns 0.
    queues()->startCancelQueue(ScienceController::getQueueId(masonry));
    rest();
    EXPECT_FALSE(data()->scienceInfo.findRunning());
    EXPECT_EQ(ScienceController::getQueueId(masonry), 0);
    EXPECT_EQ(level(masonry), 0);
}

TEST_F(LordRoad, ARefusedResearchExplainsWhyAndDoesNotStart) {
    // Calls the controller directly and so passes by the page. The server answers with NeedsOther,
    // and the text for the player is looked up under the number of that refusal.
    research()->doResearchScience(700200, 0);
    rest();
    EXPECT_EQ(question(), lang(std::to_string(server::NeedsOther)));
    EXPECT_FALSE(data()->scienceInfo.findRunning());
}

TEST_F(LordRoad, AWallResearchRaisesDefenceAndCapacityAlike) {
    const int defence = data()->cityDefValue;
    research()->doDirResearchScience(ramparts, 1000);
    rest();
    EXPECT_EQ(level(ramparts), 1);
    EXPECT_EQ(data()->cityDefValue, defence + 200);
    // Entering the city again loads the values from the server. The increase must still be 200: a
    // different value would mean that the client's own sum is wrong or that the effect was added
    // twice.
    ASSERT_TRUE(enterCity());
    rest();
    EXPECT_EQ(data()->cityDefValue, defence + 200);
    expectSameAsServer();
}

TEST_F(LordRoad, OpenPagesShowTheEffectsOfResearch) {
    constexpr int wallRoom = 720500, beds = 720700, trapLevels = 720900, marches = 731000, load = 701100, marchSpeed = 731100,
                  farming = 700200;
    constexpr int all = 5;
    // Feeds the client the reply to a research without sending a request here. Levels add up over
    // the cases: wallRoom comes up three times and rises one level further each time, so the order
    // of the cases can be changed but none starts from a clean state.
    const auto learn = [this](int type, int levels = 1) {
        research()->doRetDirResearchScience(rowOf({{"itemId", type}, {"level", level(type) + levels}}));
        rest();
    };
    const struct {
        const char* page;
        int research, levels = 1;
    } cases[] = {{"TroopsView", wallRoom},
                 {"TroopsView", beds},
                 {"ProductTrapView", wallRoom},
                 {"ProductTrapViewBusy", trapLevels},
                 {"BuildingHospitalPopUpView", beds},
                 {"FunBuildView", wallRoom},
                 {"SoldierInfoView", load, all},
                 {"MainCityMoreView", farming},
                 {"BuildUpgradeView", masonry}};
    for (const auto& [page, type, levels] : cases) {
        SCOPED_TRACE(page);
        // The name is copied with an initializer because page is a structured binding, which a
        // lambda cannot capture directly before C++20.
        const auto openAnew = [this, name = page] {
            popups()->removeAllPopupView();
            ViewTable::open(name);
            rest();
            return lookOf(top());
        };
        const Look before = openAnew();
        learn(type, levels);
        const Look after = lookOf(top());
        // Both comparisons are needed. The first proves that the research changes this page at
        // all; without it, the second would also pass for a page on which the effect is never
        // visible.
        EXPECT_NE(differences(before, after), "");
        EXPECT_EQ(differences(after, openAnew()), "") << "the open page looks like a newly opened one";
    }
    popups()->removeAllPopupView();

    ASSERT_TRUE(goToWorld());
    EXPECT_TRUE(findText(hud(), lang(texts::troops) + ": 0/1"));
    learn(marches);
    EXPECT_TRUE(findText(hud(), lang(texts::troops) + ": 0/2"));

    ViewTable::open("AllianceResourceTradeView");
    rest();
    const std::string before = screenText();
    learn(marchSpeed, all);
    EXPECT_NE(screenText(), before) << "the march takes less time";
}

TEST_F(LordRoad, OpenPagesFollowExpiringEffects) {
    constexpr int time = 60;
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        there.of<kept::Vip>().set_points(4000);
        addWell(there);
    });
    ASSERT_TRUE(enterCity());
    // Sets the same end on both sides, each by its own clock. If only the client knew of it, the
    // server would keep computing without the effect and the two would drift apart.
    const auto beginVip = [this] {
        servers.game().changePlayer(server::LocalServers::uid,
                                    [](server::PlayerState& there) { there.of<kept::Vip>().set_endtime(server::worldTime() + time); });
        data()->playerInfo.vipEndTime = now() + time;
        seconds(1.1f);
        rest();
    };
    // The whole duration is added although some of it has already passed, so the end is surely
    // behind us. The seconds after it let the open page notice.
    const auto endVip = [this] {
        clock::advance(time);
        seconds(4);
        rest();
    };
    const auto wishLists = [this] { return servers.game().requestCount("DceBaseModify", op::city::ListWishes); };
    for (const char* page : {"TroopsView", "BuildingHospitalPopUpView", "SacrificePopUpView", "VipDetailTip", "RoleInfoView"}) {
        SCOPED_TRACE(page);
        const auto openAnew = [&] {
            popups()->removeAllPopupView();
            ViewTable::open(page);
            rest();
            return lookOf(top());
        };
        beginVip();
        const Look before = openAnew();
        // Counted after the page has opened, so that requests made by opening it do not matter.
        // The end of the effect must then cause exactly one new request, whichever page is open.
        const int asked = wishLists();
        endVip();
        EXPECT_EQ(wishLists(), asked + 1);
        const Look after = lookOf(top());
        EXPECT_NE(differences(before, after), "");
        EXPECT_EQ(differences(after, openAnew()), "") << "the open page looks like a newly opened one";
    }
    ViewTable::open("RoleKingdomInfoView");
    rest();
    ASSERT_TRUE(pressText(lang(texts::showArmy)));
    const Look before = lookOf(top());
    DsePlayerPush news;
    news.set_officenew(216002);
    // The push carries nothing but the new office, so a changed page can only come from the
    // effects of that office.
    servers.game().push(news);
    seconds(4);
    rest();
    EXPECT_NE(differences(before, lookOf(top())), "") << "an office has its effects, too";
    popups()->removeAllPopupView();

    ASSERT_TRUE(goToWorld());
    // The effect that ends with time also allows a second march. The HUD has to follow in both
    // directions, from 1 to 2 and back to 1.
    beginVip();
    EXPECT_TRUE(findText(hud(), lang(texts::troops) + ": 0/2"));
    endVip();
    EXPECT_TRUE(findText(hud(), lang(texts::troops) + ": 0/1"));
}

TEST_F(LordRoad, SkillsAreLearnedKeptAndReset) {
    const int points = freePoints();
    const float before = effect(troopAttack);
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    EXPECT_TRUE(GeneralInfo::lord()->findSkill(charge)->isLocked());
    // Each press buys one level for one point. The third reaches the maximum and closes the
    // dialog, so a fourth press would find no dialog to ask for its button.
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(press(top<GeneralSkillUpdatePopUpView>()->getGuidNode()));
    ASSERT_TRUE(top<GeneralSkillListPopUpView>()) << "a mastered skill closes its dialog";
    EXPECT_FALSE(GeneralInfo::lord()->findSkill(charge)->isLocked());
    EXPECT_EQ(freePoints(), points - 3);

    // Loads the lord from the server again, which shows that the three levels were saved there and
    // not just counted on the client.
    ASSERT_TRUE(enterCity());
    rest();
    EXPECT_FLOAT_EQ(effect(troopAttack), before + 6);
    expectSameAsServer();

    ViewTable::open("GeneralSkillListPopUpView");
    rest();
    ASSERT_TRUE(press(hud()->m_goldBuyBtn));
    confirm();
    // Close the skill tree: the reset must also take effect if the tree is not open when the reply comes.
    popups()->removeAllPopupView();
    rest();
    EXPECT_EQ(freePoints(), points);
    EXPECT_FLOAT_EQ(effect(troopAttack), before);
    expectSameAsServer();
}

TEST_F(LordRoad, ACoveredTreeCountsThePointsOfANewLevel) {
    ViewTable::open("GeneralSkillListPopUpView");
    rest();
    const int points = freePoints();
    ASSERT_TRUE(shows(lang(texts::freeSkillPoints, std::to_string(points))));
    // The store covers the tree while the news comes in. On its return the tree must show the new
    // count, not the one from before.
    popups()->visit(GoldExchangeView::create());
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level += 2; });
    servers.game().push(player().lordNews());
    ASSERT_TRUE(eventually([&] { return freePoints() == points + 2; }));
    pressBack();
    rest();
    ASSERT_TRUE(top<GeneralSkillListPopUpView>()) << screenText();
    EXPECT_TRUE(shows(lang(texts::freeSkillPoints, std::to_string(points + 2))));
}

TEST_F(LordRoad, AnActiveSkillCanBeUsedOnceItHasCooledDown) {
    constexpr const char* harvest = "601000";
    GeneralSkillInfo* skill = GeneralInfo::lord()->findSkill(onslaught);
    skill->level = 1;
    // The one skill object is now listed under two ids, so a change through either entry is seen
    // through both.
    GeneralInfo::lord()->skillTrees[skillTree::growth][harvest] = skill;
    const Ref<SkillCDInfo> coolDown = SkillCDInfo::create();
    // The skill is ready after 3 seconds. The button is checked after 1 second, when it must be
    // disabled, and again after 5, when it must be enabled without the page being opened anew.
    coolDown->endTime = now() + 3;
    generals()->cdRecords[harvest] = coolDown;
    ViewTable::open("UseSkillPopUpView");
    seconds(1);
    post("on_skill_click", String::create(harvest));
    const auto* use = dynamic_cast<const Button*>(findButton(top(), lang(texts::useNow)));
    ASSERT_TRUE(use);
    EXPECT_FALSE(use->isEnabled());
    seconds(4);
    EXPECT_TRUE(use->isEnabled());
}

TEST_F(LordRoad, ATallWindowShowsTheWholeTreeOfSkills) {
    // The size has to be set before the city and the tree are opened, since the test expects pages
    // that were laid out for the tall window.
    Director::getInstance()->setFrameSize(640, 1386);
    ASSERT_TRUE(enterCity());
    ViewTable::open("GeneralSkillListPopUpView");
    rest();
    ScrollView* tree = allShown<ScrollView>(top<GeneralSkillListPopUpView>()).front();
    const float bottom = tree->convertToWorldSpace({}).y, ceiling = bottom + tree->getViewSize().height;
    // Cells of one row share their height, so the set keeps one entry per row, sorted from the
    // lowest to the highest. The lowest must not be cut off, and less than 240 points may remain
    // between the bottom of the highest and the upper edge.
    std::set<float> rows;
    for (const GeneralSkillCell* cell : allShown<GeneralSkillCell>(tree)) rows.insert(cell->convertToWorldSpace({}).y);
    ASSERT_GT(rows.size(), 2u);
    EXPECT_GE(*rows.begin(), bottom);
    EXPECT_LT(ceiling - *rows.rbegin(), 240);
}

TEST_F(LordRoad, AnItemGivesThePointsBackWhileTheTreeIsOpen) {
    const int points = freePoints();
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.items[itemIds::skillReset] = 1; });
    ASSERT_TRUE(enterCity());
    rest();
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(press(top<GeneralSkillUpdatePopUpView>()->getGuidNode()));
    ASSERT_TRUE(press(hud()->m_goldBuyBtn));
    // The question names the gold price even though the lord owns an item. The checks below show
    // what really pays: the item count falls to 0 and the gold stays.
    EXPECT_EQ(question(), lang(texts::askToResetSkills, std::to_string(CCCommonUtils::getGoldBuyItem(itemIds::skillReset))));
    const int gold = data()->playerInfo.gold;
    confirm();
    // Wait, because the label with the free points counts up one by one.
    EXPECT_TRUE(eventually([&] { return shows(lang(texts::freeSkillPoints, std::to_string(points))); }));
    EXPECT_EQ(freePoints(), points);
    EXPECT_FALSE(GeneralInfo::lord()->checkHaveStudy(onslaught));
    EXPECT_EQ(toolInfo(itemIds::skillReset).getCNT(), 0);
    EXPECT_EQ(data()->playerInfo.gold, gold);
    expectSameAsServer();
}

TEST_F(LordRoad, AnOpenTreeShowsAResetWhoseAnswerWasLost) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.items[itemIds::skillReset] = 1; });
    ASSERT_TRUE(enterCity());
    rest();
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    ASSERT_TRUE(press(top<GeneralSkillUpdatePopUpView>()->getGuidNode()));
    pressBack();
    rest();
    ASSERT_TRUE(shows("1/3"));
    ASSERT_TRUE(press(hud()->m_goldBuyBtn));
    // The server drops the connection in place of its answer, so the client learns of the reset
    // only by logging in. The open tree must then stop showing the one learned level of three.
    servers.game().closeInsteadOfAnswering("DcePlayerModify", op::player::ResetTalents);
    confirm();
    logInAgain();
    ASSERT_TRUE(top<GeneralSkillListPopUpView>());
    EXPECT_FALSE(shows("1/3"));
}

TEST_F(LordRoad, ARefusedSkillGivesItsPointBack) {
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    // Only the server knows of the lower level, so the client still sees a free point and sends
    // the request, which is then refused.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level = 0; });
    ASSERT_TRUE(press(top<GeneralSkillUpdatePopUpView>()->getGuidNode()));
    EXPECT_EQ(question(), lang(std::to_string(server::NotNow)));
    EXPECT_FALSE(GeneralInfo::lord()->checkHaveStudy(onslaught));
    EXPECT_EQ(generals()->getValueByEffect(troopAttack), 0);
}

TEST_F(LordRoad, TheBadgeForSkillsCountsARefusedPointAgain) {
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    const int points = freePoints();
    servers.game().answerLate("DcePlayerModify", 5, op::player::SaveTalent);
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level = 0; });
    tap(top<GeneralSkillUpdatePopUpView>()->getGuidNode());
    // Goes back until the lord's page is on top, or stops if no popup is left. The way takes about
    // a second of the five that the answer needs, so the badge can be read while the point still
    // counts as spent.
    while (top() && !top<GeneralsPopupView>()) {
        pressBack();
        seconds(0.5f);
    }
    ASSERT_TRUE(shows(CC_ITOA(points - 1)));
    ASSERT_TRUE(eventually([this] { return dialog(); }));
    confirm();
    EXPECT_TRUE(shows(CC_ITOA(points)));
}

TEST_F(LordRoad, TheBadgeForSkillsCountsThePointsOfALateReset) {
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    const int points = freePoints();
    ASSERT_TRUE(press(top<GeneralSkillUpdatePopUpView>()->getGuidNode()));
    pressBack();
    rest();
    ASSERT_TRUE(press(hud()->m_goldBuyBtn));
    // The reset is answered after 5 seconds, but the lord's page is reached after about 2. Its
    // badge first lacks the spent point and must correct itself while the page stays open.
    servers.game().answerLate("DcePlayerModify", 5, op::player::ResetTalents);
    confirm();
    seconds(1);
    pressBack();
    seconds(1);
    ASSERT_TRUE(top<GeneralsPopupView>());
    ASSERT_TRUE(shows(CC_ITOA(points - 1)));
    EXPECT_TRUE(eventually([&] { return shows(CC_ITOA(points)); }));
}

TEST_F(LordRoad, TheAcademyShowsTheSameTreeAfterAnotherPage) {
    auto* academy = static_cast<ScienceListView*>(ViewTable::open("ScienceListView"));
    rest();
    const Node* tab = academy->getGuideNode("SC1", std::to_string(research()->categories.back()));
    // The button of the chosen tab is disabled, so being disabled is the sign of the choice. The
    // same node is asked again after the visit to the store, so the page must outlive that visit.
    const auto isChosen = [&] { return !static_cast<const Button*>(tab)->isEnabled(); };
    ASSERT_FALSE(isChosen());
    press(tab);
    ASSERT_TRUE(isChosen());
    popups()->visit(GoldExchangeView::create());
    rest();
    pressBack();
    rest();
    EXPECT_TRUE(isChosen());
}

TEST_F(LordRoad, ASkillBeingSavedOffersNoNextStep) {
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    const auto* button = dynamic_cast<const Button*>(top<GeneralSkillUpdatePopUpView>()->getGuidNode());
    const int points = freePoints();
    servers.game().answerLate("DcePlayerModify", 5, op::player::SaveTalent);
    tap(button);
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level += 2; });
    servers.game().push(player().lordNews());
    // One point goes to the skill and two come from the levels: 10 points become 9 and then 11.
    // Even with points to spare, the button must stay disabled until the save is answered.
    ASSERT_TRUE(eventually([&] { return freePoints() == points + 1; }));
    EXPECT_FALSE(button->isEnabled());
    EXPECT_TRUE(eventually([&] { return button->isEnabled(); }));
}

TEST_F(LordRoad, OnlyTheRefusedOfTwoSkillsReturnsItsPoint) {
    GeneralManager* manager = generals();
    std::vector<GeneralSkillInfo*> skills;
    for (const char* treeId : {skillTree::war, skillTree::growth})
        for (const auto& [id, skill] : GeneralInfo::lord()->skillTrees.at(treeId))
            if (!skill->isLocked()) skills.push_back(skill);
    ASSERT_GE(skills.size(), 2u);
    skills.resize(2);
    // Applies to one request, the first. Both skills are raised and sent before the answers are
    // awaited, so the refusal must take back the level of its own skill and leave the other at 1.
    servers.game().refuseNext("DcePlayerModify", server::NotNow, op::player::SaveTalent);
    for (GeneralSkillInfo* skill : skills) {
        manager->updateGeneralSkill(*GeneralInfo::lord(), skill->treeId, skill->skillId, skill->level + 1);
        manager->saveSkill(skill->treeId, skill->skillId);
    }
    settle();
    EXPECT_EQ(skills[0]->level, 0);
    EXPECT_EQ(skills[1]->level, 1);
}

TEST_F(LordRoad, AnUnansweredSkillGivesItsPointBack) {
    ASSERT_NO_FATAL_FAILURE(openOnslaught());
    servers.game().closeInsteadOfAnswering("DcePlayerModify", 31);
    tap(top<GeneralSkillUpdatePopUpView>()->getGuidNode());
    // No answer comes at all, so the loss of the connection has to undo the level that the client
    // had already shown.
    ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
    EXPECT_FALSE(GeneralInfo::lord()->checkHaveStudy(onslaught));
}

TEST_F(LordRoad, OnlyAGrantedPortraitTakesItsItem) {
    servers.game().refuseNext("DcePlayerModify", server::NotNow, 2);
    takeNextPortrait();
    // Closes the message about the refusal. The item must still be there, because the second
    // attempt pays with it.
    confirm();
    EXPECT_EQ(toolInfo(itemIds::portrait).getCNT(), 1);
    takeNextPortrait();
    EXPECT_EQ(data()->playerInfo.pic, "g024");
    EXPECT_EQ(toolInfo(itemIds::portrait).getCNT(), 0);

    ViewTable::open("ChangePicPopupView");
    rest();
    drag({450, 450}, {200, 450});
    rest();
    EXPECT_TRUE(findText(top<PopupBaseView>(), CC_ITOA(CCCommonUtils::getGoldBuyItem(itemIds::portrait))))
        << "the page shows the price of the next portrait";
}

TEST_F(LordRoad, AGrantedPortraitShowsDespiteALostAnswer) {
    ASSERT_TRUE(press(hud()->m_playerBG));
    const auto hangs = [] {
        const SpriteFrame* portrait = CCLoadSprite::getSF("lingzhu_lord_middle_g024.png");
        // Compares the sprite frames by address, so it depends on getSF returning the same frame
        // for the same name.
        return findShown<Sprite>(top<GeneralsPopupView>(), [=](Sprite* each) { return each->getSpriteFrame() == portrait; }) != nullptr;
    };
    ASSERT_FALSE(hangs());
    servers.game().closeInsteadOfAnswering("DcePlayerModify", op::player::ChangePortrait);
    // Sends the request without the portrait page. The server grants it but closes the connection,
    // so the new picture arrives with the log-in and the lord's page, open all the time, has to
    // show it.
    request::changePortraitForGold(CCCommonUtils::getIndexByPic("g024"), CCCommonUtils::getGoldBuyItem(itemIds::portrait));
    logInAgain();
    rest();
    ASSERT_EQ(data()->playerInfo.pic, "g024");
    EXPECT_TRUE(hangs());
}

TEST_F(LordRoad, TheGoldStoreLeadsBackToTheChosenPortrait) {
    toolInfo(itemIds::portrait).setCNT(0);
    data()->playerInfo.gold = 0;
    takeNextPortrait();
    // Without an item and without gold there are two questions in a row, and the second leads to
    // the store.
    for (int question = 0; question < 2; ++question) confirm();
    rest();
    ASSERT_TRUE(ViewTable::isA(top<PopupBaseView>(), "GoldExchangeView"));
    pressBack();
    rest();
    EXPECT_TRUE(findButton(top<ChangePicPopupView>(), lang(texts::selectPortrait)))
        << "the page returns with the portrait that the player had chosen";
}

TEST_F(LordRoad, ANewLevelBringsItsPowerAndItsPoint) {
    const int points = freePoints();
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level += 2; });
    servers.game().push(player().lordNews());
    rest();
    EXPECT_EQ(freePoints(), points + 2);
    expectSameAsServer();
}

TEST_F(LordRoad, TalentsOpenOneAnotherAndStopAtTheLastPoint) {
    TalentController* talents = TalentController::getInstance();
    talents->makeEndowment();
    EXPECT_FALSE(talents->getInfoById(650005)->isLock());
    // Asks for more levels than there are points. The level must end at totalPoints, so the calls
    // after the last point change nothing; this tests the limit as long as totalPoints stays below
    // 10.
    for (int i = 0; i < 10; ++i) talents->updateTalentLevel(650001);
    EXPECT_EQ(talents->getInfoById(650001)->level, talents->totalPoints);
    EXPECT_TRUE(talents->getInfoById(650005)->isLock());
    talents->reSetTalentData("");
    EXPECT_EQ(talents->freePoints, talents->totalPoints);
}

}
}

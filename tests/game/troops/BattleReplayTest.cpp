/*
 * Feeds battle reports to the battle manager and follows them through the battle scene to the
 * result page and back to the city or the map. `parseBattleReport` fills one shared record, and
 * `goToBattle` opens the scene that plays it, so a test parses first. The units react to posted
 * events: a test either posts the steps itself to look at each one, or lets the game run until the
 * result appears. The last two tests leave reports aside and follow a formation through the city
 * and the siege of the tutorial.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/battle/BattleArmy.h"
#include "Classes/scene/battle/BattleScene.h"
#include "Classes/scene/battle/BattleSkills.h"
#include "Classes/scene/battle/BattleSoldier.h"
#include "Classes/scene/battle/BattleUnit.h"
#include "Classes/scene/battle/BattlefieldScene.h"
#include "Classes/scene/cropscene/life/MainCityArmy.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/troops/BattleResulView.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

// Puts the steps into a report in which 100 soldiers of kind 107000 attack 50 of kind 107200. The
// steps are pasted into JSON as they are, so they must not contain quotes. A `winner` of 2 makes
// the result a draw.
bool parse(const std::string& steps, int winner = 0) {
    const std::string report = R"({"battlereport": {"maxRound": 2, "winside": )" + std::to_string(winner) + R"(, "report": ")" + steps +
                               R"("}, "attacker": {"member": "1|107000|100|100|1|1"}, "defender": {"member": "1|107200|50|50|1|1;2"}})";
    return BattleManager::shared()->parseBattleReport(rowOf({{"report", report}}));
}

struct BattleReplay : PlayStage {
    static BattleObjectManager& record() { return *BattleObjectManager::shared(); }
    template <class T>
    static T* scene() {
        // Null while another kind of scene is shown, so the result can also serve as a condition
        // to wait for.
        return dynamic_cast<T*>(scenes()->findLayerByLevel(0));
    }
    static BattleResulView* result() { return dynamic_cast<BattleResulView*>(popups()->getCurrentPopupView()); }
    void leaveToCity() {
        // The scene change is tried only once the city is reached, and again until it is accepted.
        ASSERT_TRUE(eventually([this] { return isInCity() && ViewTable::goToScene(SCENE_ID_CITY); }));
    }
};

// Three of the six steps are valid. They belong to rounds 8, 1 and 0, which makes nine sequences,
// and their order in the report does not matter. The other three are dropped: one has an unknown
// action, one a negative round and one a round too large for an `int`.
TEST_F(BattleReplay, StepsAreSortedByRoundAndInvalidOnesDropped) {
    ASSERT_TRUE(logIn());
    ASSERT_TRUE(
        parse("1_1_1|gj|2_1_2|8|4|30|sh|10|no|5|bj||sh;xj|1|107900|1_1_1|sh|7;25|sk|9|0|2_1_1|sh|3|2_1_2|sh;"
              "1_1_1|zz|1;1_1_1|gj|2_1_1|-4|1|1;1_1_1|gj|2_1_1|99999999999|1|1"));
    ASSERT_EQ(record().battleSequences.size(), 9u);
    // The attack begins in round 8 and takes 4, and this 12 replaces the smaller `maxRound` of the
    // report.
    EXPECT_EQ(record().maxRound, 12);
    const BattleResult& attack = *record().battleSequences[8].results.at(0);
    // Sides and places count from one in the text and from zero in the record: 2_1_2 becomes side
    // 1, index 1.
    EXPECT_EQ(std::tuple(attack.targetSide, attack.targetIndex, attack.total), std::tuple(1, 1, 30));
    ASSERT_EQ(attack.hurtList.size(), 2u);
    EXPECT_EQ(std::pair(attack.hurtList[0].landStep, attack.hurtList[0].value), std::pair(14, 10));
    // The last `sh` of the attack has no number behind it and counts as a hit of 0.
    EXPECT_EQ(std::pair(attack.hurtList[1].landStep, attack.hurtList[1].value), std::pair(18, 0));
    EXPECT_EQ(record().battleSequences[1].results.at(0)->total, 7);
    EXPECT_EQ(record().battleSequences[0].results.at(0)->skillhHurtEffs.size(), 1u);

    // A refused report must leave the record as it was: the call without an argument still
    // succeeds, and the last round is still 12.
    EXPECT_FALSE(BattleManager::shared()->parseBattleReport(rowOf({{"report", ""}})));
    EXPECT_TRUE(BattleManager::shared()->parseBattleReport());
    EXPECT_EQ(record().maxRound, 12);
}

TEST_F(BattleReplay, AUnitTakesItsHitsInTheirStepsAndThenFalls) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(parse("1_1_1|gj|2_1_1|0|9|50|sh|20"));
    BattleManager::shared()->goToBattle();
    BattleUnit* unit = scene<BattleScene>()->getUnitByIndex(1, 0);
    // The unit has to know the result before the steps are posted, since each step moves it on
    // through this result.
    post("battle_sequence_result", record().battleSequences[0].results[0]);
    // The attack takes 50 in total over nine steps. Its named hit of 20 lands at the sixth step
    // and leaves 30; the rest falls due at the ninth. The soldier may die there and not at the
    // first hit.
    for (const int forces : {50, 50, 50, 50, 50, 30, 30, 30, 0}) {
        post("battle_sequence_index");
        EXPECT_EQ(unit->bhero->currForces, forces);
        EXPECT_EQ(unit->getSoldiers()[0]->checkSoldierDie(), forces == 0);
    }
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    EXPECT_TRUE(eventually([this] { return isInCity(); })) << "the back key ends a replay";
}

TEST_F(BattleReplay, EachKindOfSoldiersHasItsOwnFigures) {
    ASSERT_TRUE(enterCity());
    // A report without steps is enough to open the scene in which the figures are created.
    ASSERT_TRUE(parse(""));
    BattleManager::shared()->goToBattle();
    const std::pair<int, const char*> figures[] = {
        {107000, "a010"}, {107100, "a020"}, {107200, "a030"}, {107300, "zhanche"}, {240000, "a020"}};
    for (const auto& [id, prefix] : figures) {
        // The node has no parent, so the `Ref` is what keeps it alive.
        const Ref<Node> ground = Node::create();
        const Ref<BattleSoldier> soldier = BattleSoldier::create(ground, ground, id, 0, true);
        const auto* figure = dynamic_cast<Sprite*>(ground->getChildren()[0]->getChildren()[0]);
        EXPECT_EQ(figure->getSpriteFrame(), CCLoadSprite::loadResource(std::string(prefix) + "_1_N_attack_0.png")) << id;
    }
}

TEST_F(BattleReplay, AFireballFliesToItsTargetAndIsGone) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(parse("1_1_1|gj|2_1_1|0|9|50|sh|20"));
    BattleManager::shared()->goToBattle();
    // Index 0 of a side is its first unit, and the flight goes between the first soldiers of both
    // units.
    const auto soldierOf = [](int side) { return scene<BattleScene>()->getUnitByIndex(side, 0)->getSoldiers()[0]; };
    const Point from = soldierOf(0)->getCurrentPosition(), to = soldierOf(1)->getCurrentPosition();
    const Ref<FireballSkill> fireball = FireballSkill::create(scene<BattleScene>(), soldierOf(0), soldierOf(1), 1);
    // Held separately, so that its last position can still be read after the fireball has left the
    // scene.
    const Ref<Node> ball = fireball->getChildren()[0];
    scene<BattleScene>()->addChild(fireball);
    EXPECT_EQ(ball->getPosition(), from);
    // The ball covers 300 points a second along the longer axis: a distance of 150 takes half a
    // second.
    const float flight = longerSide(to - from) / 300;
    seconds(flight / 2);
    EXPECT_TRUE(fireball->getParent());
    // The extra fifth of a second allows for the frame in which the fireball removes itself.
    seconds(flight / 2 + 0.2f);
    EXPECT_FALSE(fireball->getParent());
    EXPECT_LT(longerSide(ball->getPosition() - to), 1);
}

TEST_F(BattleReplay, AFetchedReportPlaysToItsResultAgainAndBack) {
    ASSERT_TRUE(enterCity());
    data()->playerInfo.gmFlag = 1;
    data()->battleSpeed = 0.125f;
    BattleManager::shared()->mailFightReport("1");
    ASSERT_TRUE(eventually([] { return scene<BattleScene>(); }));
    ASSERT_TRUE(runUntil([] { return result(); }, 1000));
    EXPECT_EQ(result()->getOutcome(), "Victory");
    EXPECT_EQ(record().defender->member[0]->currForces, 0);
    result()->onReplayClick();
    // The first play ended with no defenders left, so a replay has to restore their forces before
    // it starts.
    EXPECT_GT(scene<BattleScene>()->getUnitByIndex(1, 0)->bhero->currForces, 0);

    // Replaces the record under the open scene. The posted event then starts the new battle
    // without another `goToBattle`.
    ASSERT_TRUE(parse("", 2));
    post("battle_replay_battle");
    ASSERT_TRUE(runUntil([] { return result(); }, 1000));
    EXPECT_EQ(result()->getOutcome(), "Draw");
    result()->onBackClick();
    leaveToCity();
    EXPECT_TRUE(hud()->isShown());
}

TEST_F(BattleReplay, AReplayStartedOnTheWorldMapReturnsThere) {
    ASSERT_TRUE(enterCity());
    // The change to the map is repeated until it is accepted.
    ASSERT_TRUE(eventually([] { return ViewTable::goToScene(SCENE_ID_WORLD); }));
    data()->battleSpeed = 0.125f;
    BattleManager::shared()->requestBattleInfo(0, 0, 0);
    ASSERT_TRUE(runUntil([] { return result(); }, 1000));
    // The result page lies above the battle scene, so the fallen soldiers can still be examined
    // here.
    EXPECT_TRUE(scene<BattleScene>()->getUnitByIndex(1, 0)->getSoldiers()[0]->checkSoldierDie());
    result()->onBackClick();
    ASSERT_TRUE(eventually([] { return scenes()->getCurrentSceneId() == SCENE_ID_WORLD; }));
    EXPECT_EQ(hud()->m_marchCntTTF->getString(), lang(texts::troops) + ": 0/1");
}

TEST_F(BattleReplay, AFormationMarchesThroughTheCityAndLeaves) {
    ASSERT_TRUE(enterCity());
    Node* street = Node::create();
    scene<Layer>()->addChild(street);
    street->addChild(MainCityArmy::create(street, nullptr, 423000008));
    // One child is the army added here; the other was put into the street by the army itself. Both
    // have to be gone at the end.
    ASSERT_EQ(street->getChildrenCount(), 2u);
    EXPECT_TRUE(runUntil([street] { return street->getChildrenCount() == 0; }, 800));
}

struct ActsHeard : Object {
    // The cast is unchecked, so posts of the observed event must carry a `String`.
    void hear(Object* act) { acts.push_back(static_cast<String*>(act)->stringValue()); }
    std::vector<std::string> acts;
};

TEST_F(BattleReplay, TheSiegeReportsEachActAndLeadsToTheCity) {
    ASSERT_TRUE(enterCity());
    // Start from a battle replay. Leaving a replay usually shows the HUD again, but during the siege it must stay hidden.
    BattleManager::shared()->goToBattle();
    scenes()->gotoSceneById(SCENE_ID_TUTORIAL_SIEGE, false, true, 1);
    // The HUD may be missing altogether, so its existence is asked first.
    EXPECT_FALSE(UIComponent::exists() && hud()->isRunning());
    ActsHeard heard;
    // Registered before the first act is started, so that its report is not missed.
    news()->addObserver(&heard, &ActsHeard::hear, "guide_index_change");
    post("guide_begin1");
    ASSERT_TRUE(runUntil([&] { return heard.acts.size() == 1; }, 200));
    // The second act starts only after the first has been reported, which fixes the order of the
    // two entries.
    post("guide_begin2");
    ASSERT_TRUE(runUntil([&] { return heard.acts.size() == 2; }, 800));
    EXPECT_EQ(heard.acts, (std::vector<std::string>{"begin1", "begin2"}));
    // The second act has cost the first group of attackers some of its soldiers.
    EXPECT_LT(scene<BattlefieldScene>()->getArrAttackers().front()->getSoldiers().size(), 20u);
    post("guide_battle_end");
    leaveToCity();
}

}
}

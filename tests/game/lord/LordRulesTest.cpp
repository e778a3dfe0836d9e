/*
 * Feeds hand-built server data to the lord's skills and to the research controller and checks the
 * rules derived from it: when a skill unlocks, which type a research has and which alliance
 * effects count. The fixture helpers wrap a dictionary in the nested arrays that the controllers
 * expect.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "tests/support/GameStage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

class LordRules : public GameStage {
protected:
    static Array* one(Dictionary* row) {
        Array* list = Array::create();
        list->addObject(row);
        return list;
    }
    static void learn(Dictionary* levels) { generals()->initGenerals(one(rowOf({{"uuid", 100}, {"ability", one(levels)}}))); }
};

TEST_F(LordRules, AnyOneConditionUnlocksASkill) {
    ASSERT_TRUE(logIn());
    // Level 4 in both skills is not enough. Below, level 5 in 601300 alone unlocks 601400, so one
    // met condition suffices.
    learn(rowOf({{"601100", 4}, {"601300", 4}}));
    const Ref<GeneralSkillInfo> last = GeneralInfo::lord()->findSkill("601400");
    EXPECT_TRUE(last->isLocked());
    learn(rowOf({{"601300", 5}}));
    EXPECT_FALSE(last->isLocked());
    EXPECT_FALSE(GeneralInfo::lord()->checkHaveStudy("601100")) << "a new state replaces the old one";
    EXPECT_FLOAT_EQ(generals()->getValueByEffect(402), 10);
}

// Dropping just the last digit would give 700110 here, so the last two must go.
TEST_F(LordRules, AResearchKeepsItsTypeBeyondTheNinthLevel) { EXPECT_EQ(ScienceItemInfo(rowOf({{"id", 700112}})).type, 700100); }

TEST_F(LordRules, AllianceResearchEndsWithTheMembership) {
    useTable("alliancescience", R"(<row id="810001" floor="1" max_lv="5"/><row id="810002" floor="1" hide="1"/>)");
    ScienceController::purgeData();
    ScienceController* research = ScienceController::getInstance();
    // The row marked with hide is left out.
    EXPECT_EQ(research->allianceFloors[1], std::vector{810001});

    const auto state = [](int level) { return rowOf({{"scienceId", 810001}, {"level", level}, {"para1", "10;11"}, {"para2", 2 * level}}); };
    research->initAllianceScienceData(one(state(1)));
    // Loading the same state twice must not add up: the effect stays 2 and does not become 4.
    research->initAllianceScienceData(one(state(1)));
    EXPECT_EQ(research->getAllianceEffect(11), 2);
    research->pushUpdateAllInfo(state(3));
    EXPECT_EQ(research->getAllianceEffect(10), 6);
    research->onQuitAlliance();
    EXPECT_EQ(research->getAllianceEffect(10), 0);
    EXPECT_EQ(research->getTotalAllScPoints(), 0);
}

}
}

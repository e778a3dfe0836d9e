#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/effects/GuideArrow.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildListView.h"
#include "tests/game/quests/GuidedStage.h"

namespace game {
namespace {

constexpr int hour = 3600;

/// Fixture for a player who only follows the quest line and never pays gold. When resources are missing, the player waits until the city
/// has produced them.
struct MainQuests : GuidedStage {
    MainQuests() { startAnew(); }

    static FunBuildController* buildings() { return FunBuildController::getInstance(); }

    void passTime(int length) {
        frames(1, static_cast<float>(length));
        // Repeat until nothing opens any more: the lord may have reached several levels, and a lesson may follow.
        for (bool isQuiet = false; !isQuiet;) {
            seconds(2);
            rest();
            isQuiet = !top() && !guide()->isInTutorial();
            goHome();
            followPointer();
        }
    }

    void collect() {
        std::vector<int> fields;
        for (const auto& [id, building] : data()->buildingList)
            if (buildings()->getOutPut(id, true) > 0) fields.push_back(id);
        for (const int field : fields) buildings()->startGetFunBuildProduct(field);
        settle();
    }

    /// Passes time until the fields have produced what the job needs; false if that takes more than two days.
    bool awaitResources(const std::function<BuildingJob()>& job) {
        constexpr int longestWait = 48;
        for (int hours = 0; job().goldForMissing > 0 && hours < longestWait; ++hours) {
            passTime(hour);
            collect();
            ++hoursWaited;
        }
        return job().goldForMissing == 0;
    }

    /// Taps the quest line, and then the building or plot that its arrow points at.
    void go(int plotOrBuilding) {
        // The adviser speaks after ten quiet minutes. Restart them, so that no advice appears between the two taps.
        ImperialScene::current()->reSetTalkTime();
        tap(hud()->getNodeByIndex("UI_target"));
        ASSERT_TRUE(shown<GuideArrow>());
        seconds(1.5f);
        ASSERT_TRUE(press(findBuilding(plotOrBuilding)->getTouchNode()));
    }

    void build(int type, int place) {
        const int plot = ImperialScene::current()->findCanBuildTile(place);
        ASSERT_GE(plot, 0) << "no free plot";
        ASSERT_TRUE(awaitResources([&] { return buildings()->constructionJob(type); }));
        ASSERT_NO_FATAL_FAILURE(go(plot));
        ASSERT_TRUE(top<BuildListView>());
        seconds(1);
        ASSERT_TRUE(pressText("Build"));
        ASSERT_EQ(buildings()->getBuildIdByPos(plot), FunBuildController::getBuildKey(type, plot))
            << "the list shows another building first";
        passTime(buildings()->constructionJob(type).seconds + 1);
    }

    void upgrade(int type) {
        const int id = buildings()->getMaxLvBuildByType(type), level = data()->buildingList[id].level;
        ASSERT_GT(id, 0) << "no such building";
        for (const BuildingJob::Need& need : buildings()->upgradeJob(id).buildings)
            ASSERT_EQ(need.missing(), 0) << "needs " << need.id << " at level " << need.needed;
        ASSERT_TRUE(awaitResources([&] { return buildings()->upgradeJob(id); }));
        const int duration = buildings()->upgradeJob(id).seconds;
        ASSERT_NO_FATAL_FAILURE(go(id));
        ASSERT_TRUE(pressText("Upgrade"));
        ASSERT_TRUE(pressText("Upgrade"));
        // Confirm the end of the beginners' protection.
        if (dialog()) press(findText(dialog(), dialog()->getYesTitle()));
        passTime(duration + 1);
        ASSERT_EQ(data()->buildingList[id].level, level + 1) << screenText();
    }

    int hoursWaited = 0;
};

TEST_F(MainQuests, AnEmptyPlotOffersTheSideQuestsBuilding) {
    constexpr int fields = 100, sawmill = 415000, farm = 413000;
    enter();
    followPointer();
    goHome();
    for (const int type : {sawmill, farm}) {
        const int plot = ImperialScene::current()->findCanBuildTile(fields);
        views::openBuildList(plot);
        seconds(1);
        ASSERT_TRUE(pressText("Build"));
        EXPECT_EQ(buildings()->getBuildIdByPos(plot), FunBuildController::getBuildKey(type, plot));
        passTime(buildings()->constructionJob(type).seconds + 1);
    }
}

TEST_F(MainQuests, LeadFromTheFirstHutToCastle10) {
    constexpr int mostSteps = 200, highest = 10;
    enter();
    followPointer();
    goHome();
    std::int64_t gold = player().gold;
    for (int step = 0; step < mostSteps; ++step) {
        const Ref<QuestInfo> quest = quests()->getRecommendQuest(true);
        if (!quest) break;
        SCOPED_TRACE(quest->id + ": " + quest->name);
        if (quest->state == QuestInfo::Completed) {
            quests()->getReward(quest->id);
            settle();
            seconds(1);
        } else if (quest->goalType == QuestInfo::FreePlot) {
            build(text::toInt(CCCommonUtils::getPropById(quest->id, "para1")), quest->goal);
        } else {
            upgrade(quest->goal);
        }
        ASSERT_FALSE(HasFatalFailure()) << screenText();
        ASSERT_GE(player().gold, gold) << "gold was paid";
        gold = player().gold;
    }
    EXPECT_EQ(buildings()->getMainCityLv(), highest);
    EXPECT_LT(hoursWaited, 48);
}

}
}

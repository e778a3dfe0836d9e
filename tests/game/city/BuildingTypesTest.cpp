// Checks that each type of building that a player can build has its layout, images and texts.
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "engine/device/Log.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

class BuildingTypes : public RoadStage {
protected:
    BuildingTypes() {
        log::setListener([this](log::Level level, const std::string& line) {
            std::lock_guard lock(m_mutex);
            if (level == log::Level::Error || line.rfind("missing ", 0) == 0) m_faults += line + "\n";
        });
    }
    ~BuildingTypes() override { log::setListener(nullptr); }
    std::string takeFaults() {
        std::lock_guard lock(m_mutex);
        return std::exchange(m_faults, "");
    }

    /// Replaces the player's buildings by one of each type, except those on plots of their own.
    static void buildAll(server::PlayerState& lord) {
        for (auto each = lord.buildings.begin(); each != lord.buildings.end();)
            each = rules::ownPlotOf(each->second.type()) < 0 ? lord.buildings.erase(each) : std::next(each);
        const auto build = [&lord](int type, int plot) {
            ExBuilding& building = lord.buildings[1000 + plot];
            building.set_id(1000 + plot);
            building.set_type(type);
            building.set_pos(plot);
            building.set_level(1);
        };
        const auto isOwn = [](int plot) {
            return std::any_of(std::begin(rules::ownPlots), std::end(rules::ownPlots),
                               [plot](const auto& own) { return own.second == plot; });
        };
        // The plots before the first free one belong to the castle, the gate and the towers.
        constexpr int firstFreePlot = 5;
        int inner = firstFreePlot, outer = rules::firstOuterPlot;
        for (const int type : rules::innerBuildings) {
            while (isOwn(inner)) ++inner;
            build(type, inner++);
        }
        for (const int type : rules::outerBuildings) build(type, outer++);
    }

private:
    std::mutex m_mutex;
    std::string m_faults;
};

TEST_F(BuildingTypes, HaveAllImagesAndTexts) {
    servers.game().changePlayer(server::LocalServers::uid, buildAll);
    ASSERT_TRUE(enterCity());
    rest();
    EXPECT_EQ(takeFaults(), "") << "in the city";
    std::vector<int> types(std::begin(rules::innerBuildings), std::end(rules::innerBuildings));
    types.insert(types.end(), std::begin(rules::outerBuildings), std::end(rules::outerBuildings));
    for (const int type : types) {
        SCOPED_TRACE(type);
        const int id = buildings()->getMaxLvBuildByType(type);
        // Do not tap the building: the tap could collect its resources instead.
        ImperialScene::current()->onShowBtnsView(0, 0, id);
        rest();
        EXPECT_TRUE(shown<FunBuildBtnsView>());
        for (const auto open : {views::openDetails, views::openUpgrade}) {
            open(id);
            rest();
            EXPECT_TRUE(top());
            goHome();
        }
        EXPECT_EQ(takeFaults(), "");
    }
}

}
}

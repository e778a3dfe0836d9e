// Tests of the HUD's list of marches over the open map.
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/BuildQueueView.h"
#include "Classes/view/hud/UIComponent.h"
#include "engine/run/Clock.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

struct MarchRows : PlayStage {
    // Returns the first row of the list, or null when the list is empty or its first child is of
    // another type.
    static BuildQueueView* row() {
        const auto& rows = hud()->m_queueCell->getChildren();
        return rows.empty() ? nullptr : dynamic_cast<BuildQueueView*>(&*rows.front());
    }
    // Advances the clock to `time`, which is expected to lie ahead, and then runs frames for a
    // second so that the HUD can follow.
    void waitUntil(int time) {
        engine::clock::advance(time - WorldController::getInstance()->getTime());
        settle();
        seconds(1);
    }
};

TEST_F(MarchRows, ACampIsRecalledByItsButtonAndTheLimitIsShown) {
    ASSERT_TRUE(enterCity());
    scenes()->gotoSceneById(SCENE_ID_WORLD);
    WorldController* world = WorldController::getInstance();
    ASSERT_TRUE(eventually([&] { return world->hasTilesArrived; }));
    seconds(2);
    const int site = WorldController::getIndexByPoint(world->cityPoint + Point(-1, 6));
    request::startMarch({site, request::March::Occupy, -1, "", {{107000, 50}}});
    settle();
    ASSERT_TRUE(row());
    // The reference reads the client's own entry, so it shows what the recall changes. It must not
    // be used after the march has ended.
    const MarchInfo& march = world->marches.begin()->second;
    waitUntil(march.et);
    EXPECT_EQ(world->tileAt(site).owner, "Rowan");

    world->openMarchDeploy(static_cast<unsigned>(site + 2), 0);
    seconds(0.5f);
    EXPECT_NE(question().find(lang(texts::higherVipHelpsToo)), std::string::npos);
    // This tap closes the question, so that the next one can reach the row's button.
    tap(Point(320, 30));
    seconds(0.5f);

    tap(row()->getGuideNode("WB_speedup"));
    seconds(0.5f);
    ASSERT_EQ(question(), lang(texts::askToRecallTroops));
    confirm();
    settle();
    ASSERT_EQ(march.sType, MarchInfo::Back);
    EXPECT_EQ(world->tileAt(site).type, OriginTile);
    waitUntil(march.et + 2);
    EXPECT_FALSE(row());
    // The 50 soldiers of the camp are back with the 550 who stayed in the city.
    EXPECT_EQ(player().army.at(107000).free(), 600);
}

}
}

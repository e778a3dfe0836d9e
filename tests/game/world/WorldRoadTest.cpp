#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/favorites/FavoriteList.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/popup/world/march/SoldierCell.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"
#include "Classes/view/transition/SceneTransition.h"
#include "server/world/Marches.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

/// The first shown node of this class under the root that the test accepts.
template <class T>
T* findIn(
    Node* root, const std::function<bool(T*)>& accepts = [](T*) { return true; }) {
    if (!root || !root->isVisible()) return nullptr;
    if (auto* found = dynamic_cast<T*>(root); found && accepts(found)) return found;
    for (Node* child : root->getChildren())
        if (T* found = findIn<T>(child, accepts)) return found;
    return nullptr;
}

class WorldRoad : public PlayStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        ASSERT_TRUE(eventually([] { return !SceneTransition::isUnderWay(); }));
        seconds(1);
        tap(UIComponent::getInstance()->m_homeBG);
        ASSERT_TRUE(eventually([] { return map() && !SceneTransition::isUnderWay(); }));
        rest();
    }
    static WorldMapView* map() { return WorldMapView::instance(); }
    static WorldController* world() { return WorldController::getInstance(); }
    template <class T>
    static T* shown() {
        return findIn<T>(Director::getInstance()->getRunningScene());
    }
    void rest() {
        settle();
        eventually([] { return map()->state().answeredTiles.empty() && !map()->state().isCreatingTiles; });
        frames(8, 0.1f);
        settle();
    }
    static int nearest(WorldCityType type) {
        std::map<double, int> found;
        for (const auto& [index, tile] : world()->tiles)
            if (tile.type == type && tile.owner.empty() && tile.resourceType < 2) found[world()->getDistance(tile)] = index;
        return found.begin()->second;
    }
    void tapTile(int index) {
        map()->gotoTilePoint(WorldController::getPointByIndex(index), false);
        rest();
        tap(map()->getMap()->convertToWorldSpace(DynamicTiledMap::positionOfTile(index)));
        rest();
    }
    bool press(const Node* node) {
        if (!node) return false;
        tap(node);
        rest();
        return true;
    }
    bool choose(TileButtonState action) { return map()->getTilePopup() && press(map()->getTilePopup()->findButton(action)); }
    bool pressTitled(const char* textId) {
        return press(findIn<Button>(Director::getInstance()->getRunningScene(),
                                    [=](Button* button) { return button->getCurrentTitle() == lang(textId); }));
    }
    bool setOut() { return shown<BattleView>() && press(shown<BattleView>()->getGuideNode("attack")); }
    static int soldiersAtHome() {
        int total = 0;
        for (const auto& [id, kind] : data()->armyList) total += kind.free;
        return total;
    }
    bool marchOn(const std::function<bool()>& condition) {
        for (int i = 0; i < 600 && !condition(); ++i) {
            frames(1, 1);
            settle();
        }
        return condition();
    }
};

TEST_F(WorldRoad, SoldiersGatherOnAFieldAndComeHomeWhenRecalled) {
    const int field = nearest(ResourceFieldTile), before = soldiersAtHome();
    tapTile(field);
    ASSERT_TRUE(choose(ButtonOccupy));
    const int chosen = SoldierCell::chosenTotal();
    ASSERT_GT(chosen, 0);
    ASSERT_TRUE(setOut());
    EXPECT_EQ(soldiersAtHome(), before - chosen);
    ASSERT_TRUE(marchOn([&] { return world()->stationedMarches.count(field); }));
    tapTile(field);
    ASSERT_TRUE(choose(ButtonGoHome));
    EXPECT_TRUE(marchOn([&] { return soldiersAtHome() == before; }));
}

TEST_F(WorldRoad, AttackingAMonsterCostsStamina) {
    const int stamina = world()->stamina;
    tapTile(nearest(FieldMonsterTile));
    ASSERT_TRUE(shown<WildMonsterPopUp>());
    press(shown<WildMonsterPopUp>()->getGuideNode());
    ASSERT_TRUE(setOut());
    EXPECT_EQ(world()->getCurrentMarchCount(), 1);
    EXPECT_LT(world()->stamina, stamina);
}

TEST_F(WorldRoad, ARallyTakesNoMoreThanItsRoomAndARefusalFreesTheButton) {
    world()->openMarchDeploy(nearest(FieldMonsterTile), 0, 10, MethodJoinRally, -1, "1");
    rest();
    EXPECT_EQ(SoldierCell::chosenTotal(), 10);
    EditBox* box = shown<EditBox>();
    box->setText("999999999999");
    shown<SoldierCell>()->editBoxReturn(box);
    EXPECT_EQ(SoldierCell::chosenTotal(), 10);
    pressTitled("200269");
    EXPECT_EQ(SoldierCell::chosenTotal(), 0);

    PopupViewController::getInstance()->removeAllPopupView();
    const int before = soldiersAtHome();
    world()->openMarchDeploy(nearest(ResourceFieldTile), 0, 0, MethodRally, 1);
    rest();
    ASSERT_TRUE(setOut());
    ASSERT_TRUE(shown<BattleView>());
    EXPECT_TRUE(static_cast<Button*>(shown<BattleView>()->getGuideNode("attack"))->isEnabled());
    EXPECT_EQ(soldiersAtHome(), before);
}

TEST_F(WorldRoad, AFavouriteIsKeptAndLeadsBackToItsTile) {
    const int field = nearest(ResourceFieldTile);
    tapTile(field);
    ASSERT_TRUE(map()->getTilePopup());
    press(map()->getTilePopup()->getFavoriteButton());
    ASSERT_TRUE(shown<AddFavorite>());
    ASSERT_TRUE(pressTitled("E100015"));
    EXPECT_EQ(player().favourites.size(), 1u);
    map()->gotoTilePoint(world()->cityPoint + Point(20, 20), false);
    press(UIComponent::getInstance()->m_faveBG);
    ASSERT_TRUE(press(shown<FavoriteListCell>()));
    EXPECT_FALSE(shown<FavoriteList>());
    EXPECT_EQ(map()->getViewCenterTilePoint(), WorldController::getPointByIndex(field));
}

TEST_F(WorldRoad, TheCityMovesToTappedLand) {
    const auto isFree = [](int index) {
        return world()->isCityCanSettle(WorldController::getPointByIndex(MoveCityPopUpView::anchorOf(index)));
    };
    const int home = WorldController::getIndexByPoint(world()->cityPoint);
    int land = home + 1;
    // What stands on a tile is known only once the map has been there.
    do {
        land += 2;
        map()->gotoTilePoint(WorldController::getPointByIndex(land), false);
        rest();
    } while (!isFree(land) && land < home + 200);
    tapTile(land);
    ASSERT_TRUE(choose(ButtonTeleport));
    ASSERT_TRUE(shown<MoveCityPopUpView>());
    press(shown<MoveCityPopUpView>()->getMoveButton());
    ASSERT_EQ(question(), lang("200202"));
    confirm();
    rest();
    EXPECT_EQ(WorldController::getIndexByPoint(world()->cityPoint), MoveCityPopUpView::anchorOf(land));
}

TEST_F(WorldRoad, TheWatchtowerShowsARaidUntilItArrives) {
    servers.game().changePlayer(server::LocalServers::uid, server::orderRaid);
    ASSERT_TRUE(marchOn([] { return UIComponent::getInstance()->m_watchNode->isVisible(); }));
    press(UIComponent::getInstance()->m_watchNode);
    ASSERT_TRUE(press(shown<EnemyInfoCell>()));
    ASSERT_TRUE(shown<NewEnemyInfoMoreView>());
    ASSERT_TRUE(marchOn([] { return EnemyInfoController::getInstance()->enemies.empty(); }));
    rest();
    EXPECT_FALSE(shown<NewEnemyInfoMoreView>());
    EXPECT_FALSE(shown<EnemyInfoCell>());
}

}
}

/*
 * Checks the parts from which the world map is drawn: tile geometry, marching soldiers, fog,
 * ground items, clouds, the map generator and the dialog of a tile. The geometry and generator
 * tests work without a stage, while the others use a fixture that offers a running scene and lets
 * frames pass. Data goes in as plain values or as a march, and the results are read back from the
 * nodes. Effects that need time are checked after some frames, so the order of frames and checks
 * matters.
 */
#include <filesystem>
#include <fstream>

#include "Classes/engine.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/scene/world/formation/MarchArmy.h"
#include "Classes/scene/world/ground/AAreaBuildCCB.h"
#include "Classes/scene/world/ground/BlackCloud.h"
#include "Classes/scene/world/ground/CloudLayer.h"
#include "Classes/scene/world/ground/WorldGroundItem.h"
#include "Classes/scene/world/ground/WorldMapGenerater.h"
#include "Classes/view/popup/world/ServerListPopUpView.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"
#include "DseWorldOpt.pb.h"
#include "engine/render/Renderer.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

TEST(MapGeometry, FindsTheTileUnderAPosition) {
    // The shifts are relative to the middle of tile (301, 303). A shift of 120 in x or -70 in y
    // stays on the tile, while (70, 40) crosses an edge and leads to (302, 302): x grows by one
    // and y shrinks by one.
    const std::pair<Point, Point> shiftsAndTiles[] = {{{0, 0}, {301, 303}},   {{120, 0}, {301, 303}},   {{0, -70}, {301, 303}},
                                                      {{70, 40}, {302, 302}}, {{-70, -40}, {300, 304}}, {{140, 0}, {303, 303}}};
    const Point middle = DynamicTiledMap::getViewPointByNewViewPoint({301, 303});
    for (const auto& [shift, tile] : shiftsAndTiles) EXPECT_EQ(DynamicTiledMap::getNewViewPointByViewPoint(middle + shift), tile);
    // A position outside the map gives the default point instead of a tile beyond the edge.
    EXPECT_EQ(DynamicTiledMap::getTilePointByViewPoint({-900, 500}), Point());
}

TEST(MapGeometry, AWindowEndsAtTheEdge) {
    // Away from the edges the window is complete: 50 * 13 = 650 tiles. At a corner the tiles
    // beyond the edge are left out, so the smallest index at (0, 0) is 1002, which is tile (1, 1)
    // in rows of 1001 tiles.
    EXPECT_EQ(WorldMapView::getCurrentTile({250, 1000}, 50, 13, 501).size(), 650u);
    EXPECT_EQ(*WorldMapView::getCurrentTile({0, 0}, 50, 13, 501).begin(), 1002);
    EXPECT_LE(*WorldMapView::getCurrentTile({500, 2000}, 50, 13, 501).rbegin(), 2003001);
    // Different kinds on different tiles must not share a tag, even with indices as far apart as
    // 1500000 and 500000.
    EXPECT_NE(WorldMapView::getBatchTag(FireTag, 1500000), WorldMapView::getBatchTag(ProtectTag, 500000));
}

TEST(MapGeometry, TheSeaGrowsWithTheKingdoms) {
    // The pairs stand on both sides of the steps: 9 kingdoms still fit size 6 and 10 need 8, and
    // 36 still fit 8 while 37 need 10.
    for (const auto& [kingdoms, size] : {std::pair{1, 6}, {9, 6}, {10, 8}, {36, 8}, {37, 10}, {81, 10}})
        EXPECT_EQ(ServerListPopUpView::gridSizeFor(kingdoms), size);
}

class MapParts : public GameStage {
protected:
    // Builds the army of a march on its way back with one kind of soldiers. The numbers go into
    // both the march's soldiers and its leader's soldiers. The two ends of the path are 10 columns
    // apart, so the army has a direction to walk in.
    Ref<MarchArmy> formation(int kind, int total, int dead = 0) {
        frames();
        MarchInfo march;
        march.sp = 301 + 303 * 1001;
        march.dp = march.sp - 10;
        march.sType = MarchInfo::Back;
        // The figures take their pictures from this sheet, so it is loaded before the army is
        // created.
        FrameCache::shared()->addSheet("Battle/Battle_soldier_1.plist");
        march.soldiers[kind] = march.leaderSoldiers[kind] = {0, kind, total, dead};
        Sprite* holder = Sprite::create();
        scene()->addChild(holder);
        return MarchArmy::create(march, holder);
    }
};

TEST_F(MapParts, BlocksGrowWithTheirNumbers) {
    // Columns: kind, soldiers, expected figures. For kind 1 the figures grow from 4 to 10 at 10000
    // soldiers and to 18 above 50000. Kind 2 shows 10 figures for the same 50001 soldiers.
    const int cases[][3] = {{1, 9999, 4}, {1, 10000, 10}, {1, 50000, 10}, {1, 50001, 18}, {2, 50001, 10}, {4, 1, 1}};
    for (const auto& [kind, total, figures] : cases)
        EXPECT_EQ(static_cast<int>(formation(kind, total)->getBlock(kind)->getSoldiers().size()), figures);
    EXPECT_NEAR(formation(4, 1)->getBlock(4)->getSoldiers()[0]->getCurrentPos().length(), 20, 1.5);
}

TEST_F(MapParts, EveryKindOfSoldiersHasItsOwnFigures) {
    frames();
    // The soldiers take the way of a real march here: from the server's message through a
    // dictionary row to MarchInfo. Arm 1 must get 106900 + 100 = 107000 and arm 4 must get 107300.
    ExWorldMarch sent;
    for (const int kind : {107000, 107100, 107200, 107300}) {
        ExMarchArmy* soldiers = sent.add_army();
        soldiers->set_armyid(kind);
        soldiers->set_count(9);
    }
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseMarchInfo(sent, row);
    MarchInfo march;
    march.parse(row);
    FrameCache::shared()->addSheet("Battle/Battle_soldier_1.plist");
    Sprite* holder = Sprite::create();
    scene()->addChild(holder);
    const Ref<MarchArmy> army = MarchArmy::create(march, holder);
    for (int arm = 1; arm <= 4; ++arm) {
        EXPECT_EQ(march.soldiers[arm].itemId, 106900 + 100 * arm);
        EXPECT_TRUE(army->getBlock(arm)) << arm;
    }
}

TEST_F(MapParts, FallenFiguresMatchTheMarchsLosses) {
    // Columns: kind of soldiers, soldiers, losses, fallen figures. The last march has losses but no soldiers.
    const int cases[][4] = {{1, 100, 0, 0}, {1, 100, 50, 2}, {1, 100, 100, 4}, {3, 2, 1, 1}, {4, 10, 0, 0}, {2, 0, 5, 0}};
    for (const auto& [kind, total, dead, fallen] : cases) {
        const Ref<MarchArmy> army = formation(kind, total, dead);
        army->attck();
        army->beAttacked();
        // 60 frames of a quarter second give the figures 15 seconds to fall.
        frames(60, 0.25f);
        int found = 0;
        for (const Soldier* figure : army->getBlock(kind)->getSoldiers()) {
            found += figure->getState() == Soldier::Dead;
            EXPECT_NE(figure->getState(), Soldier::Walking) << kind << " " << dead << " of " << total;
            // The march with 0 soldiers must not put a NaN or an infinite value into a position.
            EXPECT_TRUE(std::isfinite(figure->getCurrentPos().x));
        }
        // The fallen figures are in proportion to the losses: with 50 of 100 soldiers lost, 2 of
        // the 4 figures lie dead.
        EXPECT_EQ(found, fallen) << kind << " " << dead << " of " << total;
    }
}

TEST_F(MapParts, ClearedFogStaysClear) {
    // The first fog object opens the cells. The second one, made with the same name, must find
    // them open, so the opened cells have to be kept outside the object.
    BlackCloud::create("fog", 20, 20)->openFog("5_35,35_35,5_2");
    BlackCloud* fog = BlackCloud::create("fog", 20, 20);
    const std::pair<Point, unsigned> cellsAndPictures[] = {{{5, 35}, 16}, {{5, 34}, 4}, {{6, 36}, 9}, {{35, 35}, 1}, {{5, 2}, 1}};
    for (const auto& [cell, picture] : cellsAndPictures) EXPECT_EQ(fog->getMap()->layerNamed("cloudLayer")->tileGIDAt(cell), picture);
    // The fog is drawn at half size, so half the coordinates of a cell must lead to that cell.
    for (const Point cell : {Point(5, 35), Point(6, 34)}) {
        const Point middle = fog->getMap()->positionAt(cell);
        EXPECT_EQ(BlackCloud::getMapTiledPos(fog->getMap(), middle * 0.5f), cell);
        EXPECT_EQ(fog->getMap()->cellAt(middle), cell);
    }
    EXPECT_TRUE(fog->checkFog(5 * 64, 4 * 36));
    EXPECT_FALSE(fog->checkFog(9 * 64, 4 * 36));
    EXPECT_EQ(fog->getFogOpenPercent(40), 10);
}

TEST_F(MapParts, GroundItemsLeaveByKind) {
    WorldCityInfo tile;
    WorldGroundItem* item = WorldFieldMonster::create(tile);
    Node* ground = Node::create();
    // Two nodes of kind 1 and one of kind 2. Removing kind 3 changes nothing, and removing kind 1
    // takes both of its nodes, so 1 remains.
    for (const int kind : {1, 1, 2}) item->addToWorldMap(kind, Node::create(), ground, {});
    item->removeFromWorldMapByType(3);
    item->removeFromWorldMapByType(1);
    EXPECT_EQ(ground->getChildrenCount(), 1u);
    item->removeFromWorldMap();
    EXPECT_EQ(ground->getChildrenCount(), 0u);
    // The item must also forget the nodes it removed, or a later lookup would return a node that
    // has left the map.
    EXPECT_FALSE(item->getNodeByType(2));
}

TEST_F(MapParts, ABuildingsAnimationStaysUntilItHasFadedOut) {
    frames();
    // The Ref keeps the animation alive after its parent lets go of it, so the last check can
    // still ask for the parent.
    const Ref<AAreaBuildCCB> animation = AAreaBuildCCB::create();
    animation->setCCBName("AAreaBuild");
    scene()->addChild(animation);
    seconds(1);
    animation->OnPlayOver();
    frames(2);
    EXPECT_TRUE(animation->getParent());
    seconds(1);
    EXPECT_FALSE(animation->getParent());
}

TEST(MapGenerator, FillsItsTemplate) {
    // The process id in the name keeps simultaneous test runs out of each other's folder.
    const std::string folder = testing::TempDir() + "generator" + std::to_string(getpid());
    std::filesystem::create_directory(folder);
    WorldMapGenerater::templateFolder = WorldMapGenerater::resultFolder = folder;
    // One tile in each layer is enough to tell the layers apart: the first number found belongs to
    // the first layer, and since it is 1 to 4, the 0 comes from the second.
    std::ofstream(folder + "/1201xml.tmx") << "<map><layer><data><tile/></data></layer><layer><data><tile/></data></layer></map>";
    ASSERT_TRUE(WorldMapGenerater::create());
    std::ifstream file(folder + "/WorldMap.tmx");
    const std::string result(std::istreambuf_iterator<char>(file), {});
    const int ground = text::toInt(result.substr(result.find("gid=\"") + 5));
    EXPECT_TRUE(ground >= 1 && ground <= 4) << result;
    EXPECT_NE(result.find("gid=\"0\""), std::string::npos);
    std::filesystem::remove_all(folder);
}

TEST_F(MapParts, CloudsFollowTheMapAtTheirOwnPace) {
    Director::getInstance()->getRenderer()->setSubmitting(false);
    setDrawing(true);
    frames();
    Node *map = Node::create(), *sky = Node::create(), *cloud = Node::create();
    CloudLayer* clouds = CloudLayer::create();
    scene()->addChild(map);
    map->addChild(sky);
    sky->addChild(clouds);
    clouds->addCloud(cloud, 0, {0.5f, 0.25f}, {10, 20});
    map->setScale(2);
    const Size half = Director::getInstance()->getWinSize() / 2;
    // The place changes by the shift times the cloud's pace, divided by the map's scale of 2. For
    // (80, -80) that is 80 * 0.5 / 2 = 20 and -80 * 0.25 / 2 = -10, which takes the cloud from
    // (15, 25) to (35, 15).
    for (const auto& [shift, place] : {std::pair<Point, Point>{{0, 0}, {15, 25}}, {{80, -80}, {35, 15}}}) {
        map->setPosition(Point(half.width, half.height) + shift);
        frames();
        EXPECT_EQ(cloud->getPosition(), place);
    }
}

TEST_F(MapParts, ATilesDialogGrowsAndClosesByATapBeside) {
    const Ref<BaseTileInfo> dialog = adopt(new BaseTileInfo(WorldCityInfo()));
    ASSERT_TRUE(dialog->init(true));
    scene()->addChild(dialog);
    const float height = dialog->getBgHeight();
    // Two buttons fit into the first row, while a third one needs another row of 84.
    dialog->setButtonCount(2);
    EXPECT_EQ(dialog->getBgHeight(), height);
    dialog->setButtonCount(3, true);
    EXPECT_EQ(dialog->getBgHeight(), height + 84);
    const Button *left = dialog->getButton(1), *right = dialog->getButton(2), *wide = dialog->getButton(3);
    EXPECT_EQ(right->getPosition() - left->getPosition(), Point(256, 0));
    // Button 3 is centred above the other two: 128 is half of their distance of 256.
    EXPECT_EQ(wide->getPosition() - left->getPosition(), Point(128, 84));
    EXPECT_EQ(wide->getContentSize().width, 500);

    dialog->setButtonState(wide, ButtonInformation);
    // The dialog has three buttons, so number 4 must be ignored without disturbing the others.
    dialog->setButtonState(4, ButtonInformation);
    EXPECT_EQ(dialog->getButtonState(3), ButtonInformation);
    EXPECT_EQ(dialog->getButtonState(1), ButtonNone);
    frames();
    tap(Point(5, 5));
    EXPECT_FALSE(dialog->getParent());
}

}
}

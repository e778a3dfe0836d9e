/*
 * Marches a group of soldiers along the path that belongs to a building. `init` creates the
 * soldiers and sends them off in blocks of nine, and two messages then report their progress: one
 * adjusts the drawing order of the group, the other counts arrivals. The last arrival announces
 * the change of troops and removes the group.
 */
#include "Classes/scene/cropscene/life/MainCityArmy.h"

#include <cmath>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/scene/battle/BattleSoldier2.h"

namespace game {

namespace {
constexpr int stable = 424, range = 425, chariots = 426;
constexpr int mostSoldiers = 52, blockSize = 9;
constexpr float pace = 130, blockInterval = 1.3f;
// Places within a block, as multiples of the style's spacing. Together they fill a grid of three
// by three.
constexpr Point slots[blockSize] = {{-1, 1}, {-1, 0}, {0, 1}, {-1, -1}, {0, 0}, {1, 1}, {0, -1}, {1, 0}, {1, -1}};

struct Style {
    const char* prefix;
    Point spacing;
    float scale;
};

Style styleOf(int building) {
    if (building == stable) return {"a020", {40, 20}, 0.7f};
    if (building == chariots) return {"zhanche", {40, 20}, 0.6f};
    return {building == range ? "a060" : "a010", {20, 10}, 0.7f};
}

// The messages carry soldiers of other owners too. Returns null unless the object is a soldier of
// this army.
BattleSoldier2* soldierOf(const Node* army, Object* object) {
    auto* soldier = dynamic_cast<BattleSoldier2*>(object);
    return soldier && soldier->getParent() == army ? soldier : nullptr;
}
}

MainCityArmy* MainCityArmy::create(Node* layer, Node*, int buildingKey) { return initialised(new MainCityArmy, layer, buildingKey); }

bool MainCityArmy::init(Node* layer, int buildingKey) {
    // The key holds two values: 424000007 means path 7 from its last three digits and building 424
    // from the division by 1000000.
    const FunBuildController::SoldierPath& way = FunBuildController::soldierPath(buildingKey % 1000);
    // Empty lists must be refused, because the first depth and the first point are read below.
    if (!Layer::init() || !layer || way.points.empty() || way.timings.empty()) return false;
    CCLoadSprite::doLoadResource("Battle/Battle_soldier_%d.plist", 1);
    m_depths = way.timings;
    m_batch = Node::create();
    layer->addChild(m_batch, m_depths.front() + 10);

    const int building = buildingKey / 1000000;
    const Style style = styleOf(building);
    // The number of figures grows much more slowly than the army: 10000 troops give 25. The limits
    // leave one figure for an empty army and 52 for a huge one.
    m_count = std::clamp(static_cast<int>(std::pow(armies()->getTotalArmy(), 0.35)), 1, mostSoldiers);
    for (int i = 0; i < m_count; ++i) {
        std::vector<Point> path = way.points;
        if (building == stable) path.push_back(FunBuildController::soldierSquares().front());
        // Shifts the whole path by the soldier's slot, so the block keeps its shape on the march.
        // Soldier 10 has slot 1 and block 1: in the stable's style he walks 40 to the left and
        // starts after 1.3 s.
        for (Point& point : path) point += Point(slots[i % blockSize].x * style.spacing.x, slots[i % blockSize].y * style.spacing.y);
        BattleSoldier2* soldier = BattleSoldier2::create(m_batch, nullptr, 0, 0, style.prefix, "NE", false);
        addChild(soldier);
        soldier->setSprScale(style.scale);
        soldier->setSoldierPosition(path.front());
        soldier->playAnimation(SOLDIER_MOVE, 0, nullptr, 0);
        const int block = i / blockSize;
        soldier->moveToPosition(path, block * blockInterval, pace);
    }
    return true;
}

void MainCityArmy::onEnter() {
    Layer::onEnter();
    news()->addObserver(this, &MainCityArmy::checkZOrder, "msg_check_zorder");
    news()->addObserver(this, &MainCityArmy::onSoldierStop, "msg_soldier_stop");
}

void MainCityArmy::onExit() {
    news()->removeAllObservers(this);
    Layer::onExit();
}

void MainCityArmy::checkZOrder(Object* object) {
    const BattleSoldier2* soldier = soldierOf(this, object);
    if (soldier && soldier->getNextPointIndex() < m_depths.size())
        m_batch->setZOrder(m_batch->getZOrder() % 100 + m_depths[soldier->getNextPointIndex()]);
}

void MainCityArmy::onSoldierStop(Object* object) {
    BattleSoldier2* soldier = soldierOf(this, object);
    if (!soldier) return;
    soldier->removeFromBatchNode(0.5f);
    if (++m_arrived < m_count) return;
    post("msg_troops_change");
    // The batch node is a child of the city's layer, not of this one, so it has to be removed
    // separately.
    m_batch->removeFromParent();
    // Must stay last, since the army may be destroyed by it.
    removeFromParent();
}

}

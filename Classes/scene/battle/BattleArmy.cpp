/*
 * Sets up a block of soldiers from a table row chosen by the army's type and then commands them as
 * a group. init fills m_soldiers, and later orders walk through that list, so a soldier that has
 * left it no longer reacts. For some types playAnimation also starts a timer that makes one random
 * soldier die at each tick, and hideSoldier stops that timer.
 */
#include "Classes/scene/battle/BattleArmy.h"

#include "Classes/Ext/CCMathUtils.h"

namespace game {

namespace {
struct Formation {
    const char *sprite, *facing;
    int rows, columns;
    Point rowStep, columnStep;
    float scale;
};
/// The formations of soldiers, indexed by the army's type. Types without an entry of their own use the last one.
constexpr Formation formations[] = {{"a010", "NW", 6, 6, {16, 8}, {16, 8}, 0.5f},   {"a030", "SE", 10, 1, {20, 10}, {20, 10}, 0.5f},
                                    {"a020", "NW", 3, 3, {20, 10}, {30, 15}, 0.5f}, {"zhanche", "NW", 1, 1, {63, 40}, {40, 10}, 1},
                                    {"a060", "NW", 6, 6, {16, 8}, {16, 8}, 0.5f},   {"a020", "NW", 1, 1, {50, 40}, {40, 10}, 1.2f},
                                    {"a020", "SE", 1, 1, {50, 40}, {40, 10}, 0.7f}, {"zhanche", "SE", 1, 1, {63, 40}, {40, 10}, 1},
                                    {"a020", "NW", 1, 1, {50, 40}, {40, 10}, 0.5f}};
// The first is a place on the field; the other two are offsets added to a soldier's own position.
constexpr Point beforeGate(2120, 730), throughGate(-300, 150), generalsRide(200, -100);

Point scatter(int x, int y) {
    // Drawn in its own statement because the order in which C++ evaluates function arguments is
    // unspecified; x is thus always drawn before y.
    const int across = CCMathUtils::getRandomInt(-x, x);
    return Point(across, CCMathUtils::getRandomInt(-y, y));
}

void marchOnGate(BattleSoldier2* soldier) {
    // Both stops of the path use the same random offset, so a soldier keeps its place in the
    // crowd. An offset of (10, -5) gives (2130, 725) and then (1830, 875).
    const Point gathering = beforeGate + scatter(50, 40);
    soldier->moveToPosition({gathering, gathering + throughGate}, 0, static_cast<float>(45 + CCMathUtils::getRandomInt(-10, 5)));
}
}

BattleArmy* BattleArmy::create(Node* arrowBatch, Node* soldierBatch, Point point, int type, int value, int jitter) {
    return initialised(new BattleArmy, arrowBatch, soldierBatch, point, type, value, jitter);
}

bool BattleArmy::init(Node* arrowBatch, Node* soldierBatch, Point point, int type, int value, int jitter) {
    m_type = type;
    // The comparison is unsigned, so a negative type becomes a huge number and also ends up at the
    // last entry.
    const Formation& block = formations[std::min<std::size_t>(type, std::size(formations) - 1)];
    for (int row = 0; row < block.rows; ++row) {
        for (int column = 0; column < block.columns; ++column) {
            BattleSoldier2* soldier =
                BattleSoldier2::create(soldierBatch, arrowBatch, type, value, block.sprite, block.facing, type == General);
            if (!soldier) return false;
            // Rows step towards smaller x and y, columns towards larger x and smaller y. For type
            // 0, row 1 and column 2 are offset by (-16, -8) + (32, -16) = (16, -24).
            const Point place = point - block.rowStep * row + Point(block.columnStep.x, -block.columnStep.y) * column;
            soldier->setSprScale(block.scale);
            soldier->setSoldierPosition(jitter == scattered ? place + scatter(20, 10) : place);
            addChild(soldier);
            soldier->playAnimation(SOLDIER_STAND, 0, nullptr, 0);
            m_soldiers.emplace_back(soldier);
        }
    }
    return true;
}

void BattleArmy::playAnimation(int status, float, Callback* done, int, int mode) {
    for (BattleSoldier2* soldier : m_soldiers) {
        // Random delays keep the soldiers from striking in unison. The callback is passed on only
        // in mode 1, and then to each soldier.
        if (status == SOLDIER_ATTACK && mode == 0) soldier->playAnimation(status, CCMathUtils::getRandom(0.1f, 1.2f), nullptr, 0);
        if (status == SOLDIER_ATTACK && mode == 1) soldier->playAnimation(status, 0, done, 1);
        if (status == SOLDIER_MOVE && mode == 0) marchOnGate(soldier);
        if (status == SOLDIER_MOVE && mode == 1) soldier->moveToPosition({soldier->getSoldierPosition() + generalsRide}, 0, 0);
    }
    if (m_type == DefendingArchers) schedule(&BattleArmy::loseSoldier, 1);
    if (m_type == Infantry || m_type == Archers) schedule(&BattleArmy::loseSoldier, 0.5f);
}

void BattleArmy::loseSoldier(float) {
    // Needed before the draw below, because size() - 1 would wrap around to a huge unsigned number
    // for an empty list.
    if (m_soldiers.empty()) return;
    const auto fallen = m_soldiers.begin() + static_cast<int>(CCMathUtils::getRandom(0, static_cast<float>(m_soldiers.size() - 1)));
    (*fallen)->playDie();
    // The soldier stays a child of the army, so its death can still play while further orders pass
    // it by.
    m_soldiers.erase(fallen);
}

void BattleArmy::changeDirect(const std::string& direction, bool play) {
    for (BattleSoldier2* soldier : m_soldiers) soldier->changeDirect(direction, play);
}

void BattleArmy::hideSoldier(float delay) {
    unschedule(&BattleArmy::loseSoldier);
    for (BattleSoldier2* soldier : m_soldiers) soldier->removeFromBatchNode(delay);
}

void BattleArmy::destory() {
    // Has to come before the list is cleared, since it reaches the soldiers through it.
    hideSoldier(0);
    m_soldiers.clear();
    removeAllChildren();
}

}

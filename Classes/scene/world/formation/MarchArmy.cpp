/*
 * Builds a march's formation as one Phalanx for each kind of troops and switches it between
 * walking and fighting. Creation copies the march, then lines the blocks up one behind another
 * with m_cursor. When the fight starts, attck works out targets relative to the march's position,
 * sends the blocks there and passes each its losses. The destructor stops the figures and, after a
 * fight, removes the fire and dust from the tile.
 */
#include "Classes/scene/world/formation/MarchArmy.h"

#include "Classes/Ext/CCMathUtils.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
constexpr Point cityLift{0, 72};
constexpr float firstBlock = 5, blockGap = 30, chariotGap = 15;
/// The distance that siege engines keep behind the archers in a fight.
constexpr float chariotDistance = 144 * 0.8f;

// The last point repeats the first to close the outline, so its 21 points give 20 sections.
constexpr Point throneOutline[] = {{16, 327},  {50, 261},  {111, 208}, {198, 169}, {278, 152}, {360, 147}, {451, 157},
                                   {527, 179}, {587, 218}, {640, 261}, {670, 327}, {640, 408}, {587, 453}, {527, 487},
                                   {451, 516}, {360, 530}, {278, 516}, {198, 487}, {112, 453}, {50, 398},  {16, 327}};

// Flips y, which grows downwards in the outline, and moves the origin: (16, 327) becomes (-536,
// -86).
Point onThrone(Point outline) { return Point(outline.x, 529 - outline.y) - Point(552, 288); }

/// Returns the two sections of the throne's wall that are nearest to the march. `target` is the throne's position relative to the march.
AttackTargets targetsAtThrone(Point target) {
    AttackTargets pieces;
    for (std::size_t i = 0; i + 1 < std::size(throneOutline); ++i) {
        const Point a = onThrone(throneOutline[i]), b = onThrone(throneOutline[i + 1]);
        pieces.push_back({(a + b) / 2 + target, CCMathUtils::getAngle(a, b) + 90});
    }
    // Distances are compared in whole points. Sections at 100.2 and 100.9 count as equal, and the
    // stable sort keeps them in outline order.
    std::stable_sort(pieces.begin(), pieces.end(), [](const AttackTarget& a, const AttackTarget& b) {
        return static_cast<int>(a.point.length()) < static_cast<int>(b.point.length());
    });
    pieces.resize(2);
    return pieces;
}

/// Returns two corners of the target, on the side from which the march arrives.
AttackTargets targetsAtCorners(Point target, float angle, bool isMonster) {
    // Consecutive numbers are neighbouring corners, starting at the lower left, so the corner
    // after `first` shares a side with it.
    constexpr Point signs[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
    constexpr float facings[] = {235, 130, 50, 310};
    const auto corner = [&](int number, Size half) {
        return AttackTarget{target + Point(signs[number].x * half.width, signs[number].y * half.height), facings[number]};
    };
    const float a = std::fmod(angle + 360, 360.0f);
    // `angle` is the direction of travel. At 90 degrees the march comes from below: `first` is 3,
    // and the targets are the lower right and lower left corners. At 0 degrees they are the two
    // left corners.
    const int first = a < 26.5651f || a >= 333.435f ? 0 : a < 153.435f ? 3 : a < 243.435f ? 2 : 1;
    return {corner(first, isMonster ? Size(30.72f, 17.28f) : Size(51.2f, 28.8f)),
            corner((first + 1) % 4, isMonster ? Size(32, 18) : Size(64, 36))};
}

/// Returns where siege engines stop behind the march, relative to the march's position. Returns (0, 0) if the march has no direction,
/// because it was not drawn before its fight.
Point behindHolder(const MarchInfo& march) {
    const Point speed(static_cast<float>(march.lineSpeedX), static_cast<float>(march.lineSpeedY));
    // Scales the reversed speed to a length of 115.2. A speed of (3, 4) has length 5 and gives
    // (-69.12, -92.16). The check also prevents a division by zero.
    return speed.length() > 0 ? -speed * (chariotDistance / speed.length()) : Point();
}
}

MarchArmy* MarchArmy::create(const MarchInfo& march, Sprite* holder) { return initialised(new MarchArmy, march, holder); }

MarchArmy::~MarchArmy() {
    armyDelete();
    WorldMapView* scene = WorldMapView::instance();
    // m_hasFought stays set when walk() clears m_isAttacking, so effects of an earlier fight are
    // removed too.
    if (!scene || !m_hasFought) return;
    for (const BatchTagType item : {CollapseTag, SecondCollapseTag, ThirdCollapseTag, BattleFireTag})
        scene->doDelBatchItem(item, getStartIndex(m_march));
}

bool MarchArmy::init(const MarchInfo& march, Sprite* holder) {
    m_march = march;
    m_holder = holder;
    initArmy();
    return true;
}

const std::map<int, MarchSoldierInfo>& MarchArmy::getMap(const MarchInfo& march) {
    return march.actionMark ? march.leaderSoldiers : march.soldiers;
}

MarchArmy::Way MarchArmy::wayOf(const MarchInfo& march) {
    const bool isBack = march.sType == MarchInfo::Back, isOut = march.sType == MarchInfo::Out;
    const bool isCity = WorldController::isFourGrid(WorldCityType(march.tType));
    // On the way out and back, the home end is raised by cityLift, and the other end only if the
    // target is a city.
    return {DynamicTiledMap::positionOfTile(getStartIndex(march)) + (!isBack || isCity ? cityLift : Point()),
            DynamicTiledMap::positionOfTile(getEndIndex(march)) + (isBack || (isCity && isOut) ? cityLift : Point())};
}

Phalanx* MarchArmy::getBlock(int kind) const {
    // Uses find, because operator[] would insert an empty block for a missing kind.
    const auto block = m_blocks.find(kind);
    return block == m_blocks.end() ? nullptr : block->second.get();
}

void MarchArmy::initArmy() {
    const Way way = wayOf(m_march);
    // Measured from the end to the start, so a growing m_cursor.x places blocks farther behind the
    // head of the march.
    const float angle = std::trunc(CCMathUtils::getAngle(way.end, way.start));
    m_cursor = {firstBlock, 0};
    for (const auto& [kind, troops] : getMap(m_march)) {
        // Phalanx::init refuses other kinds, and addArmyByType uses the new block immediately, so
        // they must be skipped here.
        if (kind < Soldier::Footman || kind > Soldier::Chariot) continue;
        if (kind == Soldier::Chariot) m_cursor.x += chariotGap;
        addArmyByType(kind, angle, troops.total);
    }
}

void MarchArmy::addArmyByType(int kind, float angle, int total) {
    m_blocks[kind] = Phalanx::create(kind, angle, total, m_holder, m_cursor, m_march);
    // The depth is known only once the block exists. A single row 40 deep moves the cursor from 5
    // to 75.
    m_cursor.x += m_blocks[kind]->getW() + blockGap;
}

void MarchArmy::walk() {
    m_isAttacking = false;
    for (auto& [kind, block] : m_blocks) block->walk();
}

void MarchArmy::attck() {
    if (std::exchange(m_isAttacking, true)) return;
    m_hasFought = true;
    const int tile = getStartIndex(m_march);
    const Point field =
        DynamicTiledMap::positionOfTile(tile) + (WorldController::isFourGrid(WorldCityType(m_march.tType)) ? cityLift : Point());
    const Point home = DynamicTiledMap::positionOfTile(getEndIndex(m_march)) + cityLift;
    const Point rim = WorldController::getCrossPointAtCity(m_march, -1);
    // Targets are relative to the march, which stops at the rim. The value (-1, -1) means that
    // there is no crossing point, and the fight then takes place around the march itself.
    const Point target = rim == Point(-1, -1) ? Point() : field - rim;

    const AttackTargets front = m_march.tType == ThroneSeatTile
                                    ? targetsAtThrone(target)
                                    : targetsAtCorners(target, CCMathUtils::getAngle(home, field), m_march.tType == FieldMonsterTile);
    const float facing = CCMathUtils::getAngle(field, home);
    for (auto& [kind, block] : m_blocks) {
        // Kinds below Archer run to the front targets. Archers stay around the march's position,
        // and siege engines stop behind it.
        const AttackTarget behind{kind == Soldier::Chariot ? behindHolder(m_march) : Point(), facing};
        block->spreadTo(kind < Soldier::Archer ? front : AttackTargets{behind});
    }
    beAttacked();
    if (WorldMapView* scene = WorldMapView::instance()) scene->doAddBatchItem(BattleFireTag, tile);
}

void MarchArmy::beAttacked() {
    for (auto& [kind, block] : m_blocks) {
        const auto troops = m_march.soldiers.find(kind);
        // Blocks may come from the leader's troops, while losses are read from `soldiers`; a kind
        // missing there loses nobody.
        block->killed(troops == m_march.soldiers.end() ? 0 : troops->second.dead);
    }
}

void MarchArmy::armyDelete() {
    for (auto& [kind, block] : m_blocks)
        for (Soldier* figure : block->getSoldiers()) figure->soldierDelete();
}

}

/*
 * Plays back a parsed battle report with three timers. The units of both sides are built from the
 * players held by BattleObjectManager; one timer then steps through the sequences, pairs attackers
 * with targets and posts each result as a notification. The other two watch for a beaten side and
 * refresh the order of the soldiers. Whichever ends the battle first, the step count or the loss
 * of a side, stops all timers and opens the result after a pause. A replay clears the units,
 * parses the report again and starts over.
 */
#include "Classes/scene/battle/BattleScene.h"

#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/battle/BattleUnit.h"
#include "Classes/view/popup/troops/BattleResulView.h"

namespace game {

namespace {
constexpr int fieldWidth = 1280, stepsAfterLastRound = 5;
constexpr float resultDelay = 2;

const SceneEntry s_scene(SCENE_ID_REPLAY, [](int) { return BattleScene::create(); });
const SceneViewEntry<BattleScene> s_entry("BattleScene", SCENE_ID_REPLAY);

BattleObjectManager* battle() { return BattleObjectManager::shared(); }

Point pointOf(BattleGrid cell) { return CCMathUtils::getPosByGrid(cell); }
}

BattleScene* BattleScene::create() { return initialised(new BattleScene); }

bool BattleScene::init() {
    if (!Layer::init()) return false;
    // A report that has already been parsed is reused; only an empty list of sequences triggers
    // parsing.
    if (battle()->battleSequences.empty()) BattleManager::shared()->parseBattleReport();
    // The loader below receives this dictionary, so it is created if missing, with an empty
    // soldier list if it has none.
    if (!battle()->resDict) battle()->resDict = Dictionary::create();
    if (!battle()->resDict->has("soldier")) battle()->resDict->setObject(Array::create(), "soldier");
    CCLoadSprite::loadResourceBySceneId(SCENE_ID_REPLAY, battle()->resDict);
    CCLoadSprite::doResourceByWorldIndex(1, true);  // contains the image of the fireball
    // Fills the bound members, so it must precede the use of m_battleNode and of the speed buttons
    // below.
    if (!CCBLoadFile("BattleView", this, this)) return false;
    SoundController::sharedSound()->playBGMusic("m_city");
    m_jianNode = Node::create();
    m_bloodNode = Node::create();
    m_battleNode->addChild(m_jianNode);
    m_battleNode->addChild(m_bloodNode);
    setSpeed(data()->battleSpeed);
    setView();
    return true;
}

void BattleScene::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_battleNode, m_soldierNode, m_forceNode, m_sLabel);
    layout.members("m_speedBtn", m_speedButtons);
    layout.selector("onGoBackSelector", this, &BattleScene::goBackMainScene).selector("onX1click", this, &BattleScene::onX1click);
    layout.selector("onX2click", this, &BattleScene::onX2click).selector("onX3click", this, &BattleScene::onX3click);
}

void BattleScene::onEnter() {
    Layer::onEnter();
    news()->addObserver(this, &BattleScene::replay, "battle_replay_battle");
}

void BattleScene::onExit() {
    news()->removeAllObservers(this);
    Layer::onExit();
}

void BattleScene::destory() {
    // The timers go first because their methods work on the units that are removed next.
    unscheduleAllSelectors();
    for (Units* units : {&m_troops[0], &m_troops[1], &m_generals[0], &m_generals[1]}) {
        for (BattleUnit* unit : *units) {
            unit->destory();
            unit->removeFromParent();
        }
        units->clear();
    }
    m_soldierNode->removeAllChildren();
    m_bloodNode->removeAllChildren();
}

void BattleScene::closeBattle() {
    destory();
    scenes()->addGUI();
    scenes()->gotoSceneById(SCENE_ID_CITY);
}

void BattleScene::replay(Object*) {
    m_forceNode->removeAllChildren();
    // initBattle appends to the unit lists, so without this a replay would add a second set of
    // units to the first.
    destory();
    BattleManager::shared()->parseBattleReport();
    initBattle();
}

void BattleScene::setSpeed(float factor) {
    data()->battleSpeed = factor;
    // The factor shortens the steps, so its inverse is the speed: 1, 0.5 and 1/3 select the tabs
    // 0, 1 and 2. Rounding absorbs the inexact third. The factor must not be 0.
    selectTab(m_speedButtons, static_cast<int>(std::lround(1 / factor)) - 1);
}

// Creation of both sides' units

void BattleScene::setView() {
    const int height = static_cast<int>(windowSize().height), half = height / 2;
    HFViewport* viewport = HFViewport::create();
    viewport->setViewPortTarget(m_battleNode);
    viewport->setSceneSize(fieldWidth, height);
    viewport->setWorldBound(Rect(0, half, fieldWidth, half));
    // Equal limits fix the zoom at 1.
    viewport->setZoomLimitationMin(1);
    viewport->setZoomLimitationMax(1);
    viewport->setBounceBack(false);
    addChild(viewport);
    viewport->updatePosition(Point(-fieldWidth / 4, half));
    initBattle();
}

void BattleScene::initBattle() {
    addSide(battle()->defender, 1);
    addSide(battle()->attacker, 0);
    // Playback starts from the first sequence again, which matters when a replay calls this on a
    // used scene.
    m_step = 0;
    m_time = 0;
    schedule(&BattleScene::updateSequence, 0.1f);
    schedule(&BattleScene::checkEnd, 0.5f);
    schedule(&BattleScene::updateSoldierOrder, 0.3f);
}

void BattleScene::addSide(const BattlePlayer* player, int side) {
    // Without a player the side stays empty, isAlive is false for it, and the first checkEnd ends
    // the battle.
    if (!player) return;
    const Point lower(0, -30);
    int row = 0;
    for (BattleHero* hero : player->member) {
        // Troops are placed by their order in the list, not by their position number, and each row
        // lies farther from the enemy. Row 2 stands at grid (0, 40) for the attackers and at (0,
        // 110) for the defenders, who are also shifted down by 30 points.
        const Point start = side == 0 ? pointOf({0, 50 - 5 * row}) : pointOf({0, 100 + 5 * row}) + lower;
        m_troops[side].emplace_back(addUnit(hero, side, false, start));
        ++row;
    }
    // Centres the generals around column 0. With three of them the middle is 1, so the positions
    // 0, 1 and 2 give the columns 10, 0 and -10.
    const int middle = static_cast<int>(player->generals.size()) / 2;
    for (BattleHero* hero : player->generals)
        m_generals[side].emplace_back(addUnit(hero, side, true, pointOf({(middle - hero->postion) * 10, side == 0 ? 30 : 120}) + lower));
}

BattleUnit* BattleScene::addUnit(BattleHero* hero, int side, bool general, Point start) {
    BattleUnit* unit = BattleUnit::create();
    addChild(unit);
    unit->soldierNode = m_soldierNode.get();
    unit->side = side;
    unit->isGeneral = general;
    // getUnitByIndex searches by this number, so it has to match the indices in the results of the
    // report.
    unit->position = hero->postion;
    unit->bhero = hero;
    unit->startPoint = start;
    unit->initData();
    unit->playAnimation(SOLDIER_STAND, nullptr, endlessLoops, 0);
    return unit;
}

BattleUnit* BattleScene::getUnitByIndex(int side, int position) const {
    // Any side other than 0 counts as the defenders. If two units shared a position, the first
    // would be found.
    for (BattleUnit* unit : m_troops[side != 0])
        if (unit->position == position) return unit;
    return nullptr;
}

// Playback of the rounds

void BattleScene::updateSequence(float seconds) {
    // A step lasts 0.8, 0.4 or about 0.27 seconds at the three speeds. It is computed at each
    // tick, so a change of speed takes effect at once.
    const double needed = static_cast<double>(stepTime) * data()->battleSpeed;
    m_time += seconds;
    if (m_time < needed) return;
    // Keeps the remainder instead of starting from 0, so steps shorter than a few ticks stay
    // correct on average. With 0.267 needed, a step at 0.3 carries 0.033 over to the next.
    m_time -= needed;

    if (m_step < static_cast<int>(battle()->battleSequences.size())) {
        for (BattleResult* result : battle()->battleSequences[m_step].results) {
            // Pairing precedes the notification, so that its observers find the enemies already
            // assigned.
            if (result->op == "gj") pairUnits(*result);
            post("battle_sequence_result", result);
        }
    }
    // Continue for a few steps after the last round, because a hit follows some steps after its attack.
    ++m_step;
    post("battle_sequence_index");
    // The step has been advanced already, so the first round is shown as 1. With a maxRound of 10,
    // the steps 11 to 15 pass without a new label and step 16 ends the battle.
    if (m_step <= battle()->maxRound) {
        m_sLabel->setString("round:" + std::to_string(m_step));
        showArmyForce();
    } else if (m_step > battle()->maxRound + stepsAfterLastRound) {
        endBattle();
    }
}

void BattleScene::pairUnits(const BattleResult& attack) {
    BattleUnit* actor = getUnitByIndex(attack.actorSide, attack.actorIndex);
    BattleUnit* target = getUnitByIndex(attack.actorSide == 0 ? 1 : 0, attack.targetIndex);
    // An attack whose actor or target is not among the troops assigns nobody, but its result is
    // still posted.
    if (!actor || !target) return;
    actor->addEnemy(target);
    const auto &own = actor->getSoldiers(), &enemies = target->getSoldiers();
    if (own.empty() || enemies.empty()) return;
    // The first soldier of a defending tower takes on the whole target unit, because
    // addArrayToEnemy has no limit on the number of enemies.
    if (actor->side == 1 && actor->getType() == BattleSoldier::Tower) own.front()->addArrayToEnemy(enemies);
    if (actor->getType() != BattleSoldier::Archer && actor->getType() != BattleSoldier::Catapult) return;
    const int count = static_cast<int>(enemies.size());
    // Soldiers aim at the enemy with their own index, and those left over pick one at random. With
    // five against three, soldiers 3 and 4 draw an index from 0 to 2.
    for (int i = 0; i < static_cast<int>(own.size()); ++i)
        own[i]->addOneEnemy(enemies[i < count ? i : CCMathUtils::getRandomInt(0, count - 1)]);
}

void BattleScene::showArmyForce() {
    m_forceNode->removeAllChildren();
    Point place(-306, 365);
    const auto addLine = [&](const std::string& text) {
        CCLabelZD* label = CCLabelZD::create(text, 22);
        label->setAnchorPoint(0, 0.5f);
        label->setPosition(place);
        m_forceNode->addChild(label);
        // The place is captured by reference, so both sides form one column, with lines at 365,
        // 342, 319 and so on.
        place.y -= 23;
        return label;
    };
    for (const int side : {0, 1}) {
        addLine(side == 0 ? "attack army force" : "def army force")->setColor({255, 0, 0});
        for (const BattleUnit* unit : m_troops[side])
            addLine("pos=" + std::to_string(unit->position) + ",force=" + std::to_string(unit->bhero->currForces));
    }
}

void BattleScene::updateSoldierOrder(float) {
    for (const Units& units : m_troops)
        for (BattleUnit* unit : units) unit->updateSoldierOrder();
}

// End of the battle

bool BattleScene::isAlive(int side) const {
    // Towers and generals do not count: a side whose only remaining troop is a tower has lost. An
    // empty side is not alive either.
    return std::any_of(m_troops[side].begin(), m_troops[side].end(),
                       [](const BattleUnit* unit) { return unit->bhero->currForces > 0 && unit->getType() != BattleSoldier::Tower; });
}

void BattleScene::checkEnd(float) {
    if (!isAlive(0) || !isAlive(1)) endBattle();
}

void BattleScene::endBattle() {
    // Must come before scheduleOnce below, which it would otherwise cancel. It also stops both
    // timers that call this method, so the result is scheduled only once.
    unscheduleAllSelectors();
    showArmyForce();
    for (const int side : {0, 1}) {
        // Both sides can still be alive here when the rounds have run out; a beaten side is not
        // sent back to standing.
        if (!isAlive(side)) continue;
        for (BattleUnit* unit : m_troops[side]) unit->playAnimation(SOLDIER_STAND, nullptr, endlessLoops, 0);
    }
    scheduleOnce(&BattleScene::showBattleResult, resultDelay);
}

void BattleScene::showBattleResult(float) { popups()->openPage(BattleResulView::create()); }

}

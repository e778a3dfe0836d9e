/*
 * Stages a scripted siege, either in a scene of its own or above the city. init() loads the
 * layout, whose named nodes mark places, and puts armies and particles there. Notifications then
 * start two acts: "guide_begin1" moves the camera and the defending general, and "guide_begin2"
 * sets off the assault, which runs through a chain of timers. Each act ends by posting
 * "guide_index_change", and "guide_battle_end" takes the siege down.
 */
#include "Classes/scene/battle/BattlefieldScene.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/SceneController.h"
#include "Classes/scene/battle/BattleArmy.h"
#include "Classes/view/hud/UIComponent.h"
#include "engine/effect/Particles.h"

namespace game {

namespace {
// Beginnings of node names in the layout. Names such as `m_atk_qi1` and `m_atk_qi2` would both be
// collected under `m_atk_qi`.
constexpr const char* placePrefixes[] = {"m_atk_qi",  "m_atk_gong", "m_atk_che",    "m_atk_bu", "m_def_gong",  "m_def_che",
                                         "m_sol_par", "m_war_fire", "m_war_s_fire", "m_war_bm", "m_wallSmoke", "m_wolfSmoke"};
constexpr const char* sheetPattern = "Imperial/Imperial_%d.plist";
constexpr int archersInRows = 3;
constexpr Point firstView(2010, 770), lastBlast(1938, 1000);

const SceneEntry s_scene(SCENE_ID_TUTORIAL_SIEGE, [](int) { return BattlefieldScene::create(); });
const SceneViewEntry<BattlefieldScene> s_entry("BattlefieldScene", SCENE_ID_TUTORIAL_SIEGE);

/// Returns the position of the layer that brings `point` to the middle of the window.
Point positionToSee(Point point) {
    const Size window = windowSize();
    // In a window of 960 by 640, the point (2010, 770) gives (480, 320) - (2010, 770) = (-1530,
    // -450).
    return Point(window.width, window.height) / 2 - point;
}

void showHud(bool shown) {
    if (UIComponent::exists()) hud()->setVisible(shown);
}
}

BattlefieldScene* BattlefieldScene::create() { return initialised(new BattlefieldScene); }

bool BattlefieldScene::init() {
    if (!Layer::init()) return false;
    for (const int sheet : {1, 28}) CCLoadSprite::doResourceByPathIndex(sheetPattern, sheet, true);
    setCleanFunction([] { CCLoadSprite::doResourceByPathIndex(sheetPattern, 1, false); });
    CCLoadSprite::doLoadResource("Battle/Battle_soldier_%d.plist", 1);
    CCLoadSprite::doLoadResource(BATTLE_PATH, 1);
    CCLoadSprite::doLoadResource(WORLD_PATH, 1);
    if (!CCBLoadFile("BattleSceneCCB", this, this)) return false;
    // Added after the layout, the layers are drawn above it, with soldiers lowest and particles on
    // top. They must exist before initBattle() and onShowWarParticle(), which fill them at the
    // places the layout has supplied.
    for (CCSafeObject<Node>* layer : {&m_soldierBatch, &m_arrowBatch, &m_warParticleLayer}) {
        *layer = Node::create();
        addChild(*layer);
    }
    initBattle();
    onShowWarParticle();
    return true;
}

bool BattlefieldScene::onAssignCCBMemberVariable(Object* target, const char* name, Node* node) {
    for (const char* prefix : placePrefixes) {
        if (std::string(name).rfind(prefix, 0) != 0) continue;
        // The places keep the order in which the layout assigns them. The rows of archers and the
        // sequence of blasts depend on it.
        m_places[prefix].emplace_back(node);
        return true;
    }
    return LayoutOwner::onAssignCCBMemberVariable(target, name, node);
}

void BattlefieldScene::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_atk_gen1, m_def_gen1, m_groundNode, m_wallNode, m_desWallParNode);
}

void BattlefieldScene::onEnter() {
    Layer::onEnter();
    news()->addObserver(this, &BattlefieldScene::goBack, "guide_begin1");
    news()->addObserver(this, &BattlefieldScene::noticeToGen, "guide_begin2");
    news()->addObserver(this, &BattlefieldScene::removeSelf, "guide_battle_end");
    SoundController::sharedSound()->playBGMusic("m_field");
    showHud(false);
    // Above the city, the siege's own ground stays hidden and its layer is not moved.
    m_groundNode->setVisible(isOwnScene());
    if (isOwnScene()) setPosition(positionToSee(firstView));
}

void BattlefieldScene::onExit() {
    news()->removeAllObservers(this);
    showHud(true);
    Layer::onExit();
}

// Armies, effects and camera of the siege

void BattlefieldScene::initBattle() {
    const std::pair<const char*, int> attackers[] = {{"m_atk_bu", BattleArmy::Infantry},
                                                     {"m_atk_qi", BattleArmy::Cavalry},
                                                     {"m_atk_gong", BattleArmy::Archers},
                                                     {"m_atk_che", BattleArmy::Chariot}};
    for (const auto& [prefix, type] : attackers)
        for (Node* place : m_places[prefix]) m_attackers.emplace_back(addArmy(place, type));
    for (Node* place : m_places["m_def_che"]) m_defenders.emplace_back(addArmy(place, BattleArmy::DefendingChariot));
    int archers = 0;
    // Places 0 to 2 get no jitter; from the fourth place on, the archers are scattered.
    for (Node* place : m_places["m_def_gong"])
        m_defenders.emplace_back(addArmy(place, BattleArmy::DefendingArchers, 1, archers++ < archersInRows ? 0 : BattleArmy::scattered));
    m_attackingGeneral = addArmy(m_atk_gen1, BattleArmy::General);
    m_defendingGeneral = addArmy(m_def_gen1, BattleArmy::DefendingGeneral);
}

BattleArmy* BattlefieldScene::addArmy(Node* place, int type, int value, int jitter) {
    BattleArmy* army = BattleArmy::create(m_arrowBatch, m_soldierBatch, place->getPosition(), type, value, jitter);
    army->setPosition(place->getPosition());
    addChild(army);
    return army;
}

void BattlefieldScene::onShowWarParticle() {
    for (Node* place : m_places["m_war_fire"]) addEffects("WarFire_", 1, 5, place->getPosition());
    for (Node* place : m_places["m_war_s_fire"]) addEffects("UiFire_", 2, 4, place->getPosition());
    for (Node* place : m_places["m_wolfSmoke"]) addEffects("WarSmoke_", 1, 2, place->getPosition());
}

void BattlefieldScene::addEffects(const std::string& prefix, int first, int last, Point point) {
    // Both ends are included: "WarFire_" with 1 and 5 adds WarFire_1 to WarFire_5 at the same
    // point.
    for (int i = first; i <= last; ++i) addWarParticleToBatch(prefix + std::to_string(i), point);
}

void BattlefieldScene::addWarParticleToBatch(const std::string& name, Point point) {
    ParticleSystem* effect = ParticleController::createParticle(name, point);
    if (!effect) return;
    const auto& batches = m_warParticleLayer->getChildren();
    const auto found = std::find_if(batches.rbegin(), batches.rend(), [effect](Node* batch) {
        // A batch draws all its effects with one blend function, so an effect can only join a
        // batch that has the same one. The cast relies on the layer holding nothing but the
        // batches added below.
        return static_cast<ParticleBatch*>(batch)->getBlendFunc() == effect->getBlendFunc();
    });
    if (found != batches.rend()) return (*found)->addChild(effect);
    ParticleBatch* batch = ParticleController::createParticleBatch();
    batch->setBlendFunc(effect->getBlendFunc());
    batch->addChild(effect);
    m_warParticleLayer->addChild(batch);
}

bool BattlefieldScene::isOwnScene() const { return scenes()->isGotoSelfScene(SCENE_ID_TUTORIAL_SIEGE); }

// The time is text because the notification carries it that way. It must begin with a number, or
// std::stof() throws.
void BattlefieldScene::moveCamera(const char* time, int x, int y) {
    post("msg_move_to_position", rowOf({{"time", time}, {"x", x}, {"y", y}, {"scale", "1.0"}}));
    // If the siege is shown above the city, the notification has moved the city's camera. Only a siege in a scene of its own moves its
    // layer.
    if (!isOwnScene()) return;
    // An earlier camera move that is still running would pull the layer towards another point at
    // the same time.
    stopAllActions();
    runAction(EaseSineInOut::create(MoveTo::create(std::stof(time), positionToSee(Point(x, y)))));
}

// First act of the siege

void BattlefieldScene::goBack(Object*) {
    moveCamera("0.5", 2380, 610);
    // The camera arrives after 0.5 seconds, so the general starts just after that, and the guide
    // goes on 2 seconds later.
    scheduleOnce(&BattlefieldScene::noticeToSoldier, 0.6f);
    scheduleOnce(&BattlefieldScene::guidSoldier, 2.6f);
}

void BattlefieldScene::noticeToSoldier(float) { m_defendingGeneral->playAnimation(SOLDIER_MOVE, 0, nullptr, 0, 1); }

void BattlefieldScene::guidSoldier(float) { post("guide_index_change", String::create("begin1")); }

// Second act of the siege

void BattlefieldScene::noticeToGen(Object*) {
    playSound("guide_begin");
    // The assault has no fixed starting time: startAttack() is reached only through this callback
    // of the general's animation.
    m_attackingGeneral->playAnimation(SOLDIER_ATTACK, 0, Callback::createWeak(this, &BattlefieldScene::startAttack), 0, 1);
}

void BattlefieldScene::startAttack() {
    moveCamera("2", 2010, 770);
    // Infantry is left out because moveToTheGate() sends it walking 0.3 seconds later.
    for (BattleArmy* army : m_attackers)
        if (army->getType() != BattleArmy::Infantry && army->getType() != BattleArmy::Cavalry)
            army->playAnimation(SOLDIER_ATTACK, 0, nullptr, 0, 0);
    for (BattleArmy* army : m_defenders) army->playAnimation(SOLDIER_ATTACK, 0, nullptr, 0, 0);
    scheduleOnce(&BattlefieldScene::moveToTheGate, 0.3f);
    // Counted from startAttack(), the blasts begin at 2.8 seconds and repeat every 0.8, the wall
    // breaks at 3.3 and burns from 3.8, and the guide is notified at 10.3.
    scheduleOnce(&BattlefieldScene::startPlayBoom, 2);
}

void BattlefieldScene::moveToTheGate(float) {
    for (BattleArmy* army : m_attackers)
        if (army->getType() == BattleArmy::Infantry) army->playAnimation(SOLDIER_MOVE, 0, nullptr, 0, 0);
    scheduleOnce(&BattlefieldScene::atBattleAttack, 10);
}

void BattlefieldScene::startPlayBoom(float) {
    m_nextBomb = 0;
    schedule(&BattlefieldScene::playBoombParticle, 0.8f);
    scheduleOnce(&BattlefieldScene::playWallDestroy, 1.3f);
}

void BattlefieldScene::playBoombParticle(float) {
    const auto& places = m_places["m_war_bm"];
    // The timer ends itself one tick after the last place, or at the first tick if the layout has
    // no such place.
    if (m_nextBomb >= places.size()) return unschedule(&BattlefieldScene::playBoombParticle);
    const Point point = places[m_nextBomb]->getPosition();
    addEffects("MassDestruction_", 1, 9, point);
    // Places 0, 2 and 4 get the collapse effects in addition to the blast.
    if (m_nextBomb <= 4 && m_nextBomb % 2 == 0) addEffects("Collapse_L_", 1, 4, point);
    ++m_nextBomb;
}

void BattlefieldScene::playWallDestroy(float) {
    // Whatever the layout put into the wall node makes way for the breaking gate. The gate is
    // added afterwards, as it would otherwise be removed as well.
    m_wallNode->removeAllChildren();
    Sprite* gate = Sprite::create();
    gate->setPosition(-210, -250);
    m_wallNode->addChild(gate);
    CCCommonUtils::makeOnceEffectSpr(gate, "GatesBroken_%d.png", 4, 0, 0.1f);
    const Point point = m_desWallParNode->getPosition();
    addEffects("Collapse_", 1, 8, point);
    addEffects("Collapse_U_", 1, 5, point);
    addEffects("Collapse_L_", 1, 4, point);
    scheduleOnce(&BattlefieldScene::playWallFire, 0.5f);
}

void BattlefieldScene::playWallFire(float) {
    addEffects("WarFire_", 1, 5, m_desWallParNode->getPosition() + Point(50, 0));
    for (Node* place : m_places["m_wallSmoke"]) addEffects("WarFire_", 2, 3, place->getPosition());
    // This blast has a fixed position instead of one marked in the layout.
    addEffects("MassDestruction_", 1, 9, lastBlast);
}

void BattlefieldScene::atBattleAttack(float) { post("guide_index_change", String::create("begin2")); }

void BattlefieldScene::removeSelf(Object*) {
    for (BattleArmy* army : m_attackers) army->hideSoldier(0);
    for (BattleArmy* army : m_defenders) army->hideSoldier(0);
    // Leaving the scene runs onExit(), which removes the observers and shows the HUD again.
    removeFromParent();
    SoundController::sharedSound()->playBGMusic("m_city");
    // Above the city, removing the layer is enough to uncover it. A siege in its own scene has to
    // bring back the interface and switch to the city.
    if (!isOwnScene()) return;
    scenes()->addGUI();
    scenes()->gotoSceneById(SCENE_ID_CITY);
}

}

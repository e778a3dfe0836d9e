/*
 * Switches the game between scenes by exchanging the layer on level 0 and keeps the HUD's level in
 * step with it. Scenes register a factory under their id. A change normally starts with
 * `gotoSceneById`, which checks the request and hands it to a `SceneTransition` or, for a battle
 * with index 1, does the work directly. The work has two steps in a fixed order: `clearLastScene`
 * removes the old layer and its resources, then `doInitScene` builds the new one. The layer's tag
 * carries the scene id and clean-up flag from the second step to the next change.
 */
#include "Classes/controller/SceneController.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/troops/BattleObjectManager.h"
#include "Classes/scene/battle/BattleScene.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/transition/SceneTransition.h"

namespace game {

namespace {
constexpr int hudLevel = 3;
// Flags added to a scene id in a layer's tag. Ids must stay below 1000, or `getSceneIdByTag` could
// not separate them: World, kept and cleaned up, gives 11 + 1000 + 2000 = 3011, and 3011 % 1000 =
// 11.
constexpr int keptTag = 1000;
constexpr int cleanedTag = 2000;

SceneController* s_instance = nullptr;

// The table is a local static because `SceneEntry` objects may register before this file's own
// globals are initialised. It is created on the first call.
std::map<int, SceneController::Maker>& makers() {
    static std::map<int, SceneController::Maker> table;
    return table;
}

bool isBattle(int sceneId) { return sceneId == SCENE_ID_REPLAY || sceneId == SCENE_ID_TUTORIAL_SIEGE; }
}

void SceneController::registerScene(int sceneId, Maker maker) { makers()[sceneId] = std::move(maker); }

bool SceneController::hasScene(int sceneId) { return makers().count(sceneId) > 0; }

SceneController* SceneController::getInstance() {
    if (!s_instance) s_instance = new SceneController;
    return s_instance;
}

// The next `getInstance` makes a controller without a container, so every level is null until
// `setContainer` is called again.
void SceneController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

// Access to the display levels: the children of the `SceneContainer`, which the game draws one above the other

Node* SceneController::getNodeByLevel(int level) const { return m_container ? m_container->getChildByTag(level) : nullptr; }

Layer* SceneController::findLayerByLevel(int level) const {
    Node* node = getNodeByLevel(level);
    return node && node->getChildrenCount() ? dynamic_cast<Layer*>(node->getChildren().front()) : nullptr;
}

Layer* SceneController::getCurrentLayerByLevel(int level) const {
    Node* node = getNodeByLevel(level);
    if (!node) return nullptr;
    if (!node->getChildrenCount()) node->addChild(Layer::create());
    return findLayerByLevel(level);
}

void SceneController::clearLayerByLevelAndSceneId(int level, int sceneId) {
    // Don't create a layer on an empty level: `removeGUI` would later find that layer instead of the HUD's.
    Layer* layer = findLayerByLevel(level);
    // The first child alone decides whether the scene matches, but then all children of the level
    // go.
    if (layer && getSceneIdByTag(layer->getTag()) == sceneId) getNodeByLevel(level)->removeAllChildren(true);
}

void SceneController::setLayerTag(Layer* layer, int sceneId, bool keep, bool cleanUp) {
    layer->setTag(sceneId + (keep ? keptTag : 0) + (cleanUp ? cleanedTag : 0));
}

int SceneController::getSceneIdByTag(int tag) { return tag >= keptTag ? tag % 1000 : tag; }

// Main HUD

void SceneController::addGUI() {
    Node* level = getNodeByLevel(hudLevel);
    // 2006 is the tag that the next line sets, so a second call adds nothing.
    if (!level || level->getChildByTag(SCENE_ID_GUI + cleanedTag)) return;
    setLayerTag(hud(), SCENE_ID_GUI, false, true);
    level->addChild(hud());
}

void SceneController::removeGUI() {
    clearLayerByLevelAndSceneId(hudLevel, SCENE_ID_GUI);
    UIComponent::purgeData();
}

// Changing the scene

void SceneController::gotoLoading(Object*) {
    if (m_sceneId != SCENE_ID_LOADING) clearLastScene(SCENE_ID_LOADING);
    doInitScene(SCENE_ID_LOADING, false, true, true, -1);
}

void SceneController::gotoSceneById(int sceneId, bool keep, bool cleanUp, int index) {
    if (!hasScene(sceneId)) {
        log::warning("There is no scene %d", sceneId);
        return;
    }
    // Battles skip the check for the current scene, so one battle can follow another with the same
    // id.
    if (isBattle(sceneId)) {
        removeGUI();
        if (index == 1) {
            clearLastScene(sceneId);
            doInitScene(sceneId, keep, cleanUp, false, -1);
            post("scene_changed");
            return;
        }
    } else if (isGotoSelfScene(sceneId))
        return;

    // If the scene is still moved up for the keyboard, only move it back now. The next call changes the scene.
    Scene* running = Director::getInstance()->getRunningScene();
    if (running && running->getPositionY() != 0) {
        running->setPositionY(0);
        return;
    }
    // The tutorial siege, 12, lies above the world's 11, so here it opens only through the direct
    // branch with index 1.
    if (sceneId > SCENE_ID_WORLD) return;
    bool cloud = sceneId != SCENE_ID_LOADING && m_sceneId != SCENE_ID_LOADING;
    if (sceneId == SCENE_ID_REPLAY || sceneId == SCENE_ID_IMPERIAL) cloud = true;
    if (SceneTransition* transition = SceneTransition::createTransition(sceneId, keep, cleanUp, cloud, index)) transition->start();
}

void SceneController::clearLastScene(int targetId) {
    popups()->removeAllPopupView();
    post("city_gcmreward_update");
    Ref<Layer> layer = findLayerByLevel(0);
    if (!layer) return;
    int sceneId = getSceneIdByTag(layer->getTag());
    if (auto* battle = dynamic_cast<BattleScene*>(layer.get())) battle->destory();
    // The id was read and the battle ended while the layer was still in place. The tag decides
    // whether removal also cleans up: 1011 does not, 2011 does.
    layer->removeFromParent(shouldCleanUpSceneByTag(layer->getTag()));
    CCLoadSprite::releaseResourceBySceneId(sceneId, nullptr);
    if (sceneId == SCENE_ID_REPLAY) {
        const Ref<Dictionary> sheets = std::move(BattleObjectManager::shared()->resDict);
        CCLoadSprite::releaseResourceBySceneId(SCENE_ID_REPLAY, sheets);
        // Restores the common resources that the last branch released on the way into the replay.
        CCLoadSprite::loadCommonResource();
        if (!isBattle(targetId)) addGUI();
    } else if (targetId == SCENE_ID_REPLAY) {
        CCLoadSprite::releaseCommonResourceForBattle();
    }
}

void SceneController::doInitScene(int sceneId, bool keep, bool cleanUp, bool, int index) {
    auto maker = makers().find(sceneId);
    Node* level = getNodeByLevel(0);
    if (maker == makers().end() || !level) return;
    // Resources come before the factory call, so that the layer can use them while it is built.
    CCLoadSprite::loadResourceBySceneId(sceneId, nullptr);
    Layer* layer = maker->second(index);
    if (!layer) {
        log::error("Scene %d could not be created", sceneId);
        return;
    }
    setLayerTag(layer, sceneId, keep, cleanUp);
    // Set only after the layer exists, so a failure leaves the old id, and before `addChild`, so
    // code that runs on entering sees the new one.
    m_sceneId = sceneId;
    level->addChild(layer);
    post("msgSceneChangeFinish");
    post("scene_changed");
}

void SceneController::onFlyOutPut(int buildingId, int amount) {
    if (ImperialScene* city = ImperialScene::current()) city->onFlyOutPut(buildingId, amount);
}

}

/*
 * Replaces one scene by another behind closing and opening clouds. `createTransition` only adds
 * the node to the running scene; the caller must then call `start`. When the clouds are closed,
 * `onTransitionMiddleFinish` sets up the new scene. The message "msgSceneChangeFinish" then leads
 * to `handleFinishMsg`, which brings the HUD back and opens the clouds, and `doFinish` removes the
 * node. Without clouds, the same steps run without the animations.
 */
#include "Classes/view/transition/SceneTransition.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
// A child of the running scene with this tag means that a transition is under way; no other flag
// records it.
constexpr int transitionTag = 3479;
constexpr int cloudSheet = 519;

/// Waits until the images of the scene are decoded, by drawing the scene into a texture. Drawing into the window does not wait for images,
/// and would show black in their place.
void awaitPictures(Node* scene) {
    const Size window = windowSize();
    RenderTexture::create(static_cast<int>(window.width), static_cast<int>(window.height))->drawNode(scene);
}

void moveHud(bool in) {
    if (UIComponent::exists()) hud()->doUIMove(in);
}
}

SceneTransition* SceneTransition::createTransition(int sceneId, bool keep, bool cleanUp, bool playCloud, int index) {
    Scene* running = Director::getInstance()->getRunningScene();
    // The result is also null if no scene is running or if `init` fails, so callers must check it
    // before they call `start`.
    if (!running || running->getChildByTag(transitionTag)) return nullptr;
    SceneTransition* transition = initialised(new SceneTransition, sceneId, keep, cleanUp, playCloud, index);
    if (transition) running->addChild(transition, 10000, transitionTag);
    return transition;
}

bool SceneTransition::isUnderWay() {
    const Scene* running = Director::getInstance()->getRunningScene();
    return running && running->getChildByTag(transitionTag);
}

void SceneTransition::showAfterwards(std::function<void()> show) {
    if (isUnderWay()) return popups()->showNotice(std::move(show));
    show();
    DoubleTapGuard::protectDialog();
}

bool SceneTransition::init(int sceneId, bool keep, bool cleanUp, bool playCloud, int index) {
    holdSheets(this, {cloudSheet});
    if (!CCBLoadFile("Cloud", this, this)) return false;
    Size window = windowSize();
    // The height by which the window exceeds the layout. If it is 100 points, the center
    // backgrounds grow by 100 and the top images move up by 100, so that the clouds still cover
    // the window.
    float extra = window.height - layoutHeight;
    for (auto& tag : m_tags)
        if (tag) tag->setPositionY(window.height / 2);
    for (auto& background : {m_centerBg1, m_centerBg2})
        if (background) background->setPreferredSize(background->getContentSize() + Size(0, extra));
    for (auto& top : {m_topBg1, m_topBg2})
        if (top) top->setPositionY(top->getPositionY() + extra);
    m_sceneId = sceneId;
    m_keep = keep;
    m_cleanUp = cleanUp;
    m_playCloud = playCloud;
    m_index = index;
    // Comes last, so that the HUD stays in place if the layout cannot be loaded.
    moveHud(false);
    return true;
}

void SceneTransition::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_centerBg1, m_centerBg2, m_topBg1, m_topBg2);
    layout.members("m_tag", m_tags);
}

void SceneTransition::onEnter() {
    CCAniNode::onEnter();
    // The node listens from the moment it enters the scene, which is before the caller can call
    // `start`. Without clouds, the scene changes within `start`, and the message must not be
    // missed.
    news()->addObserver(this, &SceneTransition::handleFinishMsg, "msgSceneChangeFinish");
}

void SceneTransition::onExit() {
    // Needed for a transition that leaves the scene before the message arrives.
    news()->removeObserver(this, "msgSceneChangeFinish");
    CCAniNode::onExit();
}

void SceneTransition::start() {
    playSound("world_cloud");
    if (!m_playCloud || !getAnimationManager()) {
        // Also covers a layout without an animation manager. Clearing the flag makes
        // `handleFinishMsg` go straight to `doFinish`, so `playTransitionEnd` never uses the
        // missing manager.
        m_playCloud = false;
        onTransitionMiddleFinish();
        return;
    }
    // Load the images of the new scene while the clouds close.
    if (m_sceneId == SCENE_ID_WORLD || m_sceneId == SCENE_ID_CITY) CCLoadSprite::prepareScene(m_sceneId);
    // The old scene shrinks while the clouds close, for example from a scale of 1 to 0.8.
    if (Layer* scene = scenes()->findLayerByLevel(0)) scene->runAction(ScaleTo::create(0.2f, scene->getScale() - 0.2f));
    getAnimationManager()->setAnimationCompletedCallback(this, &SceneTransition::onTransitionMiddleFinish);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
}

void SceneTransition::onTransitionMiddleFinish() {
    // Do nothing if the player has been logged out while the clouds closed: another scene is already running.
    if (m_finishHeard) return;
    // Keeps the transition alive until this method returns. If the message arrives during
    // `doInitScene` and no clouds are played, `doFinish` removes the node in the middle of this
    // call.
    Ref<SceneTransition> self = this;
    m_middleDone = true;
    scenes()->clearLastScene(m_sceneId);
    scenes()->doInitScene(m_sceneId, m_keep, m_cleanUp, true, m_index);
}

void SceneTransition::handleFinishMsg(Object*) {
    news()->removeObserver(this, "msgSceneChangeFinish");
    // If this is set before the clouds have closed, for example through `forceTransitionFinish`,
    // `onTransitionMiddleFinish` no longer replaces the scene.
    m_finishHeard = true;
    moveHud(true);
    if (m_playCloud)
        scheduleOnce(&SceneTransition::playTransitionEnd, 0.1f);
    else
        doFinish();
}

void SceneTransition::playTransitionEnd(float) {
    if (Layer* scene = scenes()->findLayerByLevel(0)) {
        // Done while the clouds still cover the scene, so the wait is hidden behind them.
        awaitPictures(scene);
        scene->setScale(0.7f);
        scene->runAction(ScaleTo::create(0.25f, 1));
    }
    // Takes the place of the callback set in `start`. Without this, the end of the second
    // animation would not remove the node, and `isUnderWay` would stay true.
    getAnimationManager()->setAnimationCompletedCallback(this, &SceneTransition::doFinish);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

void SceneTransition::doFinish() { removeFromParent(); }

}

#include "Classes/view/popup/world/moving/CityCrashView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/worldScreens.h"
#include "Classes/view/transition/SceneTransition.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int coverTag = 200120, coverZ = 1000;

// Close the screen at log-out, because the next account has its own city.
const PurgeAtLogOut s_purge(&CityCrashView::close);

/// Opens a sample in a dialog, where `followCity` does not close it although the city is on the map.
void showSample(Node* view) {
    PopupBaseView* dialog = PopupBaseView::create();
    dialog->setModelLayerOpacity(0);
    dialog->addChild(view);
    popups()->addPopupView(dialog, false, false);
}

const ViewEntry<CityCrashView> s_entry("CityCrashView", CityCrashView::create, false, &showSample);
}

void CityCrashView::followCity() {
    // Do nothing during a log-in or a change of scene: the map could not move to the new place yet.
    if (scenes()->getCurrentSceneId() == SCENE_ID_LOADING || InitDataParse::isRunning() || SceneTransition::isUnderWay()) return;
    const bool isDestroyed = world()->cityPoint.x < 0;
    if (isDestroyed == isShown()) return;
    if (isDestroyed) return Director::getInstance()->getRunningScene()->addChild(create(), coverZ, coverTag);
    popups()->removeAllPopupView();
    close();
    showNewCity();
    const Point place = world()->cityPoint;
    showHint(lang(texts::cityRebuiltAt, "X:" + CC_ITOA(place.x) + " Y:" + CC_ITOA(place.y)));
}

bool CityCrashView::isShown() {
    const Scene* scene = Director::getInstance()->getRunningScene();
    return scene && scene->getChildByTag(coverTag);
}

void CityCrashView::close() {
    if (isShown()) Director::getInstance()->getRunningScene()->removeChildByTag(coverTag);
}

bool CityCrashView::init() {
    if (!Node::init() || !CCBLoadFile("CityCrashView", this, this)) return false;
    setContentSize(windowSize());
    // Let the screen receive touches before the dialogs that it covers.
    TouchDispatcher::markView(this);
    m_info->setString(lang(texts::yourWallHasFallen));
    m_buttonLabel->setString(lang(texts::rebuildCity));
    return true;
}

void CityCrashView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buttonRebuild, m_info, m_buttonLabel);
    layout.selector("onClickButtonRebuild", this, &CityCrashView::onClickButtonRebuild);
}

void CityCrashView::onEnter() {
    Node::onEnter();
    if (TextInputDelegate* field = TextInput::shared()->getAttached()) field->detachWithIME();
    listen(this, -1, true);
}

void CityCrashView::onExit() {
    unlisten(this);
    Node::onExit();
}

void CityCrashView::onClickButtonRebuild(Object*, ControlEvent) {
    const auto callback = &CityCrashView::onRebuildCallback;
    request::rebuildCity(Outcome(this).disabling(m_buttonRebuild).granted(callback).failed(callback));
}

void CityCrashView::onRebuildCallback(Object*) {
    // If the city has a new place, `followCity` closes the screen.
    if (world()->cityPoint.x >= 0) return;
    // Show the error here instead of in a dialog, because the connection's own dialog may already be open.
    m_info->setString(lang(texts::yourWallHasFallen) + "\n\n" + lang("client.networkError"));
}

void CityCrashView::showNewCity() {
    const int index = WorldController::getIndexByPoint(world()->cityPoint);
    world()->pendingFreshResourceTile = index;
    if (WorldMapView* map = WorldMapView::instance()) return map->goHome(true);
    // Do not count this as the player's first visit to the map, so that the sound for the first visit plays next time.
    const std::string key = player().uid + "isFirstPop";
    if (!defaults()->getIntegerForKey(key, 0)) {
        defaults()->setIntegerForKey(key, 1);
        defaults()->flush();
        world()->isFirstVisit = true;
    }
    scenes()->gotoSceneById(SCENE_ID_WORLD, false, true, index);
}

}

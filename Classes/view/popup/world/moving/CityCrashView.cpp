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
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int coverTag = 200120, coverZ = 1000;

// Remove the cover at log-out, because the next account has its own city.
const PurgeAtLogOut s_purge([] {
    if (CityCrashView::isShown()) Director::getInstance()->getRunningScene()->removeChildByTag(coverTag);
});

const ViewEntry<CityCrashView> s_entry("CityCrashView", CityCrashView::create, false,
                                       [](Node* view) { Director::getInstance()->getRunningScene()->addChild(view, coverZ, coverTag); });
}

void CityCrashView::cover(Node* scene) {
    if (!scene || scene->getChildByTag(coverTag)) return;
    if (Node* view = create()) scene->addChild(view, coverZ, coverTag);
}

bool CityCrashView::isShown() {
    const Scene* scene = Director::getInstance()->getRunningScene();
    return scene && scene->getChildByTag(coverTag);
}

void CityCrashView::leadTo(int tile) {
    if (!isShown()) return;
    const Point point = WorldController::getPointByIndex(tile);
    popups()->removeAllPopupView();
    Director::getInstance()->getRunningScene()->removeChildByTag(coverTag);
    showNewCity(tile);
    showHint(lang(texts::cityRebuiltAt, "X:" + CC_ITOA(point.x) + " Y:" + CC_ITOA(point.y)));
}

bool CityCrashView::init() {
    if (!Node::init() || !CCBLoadFile("CityCrashView", this, this)) return false;
    setContentSize(windowSize());
    m_info->setString(lang(texts::yourWallHasFallen));
    m_buttonLabel->setString(lang(texts::rebuildCity));
    return true;
}

void CityCrashView::bindLayout(LayoutBinder& layout) {
    layout.member("m_buttonRebuild", m_buttonRebuild).member("m_info", m_info).member("m_buttonLabel", m_buttonLabel);
    layout.selector("onClickButtonRebuild", this, &CityCrashView::onClickButtonRebuild);
}

void CityCrashView::onEnter() {
    Node::onEnter();
    listen(this, -1, true);
}

void CityCrashView::onExit() {
    unlisten(this);
    Node::onExit();
}

void CityCrashView::onClickButtonRebuild(Object*, ControlEvent) {
    request::rebuildCity(
        Outcome(this).disabling(m_buttonRebuild).granted(&CityCrashView::onRebuildCallback).failed(&CityCrashView::offerAgain));
}

void CityCrashView::offerAgain() {
    // Show the error here instead of in a dialog, because the connection's own dialog may already be open.
    m_info->setString(lang(texts::yourWallHasFallen) + "\n\n" + lang("client.networkError"));
}

void CityCrashView::onRebuildCallback(Object* answer) {
    const auto* site = dynamic_cast<Dictionary*>(answer);
    if (!site || !site->intForKey("point")) return offerAgain();
    leadTo(site->intForKey("point"));
}

void CityCrashView::showNewCity(int index) {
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

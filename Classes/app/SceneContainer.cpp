/*
 * Builds the node tree in which the game shows its layers, and decides what the back key does. The
 * container registers itself with the scene controller at creation, and listens for keys only
 * between onEnter and onExit. A key press passes through several guards, and then goes either to
 * the current popup or, if there is none, to a choice by scene.
 */
#include "Classes/app/SceneContainer.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/battle/BattleScene.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"

namespace game {

namespace {
// Does nothing if the layer at level 0 is not a battle.
void leaveBattle() {
    if (auto* battle = dynamic_cast<BattleScene*>(scenes()->findLayerByLevel(0))) battle->goBackMainScene();
}
}

SceneContainer* SceneContainer::create() { return initialised(new SceneContainer); }

bool SceneContainer::init() {
    if (!Scene::init()) return false;
    constexpr int aboveCovers = 2000;
    for (int level = 0; level <= aboveAll; ++level) {
        Node* node = Node::create();
        node->setContentSize(getContentSize());
        TouchDispatcher::markView(node);
        // The tag is the level's number, 0 to 11. Levels 0 to 10 share z-order 0, so they are
        // drawn in the order in which they are added; level 11 gets 2000 and stays above them.
        addChild(node, level == aboveAll ? aboveCovers : 0, level);
    }
    // Done after the loop, so that the controller receives a container that already has its
    // levels.
    scenes()->setContainer(this);
    return true;
}

void SceneContainer::onEnter() {
    Scene::onEnter();
    Director::getInstance()->getKeypadDispatcher()->addDelegate(this);
}

void SceneContainer::onExit() {
    Director::getInstance()->getKeypadDispatcher()->removeDelegate(this);
    Scene::onExit();
}

void SceneContainer::keyBackClicked() {
    if (DoubleTapGuard::isProtectingDialog()) return;
    // The back key closes the map's own dialogs first, because they are above all popups and above the ring menu that has opened them.
    if (WorldMapView* world = WorldMapView::instance(); world && !popups()->getKeptOnTop() && world->closeTileDialog()) return;
    // While popups are moving, the key is swallowed, so that a second press cannot act on a
    // half-opened or half-closed popup. A popup that is kept on top is exempt.
    if (popups()->isMoving() && !popups()->getKeptOnTop()) return;
    PopupBaseView* popup = popups()->getCurrentPopupView();
    if (popup)
        backInPopup(popup);
    else
        backWithoutPopup();
}

void SceneContainer::backWithoutPopup() {
    GameController* game = GameController::getInstance();
    int scene = scenes()->getCurrentSceneId();
    const std::string& channel = data()->publishChannel;
    // Before asking whether to quit, close the ring menu and cancel the move of a building. Neither must stay open below that question.
    if (ImperialScene* city = ImperialScene::current()) city->closeRing();
    if (UIComponent::exists()) hud()->cancelMoveBuild();
    // These two channels replace the game's own question with the platform's, but only in the
    // city. In the loading scene they still get the dialog below.
    if (scene == SCENE_ID_CITY && (channel == "uc_ad" || channel == "360")) {
        game->platformQuit();
    } else if (scene == SCENE_ID_LOADING || scene == SCENE_ID_CITY) {
        YesNoDialog::showQuitDialog(Callback::create(game, &GameController::quitGame), true);
    } else if (scene == SCENE_ID_REPLAY) {
        leaveBattle();
    } else if (scene == SCENE_ID_WORLD) {
        if (WorldMapView* world = WorldMapView::instance()) world->onPopupViewClear();
    }
}

void SceneContainer::backInPopup(PopupBaseView* popup) {
    // The popup may use up the key itself; the general rules below apply only if it returns false.
    if (popup->answerBackKey()) return;
    if (auto* dialog = dynamic_cast<YesNoDialog*>(popup)) {
        // Takes the same path as a tap on the cancel button, so the dialog is not just removed.
        dialog->keypressedBtnCancel(nullptr, ControlEventTouchUpInside);
        return;
    }
    if (ViewTable::isA(popup, "ChatView") || dynamic_cast<MailDialogView*>(popup)) {
        Scene* scene = Director::getInstance()->getRunningScene();
        // If the scene has been shifted vertically, the first press only moves it back and leaves
        // the popup open. The next press finds 0 here and closes the popup.
        if (scene->getPositionY() != 0) {
            scene->setPositionY(0);
            return;
        }
        scenes()->getCurrentLayerByLevel(2)->setPositionY(0);
    }
    // With one popup open, the controller goes back; with two or more, only this popup is removed
    // and those below it remain.
    if (popups()->getCurrViewCount() < 2)
        popups()->goBackPopupView(nullptr);
    else
        popups()->removePopupView(popup, true, true);
}

}

#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/scripts/LuaEngine.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {
constexpr int noticeLevel = 8, containerOrder = 99999, containerTag = 99999;
constexpr int noticeTag = 99999, inPopupTag = 99998, touchTag = 99997, countdownTag = 99996;
constexpr float fromTop = 210, stripHeight = 50, touchHeight = 80;
constexpr float notShown = -1;

void add(Node* container, FlySystemUpdateHint* hint, int tag, float y) {
    const Size window = windowSize();
    hint->setPosition(window.width / 2, window.height - fromTop - y);
    container->addChild(hint, 0, tag);
}

/// Removes the notice that is being shown. The countdown to a server stop remains.
void removeNotice(Node* container) {
    const std::vector<Ref<Node>> children(container->getChildren().begin(), container->getChildren().end());
    for (Node* child : children)
        if (child->getTag() != countdownTag) container->removeChild(child);
}

Node* findContainer() {
    const Layer* level = scenes()->getCurrentLayerByLevel(noticeLevel);
    return level ? level->getChildByTag(containerTag) : nullptr;
}
}

Node* LuaController::getChatNoticeContainer() {
    Layer* level = scenes()->getCurrentLayerByLevel(noticeLevel);
    if (level && !findContainer()) level->addChild(Node::create(), containerOrder, containerTag);
    return findContainer();
}

void LuaController::addSystemUpdate(double endTime, bool showNow, Text text, int kind, Text icon) {
    Node* container = getChatNoticeContainer();
    // Drop the notice if the shell's chat screen covers the game. Only chat notices wait until that screen is closed.
    if (!container || guide()->isInTutorial() || ChatServiceLumo::isChatShowing) return;
    if (kind != FLY_HINT_SERVER_STOP)
        return queueNotice(rowOf({{"hintType", "SystemUpdate"}, {"tip", text}, {"type", kind}, {"icon", icon}}), true);
    container->removeChildByTag(countdownTag);
    if (endTime < now()) return;
    if (auto* hint = FlySystemUpdateHint::create(endTime, showNow, text, kind, icon)) add(container, hint, countdownTag, 0);
}

void LuaController::addChatNotice(Dictionary* line) {
    if (!line || !chat()->getIsNoticeOpen() || guide()->isInTutorial()) return;
    queueNotice(line, !ChatServiceLumo::isChatShowing);
}

void LuaController::queueNotice(Dictionary* notice, bool mayShow) {
    const Node* container = getChatNoticeContainer();
    if (!container) return;
    m_waiting.push_back(notice);
    if (mayShow && !container->getChildByTag(noticeTag)) changeChatNotice();
}

void LuaController::changeChatNotice(Object*) {
    Node* container = m_waiting.empty() ? findContainer() : getChatNoticeContainer();
    if (!container) return;
    removeNotice(container);
    container->stopAllActions();
    while (!m_waiting.empty()) {
        const Ref<Dictionary> notice = m_waiting.front();
        m_waiting.pop_front();
        if (createChatNotice(notice)) return;
    }
}

bool LuaController::createChatNotice(const Dictionary* notice) {
    Node* container = getChatNoticeContainer();
    if (!notice || !container || container->getChildByTag(noticeTag)) return false;
    const float stay = notice->has("hintType") ? showSystemNotice(container, notice) : showScriptNotice(container, notice);
    if (stay < 0) return false;
    container->runAction(Sequence::create(DelayTime::create(stay), Callback::create(this, &LuaController::changeChatNotice)->weakCopy()));
    return true;
}

float LuaController::showSystemNotice(Node* container, const Dictionary* notice) {
    auto* hint = FlySystemUpdateHint::create(0, true, notice->stringForKey("tip"), notice->intForKey("type"), notice->stringForKey("icon"));
    if (!hint) return notShown;
    add(container, hint, noticeTag, stripHeight);
    return hint->getRollTime();
}

float LuaController::showScriptNotice(Node* container, const Dictionary* line) {
    if (!hasNoticeFiles() || !runEntryScript()) return notShown;
    CCModelLayer* touches = CCModelLayer::create();
    touches->setContentSize(Size(windowSize().width, touchHeight));
    container->addChild(touches, 0, touchTag);
    const double showTime = chat()->getNoticeShowTime();
    const auto result = LuaEngine::shared()->call("addChatNotice", {line, scriptFolder(), showTime});
    if (!result || result->numbers.empty() || !(result->numbers.front() >= 0)) {
        removeNotice(container);
        return notShown;
    }
    showSceneNotice(popups()->getCurrViewCount() == 0);
    return static_cast<float>(result->numbers.front());
}

void LuaController::closeChatNotice() {
    Node* container = findContainer();
    if (!container) return;
    removeNotice(container);
    if (m_waiting.empty()) container->stopAllActions();
}

void LuaController::showSceneNotice(bool inScene) {
    const Node* container = findContainer();
    if (!container) return;
    Node* forScene = container->getChildByTag(noticeTag);
    Node* forPopup = container->getChildByTag(inPopupTag);
    Node* touches = container->getChildByTag(touchTag);
    if (!forScene || !forPopup || !touches) return;
    forScene->setVisible(inScene);
    forPopup->setVisible(!inScene);
    touches->setPosition((inScene ? forScene : forPopup)->getPosition());
}

void LuaController::onPopupOut(Object*) {
    if (!findContainer()) return;
    if (popups()->getCurrViewCount() == 0 && popups()->getGoBackViewCount() == 0) showSceneNotice(true);
}

}

#include "Classes/app/scripts/LuaController.h"

#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"

namespace game {

namespace {
constexpr int noticeLevel = 8, containerOrder = 99999;
constexpr int containerTag = 99999, noticeTag = 99999, countdownTag = 99998;
constexpr float fromTop = 210, stripHeight = 50;

Ref<LuaController> s_instance;
PurgeAtLogOut s_purge(&LuaController::purgeData);

void add(Node* container, FlySystemUpdateHint* hint, int tag, float y) {
    const Size window = Director::getInstance()->getWinSize();
    hint->setPosition(window.width / 2, window.height - fromTop - y);
    container->addChild(hint, 0, tag);
}
}

LuaController* LuaController::getInstance() {
    if (!s_instance) s_instance = adopt(new LuaController);
    return s_instance;
}

void LuaController::purgeData() { s_instance = nullptr; }

Node* LuaController::getChatNoticeContainer() {
    Layer* level = SceneController::getInstance()->getCurrentLayerByLevel(noticeLevel);
    if (!level) return nullptr;
    Node* container = level->getChildByTag(containerTag);
    if (!container) level->addChild(container = Node::create(), containerOrder, containerTag);
    return container;
}

void LuaController::addSystemUpdate(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon) {
    Node* container = getChatNoticeContainer();
    if (!container || GuideController::share()->isInTutorial()) return;
    if (kind == FLY_HINT_SERVER_STOP) {
        container->removeChildByTag(countdownTag);
        if (endTime >= GlobalData::shared()->getWorldTime())
            add(container, FlySystemUpdateHint::create(endTime, showNow, text, kind, icon), countdownTag, 0);
        return;
    }
    m_waiting.push_back({text, kind, icon});
    if (!container->getChildByTag(noticeTag)) changeChatNotice();
}

void LuaController::changeChatNotice() {
    Node* container = getChatNoticeContainer();
    if (!container || m_waiting.empty()) return;
    const Notice notice = m_waiting.front();
    m_waiting.pop_front();
    container->removeChildByTag(noticeTag);
    auto* hint = FlySystemUpdateHint::create(0, true, notice.text, notice.kind, notice.icon);
    add(container, hint, noticeTag, stripHeight);
    container->stopAllActions();
    container->runAction(
        Sequence::create(DelayTime::create(hint->getRollTime()), Callback::createWeak(this, &LuaController::changeChatNotice)));
}

}

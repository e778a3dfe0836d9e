/*
 * Shows a tip with a caption and the adviser's name as a popup, and closes it at the player's next
 * touch. The view listens for touches only between onEnter and onExit, and the result of
 * ccTouchBegan decides who gets the touch. One on the panel or the portrait is claimed, and closes
 * the tip when it ends. One elsewhere closes the tip at once and is passed on. Both ways lead to
 * onClose, which restarts the idle time if a city scene exists and then removes the popup.
 */
#include "Classes/view/guide/NpcTalkView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/guide/PlotViews.h"

namespace game {

namespace {
const ViewEntry<NpcTalkView> s_entry(
    "NpcTalkView", [] { return NpcTalkView::create(lang(texts::layOutFarm)); }, true);

void slideIn(Node* node, float from) {
    constexpr float seconds = 0.2f;
    node->runAction(MoveTo::create(seconds, node->getPosition()));
    node->setPositionX(node->getPositionX() + from);
}
}

NpcTalkView* NpcTalkView::create(const std::string& text) { return initialised(new NpcTalkView, text); }

bool NpcTalkView::init(const std::string& text) {
    constexpr float way = 300;
    loadStoryPictures();
    if (!initWithLayout("NpcTalkView")) return false;
    removeModelLayer();
    m_nameText->setString(lang(texts::adviser));
    m_contentText->setString(text);
    m_nextTTF->setString(lang(texts::tapToContinue));
    slideIn(m_iconNode, -way);
    slideIn(m_txtNode, way);
    return true;
}

void NpcTalkView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_contentText, m_nameText, m_nextTTF, m_iconNode, m_txtNode, m_portrait, m_panel);
}

void NpcTalkView::onEnter() {
    PopupBaseView::onEnter();
    // The last argument makes the dispatcher swallow claimed touches, so a touch for which
    // ccTouchBegan returns true does not reach delegates of later priority.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
}

void NpcTalkView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

bool NpcTalkView::ccTouchBegan(Touch* touch) {
    if (isTouchInside(m_panel, touch) || isTouchInside(m_portrait, touch)) return true;
    // Close without an animation: while a popup is open or moving, the nodes below it do not receive touches.
    setUseAnimation(false);
    onClose();
    return false;
}

void NpcTalkView::onClose() {
    if (ImperialScene* city = ImperialScene::current()) city->reSetTalkTime();
    // The removal comes last and no member is used after it, so it may release the view.
    popups()->removePopupView(this);
}

}

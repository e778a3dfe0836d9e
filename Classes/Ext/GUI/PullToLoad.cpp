#include "Classes/Ext/GUI/PullToLoad.h"

namespace game {

namespace {
constexpr int beforeRowsAndButtons = -3;
constexpr float leastPull = 30, leastFingerWay = 10;

/// Returns the content offset of a list that is scrolled to its end: 0, or more if the rows do not fill the list.
float endOffset(const ScrollView* list) { return std::max(0.0f, list->minContainerOffset().y); }
}

PullToLoad* PullToLoad::create(ScrollView* list, std::function<void()> load) {
    PullToLoad* pull = initialised(new PullToLoad);
    pull->m_list = list;
    pull->m_load = std::move(load);
    return pull;
}

void PullToLoad::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, beforeRowsAndButtons, false);
}

void PullToLoad::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

bool PullToLoad::ccTouchBegan(Touch* touch) {
    return m_hasMore && m_list->isShown() && m_list->getViewRect().containsPoint(touch->getLocation());
}

void PullToLoad::ccTouchMoved(Touch* touch) {
    constexpr float held = 0.8f;
    const Point offset = m_list->getContentOffset();
    const bool isPulled = m_isAtTop ? offset.y < m_list->minContainerOffset().y : offset.y > endOffset(m_list);
    // Make the list follow the touch more slowly. After this call, the list moves by the touch's whole movement, so move it back by most of
    // this distance first.
    if (m_isSlow && m_list->isDragging() && isPulled) m_list->setContentOffset(offset - Point(0, touch->getDelta().y * held));
    if (onPull) onPull(isFarEnough());
}

void PullToLoad::ccTouchEnded(Touch* touch) {
    const float way = touch->getLocation().y - touch->getStartLocation().y;
    if (m_hasMore && (m_isAtTop ? -way : way) >= leastFingerWay && isFarEnough()) scheduleOnce(&PullToLoad::load, 0);
}

bool PullToLoad::isFarEnough() const {
    const float offset = m_list->getContentOffset().y;
    return (m_isAtTop ? m_list->minContainerOffset().y - offset : offset - endOffset(m_list)) > leastPull;
}

void PullToLoad::load(float) { m_load(); }

}

#include "Classes/Ext/GUI/ModelWatch.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void ModelWatch::addTo(Node* page, std::function<void()> show) {
    auto* watch = initialised(new ModelWatch);
    watch->m_show = std::move(show);
    watch->scheduleUpdate();
    page->addChild(watch);
}

void ModelWatch::onEnter() {
    Node::onEnter();
    showPresent();
}

void ModelWatch::update(float) {
    if (m_seen != news()->getPostCount()) showPresent();
}

void ModelWatch::showPresent() {
    const Ref<Node> held = getParent();
    m_show();
    // Read the count last, to ignore the notifications that `m_show` itself has posted.
    m_seen = news()->getPostCount();
}

}

#include "Classes/view/guiExt/PageRefresh.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

void PageRefresh::addTo(PopupBaseView* page, std::vector<const char*> news) {
    auto* refresh = initialised(new PageRefresh);
    refresh->m_news = std::move(news);
    page->addChild(refresh);
}

void PageRefresh::onEnter() {
    Node::onEnter();
    // The page has just requested its data, so the interval until the next request begins now.
    m_interval.begin();
    for (const char* name : m_news) news()->addObserver(this, &PageRefresh::askSoon, name);
}

void PageRefresh::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

void PageRefresh::askSoon(Object*) {
    if (!isScheduled(&PageRefresh::ask)) scheduleOnce(&PageRefresh::ask, m_interval.secondsLeft());
}

void PageRefresh::ask(float) {
    m_interval.begin();
    static_cast<PopupBaseView*>(getParent())->askServer();
}

}

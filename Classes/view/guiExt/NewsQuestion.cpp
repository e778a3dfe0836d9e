/*
 * Collects news for a page while it is on screen: the first one schedules `ask` for the rest of
 * the pause, and later ones are absorbed until it has run.
 */
#include "Classes/view/guiExt/NewsQuestion.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

void NewsQuestion::addTo(PopupBaseView* page, std::vector<const char*> news) {
    auto* question = initialised(new NewsQuestion);
    question->m_news = std::move(news);
    page->addChild(question);
}

void NewsQuestion::onEnter() {
    Node::onEnter();
    // The page has just requested its data, so the pause before the next request begins now.
    m_pause.begin();
    for (const char* name : m_news) news()->addObserver(this, &NewsQuestion::askSoon, name);
}

void NewsQuestion::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

void NewsQuestion::askSoon(Object*) {
    if (!isScheduled(&NewsQuestion::ask)) scheduleOnce(&NewsQuestion::ask, m_pause.secondsLeft());
}

void NewsQuestion::ask(float) {
    m_pause.begin();
    // The cast relies on `addTo`, which attaches the node to a `PopupBaseView`; any other parent
    // would break it.
    static_cast<PopupBaseView*>(getParent())->askServer();
}

}

#include "Classes/view/guiExt/PageRefresh.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

void PageRefresh::addTo(PopupBaseView* page, std::vector<const char*> names) {
    auto* refresh = initialised(new PageRefresh);
    for (const char* name : names) news()->addObserver(refresh, &PageRefresh::askSoon, name);
    page->addChild(refresh);
}

void PageRefresh::onEnter() {
    Node::onEnter();
    // The page has just requested its data, so the interval until the next request begins now.
    m_interval.begin();
}

void PageRefresh::askSoon(Object*) {
    // While another page covers this one, the timer waits until the page is shown again.
    if (!isScheduled(&PageRefresh::ask)) scheduleOnce(&PageRefresh::ask, m_interval.secondsLeft());
}

void PageRefresh::ask(float) {
    m_interval.begin();
    static_cast<PopupBaseView*>(getParent())->askServer();
}

}

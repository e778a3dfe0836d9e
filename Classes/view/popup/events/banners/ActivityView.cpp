/*
 * Builds a page from an event's banner, title and story, with a button that opens a popup of
 * rewards. The layout is loaded first because the later steps use the nodes it binds. The event is
 * kept in a member for the story, the page title and the button, which need it after init() or
 * outside it.
 */
#include "Classes/view/popup/events/banners/ActivityView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/banners/ScriptEventViews.h"

namespace game {

ActivityView* ActivityView::create(ActivityEventObj* event) { return initialised(new ActivityView, event); }

bool ActivityView::init(ActivityEventObj* event) {
    if (!event || !loadEventPage(this, "ActivityView")) return false;
    m_event = event;
    m_rwdBtn->setVisible(event->exchange == "1" || event->exchange == "2");
    fitButtonTitle(m_rwdBtn, lang(texts::showEventRewards));
    m_titleLabel->setString(event->name);
    m_picNode->addChild(createEventBanner(event, event->desc));
    addStory();
    return true;
}

void ActivityView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_listNode, m_labelNode, m_titleLabel, m_infoLabel, m_rwdBtn);
    layout.selector("onClickRwdBtn", this, &ActivityView::onClickRwdBtn);
}

void ActivityView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(m_event->name);
}

void ActivityView::addStory() {
    // The story is a text key, so an empty one is not looked up.
    m_infoLabel->setString(m_event->story.empty() ? "" : lang(m_event->story));
    m_labelNode->setContentSize(m_infoLabel->boundingBox().size);
    // A node can have only one parent, so it is detached before it goes to the list. Its size must
    // be set by then, as it depends on the text just assigned.
    m_labelNode->removeFromParent();
    scrollIfTaller(m_listNode, m_labelNode);
}

void ActivityView::onClickRwdBtn(Object*, ControlEvent) { openDialog(ActivityRwdView::create(m_event)); }

}

/*
 * Creates popups around nodes that Lua scripts build for an event. Each init() first checks the
 * event's script, then passes the script's node to host(), which puts it into the popup. A failure
 * at either step makes init() return false.
 */
#include "Classes/view/popup/events/banners/ScriptEventViews.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/events/ActivityController.h"

namespace game {

bool ScriptEventView::host(Node* content, Size size) {
    // The content is checked before the base class is initialised. This is the place where
    // PopupBaseView::init() runs, so the derived init() methods must not call it themselves.
    if (!content || content->getChildrenCount() == 0 || !PopupBaseView::init()) return false;
    setContentSize(size);
    addChild(content);
    return true;
}

ActivityRwdView* ActivityRwdView::create(ActivityEventObj* event) { return initialised(new ActivityRwdView, event); }

ActivityRwdView* ActivityRwdView::createByActId(const std::string& id) { return create(events()->getEventObjFromArray(id)); }

bool ActivityRwdView::init(ActivityEventObj* event) {
    LuaController* scripts = LuaController::getInstance();
    return scripts->checkActLuaValid(event) && host(scripts->createActivityRwdView(event), windowSize());
}

ActivityDetailView* ActivityDetailView::create(ActivityEventObj* event) { return initialised(new ActivityDetailView, event); }

bool ActivityDetailView::init(ActivityEventObj* event) {
    LuaController* scripts = LuaController::getInstance();
    return scripts->checkActLuaValid(event) && host(scripts->createActivityView(event), Size(640, 852));
}

}

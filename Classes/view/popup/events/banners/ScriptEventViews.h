#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;

/// Base class of popups whose content is drawn by an event's script. Without the script, `create` returns null.
class ScriptEventView : public PopupBaseView {
protected:
    /// Shows `content` in the popup. Returns false if `content` is null or has no children.
    bool host(Node* content, Size size);
};

/// Popup with the event's rewards.
class ActivityRwdView : public ScriptEventView {
public:
    static ActivityRwdView* create(ActivityEventObj* event);
    static ActivityRwdView* createByActId(const std::string& id);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
};

/// Popup with the event's details. Unused in the game.
class ActivityDetailView : public ScriptEventView {
public:
    static ActivityDetailView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
};

}

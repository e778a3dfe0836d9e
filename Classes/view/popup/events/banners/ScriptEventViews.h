#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;

/// A popup whose content an event's script draws; it cannot be made without that script.
class ScriptEventView : public PopupBaseView {
protected:
    /// False for no content or an empty one.
    bool host(Node* content, Size size);
};

/// The rewards of such an event.
class ActivityRwdView : public ScriptEventView {
public:
    static ActivityRwdView* create(ActivityEventObj* event);
    static ActivityRwdView* createByActId(const std::string& id);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
};

/// Its details.
class ActivityDetailView : public ScriptEventView {
public:
    static ActivityDetailView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
};

}

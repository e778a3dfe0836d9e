/*
 * Shows the time left and the number of claimable rewards, both read from the shared event
 * controller. init() fills the widgets once, then schedules refresh() without an interval, so it
 * runs every frame.
 */
#include "Classes/view/popup/events/threeDays/ActivityBoxLastWishes.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/events/ActivityController.h"

namespace game {

static const ViewEntry<ActivityBoxLastWishes> s_entry("ActivityBoxLastWishes", &ActivityBoxLastWishes::create);

ActivityBoxLastWishes* ActivityBoxLastWishes::create() { return initialised(new ActivityBoxLastWishes); }

bool ActivityBoxLastWishes::init() {
    if (!events()->lastWishOpen || !CCBLoadFile("ActivityBoxLastWishes", this, this)) return false;
    refresh(0);
    schedule(&ActivityBoxLastWishes::refresh);
    return true;
}

void ActivityBoxLastWishes::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_newNode, m_timeLabel, m_newQuesNum); }

void ActivityBoxLastWishes::refresh(float) {
    const int left = minus(events()->lastWishEndTime, now());
    m_newNode->setVisible(events()->lastWishClaimable > 0);
    m_newQuesNum->setString(CC_ITOA(events()->lastWishClaimable));
    m_timeLabel->setString(CC_SECTOA(std::max(0, left)));
    // Hides the whole holder of the icon once the time is up. The check is needed because the
    // first call comes from init(), before the icon has been added to a parent.
    if (getParent()) getParent()->setVisible(left > 0);
}

}

/*
 * Shows an event as a banner and opens the matching screen on a tap. `ActivityListAdNewCell` is a
 * wrapper that picks the kind of banner by the event's panel type: scripted events get
 * `ActivityAdLuaCell`, and the others `ActivityListAdCell`. The latter loads a layout, arranges
 * its texts by type, and updates the remaining time on a schedule. Its `open` depends on the
 * event's type and time, and for some types on whether the hall is the current popup.
 */
#include "Classes/view/popup/events/banners/ActivityListAdCell.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/CrossServiceActivity/CrossServiceActivityView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/banners/ActivityTipView.h"
#include "Classes/view/popup/events/banners/ActivityView.h"
#include "Classes/view/popup/events/hall/ActivityListView.h"
#include "Classes/view/popup/events/score/ActivityBeginView.h"
#include "Classes/view/popup/events/siege/AllianceActivityView.h"

namespace game {

namespace {
using Event = ActivityEventObj;

/// Positions and colours of the texts on a type of banner.
struct Look {
    // An `anchorX` of 0 aligns the texts left at `x`, and 0.5 centres them there. The heights are
    // those of the lines' middles, except that `nameY` is the top of the name for `Timeless`.
    float x, anchorX, nameY, infoY, timeY, nameSize;
    Color3 name, info;
    bool isZoomed;
};
constexpr Color3 gold{255, 219, 117}, pale{244, 236, 166}, green{0, 249, 0}, black{0, 0, 0};

Look lookOf(int type) {
    // x, anchorX, nameY, infoY, timeY, nameSize, name, info, isZoomed
    switch (type) {
        case Event::MonsterSiege:
        case Event::Notice: return {40, 0, 259, 217, 111, 36, gold, green, true};
        case Event::Timeless: return {40, 0, 321, 299, 68, 34, pale, green, false};
        case Event::CrossServer: return {196, 0.5f, 252.2f, 180.9f, 112.1f, 36, gold, green, true};
        default: return {324, 0.5f, 280.2f, 244.9f, 83.1f, 36, black, black, false};
    }
}

std::string infoOf(const Event* event) { return event->desc_info.empty() ? "" : lang(event->desc_info); }
}

ActivityListAdNewCell* ActivityListAdNewCell::create(Event* event) {
    ActivityListAdNewCell* cell = initialised(new ActivityListAdNewCell);
    cell->setData(event);
    return cell;
}

// Replaces the child instead of updating it, since the new event may need the other kind of
// banner.
void ActivityListAdNewCell::setData(Event* event) {
    removeAllChildren();
    if (event->panelType == Event::Script)
        addChild(ActivityAdLuaCell::create(event));
    else
        addChild(ActivityListAdCell::create(event));
}

ActivityListAdCell* ActivityListAdCell::create(Event* event) { return initialised(new ActivityListAdCell, event); }

bool ActivityListAdCell::init(Event* event) {
    if (!loadEventRow(this, "ActivityListAdCell")) return false;
    TapArea::addTo(
        m_activityAdImg, [this] { open(); }, eventTapTolerance, 1, false);
    // Must come before the first scheduled `tick`, which reads `m_event` without a check.
    setData(event);
    schedule(&ActivityListAdCell::tick, countdownInterval);
    return true;
}

void ActivityListAdCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_activityAdImg, m_bgNode, m_timeLabel1, m_nameTTF, m_infoTTF);
}

void ActivityListAdCell::setData(Event* event) {
    // Set first, because `tick` and `arrange` take the event from this member.
    m_event = event;
    tick(0);
    m_nameTTF->setString(event->name);
    m_infoTTF->setString(infoOf(event));
    Sprite* picture = CCLoadSprite::createSprite(event->Advertise_pic.empty() ? "57000_ad1.png" : eventPicture(event->Advertise_pic));
    picture->setAnchorPoint(0, 0);
    m_bgNode->removeAllChildren();
    m_bgNode->addChild(picture);
    arrange(picture);
}

void ActivityListAdCell::arrange(Sprite* picture) {
    constexpr float zoom = 1.2f, longNameWidth = 570;
    const Look look = lookOf(m_event->panelType);
    const auto place = [&look](CCLabelZD* label, float y, Color3 color) {
        label->setAlignment(look.anchorX > 0 ? TextAlign::Center : TextAlign::Left);
        label->setAnchorPoint(look.anchorX, 0.5f);
        label->setPosition(look.x, y);
        label->setColor(color);
    };
    m_nameTTF->setFontSize(look.nameSize);
    place(m_nameTTF, look.nameY, look.name);
    place(m_infoTTF, look.infoY, look.info);
    // Wrapping reads the label's anchor and position, so it has to follow `place`.
    wrapInBanner(m_infoTTF);
    place(m_timeLabel1, look.timeY, green);
    if (m_event->panelType == Event::Timeless) {
        // The name can take several lines here. It hangs down from its top edge, and the info text
        // moves down by the name's full height: a name 80 high lowers it by 80.
        m_nameTTF->setAnchorPoint(0, 1);
        m_nameTTF->setDimensions(longNameWidth, 0);
        m_infoTTF->setPositionY(m_infoTTF->getPositionY() - m_nameTTF->boundingBox().size.height);
    }
    if (!look.isZoomed) return;
    picture->setScale(zoom);
    // Scaling starts at the lower left corner. A picture 640 wide moves to -64, so that the extra
    // 128 is split between both sides, while all the extra height goes upwards.
    picture->setPositionX((1 - zoom) / 2 * picture->getContentSize().width);
}

void ActivityListAdCell::tick(float) {
    // Banners with the default picture show no time, and neither do `Timeless` ones.
    if (m_event->Advertise_pic.empty() || m_event->panelType == Event::Timeless) return m_timeLabel1->setString("");
    const std::string countdown = countdownOf(m_event);
    // The countdown is empty after the event's end. A `MonsterSiege` banner then stays without
    // text, and the others show the calendar text.
    m_timeLabel1->setString(countdown.empty() && m_event->panelType != Event::MonsterSiege ? lang(texts::onCalendar) : countdown);
}

void ActivityListAdCell::open() {
    playTapSound();
    const bool isInHall = dynamic_cast<ActivityListView*>(popups()->getCurrentPopupView());
    // This type is tested before the times, so its screen can open outside the event's period, but
    // only from the hall. For the other types, a tap before the start or after the end leads to
    // the tip.
    if (m_event->panelType == Event::MonsterSiege) {
        if (isInHall && !warnIfComingSoon()) openDialog(AllianceActivityView::create(m_event));
    } else if (now() < m_event->startTime || now() > m_event->endTime) {
        openDialog(ActivityTipView::create(m_event));
    } else if (m_event->panelType == Event::Score) {
        popups()->openPage(ActivityBeginView::create(m_event));
    } else if (m_event->panelType == Event::CrossServer && isInHall && !warnIfComingSoon()) {
        openDialog(CrossServiceActivityView::create(m_event));
    }
}

ActivityAdLuaCell* ActivityAdLuaCell::create(Event* event) { return initialised(new ActivityAdLuaCell, event); }

bool ActivityAdLuaCell::init(Event* event) {
    // No layout is loaded here, so the cell needs its size set by hand.
    setContentSize(bannerWidth, bannerHeight);
    addChild(createEventBanner(event, infoOf(event)));
    // The tap comes later, so the handler holds the event through its own `Ref` instead of the
    // plain pointer.
    const auto open = [event = Ref<Event>(event)] {
        playTapSound();
        popups()->openPage(ActivityView::create(event));
    };
    TapArea::addTo(this, open, eventTapTolerance, 1, false);
    return true;
}

}

/*
 * Shows an event as a list row whose state and time labels are refreshed by a timer, and reacts to
 * taps and purchases. The outer table cell is reused, but its inner row is rebuilt for each event
 * because the row's setup depends on the panel type. While on screen, a row listens for payments:
 * a matching payment is posted on as an offer change, which makes rows of known offers refill
 * themselves. A tap leads to an introduction before a score event starts, and afterwards to its
 * page once the server has answered.
 */
#include "Classes/view/popup/events/hall/ActivityListCell.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/net/request/events.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/hall/ActivityFirstOpenShowView.h"
#include "Classes/view/popup/events/score/ActivityBeginView.h"
#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

ActivityListNewCell* ActivityListNewCell::create(ActivityEventObj* event, Node* listArea) {
    ActivityListNewCell* cell = initialised(new ActivityListNewCell);
    cell->setData(event, listArea);
    return cell;
}

void ActivityListNewCell::setData(ActivityEventObj* event, Node* listArea) {
    removeAllChildren();
    // If the row cannot be created, the cell stays empty.
    if (Node* row = ActivityListCell::create(event, listArea)) addChild(row);
}

ActivityListCell* ActivityListCell::create(ActivityEventObj* event, Node* listArea) {
    return initialised(new ActivityListCell, event, listArea);
}

bool ActivityListCell::init(ActivityEventObj* event, Node*) {
    if (!event || !loadEventRow(this, "ActivityKing")) return false;
    TapArea::addTo(
        m_touchNode, [this] { open(); }, eventTapTolerance, 1, false);
    if (event->panelType == ActivityEventObj::Offer) PayFailureNotice::addTo(this);
    setData(event);
    return true;
}

void ActivityListCell::bindLayout(LayoutBinder& layout) {
    m_phases.bind(layout);
    BIND_MEMBERS(layout, m_touchNode, m_totalNode, m_actBG, m_title_name, m_time, m_state, m_detailTF);
}

void ActivityListCell::onEnter() {
    TableViewCell::onEnter();
    news()->addObserver(this, &ActivityListCell::onPaid, "pay_return");
    news()->addObserver(this, &ActivityListCell::onOfferChanged, "exchange.info");
    schedule(&ActivityListCell::tick, countdownInterval);
    // Time may have passed while the row was off screen, so the labels are updated without waiting
    // for the timer.
    tick(0);
}

void ActivityListCell::onExit() {
    news()->removeAllObservers(this);
    TableViewCell::onExit();
}

void ActivityListCell::setData(ActivityEventObj* event) {
    m_event = event;
    m_title_name->setString(event->name);
    m_detailTF->setString(event->panelType == ActivityEventObj::Score ? lang(texts::tapForDetails) : "");
    m_phases.showPhases(event);
    m_actBG->setDisplayFrame(CCLoadSprite::loadResource(eventPicture(event->actBgPic)));
    tick(0);
}

void ActivityListCell::tick(float) {
    // Timeless events and offers leave early, so their state label and phase level are not touched
    // here.
    if (m_event->panelType == ActivityEventObj::Timeless) return m_time->setString("");
    if (m_event->panelType == ActivityEventObj::Offer) return;
    if (now() < m_event->startTime) {
        m_state->setString(lang(texts::eventComingSoon));
        m_time->setString(timeUntil(texts::listedEventStartsIn, m_event->startTime));
    } else if (now() <= m_event->endTime) {
        // May be null, in which case the event's own name and end time are used.
        const ActivityEventObj* phase = m_event->getCurrentPhase();
        // An event may continue after its last phase. In that case, show the event's own name and end time.
        if (phase && phase->endTime <= now()) phase = nullptr;
        m_state->setString(lang(texts::activeEvent, phase ? phase->name : m_event->name));
        // A phase is over at its end time, while the event still counts as active at its own. A
        // phase with end time 1000 is therefore counted down to 999, and at 1000 it is dropped.
        m_time->setString(timeUntil(texts::timeLeft, phase ? phase->endTime - 1 : m_event->endTime));
    } else {
        m_state->setString(lang(texts::ended));
        m_time->setString("");
    }
    m_phases.showLevel(m_event->getCurrentLevelActivity());
}

void ActivityListCell::open() {
    if (m_event->panelType != ActivityEventObj::Score || m_isAsking) return;
    if (m_event->startTime > now()) return openDialog(ActivityFirstOpenShowView::create(m_event));
    // Captures the id instead of the row or the event, as the table may have rebuilt the row
    // before the answer arrives. The event is then looked up again in the current list.
    const auto show = [id = m_event->id](Object*) {
        playTapSound();
        popups()->openPage(ActivityBeginView::create(events()->getEventObjFromArray(id)));
    };
    request::eventDetails(m_event->id, Outcome(this).raising(m_isAsking).blocking(m_totalNode).granted(popups()->whileHere(show)));
}

void ActivityListCell::onPaid(Object* offerId) {
    const GoldExchangeItem* offer = GoldExchangeItem::find(m_event->activityid);
    // The notice comes for any payment, so the paid id is compared with the offer that belongs to
    // this event.
    if (offer && offer->id == textOf(offerId)) post("exchange.info", offerId);
}

void ActivityListCell::onOfferChanged(Object*) {
    // The notice does not say here which offer changed; a row refills itself if its own id is
    // among the month cards.
    if (data()->monthCards.count(m_event->activityid)) setData(m_event);
}

}

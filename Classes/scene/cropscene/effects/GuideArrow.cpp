/*
 * Shows a bouncing arrow, either at one place or at several in turn, and hides it after a fixed
 * time. Both ways of use begin with `hide`, which clears the timers, actions and flag of the
 * earlier use.
 */
#include "Classes/scene/cropscene/effects/GuideArrow.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/controller/PopupViewController.h"

namespace game {

namespace {
constexpr float height = 50, beat = 0.5f, pointSeconds = 5, tourSeconds = 10;

Action* bounce() {
    return Sequence::create(EaseSineOut::create(MoveBy::create(beat, {0, height})), EaseSineIn::create(MoveBy::create(beat, {0, -height})));
}
}

GuideArrow* GuideArrow::create() { return initialised(new GuideArrow); }

bool GuideArrow::init() {
    if (!initWithSpriteFrame(CCLoadSprite::loadResource("arrow_01.png"))) return false;
    setAnchorPoint(0.5f, 0);
    setScale(0.7f);
    setVisible(false);
    return true;
}

void GuideArrow::pointAt(Point place, bool keep) {
    // Must come before `m_isKept` is set, because `hide` resets that flag.
    hide();
    m_isKept = keep;
    setPosition(place);
    setVisible(true);
    runAction(RepeatForever::create(bounce()));
    // With a popup open, the arrow checks once a second and starts its five seconds when the popup
    // has gone.
    popups()->getCurrentPopupView() ? schedule(&GuideArrow::waitToBeSeen, 1) : scheduleOnce(&GuideArrow::hide, pointSeconds);
}

void GuideArrow::waitToBeSeen(float) {
    if (popups()->getCurrentPopupView()) return;
    unschedule(&GuideArrow::waitToBeSeen);
    scheduleOnce(&GuideArrow::hide, pointSeconds);
}

void GuideArrow::tour(std::vector<Point> places) {
    hide();
    m_places = std::move(places);
    m_step = 0;
    if (m_places.empty()) return;
    setVisible(true);
    next();
    scheduleOnce(&GuideArrow::hide, tourSeconds);
}

void GuideArrow::next() {
    // The modulo starts again at the first place after the last. Two bounces take 2 s, so a tour
    // of 10 s has time for five stops.
    setPosition(m_places[m_step++ % m_places.size()]);
    runAction(Sequence::create(bounce(), bounce(), Callback::createWeak(this, &GuideArrow::next)));
}

void GuideArrow::hide(float) {
    m_isKept = false;
    unschedule(&GuideArrow::hide);
    unschedule(&GuideArrow::waitToBeSeen);
    stopAllActions();
    setVisible(false);
}

}

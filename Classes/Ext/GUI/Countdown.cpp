/*
 * Rewrites a label with its remaining time at a fixed interval, starting in onEnter. show replaces
 * an earlier countdown and adds the new one before calling write, which finds the label through
 * getParent.
 */
#include "Classes/Ext/GUI/Countdown.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
constexpr int countdownTag = 8601;
}

void Countdown::show(CCLabelZD* label, int endTime, Wording wording, std::function<void()> ended) {
    stop(label);
    Countdown* countdown = initialised(new Countdown);
    countdown->m_endTime = endTime;
    countdown->m_wording = std::move(wording);
    countdown->m_ended = std::move(ended);
    label->addChild(countdown, 0, countdownTag);
    countdown->write();
}

void Countdown::stop(CCLabelZD* label) { label->removeChildByTag(countdownTag); }

void Countdown::onEnter() {
    Node::onEnter();
    write();
    schedule(&Countdown::tick, countdownInterval);
}

void Countdown::write() {
    // Stops at 0, because a tick may come after the end time.
    const std::string left = CC_SECTOA(std::max(0, m_endTime - now()));
    static_cast<CCLabelZD*>(getParent())->setString(m_wording ? m_wording(left) : left);
}

void Countdown::tick(float) {
    // Writes before the end check, so the label shows zero before the countdown is removed.
    write();
    if (now() < m_endTime) return;
    removeFromParent();
    if (m_ended) m_ended();
}

}

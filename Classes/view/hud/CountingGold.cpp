/*
 * Moves a displayed amount of gold towards a target in steps, one per tick of a schedule.
 * `countTo` sets the target and starts the schedule, `playAnimation` takes one step at a time, and
 * `stop` restores the nodes once both amounts are equal.
 */
#include "Classes/view/hud/CountingGold.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/values.h"

namespace game {

namespace {
constexpr float stepTime = 0.05f;
constexpr int pulseTag = 1;
constexpr float besideCoin = 72;

/// Returns the next step towards the target: half of a large difference, 5 for a medium one, 1 for a small one.
int stepTowards(int difference) {
    const int distance = std::abs(difference);
    // The steps shrink near the target. A difference of 100 goes to 50 and 25, then by fives to 20
    // and 15, then by ones: 19 steps, or about one second.
    const int step = distance > 25 ? distance / 2 : distance > 15 ? 5 : 1;
    return difference < 0 ? -step : step;
}
}

CountingGold* CountingGold::create(Node* icon, CCLabelZD* label, int gold, const std::vector<Node*>& resting) {
    auto* counter = initialised(new CountingGold);
    counter->m_icon = icon;
    counter->m_label = label;
    counter->m_fontSize = label->getFontSize();
    counter->m_resting.assign(resting.begin(), resting.end());
    counter->m_target = gold;
    counter->show(gold);
    return counter;
}

void CountingGold::countTo(int gold) {
    m_target = gold;
    if (gold <= 0) {
        show(gold);
        stop();
    }
    // This also ends the call after the branch above, where both amounts are already equal. A
    // running animation reads the new `m_target` at its next step.
    if (m_isCounting || gold == m_shown) return;
    m_isCounting = true;
    for (Node* node : m_resting) node->setVisible(false);
    for (Node* node : std::initializer_list<Node*>{m_icon, m_label})
        node->runAction(RepeatForever::create(Sequence::create(ScaleTo::create(0.1f, 0.95f), ScaleTo::create(0.1f, 1.15f))))
            ->setTag(pulseTag);
    schedule(&CountingGold::playAnimation, stepTime);
}

void CountingGold::playAnimation(float) {
    if (m_shown == m_target)
        stop();
    else
        show(m_shown + stepTowards(minus(m_target, m_shown)));
}

void CountingGold::show(int gold) {
    m_shown = gold;
    m_label->setFittingString(CC_CMDITOA(gold), m_fontSize, {besideCoin, 0});
}

void CountingGold::stop() {
    m_isCounting = false;
    unschedule(&CountingGold::playAnimation);
    for (Node* node : std::initializer_list<Node*>{m_icon, m_label}) {
        // Only the pulse is removed, by its tag; other actions of these nodes go on. The scale
        // must be reset because the pulse can end at any size between 0.95 and 1.15.
        node->stopActionByTag(pulseTag);
        node->setScale(1);
    }
    for (Node* node : m_resting) node->setVisible(true);
}

}

/*
 * Draws the points as a bar between point labels and chests, where equal steps stand for unequal
 * ranges of points. show clears the previous state and picks the window of tiers, stored in
 * m_first and m_steps, which addMarks and fractionOf depend on. When the animation has to reach a
 * later tier, the window is two steps longer than the visible part: the bar fills first, then
 * moveOn slides marks and bar to the left together and lets the bar finish.
 */
#include "Classes/view/popup/events/repay/RepayStrip.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCClipNode.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/controller/events/RepayController.h"

namespace game {

namespace {
constexpr int shownSteps = 5, movingSteps = 7;
constexpr float step = 112, barLeft = 2.5f, barHeight = 26, maxPointsWidth = 40, pause = 0.5f;

int lastTier() { return static_cast<int>(repay()->rewardTiers.size()) - 1; }
// Clamping makes a tier past the end equal to the last one, which gives the span of 0 that
// fractionOf handles. There must be at least one tier; the early return in show ensures it.
int pointsOf(int tier) { return repay()->rewardTiers[std::clamp(tier, 0, lastTier())].point; }
Action* after(float seconds, Action* action) { return Sequence::create(DelayTime::create(seconds), action); }
}

RepayStrip* RepayStrip::create(Size size) {
    auto* strip = initialised(new RepayStrip);
    Node *marksClip = CCClipNode::create(size), *barClip = CCClipNode::create(Size(size.width - 45, size.height));
    strip->m_marks = Node::create();
    strip->m_bar = CCLoadSprite::createScale9Sprite("01_03.png");
    strip->m_bar->setAnchorPoint(0, 0.5f);
    strip->m_bar->setScaleX(0);
    marksClip->addChild(strip->m_marks);
    barClip->addChild(strip->m_bar);
    barClip->setPositionX(23);
    strip->addChild(marksClip);
    strip->addChild(barClip);
    return strip;
}

void RepayStrip::show(bool animated) {
    m_marks->stopAllActions();
    m_marks->removeAllChildren();
    m_marks->setPositionX(0);
    m_bar->stopAllActions();
    // An earlier moveOn may have shifted the bar, so put it back.
    m_bar->setPosition(barLeft, 60);
    if (lastTier() < 1) return;

    const int before = repay()->getOldPayPoint(), points = repay()->getNewPayPoint(),
              next = std::max(1, repay()->getLVIndexByPoint(points));
    const bool moves = animated && next >= shownSteps && next < lastTier();
    m_steps = moves ? movingSteps : shownSteps;
    const int last = std::min(lastTier(), std::max(m_steps, next + 1));
    // With lastTier() 10 and next 7, a moving strip gets last 8 and m_first 1. Without movement
    // m_first is 3, which is also the first tier left in view after the slide.
    m_first = std::max(0, last - m_steps);
    m_bar->setPreferredSize(Size(step * static_cast<float>(m_steps), barHeight));
    addMarks(last);

    const float to = fractionOf(points, next - 1);
    if (!animated) return m_bar->setScaleX(to);
    const float from = before > pointsOf(m_first) ? fractionOf(before, std::max(repay()->getLVIndexByPoint(before) - 1, 0)) : 0;
    // In that example the bar halts at 5 / 7, the end of the visible steps.
    const float halt = moves && next - 1 >= m_first + shownSteps ? static_cast<float>(shownSteps) / movingSteps : to;
    const float filling = halt > 0 ? std::max(0.0f, halt - from + pause) : 0;
    m_bar->setScaleX(from);
    if (halt > 0) m_bar->runAction(after(pause, ScaleTo::create(filling, halt, 1)));
    if (moves && to > 0) moveOn(filling + pause, m_first + m_steps, halt, to);
}

void RepayStrip::addMarks(int last) {
    for (int tier = m_first; tier <= last; ++tier) {
        const float x = 20 + step * static_cast<float>(tier - m_first);
        CCLabelZD* label = CCLabelZD::create(CC_CMDITOA(pointsOf(tier)), 20);
        label->setColor({255, 236, 214});
        label->setMaxScaleXByWidth(maxPointsWidth);
        label->setPosition(x, 20);
        m_marks->addChild(label);
        if (tier == 0) continue;
        Sprite* chest = CCLoadSprite::createSprite("item302.png");
        chest->setPosition(x, 110);
        // Chests past the visible steps start at scale 0; moveOn finds them by their tag and makes
        // them grow.
        chest->setScale(tier > m_first + shownSteps ? 0 : tier < shownSteps ? 0.5f : 0.6f);
        m_marks->addChild(chest, 0, tier);
    }
}

float RepayStrip::fractionOf(int points, int tier) const {
    const int span = pointsOf(tier + 1) - pointsOf(tier);
    const float part = span == 0 ? 0 : static_cast<float>(points - pointsOf(tier)) / static_cast<float>(span);
    // For 150 points between tier 2 at 100 and tier 3 at 200, with m_first 0 and m_steps 5: (0.5 +
    // 2) / 5 = 0.5.
    return (part + static_cast<float>(tier - m_first)) / static_cast<float>(m_steps);
}

void RepayStrip::moveOn(float wait, int last, float from, float to) {
    const Point way(-step * (movingSteps - shownSteps), 0);
    m_marks->runAction(after(wait, MoveBy::create(pause, way)));
    m_bar->runAction(after(wait, MoveBy::create(pause, way)));
    // The slide takes one pause, and the bar rests for another before it grows on.
    if (to > from) m_bar->runAction(after(wait + 2 * pause, ScaleTo::create(to - from, to, 1)));
    if (Node* chest = m_marks->getChildByTag(last - 1))
        chest->runAction(after(wait + 0.1f, Spawn::create(ScaleTo::create(0.2f, 0.6f), FadeIn::create(0.2f))));
    if (Node* chest = m_marks->getChildByTag(last)) {
        chest->runAction(after(wait + 0.05f, Sequence::create(ScaleTo::create(0.05f, 0.2f), after(0.2f, ScaleTo::create(0.2f, 0.6f)))));
        chest->runAction(after(wait + 0.3f, FadeIn::create(0.2f)));
    }
}

}

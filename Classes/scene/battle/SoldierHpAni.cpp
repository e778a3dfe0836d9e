/*
 * Shows a number that climbs by 100 while it fades, then removes it. The label hangs on the batch
 * node and not on this node, so `remove` has to take it away separately.
 */
#include "Classes/scene/battle/SoldierHpAni.h"

#include "Classes/Ext/CCLabelZD.h"

namespace game {

SoldierHpAni* SoldierHpAni::create(int) { return initialised(new SoldierHpAni); }

void SoldierHpAni::setLose(int, int number, Point point, float delay) {
    // The label has faded after `delay` + 0.9 seconds, before this removal. Scheduling it first
    // makes this node disappear even without a batch node.
    scheduleOnce(&SoldierHpAni::remove, delay + 1.3f);
    if (!m_batchNode) return;
    CCLabelZD* label = CCLabelZD::create((number > 0 ? "+" : "") + std::to_string(number), 22);
    label->setColor({255, 0, 0});
    label->setPosition(point);
    m_batchNode->addChild(label);
    const float rest = delay + 0.2f;
    label->runAction(
        Sequence::create(DelayTime::create(rest), FadeTo::create(0.3f, 200), DelayTime::create(0.1f), FadeTo::create(0.3f, 0)));
    label->runAction(Sequence::create(DelayTime::create(rest), MoveBy::create(0.2f, {0, 100})));
    m_numList.emplace_back(label);
}

void SoldierHpAni::remove(float) {
    for (Node* label : m_numList) label->removeFromParent();
    m_numList.clear();
    // This may release the last reference to the object, so it has to stay the last statement.
    removeFromParent();
}

}

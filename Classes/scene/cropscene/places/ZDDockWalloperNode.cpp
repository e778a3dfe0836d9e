/*
 * Wraps a skeleton figure in a node and switches its animation: the named one loops on track 0,
 * unless `isCanRwd` holds, when clearing the tracks stops it.
 */
#include "Classes/scene/cropscene/places/ZDDockWalloperNode.h"

#include "Classes/controller/events/PortActController.h"

namespace game {

ZDDockWalloperNode* ZDDockWalloperNode::create(ZDSkeletonAnimation* figure) {
    if (!figure) return nullptr;
    ZDDockWalloperNode* worker = initialised(new ZDDockWalloperNode);
    worker->m_animation = figure;
    worker->addChild(figure);
    return worker;
}

void ZDDockWalloperNode::setDockWalloperState(const std::string& animation) {
    if (!m_animation) return;
    if (port()->isCanRwd())
        m_animation->clearTracks();
    else
        m_animation->setAnimation(0, animation, true);
}

}

/*
 * Limits the drawing of a subtree to the node's content rectangle, and tells whether a window
 * point lies outside it.
 */
#include "engine/scene/ClipNode.h"

#include "engine/render/Renderer.h"

namespace engine {

ClipNode* ClipNode::create(Size size) {
    auto* node = initialised(new ClipNode);
    node->setContentSize(size);
    return node;
}

void ClipNode::visit(Renderer& renderer) {
    if (!isVisible()) return;
    if (!m_clips) return Node::visit(renderer);
    renderer.push(nodeToParentTransform());
    renderer.pushClip(Rect({}, getContentSize()));
    // The transform only places the clip, since `Node::visit` applies it again itself.
    renderer.pop();
    Node::visit(renderer);
    renderer.popClip();
}

bool ClipNode::clipsAway(Point window) const {
    return m_clips && !nodeToWorldTransform().apply(Rect({}, getContentSize())).containsPoint(window);
}

}

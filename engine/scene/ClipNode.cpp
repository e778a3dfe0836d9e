#include "engine/scene/ClipNode.h"

#include "engine/render/Renderer.h"

namespace engine {

ClipNode* ClipNode::create(Size size) {
    auto* node = initialised(new ClipNode);
    node->setContentSize(size);
    return node;
}

void ClipNode::visit(Renderer& renderer) { Node::visit(renderer); }

}

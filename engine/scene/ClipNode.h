#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// Shows its children only inside its own content size; clips inside clips narrow each other.
class ClipNode : public Node {
public:
    static ClipNode* create(Size size);
    void setClipping(bool clips) { m_clips = clips; }
    void visit(Renderer& renderer) override;
    bool clipsAway(Point window) const override;

private:
    bool m_clips = true;
};

}

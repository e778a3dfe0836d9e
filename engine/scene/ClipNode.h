#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// Node that shows its children only inside its content size. Nested clips are intersected.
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

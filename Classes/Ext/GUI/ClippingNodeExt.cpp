/*
 * Builds two kinds of clipping node: a rectangle through CCClipNode, and a circle that draws its
 * children into a square picture and shows it through a disc-shaped shader.
 */
#include "Classes/Ext/GUI/ClippingNodeExt.h"

#include "Classes/Ext/GUI/CCClipNode.h"
#include "engine/scene/RenderTexture.h"

namespace game {

namespace {
// step yields 1 up to a distance of 0.5 from the picture's middle and 0 beyond it, so a corner, at
// about 0.71, is transparent.
const char* const discFragment = R"(
void main() {
    gl_FragColor = v_color * picture(v_texCoord) * step(length(v_texCoord - 0.5), 0.5);
})";

/// Clips are rectangles, so the children are drawn into a picture, of which a disc shows.
class CircleClip : public Node {
public:
    bool init(int radius) {
        if (radius <= 0 || !Node::init()) return false;
        const auto half = static_cast<float>(radius);
        setContentSize(2 * half, 2 * half);
        m_picture = RenderTexture::create(2 * radius, 2 * radius);
        m_picture->setPosition(half, half);
        m_picture->getSprite()->setShader(Shader::create("disc", discFragment));
        return true;
    }

    void visit(Renderer& renderer) override {
        if (!isVisible()) return;
        m_picture->beginWithClear(0, 0, 0, 0);
        // The node's own transform is pushed only for the finished picture. The children are drawn
        // without it, in the picture's coordinates.
        for (Node* child : getChildren()) child->visit(renderer);
        m_picture->end();
        renderer.push(nodeToParentTransform());
        m_picture->visit(renderer);
        renderer.pop();
    }

private:
    Ref<RenderTexture> m_picture;
};
}

Node* ClippingNodeExt::createRectangle(Size size) { return CCClipNode::create(size); }

Node* ClippingNodeExt::createCircle(int radius) { return initialised(new CircleClip, radius); }

}

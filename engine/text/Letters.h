#pragma once

#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

/// Collects the letters of a text, so that they are drawn together.
class Letters {
public:
    Letters(Renderer& renderer, BlendFunc blend, Shader* shader) : m_renderer(renderer), m_blend(blend), m_shader(shader) {}
    ~Letters() { flush(); }
    Letters(const Letters&) = delete;

    void add(Texture* texture, const Quad& quad) {
        if (texture != m_texture || vertices().size() >= mostVertices) flush();
        m_texture = texture;
        vertices().insert(vertices().end(), quad.begin(), quad.end());
    }

private:
    static constexpr std::size_t mostVertices = 60000;
    // All texts share this list, to avoid an allocation for each of the hundreds of texts in a frame.
    static std::vector<Vertex>& vertices();
    void flush();

    Renderer& m_renderer;
    BlendFunc m_blend;
    Shader* m_shader;
    Texture* m_texture = nullptr;
};

}

#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Texture;

/// A corner of what is drawn.
struct Vertex {
    float x, y;
    float u, v;
    Color4 color;
};

/// Four corners: top left, bottom left, top right, bottom right.
using Quad = std::array<Vertex, 4>;

/// A program for the graphics side, with the values that go with it.
///
/// Every shader gets the matrix, the texture, an alpha texture where there is one, and `u_time` in seconds.
class Shader : public Object {
public:
    /// Built in: plain pictures, grey pictures, flat colour. Pictures with an alpha texture take it by themselves.
    static Shader* normal();
    static Shader* gray();
    static Shader* color();
    /// From the cache, or null.
    static Shader* forKey(const std::string& key);
    /// A program of the caller's own, kept under the key. GLSL ES 1.00; the vertex part may be empty for the usual
    /// one, which hands over `v_texCoord` and `v_color`. A program that does not compile draws as `normal`.
    static Shader* create(const std::string& key, const std::string& fragment, const std::string& vertex = "");
    /// Compiled anew at the next use, after a lost context.
    static void reloadAll();

    /// Own values; a shader with such values belongs to one sprite, so clone it first.
    Shader* clone() const;
    void setUniform(const std::string& name, std::vector<float> values);
    /// A second texture for `u_texture1`.
    void setSecondTexture(Texture* texture);

    ~Shader() override;

private:
    friend class Renderer;
    Shader();
    struct Program;
    std::shared_ptr<Program> m_program;
    std::vector<std::pair<std::string, std::vector<float>>> m_uniforms;
    Ref<Texture> m_second;
};

/// Collects what the nodes draw and joins neighbours of equal state into one draw call.
class Renderer {
public:
    Renderer();
    ~Renderer();

    /// Called by the director around a frame.
    void begin(Size window, Size pixels);
    void end();

    /// The space of the node that is being drawn.
    void push(const Transform& local);
    void pop();
    const Transform& transform() const { return m_stack.back(); }

    /// Corners in the current node's space; colours premultiplied with their opacity.
    void draw(const Quad& quad, Texture* texture, BlendFunc blend = {}, Shader* shader = nullptr);
    /// Free triangles, three indices each.
    void draw(const std::vector<Vertex>& vertices, const std::vector<std::uint16_t>& indices, Texture* texture,
              BlendFunc blend = {}, Shader* shader = nullptr);
    void drawRect(Rect area, Color4 color, BlendFunc blend = {});
    void drawLine(Point from, Point to, float width, Color4 color);

    /// Cuts to this rectangle of the current node's space; rectangles nest.
    void pushClip(Rect area);
    void popClip();

    /// Drawing goes into the texture until `endTexture`; its lower left corner is the origin.
    void beginTexture(Texture* target, Size size);
    /// Fills the target.
    void clear(Color4F color);
    void endTexture();

    /// The picture drawn last, from the top, for `--shot` and for tests.
    std::vector<std::uint8_t> readPixels(int& width, int& height);

    /// What the last frame took.
    struct Statistics {
        int drawCalls = 0;
        int quads = 0;
    };
    Statistics statistics() const { return m_statistics; }
    /// Seconds since the start, as shaders see them.
    float time() const { return m_time; }
    void advanceTime(float seconds) { m_time += seconds; }
    /// Off: everything is collected but nothing handed to the driver, for benches and tests without a context.
    void setSubmitting(bool submit) { m_submits = submit; }
    bool isSubmitting() const { return m_submits; }
    void contextLost();
    /// Whether the point, in window points, lies inside the clips of the node's ancestors.
    static bool isInsideClips(const class Node* node, Point window);

private:
    void flush();
    struct State;
    std::unique_ptr<State> m_state;
    std::vector<Transform> m_stack;
    Statistics m_statistics;
    float m_time = 0;
    bool m_submits = true;
};

}

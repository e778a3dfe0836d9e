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

/// A vertex's colour: multiplied with its opacity, as all pictures are.
constexpr Color4 premultiplied(Color3 color, int opacity) {
    return {color.r * opacity / 255, color.g * opacity / 255, color.b * opacity / 255, opacity};
}

/// A program for the graphics side, with the values that go with it.
///
/// The fragment part is GLSL ES 1.00 and holds its own uniforms and `main`. It finds declared: `v_texCoord`, `v_color`
/// (premultiplied), `u_time` in seconds, `u_texture1` for the second texture, and `vec4 picture(vec2 at)`, which reads the
/// drawn texture premultiplied, with the opacity from its alpha texture where there is one.
class Shader : public Object {
public:
    /// Built in: plain pictures; grey pictures; the vertices' colours without a picture.
    static Shader* normal();
    static Shader* gray();
    static Shader* color();
    /// From the cache, or null.
    static Shader* forKey(const std::string& key);
    /// A program of the caller's own, kept under the key; a known key gives the one that is there. An own vertex part
    /// gets `a_position` in the node's space, `a_texCoord`, `a_color`, `u_matrix` and `u_time`, and sets the two varyings;
    /// what it draws is never joined with neighbours. A program that does not compile draws as `normal`.
    static Shader* create(const std::string& key, const std::string& fragment, const std::string& vertex = "");
    /// Compiled anew at the next use, after a lost context.
    static void reloadAll();

    /// Own values; a shader with such values belongs to one sprite, so clone it first.
    Shader* clone() const;
    /// 1 to 4 numbers, or a matrix of 9 or 16, column by column.
    void setUniform(const std::string& name, std::vector<float> values);
    /// A second texture for `u_texture1`.
    void setSecondTexture(Texture* texture);

    ~Shader() override;

private:
    friend class Renderer;
    using Uniforms = std::vector<std::pair<std::string, std::vector<float>>>;
    Shader();
    struct Program;
    std::shared_ptr<Program> m_program;
    // what waits to be drawn keeps the values that it was collected with
    std::shared_ptr<const Uniforms> m_uniforms;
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
    void push(const Transform& local) { m_stack.push_back(m_stack.back() * local); }
    void pop() { m_stack.pop_back(); }
    const Transform& transform() const { return m_stack.back(); }

    /// Corners in the current node's space; colours premultiplied with their opacity.
    void draw(const Quad& quad, Texture* texture, BlendFunc blend = {}, Shader* shader = nullptr);
    /// Free triangles, three indices each.
    void draw(const std::vector<Vertex>& vertices, const std::vector<std::uint16_t>& indices, Texture* texture, BlendFunc blend = {},
              Shader* shader = nullptr);
    void drawRect(Rect area, Color4 color, BlendFunc blend = {});

    /// What is drawn without a blend function or shader of its own takes these, until `popStyle`.
    void pushStyle(BlendFunc blend, Shader* shader);
    void popStyle();

    /// Cuts to this rectangle of the current node's space; rectangles nest.
    void pushClip(Rect area);
    void popClip();

    /// Drawing goes into the texture until `endTexture`; its lower left corner is the origin. Also between frames.
    void beginTexture(Texture* target, Size size);
    /// Fills the target.
    void clear(Color4F color);
    void endTexture();

    /// The target's picture, from the top: the window's between frames, for `--shot` and for tests.
    std::vector<std::uint8_t> readPixels(int& width, int& height);

    /// What the last frame took; pictures outside the window or their clip cost nothing.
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
    /// On: the window waits for pictures that are still decoded, as textures always do, instead of leaving them out.
    void setPatient(bool waits) { m_waits = waits; }
    void contextLost();
    /// Whether the point, in window points, lies inside the clips of the node's ancestors.
    static bool isInsideClips(const class Node* node, Point window);

private:
    struct Command;
    struct Target;
    struct State;
    bool collect(const Vertex* corners, std::size_t count, const std::uint16_t* indices, std::size_t indexCount, Texture* texture,
                 BlendFunc blend, Shader* shader);
    void bindTarget();
    void flush();
    void submit();
    std::unique_ptr<State> m_state;
    std::vector<Transform> m_stack;
    Statistics m_statistics;
    float m_time = 0;
    bool m_submits = true, m_waits = false;
};

}

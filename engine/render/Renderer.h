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

/// Corner of a drawn triangle: position, texture coordinates and premultiplied colour.
struct Vertex {
    float x, y;
    float u, v;
    Color4 color;
};

/// Rectangle to draw, by its corners: top left, bottom left, top right, bottom right.
using Quad = std::array<Vertex, 4>;

/// Returns the colour multiplied by its opacity, as vertices and images need it.
constexpr Color4 premultiplied(Color3 color, int opacity) {
    return {color.r * opacity / 255, color.g * opacity / 255, color.b * opacity / 255, opacity};
}

/// GPU program with its uniform values.
///
/// The fragment shader is written in GLSL ES 1.00. It needs only `main` and the shader's own uniforms. The engine declares the rest:
/// - `v_texCoord`
/// - `v_color`, premultiplied
/// - `u_time`, in seconds
/// - `u_texture1`, the second texture
/// - `vec4 picture(vec2 at)`, which returns the premultiplied colour of the drawn image at a texture coordinate
class Shader : public Object {
public:
    /// Built-in shaders: `normal` draws images, `gray` draws images in greyscale, and `color` draws vertex colours without an image.
    static Shader* normal();
    static Shader* gray();
    static Shader* color();
    /// Returns the shader that was created with this key, or null.
    static Shader* forKey(const std::string& key);
    /// Creates a shader and caches it by its key; returns the cached one if the key is known. A custom vertex shader receives `a_position`
    /// in the node's space, `a_texCoord`, `a_color`, `u_matrix` and `u_time`, and sets `v_texCoord` and `v_color`. Draw calls with a custom
    /// vertex shader are never joined. A shader that does not compile draws like `normal`.
    static Shader* create(const std::string& key, const std::string& fragment, const std::string& vertex = "");
    /// Lets every shader be compiled again at its next use, after the OpenGL context was lost.
    static void reloadAll();

    /// Returns a copy with its own uniform values. To set uniforms for one sprite, clone the shader first.
    Shader* clone() const;
    /// Sets a uniform: 1 to 4 numbers, or a matrix of 9 or 16 numbers, column by column.
    void setUniform(const std::string& name, std::vector<float> values);
    /// Sets the texture for `u_texture1`.
    void setSecondTexture(Texture* texture);

    ~Shader() override;

private:
    friend class Renderer;
    using Uniforms = std::vector<std::pair<std::string, std::vector<float>>>;
    Shader();
    struct Program;
    std::shared_ptr<Program> m_program;
    // `setUniform` replaces this list and never modifies it, so that draw calls that were collected earlier keep their values.
    std::shared_ptr<const Uniforms> m_uniforms;
    Ref<Texture> m_second;
};

/// Collects what the nodes draw, and joins consecutive parts with the same texture, shader and blend function into one draw call.
class Renderer {
public:
    Renderer();
    ~Renderer();

    /// The director calls `begin` before it draws a frame, and `end` after it.
    void begin(Size window, Size pixels);
    void end();

    /// `push` enters the coordinate space of a node before the node is drawn, and `pop` leaves that space.
    void push(const Transform& local) { m_stack.push_back(m_stack.back() * local); }
    void pop() { m_stack.pop_back(); }
    const Transform& transform() const { return m_stack.back(); }

    /// Draws a quad with vertices in the current node's space and premultiplied colours.
    void draw(const Quad& quad, Texture* texture, BlendFunc blend = {}, Shader* shader = nullptr);
    /// Draws triangles, with three indices for each.
    void draw(const std::vector<Vertex>& vertices, const std::vector<std::uint16_t>& indices, Texture* texture, BlendFunc blend = {},
              Shader* shader = nullptr);
    void drawRect(Rect area, Color4 color, BlendFunc blend = {});

    /// Sets the blend function and shader of everything that is drawn without its own, until `popStyle`.
    void pushStyle(BlendFunc blend, Shader* shader);
    void popStyle();

    /// Limits drawing to a rectangle in the current node's space, inside the previous limits.
    void pushClip(Rect area);
    void popClip();

    /// Redirects drawing to a texture until `endTexture`. The origin is its lower left corner. May also be called between frames.
    void beginTexture(Texture* target, Size size);
    /// Fills the window or texture that is being drawn to.
    void clear(Color4F color);
    void endTexture();

    /// Returns the pixels of the texture that is being drawn to, or else of the window; rows from the top. For screenshots and tests.
    std::vector<std::uint8_t> readPixels(int& width, int& height);

    /// Numbers of draw calls and quads in the last frame. Images outside the window or their clipping rectangle do not count.
    struct Statistics {
        int drawCalls = 0;
        int quads = 0;
    };
    Statistics statistics() const { return m_statistics; }
    /// Returns the time in seconds that shaders read as `u_time`.
    float time() const { return m_time; }
    void advanceTime(float seconds) { m_time += seconds; }
    /// Sets whether the renderer calls OpenGL. If false, it only collects the draw calls, for benchmarks and tests without an OpenGL
    /// context.
    void setSubmitting(bool submit) { m_submits = submit; }
    /// If true, drawing to the window waits for images that are still being decoded, instead of omitting them. Drawing to a texture always
    /// waits.
    void setPatient(bool waits) { m_waits = waits; }
    void contextLost();
    /// Returns whether a point, in window coordinates, is inside the clipping rectangles of all ancestors of the node.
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

/*
 * Collects triangles in one shared vertex array and one index array, and groups neighbouring ones
 * with the same state into draw calls that OpenGL receives later. Each `draw` passes through
 * `collect`, which applies the current transform and style, and `commandFor`, which tests the clip
 * and either extends the last draw call or starts another. `flush` hands the collected calls to
 * `submit` and empties the arrays; it runs before anything that depends on the target's content or
 * changes the target. Transforms, styles, clips and targets are stacks: `begin` resets them for a
 * frame, and `beginTexture` and `endTexture` nest a separate drawing inside it.
 */
#include "engine/render/Renderer.h"

#include <GLES2/gl2.h>

#include <limits>

#include "engine/picture/Texture.h"
#include "engine/render/Program.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

constexpr float infinity = std::numeric_limits<float>::infinity();

/// Axis-aligned rectangle, in points of the window or texture that is being drawn to; empty by default.
struct Box {
    // The sides start inverted, so that the first `take` replaces all four. In this state the box
    // touches nothing, and every box holds it.
    float left = infinity, bottom = infinity, right = -infinity, top = -infinity;
    void take(float x, float y) {
        left = std::min(left, x);
        bottom = std::min(bottom, y);
        right = std::max(right, x);
        top = std::max(top, y);
    }
    // `o` must not be empty, because its infinite corners would stretch this box without limit.
    // `commandFor` meets this by rejecting boxes that do not touch the clip first.
    void take(const Box& o) {
        take(o.left, o.bottom);
        take(o.right, o.top);
    }
    // The comparisons are strict: boxes from 0 to 10 and from 10 to 20 share only an edge and do
    // not touch. `holds`, in contrast, accepts equal edges.
    bool touches(const Box& o) const { return o.left < right && o.right > left && o.bottom < top && o.top > bottom; }
    bool holds(const Box& o) const { return o.left >= left && o.right <= right && o.bottom >= bottom && o.top <= top; }
    bool operator==(const Box& o) const { return left == o.left && bottom == o.bottom && right == o.right && top == o.top; }
};

constexpr Box everything{-infinity, -infinity, infinity, infinity};

struct Clip {
    Box box;
    bool whole;  // whether the rectangle covers the whole target
};

// Defaults for draw calls that do not name their own blending or shader. A null shader leaves the
// choice to `collect`.
struct Style {
    BlendFunc blend;
    Ref<Shader> shader;
};

}

/// Draw call that is not submitted to OpenGL yet.
struct Renderer::Command {
    Ref<Texture> texture;
    Ref<Shader> shader;
    // `commandFor` compares this by pointer, so images join only if they share the same set of
    // values. The draw call keeps the set that was current when it was collected.
    std::shared_ptr<const Shader::Uniforms> uniforms;
    Ref<Texture> second;
    BlendFunc blend;
    Box box;   // bounding box of the vertices
    Box clip;  // clipping rectangle; applies only if `cut`
    bool cut = false;
    bool moves = false;  // has a custom vertex shader, which receives the positions in the node's space
    // Keeps its default unless `moves`, because `collect` has already transformed the vertices of
    // other draw calls.
    Transform space;
    // The indices of a draw call count from `firstVertex`, not from the start of the shared array,
    // so that they fit into 16 bits.
    std::size_t firstVertex = 0, firstIndex = 0, indexCount = 0;

    bool isDecoded() const { return (!texture || texture->isDecoded()) && (!second || second->isDecoded()); }
    /// Returns whether this draw call can also draw an image with this bounding box. The image has its own clipping rectangle, so one
    /// rectangle must suit both.
    bool joins(const Box& other, const Box& otherClip, bool otherCut) const {
        // An image that needs no cutting may join a draw call that is cut, provided that the
        // existing rectangle removes nothing of it.
        if (cut) return otherCut ? clip == otherClip : clip.holds(other);
        // An image that needs cutting may impose its rectangle on the whole draw call if that
        // removes nothing collected so far. For example, a call that covers 0 to 50 can take an
        // image from 80 to 120 that is clipped to 0 to 100.
        return !otherCut || otherClip.holds(box);
    }
};

/// Target of drawing: the window or a texture.
struct Renderer::Target {
    Ref<Texture> texture;
    // Size in the coordinates used for drawing; `width` and `height` are in pixels. `useClip`
    // converts between the two.
    Size points;
    int width = 0, height = 0;
    // Heights of the three stacks before this target added its own entries; `endTexture` cuts the
    // stacks back to them.
    std::size_t clips = 0, transforms = 0, styles = 0;
};

struct Renderer::State {
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;
    std::vector<Command> commands;
    std::vector<Clip> clips{{everything, true}};
    std::vector<Style> styles{Style()};
    // The first entry stands for the window and is never removed, so `back()` is valid at any
    // time.
    std::vector<Target> targets{Target()};
    unsigned vertexBuffer = 0, indexBuffer = 0, frameBuffer = 0;
    // Without a context, draw calls are still collected and counted, but `flush` discards them.
    bool hasContext = false;
    Shader* normal = Shader::normal();
    Shader* color = Shader::color();

    Command* commandFor(Texture* texture, BlendFunc blend, Shader* shader, const Box& box, std::size_t firstVertex);
    void useTextures(const Command& command);
    void useShader(const Command& command, float time);
    void useClip(const Command& command);
};

Renderer::Renderer() : m_state(new State), m_stack(1) {}
Renderer::~Renderer() = default;

// Frames and targets

void Renderer::begin(Size window, Size pixels) {
    State& state = *m_state;
    m_statistics = {};
    m_stack.assign(1, Transform());
    // Assigning rather than popping also removes entries that an unbalanced push left behind in
    // the previous frame.
    state.styles.assign(1, Style());
    state.clips.assign(1, {{0, 0, window.width, window.height}, true});
    state.targets.assign(1, Target());
    state.targets[0].points = window;
    state.targets[0].width = static_cast<int>(pixels.width);
    state.targets[0].height = static_cast<int>(pixels.height);
    // `glGetString` returns null if no OpenGL context is current.
    state.hasContext = m_submits && glGetString(GL_VERSION);
    if (!state.hasContext) return;
    Texture::deleteForgotten();
    bindTarget();
    clear({0, 0, 0, 1});
}

void Renderer::end() { flush(); }

void Renderer::beginTexture(Texture* target, Size size) {
    State& state = *m_state;
    // Submit what belongs to the previous target first, because `submit` draws to whatever is on
    // top of `targets`.
    flush();
    state.hasContext = m_submits && glGetString(GL_VERSION);
    Target next;
    next.texture = target;
    next.points = size;
    next.width = target->getPixelsWide();
    next.height = target->getPixelsHigh();
    // Note the heights before pushing. With three clips on the stack this stores 3, the texture's
    // own clip becomes the fourth, and `endTexture` drops it together with anything left above it.
    next.clips = state.clips.size();
    next.transforms = m_stack.size();
    next.styles = state.styles.size();
    state.targets.push_back(next);
    // The texture starts with its own clip, a default style and a default transform, so the
    // surrounding node's state does not affect what is drawn into it.
    state.clips.push_back({{0, 0, size.width, size.height}, true});
    state.styles.emplace_back();
    m_stack.emplace_back();
    bindTarget();
}

void Renderer::endTexture() {
    State& state = *m_state;
    if (state.targets.size() == 1) return;
    // Must happen while the texture is still on top of `targets`. `target` below refers into that
    // vector, so the entry is removed only after its last use.
    flush();
    const Target& target = state.targets.back();
    state.clips.resize(target.clips, Clip());
    state.styles.resize(target.styles);
    m_stack.resize(target.transforms);
    state.targets.pop_back();
    bindTarget();
}

void Renderer::bindTarget() {
    State& state = *m_state;
    if (!state.hasContext) return;
    const Target& target = state.targets.back();
    // A single framebuffer object serves all textures; only its colour attachment changes with the
    // target.
    if (target.texture && !state.frameBuffer) glGenFramebuffers(1, &state.frameBuffer);
    const unsigned texture = target.texture ? target.texture->getName() : 0;
    glBindFramebuffer(GL_FRAMEBUFFER, texture ? state.frameBuffer : 0);
    if (texture) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glViewport(0, 0, target.width, target.height);
}

void Renderer::clear(Color4F color) {
    // Otherwise, images collected before the call would be drawn after it and appear on the
    // cleared surface.
    flush();
    if (!m_state->hasContext) return;
    // `glClear` obeys the scissor test and would leave the area outside the rectangle untouched.
    glDisable(GL_SCISSOR_TEST);
    // Colours in the target are premultiplied: red at half opacity, (1, 0, 0, 0.5), is stored as
    // (0.5, 0, 0, 0.5).
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

// Returns four bytes per pixel with the top row first. Without a context, the result is empty and
// both sizes are 0.
std::vector<std::uint8_t> Renderer::readPixels(int& width, int& height) {
    flush();
    const Target& target = m_state->targets.back();
    width = target.width;
    height = target.height;
    if (!m_state->hasContext) width = height = 0;
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    std::vector<std::uint8_t> pixels(row * static_cast<std::size_t>(height));
    if (pixels.empty()) return pixels;
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Drawing into a texture is already upside down, so its rows come out from the top. OpenGL
    // returns the window's rows from the bottom, and the loop swaps them in pairs; with three rows
    // it swaps the first and the last and leaves the middle one.
    if (target.texture) return pixels;
    for (std::size_t low = 0, high = pixels.size() - row; low < high; low += row, high -= row)
        std::swap_ranges(pixels.begin() + static_cast<long>(low), pixels.begin() + static_cast<long>(low + row),
                         pixels.begin() + static_cast<long>(high));
    return pixels;
}

void Renderer::contextLost() {
    State& state = *m_state;
    // The names are forgotten, not deleted, because the objects vanished with the context. Zero
    // makes `submit` and `bindTarget` create new ones.
    state.vertexBuffer = state.indexBuffer = state.frameBuffer = 0;
    state.commands.clear();
    state.vertices.clear();
    state.indices.clear();
}

// Styles and clips

void Renderer::pushStyle(BlendFunc blend, Shader* shader) {
    const Style& outer = m_state->styles.back();
    // `BlendFunc()` and a null shader mean "inherit", so passing them cannot cancel what an outer
    // style has set.
    const Style style{blend == BlendFunc() ? outer.blend : blend, shader ? Ref<Shader>(shader) : outer.shader};
    m_state->styles.push_back(style);
}

// Needs a matching `pushStyle`: the lowest entry must remain, because `collect` reads the top one
// without checking.
void Renderer::popStyle() { m_state->styles.pop_back(); }

void Renderer::pushClip(Rect area) {
    State& state = *m_state;
    const Rect upright = transform().apply(area);
    const Box& outer = state.clips.back().box;
    // A clip can only shrink within the outer one: 80 to 150 inside 0 to 100 becomes 80 to 100.
    Box box{std::max(outer.left, upright.getMinX()), std::max(outer.bottom, upright.getMinY()), std::min(outer.right, upright.getMaxX()),
            std::min(outer.top, upright.getMaxY())};
    // Without an overlap the sides would be crossed. The default box touches nothing, so
    // everything drawn under this clip is dropped, also within further nested clips.
    if (!(box.left < box.right && box.bottom < box.top)) box = Box();
    // An area that extends past the window on all sides leaves the box unchanged. The clip then
    // still counts as whole, and no scissor test is needed.
    state.clips.push_back({box, state.clips.back().whole && box == outer});
}

// Needs no `flush`, because each draw call carries its own clipping rectangle.
void Renderer::popClip() { m_state->clips.pop_back(); }

bool Renderer::isInsideClips(const Node* node, Point window) {
    for (const Node* ancestor = node->getParent(); ancestor; ancestor = ancestor->getParent())
        if (ancestor->clipsAway(window)) return false;
    return true;
}

// Collecting draw calls

/// Returns the draw call for an image: the last one if it has the same state and a suitable clipping rectangle, otherwise a new one.
/// Returns null if nothing of the image is visible.
Renderer::Command* Renderer::State::commandFor(Texture* texture, BlendFunc blend, Shader* shader, const Box& box, std::size_t firstVertex) {
    const Clip& clip = clips.back();
    if (!clip.box.touches(box)) return nullptr;
    // Images that lie entirely inside the clip are not marked as cut, so they can share a draw
    // call even if their clips differ.
    const bool cut = !clip.whole && !clip.box.holds(box);
    if (!commands.empty()) {
        Command& last = commands.back();
        // Only the last draw call is a candidate, because joining an earlier one would change the
        // order in which overlapping images are drawn. `vertices` already includes the new image,
        // so at the limit of 65536 the highest index is 65535, the largest that 16 bits can hold.
        if (last.texture == texture && last.blend == blend && last.shader == shader && last.uniforms == shader->m_uniforms &&
            last.second == shader->m_second && !last.moves && vertices.size() - last.firstVertex <= 65536 &&
            last.joins(box, clip.box, cut)) {
            if (cut) last.clip = clip.box;
            last.cut |= cut;
            last.box.take(box);
            return &last;
        }
    }
    commands.emplace_back();
    Command& command = commands.back();
    command.texture = texture;
    command.shader = shader;
    command.uniforms = shader->m_uniforms;
    command.second = shader->m_second;
    command.blend = blend;
    command.box = box;
    command.clip = clip.box;
    command.cut = cut;
    command.firstVertex = firstVertex;
    // Relies on `collect` adding the indices only after this call, whereas the vertices are
    // already in place.
    command.firstIndex = indices.size();
    return &command;
}

/// Adds triangles to a draw call. Returns false if nothing of them is visible.
inline bool Renderer::collect(const Vertex* corners, std::size_t count, const std::uint16_t* indices, std::size_t indexCount,
                              Texture* texture, BlendFunc blend, Shader* shader) {
    State& state = *m_state;
    const Style& style = state.styles.back();
    if (blend == BlendFunc()) blend = style.blend;
    // Replace GL_SRC_ALPHA, which would apply the opacity a second time: the colours are already premultiplied.
    if (blend.src == GL_SRC_ALPHA) blend.src = GL_ONE;
    // The caller's shader takes precedence over the style's; failing both, the presence of a
    // texture decides.
    if (!shader) shader = style.shader ? style.shader.get() : texture ? state.normal : state.color;
    const bool moves = shader->m_program->movesCorners();

    const std::size_t start = state.vertices.size();
    state.vertices.insert(state.vertices.end(), corners, corners + count);
    const Transform space = m_stack.back();
    // A custom vertex shader may put the corners anywhere, so their extent is unknown. The
    // infinite box passes every clip that is not empty, and is cut by every clip that is not
    // whole.
    Box box = moves ? everything : Box();
    if (!moves) {
        for (std::size_t i = start; i < start + count; ++i) {
            Vertex& corner = state.vertices[i];
            const Point place = space.apply({corner.x, corner.y});
            corner.x = place.x;
            corner.y = place.y;
            box.take(place.x, place.y);
        }
    }
    Command* command = state.commandFor(texture, blend, shader, box, start);
    if (!command) {
        // Take back the vertices added above, so that later draw calls do not carry them along.
        state.vertices.resize(start, Vertex());
        return false;
    }
    command->moves = moves;
    if (moves) command->space = space;
    // Shifts the indices to the start of the draw call. If the call starts at vertex 8 and this
    // quad at 12, its indices 0 to 3 become 4 to 7; in a new draw call the shift is 0.
    const std::size_t base = start - command->firstVertex;
    for (std::size_t i = 0; i < indexCount; ++i) state.indices.push_back(static_cast<std::uint16_t>(indices[i] + base));
    command->indexCount += indexCount;
    return true;
}

void Renderer::draw(const Quad& quad, Texture* texture, BlendFunc blend, Shader* shader) {
    // The corners are upper left, lower left, upper right and lower right; the two triangles share
    // the diagonal between corners 1 and 2.
    constexpr std::uint16_t indices[] = {0, 1, 2, 2, 1, 3};
    if (collect(quad.data(), 4, indices, 6, texture, blend, shader)) ++m_statistics.quads;
}

void Renderer::draw(const std::vector<Vertex>& vertices, const std::vector<std::uint16_t>& indices, Texture* texture, BlendFunc blend,
                    Shader* shader) {
    // A larger mesh could not be addressed with 16-bit indices and is not drawn at all. The
    // indices themselves are not checked: each must be less than the number of vertices.
    if (!vertices.empty() && vertices.size() <= 65536)
        collect(vertices.data(), vertices.size(), indices.data(), indices.size(), texture, blend, shader);
}

void Renderer::drawRect(Rect area, Color4 color, BlendFunc blend) {
    const Color4 shown = premultiplied({color.r, color.g, color.b}, color.a);
    const float left = area.getMinX(), right = area.getMaxX(), bottom = area.getMinY(), top = area.getMaxY();
    // Naming the shader overrides that of the current style, while a default `blend` is still
    // inherited. The texture coordinates are 0 because there is no texture.
    draw({{{left, top, 0, 0, shown}, {left, bottom, 0, 0, shown}, {right, top, 0, 0, shown}, {right, bottom, 0, 0, shown}}}, nullptr, blend,
         Shader::color());
}

// Submitting draw calls to OpenGL

void Renderer::flush() {
    State& state = *m_state;
    if (state.commands.empty()) return;
    m_statistics.drawCalls += static_cast<int>(state.commands.size());
    if (state.hasContext) submit();
    // Clearing a vector keeps its memory, so the next images can reuse it.
    state.commands.clear();
    state.vertices.clear();
    state.indices.clear();
}

void Renderer::submit() {
    State& state = *m_state;
    // The names are 0 at the first submission and after `contextLost`.
    if (!state.vertexBuffer) {
        glGenBuffers(1, &state.vertexBuffer);
        glGenBuffers(1, &state.indexBuffer);
    }
    glBindBuffer(GL_ARRAY_BUFFER, state.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<long>(state.vertices.size() * sizeof(Vertex)), state.vertices.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<long>(state.indices.size() * 2), state.indices.data(), GL_STREAM_DRAW);
    for (unsigned attribute = 0; attribute < 3; ++attribute) glEnableVertexAttribArray(attribute);
    glEnable(GL_BLEND);
    // The window can omit an image that is still being decoded, as a later frame can show it. A
    // texture may be drawn only once and would keep the gap, so there the image is waited for.
    const bool waits = m_waits || state.targets.back().texture;
    for (const Command& command : state.commands) {
        if (!waits && !command.isDecoded()) continue;
        state.useTextures(command);
        state.useShader(command, m_time);
        state.useClip(command);
        glBlendFunc(command.blend.src, command.blend.dst);
        // OpenGL ES 2 cannot add an offset to the indices, so the attributes are pointed at the
        // draw call's first vertex instead. With a buffer bound, these pointers are byte offsets
        // into it.
        const auto at = [&](size_t field) { return reinterpret_cast<const void*>(command.firstVertex * sizeof(Vertex) + field); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(0));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
        // GL_TRUE scales the bytes 0 to 255 to the range 0 to 1.
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
        glDrawElements(GL_TRIANGLES, static_cast<int>(command.indexCount), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(command.firstIndex * 2));
    }
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::State::useTextures(const Command& command) {
    const auto bind = [](unsigned unit, Texture* texture) {
        if (!texture) return;
        // Select the texture unit before calling `getName`, which may upload the image and so bind the texture.
        glActiveTexture(GL_TEXTURE0 + unit);
        glBindTexture(GL_TEXTURE_2D, texture->getName());
    };
    // Unit 0 comes last, so it remains the active one after a draw call with a texture.
    bind(2, command.second);
    if (command.texture) bind(1, command.texture->getAlphaTexture());
    bind(0, command.texture);
}

void Renderer::State::useShader(const Command& command, float time) {
    Shader::Program::Form& form = command.shader->m_program->form(command.texture && command.texture->getAlphaTexture());
    glUseProgram(form.name);
    const Target& target = targets.back();
    // Maps points to OpenGL's range from -1 to 1: with a width of 480, x = 0 becomes -1 and x =
    // 480 becomes 1. For a texture the vertical sign is reversed, so y = 0 becomes 1.
    const float sx = 2 / target.points.width, sy = (target.texture ? -2 : 2) / target.points.height;
    // Textures store their rows from the top, so turn everything upside down that is drawn into a texture.
    const Transform space = Transform{sx, 0, 0, sy, -1, target.texture ? 1.0f : -1.0f} * command.space;
    const float matrix[] = {space.a, space.b, 0, 0, space.c, space.d, 0, 0, 0, 0, 1, 0, space.tx, space.ty, 0, 1};
    glUniformMatrix4fv(form.matrix, 1, GL_FALSE, matrix);
    // OpenGL ignores a location of -1, so a shader need not use the time.
    glUniform1f(form.time, time);
    if (!command.uniforms) return;
    for (const auto& [name, values] : *command.uniforms) {
        const int location = form.location(name);
        // The number of values selects the uniform's type: 9 and 16 are square matrices, and a
        // count without a case sets nothing.
        switch (values.size()) {
            case 1: glUniform1fv(location, 1, values.data()); break;
            case 2: glUniform2fv(location, 1, values.data()); break;
            case 3: glUniform3fv(location, 1, values.data()); break;
            case 4: glUniform4fv(location, 1, values.data()); break;
            case 9: glUniformMatrix3fv(location, 1, GL_FALSE, values.data()); break;
            case 16: glUniformMatrix4fv(location, 1, GL_FALSE, values.data()); break;
            default: break;
        }
    }
}

void Renderer::State::useClip(const Command& command) {
    if (!command.cut) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const Target& target = targets.back();
    const float sx = static_cast<float>(target.width) / target.points.width, sy = static_cast<float>(target.height) / target.points.height;
    // Rounds the edges rather than the size, so that clips that share an edge in points also share
    // it in pixels, without a gap or an overlap.
    const int left = static_cast<int>(std::lround(command.clip.left * sx)), right = static_cast<int>(std::lround(command.clip.right * sx));
    const int bottom = static_cast<int>(std::lround(command.clip.bottom * sy)), top = static_cast<int>(std::lround(command.clip.top * sy));
    glEnable(GL_SCISSOR_TEST);
    // The scissor rectangle is measured from the lowest row, but a texture is drawn upside down.
    // With a height of 100, a clip from 10 to 30 therefore starts at row 70 and is 20 high.
    glScissor(left, target.texture ? target.height - top : bottom, right - left, top - bottom);
}

}

#include "engine/render/Renderer.h"

#include <map>

#include "engine/picture/Texture.h"

namespace engine {

struct Shader::Program {};

namespace {
std::map<std::string, Ref<Shader>>& shaders() {
    static auto* map = new std::map<std::string, Ref<Shader>>;
    return *map;
}
}

Shader::Shader() = default;
Shader::~Shader() = default;
Shader* Shader::normal() { return create("normal", ""); }
Shader* Shader::gray() { return create("gray", ""); }
Shader* Shader::color() { return create("color", ""); }

Shader* Shader::forKey(const std::string& key) {
    auto found = shaders().find(key);
    return found == shaders().end() ? nullptr : found->second.get();
}

Shader* Shader::create(const std::string& key, const std::string&, const std::string&) {
    if (Shader* known = forKey(key)) return known;
    return shaders()[key] = adopt(new Shader);
}

void Shader::reloadAll() {}

Shader* Shader::clone() const {
    auto* copy = new Shader(*this);
    copy->autorelease();
    return copy;
}

void Shader::setUniform(const std::string& name, std::vector<float> values) { m_uniforms.emplace_back(name, std::move(values)); }
void Shader::setSecondTexture(Texture* texture) { m_second = texture; }

struct Renderer::State {};

Renderer::Renderer() : m_state(new State), m_stack(1) {}
Renderer::~Renderer() = default;
void Renderer::begin(Size, Size) { m_statistics = {}; }
void Renderer::end() {}
void Renderer::push(const Transform& local) { m_stack.push_back(m_stack.back() * local); }
void Renderer::pop() { m_stack.pop_back(); }
void Renderer::draw(const Quad&, Texture*, BlendFunc, Shader*) { ++m_statistics.quads; }
void Renderer::draw(const std::vector<Vertex>&, const std::vector<std::uint16_t>&, Texture*, BlendFunc, Shader*) {}
void Renderer::drawRect(Rect, Color4, BlendFunc) { ++m_statistics.quads; }
void Renderer::drawLine(Point, Point, float, Color4) { ++m_statistics.quads; }
void Renderer::pushClip(Rect) {}
void Renderer::popClip() {}
void Renderer::beginTexture(Texture*, Size) {}
void Renderer::clear(Color4F) {}
void Renderer::endTexture() {}

std::vector<std::uint8_t> Renderer::readPixels(int& width, int& height) {
    width = height = 0;
    return {};
}

void Renderer::contextLost() {}
bool Renderer::isInsideClips(const Node*, Point) { return true; }
void Renderer::flush() {}

}

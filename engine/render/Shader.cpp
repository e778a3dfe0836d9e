/*
 * Assembles OpenGL programs from a shader's own GLSL and common declarations, and keeps what
 * `create` makes in a map by key. `create` only stores the source; `Program::form` compiles it at
 * first use, once for images with a separate alpha texture and once for those without, and falls
 * back to `normal` on failure. Clones share the program but replace their uniform lists
 * independently. After `reloadAll`, the next use compiles the stored source again.
 */
#include <GLES2/gl2.h>

#include <map>

#include "engine/device/Log.h"
#include "engine/picture/Texture.h"
#include "engine/render/Program.h"

namespace engine {

namespace {

// Vertex and fragment shader must declare their common variables with the same precision.
const char* const shared = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
#define SHARED highp
#else
#define SHARED mediump
#endif
varying SHARED vec2 v_texCoord;
varying lowp vec4 v_color;
uniform SHARED float u_time;
)";

const char* const vertexHead = R"(
attribute vec2 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
uniform mat4 u_matrix;
)";

// With `ALPHA_TEXTURE`, the opacity comes from the red channel of another image, and the
// multiplication makes the colour premultiplied: red 0.8 with opacity 0.5 becomes 0.4. Otherwise
// the image must already be premultiplied, because `picture` returns it unchanged.
const char* const fragmentHead = R"(
precision SHARED float;
uniform sampler2D u_texture;
uniform sampler2D u_texture1;
#ifdef ALPHA_TEXTURE
uniform sampler2D u_alphaTexture;
vec4 picture(vec2 at) {
    float alpha = texture2D(u_alphaTexture, at).r;
    return vec4(texture2D(u_texture, at).rgb * alpha, alpha);
}
#else
vec4 picture(vec2 at) { return texture2D(u_texture, at); }
#endif
)";

const char* const usualVertex = R"(
void main() {
    gl_Position = u_matrix * vec4(a_position, 0.0, 1.0);
    v_texCoord = a_texCoord;
    v_color = a_color;
}
)";

std::map<std::string, Ref<Shader>>& shaders() {
    static auto* map = new std::map<std::string, Ref<Shader>>;
    return *map;
}

unsigned compile(unsigned kind, const std::string& source, const std::string& key) {
    const unsigned part = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(part, 1, &text, nullptr);
    glCompileShader(part);
    int compiled = 0;
    glGetShaderiv(part, GL_COMPILE_STATUS, &compiled);
    if (compiled) return part;
    char message[512] = "";
    glGetShaderInfoLog(part, sizeof message, nullptr, message);
    log::error("Shader %s does not compile: %s", key.c_str(), message);
    glDeleteShader(part);
    return 0;
}

/// Compiles and links a shader program, and returns its OpenGL name. Returns 0 if compiling or linking fails.
unsigned link(const std::string& vertexSource, const std::string& fragmentSource, const std::string& key) {
    const unsigned vertex = compile(GL_VERTEX_SHADER, vertexSource, key);
    const unsigned fragment = vertex ? compile(GL_FRAGMENT_SHADER, fragmentSource, key) : 0;
    if (!fragment) {
        glDeleteShader(vertex);
        return 0;
    }
    const unsigned name = glCreateProgram();
    glAttachShader(name, vertex);
    glAttachShader(name, fragment);
    // Attribute locations take effect only at linking, so they must be bound first. The fixed
    // numbers let all programs share one vertex layout.
    glBindAttribLocation(name, 0, "a_position");
    glBindAttribLocation(name, 1, "a_texCoord");
    glBindAttribLocation(name, 2, "a_color");
    glLinkProgram(name);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int linked = 0;
    glGetProgramiv(name, GL_LINK_STATUS, &linked);
    if (linked) return name;
    log::error("Shader %s does not link", key.c_str());
    glDeleteProgram(name);
    return 0;
}

}

// Also remembers -1 for a uniform that the program does not use, so that OpenGL is asked only once
// per name.
int Shader::Program::Form::location(const std::string& uniform) {
    const auto known = locations.find(uniform);
    if (known != locations.end()) return known->second;
    return locations[uniform] = glGetUniformLocation(name, uniform.c_str());
}

Shader::Program::Form& Shader::Program::form(bool alphaTexture) {
    Form& form = forms[alphaTexture];
    // `broken` keeps a failed source from being compiled again at every use, until `forget` clears
    // it.
    if (!form.name && !form.broken) {
        // The define must come before `fragmentHead`, which tests it, and the shader's own code
        // must come last, because it uses what the other parts declare.
        const std::string fragmentSource = std::string(alphaTexture ? "#define ALPHA_TEXTURE\n" : "") + shared + fragmentHead + fragment;
        form.name = link(std::string(shared) + vertexHead + (vertex.empty() ? usualVertex : vertex), fragmentSource, key);
        form.broken = !form.name;
        if (form.name) {
            // `glUniform1i` changes the program in use, so this one must be current. In the form
            // without an alpha texture, `u_alphaTexture` has the location -1, which OpenGL
            // ignores.
            glUseProgram(form.name);
            glUniform1i(form.location("u_texture"), 0);
            glUniform1i(form.location("u_alphaTexture"), 1);
            glUniform1i(form.location("u_texture1"), 2);
            form.matrix = form.location("u_matrix");
            form.time = form.location("u_time");
        }
    }
    Program* plain = Shader::normal()->m_program.get();
    // `normal` returns its own broken form, with the name 0, because falling back to itself would
    // recurse without end.
    return form.broken && this != plain ? plain->form(alphaTexture) : form;
}

void Shader::Program::forget() {
    for (Form& form : forms) form = Form();
}

Shader::Shader() = default;
Shader::~Shader() = default;

Shader* Shader::normal() {
    static Shader* const shader = create("normal", "void main() { gl_FragColor = v_color * picture(v_texCoord); }");
    return shader;
}

Shader* Shader::gray() {
    // The weights add up to 1, so white stays white, while pure red becomes 0.299. A weighted sum
    // of premultiplied channels is premultiplied too, so the opacity can stay as it is.
    static Shader* const shader = create("gray", R"(
void main() {
    vec4 color = v_color * picture(v_texCoord);
    gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a);
})");
    return shader;
}

Shader* Shader::color() {
    static Shader* const shader = create("color", "void main() { gl_FragColor = v_color; }");
    return shader;
}

// Uses `find`, because `[]` would insert a null entry for an unknown key, which `reloadAll` would
// then dereference.
Shader* Shader::forKey(const std::string& key) {
    const auto found = shaders().find(key);
    return found == shaders().end() ? nullptr : found->second.get();
}

Shader* Shader::create(const std::string& key, const std::string& fragment, const std::string& vertex) {
    if (Shader* known = forKey(key)) return known;
    Ref<Shader> shader = adopt(new Shader);
    shader->m_program = std::make_shared<Program>();
    shader->m_program->key = key;
    shader->m_program->fragment = fragment;
    shader->m_program->vertex = vertex;
    return shaders()[key] = shader;
}

void Shader::reloadAll() {
    for (auto& entry : shaders()) entry.second->m_program->forget();
}

Shader* Shader::clone() const {
    auto* copy = new Shader(*this);
    copy->autorelease();
    return copy;
}

void Shader::setUniform(const std::string& name, std::vector<float> values) {
    // A clone shares the list with its original until one of them sets a value; changing a copy
    // keeps that value from reaching the other.
    auto changed = std::make_shared<Uniforms>(m_uniforms ? *m_uniforms : Uniforms());
    const auto known = std::find_if(changed->begin(), changed->end(), [&name](const auto& entry) { return entry.first == name; });
    if (known == changed->end())
        changed->emplace_back(name, std::move(values));
    else
        known->second = std::move(values);
    m_uniforms = std::move(changed);
}

void Shader::setSecondTexture(Texture* texture) { m_second = texture; }

}

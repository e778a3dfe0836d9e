#pragma once

#include <string>
#include <unordered_map>

#include "engine/render/Renderer.h"

namespace engine {

/// Source of a shader, and its two compiled forms: for textures without and with an alpha texture.
struct Shader::Program {
    struct Form {
        unsigned name = 0;
        bool broken = false;
        int matrix = -1, time = -1;
        std::unordered_map<std::string, int> locations;
        int location(const std::string& uniform);
    };
    std::string key, vertex, fragment;
    Form forms[2];

    /// Returns a form, which is compiled if necessary. If it does not compile, returns that of `Shader::normal`.
    Form& form(bool alphaTexture);
    void forget();
    bool movesCorners() const { return !vertex.empty(); }
};

}

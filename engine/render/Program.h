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

    /// Returns the compiled form for textures with or without an alpha texture; compiles it at the first call. If the source does not
    /// compile, returns the form of `Shader::normal`.
    Form& form(bool alphaTexture);
    void forget();
    bool movesCorners() const { return !vertex.empty(); }
};

}

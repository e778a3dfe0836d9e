#pragma once

#include <string>
#include <unordered_map>

#include "engine/render/Renderer.h"

namespace engine {

/// What a shader is compiled from, and its two compiled forms: for plain textures and for those with an alpha texture.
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

    /// The compiled form; that of the plain shader when this one does not compile.
    Form& form(bool alphaTexture);
    void forget();
    bool movesCorners() const { return !vertex.empty(); }
};

}

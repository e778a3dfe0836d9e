#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

/// Text taken apart into what is read and what its marks say of it.
struct RichText {
    /// Reaches to the start of the next one.
    struct Span {
        std::size_t start = 0;
        std::optional<Color4> color;
        bool underlined = false;
        int link = -1;
    };
    struct Link {
        Color4 background, pressed;
    };
    std::string plain;
    std::vector<Span> spans;
    std::vector<Link> links;

    static RichText parse(const std::string& text);
    /// The text in such a form that it is read as it stands, whatever marks it holds.
    static std::string escaped(const std::string& text);
    const Span& spanAt(std::size_t byte) const;
};

}

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

/// Rich text, parsed into its plain text, style spans and links.
struct RichText {
    /// Style of the text from `start` to the start of the next span.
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
    /// Returns the text with its brackets escaped, so that `parse` finds no marks in it.
    static std::string escaped(const std::string& text);
    const Span& spanAt(std::size_t byte) const;
};

}

#pragma once

#include "Classes/Ext/Utf8Utils.h"
#include "Classes/engine.h"

namespace game {

/// Returns the text unchanged if it has at most `limit` characters. Otherwise returns its first `kept` characters and "...".
inline std::string shortened(const std::string& text, int limit, int kept) {
    return Utf8Utils::strlen(text) > limit ? Utf8Utils::utf8sub(text, 0, kept) + "..." : text;
}

inline std::string shortened(const std::string& text, int limit) { return shortened(text, limit, limit); }

}

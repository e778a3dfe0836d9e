#include "engine/text/Letters.h"

#include <algorithm>

namespace engine {

std::vector<Vertex>& Letters::vertices() {
    static std::vector<Vertex> vertices;
    return vertices;
}

void Letters::flush() {
    static std::vector<std::uint16_t> indices;
    const std::size_t count = vertices().size();
    if (!count) return;
    // Keep the indices of the last text: they are the same for every text, so only missing ones must be added.
    indices.resize(std::min(indices.size(), count / 4 * 6));
    for (std::size_t first = indices.size() / 6 * 4; first < count; first += 4) {
        for (const std::size_t corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<std::uint16_t>(first + corner));
    }
    m_renderer.draw(vertices(), indices, m_texture, m_blend, m_shader);
    vertices().clear();
}

}

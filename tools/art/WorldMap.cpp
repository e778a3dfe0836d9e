/*
 * Turns a section into a TMX map with one tileset and compressed layers. writeWorldMap first reads
 * all lines, collecting the kinds of cell, the layer names and the XML of the tiles. Then fill
 * computes the cells of each layer from the kinds, and packed encodes them as text for the layer's
 * data element. The order of the lines matters twice: it ranks the kinds within a layer and sets
 * the order of the layers.
 */
#include "tools/art/WorldMap.h"

#include <glib.h>
#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "tools/art/Noise.h"

namespace art {
namespace {

/// Kind of cell, parsed once from its line because it is compared with a million cells.
struct Kind {
    std::string layer;
    // Tile number as stored in the cells, counted from 1.
    std::uint32_t number;
    double above, thick, grain;
    int seed;
};

/// Returns the terrain of a kind of cell as XML. The fourth and fifth word of the line are the terrain's name and type. Without them, the
/// kind has no terrain, and the result is empty.
std::string terrainOf(const Line& line) {
    if (line.word(4).empty()) return "";
    return R"(<properties><property name="terrain"><properties><property name="name" value=")" + line.word(3) +
           R"("/><property name="type" value=")" + line.word(4) + R"("/></properties></property></properties>)";
}

std::string packed(const std::vector<std::uint32_t>& cells) {
    // compressBound gives the largest size the result can have. compress then replaces `size` with
    // the actual one, so only that many bytes are encoded.
    uLongf size = compressBound(cells.size() * 4);
    std::vector<Bytef> bytes(size);
    if (compress(bytes.data(), &size, reinterpret_cast<const Bytef*>(cells.data()), cells.size() * 4) != Z_OK)
        throw std::runtime_error("cannot compress the map");
    gchar* text = g_base64_encode(bytes.data(), size);
    std::string result = text;
    g_free(text);
    return result;
}

// Returns the cells row by row, as the map format expects them. Each layer is filled on its own,
// so a kind in one layer does not block another layer.
std::vector<std::uint32_t> fill(const std::vector<Kind>& kinds, const std::string& layer, int columns, int rows) {
    std::vector<std::uint32_t> cells;
    cells.reserve(static_cast<std::size_t>(columns) * static_cast<std::size_t>(rows));
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            // In a staggered map, odd rows are shifted by half a cell, and rows are closer together than columns.
            const double x = column + (row % 2) * 0.5, y = row * 0.28;
            // 0 means an empty cell, which remains if no kind fits.
            std::uint32_t number = 0;
            for (const auto& kind : kinds) {
                if (kind.layer != layer || chance(column, row, kind.seed + 40) > kind.thick) continue;
                // Without a positive `above`, the noise is not consulted and `thick` alone
                // decides. Such a kind with the default `thick` belongs after the more selective
                // ones, or it would leave them no cells.
                if (kind.above > 0 && cloud(x / kind.grain, y / kind.grain, kind.seed) < kind.above) continue;
                number = kind.number;
                break;
            }
            cells.push_back(number);
        }
    return cells;
}

}

void writeWorldMap(const Section& section, const Recipes&, const std::string& folder) {
    const auto size = section.heading.numbers("size"), cell = section.heading.numbers("cell");
    const int columns = static_cast<int>(size.at(0)), rows = static_cast<int>(size.at(1));
    std::vector<Kind> kinds;
    std::vector<std::string> layers;
    std::uint32_t largest = 0;
    std::string tiles;
    for (const auto& entry : section.entries) {
        const Line& line = entry.line;
        // Numbers must start at 1, because the tile's id below is one less: number 5 becomes id 4,
        // and with a `firstgid` of 1 the cells refer to it as 5.
        const auto number = static_cast<std::uint32_t>(std::stoul(line.word(1)));
        kinds.push_back({line.word(0), number, line.number("above", 0), line.number("thick", 1), line.number("grain", 12),
                         static_cast<int>(line.number("seed", 1))});
        // Keeps each layer once, in the order of first mention. Layers are written in this order,
        // and later ones are drawn over earlier ones.
        if (std::find(layers.begin(), layers.end(), line.word(0)) == layers.end()) layers.push_back(line.word(0));
        largest = std::max(largest, number);
        tiles +=
            "  <tile id=\"" + std::to_string(number - 1) + "\">" + terrainOf(line) + "<image source=\"" + line.word(2) + "\"/></tile>\n";
    }
    const std::string extent = " width=\"" + std::to_string(columns) + "\" height=\"" + std::to_string(rows) + "\"";
    const std::string tile = " tilewidth=\"" + std::to_string(static_cast<int>(cell.at(0))) + "\" tileheight=\"" +
                             std::to_string(static_cast<int>(cell.at(1))) + "\"";
    const char* orientation = section.heading.number("orthogonal", 0) != 0 ? "orthogonal" : "staggered";
    std::ofstream file(folder + "/" + section.heading.word(1) + ".tmx");
    file << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<map version=\"1.0\" orientation=\"" << orientation << "\"" << extent << tile
         << ">\n <tileset firstgid=\"1\" name=\"world\"" << tile << " tilecount=\"" << largest << "\">\n"
         << tiles << " </tileset>\n";
    for (const auto& layer : layers)
        file << " <layer name=\"" << layer << "\"" << extent << "><data encoding=\"base64\" compression=\"zlib\">"
             << packed(fill(kinds, layer, columns, rows)) << "</data></layer>\n";
    file << "</map>\n";
}

}

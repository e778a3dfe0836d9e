/*
 * Reads map files and keeps the results by name. `load` returns a kept file, waits for one that
 * `prepare` is still reading on another thread, or reads it at once. `readMap` checks the map's
 * size before it reads the layers, which rely on it. The reading functions throw when they find
 * damage, and `read` turns that into one logged error and a null result. The table of kept files
 * has no lock, so `load` and `prepare` must be called from one thread.
 */
#include "engine/map/TiledMapFile.h"

#include <glib.h>
#include <tinyxml2.h>
#include <zlib.h>

#include <cstring>
#include <future>
#include <stdexcept>

#include "engine/base/Values.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/run/Errands.h"

namespace engine {

using tinyxml2::XMLElement;

TiledMapCells::TiledMapCells(const std::vector<std::uint32_t>& gids) {
    std::uint32_t largest = 0;
    // The combined bits are as long in binary as the largest id, which is all that the width
    // depends on: 3 and 300 give 303, so 2 bytes. An id that needs 3 bytes is stored in 4.
    for (std::uint32_t gid : gids) largest |= gid;
    m_width = largest > 0xFFFF ? 4 : largest > 0xFF ? 2 : 1;
    m_bytes.resize(gids.size() * m_width);
    std::uint8_t* to = m_bytes.data();
    for (std::uint32_t gid : gids)
        for (int i = 0; i < m_width; ++i) *to++ = static_cast<std::uint8_t>(gid >> (8 * i));
}

std::uint32_t TiledMapCells::at(long index) const {
    const std::uint8_t* from = &m_bytes[index * m_width];
    std::uint32_t gid = 0;
    for (int i = 0; i < m_width; ++i) gid |= static_cast<std::uint32_t>(from[i]) << (8 * i);
    return gid;
}

const TiledMapFile::TileSet* TiledMapFile::setOf(std::uint32_t gid) const {
    // Comparing the distance from `firstGid` avoids a sum that could overflow. A set with firstGid
    // 101 and 50 tiles has the ids 101 to 150.
    for (const TileSet& set : tileSets)
        if (gid >= set.firstGid && gid - set.firstGid < static_cast<std::uint32_t>(set.count)) return &set;
    return nullptr;
}

namespace {

constexpr long mostCells = 4000000;
constexpr std::uint32_t turned = 0xE0000000;  // highest bits of a tile id, which mark a mirrored tile; they are ignored

[[noreturn]] void fail(const char* why) { throw std::runtime_error(why); }

std::string attribute(const XMLElement* element, const char* name) {
    const char* value = element->Attribute(name);
    return value ? value : "";
}

Size sizeOf(const XMLElement* element, const char* width, const char* height) {
    return {element->FloatAttribute(width), element->FloatAttribute(height)};
}

/// Returns the properties of a tile, or null if it has none. A property that has properties itself becomes a dictionary.
Ref<Dictionary> readProperties(const XMLElement* owner) {
    const XMLElement* list = owner->FirstChildElement("properties");
    if (!list) return nullptr;
    Ref<Dictionary> properties = adopt(new Dictionary);
    for (auto* property = list->FirstChildElement("property"); property; property = property->NextSiblingElement("property")) {
        Ref<Dictionary> inner = readProperties(property);
        if (inner)
            properties->setObject(inner, attribute(property, "name"));
        else
            properties->setString(attribute(property, "value"), attribute(property, "name"));
    }
    return properties;
}

TiledMapFile::TileSet readTileSet(const XMLElement* element, TiledMapFile& file) {
    TiledMapFile::TileSet set;
    set.firstGid = element->UnsignedAttribute("firstgid", 1);
    set.tileSize = sizeOf(element, "tilewidth", "tileheight");
    set.margin = element->FloatAttribute("margin");
    set.spacing = element->FloatAttribute("spacing");
    set.columns = element->IntAttribute("columns");
    set.count = element->IntAttribute("tilecount");
    // TMX counts y downwards and the scene upwards, so the sign changes.
    if (auto* offset = element->FirstChildElement("tileoffset")) set.offset = {offset->FloatAttribute("x"), -offset->FloatAttribute("y")};
    if (auto* image = element->FirstChildElement("image")) set.image = attribute(image, "source");
    // Missing attributes read as 0, so a set that only refers to another file fails here too.
    // `makeStamp` divides by `columns` and `setOf` casts `count` to unsigned, so both rely on this
    // check.
    bool isWhole = set.tileSize.width > 0 && set.tileSize.height > 0 && set.count > 0 && (set.image.empty() || set.columns > 0);
    if (!isWhole) fail("a tile set lacks its size, columns or number of tiles");
    for (auto* tile = element->FirstChildElement("tile"); tile; tile = tile->NextSiblingElement("tile")) {
        std::uint32_t id = tile->UnsignedAttribute("id");
        if (auto* image = tile->FirstChildElement("image")) set.images[id] = attribute(image, "source");
        if (Ref<Dictionary> properties = readProperties(tile)) file.properties[set.firstGid + id] = properties;
    }
    return set;
}

std::vector<std::uint32_t> readNumbers(const char* text, std::size_t count) {
    std::vector<std::uint32_t> gids;
    gids.reserve(count);
    // One round more than `count` skips the separators after the last number and notices a surplus
    // one: for 4 cells, "1,2,3,4,5" gives 5 numbers and fails.
    while (gids.size() <= count) {
        text += std::strspn(text, " \t\r\n,");
        if (*text < '0' || *text > '9') break;
        char* end;
        gids.push_back(static_cast<std::uint32_t>(std::strtoul(text, &end, 10)));
        text = end;
    }
    if (*text || gids.size() != count) fail("a layer's numbers are damaged");
    return gids;
}

std::vector<std::uint32_t> unpackNumbers(const char* text, std::size_t count) {
    gsize length = 0;
    std::unique_ptr<guchar, decltype(&g_free)> packed(g_base64_decode(text, &length), &g_free);
    std::vector<std::uint32_t> gids(count);
    // `size` goes in as the room in bytes, 800 for 200 cells, and comes back as the length
    // written. Too much data makes `uncompress` fail; too little shows in the comparison below.
    uLongf size = count * sizeof(std::uint32_t);
    // TMX stores each id in 4 bytes, the lowest first. They are unpacked straight into the vector,
    // so this needs a processor with the same byte order.
    int result = uncompress(reinterpret_cast<Bytef*>(gids.data()), &size, packed.get(), length);
    if (result != Z_OK || size != count * sizeof(std::uint32_t)) fail("a layer's cells are damaged");
    return gids;
}

TiledMapFile::Layer readLayer(const XMLElement* element, const TiledMapFile& file) {
    // A cell's index is calculated from the map's width for every layer, so a layer of another
    // size would be read at the wrong places.
    if (element->IntAttribute("width") != file.columns || element->IntAttribute("height") != file.rows) fail("a layer has another size");
    auto* data = element->FirstChildElement("data");
    const char* text = data ? data->GetText() : nullptr;
    if (!text) fail("a layer has no cells");
    std::size_t count = static_cast<std::size_t>(file.columns) * file.rows;
    std::string encoding = attribute(data, "encoding"), compression = attribute(data, "compression");
    std::vector<std::uint32_t> gids;
    if (encoding == "csv")
        gids = readNumbers(text, count);
    else if (encoding == "base64" && compression == "zlib")
        gids = unpackNumbers(text, count);
    else
        fail("layers are read as csv, or as base64 with zlib");
    // With these bits left in, a mirrored tile 5 could be 0x80000005, which would miss its tile
    // set and widen all cells of the layer to 4 bytes.
    for (std::uint32_t& gid : gids) gid &= ~turned;
    return {attribute(element, "name"), TiledMapCells(gids)};
}

void readMap(const std::string& text, TiledMapFile& file) {
    tinyxml2::XMLDocument document;
    document.Parse(text.data(), text.size());
    const XMLElement* map = document.Error() ? nullptr : document.FirstChildElement("map");
    if (!map) fail("it is not a map");
    file.isStaggered = attribute(map, "orientation") == "staggered";
    if (!file.isStaggered && attribute(map, "orientation") != "orthogonal") fail("only staggered and orthogonal maps are read");
    file.columns = map->IntAttribute("width");
    file.rows = map->IntAttribute("height");
    file.tileSize = sizeOf(map, "tilewidth", "tileheight");
    // The division avoids an overflow of columns * rows, and `rows > 0` before it prevents a
    // division by zero. With 2000 rows, up to 2000 columns pass.
    bool isSane = file.columns > 0 && file.rows > 0 && file.columns <= mostCells / file.rows && file.tileSize.width > 0 &&
                  file.tileSize.height > 0 && file.tileSize.width < 10000 && file.tileSize.height < 10000;
    if (!isSane) fail("its size is invalid");
    // Maps keep pointers to elements of `tileSets` and `layers`, so both must be complete before
    // the file is handed out.
    for (auto* set = map->FirstChildElement("tileset"); set; set = set->NextSiblingElement("tileset"))
        file.tileSets.push_back(readTileSet(set, file));
    for (auto* layer = map->FirstChildElement("layer"); layer; layer = layer->NextSiblingElement("layer"))
        file.layers.push_back(readLayer(layer, file));
}

using File = std::shared_ptr<const TiledMapFile>;

File read(const std::string& name) {
    auto file = std::make_shared<TiledMapFile>();
    // The slash is kept: "maps/a.tmx" gives "maps/". Without a slash, `npos + 1` is 0 and the
    // folder is empty.
    file->folder = name.substr(0, name.rfind('/') + 1);
    std::string text;
    try {
        if (!Files::shared()->read(name, text)) fail("it cannot be read");
        readMap(text, *file);
    } catch (const std::runtime_error& error) {
        log::error("map %s: %s", name.c_str(), error.what());
        return nullptr;
    }
    return file;
}

/// Parsed files, and files that are still being read. This map is never destroyed, so that the process can end without waiting for them.
std::map<std::string, std::shared_future<File>>& keptFiles() {
    static auto* kept = new std::map<std::string, std::shared_future<File>>;
    return *kept;
}

}

void TiledMapFile::prepare(const std::string& name) {
    if (keptFiles().count(name)) return;
    keptFiles()[name] = std::async(std::launch::async, [name, errand = errands::begin()]() mutable {
                            File file = read(name);
                            // Cleared by hand once reading is done, because the lambda and what it
                            // captured may live on with the kept future.
                            errand = nullptr;
                            return file;
                        }).share();
}

std::shared_ptr<const TiledMapFile> TiledMapFile::load(const std::string& name) {
    auto found = keptFiles().find(name);
    // A deferred task runs inside `get` below, on this thread.
    if (found == keptFiles().end()) found = keptFiles().emplace(name, std::async(std::launch::deferred, &read, name)).first;
    File file = found->second.get();
    // A failure is not kept, so a later `load` tries again.
    if (!file) keptFiles().erase(found);
    return file;
}

}

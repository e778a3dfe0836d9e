/*
 * Draws the cells of a tile map that lie around a centre cell, and converts between cells and
 * positions. `init` takes a parsed file, which several maps can share, and creates layers that
 * read its tile ids and keep their own changes apart from it. A new centre, window size, tile or
 * displayed colour only marks the window as out of date. The next `draw` builds it again, with one
 * cached sprite for each tile id, and later drawings reuse it.
 */
#include "engine/map/TiledMap.h"

#include "engine/map/TiledMapFile.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Sprite.h"

namespace engine {

struct TiledMap::State {
    struct Tile {
        Texture* texture;
        Quad quad;
    };
    std::shared_ptr<const TiledMapFile> file;
    std::vector<Ref<TiledMapLayer>> layers;
    std::map<const TiledMapFile::TileSet*, Ref<Texture>> textures;
    /// One sprite for each kind of tile in use, by tile id. The sprite's vertices are copied for each cell.
    std::unordered_map<std::uint32_t, Ref<Sprite>> stamps;
    std::vector<Tile> window;
    bool windowReady = false;
    int column = 0, row = 0;
    int columnsEachSide = 6, rowsEachSide = 25;

    bool isOrthogonal() const { return file && !file->isStaggered; }
    Sprite* stamp(std::uint32_t gid);
    Ref<Sprite> makeStamp(std::uint32_t gid) const;
};

// Layers of the map

long TiledMapLayer::indexOf(Point cell) const {
    // A layer can outlive its map. Its cells belong to the map's file, so without a map no index
    // is given out and `m_cells` is not read.
    if (!m_map) return -1;
    Size size = m_map->getMapSize();
    bool isInside = cell.x >= 0 && cell.y >= 0 && cell.x < size.width && cell.y < size.height;
    // The fraction is cut off only after the check: in a map of 10 × 20 cells, (2.7, 3) has index
    // 3 * 10 + 2 = 32, while (-0.5, 3) is outside.
    return isInside ? static_cast<long>(cell.y) * static_cast<long>(size.width) + static_cast<long>(cell.x) : -1;
}

std::uint32_t TiledMapLayer::tileGIDAt(Point cell) const {
    long index = indexOf(cell);
    if (index < 0) return 0;
    auto changed = m_changed.find(index);
    return changed != m_changed.end() ? changed->second : m_cells->at(index);
}

void TiledMapLayer::setTileGID(std::uint32_t gid, Point cell) {
    long index = indexOf(cell);
    if (index < 0) return;
    // `m_changed` holds only cells that differ from the file. Setting the file's own id therefore
    // drops the entry, which is also how `revertTileGID` works.
    if (gid == m_cells->at(index))
        m_changed.erase(index);
    else
        m_changed[index] = gid;
    m_map->m_state->windowReady = false;
}

void TiledMapLayer::revertTileGID(Point cell) {
    long index = indexOf(cell);
    if (index >= 0) setTileGID(m_cells->at(index), cell);
}

void TiledMapLayer::revertAll() {
    m_changed.clear();
    if (m_map) m_map->m_state->windowReady = false;
}

// The map and its coordinates

TiledMap* TiledMap::create(const std::string& tmx, Point centreCell) { return initialised(new TiledMap, tmx, centreCell); }

TiledMap::TiledMap() : m_state(new State) {}

TiledMap::~TiledMap() {
    for (auto& layer : m_state->layers) layer->m_map = nullptr;
}

bool TiledMap::init(const std::string& tmx, Point centreCell) {
    auto file = TiledMapFile::load(tmx);
    if (!file || !Node::init()) return false;
    m_state->file = file;
    m_mapSize = {static_cast<float>(file->columns), static_cast<float>(file->rows)};
    m_tileSize = file->tileSize;
    // Each staggered row adds half a tile to the height, and the last one its other half. With 10
    // × 20 cells of 64 × 32 points, the size is 10.5 * 64 = 672 by 21 * 16 = 336.
    if (file->isStaggered)
        setContentSize((m_mapSize.width + 0.5f) * m_tileSize.width, (m_mapSize.height + 1) * m_tileSize.height / 2);
    else
        setContentSize(m_mapSize.width * m_tileSize.width, m_mapSize.height * m_tileSize.height);
    for (const TiledMapFile::Layer& read : file->layers) {
        Ref<TiledMapLayer> layer = adopt(new TiledMapLayer);
        layer->m_name = read.name;
        layer->m_map = this;
        layer->m_cells = &read.cells;
        m_state->layers.push_back(layer);
    }
    for (const TiledMapFile::TileSet& set : file->tileSets) {
        if (set.image.empty()) continue;
        Texture* texture = TextureCache::shared()->addImage(file->folder + set.image);
        // Each set with an image gets an entry, white if the image fails to load, because
        // `makeStamp` looks it up with `at`, which throws for an unknown key.
        m_state->textures[&set] = texture ? texture : TextureCache::shared()->whiteTexture();
    }
    updateMap(centreCell);
    return true;
}

TiledMapLayer* TiledMap::layerNamed(const std::string& name) const {
    for (auto& layer : m_state->layers)
        if (layer->m_name == name) return layer;
    return nullptr;
}

Dictionary* TiledMap::propertiesForGID(std::uint32_t gid) const {
    if (!m_state->file) return nullptr;
    auto found = m_state->file->properties.find(gid);
    return found == m_state->file->properties.end() ? nullptr : found->second.get();
}

void TiledMap::updateMap(Point centreCell) {
    m_state->column = static_cast<int>(std::floor(centreCell.x));
    m_state->row = static_cast<int>(std::floor(centreCell.y));
    m_state->windowReady = false;
}

void TiledMap::setWindow(int columnsEachSide, int rowsEachSide) {
    m_state->columnsEachSide = std::clamp(columnsEachSide, 0, 200);
    m_state->rowsEachSide = std::clamp(rowsEachSide, 0, 200);
    m_state->windowReady = false;
}

Point TiledMap::positionAt(Point cell) const {
    int column = static_cast<int>(std::floor(cell.x)), row = static_cast<int>(std::floor(cell.y));
    if (m_state->isOrthogonal())
        return {(std::floor(cell.x) + 0.5f) * m_tileSize.width, getContentSize().height - (std::floor(cell.y) + 0.5f) * m_tileSize.height};
    // Counts in half tiles from the upper left corner. Cell (2, 3) gives x = 4 + 1 + 1 = 6 and y =
    // 4, so with tiles of 64 × 32 its centre is 192 to the right and 64 down. `row & 1` is also 1
    // for negative odd rows, so the pattern continues outside the map.
    float x = static_cast<float>(2 * column + 1 + (row & 1)), y = static_cast<float>(row + 1);
    return {x * m_tileSize.width / 2, getContentSize().height - y * m_tileSize.height / 2};
}

Point TiledMap::cellAt(Point position) const {
    if (m_state->isOrthogonal())
        return {std::floor(position.x / m_tileSize.width), std::floor((getContentSize().height - position.y) / m_tileSize.height)};
    // Convert the position to axes along the sides of the diamonds. On these axes, the centres of cells are whole numbers, so rounding
    // gives the cell.
    float x = position.x * 2 / m_tileSize.width, y = (getContentSize().height - position.y) * 2 / m_tileSize.height;
    // This undoes `positionAt`: x = 6 and y = 4 give right = 5 and left = -1, so row = 5 - 1 - 1 =
    // 3 and column = (5 + 1 - 1 - 1) / 2 = 2.
    float right = std::round((x + y) / 2), left = std::round((y - x) / 2);
    int row = static_cast<int>(right + left) - 1;
    float column = std::floor((right - left - 1 - static_cast<float>(row & 1)) / 2);
    return {column, static_cast<float>(row)};
}

// Drawing

void TiledMap::draw(Renderer& renderer) {
    if (!m_state->windowReady) buildWindow();
    for (const State::Tile& tile : m_state->window) renderer.draw(tile.quad, tile.texture);
}

void TiledMap::displayedColorChanged() { m_state->windowReady = false; }

void TiledMap::buildWindow() {
    State& state = *m_state;
    state.windowReady = true;
    state.window.clear();
    int columns = static_cast<int>(m_mapSize.width), rows = static_cast<int>(m_mapSize.height);
    // The loops set the order of drawing: later layers cover earlier ones, and within a layer a
    // tall tile covers the rows above it.
    for (auto& layer : state.layers) {
        // The centre row counts as part of the lower half, so the end is excluded: centre 30 with
        // 25 rows each side gives rows 5 to 54.
        for (int row = state.row - state.rowsEachSide; row < state.row + state.rowsEachSide; ++row) {
            for (int column = state.column - state.columnsEachSide; column <= state.column + state.columnsEachSide; ++column) {
                bool isInside = column >= 0 && row >= 0 && column < columns && row < rows;
                Point cell(static_cast<float>(column), static_cast<float>(row));
                // `tileGIDAt` returns 0 both outside the map and for an empty cell, so the edge is
                // checked here to ask `gidBeyondEdge` only outside.
                std::uint32_t gid = isInside ? layer->tileGIDAt(cell) : gidBeyondEdge(*layer, column, row);
                if (gid) addTile(gid, cell);
            }
        }
    }
}

/// Adds the image of a tile to the window. The image is aligned with the lower edge of its cell, and may be higher than the cell.
void TiledMap::addTile(std::uint32_t gid, Point cell) {
    Sprite* stamp = m_state->stamp(gid);
    if (!stamp || !stamp->getTexture()) return;
    stamp->setOpacity(getDisplayedOpacity());
    stamp->setColor(getDisplayedColor());
    Point corner = positionAt(cell) - Point(m_tileSize.width / 2, m_tileSize.height / 2) + stamp->getPosition();
    State::Tile tile{stamp->getTexture(), stamp->getQuad()};
    for (Vertex& vertex : tile.quad) {
        vertex.x += corner.x;
        vertex.y += corner.y;
    }
    m_state->window.push_back(tile);
}

Sprite* TiledMap::State::stamp(std::uint32_t gid) {
    auto found = stamps.find(gid);
    // A null result is stored too, so an id without an image is looked up only once.
    if (found == stamps.end()) found = stamps.emplace(gid, makeStamp(gid)).first;
    return found->second;
}

/// Creates the sprite of a tile, with the tile set's offset as its position. Returns null if no tile set has an image for the tile.
Ref<Sprite> TiledMap::State::makeStamp(std::uint32_t gid) const {
    const TiledMapFile::TileSet* set = file->setOf(gid);
    if (!set) return nullptr;
    std::uint32_t id = gid - set->firstGid;
    Ref<Sprite> sprite = Sprite::create();
    sprite->setPosition(set->offset);
    if (!set->image.empty()) {
        // Gid 113 in a set with firstGid 101 has id 12. With 10 columns that is place (2, 1); a
        // margin of 1, a spacing of 2 and tiles of 64 × 64 put it at pixel (133, 67).
        // `readTileSet` rejects a set that has an image but no columns, so this does not divide by
        // zero.
        Point place(static_cast<float>(id % set->columns), static_cast<float>(id / set->columns));
        Point pixel(set->margin + place.x * (set->tileSize.width + set->spacing),
                    set->margin + place.y * (set->tileSize.height + set->spacing));
        sprite->initWithTexture(textures.at(set), Rect(pixel, set->tileSize));
        return sprite;
    }
    auto image = set->images.find(id);
    if (image == set->images.end()) return nullptr;
    // The frame cache is asked first, with the image's name just as the map file gives it. Only
    // then is the image loaded from the map's folder.
    SpriteFrame* frame = FrameCache::shared()->frameByName(image->second);
    if (!frame) frame = SpriteFrame::createWithFile(file->folder + image->second);
    sprite->setSpriteFrame(frame ? frame : FrameCache::shared()->whiteFrame());
    return sprite;
}

}

#include "engine/map/TiledMap.h"

#include "engine/device/Log.h"

namespace engine {

struct TiledMap::State {};

std::uint32_t TiledMapLayer::tileGIDAt(Point) const { return 0; }
void TiledMapLayer::setTileGID(std::uint32_t, Point) {}
void TiledMapLayer::revertTileGID(Point) {}

TiledMap* TiledMap::create(const std::string& tmx, Point) {
    log::error("map %s: maps cannot be read yet", tmx.c_str());
    return nullptr;
}
TiledMap::~TiledMap() = default;
TiledMapLayer* TiledMap::layerNamed(const std::string&) const { return nullptr; }
Dictionary* TiledMap::propertiesForGID(std::uint32_t) const { return nullptr; }
void TiledMap::updateMap(Point) {}
void TiledMap::setWindow(int, int) {}
Point TiledMap::positionAt(Point) const { return {}; }
Point TiledMap::cellAt(Point) const { return {}; }
void TiledMap::draw(Renderer&) {}

}

/*
 * Checks how staggered tile maps are read, measured and drawn, with maps that the tests build as
 * XML text. `mapText` wraps layer data from `packed` or `listed`, `write` stores the text in a
 * fresh file, and `open` loads it around a centre cell and drops the error line for the absent
 * picture. `drawnTiles` then renders one frame and counts its quads, which shows how much of the
 * drawing window is filled.
 */
#include "engine/map/TiledMap.h"
#include "engine/map/TiledMapFile.h"

#include <glib.h>
#include <zlib.h>

#include <cstring>
#include <fstream>
#include <random>

#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

// `size` enters `compress` as the capacity of the buffer and leaves it as the compressed length,
// so only that part is encoded. The gids are compressed as they lie in memory, four bytes each.
std::string packed(const std::vector<std::uint32_t>& gids) {
    uLongf size = compressBound(gids.size() * 4);
    std::vector<Bytef> bytes(size);
    compress(bytes.data(), &size, reinterpret_cast<const Bytef*>(gids.data()), gids.size() * 4);
    gchar* text = g_base64_encode(bytes.data(), size);
    std::string result = text;
    g_free(text);
    return result;
}

std::string listed(const std::vector<std::uint32_t>& gids) {
    std::string text;
    for (std::uint32_t gid : gids) text += std::to_string(gid) + ",\n";
    return text;
}

// `layer` must contain the whole data element, not just the gids. As firstgid is 1, the tileset
// covers gids 1 to 300, and the tile with id 2, which has the properties, is gid 3.
std::string mapText(int columns, int rows, const std::string& layer) {
    std::string size = "width=\"" + std::to_string(columns) + "\" height=\"" + std::to_string(rows) + "\"";
    return "<?xml version=\"1.0\"?><map orientation=\"staggered\" " + size + " tilewidth=\"256\" tileheight=\"144\">" + R"(
        <tileset firstgid="1" tilewidth="256" tileheight="144" tilecount="300" columns="10">
          <image source="no_such_picture.png"/>
          <tile id="2"><properties>
            <property name="cost" value="7"/>
            <property name="terrain" type="class"><properties>
              <property name="name" value="Sea"/><property name="type" value="stop"/></properties></property>
          </properties></tile>
        </tileset>
        <layer name="ground" )" +
           size + ">" + layer + "</layer></map>";
}

}

class Maps : public Stage {
protected:
    Maps() { Director::getInstance()->getRenderer()->setSubmitting(false); }
    ~Maps() override { Director::getInstance()->getRenderer()->setSubmitting(true); }

    /// Writes a map file and returns its path. Each text gets a new file, because parsed maps are cached by path.
    std::string write(const std::string& text) {
        static int number = 0;
        std::string path = testing::TempDir() + "map" + std::to_string(::getpid()) + "_" + std::to_string(number++) + ".tmx";
        std::ofstream(path, std::ios::binary) << text;
        m_files.push_back(path);
        return path;
    }
    TiledMap* open(const std::string& path, Point centre) {
        TiledMap* map = TiledMap::create(path, centre);
        takeErrors();  // the map's image does not exist, which logs an error line
        return map;
    }
    /// Returns the number of drawn tiles. The map is scaled down so that the screen shows all of them.
    int drawnTiles(TiledMap* map) {
        map->setScale(0.02f);
        map->setPosition(100, 100);
        Renderer* renderer = Director::getInstance()->getRenderer();
        renderer->begin({640, 852}, {640, 852});
        map->visit(*renderer);
        renderer->end();
        return renderer->statistics().quads;
    }
    void TearDown() override {
        for (auto& file : m_files) std::remove(file.c_str());
    }

private:
    std::vector<std::string> m_files;
};

TEST_F(Maps, PositionsConvertToCellsAndBack) {
    std::vector<std::uint32_t> gids(501 * 2001, 1);
    std::string data = "<data encoding=\"base64\" compression=\"zlib\">" + packed(gids) + "</data>";
    TiledMap* map = open(write(mapText(501, 2001, data)), {250, 1000});
    ASSERT_TRUE(map);
    // Odd rows are shifted right by half a tile, so the width is 501 * 256 + 128. Each row adds
    // only half a tile height, so the height is (2001 + 1) * 72.
    EXPECT_EQ(map->getContentSize(), Size(128384, 144144));
    EXPECT_EQ(map->positionAt({0, 0}), Point(128, 144072));
    // Row 1001 is odd, so x is 250 * 256 + 128 for the tile's centre + 128 for the shift. Rows
    // count from the top while y grows upwards.
    EXPECT_EQ(map->positionAt({250, 1001}), Point(502 * 128, 144144 - 1002 * 72));
    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i) {
        Point cell(static_cast<float>(random() % 501), static_cast<float>(random() % 2001));
        // Choose a random point of the cell's diamond, but not at its edge, where rounding could select the neighbouring cell.
        float along = static_cast<float>(random() % 98) / 100 - 0.49f, across = static_cast<float>(random() % 98) / 100 - 0.49f;
        // `along` and `across` lie between -0.49 and 0.48, so the point stays within the diamond
        // with half axes 128 and 72. With both at -0.49 the offset is (-125.44, 0), just inside
        // the left corner at -128.
        Point position = map->positionAt(cell) + Point(128 * (along + across), 72 * (along - across));
        EXPECT_EQ(map->cellAt(position), cell) << cell.x << " " << cell.y << " " << along << " " << across;
    }
}

TEST_F(Maps, OnlyTheWindowIsDrawnAndChangesShowThere) {
    std::vector<std::uint32_t> gids(100 * 200, 1);
    gids[50 * 100 + 7] = 0;
    TiledMap* map = open(write(mapText(100, 200, "<data encoding=\"csv\">" + listed(gids) + "</data>")), {50, 100});
    ASSERT_TRUE(map);
    TiledMapLayer* ground = map->layerNamed("ground");
    EXPECT_EQ(drawnTiles(map), 13 * 50);
    ground->setTileGID(0, {50, 100});
    EXPECT_EQ(drawnTiles(map), 13 * 50 - 1);
    ground->setTileGID(138, {50, 100});
    // This cell lies outside the window, so the change adds no tile yet and shows only after
    // `updateMap` has moved the window there.
    ground->setTileGID(138, {7, 50});
    EXPECT_EQ(ground->tileGIDAt({50, 100}), 138u);
    EXPECT_EQ(drawnTiles(map), 13 * 50);
    map->updateMap({7, 50});
    EXPECT_EQ(drawnTiles(map), 13 * 50);
    ground->revertTileGID({7, 50});
    EXPECT_EQ(ground->tileGIDAt({7, 50}), 0u);
    EXPECT_EQ(drawnTiles(map), 13 * 50 - 1);
    // The window now has 2 * 1 + 1 columns and 2 * 2 rows, still around the empty cell (7, 50).
    map->setWindow(1, 2);
    EXPECT_EQ(drawnTiles(map), 3 * 4 - 1);
    // At the corner, only columns 0 and 1 and rows 0 and 1 of the window lie on the map.
    map->updateMap({0, 0});
    EXPECT_EQ(drawnTiles(map), 2 * 2);
    EXPECT_EQ(ground->tileGIDAt({-1, 0}), 0u);
    EXPECT_EQ(ground->tileGIDAt({100, 0}), 0u);
    EXPECT_EQ(map->layerNamed("air"), nullptr);
}

TEST_F(Maps, SubclassesCanContinueTheMapBeyondItsEdge) {
    struct Mirrored : TiledMap {
        // Around (0, 0) the window reaches negative columns and rows. Their absolute values are
        // cells of the 20 by 60 map, so all 650 places get a tile, where a plain map leaves them
        // empty.
        std::uint32_t gidBeyondEdge(const TiledMapLayer& layer, int column, int row) const override {
            return layer.tileGIDAt({static_cast<float>(std::abs(column)), static_cast<float>(std::abs(row))});
        }
    };
    std::string path = write(mapText(20, 60, "<data encoding=\"csv\">" + listed(std::vector<std::uint32_t>(20 * 60, 2)) + "</data>"));
    Ref<Mirrored> map = adopt(new Mirrored);
    ASSERT_TRUE(map->init(path, {0, 0}));
    takeErrors();
    EXPECT_EQ(drawnTiles(map), 13 * 50);
}

TEST_F(Maps, TilesHaveNestedProperties) {
    TiledMap* map = open(write(mapText(2, 2, "<data encoding=\"csv\">3,0,0,0</data>")), {0, 0});
    ASSERT_TRUE(map);
    Dictionary* properties = map->propertiesForGID(map->layerNamed("ground")->tileGIDAt({0, 0}));
    ASSERT_TRUE(properties);
    EXPECT_EQ(properties->intForKey("cost"), 7);
    EXPECT_EQ(properties->dictForKey("terrain")->stringForKey("type"), "stop");
    // Gid 4 belongs to the tileset but has no properties, which gives null and not an empty
    // dictionary.
    EXPECT_EQ(map->propertiesForGID(4), nullptr);
}

TEST_F(Maps, PreparedMapsAreReadInAdvance) {
    const std::string path = write(mapText(2, 1, "<data encoding=\"csv\">1,2</data>"));
    TiledMapFile::prepare(path);
    frames();
    // With the file gone, `open` can succeed only with what was read during the frames before.
    std::remove(path.c_str());
    EXPECT_TRUE(open(path, {0, 0}));
}

TEST_F(Maps, DamagedFilesGiveNullAndOneError) {
    std::string good =
        mapText(4, 4, "<data encoding=\"base64\" compression=\"zlib\">" + packed(std::vector<std::uint32_t>(16, 5)) + "</data>");
    // In order: no text, a map without content, a huge size with a single gid, too few gids, a
    // negative gid, too many gids, and packed gids without a data element around them.
    std::vector<std::string> texts = {"",
                                      "<map/>",
                                      mapText(100000, 100000, "<data encoding=\"csv\">1</data>"),
                                      mapText(4, 4, "<data encoding=\"csv\">1,2,3</data>"),
                                      mapText(4, 4, "<data encoding=\"csv\">1,-2</data>"),
                                      mapText(2, 1, "<data encoding=\"csv\">1,2,3</data>"),
                                      mapText(4, 5, packed({1, 2, 3}))};
    // The last 6 characters are the closing map tag. Every prefix lacks that tag and at least one
    // character before it, so none is a complete map.
    for (std::size_t length = 0; length < good.size() - 6; length += 37) texts.push_back(good.substr(0, length));
    for (const std::string& text : texts) {
        EXPECT_EQ(TiledMap::create(write(text), {0, 0}), nullptr) << text.substr(0, 200);
        EXPECT_EQ(takeErrors().size(), 1u) << text.substr(0, 200);
    }
    EXPECT_EQ(TiledMap::create("no_such_map.tmx", {0, 0}), nullptr);
    EXPECT_EQ(takeErrors().size(), 1u);
    // Scrambled files may still be valid maps, but must never do harm.
    std::mt19937 random(2);
    for (int i = 0; i < 400; ++i) {
        std::string text = good;
        for (int changes = 0; changes < 3; ++changes) text[random() % text.size()] = static_cast<char>(random());
        TiledMap* map = TiledMap::create(write(text), {2, 2});
        if (map)
            drawnTiles(map);
        else
            EXPECT_EQ(takeErrors().size(), 1u);
        // A map that loads still logs its absent picture. Without this call, that line would be
        // counted in the next round.
        takeErrors();
    }
}

}

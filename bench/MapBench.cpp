// Measures a world map of 501 × 2001 cells in two layers: opening it, and scrolling it by 10 rows and 3 columns per frame.
#include <benchmark/benchmark.h>
#include <glib.h>
#include <unistd.h>
#include <zlib.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <random>

#include "engine/map/TiledMap.h"
#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

// Generates a staggered map with two random layers, writes it to temporary files and times
// TiledMap on them. The picture and the map text are made once, in a static World that both
// benchmarks share and that deletes its files at exit. Each benchmark calls start first, for a
// purged Director, a new scene and a renderer that submits nothing, and purges again at the end.
constexpr int columns = 501, rows = 2001;
constexpr float frameTime = 1.0f / 48;

/// Returns a layer with many kinds of cells in small patches, as on a real map.
std::string layer(const std::string& name, unsigned seed) {
    std::mt19937 random(seed);
    std::vector<std::uint32_t> cells(columns * rows);
    // Three times out of four a cell copies the one before it, which gives runs of about four
    // equal cells; otherwise it gets a number from 1 to 200. The first cell has no predecessor,
    // hence the address check.
    for (std::uint32_t& cell : cells) cell = random() % 4 && &cell != cells.data() ? (&cell)[-1] : random() % 200 + 1;
    // compressBound gives the upper limit for the buffer; compress then lowers size to the real
    // length, which the encoder needs.
    uLongf size = compressBound(cells.size() * 4);
    std::vector<Bytef> bytes(size);
    compress(bytes.data(), &size, reinterpret_cast<const Bytef*>(cells.data()), cells.size() * 4);
    gchar* text = g_base64_encode(bytes.data(), size);
    // The width and height written here must match columns and rows, which set the number of
    // cells.
    std::string result = "<layer name=\"" + name + "\" width=\"501\" height=\"2001\"><data encoding=\"base64\" compression=\"zlib\">" +
                         text + "</data></layer>";
    g_free(text);
    return result;
}

class World {
public:
    World() {
        const std::string name = "mapbench" + std::to_string(::getpid());
        m_folder = std::filesystem::temp_directory_path() / name;
        Image::createWithPixels(2560, 1440, std::vector<std::uint8_t>(2560 * 1440 * 4, 200))->saveToFile(m_folder + ".png");
        m_text = R"(<map orientation="staggered" width="501" height="2001" tilewidth="256" tileheight="144">
            <tileset firstgid="1" tilewidth="256" tileheight="144" tilecount="200" columns="10"><image source=")" +
                 name + ".png\"/></tileset>" + layer("ground", 1) + layer("decoration", 2) + "</map>";
    }
    ~World() {
        std::remove((m_folder + ".png").c_str());
        for (int i = 0; i < m_files; ++i) std::remove(path(i).c_str());
    }
    /// Writes the map to a new file each time, because parsed maps are cached.
    std::string write() {
        // The stream is a temporary, so the file is flushed and closed before the path is
        // returned.
        std::ofstream(path(m_files), std::ios::binary) << m_text;
        return path(m_files++);
    }

private:
    std::string path(int number) const { return m_folder + "_" + std::to_string(number) + ".tmx"; }
    std::string m_folder, m_text;
    int m_files = 0;
};

World& world() {
    static World world;
    return world;
}

void start() {
    Director* director = Director::getInstance();
    director->purge();
    director->getRenderer()->setSubmitting(false);
    director->runWithScene(Scene::create());
}

void openMap(benchmark::State& state) {
    start();
    bool isKept = state.range(0) != 0;
    std::string path = world().write();
    // Parses the file before the timing, so that the loop finds it in the cache.
    if (isKept) TiledMap::create(path, {250, 1000});
    Director* director = Director::getInstance();
    for (auto _ : state) {
        state.PauseTiming();
        // The old map goes, and a new file is written if needed, while the clock stands still.
        director->getRunningScene()->removeAllChildren();
        director->mainLoop(frameTime);
        if (!isKept) path = world().write();
        state.ResumeTiming();
        director->getRunningScene()->addChild(TiledMap::create(path, {250, 1000}));
        director->mainLoop(frameTime);
    }
    director->purge();
}
BENCHMARK(openMap)->ArgName("again")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void moveWindow(benchmark::State& state) {
    start();
    Director* director = Director::getInstance();
    TiledMap* map = TiledMap::create(world().write(), {250, 1000});
    director->getRunningScene()->addChild(map);
    int step = 0;
    for (auto _ : state) {
        ++step;
        // Both coordinates wrap around at the map's size: step 167 gives column 501 % 501 = 0, and
        // step 201 gives row 2010 % 2001 = 9.
        map->updateMap({static_cast<float>(step * 3 % columns), static_cast<float>(step * 10 % rows)});
        director->mainLoop(frameTime);
    }
    director->purge();
}
BENCHMARK(moveWindow)->Unit(benchmark::kMillisecond);

}

/*
 * Runs the `paint` program on small recipes in a temporary folder and checks its output, mostly by
 * loading it with the engine's own classes. A test writes recipes, calls `paint`, and adds the
 * output folder to the search paths before it loads anything. The destructor undoes both the
 * search path and the folder.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/device/Files.h"
#include "engine/map/TiledMap.h"
#include "engine/picture/Texture.h"
#include "tests/support/Stage.h"

using namespace engine;
namespace fs = std::filesystem;

/// Fixture that runs the image generator on small recipes.
class PaintTest : public Stage {
protected:
    // The process number in the name keeps test processes that run at the same time out of each
    // other's folders.
    PaintTest() : m_folder(fs::temp_directory_path() / ("paint" + std::to_string(::getpid()))) {
        fs::create_directories(m_folder / "recipes");
    }
    ~PaintTest() override {
        // `Files` is shared by all tests in the process, so a path left behind would make later
        // tests search a deleted folder.
        Files::shared()->removeSearchPath(out());
        fs::remove_all(m_folder);
    }

    std::string out() const { return (m_folder / "out").string() + "/"; }
    // The temporary stream is closed at the end of the statement, so the recipe is completely
    // written before `paint` runs.
    void write(const std::string& name, const std::string& text) const { std::ofstream(m_folder / "recipes" / name) << text; }
    bool paint() const {
        // The tool is expected one folder above the one with the test program: for build/tests/all
        // it is build/paint. This does not depend on the working directory.
        const fs::path tool = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "paint";
        return std::system((tool.string() + " " + (m_folder / "recipes").string() + " " + out() + " 2>" + (m_folder / "errors").string())
                               .c_str()) == 0;
    }

private:
    fs::path m_folder;
};

TEST_F(PaintTest, EngineReadsFamiliesAliasesAndTrimmedImages) {
    // The braces make two images, and `$` takes the colour of each. The second recipe adds an
    // alias to the same sheet from another file.
    write("a.txt", "colours\nrose d04060\nleaf 40a050\nsheet Set/Set_1 trim=1\nbox_{rose,leaf}.png 40x20 plain fill=$ size=10x8 at=30,0\n");
    write("b.txt", "sheet Set/Set_1\nagain.png = box_leaf.png\n");
    ASSERT_TRUE(paint());

    Files::shared()->addSearchPath(out());
    ASSERT_TRUE(FrameCache::shared()->addSheet("Set/Set_1.plist"));
    SpriteFrame* frame = FrameCache::shared()->frameByName("again.png");
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->getOriginalSize(), Size(40, 20));
    EXPECT_EQ(frame->getRect().size, Size(10, 8));
    // The offset goes from the centre of the full image to the centre of what is left, with y
    // upwards. The box covers x 30 to 40 and the top 8 rows, so its centre is (35, 16), and (35,
    // 16) - (20, 10) = (15, 6).
    EXPECT_EQ(frame->getOffset(), Point(15, 6));  // only the upper right corner remains after trimming

    const Image* image = Image::createWithFile("Set/Set_1.png");
    ASSERT_TRUE(image);
    // Take the pixel in the middle of the 10x8 box. It must have the colour of `leaf`, because the
    // alias points to that image.
    const auto x = static_cast<std::size_t>(frame->getRect().origin.x + 5), y = static_cast<std::size_t>(frame->getRect().origin.y + 4);
    const std::uint8_t* pixel = &image->getPixels()[(y * static_cast<std::size_t>(image->getWidth()) + x) * 4];
    EXPECT_EQ(std::vector<int>(pixel, pixel + 4), (std::vector<int>{0x40, 0xa0, 0x50, 255}));
}

/// Images in a pack format must look like the original, also in their translucent parts.
TEST_F(PaintTest, PackFormatsLookLikeTheOriginal) {
    const std::string frame = "\na.png 61x45 plain fill=d04060 size=40x20 turn=20 opacity=0.8\n  disc fill=40a050 size=30x30 shadow=3\n";
    write("a.txt", "sheet Plain" + frame + "sheet Etc as=pkm" + frame + "sheet Pvr as=pvr.ccz" + frame);
    ASSERT_TRUE(paint());
    Files::shared()->addSearchPath(out());
    for (const char* sheet : {"Etc.plist", "Pvr.plist"}) EXPECT_TRUE(FrameCache::shared()->addSheet(sheet)) << sheet;

    const Image *plain = Image::createWithFile("Plain.png"), *etc = Image::createWithFile("Etc.pkm");
    ASSERT_TRUE(plain && etc && etc->getAlpha());
    // This format must keep each byte, while the one compared below may lose a little.
    EXPECT_EQ(Image::createWithFile("Pvr.pvr.ccz")->getPixels(), plain->getPixels());
    const auto &pixels = plain->getPixels(), &colours = etc->getPixels(), &opacity = etc->getAlpha()->getPixels();
    ASSERT_EQ(colours.size(), pixels.size());
    double difference = 0;
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        // The separate opacity image has 4 bytes per pixel, of which the first is used: for i = 7,
        // 7 / 4 * 4 is 4.
        const int alpha = opacity[i / 4 * 4];
        // The plain image has its colours already multiplied by the opacity and the other one does
        // not, so multiply before comparing: 200 at opacity 128 becomes 100.
        difference += std::abs(pixels[i] - (i % 4 == 3 ? alpha : colours[i] * alpha / 255));
    }
    EXPECT_LT(difference / static_cast<double>(pixels.size()), 3);
}

TEST_F(PaintTest, WorldMapCellsUseTheFirstLineThatFits) {
    // Ground 7 has thickness 0 and fits nowhere, so each cell falls through to 3. The trees have
    // thickness .5 and should cover about 20 of the 40 cells, for which the limits below leave
    // ample room.
    write("a.txt", "tmx small size=5x8 cell=256x144\nground 7 stone.png thick=0\nground 3 grass.png\ntile 4 tree.png thick=.5\n");
    ASSERT_TRUE(paint());
    Files::shared()->addSearchPath(out());
    TiledMap* map = TiledMap::create("small.tmx", Point(2, 2));
    ASSERT_TRUE(map);
    int trees = 0;
    for (int row = 0; row < 8; ++row)
        for (int column = 0; column < 5; ++column) {
            const Point cell(static_cast<float>(column), static_cast<float>(row));
            EXPECT_EQ(map->layerNamed("ground")->tileGIDAt(cell), 3u);
            trees += map->layerNamed("tile")->tileGIDAt(cell) == 4;
        }
    EXPECT_GT(trees, 8);
    EXPECT_LT(trees, 32);
}

TEST_F(PaintTest, OnlyChangedSheetsArePaintedAgain) {
    const auto painted = [this](const char* name) { return fs::last_write_time(out() + name); };
    write("a.txt", "model cube\nbox 0 0 0 size=10 plain\nsheet One\na.png 16x16 model of=cube\nsheet Two\nb.png 16x16 plain\n");
    ASSERT_TRUE(paint());
    const auto one = painted("One.png"), two = painted("Two.png");
    // Only the size in the model changes. The lines of sheet One stay the same, so it is painted
    // again only if the tool follows the reference to the model.
    write("a.txt", "model cube\nbox 0 0 0 size=12 plain\nsheet One\na.png 16x16 model of=cube\nsheet Two\nb.png 16x16 plain\n");
    ASSERT_TRUE(paint());
    EXPECT_NE(painted("One.png"), one) << "its model changed";
    EXPECT_EQ(painted("Two.png"), two);
}

TEST_F(PaintTest, OtherSheetsArePaintedDespiteAFaultyOne) {
    write("a.txt", "sheet Bad\na.png 16x16 no-such-shape\nsheet Good\nb.png 16x16 plain\n");
    EXPECT_FALSE(paint());
    EXPECT_TRUE(fs::exists(out() + "Good.png"));
    // The recipe has not changed since the first run, so this would succeed if the faulty sheet
    // had been noted as finished.
    EXPECT_FALSE(paint()) << "the next run must try the faulty sheet again";
}

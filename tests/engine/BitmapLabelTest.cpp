/*
 * Tests labels drawn with bitmap fonts, using a tiny font that the fixture writes to a temporary
 * folder. The tests compare label sizes with sums worked out from the font description, and read
 * pixels back from the drawn scene. They also cover the change to system text for characters the
 * font lacks, and fonts that are missing, damaged or randomly altered.
 */
#include <filesystem>

#include <unistd.h>

#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "tests/support/Canvas.h"

namespace engine {

namespace {

// The space has an advance but no image. The image of j is 14 wide, more than its advance of 10,
// and the kerning pulls a B after an A 2 to the left.
const char* const description =
    "info face=\"Small Font\" size=16 bold=0\r\n"
    "common lineHeight=20 base=16 scaleW=64 scaleH=32 pages=1\r\n"
    "page id=0 file=\"letters.png\"\r\n"
    "chars count=4\r\n"
    "char id=32 x=0 y=0 width=0 height=0 xoffset=0 yoffset=0 xadvance=6 page=0\r\n"
    "char id=65 x=0 y=0 width=10 height=16 xoffset=1 yoffset=2 xadvance=12 page=0\r\n"
    "char id=66 x=10 y=0 width=10 height=16 xoffset=0 yoffset=2 xadvance=12 page=0\r\n"
    "char id=106 x=20 y=0 width=14 height=16 xoffset=0 yoffset=2 xadvance=10 page=0\r\n"
    "kernings count=1\r\n"
    "kerning first=65 second=66 amount=-2\r\n";

}

/// Fixture with a font of three letters: A is red, B and j are white.
class BitmapLabels : public Canvas {
protected:
    BitmapLabels() : m_folder(std::filesystem::temp_directory_path() / ("bitmapLabel" + std::to_string(getpid()))) {
        std::filesystem::create_directories(m_folder);
        // Lets the tests name the font without its folder.
        Files::shared()->addSearchPath(m_folder);
        // Starts with opaque white. The loop then clears green and blue, bytes 1 and 2 of each
        // pixel, in the first ten columns, which hold A.
        std::vector<std::uint8_t> pixels(64 * 32 * 4, 255);
        for (int y = 0; y < 32; ++y)
            for (int x = 0; x < 10; ++x)
                pixels[static_cast<std::size_t>(y * 64 + x) * 4 + 1] = pixels[static_cast<std::size_t>(y * 64 + x) * 4 + 2] = 0;
        Image::createWithPixels(64, 32, pixels)->saveToFile(m_folder / "letters.png");
        write("small.fnt", description);
    }
    ~BitmapLabels() override {
        // Loaded fonts must not outlive the files they came from, or a later test could get one
        // from this folder.
        BitmapFont::forgetAll();
        Files::shared()->removeSearchPath(m_folder);
        std::filesystem::remove_all(m_folder);
    }
    void write(const std::string& name, const std::string& contents) { Files::shared()->write(m_folder / name, contents); }

private:
    std::filesystem::path m_folder;
};

TEST_F(BitmapLabels, SizesFollowLettersKerningAndWidth) {
    struct Case {
        const char* text;
        float width, scale;
        bool anywhere;
        Size size;
    };
    // A width of -1 sets no limit. AB is 12 + 12 - 2 = 22 wide, AA AA is 4 * 12 + 6 = 54, and each
    // line adds 20 to the height. At scale 0.9 the text takes 48.6 of 50 and stays on one line.
    // With breaks anywhere, "AA A" fits into 41, because the image of its last letter ends at 30 +
    // 1 + 10 = 41, though its advances add up to 42.
    const Case cases[] = {
        {"", -1, 1, false, {0, 0}},
        {"AB", -1, 1, false, {22, 20}},
        {"A\tB\u200b", -1, 1, false, {22, 20}},  // the font needs no glyphs for invisible characters
        {"Aj", -1, 1, false, {26, 20}},          // the image of j is wider than its advance
        {"A\nBB", -1, 1, false, {24, 40}},
        {"A\n", -1, 1, false, {12, 20}},
        {"A\n\nB", -1, 1, false, {12, 60}},
        {"AA AA", 60, 1, false, {54, 20}},
        {"AA AA", 50, 1, false, {24, 40}},
        {"AA AA", 50, 0.9f, false, {54, 20}},  // the line width limits the scaled text
        {"AA AA", 50, 2, false, {24, 40}},
        {"AA AA", 41, 1, true, {42, 40}},
        {"AAAA", 30, 1, false, {24, 40}},  // a word longer than the line is broken
    };
    for (const Case& c : cases) {
        BitmapLabel* label = BitmapLabel::create("", "small.fnt");
        label->setScale(c.scale);
        label->setLineBreakWithoutSpace(c.anywhere);
        label->setWidth(c.width);
        label->setString(c.text);
        EXPECT_EQ(label->getContentSize(), c.size)
            << c.text << " in " << c.width << ": " << label->getContentSize().width << " x " << label->getContentSize().height;
    }
}

TEST_F(BitmapLabels, LettersArePositionedByTheFontFile) {
    BitmapLabel* label = BitmapLabel::create("BB\nA", "small.fnt", -1, TextAlign::Right);
    label->setAnchorPoint(Point());
    label->setPosition(100, 100);
    scene()->addChild(label);
    shoot();
    // A is the last letter of the lower line. Its pen position is 12; its image begins 1 point further right and 2 below the top of the
    // line.
    const Color4 red{255, 0, 0, 255}, white{255, 255, 255, 255}, black{0, 0, 0, 255};
    // The points lie just inside and outside the edges of the images. A spans x from 100 + 12 + 1
    // = 113 to 123, and its top is at 100 + 20 - 2 = 118. The first B covers 100 to 110, which
    // leaves a dark gap before the second at 112.
    const std::pair<Point, Color4> points[] = {
        {{112.5f, 110}, black}, {{113.5f, 110}, red},   {{122.5f, 110}, red},   {{123.5f, 110}, black},
        {{118, 117.5f}, red},   {{118, 118.5f}, black}, {{100.5f, 130}, white}, {{110.5f, 130}, black},
    };
    for (const auto& [point, color] : points) EXPECT_TRUE(isNear(at(point), color)) << point.x << " " << point.y << ": " << at(point);
}

TEST_F(BitmapLabels, MissingCharactersTurnTheTextIntoSystemText) {
    TextStyle style;
    style.fontSize = 16;
    BitmapLabel* label = BitmapLabel::create("A", "small.fnt");
    label->setAnchorPoint(Point());
    label->setPosition(100, 100);
    scene()->addChild(label);
    label->setString("A Жанна 李");
    EXPECT_EQ(label->getContentSize(), measureText("A Жанна 李", style));
    // Counts the bright pixels in one row through the text, to show that letters are really drawn
    // and not just measured.
    const auto lit = [this, label] {
        shoot();
        int count = 0;
        for (int x = 0; x < label->getContentSize().width; ++x) count += at({100.5f + static_cast<float>(x), 108.5f}).r > 100;
        return count;
    };
    EXPECT_GT(lit(), 20);
    label->setWidth(40);
    EXPECT_GT(label->getContentSize().height, style.fontSize * 2) << "system text wraps as well";
    label->setString("AB");
    EXPECT_EQ(label->getContentSize(), Size(22, 20)) << "a text that the font supports uses the font again";
}

TEST_F(BitmapLabels, DamagedFontsGiveOneErrorAndNoLabel) {
    const std::string whole = description;
    write("empty.fnt", "");
    // The length is given because the contents include a zero byte, where the text would otherwise
    // end.
    write("binary.fnt", std::string("BMF\3\0\1\xff", 7));
    write("noPicture.fnt", std::string(whole).replace(whole.find("letters.png"), 11, "missing.png"));
    for (const char* name : {"missing.fnt", "empty.fnt", "binary.fnt", "noPicture.fnt"}) {
        // When only the picture is missing, the error names the picture and not the font file.
        expectError(name == std::string("noPicture.fnt") ? "missing.png" : name);
        EXPECT_EQ(BitmapLabel::create("A", name), nullptr);
        EXPECT_EQ(BitmapLabel::create("A", name), nullptr) << "the error must be logged only once";
    }
    BitmapLabel* label = BitmapLabel::create("A", "small.fnt");
    label->setFntFile("missing.fnt");
    EXPECT_EQ(label->getContentSize(), Size(12, 20)) << "the old font stays";
}

TEST_F(BitmapLabels, ScrambledFontsAreHarmless) {
    engine::log::setListener(nullptr);
    // A fixed start value makes each run produce the same damaged files, so a failure can be
    // repeated.
    std::uint32_t random = 1;
    for (std::size_t i = 0; i < 200; ++i) {
        std::string text = description;
        for (int j = 0; j < 5; ++j) {
            random = random * 1664525 + 1013904223;
            text[random % text.size()] = static_cast<char>(random >> 24);
        }
        // Odd rounds keep the full length with up to five changed bytes. Even rounds also cut the
        // text at a random place, possibly to nothing.
        write("scrambled.fnt", i % 2 ? text : text.substr(0, random % text.size()));
        // The file name stays the same, so without this a font loaded in an earlier round could be
        // used again.
        BitmapFont::forgetAll();
        // Either result is fine here, a label or null. The labels that do exist are drawn at the
        // end, so that damaged letter positions reach the drawing code too.
        if (BitmapLabel* label = BitmapLabel::create("AB Aj\nA", "scrambled.fnt", 30)) scene()->addChild(label);
    }
    shoot();
}

}

/*
 * Checks that the engine decodes PVR and ETC1 pictures to the right colours, and that it refuses
 * damaged or oversized ones without using much memory. Small helpers build the files byte by byte,
 * and packed() wraps them in a zlib stream. Two tables feed the parameterized tests: one compares
 * decoded pixels, the other expects a single error and little memory growth. The last fixture
 * writes real files, because an ETC1 picture finds its separate alpha file by name, and compares
 * what is drawn.
 */
#include <sys/resource.h>
#include <zlib.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "tests/support/Canvas.h"
#include "tests/support/bytesOf.h"

namespace engine {

namespace {

// Appends each value as four bytes, lowest first, so 0x21525650 becomes the bytes 50 56 52 21.
std::string numbers(const std::vector<std::uint32_t>& values) {
    std::string bytes;
    for (const std::uint32_t value : values)
        for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(value >> shift);
    return bytes;
}

/// Packs a file as ".pvr.ccz", followed by this number of zero bytes, a multiple of 1 MB. Compresses the zeros in pieces, to save memory.
std::string packed(const std::string& file, std::size_t zeros = 0) {
    // `block` is the output buffer. Each deflate call overwrites it, and only the filled part is
    // appended behind the 16 header bytes.
    std::string result = bytesOf("43435a21000000020000000000000000"), block(1 << 16, '\0');
    z_stream stream{};
    deflateInit(&stream, 9);
    const auto add = [&](const std::string& bytes, int flush) {
        // zlib declares its input pointer without const, but deflate only reads through it.
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
        stream.avail_in = static_cast<uInt>(bytes.size());
        // A full buffer means that deflate may hold more output, so the loop calls it again until
        // space is left over. By then it has also taken in all of `bytes`.
        do {
            stream.next_out = reinterpret_cast<Bytef*>(block.data());
            stream.avail_out = static_cast<uInt>(block.size());
            deflate(&stream, flush);
            result.append(block, 0, block.size() - stream.avail_out);
        } while (stream.avail_out == 0);
    };
    add(file, Z_NO_FLUSH);
    // Feeds the same 1 MB of zeros again and again: 200 << 20 takes 200 rounds. One large string
    // would raise the peak memory of the process before the tests run, and RefusedPackTest could
    // no longer see a smaller growth.
    for (const std::string nothing(1 << 20, '\0'); zeros >= nothing.size(); zeros -= nothing.size()) add(nothing, Z_NO_FLUSH);
    // Z_FINISH writes what deflate still holds and the end of the stream. Without it the packed
    // data would be cut off.
    add("", Z_FINISH);
    deflateEnd(&stream);
    return result;
}

/// Returns a PVR file of version 2.
std::string pvr2(std::uint32_t format, std::uint32_t width, std::uint32_t height, const std::string& pixels) {
    // These 13 numbers are 52 bytes, the length that the first number states. Height comes before
    // width.
    return numbers({52, height, width, 0, format, 0, 0, 0, 0, 0, 0, 0x21525650, 1}) + pixels;
}

/// Returns a PVR file of version 3. `notes` is the stated length of the metadata before the pixels.
std::string pvr3(const std::string& format, std::uint32_t width, std::uint32_t height, const std::string& pixels, std::uint32_t notes = 0) {
    // Writes only `notes % 1000` bytes of metadata. A length of 15 is written in full, but
    // 0x7fffffff yields 647 bytes, so the header claims far more than the file holds.
    return "PVR\3" + numbers({2}) + format + numbers({0, 0, height, width, 1, 1, 1, 1, notes}) + std::string(notes % 1000, '?') + pixels;
}

// Returns an ETC1 file with a 16-byte header. It states the sides rounded up to whole blocks of 4
// pixels, then the real ones: 6 x 4 gives 8, 4, 6, 4. `blocks` must hold 8 bytes for each block.
std::string pkm(std::uint32_t width, std::uint32_t height, const std::string& blocks) {
    // The explicit length keeps the two zero bytes, at which a plain C string would end.
    std::string file("PKM 10\0\0", 8);
    // These sizes are 16 bits with the high byte first, unlike those from numbers().
    for (const std::uint32_t size : {(width + 3) / 4 * 4, (height + 3) / 4 * 4, width, height})
        for (const int shift : {8, 0}) file += static_cast<char>(size >> shift);
    return file + blocks;
}

/// Returns an ETC1 block of one colour, given by 4 bits per channel. The decoded pixels are slightly lighter, because the format
/// adds an offset to each; this block uses the smallest.
std::string plainBlock(int red, int green, int blue) {
    // Multiplying by 17 repeats the 4 bits in both halves of the byte, one for each half of the
    // block: 8 becomes 0x88. The zero bytes select the smallest offset, +2, so (15, 0, 8) decodes
    // to ff 02 8a, with the 255 clamped.
    return {static_cast<char>(red * 17), static_cast<char>(green * 17), static_cast<char>(blue * 17), 0, 0, 0, 0, 0};
}

// One case for both parameterized tests. `rgba` is hexadecimal with four bytes per pixel, and
// stays empty for files that must be refused.
struct Format {
    const char* name;
    std::string file;
    std::string rgba;  // expected colours of the first pixels
};

// Lets a failing test print the name of its case instead of the raw bytes of the file.
std::ostream& operator<<(std::ostream& out, const Format& format) { return out << format.name; }

// Pixels of 16 bits are stored low byte first: in "rgba 4444" the bytes 84 f2 form 0xf284, and
// each digit is doubled to ff 22 88 44. Formats without opacity must give ff for it. Brightness
// fills only the three colours, while intensity fills the opacity too.
const std::vector<Format> formats = {
    {"rgba 4444", pvr2(0x10, 2, 1, bytesOf("84f20fff")), "ff228844ffff00ff"},
    {"rgba 5551", pvr2(0x11, 2, 1, bytesOf("3ff8c007")), "ff00ffff00ff0000"},
    {"rgba 8888", pvr2(0x12, 2, 1, bytesOf("0102030411223344")), "0102030411223344"},
    {"rgb 565", pvr2(0x13, 2, 1, bytesOf("1ff8e007")), "ff00ffff00ff00ff"},
    {"rgb 888", pvr2(0x15, 2, 1, bytesOf("010203112233")), "010203ff112233ff"},
    {"brightness", pvr2(0x16, 2, 1, bytesOf("7f80")), "7f7f7fff808080ff"},
    {"brightness and opacity", pvr2(0x17, 1, 1, bytesOf("1020")), "10101020"},
    {"bgra 8888", pvr2(0x1a, 1, 1, bytesOf("01020304")), "03020104"},
    {"opacity", pvr2(0x1b, 1, 1, bytesOf("80")), "00000080"},
    {"etc1", pvr2(0x36, 1, 1, plainBlock(15, 0, 8)), "ff028aff"},
    {"smaller copies follow", pvr2(0x12, 1, 1, bytesOf("0102030455555555")), "01020304"},
    {"spelled rgba 8888", pvr3(bytesOf("7267626108080808"), 1, 1, bytesOf("01020304")), "01020304"},
    {"spelled rgb 565 behind notes", pvr3(bytesOf("7267620005060500"), 1, 1, bytesOf("1ff8"), 15), "ff00ffff"},
    {"spelled intensity", pvr3(bytesOf("6900000008000000"), 1, 1, bytesOf("40")), "40404040"},
    {"numbered etc1", pvr3(numbers({6, 0}), 1, 1, plainBlock(15, 0, 8)), "ff028aff"},
};

// Stage supplies the engine, and WithParamInterface adds only the access to the case.
class PackFormatTest : public Stage, public testing::WithParamInterface<Format> {};

TEST_P(PackFormatTest, PixelsAreDecoded) {
    const Image* image = Image::createWithData(packed(GetParam().file));
    ASSERT_TRUE(image);
    const std::string expected = bytesOf(GetParam().rgba);
    // Compares the whole vector, so surplus pixels fail as well, for example from the smaller
    // copies behind an image.
    EXPECT_EQ(image->getPixels(), std::vector<std::uint8_t>(expected.begin(), expected.end()));
}

INSTANTIATE_TEST_SUITE_P(Pvr, PackFormatTest, testing::ValuesIn(formats));

/// Files that claim a huge size, or have an invalid or unsupported format.
const std::vector<Format> refused = {
    {"endless sides", pkm(65532, 65532, plainBlock(1, 2, 3)), ""},
    {"endless sides, packed", packed(pvr2(0x12, 0x7fffffff, 0x7fffffff, "")), ""},
    {"sides whose product overflows", packed(pvr2(0x12, 0x10000, 0x10000, "")), ""},
    {"256 MB in a few bytes", packed(pvr2(0x12, 8192, 8192, "")), ""},
    {"32 MB in a few bytes", pkm(8192, 8192, plainBlock(1, 2, 3)), ""},
    {"endless notes", packed(pvr3(bytesOf("7267626108080808"), 1, 1, "", 0x7fffffff), 200 << 20), ""},
    {"negative bits", packed(pvr3(bytesOf("72676261f8f8f8f8"), 1, 1, "1234")), ""},
    {"no bits", packed(pvr3(bytesOf("7267626100000000"), 1, 1, "1234")), ""},
    {"another compression", packed(pvr2(0x19, 8, 8, std::string(32, '1'))), ""},
    {"no size", packed(pvr2(0x12, 0, 0, "")), ""},
    {"a file of another kind inside", packed(std::string(100, 'x')), ""},
    {"nothing inside", packed(""), ""},
};

// The cases try sizes that mislead simple checks. 0x10000 x 0x10000 pixels is 2^32, which wraps to
// 0 in 32 bits. 8192 x 8192 needs 256 MB at 4 bytes per pixel, or 32 MB as ETC1 blocks, though the
// file brings almost nothing.
class RefusedPackTest : public Stage, public testing::WithParamInterface<Format> {};

TEST_P(RefusedPackTest, RefusedFilesLogOneErrorAndTakeNoMemory) {
    // Reads the highest memory use of the process so far. It never falls, so memory that the
    // decoder takes and frees again within the call still counts.
    const auto mostKilobytes = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss;
    };
    const long before = mostKilobytes();
    EXPECT_FALSE(Image::createWithData(GetParam().file));
    EXPECT_EQ(takeErrors().size(), 1u);
    // About 20 MB are allowed, less than the 32 MB of the smallest oversized case.
    EXPECT_LT(mostKilobytes() - before, 20000);
}

INSTANTIATE_TEST_SUITE_P(Files, RefusedPackTest, testing::ValuesIn(refused));

}

/// Writes images to a temporary folder and draws them.
class PackPicturesTest : public Canvas {
public:
    // The process id keeps test programs that run at the same time out of each other's folders.
    PackPicturesTest() : m_folder(testing::TempDir() + "pack" + std::to_string(getpid()) + "/") {
        std::filesystem::create_directories(m_folder);
    }
    ~PackPicturesTest() override {
        // Textures are cached by path, and several tests write the same "pair.pkm". A texture left
        // behind could be found in place of the next test's file.
        TextureCache::shared()->removeAllTextures();
        std::filesystem::remove_all(m_folder);
    }
    // Returns the full path, ready for loading. The check is an EXPECT, because ASSERT cannot be
    // used in a function that returns a value.
    std::string write(const std::string& name, const std::string& bytes) {
        EXPECT_TRUE(Files::shared()->write(m_folder + name, bytes));
        return m_folder + name;
    }
    /// Writes an image with a red and a green block, and a separate alpha file that makes the green block transparent.
    std::string writePair() {
        // Opacity comes from a second file whose name has "_alpha" before the extension. Its first
        // block is white for opaque, its second almost black for transparent.
        write("pair_alpha.pkm", pkm(6, 4, plainBlock(15, 15, 15) + plainBlock(0, 0, 0)));
        return write("pair.pkm", pkm(6, 4, plainBlock(15, 0, 0) + plainBlock(0, 15, 0)));
    }
    // At scale 10 the 6 x 4 picture covers 60 x 40 points around `place`: 40 points of red, then
    // 20 of green. With the centre at x = 100, red is found at 80 and green at 120.
    Sprite* show(const std::string& path, Point place) {
        Sprite* sprite = Sprite::create(path);
        sprite->setPosition(place);
        sprite->setScale(10);
        scene()->addChild(sprite);
        return sprite;
    }

private:
    std::string m_folder;
};

/// An independent program encoded this image of gradients, edges and noise, and decoded it again to get the expected colours.
TEST_F(PackPicturesTest, Etc1DecodesToTheReferenceColours) {
    // The header states 12 x 12 pixels in blocks and 11 x 9 visible ones, so the data has nine
    // blocks and the decoder must cut off the padding.
    const Image* image = Image::createWithData(
        bytesOf("504b4d2031300000000c000c000b0009c5432806333fd99094582d2033599955305aa0db0000000055cc142cc412043847b9685c5079f00e606058ff"
                "05550fff306010a100001111204030c1100011110000000201110000"));
    ASSERT_TRUE(image);
    ASSERT_EQ(Size(image->getWidth(), image->getHeight()), Size(11, 9));
    // Each line is a row of 11 pixels with three bytes each. Opacity is not part of it.
    const std::string expected = bytesOf(
        "c44027be3a219c49189c49188844118844113c80d53c80d5527bc6527bc6527bc6"
        "c44027c44027a85524a855249e5a279e5a274286db4286db527bc6527bc6527bc6"
        "c44027c8442bb25f2ebe6b3aaa6633884411468adf468adf528cc6528cc6528cc6"
        "c44027ce4a31be6b3abe6b3a94501d9e5a274c90e54c90e5528cc6528cc6528cc6"
        "5ad11644bb0062d95162d9513bb25d3bb25da6c8b7000000000000000000000000"
        "50c70c66dd2262d95162d95161d8833bb25da6c8b7ffffffffffffffffffffffff"
        "5ad1165ad1162ba21a48bf3761d8833bb25da6c8b7000000000000000000000000"
        "66dd225ad11662d95148bf37279e494dc46fa6c8b7ffffffffffffffffffffffff"
        "83b66183b66183b66183b6618cae9d8cae9d8cae9d000000000000000000000000");
    // The image has four bytes per pixel and the expected data three, so pixel 12 starts at byte
    // 48 and 36. The cast is needed because char may be signed, which would turn 196 into -60.
    for (std::size_t i = 0; i < 99; ++i)
        for (std::size_t c = 0; c < 3; ++c)
            ASSERT_EQ(image->getPixels()[i * 4 + c], static_cast<std::uint8_t>(expected[i * 3 + c])) << "pixel " << i;
}

TEST_F(PackPicturesTest, Etc1TakesItsOpacityFromTheAlphaFile) {
    const std::string pair = writePair();
    show(pair, {100, 100});
    // A custom shader and a lower opacity must respect the alpha file too.
    show(pair, {200, 100})->setShader(Shader::gray());
    show(pair, {300, 100})->setOpacity(128);
    // This picture has no alpha file, so its green block must stay opaque.
    show(write("whole.pkm", pkm(6, 4, plainBlock(15, 0, 0) + plainBlock(0, 15, 0))), {400, 100});
    const auto look = [this] {
        shoot();
        const std::pair<Point, Color4> shown[] = {
            {{80, 100}, {255, 2, 2, 255}},  {{120, 100}, {0, 0, 0, 255}}, {{180, 100}, {78, 78, 78, 255}}, {{220, 100}, {0, 0, 0, 255}},
            {{280, 100}, {128, 1, 1, 255}}, {{320, 100}, {0, 0, 0, 255}}, {{380, 100}, {255, 2, 2, 255}},  {{420, 100}, {2, 255, 2, 255}}};
        for (const auto& [point, color] : shown) EXPECT_TRUE(isNear(at(point), color)) << at(point) << " at " << point.x;
    };
    look();
    // Losing the context destroys the textures, so colour and opacity must both be restored.
    loseContext();
    look();
    // Let the texture repeat. Only sides that are powers of two allow that, so the engine decodes the image and scales it. It must still
    // look the same.
    TextureCache::shared()->textureForKey(pair)->setRepeat(true);
    look();
}

TEST_F(PackPicturesTest, ImagesWithADamagedAlphaFileAreRejected) {
    const std::string pair = writePair();
    // The alpha file now ends within its header. The picture itself is intact, but must not load
    // without its opacity.
    write("pair_alpha.pkm", "PKM 10");
    expectError("pair_alpha.pkm");
    EXPECT_EQ(TextureCache::shared()->addImage(pair), nullptr);
}

}

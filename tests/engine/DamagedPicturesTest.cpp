/*
 * Feeds damaged files to the loaders for pictures, sheets, particles and skeletons, and checks
 * that each attempt ends in a result or in exactly one error line. Each entry of `kinds` pairs an
 * undamaged example with a function that loads it. The fixture writes the files into a folder of
 * its own on the search path, and the test overwrites one of them again and again with cut or
 * scrambled bytes. The read functions empty the caches first where there are any, since an earlier
 * result would otherwise hide the damage.
 */
#include <SDL2/SDL_image.h>

#include <filesystem>
#include <random>

#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/effect/Particles.h"
#include "engine/picture/Texture.h"
#include "engine/run/Errands.h"
#include "engine/scene/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/support/Stage.h"
#include "tests/support/bytesOf.h"

namespace engine {

namespace {

// Encodes a small picture in memory. The buffer starts with 20000 bytes, more than the result
// needs, and is then cut to the position that the stream has reached.
std::string jpeg() {
    std::string bytes(20000, '\0');
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 40, 30, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(surface, nullptr, 0xff3377aa);
    SDL_RWops* target = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 0 leaves the stream open, because its position is still needed to learn the length.
    IMG_SaveJPG_RW(surface, target, 0, 80);
    bytes.resize(static_cast<std::size_t>(SDL_RWtell(target)));
    SDL_RWclose(target);
    SDL_FreeSurface(surface);
    return bytes;
}

/// Kind of file, with an undamaged example. `read` loads the file and returns whether that succeeded.
struct Kind {
    const char* name;
    // Name under which the test stores the bytes; it must be one that `read` loads.
    const char* file;
    // A function rather than the bytes, because `kinds` is built at program start, before the
    // fixture has written page.png and large.png.
    std::function<std::string()> whole;
    std::function<bool()> read;
    bool hasSubstitute = false;  // whether `read` always succeeds, because a default replaces a damaged file
};

// GoogleTest prints parameters with this operator, so a failure shows the name of the kind.
std::ostream& operator<<(std::ostream& out, const Kind& kind) { return out << kind.name; }

// An image without pixels counts as a failure too, so the loader must then have logged an error.
bool readPicture() {
    const Image* image = Image::createWithFile("file");
    return image && !image->getPixels().empty();
}

/// Reads an image that a worker thread decodes, and waits for the worker, which logs any damage.
bool readLargePicture() {
    // Without this, the texture of the previous attempt would be returned and the new bytes would
    // never be read.
    TextureCache::shared()->removeAllTextures();
    const bool found = TextureCache::shared()->addImage("file");
    while (!errands::areOver()) errands::awaitNews(1);
    // This is the answer from before the worker finished, so it can be true for a picture that
    // then fails to decode. The test allows for that: success may come with one error line.
    return found;
}

bool readSheet() {
    FrameCache::shared()->removeAll();
    const bool loaded = FrameCache::shared()->addSheet("file.plist");
    // The undamaged sheet has one.png but not two.png. The results are not used: asking for either
    // name must merely not crash or add a second error.
    for (const char* name : {"one.png", "two.png"}) Sprite::createWithSpriteFrameName(name);
    return loaded;
}

bool readParticles() {
    ParticleSystem* system = ParticleSystem::create("file.plist");
    // Five steps of 0.3 make 1.5 seconds, three times the life of 0.5 in the example, so particles
    // are born and also die.
    for (int i = 0; i < 5; ++i) system->update(0.3f);
    // The example asks for 4000 particles. Damage can turn that into a far larger number, which
    // the loader must limit.
    return system->getParticleCount() <= 5000;
}

bool readSkeleton() {
    SkeletonData::purgeCache();
    // Serves two kinds: the test damages either the skeleton or the atlas, and the other one is
    // the intact file from the fixture.
    SkeletonNode* node = SkeletonNode::createWithFile("skeleton.json", "file.atlas");
    if (!node) return false;
    node->setAnimation(0, "move", true);
    // The 1.5 seconds pass the attachment key at 0.5 and the last key at 1, so the looping
    // animation also wraps around.
    for (int i = 0; i < 5; ++i) node->update(0.3f);
    return true;
}

// The parts refer to each other by name: the slot "hand" hangs on the bone "arm", and its
// attachment "one" is the region in the atlas. Damage to a name therefore leaves a reference
// without a target.
const char* const skeleton = R"({"bones": [{"name": "root"}, {"name": "arm", "parent": "root", "x": 50}],
"slots": [{"name": "hand", "bone": "arm", "attachment": "one"}], "skins": {"default": {"hand": {"one": {"width": 10}}}},
"animations": {"move": {"bones": {"arm": {"translate": [{"time": 0, "curve": [0, 0.9, 0.1, 1]}, {"time": 1, "x": 100}]}},
"slots": {"hand": {"color": [{"time": 0, "color": "ffffffff"}], "attachment": [{"time": 0.5, "name": "one"}]}}}}})";

// The page size matches the 40 by 30 picture that the fixture writes. The region is stored rotated
// and trimmed, from 12 by 24 to 10 by 20.
const char* const atlas =
    "page.png\nsize: 40,30\nfilter: Linear\none\n  rotate: true\n  xy: 2, 2\n  size: 10, 20\n  orig: 12, 24\n  offset: 1, 1\n";

// The examples come from files that the fixture writes, from an encoder, or from text and hex
// digits in the code. To add a kind, give it a `file` that its `read` loads.
const std::vector<Kind> kinds = {
    {"png", "file", [] { return Files::shared()->getString("page.png"); }, readPicture},
    {"large png", "file", [] { return Files::shared()->getString("large.png"); }, readLargePicture},
    {"jpeg", "file", jpeg, readPicture},
    {"webp with opacity", "file",
     [] {
         return bytesOf(
             "5249464634000000574542505650384c280000002f0bc001101f3064833c320212c273592e3c0a106a02206128494470a4b3811f1922fa1fb80fd406");
     },
     readPicture},
    {"webp", "file",
     [] {
         return bytesOf(
             "5249464644000000574542505650382038000000d001009d012a0c00080002c04c25a80274388000ee862000feee8c5d0b345e33bbd64a5f9af5a1f4471ff"
             "f3de1ccbfe873ffb53b9d924000");
     },
     readPicture},
    {"etc1", "file",
     [] {
         return bytesOf(
             "504b4d2031300000000c000c000b0009c5432806333fd99094582d2033599955305aa0db0000000055cc142cc412043847b9685c5079f00e606058ff0555"
             "0fff306010a100001111204030c1100011110000000201110000");
     },
     readPicture},
    {"packed pvr", "file",
     [] {
         return bytesOf(
             "43435a2100000002000000000000007a78da0b080b6266626060284a4f62606563650001162006b1d88198110d438102830343024303c30286030a8c8a8a"
             "4a8eca892a8daa0bd50e3a303929b938b9257934792df23994c09cac9ce69c999cd39cbfb8e870034b8b4a874b4fca8496294b661c01008ff71955");
     },
     readPicture},
    {"sheet", "file.plist",
     [] {
         return std::string(
             "<plist version=\"1.0\"><dict><key>frames</key><dict><key>one.png</key><dict><key>frame</key><string>{{2,2},{10,20}}</string>"
             "<key>rotated</key><true/><key>sourceSize</key><string>{12,24}</string></dict></dict><key>metadata</key><dict>"
             "<key>textureFileName</key><string>page.png</string></dict></dict></plist>");
     },
     readSheet},
    {"particles", "file.plist",
     [] {
         return std::string(
             "<plist version=\"1.0\"><dict><key>maxParticles</key><string>4000</string><key>life</key><real>0.5</real>"
             "<key>startColor</key><string>ffd57aff</string><key>posVar</key><string>{10,20}</string></dict></plist>");
     },
     readParticles, true},
    {"skeleton", "skeleton.json", [] { return std::string(skeleton); }, readSkeleton},
    {"atlas", "file.atlas", [] { return std::string(atlas); }, readSkeleton},
};

// Stage is already a test fixture, so the parameter comes from the separate interface and not from
// testing::TestWithParam, which would bring in a second base.
class DamagedPicturesTest : public Stage, public testing::WithParamInterface<Kind> {
public:
    // The process number keeps test programs that run at the same time out of each other's folder.
    DamagedPicturesTest() : m_folder(testing::TempDir() + "damaged" + std::to_string(getpid()) + "/") {
        std::filesystem::create_directories(m_folder);
        Files::shared()->addSearchPath(m_folder);
        // Four bytes for each pixel: 40 * 30 * 4 is 4800, and 200 * 100 * 4 is 80000 for the large
        // picture.
        Image::createWithPixels(40, 30, std::vector<std::uint8_t>(4800, 99))->saveToFile(m_folder + "page.png");
        Image::createWithPixels(200, 100, std::vector<std::uint8_t>(80000, 99))->saveToFile(m_folder + "large.png");
        write("skeleton.json", skeleton);
        write("file.atlas", atlas);
    }
    ~DamagedPicturesTest() override {
        FrameCache::shared()->removeAll();
        Files::shared()->removeSearchPath(m_folder);
        std::filesystem::remove_all(m_folder);
    }
    // A failed ASSERT leaves only this function, so the caller carries on, but the test is marked
    // as failed.
    void write(const std::string& name, const std::string& bytes) { ASSERT_TRUE(Files::shared()->write(m_folder + name, bytes)); }

private:
    // Ends with a slash, as file names are appended directly.
    std::string m_folder;
};

TEST_P(DamagedPicturesTest, DamagedFilesGiveOneErrorOrASubstitute) {
    const Kind& kind = GetParam();
    const std::string whole = kind.whole();
    write(kind.file, whole);
    // If the example itself did not load, the attempts below would prove nothing, so the test
    // stops here.
    ASSERT_TRUE(kind.read()) << "the undamaged file";

    std::vector<std::string> errors;
    // Set after the check of the undamaged file, so that only lines from the attempts are counted.
    log::setListener([&errors](log::Level level, const std::string& line) {
        if (level == log::Level::Error) errors.push_back(line);
    });
    const auto attempt = [&](const std::string& bytes, const std::string& what) {
        errors.clear();
        write(kind.file, bytes);
        const bool found = kind.read();
        // Destroys the objects of this attempt before the checks, so that they do not pile up over
        // some 340 attempts and errors logged on destruction are counted as well.
        FramePool::shared().drain();
        EXPECT_LE(errors.size(), 1u) << what << testing::PrintToString(errors);
        // Damage may go unnoticed, so success is accepted. A failure needs its one error line, and
        // a kind with a substitute may not fail.
        EXPECT_TRUE(found || errors.size() == 1) << what << ": no error line";
        EXPECT_TRUE(found || !kind.hasSubstitute) << what << ": no substitute";
    };
    attempt("", "an empty file");
    // Cuts at 39 places and never keeps the whole file: 60 bytes, for example, are cut to between
    // 1 and 58.
    for (std::size_t i = 1; i < 40; ++i) attempt(whole.substr(0, whole.size() * i / 40), "cut at " + std::to_string(i) + "/40");
    // The default seed is fixed, so each run scrambles the same bytes and a failing round can be
    // repeated.
    std::minstd_rand random;
    for (int round = 0; round < 300; ++round) {
        std::string bytes = whole;
        // Changes one to four bytes: round 0 changes one, round 3 four, and round 4 one again. A
        // place may be hit twice, or get the value it had.
        for (int i = 0; i <= round % 4; ++i) bytes[random() % bytes.size()] = static_cast<char>(random());
        attempt(bytes, "scrambled " + std::to_string(round));
    }
}

// GoogleTest does not accept spaces in test names, so "large png" becomes "large_png".
INSTANTIATE_TEST_SUITE_P(Files, DamagedPicturesTest, testing::ValuesIn(kinds), [](const auto& info) {
    std::string name = info.param.name;
    std::replace(name.begin(), name.end(), ' ', '_');
    return name;
});

}

}

/*
 * Checks how sprite sheets and pictures are loaded, shared, released and loaded again. The tests
 * write a property list and its picture to a temporary folder, load them through the frame cache
 * and look at the frames and textures it returns. The frame cache remembers released sheets and
 * can reload them on demand, while the texture cache holds the pictures by name. Further tests
 * cover requests that a worker thread answers later, and pictures that are damaged, huge or saved
 * by the engine itself.
 */
#include <unistd.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"
#include "engine/scene/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "tests/support/Stage.h"

namespace engine {

/// Writes sprite sheets to a temporary folder and loads them from there.
class PictureCacheTest : public Stage {
public:
    PictureCacheTest() : m_folder(testing::TempDir() + "pictures" + std::to_string(getpid()) + "/") {
        // While nothing is drawn, sheets do not use the worker threads.
        setDrawing(true);
        std::filesystem::create_directories(m_folder);
        // With the folder on the search path, the tests can load by bare names, which then also
        // serve as texture keys.
        Files::shared()->addSearchPath(m_folder);
        // Both caches are shared by the whole process, and the tests reuse names such as
        // "one.plist". Entries of an earlier test would hide the new files.
        cache().removeAll();
        TextureCache::shared()->removeAllTextures();
    }
    ~PictureCacheTest() override {
        cache().removeAll();
        Files::shared()->removeSearchPath(m_folder);
        std::filesystem::remove_all(m_folder);
    }

    static FrameCache& cache() { return *FrameCache::shared(); }

    // Writes a picture with all bytes set to 200. A failed ASSERT here leaves only this helper,
    // and the test goes on.
    void writePicture(const std::string& name, int width = 64, int height = 32) {
        const auto bytes = static_cast<std::size_t>(width * height * 4);
        ASSERT_TRUE(Image::createWithPixels(width, height, std::vector<std::uint8_t>(bytes, 200))->saveToFile(m_folder + name));
    }

    void write(const std::string& name, const std::string& text) { ASSERT_TRUE(Files::shared()->write(m_folder + name, text)); }

    /// A sheet with two frames: "wood.png", and one named after the sheet.
    void writeSheet(const std::string& name, const std::string& texture = "") {
        // Without `texture` the picture is named after the sheet and the property list has no
        // metadata, so the loader must derive the name itself.
        writePicture(texture.empty() ? name + ".png" : texture);
        // Both frames share these values. "wood.png" appears in each sheet, while the frame named
        // after the sheet is unique.
        const std::string frame =
            "<dict><key>frame</key><string>{{2,4},{20,10}}</string><key>offset</key><string>{1,-2}</string><key>rotated</key>"
            "<true/><key>sourceSize</key><string>{30,40}</string></dict>";
        write(name + ".plist",
              "<plist><dict><key>frames</key><dict><key>wood.png</key>" + frame + "<key>" + name + "</key>" + frame + "</dict>" +
                  (texture.empty() ? "" : "<key>metadata</key><dict><key>textureFileName</key><string>" + texture + "</string></dict>") +
                  "</dict></plist>");
    }

protected:
    std::string m_folder;
};

TEST_F(PictureCacheTest, FramesAreFoundByNameAcrossSheets) {
    writeSheet("one");
    writeSheet("two", "other.png");
    EXPECT_TRUE(cache().addSheet("one.plist"));
    EXPECT_TRUE(cache().addSheet("two.plist"));
    SpriteFrame* frame = cache().frameByName("two");
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->getTexture()->getKey(), "other.png");
    EXPECT_EQ(frame->getRect(), Rect(2, 4, 20, 10));
    EXPECT_EQ(frame->getOffset(), Point(1, -2));
    EXPECT_EQ(frame->getOriginalSize(), Size(30, 40));
    EXPECT_TRUE(frame->isRotated());
    EXPECT_EQ(cache().frameByName("one")->getTexture()->getKey(), "one.png");
    EXPECT_EQ(cache().frameByName("stone.png"), nullptr);
    // An unknown frame name still gives a usable sprite, 2 by 2 points large.
    EXPECT_EQ(Sprite::createWithSpriteFrameName("stone.png")->getContentSize(), Size(2, 2));
}

TEST_F(PictureCacheTest, ReleasedSheetsStayWhileInUse) {
    writeSheet("one");
    ASSERT_TRUE(cache().addSheet("one.plist"));
    // This sprite keeps the texture in use while its sheet is released.
    Sprite* user = Sprite::createWithSpriteFrameName("wood.png");
    scene()->addChild(user);
    frames();
    cache().releaseSheet("one.plist");
    // A second release must change nothing.
    cache().releaseSheet("one.plist");
    EXPECT_FALSE(cache().isSheetLoaded("one.plist"));
    cache().removeUnused();
    // The lookup brings the released sheet back, and must find the texture that the sprite still
    // holds.
    EXPECT_EQ(cache().frameByName("one")->getTexture(), user->getTexture()) << "a texture in use must not be loaded a second time";

    user->removeFromParent();
    frames();
    // Nothing uses the texture any more, so this call removes it. The cache still knows which
    // sheet has "wood.png", and the next lookup loads both again.
    cache().removeUnused();
    EXPECT_EQ(TextureCache::shared()->textureForKey("one.png"), nullptr);
    EXPECT_TRUE(cache().frameByName("wood.png"));
    EXPECT_TRUE(TextureCache::shared()->textureForKey("one.png"));
}

TEST_F(PictureCacheTest, ReleasedSheetsThatCannotReloadAreDropped) {
    writeSheet("one");
    ASSERT_TRUE(cache().addSheet("one.plist"));
    frames();
    cache().releaseSheet("one.plist");
    cache().removeUnused();
    write("one.png", "damaged");
    // The first lookup tries to reload the sheet, fails and forgets it. The other two then log
    // nothing, which leaves one error in total.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(cache().frameByName("wood.png"));
    EXPECT_EQ(takeErrors().size(), 1u);
    writePicture("one.png");
    // After a failed reload, only an explicit request brings the sheet back.
    EXPECT_TRUE(cache().addSheet("one.plist"));
    EXPECT_TRUE(cache().frameByName("wood.png"));
}

TEST_F(PictureCacheTest, SharedNamesComeFromASheetThatIsLoaded) {
    writeSheet("one");
    writeSheet("two");
    cache().addSheet("one.plist");
    cache().addSheet("two.plist");
    // Both sheets are loaded here, and the one added last wins.
    EXPECT_EQ(cache().frameByName("wood.png")->getTexture()->getKey(), "two.png");
    cache().releaseSheet("two.plist");
    // The released sheet could be reloaded, but one that is still loaded comes first.
    EXPECT_EQ(cache().frameByName("wood.png")->getTexture()->getKey(), "one.png");
}

TEST_F(PictureCacheTest, SheetsLoadOnAWorkerThread) {
    writeSheet("one");
    std::vector<bool> answers;
    const auto note = [&answers](bool loaded) { answers.push_back(loaded); };
    cache().addSheetAsync("one.plist", note);
    // The second request arrives while the first is pending. Both handlers must get an answer.
    cache().addSheetAsync("one.plist", note);
    EXPECT_TRUE(answers.empty());
    EXPECT_TRUE(eventually([&] { return answers.size() == 2; }));
    EXPECT_TRUE(cache().frameByName("one"));
    cache().addSheetAsync("one.plist", note);
    EXPECT_EQ(answers, (std::vector<bool>{true, true, true})) << "the handler runs at once for a loaded sheet";

    expectError("none.plist");
    cache().addSheetAsync("none.plist", note);
    // A missing property list is noticed before any work goes to the thread, so the answer comes
    // within the call.
    EXPECT_EQ(answers.size(), 4u);
    EXPECT_FALSE(answers.back());

    writeSheet("two");
    // The property list is intact and only the picture is missing, so the failure is reported
    // later, through eventually().
    Files::shared()->removeFile(m_folder + "two.png");
    expectError("two.png");
    cache().addSheetAsync("two.plist", note);
    EXPECT_TRUE(eventually([&] { return answers.size() == 5; }));
    EXPECT_FALSE(answers.back());
}

TEST_F(PictureCacheTest, UrgentSheetsUseAPendingImage) {
    int answers = 0;
    // With 20 requests queued, the last one is probably still waiting when the same sheet is
    // needed at once.
    for (int i = 0; i < 20; ++i) writeSheet("sheet" + std::to_string(i));
    for (int i = 0; i < 20; ++i)
        cache().addSheetAsync("sheet" + std::to_string(i) + ".plist", [&answers](bool loaded) { answers += loaded; });
    EXPECT_TRUE(cache().addSheet("sheet19.plist"));
    EXPECT_TRUE(cache().frameByName("sheet19"));
    const Texture* texture = cache().frameByName("sheet19")->getTexture();
    EXPECT_TRUE(eventually([&] { return answers == 20; }));
    // The request that finishes later must not replace the texture already handed out.
    EXPECT_EQ(cache().frameByName("sheet19")->getTexture(), texture);
}

TEST_F(PictureCacheTest, RequestsWorkAgainAfterAPurge) {
    writePicture("head.png");
    bool old = false, fresh = false;
    TextureCache::shared()->addImageAsync("head.png", [&old](Texture*) { old = true; });
    Director::getInstance()->purge();
    Director::getInstance()->runWithScene(Scene::create());
    setDrawing(false);
    // Asks for the same picture whose request was pending at the purge. It must get its own answer
    // instead of waiting for the earlier one.
    TextureCache::shared()->addImageAsync("head.png", [&fresh](Texture*) { fresh = true; });
    EXPECT_TRUE(eventually([&] { return fresh; }));
}

TEST_F(PictureCacheTest, ImagesKeepTheirColoursInAFile) {
    // The first pixel is half transparent. Converting colours by opacity may round, so a
    // difference of 1 is allowed.
    const std::vector<std::uint8_t> pixels{100, 50, 0, 128, 255, 255, 255, 255};
    // The name has no extension, so the format must be recognized from the content.
    ASSERT_TRUE(Image::createWithPixels(2, 1, pixels)->saveToFile(m_folder + "head"));
    Image* image = Image::createWithFile("head");
    ASSERT_TRUE(image);
    for (std::size_t i = 0; i < pixels.size(); ++i) EXPECT_NEAR(image->getPixels()[i], pixels[i], 1);
}

TEST_F(PictureCacheTest, HugeImagesAreNotDecoded) {
    writePicture("huge.png");
    std::string bytes;
    ASSERT_TRUE(Files::shared()->read("huge.png", bytes));
    // In a PNG file, width and height are the eight bytes from offset 16, high byte first. Both
    // become 0x2710, or 10000, which would take 400 MB decoded. The header's checksum is not
    // adapted, yet the error must be about the size. The length 8 is needed because the text
    // contains zero bytes.
    bytes.replace(16, 8, std::string("\0\0\x27\x10\0\0\x27\x10", 8));
    write("huge.png", bytes);
    expectError("too large");
    EXPECT_EQ(TextureCache::shared()->addImage("huge.png"), nullptr);
}

TEST_F(PictureCacheTest, DrawingWithoutAContextIsHarmless) {
    setDrawing(true);
    RenderTexture* cover = RenderTexture::create(100, 100);
    scene()->addChild(cover);
    cover->clear(0, 0, 0, 1);
    cover->drawNode(Sprite::createWithSpriteFrame(cache().whiteFrame()));
    frames(2);
    // There are no pixels to read back, so the result is null and not an empty picture.
    EXPECT_EQ(cover->newImage(), nullptr);
}

}

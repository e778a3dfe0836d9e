/*
 * Checks how pictures from the web are downloaded, stored, rejected and shown. A local server
 * supplies the replies and records the requests, so the tests can tell a download from a picture
 * taken out of the cache. A request runs in the background: a test starts it, then runs the stage
 * until the picture hangs below its place or until the cache has no loader for the address any
 * more. The second way is needed where no picture is expected to appear.
 */
#include "Classes/Ext/webPictures/HFHeadImgNode.h"

#include <unistd.h>

#include <random>

#include "Classes/Ext/webPictures/HFUrlImage.h"
#include "Classes/controller/account/UploadImageController.h"
#include "engine/device/Files.h"
#include "tests/support/CannedServer.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

/// Fixture with a web server that returns a small picture, unless a test sets another reply.
class HeadPictures : public Stage {
protected:
    HeadPictures() {
        Files::shared()->createDirectory(Files::shared()->getWritablePath());
        const std::string file = Files::shared()->getWritablePath() + "sent.png";
        // The picture is saved and read back because the server has to send an encoded file, not
        // raw pixels.
        Image::createWithPixels(8, 8, std::vector<std::uint8_t>(8 * 8 * 4, 255))->saveToFile(file);
        web.giveBody(Files::shared()->getString(file));
        // Pictures are fetched only while this flag is set. It belongs to a shared controller, so
        // the destructor resets it for later tests.
        UploadImageController::shared()->setUploadImageFlag(1);
    }
    ~HeadPictures() override { UploadImageController::shared()->setUploadImageFlag(0); }
    // The place must be empty beforehand, otherwise this succeeds at once with the old child.
    bool arrives(const Node* place) {
        return runUntil([place] { return place->getChildrenCount() > 0; });
    }
    CannedServer web;
    Ref<Node> first = Node::create(), second = Node::create();
    Ref<HFHeadImgNode> a = HFHeadImgNode::create(), b = HFHeadImgNode::create();
};

TEST_F(HeadPictures, OnePictureIsDownloadedOnce) {
    const std::string url = web.address() + "shared.png";
    a->initHeadImgUrl2(first, url, 1, 73);
    b->initHeadImgUrl2(second, url, 2);
    ASSERT_TRUE(arrives(first));
    ASSERT_TRUE(arrives(second));
    // The last argument is a width and wins over the scale before it: 73 / 8 gives a scale of
    // 9.125 for the picture of 8 pixels.
    EXPECT_EQ(first->getChildren()[0]->getScale() * 8, 73);
    EXPECT_EQ(second->getChildren()[0]->getScale(), 2);
    first->removeAllChildren();
    a->initHeadImgUrl2(first, url);
    // No frame runs between the call and this check, so a picture that is already known must be
    // placed immediately.
    EXPECT_EQ(first->getChildrenCount(), 1u);
    EXPECT_EQ(web.requests().size(), 1u);
}

TEST_F(HeadPictures, FriendsPicturesAreNotSavedToDisk) {
    const std::string url = web.address() + "friend.png";
    const Ref<LoadWebImg> picture = LoadWebImg::create();
    picture->setLoadURL(url);
    EXPECT_TRUE(runUntil([&] { return picture->getContentSize().width == 8; }));
    // access returns 0 if the file exists.
    EXPECT_NE(access(HFUrlImageCache::getCachePath(url).c_str(), F_OK), 0);
}

TEST_F(HeadPictures, NothingIsDownloadedWhileSwitchedOff) {
    UploadImageController::shared()->setUploadImageFlag(0);
    a->initHeadImgUrl2(first, web.address() + "off.png");
    // Gives an unwanted request time to reach the server before the count is checked.
    seconds(0.2f);
    EXPECT_EQ(web.requests().size(), 0u);
}

TEST_F(HeadPictures, DamagedFileIsFetchedAgain) {
    const std::string sound = Files::shared()->getWritablePath() + "large.png";
    Image::createWithPixels(200, 200, std::vector<std::uint8_t>(200 * 200 * 4, 99))->saveToFile(sound);
    std::string large = Files::shared()->getString(sound);
    // Flipping one bit in the middle keeps the length and the beginning of the file, so the damage
    // shows only when the rest is read. The other case, a plain text, is no picture from the
    // start.
    large[large.size() / 2] ^= 1;
    for (const std::string& damaged : {std::string("no picture"), large}) {
        // The length serves as the name, which gives each case its own address and its own cache
        // file.
        const std::string url = web.address() + std::to_string(damaged.size()), file = HFUrlImageCache::getCachePath(url);
        Files::shared()->write(file, damaged);
        first->removeAllChildren();
        a->initHeadImgUrl2(first, url);
        EXPECT_TRUE(arrives(first));
        EXPECT_FALSE(Files::shared()->getString(file) == damaged);
    }
    // The damaged files cause error lines, which would fail the test if they were left in the log.
    takeErrors();
}

TEST_F(HeadPictures, OversizedPicturesAreNeverDecoded) {
    // The pictures consist of a valid header and filling, so any attempt to decode them would log an error line and fail the test.
    const std::string filling(99, 'x'),
        large = std::string("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x04\x01\0\0\0\x40\x08\6\0\0\0", 29) + filling,
        disguised = std::string("\xff\xd8\xff\xd0\0\x08xxxxxx\xff\xc0\0\x0b\x08\0\x10\0\x10", 21) + filling;
    std::string url;
    for (const std::string& picture : {disguised, large}) {
        web.giveBody(picture);
        url = web.address() + (picture == large ? "large.png" : "disguised.jpg");
        const std::string kept = HFUrlImageCache::getCachePath(url);
        // The first round offers the picture by download, and it must not be stored. The second
        // finds it on disk, and the file must stay there.
        for (const bool isKept : {false, true}) {
            if (isKept) Files::shared()->write(kept, picture);
            a->initHeadImgUrl2(first, url);
            EXPECT_TRUE(runUntil([&] { return !HFUrlImageCache::shared()->getLoader(url); }));
            EXPECT_EQ(Files::shared()->isFileExist(kept), isKept);
        }
    }
    // The address is still that of the last round, whose file is on disk, so the other loading
    // class meets the same oversized picture.
    const Ref<LoadWebImg> picture = LoadWebImg::create();
    picture->setLoadURL(url);
    seconds(0.2f);
    EXPECT_EQ(first->getChildrenCount(), 0u);
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
}

TEST_F(HeadPictures, OnlyFilesOfUpToFiveMegabytesAreStored) {
    // Noise hardly compresses, so the file takes about 4 MB, and 2 MB of padding lift it over the
    // limit. The generator has its default seed and yields the same file in each run.
    std::vector<std::uint8_t> noise(1024 * 1024 * 4);
    std::generate(noise.begin(), noise.end(), std::minstd_rand());
    const std::string file = Files::shared()->getWritablePath() + "noise.png";
    Image::createWithPixels(1024, 1024, noise)->saveToFile(file);
    const std::string largest = Files::shared()->getString(file), padded = largest + std::string(2 << 20, 'x');
    for (const std::string& picture : {largest, padded}) {
        web.giveBody(picture);
        const std::string url = web.address() + std::to_string(picture.size());
        a->initHeadImgUrl2(first, url);
        EXPECT_TRUE(runUntil([&] { return !HFUrlImageCache::shared()->getLoader(url); }));
        EXPECT_EQ(Files::shared()->isFileExist(HFUrlImageCache::getCachePath(url)), picture == largest) << picture.size();
    }
}

TEST_F(HeadPictures, FailedDownloadsKeepTheOldPicture) {
    a->initHeadImgUrl2(first, web.address() + "old.png");
    // A second request on the same node replaces the first, so the old picture must not turn up in
    // its place later.
    a->initHeadImgUrl2(second, web.address() + "new.png");
    ASSERT_TRUE(arrives(second));
    EXPECT_EQ(first->getChildrenCount(), 0u);
    // This node plays the old picture, which a failed download must leave alone.
    first->addChild(Node::create());
    web.giveBody("this is no picture");
    const std::string broken = web.address() + "broken.png";
    a->initHeadImgUrl2(first, broken);
    EXPECT_TRUE(runUntil([&] { return !HFUrlImageCache::shared()->getLoader(broken); }));
    EXPECT_EQ(first->getChildrenCount(), 1u);
    takeErrors();
}

}
}

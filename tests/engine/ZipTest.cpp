/*
 * Checks that `Zip::unpack` restores the files of an archive, leaves nothing in the target when it
 * is stopped or finds a bad name, and logs one error line for a fault but none for a stop.
 * `archiveOf` builds the archives at one fixed path in the writable folder, each replacing the one
 * before. `SetUp` empties that folder, so no test sees the files of another.
 */
#include "engine/device/Zip.h"

#include <minizip/zip.h>

#include <cstdlib>
#include <filesystem>

#include "engine/device/Files.h"
#include "tests/support/ErrorLines.h"

using namespace engine;

namespace {
std::string writable(const std::string& name = "") { return Files::shared()->getWritablePath() + name; }

using Entries = std::vector<std::pair<std::string, std::string>>;

std::string archiveOf(const Entries& entries) {
    std::string path = writable("archive.zip");
    Files::shared()->removeFile(path);
    zipFile archive = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    for (auto& entry : entries) {
        // Names go in unchanged, so an entry can be a folder, with a name that ends in a slash, or
        // can point out of the target.
        zipOpenNewFileInZip(archive, entry.first.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 9);
        zipWriteInFileInZip(archive, entry.second.data(), static_cast<unsigned>(entry.second.size()));
        zipCloseFileInZip(archive);
    }
    zipClose(archive, nullptr);
    return path;
}

int filesBelow(const std::string& folder) {
    int count = 0;
    std::error_code none;
    // With the error code, a folder that does not exist counts as 0 files instead of throwing.
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder, none)) count += entry.is_regular_file();
    return count;
}

struct ZipTest : testing::Test {
    void SetUp() override {
        Files::shared()->removeDirectory(writable());
        ASSERT_TRUE(Files::shared()->createDirectory(writable("target")));
    }
    ErrorLines errors;
};
}

TEST_F(ZipTest, UnpackCreatesFoldersAndReplacesFiles) {
    std::string large(300000, 'x');
    std::string archive = archiveOf({{"scripts/", ""}, {"scripts/deep/a.lua", large}, {"b.txt", "new"}, {"empty", ""}});
    Files::shared()->write(writable("target/b.txt"), "old and longer");
    long long last = 0, all = 0;
    ASSERT_TRUE(Zip::unpack(archive, writable("target"), 1 << 20, [&](long long done, long long of) {
        EXPECT_GE(done, last);
        last = done;
        all = of;
        return true;
    }));
    // Progress counts unpacked bytes: 300000 of a.lua + 3 of b.txt, while the folder and the empty
    // file add none.
    EXPECT_EQ(last, 300003);
    EXPECT_EQ(all, 300003);
    EXPECT_EQ(Files::shared()->getString(writable("target/scripts/deep/a.lua")), large);
    // The old text was longer, so a file overwritten from its start without being shortened would
    // fail here.
    EXPECT_EQ(Files::shared()->getString(writable("target/b.txt")), "new");
    EXPECT_EQ(filesBelow(writable("target")), 3);
    EXPECT_TRUE(errors.take().empty());
}

TEST_F(ZipTest, TheProgressHandlerCanStopTheUnpacking) {
    const std::string archive = archiveOf({{"a", std::string(300000, 'x')}, {"b", "x"}});
    int asked = 0;
    EXPECT_FALSE(Zip::unpack(archive, writable("target"), 1 << 20, [&](long long, long long) { return ++asked < 2; }));
    EXPECT_EQ(asked, 2);
    // The second call stops the work while the large entry may be partly written, and that part
    // must be gone too.
    EXPECT_EQ(filesBelow(writable("target")), 0);
    EXPECT_TRUE(errors.take().empty()) << "stopping is not an error";
}

TEST_F(ZipTest, NoEntryLeavesTheTargetFolder) {
    for (const char* name : {"../out.txt", "a/../../out.txt", "/tmp/out.txt", "..", "a/..", "..\\out.txt"}) {
        // good.txt comes first in the archive, so the names have to be checked before anything is
        // written.
        EXPECT_FALSE(Zip::unpack(archiveOf({{"good.txt", "x"}, {name, "bad"}}), writable("target"))) << name;
        EXPECT_EQ(errors.take().size(), 1u) << name;
        EXPECT_FALSE(Files::shared()->isFileExist(writable("out.txt"))) << name;
    }
    EXPECT_EQ(filesBelow(writable("target")), 0) << "nothing is unpacked from an unsafe archive";
}

TEST_F(ZipTest, ArchivesAboveTheLimitAreRejected) {
    std::string archive = archiveOf({{"a", std::string(600, 'a')}, {"b", std::string(600, 'b')}});
    // Each entry alone fits into 1000 bytes, but their sum of 1200 does not. A limit of exactly
    // 1200 is accepted.
    EXPECT_FALSE(Zip::unpack(archive, writable("target"), 1000));
    EXPECT_EQ(errors.take().size(), 1u);
    EXPECT_TRUE(Zip::unpack(archive, writable("target"), 1200));
}

TEST_F(ZipTest, DamagedArchivesLogOneError) {
    std::string varied;
    std::srand(7);
    for (int i = 0; i < 3000; ++i) varied += static_cast<char>(std::rand());
    std::string path = archiveOf({{"a.bin", varied}, {"deep/b.txt", "text"}}), sound = Files::shared()->getString(path);
    auto tryWith = [&](const std::string& bytes, bool mustFail, const std::string& what) {
        // Otherwise a.bin from an earlier round could pass for one unpacked now.
        Files::shared()->removeDirectory(writable("target"));
        Files::shared()->write(path, bytes);
        bool unpacked = Zip::unpack(path, writable("target"), 1 << 20);
        EXPECT_EQ(errors.take().size(), unpacked ? 0u : 1u) << what;
        EXPECT_FALSE(mustFail && unpacked) << what;
        // Entries have a checksum, so a file that was unpacked must be intact.
        std::string contents;
        bool there = Files::shared()->read(writable("target/a.bin"), contents);
        EXPECT_TRUE(!there || contents == varied) << what;
    };
    // A cut always loses the end of the directory, so it must fail. Random bytes hardly compress,
    // which leaves about 3000 bytes and so some 30 cuts.
    for (std::size_t length = 0; length < sound.size(); length += 97)
        tryWith(sound.substr(0, length), true, "cut at " + std::to_string(length));
    for (std::size_t i = 0; i < 150; ++i) {
        std::string scrambled = sound;
        // Damage the directory at the end most often, because most depends on it.
        std::size_t place =
            i % 4 ? sound.size() - 1 - static_cast<std::size_t>(std::rand()) % 200 : static_cast<std::size_t>(std::rand()) % sound.size();
        scrambled[place] = static_cast<char>(std::rand());
        // The new byte may equal the old one or lie where nothing depends on it, so success is
        // allowed here.
        tryWith(scrambled, false, "scrambled at " + std::to_string(place));
    }
    Files::shared()->removeFile(path);
    EXPECT_FALSE(Zip::unpack(path, writable("target")));
    EXPECT_EQ(errors.take().size(), 1u);
}

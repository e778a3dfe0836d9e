/*
 * Tests how files are found, read, written and removed, and how settings are stored, with real
 * files in the writable folder. Before each test the fixture deletes that folder, creates three
 * subfolders and makes `package` the only package path. `Files` and `UserDefaults` are shared
 * objects that outlive a test, so tests that add search paths, set an asset reader or move the
 * writable path undo this themselves, and settings are reloaded before they are used.
 */
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "engine/device/UserDefaults.h"
#include "tests/support/ErrorLines.h"

using namespace engine;

namespace {
std::string writable(const std::string& name = "") { return Files::shared()->getWritablePath() + name; }

int permissions(const std::string& path) {
    struct stat info;
    // Keeps only the permission bits of the mode; -1 matches no permissions, so a missing file
    // fails the comparison.
    return stat(path.c_str(), &info) == 0 ? info.st_mode & 0777 : -1;
}

struct FilesTest : testing::Test {
    void SetUp() override {
        Files::shared()->removeDirectory(writable());
        for (const char* folder : {"package", "patch", "newest"}) ASSERT_TRUE(Files::shared()->createDirectory(writable(folder)));
        Files::shared()->setPackagePaths({writable("package")});
    }
    // A function of its own that returns void, as `ASSERT_TRUE` requires.
    void put(const std::string& name, const std::string& contents) { ASSERT_TRUE(Files::shared()->write(writable(name), contents)); }
};
}

TEST_F(FilesTest, LatestSearchPathComesFirstAndPackageLast) {
    Files& files = *Files::shared();
    put("package/a.txt", "package");
    put("patch/a.txt", "patch");
    put("newest/a.txt", "newest");
    EXPECT_EQ(files.getString("a.txt"), "package");
    files.addSearchPath(writable("patch"));
    // Added with a slash at the end but removed without one below: both spellings must mean the
    // same folder.
    files.addSearchPath(writable("newest/"));
    EXPECT_EQ(files.getString("a.txt"), "newest");
    files.removeSearchPath(writable("newest"));
    EXPECT_EQ(files.fullPathForFilename("a.txt"), writable("patch/a.txt"));
    files.removeSearchPath(writable("patch"));
    EXPECT_EQ(files.getString(writable("newest/a.txt")), "newest") << "absolute paths need no search";
    EXPECT_FALSE(files.isFileExist("b.txt"));
    EXPECT_FALSE(files.isFileExist(writable("package"))) << "a folder is not a file";
}

TEST_F(FilesTest, GlanceReadsOnlyTheEndsOfALargeFile) {
    Files& files = *Files::shared();
    // A relative package path must work as well as an absolute one.
    files.setPackagePaths({std::filesystem::relative(writable("package"))});
    std::string seen;
    bool isWhole = false;
    EXPECT_FALSE(files.glance("a", seen, isWhole));
    put("package/a", "small");
    EXPECT_TRUE(files.glance("a", seen, isWhole) && isWhole);
    EXPECT_EQ(seen, "small");
    // Over a million bytes, of which fewer than 1000 may be returned, yet both ends must be among
    // them.
    put("package/a", "start" + std::string(1 << 20, '-') + "end");
    EXPECT_TRUE(files.glance("a", seen, isWhole) && !isWhole);
    EXPECT_THAT(seen, testing::AllOf(testing::StartsWith("start"), testing::EndsWith("end"), testing::SizeIs(testing::Lt(1000))));
}

TEST_F(FilesTest, PackedAssetsAreReadThroughTheShell) {
    Files& files = *Files::shared();
    files.setAssetReader([](const std::string& name, std::string* contents) {
        // `contents` may be null when the caller only asks whether the asset exists. The result
        // alone decides that, so the text set for an unknown name must be ignored.
        if (contents) *contents = "packed";
        return name == "ccbi/gameUI.ccbi";
    });
    EXPECT_EQ(files.getString(files.fullPathForFilename("ccbi/gameUI.ccbi")), "packed");
    EXPECT_FALSE(files.isFileExist("ccbi/other.ccbi"));
    files.setAssetReader(nullptr);
    EXPECT_FALSE(files.isFileExist("ccbi/gameUI.ccbi"));
}

TEST_F(FilesTest, FilesAreWrittenCompletelyOrNotAtAll) {
    ErrorLines errors;
    Files& files = *Files::shared();
    // The length is given because the text contains a zero byte, at which the string would
    // otherwise end. Neither that byte nor the invalid UTF-8 after it may be changed.
    std::string bytes("a\0b\xff", 4);
    put("patch/data", bytes);
    EXPECT_EQ(files.getString(writable("patch/data")), bytes);
    EXPECT_FALSE(files.write(writable("missing/data"), "x"));
    EXPECT_FALSE(files.write(writable("patch"), "x")) << "a folder has that name";
    EXPECT_FALSE(files.write("relative", "x"));
    EXPECT_EQ(errors.take().size(), 1u);
    files.removeFile(writable("patch/data"));
    // `rmdir` succeeds only on an empty folder, so it reveals any file that the writes left
    // behind.
    EXPECT_EQ(rmdir(writable("patch").c_str()), 0) << "a temporary file was left";
}

TEST_F(FilesTest, RemovingAFolderKeepsTheTargetsOfLinks) {
    put("package/kept.txt", "kept");
    ASSERT_TRUE(Files::shared()->createDirectory(writable("patch/deep/er")));
    // The link leads from the folder to be deleted into `package`. Deletion must remove the link
    // itself and not follow it.
    ASSERT_EQ(symlink(writable("package").c_str(), writable("patch/deep/link").c_str()), 0);
    EXPECT_TRUE(Files::shared()->removeDirectory(writable("patch")));
    EXPECT_EQ(Files::shared()->getString("kept.txt"), "kept");
    // The folder is already gone, so there is nothing to remove. The root and an empty path are
    // refused.
    EXPECT_FALSE(Files::shared()->removeDirectory(writable("patch")));
    EXPECT_FALSE(Files::shared()->removeDirectory("/"));
    EXPECT_FALSE(Files::shared()->removeDirectory(""));
}

TEST_F(FilesTest, SettingsArePersistentAndConvertTheirType) {
    UserDefaults& settings = *UserDefaults::sharedUserDefault();
    // The shared object may still hold values of an earlier test, whose file the fixture has
    // deleted.
    settings.reload();
    settings.setIntegerForKey("port", 9933);
    settings.setStringForKey("text", "12 \"quoted\"\n\xF0\x9F\x90\xB4");
    settings.setBoolForKey("music", false);
    settings.setDoubleForKey("ratio", 0.1);
    settings.setStringForKey("empty", "");
    settings.setStringForKey("gone", "x");
    settings.removeKey("gone");
    ASSERT_TRUE(settings.flush());
    // Not flushed, so reloading must discard it and bring back 9933.
    settings.setIntegerForKey("port", 1);
    settings.reload();

    EXPECT_EQ(settings.getStringForKey("port"), "9933");
    EXPECT_TRUE(settings.getBoolForKey("port"));
    // A text is converted by the number at its start; the rest is ignored.
    EXPECT_EQ(settings.getIntegerForKey("text"), 12);
    EXPECT_EQ(settings.getStringForKey("text"), "12 \"quoted\"\n\xF0\x9F\x90\xB4");
    EXPECT_FALSE(settings.getBoolForKey("music", true));
    EXPECT_EQ(settings.getDoubleForKey("ratio"), 0.1);
    // An empty text is a stored value, so the default must not replace it; only a missing or
    // removed key yields the default.
    EXPECT_EQ(settings.getStringForKey("empty", "otherwise"), "");
    EXPECT_EQ(settings.getStringForKey("gone", "otherwise"), "otherwise");
    EXPECT_EQ(settings.getIntegerForKey("gone", 7), 7);
    EXPECT_TRUE(settings.getBoolForKey("gone", true));
    EXPECT_EQ(permissions(writable("settings.json")), 0600) << "the file contains the account";
}

TEST_F(FilesTest, SettingsSurviveADamagedFileAndAFullDisk) {
    ErrorLines errors;
    UserDefaults& settings = *UserDefaults::sharedUserDefault();
    // A file cut off in the middle, an empty one, and valid JSON that is not an object. Each is
    // set aside under another name with its contents unchanged, and the settings start empty, so
    // the port falls back to the default of 5.
    for (const std::string damaged : {"{\"port\": \"99", "", "[1]"}) {
        put("settings.json", damaged);
        put("settings.json.Ab12Cd", "what a killed process was writing");
        settings.reload();
        EXPECT_THAT(errors.take(), testing::Contains(testing::HasSubstr(writable("settings.json.damaged")))) << damaged;
        EXPECT_EQ(Files::shared()->getString(writable("settings.json.damaged")), damaged);
        EXPECT_FALSE(Files::shared()->isFileExist(writable("settings.json.Ab12Cd")));
        EXPECT_EQ(settings.getIntegerForKey("port", 5), 5);
    }

    settings.setIntegerForKey("port", 6);
    std::string folder = Files::shared()->getWritablePath();
    // No file can be created below this path, which makes the flush fail as a full disk would. The
    // value must stay in memory all the same.
    Files::shared()->setWritablePath("/proc/nowhere");
    EXPECT_FALSE(settings.flush());
    EXPECT_EQ(settings.getIntegerForKey("port"), 6);
    // Later tests use the same shared object and need the real folder again.
    Files::shared()->setWritablePath(folder);
}

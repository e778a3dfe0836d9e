/*
 * Damages files that an update has stored and checks that the game reports the damage, keeps
 * running on its built-in data and fetches sound copies. A test usually logs in and downloads
 * everything, overwrites a file on the disk, imitates a new process by dropping loaded data and
 * reading it again, and downloads once more. The saved bytes of the sound file then serve as the
 * measure for the repaired one. Downloads run in the background, so their results are polled for.
 * Errors are collected during a run, and a test has to take the ones it provokes.
 */
#include <fstream>
#include <random>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ZDSkeleton.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/scripts/LuaEngine.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/updates/DynamicResourceController.h"
#include "Classes/app/updates/UpdateManager.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"
#include "server/Downloads.h"
#include "tests/support/PlayStage.h"

using namespace game;

namespace {

/// Fixture for tests that damage stored files. The servers offer all downloads.
class DamagedFiles : public PlayStage {
protected:
    DamagedFiles() {
        // Answers the question about free space with yes, so that downloads do not depend on the
        // machine that runs the tests.
        Shell::setFunction("org/lumo/ext/Device", "hasEnoughSpace", [](auto&) { return true; });
        servers.offerDownloads();
    }
    /// Frees the scripts' memory, because the leak sanitizer cannot look into it.
    ~DamagedFiles() override { LuaEngine::shared()->runText("collectgarbage()", "test"); }

    /// Loads the stored data as a new process does.
    void start() {
        // The order matters: settings come first, then the loaded data is dropped, then the texts
        // are read again. The announcement comes last, because it is meant for controllers that
        // have just been emptied.
        UserDefaults::sharedUserDefault()->reload();
        // Set on each start, because a test may have damaged the stored settings and the flag with
        // them.
        UserDefaults::sharedUserDefault()->setBoolForKey("played_open_view", true);
        LuaController::purgeData();
        DynamicResourceController::purgeData();
        LocalController::shared()->clearLanguage();
        LocalController::shared()->init();
        announceDownloads(server::downloads::packs());
    }
    void stop() {
        logOut();
        frames();
    }
    /// Logs in and downloads everything, as the city does in its first seconds; false if that fails.
    bool fetchesAll() {
        if (!logIn()) return false;
        UpdateManager update;
        update.update();
        // The manager is captured by reference and must live until the polling ends. Because of
        // the &&, a round does not ask for the monster pack until the goods pack is complete, but
        // it asks for the scripts in either case.
        return eventually([&] {
            auto* packs = DynamicResourceController::getInstance();
            const bool hasPictures = packs->checkGoodsResource() && packs->checkMonsterResource();
            const bool hasScripts = LuaController::getInstance()->checkLuaValid("harvest", "1");
            return hasPictures && hasScripts && update.getVersion() == "1.0.2" && Files::shared()->isFileExist(pathOf("data/text_en.ini"));
        });
    }
    static std::string pathOf(const std::string& name) { return Files::shared()->getWritablePath() + name; }
    static std::string read(const std::string& name) { return Files::shared()->getString(pathOf(name)); }
};

// The fixed seed yields the same bytes in each run, so a failure can be repeated.
std::string noise(std::size_t size) {
    std::mt19937 next(7);
    std::string bytes(size, '\0');
    for (char& byte : bytes) byte = static_cast<char>(next());
    return bytes;
}

}

TEST_F(DamagedFiles, AreReportedAndRepairedByTheNextStart) {
    start();
    ASSERT_TRUE(fetchesAll());
    // "cut" keeps whole lines up to the last line break at or before the middle. Of "ab\ncd\nef",
    // 8 bytes long, the search starts at index 4, finds the break at 2 and keeps "ab\n". Without a
    // break there, rfind returns npos, adding 1 wraps to 0, and the file becomes empty. "noise"
    // keeps the size, so a check of the size alone would not notice it.
    const std::pair<const char*, std::function<std::string(const std::string&)>> damages[] = {
        {"emptied", [](const std::string&) { return std::string(); }},
        {"cut", [](const std::string& sound) { return sound.substr(0, sound.rfind('\n', sound.size() / 2) + 1); }},
        {"noise", [](const std::string& sound) { return noise(sound.size()); }},
    };
    const char* const files[] = {"data/text_en.ini",
                                 "data/mask_word.ini",
                                 "data/goods.xml",
                                 "data/checksums",
                                 "lua/main.lua",
                                 "lua/luaVersion.bin",
                                 "lua/resources/harvest.pvr.ccz",
                                 "dresource/goods.plist",
                                 "dresource/_alpha_goods.pkm",
                                 "dresource/_alpha_goods_alpha.pkm",
                                 "dresource/World_3.atlas",
                                 "dresource/_alpha_World_3.pkm",
                                 "settings.json"};
    // 13 files with 3 kinds of damage make 39 rounds. A round builds on the repair of the one
    // before, hence the ASSERT on fetching.
    for (const std::string file : files) {
        for (const auto& [name, damage] : damages) {
            SCOPED_TRACE(file + " " + name);
            stop();
            const std::string sound = read(file);
            // The temporary stream closes at the end of the statement, so the damaged bytes are on
            // the disk before start() reads them.
            std::ofstream(pathOf(file), std::ios::binary) << damage(sound);
            start();
            EXPECT_FALSE(takeErrors().empty());
            EXPECT_EQ(lang(texts::cancel), "Cancel");
            ASSERT_TRUE(fetchesAll());
            stop();
            start();
            // A second start without errors shows that the repair has reached the disk and not
            // just the memory.
            EXPECT_THAT(takeErrors(), testing::IsEmpty());
            if (file != "settings.json") EXPECT_TRUE(read(file) == sound);
            EXPECT_EQ(CCCommonUtils::getNameById("209900"), "Harvest Basket") << "only the update has this name";
        }
    }
}

TEST_F(DamagedFiles, OfOlderVersionsOfTheGameAreFetchedAgain) {
    start();
    ASSERT_TRUE(fetchesAll());
    for (const std::string file : {"lua/main.lua", "dresource/_alpha_World_3.pkm"}) {
        SCOPED_TRACE(file);
        stop();
        const std::string sound = read(file);
        // Remove the checksum list, because older versions of the game wrote none.
        Files::shared()->removeFile(pathOf(file.substr(0, file.find('/')) + "/checksums"));
        // Opening the stream empties the file. The call of flush() makes this an expression:
        // without it, the line would declare a variable named pathOf and open a path relative to
        // the working directory.
        std::ofstream(pathOf(file)).flush();
        // For "lua/main.lua" this is "lua.new/unpacked/", which looks like an update that was
        // interrupted while unpacking. The start has to clear it away.
        const std::string unfinished = pathOf(file.substr(0, file.find('/')) + ".new/unpacked/");
        Files::shared()->createDirectory(unfinished);
        Files::shared()->write(unfinished + "half", "of an update");
        start();
        EXPECT_THAT(takeErrors(), testing::SizeIs(1));
        EXPECT_FALSE(Files::shared()->isFileExist(unfinished + "half"));
        ASSERT_TRUE(fetchesAll());
        EXPECT_TRUE(read(file) == sound);
    }
}

TEST_F(DamagedFiles, MonstersWithoutTheirPackUseTheBuiltInLook) {
    start();
    ASSERT_TRUE(fetchesAll());
    // Drops skeletons that are already loaded. Otherwise the monster could be drawn from memory,
    // and the emptied picture would not be read.
    ZDSkeletonDataManager::purge();
    const std::string file = "dresource/_alpha_World_3.pkm", sound = read(file);
    std::ofstream(pathOf(file)).flush();
    EXPECT_TRUE(ZDFieldMonsterNode::create()->setSkeletonState("rm", ZDFieldMonsterNode::Standby, 1, true, nullptr, 1));
    EXPECT_THAT(takeErrors(), testing::Not(testing::IsEmpty()));
    ASSERT_TRUE(fetchesAll());
    EXPECT_TRUE(read(file) == sound);
}

TEST_F(DamagedFiles, AnEmptiedUpdateIsIgnoredAndFetchedAgain) {
    Files::shared()->createDirectory(pathOf("data"));
    for (const char* emptied : {"data/text_en.ini", "data/goods.xml"}) Files::shared()->write(pathOf(emptied), "");
    UserDefaults* settings = UserDefaults::sharedUserDefault();
    // Together the three settings claim that the update is complete and belongs to this
    // application, although its files are empty.
    settings->setStringForKey("preferred-language", "en");
    settings->setStringForKey("current-version-code", "1.0.2");
    settings->setStringForKey("current-app-version-code", CCDevice::getVersionName());
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(lang(texts::cancel), "Cancel");
    EXPECT_THAT(takeErrors(), testing::IsSupersetOf({testing::HasSubstr("no texts in"), testing::HasSubstr("goods.xml is damaged")}));
    expectError("no texts in");
    EXPECT_TRUE(eventually([] { return !Files::shared()->getString(pathOf("data/text_en.ini")).empty(); }));
}

/*
 * Starts and stops servers on a game file and checks what is left of the game afterwards: after a
 * normal stop, a killed process, a clock set back, a damaged file or one that cannot be written.
 * The fixture freezes the clock and chooses a file, but leaves starting to the tests, which can
 * change the options or prepare files first. After that, restart loads the game again and
 * player(), worldTime() or the file's bytes show the result.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "DceBaseModify.pb.h"
#include "DseAuthState.pb.h"
#include "DseBaseModify.pb.h"
#include "DseInit.pb.h"
#include "engine/run/Clock.h"
#include "server/account/Accounts.pb.h"
#include "server/worldTime.h"

#include "tests/support/CityClient.h"
#include "tests/support/ErrorLines.h"

using namespace server;
namespace fs = std::filesystem;

namespace {
// The farm has two numbers: requests name it by its id 15, while levelOn takes its plot 102.
constexpr int farmPlot = 102, farmId = 15, builders = 20000, upgrade = 14;

class SavedGame : public CityClient {
protected:
    // CityClient::SetUp is not called, so no server is running yet. freeze takes milliseconds,
    // whereas advance takes seconds. Each test gets a file named after itself, so they do not
    // share a game.
    void SetUp() override {
        engine::clock::freeze(startTime * 1000);
        options.file = fs::path(std::getenv("XDG_DATA_HOME")) / testing::UnitTest::GetInstance()->current_test_info()->name();
    }
    // Also serves as the first start, when there is nothing to stop yet.
    void restart() {
        servers.stop();
        ASSERT_TRUE(servers.start(options));
    }
    /// Upgrades a farm and returns the world time at which the job ends.
    int upgradeFarm(int port) {
        // The port is a parameter because the server may run in another process, where this
        // process's servers object knows nothing of it.
        EXPECT_TRUE(client.connect(port));
        client.sendLogin(LocalServers::uid, options.token);
        EXPECT_TRUE(receive<DseAuthState>());
        DceBaseModify request;
        request.set_type(upgrade);
        request.set_bldid(farmId);
        request.set_queueid(builders);
        return ask<DseBaseModify>(request).queue().updatetm();
    }
    std::string content(const std::string& ending = "") const {
        std::ostringstream bytes;
        // Binary mode keeps the bytes unchanged for comparison. A missing file gives an empty
        // string.
        bytes << std::ifstream(options.file + ending, std::ios::binary).rdbuf();
        return bytes.str();
    }

    LocalServers::Options options;
};
}

TEST_F(SavedGame, AllDataIsLoadedAgain) {
    // Neither folder exists yet, and one has a space in its name; the server has to create them.
    options.file += "/new folder/realm";
    restart();
    servers.web().addAccount("second", "7");
    servers.game().changePlayer(LocalServers::uid, [](PlayerState& lord) {
        lord.of<ExQueue>().set_id(42);
        lord.name = "Ysolde";
        lord.pic = 3;
        lord.nameChanges = 2;
        lord.traps[107900].set_count(5);
        lord.sciences[710000].set_level(1);
        lord.states[340].set_endtime(9);
        lord.blocked["n1"].set_nickname("Aldric");
        lord.favourites[77].set_name("Ford");
        lord.rewardedQuests = {2201001};
    });
    const PlayerState before = player();
    restart();

    const PlayerState after = player();
    // The log-in message gathers much of the state, so comparing its text covers many fields at
    // once. Other values are compared one by one below.
    const auto logInState = [](const PlayerState& lord) {
        DseInit init;
        lord.fillInit(init);
        return init.DebugString();
    };
    EXPECT_EQ(logInState(before), logInState(after));
    EXPECT_EQ(before.items, after.items);
    EXPECT_EQ(before.rewardedQuests, after.rewardedQuests);
    EXPECT_EQ(before.fedUntil, after.fedUntil);
    EXPECT_EQ("Ford", after.favourites.at(77).name());
    EXPECT_EQ(42, after.of<ExQueue>().id());
    servers.game().changeRealm([](Realm& realm) { EXPECT_EQ("7", realm.of<kept::Accounts>().by_open_id().at("second").uid()); });
}

// SIGKILL lets no shutdown code run, so the upgrade can be found again only if it was saved by the
// time the reply had arrived.
TEST_F(SavedGame, GrantedRequestsSurviveAKilledServer) {
    int ends[2], port = 0;
    ASSERT_EQ(0, pipe(ends));
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) {
        // The child reports its port through the pipe, or 0 if the start failed, and then sleeps
        // until it is killed. _exit keeps it from running on into the parent's tests and clean-up.
        port = servers.start(options) ? servers.game().port() : 0;
        if (write(ends[1], &port, sizeof port) > 0) sleep(60);
        _exit(1);
    }
    // While the parent holds the writing end open, read would wait forever if the child died
    // without writing.
    close(ends[1]);
    EXPECT_GT(read(ends[0], &port, sizeof port), 0);
    const int end = upgradeFarm(port);
    kill(child, SIGKILL);
    // Waits until the child is really gone, since a server cannot start on a game that another one
    // is using.
    waitpid(child, nullptr, 0);

    // One second before the end the farm is still at level 4. The last second passes while no
    // server runs, so the job must be completed by loading.
    engine::clock::advance(end - startTime - 1);
    restart();
    EXPECT_EQ(4, levelOn(farmPlot));
    EXPECT_EQ(end, player().queues[builders].updatetm());
    servers.stop();
    engine::clock::advance(1);
    restart();
    EXPECT_EQ(5, levelOn(farmPlot));
}

TEST_F(SavedGame, JobsContinueAfterTheDevicesClockWasSetBack) {
    constexpr int day = 86400;
    restart();
    const int end = upgradeFarm(servers.game().port()), duration = end - startTime;
    servers.stop();
    engine::clock::advance(-day);
    // The first start with the corrected clock continues at the saved time. Later absences count in full.
    restart();
    EXPECT_EQ(worldTime(), startTime);
    servers.stop();
    engine::clock::advance(duration - 1);
    restart();
    EXPECT_EQ(4, levelOn(farmPlot));
    engine::clock::advance(1);
    EXPECT_EQ(5, levelOn(farmPlot));
    servers.stop();
    // World time stopped at startTime + duration, with the device's clock a day behind it. Two
    // days later the clock shows startTime + duration + 86400, which is past the saved time, so it
    // is followed again.
    engine::clock::advance(2 * day);
    restart();
    EXPECT_EQ(worldTime(), engine::clock::seconds()) << "once the device's clock has caught up, it is right again";
}

TEST_F(SavedGame, OnlyOneServerUsesItAtATime) {
    restart();
    LocalServers second;
    EXPECT_FALSE(second.start(options));
    EXPECT_TRUE(second.isGameInUse());
    servers.stop();
    // A failed start must leave the object usable, so that it succeeds once the first server has
    // let go of the file.
    EXPECT_TRUE(second.start(options));
}

TEST_F(SavedGame, DamagedFileIsKeptAndReplaced) {
    restart();
    servers.game().changePlayer(LocalServers::uid, [](PlayerState& lord) { lord.name = "Ysolde"; });
    servers.stop();
    const std::string sound = content();
    std::string wrongLetter = sound;
    // "Ysolde" becomes "Isolde": the length and structure stay intact, so only a check of the
    // content itself can notice it. If the name were missing, at() would throw instead of writing
    // out of bounds.
    wrongLetter.at(sound.find("Ysolde")) = 'I';

    for (const std::string& damaged : {std::string(), sound.substr(0, sound.size() / 2), wrongLetter}) {
        std::ofstream(options.file, std::ios::binary) << damaged;
        ErrorLines errors;
        LocalServers next;
        ASSERT_TRUE(next.start(options));
        // Exactly one line may be reported, and it must say where the damaged file has gone. A new
        // game with the initial name "Rowan" takes its place.
        EXPECT_THAT(errors.take(), testing::ElementsAre(testing::HasSubstr(options.file + ".damaged")));
        EXPECT_EQ(damaged, content(".damaged"));
        EXPECT_EQ("Rowan", next.game().player(LocalServers::uid).name);
    }
}

TEST_F(SavedGame, SavingKeepsALinkToTheFile) {
    restart();
    servers.stop();
    const std::string target = options.file + " elsewhere";
    // The real file now lies elsewhere. A save that simply put a new file at options.file would
    // replace the link.
    fs::rename(options.file, target);
    fs::create_symlink(target, options.file);
    restart();
    servers.stop();
    EXPECT_TRUE(fs::is_symlink(options.file));
}

TEST_F(SavedGame, OnlyTemporaryFilesAreDeleted) {
    // Neither length nor digits alone mark a temporary file: ".backup" has six letters, as many
    // characters as ".Ab12Cd", and ".1" is a number like ".48213", yet both must stay.
    const std::string drafts[] = {".Ab12Cd", ".48213"}, others[] = {".damaged", ".backup.old", ".backup", ".1"};
    for (const std::string& ending : drafts) std::ofstream(options.file + ending) << "half a game";
    for (const std::string& ending : others) std::ofstream(options.file + ending) << "kept";
    restart();
    for (const std::string& ending : drafts) EXPECT_FALSE(std::filesystem::exists(options.file + ending)) << ending;
    for (const std::string& ending : others) EXPECT_EQ("kept", content(ending));
}

TEST_F(SavedGame, UnwritableFileIsReportedOnce) {
    std::ofstream(options.file) << "a file where a folder should be";
    // A folder cannot be created where a file already is, so each attempt to save fails.
    options.file += "/realm";
    // Must exist before the start, or a message from it would be missed. The game stays playable,
    // and start, upgrade and stop together yield a single line.
    ErrorLines errors;
    restart();
    EXPECT_GT(upgradeFarm(servers.game().port()), startTime);
    servers.stop();
    EXPECT_THAT(errors.take(), testing::ElementsAre(testing::HasSubstr("cannot be saved")));
}

/*
 * Runs archive downloads against small local servers and checks that a folder of files is either
 * replaced as a whole or left as it was. The fixture builds a good order, a test spoils one part
 * of it, and the run's last event is compared with the text of two files in that folder. Other
 * tests drop a download halfway, or limit file sizes to imitate a full disk. An own version of
 * `fsync` records what is flushed and when. The last tests check which addresses are accepted,
 * without any download.
 */
#include "Classes/app/updates/ArchiveDownload.h"

#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>

#include "Classes/Ext/MD5.h"
#include "Classes/net/safeAddress.h"
#include "engine/device/Authorities.h"
#include "engine/device/Files.h"
#include "tests/support/CannedServer.h"
#include "tests/support/Stage.h"
#include "tests/support/TlsServer.h"
#include "tests/support/zipOf.h"

namespace {
/// Paths of the files that were flushed with `fsync`, as they were at that time: a download renames its folder later.
std::mutex s_flushMutex;
// The list grows for the whole life of the process, so a test empties it just before the part it
// wants to judge.
std::vector<std::string> s_flushed;
}

/// Replaces the system's `fsync`, to record its calls.
extern "C" int fsync(int file) {
    // `readlink` writes no terminating zero, so the array starts zeroed and its last byte is never
    // offered.
    char path[4096] = {};
    if (readlink(("/proc/self/fd/" + std::to_string(file)).c_str(), path, sizeof path - 1) > 0) {
        const std::lock_guard lock(s_flushMutex);
        s_flushed.emplace_back(path);
    }
    // Goes straight to the kernel, because a call of `fsync` here would end up in this function
    // again.
    return static_cast<int>(syscall(SYS_fsync, file));
}

using namespace game;
using Event = ArchiveDownload::Event;

namespace {

/// While an object of this class exists, no file can grow beyond this size: writes fail half-way, as on a full disk.
class ScarceRoom {
public:
    // Lowers only the soft limit. The hard limit stays as it was, since a process without
    // privileges could not raise it again afterwards.
    explicit ScarceRoom(rlim_t bytes) {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit scarce{bytes, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &scarce);
    }
    // The limit goes back first and the signal handler second, so no write can meet the low limit
    // while the signal is active again.
    ~ScarceRoom() {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    rlimit m_before{};
    // By default this signal ends the process; when it is ignored, the write returns an error
    // instead. As a member initialiser it runs before the constructor's body lowers the limit.
    sighandler_t m_handler = std::signal(SIGXFSZ, SIG_IGN);
};

class Archives : public Stage {
protected:
    // The folder has the same path in each test, so the remains of an earlier one are removed
    // first.
    Archives() {
        files->removeDirectory(home);
        files->createDirectory(home + "/data");
        files->write(home + "/data/table", "old");
        files->write(home + "/data/other", "kept");
    }

    /// Makes the server answer with the archive, and returns the order that downloads it.
    ArchiveDownload::Order offer(const std::string& archive) {
        web.giveBody(archive);
        ArchiveDownload::Order order;
        order.address = web.address();
        order.archivePath = home + "/archive.zip";
        order.folder = home + "/data";
        order.checksum = MD5(archive).toString();
        order.required = {"table"};
        return order;
    }

    // Runs the order to its end and returns the last event. The result stays `Progress` if no
    // final event arrives, which matches none of the expected ends. The callback writes to a local
    // variable, which is declared before the download and so outlives it.
    Event run(const ArchiveDownload::Order& order) {
        Event last = Event::Progress;
        const auto download = adopt(new ArchiveDownload(order, [&](Event event, int) { last = event; }));
        EXPECT_TRUE(runUntil([&] { return !download->isRunning(); }));
        return last;
    }

    // A missing file counts as empty text, so "new " means that `other` is gone.
    std::string contents() const { return files->getString(home + "/data/table") + " " + files->getString(home + "/data/other"); }

    Files* files = Files::shared();
    // Uses `files`, so it must be declared after it.
    const std::string home = files->getWritablePath() + "archives";
    CannedServer web;
};

}

TEST_F(Archives, FailureLeavesTheOldFilesAndALaterTrySucceeds) {
    using Order = ArchiveDownload::Order;
    const std::string sound = zipOf({{"table", "new"}});
    std::string damaged = zipOf({{"table", "new"}, {"z", "second entry"}});
    // Changes one letter inside the stored data of the second entry. The order's checksum is taken
    // from the damaged archive and therefore matches, so the fault shows only when that entry is
    // unpacked, after `table` was read.
    damaged[damaged.find("second entry")] = 'X';
    struct Case {
        const char* name;
        std::function<void(Order&)> spoil;
        Event end;
    };
    // Each case changes an order that would otherwise succeed. For example, "cut" promises 99
    // bytes and sends 90, and "no place" puts the archive below `table`, which is a file and not a
    // folder.
    const Case cases[] = {
        {"cut", [&](Order&) { web.give("HTTP/1.1 200 OK\r\nContent-Length: 99\r\n\r\n" + sound.substr(0, 90)); }, Event::DownloadFailed},
        {"missing", [&](Order&) { web.give("HTTP/1.1 404 No\r\nContent-Length: 2\r\n\r\nno"); }, Event::DownloadFailed},
        {"stalled", [&](Order& order) { web.give("", 1e6), order.stallSeconds = 1; }, Event::DownloadFailed},
        {"oversized", [&](Order& order) { order.largestArchive = 20; }, Event::DownloadFailed},
        {"not HTTPS", [&](Order& order) { order.address = "http://localhost:" + std::to_string(web.port()); }, Event::DownloadFailed},
        {"no place", [&](Order& order) { order.archivePath = home + "/data/table/archive.zip"; }, Event::CannotWrite},
        {"wrong checksum", [&](Order& order) { order.checksum = MD5("other").toString(); }, Event::UnpackFailed},
        {"no checksum", [&](Order& order) { order.checksum = ""; }, Event::UnpackFailed},
        {"damaged half way", [&](Order& order) { order = offer(damaged); }, Event::UnpackFailed},
        {"climbs out",
         [&](Order& order) {
             // From `data.new/unpacked/z`, the three steps up lead to `unpacked`, `data.new` and
             // `home`, so this entry would land on the old `data/other`.
             order = offer(zipOf({{"table", "new"}, {"z/../../../data/other", "x"}}));
         },
         Event::UnpackFailed},
        {"incomplete",
         [&](Order& order) {
             // The old folder does hold a `table`, but that does not help: a required file must
             // come from the archive itself.
             order = offer(zipOf({{"other", "new"}}));
         },
         Event::UnpackFailed},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        // Makes a fresh order and a fresh reply for each case, so that no earlier damage carries
        // over.
        Order order = offer(sound);
        each.spoil(order);
        EXPECT_EQ(run(order), each.end);
        EXPECT_EQ(contents(), "old kept");
    }
    takeErrors();
    EXPECT_EQ(run(offer(sound)), Event::Installed);
    EXPECT_EQ(contents(), "new kept");
    EXPECT_FALSE(std::filesystem::exists(home + "/archive.zip") || std::filesystem::exists(home + "/data.new"));
}

TEST_F(Archives, ADownloadNeedsATrustedServerAndNoRedirection) {
    TlsServer server;
    ArchiveDownload::Order order = offer("");
    const std::string ours = order.address;
    order.address = "https://localhost:" + std::to_string(server.port) + "/";
    EXPECT_EQ(run(order), Event::DownloadFailed);
    // From here on the server's certificate is accepted. The end moves from the download to the
    // unpacking, which proves that the first failure was due to the certificate.
    authorities::setFile(server.certificate);
    EXPECT_EQ(run(order), Event::UnpackFailed) << "a web page can be downloaded, but is no archive";
    // The target is the server that has just been reached successfully, so only the redirection
    // can be the reason for a failure.
    web.give("HTTP/1.1 302 Found\r\nLocation: " + order.address + "\r\nContent-Length: 0\r\n\r\n");
    order.address = ours;
    EXPECT_EQ(run(order), Event::DownloadFailed) << "redirections are not followed";
    // The setting outlives this test, so it is put back for the tests that follow.
    authorities::setFile("");
    takeErrors();
}

TEST_F(Archives, FullDiskLeavesTheOldFilesAndNoRemains) {
    constexpr std::size_t room = 1 << 20;
    const std::string large(2 * room, 'x');
    files->write(home + "/data/large", large);
    // The limit is 1 MiB and `large` has 2 MiB. Stored, it makes the archive itself too big;
    // deflated, the archive fits but the unpacked file does not; left out of the archive, the old
    // `large` is too big to be copied into the new folder.
    const std::tuple<const char*, std::string, Event> cases[] = {
        {"while fetching", zipOf({{"table", "new"}, {"large", large}}), Event::DownloadFailed},
        {"while unpacking", zipOf({{"table", "new"}, {"large", large}}, Z_DEFLATED), Event::UnpackFailed},
        {"while keeping the other files", zipOf({{"table", "new"}}), Event::UnpackFailed},
    };
    for (const auto& [name, archive, end] : cases) {
        SCOPED_TRACE(name);
        // Lives for one round only, so the last run below has its full room again.
        const ScarceRoom scarce(room);
        EXPECT_EQ(run(offer(archive)), end);
        EXPECT_EQ(contents(), "old kept");
        EXPECT_EQ(std::filesystem::file_size(home + "/data/large"), large.size());
        EXPECT_FALSE(std::filesystem::exists(home + "/archive.zip") || std::filesystem::exists(home + "/data.new"));
    }
    takeErrors();
    EXPECT_EQ(run(offer(zipOf({{"table", "new"}}))), Event::Installed);
    EXPECT_EQ(contents(), "new kept");
}

TEST_F(Archives, KeptArchiveServesOnlyWithItsChecksum) {
    auto order = offer(zipOf({{"table", "new"}}));
    order.reusesArchive = true;
    // Relies on `zipOf` giving the same bytes for the same entries, as the order's checksum comes
    // from a separate call.
    files->write(order.archivePath, zipOf({{"table", "new"}}));
    EXPECT_EQ(run(order), Event::Installed);
    EXPECT_EQ(web.requests().size(), 0u);
    // The checksum still belongs to the archive with "new", so this file is refused and the
    // server's archive is fetched instead.
    files->write(order.archivePath, zipOf({{"table", "forged"}}));
    EXPECT_EQ(run(order), Event::Installed);
    EXPECT_EQ(contents(), "new kept");
}

TEST_F(Archives, AnArchivesOwnFolderHoldsNothingElse) {
    auto order = offer(zipOf({{"table", "new"}}));
    order.sharesFolder = false;
    EXPECT_EQ(run(order), Event::Installed);
    EXPECT_EQ(contents(), "new ");
}

TEST_F(Archives, FilesAreOnDiskBeforeTheyCountAsInstalled) {
    s_flushed.clear();
    EXPECT_EQ(run(offer(zipOf({{"table", "new"}}))), Event::Installed);
    const std::string fresh = home + "/data.new/unpacked/";
    // `table` comes from the archive and `other` from the old folder; both must be flushed, and so
    // must the folder that lists them.
    EXPECT_THAT(s_flushed, testing::IsSupersetOf({fresh + "table", fresh + "other", home + "/data.new/unpacked"}));
    EXPECT_EQ(s_flushed.back(), home) << "the parent folder is synchronised last, for the new name";
}

TEST_F(Archives, ADownloadDroppedWhileUnpackingStops) {
    std::string large(150 << 20, 'x');
    // Unlike the long run of one letter, these checksums hardly shrink. The byte changed below,
    // 1000 before the end, thus lies in the last stretch of `z`, which is reached only after some
    // 150 MiB.
    for (int i = 0; i < 200; ++i) large += MD5(std::to_string(i)).toString();
    std::string archive = zipOf({{"table", "new"}, {"z", large}}, Z_DEFLATED);
    // Damage the end of the archive: if the unpacking did not stop early, it would find the damage and log an error.
    archive[archive.size() - 1000] ^= 1;
    auto download = adopt(new ArchiveDownload(offer(archive), [](Event, int) {}));
    while (!std::filesystem::exists(home + "/data.new/unpacked/z.part")) std::this_thread::yield();
    // Dropping the object must stop the work and clear up before this line is done, as the checks
    // follow without waiting.
    download = nullptr;
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
    EXPECT_FALSE(std::filesystem::exists(home + "/data.new"));
    EXPECT_EQ(contents(), "old kept");
}

TEST_F(Archives, ADownloadDroppedWhileCopyingStops) {
    constexpr std::uintmax_t size = 256 << 20;
    std::ofstream(home + "/data/large").flush();
    // Extends the empty file without writing data, so 256 MiB are there at once, yet copying them
    // takes long enough to be interrupted.
    std::filesystem::resize_file(home + "/data/large", size);
    const std::string copy = home + "/data.new/unpacked/large";
    // One byte means that the copying has begun; the full size means that it is over and the next
    // step is running.
    for (const std::uintmax_t copied : {std::uintmax_t(1), size}) {
        SCOPED_TRACE(copied == size ? "while it calculates the checksum" : "while it copies files");
        auto download = adopt(new ArchiveDownload(offer(zipOf({{"table", "new"}})), [](Event, int) {}));
        // With an error code, `file_size` does not throw if the file vanishes after the check. It
        // then returns the largest number, which ends the wait.
        std::error_code missing;
        while (!std::filesystem::exists(copy) || std::filesystem::file_size(copy, missing) < copied) std::this_thread::yield();
        // Files completed before this moment may already have been flushed, and these do not
        // count.
        s_flushed.clear();
        download = nullptr;
        EXPECT_THAT(s_flushed, testing::IsEmpty()) << "only complete files are synchronised to the disk";
        EXPECT_FALSE(std::filesystem::exists(home + "/data.new"));
        EXPECT_EQ(contents(), "old kept");
    }
}

TEST_F(Archives, DroppedDownloadEndsAtOnce) {
    const auto order = offer(zipOf({{"table", "new"}}));
    // Replaces the reply set by `offer`, so the download is still waiting when it is dropped.
    web.give("", 1e6);
    auto download = adopt(new ArchiveDownload(order, [](Event, int) { ADD_FAILURE(); }));
    while (web.requests().empty()) std::this_thread::yield();
    const auto start = std::chrono::steady_clock::now();
    download = nullptr;
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    // Gives an event that is still queued the chance to arrive, which would fail the test through
    // the callback.
    frames(3);
    EXPECT_EQ(contents(), "old kept");
}

TEST(SafeAddress, PlainHttpOnlyToLoopback) {
    for (const char* safe : {"https://host.example/a", "http://127.0.0.1", "http://127.0.0.1:80/a"})
        EXPECT_TRUE(isSafeAddress(safe)) << safe;
    // The last two only look like loopback: one is a longer host name, and in the other the part
    // before `@` is a user name and password, so the host is `host.example`.
    for (const char* unsafe : {"", "file:///a", "http://host.example", "http://127.0.0.1.example/", "http://127.0.0.1:1@host.example/"})
        EXPECT_FALSE(isSafeAddress(unsafe)) << unsafe;
}

TEST(SafeAddress, OnlyAddressesBelowANamedPath) {
    // Several places stand in one text, separated by spaces.
    const std::string places = "https://host.example/game/ market://details?id=own";
    for (const char* own :
         {"https://host.example/game", "https://host.example/game/a_1.0.2.zip", "https://host.example/game?a=b", "market://details?id=own"})
        EXPECT_TRUE(isBelow(own, places)) << own;
    // A common beginning is not enough: `gamecocks` and `id=owner` continue the last word of a
    // place. The others climb out with `..`, also when written as `%2E%2e`, with backslashes or
    // with a tab in between.
    for (const char* foreign :
         {"", "https://host.example/", "https://host.example/gamecocks", "https://other.example/game/a",
          "https://host.example/game/../other", "https://host.example/game/%2E%2e/other", "https://host.example/game/a%2f..%2f..%2fother",
          "https://host.example/game/a\\..\\..\\other", "https://host.example/game/.\t./other", "market://details?id=owner"})
        EXPECT_FALSE(isBelow(foreign, places)) << foreign;
    // A place without a path must match the whole host, so a longer name, a user part or a port
    // makes it a different one.
    for (const char* foreign : {"https://host.example.org/", "https://host.example@other.example/", "https://host.example:1/"})
        EXPECT_FALSE(isBelow(foreign, "https://host.example")) << foreign;
    EXPECT_FALSE(isBelow("/a", " / ")) << "an empty setting allows no address";
}

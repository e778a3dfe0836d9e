// Measures the longest frame while an archive of 20 MB is downloaded and unpacked. Budget: 5 ms of the main thread.
#include <benchmark/benchmark.h>
#include <minizip/zip.h>

#include <chrono>
#include <filesystem>
#include <random>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/updates/UpdateManager.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Files.h"
#include "engine/render/Renderer.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;
constexpr int entryCount = 20, entrySize = 1 << 20;

// Writes 20 entries of 1 MiB each, 20,971,520 bytes in all, and returns the finished archive as a
// string. Random bytes hardly compress, so the archive keeps about that size. The generator has
// its default seed, so the content is the same in each run.
std::string makeArchive(const std::string& path) {
    std::minstd_rand random;
    zipFile zip = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    for (int i = 0; i < entryCount; ++i) {
        std::string noise(entrySize, 0);
        for (char& byte : noise) byte = static_cast<char>(random() >> 8);
        const std::string name = i == 0 ? "text_en.ini" : std::to_string(i);
        zipOpenNewFileInZip(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, Z_BEST_SPEED);
        zipWriteInFileInZip(zip, noise.data(), entrySize);
        zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
    return Files::shared()->getString(path);
}

// Both callbacks set `isOver`, so the loop that waits for it ends after a failure too.
struct Outcome : UpdateManagerDelegateProtocol {
    void onError(UMErrorCode) override { hasFailed = isOver = true; }
    void onSuccess() override { isOver = true; }
    bool isOver = false, hasFailed = false;
};

void longestFrame(benchmark::State& bench) {
    std::string home = std::filesystem::temp_directory_path() / "download-XXXXXX";
    // `mkdtemp` replaces the six X characters inside `home` itself, so from here on `home` is the
    // path of the new folder.
    if (!mkdtemp(home.data())) return bench.SkipWithError("no folder");
    Files::shared()->setWritablePath(home);
    // Must follow the change of the writable path, so that the settings are read from the empty
    // folder and not from an earlier place.
    UserDefaults::sharedUserDefault()->reload();
    server::LocalServers servers;
    servers.start();
    // The 2 in the name matches the `xmlVersionCode` set below; change both together.
    servers.web().answerNext("/config_2_en.zip", makeArchive(home + "/made.zip"));
    data()->updateZipUrl = servers.web().address() + "/";
    data()->xmlVersionCode = "2";
    Director::getInstance()->getRenderer()->setSubmitting(false);
    Director::getInstance()->runWithScene(Scene::create());
    Director::getInstance()->mainLoop(frameTime);

    std::chrono::duration<double, std::milli> longest{};
    for (auto _ : bench) {
        // Declared before the manager, so it is destroyed after it, and the manager's pointer to
        // its delegate stays valid.
        Outcome outcome;
        UpdateManager manager;
        manager.setDelegate(&outcome);
        manager.update();
        while (!outcome.isOver) {
            const auto start = std::chrono::steady_clock::now();
            Director::getInstance()->mainLoop(frameTime);
            // The type is given explicitly because the clock's own duration type differs from
            // milliseconds in floating point.
            longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - start);
            // Lies outside the measured span, so the pause does not count towards the longest
            // frame.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (outcome.hasFailed) bench.SkipWithError("the update failed");
    }
    bench.counters["longest_frame_ms"] = longest.count();
    Files::shared()->removeDirectory(home);
}
// One iteration, because only one answer is prepared on the server. The result that matters is the
// counter, not the total time.
BENCHMARK(longestFrame)->Iterations(1)->Unit(benchmark::kMillisecond);

}

/*
 * Plays small generated wave files through the shared audio engine and checks its answers: effect
 * numbers, whether music is playing, and volumes. Each test gets a good file, a second good one
 * and one that is cut short, and the engine is ended afterwards. The tests also cover preloading
 * during playback, ending the engine while effects may still be loading, and a machine without a
 * usable audio device.
 */
#include <thread>

#include "engine/device/Audio.h"

#include "engine/device/Files.h"
#include "tests/support/ErrorLines.h"

using namespace engine;

namespace {
/// A second of silence as a wave file.
std::string silence() {
    const std::uint32_t rate = 8000;
    auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        // Wave files store numbers with the least significant byte first.
        for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> (8 * i));
        return text;
    };
    // One channel of one byte per sample makes the bytes per second equal to the sample rate,
    // hence `rate` twice.
    std::string format = number(1, 2) + number(1, 2) + number(rate, 4) + number(rate, 4) + number(1, 2) + number(8, 2);
    // Samples of eight bits are unsigned, so silence is the middle value 0x80 and not 0. The first
    // size counts what follows it: 36 bytes of header and the samples.
    return "RIFF" + number(36 + rate, 4) + "WAVEfmt " + number(16, 4) + format + "data" + number(rate, 4) + std::string(rate, '\x80');
}

struct AudioTest : testing::Test {
    void SetUp() override {
        folder = Files::shared()->getWritablePath();
        Files::shared()->createDirectory(folder);
        Files::shared()->write(folder + "sound.wav", silence());
        Files::shared()->write(folder + "other.wav", silence());
        // The cut falls inside the format block, so the file starts like a wave file but has no
        // samples.
        Files::shared()->write(folder + "damaged.wav", silence().substr(0, 30));
    }
    void TearDown() override { AudioEngine::end(); }
    std::string folder;
    ErrorLines errors;
};
}

TEST_F(AudioTest, PlaysMusicAndEffects) {
    AudioEngine& audio = *AudioEngine::sharedEngine();
    unsigned first = audio.playEffect(folder + "sound.wav"), second = audio.playEffect(folder + "sound.wav", true);
    EXPECT_NE(first, 0u);
    EXPECT_NE(second, 0u);
    EXPECT_NE(first, second);
    audio.stopEffect(first);
    audio.stopAllEffects();

    audio.playBackgroundMusic(folder + "sound.wav");
    EXPECT_TRUE(audio.isBackgroundMusicPlaying());
    audio.preloadBackgroundMusic(folder + "other.wav");
    audio.playBackgroundMusic(folder + "other.wav");
    EXPECT_TRUE(audio.isBackgroundMusicPlaying());
    audio.pauseBackgroundMusic();
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    audio.preloadBackgroundMusic(folder + "sound.wav");
    audio.resumeBackgroundMusic();
    EXPECT_TRUE(audio.isBackgroundMusicPlaying()) << "preloading must not end paused music";
    audio.playBackgroundMusic(folder + "missing.wav");
    EXPECT_FALSE(audio.isBackgroundMusicPlaying()) << "a missing file also ends the current music";
    // Volumes above 1 are limited to 1.
    audio.setEffectsVolume(7);
    EXPECT_EQ(audio.getEffectsVolume(), 1);
}

TEST_F(AudioTest, EffectsPlayWhileOthersAreDecoded) {
    AudioEngine& audio = *AudioEngine::sharedEngine();
    for (const char* name : {"sound.wav", "other.wav", "damaged.wav", "sound.wav"}) audio.preloadEffect(folder + name);
    EXPECT_NE(audio.playEffect(folder + "other.wav"), 0u);
    // Let the loader's thread meet the damaged file first.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_EQ(audio.playEffect(folder + "damaged.wav"), 0u);
    // The game may end before all effects are decoded.
    audio.preloadEffect(folder + "missing.wav");
    AudioEngine::end();
}

TEST_F(AudioTest, CallsDoNothingWithoutFileOrDevice) {
    EXPECT_EQ(AudioEngine::sharedEngine()->playEffect(folder + "missing.wav"), 0u);
    EXPECT_EQ(AudioEngine::sharedEngine()->playEffect(folder + "damaged.wav"), 0u);
    // The driver name is read when audio starts, so the running engine has to end before the
    // variable changes.
    AudioEngine::end();

    // Copied into a string, because setenv may invalidate the pointer that getenv returned.
    std::string driver = std::getenv("SDL_AUDIODRIVER") ? std::getenv("SDL_AUDIODRIVER") : "";
    setenv("SDL_AUDIODRIVER", "none-such", 1);
    AudioEngine& audio = *AudioEngine::sharedEngine();
    EXPECT_EQ(audio.playEffect(folder + "sound.wav"), 0u);
    audio.playBackgroundMusic(folder + "sound.wav");
    audio.resumeBackgroundMusic();
    audio.pauseAllEffects();
    audio.stopEffect(1);
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    audio.setBackgroundMusicVolume(0.5f);
    EXPECT_EQ(audio.getBackgroundMusicVolume(), 0.5f);
    EXPECT_TRUE(errors.take().empty());
    setenv("SDL_AUDIODRIVER", driver.c_str(), 1);
}

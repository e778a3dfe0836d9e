/*
 * Plays one piece of music and a limited number of simultaneous effects through SDL_mixer. Each
 * effect is a deferred future, shared by the loader thread and `playEffect`: whichever waits first
 * decodes it, and the other waits for the result. If the sound device does not open, `open` stays
 * false and playback calls do nothing, while volumes are still remembered. Shutdown stops the
 * sound, ends the loader and frees the data before it closes the mixer.
 */
#include "engine/device/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <future>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace engine {

namespace {
// Also the length of `numbers`, so that a channel returned by the mixer is a valid index there.
constexpr int channelCount = 32;
AudioEngine* s_instance = nullptr;

int toVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME); }

/// A decoded effect; null if its file is missing or damaged. The first thread that waits for it decodes it.
using Effect = std::shared_future<Mix_Chunk*>;

/// Decodes effects in advance, on a thread of its own.
class EffectLoader {
public:
    ~EffectLoader() {
        {
            // The flag is set under the lock, so the thread cannot miss it between testing the
            // condition and going to sleep. The join waits for the effect being decoded; those
            // still queued are dropped.
            std::lock_guard<std::mutex> lock(m_mutex);
            m_isEnding = true;
        }
        m_changed.notify_one();
        if (m_thread.joinable()) m_thread.join();
    }
    void add(const Effect& effect) {
        std::lock_guard<std::mutex> lock(m_mutex);
        m_waiting.push_back(effect);
        m_changed.notify_one();
        // The thread starts with the first effect, so without preloading there is none to join.
        if (!m_thread.joinable()) m_thread = std::thread([this] { run(); });
    }

private:
    void run() {
        std::unique_lock<std::mutex> lock(m_mutex);
        for (;;) {
            m_changed.wait(lock, [this] { return m_isEnding || !m_waiting.empty(); });
            // SDL keeps the error of a damaged file for each thread.
            if (m_isEnding) return SDL_TLSCleanup();
            const Effect effect = std::move(m_waiting.front());
            m_waiting.pop_front();
            // Unlocked while decoding, so that `add` does not block its caller for that long. An
            // effect queued twice does no harm, as the second wait returns at once.
            lock.unlock();
            effect.wait();
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<Effect> m_waiting;
    bool m_isEnding = false;
    std::thread m_thread;
};
}

struct AudioEngine::State {
    bool open = false;
    float musicVolume = 1, effectsVolume = 1;
    // The mixer reads the music from `musicBytes` while it plays, without a copy of its own. The
    // bytes must stay unchanged until `freeMusic` has run.
    std::string musicPath, musicBytes;
    Mix_Music* music = nullptr;
    // Effects by path. A missing or damaged file has an entry, too, so that it is read only once.
    std::map<std::string, Effect> effects;
    // The mixer loads its decoders at their first use, which two threads must not do at the same time.
    std::mutex decoding;
    std::unique_ptr<EffectLoader> loader = std::make_unique<EffectLoader>();
    unsigned lastNumber = 0;
    std::vector<unsigned> numbers = std::vector<unsigned>(channelCount);

    void freeMusic() {
        if (music) Mix_FreeMusic(music);
        music = nullptr;
        musicPath.clear();
    }
    bool loadMusic(const std::string& path) {
        if (!open) return false;
        if (music && path == musicPath) return true;
        // Comes before the read, which overwrites the bytes that the old piece still uses. If
        // loading then fails, no music is left and the next call tries again.
        freeMusic();
        if (!Files::shared()->read(path, musicBytes)) return false;
        std::lock_guard<std::mutex> lock(decoding);
        music = Mix_LoadMUS_RW(SDL_RWFromConstMem(musicBytes.data(), static_cast<int>(musicBytes.size())), 1);
        if (music)
            musicPath = path;
        else
            log::warning("cannot play %s: %s", path.c_str(), Mix_GetError());
        return music != nullptr;
    }
    // Returns the future for a path without decoding anything. The map is used only by the thread
    // that calls the engine; the loader gets copies of the futures.
    Effect effect(const std::string& path) {
        Effect& effect = effects[path];
        if (!effect.valid()) effect = std::async(std::launch::deferred, [this, path] { return decode(path); }).share();
        return effect;
    }
    // Runs on the loader thread or inside `playEffect`. Reading the file needs no lock. The bytes
    // can be local, because the chunk holds the decoded sound.
    Mix_Chunk* decode(const std::string& path) {
        std::string bytes;
        if (!Files::shared()->read(path, bytes)) return nullptr;
        std::lock_guard<std::mutex> lock(decoding);
        Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
        if (!chunk) log::warning("cannot play %s: %s", path.c_str(), Mix_GetError());
        return chunk;
    }
    void freeEffects() {
        // Joins the thread first, so that no decoding runs during the loop. An effect that nobody
        // waited for reports `deferred` instead of `ready`; it is skipped, since `get` would
        // decode it just to free it.
        loader = nullptr;
        for (const auto& [path, effect] : effects) {
            const bool isDecoded = effect.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
            if (isDecoded && effect.get()) Mix_FreeChunk(effect.get());
        }
    }
};

AudioEngine* AudioEngine::sharedEngine() {
    if (!s_instance) s_instance = new AudioEngine;
    return s_instance;
}

void AudioEngine::end() {
    delete s_instance;
    s_instance = nullptr;
}

AudioEngine::AudioEngine() : m_state(new State) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    // If opening fails, the subsystem is closed again here, because the destructor returns early
    // when `open` is false.
    m_state->open = Mix_OpenAudio(MIX_DEFAULT_FREQUENCY, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
    if (m_state->open)
        Mix_AllocateChannels(channelCount);
    else
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

AudioEngine::~AudioEngine() {
    if (!m_state->open) return;
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    m_state->freeMusic();
    m_state->freeEffects();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioEngine::preloadBackgroundMusic(const std::string& path) {
    // Only one piece can be loaded, so keep the current one, also while it is paused.
    if (m_state->open && !Mix_PlayingMusic()) m_state->loadMusic(path);
}

void AudioEngine::playBackgroundMusic(const std::string& path, bool loop) {
    if (!m_state->open) return;
    Mix_HaltMusic();
    // For music the number counts plays, so 1 is once; for effects it counts repeats, so 0 is
    // once. In both, -1 loops without end.
    if (m_state->loadMusic(path)) Mix_PlayMusic(m_state->music, loop ? -1 : 1);
    setBackgroundMusicVolume(m_state->musicVolume);
}

void AudioEngine::stopBackgroundMusic() {
    if (m_state->open) Mix_HaltMusic();
}

void AudioEngine::pauseBackgroundMusic() {
    if (m_state->open) Mix_PauseMusic();
}

void AudioEngine::resumeBackgroundMusic() {
    if (m_state->open) Mix_ResumeMusic();
}

// The mixer reports paused music as playing, so the pause is tested separately.
bool AudioEngine::isBackgroundMusicPlaying() const { return m_state->open && Mix_PlayingMusic() && !Mix_PausedMusic(); }

void AudioEngine::setBackgroundMusicVolume(float volume) {
    m_state->musicVolume = std::clamp(volume, 0.0f, 1.0f);
    if (m_state->open) Mix_VolumeMusic(toVolume(volume));
}

float AudioEngine::getBackgroundMusicVolume() const { return m_state->musicVolume; }

void AudioEngine::preloadEffect(const std::string& path) {
    if (m_state->open) m_state->loader->add(m_state->effect(path));
}

unsigned AudioEngine::playEffect(const std::string& path, bool loop) {
    // Decodes here if no thread has begun, or waits for the loader if it is busy with this effect.
    // The result is null for a missing or damaged file.
    Mix_Chunk* chunk = m_state->open ? m_state->effect(path).get() : nullptr;
    // Channel -1 asks for any free channel. If all are busy the result is -1, and the effect is
    // not played.
    int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    Mix_Volume(channel, toVolume(m_state->effectsVolume));
    // Skips 0 when the counter overflows, as 0 means failure.
    if (++m_state->lastNumber == 0) ++m_state->lastNumber;
    // Replaces the number of the effect that used this channel before. If effect 5 has ended on
    // channel 2 and effect 9 now plays there, `stopEffect(5)` finds nothing and effect 9 goes on.
    return m_state->numbers[static_cast<std::size_t>(channel)] = m_state->lastNumber;
}

void AudioEngine::stopEffect(unsigned number) {
    auto found = std::find(m_state->numbers.begin(), m_state->numbers.end(), number);
    // Unused channels hold 0, so 0 must not be taken for a match. Without a sound device all
    // entries are 0, and the mixer is not called.
    if (number != 0 && found != m_state->numbers.end()) Mix_HaltChannel(static_cast<int>(found - m_state->numbers.begin()));
}

void AudioEngine::stopAllEffects() {
    if (m_state->open) Mix_HaltChannel(-1);
}

void AudioEngine::pauseAllEffects() {
    if (m_state->open) Mix_Pause(-1);
}

void AudioEngine::resumeAllEffects() {
    if (m_state->open) Mix_Resume(-1);
}

void AudioEngine::setEffectsVolume(float volume) {
    m_state->effectsVolume = std::clamp(volume, 0.0f, 1.0f);
    if (m_state->open) Mix_Volume(-1, toVolume(volume));
}

float AudioEngine::getEffectsVolume() const { return m_state->effectsVolume; }

}

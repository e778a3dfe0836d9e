#include "engine/device/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <map>
#include <vector>

#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace engine {

namespace {
constexpr int channelCount = 32;
AudioEngine* s_instance = nullptr;

int toVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME); }
}

struct AudioEngine::State {
    bool open = false;
    float musicVolume = 1, effectsVolume = 1;
    std::string musicPath, musicBytes;
    Mix_Music* music = nullptr;
    // Loaded effects by path. A file that is missing or cannot be read has a null entry, so that it is looked for only once.
    std::map<std::string, Mix_Chunk*> effects;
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
        freeMusic();
        if (!Files::shared()->read(path, musicBytes)) return false;
        music = Mix_LoadMUS_RW(SDL_RWFromConstMem(musicBytes.data(), static_cast<int>(musicBytes.size())), 1);
        if (music)
            musicPath = path;
        else
            log::warning("cannot play %s: %s", path.c_str(), Mix_GetError());
        return music != nullptr;
    }
    Mix_Chunk* loadEffect(const std::string& path) {
        if (!open) return nullptr;
        auto known = effects.find(path);
        if (known != effects.end()) return known->second;
        std::string bytes;
        Mix_Chunk* chunk = nullptr;
        if (Files::shared()->read(path, bytes)) {
            chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
            if (!chunk) log::warning("cannot play %s: %s", path.c_str(), Mix_GetError());
        }
        return effects[path] = chunk;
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
    for (auto& entry : m_state->effects)
        if (entry.second) Mix_FreeChunk(entry.second);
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

bool AudioEngine::isBackgroundMusicPlaying() const { return m_state->open && Mix_PlayingMusic() && !Mix_PausedMusic(); }

void AudioEngine::setBackgroundMusicVolume(float volume) {
    m_state->musicVolume = std::clamp(volume, 0.0f, 1.0f);
    if (m_state->open) Mix_VolumeMusic(toVolume(volume));
}

float AudioEngine::getBackgroundMusicVolume() const { return m_state->musicVolume; }

void AudioEngine::preloadEffect(const std::string& path) { m_state->loadEffect(path); }

unsigned AudioEngine::playEffect(const std::string& path, bool loop) {
    Mix_Chunk* chunk = m_state->loadEffect(path);
    int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    Mix_Volume(channel, toVolume(m_state->effectsVolume));
    if (++m_state->lastNumber == 0) ++m_state->lastNumber;
    return m_state->numbers[static_cast<std::size_t>(channel)] = m_state->lastNumber;
}

void AudioEngine::stopEffect(unsigned number) {
    auto found = std::find(m_state->numbers.begin(), m_state->numbers.end(), number);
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

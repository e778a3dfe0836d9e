#pragma once

#include <memory>
#include <string>

namespace engine {

/// Plays music and sound effects. Nothing is played if there is no sound device or the file is missing.
class AudioEngine {
public:
    static AudioEngine* sharedEngine();
    static void end();

    void preloadBackgroundMusic(const std::string& path);
    /// Replaces the current music.
    void playBackgroundMusic(const std::string& path, bool loop = true);
    void stopBackgroundMusic();
    void pauseBackgroundMusic();
    void resumeBackgroundMusic();
    bool isBackgroundMusicPlaying() const;
    void setBackgroundMusicVolume(float volume);
    float getBackgroundMusicVolume() const;

    /// Decodes the effect on another thread. An effect that is played earlier is decoded at once.
    void preloadEffect(const std::string& path);
    /// Plays a sound effect. Returns an id for `stopEffect`, or 0 if the effect cannot be played.
    unsigned playEffect(const std::string& path, bool loop = false);
    void stopEffect(unsigned number);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    void setEffectsVolume(float volume);
    float getEffectsVolume() const;

private:
    AudioEngine();
    ~AudioEngine();
    struct State;
    std::unique_ptr<State> m_state;
};

}

#pragma once

#include <memory>
#include <string>

namespace engine {

/// Music and effects. Without a sound device, or for a missing file, all calls are quiet.
class AudioEngine {
public:
    static AudioEngine* sharedEngine();
    static void end();

    void preloadBackgroundMusic(const std::string& path);
    /// Replaces what plays.
    void playBackgroundMusic(const std::string& path, bool loop = true);
    void stopBackgroundMusic();
    void pauseBackgroundMusic();
    void resumeBackgroundMusic();
    bool isBackgroundMusicPlaying() const;
    void setBackgroundMusicVolume(float volume);
    float getBackgroundMusicVolume() const;

    void preloadEffect(const std::string& path);
    /// The effect's number, 0 when it does not play.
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

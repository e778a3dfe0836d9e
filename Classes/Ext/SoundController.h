#pragma once

#include <deque>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Plays music and sound effects by name, unless the player has switched them off.
class SoundController : public Object {
public:
    static SoundController* sharedSound();
    bool init();
    void update(float seconds) override;

    void playBGMusic(const std::string& name);
    void stopAllMusic();
    void playEffects(const std::string& name);
    void loadMusicByName(const std::string& name);
    void loadEffectByName(const std::string& name);
    void setMusicVolume(float volume);
    void setEffectsVolume(float volume);
    /// Returns the name of the latest music, even if it is not playing.
    std::string getBG_NAME() const { return m_music; }
    void setBG_NAME(const std::string& name) { m_music = name; }
    static std::string getMusicFileName(const std::string& name);
    static std::string getEffectFileName(const std::string& name);

private:
    std::string m_music;
    std::deque<std::string> m_preload;
};

}

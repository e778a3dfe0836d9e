#pragma once

#include <deque>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Plays music and effects by name, as far as the player wants to hear them.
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
    /// The music that plays, or would play when switched on.
    std::string getBG_NAME() const { return m_music; }
    void setBG_NAME(const std::string& name) { m_music = name; }
    static std::string getMusicFileName(const std::string& name);
    static std::string getEffectFileName(const std::string& name);

private:
    std::string m_music;
    std::deque<std::string> m_preload;
};

}

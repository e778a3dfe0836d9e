/*
 * Plays music and sound effects through the engine's shared audio player, and builds the file
 * paths from short names. The first call of `sharedSound` creates the controller, and `init` fills
 * a queue of effects that `update` then loads one at a time. The player's settings are checked
 * when a sound is about to be played, not when it is loaded, so sounds that are switched off are
 * still loaded.
 */
#include "Classes/Ext/SoundController.h"

#include "Classes/Ext/Shorthand.h"
#include "engine/device/Audio.h"

namespace game {

namespace {
constexpr float volume = 0.9f;

// Sound effects that are needed soon after the start of the game. One of them is loaded in each frame, so that no frame takes long.
const char* const s_preloaded[] = {
    "city_mithril",      "city_iron",       "city_wood",      "city_farm",       "harvest_mithril", "harvest_iron",   "harvest_wood",
    "harvest_farm",      "harvest_soldier", "city_train",     "city_building",   "city_market",     "city_hospital",  "city_military",
    "city_wishing",      "city_walls",      "city_turret",    "city_watchtower", "city_blacksmith", "city_details",   "city_fortress",
    "city_hall",         "city_depot",      "city_embassy",   "city_college",    "city_drill",      "city_chariot",   "city_range",
    "city_stable",       "city_barrack",    "city_castle",    "city_complete",   "city_build",      "city_click",     "ui_guide",
    "guide_begin",       "world_cloud",     "world_space",    "world_atcbutton", "world_monster",   "world_attack",   "world_march",
    "ui_confirm",        "ui_cancle",       "ui_reward",      "ui_levelup",      "ui_collect",      "harvest_light",  "ui_drafting",
    "ui_roulette",       "ui_shuffle",      "ui_loteryrwd",   "ui_putdown",      "ui_scroll",       "ui_jewel",       "ui_putonequipment",
    "harvest_equipment", "ui_blacksmith",   "ui_slide",       "ui_foodreward",   "ui_woodreward",   "harvest_bowman", "harvest_cavalryman",
    "harvest_infantry",  "harvest_chariot", "ui_buildfinish", "ui_back",         "ui_open",         "ui_page",        "ui_delete",
    "ui_titles"};

// Sound counts as switched on until the player's choice has been stored, because `true` is the
// default for a missing key.
bool isOn(const char* key) { return defaults()->getBoolForKey(key, true); }
}

SoundController* SoundController::sharedSound() {
    static SoundController* instance = nullptr;
    if (!instance) {
        // The pointer is set before `init` runs, so a call of `sharedSound` during `init` gets
        // this same object instead of creating a second one.
        instance = new SoundController;
        instance->init();
    }
    return instance;
}

bool SoundController::init() {
    m_preload.assign(std::begin(s_preloaded), std::end(s_preloaded));
    scheduler()->scheduleUpdate(this);
    // Buttons know only this function, not the controller. Their sounds therefore pass through
    // `playEffects` and obey the setting for effects.
    Button::setSoundPlayer([](const std::string& name) { sharedSound()->playEffects(name); });
    loadMusicByName("m_field");
    setMusicVolume(volume);
    setEffectsVolume(volume);
    return true;
}

void SoundController::update(float) {
    // The timer is removed in the first call that finds the queue empty, which is one call after
    // the last effect was loaded. This check also protects `front` and `pop_front`, which must not
    // be called on an empty queue.
    if (m_preload.empty()) {
        scheduler()->unscheduleUpdate(this);
        return;
    }
    loadEffectByName(m_preload.front());
    m_preload.pop_front();
}

std::string SoundController::getMusicFileName(const std::string& name) { return "sounds/background/" + name + ".ogg"; }
std::string SoundController::getEffectFileName(const std::string& name) { return "sounds/effects/" + name + ".ogg"; }

void SoundController::loadMusicByName(const std::string& name) {
    AudioEngine::sharedEngine()->preloadBackgroundMusic(getMusicFileName(name));
}
void SoundController::loadEffectByName(const std::string& name) { AudioEngine::sharedEngine()->preloadEffect(getEffectFileName(name)); }

void SoundController::playBGMusic(const std::string& name) {
    // The name is stored even if music is switched off, so `m_music` holds the piece that was
    // requested last, whether or not it is playing.
    m_music = name;
    if (isOn("isBGMusicOn")) AudioEngine::sharedEngine()->playBackgroundMusic(getMusicFileName(name), true);
}

void SoundController::stopAllMusic() { AudioEngine::sharedEngine()->stopBackgroundMusic(); }

void SoundController::playEffects(const std::string& name) {
    // An empty name means no sound. Without the check, it would lead to the path
    // "sounds/effects/.ogg".
    if (!name.empty() && isOn("isEffectOn")) AudioEngine::sharedEngine()->playEffect(getEffectFileName(name));
}

void SoundController::setMusicVolume(float value) { AudioEngine::sharedEngine()->setBackgroundMusicVolume(value); }
void SoundController::setEffectsVolume(float value) { AudioEngine::sharedEngine()->setEffectsVolume(value); }

}

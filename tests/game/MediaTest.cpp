/*
 * Checks how sprites, sprite sheets, particle effects and background music behave when a name is
 * unknown, a sheet is loaded twice or music is switched off. The tests call the static loaders and
 * shared controllers directly and use the scene and clock helpers that the fixture inherits from
 * Stage. Loaded sheets, particle data and sound settings outlive a single call, so the order of
 * steps within a test matters: loading comes before release, and initParticle() before the first
 * effect that must exist.
 */
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "engine/device/Audio.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

class Media : public Stage {
protected:
    ~Media() override {
        // Runs even when a test ends early, so music that a test switched off does not stay off
        // for the next one.
        for (const char* key : {"isBGMusicOn", "isEffectOn"}) defaults()->setBoolForKey(key, true);
    }
};

TEST_F(Media, MissingPicturesAreNeverNull) {
    CCLoadSprite::loadCommonResource();
    EXPECT_EQ(CCLoadSprite::createSprite("unknown.png")->getContentSize(), Size(2, 2));
    EXPECT_EQ(CCLoadSprite::createSprite("unknown.png", true, CCLoadSpriteType_GOODS)->getSpriteFrame(),
              CCLoadSprite::getSF("no_iconFlag.png"));
    EXPECT_EQ(CCLoadSprite::getSF("unknown.png"), nullptr);
    EXPECT_GT(CCLoadSprite::createScale9Sprite("panel.png")->getContentSize().width, 10);
}

TEST_F(Media, SceneLoadsAndReleasesItsSpriteSheets) {
    const std::string sheet = "Vek_Imperial/Vek_Imperial_29.plist";
    CCLoadSprite::loadResourceBySceneId(1, nullptr);
    EXPECT_TRUE(FrameCache::shared()->isSheetLoaded(sheet));
    CCLoadSprite::releaseResourceBySceneId(1, nullptr);
    EXPECT_FALSE(FrameCache::shared()->isSheetLoaded(sheet));
    for (int sceneId : {0, 2, 5, 11, 987, 1234}) CCLoadSprite::loadResourceBySceneId(sceneId, nullptr);
    Dictionary* battle = Dictionary::create();
    battle->setInteger(100000, "pveSceneId");
    for (int sceneId : {0, 2, 5, 11, 987}) CCLoadSprite::loadResourceBySceneId(sceneId, battle);

    int calls = 0;
    CCLoadSprite::doLoadResourceAsync(IMPERIAL_PATH, Callback::create([&](Object*) { ++calls; }), 31);
    EXPECT_TRUE(runUntil([&] { return calls > 0; }, 100000));
    // No frame runs between this call and the check, so the second call must be made before
    // doLoadResourceAsync() returns.
    CCLoadSprite::doLoadResourceAsync(IMPERIAL_PATH, Callback::create([&](Object*) { ++calls; }), 31);
    EXPECT_EQ(calls, 2) << "the callback runs at once if the sheet is already loaded";
}

TEST_F(Media, UnknownParticleNamesGiveTheDefaultEffect) {
    // No effect exists before initParticle(), not even the default one.
    EXPECT_FALSE(ParticleController::createParticle("click", {5, 5}));
    ParticleController::initParticle();
    ParticleSystem* click = ParticleController::createParticle("click", {5, 5}, 7);
    ASSERT_TRUE(click);
    EXPECT_EQ(click->getPosition(), Point(5, 5));
    EXPECT_EQ(click->getTotalParticles(), 7u);
    ParticleSystem* other = ParticleController::createParticle("unknown", {5, 5});
    ASSERT_TRUE(other);
    // The default effect ignores the requested place and stays at the origin.
    EXPECT_EQ(other->getPosition(), Point());
    EXPECT_FALSE(ParticleController::createFightingParticle("unknown", 1, {}, true));
    ParticleSystem* short_ = ParticleController::createFightingParticle("click", 0.5f, {5, 5}, true);
    scene()->addChild(short_);
    // Nothing here removes the effect, so it must end and leave the scene by itself.
    seconds(5);
    EXPECT_EQ(scene()->getChildrenCount(), 0u);
}

TEST_F(Media, MusicNameIsKeptWhileMusicIsOff) {
    SoundController* sound = SoundController::sharedSound();
    defaults()->setBoolForKey("isBGMusicOn", false);
    sound->playBGMusic("m_city");
    EXPECT_FALSE(AudioEngine::sharedEngine()->isBackgroundMusicPlaying());
    EXPECT_EQ(sound->getBG_NAME(), "m_city");
    defaults()->setBoolForKey("isBGMusicOn", true);
    sound->playBGMusic(sound->getBG_NAME());
    EXPECT_TRUE(AudioEngine::sharedEngine()->isBackgroundMusicPlaying());
    sound->stopAllMusic();
    EXPECT_FALSE(AudioEngine::sharedEngine()->isBackgroundMusicPlaying());
}

}
}

#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Kinds of images. `GOODS` stands for the icons of items, some of which are in a pack that the game downloads. `DEFAULT` stands for all
/// other images.
enum CCLoadSpriteType { CCLoadSpriteType_DEFAULT = 0, CCLoadSpriteType_GOODS = 1 };

/// Creates sprites by the name of their image. Also loads and releases sprite sheets, which contain the images.
class CCLoadSprite {
public:
    /// Like `getSF`, but returns a white image of 2 × 2 points instead of null.
    static SpriteFrame* loadResource(const std::string& frameName);
    /// Returns the image with this name, or null if it has not been loaded.
    static SpriteFrame* getSF(const std::string& frameName);
    static Sprite* createSprite(const std::string& frameName);
    /// Creates a sprite with this image. If the image is missing, the sprite shows the "no icon" image with `useFallback`, and a tiny white
    /// square without.
    static Sprite* createSprite(const std::string& frameName, bool useFallback, CCLoadSpriteType type = CCLoadSpriteType_DEFAULT);
    static NineSlice* createScale9Sprite(const std::string& frameName);

    // Functions that load and release numbered sprite sheets. If `load` is false, the sheet is released
    static void doLoadResource(const char* pattern, int number);
    static void doReleaseResource(const char* pattern, int number);
    static void doResourceByPathIndex(const std::string& pattern, int number, bool load);
    static void doResourceByVekCommonIndex(int number, bool load);
    static void doResourceByVekImperialIndex(int number, bool load);
    static void doResourceByVekGeneralIndex(int number, bool load);
    static void doResourceByWorldIndex(int number, bool load);
    /// These three functions do nothing, because the game has no such sprite sheets.
    static void doResourceByCommonIndex(int /*number*/, bool /*load*/) {}
    static void doResourceByImperialIndex(int /*number*/, bool /*load*/) {}
    static void doResourceByGeneralIndex(int /*number*/, bool /*load*/) {}
    /// Loads a sprite sheet on another thread, then runs `done` on the main thread. If the sheet is already loaded, `done` runs at once.
    /// `done` also runs if the sheet cannot be read, so that the scene can go on without it.
    static void doLoadResourceAsync(const char* pattern, Callback* done, int number);

    static void loadCommonResource();
    /// Reads the sprite sheets of a scene on worker threads, so that loading them later is fast.
    static void prepareScene(int sceneId);
    static void loadResourceBySceneId(int sceneId, Dictionary* battle);
    static void releaseResourceBySceneId(int sceneId, Dictionary* battle);
    static void releaseCommonResourceForBattle() {}
    static void releaseDynamicResourceByName(const std::string& pack);
    static void releaseDynamicResourceByType(CCLoadSpriteType type);
};

constexpr const char* COMMON_PATH = "Vek_Common/Vek_Common_%d.plist";
constexpr const char* IMPERIAL_PATH = "Vek_Imperial/Vek_Imperial_%d.plist";
constexpr const char* GENERAL_PATH = "Vek_General/Vek_General_%d.plist";
constexpr const char* WORLD_PATH = "World/World_%d.plist";
constexpr const char* LOADING_PATH = "Loading/Loading_%d.plist";
constexpr const char* BATTLE_PATH = "Battle/Battle_%d.plist";
constexpr const char* PVE_PATH = "PVE/PVE_%d.plist";

}

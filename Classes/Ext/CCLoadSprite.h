#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Kinds of pictures that have a downloaded pack of their own.
enum CCLoadSpriteType { CCLoadSpriteType_DEFAULT = 0, CCLoadSpriteType_GOODS = 1 };

/// Makes sprites by frame name, and loads and releases the numbered sheets that screens ask for.
class CCLoadSprite {
public:
    /// Never null: a missing picture is a white 2 × 2 one.
    static SpriteFrame* loadResource(const std::string& frameName);
    /// Null when missing.
    static SpriteFrame* getSF(const std::string& frameName);
    static Sprite* createSprite(const std::string& frameName);
    /// With the fallback, a missing picture becomes the "no icon" sign.
    static Sprite* createSprite(const std::string& frameName, bool useFallback, CCLoadSpriteType type = CCLoadSpriteType_DEFAULT);
    static NineSlice* createScale9Sprite(const std::string& frameName);

    // Sheets, by pattern or set and number; `load` false releases
    static void doLoadResource(const char* pattern, int number);
    static void doReleaseResource(const char* pattern, int number);
    static void doResourceByPathIndex(const std::string& pattern, int number, bool load);
    static void doResourceByVekCommonIndex(int number, bool load);
    static void doResourceByVekImperialIndex(int number, bool load);
    static void doResourceByVekGeneralIndex(int number, bool load);
    static void doResourceByWorldIndex(int number, bool load);
    /// Sets that hold nothing, though screens name them.
    static void doResourceByCommonIndex(int /*number*/, bool /*load*/) {}
    static void doResourceByImperialIndex(int /*number*/, bool /*load*/) {}
    static void doResourceByGeneralIndex(int /*number*/, bool /*load*/) {}
    /// Calls back on the main thread, at once for a loaded sheet. Also for one that cannot be read: the scene goes on without.
    static void doLoadResourceAsync(const char* pattern, Callback* done, int number);

    static void loadCommonResource();
    /// Lets workers read the common sheets and those of a scene, so that loading them later costs little.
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

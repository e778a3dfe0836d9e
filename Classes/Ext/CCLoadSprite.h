#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Kinds of images. The item icons (`GOODS`) are in a downloaded pack of their own.
enum CCLoadSpriteType { CCLoadSpriteType_DEFAULT = 0, CCLoadSpriteType_GOODS = 1 };

/// Creates sprites by frame name, and loads and releases numbered sprite sheets.
class CCLoadSprite {
public:
    /// Never null: returns a white frame of 2 × 2 points if the image is missing.
    static SpriteFrame* loadResource(const std::string& frameName);
    /// Null if the frame is missing.
    static SpriteFrame* getSF(const std::string& frameName);
    static Sprite* createSprite(const std::string& frameName);
    /// With `useFallback`, shows the "no icon" image if the frame is missing.
    static Sprite* createSprite(const std::string& frameName, bool useFallback, CCLoadSpriteType type = CCLoadSpriteType_DEFAULT);
    static NineSlice* createScale9Sprite(const std::string& frameName);

    // Loading and releasing sprite sheets, by file name pattern or set, and number. `load` = false releases the sheet
    static void doLoadResource(const char* pattern, int number);
    static void doReleaseResource(const char* pattern, int number);
    static void doResourceByPathIndex(const std::string& pattern, int number, bool load);
    static void doResourceByVekCommonIndex(int number, bool load);
    static void doResourceByVekImperialIndex(int number, bool load);
    static void doResourceByVekGeneralIndex(int number, bool load);
    static void doResourceByWorldIndex(int number, bool load);
    /// These functions do nothing, since their sets contain no sheets. Screens call them nevertheless.
    static void doResourceByCommonIndex(int /*number*/, bool /*load*/) {}
    static void doResourceByImperialIndex(int /*number*/, bool /*load*/) {}
    static void doResourceByGeneralIndex(int /*number*/, bool /*load*/) {}
    /// Runs `done` on the main thread, at once if the sheet is already loaded. `done` also runs if the sheet cannot be read, so that the
    /// scene can go on without it.
    static void doLoadResourceAsync(const char* pattern, Callback* done, int number);

    static void loadCommonResource();
    /// Reads the common sheets and those of a scene on worker threads, so that loading them later is fast.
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

/*
 * Turns scene numbers into lists of numbered sprite sheets, loads and releases these through
 * `FrameCache`, and builds sprites from the images in them. `sheetsOfScene` is the common source
 * for preparing, loading and releasing a scene, so a sheet added there takes part in all three.
 * Sheets are addressed by a name pattern and a number, which `sheetName` joins into a file name.
 * Images are then found by their own name, whichever sheet they came from, so the sheet has to be
 * loaded before a sprite is created. Item icons can also come from a downloaded pack.
 */
#include "Classes/Ext/CCLoadSprite.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/webPictures/ImageLoadAsync.h"
#include "Classes/app/updates/DynamicResourceController.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Files.h"

namespace game {

namespace {
// This image is looked up like any other. If its sheet is not loaded either, `loadResource` falls
// back to the white image.
constexpr const char* noIcon = "no_iconFlag.png";

DynamicResourceController* packs() { return DynamicResourceController::getInstance(); }

// Puts the number into the pattern: `IMPERIAL_PATH` with 12 gives
// "Vek_Imperial/Vek_Imperial_12.plist". A pattern without `%d` is returned as it is, because
// `snprintf` ignores surplus arguments. Names longer than 255 characters are cut off.
std::string sheetName(const char* pattern, int number) {
    char name[256];
    std::snprintf(name, sizeof name, pattern, number);
    return name;
}

// Keeps only the pointer to the pattern, so the pattern must outlive the entry. String literals
// do.
struct Sheet {
    const char* pattern;
    int number;
};

// Sprite sheets that are loaded for all scenes. The sheets 200 to 203 and 205 are among them because they contain soldiers, which appear on
// screens of many features.
constexpr Sheet commonSheets[] = {{COMMON_PATH, 1},   {COMMON_PATH, 9},   {COMMON_PATH, 200}, {COMMON_PATH, 201}, {COMMON_PATH, 202},
                                  {COMMON_PATH, 203}, {COMMON_PATH, 205}, {COMMON_PATH, 207}, {COMMON_PATH, 505}, {GENERAL_PATH, 100}};

// Has two results: numbered sheets are returned, while names of soldiers are appended to
// `soldiers`, because their sheets are addressed by name. For example, a skill of value 7 gives
// sheet 1007, and a background of value 3 gives the sheets 31 and 32.
std::vector<Sheet> sheetsOfBattle(Dictionary* battle, std::vector<std::string>& soldiers) {
    std::vector<Sheet> sheets;
    for (const std::string& key : battle->keys()) {
        int value = battle->intForKey(key);
        // Compares only the first five characters, so a key such as "skill2" matches, too.
        if (key.compare(0, 5, "skill") == 0)
            sheets.push_back({BATTLE_PATH, value + 1000});
        else if (key == "bg")
            sheets.insert(sheets.end(), {{BATTLE_PATH, value * 10 + 1}, {BATTLE_PATH, value * 10 + 2}});
        else if (key == "soldier" && battle->arrayForKey(key))
            for (unsigned i = 0; i < battle->arrayForKey(key)->count(); ++i) soldiers.push_back(battle->arrayForKey(key)->stringAt(i));
    }
    return sheets;
}

// `battle` may be null, and several scenes then get a different list. Only scene 2 with a battle
// fills `soldiers`. The result for the city depends on the current `cityStyle`, so loading and
// releasing match only while the style stays the same.
std::vector<Sheet> sheetsOfScene(int sceneId, Dictionary* battle, std::vector<std::string>& soldiers) {
    switch (sceneId) {
        case 0: return battle ? std::vector<Sheet>{{LOADING_PATH, 4}, {LOADING_PATH, 5}} : std::vector<Sheet>{{LOADING_PATH, 2}};
        case 1:
        case 10: {
            std::vector<Sheet> sheets;
            int style = data()->cityStyle * 10;
            // With style 2, this gives the sheets 21 and 23 to 27. Number 22 holds the buildings
            // and is handled separately.
            for (int i = 1; i <= 7; ++i)
                if (i != 2) sheets.push_back({IMPERIAL_PATH, style + i});
            for (int number : {0, 29, 31, 32}) sheets.push_back({IMPERIAL_PATH, number});
            sheets.push_back({COMMON_PATH, 515});  // icons of the buildings, for the screens that open over the city
            return sheets;
        }
        case 2: return battle ? sheetsOfBattle(battle, soldiers) : std::vector<Sheet>{{BATTLE_PATH, 1}};
        case 5: {
            if (!battle) return {{PVE_PATH, 3}};
            // Each PVE scene has two consecutive sheets: `pveSceneId` 100001 gives 21 and 22.
            const int first = (battle->intForKey("pveSceneId") - 99999) * 10 + 1;
            return {{PVE_PATH, first}, {PVE_PATH, first + 1}};
        }
        case 11: return battle ? std::vector<Sheet>{} : std::vector<Sheet>{{WORLD_PATH, 1}, {WORLD_PATH, 2}, {WORLD_PATH, 4}};
        case 987: return {{"General/General_%d.plist", 1}};
        default: return {};
    }
}

// A scene may list sheets that the package does not contain, so check that the file exists.
void addSheet(const std::string& name) {
    // The file system is asked only about sheets that are not loaded yet.
    if (!FrameCache::shared()->isSheetLoaded(name) && Files::shared()->isFileExist(name)) FrameCache::shared()->addSheet(name);
}
}

SpriteFrame* CCLoadSprite::getSF(const std::string& frameName) { return FrameCache::shared()->frameByName(frameName); }

// An empty name also gives the white image, but without a warning in the log.
SpriteFrame* CCLoadSprite::loadResource(const std::string& frameName) {
    SpriteFrame* frame = getSF(frameName);
    if (!frame && !frameName.empty()) log::warning("missing picture %s", frameName.c_str());
    return frame ? frame : FrameCache::shared()->whiteFrame();
}

Sprite* CCLoadSprite::createSprite(const std::string& frameName) { return Sprite::createWithSpriteFrame(loadResource(frameName)); }

Sprite* CCLoadSprite::createSprite(const std::string& frameName, bool useFallback, CCLoadSpriteType type) {
    // The pack is requested only when an item icon is really missing. The icon is looked up again
    // below, so that it is used if the pack has supplied it by then.
    if (useFallback && type == CCLoadSpriteType_GOODS && !getSF(frameName) && packs()->checkGoodsResource())
        packs()->loadNameTypeResource("goods", false);
    return createSprite(useFallback && !getSF(frameName) ? noIcon : frameName);
}

NineSlice* CCLoadSprite::createScale9Sprite(const std::string& frameName) {
    return NineSlice::createWithSpriteFrame(loadResource(frameName));
}

// A null pattern is ignored, here and in `doReleaseResource`.
void CCLoadSprite::doLoadResource(const char* pattern, int number) {
    if (pattern) addSheet(sheetName(pattern, number));
}

void CCLoadSprite::doReleaseResource(const char* pattern, int number) {
    if (pattern) FrameCache::shared()->releaseSheet(sheetName(pattern, number));
}

void CCLoadSprite::doResourceByPathIndex(const std::string& pattern, int number, bool load) {
    if (load)
        doLoadResource(pattern.c_str(), number);
    else
        doReleaseResource(pattern.c_str(), number);
}

void CCLoadSprite::doResourceByVekCommonIndex(int number, bool load) { doResourceByPathIndex(COMMON_PATH, number, load); }
void CCLoadSprite::doResourceByVekImperialIndex(int number, bool load) { doResourceByPathIndex(IMPERIAL_PATH, number, load); }
void CCLoadSprite::doResourceByVekGeneralIndex(int number, bool load) { doResourceByPathIndex(GENERAL_PATH, number, load); }
void CCLoadSprite::doResourceByWorldIndex(int number, bool load) { doResourceByPathIndex(WORLD_PATH, number, load); }

void CCLoadSprite::doLoadResourceAsync(const char* pattern, Callback* done, int number) {
    const Ref<ImageLoadAsync> load = adopt(new ImageLoadAsync);
    load->setSuccessCallback(done);
    load->setPlistPath(sheetName(pattern, number));
    // The lambda holds its own reference to `load`, which keeps the object alive after this
    // function has returned. It ignores the success flag, so the callback is run after a failure,
    // too.
    FrameCache::shared()->addSheetAsync(load->getPlistPath(), [load](bool) { load->addImageCallback(); });
}

void CCLoadSprite::loadCommonResource() {
    for (const Sheet& sheet : commonSheets) doLoadResource(sheet.pattern, sheet.number);
}

// Passes no battle, so `soldiers` stays empty and scene 2 gets only its general sheet.
void CCLoadSprite::prepareScene(int sceneId) {
    std::vector<std::string> soldiers;
    std::vector<Sheet> sheets = sheetsOfScene(sceneId, nullptr, soldiers);
    if (sceneId == 1) {
        // Also read the sheets of the cloud transition, the buildings, the soldiers and the particles. They are needed soon, but
        // `sheetsOfScene` omits them, because other classes load and release them.
        const int buildings = data()->cityStyle * 10 + 2;
        sheets.insert(sheets.end(),
                      {{COMMON_PATH, 519}, {IMPERIAL_PATH, buildings}, {"Battle/Battle_soldier_%d.plist", 1}, {"World/Particle.plist", 0}});
    }
    // The world map (scene 11) loads two further sheets when it opens, so read them, too. One of them contains the marching soldiers.
    if (sceneId == 11) sheets.insert(sheets.end(), {{COMMON_PATH, 520}, {"Battle/Battle_soldier_%d.plist", 1}});
    // The common sheets come last, so the sheets of the scene itself are requested first.
    sheets.insert(sheets.end(), std::begin(commonSheets), std::end(commonSheets));
    for (const Sheet& sheet : sheets) {
        const std::string name = sheetName(sheet.pattern, sheet.number);
        if (Files::shared()->isFileExist(name)) FrameCache::shared()->addSheetAsync(name, [](bool) {});
    }
}

// The first loop must run before the second, because evaluating its range fills `soldiers`.
void CCLoadSprite::loadResourceBySceneId(int sceneId, Dictionary* battle) {
    std::vector<std::string> soldiers;
    for (const Sheet& sheet : sheetsOfScene(sceneId, battle, soldiers)) doLoadResource(sheet.pattern, sheet.number);
    for (const std::string& name : soldiers) addSheet("Battle/Battle_" + name + ".plist");
}

// Expects the same scene and battle data as `loadResourceBySceneId`, since the list of sheets is
// computed anew and not remembered.
void CCLoadSprite::releaseResourceBySceneId(int sceneId, Dictionary* battle) {
    std::vector<std::string> soldiers;
    for (const Sheet& sheet : sheetsOfScene(sceneId, battle, soldiers)) doReleaseResource(sheet.pattern, sheet.number);
    for (const std::string& name : soldiers) FrameCache::shared()->releaseSheet("Battle/Battle_" + name + ".plist");
    // Also release the sheet of the buildings. `sheetsOfScene` omits this sheet, because the city loads it itself.
    if (sceneId == 1 || sceneId == 10) doReleaseResource(IMPERIAL_PATH, data()->cityStyle * 10 + 2);
    FrameCache::shared()->removeUnused();
}

// The flag `true` releases the pack, whereas `createSprite` passes `false` to load it.
void CCLoadSprite::releaseDynamicResourceByName(const std::string& pack) { packs()->loadNameTypeResource(pack, true); }

// Only item icons have a pack, so the call has no effect for `DEFAULT`.
void CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType type) {
    if (type == CCLoadSpriteType_GOODS) releaseDynamicResourceByName("goods");
}

}

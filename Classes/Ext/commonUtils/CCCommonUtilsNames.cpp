/*
 * Turns ids and codes into names, image files and colours. Data for resources, item qualities and
 * queues is in constant arrays indexed by code, which small helper functions read after a range
 * check; other properties come from the static tables through `getPropById`. Unknown codes mostly
 * give an empty string or a neutral default, so callers can pass on server values unchecked. The
 * last functions deal with the players' pictures and with colour conversion.
 */
#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/account/UploadImageController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/pictureNames.h"
#include "Classes/model/rules/buildings.h"

// Functions that return names, images and colours for ids and codes.

namespace game {

namespace {

// One row for each resource. The first three fields are text keys that still have to go through
// `lang`; the last two are image files.
struct ResourceLook {
    const char *name, *production, *worldProduction, *button, *icon;
};

// Texts and images of the resources. The index is the resource code. The image files for stone are called "silver".
constexpr ResourceLook s_resources[] = {
    {texts::wood, texts::sawmill, texts::woodInWorld, "button_wood.png", "icon_wood.png"},
    {texts::food, texts::farm, texts::foodInWorld, "button_food.png", "icon_food.png"},
    {texts::iron, texts::ironMine, texts::ironInWorld, "button_iron.png", "icon_iron.png"},
    {texts::stone, texts::quarry, texts::stoneInWorld, "button_silver.png", "icon_silver.png"},
    {texts::silver, texts::silverMine, "", "ui_money.png", "ui_money.png"},
    {texts::gold, texts::goldSource, "", "icon_gold.png", "icon_gold.png"},
};

// The member pointer chooses the column, so one range check serves all three text functions. An
// empty key, as silver and gold have for the world map, gives "" without a lookup.
std::string textOf(int type, const char* ResourceLook::*field) {
    if (type < 0 || type > 5 || !*(s_resources[type].*field)) return "";
    return lang(s_resources[type].*field);
}

// The look of one item quality; `name` is a text key, not the final text.
struct Quality {
    Color3 color;
    const char *name, *background;
};

const Quality s_qualities[] = {
    {{227, 227, 227}, texts::commonQuality, "item_bg_white.png"},   {{36, 255, 0}, texts::fineQuality, "item_bg_green.png"},
    {{0, 132, 255}, texts::rareQuality, "item_bg_blue.png"},        {{246, 0, 255}, texts::epicQuality, "item_bg_purple.png"},
    {{255, 138, 0}, texts::legendaryQuality, "item_bg_orange.png"}, {{255, 210, 0}, texts::goldenQuality, "item_bg_gold.png"},
    {{255, 0, 0}, texts::mythicQuality, "item_bg_white.png"},
};

// Returns null outside 0 to 6, and the callers then choose their own default. The limit has to
// change together with the array.
const Quality* quality(int number) { return number >= 0 && number <= 6 ? &s_qualities[number] : nullptr; }

// The look of one kind of queue. `name` is a text key, or "" if the queue has no name; `order` is
// its place when queues are sorted.
struct QueueLook {
    const char* name;
    int order;
    const char* icon;
};

// The index is the queue type, so a new row belongs at the end: inserting one would shift all
// types after it. Types from 13 on have neither a name nor a place of their own.
constexpr QueueLook s_queues[] = {
    {"103650", 1, "building_icon.png"},
    {"103652", 4, "force_icon.png"},
    {"", 10, "force_icon.png"},
    {"", 11, "force_icon.png"},
    {"", 12, "force_icon.png"},
    {"103655", 8, "fort_icon.png"},
    {"103653", 5, "hospital_icon.png"},
    {"103654", 6, "affairs_icon.png"},
    {"103651", 2, "march_icon.png"},
    {"103656", 3, "science_icon.png"},
    {"103668", 9, "affairs_icon.png"},
    {"103656", 13, "science_icon.png"},
    {"103656", 14, "science_icon.png"},
    {"", 0, "march_icon.png"},
    {"", 0, "march_icon.png"},
    {"", 0, "march_icon.png"},
    {"", 0, "jijie.png"},
    {"", 0, "march_icon.png"},
    {"", 0, "tile_pop_icon23.png"},
    {"", 0, "tile_pop_icon25.png"},
    {"", 0, "tile_pop_icon24.png"},
    {"", 0, "territory_destroy.png"},
    {"", 0, "tile_pop_icon27.png"},
};

// The limit 22 is the last index of the array and has to grow with it.
const QueueLook* queue(int type) { return type >= 0 && type <= 22 ? &s_queues[type] : nullptr; }

}

std::string CCCommonUtils::getPropById(const std::string& id, const std::string& attribute) {
    Dictionary* row = CCRapidXMLParser::getInstance()->getObjectByKey(id);
    // An unknown id gives "", just like an empty attribute, so callers cannot tell the two apart.
    return row ? row->stringForKey(attribute) : "";
}

std::string CCCommonUtils::getNameById(const std::string& id) { return lang(getPropById(id, "name")); }

// The ending is added in any case, so an unknown id gives ".png" here and "_bust.png" below, not
// an empty string.
std::string CCCommonUtils::getIcon(const std::string& id) { return getPropById(id, "icon") + ".png"; }
std::string CCCommonUtils::getGeneralBustPicById(const std::string& id) { return getPropById(id, "icon") + "_bust.png"; }

std::string CCCommonUtils::getArmyTypeDescByArmyId(const std::string& id) {
    switch (text::toInt(getPropById(id, "arm"))) {
        case 1: return lang(texts::infantry);
        case 2: return "骑兵";
        case 3: return lang(texts::archers);
        case 4: return "炮兵";
        case 101: return "火箭";
        default: return "";
    }
}

std::string CCCommonUtils::getResourceNameByType(int type) { return textOf(type, &ResourceLook::name); }
std::string CCCommonUtils::getResourceProductByType(int type) { return textOf(type, &ResourceLook::production); }
std::string CCCommonUtils::getWorldResourceProductByType(int type) { return textOf(type, &ResourceLook::worldProduction); }

std::string CCCommonUtils::getResourceIconByType(int type) {
    // Codes above 5 are not consecutive, so they are in a map and not in the array of resources.
    static const std::map<int, const char*> others{
        {6, "item_068.png"}, {10, "item_069.png"}, {11, "Contribution_icon1.png"}, {12, "item409.png"}};
    if (type >= 0 && type <= 5) return s_resources[type].button;
    auto other = others.find(type);
    return other == others.end() ? "" : other->second;
}

std::string CCCommonUtils::getResourceIcon1ByType(int type) { return type >= 0 && type <= 5 ? s_resources[type].icon : ""; }

std::string CCCommonUtils::getShowResIconByWorldType(int type) {
    // World types are numbered differently from the resource codes above, so don't use one in
    // place of the other. Some types share an image: 0 and 5, and also 2 and 4.
    static const char* const icons[] = {"item_030.png", "item_037.png", "item_034.png", "item_032.png",
                                        "item_034.png", "item_030.png", "item_068.png", "item_069.png"};
    return type >= 0 && type <= 7 ? icons[type] : "";
}

Color3 CCCommonUtils::getItemColor(int number) { return quality(number) ? quality(number)->color : WHITE; }
std::string CCCommonUtils::getColorName(int number) { return quality(number) ? lang(quality(number)->name) : ""; }
std::string CCCommonUtils::getToolBgByColor(int number) { return quality(number) ? quality(number)->background : "item_bg_white.png"; }

std::string CCCommonUtils::getQueueNameByType(int type) { return queue(type) && *queue(type)->name ? lang(queue(type)->name) : ""; }
// An unknown type gives 0, the same as a known queue without a place in the order.
int CCCommonUtils::getQueueSortByType(int type) { return queue(type) ? queue(type)->order : 0; }
std::string CCCommonUtils::getQueueIconByType(int type) { return queue(type) ? queue(type)->icon : ""; }

int CCCommonUtils::getQueueTypeByBuildType(int buildingType) { return rules::queueIn(buildingType); }

Sprite* CCCommonUtils::getRomanSprite(int number) {
    // Any number other than 1, 2 or 3 gets the last image.
    return CCLoadSprite::createSprite(number == 1   ? "lv_shuzi_yi.png"
                                      : number == 2 ? "lv_shuzi_er.png"
                                      : number == 3 ? "lv_shuzi_san.png"
                                                    : "lv_shuzi_si.png");
}

std::string CCCommonUtils::getPicByIndex(int index, bool flag) { return flag ? flagName(index) : portraitName(index); }

// Reverses `getPicByIndex` by trying each index. Flags count from 1 to `flagCount`, portraits from
// 0 to `portraitCount - 1`. The result is at least 1: portrait 0 and unknown names both give 1, so
// a result of 1 does not prove that the name was found.
int CCCommonUtils::getIndexByPic(const std::string& name, bool flag) {
    int first = flag ? 1 : 0, last = flag ? flagCount : portraitCount - 1;
    for (int index = first; index <= last; ++index)
        if (getPicByIndex(index, flag) == name) return std::max(1, index);
    return 1;
}

std::string CCCommonUtils::getCustomPicUrl(const std::string& userId, int version) {
    if (userId.empty()) return "";
    // The folder is named after the last six characters of the id: "123456789" is in "456789".
    // Shorter ids are used whole.
    const std::string folder = userId.size() > 6 ? userId.substr(userId.size() - 6) : userId;
    // The version is part of the hashed text, so each new upload with a higher version gets a
    // different address. For version 2 of that id, the text is "123456789_2".
    return Settings::get("pictures") + "zeb/img/" + folder + "/" + MD5(userId + "_" + std::to_string(version)).toString() + ".jpg";
}

bool CCCommonUtils::isUseCustomPic(int version) {
    // Both conditions must hold: the version is in the range from 1 to 999999, and the upload flag
    // is not 0.
    return version >= 1 && version <= 999999 && UploadImageController::shared()->getUploadImageFlag() != 0;
}

void CCCommonUtils::onUploadPhoto(const std::string& userId, int choice, int flag) {
    CCDevice::onUploadPhoto(text::toInt(userId), choice, flag);
}

// Expects the hue in degrees, and saturation and brightness from 0 to 1; larger values could
// exceed the range of a colour byte. A negative hue gives black.
Color3 CCCommonUtils::covertHSBToRGB(float hue, float saturation, float brightness) {
    if (hue < 0) return BLACK;
    const auto channel = [&](float offset) {
        // Each channel runs the same curve with a different offset on a circle of six sectors.
        // `share` tells how much of the saturation is taken away from the channel. For hue 120
        // with full saturation and brightness, the sectors are 1, 5 and 3, the shares 1, 0 and 1,
        // and the colour is (0, 255, 0).
        const float sector = std::fmod(offset + hue / 60, 6.0f);
        const float share = std::clamp(std::min(sector, 4 - sector), 0.0f, 1.0f);
        return static_cast<std::uint8_t>(std::floor(brightness * (1 - saturation * share) * 255));
    };
    return {channel(5), channel(3), channel(1)};
}

}

#pragma once

#include <cstdint>
#include <ctime>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class ButtonNode;
class CCLabelZD;

/// Helper functions for all screens and controllers. Each topic has its own source file in `commonUtils`.
class CCCommonUtils {
public:
    using ButtonNode = game::ButtonNode;

    // Languages: codes such as "zh_TW" in texts and files, small numbers (marks) on the wire
    /// Returns the language that the player has chosen, or else the device's language.
    static std::string getLanguage();
    /// Returns the number of a language code. An empty code means the player's language; an unknown one gives 0 (English).
    static int getLanguageMark(const std::string& code);
    static std::string getLangeuageByMark(int mark);
    /// These three functions return the text id of the language's name, the name itself, and the image file of its flag.
    static std::string getLanguageFNByLocalSN2(const std::string& code);
    static std::string getLanguageFNByLocalSN(const std::string& code);
    static std::string getLanguageIconByLocalSN(const std::string& code);
    /// Returns true if the screen's diagonal is at least seven inches.
    static bool isAdriodPad();

    // Numbers and times as text
    static std::string getResourceStr(std::int64_t value);
    /// Returns the short player id that screens show: the lower 32 bits of the id, in hexadecimal.
    static std::string Uid4CltShow(const std::string& userId);
    static std::string timeStampToUTCDate(std::int64_t seconds);
    static std::string timeStampToDate(std::int64_t seconds);
    static std::string timeStampToDHM(std::int64_t seconds);
    static std::string timeStampToYMD(std::int64_t seconds);
    static std::string timeStampToHour(std::int64_t seconds);
    static std::string timeStampToMD(std::int64_t seconds);
    /// Returns days ("3d"), hours and minutes ("2h:15m"), or minutes, but at least one minute.
    static std::string changeTimeAddUnit(int seconds);
    static std::string getTimeDescByTimeNumber(int minutes);
    static std::string timeLeftToCountDown(int seconds, const std::string& separator = ":");

    // Texts and dictionaries
    /// `first` and `count` are in characters, not bytes.
    static std::string subStrByUtf8(const std::string& text, int first, int count);
    /// Appends the parts of the text to `pieces`. Each character of `separators` is a separator; empty parts are dropped.
    static void splitString(const std::string& text, const std::string& separators, std::vector<std::string>& pieces);
    static std::vector<std::string> splitString(const std::string& text, const std::string& separators);
    /// Splits at each occurrence of the whole `separator`, and keeps empty parts.
    static Array* split(const std::string& text, const std::string& separator);
    /// Replaces all occurrences in place. Inserted text is not searched again.
    static void StringReplace(std::string& text, const std::string& pattern, const std::string& replacement);
    static std::string replaceString(std::string text, const std::string& pattern, const std::string& replacement);
    static std::string dealGMMailMsgChangeLine(const std::string& text);
    /// Never null: returns an empty dictionary if the object is not a dictionary.
    static Dictionary* castDict(Object* object);

    // Alliance names
    static int getValidCharCount(const std::string& text);
    /// Returns 0 for a valid name, 1 for a wrong length, 2 for a space at the start or end, 3 for a forbidden character, 4 for fewer than
    /// four letters and digits.
    static int checkAliNameForWrongType(const std::string& name);
    static int checkAliAbbrForWrongType(const std::string& abbreviation);

    // Rows of the static tables
    static std::string getPropById(const std::string& id, const std::string& attribute);
    static std::string getNameById(const std::string& id);
    static std::string getIcon(const std::string& id);
    static std::string getGeneralPicById(const std::string& id) { return getIcon(id); }
    static std::string getGeneralBustPicById(const std::string& id);
    static std::string getArmyTypeDescByArmyId(const std::string& id);

    // Codes to names, pictures and colours
    static std::string getResourceNameByType(int type);
    static std::string getResourceProductByType(int type);
    static std::string getWorldResourceProductByType(int type);
    /// These two functions return the image file of a resource's icon: the first one that of the larger icon, the second one that of the
    /// plain icon.
    static std::string getResourceIconByType(int type);
    static std::string getResourceIcon1ByType(int type);
    static std::string getShowResIconByWorldType(int type);
    static Color3 getItemColor(int quality);
    static std::string getColorName(int quality);
    static std::string getToolBgByColor(int quality);
    static std::string getQueueNameByType(int type);
    static int getQueueSortByType(int type);
    static std::string getQueueIconByType(int type);
    /// Returns −1 for buildings without a queue of their own.
    static int getQueueTypeByBuildType(int buildingType);
    static Sprite* getRomanSprite(int number);
    static std::string getPicByIndex(int index, bool flag = false);
    static int getIndexByPic(const std::string& name, bool flag = false);
    static std::string getCustomPicUrl(const std::string& userId, int version);
    static bool isUseCustomPic(int version);
    /// Lets the player choose and upload a portrait.
    static void onUploadPhoto(const std::string& userId, int choice, int flag);
    /// `hue` is in degrees; `saturation` and `brightness` range from 0 to 1.
    static Color3 covertHSBToRGB(float hue, float saturation, float brightness);

    // Items
    static void createGoodsIcon(int itemId, Node* parent, Size size, CCLabelZD* count = nullptr, CCLabelZD* name = nullptr,
                                CCLabelZD* description = nullptr);
    static void addNewNumLabel(int itemId, Node* parent, Size size);
    static int getGoldBuyItem(int itemId);
    static Array* getTypeArray(int subType);
    static bool isEquip(int itemId) { return itemId >= 1000000 && itemId <= 1999999; }

    // Notices
    /// Shows the text in a dialog with one button, except during the tutorial. The result codes of requests are shown to the player in this
    /// way.
    static void flyText(const std::string& text, Color3 color = {}, float duration = 0.5f);
    static void flyTextOnParent(const std::string& text, Node* parent, Point position, Color3 color);
    static void flyUiResText(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize);
    /// Shows a short note that appears over the screen and closes by itself.
    static void flyHint(const std::string& icon, const std::string& title, const std::string& text, float = 3, float = 0, bool = false,
                        int = 0);
    static void flyHintWithDefault(const std::string& icon, const std::string& title, const std::string& text, float = 3, float = 0);
    /// Shows a banner with scrolling text, for announcements by the server and the kingdom; see LuaController::addSystemUpdate.
    static void flySystemUpdateHint(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon);
    /// Requests help about a table row, or general help if `rowId` is empty. No help desk is connected yet: at most, the shell receives the
    /// player's id, name and level.
    static void showHelpShiftFAQ(const std::string& rowId = "");

    // Buttons, sprites, backgrounds
    static void setButtonTitle(Button* button, const std::string& title);
    static void setButtonTitleColor(Button* button, Color3 color);
    static void setButtonTitlePoint(Button* button, Point point);
    static void setButtonSprite(Button* button, const std::string& frameName);
    /// Scales a sprite down that is wider or higher than `maximum` points. With `force`, also scales a smaller one up.
    static Sprite* setSpriteMaxSize(Sprite* sprite, float maximum, bool force = false);
    static void setSpriteGray(Sprite* sprite, bool gray);
    /// Creates a `FilterSprite` with these settings. Null if the frame is missing.
    static Sprite* addFilterSprite(const std::string& frameName, Color3 color, float brightness, float contrast, float saturation);
    /// Plays frames 1 to `count` of the pattern in an endless loop.
    static void makeEffectSpr(Sprite* sprite, const std::string& pattern, int count, float delay, int first = 0);
    /// Plays the frames once, after `startDelay` seconds, and stays on the last one.
    static void makeOnceEffectSpr(Sprite* sprite, const std::string& pattern, int count, float startDelay, float delay);
    /// Repeats the frames 1 to `split` several times, plays the remaining frames once, pauses, and starts again. The number of repeats and
    /// the pause are random for each sprite.
    static void makeTwoAnimatSpr(Sprite* sprite, const std::string& pattern, int count, int split, float delay, int first = 0);
    /// Fills the area from `origin` up to `width` and `height`, or up to the window's edges, with tiles of the image.
    static Node* addViewBg(Node* parent, const std::string& frameName, bool wholeWindow, Point origin, float width, float height);
    /// Adds a column of tiles at `left` and a mirrored one at `right`. If `stretchWidth` is above 0, the tiles are stretched to this width.
    static Node* addViewBgPairs(Node* parent, const std::string& frameName, Point left, Point right, float width, float height,
                                float stretchWidth);

    // Intersections
    /// Returns the intersection of the line from `a` to `b` with the first segment, in the order of `segments`, that it crosses; (−1, −1)
    /// if there is none. Each pair of points in `segments` is the start and end of one segment. Touching a segment does not count.
    static Point getCrossPoint(const std::vector<Point>& segments, Point a, Point b);
    /// Like `getCrossPoint`, but returns the intersections with all segments, in their order.
    static std::vector<Point> getCrossPoints(const std::vector<Point>& segments, Point a, Point b);

    // Prices and switches
    static int getResGlodGapByType(int amount, int gold);
    static int getHaojiaoGlodGapByType(int count, int gold);
    static bool isEnoughResourceByType(int type, int amount);
    static int getCurResourceByType(int type);
    static bool isLackOfGold(int price);
    static float getResourceLoadByType(int type);
    static bool isPushNotify(int kind);
    static bool isServerCrossOpen() { return true; }
    static void recordStep(const std::string& step);

    // The player's state as received from the server; these functions are defined next to the reply handlers
    /// Applies one of the numbered steps that copy the player's state into the model. Features register functions for these steps, see
    /// `EnterInitStep`.
    static void initOperation(int step, Dictionary* state);
    /// Applies all steps but the last at once, to reload the whole state.
    static void parseData(Dictionary* state);
    /// Clears the parts of the model to which the steps only add entries, so that no old entries remain.
    static void resetData(Dictionary* state);
    static void initWorld(Dictionary* state);
    static void initLord(Dictionary* state);
    static void initPlayerInfo(Dictionary* state);
    static void initConfigData(Dictionary* state);
    static void initMonthLyCards(Dictionary* state);
    static void initExchange(Dictionary* state);
    static void initFBShare(Dictionary* state);
    /// Applies the server's answer to a purchase to the model. False if the answer's status is unknown.
    static bool payParseData(Dictionary* result);
    /// Returns whether the server has enabled the experimental feature of this name.
    static bool isTestPlatformAndServer(const std::string& name);

    // Effects of research, offices, items and VIP on the player
    static void initEffect(Dictionary* data);
    static void initEffectState(Dictionary* data);
    static void initStatus(Dictionary* data);
    static float getEffectValueByNum(int id, bool all = true);
    static float getVipEffectValueByNum(int id);
    static float getTerritoryEffectValueByNum(int id);
    static float getTerritoryNegativeEffectValueByNum(int id);
    static float getOfficerValueByNum(int id);
    static bool hasSpeedEffect(int id);
    static int getSpeedEffectTime(int id);
    static int getToolType2ByEffectId(int id);
    /// Returns the bonus on the output of this resource, as a fraction: 0.1 for 10 %.
    static float getResourceAddByType(int type);
    static float getDigResourceAddByType(int type);
    static float getArmyPropEffectNum(int soldierType, int kind);
    static int getNormalPray();
    static int getIronPray();
    /// Returns the price in gold for skipping this many seconds of a job. `kind` is 1 for building, 2 for training, 3 for research, 4 for
    /// healing, 5 for traps.
    static int getGoldByTime(int seconds, int kind);
    static int getResGlodByType(int resourceType, int amount);
    static void getCureArmyCostGoldCnt(int& food, int& wood, int& iron, int& stone, int& seconds, int& gold, int& resourceGold);
};

/// Returns the total value of an effect from all its sources. The rules in `Classes/model/rules` take this function as a parameter, to read
/// the player's effects.
inline float effectValue(int id) { return CCCommonUtils::getEffectValueByNum(id); }

}

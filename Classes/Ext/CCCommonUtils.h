#pragma once

#include <cstdint>
#include <ctime>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class ButtonNode;
class CCLabelZD;

/// What all screens and controllers share, in one header; each topic has a source file of its own.
class CCCommonUtils {
public:
    using ButtonNode = game::ButtonNode;

    // Languages: codes such as "zh_TW" in texts and files, small numbers (marks) on the wire
    /// The player's choice, else the device's language.
    static std::string getLanguage();
    /// An empty code stands for the player's language; 0, English, for unknown ones.
    static int getLanguageMark(const std::string& code);
    static std::string getLangeuageByMark(int mark);
    /// The text id of the language's name; the name itself; its flag.
    static std::string getLanguageFNByLocalSN2(const std::string& code);
    static std::string getLanguageFNByLocalSN(const std::string& code);
    static std::string getLanguageIconByLocalSN(const std::string& code);
    /// Seven inches or more across.
    static bool isAdriodPad();

    // Numbers and times as text
    static std::string getResourceStr(std::int64_t value);
    /// The short player id that screens show.
    static std::string Uid4CltShow(const std::string& userId);
    static std::string timeStampToUTCDate(std::int64_t seconds);
    static std::string timeStampToDate(std::int64_t seconds);
    static std::string timeStampToDHM(std::int64_t seconds);
    static std::string timeStampToYMD(std::int64_t seconds);
    static std::string timeStampToHour(std::int64_t seconds);
    static std::string timeStampToMD(std::int64_t seconds);
    /// The largest unit only: "3d".
    static std::string changeTimeAddUnit(int seconds);
    static std::string getTimeDescByTimeNumber(int minutes);
    static std::string timeLeftToCountDown(int seconds, const std::string& separator = ":");

    // Texts and dictionaries
    /// By characters, not bytes.
    static std::string subStrByUtf8(const std::string& text, int first, int count);
    /// Adds the pieces to the list; every character separates, and empty pieces are dropped.
    static void splitString(const std::string& text, const std::string& separators, std::vector<std::string>& pieces);
    static std::vector<std::string> splitString(const std::string& text, const std::string& separators);
    /// Keeps empty pieces; the whole text separates.
    static Array* split(const std::string& text, const std::string& separator);
    /// In place; what was put in is not searched again.
    static void StringReplace(std::string& text, const std::string& pattern, const std::string& replacement);
    static std::string replaceString(std::string text, const std::string& pattern, const std::string& replacement);
    static std::string dealGMMailMsgChangeLine(const std::string& text);
    /// Never null: what is no dictionary gives an empty one.
    static Dictionary* castDict(Object* object);

    // Alliance names
    static int getValidCharCount(const std::string& text);
    /// 0 is fine; 1 length, 2 a space at an end, 3 a wrong character, 4 too few letters.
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
    /// The larger and the plain icon.
    static std::string getResourceIconByType(int type);
    static std::string getResourceIcon1ByType(int type);
    static std::string getShowResIconByWorldType(int type);
    static Color3 getItemColor(int quality);
    static std::string getColorName(int quality);
    static std::string getToolBgByColor(int quality);
    static std::string getQueueNameByType(int type);
    static int getQueueSortByType(int type);
    static std::string getQueueIconByType(int type);
    /// −1 for buildings without a queue of their own.
    static int getQueueTypeByBuildType(int buildingType);
    static Sprite* getRomanSprite(int number);
    static std::string getPicByIndex(int index, bool flag = false);
    static int getIndexByPic(const std::string& name, bool flag = false);
    static std::string getCustomPicUrl(const std::string& userId, int version);
    static bool isUseCustomPic(int version);
    /// Lets the player choose and upload a portrait.
    static void onUploadPhoto(const std::string& userId, int choice, int flag);
    /// Hue in degrees, the others from 0 to 1.
    static Color3 covertHSBToRGB(float hue, float saturation, float brightness);

    // Items
    static void createGoodsIcon(int itemId, Node* parent, Size size, CCLabelZD* count = nullptr, CCLabelZD* name = nullptr,
                                CCLabelZD* description = nullptr);
    static void addNewNumLabel(int itemId, Node* parent, Size size);
    static int getGoldBuyItem(int itemId);
    static Array* getTypeArray(int subType);
    static bool isEquip(int itemId) { return itemId >= 1000000 && itemId <= 1999999; }

    // Notices
    /// A dialog with one button; quiet while the tutorial runs. This is how result codes reach the player.
    static void flyText(const std::string& text, Color3 color = {}, float duration = 0.5f);
    static void flyTextOnParent(const std::string& text, Node* parent, Point position, Color3 color);
    static void flyUiResText(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize);
    /// A short note that floats in and out.
    static void flyHint(const std::string& icon, const std::string& title, const std::string& text, float = 3, float = 0, bool = false,
                        int = 0);
    static void flyHintWithDefault(const std::string& icon, const std::string& title, const std::string& text, float = 3, float = 0);
    /// A strip that rolls its text over the window, for news of the server and the kingdom; see LuaController::addSystemUpdate.
    static void flySystemUpdateHint(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon);
    /// Asks for help about a row of the tables, or for help at all. There is no help desk yet: the shell only hears who asks.
    static void showHelpShiftFAQ(const std::string& rowId = "");

    // Buttons, sprites, backgrounds
    static void setButtonTitle(Button* button, const std::string& title);
    static void setButtonTitleColor(Button* button, Color3 color);
    static void setButtonTitlePoint(Button* button, Point point);
    static void setButtonSprite(Button* button, const std::string& frameName);
    /// Makes it fit; with `force` a small sprite grows too.
    static Sprite* setSpriteMaxSize(Sprite* sprite, float maximum, bool force = false);
    static void setSpriteGray(Sprite* sprite, bool gray);
    /// Tinted and filtered, see FilterSprite; null for a missing frame.
    static Sprite* addFilterSprite(const std::string& frameName, Color3 color, float brightness, float contrast, float saturation);
    /// Plays the frames named by the pattern, counted from 1, for ever.
    static void makeEffectSpr(Sprite* sprite, const std::string& pattern, int count, float delay, int first = 0);
    /// Plays them once and stays on the last.
    static void makeOnceEffectSpr(Sprite* sprite, const std::string& pattern, int count, float startDelay, float delay);
    /// The frames up to `split` some times over, the others once, a pause, and again; each sprite in its own rhythm.
    static void makeTwoAnimatSpr(Sprite* sprite, const std::string& pattern, int count, int split, float delay, int first = 0);
    /// Tiles of the picture from the origin up to width and height, or over the whole window.
    static Node* addViewBg(Node* parent, const std::string& frameName, bool wholeWindow, Point origin, float width, float height);
    /// A column of tiles at the left point and its mirror image at the right one; a width above 0 stretches the tiles.
    static Node* addViewBgPairs(Node* parent, const std::string& frameName, Point left, Point right, float width, float height,
                                float stretchWidth);

    // Crossings
    /// Where the way from a to b first crosses one of the segments, given by pairs of points; (−1, −1) where it crosses none.
    /// Touching is not crossing.
    static Point getCrossPoint(const std::vector<Point>& segments, Point a, Point b);
    /// Each crossing, in the order of the segments.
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

    // The player's state from the server, defined beside the reply handlers
    /// Applies one step of the player's state; features enter their part themselves, see EnterInitStep.
    static void initOperation(int step, Dictionary* state);
    /// Loads the state anew: all steps but the last, at once.
    static void parseData(Dictionary* state);
    /// Forgets what the steps only add to.
    static void resetData(Dictionary* state);
    static void initWorld(Dictionary* state);
    static void initLord(Dictionary* state);
    static void initPlayerInfo(Dictionary* state);
    static void initConfigData(Dictionary* state);
    static void initMonthLyCards(Dictionary* state);
    static void initExchange(Dictionary* state);
    static void initFBShare(Dictionary* state);
    /// Brings the server's word on a purchase into the model; false for a status that is not known.
    static bool payParseData(Dictionary* result);
    /// Whether the server has switched something on trial on.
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
    /// A share to add to the output of this resource.
    static float getResourceAddByType(int type);
    static float getDigResourceAddByType(int type);
    static float getArmyPropEffectNum(int soldierType, int kind);
    static int getNormalPray();
    static int getIronPray();
    /// Gold that buys these seconds: kind 1 building, 2 training, 3 research, 4 healing, 5 traps.
    static int getGoldByTime(int seconds, int kind);
    static int getResGlodByType(int resourceType, int amount);
    static void getCureArmyCostGoldCnt(int& food, int& wood, int& iron, int& stone, int& seconds, int& gold, int& resourceGold);
};

/// An effect from all its sources. The rules in `Classes/model/rules` ask for the player's effects by this function.
inline float effectValue(int id) { return CCCommonUtils::getEffectValueByNum(id); }

}

#pragma once

#include <cstdint>
#include <ctime>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class ButtonNode;
class CCLabelZD;

/// Functions that many screens and controllers use. Most of them are defined in the folder `commonUtils`, with one file for each topic.
class CCCommonUtils {
public:
    using ButtonNode = game::ButtonNode;

    // Functions for languages. Texts and files identify a language by a code such as "zh_TW", server messages by a small number
    /// Returns the code of the language that the player has chosen, or else of the device's language.
    static std::string getLanguage();
    /// Returns the number that server messages use for this language code. An empty code means the player's language. For an unknown code,
    /// returns 0 (English).
    static int getLanguageMark(const std::string& code);
    static std::string getLangeuageByMark(int mark);
    /// `getLanguageFNByLocalSN2` returns the text id of the language's name, `getLanguageFNByLocalSN` the name itself, and
    /// `getLanguageIconByLocalSN` the image file of the language's flag.
    static std::string getLanguageFNByLocalSN2(const std::string& code);
    static std::string getLanguageFNByLocalSN(const std::string& code);
    static std::string getLanguageIconByLocalSN(const std::string& code);
    /// Returns true if the screen's diagonal is at least seven inches.
    static bool isAdriodPad();

    // Functions that convert numbers and times to text
    static std::string getResourceStr(std::int64_t value);
    /// Returns a player's id in the short form that screens show: its lower 32 bits in hexadecimal.
    static std::string Uid4CltShow(const std::string& userId);
    static std::string timeStampToUTCDate(std::int64_t seconds);
    static std::string timeStampToDate(std::int64_t seconds);
    static std::string timeStampToDHM(std::int64_t seconds);
    static std::string timeStampToYMD(std::int64_t seconds);
    static std::string timeStampToHour(std::int64_t seconds);
    static std::string timeStampToMD(std::int64_t seconds);
    /// Returns a duration as text: in days ("3d"), below one day in hours and minutes ("2h:15m"), below one hour in minutes. The shortest
    /// duration is one minute.
    static std::string changeTimeAddUnit(int seconds);
    static std::string getTimeDescByTimeNumber(int minutes);
    static std::string timeLeftToCountDown(int seconds, const std::string& separator = ":");

    // Functions for texts and dictionaries
    /// Returns a part of a UTF-8 text. `first` and `count` are in characters, not bytes.
    static std::string subStrByUtf8(const std::string& text, int first, int count);
    /// Splits the text, and appends the parts to `pieces`. Each character of `separators` is a separator. Empty parts are dropped.
    static void splitString(const std::string& text, const std::string& separators, std::vector<std::string>& pieces);
    static std::vector<std::string> splitString(const std::string& text, const std::string& separators);
    /// Splits the text at each occurrence of `separator`, which can be several characters long. Empty parts are kept.
    static Array* split(const std::string& text, const std::string& separator);
    /// Replaces all occurrences of `pattern` in `text`. The inserted text is not searched again.
    static void StringReplace(std::string& text, const std::string& pattern, const std::string& replacement);
    static std::string replaceString(std::string text, const std::string& pattern, const std::string& replacement);
    static std::string dealGMMailMsgChangeLine(const std::string& text);
    /// Returns the object as a dictionary. If the object is null or not a dictionary, returns an empty one.
    static Dictionary* castDict(Object* object);

    // Functions that check the names of alliances
    static int getValidCharCount(const std::string& text);
    /// Checks the name of an alliance. Returns 0 for a valid name, 1 for a wrong length, 2 for a space at the start or end, 3 for a
    /// forbidden character, 4 for fewer than four letters and digits.
    static int checkAliNameForWrongType(const std::string& name);
    static int checkAliAbbrForWrongType(const std::string& abbreviation);

    // Functions that read the static tables, by the id of a row
    static std::string getPropById(const std::string& id, const std::string& attribute);
    static std::string getNameById(const std::string& id);
    static std::string getIcon(const std::string& id);
    static std::string getGeneralPicById(const std::string& id) { return getIcon(id); }
    static std::string getGeneralBustPicById(const std::string& id);
    static std::string getArmyTypeDescByArmyId(const std::string& id);

    // Functions that return names, images and colours, for example of resources, item qualities and queues
    static std::string getResourceNameByType(int type);
    static std::string getResourceProductByType(int type);
    static std::string getWorldResourceProductByType(int type);
    /// `getResourceIconByType` and `getResourceIcon1ByType` return the image file of a resource's icon. The first function also knows some
    /// rewards that are no resources.
    static std::string getResourceIconByType(int type);
    static std::string getResourceIcon1ByType(int type);
    static std::string getShowResIconByWorldType(int type);
    static Color3 getItemColor(int quality);
    static std::string getColorName(int quality);
    static std::string getToolBgByColor(int quality);
    static std::string getQueueNameByType(int type);
    static int getQueueSortByType(int type);
    static std::string getQueueIconByType(int type);
    /// Returns the type of the queue in which buildings of this type do their jobs. Returns −1 for buildings without a queue.
    static int getQueueTypeByBuildType(int buildingType);
    static Sprite* getRomanSprite(int number);
    static std::string getPicByIndex(int index, bool flag = false);
    static int getIndexByPic(const std::string& name, bool flag = false);
    static std::string getCustomPicUrl(const std::string& userId, int version);
    static bool isUseCustomPic(int version);
    /// Lets the player choose a photo. "MSG_GetHeadImgUrl" is posted with its path.
    static void onUploadPhoto(const std::string& userId, int choice, int flag);
    /// Converts a colour from hue, saturation and brightness to RGB. `hue` is in degrees; `saturation` and `brightness` range from 0 to 1.
    static Color3 covertHSBToRGB(float hue, float saturation, float brightness);

    // Functions for items
    static void createGoodsIcon(int itemId, Node* parent, Size size, CCLabelZD* count = nullptr, CCLabelZD* name = nullptr,
                                CCLabelZD* description = nullptr);
    static void addNewNumLabel(int itemId, Node* parent, Size size);
    static int getGoldBuyItem(int itemId);
    static Array* getTypeArray(int subType);
    static bool isEquip(int itemId) { return itemId >= 1000000 && itemId <= 1999999; }

    // Functions that show notices to the player
    /// Shows the text in a dialog with one button. Does nothing under the tutorial's overlay.
    static void flyText(const std::string& text, Color3 color = {}, float duration = 0.5f);
    static void flyTextOnParent(const std::string& text, Node* parent, Point position, Color3 color);
    static void flyUiResText(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize);
    /// Shows a short note that appears over the screen and closes by itself.
    static void flyHint(const std::string& icon, const std::string& title, const std::string& text, float = 3, float = 0, bool = false,
                        int = 0);
    static void flyHintWithDefault(const std::string& icon, const std::string& title, const std::string& text, float = 3, float = 0);
    /// Shows an announcement as a scrolling text. `FlySystemUpdateHint::create` explains the parameters.
    static void flySystemUpdateHint(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon);
    /// Sends the player's id, name and level to the shell when the player asks for help. No help page opens, because no help desk is
    /// connected. Nothing is sent if this row has a "help_id".
    static void showHelpShiftFAQ(const std::string& rowId = "");

    // Functions that change the look of buttons, sprites and backgrounds
    /// Sets the title for all states. The font size stays as the layout sets it, so that neighbouring buttons look alike. If the text can
    /// be too long for the button, use `fitButtonTitle`.
    static void setButtonTitle(Button* button, const std::string& title);
    static void setButtonTitleColor(Button* button, Color3 color);
    static void setButtonTitlePoint(Button* button, Point point);
    static void setButtonSprite(Button* button, const std::string& frameName);
    /// Scales the sprite down if it is wider or higher than `maximum` points. With `force`, a smaller sprite is scaled up to this size.
    static Sprite* setSpriteMaxSize(Sprite* sprite, float maximum, bool force = false);
    static void setSpriteGray(Sprite* sprite, bool gray);
    /// Creates a `FilterSprite`, which changes the colours of its image. Returns null if the image is missing.
    static Sprite* addFilterSprite(const std::string& frameName, Color3 color, float brightness, float contrast, float saturation);
    /// Plays an animation on the sprite in an endless loop. `pattern` is the file name of its frames, with a placeholder for the frame's
    /// number.
    static void makeEffectSpr(Sprite* sprite, const std::string& pattern, int count, float delay, int first = 0);
    /// Plays an animation on the sprite once, after `startDelay` seconds. The last frame stays visible.
    static void makeOnceEffectSpr(Sprite* sprite, const std::string& pattern, int count, float startDelay, float delay);
    /// Plays an animation on the sprite in an endless loop. Each round repeats the frames 1 to `split` several times, plays the remaining
    /// frames once, and pauses. The number of repeats and the length of the pause are random for each sprite.
    static void makeTwoAnimatSpr(Sprite* sprite, const std::string& pattern, int count, int split, float delay, int first = 0);
    /// Covers an area with tiles of the image. The lower left corner of the area is `origin`. Its upper right corner is the point (`width`,
    /// `height`) or, with `wholeWindow`, the window's corner.
    static Node* addViewBg(Node* parent, const std::string& frameName, bool wholeWindow, Point origin, float width, float height);
    /// Adds two columns of tiles: one at `left`, and a mirrored one at `right`. If `stretchWidth` is above 0, the tiles are stretched to
    /// this width. Otherwise, they keep the width of the image.
    static Node* addViewBgPairs(Node* parent, const std::string& frameName, Point left, Point right, float width, float height,
                                float stretchWidth);

    // Functions that calculate where lines cross
    /// Returns the point at which the line from `a` to `b` crosses one of the segments, or (−1, −1) if it crosses none. If it crosses
    /// several, the earliest in `segments` counts. Each pair of points in `segments` is the start and end of one segment. Touching a
    /// segment is not crossing it.
    static Point getCrossPoint(const std::vector<Point>& segments, Point a, Point b);
    /// Returns the points at which the line from `a` to `b` crosses any of the segments, in the order of `segments`. See `getCrossPoint`.
    static std::vector<Point> getCrossPoints(const std::vector<Point>& segments, Point a, Point b);

    // Functions for prices, the player's resources, and settings
    static int getResGlodGapByType(int amount, int gold);
    static int getHaojiaoGlodGapByType(int count, int gold);
    static bool isEnoughResourceByType(int type, int amount);
    static int getCurResourceByType(int type);
    static bool isLackOfGold(int price);
    static float getResourceLoadByType(int type);
    static bool isPushNotify(int kind);
    static bool isServerCrossOpen() { return true; }
    static void recordStep(const std::string& step);

    // Functions that copy the player's state from server messages to the model. Most of them are defined next to the reply handlers
    /// Runs the functions that features have registered for this step of the log-in, see `InitStepEntry`.
    static void initOperation(int step, Dictionary* state);
    /// Calls `resetData`, then runs all steps of the log-in except the last one. The game uses `InitDataParse` instead.
    static void parseData(Dictionary* state);
    /// Clears some of the player's data, such as chat and mail. Unused in the game.
    static void resetData(Dictionary* state);
    static void initWorld(Dictionary* state);
    static void initLord(Dictionary* state);
    static void initPlayerInfo(Dictionary* state);
    static void initConfigData(Dictionary* state);
    static void initMonthLyCards(Dictionary* state);
    static void initExchange(Dictionary* state);
    static void initFBShare(Dictionary* state);
    /// Handles the server's result of a purchase. Returns false if the result has an unknown status.
    static bool payParseData(Dictionary* result);
    /// Returns true if the server has enabled the experimental feature with this name.
    static bool isTestPlatformAndServer(const std::string& name);

    // Functions for effects: the bonuses that research, offices, items and VIP give the player. Each effect has an id
    static void initEffect(Dictionary* data);
    static void initEffectState(Dictionary* data);
    static void initStatus(Dictionary* data);
    static float getEffectValueByNum(int id, bool all = true);
    static float getVipEffectValueByNum(int id);
    /// The bonus on gathering is returned only once each time `GlobalData::territoryOnce` is set.
    static float getTerritoryEffectValueByNum(int id);
    static float getTerritoryNegativeEffectValueByNum(int id);
    static float getOfficerValueByNum(int id);
    static bool hasSpeedEffect(int id);
    static int getSpeedEffectTime(int id);
    static int getToolType2ByEffectId(int id);
    /// Returns the player's bonus on the production of this resource. Unused in the game.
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

/// Returns the value of the effect with this id, summed over all its sources. Functions in `Classes/model/rules` take this function as a
/// parameter, and read the player's effects with it.
inline float effectValue(int id) { return CCCommonUtils::getEffectValueByNum(id); }

}

/*
 * Checks the helpers that turn ids, codes and amounts into names, icons, prices and rows. The
 * helpers read shared state: the global data, tables, settings, the frame size and the functions
 * registered in Shell. Each test sets what it needs first and then compares results, including
 * those for unknown input. The fixture's destructor drops the global data, the tools and the Shell
 * functions, so that they do not reach the next test.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/GamePublisher.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/troops/BattleGrid.h"
#include "engine/device/Shell.h"
#include "tests/support/SceneStage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

using Utils = CCCommonUtils;

class Lookups : public SceneStage {
protected:
    // These objects outlive a test. The gold steps or the 50 gold set below would otherwise be the
    // starting point of another test.
    ~Lookups() override {
        GlobalData::purgeData();
        ToolController::purgeData();
        Shell::clearFunctions();
    }
};

TEST_F(Lookups, ResourcesQualitiesAndQueuesHaveIcons) {
    for (int type = 0; type <= 5; ++type) {
        EXPECT_NE(Utils::getResourceNameByType(type), "") << type;
        EXPECT_TRUE(CCLoadSprite::getSF(Utils::getResourceIconByType(type))) << type;
        EXPECT_TRUE(CCLoadSprite::getSF(Utils::getResourceIcon1ByType(type))) << type;
    }
    // The range goes down to -1, so an item without a proper quality still gets a background.
    for (int quality = -1; quality <= 7; ++quality) EXPECT_TRUE(CCLoadSprite::getSF(Utils::getToolBgByColor(quality))) << quality;
    for (int queue = 0; queue <= 12; ++queue) EXPECT_TRUE(CCLoadSprite::getSF(Utils::getQueueIconByType(queue))) << queue;
    // The sum is empty only if all three parts are, so one check covers three unknown types.
    EXPECT_EQ(Utils::getResourceNameByType(6) + Utils::getResourceIconByType(7) + Utils::getQueueIconByType(23), "");
    EXPECT_EQ(Utils::getItemColor(7), WHITE);
}

TEST_F(Lookups, PortraitsAndFlagsByIndex) {
    // An index without a portrait of its own, such as 12, gives the same picture as 0, but -1
    // gives none.
    for (const auto& [index, name] : std::map<int, std::string>{{-1, ""}, {0, "g044"}, {5, "g015"}, {12, "g044"}})
        EXPECT_EQ(Utils::getPicByIndex(index), name) << index;
    // With true as the second argument, the index selects from the flags instead of the portraits.
    for (const auto& [index, name] : std::map<int, std::string>{{0, ""}, {2, "Blood"}, {3, "Death"}, {16, "Angel"}})
        EXPECT_EQ(Utils::getPicByIndex(index, true), name) << index;
    // The way back is not an exact inverse: indices 0 and 12 give "g044", but the name gives 1.
    // Unknown names give 1 too.
    EXPECT_EQ(Utils::getIndexByPic("g044"), 1);
    EXPECT_EQ(Utils::getIndexByPic("g015"), 5);
    EXPECT_EQ(Utils::getIndexByPic("Sun", true), 6);
    EXPECT_EQ(Utils::getIndexByPic("unknown", true), 1);

    Settings::set("pictures", "https://pictures.test/");
    EXPECT_EQ(Utils::getCustomPicUrl("", 1), "");
    // The folder is made of the last six digits of the player's id.
    EXPECT_EQ(Utils::getCustomPicUrl("1234567890", 3), "https://pictures.test/zeb/img/567890/83a7dca4d3a7afe9bf2f8adf59c538e4.jpg");
    Settings::set("pictures", "");
}

TEST_F(Lookups, LanguagesByMarkAndCode) {
    // The unknown code "xx" gets mark 0, the same as English.
    for (const auto& [code, mark] : std::map<std::string, int>{{"en", 0}, {"zh", 12}, {"zh_TW", 11}, {"ar", 16}, {"all", 17}, {"xx", 0}})
        EXPECT_EQ(Utils::getLanguageMark(code), mark) << code;
    EXPECT_EQ(Utils::getLangeuageByMark(16), "ar");
    EXPECT_EQ(Utils::getLangeuageByMark(18), "en");
    // The first row also has the code "en" but no mark. The expected icon for en_US is "english",
    // so that row must be passed over.
    useTable(
        "language",
        R"(<row id="9500" mark="" lang_ma="en" lang_id="1" icon="hidden"/><row id="9501" mark="12" lang_ma="zh" lang_id="110809" icon="china"/>
                            <row id="9503" mark="0" lang_ma="en" lang_id="110805" icon="english"/><row id="9502" mark="3" lang_ma="" icon="none"/>)");
    // Both zh_TW and zh-Hans find the row "zh", whichever separator they use. A language without a
    // row leaves just the file ending.
    for (const auto& [code, icon] :
         std::map<std::string, std::string>{{"en_US", "english.png"}, {"zh_TW", "china.png"}, {"zh-Hans", "china.png"}, {"fr", ".png"}})
        EXPECT_EQ(Utils::getLanguageIconByLocalSN(code), icon) << code;
    EXPECT_EQ(Utils::getLanguageFNByLocalSN2("zh_CN"), texts::simplifiedChinese);
    EXPECT_EQ(Utils::getLanguageFNByLocalSN2("fr"), texts::english);
}

TEST_F(Lookups, DeviceLanguageIsTheDefault) {
    defaults()->setStringForKey("preferred-language", "");
    // The function below refers to this local variable, so it must not be called after the test.
    // The fixture's destructor removes it.
    std::string device = "de_AT";
    Shell::setFunction("org/lumo/ext/Device", "getLanguage", [&](auto&) { return device; });
    // The country is cut off, so "de_AT" becomes "de".
    EXPECT_EQ(Utils::getLanguage(), "de");
    defaults()->setStringForKey("preferred-language", "pt");
    // A stored choice takes precedence over the device, which still reports German.
    EXPECT_EQ(Utils::getLanguage(), "pt");
}

TEST_F(Lookups, PublishersPortIs80ByDefault) {
    EXPECT_EQ(GamePublisher::getServerPort(), 80);
    Shell::setFunction("org/lumo/ext/CppCallJava", "getServerPort", [](auto&) { return 8088; });
    EXPECT_EQ(GamePublisher::getServerPort(), 8088);
}

TEST_F(Lookups, TabletsHaveASevenInchScreen) {
    Director::getInstance()->setFrameSize(800, 1280);
    EXPECT_FALSE(Utils::isAdriodPad());
    // The diagonal of 800 x 1280 is about 1509 pixels. At 213 per inch that is 7.1 inches, at 240
    // only 6.3.
    for (const auto& [density, isPad] : std::map<int, bool>{{213, true}, {240, false}}) {
        Shell::setFunction("org/lumo/lib/LumoHelper", "getDPI", [density = density](auto&) { return density; });
        EXPECT_EQ(Utils::isAdriodPad(), isPad) << density;
    }
    // The director is shared, so the frame size must not stay at the tablet's.
    Director::getInstance()->setFrameSize(640, 852);
}

TEST_F(Lookups, GoldPriceOfMissingResources) {
    GlobalData* data = GlobalData::shared();
    data->resourceGoldSteps = {"1000", "10000", "100000"};
    data->resourceGoldCosts = {"10", "80", "600"};
    // The largest step is used first and the remainder goes to the smaller ones. 123456 costs 600
    // for 100000, 160 for 20000 and 34.56 for 3456, which is 794.56 and rounds up to 795. The
    // least price is 1, even for nothing.
    for (const auto& [amount, gold] : std::map<int, int>{{0, 1}, {1, 1}, {1000, 10}, {123456, 795}})
        EXPECT_EQ(Utils::getResGlodGapByType(amount, 0), gold) << amount;
    // The calculation must also work with invalid price steps from the server.
    data->resourceGoldSteps = {"0", "1000", "5000"};
    data->resourceGoldCosts = {"5", "10"};
    // The step of 5000 has no cost. 1000 fits twice into 2500 at 10 each, and the remaining 500
    // meets the step of 0, which adds nothing and must not be divided by.
    EXPECT_EQ(Utils::getResGlodGapByType(2500, 0), 20);
    data->resourceGoldSteps.clear();
    EXPECT_EQ(Utils::getResGlodGapByType(2500, 0), 1);
}

TEST_F(Lookups, PlayerCanPayUpToTheOwnedAmount) {
    GlobalData* data = GlobalData::shared();
    data->playerInfo.gold = 50;
    data->resourceInfo.setAmount(ResourceType::Stone, 700);
    EXPECT_TRUE(Utils::isEnoughResourceByType(3, 700));
    EXPECT_FALSE(Utils::isEnoughResourceByType(3, 701));
    EXPECT_TRUE(Utils::isEnoughResourceByType(5, 50));
    EXPECT_FALSE(Utils::isEnoughResourceByType(5, 51));
    // An unknown type is refused even for an amount of 0.
    EXPECT_FALSE(Utils::isEnoughResourceByType(6, 0));
    // Type 5 is checked against the player's gold above, but this function does not report gold
    // and returns 0.
    EXPECT_EQ(Utils::getCurResourceByType(5), 0);
    EXPECT_TRUE(Utils::isPushNotify(4));
}

TEST_F(Lookups, StoreRowsAreSortedAndFiltered) {
    useTable("ShopItem", R"(<row id="10" shopItemID="7" amount="1" price="5" isUse="1" type="4" type2="2" buyLV="0"/>
                            <row id="30" shopItemID="7" amount="10" price="45" isUse="1" type="4" type2="2" buyLV="0"/>
                            <row id="20" shopItemID="7" amount="1" price="6" isUse="1" type="4" type2="2" buyLV="0"/>
                            <row id="40" shopItemID="8" amount="1" price="9" isUse="1" type="4" type2="2" buyLV="99"/>
                            <row id="50" shopItemID="8" amount="1" price="9" isUse="0" type="4" type2="2" buyLV="0"/>)");
    // Of the rows for item 7, the pack of ten does not count, and row 20 takes precedence over row
    // 10. An item without a row costs 0.
    EXPECT_EQ(Utils::getGoldBuyItem(7), 6);
    EXPECT_EQ(Utils::getGoldBuyItem(9), 0);
    const Array* rows = Utils::getTypeArray(2);
    std::string ids;
    for (unsigned i = 0; i < rows->count(); ++i) ids += rows->dictAt(i)->stringForKey("id") + " ";
    // The ids come in descending order. Row 40 is missing because of its level 99, and row 50
    // because it is not in use.
    EXPECT_EQ(ids, "30 20 10 ");
}

TEST_F(Lookups, UnknownItemClearsItsLabels) {
    auto *name = CCLabelZD::create("old"), *count = CCLabelZD::create("old");
    Node* place = Node::create();
    // No table row describes item 5. The old texts must still go, or a label used again would show
    // the previous item.
    Utils::createGoodsIcon(5, place, Size(80, 80), count, name);
    EXPECT_EQ(name->getString() + count->getString(), "");
    EXPECT_EQ(place->getChildrenCount(), 0u);
}

TEST_F(Lookups, RandomNumbersFollowAFixedSequence) {
    // The exact values hold only for this order of calls. An additional draw before or between
    // them shifts the later ones.
    EXPECT_FLOAT_EQ(CCMathUtils::getRandom(0, 1), 0.850785f);
    EXPECT_FLOAT_EQ(CCMathUtils::getRandom(0, 1), 0.138896f);
    std::map<int, int> counts;
    for (int i = 0; i < 197; ++i) ++counts[CCMathUtils::getRandomInt(1, 3)];
    EXPECT_EQ(counts.size(), 3u);
    // An even share would be about 66 of 197, so 50 leaves room for chance.
    EXPECT_GT(std::min({counts[1], counts[2], counts[3]}), 50);
    EXPECT_FLOAT_EQ(CCMathUtils::getRandom(0, 1), 0.264345f);
    BattleGrid cell{50, 10};
    EXPECT_EQ(CCMathUtils::getPosByGrid(cell), Point(1180, -370));
    // getPosByGrid() changes the cell it is given: gridX was 50. Callers that need the original
    // must keep a copy.
    EXPECT_EQ(cell.gridX, 45);
}

}
}

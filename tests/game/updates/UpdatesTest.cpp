/*
 * Plays the game against a local test server and checks what becomes of downloaded texts, tables,
 * picture packs and scripts. The fixture empties the controllers that outlive a test and lets the
 * server offer its packs. Asking whether a pack is valid also sets its download going, so tests
 * poll with the same question that they want answered. Prepared answers stand in for single
 * downloads, and the server's request log shows whether something was fetched again. The later
 * tests run scripts and judge them by the labels they leave on the screen, by the open popups and
 * by the game's data.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/scripts/LuaEngine.h"
#include "Classes/app/updates/DynamicResourceController.h"
#include "Classes/app/updates/UpdateManager.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"
#include "Classes/view/popup/events/banners/ScriptEventViews.h"
#include "Classes/view/popup/store/gold/GoldExchangeAdvertisingView.h"
#include "Classes/view/popup/store/gold/GoldExchangeMoreListView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"
#include "server/Downloads.h"
#include "server/store/Purchases.h"
#include "tests/support/CannedServer.h"
#include "tests/support/PlayStage.h"
#include "tests/support/zipOf.h"

using namespace game;
using testing::HasSubstr;

namespace {

// Walks the tree depth first and ends each label's text with a bar, so "First" and "Second" give
// "First|Second|". A hidden node hides its whole subtree. A null node gives an empty string, so
// callers can pass the result of a failed dynamic_cast and get a failed expectation instead of a
// crash.
std::string textsOf(const Node* node) {
    if (!node || !node->isVisible()) return "";
    if (const auto* label = dynamic_cast<const CCLabelZD*>(node)) return std::string(label->getString()) + "|";
    std::string texts;
    for (const Node* child : node->getChildren()) texts += textsOf(child);
    return texts;
}

// Keeps the codes in the order in which they arrive, so that a test can compare the whole
// sequence.
struct Errors : UpdateManagerDelegateProtocol {
    void onError(UMErrorCode code) override { codes.push_back(code); }
    std::vector<UMErrorCode> codes;
};

class Updates : public PlayStage {
protected:
    Updates() {
        // Both controllers are shared by all tests in the process, so what an earlier test has
        // installed must be dropped before the new offers are made.
        LuaController::purgeData();
        DynamicResourceController::purgeData();
        Shell::setFunction("org/lumo/ext/Device", "hasEnoughSpace", [](auto&) { return true; });
        servers.offerDownloads();
    }
    /// Releases what scripts hold, because the leak sanitizer cannot look into their memory.
    ~Updates() override { run("kept = nil collectgarbage()"); }

    /// Enters the city and switches off the offer that pops up there. Whether it appears would depend on which arrives first: the server's
    /// push or the city's textures.
    bool enterCity() {
        if (!PlayStage::enterCity()) return false;
        ActivityController::getInstance()->setShowPopupInfo(false);
        return true;
    }

    static LuaController* scripts() { return LuaController::getInstance(); }
    static std::string pathOf(const std::string& name) { return Files::shared()->getWritablePath() + name; }
    static bool run(const std::string& script) { return LuaEngine::shared()->runText(script, "test"); }
    // The checksum "1" is the one that harvestOffer() gives its offer, so a panel for that offer
    // is ready after this call.
    bool installScripts() {
        return logIn() && eventually([] { return scripts()->checkLuaValid("harvest", "1"); });
    }
    // Looks for the part anywhere in a request. A short part therefore counts longer names too:
    // "lua_1" also matches "lua_12".
    long requestsFor(const std::string& part) {
        const auto all = servers.web().requests();
        return std::count_if(all.begin(), all.end(), [&](const std::string& each) { return each.find(part) != std::string::npos; });
    }
    /// Makes the web server deliver a script pack with these files for the offer panel "frost". Returns the pack's checksum.
    std::string offerPanelPack(const std::map<std::string, std::string>& entries) {
        // The checksum is taken from the finished archive and is also part of the address. Any
        // change to the entries thus leads to a new address and to a new download.
        const std::string archive = zipOf(entries), checksum = MD5(archive).toString();
        servers.web().answerNext("/zeb/lua/lua_frost_" + checksum + ".zip", archive);
        return checksum;
    }
    // Changes the game's own offer and not a copy. The offer must exist already, which is why the
    // callers log in first.
    static GoldExchangeItem* harvestOffer() {
        GoldExchangeItem* offer = GoldExchangeItem::find("9101");
        offer->popup_image = "harvest";
        offer->md5 = "1";
        return offer;
    }
};

}

TEST_F(Updates, NextStartShowsTheFetchedTextAndTable) {
    ASSERT_TRUE(enterCity());
    // A new manager in each round reads the version afresh instead of relying on one that was
    // created before the download ended.
    ASSERT_TRUE(eventually([] { return UpdateManager().getVersion() == "1.0.2"; }));
    // The update is on the disk now, but the running game still uses the tables it loaded before.
    // The second entry below reads the new ones.
    EXPECT_EQ(CCCommonUtils::getPropById("209900", "icon"), "");
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(CCCommonUtils::getNameById("209900"), "Harvest Basket");
    EXPECT_EQ(Files::shared()->getString(pathOf("data/text_en.ini")).find("client."), std::string::npos);
    EXPECT_EQ(lang("client.password"), "Password") << "the downloaded file lacks this text, so the built-in one is used";
    // Leaves time for a needless second download, which the count would reveal.
    seconds(4);
    EXPECT_EQ(requestsFor("config_1.0.2_en.zip"), 1);

    UpdateManager manager;
    Errors errors;
    manager.setDelegate(&errors);
    // Yields NoNewVersion, because 1.0.2 is already installed.
    manager.update();
    // Another application version makes the stored files outdated: checkUpdate() removes them, and
    // an update is due again.
    data()->clientVersion = "9.9.9";
    EXPECT_TRUE(manager.checkUpdate());
    EXPECT_FALSE(Files::shared()->isFileExist(pathOf("data/goods.xml"))) << "the file belonged to the old application";
    servers.web().answerNext("/zeb/lua/config_1.0.2_en.zip", "", 500);
    // The first call starts a download that will fail with status 500. The second finds it still
    // running and is refused at once, so AlreadyRunning arrives before Network.
    manager.update();
    manager.update();
    ASSERT_TRUE(eventually([&] { return errors.codes.size() == 3; }));
    EXPECT_EQ(errors.codes, (std::vector{UMErrorCode::NoNewVersion, UMErrorCode::AlreadyRunning, UMErrorCode::Network}));

    const CannedServer stranger;
    const std::string photo = servers.web().address() + "/photo.jpg";
    // Tries another server and then the game's own server with four endings that could cut off
    // whatever is appended to the address. After "?", for example, an appended "/a.zip" would be
    // just the query of a request for photo.jpg.
    for (const std::string& foreign : {stranger.address(), photo + "?", photo + "#", photo + ";", photo + "%00"}) {
        // Without this, the code of the previous address would end the waiting at once.
        errors.codes.clear();
        data()->updateZipUrl = foreign;
        manager.update();
        ASSERT_TRUE(eventually([&] { return !errors.codes.empty(); }));
        EXPECT_EQ(errors.codes.back(), UMErrorCode::Network);
    }
    // The error code alone proves little, because a failed download has the same one. The request
    // logs show that nothing was asked for.
    EXPECT_THAT(stranger.requests(), testing::IsEmpty());
    EXPECT_EQ(requestsFor("photo.jpg"), 0) << "the update does not fetch pictures that players have uploaded";
}

TEST_F(Updates, NewItemsStayAfterAChangeOfLanguage) {
    defaults()->setStringForKey("preferred-language", "de");
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UpdateManager().getVersion() == "1.0.2"; }));
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(ViewTable::open("LanguageSettingView"));
    frames(2);
    // This point belongs to the layout of the language view and has to move with it.
    const Point english(94, 640);
    tap(english);
    confirm();
    // Built-in texts change at once. The new item is known just from the German download, so its
    // name stays German until the English file is there and the city is entered again.
    EXPECT_EQ(lang(texts::cancel), "Cancel");
    EXPECT_EQ(CCCommonUtils::getNameById("209900"), "Erntekorb") << "its English name has not been downloaded yet";
    ASSERT_TRUE(eventually([] { return Files::shared()->isFileExist(pathOf("data/text_en.ini")); }));
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(CCCommonUtils::getNameById("209900"), "Harvest Basket");
}

TEST_F(Updates, APackReplacesThePlaceholderAndIsRepaired) {
    const char* picture = "item_harvest_basket.png";
    // Creating the sprite is what asks for the pack, so the call is needed although its result is
    // dropped. getSF() then tells whether the real picture is there.
    const auto hasPicture = [&] {
        CCLoadSprite::createSprite(picture, true, CCLoadSpriteType_GOODS);
        return CCLoadSprite::getSF(picture) != nullptr;
    };
    // The first download does not match its announced checksum and is discarded. The second gets
    // the regular pack, hence two requests.
    servers.web().answerNext("/zeb/lua/dr_goods1.0.2_android.zip", "not what was announced");
    EXPECT_FALSE(hasPicture());
    EXPECT_TRUE(eventually(hasPicture));
    EXPECT_EQ(requestsFor("dr_goods"), 2);
    const std::string sheet = pathOf("dresource/goods.plist");
    EXPECT_TRUE(FrameCache::shared()->isSheetLoaded(sheet));
    // The order counts: the pack first gives up its sheet, then a frame passes, and then
    // removeUnused() can find the sheet without a user. The picture must afterwards come back at
    // once, from the disk and without polling.
    CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS);
    frames();
    FrameCache::shared()->removeUnused();
    EXPECT_FALSE(FrameCache::shared()->isSheetLoaded(sheet));
    EXPECT_TRUE(hasPicture());

    seconds(3);
    // One missing file makes the whole pack count as incomplete, and asking for it brings it back.
    Files::shared()->removeFile(pathOf("dresource/_alpha_goods_alpha.pkm"));
    EXPECT_FALSE(DynamicResourceController::getInstance()->checkGoodsResource());
    EXPECT_TRUE(eventually([] { return DynamicResourceController::getInstance()->checkGoodsResource(); }));
}

TEST_F(Updates, ADamagedPackIsReadOnceAndFetchedAgain) {
    // Remove the pictures that the previous test has loaded from its pack: this test's pack contains the same ones.
    FrameCache::shared()->removeAll();
    // removeAll() has also dropped the common pictures, which the game expects to be loaded.
    CCLoadSprite::loadCommonResource();
    const auto hasPicture = [] {
        CCLoadSprite::createSprite("item_harvest_basket.png", true, CCLoadSpriteType_GOODS);
        return CCLoadSprite::getSF("item_harvest_basket.png") != nullptr;
    };
    ASSERT_TRUE(eventually(hasPicture));
    seconds(3);
    CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS);
    frames();
    FrameCache::shared()->removeUnused();
    // A PKM file starts with these six bytes, so this one looks right at first and then ends
    // before any picture data.
    Files::shared()->write(pathOf("dresource/_alpha_goods_alpha.pkm"), "PKM 10");
    // Five attempts may cause two errors at most. If each attempt read the damaged file again,
    // there would be more.
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(hasPicture());
    const auto damaged = HasSubstr("_alpha_goods_alpha.pkm is damaged");
    EXPECT_THAT(takeErrors(), testing::ElementsAre(damaged, damaged)) << "one error for the known sheet and one for the pack";
    // With the damaged file gone, the picture can come back just from a new download.
    Files::shared()->removeFile(pathOf("dresource/_alpha_goods_alpha.pkm"));
    EXPECT_TRUE(eventually(hasPicture));
}

TEST_F(Updates, VersionZeroFetchesNothing) {
    DynamicResourceController::purgeData();
    Dictionary* logIn = server::downloads::packs();
    // Overwrites two versions in the regular announcement and leaves the rest as it is.
    fill(logIn, {{"luaVersion", "0.0.0"}, {"goodsVersion", "0.0.0"}});
    announceDownloads(logIn);
    // These two checks would start downloads if the versions were real, so they must come before
    // the requests are counted.
    EXPECT_FALSE(scripts()->checkLuaValid("harvest", "1"));
    EXPECT_FALSE(DynamicResourceController::getInstance()->checkGoodsResource());
    // The local dictionary hides the method of the same name, hence "this->".
    ASSERT_TRUE(this->logIn());
    EXPECT_EQ(requestsFor("lua_") + requestsFor("dr_goods"), 0);
}

TEST_F(Updates, AWrongChecksumUnpacksNoScriptAndEndsRetries) {
    // Announces a checksum that the regular pack does not have, so the download itself succeeds
    // and the comparison fails.
    scripts()->initPackageInfo(rowOf({{"luaCode", "0123"}}));
    int round = 0;
    // Rounds are counted from the first request on, and the polling ends with the 301st. That
    // gives a retry time to show up in the log. A valid pack would end the polling early, and the
    // expectations below would then fail.
    eventually([&] { return scripts()->checkLuaValid("harvest", "1") || (requestsFor("lua_1") > 0 && ++round > 300); });
    EXPECT_FALSE(Files::shared()->isFileExist(pathOf("lua/main.lua")));
    EXPECT_EQ(requestsFor("lua_1"), 1);
}

TEST_F(Updates, APanelsPackReplacesOnlyOlderModules) {
    ASSERT_TRUE(installScripts());
    std::map<std::string, std::string> entries;
    // Using the index operator is enough to create an entry with empty content. The three layouts
    // and the six sheet files, three sheets with two endings each, give the pack the files that a
    // panel needs. The first layout, for example, is "GoldExchangefrostLuaView.ccbi".
    for (const std::string layout : {"frostLuaView", "AdvfrostLuaCell", "frostLuaIcon"})
        entries["lua/ccbi/GoldExchange" + layout + ".ccbi"];
    for (const std::string sheet : {"frost", "frostadv", "frosticon"})
        for (const char* ending : {".plist", ".pvr.ccz"}) entries["lua/resources/" + sheet + ending];
    // Version 3 installs its module, version 2 comes later but must leave "-- 3" in place, and
    // version 4 replaces it.
    const struct { std::string version, moduleAfterwards; } packs[] = {{"3", "-- 3"}, {"2", "-- 3"}, {"4", "-- 4"}};
    std::string checksum;
    for (const auto& pack : packs) {
        entries["lua/pack/version.bin"] = pack.version;
        entries["lua/pack/offers.lua"] = "-- " + pack.version;
        checksum = offerPanelPack(entries);
        // The panel becomes valid in all three rounds, even with version 2, whose module is not
        // taken over.
        ASSERT_TRUE(eventually([&] { return scripts()->checkLuaValid("frost", checksum); })) << pack.version;
        EXPECT_EQ(Files::shared()->getString(pathOf("lua/offers.lua")), pack.moduleAfterwards);
    }
    // Imitates a new process. The checksum is still that of the last pack, version 4.
    LuaController::purgeData();
    announceDownloads(server::downloads::packs());
    EXPECT_TRUE(scripts()->checkLuaValid("frost", checksum)) << "the next start knows the pack";
    EXPECT_TRUE(scripts()->checkLuaValid("harvest", "1"));
}

TEST_F(Updates, AnIncompletePackIsFetchedOnlyOnce) {
    ASSERT_TRUE(installScripts());
    // This pack has a version but none of the panel's files, so it can be unpacked but does not
    // make the panel valid.
    const std::string checksum = offerPanelPack({{"lua/pack/version.bin", "1"}});
    EXPECT_FALSE(scripts()->checkLuaValid("frost", checksum));
    // While a pack is being fetched, other panels do not count as valid either. Waiting for
    // "harvest" therefore means waiting for the end of the "frost" download.
    ASSERT_TRUE(eventually([] { return scripts()->checkLuaValid("harvest", "1"); }));
    EXPECT_FALSE(scripts()->checkLuaValid("frost", checksum));
    EXPECT_TRUE(scripts()->checkLuaValid("harvest", "1")) << "no second download blocks the other panels";

    // The version file lists a script named "lost" that the archive does not contain. The checksum
    // announced below is right, so the gap shows up after unpacking and not before.
    const std::string archive = zipOf({{"lua/main.lua", ""}, {"lua/luaVersion.bin", "2\nfiles=main,lost"}});
    servers.web().answerNext("/zeb/lua/lua_2.zip", archive);
    scripts()->initPackageInfo(rowOf({{"luaVersion", "2"}, {"luaCode", MD5(archive).toString()}}));
    EXPECT_FALSE(scripts()->checkLuaValid("harvest", "1"));
    ASSERT_TRUE(eventually([] { return UserDefaults::sharedUserDefault()->getStringForKey("lua_client_version") == "2"; }));
    int round = 0;
    // Rounds count while the scripts are invalid, and the 201st such round ends the polling. A
    // controller that tried again would have sent a second request by then.
    EXPECT_TRUE(eventually([&] { return !scripts()->checkLuaValid("harvest", "1") && ++round > 200; }));
    EXPECT_EQ(requestsFor("lua_2.zip"), 1);
}

TEST_F(Updates, ScriptsDrawAnEventAndAnOffer) {
    ASSERT_TRUE(installScripts());
    EXPECT_FALSE(scripts()->checkLuaValid("month", "1"));
    const Ref<ActivityEventObj> event = ActivityEventObj::create(rowOf({{"id", "57900"}}));
    event->name = "Harvest Feast";
    event->panelType = 6;
    // 90 seconds are shown as 01:30. After 10.5 seconds 79.5 are left, so both 01:19 and 01:20 are
    // right, depending on the moment of the last redraw.
    event->endTime = now() + 90;
    ASSERT_TRUE(scripts()->checkActLuaValid(event));
    const Ref<Node> page = ActivityDetailView::create(event);
    ASSERT_TRUE(page);
    scene()->addChild(page);
    EXPECT_THAT(textsOf(page), testing::AllOf(HasSubstr("Harvest Feast|"), HasSubstr("01:30")));
    seconds(10.5f);
    EXPECT_THAT(textsOf(page), testing::ContainsRegex("01:(19|20)"));
    page->removeFromParent();

    scene()->addChild(GoldExchangeAdvertisingCell::create(harvestOffer()));
    frames();
    tap(Point(500, 180));
    EXPECT_TRUE(dynamic_cast<GoldExchangeMoreListView*>(PopupViewController::getInstance()->getCurrentPopupView()));
}

TEST_F(Updates, FailingScriptLeavesTheBuiltInPage) {
    ASSERT_TRUE(logIn());
    // Has to be taken before the scripts are installed, because afterwards the same offer is drawn
    // by a script.
    const std::string builtIn = textsOf(GoldExchangeAdvertisingCell::create(harvestOffer()));
    ASSERT_TRUE(eventually([] { return scripts()->checkLuaValid("harvest", "1"); }));
    // Replaces the script after the pack has been accepted. The function adds a node and then
    // fails, so the game must cope with a half-drawn cell and draw its own page.
    Files::shared()->write(pathOf("lua/main.lua"), R"(function createGoldExchangeAdvCell1()
        LuaController:getAdvCellContainer():addChild(Node:create())
        error("half way")
    end)");
    expectError("half way");
    // Counting bars counts labels, because textsOf() puts one after each. The wording is not
    // compared.
    const auto labelCount = [](const std::string& texts) { return std::count(texts.begin(), texts.end(), '|'); };
    EXPECT_EQ(labelCount(textsOf(GoldExchangeAdvertisingCell::create(harvestOffer()))), labelCount(builtIn));
}

TEST_F(Updates, ChatNoticesFollowOneAnother) {
    ASSERT_TRUE(installScripts());
    // Both notices are added at once, but just the first is on the screen: the second waits until
    // the first has had its time.
    for (const char* text : {"First", "Second"}) scripts()->addChatNotice(rowOf({{"msg", text}}));
    const Node* container = LuaController::getChatNoticeContainer();
    EXPECT_EQ(textsOf(container), "First|");
    // The message that a popup is opening must not hide the notice.
    post("popup_view_in");
    EXPECT_TRUE(container->getChildByTag(99998)->isVisible());
    seconds(ChatController::getInstance()->getNoticeShowTime() + 0.2f);
    EXPECT_EQ(textsOf(container), "Second|");
    // A tap removes the last notice at once, without waiting for its time to end.
    tap(Point(600, 852 - 260));
    EXPECT_EQ(container->getChildrenCount(), 0u);
}

TEST_F(Updates, NoticesKeepAwayFromTheShellsChatScreen) {
    ASSERT_TRUE(installScripts());
    // The flag is static and would outlive the test, so it is set back below. While it is set, the
    // chat notice is held back, the system update is dropped and no hint is created.
    ChatServiceLumo::isChatShowing = true;
    scripts()->addChatNotice(rowOf({{"msg", "Kept"}}));
    scripts()->addSystemUpdate(0, true, "Missed", FLY_HINT_KINGDOM, "");
    EXPECT_FALSE(FlySystemUpdateHint::create(now() + 60, true, "", FLY_HINT_SERVER_STOP, ""));
    EXPECT_EQ(LuaController::getChatNoticeContainer()->getChildrenCount(), 0u);
    ChatServiceLumo::isChatShowing = false;
    ChatController::getInstance()->showLatestMessage(ChatInfo::Country);
    // Comparing the whole text also shows that "Missed" does not turn up later.
    EXPECT_EQ(textsOf(LuaController::getChatNoticeContainer()), "Kept|");
}

TEST_F(Updates, TheOffersBoxLeadsToTheScriptedEventAndOffer) {
    servers.game().changeRealm(server::advertiseOffers);
    ASSERT_TRUE(enterCity());
    // The scripted page needs both the offer from the server and the unpacked scripts, and these
    // arrive independently.
    ASSERT_TRUE(eventually([] { return GoldExchangeItem::find("9103") && scripts()->checkLuaValid("harvest", "1"); }));
    seconds(3);
    PopupViewController* popups = PopupViewController::getInstance();
    // Popups that open with the city would catch the tap that is meant for the box.
    popups->removeAllPopupView();
    seconds(1);
    tap(Point(590, 722));
    EXPECT_THAT(textsOf(dynamic_cast<ActivityRwdView*>(popups->getCurrentPopupView())),
                testing::AllOf(HasSubstr("Harvest Feast|"), HasSubstr("1,500|")));
    seconds(1);
    tap(Point(596, 750));
    seconds(1);
    EXPECT_EQ(popups->getCurrViewCount(), 0);
}

TEST_F(Updates, ScriptBindingsReturnValuesOrRefuse) {
    // A failing assert in the script makes run() return false. The substring is counted in
    // characters from zero and not in bytes: each of these letters takes two bytes, and position 1
    // is "ö". Passing nil to backCMD() must leave the stored result with its count of 7. "kept" is
    // global on purpose, so that it outlasts this script.
    EXPECT_TRUE(run(R"(
        local game = LuaController:getInstance()
        assert(game:getCMDLang("1234567") == "1,234,567")
        assert(game:getUTF8SubString("äöüß", 1, 2) == "öü")
        assert(game:getObjectType(nil) == "NULL")
        local result = Dictionary:create()
        result:setString("7", "count")
        game:backCMD("act", result)
        game:backCMD("act", nil)
        assert(game:getCMDParams("act"):stringForKey("count") == "7")
        kept = Node:create())"));
    // The node has no parent, so it is gone after a frame while the script still holds its
    // reference. Two of the faults below depend on that.
    frames();
    // The cases are an argument of the wrong type, a method called on the class instead of an
    // instance, a node that no longer exists, and a method that the object's type lacks. Each must
    // end in one reported error and leave the engine usable for the next script.
    const std::pair<const char*, const char*> faults[] = {
        {"LuaController:getLang({})", "error in function 'getLang'."},
        {"LuaController:sendCMD('act', nil)", "invalid 'self' in function 'sendCMD'"},
        {"kept:setPosition(1, 2)", "invalid 'self' in function 'setPosition'"},
        {"LuaController:addButtonLight(kept)", "error in function 'addButtonLight'."},
        {"Node:create():setString('no label')", "invalid 'self' in function 'setString'"},
    };
    for (const auto& [script, message] : faults) {
        EXPECT_FALSE(run(script)) << script;
        EXPECT_THAT(takeErrors(), testing::ElementsAre(HasSubstr(message)));
    }
}

TEST_F(Updates, ScriptsReachTheGamesNamesPicturesAndScreens) {
    ASSERT_TRUE(enterCity());
    // The labels are put into the notice container so that textsOf() can find them from outside.
    // Type "0" stands for wood, and so the label for it must carry the name of wood, followed by
    // the label for item 200301.
    ASSERT_TRUE(run(R"(
        local game = LuaController:getInstance()
        assert(game:getResourceNameByType(0) == game:getLang("220066"))
        assert(game:getLang1("240013", "a horse"):find("a horse"))
        assert(game:getStringLength("äöü") == 3 and game:getLanguage() == "en")
        assert(game:getGoodsInfo(200301):stringForKey("itemId") == "200301")
        assert(not game:getGoodsInfo(7))

        place = Node:create()
        LuaController:getChatNoticeContainer():addChild(place)
        for _, id in ipairs({"0", "200301"}) do
            local name = Node:createLabel("", 20)
            place:addChild(name)
            game:addIconByType(place, id, name, 0, 60)
        end
        place:addChild(game:createGoodsIcon("200301", 50))
        assert(game:createParticleForLua("particle/unlock"))

        local reward, list = Dictionary:create(), Array:create()
        reward:setString("0", "type")
        reward:setString("777", "total")
        list:addObject(reward)
        game:retReward(list)
        game:showTipsView("Seven days of feasting", 1))"));
    EXPECT_EQ(textsOf(LuaController::getChatNoticeContainer()), lang(texts::wood) + "|" + CCCommonUtils::getNameById("200301") + "|");
    // The reward's total of 777 is the amount of wood that the player has afterwards.
    EXPECT_EQ(data()->resourceInfo.wood, 777);
    frames(3);
    PopupViewController* popups = PopupViewController::getInstance();
    EXPECT_THAT(textsOf(popups->getCurrentPopupView()), HasSubstr("Seven days of feasting"));
    EXPECT_TRUE(run("LuaController:removeAllPopup()"));
    EXPECT_EQ(popups->getCurrViewCount(), 0);
}

TEST_F(Updates, ChoiceOfTheReceiverLeadsBackToTheStore) {
    ASSERT_TRUE(enterCity());
    PopupViewController* popups = PopupViewController::getInstance();
    // The test does not open the store itself, so the view found after going back must have been
    // put there by the way back.
    LuaController::toSelectUser("9101", true, 2);
    settle();
    popups->goBackPopupView();
    frames(3);
    EXPECT_TRUE(dynamic_cast<GoldExchangeView*>(popups->getCurrentPopupView()));
}

TEST_F(Updates, GiftIsLimitedByItsKind) {
    Array* gifts = Array::create();
    // The record says that offer 9101 went to player 7, with a time 60 seconds ahead. It is given
    // in milliseconds, and LL keeps the product from overflowing 32 bits. updateExchangeGiftInfo()
    // below takes seconds instead.
    gifts->addObject(rowOf({{"exchangeId", "9101"}, {"receiverId", "7"}, {"sendTime", (now() + 60) * 1000LL}}));
    scripts()->initExchangeGiftInfo(gifts);
    // The last argument is false, so a refusal stays silent here. With true, as below, the player
    // is told, and the receiver's name is in the text.
    const auto may = [](const char* receiver, int kind) { return scripts()->canSendExchange("9101", receiver, "Ida", kind, false); };
    EXPECT_TRUE(may("7", 1) && may("8", 3));
    // Kind 1 ignores the record but needs a receiver. Kinds 2 and 3 are refused for player 7,
    // while player 8, who has no record, may get kind 3.
    EXPECT_FALSE(may("7", 2) || may("7", 3) || may("", 1));
    scripts()->updateExchangeGiftInfo("7", "9101", now() - 1);
    // Once the time has passed, kind 2 is allowed again. Kind 3 stays refused for a player who has
    // had the offer.
    EXPECT_TRUE(may("7", 2));
    EXPECT_FALSE(scripts()->canSendExchange("9101", "7", "Ida", 3, true));
    EXPECT_THAT(question(), HasSubstr("Ida"));
}

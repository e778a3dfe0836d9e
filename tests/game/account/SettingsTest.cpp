/*
 * Drives the settings pages by taps and drags at fixed points and checks which page, dialog,
 * message or stored switch results. Pages are mostly opened by name on top of a running city, and
 * dialogs are recognised by the text of their question. The tests of a new game and a new language
 * follow the whole path from the tap through the confirmation to the log-in after it, with the
 * local game server counting log-outs, answering late or hanging up. The points depend on the
 * layout of the pages, so moving an entry means changing them here.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/SettingPopUpView.h"
#include "player/DesktopSocial.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

class Settings : public PlayStage {
protected:
    // A key that was never stored counts as on.
    static bool isOn(const char* key) { return defaults()->getBoolForKey(key, true); }
    // A failed ASSERT leaves just this helper, not the test that called it. The two frames let the
    // page appear before the first tap.
    void open(const char* name) {
        ASSERT_TRUE(ViewTable::open(name));
        frames(2);
    }
};

TEST_F(Settings, MenuLeadsToItsPagesAndBack) {
    ASSERT_TRUE(enterCity());
    open("SettingPopUpView");
    PopupViewController* popups = PopupViewController::getInstance();
    // The reference keeps the menu alive, so an equal pointer later means the same menu and not a
    // new one at the same address.
    Ref<PopupBaseView> menu = popups->getCurrentPopupView();
    // A drag that begins on an entry must not open it.
    drag(Point(245, 640), Point(245, 560));
    seconds(1);
    EXPECT_EQ(popups->getCurrentPopupView(), menu);
    tap(Point(245, 640));
    EXPECT_TRUE(ViewTable::isA(popups->getCurrentPopupView(), "LanguageSettingView"));
    const Point backButton(40, 812);
    tap(backButton);
    seconds(1);
    EXPECT_EQ(popups->getCurrentPopupView(), menu);
    tap(Point(545, 640));
    EXPECT_TRUE(ViewTable::isA(popups->getCurrentPopupView(), "InnerSettingView"));
}

TEST_F(Settings, MenuShowsWhatThePlayerMayUse) {
    struct Case {
        const char* channel;
        int master;
        unsigned rows;
    };
    GlobalData* data = GlobalData::shared();
    // The menu is created but not opened. Channel and flag are set first, so that they are known
    // when it chooses its entries.
    for (const Case& each : {Case{"common", 0, 5}, Case{"21102", 0, 6}, Case{"common", 1, 21}}) {
        data->publishChannel = each.channel;
        data->playerInfo.gmFlag = each.master;
        SettingPopUpView* menu = SettingPopUpView::create();
        ASSERT_TRUE(menu);
        // gridAtIndex() returns null for the first index after the last entry, which ends the
        // count.
        unsigned count = 0;
        while (menu->gridAtIndex(menu->getTable(), count)) ++count;
        EXPECT_EQ(count, each.rows);
    }
}

TEST_F(Settings, ANewGameAsksTwiceAndStartsWithANewLogIn) {
    ASSERT_TRUE(enterCity());
    open("SetAccountView");
    const Point start{490, 178}, ok{428, 314}, cancel{212, 314};
    tap(start);
    ASSERT_TRUE(dialog());
    // Cancelling the first question must leave the game as it is, so the whole path can be started
    // again.
    tap(cancel);
    EXPECT_FALSE(dialog());
    tap(start);
    tap(ok);
    // The same point confirms both questions. Without this check, the second tap could fall on the
    // page behind.
    ASSERT_TRUE(dialog());
    tap(ok);
    ASSERT_TRUE(eventually([] { return GlobalData::shared()->playerInfo.uid == "200001"; }));
    EXPECT_TRUE(eventually([this] { return isInCity(); }));
}

TEST_F(Settings, ChangingGamesWarnsWithoutABoundAccount) {
    installDesktopSocial();
    ASSERT_TRUE(enterCity());
    open("SetAccountView");
    const Point bind{485, 447}, start{490, 178}, change{375, 75}, cancel{212, 314};
    tap(change);
    // The warning is one part of a longer question, hence the search for a substring. With a bound
    // account the question is compared as a whole.
    EXPECT_THAT(question(), testing::HasSubstr(lang(texts::noReturnWithoutAccount)));
    tap(cancel);
    tap(bind);
    // Binding is answered later. The stored networks become non-zero when it has succeeded, and
    // the next question depends on them.
    ASSERT_TRUE(eventually([] { return defaults()->getIntegerForKey(quickLogin::boundNetworks) != 0; }));
    seconds(1);
    tap(change);
    EXPECT_EQ(question(), lang(texts::youWillLeaveThisGame));
    tap(cancel);
    tap(start);
    EXPECT_EQ(question(), lang("client.returnWithAccount"));
}

TEST_F(Settings, AccountActionsReportTheirEndOnOtherPages) {
    installDesktopSocial();
    ASSERT_TRUE(enterCity());
    struct Case {
        int action;
        const char* textId;
    };
    // The order matters: the second case disconnects the account that the first has connected.
    for (const Case& each : {Case{BindManager::Bind, texts::gameIsConnected}, Case{BindManager::Unbind, texts::accountIsDisconnected}}) {
        SCOPED_TRACE(each.textId);
        BindManager::getInstance()->callJniForSDK(each.action, channels::facebook);
        // No account page is open, so the message is searched in the whole running scene.
        EXPECT_TRUE(eventually([&] { return findText(Director::getInstance()->getRunningScene(), lang(each.textId)); }));
    }
}

TEST_F(Settings, SwitchesTakeEffectAndAreKept) {
    ASSERT_TRUE(enterCity());
    open("InnerSettingView");
    // The map is sorted by the addresses of the keys, so the order of the switches is arbitrary
    // and none may depend on another.
    const std::map<const char*, Point> switches{{"isEffectOn", {210, 620}}, {"isBGMusicOn", {494, 620}}, {"TASK_TIPS_ON", {514, 380}}};
    for (const auto& [key, place] : switches) {
        SCOPED_TRACE(key);
        EXPECT_TRUE(isOn(key));
        tap(place);
        EXPECT_FALSE(isOn(key));
        // A drag also flips the switch, even if it ends beside it.
        drag(place, place + Point(0, 200));
        seconds(1);
        EXPECT_TRUE(isOn(key));
        // The switch goes from on to off by the tap, back to on by the drag and off again here, so
        // it ends in a state that differs from the default.
        tap(place);
    }
    tap(Point(320, 560));
    // Reads the values again from the storage, so a switch that changed in memory alone would be
    // on again.
    defaults()->reload();
    for (const auto& [key, place] : switches) EXPECT_FALSE(isOn(key)) << key;
}

TEST_F(Settings, ANewLanguageWorksWithoutAServerAnswer) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"silent", [this] { servers.game().answerLate("DceLogout", 3600); }},
        {"gone", [this] { servers.game().closeInsteadOfHearing("DceLogout"); }},
    };
    for (const auto& [server, fail] : cases) {
        SCOPED_TRACE(server);
        // The case before has changed the language. German must be a new choice each time, or no
        // dialog would open.
        defaults()->setStringForKey("preferred-language", "en");
        ASSERT_TRUE(enterCity());
        open("LanguageSettingView");
        // The failure is set up after the city was entered, so it hits the log-out that the new
        // language causes.
        fail();
        tap(Point(247, 640));
        ASSERT_TRUE(dialog());
        confirm();
        std::set<std::string> asked;
        // Waits first until the city is left and then until it is back. The question is noted at
        // each look, so a dialog that shows up on the way and vanishes again is noticed too.
        for (const bool isBack : {false, true})
            ASSERT_TRUE(eventually([&] {
                asked.insert(question());
                return isInCity() == isBack;
            }));
        // An empty text means that no dialog was open.
        asked.erase("");
        EXPECT_THAT(asked, testing::IsEmpty());
    }
}

TEST_F(Settings, NewLanguageStartsWithANewLogIn) {
    ASSERT_TRUE(enterCity());
    open("LanguageSettingView");
    const Point english{94, 640}, german{247, 640};
    tap(english);
    EXPECT_FALSE(dialog()) << "English is in use already";
    EXPECT_EQ(lang(texts::cancel), "Cancel");

    // The counter runs on from earlier requests, so the difference is compared.
    const int before = servers.game().requestCount("DceLogout");
    tap(german);
    ASSERT_TRUE(dialog());
    confirm();
    ASSERT_TRUE(eventually([this] { return !isInCity(); }));
    EXPECT_EQ(servers.game().requestCount("DceLogout"), before + 1);
    EXPECT_EQ(PopupViewController::getInstance()->getCurrViewCount(), 0);
    ASSERT_TRUE(eventually([this] { return isInCity(); }));
    EXPECT_EQ(lang(texts::cancel), "Abbrechen");
    // The chat bar can show a last line only when the chats have arrived.
    EXPECT_TRUE(eventually([] { return !chat()->countryChats.empty(); }));
    EXPECT_NE(hud()->m_messageText->getString(), lang(texts::noNewsSayHello)) << "the chat bar shows the last line";
    // One more start shows that the language was stored and not just used for the running game.
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(lang(texts::cancel), "Abbrechen");
}

}
}

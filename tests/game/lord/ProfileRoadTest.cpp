/*
 * Plays through the pages around the lord against local servers: profile, renaming, portraits,
 * level rewards, blocked players, notification switches, gift codes, photo uploads and special
 * log-ins. A typical test prepares the server's player, enters the city, opens a page by name and
 * taps on it. It then compares three things: the screen, the client's data() and the server's
 * player(). Several tests delay, refuse or drop an answer to check that the client neither loses a
 * result nor asks twice. A step that sends a request needs rest() before its result is checked.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/account/BindCommands.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/UploadImageController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/chat.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/PushSettingView.h"
#include "Classes/view/popup/account/start/KoreaTextTab.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/profile/ChangeNickNameView.h"
#include "Classes/view/popup/lord/profile/RoleCell.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/lord/profile/UserUpgradeView.h"
#include "DseGetUserInfo.pb.h"
#include "DsePlayerPush.pb.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"
#include "server/GameServer.h"
#include "server/Neighbours.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"
#include "tests/support/letOthersAct.h"

namespace game {

namespace {

// The helpers act on the page that is on top at the time of the call, so a dialog or a closing
// page changes their target. Tests that follow a page beyond that keep their own reference to it.
class ProfileRoad : public PlayStage {
protected:
    static PopupBaseView* top() { return popups()->getCurrentPopupView(); }
    static bool isOpen(const char* name) { return ViewTable::isA(top(), name); }
    // A failed ASSERT ends just this helper and not the calling test, which goes on with whatever
    // page is on top.
    void open(const char* name) {
        ASSERT_TRUE(ViewTable::open(name));
        rest();
    }
    /// Waits for all answers and for the end of short animations.
    void rest() {
        settle();
        seconds(0.6f);
    }
    /// Returns whether this text is visible anywhere on the screen.
    testing::AssertionResult shows(const std::string& text) const { return showsText(scene(), text); }
    // Taps the first button on the top page whose title matches exactly. It returns right after
    // the tap, because the tap may close the page that owns the collected buttons. If no button
    // matches, the test is marked as failed but goes on.
    void press(const std::string& title) {
        for (Button* button : allShown<Button>(top()))
            if (button->getCurrentTitle() == title) {
                tap(button);
                return rest();
            }
        ADD_FAILURE() << "no button " << title;
    }
    // Typing a name makes the page ask the server whether it is taken. The rest() lets that answer
    // arrive, unless a test delays it.
    void typeName(const std::string& name) {
        allShown<InputFieldMultiLine>(top()).at(0)->setText(name);
        rest();
    }
    // Counts the item in the client's data. The server's count is in player().items, and the two
    // can differ while an answer is pending.
    static int held(int item) { return items()->getToolInfoById(item).getCNT(); }
    // Changes the server's copy of the player and not data(). Tests therefore call it before
    // entering the city, or bring the client up to date themselves.
    void change(const std::function<void(server::PlayerState&)>& how) { servers.game().changePlayer(server::LocalServers::uid, how); }
};

// The cases mark the limits: 16 characters pass and 17 are too long, while 2 are too short and 3
// pass. A space is allowed inside a name but not at its edges. A bracket gets its own message
// instead of the general one about letters.
TEST(LordsName, ErrorsAreReportedInOrder) {
    const std::pair<const char*, const char*> cases[] = {{"Abc", ""},
                                                         {"Ab c", ""},
                                                         {"Sixteen letters1", ""},
                                                         {"Seventeen letters", texts::lordNameTooLong},
                                                         {"", texts::lordNameTooShort},
                                                         {"Ab", texts::lordNameTooShort},
                                                         {" Abc", texts::lordNameHasSpaceAtEdge},
                                                         {"Abc ", texts::lordNameHasSpaceAtEdge},
                                                         {"(Abc", texts::lordNameHasBracket},
                                                         {"Ab_c", texts::lordNameLetters},
                                                         {"Jürgen", texts::lordNameLetters}};
    for (const auto& [name, fault] : cases) EXPECT_EQ(ChangeNickNameView::faultOf(name, false), fault) << name;
    EXPECT_EQ(ChangeNickNameView::faultOf("Abc", true), texts::nameIsTaken);
}

// The march is awaited in frames of one second, 600 at most. A raid that never arrives then fails
// the assertion after the loop instead of blocking the test run.
constexpr int raid = 2, longestMarch = 600;

TEST_F(ProfileRoad, TheOwnProfileUpdatesAfterARaid) {
    ASSERT_TRUE(enterCity());
    const PlayerInfo& lord = data()->playerInfo;
    const double before = lord.getTotalPower();
    // The page is opened before the raid, so the new power can appear on it only if the open page
    // refreshes itself.
    open("RoleInfoView");
    letOthersAct(raid);
    for (int second = 0; second < longestMarch && lord.getTotalPower() == before; ++second) frames(1, 1);
    ASSERT_NE(lord.getTotalPower(), before);
    rest();
    EXPECT_TRUE(findText(top(), CC_CMDITOA(static_cast<int>(lord.getTotalPower()))));
}

TEST_F(ProfileRoad, TheOwnProfileCountsARaidWithoutDefenders) {
    // With no army there are no troops to lose, so this test waits for the server's count of lost
    // battles and not for a change of power.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.army.clear(); });
    ASSERT_TRUE(enterCity());
    open("RoleInfoView");
    const auto lost = [this] { return player().of<ExUserArea>().battleslose(); };
    const int before = lost();
    letOthersAct(raid);
    for (int second = 0; second < longestMarch && lost() == before; ++second) frames(1, 1);
    ASSERT_GT(lost(), before);
    rest();
    EXPECT_EQ(data()->playerInfo.battleLose, lost());

    // The five notifications come within one second. The page may answer them with one more
    // request at most, however many mails arrive.
    const int asked = servers.game().requestCount("DceGetUserInfo");
    for (int mail = 0; mail < 5; ++mail) {
        post("mailListChange");
        seconds(0.2f);
    }
    EXPECT_LE(servers.game().requestCount("DceGetUserInfo"), asked + 1) << "many mails cause one request";
}

TEST_F(ProfileRoad, TheWidestNameLeavesRoomForItsQuill) {
    const std::string widest(16, 'W');
    ASSERT_TRUE(enterCity());
    // The name is set on both sides. If just the client had it, the answer to the page's request
    // could put the old, shorter name back.
    change([&](server::PlayerState& lord) { lord.name = widest; });
    data()->playerInfo.name = widest;
    open("RoleInfoView");
    const Node* name = findText(top(), widest);
    ASSERT_TRUE(name);
    EXPECT_LE(name->boundingBox().getMaxX(), 545);
}

TEST_F(ProfileRoad, ASlowProfileShowsASpinnerUntilItsData) {
    constexpr double late = 5;
    ASSERT_TRUE(enterCity());
    const auto isWaiting = [] { return !allShown<WaitInterface>(top()).empty(); };
    // The page opens at once and shows its own spinner while the answer is held back for 5
    // seconds. Advancing the clock by the same time releases the answer.
    servers.game().answerLate("DceGetUserInfo", late);
    ASSERT_TRUE(ViewTable::open("RoleInfoView"));
    seconds(1);
    EXPECT_TRUE(isWaiting());
    EXPECT_FALSE(findText(top(), "0")) << "no number of kills shows before the answer";
    clock::advance(late);
    EXPECT_TRUE(eventually([&] { return !isWaiting() && !allShown<RoleCell>(top()).empty(); }));

    servers.game().answerLate("DceGetUserInfo", late);
    // For another player's uid, create() requests the data first. The game's general wait display
    // bridges that time, and the page opens by itself when the answer is there.
    GeneralsPopupView::create(server::neighbours(1).front());
    EXPECT_TRUE(GameController::getInstance()->isWaitShown());
    clock::advance(late);
    EXPECT_TRUE(eventually([] { return isOpen("GeneralsPopupView"); }));
}

TEST_F(ProfileRoad, RenamingSpendsTheItemOnlyWhenGranted) {
    change([](server::PlayerState& state) { state.items[itemIds::rename] = 1; });
    ASSERT_TRUE(enterCity());
    open("RoleInfoView");
    Ref<PopupBaseView> profile = top();
    EXPECT_EQ(allShown<RoleCell>(profile).size(), 20u);
    tap(Point(200, 726));
    rest();
    ASSERT_TRUE(isOpen("ChangeNickNameView"));

    // The neighbour's data is generated here just to obtain a name that the server already knows
    // as taken.
    DseGetUserInfo neighbour;
    server::fillNeighbour(server::neighbours(1).front(), neighbour);
    typeName(neighbour.name());
    EXPECT_TRUE(shows(lang(texts::nameIsTaken)));
    press(lang(texts::renameLord));
    ASSERT_FALSE(dialog()) << "a taken name must not be sent to the server";

    const std::string widest(16, 'W');
    typeName(widest);
    EXPECT_TRUE(shows(widest)) << "the widest name fits on one line";

    typeName("Aldwin");
    // The refusal is set after typeName(), because the name check is a DcePlayerModify request as
    // well and would otherwise use up the refusal meant for the rename.
    servers.game().refuseNext("DcePlayerModify", 1);
    press(lang(texts::renameLord));
    ASSERT_TRUE(dialog());
    confirm();
    rest();
    EXPECT_EQ(held(itemIds::rename), 1);

    // The refusal has left the page open with the typed name and the item unspent, so pressing the
    // button once more is enough. This time the page closes and the item goes from 1 to 0.
    press(lang(texts::renameLord));
    EXPECT_EQ(top(), profile);
    EXPECT_TRUE(shows("Aldwin"));
    EXPECT_EQ(player().name, "Aldwin");
    EXPECT_EQ(held(itemIds::rename), 0);
}

TEST_F(ProfileRoad, RenamingWithoutTheItemCostsTheShownGold) {
    change([](server::PlayerState& state) { state.items[itemIds::rename] = 0; });
    ASSERT_TRUE(enterCity());
    const int gold = data()->playerInfo.gold, price = CCCommonUtils::getGoldBuyItem(itemIds::rename);
    ASSERT_GT(price, 0);
    open("ChangeNickNameView");
    typeName("Aldwin");
    // Just the client's gold is set to 0, so the client itself has to notice the shortage. The
    // server keeps the real amount, which pays for the rename later in the test.
    data()->playerInfo.gold = 0;
    tap(allShown<Button>(top()).back());
    rest();
    // Two dialogs lie between the button and the page that sells gold, hence two confirmations.
    confirm();
    confirm();
    rest();
    ASSERT_TRUE(isOpen("GoldExchangeView"));
    popups()->goBackPopupView();
    rest();
    ASSERT_TRUE(shows("Aldwin")) << "the typed name is kept";
    // The client's amount is put back to match the server's. The final check, gold minus price,
    // would otherwise compare with a made-up balance.
    data()->playerInfo.gold = gold;
    tap(allShown<Button>(top()).back());
    rest();
    ASSERT_EQ(question(), lang(texts::askToChangeName, std::to_string(price)));
    confirm();
    rest();
    EXPECT_EQ(player().name, "Aldwin");
    EXPECT_EQ(data()->playerInfo.gold, gold - price);
    EXPECT_EQ(top(), nullptr);
}

TEST_F(ProfileRoad, ARenamingWithALostAnswerShowsAfterLogIn) {
    change([](server::PlayerState& state) { state.items[itemIds::rename] = 1; });
    ASSERT_TRUE(enterCity());
    open("GeneralsPopupView");
    const Ref<PopupBaseView> lord = top();
    open("ChangeNickNameView");
    typeName("Aldwin");
    // The server carries out the rename but closes the connection instead of answering, so the
    // client can learn the result only from the new log-in. The operation is named because name
    // checks use the same kind of request.
    servers.game().closeInsteadOfAnswering("DcePlayerModify", op::player::Rename);
    press(lang(texts::renameLord));
    logInAgain();
    rest();
    EXPECT_EQ(player().name, "Aldwin");
    EXPECT_EQ(top(), lord) << "the rename page has closed, so that no second name is paid for";
    EXPECT_TRUE(shows("Aldwin"));

    constexpr const char* portrait = "g008";
    servers.game().closeInsteadOfAnswering("DcePlayerModify", op::player::ChangePortrait);
    // The request takes the portrait's index, while data() keeps its name, so the name is
    // converted here. The lord's page is still open and must show the new picture after the
    // log-in.
    request::changePortraitForGold(CCCommonUtils::getIndexByPic(portrait), CCCommonUtils::getGoldBuyItem(itemIds::portrait));
    logInAgain();
    rest();
    EXPECT_EQ(data()->playerInfo.pic, portrait);
    EXPECT_TRUE(findShown<Sprite>(top(), [](Sprite* each) {
        return each->getSpriteFrame() == CCLoadSprite::getSF(std::string("lingzhu_lord_middle_") + portrait + ".png");
    }));
}

TEST_F(ProfileRoad, ALateNameCheckDoesNotJudgeANewerName) {
    constexpr double late = 5;
    ASSERT_TRUE(enterCity());
    open("ChangeNickNameView");
    DseGetUserInfo neighbour;
    server::fillNeighbour(server::neighbours(1).front(), neighbour);
    // The answer about the neighbour's name is held back until "Aldwin" stands in the field. If
    // the page applied it without comparing names, it would call the free name taken and block the
    // button.
    servers.game().answerLate("DcePlayerModify", late);
    typeName(neighbour.name());
    typeName("Aldwin");
    clock::advance(late);
    rest();
    EXPECT_FALSE(shows(lang(texts::nameIsTaken)));
    EXPECT_TRUE(allShown<Button>(top()).back()->isEnabled());
}

TEST_F(ProfileRoad, PortraitsCostAnItemOrAreOfferedForGold) {
    change([](server::PlayerState& state) { state.items[itemIds::portrait] = 1; });
    ASSERT_TRUE(enterCity());
    const Point sixth{245, 441}, seventh{395, 441};
    const auto choose = [&](Point portrait) {
        open("ChangePicView");
        tap(portrait);
        press(lang(texts::ok));
    };
    choose(sixth);
    EXPECT_EQ(data()->playerInfo.pic, "g008");
    EXPECT_EQ(held(itemIds::portrait), 0);
    // Choosing the current portrait again gives a hint and closes the page. It must not ask for an
    // item or for gold, although no item is left.
    choose(sixth);
    EXPECT_TRUE(shows(lang(texts::alreadySelected)));
    EXPECT_EQ(top(), nullptr);
    // A portrait that the player owns can be chosen with or without an item.
    constexpr Point first{95, 641};
    // The item paid for g008 above, and its count is now 0. Going to g044 and back to g008 shows
    // that a portrait once paid for stays owned.
    for (const auto& [portrait, name] : {std::pair{first, "g044"}, {sixth, "g008"}}) {
        choose(portrait);
        EXPECT_EQ(top(), nullptr);
        EXPECT_EQ(data()->playerInfo.pic, name);
    }
    // The seventh portrait is not owned and no item is left, so this choice leads to the purchase
    // dialog. The portrait and the gold at the server must stay as they are until the purchase is
    // confirmed there.
    open("ChangePicView");
    tap(seventh);
    const int price = CCCommonUtils::getGoldBuyItem(itemIds::portrait), gold = player().gold;
    EXPECT_TRUE(shows(lang("client.portraitCosts", CC_CMDITOA(price)))) << "the price shows before the purchase dialog";
    press(lang(texts::ok));
    ASSERT_TRUE(isOpen("UseToolView"));
    EXPECT_TRUE(findShown<Sprite>(top(), [](Sprite* each) { return each->getSpriteFrame() == CCLoadSprite::getSF("g038.png"); }));
    EXPECT_EQ(CCCommonUtils::getPicByIndex(player().pic), "g008") << "nothing is bought yet";
    tap(findText(top(), lang(texts::buyAndUse)));
    rest();
    EXPECT_EQ(top(), nullptr);
    EXPECT_EQ(data()->playerInfo.pic, "g038");
    EXPECT_EQ(CCCommonUtils::getPicByIndex(player().pic), "g038");
    EXPECT_EQ(player().gold, gold - price);
}

TEST_F(ProfileRoad, TheFiguresScrollAgainAfterTheBackKey) {
    ASSERT_TRUE(enterCity());
    open("RoleInfoView");
    const ScrollView* figures = allShown<ScrollView>(top()).at(0);
    tap(Point(100, 682));
    rest();
    ASSERT_TRUE(isOpen("ChangePicPopupView"));
    // The profile stops scrolling while the portrait page lies over it. Closing that page with the
    // back key must turn scrolling on again, or the profile would look fine but no longer move.
    EXPECT_FALSE(figures->isTouchEnabled());
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    rest();
    ASSERT_TRUE(isOpen("RoleInfoView"));
    EXPECT_TRUE(figures->isTouchEnabled());
}

TEST_F(ProfileRoad, ListsKeepTheirScrollPositionAfterAReconnect) {
    constexpr float scrolled = 60;
    ASSERT_TRUE(enterCity());
    for (const char* name :
         {"RoleInfoView", "ActivityListView", "AllianceRankView", "PlayerRankListView", "ScienceListView", "TroopsView"}) {
        SCOPED_TRACE(name);
        open(name);
        // The lambda keeps the page alive but looks the list up anew on each call, because a page
        // may replace its list when it refreshes. The condition picks a list with more than 60
        // units to scroll, so that the offset set below lies within its range.
        const auto list = [page = Ref<PopupBaseView>(top())] {
            return findShown<ScrollView>(page, [](ScrollView* each) { return each->minContainerOffset().y < -scrolled; });
        };
        ASSERT_TRUE(list());
        // The position is measured from the minimum offset. With a minimum of -200, for example,
        // the list is moved to -140.
        list()->setContentOffset(list()->minContainerOffset() + Point(0, scrolled));
        servers.game().closeConnections();
        logInAgain();
        EXPECT_FALSE(runUntil([] { return GameController::getInstance()->isWaitShown(); }, 30));
        rest();
        EXPECT_EQ(list()->getContentOffset().y - list()->minContainerOffset().y, scrolled);
    }
}

TEST_F(ProfileRoad, SwipedPagesComeToRestWhenADialogEndsTheSwipe) {
    constexpr float swipe = 100;
    ASSERT_TRUE(enterCity());
    for (const auto& [name, pageWidth] : {std::pair{"AllianceCheckView", 230},
                                          {"ChangePicPopupView", 450},
                                          {"GoldExchangeAdvertisingView", 540},
                                          {"KingChangePalaceView", 640}}) {
        SCOPED_TRACE(name);
        open(name);
        // The reference keeps the table alive until the end of the pass, as it is still needed
        // after the dialog has come up.
        const Ref<TableView> pages =
            findShown<TableView>(top(), [](TableView* each) { return each->getDirection() == ScrollDirection::Horizontal; });
        ASSERT_TRUE(pages);
        const float before = pages->getContentOffset().x;
        touchDown(middleOf(pages));
        touchMove(middleOf(pages) - Point(swipe, 0));
        ASSERT_EQ(pages->getContentOffset().x, before - swipe);
        // The dialog appears while the finger is still down, so the table does not get a normal
        // end of the swipe and has to settle on a page without it.
        YesNoDialog::showYesDialog("");
        rest();
        // The remainder is the distance to the nearest whole page, so coming to rest on the old
        // page or on a neighbouring one is equally right. A table of width 450 that stays where
        // the finger left it would give -100.
        EXPECT_EQ(std::remainder(pages->getContentOffset().x - before, pageWidth), 0);
        // The touch is still ended here, so that the next page in the loop starts without a finger
        // on the screen.
        touchUp(middleOf(pages));
        popups()->removeAllPopupView();
        rest();
    }
}

TEST_F(ProfileRoad, UnblockingKeepsTheListsScrollPosition) {
    constexpr int many = 12;
    constexpr float scrolled = 30;
    ASSERT_TRUE(enterCity());
    for (const std::string& uid : server::neighbours(many)) request::blockInChat(uid);
    rest();
    open("ShieldUnlockPopUpView");
    TableView* list = findShown<TableView>(top());
    list->setContentOffset(list->minContainerOffset() + Point(0, scrolled));
    press(lang(texts::unblock));
    ASSERT_EQ(player().blocked.size(), many - 1u);
    // Both offsets are needed: with 11 rows instead of 12 the content is shorter and the minimum
    // itself has moved. The raw offset would differ even if the list looked unmoved.
    EXPECT_EQ(list->getContentOffset().y - list->minContainerOffset().y, scrolled);
}

TEST_F(ProfileRoad, OnASlowConnectionEachPlayerIsUnblockedOnce) {
    ASSERT_TRUE(enterCity());
    const std::vector<std::string> uids = server::neighbours(3);
    for (const std::string& uid : uids) {
        request::blockInChat(uid);
        rest();
    }
    open("ShieldUnlockPopUpView");
    std::vector<Button*> buttons = allShown<Button>(top());
    // The page has other buttons as well, so just those titled for unblocking are kept. Their
    // number must equal the number of blocked players, one button for each row.
    buttons.erase(
        std::remove_if(buttons.begin(), buttons.end(), [](Button* each) { return each->getCurrentTitle() != lang(texts::unblock); }),
        buttons.end());
    ASSERT_EQ(buttons.size(), uids.size());
    constexpr double soon = 1, late = 5;
    // The places are stored as points because the buttons' rows move when a player leaves the
    // list.
    const Point first = middleOf(buttons[0]), second = middleOf(buttons[1]);
    const int asked = servers.game().requestCount("DceBanUserChat");
    // Both unblockings are under way at once: the first is answered after 1 second, the second
    // after 5.
    for (const auto& [place, seconds] : {std::pair{first, soon}, {second, late}}) {
        servers.game().answerLate("DceBanUserChat", seconds);
        tap(place);
    }
    // After the first answer its row disappears and the second player moves up to the first place.
    // The tap there hits a player whose answer is still pending, so it must not send a third
    // request.
    clock::advance(soon);
    rest();
    tap(first);
    rest();
    EXPECT_EQ(servers.game().requestCount("DceBanUserChat"), asked + 2) << "the row that has moved to this place was requested already";
    clock::advance(late);
    rest();
    // Of three blocked players two are released, which leaves 1.
    EXPECT_EQ(player().blocked.size(), 1u);
}

TEST_F(ProfileRoad, OtherPlayersCanBeUnblockedButNotRenamed) {
    ASSERT_TRUE(enterCity());
    const std::string uid = server::neighbours(1).front();
    popups()->addPopupInView(RoleInfoView::createInfoByUid(uid));
    rest();
    // Another player's profile has 10 figures, while the lord's own has 20.
    EXPECT_EQ(allShown<RoleCell>(top()).size(), 10u);
    // On the own profile these two places open the rename page and the portrait page. Here neither
    // tap may open anything.
    tap(Point(200, 726));
    tap(Point(100, 680));
    EXPECT_TRUE(isOpen("RoleInfoView"));
    EXPECT_EQ(data()->playerInfo.name, player().name);

    request::blockInChat(uid);
    rest();
    ASSERT_EQ(player().blocked.size(), 1u);
    open("ShieldUnlockPopUpView");
    press(lang(texts::unblock));
    EXPECT_TRUE(player().blocked.empty());
    EXPECT_TRUE(shows(lang(texts::noPlayerIsBlocked)));

    request::blockInChat(uid);
    rest();
    open("ShieldUnlockPopUpView");
    servers.game().closeInsteadOfAnswering("DceBanUserChat");
    press(lang(texts::unblock));
    logInAgain();
    EXPECT_TRUE(player().blocked.empty());
    EXPECT_TRUE(shows(lang(texts::noPlayerIsBlocked))) << "the log-in shows the unblocking whose answer was lost";
}

TEST_F(ProfileRoad, EachNewLevelIsShownAndPaidOnce) {
    ASSERT_TRUE(enterCity());
    const int level = player().level;
    // Two levels are gained in one step and announced by a single push, yet the client has to show
    // and pay them one after the other.
    change([](server::PlayerState& state) {
        state.gainExp(state.expMax());
        state.gainExp(state.expMax());
    });
    servers.game().push(player().lordNews());
    // The first pass claims its reward with the button and the second with the back key. In the
    // second pass another page is also opened over the window, to show that the window comes back.
    for (int next = level + 1; next <= level + 2; ++next) {
        ASSERT_TRUE(eventually([] { return isOpen("UserUpgradeView"); }));
        if (next > level + 1) {
            // The window about the new level waits while another page is open.
            popups()->openPage(RoleInfoView::create(&data()->playerInfo));
            rest();
            ASSERT_TRUE(isOpen("RoleInfoView"));
            Director::getInstance()->getKeypadDispatcher()->dispatchBack();
            ASSERT_TRUE(eventually([] { return isOpen("UserUpgradeView"); }));
        }
        // The window about the new level also waits for a notice that closes all other views.
        popups()->removeAllPopupView();
        YesNoDialog::showConfirmCloseAllView("", "");
        rest();
        EXPECT_FALSE(isOpen("UserUpgradeView"));
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        ASSERT_TRUE(eventually([] { return isOpen("UserUpgradeView"); }));
        // The window about the new level opens by itself. So it first ignores the back key, which may have been meant for the page before.
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        EXPECT_TRUE(isOpen("UserUpgradeView"));
        // The window ignores the back key at first. After this wait the key counts, which the
        // second pass needs for claiming.
        seconds(1.1f);
        // A repeated notification must not skip a level: lordLevelUp stays at the last level paid
        // until the reward is requested.
        post("PlayerLevelup");
        rest();
        EXPECT_EQ(data()->lordLevelUp, next - 1);
        // The back key collects the reward as well.
        if (next == level + 1) {
            // The answer takes 10 seconds, so the reward is booked at the server while the client
            // still waits for it. The next pass can begin only when the answer has arrived and the
            // window for the second level opens.
            servers.game().answerLate("DcePlayerModify", 10, op::player::TakeLevelReward);
            press(lang(texts::claimNow));
            // Post the level-up again, as the city does when it is opened again: the window must not return.
            post("PlayerLevelup");
            rest();
            EXPECT_FALSE(isOpen("UserUpgradeView")) << "the window stays closed while its reward is requested";
        } else {
            Director::getInstance()->getKeypadDispatcher()->dispatchBack();
            rest();
        }
        EXPECT_EQ(player().rewardedLevel, next);
    }
    seconds(3);
    EXPECT_EQ(top(), nullptr);
    // Paying a level twice, or showing it without paying, would make the client's count and power
    // differ from the server's.
    EXPECT_EQ(held(200302), player().items[200302]);
    EXPECT_EQ(data()->playerInfo.playerPower, player().lordPower());
}

TEST_F(ProfileRoad, OnlyTheOwnProfileLeadsToJoiningAnAlliance) {
    ASSERT_TRUE(enterCity());
    ASSERT_FALSE(data()->playerInfo.isInAlliance());
    open("RoleInfoView");
    press(lang(texts::allianceCaption));
    EXPECT_TRUE(isOpen("JoinAllianceView"));

    // This player is in no alliance, just like the own lord. The missing caption therefore comes
    // from the profile being someone else's and not from a membership.
    const Ref<PlayerInfo> loner = adopt(new PlayerInfo);
    loner->uid = "no neighbour";
    popups()->addPopupInView(RoleInfoView::create(loner));
    rest();
    EXPECT_FALSE(findText(top(), lang(texts::allianceCaption)));
}

TEST_F(ProfileRoad, NoticesAreListedOnceAndSwitchedAtTheServer) {
    ASSERT_TRUE(enterCity());
    data()->pushSettings.clear();
    // Kind 1 is sent twice, yet just two rows may result from the five settings. The tap below
    // hits the second row, which belongs to kind 7, and must leave kind 1 switched on.
    for (const int kind : {1, 4, 1, 10, 7}) {
        data()->pushSettings.emplace_back(PushSettingInfo::create());
        data()->pushSettings.back()->parse(rowOf({{"type", kind}, {"status", 1}}));
    }
    open("PushSettingView");
    EXPECT_EQ(static_cast<PushSettingView*>(top())->numberOfCellsInTableView(nullptr), 2);
    tap(Point(520, 380));
    rest();
    EXPECT_EQ(player().pushSettings[7], 0);
    EXPECT_EQ(player().pushSettings[1], 1);
    EXPECT_FALSE(CCCommonUtils::isPushNotify(7));
}

TEST_F(ProfileRoad, ASwitchCancelsAndSchedulesItsNotifications) {
    ASSERT_TRUE(enterCity());
    port()->isCargoOn = true;
    port()->cargoTime = now() + 600;
    std::vector<std::string> calls;
    // The watcher records each call whose name contains "Notification" together with its first
    // argument, the notice's number. One string then shows both, such as cancelNotification99.
    Shell::setWatcher([&](const std::string&, const std::string& method, const std::vector<ShellValue>& arguments) {
        if (method.find("Notification") != std::string::npos)
            calls.push_back(method + std::to_string(std::get<std::int32_t>(arguments[0])));
    });
    for (const auto& [kind, notice] : {std::pair{7, "99"}, {9, "89757"}}) {
        data()->pushSettings = {PushSettingInfo::create()};
        data()->pushSettings.back()->parse(rowOf({{"type", kind}, {"status", 1}}));
        open("PushSettingView");
        for (const bool turnsOn : {false, true}) {
            calls.clear();
            tap(Point(520, 620));
            // Switching on cancels first as well and then schedules, so the same notice cannot be
            // pending twice. Switching off stops after the cancelling.
            std::vector<std::string> expected{std::string("cancelNotification") + notice};
            if (turnsOn) expected.push_back(std::string("pushNotification") + notice);
            EXPECT_EQ(calls, expected) << kind;
        }
    }
    // The watcher refers to the local list of calls, so it must be removed before the test ends.
    Shell::setWatcher(nullptr);
}

TEST_F(ProfileRoad, NotificationSwitchesAreKept) {
    ASSERT_TRUE(enterCity());
    open("PushSettingView");
    // This local function hides the fixture's shows(): it looks for a sprite with the given frame
    // instead of a text.
    const auto shows = [](const char* frame) {
        return findShown<Sprite>(top(), [&](Sprite* each) { return each->getSpriteFrame() == CCLoadSprite::getSF(frame); }) != nullptr;
    };
    const Point horn{402, 620}, firstSwitch{520, 620};
    EXPECT_FALSE(shows("sound.png"));
    tap(horn);
    rest();
    EXPECT_TRUE(shows("sound.png"));
    EXPECT_FALSE(shows("shezhi_di1.png"));

    // The server changes the setting, but the connection is lost before its reply. The new log-in must update the switch on the page.
    servers.game().closeInsteadOfAnswering("DcePlayerModify", op::player::SwitchNotice);
    NetManager::getInstance()->setAutoConnect(true);
    // The flag is still set from the first log-in. Without clearing it, the wait below would end
    // at once, before the client had reconnected.
    data()->isInitFinish = false;
    tap(firstSwitch);
    ASSERT_TRUE(eventually([] { return data()->isInitFinish; }));
    rest();
    EXPECT_EQ(player().pushSettings[1], 0);
    EXPECT_TRUE(shows("shezhi_di1.png"));

    // The switch is turned on again before the city is entered anew. The horn's state must survive
    // that entry, as the last check shows.
    tap(firstSwitch);
    rest();
    ASSERT_TRUE(enterCity());
    open("PushSettingView");
    EXPECT_TRUE(shows("sound.png"));
}

TEST_F(ProfileRoad, GiftCodeIsRedeemedOnce) {
    ASSERT_TRUE(enterCity());
    const std::size_t mails = player().mails.size();
    // The second code has a space at its end and is still accepted. The third differs from it in a
    // capital letter and counts as the same code, so it has been used already.
    for (const auto& [code, outcome] :
         {std::pair{"nonsense", texts::giftCodeIsUnknown}, {"welcome ", texts::giftWaitsInMail}, {"Welcome", texts::giftCodeAlreadyUsed}}) {
        open("CDkeyPopUpView");
        allShown<EditBox>(top()).at(0)->setText(code);
        frames(2);
        press(lang(texts::ok));
        EXPECT_TRUE(eventually([&, outcome = outcome] { return shows(lang(outcome)); })) << code;
        EXPECT_EQ(top(), nullptr);
    }
    // Three attempts may add just one mail, the gift of the accepted code.
    ASSERT_EQ(player().mails.size(), mails + 1);
    EXPECT_EQ(lang(std::to_string(player().mails.rbegin()->second.messageid())), "Here is the gift for your code.");
}

TEST_F(ProfileRoad, AnUploadReportsItsResult) {
    ASSERT_TRUE(enterCity());
    const std::string file = Files::shared()->getWritablePath() + "photo.png";
    // The first case writes no file, so the upload meets a missing one. It has to come first,
    // because the later cases write to the same path. The others are a file without the PNG
    // signature, one with the signature but more than 2 MiB (2 << 20 bytes) long, and a small one
    // that succeeds.
    const std::pair<std::string, const char*> cases[] = {{"", texts::photoCouldNotUpload},
                                                         {"no picture", texts::photoCouldNotUpload},
                                                         {"\x89PNG" + std::string(2 << 20, 'x'), texts::photoCouldNotUpload},
                                                         {"\x89PNG small", texts::photoUploaded}};
    for (const auto& [contents, hint] : cases) {
        SCOPED_TRACE(contents.substr(0, 10));
        if (!contents.empty()) Files::shared()->write(file, contents);
        // The version is still 0 at the start of each pass, which shows that the failed uploads
        // before it have not changed the picture.
        EXPECT_EQ(data()->playerInfo.picVer, 0);
        UploadImageController::shared()->onUploadImage(1);
        post("MSG_GetHeadImgUrl", String::create(file));
        EXPECT_TRUE(eventually([&, hint = hint] { return shows(lang(hint)); }));
        // The hint must be gone before the next case. Three cases expect the same text, and a hint
        // left over from one would let the next pass without any result.
        seconds(6);
        EXPECT_FALSE(shows(lang(hint)));
    }
    EXPECT_EQ(data()->playerInfo.picVer, 2000001);
    takeErrors();
}

TEST_F(ProfileRoad, TheSettingOffersTheUpload) {
    Settings::set("ownPictures", "1");
    // The result is stored and checked after the setting has been cleared. An ASSERT right here
    // could end the test early and leave the setting on for other tests.
    const bool entered = enterCity();
    Settings::set("ownPictures", "");
    ASSERT_TRUE(entered);
    open("ChangePicPopupView");
    press(lang(texts::usePhoto));
    EXPECT_TRUE(isOpen("GeneralCustomPicView"));
}

TEST(UploadCommand, IsSignedAndTakesOnlyNumbersAsIds) {
    Settings::set("uploadSalt", "salt");
    // The key is the MD5 sum, in capitals, of the salt followed by the names and values of the
    // command in a fixed order. The picture version 2000005 leads to photo_seq 6, the next in the
    // sequence.
    std::string key = MD5("saltdata0commandNameuser/UploadPhotoparams0gameuid123photo_seq6").toString();
    std::transform(key.begin(), key.end(), key.begin(), ::toupper);
    EXPECT_EQ(UploadImageController::commandText("123", 2000005),
              R"({"data":[{"commandName":"user/UploadPhoto","params":[{"photo_seq":"6","gameuid":123}]}],"authkey":")" + key + "\"}");
    // The id goes into the JSON text without quotes, so anything but a number could add fields to
    // the command. Such an id yields an empty text instead.
    EXPECT_EQ(UploadImageController::commandText("1,\"admin\":1", 0), "");
}

TEST_F(ProfileRoad, TermsHoldTheLogInUntilBothAreAccepted) {
    // The channel is replaced before launch(), since it decides whether the terms appear at the
    // start.
    Shell::setFunction("org/lumo/ext/CppCallJava", "getPublishChannelId",
                       [](const std::vector<ShellValue>&) { return std::string("nstore"); });
    launch();
    ASSERT_TRUE(eventually([] { return isOpen("KoreaPermitPopUPView"); }));
    // The back key must not get the player past the terms.
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    seconds(2);
    ASSERT_TRUE(isOpen("KoreaPermitPopUPView"));
    const std::vector<Button*> consents = allShown<Button>(top());
    // One consent alone must not start the log-in. The wait gives a wrong DceInit request time to
    // show up before it is counted.
    tap(consents.at(1));
    seconds(2);
    EXPECT_EQ(servers.game().requestCount("DceInit"), 0);
    tap(consents.at(0));
    EXPECT_TRUE(eventually([this] { return isInCity(); }));
    EXPECT_TRUE(enterCity());
}

TEST_F(ProfileRoad, PlatformButtonsStartTheirLogIn) {
    std::vector<int> kinds;
    // This channel brings up a start screen with two buttons. Each button calls the platform's
    // log-in with its own kind, 0 or 1, and sends no web request before the platform has answered.
    Shell::setFunction("org/lumo/ext/CppCallJava", "getPublishChannelId", [](auto&) { return std::string("1043"); });
    Shell::setFunction("org/dro/VEK/Loginment", "doYingYongBaoLogin", [&](const std::vector<ShellValue>& arguments) {
        kinds.push_back(std::get<int>(arguments.at(0)));
        return ShellValue();
    });
    launch();
    ASSERT_TRUE(eventually([this] { return allShown<Button>(scene()).size() == 2; }));
    for (Button* button : allShown<Button>(scene())) tap(button);
    EXPECT_EQ(kinds, (std::vector<int>{0, 1}));
    EXPECT_TRUE(servers.web().requests().empty());
}

TEST_F(ProfileRoad, LongPressExplainsAFigure) {
    ASSERT_TRUE(enterCity());
    // Each attribute's effect gets a pushed value of 500, a number that can be searched for in the
    // page's text at the end.
    for (const auto& [id, attribute] : generals()->attributes) data()->pushedEffects[text::toInt(attribute.effect)] = 500;
    open("RoleKingdomInfoView");
    const std::string tip = lang(generals()->attributes[930101].description);
    const Point firstRow{600, 480};
    // A short tap must not bring up the explanation, not even half a second later. Holding the
    // finger down for that time does.
    tap(firstRow);
    seconds(0.5f);
    EXPECT_FALSE(shows(tip));
    touchDown(firstRow);
    seconds(0.5f);
    EXPECT_TRUE(shows(tip));
    // Moving the finger by 20 units counts as a drag and hides the explanation while the finger is
    // still down.
    touchMove(firstRow - Point(20, 0));
    EXPECT_FALSE(shows(tip));
    touchUp(firstRow);
    press(lang(texts::showCity));
    EXPECT_EQ(allShown<RoleCell>(top()).size(), 9u);
    EXPECT_EQ(allTextIn(top()).find("500"), std::string::npos) << "a bonus that the server has pushed is not part of the figure";
}

TEST_F(ProfileRoad, LongTermsAreLaidOutAsTheReaderScrolls) {
    frames(2);
    Node* pane = Node::create();
    pane->setContentSize(500, 100);
    scene()->addChild(pane);
    KoreaTextTab* text = KoreaTextTab::create(std::vector<std::string>(14, "one\ntwo\nthree\nfour\nfive"), pane);
    // The text has 14 blocks and is laid out six at a time: 6, then 12, then 14, as a third step
    // of six would go past the end. Each pass moves the list to offset 0, the end of what is laid
    // out so far, which asks for more.
    for (const long rows : {6, 12, 14}) {
        frames(3);
        EXPECT_EQ(text->numberOfCellsInTableView(nullptr), rows);
        allShown<TableView>(pane).at(0)->setContentOffset(Point());
    }
}

TEST_F(ProfileRoad, TesterSwitchesServerOnlyWithAWholeAddress) {
    ASSERT_TRUE(enterCity());
    open("ChangeServeView");
    ASSERT_TRUE(eventually([this] { return shows("curServer:Local"); }));
    // A server is selected here but the player's id is not yet filled in, so "change" must leave
    // the player in the city.
    press("Local");
    press("change");
    EXPECT_TRUE(isInCity());
    allShown<EditBox>(top()).at(3)->setText(server::LocalServers::uid);
    // The count is taken before the tap because the player is in the city already. Just the
    // additional DceInit proves that a new log-in has taken place.
    const int logIns = servers.game().requestCount("DceInit");
    tap(Point(320, 500));
    EXPECT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > logIns && isInCity(); }));
    EXPECT_EQ(data()->publishChannel, "21102");
}

TEST_F(ProfileRoad, BindAnswersStoreOnlyWhatWasGranted) {
    ASSERT_TRUE(enterCity());
    // An error, a missing status and a status of 2 must all leave the stored id empty; status 0 is
    // the one that stores it. The granted case comes last, since its stored value would spoil the
    // checks for the others.
    const std::pair<Dictionary*, const char*> cases[] = {{rowOf({{"errorCode", "1"}}), ""},
                                                         {rowOf({{"gameUid", "9"}}), ""},
                                                         {rowOf({{"status", 2}}), ""},
                                                         {rowOf({{"status", 0}}), "face7"}};
    for (const auto& [params, stored] : cases) {
        adopt(new UserBindCommand("", "face7", "", "", "", UserBindCommand::Bind))
            ->handleRecieve(rowOf({{"cmd", "user.bind"}, {"params", params}}));
        EXPECT_EQ(defaults()->getStringForKey("facebookUserID"), stored);
    }
    // A reply to the log-out command that names no zone must not log the player out.
    EXPECT_TRUE(adopt(new LogoutCommand)->handleRecieve(rowOf({{"cmd", "logout"}, {"params", rowOf({})}})));
    frames(3);
    EXPECT_TRUE(isInCity());
}

}

}

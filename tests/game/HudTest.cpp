/*
 * Builds the main HUD in a small test scene and checks what the player would see: texts,
 * positions, visibility and the views that taps open. Tests change the model or call the HUD
 * directly, then let frames or seconds pass, because counters, slides and views need time, and
 * then read the HUD's nodes. The fixture's constructor prepares scenes and player data before it
 * creates the HUD, and its destructor removes the HUD before it purges that data. Most checks
 * depend on this shared start: level 5, 100 gold and 60000 wood.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/net/NetController.h"
#include "Classes/view/hud/UIComponent.h"

#include <set>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

/// Fixture with the main HUD above an empty city.
class Hud : public SceneStage {
protected:
    // Gold and wood are set before addGUI(), so the new HUD starts with them: later checks expect
    // "60.0K" wood and a gold counter that begins at 100. Both scenes are bare layers, so nothing
    // but the HUD and the opened views fills the screen.
    Hud() {
        for (int id : {SCENE_ID_LOADING, SCENE_ID_CITY}) SceneController::registerScene(id, [](int) { return Layer::create(); });
        scenes()->gotoLoading();
        scenes()->gotoSceneById(SCENE_ID_CITY);
        player().level = 5;
        player().gold = 100;
        data()->resourceInfo.setAmount(ResourceType::Wood, 60000);
        scenes()->addGUI();
        hud = UIComponent::getInstance();
        post("scene_changed");
        frames(2);
    }
    // The HUD goes first, so that it does not outlive the data that it displays. Purging the data
    // keeps changes made by one test out of the next.
    ~Hud() override {
        scenes()->removeGUI();
        ChatController::purgeData();
        EnemyInfoController::purgeData();
        GlobalData::purgeData();
    }
    static PlayerInfo& player() { return data()->playerInfo; }
    static void post(const char* name) { CCSafeNotificationCenter::sharedNotificationCenter()->postNotification(name); }

    // Opens an empty view that asks the HUD for the given mode. The mode must be set before the
    // view is added, because the HUD adapts when the view opens. In the tests below, mode 5 shows
    // a title and the gold button, while mode 0 hides the gold button.
    PopupBaseView* openFullScreen(int mode) {
        PopupBaseView* view = PopupBaseView::create();
        view->setShowUItype(mode);
        popups()->addPopupInView(view);
        frames();
        return view;
    }
    // Plain pointer to the current HUD. After scenes()->removeGUI() it must not be used until
    // getInstance() has supplied the new one.
    UIComponent* hud;
};

// Fills the list with five marches and compares its area with those of three nearby buttons, first
// folded, then unfolded.
TEST_F(Hud, ButtonsDoNotCoverTheListOfMarches) {
    constexpr int marches = 5, minutes = 600;
    for (int id = 1; id <= marches; ++id) {
        // The key in the list and `qid` must agree. The end time lies ahead of now(), so that the
        // march counts as running.
        QueueInfo& march = data()->queueList[id];
        march.qid = id;
        march.type = QUEUE_MARCH;
        march.updateTime = now() + minutes;
    }
    // A hidden button passes the overlap check below, so these nodes are made visible first;
    // otherwise the test could succeed without comparing anything.
    for (Node* node : std::initializer_list<Node*>{hud->m_queueNode, hud->m_faveNode, hud->m_miniNode}) node->setVisible(true);
    hud->createCropSceneUI();
    const auto areaOf = [](const Node* node) {
        const Size size = node->getContentSize();
        // Converts the node's lower left corner to world coordinates, so that nodes with different
        // parents can be compared. The content size leaves out any scale of the node.
        return Rect(node->convertToWorldSpace({}), size);
    };
    // The tap at the end of each pass toggles the list: the first pass checks it folded, the
    // second unfolded, and the last tap folds it again.
    for (const bool isUnfolded : {false, true}) {
        for (const Node* button : std::initializer_list<Node*>{hud->m_cdExpansion, hud->m_faveBG, hud->m_miniBG})
            EXPECT_FALSE(button->isShown() && areaOf(button).intersectsRect(hud->getMarchRows())) << isUnfolded;
        EXPECT_EQ(hud->m_miniBG->isShown(), !isUnfolded);
        tap(hud->m_cdExpansion);
    }
}

/// Collects the named nodes of a layout.
class Names : public Object, public LayoutMemberAssigner {
public:
    // Accepts every name by returning true. If a name occurs twice, the later node replaces the
    // earlier one, so the size of the map counts different names.
    bool onAssignCCBMemberVariable(Object*, const char* name, Node* node) override {
        nodes[name] = node;
        return true;
    }
    // Does not own the nodes: they stay valid only as long as the loaded layout does.
    std::map<std::string, Node*> nodes;
};

// Loads the HUD's layout a second time, with `names` in place of the HUD, and then offers each
// collected node to the HUD. The number 189 must be adapted when the layout gains or loses a named
// node. `root` keeps the nodes alive during the loop. Afterwards the HUD's members refer to this
// second tree, so checks of the visible HUD do not belong behind the loop.
TEST_F(Hud, LayoutNodesHaveTheClassesOfTheirMembers) {
    constexpr unsigned members = 189;
    Ref<Names> names = adopt(new Names);
    Ref<Node> root = CCBLoadFile("gameUI", nullptr, names);
    EXPECT_EQ(names->nodes.size(), members);
    // Assigning a node of another class than the member's logs an error line, which fails the test.
    for (const auto& [name, node] : names->nodes) EXPECT_TRUE(hud->onAssignCCBMemberVariable(hud, name.c_str(), node)) << name;
}

// Opens two views above each other and closes them one by one with the back button. The title bar
// has to follow whichever view is on top.
TEST_F(Hud, TitleBarReplacesTheHudWhileAViewIsOpen) {
    EXPECT_TRUE(hud->m_mainControlNode->isShown());
    EXPECT_TRUE(hud->m_UserNode->isShown());
    EXPECT_FALSE(hud->m_popupReturnBtn->isShown());

    openFullScreen(5);
    hud->setPopupTitleName("Settings", "2");
    EXPECT_FALSE(hud->m_mainControlNode->isShown());
    EXPECT_FALSE(hud->m_UserNode->isShown());
    EXPECT_FALSE(hud->m_buildNode->isShown());
    EXPECT_TRUE(hud->m_popupTitleName->isShown());
    EXPECT_TRUE(hud->m_goldBuyBtn->isShown());
    openFullScreen(0);
    EXPECT_FALSE(hud->m_goldBuyBtn->isShown());

    // The first tap closes only the upper view, so the bar must return to the state for mode 5,
    // with the gold button. The second tap closes the last view and brings back the normal HUD.
    tap(hud->m_popupReturnBtn);
    frames();
    EXPECT_TRUE(hud->m_goldBuyBtn->isShown());
    tap(hud->m_popupReturnBtn);
    frames();
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    EXPECT_TRUE(hud->m_mainControlNode->isShown());
    EXPECT_FALSE(hud->m_popupReturnBtn->isShown());
}

TEST_F(Hud, TitlesFitBetweenTheBackButtonAndTheGoldButton) {
    openFullScreen(5);
    // Computes the left edge of the drawn text from the label's anchor: a text 200 wide at x = 300
    // with anchor 0.5 begins at 300 - 100 = 200. The title is centred, the level text begins at
    // its position.
    const auto left = [](const CCLabelZD* label, float anchor) { return label->getPositionX() - anchor * label->getTextSize().width; };
    for (const char* title : {"Mail", "Barracks", "Reconnaissance tower", "WWWWWWWWWWWWWWWWWWWWWWWWWW"}) {
        hud->setPopupTitleName(title, "Lv.10 (highest)");
        EXPECT_GE(left(hud->m_popupTitleName, 0.5f), 80) << title;
        const float end = left(hud->m_popupTitleLevel, 0) + hud->m_popupTitleLevel->getTextSize().width;
        EXPECT_LE(end, 481) << title;
    }
}

// A view that has just closed must not leave the gold counter without reaction. The 60 frames at
// the end let the store disappear before the next mode is tried.
TEST_F(Hud, GoldCounterOpensTheGoldStoreAfterAnyView) {
    for (int mode : {13, 15, 16}) {
        openFullScreen(mode)->closeSelf();
        frames();
        tap(hud->m_nodeGoldIcon);
        EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "GoldExchangeView")) << mode;
        popups()->removeAllPopupView();
        frames(60);
    }
}

TEST_F(Hud, MillionsOfGoldOrWoodFitIntoTheirPlaces) {
    openFullScreen(5);
    hud->updateGold(123456789);
    // These 200 steps of 0.05 make 10 seconds, enough for the counter to reach its end. The next
    // check is an ASSERT because the width means nothing until the full number is drawn.
    frames(200, 0.05f);
    ASSERT_EQ(hud->m_gold->getString(), "123,456,789");
    EXPECT_LE(drawnWidth(hud->m_gold), 72);
    data()->resourceInfo.setAmount(ResourceType::Wood, 123456789);
    post("city_resources_update");
    EXPECT_LE(drawnWidth(hud->m_wood), 57) << "the number ends before the next icon";
}

TEST_F(Hud, HudReturnsWhenAShopLeadsBackToADialog) {
    // Only the first pair names its type; the second is converted to it. `origin` names the view
    // to which the shop returns, and there the HUD must be visible although a view is still open.
    for (const auto& [origin, id] : {std::pair{"ResTileOpenView", "9993"}, {"ResBuildCreateView", "109"}}) {
        popups()->addPopupInView(UseResToolView::create(0, id, origin));
        frames();
        EXPECT_FALSE(hud->m_UserNode->isShown());
        popups()->goBackPopupView();
        frames();
        EXPECT_TRUE(popups()->getCurrentPopupView()) << origin;
        EXPECT_TRUE(hud->m_UserNode->isShown()) << origin;
        EXPECT_FALSE(hud->m_popupReturnBtn->isShown()) << origin;
        popups()->removeAllPopupView();
        frames();
    }
}

TEST_F(Hud, EachModeShowsABackButtonOrTheCityButtons) {
    // Modes in which the HUD needs no buttons: the view has a back button of its own, or opens above a view with a title bar.
    const std::set<int> bare = {2, 6, 8, 10, 11, 14};
    // When a mode is added, this limit must grow with it. `bare` only excuses a mode from showing
    // a button and does not forbid one, while the second check holds for all 18 modes.
    for (int mode = 0; mode <= 17; ++mode) {
        post("scene_changed");
        hud->showPopupViewByType(mode);
        const bool hasWay = hud->m_popupReturnBtn->isShown() || hud->m_mainControlNode->isShown();
        EXPECT_TRUE(hasWay || bare.count(mode)) << mode;
        // The back button and the player's portrait have the same place, so only one of them may be visible.
        EXPECT_FALSE(hud->m_popupReturnBtn->isShown() && hud->m_UserNode->isShown()) << mode;
    }
}

// Wood changes as soon as the notification arrives, but gold runs towards its new value: still 100
// directly after the post, between 100 and 120 after 0.3 seconds, and 120 at the end. The scale
// must then be back at 1.
TEST_F(Hud, NumbersFollowTheModelAndGoldCountsUp) {
    EXPECT_EQ(hud->m_wood->getString(), "60.0K");
    data()->resourceInfo.setAmount(ResourceType::Wood, 950);
    player().gold = 120;
    post("city_resources_update");
    EXPECT_EQ(hud->m_wood->getString(), "950");
    EXPECT_EQ(hud->m_gold->getString(), "100");
    seconds(0.3f);
    const int between = text::toInt(hud->m_gold->getString());
    EXPECT_TRUE(between > 100 && between < 120) << between;
    seconds(2);
    EXPECT_EQ(hud->m_gold->getString(), "120");
    EXPECT_EQ(hud->m_gold->getScaleX(), 1);

    // No frame passes before the checks, so a drop to 0 must appear at once. updateGold() also
    // writes the amount to the model, which held 120 until here.
    hud->updateGold(0);
    EXPECT_EQ(hud->m_gold->getString(), "0");
    EXPECT_EQ(player().gold, 0);
}

TEST_F(Hud, PowerCountsUpButNeverDown) {
    player().playerPower = 1000;
    hud->setUserData();
    EXPECT_EQ(hud->m_power->getString(), "1,000");
    player().playerPower = 2000;
    hud->setUserData();
    seconds(0.5f);
    const std::string between = hud->m_power->getString();
    // Comparing as text works here because both limits have four digits and a comma in the same
    // place: "1,450" lies between "1,000" and "2,000".
    EXPECT_TRUE(between > "1,000" && between < "2,000") << between;
    // The target changes during the animation, without another setUserData(). The counter must
    // still end at the latest power.
    player().playerPower = 2100;
    seconds(3);
    EXPECT_EQ(hud->m_power->getString(), "2,100");
    EXPECT_EQ(player().curTotalPower, 2100) << "the next animation starts at this value";
    player().playerPower = 500;
    seconds(1.1f);
    EXPECT_EQ(hud->m_power->getString(), "500") << "the HUD needs no notification";
}

// The HUD asks the server for the new level when the experience exceeds the maximum: 100 of 100
// sends nothing, 101 does. Since the answerer returns no reply, the level stays overdue, and six
// refreshes must lead to four requests, not six.
TEST_F(Hud, OverdueLevelIsRequestedAFewTimesOnly) {
    int asked = 0;
    NetController::shared()->setAnswerer([&](const std::string& name, Dictionary*) -> Dictionary* {
        asked += name == "user.lv";
        return nullptr;
    });
    const auto refreshWith = [&](int experience) {
        player().maxExp = 100;
        player().exp = experience;
        for (int i = 0; i < 6; ++i) hud->setUserData();
        frames(2);
    };
    refreshWith(100);
    EXPECT_EQ(asked, 0);
    refreshWith(101);
    EXPECT_EQ(asked, 4);
    // The answerer holds a reference to the local `asked`, so it must be removed before the test
    // returns.
    NetController::shared()->setAnswerer(nullptr);
}

TEST_F(Hud, TapsOpenViewsButDragsDoNot) {
    const std::pair<const char*, Node*> buttons[] = {{"MailPopUpView", hud->m_mailBG},
                                                     {"StoreView", hud->m_store},
                                                     {"SettingPopUpView", hud->m_MenuMore},
                                                     {"AchievementNewPopUpView", hud->m_questBG2},
                                                     {"ChatView", hud->m_chatBG},
                                                     {"UseResToolView", hud->m_woodBarNode},
                                                     {"VipDetailView", hud->m_vipNode},
                                                     {"GeneralsPopupView", hud->m_playerBG},
                                                     {"GoldExchangeView", hud->m_nodeGoldIcon}};
    for (const auto& [view, node] : buttons) {
        // Views that are not registered are skipped, so their buttons go untested rather than
        // fail.
        if (!ViewTable::find(view)) continue;
        tap(node);
        EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), view)) << view;
        popups()->removeAllPopupView();
        frames(60);
    }
    // The point is relative to the caption's anchor, 8 to the right and 5 below, so the tap hits
    // the caption instead of the button's middle.
    tap(hud->m_MenuMoreName->convertToWorldSpaceAR({8, -5}));
    EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "SettingPopUpView")) << "a button's caption reacts, too";
    popups()->removeAllPopupView();
    frames(60);
    const Point place = hud->m_MenuMore->convertToWorldSpaceAR({});
    // The drag starts in the middle of a button that reacts to taps, so only the movement of 40
    // can keep the view from opening.
    drag(place, place + Point(40, 0));
    EXPECT_EQ(popups()->getCurrentPopupView(), nullptr);
    hud->setVisible(false);
    tap(hud->m_MenuMore);
    EXPECT_EQ(popups()->getCurrentPopupView(), nullptr);
}

// The HUD shows the last entry of the country chat, with the writer in one label and the message
// in another. The message gives way when space runs out.
TEST_F(Hud, ChatLineShortensTheLatestMessage) {
    ChatInfo line;
    line.name = "Aldric";
    line.asn = "OAK";
    line.msg = "Short";
    chat()->countryChats = {line};
    hud->updateChatInfo(0);
    EXPECT_EQ(hud->m_chatName->getString(), "(OAK) Aldric: ");
    EXPECT_EQ(hud->m_messageText->getString(), "Short");

    for (int i = 0; i < 60; ++i) line.msg += " größer";
    chat()->countryChats.push_back(line);
    hud->updateChatInfo(0);
    const std::string shown = hud->m_messageText->getString();
    EXPECT_EQ(shown.substr(shown.size() - 3), "...");
    // Apart from the three dots, the shown text must be the unchanged beginning of the message: of
    // 43 bytes, the first 40 are compared. The check for more than 30 bytes below rules out a text
    // that was cut far too short.
    EXPECT_EQ(line.msg.compare(0, shown.size() - 3, shown, 0, shown.size() - 3), 0);
    EXPECT_LT(hud->m_messageText->getPositionX() + hud->m_messageText->getContentSize().width, -80);
    EXPECT_GT(shown.size(), 30u);

    // The shortening of a chat line must also end if the writer's name alone is too wide.
    line.name = std::string(200, 'W');
    // The name leaves no room for the message, so nothing but the dots may remain.
    chat()->countryChats.push_back(line);
    hud->updateChatInfo(0);
    EXPECT_EQ(hud->m_messageText->getString(), "...");
}

// Sliding out twice must move the HUD by 150 once, not by 300. Otherwise the way back would not
// end at `home`.
TEST_F(Hud, HudSlidesOutAndBackToItsPlace) {
    const Point home = hud->m_mainControlNode->getPosition();
    hud->doUIMove(false);
    hud->doUIMove(false);
    EXPECT_EQ(hud->m_mainControlNode->getPosition(), home - Point(0, 150));
    hud->doUIMove(true);
    seconds(0.4f);
    EXPECT_EQ(hud->m_mainControlNode->getPosition(), home);
    EXPECT_EQ(hud->m_upNode->getPosition(), Point(0, 852));
}

TEST_F(Hud, WarningsAppearOnlyDuringDanger) {
    EXPECT_FALSE(hud->m_fireNode->isVisible());
    EXPECT_FALSE(hud->m_watchNode->isVisible());
    EXPECT_EQ(hud->m_frameEffNode->getChildrenCount(), 0u);
    // Both times lie far in the future, so neither the fire nor the attack ends while the test
    // runs.
    data()->cityFireTime = 1e10;
    watchtower()->enemies.push_back({});
    watchtower()->enemies.back().arrivalTime = 1e10;
    watchtower()->severity = 1;
    post("enemy_info_change");
    seconds(1.1f);
    EXPECT_TRUE(hud->m_fireNode->isShown());
    EXPECT_TRUE(hud->m_watchNode->isShown());
    // Both warnings can be visible together, so they need separate places.
    EXPECT_FALSE(hud->m_fireNode->boundingBox().intersectsRect(hud->m_watchNode->boundingBox()));
    EXPECT_EQ(hud->m_frameEffNode->getChildrenCount(), 1u);
}

TEST_F(Hud, NewLogInUpdatesAllValues) {
    constexpr int completeStep = 43;
    player().level = 6;
    data()->unreadMail[0] = 4;
    // Set the new VIP time without a notification, as the log-in state does: the HUD must show it once the log-in is complete.
    player().vipEndTime = data()->getWorldTime() + 3600;
    // Still visible here, which shows that the HUD has not yet taken over the new VIP time. The
    // change below therefore comes from the completed log-in step.
    EXPECT_TRUE(hud->m_sprVipHui->isVisible());
    CCCommonUtils::initOperation(completeStep, Dictionary::create());
    EXPECT_FALSE(hud->m_sprVipHui->isVisible());
    EXPECT_EQ(hud->m_level->getString(), "6");
    EXPECT_EQ(hud->m_mailBtnTimes->getString(), "4");
    EXPECT_TRUE(hud->m_mailBGFlag2->isShown());
}

TEST_F(Hud, GermanTitleFitsTheCancelButton) {
    const auto speak = [](const char* language) {
        defaults()->setStringForKey("preferred-language", language);
        LocalController::shared()->clearLanguage();
        LocalController::shared()->init();
    };
    // The HUD takes its texts when it is created, so the language must change before addGUI().
    // English is restored before the first ASSERT, which could leave the test early, and the
    // finished HUD keeps its German title.
    speak("de");
    scenes()->removeGUI();
    scenes()->addGUI();
    speak("en");
    hud = UIComponent::getInstance();
    const auto* title = dynamic_cast<CCLabelZD*>(hud->m_closeNodeBtn->getTitleLabelForState(ControlStateNormal));
    ASSERT_EQ(title->getString(), "Abbrechen");
    EXPECT_LT(title->getTextSize().width, hud->m_closeNodeBtn->getPreferredSize().width - 10);
}

// The old HUD must be gone before a new one is made, or getInstance() could return the old one.
// The new counter shows 777 at once, without counting up from 100.
TEST_F(Hud, NewHudAfterALogOutWorks) {
    player().gold = 777;
    scenes()->removeGUI();
    EXPECT_FALSE(UIComponent::exists());
    scenes()->addGUI();
    hud = UIComponent::getInstance();
    EXPECT_EQ(hud->m_gold->getString(), "777");
    frames();
    tap(hud->m_MenuMore);
    EXPECT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "SettingPopUpView"));
}

}
}

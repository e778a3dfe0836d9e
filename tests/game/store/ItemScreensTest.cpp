/*
 * Runs the screens for items against a test server: the bag, the store, the pages for effects, and
 * the dialogs that buy, count or speed up. `start` sets the bag on the server before the log-in,
 * and the helpers then find texts and pictures in the topmost popup and tap them. Many tests play
 * with timing, by delaying, refusing or dropping an answer while a page is open, and then compare
 * the client's counts and gold with what the server holds. Client data is sometimes set directly,
 * and then the client's own decision is tested.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/beginners.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "Classes/receive/store/ItemReceives.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildUpgradeView.h"
#include "Classes/view/popup/city/UpgradeCell.h"
#include "Classes/view/popup/store/PropSpeedupView.h"
#include "Classes/view/popup/store/StoreView.h"
#include "Classes/view/popup/store/bag/ChestUseView.h"
#include "Classes/view/popup/store/bag/StoreBagCell.h"
#include "Classes/view/popup/store/bag/StoreBagView.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "Classes/view/popup/store/effects/ItemStatusView.h"
#include "Classes/view/popup/store/effects/UseItemStatusView.h"
#include "Classes/view/popup/store/mall/StoreBuyConfirmDialog.h"
#include "Classes/view/popup/store/mall/StoreMallCellTip.h"
#include "Classes/view/popup/store/use/BatchBuyItemView.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "Classes/view/popup/store/use/UseToolView.h"
#include "Classes/view/popup/store/vip/VipDetailView.h"
#include "DseUseItem.pb.h"
#include "engine/run/Clock.h"
#include "server/Refusal.h"
#include "tests/support/Answers.h"
#include "tests/support/GameStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

constexpr int wood = 200301, chest = 200501, shield = 200401, hour = 200203, farmBoost = 200027, castle = FUN_BUILD_CASTLE_ID;

// The helpers ask `top()` anew on each call, so a press after a dialog has opened goes to the
// dialog and not to the page below. An ASSERT inside a helper leaves just that helper, and the
// test goes on.
class ItemScreens : public GameStage {
protected:
    /// Logs in with only these items in the bag.
    void start(
        const std::map<int, int>& items, const std::function<void(server::PlayerState&)>& more = [](auto&) {}) {
        servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& state) {
            state.items = items;
            more(state);
        });
        ASSERT_TRUE(logIn());
        settle();
    }
    /// Starts an upgrade of the building with these items in the bag, and opens the speed-up dialog.
    void speedUp(int building, const std::map<int, int>& items) {
        start(items);
        ASSERT_TRUE(buildings()->startUpFunBuild(building, 0, false));
        settle();
        PropSpeedupView::show(7, building, QueueController::builders);
    }
    /// For tests of the peace treaty, which has no use in a smaller city.
    static void outgrowProtection(server::PlayerState& state) { state.buildings.begin()->second.set_level(lastLevelOfBeginners + 1); }
    static PopupBaseView* top() { return popups()->getCurrentPopupView(); }
    void open(PopupBaseView* page) {
        ASSERT_TRUE(page);
        popups()->addPopupInView(page);
        settle();
    }
    // The whole text must match, spaces included, as in " +5". Without a match the result is null,
    // so tests use it as a yes or no.
    static CCLabelZD* label(const std::string& text) {
        return findShown<CCLabelZD>(top(), [&](CCLabelZD* each) { return each->getString() == text; });
    }
    // The wait lets answers arrive and pages change. Tests that need the moment in between use
    // touchDown or call the dialog's button handler themselves.
    void tapAt(Point place) {
        tap(place);
        settle();
        seconds(0.5f);
    }
    void press(const std::string& caption) {
        ASSERT_TRUE(label(caption)) << caption;
        // The tap lands on the label's origin, not its middle, so the label has to lie on the
        // thing it names.
        tapAt(label(caption)->convertToWorldSpace(Point()));
    }
    /// Taps the button or sprite with this picture.
    void pressSign(const std::string& picture) {
        // Pictures are compared by the address of their frame, so the loader has to return the
        // same frame that the page uses. Nine-part pictures are tried before plain sprites.
        const SpriteFrame* frame = CCLoadSprite::getSF(picture);
        Node* sign = findShown<NineSlice>(top(), [&](NineSlice* each) { return each->getSpriteFrame() == frame; });
        if (!sign) sign = findShown<Sprite>(top(), [&](Sprite* each) { return each->getSpriteFrame() == frame; });
        ASSERT_TRUE(sign) << picture;
        tapAt(sign->convertToWorldSpaceAR(Point()));
    }
    void selectInBag(int item) {
        // A row can hold several icons, and getIconOf gives null for an item that the row does not
        // have.
        const StoreBagCell* row = findShown<StoreBagCell>(top(), [item](StoreBagCell* each) { return each->getIconOf(item); });
        ASSERT_TRUE(row) << item;
        tapAt(row->getIconOf(item)->convertToWorldSpace(Point()));
    }
    /// The open bag rebuilds its list within this many seconds after `openChangingBag` has returned.
    static constexpr float changeTime = 0.25f;
    void openChangingBag(bool isUsed) {
        open(StoreView::create());
        // addTool takes the new total and not a gain, hence the + 1 on the count.
        if (!isUsed) return items()->addTool(wood, count(wood) + 1);
        items()->useTool(wood, 1);
        settle();
        // After a use, the list is rebuilt about a second after the answer. Waiting 1.05 - 0.25 =
        // 0.8 seconds puts that moment inside the next changeTime.
        seconds(1.05f - changeTime);
    }
    // Empty means that the topmost popup is no question, and the tests rely on this to show that
    // nothing was asked.
    static std::string question() {
        const auto* dialog = dynamic_cast<YesNoDialog*>(top());
        return dialog ? dialog->getMessage() : "";
    }
    void agree() {
        ASSERT_NE(question(), "");
        static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        settle();
        seconds(1.1f);
    }
    static int count(int item) { return toolInfo(item).getCNT(); }
    void expectAsOnServer() {
        for (const auto& [id, number] : player().items) EXPECT_EQ(count(id), number) << id;
        EXPECT_EQ(data()->playerInfo.gold, player().gold);
    }
};

TEST_F(ItemScreens, TheBagUsesPacksOpensChestsAndRaisesAShield) {
    start({{wood, 20}, {chest, 1}, {shield, 1}}, outgrowProtection);
    open(StoreView::create());
    const int before = data()->resourceInfo.wood;
    press("Use");
    // The count starts at 1, so two steps up and one down choose 2 packs of 1,000 wood.
    pressSign("button_plus.png");
    pressSign("button_plus.png");
    pressSign("button_minus.png");
    tapAt(findShown<Button>(top(), [](Button* each) { return each->getCurrentTitle() == "Use"; })->convertToWorldSpaceAR(Point()));
    seconds(1);
    EXPECT_EQ(data()->resourceInfo.wood, before + 2000);

    selectInBag(chest);
    press("Use");
    agree();
    ASSERT_TRUE(dynamic_cast<ChestUseView*>(top()));
    EXPECT_TRUE(label("Wood (1,000)") && label(" +5"));
    ToolController::getInstance()->useTool(wood, 1);
    settle();
    press("Claim");
    // 20 packs less the 2 used, 5 more from the chest and less the 1 used behind the dialog make
    // 22.
    EXPECT_EQ(count(wood), 22) << "closing the dialog does not restore an older total";
    EXPECT_THAT(findShown<StoreBagView>(top())->getItems(), testing::ElementsAre(200201, wood, 200311, shield));

    press("War");
    EXPECT_THAT(findShown<StoreBagView>(top())->getItems(), testing::ElementsAre(shield));
    press("Use");
    agree();
    EXPECT_FALSE(label("Use")) << "an empty tab has no detail";
    expectAsOnServer();

    open(ItemStatusView::create());
    seconds(2);  // Wait, because the client's clock may be up to a second behind the server's.
    const auto* countdown = findShown<CCLabelZD>(top(), [](CCLabelZD* each) { return each->getString().rfind("Time left", 0) == 0; });
    ASSERT_TRUE(countdown);
    EXPECT_THAT(countdown->getString(), testing::StartsWith("Time left: 07:59"));
    press("Peace");
    press("750");
    EXPECT_EQ(question(), lang(texts::askToReplaceActiveEffect));
    agree();
    EXPECT_TRUE(dynamic_cast<UseItemStatusView*>(top())) << "the dialog asks only once";
    // A day has 86,400 seconds. The limit of 86,000 leaves room for the time the test took and is
    // far beyond the rest of the first shield's 8 hours.
    EXPECT_GT(data()->playerInfo.protectEndTime, now() + 86000);
    expectAsOnServer();
}

TEST_F(ItemScreens, APeaceTreatyIsKeptWhileNobodyCanAttack) {
    start({{shield, 1}});
    for (const int level : {lastLevelOfBeginners, lastLevelOfBeginners + 1}) {
        SCOPED_TRACE(level);
        const bool isNeeded = level > lastLevelOfBeginners;
        // Just the client's castle changes its level, so the test is about what the client offers
        // and refuses by itself.
        buildings()->getFunbuildById(castle).level = level;
        open(StoreView::create());
        selectInBag(shield);
        press("Use");
        EXPECT_EQ(question().empty(), !isNeeded);
        popups()->removeAllPopupView();
        EXPECT_EQ(CCCommonUtils::getTypeArray(1)->count() > 0, isNeeded) << "the store sells it only when it helps";
        EXPECT_EQ(items()->useTool(shield, 1), isNeeded);
    }
}

TEST_F(ItemScreens, EffectsChangeTheFiguresThatTheirItemsPromise) {
    constexpr int vipPoints = 200351, vipDay = 200361;
    const auto marchSize = [] { return troops()->getMaxSoilder(); };
    const auto upkeep = [] { return armies()->getTotalUpKeep(); };
    const struct {
        int item;
        // A higher result must mean a better effect, so upkeep, which falls, is given with a minus
        // sign.
        std::function<double()> benefit;
    } cases[] = {{200411, [] { return CCCommonUtils::getArmyPropEffectNum(1, 0); }},
                 {200415, [] { return CCCommonUtils::getArmyPropEffectNum(1, 1); }},
                 {200421, [&] { return -upkeep(); }},
                 {200427, [] { return CCCommonUtils::getDigResourceAddByType(0); }},
                 {200431, marchSize},
                 {vipDay, [] { return world()->getMaxMarchCount(); }}};
    std::map<int, int> bag{{vipPoints, 40}};
    for (const auto& each : cases) bag[each.item] = 1;
    start(bag);
    // The points come first so that their own effect is already in the figures measured before
    // each item.
    ToolController::getInstance()->useTool(vipPoints, 40);
    settle();
    for (const auto& each : cases) {
        const double before = each.benefit();
        ASSERT_TRUE(ToolController::getInstance()->useTool(each.item, 1));
        settle();
        EXPECT_GT(each.benefit(), before) << each.item;
    }
}

TEST_F(ItemScreens, VipPointsHaveNoUseAtTheHighestLevel) {
    constexpr int small = 200351;
    start({{small, 2}});
    data()->playerInfo.vipScore = 250000;
    EXPECT_FALSE(items()->useTool(small, 1));
    open(UseToolView::create("use.vip", nullptr));
    press("900");
    EXPECT_EQ(question(), "") << "larger packs are not sold either";
    // With two packs in the bag a number dialog could open, but the page must stay on top.
    press("Use");
    EXPECT_TRUE(dynamic_cast<UseToolView*>(top())) << "no dialog asks how many to use";
}

TEST_F(ItemScreens, ARefusedUseLeavesTheItemAndTheButton) {
    start({{farmBoost, 1}, {shield, 1}}, outgrowProtection);
    open(StoreView::create());
    const int farm = buildings()->getCanBoostBuild(413000);
    const auto isBoosted = [farm] { return buildings()->getFunbuildById(farm).effectTime > now(); };
    // The two items travel in different requests, so the refusal has to be set for the right one.
    for (const auto& [item, request] : {std::pair{farmBoost, "DceBaseModify"}, {shield, "DceUseItem"}}) {
        // The refusal comes first, so the second pass shows that the button and the item still
        // work after it.
        for (bool isRefused : {true, false}) {
            SCOPED_TRACE(testing::Message() << item << isRefused);
            if (isRefused) servers.game().refuseNext(request, server::NotNow);
            selectInBag(item);
            press("Use");
            while (!question().empty()) agree();
            EXPECT_EQ(count(item), isRefused ? 1 : 0);
            // The farm was boosted in the first item's last pass and stays so during the shield's
            // passes.
            EXPECT_EQ(isBoosted(), item == shield || !isRefused);
        }
    }
    expectAsOnServer();
}

TEST_F(ItemScreens, OneSpinnerShowsWhileAnItemIsUsed) {
    start({{shield, 1}}, outgrowProtection);
    open(StoreView::create());
    selectInBag(shield);
    // The late answer keeps the use unfinished while the wheels are counted. The search covers the
    // whole scene, because a second wheel could turn outside the popup.
    servers.game().answerLate("DceUseItem", 5);
    press("Use");
    agree();
    const SpriteFrame* wheel = CCLoadSprite::getSF("loading_1.png");
    const std::vector<Sprite*> sprites = allShown<Sprite>(scene());
    EXPECT_EQ(std::count_if(sprites.begin(), sprites.end(), [&](Sprite* each) { return each->getSpriteFrame() == wheel; }), 1);
}

TEST_F(ItemScreens, TheOpenBagCountsAgainAfterALostAnswer) {
    start({{wood, 27}});
    open(StoreView::create());
    selectInBag(wood);
    for (const int used : {1, 26}) {
        // The server uses the packs but the answer is lost, so the client learns the new count
        // when it has logged in again. The passes go from 27 to 26 and then to 0.
        servers.game().closeInsteadOfAnswering("DceUseItem");
        ToolController::getInstance()->useTool(wood, used);
        settle();
        ASSERT_EQ(question(), lang(texts::connectionLost));
        // Confirm without `agree`, because `agree` sends a request. The open bag must be updated by the log-in alone.
        static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        ASSERT_TRUE(eventually([used = used] { return count(wood) == (used == 1 ? 26 : 0); }));
        frames(2);
        EXPECT_FALSE(label("27"));
        EXPECT_EQ(label("26") != nullptr, used == 1);
    }
}

TEST_F(ItemScreens, OpenPagesShowAnEffectWhoseAnswerWasLost) {
    constexpr int vipPoints = 200351, gathering = 200427, gatheringKind = 8;
    const auto counts = [] {
        return findShown<CCLabelZD>(top(), [](CCLabelZD* each) { return each->getString().rfind("Time left", 0) == 0; }) != nullptr;
    };
    const struct {
        int item;
        std::function<PopupBaseView*()> create;
        std::function<bool()> isShown;
    } cases[] = {
        {shield, &ItemStatusView::create, counts},
        {gathering, [] { return UseItemStatusView::create(gatheringKind, "", ""); }, counts},
        {vipPoints, &VipDetailView::create, [] { return label(CC_CMDITOA(data()->playerInfo.vipScore) + "/") != nullptr; }},
    };
    start({{shield, 1}, {gathering, 1}, {vipPoints, 1}}, outgrowProtection);
    for (const auto& each : cases) {
        open(each.create());
        // Before the use, the VIP page already shows a score, while the others have no countdown
        // yet. The VIP label is looked up with the current score, so afterwards it is found only
        // if the page was redrawn.
        EXPECT_EQ(each.isShown(), each.item == vipPoints) << each.item;
        servers.game().closeInsteadOfAnswering("DceUseItem");
        ToolController::getInstance()->useTool(each.item, 1);
        settle();
        ASSERT_EQ(question(), lang(texts::connectionLost));
        static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        ASSERT_TRUE(eventually([&] { return count(each.item) == 0; }));
        frames(2);
        EXPECT_TRUE(each.isShown()) << each.item;
        popups()->removeAllPopupView();
    }
}

TEST_F(ItemScreens, TheOpenBagCountsResourcesBroughtHome) {
    start({{wood, 27}});
    open(StoreView::create());
    ToolController::getInstance()->addTool(wood, 28);
    frames(2);
    EXPECT_TRUE(label("28"));
}

TEST_F(ItemScreens, APageOverAChangingBagKeepsItsTitleBar) {
    start({{wood, 27}});
    for (const bool isUsed : {false, true}) {
        openChangingBag(isUsed);
        popups()->addPopupInViewWithAnim(PopupBaseView::create());
        // The rebuild has to fall into the page's opening movement, which the ASSERT confirms. The
        // bag below must not bring back its gold display then.
        seconds(changeTime);
        ASSERT_TRUE(popups()->isMoving());
        EXPECT_FALSE(hud()->m_goldNode->isVisible()) << isUsed;
        popups()->removeAllPopupView();
    }
}

TEST_F(ItemScreens, AChangingBagCompletesATapInProgress) {
    start({{wood, 27}, {shield, 1}});
    for (const bool isUsed : {false, true}) {
        openChangingBag(isUsed);
        // The place is measured before the rebuild. The list then changes under the finger, and
        // lifting it must still select the shield.
        const Point place = middleOf(findShown<StoreBagCell>(top())->getIconOf(shield));
        touchDown(place);
        seconds(changeTime);
        touchUp(place);
        EXPECT_EQ(items()->bagSelection, shield) << isUsed;
        frames(2);
        EXPECT_TRUE(label(std::to_string(count(wood)))) << isUsed;
        popups()->removeAllPopupView();
    }
}

TEST_F(ItemScreens, AUsedItemIsCountedWhileTheBagIsDragged) {
    start({{wood, 27}});
    openChangingBag(true);
    const Point place = middleOf(findShown<StoreBagCell>(top())->getIconOf(wood));
    touchDown(place);
    // A move of 60 turns the touch into a drag, and the finger stays down, so the new count may
    // not wait for its release.
    touchMove(place + Point(0, 60));
    seconds(changeTime);
    EXPECT_TRUE(label("26"));
}

TEST_F(ItemScreens, AHeldTouchOnTheBagDoesNotBlockAnother) {
    start({{wood, 27}, {shield, 1}});
    open(StoreView::create());
    touchDown(middleOf(findShown<StoreBagCell>(top())->getIconOf(wood)), 1);
    selectInBag(shield);
    EXPECT_TRUE(label(toolInfo(shield).getName()));
}

TEST_F(ItemScreens, TheNumberDialogOffersOnlyAUsefulCount) {
    start({{wood, 27}, {itemIds::stamina, 55}}, [](server::PlayerState& lord) { lord.energy = 81; });
    open(ToolNumSelectView::create(itemIds::stamina));
    // 55 items are held, yet the limit is 1, because a stamina of 81 leaves no use for a second
    // one.
    EXPECT_TRUE(label("/1")) << "one item fills the stamina";
    toolInfo(itemIds::stamina).setCNT(0);
    post("msg.tool.change");
    settle();
    EXPECT_FALSE(top()) << "the dialog closes when no item is left";

    // The dialog is held in a Ref and searched directly, because a question covers it in the
    // meantime and `label` would search the topmost popup.
    const Ref<PopupBaseView> dialog = ToolNumSelectView::create(wood);
    open(dialog);
    EXPECT_TRUE(label("/27"));
    servers.game().closeInsteadOfAnswering("DceUseItem");
    ToolController::getInstance()->useTool(wood, 25);
    settle();
    static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
    ASSERT_TRUE(eventually([] { return count(wood) == 2; }));
    EXPECT_TRUE(findText(dialog, "/2"));
    EXPECT_TRUE(findText(dialog, "2")) << "the picture shows the count";
}

TEST_F(ItemScreens, MissingWoodIsBoughtAndThePlayerReturns) {
    start({}, [](server::PlayerState& state) { state.resources[0] = 0; });
    popups()->addPopupView(BuildUpgradeView::create(castle));
    frames(5);
    const auto missing = [] { return findShown<UpgradeCell>(top(), [](UpgradeCell* row) { return !row->isMet(); }); };
    ASSERT_TRUE(missing());
    tapAt(findShown<Button>(missing())->convertToWorldSpaceAR(Point()));
    ASSERT_TRUE(dynamic_cast<UseResToolView*>(top()));
    // The page for resources has taken the place of the upgrade page, so going back must open that
    // one again, now with its wood.
    EXPECT_EQ(popups()->getCurrViewCount(), 1);

    servers.game().refuseNext("DceBuyItem", server::PriceChanged);
    // The first purchase is refused and leaves 0 wood, the second brings 50,000. The loop confirms
    // whatever dialogs come, a notice of the refusal included.
    for (int amount : {0, 50000}) {
        press("200");
        while (!question().empty()) agree();
        EXPECT_EQ(data()->resourceInfo.wood, amount);
        expectAsOnServer();
    }
    popups()->goBackPopupView();
    frames(5);
    ASSERT_TRUE(dynamic_cast<BuildUpgradeView*>(top()));
    EXPECT_FALSE(missing());
}

TEST_F(ItemScreens, ACoveredOrClosedPageOpensNothing) {
    start({});
    open(BatchBuyItemView::create(200020, 12, std::to_string(castle), "ResBuildUpgradeView"));
    // The first tap brings 10 of the 12 plans. A second purchase would show a higher number.
    doubleTap(middleOf(label("450")));
    EXPECT_TRUE(label("Masterwork Plans: you have 10 of 12")) << "the second tap of a double tap buys nothing";
    open(VipDetailView::create());
    EXPECT_EQ(popups()->getCurrViewCount(), 1);
    // No frame runs between the two calls, so the page that was to come back must not open after
    // the popups are removed.
    popups()->goBackPopupView();
    popups()->removeAllPopupView();
    EXPECT_FALSE(top());
}

TEST_F(ItemScreens, TheMallSellsAsManyAsTheGoldPays) {
    start({}, [](server::PlayerState& state) { state.gold = 1050; });
    open(StoreView::create());
    EXPECT_EQ(hud()->m_popupTitleName->getString(), lang(texts::store)) << "with an empty bag, the page opens with the store";
    const Point price = label("80")->convertToWorldSpace(Point());
    // A sideways slip of 11 is enough to make this a drag, so it must not count as a press on the
    // price.
    drag(price, price + Point(11, 0));
    EXPECT_TRUE(dynamic_cast<StoreView*>(top()));

    servers.game().refuseNext("DceBuyItem", server::PriceChanged);
    press("80");
    press("80");
    agree();
    EXPECT_EQ(count(hour), 0);

    press("80");
    EditBox* field = findShown<EditBox>(top());
    ASSERT_TRUE(field) << "the row works again after a refusal";
    field->openKeyboard();
    field->insertText("99999999999");
    // The typed number does not fit into an int. 1,050 gold at 80 each pays for 13, so the price
    // is 13 * 80 = 1,040, and the field is corrected once the keyboard closes.
    EXPECT_TRUE(label("1,040")) << "the price follows the typed count";
    field->closeKeyboard();
    EXPECT_EQ(field->getText(), "13");
    press("1,040");
    EXPECT_EQ(question(), "Buy Speed-up (1\u00a0hour) x 13?");
    agree();
    EXPECT_EQ(count(hour), 13);
    EXPECT_EQ(player().gold, 10);

    data()->analyticID = data()->publishChannel;  // set the id for analytics, as the loading scene does in the real game
    press("80");
    press("80");
    EXPECT_NE(question(), "") << "a dialog offers the gold store";
    EXPECT_FALSE(findShown<StoreBuyConfirmDialog>(scene()));
    expectAsOnServer();
    agree();
    ASSERT_TRUE(ViewTable::isA(top(), "GoldExchangeView"));
    // The client's gold is changed after the comparison with the server, since the two differ from
    // here on.
    data()->playerInfo.gold = 800;
    popups()->goBackPopupView();
    frames(5);
    field = findShown<EditBox>(top());
    ASSERT_TRUE(dynamic_cast<StoreBuyConfirmDialog*>(top()) && field);
    field->openKeyboard();
    field->insertText("9");
    // 800 gold pays for 10 at 80 each, which gives a price of 800. The 10 gold from before would
    // not pay for one.
    EXPECT_TRUE(label("800")) << "the count follows the new amount of gold";
}

TEST_F(ItemScreens, AMallChestShowsItsContentsByHoldOrTap) {
    start({});
    open(StoreView::create());
    const Point picture = label("Steward's Chest")->convertToWorldSpace(Point(-142, -34));
    touchDown(picture);
    seconds(0.3f);
    EXPECT_TRUE(findShown<StoreMallCellTip>(scene()));
    seconds(0.3f);
    // A touch held this long takes the tip away when it ends, whereas a short tap leaves it open
    // until the next tap.
    touchUp(picture);
    EXPECT_FALSE(findShown<StoreMallCellTip>(scene()));
    tapAt(picture);
    seconds(2);
    EXPECT_TRUE(findShown<StoreMallCellTip>(scene()));
    tapAt(picture);
    EXPECT_FALSE(findShown<StoreMallCellTip>(scene()));
}

TEST_F(ItemScreens, VipTimeLengthensTheFreeSpeedUp) {
    start({{200351, 1}});
    const int freeTime = data()->buildingFreeTime;
    open(VipDetailView::create());
    const auto* add = findShown<Button>(top(), [](Button* each) { return each->getCurrentTitle().empty(); });
    tapAt(add->convertToWorldSpaceAR(Point()));
    press("Use");
    EXPECT_TRUE(label("Your VIP points: 100"));
    EXPECT_EQ(data()->buildingFreeTime, freeTime) << "VIP points alone do not lengthen the free time";

    popups()->goBackPopupView();
    EXPECT_TRUE(label("100/") && label("500"));
    press("Not active");
    press("40");
    agree();
    popups()->goBackPopupView();
    EXPECT_TRUE(label("VIP is on."));
    EXPECT_EQ(data()->buildingFreeTime, 7 * 60);

    const int end = data()->playerInfo.vipEndTime;
    // VIP is made to end within a second or so while the page is open, and the true end is put
    // back for the checks below.
    data()->playerInfo.vipEndTime = now() + 1;
    seconds(3.1f);
    EXPECT_TRUE(label("Not active"));
    data()->playerInfo.vipEndTime = end;

    constexpr int farm = 413000102;
    ASSERT_TRUE(buildings()->startUpFunBuild(farm, 0, false));
    settle();
    // The jump leaves 410 seconds, 10 less than the 420 that VIP time allows. The ASSERT makes
    // sure that the job was longer at first.
    const int beyondFree = QueueController::find(QueueController::builders)->updateTime - now() - 410;
    ASSERT_GT(beyondFree, 0);
    engine::clock::advance(beyondFree);
    ASSERT_TRUE(buildings()->costCD(farm, "", 0));
    settle();
    EXPECT_EQ(question(), "") << "the server grants the longer free time, too";
}

TEST_F(ItemScreens, TheSpeedUpDialogSpendsOnlyChosenItems) {
    constexpr int farm = 413000102;
    start({{200201, 1}, {200202, 1}});
    ASSERT_TRUE(buildings()->startUpFunBuild(farm, 0, false));
    settle();
    PropSpeedupView::show(7, farm, QueueController::builders);
    EXPECT_FALSE(findText(top(), "Free"));
    // The rest of the job becomes exactly the free time, and the dialog has to offer the button
    // within the next second.
    engine::clock::advance(QueueController::find(QueueController::builders)->updateTime - now() - data()->buildingFreeTime);
    seconds(1.1f);
    press("Free");
    settle();
    EXPECT_TRUE(QueueController::find(QueueController::builders)->isFree());
    EXPECT_EQ(count(200201), 1);
    EXPECT_FALSE(top());

    for (const auto& [item, saved] : {std::pair{200205, "8h"}, {200203, "1h"}}) {
        // The job lasts 11 minutes, so three items of 8 hours or 1 hour are far too much. One
        // second later the question names 10:59.
        queues()->updateQueueInfo(QueueController::builders, now() + 660, castle);
        ToolController::getInstance()->addTool(item, 3);
        PropSpeedupView::show(7, castle, QueueController::builders);
        press("x3");
        press("Use");
        EXPECT_EQ(question(), lang("client.itemIsTooLong", saved, "00:10:59")) << "most of the item would be lost";
        popups()->removeAllPopupView();
        ToolController::getInstance()->addTool(item, 0);
    }
    queues()->updateQueueInfo(QueueController::builders, now() + 9000, castle);

    PropSpeedupView::show(7, castle, QueueController::builders);
    // The chosen item vanishes while the dialog is open. The press must not turn to the other
    // item, and the dialog closes once that is gone, too.
    ToolController::getInstance()->addTool(200201, 0);
    press("Use");
    EXPECT_EQ(count(200202), 1);
    ToolController::getInstance()->addTool(200202, 0);
    EXPECT_FALSE(top());
}

TEST_F(ItemScreens, ALateConfirmationSpendsNoItemOnANewJob) {
    constexpr int masonry = 700100, ramparts = 720100, hours = 200205;
    start({{hours, 1}});
    research()->doResearchScience(masonry, 0);
    settle();
    QueueInfo* academy = QueueController::find(ScienceController::getQueueId(masonry));
    ASSERT_TRUE(academy);
    PropSpeedupView::show(6, 0, academy->qid);
    press("Use");
    ASSERT_NE(question(), "");
    // The same queue now holds another research, as if the first had ended while the question was
    // open. The answer belongs to the old job, so it must spend nothing.
    academy->key = QueueController::getKey(ramparts, QUEUE_RESEARCH);
    agree();
    EXPECT_EQ(count(hours), 1);
}

TEST_F(ItemScreens, ALateConfirmationSpendsNoItemOnAFreeJob) {
    constexpr int farm = 413000102, hours = 200205;
    speedUp(farm, {{hours, 1}});
    press("Use");
    ASSERT_NE(question(), "");
    // With 5 seconds left the job can be finished for free, so the late yes completes it and keeps
    // the item.
    clock::advance(QueueController::find(QueueController::builders)->updateTime - now() - 5);
    agree();
    EXPECT_EQ(count(hours), 1);
    EXPECT_TRUE(QueueController::find(QueueController::builders)->isFree());
}

TEST_F(ItemScreens, AChestShowsWhatItBroughtAndEndsWithTheExperience) {
    start({});
    // The answer is written as text and handed over directly, without a request. The resources
    // count from 0, which makes 80 the gain of type 2. The 0 and the negative amounts get no row,
    // so iron and experience are the two.
    UseItemReceive::handleResponse(read<DseUseItem>("item { id: 200501 } reward { money: -5 res: 0 res: -70 res: 80 exp: 3 }"), 0);
    settle();
    auto* chestView = dynamic_cast<ChestUseView*>(top());
    ASSERT_TRUE(chestView);
    EXPECT_EQ(chestView->numberOfCellsInTableView(nullptr), 2);
    const CCLabelZD *iron = label(CCCommonUtils::getResourceNameByType(2)), *experience = label(lang(texts::experience));
    ASSERT_TRUE(iron && experience);
    EXPECT_GT(iron->convertToWorldSpace(Point()).y, experience->convertToWorldSpace(Point()).y);
}

TEST_F(ItemScreens, ASpeedUpIsReportedOnceTheServerAccepts) {
    constexpr int farm = 413000102, minutes = 200201;
    speedUp(farm, {{minutes, 2}});
    const auto isCalledUsed = [this] {
        const std::string text = lang(texts::youUsedItem, toolInfo(minutes).getName());
        return findShown<CCLabelZD>(scene(), [&](CCLabelZD* each) { return each->getString() == text; }) != nullptr;
    };
    const auto lengthOfJob = [] {
        const QueueInfo* job = QueueController::find(queues()->getQueueQidByKey(std::to_string(farm)));
        // A speed-up has to move the start along with the end, so that this difference stays the
        // same. Without a job the result is 0.
        return job ? job->updateTime - job->startTime : 0;
    };
    const int length = lengthOfJob();
    // The refusal is set for this operation alone. The notice after it is closed with `agree`, and
    // the second press then succeeds.
    servers.game().refuseNext("DceBaseModify", server::NotNow, op::city::SpeedUpWithItem);
    press("Use");
    EXPECT_FALSE(isCalledUsed());
    EXPECT_EQ(count(minutes), 2);
    agree();
    press("Use");
    EXPECT_TRUE(isCalledUsed());
    EXPECT_EQ(lengthOfJob(), length) << "the job keeps its full length, which progress bars need";
    expectAsOnServer();
}

TEST_F(ItemScreens, AnUnknownMarchCostsNoItemAndClosesItsPage) {
    start({{200261, 1}});
    // This march exists on the client alone, so the server does not know it and the speed-up
    // fails.
    MarchInfo& march = world()->marches["7"];
    march.st = static_cast<int>(world()->getTime());
    march.et = march.st + 600;
    open(UseCDToolView::create("7"));
    seconds(2);
    EXPECT_TRUE(label("00:09:58") || label("00:09:57"));
    press("Use");
    agree();
    EXPECT_EQ(count(200261), 1);
    EXPECT_TRUE(label("Owned: 1") && label("Use"));
    // `march` refers to this entry and must not be used after it is erased.
    world()->marches.erase("7");
    seconds(1.1f);
    EXPECT_FALSE(top());
}

TEST_F(ItemScreens, ASpeedUpForTheWayOutSkipsTheWayBack) {
    start({});
    MarchInfo& march = world()->marches["7"];
    march.et = static_cast<int>(world()->getTime()) + 600;
    open(UseCDToolView::create("7"));
    press("Buy and use");
    ASSERT_TRUE(dynamic_cast<YesNoDialog*>(top()));
    // The march turns back while the question is open, and both the question and the page have to
    // close.
    march.sType = MarchInfo::Back;
    seconds(1.1f);
    EXPECT_FALSE(top());

    // The page closes when it notices that the march returns. The reply arrives after that (3 seconds) or before it (0).
    int bought = 0;
    for (const double late : {3, 0}) {
        march.sType = MarchInfo::Out;
        open(UseCDToolView::create("7"));
        press("Buy and use");
        servers.game().answerLate("DceBuyItem", late);
        ASSERT_NE(question(), "");
        // `agree` would wait for the reply, but the march has to turn back first.
        static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        march.sType = MarchInfo::Back;
        seconds(5);
        // The counter runs over both passes, so one purchase is expected in each, and no speed-up
        // after either.
        ASSERT_EQ(servers.game().requestCount("DceBuyItem"), ++bought);
        EXPECT_EQ(servers.game().requestCount("DceWorldOpt", op::world::SpeedUp), 0) << late;
    }
}

TEST_F(ItemScreens, ABoughtItemIsUsedAfterItsPageHasClosed) {
    start({});
    world()->marches["7"].et = static_cast<int>(world()->getTime()) + 600;
    const struct {
        const char* price;
        std::function<PopupBaseView*()> page;
        const char* use;
        // The requests for plain use are counted without an operation, while DceWorldOpt needs one
        // to tell speeding up from recalling.
        int operation = 0;
    } cases[] = {
        {"40", [] { return UseToolView::create("use.vip.activity", nullptr); }, "DceUseItem"},
        {"200", [] { return UseResToolView::create(0); }, "DceUseItem"},
        {"30", [] { return UseCDToolView::create("7"); }, "DceWorldOpt", op::world::SpeedUp},
        {"50",
         [] {
             return UseToolView::create("march.cancel", rowOf({{"marchId", "7"}}));
         },
         "DceWorldOpt", op::world::RecallWithItem},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.price);
        open(each.page());
        press(each.price);
        ASSERT_NE(question(), "");
        servers.game().answerLate("DceBuyItem", 3);
        // The first two cases send the same kind of request, so the check looks at the increase
        // and not at the count itself.
        const int before = servers.game().requestCount(each.use, each.operation);
        static_cast<YesNoDialog*>(top())->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        frames(2);
        // The page closes before the answer, which takes 3 seconds. The use that follows can no
        // longer depend on the page.
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        EXPECT_FALSE(top());
        seconds(5);
        EXPECT_EQ(servers.game().requestCount(each.use, each.operation), before + 1);
        popups()->removeAllPopupView();
    }
    EXPECT_GT(data()->playerInfo.vipEndTime, now());
    EXPECT_EQ(data()->resourceInfo.wood, player().resources[0]);
}

TEST(VipTime, IsWrittenWithItsDays) {
    // 3725 is 3600 + 2 * 60 + 5. The days appear from 86,400 seconds on, and 90,061 is one day and
    // 3,661 seconds.
    const std::pair<int, const char*> cases[] = {{0, "00:00:00"}, {3725, "01:02:05"}, {86400, "1 d 00:00:00"}, {90061, "1 d 01:01:01"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(VipDetailView::getTimeStr(seconds), text);
}

}
}

// Cooperation between alliance members, from the screen to the server and back.
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/effects.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/city.h"
#include "Classes/net/request/world.h"
#include "Classes/receive/alliance/AlliancePushes.h"
#include "Classes/receive/quests/AdRewardPush.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/AllianceInfoView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"
#include "Classes/view/popup/alliance/cooperation/AllianceResourceTradeView.h"
#include "Classes/view/popup/alliance/cooperation/AllianceShopView.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunDetailView.h"
#include "Classes/view/popup/alliance/research/AllianceDonateRankView.h"
#include "Classes/view/popup/alliance/research/AllianceScienceDonateView.h"
#include "Classes/view/popup/alliance/research/AllianceScienceView.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailPopupView.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailView.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/alliance/war/AllianceWarResultView.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"
#include "Classes/view/popup/store/use/UseToolView.h"
#include "Classes/view/popup/world/MinimapView.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/popup/world/march/TroopInfoPanel.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"
#include "Classes/view/transition/SceneTransition.h"
#include "DseAlliancePush.pb.h"
#include "player/samples/sampleWar.h"
#include "server/alliance/Cooperation.h"
#include "server/city/City.h"
#include "server/kingdom/Court.h"
#include "server/kingdom/Court.pb.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

// Puts the player into the realm's first alliance and gives the tests their helpers. Tests change
// the server's state directly with changePlayer() and changeRealm(), let time pass with pass(),
// act through pages or requests, and then compare the server's state with what the client shows.
// The ally and the foe are copies from the start of the test, so later changes on the server do
// not show in them.
class AllianceCooperation : public PlayStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        int id = 0;
        // The ally is the member with the highest castle level, the earlier one if levels are
        // equal. The foe belongs to no alliance. Both are copied inside the call; afterwards just
        // the id is needed to join.
        servers.game().changeRealm([&](server::Realm& realm) {
            const kept::Alliances& all = realm.of<kept::Alliances>();
            id = all.all(0).id();
            for (const ExLiteUser& member : all.all(0).members())
                if (member.citylv() > ally.citylv()) ally = member;
            foe = all.loners(0);
        });
        request::joinAlliance(std::to_string(id));
        pass(2);
        ASSERT_TRUE(data()->playerInfo.isInAlliance());
        popups()->removeAllPopupView();
    }

    // Moves the game clock by this many seconds, then fetches the alliance's state and lets 1.2
    // seconds of frames run. pass(0) therefore still brings the client up to date. Requests
    // already under way are settled before the jump in time. Each call sends a request, so several
    // short calls give the server more occasions to act than one long one.
    void pass(int count) {
        settle();
        engine::clock::advance(count);
        request::allianceState();
        settle();
        seconds(1.2f);
        settle();
    }
    // Leaves the page 0.6 seconds to appear and its first requests time to be answered, before the
    // caller looks for nodes or taps.
    template <class Page>
    Page* open(Page* page) {
        allianceScreens::open(page);
        seconds(0.6f);
        settle();
        return page;
    }
    /// Returns the first visible node of this type in the popup on top, or null.
    template <class T>
    static T* find(std::function<bool(T*)> fits = nullptr, Node* node = popups()->getCurrentPopupView()) {
        return findShown<T>(node, fits);
    }
    // The text must match in full. Not every node shows text, so the cast decides first; a node
    // that is no TextNode is passed over.
    static Node* label(const std::string& text) {
        return find<Node>([&](Node* node) { return dynamic_cast<TextNode*>(node) && dynamic_cast<TextNode*>(node)->getString() == text; });
    }
    // Taps the place of the text, not the button itself, so the touch takes the player's way and
    // hits whatever lies on top there. If the text occurs several times, the first visible one is
    // tapped. A failed ASSERT ends just this helper, and the test goes on after it.
    void press(const std::string& textId) {
        const Node* node = label(lang(textId));
        ASSERT_TRUE(node) << textId;
        tap(node->getParent()->convertToWorldSpace(node->getPosition()));
        seconds(0.6f);
        settle();
    }
    void acceptRefusal() {
        seconds(0.6f);
        ASSERT_TRUE(dialog());
        tap(find<Button>());
        seconds(0.6f);
        ASSERT_FALSE(dialog()) << question();
    }
    /// Returns the help buttons, sorted from top to bottom.
    static std::vector<Button*> helpButtons() {
        // Buttons are collected from the page on top and told apart by their title. Greater y is
        // higher on the screen, so the sort puts the top row first, at index 0.
        std::vector<Button*> buttons = allShown<Button>(popups()->getCurrentPopupView());
        const auto isOther = [](const Button* each) { return each->getCurrentTitle() != lang(texts::helpAlly); };
        buttons.erase(std::remove_if(buttons.begin(), buttons.end(), isOther), buttons.end());
        std::sort(buttons.begin(), buttons.end(), [](auto* a, auto* b) { return middleOf(a).y > middleOf(b).y; });
        return buttons;
    }
    static long rows(AllianceListPage* page) { return page->numberOfCellsInTableView(page->getTable()); }
    kept::Cooperation kept() { return player().of<kept::Cooperation>(); }
    int marchesOut() { return server::countOwnMarches(player()); }

    std::vector<ExMail> mails(const std::function<bool(const ExMail&)>& fits) {
        std::vector<ExMail> found;
        for (const auto& [id, mail] : player().mails)
            if (fits(mail)) found.push_back(mail);
        return found;
    }
    /// Returns the reports of battles in which this lord was the first helper of a side.
    std::vector<ExMail> battlesHelpedBy(const std::string& uid) {
        return mails([&](const ExMail& mail) {
            // Entry 0 is the lord whose side it is, entry 1 the first helper. The size is checked
            // first, because a side without helpers has no entry 1.
            const auto helps = [&](const auto& side) { return side.size() > 1 && side[1].uid() == uid; };
            return helps(mail.battlemail().atkplayer()) || helps(mail.battlemail().defplayer());
        });
    }
    int soldiers() {
        int count = 0;
        // Wounded soldiers are not counted, so the losses of a battle show as the difference of
        // two calls, dead and wounded together.
        for (const auto& [id, army] : player().army) count += army.free() + army.march();
        return count;
    }

    void march(request::March::Kind kind, int tile, const std::string& rallyId = "") {
        request::March order{tile, kind, 1, rallyId, {}};
        // Takes ten soldiers of the first kind that has at least ten free. The check for empty
        // troops stops after that kind; if no kind has enough, the order goes out without troops.
        for (const auto& [id, army] : player().army)
            if (army.free() >= 10 && order.troops.empty()) order.troops.emplace_back(id, 10);
        request::startMarch(order);
        pass(0);
    }
    /// Sends the soldiers that the march screen proposes.
    void setOut() {
        auto* screen = find<BattleView>();
        ASSERT_TRUE(screen);
        tap(screen->getGuideNode("attack"));
        pass(0);
    }
    /// Types the amount into the field of this resource on the page that sends resources, and returns the accepted amount.
    static int load(int resource, const char* text) {
        auto* row = find<AllianceResourceCell>([resource](auto* each) { return each->getType() == resource; });
        EditBox* box = find<EditBox>(nullptr, row);
        // The text is set from code, without a keyboard, so the end of the input is reported to
        // the row by hand. The row then holds the amount that it accepts, which may be less than
        // the typed one.
        box->setText(text);
        row->editBoxReturn(box);
        return row->getAmount();
    }
    /// Ends all marches of the player.
    void bringAllHome() {
        // Edits the server's records instead of waiting: marches are deleted and their soldiers
        // become free again. A load of resources is not given back. The client learns of it
        // through the request for its own marches.
        servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
            lord.of<kept::Marches>().clear_march();
            for (auto& [id, army] : lord.army) {
                army.set_free(army.free() + army.march());
                army.set_march(0);
            }
        });
        request::ownMarches();
        settle();
    }
    /// Removes a lord, or the player himself, from the player's alliance.
    void expel(const std::string& uid) {
        servers.game().changeRealm(
            [&](server::Realm& realm) { server::alliances::dismiss(realm, *server::alliances::allianceOf(realm, player().uid), uid); });
    }
    TradePartner partner() const { return {ally.userid(), ally.nickname(), ally.pos(), ally.citylv()}; }
    // Own means that the player leads the rally; one that he has merely joined counts as an
    // ally's. Returns null if there is none. The list is refreshed by answers, so tests that keep
    // a rally over time hold it in a Ref.
    static AllianceTeamInfo* rallyOf(bool isOwn) {
        for (const auto& war : alliances()->teams)
            if (war->teamBattle && (war->attackUid == data()->playerInfo.uid) == isOwn) return war;
        return nullptr;
    }
    /// Starts a raid on the player and returns its entry in the alliance's list of wars.
    AllianceTeamInfo* sufferRaid() {
        // The entry is found by its target, the player. It is null if the raid did not reach the
        // client's list, so callers check it first.
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            server::dropShield(lord);
            server::orderRaid(lord);
        });
        pass(1);
        for (const auto& war : alliances()->teams)
            if (war->targetUid == data()->playerInfo.uid) return war;
        return nullptr;
    }

    ExLiteUser ally, foe;
};

TEST_F(AllianceCooperation, AlliesShortenAJobAndThePlayerHelpsThem) {
    // The server's confirmation of the upgrade is 5 seconds late. It must not make the job ask for
    // help a second time after callHelp() has asked already.
    servers.game().answerLate("DceBaseModify", 5, op::city::Upgrade);
    ASSERT_TRUE(buildings()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
    settle();
    const QueueInfo& builders = *QueueController::find(QueueController::builders);
    const int end = builders.updateTime;
    alliances()->callHelp(builders.qid);
    pass(21);
    EXPECT_FALSE(builders.canHelp) << "help is requested once, also when the server confirms the job later";
    pass(21);
    EXPECT_LE(player().queues.at(builders.qid).updatetm(), end - 120);
    EXPECT_EQ(builders.startTime, player().queues.at(builders.qid).updatestarttm()) << "the progress bar rises with each help";

    AllianceHelpView* page = open(AllianceHelpView::create(true));
    // The player's own request is a row but not part of helpCount. With 2 others there are 3 rows;
    // after one help 1 other is left in the badge and 2 requests on the server.
    const int others = ownAlliance().helpCount;
    ASSERT_GE(others, 2);
    EXPECT_EQ(rows(page), others + 1);
    press(texts::helpAlly);
    EXPECT_EQ(ownAlliance().helpCount, others - 1);
    EXPECT_EQ(kept().requests_size(), others);
    constexpr double late = 5;
    // Both answers are held back 5 seconds, so the rows go before the server replies. The ally's
    // request that arrives in between is the second row beside the player's own, and the answer to
    // HelpAll removes it, too.
    for (const auto& [help, operation] : {std::pair{texts::helpAlly, op::alliance::HelpOne}, {texts::helpAll, op::alliance::HelpAll}}) {
        servers.game().answerLate("DceAllianceOpt", late, operation);
        press(help);
    }
    AlliacnePushHelpNew::handleResponse(rowOf({{"helpId", 7777}, {"senderId", ally.userid()}, {"maxCount", 5}}));
    EXPECT_EQ(rows(page), 2);
    clock::advance(late);
    settle();
    EXPECT_EQ(rows(page), 1) << "requests that arrived meanwhile are answered, too";
    EXPECT_EQ(kept().requests_size(), 1);
    clock::advance(builders.updateTime - now());
    seconds(2);
    EXPECT_FALSE(find<AllianceHelpViewCell>([](auto* row) { return !row->getAllianceHelp().isOfOther; })) << "the job has ended";
}

TEST_F(AllianceCooperation, NobodyAsksForHelpWithAFinishedCastle) {
    constexpr int highestLevel = 10;
    // All members but the leader get the highest castle level, and the old requests are deleted,
    // so what is collected afterwards comes from lords who still have something to build.
    servers.game().changeRealm([this](server::Realm& realm) {
        for (ExLiteUser& member : *server::alliances::allianceOf(realm, player().uid)->mutable_members())
            if (member.alliancerank() != server::alliances::Leader) member.set_citylv(highestLevel);
    });
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) { lord.of<kept::Cooperation>().clear_requests(); });
    for (int i = 0; i < 3; ++i) pass(21);
    // The list is copied. kept() returns a temporary, and a reference into it would dangle after
    // this statement.
    const auto requests = kept().requests();
    ASSERT_EQ(requests.size(), 1) << "the only lord who still builds asks once";
    EXPECT_LE(requests[0].level(), highestLevel);
}

TEST_F(AllianceCooperation, TheOpenFeatureListCountsHelpRequests) {
    open(AllianceInfoView::create(&ownAlliance()));
    const int before = ownAlliance().helpCount;
    // The request comes as a push that the server knows nothing of. It raises the client's count,
    // and the next answer with the alliance's state sets it back.
    AlliacnePushHelpNew::handleResponse(rowOf({{"helpId", 7777}, {"senderId", ally.userid()}, {"maxCount", 5}}));
    EXPECT_EQ(ownAlliance().helpCount, before + 1);
    EXPECT_TRUE(label(std::to_string(before + 1)));
    request::allianceState();
    settle();
    EXPECT_FALSE(label(std::to_string(before + 1))) << "the server's count replaces the client's";
}

TEST_F(AllianceCooperation, QuickTapsHelpOneAllyAfterTheOther) {
    pass(21);
    pass(21);
    AllianceHelpView* page = open(AllianceHelpView::create(true));
    const long before = rows(page);
    ASSERT_GE(before, 2);
    // The second tap follows at the same place. The first row has gone by then, so the tap reaches
    // the next ally and two rows disappear.
    doubleTap(middleOf(label(lang(texts::helpAlly))));
    EXPECT_EQ(rows(page), before - 2);
}

TEST_F(AllianceCooperation, OnASlowConnectionEachAllyIsHelpedOnce) {
    constexpr double soon = 1, late = 10;
    for (int i = 0; i < 3; ++i) pass(21);
    open(AllianceHelpView::create(true));
    const std::vector<Button*> buttons = helpButtons();
    ASSERT_GE(buttons.size(), 3u);
    const Point first = middleOf(buttons[0]), second = middleOf(buttons[1]);
    const auto helps = [this] { return servers.game().requestCount("DceAllianceOpt", op::alliance::HelpOne); };
    for (const auto& [place, seconds] : {std::pair{first, soon}, {second, late}}) {
        // Each delay has to meet its own request, so the loop waits until the server has heard one
        // tap before it sets the delay for the next. The first answer takes 1 second, the second
        // 10.
        servers.game().answerLate("DceAllianceOpt", seconds, op::alliance::HelpOne);
        const int before = helps();
        tap(place);
        ASSERT_TRUE(eventually([&] { return helps() > before; }));
    }
    // After 1 second the first row goes and the second moves into its place, although its own
    // answer is still due. A tap there must not send a third request, hence 2.
    clock::advance(soon);
    settle();
    ASSERT_EQ(helpButtons().size(), buttons.size() - 1);
    tap(first);
    settle();
    EXPECT_EQ(helps(), 2) << "the row that has moved to this place was requested already";
    clock::advance(late);
    settle();

    const int asking = kept().requests_size();
    // A refused help must leave the ally's button usable: the second press sends the request again
    // and succeeds.
    servers.game().refuseNext("DceAllianceOpt", server::NotNow, op::alliance::HelpOne);
    press(texts::helpAlly);
    acceptRefusal();
    press(texts::helpAlly);
    EXPECT_EQ(kept().requests_size(), asking - 1);
}

TEST_F(AllianceCooperation, ATouchHelpsItsAllyThoughTheListMoves) {
    for (int i = 0; i < 3; ++i) pass(21);
    open(AllianceHelpView::create(true));
    const std::vector<Button*> buttons = helpButtons();
    ASSERT_GE(buttons.size(), 3u);
    // The second request on the server belongs to the second button from the top, and its id tells
    // at the end whether the right ally was helped.
    const int touched = kept().requests(1).helpid();
    const Point second = middleOf(buttons[1]);
    servers.game().answerLate("DceAllianceOpt", 0.1, op::alliance::HelpOne);
    tap(buttons[0]);
    // The first ally's answer takes 0.1 seconds and the touch lasts 0.2, so the list moves while
    // the finger is down. The touch must count for the row on which it began, not for the one that
    // is under it at the end.
    touchDown(second);
    seconds(0.2f);
    touchUp(second);
    settle();
    const auto left = kept().requests();
    EXPECT_EQ(left.size(), static_cast<int>(buttons.size()) - 2);
    EXPECT_TRUE(std::none_of(left.begin(), left.end(), [=](const auto& each) { return each.helpid() == touched; }));
}

TEST_F(AllianceCooperation, TheCoveredMinimapStillMarksNewAllyCities) {
    constexpr double late = 5;
    defaults()->setBoolForKey("isMiniMapOpened", true);
    // The minimap's question about the allies' cities is answered 5 seconds late, when another
    // page covers the minimap. The icon must be there after the return.
    servers.game().answerLate("DceWorldOpt", late, op::world::AllianceCities);
    MinimapView* minimap = MinimapView::create();
    popups()->openPage(minimap);
    open(AllianceInfoView::create(&ownAlliance()));
    clock::advance(late);
    settle();
    popups()->goBackPopupView();
    settle();
    EXPECT_TRUE(minimap->getCityIcon(ally.pos()));
}

TEST_F(AllianceCooperation, HelpingAllClearsTheBadgeAfterThePageCloses) {
    pass(21);
    open(AllianceHelpView::create(true));
    ASSERT_GE(ownAlliance().helpCount, 1);
    const Node* all = label(lang(texts::helpAll));
    const Point place = all->getParent()->convertToWorldSpace(all->getPosition());
    // press() would wait for the answer. Here the finger is lifted and nothing settles, so that a
    // new request and the closing of the page can come before the server's answer.
    touchDown(place);
    touchUp(place);
    AlliacnePushHelpNew::handleResponse(rowOf({{"helpId", 7777}, {"senderId", ally.userid()}, {"maxCount", 5}}));
    EXPECT_EQ(ownAlliance().helpCount, 1);
    // The answer finds no page any more, but must still bring the count to 0.
    popups()->removeAllPopupView();
    settle();
    EXPECT_EQ(kept().requests_size(), 0);
    EXPECT_EQ(ownAlliance().helpCount, 0);
}

TEST_F(AllianceCooperation, HelpedAlliesLeaveTheListAfterALostAnswer) {
    pass(21);
    pass(21);
    AllianceHelpView* page = open(AllianceHelpView::create(true));
    ASSERT_GE(rows(page), 2);
    // The server does what it is asked and closes the connection instead of answering. The client
    // keeps the rows until it has connected again and can learn that the allies were helped.
    servers.game().closeInsteadOfAnswering("DceAllianceOpt", op::alliance::HelpAll);
    press(texts::helpAll);
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    EXPECT_GE(rows(page), 2) << "the client does not know the result yet";
    seconds(0.6f);
    confirm();
    EXPECT_TRUE(eventually([page] { return rows(page) == 0; }));
}

TEST_F(AllianceCooperation, ARefusedTradeKeepsTheResourcesForARetry) {
    open(AllianceResourceTradeView::create(partner()));
    // The letter is dropped from "1a000". The first load of 1000 is taken off the capacity, which
    // limits the second resource to what is left.
    EXPECT_EQ(load(0, "1a000"), 1000);
    EXPECT_LE(load(1, "99999999999999"), alliances()->tradeCapacity - 1000);
    const std::int64_t wood = player().resources[0];

    // The server's stock of the second resource is emptied behind the client's back, so the order
    // is refused as a whole and no wood is taken. After the stock is refilled the same load is
    // sent without typing it again.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.resources[1] = 0; });
    press(texts::sendResources);
    EXPECT_EQ(player().resources[0], wood);
    acceptRefusal();
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.resources[1] = 900000; });
    press(texts::sendResources);
    EXPECT_EQ(player().resources[0], wood - 1000);
    clock::advance(player().of<kept::Marches>().march(0).wire().finishtm() - now());
    EXPECT_TRUE(eventually([this] { return findText(scene(), lang(texts::suppliesDelivered)); }));
    pass(3000);
    EXPECT_EQ(marchesOut(), 0);
    EXPECT_EQ(player().resources[0], wood - 1000);
    EXPECT_EQ(mails([this](const ExMail& mail) { return mail.senderid() == ally.userid() && mail.has_chatmail(); }).size(), 1u);
}

TEST_F(AllianceCooperation, AMarchWhoseAnswerIsLostIsOrderedOnce) {
    const auto choose = [](int tile, int kind, const std::string& rally = "") {
        return [=] { WorldController::getInstance()->openMarchDeploy(tile, 1, 100, kind, 2, rally); };
    };
    const auto sendResources = [this] {
        open(AllianceResourceTradeView::create(partner()));
        load(0, "1000");
    };
    // The table below reads the rally's ids at once, so the rally must exist here. The lambdas
    // keep copies and need no rally later.
    ASSERT_TRUE(rallyOf(false));
    const std::pair<const char*, std::function<void()>> orders[] = {
        {"start a rally", choose(foe.pos(), MethodRally)},
        {"join a rally", choose(rallyOf(false)->attackId, MethodJoinRally, rallyOf(false)->teamId)},
        {"reinforce", choose(ally.pos(), MethodReinforce)},
        {"send resources", sendResources},
    };
    for (const auto& [name, openPage] : orders) {
        SCOPED_TRACE(name);
        // From the world map, the soldiers' page closes as soon as the order is sent.
        ASSERT_TRUE(eventually([] { return !SceneTransition::isUnderWay(); }));
        if (WorldMapView::instance()) scenes()->gotoSceneById(SCENE_ID_CITY);
        ASSERT_TRUE(eventually([this] { return isInCity() && !SceneTransition::isUnderWay(); }));
        openPage();
        seconds(0.6f);
        // The Ref keeps the page alive after it has closed, so that isRunning() can still be asked
        // at the end of the loop.
        const Ref<PopupBaseView> page = popups()->getCurrentPopupView();
        const auto order = [&] {
            if (const auto* screen = find<BattleView>())
                tap(screen->getGuideNode("attack"));
            else
                press(texts::sendResources);
            logInAgain();
            settle();
        };
        // There are two ways to lose an order. If the server has not heard it, no march exists and
        // the page must stay open. If it has heard it but its answer is lost, one march is out and
        // the page must close after the new login, or the player would send the troops twice.
        servers.game().closeInsteadOfHearing("DceWorldOpt", op::world::StartMarch);
        order();
        EXPECT_EQ(marchesOut(), 0);
        ASSERT_EQ(popups()->getCurrentPopupView(), page.get()) << "nothing has set out, so the player can try again";
        servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::StartMarch);
        order();
        EXPECT_EQ(marchesOut(), 1);
        EXPECT_FALSE(page->isRunning());
        // The next order has to start without marches, as the expected counts of 0 and 1 are
        // absolute.
        bringAllHome();
    }
}

TEST_F(AllianceCooperation, WhatHasSetOutMeanwhileIsNotOfferedAgain) {
    constexpr int moreMarches = 731000;
    // With room for a second march, the count of 1 at the end shows that the client did not send
    // the order again. Otherwise the server's limit could hide a second order.
    servers.game().changePlayer(player().uid, [=](server::PlayerState& lord) {
        lord.sciences[moreMarches].set_id(moreMarches);
        lord.sciences[moreMarches].set_level(1);
    });
    const auto sendSoldiers = [this] {
        const BattleView* screen = find<BattleView>();
        ASSERT_TRUE(screen);
        tap(screen->getGuideNode("attack"));
    };
    for (const bool areSoldiers : {true, false}) {
        SCOPED_TRACE(areSoldiers);
        if (areSoldiers) {
            WorldController::getInstance()->openMarchDeploy(ally.pos(), 1, 100, MethodReinforce);
        } else {
            open(AllianceResourceTradeView::create(partner()));
            load(0, "1000");
        }
        seconds(0.6f);
        const PopupBaseView* page = popups()->getCurrentPopupView();
        const auto order = [&] { areSoldiers ? sendSoldiers() : press(texts::sendResources); };
        servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::StartMarch);
        order();
        // Another page covers the first one while the client logs in again, so the first page is
        // not on top when it becomes clear that the order was carried out. It still exists after
        // the return, but ordering from it must change nothing.
        popups()->openPage(YuanJunDetailView::create());
        logInAgain();
        settle();
        ASSERT_EQ(marchesOut(), 1);
        popups()->goBackPopupView();
        seconds(1);
        ASSERT_EQ(popups()->getCurrentPopupView(), page);
        order();
        settle();
        EXPECT_EQ(marchesOut(), 1);
        popups()->removeAllPopupView();
        bringAllHome();
    }
}

TEST_F(AllianceCooperation, ALoadIsChosenAgainIfItsCartsMayBeBack) {
    auto* page = open(AllianceResourceTradeView::create(partner()));
    const int most = load(0, "1000");
    const std::int64_t wood = player().resources[0];
    servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::StartMarch);
    press(texts::sendResources);
    // The carts have had time to travel there and back before the login, so the client finds no
    // march and cannot tell from that whether its order was lost. The next press must not send the
    // load again: the wood is still down by one load, not by two.
    engine::clock::advance(3000);
    logInAgain();
    settle();
    EXPECT_EQ(marchesOut(), 0);
    ASSERT_EQ(popups()->getCurrentPopupView(), page);
    press(texts::sendResources);
    EXPECT_EQ(player().resources[0], wood - most);
    EXPECT_EQ(load(0, "1000"), most);
    press(texts::sendResources);
    EXPECT_EQ(marchesOut(), 1);
}

TEST_F(AllianceCooperation, ALostOrderDoesNotResetALaterLoad) {
    open(AllianceResourceTradeView::create(partner()));
    load(0, "1000");
    // This order does not reach the server. After the login the player chooses a new load, and
    // neither the time that passes nor the change of day may clear it on behalf of the old order.
    servers.game().closeInsteadOfHearing("DceWorldOpt", op::world::StartMarch);
    press(texts::sendResources);
    logInAgain();
    settle();
    const int chosen = load(0, "500");
    engine::clock::advance(3000);
    post("msg_new_day");
    EXPECT_EQ(find<AllianceResourceCell>([](auto* row) { return row->getType() == 0; })->getAmount(), chosen);
}

TEST_F(AllianceCooperation, AnotherPlayerGetsTheDeliveryMinusTax) {
    request::sendResources(ally.pos(), ally.userid(), {1000, 0}, {});
    pass(0);
    // The tax is a percentage. One percent of 1000 is 10, so a rate of 5 would leave 1000 - 50 =
    // 950.
    const int tax = player().of<kept::Marches>().march(0).wire().traderes().taxrate();
    ASSERT_GT(tax, 0);
    // The ally becomes a full player on the server while the carts are under way. He starts as a
    // copy of the player, so uid, place, letters and the first resource have to be set apart, and
    // what he has of them afterwards comes from the delivery.
    servers.game().changeRealm([this](server::Realm& realm) {
        server::PlayerState& other = realm.players[ally.userid()] = realm.players.at(server::LocalServers::uid);
        other.mails.clear();
        other.uid = ally.userid();
        other.gridId = ally.pos();
        other.resources[0] = 0;
    });
    pass(3000);
    const server::PlayerState other = servers.game().player(ally.userid());
    EXPECT_EQ(other.resources[0], 1000 - 10 * tax);
    ASSERT_EQ(other.mails.size(), 1u);
    const ExMail4AlnTradeMailContent& delivery = other.mails.begin()->second.alntrademail().content(0);
    EXPECT_EQ(delivery.name(), player().name);
    EXPECT_EQ(delivery.rescnt(0), other.resources[0]);
}

TEST_F(AllianceCooperation, SoldiersGuardAlliesOnlyAndGuestsCanBeSentHome) {
    march(request::March::Reinforce, foe.pos());
    EXPECT_EQ(marchesOut(), 0);
    popups()->removeAllPopupView();
    march(request::March::Reinforce, ally.pos());
    pass(3000);
    pass(3000);
    EXPECT_TRUE(WorldController::getInstance()->findStationed(ally.pos()));

    YuanJunDetailView* page = open(YuanJunDetailView::create());
    ASSERT_EQ(rows(page), 2);
    // A refusal keeps both guests in the list; the second press sends one of them home, and page
    // and server agree on one.
    servers.game().refuseNext("DceAllianceOpt", server::NotNow, 77);
    press(texts::sendTroopsHome);
    acceptRefusal();
    EXPECT_EQ(rows(page), 2);
    press(texts::sendTroopsHome);
    EXPECT_EQ(rows(page), 1);
    EXPECT_EQ(kept().guards_size(), 1);

    expel(ally.userid());
    pass(1);
    EXPECT_FALSE(WorldController::getInstance()->findStationed(ally.pos())) << "the player's soldiers do not guard a stranger";
}

TEST_F(AllianceCooperation, ADoubleTapSendsOneGuestHome) {
    open(YuanJunDetailView::create());
    ASSERT_EQ(kept().guards_size(), 2);
    // Unlike the help list, where a second quick tap serves the next ally, this list must take a
    // double tap as one order: one of the two guests stays.
    doubleTap(middleOf(label(lang(texts::sendTroopsHome))));
    EXPECT_EQ(kept().guards_size(), 1);
}

TEST_F(AllianceCooperation, AnEarlierListDoesNotRestoreADismissedGuest) {
    constexpr double late = 3;
    YuanJunDetailView* page = open(YuanJunDetailView::create());
    // The list is asked for before the dismissal and arrives after 3 seconds, the answer to the
    // dismissal after 6. The older list may still name both guests, and the row that is gone must
    // not come back through it.
    servers.game().answerLate("DceAllianceOpt", late, op::alliance::ListGuards);
    page->askServer();
    settle();
    servers.game().answerLate("DceAllianceOpt", 2 * late, op::alliance::SendGuardHome);
    press(texts::sendTroopsHome);
    for (int answer = 0; answer < 2; ++answer) {
        clock::advance(late);
        settle();
    }
    EXPECT_EQ(kept().guards_size(), 1);
    EXPECT_EQ(rows(page), 1);
}

TEST_F(AllianceCooperation, GuestsDefendAgainstARaidAndTakeLosses) {
    open(YuanJunDetailView::create());
    const ExWorldMarch guest = kept().guards(0);
    AllianceTeamInfo* raid = sufferRaid();
    ASSERT_TRUE(raid);
    EXPECT_EQ(raid->reinforce.size(), 2u) << "the list of defenders includes the guests";
    EXPECT_GT(raid->reinfoceCount, 0);
    YuanJunDetailView* page = open(YuanJunDetailView::create());
    // After 600 seconds the raid is over. The report must name the guest as helper, and the open
    // page must show the reduced number of soldiers.
    pass(600);
    EXPECT_EQ(battlesHelpedBy(guest.user().userid()).size(), 1u);
    const int left = server::alliances::headCount(kept().guards(0).army());
    EXPECT_LT(left, server::alliances::headCount(guest.army()));
    EXPECT_TRUE(showsText(page, lang(texts::troopCount, CC_CMDITOA(left))));
}

TEST_F(AllianceCooperation, GuestsCanBeSentHomeFromTheDefenceListToo) {
    open(YuanJunDetailView::create());
    ASSERT_EQ(kept().guards_size(), 2);
    AllianceTeamInfo* raid = sufferRaid();
    ASSERT_TRUE(raid);
    open(AllianceWarDetailPopupView::create(raid, false));
    // The same order is given here from the list of defenders on the war's page, and the server
    // must find the guest by what that page knows of him.
    press(texts::sendTroopsHome);
    EXPECT_FALSE(dialog()) << question();
    EXPECT_EQ(kept().guards_size(), 1);
}

TEST_F(AllianceCooperation, EachMarchOfAGuestIsSentHomeAlone) {
    open(YuanJunDetailView::create());
    // Both marches now belong to one lord, so his uid alone no longer says which one is meant. The
    // second gets half the count of the first, which keeps them apart.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        auto& guards = *lord.of<kept::Cooperation>().mutable_guards();
        *guards[1].mutable_user() = guards[0].user();
        guards[1].mutable_army(0)->set_count(guards[0].army(0).count() / 2);
    });
    AllianceTeamInfo* raid = sufferRaid();
    ASSERT_TRUE(raid);
    auto* page = open(AllianceWarDetailPopupView::create(raid, false));
    const long listed = rows(page);
    tap(middleOf(findText(page, lang(texts::sendTroopsHome))));
    settle();
    EXPECT_EQ(rows(page), listed - 1);
    ASSERT_EQ(kept().guards_size(), 1);
    ASSERT_EQ(raid->reinforce.size(), 1u);
    // The client's remaining entry must be the very march that remains on the server, compared by
    // its id.
    EXPECT_EQ(raid->reinforce[0]->uuid, std::to_string(kept().guards(0).id()));
}

TEST_F(AllianceCooperation, ThePlayersGuardsDefendAnAllyAndStay) {
    // After 121 seconds the server keeps a second war, an attack on an ally. The player's soldiers
    // set out to its target and have to be there before the attack arrives.
    pass(121);
    const ExWorldMarch attack = kept().wars(1);
    march(request::March::Reinforce, attack.targridid());
    pass(290);
    pass(20);
    ASSERT_EQ(battlesHelpedBy(player().uid).size(), 1u);
    EXPECT_FALSE(battlesHelpedBy(player().uid)[0].battlemail().attackside());
    EXPECT_TRUE(WorldController::getInstance()->findStationed(attack.targridid()));
}

TEST_F(AllianceCooperation, TwoMarchesInOneFightShareTheFreeBeds) {
    constexpr int footmen = 107000, moreMarches = 731000, free = 3;
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& lord) {
        lord.sciences[moreMarches].set_level(1);
        lord.army[footmen].set_free(1000);
        // Fills the infirmary up to three beds. With 40 free beds, 37 more wounded are entered.
        // The two marches of 200 then have to share these 3 beds.
        lord.army[footmen].set_hurt(lord.army[footmen].hurt() + server::City(lord).freeBeds() - free);
    });
    pass(121);
    const ExWorldMarch attack = kept().wars(1);
    const int deadBefore = player().of<ExUserArea>().armydead();
    for (int i = 0; i < 2; ++i) request::startMarch({attack.targridid(), request::March::Reinforce, 1, "", {{footmen, 200}}});
    pass(290);
    pass(20);
    const std::vector<ExMail> battles = battlesHelpedBy(player().uid);
    ASSERT_EQ(battles.size(), 1u);
    int marches = 0, wounded = 0, dead = 0;
    // The report lists the player once per march, so both entries are added up. If each march had
    // counted the beds for itself, up to 6 wounded could appear instead of 3.
    for (const ExFightUser& lord : battles[0].battlemail().defplayer()) {
        if (lord.uid() != player().uid) continue;
        ++marches;
        wounded += lord.army(0).woundedcnt();
        dead += lord.army(0).deadcnt();
    }
    EXPECT_EQ(marches, 2);
    EXPECT_EQ(wounded, free);
    EXPECT_EQ(player().of<ExUserArea>().armydead(), deadBefore + dead) << "the profile counts both marches";
}

TEST_F(AllianceCooperation, AlliesJoinARallyWhichEndsWhileItIsShown) {
    march(request::March::StartRally, foe.pos());
    pass(16);
    pass(16);
    pass(25);
    ASSERT_TRUE(rallyOf(true));
    ASSERT_EQ(rallyOf(true)->member.size(), 3u);
    EXPECT_EQ(open(AllianceWarPopupView::create())->getPage(), AllianceWarPopupView::RallyPage);
    auto* page = open(AllianceWarDetailPopupView::create(rallyOf(true), false));
    const long listed = rows(page);
    // After a refusal the row stays; after the second press one ally is gone, and two members are
    // left.
    servers.game().refuseNext("DceAllianceOpt", server::NotNow, 74);
    press(texts::sendTroopsHome);
    acceptRefusal();
    EXPECT_EQ(rows(page), listed);
    press(texts::sendTroopsHome);
    pass(0);
    EXPECT_EQ(rallyOf(true)->member.size(), 2u);

    // The rally ends while its page is open. That page closes, and the list of wars beneath it is
    // on top again.
    pass(2000);
    EXPECT_TRUE(find<AllianceWarPopupView>());
    EXPECT_FALSE(rallyOf(true));
    AllianceWarResultView* ended = AllianceWarResultView::create();
    allianceScreens::open(ended);
    post("msg_new_day");
    settle();
    EXPECT_EQ(rows(ended), kept().results_size());
    const int before = kept().results_size();
    pass(700);
    frames(6, 1);
    settle();
    ASSERT_GT(kept().results_size(), before);
    EXPECT_EQ(rows(ended), kept().results_size()) << "the list includes the results of later wars";
    const auto results = kept().results();
    EXPECT_TRUE(std::any_of(results.begin(), results.end(), [this](const auto& each) { return each.atkusername() == player().name; }));
}

TEST_F(AllianceCooperation, AnOpenRallyListsItsMembersAndArrivals) {
    march(request::March::StartRally, foe.pos());
    constexpr int morePlaces = 3;
    // The effect is set on the client to give the rally three more places, which the label adds to
    // the basic number.
    research()->allianceEffects[effects::RallyMembers] = morePlaces;
    auto* page = open(AllianceWarDetailPopupView::create(rallyOf(true), false));
    EXPECT_TRUE(label("1 / " + CC_ITOA(data()->worldRallyParams[worldRallyParams::Members] + morePlaces)));
    ASSERT_EQ(rows(page), 2) << "one row for the leader, one for a free place";
    const int questions = servers.game().requestCount("DceAllianceOpt", op::alliance::ListWars);
    // While the page is open it asks again by itself, but sparingly: 70 rounds may cause 14
    // requests at most, one in five.
    for (int i = 0; i < 70; ++i) {
        frames(1, 1);
        ASSERT_FALSE(label(lang(texts::speedUp))) << "only its owner can speed up a march";
    }
    settle();
    EXPECT_EQ(rows(page), 4);
    EXPECT_LE(servers.game().requestCount("DceAllianceOpt", op::alliance::ListWars), questions + 14);
    const ExWorldMarch rally = player().of<kept::Marches>().march(0).wire();
    // The label's soldiers are the leader's own and those of his members' marches, which the
    // server keeps apart, so the test adds them up.
    int soldiers = server::alliances::headCount(rally.army());
    for (const ExWorldMarch& member : rally.submarch()) soldiers += server::alliances::headCount(member.army());
    EXPECT_TRUE(label(CC_CMDITOA(soldiers) + " / " + CC_CMDITOA(rally.maxsoldiers())));
    // A wrong badge is planted, so that the check fails unless the answer with the list of wars
    // sets it anew.
    ownAlliance().militaryNum = 99;
    request::allianceWars();
    settle();
    EXPECT_EQ(ownAlliance().militaryNum, alliances()->countUnseenWars()) << "the badge matches the list";
}

TEST_F(AllianceCooperation, AGatheringRallyLeavesFromTheCitysNewPlace) {
    march(request::March::StartRally, foe.pos());
    const auto rally = [this] { return player().of<kept::Marches>().march(0).wire(); };
    const int start = rally().starttm(), old = player().gridId;
    // A move to a tile may be refused, so tiles are tried in steps of 4 until the city has moved.
    // The loop has no other end.
    for (int place = old + 60; player().gridId == old; place += 4) {
        request::moveCityForGold(place);
        settle();
    }
    EXPECT_EQ(rally().fromgridid(), player().gridId);
    // The time of departure stays as it was; the length of the journey is computed for the new
    // distance.
    EXPECT_EQ(rally().starttm(), start);
    const MarchInfo* shown = WorldController::getInstance()->findMarch(std::to_string(rally().id()));
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->et - shown->st, WorldController::getInstance()->getMarchTime(*shown));
}

TEST_F(AllianceCooperation, TheLeaderRecallsAMarchingRallyWithADrum) {
    march(request::March::StartRally, foe.pos());
    const std::string id = rallyOf(true)->teamId;
    jumpToTile(player().gridId);
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    // The map may need several answers before its cities and marches are shown, so a few turns
    // follow the transition.
    for (int turn = 0; turn < 3; ++turn) pass(0);
    // Opens the panel of the march and looks for the recall button. The result is null if the
    // panel is missing or does not offer a recall.
    const auto recallOf = [&id] {
        WorldMapView::instance()->onTroopInfoShow(id);
        const auto* panel = findShown<TroopInfoPanel>(Director::getInstance()->getRunningScene());
        return panel ? panel->findButton(ButtonRecall) : nullptr;
    };
    EXPECT_FALSE(recallOf()) << "a rally that still gathers is dismissed on its own page";
    WorldMapView::instance()->onPopupViewClear();
    // Jumps to two seconds after the departure, when the march is on its way and must offer a
    // recall.
    pass(WorldController::getInstance()->findMarch(id)->st + 2 - now());
    seconds(1);
    ASSERT_TRUE(recallOf());
    seconds(1);
    const auto gold = player().gold;
    tap(recallOf());
    seconds(1);
    settle();
    press(texts::buyAndUse);
    confirm();
    EXPECT_TRUE(eventually([this] { return player().of<kept::Marches>().march(0).wire().marchstate() == server::Homebound; }));
    EXPECT_EQ(player().gold, gold - 200);
}

TEST_F(AllianceCooperation, RefusalsSayThatARallyHasSetOff) {
    constexpr int moreMarches = 731000;
    // The third order is a second march. Without room for it, the refusal could be about the
    // number of marches instead of the rally.
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& lord) { lord.sciences[moreMarches].set_level(1); });
    march(request::March::StartRally, foe.pos());
    pass(16);
    const ExWorldMarch own = player().of<kept::Marches>().march(0).wire(), allys = kept().wars(0);
    ASSERT_EQ(own.submarch_size(), 1);
    // This is one second after the ally's rally has set off; the player's own must be on its way
    // by then, too.
    pass(allys.starttm() + 1 - now());
    const std::pair<std::function<void()>, const char*> orders[] = {
        {[&] { request::dismissRally(std::to_string(own.id())); }, texts::rallyHasSetOff},
        {[&] { request::sendRallyMemberHome(std::to_string(own.submarch(0).id())); }, texts::rallyHasSetOff},
        {[&] { march(request::March::JoinRally, allys.fromgridid(), std::to_string(allys.id())); }, texts::troopsTooLateForRally},
    };
    for (const auto& [order, refusal] : orders) {
        order();
        settle();
        EXPECT_EQ(question(), lang(refusal));
        popups()->removeAllPopupView();
    }
}

TEST_F(AllianceCooperation, NoRecallIsSoldForSoldiersWhoHaveArrived) {
    march(request::March::ByTarget, foe.pos());
    const ExWorldMarch out = player().of<kept::Marches>().march(0).wire();
    open(UseToolView::create("march.cancel.rally", rowOf({{"marchId", out.id()}})));
    press(texts::buyAndUse);
    // The dialog to buy the item is open when the soldiers arrive. It must close together with the
    // page beneath it, so that no gold is spent on a march that has ended.
    ASSERT_TRUE(dialog()) << "the dialog offers to buy the recall item";
    pass(out.finishtm() + 1 - now());
    EXPECT_FALSE(popups()->getCurrentPopupView());
}

TEST_F(AllianceCooperation, ANewAllianceTagUpdatesTheWarResultsToo) {
    servers.game().changeRealm([this](server::Realm& realm) {
        // The player is made the leader, so that the server accepts a new tag from him.
        server::alliances::findMember(*server::alliances::allianceOf(realm, player().uid), player().uid)
            ->set_alliancerank(server::alliances::Leader);
    });
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        auto& results = *lord.of<kept::Cooperation>().mutable_results();
        // The alliance is the attacker in one result and the defender in the other, and "RED"
        // stands on the opposite side. Joining both tags to "OATHOATH" checks the two sides at
        // once.
        for (const auto& [attacker, defender] : {std::pair{"IRO", "RED"}, {"RED", "IRO"}}) {
            ExBattleRecord& result = *results.Add();
            result.set_atkaln(attacker);
            result.set_defaln(defender);
        }
    });
    request::changeAllianceAbbreviation("OATH", 0);
    pass(0);
    ASSERT_EQ(ownAlliance().abbr, "OATH");
    EXPECT_EQ(kept().results(0).atkaln() + kept().results(1).defaln(), "OATHOATH");
}

TEST_F(AllianceCooperation, OpenWarPagesShowTheAlliancesNewTag) {
    const auto setResult = [this](const std::string& tag) {
        servers.game().changePlayer(player().uid, [&](server::PlayerState& lord) {
            kept::Cooperation& state = lord.of<kept::Cooperation>();
            // The first result is created if there is none, so that the page of results has a row
            // that names the alliance.
            if (!state.results_size()) state.add_results();
            state.mutable_results(0)->set_atkaln(tag);
        });
    };
    const auto shows = [](const std::string& tag) {
        return find<Node>([&](Node* node) {
            const auto* text = dynamic_cast<TextNode*>(node);
            return text && text->getString().find("(" + tag + ")") != std::string::npos;
        });
    };
    setResult(ownAlliance().abbr);
    // Each page gets a tag of its own. With one tag for the three, the text left by an earlier
    // round would pass the check for the next page.
    const std::pair<const char*, std::function<void()>> cases[] = {{"OATH", [this] { open(AllianceWarPopupView::create()); }},
                                                                   {"ELMS", [this] { open(AllianceWarResultView::create()); }},
                                                                   {"YEWS", [this] {
                                                                        AllianceTeamInfo* raid = sufferRaid();
                                                                        ASSERT_TRUE(raid);
                                                                        open(AllianceWarDetailPopupView::create(raid, false));
                                                                    }}};
    for (const auto& [tag, openPage] : cases) {
        SCOPED_TRACE(tag);
        openPage();
        ASSERT_TRUE(shows(ownAlliance().abbr));
        const int id = text::toInt(ownAlliance().uid);
        // The push is built by hand, so the tag is changed on the server first; otherwise an
        // answer to a later request would bring the old one back.
        servers.game().changeRealm(
            [id, tag = tag](server::Realm& realm) { server::alliances::find(realm, id)->mutable_base()->set_abbrname(tag); });
        setResult(tag);
        DseAlliancePush changed;
        changed.set_type(op::allianceNews::Changed);
        changed.mutable_alliance()->mutable_aln()->set_id(id);
        changed.mutable_alliance()->mutable_aln()->mutable_base()->set_abbrname(tag);
        servers.game().push(changed);
        constexpr int framesIn15Seconds = 15 * 48;
        EXPECT_TRUE(runUntil([&, &tag = tag] { return shows(tag); }, framesIn15Seconds));
    }
}

TEST_F(AllianceCooperation, ARallyToTheAlliancesThroneIsNoAttack) {
    for (const bool isAllys : {true, false}) {
        SCOPED_TRACE(isAllys);
        // The throne gets a king who is either the ally or the foe. The capture refers to one of
        // the two members, without a copy.
        servers.game().changeRealm([&, &king = isAllys ? ally : foe](server::Realm& realm) {
            kept::Court& court = realm.of<kept::Court>();
            court.Clear();
            court.set_is_seated(true);
            court.add_holders()->set_office(OfficeInfo::king);
            *court.mutable_holders(0)->mutable_lord() = king;
        });
        march(request::March::StartRally, WorldController::throneIndex);
        ASSERT_TRUE(rallyOf(true));
        EXPECT_EQ(rallyOf(true)->targetName, lang(texts::throne));
        open(AllianceWarDetailPopupView::create(rallyOf(true), false));
        // The king's alliance decides the title: a rally to an ally's throne strengthens it and is
        // a defence, one to a foe's is an attack.
        EXPECT_TRUE(findText(UIComponent::getInstance(), lang(isAllys ? texts::ourDefence : texts::ourAttack)));
        pass(301);
        ASSERT_TRUE(rallyOf(true)) << "a rally that has set out is still listed";
        EXPECT_TRUE(dynamic_cast<AllianceWarDetailPopupView*>(popups()->getCurrentPopupView()));
        bringAllHome();
        pass(2);
    }
}

TEST_F(AllianceCooperation, MarchesDoNotAttackALordWhoHasJoined) {
    constexpr int turnedBack = 105929;
    march(request::March::ByTarget, foe.pos());
    ASSERT_EQ(kept().wars_size(), 1);
    // The first target is the foe whom the player attacks, the second the lord at whom the
    // alliance's listed war is aimed. Both are admitted, so both reasons to fight are gone.
    const ExLiteUser target = kept().wars(0).tarpt().user();
    servers.game().changeRealm([&](server::Realm& realm) {
        for (const ExLiteUser& lord : {foe, target})
            server::alliances::admit(realm, *server::alliances::allianceOf(realm, player().uid), lord);
    });
    pass(1);
    EXPECT_EQ(kept().wars_size(), 0);
    EXPECT_TRUE(alliances()->teams.empty());
    // The soldiers turn back on the way. Three steps are enough for them to come home, and the
    // player gets one letter about it.
    for (int leg = 0; leg < 3; ++leg) pass(1000);
    EXPECT_EQ(mails([](const ExMail& mail) { return mail.titleid() == turnedBack; }).size(), 1u);
}

TEST_F(AllianceCooperation, MarchesToALordWhoHasLeftExplainTheirReturn) {
    constexpr int troopsTurnedBack = 105929, cartsTurnedBack = 105934;
    // Soldiers and carts have letters of their own. Each round sends one of them, removes the ally
    // while it is under way, and takes him back afterwards, as the next round needs a member to
    // send to.
    for (const int title : {troopsTurnedBack, cartsTurnedBack}) {
        if (title == troopsTurnedBack)
            march(request::March::Reinforce, ally.pos());
        else
            request::sendResources(ally.pos(), ally.userid(), {1000, 0}, {});
        pass(0);
        ASSERT_EQ(marchesOut(), 1);
        expel(ally.userid());
        for (int leg = 0; leg < 3; ++leg) pass(1000);
        EXPECT_EQ(mails([title](const ExMail& mail) { return mail.titleid() == title; }).size(), 1u) << title;
        servers.game().changeRealm(
            [&](server::Realm& realm) { server::alliances::admit(realm, *server::alliances::allianceOf(realm, player().uid), ally); });
    }
}

TEST_F(AllianceCooperation, AKingsGuardsAreNoAttack) {
    servers.game().changeRealm([this](server::Realm& realm) { server::enthrone(realm, player().uid); });
    const std::size_t wars = alliances()->teams.size();
    march(request::March::ByTarget, WorldController::throneIndex);
    pass(1);
    // The march is out, so an unchanged count means that it was not listed, not that it failed to
    // start.
    ASSERT_EQ(marchesOut(), 1);
    EXPECT_EQ(alliances()->teams.size(), wars);
}

TEST_F(AllianceCooperation, TheWarsOfAnExpelledMemberEnd) {
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    pass(121);
    ASSERT_EQ(kept().wars_size(), 2) << "an ally's rally, and an attack on another ally";
    // The list in the loop's head is built once, with copies of both lords. They stay right
    // although the first round already removes a war. The lord under attack goes first, then the
    // rally's leader, and each takes one war along.
    for (const ExLiteUser& member : {kept().wars(1).tarpt().user(), kept().wars(0).user()}) {
        const int before = kept().wars_size();
        expel(member.userid());
        pass(1);
        EXPECT_EQ(kept().wars_size(), before - 1);
        EXPECT_EQ(alliances()->teams.size(), size_t(before - 1));
    }
    // The rally that the player had joined is over, so his soldiers must come back.
    for (int leg = 0; leg < 3; ++leg) pass(100);
    EXPECT_EQ(marchesOut(), 0);
}

TEST_F(AllianceCooperation, AnExpelledLordsSoldiersGoHome) {
    open(YuanJunDetailView::create());
    march(request::March::StartRally, foe.pos());
    for (int i = 0; i < 3; ++i) pass(16);
    ASSERT_EQ(kept().guards_size(), 2);
    ASSERT_EQ(rallyOf(true)->member.size(), 3u);
    const std::string guest = kept().guards(0).user().userid();
    // The guest has soldiers both in the player's city and in his rally. Expelling him must end
    // both: one guard and two members are left.
    expel(guest);
    pass(1);
    ASSERT_EQ(kept().guards_size(), 1);
    EXPECT_NE(kept().guards(0).user().userid(), guest);
    EXPECT_EQ(rallyOf(true)->member.size(), 2u);
}

TEST_F(AllianceCooperation, WarsEndInTheOrderOfTheirTimes) {
    pass(121);
    ASSERT_EQ(kept().wars_size(), 2);
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        auto& wars = *lord.of<kept::Cooperation>().mutable_wars();
        // The second war in the list ends first, and one step of 90 seconds covers both ends. The
        // results must follow the times, 30 before 60, and not the order of the list.
        wars[0].set_finishtm(now() + 60);
        wars[1].set_finishtm(now() + 30);
    });
    pass(90);
    ASSERT_EQ(kept().results_size(), 2);
    EXPECT_LT(kept().results(0).time(), kept().results(1).time());
}

TEST_F(AllianceCooperation, AnOpenListShowsAWarThatReplacesAnother) {
    constexpr int newcomer = 70000;
    pass(121);
    open(AllianceWarPopupView::create());
    pass(5);
    // A new id turns a war into another one while the number of wars stays the same. A client that
    // compared just the numbers would not fetch the list again.
    servers.game().changePlayer(player().uid,
                                [](server::PlayerState& lord) { lord.of<kept::Cooperation>().mutable_wars(0)->set_id(newcomer); });
    EXPECT_TRUE(eventually([] {
        const auto& wars = alliances()->teams;
        return std::any_of(wars.begin(), wars.end(), [](const auto& war) { return war->marchId == std::to_string(newcomer); });
    }));
}

TEST_F(AllianceCooperation, TheBadgeSoonCountsAWarThatReplacesASeenOne) {
    pass(121);
    // With the present wars marked as seen, the badge is 0. Putting off the next war leaves the
    // changed id as the one thing that can raise it to 1.
    for (const auto& war : alliances()->teams) alliances()->refreshAliWarReadVec(text::toInt(war->marchId));
    pass(1);
    ASSERT_EQ(ownAlliance().militaryNum, 0);
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        kept::Cooperation& state = lord.of<kept::Cooperation>();
        state.set_next_war(now() + 600);
        state.mutable_wars(0)->set_id(70000);
    });
    seconds(15);
    EXPECT_EQ(ownAlliance().militaryNum, 1);
}

TEST_F(AllianceCooperation, TheAllianceBadgesAgreeAndStayCurrent) {
    // The number on the main screen must equal the sum that the alliance's model gives, both
    // before and after the list of wars has been opened.
    const auto hud = [] { return UIComponent::getInstance()->m_helpNumTxt->getString(); };
    pass(21);
    EXPECT_EQ(hud(), CC_ITOA(ownAlliance().newsCount()));
    open(AllianceWarPopupView::create());
    popups()->removeAllPopupView();
    EXPECT_EQ(hud(), CC_ITOA(ownAlliance().newsCount()));

    allianceScreens::openHome();
    settle();
    const int helps = ownAlliance().helpCount, questions = servers.game().requestCount("DceAllianceOpt", op::alliance::State);
    // While the page is open the state is asked for regularly. The bounds say that this happens at
    // all, but fewer than ten times in these frames.
    frames(45, 1);
    settle();
    ASSERT_GT(ownAlliance().helpCount, helps);
    EXPECT_GT(servers.game().requestCount("DceAllianceOpt", op::alliance::State), questions);
    EXPECT_LT(servers.game().requestCount("DceAllianceOpt", op::alliance::State), questions + 10);
    EXPECT_TRUE(label(CC_ITOA(ownAlliance().helpCount))) << "the page shows the number of help requests";
    EXPECT_EQ(hud(), CC_ITOA(ownAlliance().newsCount()));
}

TEST_F(AllianceCooperation, TheWarHeaderCountsTheMarchingSoldiers) {
    AllianceTeamInfo* attack = sampleWar(true);
    attack->battleType = AllianceTeamInfo::Attack;
    // Without the sum in currSoldiers, the 1,200 in the header has to come from the members'
    // marches.
    attack->waitTime = attack->currSoldiers = 0;
    attack->member.pop_back();
    open(AllianceWarDetailView::create(attack));
    EXPECT_TRUE(label(lang(texts::troops) + ": 1,200/11,000"));
}

TEST_F(AllianceCooperation, ShortNamesWithUmlautsStayWhole) {
    AllianceTeamInfo* attack = sampleWar(true);
    // The name has 13 letters but 15 bytes in UTF-8, since ö and ä take two each. A limit counted
    // in bytes would cut it too early.
    attack->targetName = "Böhmerwäldler";
    open(AllianceWarDetailView::create(attack));
    EXPECT_TRUE(label("Böhmerwäldler"));
}

TEST_F(AllianceCooperation, ADepartedRallyTakesNoMoreSoldiers) {
    ASSERT_TRUE(rallyOf(false));
    // One second after the departure the rally is still listed, but its page must offer no place.
    pass(rallyOf(false)->waitTime + 1 - now());
    ASSERT_TRUE(rallyOf(false));
    open(AllianceWarDetailPopupView::create(rallyOf(false), false));
    EXPECT_FALSE(label(lang(texts::tapToSendTroops)));
    press(texts::tooLateToJoin);
    EXPECT_FALSE(find<BattleView>());
}

TEST_F(AllianceCooperation, AFullRallyShowsSoAndTakesNobody) {
    ASSERT_TRUE(rallyOf(false));
    const Ref<AllianceTeamInfo> rally = rallyOf(false);
    rally->maxSoldiers = rally->currSoldiers;
    const std::function<void()> pages[] = {[&] { open(AllianceWarDetailPopupView::create(rally, false)); },
                                           [&] { open(AllianceWarDetailView::create(rally)); }};
    for (const auto& openPage : pages) {
        openPage();
        EXPECT_FALSE(label(lang(texts::tapToSendTroops)));
        press("client.rallyIsFull");
        EXPECT_FALSE(find<BattleView>());
    }
}

TEST_F(AllianceCooperation, ARallysPageClosesWhenTheRallyIsCancelled) {
    ASSERT_TRUE(rallyOf(false));
    open(AllianceWarDetailPopupView::create(rallyOf(false), false));
    // The id is read from the client's list before the call. The war is removed on the server
    // without a message, so the page has to find out by asking, and close.
    servers.game().changePlayer(player().uid, [id = text::toInt(rallyOf(false)->marchId)](server::PlayerState& lord) {
        auto& wars = *lord.of<kept::Cooperation>().mutable_wars();
        wars.erase(std::remove_if(wars.begin(), wars.end(), [id](const ExWorldMarch& war) { return war.id() == id; }), wars.end());
    });
    frames(8, 1);
    settle();
    EXPECT_FALSE(popups()->getCurrentPopupView());
}

TEST_F(AllianceCooperation, TroopsDoNotArriveAtARallyThatHasEnded) {
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    // Without its leader the rally ends while the player's soldiers are on their way. At their
    // planned arrival they must turn back, and the message about arrived troops must not appear.
    expel(rallyOf(false)->attackUid);
    const MarchInfo* troops = WorldController::getInstance()->findMarch(std::to_string(player().of<kept::Marches>().march(0).wire().id()));
    ASSERT_TRUE(troops);
    clock::advance(troops->et - now());
    ASSERT_TRUE(eventually([troops] { return troops->sType == MarchInfo::Back; }));
    frames(2);
    EXPECT_FALSE(findText(scene(), lang(texts::troopsArrived)));
}

TEST_F(AllianceCooperation, AMarchTooLateForARallyDoesNotStart) {
    ASSERT_TRUE(rallyOf(false));
    pass(rallyOf(false)->waitTime - 5 - now());
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    EXPECT_EQ(marchesOut(), 0);
}

TEST_F(AllianceCooperation, ADismissedRallyReturnsAndAnotherCanBeJoined) {
    march(request::March::StartRally, foe.pos());
    ASSERT_TRUE(rallyOf(true));
    request::dismissRally(rallyOf(true)->teamId);
    pass(2);
    EXPECT_EQ(marchesOut(), 0);

    ASSERT_TRUE(rallyOf(false));
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    const std::string leader = rallyOf(false)->attackName;
    EXPECT_TRUE(open(AllianceWarDetailPopupView::create(rallyOf(false), false))->getIsAttackPer());
    for (int leg = 0; leg < 3; ++leg) pass(400);
    pass(400);
    EXPECT_EQ(marchesOut(), 0);
    const auto results = kept().results();
    const auto result = std::find_if(results.begin(), results.end(), [&](const auto& each) { return each.atkusername() == leader; });
    ASSERT_NE(result, results.end());
    EXPECT_TRUE(result->result()) << "the ally's rally has a target that it can beat";
}

TEST_F(AllianceCooperation, ARallyWithoutAnInfirmaryLosesNoSoldiers) {
    constexpr int militia = 107000, sent = 50;
    servers.game().changePlayer(player().uid, [&](server::PlayerState& lord) {
        // With the infirmaries at level 0 there are no beds. The army is reduced to 50 soldiers of
        // one kind, so the sum at the end accounts for each of them: some are wounded, none is
        // dead.
        for (auto& [id, building] : lord.buildings)
            if (building.type() == FUN_BUILD_HOSPITAL) building.set_level(0);
        lord.army.clear();
        lord.army[militia].set_id(militia);
        lord.army[militia].set_free(sent);
    });
    ASSERT_TRUE(rallyOf(false));
    request::startMarch({rallyOf(false)->attackId, request::March::JoinRally, 1, rallyOf(false)->teamId, {{militia, sent}}});
    for (int leg = 0; leg < 4; ++leg) pass(400);
    ASSERT_EQ(battlesHelpedBy(player().uid).size(), 1u);
    EXPECT_TRUE(battlesHelpedBy(player().uid)[0].battlemail().win());
    const ExArmy soldiers = player().army.at(militia);
    EXPECT_GT(soldiers.hurt(), 0);
    EXPECT_EQ(soldiers.free() + soldiers.hurt(), sent);
}

TEST_F(AllianceCooperation, JoinedSoldiersKeepTheirMarchRowAndItsTime) {
    ASSERT_TRUE(rallyOf(false));
    const int departure = rallyOf(false)->waitTime;
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) { lord.states[340].set_endtime(now() + 9999); });
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    EXPECT_FALSE(server::isShielded(player())) << "joining a rally ends the player's shield";
    WorldController* world = WorldController::getInstance();
    const auto own = std::find_if(world->marches.begin(), world->marches.end(), [](const auto& each) { return each.second.isOwn(); });
    ASSERT_NE(own, world->marches.end());
    const int qid = queues()->getMarchQueueQid(own->first);

    // The soldiers reach the gathering place. Their row must not end here but count on to the
    // rally's departure.
    pass(own->second.et - now());
    EXPECT_NEAR(world->getTime(), now(), 2);
    ASSERT_TRUE(QueueController::find(qid));
    EXPECT_EQ(QueueController::find(qid)->updateTime, departure);
    EXPECT_TRUE(queues()->checkMarchStatus()) << "no new shield while the player's soldiers wait in a rally";

    // From the departure on, the row is a normal march and counts to the rally's arrival. The
    // player's own entry has the same target and arrival as the march on the map, which has more
    // soldiers because the whole rally moves in it.
    pass(departure + 2 - now());
    ASSERT_TRUE(QueueController::find(qid));
    EXPECT_EQ(QueueController::find(qid)->type, QUEUE_MARCH);
    EXPECT_EQ(QueueController::find(qid)->updateTime, rallyOf(false)->marchTime);
    const MarchInfo* onMap = world->findMarch(own->second.team);
    ASSERT_TRUE(onMap) << "the map shows the rally that the player has joined";
    EXPECT_EQ(onMap->dp, own->second.dp);
    EXPECT_EQ(onMap->et, own->second.et);
    EXPECT_GT(onMap->getSoldierCount(), own->second.getSoldierCount());

    // The arrival is copied first, as the same march object changes with the speed-up. Map, row
    // and list of wars must move by the same 60 seconds.
    const int arrival = onMap->et;
    request::speedUpMarch(onMap->uuid, 200261);
    pass(0);
    EXPECT_EQ(onMap->et, arrival - 60);
    EXPECT_EQ(QueueController::find(qid)->updateTime, arrival - 60);
    EXPECT_EQ(rallyOf(false)->marchTime, arrival - 60);
}

TEST_F(AllianceCooperation, ARallysPageFollowsASpeedUp) {
    ASSERT_TRUE(rallyOf(false));
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    // The speed-up is for a rally that is marching with the player's soldiers in it, so time goes
    // first to their arrival and then past the departure.
    pass(rallyOf(false)->member.back()->arrivalTime - now());
    pass(rallyOf(false)->waitTime + 2 - now());
    const Ref<AllianceTeamInfo> rally = rallyOf(false);
    ASSERT_TRUE(rally);
    open(AllianceWarDetailPopupView::create(rally, false));
    press(texts::speedUp);
    tap(find<Button>(nullptr, find<UseToolCell>()));
    settle();
    popups()->goBackPopupView();
    seconds(0.6f);
    settle();
    // The list's entry is changed directly. If the page still updates after another page has
    // covered it, its label shows the new time.
    rally->marchTime -= 60;
    // A few frames are enough, because the page updates the label every quarter of a second.
    EXPECT_TRUE(runUntil([&] { return label(warScreens::phaseOf(*rally).text()) != nullptr; }, 30));
}

TEST_F(AllianceCooperation, LeavingTheAllianceReturnsTheRallysSoldiers) {
    ASSERT_TRUE(rallyOf(false));
    march(request::March::JoinRally, rallyOf(false)->attackId, rallyOf(false)->teamId);
    pass(rallyOf(false)->waitTime + 2 - now());
    ASSERT_EQ(marchesOut(), 1);
    // The player leaves while the rally is marching with his soldiers. They must come home, and no
    // march may stay behind in his records.
    request::leaveAlliance(data()->playerInfo.getAllianceId(), player().uid);
    for (int leg = 0; leg < 4; ++leg) pass(400);
    EXPECT_EQ(marchesOut(), 0);
    EXPECT_EQ(player().of<kept::Marches>().march_size(), 0);
}

TEST_F(AllianceCooperation, AnExpelledLeadersRallyIsDisbanded) {
    march(request::March::StartRally, foe.pos());
    ASSERT_EQ(marchesOut(), 1);
    expel(player().uid);
    settle();
    for (int i = 0; i < 2; ++i) {
        // pass() is not used here, as it would ask for the state of an alliance to which the
        // player no longer belongs.
        engine::clock::advance(2);
        frames(6, 1);
        settle();
    }
    EXPECT_EQ(marchesOut(), 0);
}

TEST_F(AllianceCooperation, ALeadersRowCountsDownToStartThenToArrival) {
    march(request::March::StartRally, foe.pos());
    const ExWorldMarch rally = player().of<kept::Marches>().march(0).wire();
    const int qid = queues()->getMarchQueueQid(std::to_string(rally.id()));
    ASSERT_TRUE(QueueController::find(qid));
    EXPECT_EQ(QueueController::find(qid)->type, QUEUE_MARCH_RALLY);
    // While the rally gathers, the row ends at the departure; from then on it is of another type
    // and ends at the arrival.
    EXPECT_EQ(QueueController::find(qid)->updateTime, rally.starttm());

    pass(rally.starttm() - now());
    ASSERT_TRUE(QueueController::find(qid));
    EXPECT_EQ(QueueController::find(qid)->type, QUEUE_MARCH);
    EXPECT_EQ(QueueController::find(qid)->updateTime, rally.finishtm());
    EXPECT_TRUE(rallyOf(true));
}

TEST_F(AllianceCooperation, NoWarStartsAgainstACityOfAnotherKingdom) {
    // Other tests find an ally's rally in the list from the start. From another kingdom the player
    // must have neither that war nor new ones.
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) { lord.of<kept::Home>().set_kingdom(2); });
    pass(2000);
    EXPECT_EQ(kept().wars_size(), 0);
}

TEST_F(AllianceCooperation, JoiningARallyMakesTheListOfWarsStale) {
    ASSERT_TRUE(rallyOf(false));
    const Ref<AllianceTeamInfo> rally = rallyOf(false);
    // The flag is lowered by hand, so that the march has to raise it for the check to pass.
    WorldController::getInstance()->allianceWarDirty = false;
    march(request::March::JoinRally, rally->attackId, rally->teamId);
    EXPECT_TRUE(WorldController::getInstance()->allianceWarDirty);
}

TEST_F(AllianceCooperation, TheMarchScreenStartsARally) {
    WorldController::getInstance()->openMarchDeploy(foe.pos(), 1, 0, MethodRally, 2);
    seconds(0.6f);
    setOut();
    EXPECT_TRUE(find<AllianceWarDetailPopupView>());
    ASSERT_TRUE(rallyOf(true));
    EXPECT_EQ(rallyOf(true)->waitTime - rallyOf(true)->createTime, 600);
}

TEST_F(AllianceCooperation, OnlyThoseWhoJoinARallyMustStayForTheBattle) {
    ASSERT_TRUE(rallyOf(false));
    // The hint about staying belongs to those who join. A lord who starts a rally can dismiss or
    // recall it, so it must not appear for him.
    const std::pair<int, bool> cases[] = {{MethodRally, false}, {MethodJoinRally, true}};
    for (const auto& [kind, mustStay] : cases) {
        WorldController::getInstance()->openMarchDeploy(kind == MethodRally ? foe.pos() : rallyOf(false)->attackId, 1, 1000, kind, 1);
        seconds(0.6f);
        ASSERT_TRUE(find<BattleView>());
        const auto saysSo = [](CCLabelZD* text) { return text->getString().find(lang("client.staysWithRally")) != std::string::npos; };
        EXPECT_EQ(find<CCLabelZD>(saysSo) != nullptr, mustStay) << kind;
        popups()->removeAllPopupView();
    }
}

TEST_F(AllianceCooperation, AJoinedRallyBringsItsReportLossesAndSpoils) {
    const int before = soldiers();
    const std::int64_t wood = player().resources[0];
    ASSERT_TRUE(rallyOf(false));
    open(AllianceWarDetailPopupView::create(rallyOf(false), false));
    press(texts::tapToSendTroops);
    setOut();
    // The player joined last, so his entry is the last one. Answers update this object in place,
    // which is why the arrival is copied before the speed-up.
    const Ref<YuanJunInfo> own = rallyOf(false)->member.back();
    ASSERT_EQ(own->uid, player().uid);

    const int arrival = own->arrivalTime;
    open(AllianceWarDetailPopupView::create(rallyOf(false), false));
    press(texts::speedUp);
    tap(find<Button>(nullptr, find<UseToolCell>()));
    settle();
    EXPECT_LT(own->arrivalTime, arrival);

    popups()->removeAllPopupView();
    for (int leg = 0; leg < 3; ++leg) pass(400);
    ASSERT_EQ(battlesHelpedBy(player().uid).size(), 1u);
    const ExMail4Battle report = battlesHelpedBy(player().uid)[0].battlemail();
    EXPECT_TRUE(report.attackside());
    EXPECT_EQ(report.atkaln().abbrname(), "IRO");
    int fallen = 0;
    // The player is the first helper, entry 1. His dead and wounded together are missing from
    // soldiers(), which counts neither.
    for (const ExFightArmy& kind : report.atkplayer(1).army()) fallen += kind.deadcnt() + kind.woundedcnt();
    EXPECT_GT(fallen, 0);
    EXPECT_EQ(soldiers(), before - fallen);
    EXPECT_EQ(marchesOut(), 0);
    ASSERT_TRUE(report.win());
    EXPECT_GT(report.atkrst().res(0), 0);
    EXPECT_EQ(player().resources[0], wood + report.atkrst().res(0)) << "the player gets the spoils that the report shows";
}

TEST_F(AllianceCooperation, ARallysTargetOpensOnTheMap) {
    ASSERT_TRUE(rallyOf(false));
    open(AllianceWarDetailPopupView::create(rallyOf(false), false));
    press(texts::warTarget);
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    EXPECT_TRUE(WorldMapView::instance()->getTilePopup());
}

TEST_F(AllianceCooperation, AMoveInvitationCentresTheCityOnTheScreen) {
    followMoveInvitation("1", WorldController::getIndexByPoint({316, 303}));
    ASSERT_TRUE(eventually([] { return label(lang(texts::moveCityHere)) && !SceneTransition::isUnderWay(); }));
    seconds(1);
    const auto across = [](const Node* node) { return node->getParent()->convertToWorldSpace(node->getPosition()).x; };
    // The city lies midway between the two buttons, so the mean of their x values stands for it
    // and must be near 320.
    EXPECT_NEAR((across(label(lang(texts::cancelButton))) + across(label(lang(texts::moveCityHere)))) / 2, 320, 3);
}

TEST_F(AllianceCooperation, TheCitysMapLabelFollowsLeavingAndJoining) {
    const std::string id = data()->playerInfo.getAllianceId();
    followMoveInvitation("1", player().gridId);
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    const auto shows = [](const std::string& plate) { return findText(WorldMapView::instance(), plate) != nullptr; };
    // The plain plate is also the end of the tagged one. The checks that it is absent can hold
    // just because findText() compares the whole text.
    const std::string plain = lang(texts::myCity),
                      tagged = "(" + WorldController::getInstance()->players[data()->playerInfo.name].allianceShortName + ")" + plain;
    ASSERT_TRUE(shows(tagged));

    request::leaveAlliance(id, player().uid);
    pass(0);
    EXPECT_TRUE(shows(plain));
    EXPECT_FALSE(shows(tagged));

    request::joinAlliance(id);
    pass(0);
    EXPECT_TRUE(shows(tagged));
    EXPECT_FALSE(shows(plain));
}

TEST_F(AllianceCooperation, FarFromHomeTheMapFollowsLeavingAndJoining) {
    // The ally farthest from the player is chosen, so that the own city is outside the part of the
    // map that has been loaded. The map must then follow the membership without help from the own
    // city's tile.
    servers.game().changeRealm([this](server::Realm& realm) {
        for (const ExLiteUser& member : realm.of<kept::Alliances>().all(0).members())
            if (server::Land::distance(member.pos(), player().gridId) > server::Land::distance(ally.pos(), player().gridId)) ally = member;
    });
    jumpToTile(ally.pos());
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    ASSERT_FALSE(WorldController::getInstance()->findTile(ways::frontTileOf(player().gridId))) << "the own city is not in view";
    const auto offers = [this](TileButtonState action) {
        WorldMapView* map = WorldMapView::instance();
        if (!map->getTilePopup()) map->doTilePanelOpen(ways::frontTileOf(ally.pos()));
        seconds(1);
        return map->getTilePopup() && map->getTilePopup()->findButton(action);
    };
    ASSERT_TRUE(offers(ButtonReinforce));
    const std::string id = data()->playerInfo.getAllianceId();
    request::leaveAlliance(id, player().uid);
    pass(0);
    EXPECT_TRUE(offers(ButtonAttack));
    request::joinAlliance(id);
    pass(0);
    EXPECT_TRUE(offers(ButtonReinforce));
}

TEST_F(AllianceCooperation, TheOpenMapShowsTheNewTagOfAllies) {
    jumpToTile(ally.pos());
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    const auto shows = [](const std::string& plate) { return findText(WorldMapView::instance(), plate) != nullptr; };
    ASSERT_TRUE(shows("(" + ownAlliance().abbr + ")" + ally.nickname()));

    const int id = text::toInt(ownAlliance().uid), asked = servers.game().requestCount("DceWorldOpt", op::world::Look);
    servers.game().changeRealm([id](server::Realm& realm) { server::alliances::find(realm, id)->mutable_base()->set_abbrname("ELMS"); });
    DseAlliancePush changed;
    changed.set_type(op::allianceNews::Changed);
    changed.mutable_alliance()->mutable_aln()->set_id(id);
    changed.mutable_alliance()->mutable_aln()->mutable_base()->set_abbrname("ELMS");
    // Three pushes arrive in quick succession. They may cause two looks at the map at most, so the
    // client has to gather changes instead of asking once per push.
    for (int change = 0; change < 3; ++change) {
        servers.game().push(changed);
        frames(1, 1);
    }
    pass(3);
    EXPECT_TRUE(shows("(ELMS)" + ally.nickname()));
    EXPECT_LE(servers.game().requestCount("DceWorldOpt", op::world::Look), asked + 2) << "many changes cause few requests";
}

TEST_F(AllianceCooperation, AllianceNoticesWaitForTheMapsDialogs) {
    DseAlliancePush joined;
    joined.set_type(op::allianceNews::Joined);
    joined.mutable_alliance()->mutable_aln()->set_id(text::toInt(ownAlliance().uid));
    joined.mutable_alliance()->mutable_aln()->mutable_base()->set_name("Hearthguard");

    scenes()->gotoSceneById(SCENE_ID_WORLD);
    // The push arrives during the transition. Membership ends at once, but the notice has to wait
    // until the map is there to show it.
    AllianceLeavelPush::handleResponse(rowOf({{"params", Dictionary::create()}}));
    ASSERT_FALSE(data()->playerInfo.isInAlliance());
    ASSERT_FALSE(WorldMapView::instance()) << "the transition to the map is still running";
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    seconds(1);
    ASSERT_EQ(question(), lang(texts::noLongerMember));
    confirm();

    // The dialog of the map holds back the second notice. Membership changes at once, but the
    // question appears after the dialog has closed. The Ref keeps the dialog alive until then.
    const Ref<AddFavorite> favourite = AddFavorite::create(player().gridId, "", FavoriteSpecial, false);
    worldScreens::showOnMap(favourite);
    servers.game().push(joined);
    ASSERT_TRUE(eventually([] { return data()->playerInfo.isInAlliance(); }));
    seconds(1);
    EXPECT_FALSE(dialog()) << "the alliance's page would open beneath the dialog of the map";
    favourite->closeThis();
    seconds(1);
    ASSERT_EQ(question(), lang(texts::youAreNowMember, "Hearthguard"));
    confirm();
    seconds(1);
    EXPECT_TRUE(find<AllianceInfoPopupView>(nullptr, Director::getInstance()->getRunningScene()));
}

TEST_F(AllianceCooperation, AllianceNoticesCloseAboveADestroyedCity) {
    // An invalid city point makes the client show the page of a destroyed city. Notices open above
    // it; each must close on confirmation and leave that page standing.
    world()->cityPoint = {-1, -1};
    frames(2);
    const Ref<Dictionary> joined = rowOf({{"uid", ownAlliance().uid}, {"alliancename", ownAlliance().name}});
    const std::pair<const char*, std::function<void()>> notices[] = {
        {"joined", [&] { AllianceJoinPush::handleResponse(joined); }},
        {"sent away",
         [] {
             AllianceLeavelPush::handleResponse(rowOf({{"params", Dictionary::create()}}));
         }},
        {"dissolved", [] { AllianceDismissPush::handleResponse(Dictionary::create()); }},
        {"reward", [] { AdRewardPush::handleResponse(Dictionary::create()); }}};
    for (const auto& [name, push] : notices) {
        SCOPED_TRACE(name);
        push();
        seconds(0.6f);
        ASSERT_TRUE(dialog());
        confirm();
        EXPECT_FALSE(dialog());
    }
    EXPECT_TRUE(CityCrashView::isShown());
}

TEST_F(AllianceCooperation, TheMarchScreenReinforcesAnAlly) {
    alliances()->openYuanYunView(ally.pos());
    pass(0);
    press(texts::sendTroops);
    setOut();
    ASSERT_EQ(marchesOut(), 1);
    EXPECT_EQ(player().of<kept::Marches>().march(0).wire().marchtype(), server::Reinforce);
}

TEST_F(AllianceCooperation, ACitysMenuLeadsToReinforcements) {
    jumpToTile(ally.pos());
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    WorldMapView::instance()->doTilePanelOpen(ways::frontTileOf(ally.pos()));
    seconds(1);
    tap(WorldMapView::instance()->getTilePopup()->findButton(ButtonReinforce));
    pass(0);
    press(texts::sendTroops);
    setOut();
    EXPECT_EQ(marchesOut(), 1);
}

TEST_F(AllianceCooperation, TheOpenMapShowsWhoLeavesAndJoins) {
    servers.game().changeRealm([](server::Realm& realm) {
        const std::string& uid = server::LocalServers::uid;
        server::alliances::findMember(*server::alliances::allianceOf(realm, uid), uid)->set_alliancerank(server::alliances::Leader);
    });
    jumpToTile(ally.pos());
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    // The reference stays on the lord's entry, so the test sees whether the open map updates it in
    // place. The player was made the leader above, so that he may expel and admit.
    const PlayerTileInfo& lord = world()->players[ally.nickname()];
    ASSERT_EQ(lord.relation, PlayerTileInfo::Ally);
    alliances()->expel(ally.userid(), ally.nickname());
    pass(3);
    EXPECT_EQ(lord.relation, PlayerTileInfo::Stranger) << "his city's menu offers reinforcements instead of an attack";
    servers.game().changeRealm([this](server::Realm& realm) {
        *server::alliances::allianceOf(realm, server::LocalServers::uid)->add_applicants()->mutable_lord() = ally;
    });
    request::acceptApplicant(ally.userid());
    pass(3);
    EXPECT_EQ(lord.relation, PlayerTileInfo::Ally) << "his city's menu offers an attack, which the server refuses";
}

TEST_F(AllianceCooperation, TheThroneShowsItsKingsPresentAlliance) {
    servers.game().changeRealm([](server::Realm& realm) { server::enthrone(realm, server::LocalServers::uid); });
    jumpToTile(WorldController::throneIndex);
    ASSERT_TRUE(eventually([] { return WorldMapView::instance() && !SceneTransition::isUnderWay(); }));
    for (int turn = 0; turn < 3; ++turn) pass(0);
    const std::string name = ownAlliance().name;
    ASSERT_TRUE(findText(WorldMapView::instance(), name));
    request::leaveAlliance(data()->playerInfo.getAllianceId(), player().uid);
    pass(3);
    EXPECT_FALSE(findText(WorldMapView::instance(), name));
}

TEST_F(AllianceCooperation, DonationsFillAResearchThatOfficersStart) {
    constexpr int tools = 795100, buildingSpeed = 300;
    ScienceController* research = ScienceController::getInstance();
    const AllianceScienceInfo& science = research->allianceSciences[tools];
    const std::int64_t wood = player().resources[0];
    const int honour = ownAlliance().accPoint;
    const float speed = CCCommonUtils::getEffectValueByNum(buildingSpeed);
    open(AllianceScienceView::create());
    press(science.name);
    ASSERT_TRUE(find<AllianceScienceDonateView>());
    tap(find<Button>([](Button* button) { return button->getTag() == 1; }));
    pass(0);
    EXPECT_EQ(player().resources[0], wood - 500);
    EXPECT_EQ(ownAlliance().accPoint, honour + 20);
    EXPECT_TRUE(label("40/200"));

    const auto donate = [&](int tier) {
        research->startDonate(tools, tier);
        pass(0);
    };
    donate(3);
    EXPECT_EQ(question(), lang(texts::notPossibleNow));
    acceptRefusal();
    EXPECT_EQ(science.lowNum, 500);
    open(AllianceScienceDonateView::create(tools));
    // The push brings the progress of an ally's donation: 40 from the player's own and 7 more make
    // 47 of 200.
    research->pushUpdateAllInfo(rowOf({{"scienceId", tools},
                                       {"level", science.level},
                                       {"currentPro", science.currentProgress + 7},
                                       {"needPro", science.neededProgress},
                                       {"star", science.star},
                                       {"para1", science.para1},
                                       {"para2", science.para2},
                                       {"nextPara2", science.nextPara2}}));
    EXPECT_TRUE(label("47/200")) << "an ally's donation shows, too";
    popups()->removeLastPopupView();
    for (const int tier : {2, 2, 3, 3}) donate(tier);
    // As a simple member the player cannot start the research. His rank is then raised on the
    // server and in the client's model, after which the same research starts.
    research->doResearchAllSc(tools);
    pass(0);
    EXPECT_EQ(research->findResearchingAlSc(), 0);
    acceptRefusal();

    servers.game().changeRealm([](server::Realm& realm) {
        const std::string uid = server::LocalServers::uid;
        server::alliances::findMember(*server::alliances::allianceOf(realm, uid), uid)->set_alliancerank(server::alliances::Officer);
    });
    popups()->removeAllPopupView();
    pass(0);
    ownAlliance().rank = server::alliances::Officer;
    open(AllianceScienceView::create());
    press(texts::startAllianceResearch);
    EXPECT_EQ(research->findResearchingAlSc(), tools);
    open(AllianceScienceDonateView::create(tools));
    const Node* body = label(lang(science.name))->getParent()->getParent();
    const Rect panel = find<NineSlice>()->boundingBox();
    EXPECT_EQ(panel.getMinY(), 0) << "the page is shorter while it takes no donations";
    EXPECT_EQ(panel.getMaxY(), body->getContentSize().height);
    open(AllianceDonateRankView::create(0));
    EXPECT_TRUE(label("640") && label("460")) << "the ranking counts the player's donations";
    const auto isAlly = [](AllianceDonateRankCell* row) { return !findText(row, data()->playerInfo.name); };
    tap(find<AllianceDonateRankCell>(isAlly)->convertToWorldSpace({310, 50}));
    seconds(0.6f);
    ASSERT_TRUE(dynamic_cast<PlayerInfoBtnPopUpView*>(popups()->getCurrentPopupView()));
    popups()->removeLastPopupView();
    const int rankings = servers.game().requestCount("al.donate.rank.today");
    post("NeedSendGetAllianceInfo");
    frames(6, 1);
    EXPECT_EQ(servers.game().requestCount("al.donate.rank.today"), rankings + 1)
        << "the ranking is requested again, as a member may have joined or left";
    pass(301);
    EXPECT_EQ(science.level, 1);
    EXPECT_EQ(CCCommonUtils::getEffectValueByNum(buildingSpeed), speed + 2);
    // Entering the city again stands for a new start, which has to find the effect in the server's
    // data and must not add the 2 a second time.
    ASSERT_TRUE(enterCity());
    pass(0);
    EXPECT_EQ(CCCommonUtils::getEffectValueByNum(buildingSpeed), speed + 2) << "also after the next start";
}

TEST_F(AllianceCooperation, ADonationPauseFromAnEarlierStartIsKnown) {
    constexpr int tools = 795100;
    servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
        // The pause is set just on the server, as if left from an earlier session. The client must
        // know of it when the button is tapped and ask about skipping it.
        lord.of<kept::Cooperation>().set_pause_end(now() + 7000);
        lord.of<kept::Cooperation>().set_is_pause_locking(true);
    });
    open(AllianceScienceView::create());
    press(research()->allianceSciences[tools].name);
    tap(find<Button>([](Button* button) { return button->getTag() == 1; }));
    EXPECT_EQ(question(), lang(texts::askToSkipDonationWait));
}

TEST_F(AllianceCooperation, HonourAndDonationPauseOutliveMembership) {
    constexpr int saved = 30000, tools = 795100;
    const int pauseEnd = now() + 7000;
    servers.game().changePlayer(player().uid, [pauseEnd](server::PlayerState& lord) {
        lord.of<kept::Cooperation>().set_honour(saved);
        lord.of<kept::Cooperation>().set_pause_end(pauseEnd);
        lord.of<kept::Cooperation>().set_is_pause_locking(true);
    });
    pass(1);

    const std::string id = data()->playerInfo.getAllianceId();
    // Honour and pause belong to the player, not to his membership, so both must be the same after
    // he has left and joined again.
    request::leaveAlliance(id, player().uid);
    pass(1);
    request::joinAlliance(id);
    pass(1);
    EXPECT_EQ(ownAlliance().accPoint, saved);
    research()->startDonateRefresh(tools);
    pass(0);
    EXPECT_EQ(ownAlliance().donateCDTime, pauseEnd) << "a change of alliance is no way around the pause";
    EXPECT_FALSE(ownAlliance().donateAvailable);
}

TEST_F(AllianceCooperation, TheWarListOpensTheMainPageAndCountsUnseenWars) {
    // `wars` has one letter per war: A for an attack, D for a defence, R for a rally.
    const struct {
        std::string wars;
        AllianceWarPopupView::Page page;
        int unseen;
    } cases[] = {{"", AllianceWarPopupView::AttackPage, 0},
                 {"DD", AllianceWarPopupView::DefencePage, 0},
                 {"DA", AllianceWarPopupView::AttackPage, 1},
                 {"ADR", AllianceWarPopupView::RallyPage, 2}};
    int id = 70000;
    for (const auto& each : cases) {
        auto& wars = alliances()->teams;
        wars.clear();
        for (const char kind : each.wars) {
            // Each war gets a new id, so none counts as seen from an earlier row. In "ADR" the
            // rally page opens and shows its war, which leaves A and D as unseen: 2.
            wars.emplace_back(sampleWar(kind != 'D'));
            wars.back()->teamBattle = kind == 'R';
            wars.back()->marchId = std::to_string(++id);
        }
        // With the flag down the list counts as current, so the sample wars are meant to stay in
        // it when the page opens.
        WorldController::getInstance()->allianceWarDirty = false;
        EXPECT_EQ(open(AllianceWarPopupView::create())->getPage(), each.page) << each.wars;
        popups()->removeAllPopupView();
        EXPECT_EQ(ownAlliance().militaryNum, each.unseen) << each.wars;
    }
    // The manager is thrown away and made anew. The rows made 2 + 2 + 3 = 7 wars, so the id is
    // 70007 now: the rally of the last row, which its page has shown.
    AllianceManager::purgeData();
    EXPECT_TRUE(alliances()->ifReadByWarReadId(id)) << "the next start of the game remembers the wars that were seen";
}

TEST_F(AllianceCooperation, MembersBuyWithHonourButRecruitsStockNothing) {
    constexpr int item = 200201, price = 300;
    open(AllianceShopView::create(0, 1));
    const int honour = ownAlliance().accPoint, held = player().items[item];
    press(texts::alwaysInStock);
    press(texts::buyNow);
    EXPECT_EQ(ownAlliance().accPoint, honour - price);
    EXPECT_EQ(player().items[item], held + 1);
    press(texts::restockShop);
    // The tap on the restocking page must open no dialog, because a recruit may not order goods
    // for the shop.
    tap({110, 500});
    seconds(0.6f);
    EXPECT_FALSE(dialog());
}

}
}

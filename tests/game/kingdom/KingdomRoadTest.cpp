/*
 * Follows the kingdom's rankings, court, gifts and notifications from a press on a page to the
 * state kept by the local server. Most cases arrange that state with changeRealm() or
 * changePlayer(), open a page, press labels, wait with rest() or eventually(), and compare what is
 * shown with the client's data() or with court(), a copy of the server's court. Others hand
 * ready-made messages to a command or to PushBase and need no page for it. Server state must be
 * arranged before the page or command that asks for it.
 */
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/command/kingdom/RankCommands.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceRankInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/world.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"
#include "Classes/view/popup/kingdom/CountryChooseFlagView.h"
#include "Classes/view/popup/kingdom/GiftGiveHistoryView.h"
#include "Classes/view/popup/kingdom/KingChangePalaceView.h"
#include "Classes/view/popup/kingdom/KingdomNameChangeView.h"
#include "Classes/view/popup/kingdom/KingsGiftView.h"
#include "Classes/view/popup/kingdom/court/CheckKingdomView.h"
#include "Classes/view/popup/kingdom/court/KingdomAppointView.h"
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"
#include "Classes/view/popup/kingdom/rankings/AllRankListPopUpView.h"
#include "Classes/view/popup/kingdom/rankings/AllianceRankView.h"
#include "Classes/view/popup/kingdom/rankings/PlayerRankListView.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/world/MinimapView.h"
#include "Classes/view/popup/world/ServerListPopUpView.h"
#include "DseSimpleRank.pb.h"
#include "DseWorldOpt.pb.h"
#include "player/samples/ViewPrecondition.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/alliance/Alliances.pb.h"
#include "server/alliance/Cooperation.pb.h"
#include "server/facebook/Social.pb.h"
#include "server/kingdom/Court.h"
#include "server/kingdom/Court.pb.h"
#include "server/world/Throne.h"
#include "tests/support/Look.h"
#include "tests/support/PopupStage.h"
#include "tests/support/Shown.h"
#include "tests/support/editBoxIn.h"

using namespace game;

namespace {
// Searches the tree depth first and stops at the first hit. Frames are compared by address, so
// only a sprite using that very SpriteFrame object counts; the check of frame keeps a missing
// picture from matching a sprite without a frame. root must not be null.
bool showsFrame(const Node* root, SpriteFrame* frame) {
    if (auto* sprite = dynamic_cast<const Sprite*>(root); sprite && frame && sprite->getSpriteFrame() == frame) return true;
    for (const Node* child : root->getChildren())
        if (showsFrame(child, frame)) return true;
    return false;
}

struct KingdomRoad : PopupStage {
    // Clear() also drops the banner, palace and name, and leaves the king as holder 0, so a lord
    // appointed later is holder 1. Only the server's realm changes: a case that needs the title on
    // the client sets playerInfo.officer itself.
    void becomeKing() {
        servers.game().changeRealm([](server::Realm& realm) {
            kept::Court& court = realm.of<kept::Court>();
            court.Clear();
            court.set_is_seated(true);
            court.add_holders()->set_office(OfficeInfo::king);
            court.mutable_holders(0)->mutable_lord()->set_userid(server::LocalServers::uid);
        });
    }
    // Returns a snapshot taken inside changeRealm(). It does not follow later changes, so call it
    // again after every action.
    kept::Court court() {
        kept::Court copy;
        servers.game().changeRealm([&](server::Realm& realm) { copy = realm.of<kept::Court>(); });
        return copy;
    }
    // A failed ASSERT leaves only this helper, not the calling test. It does keep confirm() from
    // running without a dialog.
    void agree() {
        ASSERT_TRUE(dialog());
        confirm();
        rest();
    }
    const std::string neighbour = server::neighbours(1).front();
};
}

TEST_F(KingdomRoad, TheHubOpensARankingWithTheOwnPlace) {
    open(AllRankListPopUpView::create());
    press(PlayerRankListView::titleOf(PlayerRankListView::Kills));
    ASSERT_TRUE(top<PlayerRankListView>());
    ASSERT_GT(data()->selfPlayerRank, 0);
    EXPECT_TRUE(labelled(std::to_string(data()->selfPlayerRank)));
    EXPECT_TRUE(labelled("4"));

    DseSimpleRank board;
    board.set_type(3);
    // Places from 1 to 1000 are shown as they are; 0 and anything above 1000 become "1000+". The
    // map runs in key order, so the text changes from "1000+" to "1000" and back, and a label left
    // over from the step before cannot satisfy the wait.
    for (const auto& [place, shown] : std::map<int, std::string>{{0, "1000+"}, {1000, "1000"}, {1001, "1000+"}}) {
        board.set_selfrank(place);
        servers.game().push(board);
        EXPECT_TRUE(eventually([&, text = shown] { return labelled(text) && data()->playerRankList.empty(); })) << place;
    }
    EXPECT_FALSE(labelled("4")) << "an empty board has no rows";
    EXPECT_TRUE(labelled(lang("client.nobodyRanked")));
}

TEST_F(KingdomRoad, AnOpenRankingFollowsTheOwnPowerAndFights) {
    constexpr int footmen = 107000, host = 1000000;
    open(PlayerRankListView::create(PlayerRankListView::Power));
    ASSERT_GT(data()->selfPlayerRank, 1);
    // Each event must make the open page load again. A million footmen lift the player to place 1,
    // and taking them away drops him from it; the check above that he starts lower makes the first
    // step visible. The army changes only on the server, so the client learns of it through the
    // event.
    for (const auto& [news, soldiers] : {std::pair{"msg_collect_soldier_add_power", host}, {"mailListChange", 0}}) {
        servers.game().changePlayer(server::LocalServers::uid,
                                    [&, count = soldiers](server::PlayerState& lord) { lord.army[footmen].set_free(count); });
        post(news);
        EXPECT_TRUE(eventually([isFirst = soldiers == host] { return (data()->selfPlayerRank == 1) == isFirst; })) << news;
    }
}

TEST_F(KingdomRoad, ARankingLostWithTheConnectionLoadsAfterLogIn) {
    for (const char* name : {"PlayerRankListView", "AllianceRankView"}) {
        servers.game().closeInsteadOfAnswering("DceSimpleRank");
        // The Ref keeps the page alive, and the searches for "4" look only inside it, not in the
        // dialog above.
        const Ref<Node> board = ViewTable::open(name);
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
        EXPECT_FALSE(labelled("4", board));
        seconds(0.6f);
        confirm();
        EXPECT_TRUE(eventually([&] { return labelled("4", board); }));
    }
}

TEST_F(KingdomRoad, ListsWithoutAnAnswerLoadAfterTheNextLogIn) {
    becomeKing();
    (new KingsGiftPostCommand(neighbour, "2", "Neighbour", ""))->sendAndRelease();
    // The gift sent above and this inviter give the history and invitation pages something to show
    // once their answers arrive.
    servers.game().changePlayer(server::LocalServers::uid,
                                [this](server::PlayerState& lord) { lord.of<kept::Social>().set_inviter(neighbour); });
    const std::pair<const char*, const char*> cases[] = {
        {"KingsGiftView", "Get.King.Present.Info"}, {"GiftGiveHistoryView", "Get.King.Present.Record"},
        {"FBHelpRecordView", "mine.help.info"},     {"InviteForGiftView", "invite.info"},
        {"AllianceMarketView", "al.rank"},          {"AllianceActivityRewardView", "monster.siege.reward.info"},
        {"AllianceShopView", "al.shop.show"}};
    for (const auto& [name, request] : cases) {
        SCOPED_TRACE(name);
        // Opens the page as a player would find it now. The checks inside are EXPECT because a
        // lambda that returns a value cannot use ASSERT. The page under examination survives
        // removeAllPopupView() through its own Ref.
        const auto openAnew = [&, name = name]() -> Ref<Node> {
            popups()->removeAllPopupView();
            EXPECT_TRUE(eventually([name] { return ViewPrecondition::reach(name); }));
            const Ref<Node> page = ViewTable::open(name);
            rest();
            return page;
        };
        servers.game().refuseNext(request, server::NotNow);
        const Ref<Node> page = openAnew();
        if (dialog()) confirm();
        rest();
        const Look without = lookOf(page);
        // The stock is changed while the page is still open without its answer, so the shop has an
        // item to show after the log-in.
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            constexpr int itemInShop = 200202;
            (*lord.of<kept::Cooperation>().mutable_stock())[itemInShop] = 3;
        });
        servers.game().closeConnections();
        // An ASSERT inside logInAgain() would only end that function; the wrapper ends the test as
        // well.
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        rest();
        // The look is stored before openAnew() runs, since that takes the page off the screen.
        const Look after = lookOf(page);
        EXPECT_NE(differences(without, after), "");
        EXPECT_EQ(differences(after, lookOf(openAnew())), "") << "the open page looks like a newly opened one";
    }
}

TEST_F(KingdomRoad, ARowLeadsToItsLord) {
    open(PlayerRankListView::create(PlayerRankListView::Power));
    press("4");
    EXPECT_TRUE(top<PlayerInfoBtnPopUpView>());
}

TEST_F(KingdomRoad, ARowLeadsToItsAlliance) {
    open(AllianceRankView::create(AllianceRankView::Power));
    ASSERT_FALSE(data()->allianceRankList.empty());
    const AllianceRankInfo& first = *data()->allianceRankList.front();
    // Copied into a string because the list is loaded again below; rows read like
    // "(STR)Stragglers".
    const std::string row = "(" + first.abbr + ")" + first.allianceName;
    press(row);
    EXPECT_TRUE(top<CheckAllianceInfoView>());

    constexpr double late = 5;
    open(AllianceRankView::create(AllianceRankView::Power));
    const AllianceRankInfo& second = *data()->allianceRankList.at(1);
    // The count is taken before the taps, and the answer is held back for five seconds so that the
    // second row is tapped while the first request is still open. settle() lets the taps work
    // without waiting for that answer.
    const int asked = servers.game().requestCount("DceAllianceOpt", op::alliance::List);
    servers.game().answerLate("DceAllianceOpt", late, op::alliance::List);
    for (const std::string& each : {row, "(" + second.abbr + ")" + second.allianceName}) tap(labelled(each));
    settle();
    EXPECT_EQ(servers.game().requestCount("DceAllianceOpt", op::alliance::List), asked + 1) << "only one row at a time is requested";
    clock::advance(late);
    rest();
    EXPECT_TRUE(top<CheckAllianceInfoView>());

    for (const bool leaves : {true, false}) {
        open(AllianceRankView::create(AllianceRankView::Power));
        const Point middle = middleOf(labelled(row));
        // There is no rest() between the touch and the change of popup, so the answer is still on
        // its way when the player leaves the page or a TipsView covers it.
        touchDown(middle);
        frames();
        touchUp(middle);
        if (leaves)
            popups()->removeAllPopupView();
        else
            popups()->addPopupView(TipsView::create("The board's rules"));
        // Null after leaving, the TipsView otherwise. Holding a Ref keeps the address from being
        // reused by another popup.
        const Ref<PopupBaseView> before = popups()->getCurrentPopupView();
        rest();
        EXPECT_EQ(popups()->getCurrentPopupView(), before.get()) << "a late answer opens nothing after the player has left the page";
    }
}

TEST_F(KingdomRoad, ARowFindsAnAllianceBeyondTheFirstPage) {
    constexpr int added = 40, firstId = 109000;
    servers.game().changeRealm([](server::Realm& realm) {
        kept::Alliances& alliances = realm.of<kept::Alliances>();
        // Creates the ids 109001 to 109040; only the last is called "Stragglers", which puts it
        // behind 39 others.
        for (int i = 1; i <= added; ++i) {
            kept::Alliance& alliance = *alliances.add_all();
            alliance.set_id(firstId + i);
            alliance.mutable_base()->set_name(i == added ? "Stragglers" : "Band " + std::to_string(i));
            alliance.add_members()->set_userid(std::to_string(firstId + i));
        }
    });
    DseSimpleRank board;
    ExAllianceLite& last = *board.add_rank()->mutable_aln();
    last.set_id(firstId + added);
    last.set_name("Stragglers");
    last.set_abbrname("STR");
    // The pushed board replaces the page's own list, and the press has to wait until its row is
    // there. The ASSERT ends only the lambda.
    const auto openRow = [&] {
        open(AllianceRankView::create(AllianceRankView::Power));
        servers.game().push(board);
        ASSERT_TRUE(eventually([] { return labelled("(STR)Stragglers"); }));
        press("(STR)Stragglers");
    };
    openRow();
    EXPECT_TRUE(top<CheckAllianceInfoView>());

    servers.game().changeRealm([](server::Realm& realm) {
        kept::Alliances& alliances = realm.of<kept::Alliances>();
        // The last alliance keeps its id 109040 but loses its name, while the pushed row still
        // says "Stragglers". Finding nothing now shows that a row is looked up by name.
        alliances.mutable_all(alliances.all_size() - 1)->mutable_base()->set_name("Vanguard");
    });
    openRow();
    EXPECT_TRUE(findText(Director::getInstance()->getRunningScene(), lang(texts::noAllianceFound)));
}

TEST_F(KingdomRoad, RankingCommandsFillTheirListAndOwnPlace) {
    const std::pair<CommandBase*, bool> cases[] = {{new AllianceRankListCommand, true},        {new AllianceKillRankListCommand, true},
                                                   {new PlayerRankListCommand, false},         {new PlayerKillRankListCommand, false},
                                                   {new PlayerBuildingRankListCommand, false}, {new PlayerLevelRankListCommand, false}};
    int place = 0;
    // The messages go straight to handleRecieve(), so no server takes part. place rises from 1 to
    // 6, which keeps a value left by the previous command from passing the check, and the number
    // sent as uid must arrive as text. Commands that are not sent have to be released here.
    for (const auto& [command, ranksAlliances] : cases) {
        Array* rows = Array::create();
        rows->addObject(rowOf({{"uid", ++place}}));
        Dictionary* board = rowOf({{"selfRanking", place}, {ranksAlliances ? "allianceRanking" : "serverRanking", rows}});
        EXPECT_TRUE(command->handleRecieve(rowOf({{"cmd", command->getMsgCmd()}, {"params", board}})));
        command->release();
        EXPECT_EQ(ranksAlliances ? data()->selfAllianceRank : data()->selfPlayerRank, place);
        EXPECT_EQ(ranksAlliances ? data()->allianceRankList.at(0)->uid : data()->playerRankList.at(0)->uid, std::to_string(place));
    }
}

TEST_F(KingdomRoad, OnlyADifferentBannerCanBeOrdered) {
    becomeKing();
    open(CountryChooseFlagView::create());
    // Nothing has been chosen yet, so the button must not even ask.
    press(lang(texts::ok));
    EXPECT_FALSE(dialog());
    post("select_banner_cell", String::create("FR"));
    press(lang(texts::ok));
    agree();
    EXPECT_EQ(court().banner(), "FR");
    EXPECT_FALSE(top<CountryChooseFlagView>());
    const Node* notices = LuaController::getInstance()->getChatNoticeContainer();
    EXPECT_TRUE(eventually([&] { return showsFrame(notices, CCLoadSprite::getSF("FR.png")); })) << "the notice shows the new banner";
}

TEST_F(KingdomRoad, TheCrownIsHandedOver) {
    becomeKing();
    // becomeKing() does not touch the client, so the title is set here; otherwise its removal
    // below would prove nothing.
    data()->playerInfo.officer = std::to_string(OfficeInfo::king);
    (new KingdomKingChooseCommand(neighbour))->sendAndRelease();
    rest();
    ASSERT_EQ(court().holders_size(), 1);
    EXPECT_EQ(court().holders(0).lord().userid(), neighbour);
    EXPECT_EQ(data()->playerInfo.officer, "");
}

TEST_F(KingdomRoad, TheKingAppointsMovesAndDismisses) {
    becomeKing();
    open(KingdomAppointView::create(neighbour, "Neighbour"));
    // A lord holds one office at a time. Moving him from 216001 to 216002 leaves two holders, the
    // king and him, with his entry still at index 1.
    for (const auto& [title, office] : {std::pair(texts::chancellor, 216001), std::pair(texts::marshal, 216002)}) {
        press(lang(title));
        agree();
        ASSERT_EQ(court().holders_size(), 2);
        EXPECT_EQ(court().holders(1).office(), office);
    }
    press(lang(texts::chancellor));
    EXPECT_EQ(question(), lang(texts::askToAppointPlayer, "Neighbour", lang(texts::chancellor)))
        << "the lord's first office is vacant again";
    // Closed without consent, so he stays marshal. Pressing the office he already holds then
    // dismisses him, and only the king remains.
    dialog()->closeSelf();
    rest();
    press(lang(texts::marshal));
    agree();
    EXPECT_EQ(court().holders_size(), 1);
}

TEST_F(KingdomRoad, TheKingRulesFromHisCourt) {
    servers.game().changeRealm([](server::Realm& realm) {
        server::enthrone(realm, server::LocalServers::uid);
        ExWorldPoint throne;
        server::fillThrone(realm, 1, throne);
        EXPECT_EQ(throne.user().userid(), server::LocalServers::uid);
        // Renamed after the enthronement, so a name copied at that moment would be out of date;
        // the page must show the current one.
        realm.players.at(server::LocalServers::uid).name = "Renamed";
    });
    data()->playerInfo.officer = std::to_string(OfficeInfo::king);
    // enthrone() decides how many offices are filled, so the dismissal is checked against this
    // count.
    const int seated = court().holders_size();
    open(ManagerKingdomView::create());
    EXPECT_TRUE(labelled("Renamed"));
    press(lang(texts::chancellor));
    press(lang(texts::dismiss));
    agree();
    EXPECT_EQ(court().holders_size(), seated - 1);
    press(lang(texts::chancellor));
    press(lang(texts::appointOfficer));
    EXPECT_TRUE(top<AllianceInviteView>()) << "a vacant office opens the page for choosing a lord";
    EXPECT_TRUE(labelled(lang("client.searchForPlayer"))) << "without an alliance nobody is listed";

    popups()->removeAllPopupView();
    // Only the kingdom on the map changes; the chancellor dismissed above must still be missing
    // from the court shown.
    data()->playerInfo.currentServerId = 2;
    open(ManagerKingdomView::create());
    EXPECT_TRUE(labelled("Renamed")) << "the king sees his own court, also while the map shows another kingdom";
    press(lang(texts::chancellor));
    EXPECT_TRUE(labelled(lang(texts::appointOfficer)));
    popups()->removeAllPopupView();
    open(ManagerKingdomView::create());
    press(lang(texts::kingsGifts));
    press(lang(texts::giveKingsGift));
    EXPECT_TRUE(labelled(lang(texts::giveNamedGift, lang(texts::championsChest))));
}

TEST_F(KingdomRoad, OnlyTheKingAppoints) {
    open(KingdomAppointView::create(neighbour, "Neighbour"));
    press(lang(texts::treasurer));
    // There is no becomeKing() here. The page still asks for consent, and the refusal appears
    // afterwards as a new dialog.
    agree();
    EXPECT_EQ(question(), lang(texts::onlyTheKingCan));
}

TEST_F(KingdomRoad, ALordGetsOneGift) {
    becomeKing();
    open(GiftGiveHistoryView::create());
    EXPECT_TRUE(labelled(lang("client.noGiftsGiven")));
    // Both gifts go to the same lord, but the second must not count: 9 of 10 are left, not 8.
    for (int attempt = 0; attempt < 2; ++attempt) {
        (new KingsGiftPostCommand(neighbour, "2", "Neighbour", ""))->sendAndRelease();
        rest();
    }
    open(KingsGiftView::create());
    EXPECT_TRUE(labelled("9/10"));
}

TEST_F(KingdomRoad, AnOpenedGiftStaysOpenOnANewDay) {
    becomeKing();
    open(KingsGiftView::create());
    const Ref<Node> page = popups()->getCurrentPopupView();
    const Look closed = lookOf(page);
    press(lang(texts::championsChest));
    rest();
    const Look opened = lookOf(page);
    EXPECT_NE(differences(closed, opened), "");
    post("msg_new_day");
    rest();
    EXPECT_EQ(differences(opened, lookOf(page)), "");
}

TEST_F(KingdomRoad, AGiftReachesAPlayerByMail) {
    becomeKing();
    const std::string uid = "4711";
    servers.game().changeRealm([&](server::Realm& realm) {
        // operator[] creates the player, who needs no client of his own because the gift is read
        // from his mails on the server.
        realm.players[uid].uid = uid;
        realm.players[uid].name = "Rowan";
    });
    (new KingsGiftPostCommand(uid, "2", "Rowan", ""))->sendAndRelease();
    rest();
    servers.game().changeRealm([&](server::Realm& realm) {
        const auto& mails = realm.players[uid].mails;
        // Leaves the lambda before begin() is dereferenced on an empty collection.
        ASSERT_EQ(mails.size(), 1u);
        EXPECT_EQ(mails.begin()->second.reward().money(0), 500);
        EXPECT_EQ(mails.begin()->second.reward().res(0), 100000);
    });
}

TEST_F(KingdomRoad, ASwipeChoosesTheNextPalace) {
    becomeKing();
    open(KingChangePalaceView::create("302"));
    // A drag of 15 to the left is too short and stays on "302", so selecting it orders nothing;
    // becomeKing() has cleared the palace, hence has_palace() is still false. The drag of 25 below
    // moves on to "303".
    drag({320, 400}, {305, 400});
    press(lang(texts::selectPalace));
    EXPECT_FALSE(court().has_palace()) << "the palace in use has not changed";
    drag({320, 400}, {295, 400});
    press(lang(texts::selectPalace));
    EXPECT_EQ(court().palace(), "303");
}

TEST_F(KingdomRoad, OpenMapsNameANewKing) {
    const auto crown = [](const char* king) {
        Dictionary* news = rowOf({{"serverId", data()->playerInfo.serverId}, {"kingName", king}, {"kingdomName", "Westmark"}});
        PushBase::handleResponse(rowOf({{"cmd", "push.kingdom.king"}, {"params", news}}));
    };
    open(MinimapView::create());
    crown("Ysolde");
    EXPECT_TRUE(labelled("Ysolde"));
    // Opened after the first notification, so the list has to take the name from stored data. The
    // second one arrives while the list covers the map, and both must follow it.
    open(ServerListPopUpView::create());
    EXPECT_TRUE(labelled(lang(texts::kingOfKingdom, "Ysolde")));
    crown("Rowan");
    EXPECT_TRUE(labelled(lang(texts::kingOfKingdom, "Rowan")));
    popups()->goBackPopupView();
    rest();
    EXPECT_TRUE(labelled("Rowan"));
}

TEST_F(KingdomRoad, ANewKingIsNamedWithHisAlliance) {
    becomeKing();
    // The list of kingdoms is loaded first, because front() needs an entry and the notification
    // has to bring it up to date.
    request::allKingdoms();
    rest();
    (new KingdomKingChooseCommand(neighbour))->sendAndRelease();
    rest();
    EXPECT_NE(world()->kingdoms.front().kingAllianceName, "");
}

TEST_F(KingdomRoad, TitleChangesAffectOnlyTheirHolder) {
    PlayerInfo& self = data()->playerInfo;
    const auto push = [](const char* name, Dictionary* params) { PushBase::handleResponse(rowOf({{"cmd", name}, {"params", params}})); };
    // The name in "o" decides whom a title concerns. Somebody's 216009 and its removal must leave
    // the player's 216003 alone; only the removal that carries his own name empties it.
    push("push.kingdom.officer.add", rowOf({{"o", self.nickName}, {"officer", 216003}}));
    push("push.kingdom.officer.add", rowOf({{"o", "Somebody"}, {"officer", 216009}}));
    push("push.kingdom.officer.cls", rowOf({{"o", "Somebody"}, {"uid", "7"}}));
    EXPECT_EQ(self.officer, "216003");
    push("push.kingdom.officer.cls", rowOf({{"o", self.nickName}, {"uid", self.uid}}));
    EXPECT_EQ(self.officer, "");
}

TEST_F(KingdomRoad, ANewKingdomNameIsUniqueAndShown) {
    becomeKing();
    servers.game().changeRealm([](server::Realm& realm) {
        kept::Court& other = (*realm.of<kept::OtherCourts>().mutable_by_kingdom())[2];
        other.set_is_seated(true);
        other.set_name("Northmark");
    });
    popups()->addPopupView(KingdomNameChangeView::create(OfficeInfo::create()));
    EditBox* box = editBoxIn(top<KingdomNameChangeView>());
    // A taken name is stopped before any question is asked. "Northmark" belongs to kingdom 2
    // through the setup above.
    for (const char* taken : {"Eastmere", "Northmark"}) {
        box->setText(taken);
        rest();
        press(lang(texts::ok));
        EXPECT_FALSE(dialog()) << taken;
    }
    // Ten characters but thirty bytes in UTF-8, so a limit counted in bytes would see three times
    // the length.
    box->setText("一二三四五六七八九十");
    rest();
    press(lang(texts::ok));
    agree();
    // The new name has to be confirmed in two dialogs, one after the other.
    agree();
    EXPECT_EQ(court().name(), "一二三四五六七八九十");
    EXPECT_FALSE(top<KingdomNameChangeView>());

    request::allKingdoms();
    rest();
    EXPECT_EQ(world()->kingdoms.front().name, court().name());
    open(CheckKingdomView::create());
    EXPECT_TRUE(labelled(lang(texts::kingdomWithName, court().name())));
    (new KingdomKingChooseCommand(neighbour))->sendAndRelease();
    // The handover sends news of the king, which must not wipe out the name loaded before.
    rest();
    EXPECT_EQ(world()->kingdoms.front().name, court().name()) << "the notification about a new king also contains the name";
}

/*
 * Plays through the alliance pages of the client with taps, typed text, pushes and posted
 * messages, while a test server answers the requests. Two copies of the state matter: the server's
 * realm, which tests edit through changeRealm, and the client's shared objects such as
 * ownAlliance(), data() and chat(), which the pages read. A typical test founds or joins an
 * alliance, changes one of the two copies, lets time pass until requests and pages have caught up,
 * and then checks labels, dialogs and the client's data. Delayed, refused and lost answers are
 * arranged on the server before the action that sends the request.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceCommentView.h"
#include "Classes/view/popup/alliance/AllianceEditAnnounceView.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceFunView.h"
#include "Classes/view/popup/alliance/AllianceUnlockView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMemberCell.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"
#include "Classes/view/popup/alliance/members/AllianceManagerFunView.h"
#include "Classes/view/popup/alliance/members/AllianceMarketView.h"
#include "Classes/view/popup/alliance/search/SearchView.h"
#include "Classes/view/popup/alliance/settings/AllianceCheckView.h"
#include "Classes/view/popup/alliance/settings/UpdateAllianceInfoView.h"
#include "Classes/view/popup/chat/ChatFunView.h"
#include "Classes/view/popup/mail/ChooseUserView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"
#include "DseAlliancePush.pb.h"
#include "server/Neighbours.h"
#include "server/alliance/Alliances.h"
#include "tests/game/alliance/AllianceStage.h"
#include "tests/support/Look.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

// Fixture whose helpers join an action with the waiting it needs, so that a test can check the
// result in its next line. An ASSERT inside a helper leaves just that helper, not the test.
// Callers that depend on the outcome therefore wrap the call in ASSERT_NO_FATAL_FAILURE.
class AllianceMembers : public AllianceStage {
protected:
    // Ids of two alliances that the server's realm must contain. They are texts because the
    // client's requests and pages take texts; the server's find takes a number, hence the calls of
    // text::toInt.
    static constexpr const char *ironOath = "100001", *lostBanner = "100008";

    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
    }
    // Leaves the player as the leader of a new alliance with no other members.
    // RenamesOnlyToAFreeNameAndRetagsFreeOnce expects exactly this name after a refused change, so
    // the two must be altered together.
    void found() {
        request::createAlliance("Oak Wardens", "", 0, 100);
        settle();
    }
    // Joins through the ordinary request, so client and server agree afterwards. Popups are
    // removed last so that nothing the answer opens lies over the page that the test opens next.
    void join(const std::string& allianceId) {
        request::joinAlliance(allianceId);
        settle();
        popups()->removeAllPopupView();
    }
    /// Moves the player to this alliance on the server only, without a push; "" means no alliance.
    void moveUnnoticed(const std::string& allianceId) {
        using namespace server::alliances;
        // Taken before the realm is changed, because the same record serves to leave the old
        // alliance and to enter the next one. Leaving comes first, so the lord is not a member of
        // two alliances. If the id matches no alliance, the dismissal is the whole change.
        const ExLiteUser lord = lordOf(player());
        servers.game().changeRealm([&](server::Realm& realm) {
            if (auto* old = allianceOf(realm, lord.userid())) dismiss(realm, *old, lord.userid());
            if (auto* next = server::alliances::find(realm, text::toInt(allianceId))) admit(realm, *next, lord);
        });
    }
    void open(PopupBaseView* page) {
        allianceScreens::open(page);
        settle();
    }
    void tapNode(const Node* node) {
        ASSERT_TRUE(node);
        // The bounding box is in the coordinates of the parent, so the parent converts the point,
        // and the node must have one. A box at (10, 20) of size 40 x 60 is tapped at (30, 50) in
        // the parent's space.
        const Rect box = node->boundingBox();
        tap(node->getParent()->convertToWorldSpace(box.origin + Point(box.size.width / 2, box.size.height / 2)));
        seconds(0.6f);
        settle();
    }
    /// Taps the icon above the label with this text.
    void choose(const std::string& textId) {
        Node* name = label(lang(textId));
        ASSERT_TRUE(name) << textId;
        // The label itself is not the target of the tap: the icon is its sibling and is found by
        // tag 88. If the parent has no such child, tapNode reports the failure.
        tapNode(name->getParent()->getChildByTag(88));
    }
    void back() {
        popups()->goBackPopupView();
        seconds(0.5f);
        settle();
    }
    static bool allianceChatHolds(const std::string& text) {
        const auto& lines = chat()->allianceChats;
        // Looks for a part of the message, so callers can name the words that matter and leave out
        // the names around them.
        return std::any_of(lines.begin(), lines.end(), [&](const ChatInfo& line) { return line.msg.find(text) != std::string::npos; });
    }
    /// Returns the x positions of all visible sprites on the page, including the knobs of switches.
    static std::vector<float> places(Node* page) {
        // The positions stay in the order in which the sprites are found. Two results are equal
        // only if the same number of sprites have the same x, so a moved knob as well as an added
        // or vanished sprite makes a difference. Vertical moves go unnoticed.
        std::vector<float> all;
        for (const Sprite* each : allShown<Sprite>(page)) all.push_back(each->getPositionX());
        return all;
    }
    /// Returns whether this language is marked in the settings.
    static bool isMarked(const std::string& nameId) {
        constexpr int mark = 1;
        // The language's label must be on screen, since its parent is used without a check. The
        // first sibling that has a child with the mark's tag decides; without such a sibling the
        // language counts as unmarked.
        for (const Node* part : label(lang(nameId))->getParent()->getChildren())
            if (const Node* frame = part->getChildByTag(mark)) return frame->isVisible();
        return false;
    }
    /// Returns the head count beside a group's name, or -1 if the group is not shown.
    static int groupSize(const std::string& nameId) {
        Node* name = label(lang(nameId));
        if (!name) return -1;
        // Takes the first text found below the parent of the name as the count. This relies on the
        // layout: the count has to be met before any other text of that heading. A result of 0
        // means a listed but empty group, unlike -1.
        return text::toInt(
            dynamic_cast<TextNode*>(find<Node>([](Node* node) { return dynamic_cast<TextNode*>(node); }, name->getParent()))->getString());
    }
    /// Opens the list of members and waits until somebody has applied for membership.
    void awaitApplicant() {
        // Lords join an open alliance directly, so it must be closed first for an application to
        // arrive at all.
        request::openAllianceToAll(false);
        allianceScreens::openMembers(ownAlliance().uid);
        ASSERT_TRUE(eventually([] { return ownAlliance().applicantCount > 0; }));
        settle();
    }
    /// Waits until somebody has joined, so that the alliance has `count` members, and the open page has requested its data again.
    void awaitMembers(int count) {
        // Waits for exactly this number, so pass the present count plus one; if two lords joined
        // between two looks, the wait would fail.
        ASSERT_TRUE(eventually([count] { return ownAlliance().curMember == count; }));
        // An open list collects changes and asks for its data a little later, as
        // ManyChangesCauseOneRequestOfTheOpenList checks. Settling at once could therefore end
        // before the request has been sent.
        frames(6, 1);
        settle();
    }
    /// Founds an alliance and accepts the first applicant, whose tile then shows in the member list.
    void foundWithRecruit() {
        found();
        ASSERT_NO_FATAL_FAILURE(awaitApplicant());
        // The tiles of a group exist only while it is unfolded, so its heading is pressed before a
        // tile is looked for. The same is done for the recruits once the applicant has been
        // accepted.
        press(texts::applicants);
        tapNode(find<AllianceInfoMemberCell>());
        choose(texts::acceptApplicant);
        press(texts::recruits);
        // The founder has another rank and is not counted here, so one recruit goes with two
        // members in the next check.
        ASSERT_EQ(groupSize(texts::recruits), 1);
        ASSERT_EQ(ownAlliance().curMember, 2);
    }
};

TEST_F(AllianceMembers, AcceptsPromotesDemotesAndExpels) {
    ASSERT_NO_FATAL_FAILURE(foundWithRecruit());
    EXPECT_EQ(groupSize(texts::applicants), -1) << "no applicants are left";
    tapNode(find<AllianceInfoMemberCell>());
    choose(texts::demoteMember);
    EXPECT_FALSE(dialog()) << "there is no rank below the first";

    // The refusal applies to one request. The loop below can therefore run the same steps twice,
    // first with the refusal and then with success.
    servers.game().refuseNext("DceAllianceOpt", 1304, 42);
    for (const bool isRefused : {true, false}) {
        choose(texts::promoteMember);
        confirmAndWait();
        // A refused promotion brings a second dialog, the notice of the error, which has to be
        // closed before the action can be chosen again.
        if (isRefused) confirmAndWait();
        // The chat line stands for a completed change of rank, so it must be missing after the
        // refusal and present after the second pass.
        EXPECT_EQ(allianceChatHolds("from rank 1 to rank 2"), !isRefused);
    }
    choose(texts::demoteMember);
    confirmAndWait();
    EXPECT_TRUE(allianceChatHolds("from rank 2 to rank 1"));
    choose(texts::expelMember);
    confirmAndWait();
    // The group of recruits stays listed when it is empty and shows 0, whereas the group of
    // applicants disappears and gives -1, as checked at the start.
    EXPECT_EQ(groupSize(texts::recruits), 0);
    EXPECT_EQ(ownAlliance().curMember, 1);
}

TEST_F(AllianceMembers, TheFirstMemberWritesInTheChatUnasked) {
    ASSERT_NO_FATAL_FAILURE(foundWithRecruit());
    EXPECT_TRUE(eventually([] { return !chat()->allianceChats.empty(); }));
}

TEST_F(AllianceMembers, HandsOverTheLeadAndKeepsFoldedGroups) {
    ASSERT_NO_FATAL_FAILURE(foundWithRecruit());
    tapNode(find<AllianceInfoMemberCell>());
    choose(texts::makeLeader);
    confirmAndWait();
    EXPECT_EQ(ownAlliance().rank, RANK_OFFICER);
    // The member's dialog is still open and now shows the new leader, so replacing him is offered
    // at the place where the player had just made him leader.
    choose(texts::replaceLeader);
    EXPECT_EQ(question(), lang(texts::leaderWasOnlineRecently, "100"));
    confirmAndWait();
    EXPECT_EQ(servers.game().requestCount("DceAllianceOpt", 44), 0) << "the new leader is not absent, so no request to replace him is sent";
    while (!dynamic_cast<AllianceInfoMembersView*>(popups()->getCurrentPopupView())) popups()->removeLastPopupView();
    // The one officer is the player, who has stepped down. The former recruit now leads and is
    // thus missing from the recruits.
    EXPECT_EQ(groupSize(texts::officers), 1);
    EXPECT_EQ(groupSize(texts::recruits), 0);
    back();
    // The state of the groups is kept in the user defaults under this key, which lets it outlive
    // the page that has just been left.
    EXPECT_EQ(defaults()->getStringForKey("alliance_member_btn_status"), "1,0,0,0,1,1");
}

TEST_F(AllianceMembers, TheOwnRowFollowsThePlayersPower) {
    found();
    allianceScreens::openMembers(ownAlliance().uid);
    settle();
    PlayerInfo& self = data()->playerInfo;
    // Each pass ends by tapping the player's name, which takes the first pass from the list to the
    // profile page that the second one checks.
    for (const char* place : {"in the list", "on the profile page"}) {
        // The power rises in the client's data alone, without any change on the server. The new
        // figure can thus reach the label only if the page reacts to the message posted next.
        self.armyPower += 1234;
        post("msg_collect_soldier_add_power");
        EXPECT_TRUE(label(CC_CMDITOAL(largeNumber(self.getTotalPower())))) << place;
        tapText(self.name);
    }
}

TEST_F(AllianceMembers, WithoutAnAllianceNoGroupsAreListed) {
    open(AllianceInfoMembersView::create("", false, AllianceInfoMembersView::Browse));
    // The page has no row for the player here, so the message that normally refreshes this row
    // must find nothing to update and must not bring any rows in.
    post("msg_collect_soldier_add_power");
    frames();
    EXPECT_TRUE(label(lang(texts::notInAnAlliance)));
    EXPECT_TRUE(allShown<TableViewCell>(popups()->getCurrentPopupView()).empty());
}

TEST_F(AllianceMembers, OpenPagesFollowTheAlliancesPower) {
    found();
    // Holds functions instead of pages, so that each page is created when its turn comes and not
    // while the other one is being tested.
    const std::function<PopupBaseView*()> pages[] = {[] { return AllianceInfoPopupView::create(&ownAlliance()); },
                                                     [] { return CheckAllianceInfoView::create(&ownAlliance()); }};
    for (const auto& create : pages) {
        open(create());
        // Read anew in each pass, because the first pass has already raised the power from which
        // the second one starts.
        const auto before = ownAlliance().fightpower;
        // Raises the level of the player's buildings on the server without telling the client. The
        // alliance's power can then grow on the page only through data requested after this point.
        servers.game().changePlayer(player().uid, [](server::PlayerState& lord) {
            for (auto& [id, building] : lord.buildings) building.set_level(building.level() + 1);
        });
        seconds(1.5f);
        // The message merely starts the refresh. The new power has to come from the server, so the
        // time that follows must be long enough for a delayed request and its answer.
        post("msg_collect_soldier_add_power");
        seconds(6);
        settle();
        EXPECT_GT(ownAlliance().fightpower, before);
        EXPECT_TRUE(label(CC_CMDITOAL(ownAlliance().fightpower)));
    }
}

TEST_F(AllianceMembers, AnswersUpdateTheBadgeAfterTheListCloses) {
    constexpr double late = 2;
    found();
    for (const char* answer : {texts::declineApplicant, texts::acceptApplicant}) {
        SCOPED_TRACE(lang(answer));
        ASSERT_NO_FATAL_FAILURE(awaitApplicant());
        // A heading folds and unfolds by turns, and the group may still be unfolded in the second
        // pass. Pressing it without this check could hide the tile that is needed.
        if (!find<AllianceInfoMemberCell>()) press(texts::applicants);
        tapNode(find<AllianceInfoMemberCell>());
        // Must be arranged before the answer is chosen, since it applies to a request still to
        // come. The delay has to name the right operation: declining and accepting are two
        // different ones.
        servers.game().answerLate(
            "DceAllianceOpt", late,
            answer == std::string(texts::declineApplicant) ? op::alliance::RefuseApplicant : op::alliance::AcceptApplicant);
        choose(answer);
        // Closes the list while the request is under way, so the result must reach the applicant
        // count and the badge without the help of that page. The clock then jumps by exactly the
        // delay.
        popups()->removeAllPopupView();
        clock::advance(late);
        settle();
        EXPECT_EQ(ownAlliance().applicantCount, 0);
        EXPECT_EQ(hud()->m_helpNumTxt->getString(), CC_ITOA(ownAlliance().newsCount()));
    }
}

TEST_F(AllianceMembers, ReplacesAnAbsentLeader) {
    join(lostBanner);
    const auto gold = player().gold;
    allianceScreens::openMembers(lostBanner);
    tapText(ownAlliance().leaderName);
    // Empties the purse in the client only; the server still knows the full amount. This leads the
    // player to the page for buying gold, after two dialogs, without a request to replace the
    // leader being granted.
    data()->playerInfo.gold = 0;
    choose(texts::replaceLeader);
    confirmAndWait();
    confirmAndWait();
    ASSERT_TRUE(ViewTable::isA(popups()->getCurrentPopupView(), "GoldExchangeView"));
    back();
    // Restored before the second attempt, so that the price of 100 can be paid and the final
    // amount can be compared with the one at the start.
    data()->playerInfo.gold = gold;
    choose(texts::replaceLeader);
    EXPECT_EQ(question(), lang(texts::askToReplaceLeader, "100"));
    confirmAndWait();
    EXPECT_EQ(ownAlliance().rank, RANK_LEADER);
    EXPECT_EQ(data()->playerInfo.gold, gold - 100);
    EXPECT_TRUE(label(data()->playerInfo.name)) << "the header names the new leader";
}

TEST_F(AllianceMembers, InvitesALordWhoThenJoins) {
    found();
    // Close the alliance to other lords, so that only the invited one joins.
    request::openAllianceToAll(false);
    allianceScreens::openMembers(ownAlliance().uid);
    press(texts::invite);
    ASSERT_GT(rows(), 1);
    const long firstPage = rows();
    // The y axis points up, so the finger moves up by 450 and the list runs towards its end, where
    // the next page is fetched.
    drag({320, 200}, {320, 650});
    seconds(1);
    settle();
    EXPECT_GT(rows(), firstPage) << "pulling the list brings the next page";
    drag({320, 300}, {320, 700});
    seconds(1);
    // Shows the top of the table again, so that the fixed point of the next tap meets a row. In a
    // scroll view, offset 0 shows the lower end, and view height minus content height shows the
    // upper one: 500 - 1200 = -700 for a view of 500 and a content of 1200.
    find<TableView>()->setContentOffset({0, find<TableView>()->getViewSize().height - find<TableView>()->getContentSize().height});
    tap({170, 570});
    EXPECT_EQ(question(), lang(texts::askToInvitePlayer));
    confirmAndWait();
    // Searches for a name that no lord has. The invitation above must still lead to a new member
    // although the list now shows nothing.
    type("nobody at all");
    tap({588, 736});
    settle();
    EXPECT_TRUE(label(lang(texts::nothingFound)));
    ASSERT_NO_FATAL_FAILURE(awaitMembers(2));
    back();
    EXPECT_EQ(groupSize(texts::recruits), 1);
}

TEST_F(AllianceMembers, OffersTheActionsOfTheRanks) {
    join(ironOath);
    // The order matters: the nth character of `shown` belongs to the nth action here, so a new
    // action needs a character in each of the cases.
    const std::vector<std::string> actions = {texts::inviteToMove, texts::promoteMember, texts::demoteMember,   texts::expelMember,
                                              texts::makeLeader,   texts::replaceLeader, texts::acceptApplicant};
    // "x" means offered and "-" means absent. For {4, 5, "x----x-"} an officer looks at the
    // leader: he may invite him to move and may replace him, but not promote, demote or expel him.
    // Rank 0 in the last case is an applicant, who can just be accepted.
    const struct {
        int own, other;
        const char* shown;
    } cases[] = {{5, 4, "xxxxx--"}, {4, 5, "x----x-"}, {4, 4, "x------"}, {4, 3, "xxxx---"},
                 {3, 2, "xxx----"}, {1, 1, "x------"}, {4, 0, "------x"}};
    for (const auto& each : cases) {
        AllianceInfoMember member = AllianceInfoMember::listed(rowOf({{"uid", "other"}, {"rank", each.other}}));
        member.allianceId = ironOath;
        // Set straight in the client's data, because the dialog derives its actions from there;
        // the server is not asked and keeps the rank it has.
        ownAlliance().rank = each.own;
        popups()->addPopupView(AllianceManagerFunView::create(&member, {}, false));
        std::string shown;
        for (const std::string& action : actions) shown += label(lang(action)) ? 'x' : '-';
        EXPECT_EQ(shown, each.shown) << each.own << " over " << each.other;
        // The dialog was given the address of `member`, which ends with this pass, so the popups
        // go before that happens.
        popups()->removeAllPopupView();
    }
}

TEST_F(AllianceMembers, OffersTheActionsOfTheRights) {
    join(ironOath);
    const std::vector<std::string> actions = {texts::mailMember,  texts::inviteToMove, texts::promoteMember, texts::demoteMember,
                                              texts::expelMember, texts::makeLeader,   texts::replaceLeader, texts::handOverThrone};
    // Puts the end of this period far into the future, so that handing over the throne can be
    // offered at all. The cases then show it for own rank 5 alone.
    data()->playerInfo.relinquishEndTime = 1e15;
    // Read like the table of the previous test, but for the layout by rights, which differs: a
    // leader does not get to promote a member of rank 4 here, so {5, 4} has "-" in the third
    // place. For {4, 1} demotion is missing, since no rank lies below the first.
    const struct {
        int own, other;
        const char* shown;
    } cases[] = {{5, 2, "xxxxxx-x"}, {5, 4, "xx-xxx-x"}, {4, 1, "xxx-x---"}, {3, 2, "xx-x----"}, {2, 5, "x-----x-"}, {1, 5, "x-------"}};
    for (const auto& each : cases) {
        AllianceInfoMember member = AllianceInfoMember::listed(rowOf({{"uid", "other"}, {"rank", each.other}}));
        member.allianceId = ironOath;
        ownAlliance().rank = each.own;
        AllianceManagerFunView* view = AllianceManagerFunView::create(&member, {}, false);
        // Chooses the other layout before the dialog is added to the popups, so the labels counted
        // below are those of the rights.
        view->layOutByRights();
        popups()->addPopupView(view);
        std::string shown;
        for (const std::string& action : actions) shown += label(lang(action)) ? 'x' : '-';
        EXPECT_EQ(shown, each.shown) << each.own << " over " << each.other;
        popups()->removeAllPopupView();
    }
}

TEST_F(AllianceMembers, OwnersOfTheGiftItemMaySendGiftMails) {
    join(ironOath);
    AllianceInfoMember member = AllianceInfoMember::listed(rowOf({{"uid", "other"}, {"name", "Edda"}, {"rank", 1}}));
    member.allianceId = ironOath;
    for (const int owned : {0, 1}) {
        // Cleared at the start of a pass and not at its end, so that the dialog of the last pass,
        // in which the item is owned, stays open for the tap after the loop.
        popups()->removeAllPopupView();
        items()->getToolInfoById(200010).setCNT(owned);
        AllianceManagerFunView* view = AllianceManagerFunView::create(&member, {}, false);
        view->layOutByRights();
        popups()->addPopupView(view);
        ASSERT_EQ(label(lang(texts::sendGift)) != nullptr, owned > 0);
    }
    seconds(0.6f);
    choose(texts::sendGift);
    EXPECT_TRUE(dynamic_cast<MailWritePopUpView*>(popups()->getCurrentPopupView()));
}

TEST_F(AllianceMembers, OpenScreensFollowADemotion) {
    found();
    // Sends the new rank as a push for the player's own alliance. It waits until the client has
    // taken over the rank and then half a second more, because the open pages react after the data
    // has changed.
    const auto fallTo = [this](int rank) {
        DseAlliancePush changed;
        changed.set_type(op::allianceNews::Changed);
        changed.mutable_alliance()->mutable_aln()->set_id(text::toInt(ownAlliance().uid));
        changed.mutable_alliance()->set_rank(rank);
        servers.game().push(changed);
        ASSERT_TRUE(eventually([rank] { return ownAlliance().rank == rank; }));
        seconds(0.5f);
    };
    open(AllianceFunView::create());
    press(texts::allianceSettingsButton);
    EXPECT_TRUE(label(lang(texts::allianceName)));
    // An officer keeps the right to edit the introduction but loses the name setting. The page
    // must therefore be rebuilt, not closed.
    fallTo(RANK_OFFICER);
    EXPECT_FALSE(label(lang(texts::allianceName))) << "only the leader renames";
    EXPECT_TRUE(label(lang(texts::introductionSetting)));

    // Opened on top of the settings, so the next demotion has two pages to close and must come to
    // rest on the menu below them.
    open(AllianceUnlockView::create());
    fallTo(RANK_RECRUIT);
    ASSERT_TRUE(dynamic_cast<AllianceFunView*>(popups()->getCurrentPopupView())) << "the block list and the settings have closed";
    EXPECT_FALSE(label(lang(texts::allianceSettingsButton)));
    EXPECT_FALSE(label(lang(texts::blockList)));
}

TEST_F(AllianceMembers, OpenPagesCountWhoJoins) {
    found();
    open(AllianceFunView::create());
    EXPECT_TRUE(label(lang(texts::disband)));
    // The alliance is still open to everybody, so a lord joins without an application. The menu
    // then has to exchange the button for dissolving for the one for leaving.
    ASSERT_NO_FATAL_FAILURE(awaitMembers(2));
    EXPECT_TRUE(label(lang(texts::leaveAlliance))) << "an alliance with other members cannot be dissolved";
    press(texts::ourAlliancePage);
    ASSERT_NO_FATAL_FAILURE(awaitMembers(3));
    EXPECT_TRUE(label(allianceScreens::headCount(ownAlliance())));

    // Starts from no open pages and returns a picture of the freshly loaded ranking, which serves
    // both as the state before the change and as the reference afterwards.
    const auto openRanking = [this] {
        popups()->removeAllPopupView();
        ViewTable::open("AllianceRankView");
        settle();
        return lookOf(popups()->getCurrentPopupView());
    };
    // Make all lords so strong that the next member improves the alliance's rank.
    servers.game().changeRealm([](server::Realm& realm) {
        for (ExLiteUser& lord : *realm.of<kept::Alliances>().mutable_loners()) lord.set_power(1000000);
    });
    const Look before = openRanking();
    ASSERT_NO_FATAL_FAILURE(awaitMembers(4));
    // Taken from the page that has stayed open. It must differ from the state before, which proves
    // an update, and must equal a newly opened ranking, which proves that the update is complete.
    const Look after = lookOf(popups()->getCurrentPopupView());
    EXPECT_NE(differences(before, after), "");
    EXPECT_EQ(differences(after, openRanking()), "");
}

TEST_F(AllianceMembers, NewMembersCanBeChosenAndFoldedGroupsStay) {
    const auto shownAllies = [] { return allShown<ChooseUserCell>(popups()->getCurrentPopupView()).size(); };
    found();
    // Starts with "gone" already chosen, an id that no member has, to check that the chooser drops
    // it once the members are known.
    ChooseUserView* chooser = ChooseUserView::create(ALLIANCE_MEMBERS, 0, "", "gone");
    open(chooser);
    ASSERT_NO_FATAL_FAILURE(awaitMembers(2));
    EXPECT_EQ(shownAllies(), 1u);
    EXPECT_FALSE(chooser->isInChooseList("gone")) << "a player who is not listed could not be deselected";
    // Folds the group before the third member arrives. The reload must leave it folded, so no
    // tiles show; unfolding it then reveals both recruits, the new one included.
    press(texts::recruits);
    ASSERT_NO_FATAL_FAILURE(awaitMembers(3));
    EXPECT_EQ(shownAllies(), 0u);
    press(texts::recruits);
    EXPECT_EQ(shownAllies(), 2u);
}

TEST_F(AllianceMembers, ManyChangesCauseOneRequestOfTheOpenList) {
    found();
    allianceScreens::openMembers(ownAlliance().uid);
    settle();
    const auto timesAsked = [this] { return servers.game().requestCount("DceAllianceOpt", op::alliance::Members); };
    // Counted after settling, so the request made by opening the list is already in this number
    // and just the reloads are measured.
    const int asked = timesAsked();
    for (int count = 0; count < 5; ++count) {
        // The five messages come at short intervals, faster than the list reloads. One request for
        // them all must be enough, and the longer wait after the loop gives a surplus one the time
        // to appear.
        post("NeedSendGetAllianceInfo");
        frames(1, 0.5f);
    }
    frames(6, 1);
    settle();
    EXPECT_EQ(timesAsked(), asked + 1);
}

TEST_F(AllianceMembers, OpenPagesShowAFlagChosenByAnotherOfficer) {
    found();
    // Compares frames and not file names: the same picture yields the same cached frame object, so
    // equal pointers mean equal flags.
    const auto shown = [] {
        return dynamic_cast<Sprite*>(find<AllianceFlagPar>()->getChildByTag(AllianceFlagPar::pictureTag))->getSpriteFrame();
    };
    const std::function<void()> pages[] = {&allianceScreens::openHome, [this] { open(AllianceFunView::create()); }};
    // Raised after each page, from 5 to 6, because the alliance keeps the flag of the first pass.
    // With the same number again, the second page would show no difference from `before`.
    int icon = 5;
    for (const auto& openPage : pages) {
        SCOPED_TRACE(icon);
        openPage();
        settle();
        const SpriteFrame* before = shown();
        // Changes the flag behind the client's back, as another officer would. The request after
        // it fetches the new state, while the open page is neither touched nor opened again.
        servers.game().changeRealm([icon](server::Realm& realm) {
            server::alliances::find(realm, text::toInt(ownAlliance().uid))->mutable_base()->set_icon(icon);
        });
        request::allianceState();
        settle();
        EXPECT_NE(shown(), before);
        EXPECT_EQ(shown(), CCLoadSprite::getSF(ownAlliance().getAllianceIcon()));
        ++icon;
    }
}

TEST_F(AllianceMembers, OpenPagesReloadWhenAPushBringsANewRecord) {
    found();
    allianceScreens::openMembers(ownAlliance().uid);
    const auto timesAsked = [this] { return servers.game().requestCount("DceAllianceOpt", op::alliance::Members); };
    for (const int type : {op::allianceNews::Changed, op::allianceNews::NewLeader}) {
        settle();
        // Lets earlier reloads finish before the requests are counted. One that was still due
        // would be mistaken for the answer to the push, or would make the count skip the expected
        // value.
        frames(6, 1);
        const int asked = timesAsked();
        DseAlliancePush changed;
        changed.set_type(type);
        changed.mutable_alliance()->mutable_aln()->set_id(text::toInt(ownAlliance().uid));
        servers.game().push(changed);
        EXPECT_TRUE(runUntil([&] { return timesAsked() == asked + 1; })) << type;
    }
}

TEST_F(AllianceMembers, AMembersDialogFollowsWhatOtherOfficersDo) {
    ASSERT_NO_FATAL_FAILURE(foundWithRecruit());
    // Changes the first member who is not the player, then posts the message that makes the client
    // ask for its alliance again. The uid is passed as a copy and the loop ends with the call,
    // since the change may remove the very entry that the loop is looking at.
    const auto changeRecruit = [this](const std::function<void(server::Realm&, kept::Alliance&, const std::string&)>& change) {
        servers.game().changeRealm([&](server::Realm& realm) {
            kept::Alliance& alliance = *server::alliances::find(realm, text::toInt(ownAlliance().uid));
            for (const ExLiteUser& member : alliance.members())
                if (member.userid() != player().uid) return change(realm, alliance, std::string(member.userid()));
        });
        post("NeedSendGetAllianceInfo");
        frames(6, 1);
        settle();
    };
    tapNode(find<AllianceInfoMemberCell>());
    // Recognises the rank by the picture of its badge, since the dialog must redraw the badge and
    // not just offer other actions.
    const auto showsRank = [](int rank) {
        const SpriteFrame* badge = CCLoadSprite::getSF(allianceScreens::rankBadge(rank));
        return find<Sprite>([badge](Sprite* each) { return each->getSpriteFrame() == badge; }) != nullptr;
    };
    ASSERT_TRUE(showsRank(RANK_RECRUIT));
    changeRecruit([](auto&, kept::Alliance& alliance, const std::string& uid) {
        server::alliances::findMember(alliance, uid)->set_alliancerank(server::alliances::Officer);
    });
    EXPECT_TRUE(showsRank(RANK_OFFICER));
    changeRecruit([](auto& realm, kept::Alliance& alliance, const std::string& uid) { server::alliances::dismiss(realm, alliance, uid); });
    EXPECT_FALSE(label(lang(texts::expelMember))) << "a lord who has left cannot be expelled";
    EXPECT_EQ(groupSize(texts::recruits), 0);
}

TEST_F(AllianceMembers, AnApplicantAnsweredByAnOfficerLeavesTheList) {
    found();
    ASSERT_NO_FATAL_FAILURE(awaitApplicant());
    press(texts::applicants);
    tapNode(find<AllianceInfoMemberCell>());
    // The other officer's answer happens on the server alone, so the client's dialog still offers
    // an applicant who is gone there. The time of the last application is set as well, because a
    // new applicant would bring back the group that must have vanished.
    servers.game().changeRealm([](server::Realm& realm) {
        kept::Alliance& alliance = *server::alliances::find(realm, text::toInt(ownAlliance().uid));
        alliance.clear_applicants();
        alliance.set_lastapplication(now());
    });
    choose(texts::acceptApplicant);
    confirmAndWait();
    frames(6, 1);
    settle();
    EXPECT_FALSE(label(lang(texts::applicants)));
}

TEST_F(AllianceMembers, OwnAlliancePageOpenedFromTheListIsUpdated) {
    join(ironOath);
    allianceScreens::openBrowser();
    // Builds the text from the present name at each call, so it follows the renaming. The tests of
    // ownAlliance().name must come first, as this function would also find the old name if nothing
    // had changed at all.
    const auto nameShown = [] { return label("(" + ownAlliance().abbr + ") " + ownAlliance().name); };
    tapText("(IRO) Iron Oath");
    ASSERT_TRUE(dynamic_cast<CheckAllianceInfoView*>(popups()->getCurrentPopupView()));
    const auto rename = [this](const char* name) {
        servers.game().changeRealm([name](server::Realm& realm) {
            ExAllianceBase& base = *server::alliances::find(realm, text::toInt(ironOath))->mutable_base();
            base.set_name(name);
            base.set_intro("Roots run deep.");
            base.set_icon(5);
        });
        post("NeedSendGetAllianceInfo");
        seconds(6);
        settle();
    };
    rename("Elm Wardens");
    ASSERT_EQ(ownAlliance().name, "Elm Wardens");
    EXPECT_TRUE(nameShown());
    EXPECT_TRUE(label("Roots run deep."));
    EXPECT_EQ(dynamic_cast<Sprite*>(find<AllianceFlagPar>()->getChildByTag(AllianceFlagPar::pictureTag))->getSpriteFrame(),
              CCLoadSprite::getSF(ownAlliance().getAllianceIcon()));
    back();
    EXPECT_TRUE(nameShown()) << "the list shows the new name, too";
    // The first renaming was done with the alliance's own page on top of the list, this one with
    // the list itself in front. The list has to be right in both cases.
    rename("Ash Wardens");
    ASSERT_EQ(ownAlliance().name, "Ash Wardens");
    EXPECT_TRUE(nameShown()) << "also if it is open";
}

TEST_F(AllianceMembers, AReplacedLeaderLosesHisActions) {
    ASSERT_NO_FATAL_FAILURE(foundWithRecruit());
    tapNode(find<AllianceInfoMemberCell>());
    EXPECT_TRUE(label(lang(texts::expelMember)));
    // Names another leader but gives no new rank for the player. The client must conclude from the
    // leader's id that the player no longer leads, and must take back the actions of the open
    // dialog.
    DseAlliancePush newLeader;
    newLeader.set_type(op::allianceNews::NewLeader);
    newLeader.mutable_alliance()->mutable_aln()->set_leaderid("other");
    servers.game().push(newLeader);
    EXPECT_TRUE(eventually([] { return !label(lang(texts::expelMember)); }));
    EXPECT_EQ(ownAlliance().rank, RANK_RECRUIT);
}

TEST_F(AllianceMembers, NothingStaysOfADissolvedAlliance) {
    ASSERT_NO_FATAL_FAILURE(foundWithRecruit());
    tapNode(find<AllianceInfoMemberCell>());
    // The promotion leaves a line in the alliance's chat. Without it, the check for an empty chat
    // at the end could succeed although nothing had been cleared.
    choose(texts::promoteMember);
    confirmAndWait();
    // Leaves the question unanswered on purpose: when the alliance is dissolved, this dialog has
    // to go together with the pages, so that one popup remains in total.
    choose(texts::expelMember);
    DseAlliancePush dissolved;
    dissolved.set_type(op::allianceNews::Dissolved);
    servers.game().push(dissolved);
    ASSERT_TRUE(eventually([] { return !data()->playerInfo.isInAlliance(); }));
    EXPECT_EQ(question(), lang(texts::allianceDisbanded));
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 1) << "only the notice is open";
    EXPECT_TRUE(chat()->allianceChats.empty());
    EXPECT_EQ(ownAlliance().rank, 0);
}

TEST_F(AllianceMembers, AnUnreportedChangeOfAllianceIsDetected) {
    const auto reconnect = [this] {
        // Reset by hand, because it is still true from the first login and the wait below would
        // otherwise end at once, before the new connection is ready.
        data()->isInitFinish = false;
        NetManager::getInstance()->ReConnect();
        ASSERT_TRUE(eventually([] { return data()->isInitFinish; }));
    };
    const auto news = [] { request::allianceState(); };
    // Combines two ways of finding out with two results, no alliance and a different one. Both
    // lead through different code in the client but must leave nothing of the old alliance.
    const struct {
        const char *how, *next;
        std::function<void()> findOut;
    } cases[] = {{"news", "", news}, {"news", lostBanner, news}, {"reconnect", "", reconnect}, {"reconnect", lostBanner, reconnect}};
    AllianceManager* manager = alliances();
    // The result type is written out because a plain lambda would return a copy, and the
    // assignment below needs the item itself. The client must know at least one item.
    const auto stock = []() -> int& { return items()->items.begin()->second.allianceStock; };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.how) + " " + each.next);
        moveUnnoticed(ironOath);
        request::allianceState();
        settle();
        ASSERT_EQ(data()->playerInfo.getAllianceId(), ironOath);
        // Plants three traces of the old alliance, a title, an applicant and a stock of goods,
        // that would stay if the client replaced merely the id. They are set after the state has
        // settled, so that no answer overwrites them.
        ownAlliance().rankNames[0] = "Squire";
        manager->applicants["n2"] = adopt(new PlayerInfo);
        stock() = 3;

        open(AllianceFunView::create());
        moveUnnoticed(each.next);
        each.findOut();
        settle();
        // Asked of the reconnection alone; after news, the first part is true and the pages may
        // stay open.
        EXPECT_TRUE(std::string(each.how) == "news" || !popups()->getCurrentPopupView()) << "the screens of the old alliance close";
        EXPECT_EQ(ownAlliance().uid, each.next);
        EXPECT_EQ(text::toInt(data()->playerInfo.getAllianceId()), text::toInt(each.next));
        EXPECT_EQ(ownAlliance().rankNames[0], "");
        EXPECT_TRUE(manager->applicants.empty());
        EXPECT_EQ(stock(), 0);
    }
}

TEST_F(AllianceMembers, LeavesEvenWhenTheMenuClosesAtOnce) {
    join(ironOath);
    open(AllianceFunView::create());
    press(texts::leaveAlliance);
    // Confirms without waiting, so the menu is closed while the request to leave is still under
    // way. Leaving must not depend on the page that asked for it.
    confirm();
    popups()->removeAllPopupView();
    seconds(1);
    settle();
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
}

TEST_F(AllianceMembers, ALongLeaderNameLeavesRoomForTheTitle) {
    join(ironOath);
    // Uses a wide letter to make the texts as broad as possible, so that an overlap shows.
    const std::string title(10, 'W'), longName(16, 'W');
    ownAlliance().rankNames[RANK_LEADER - 1] = title;
    const auto edge = [](const std::string& text, bool isLeft) {
        const auto* shown = dynamic_cast<CCLabelZD*>(label(text));
        // An ASSERT cannot stand here because the lambda returns a number. The failure is recorded
        // and 0 is returned for the missing label.
        EXPECT_TRUE(shown) << text;
        const Rect box = shown ? shown->boundingBox() : Rect();
        return shown ? shown->convertToWorldSpace({isLeft ? box.getMinX() : box.getMaxX(), 0}).x : 0;
    };
    // The leader's name is changed on the server, so that the pages still show it after they have
    // fetched the members. The title is set in the client's data.
    servers.game().changeRealm([&](server::Realm& realm) {
        for (ExLiteUser& member : *server::alliances::find(realm, text::toInt(ironOath))->mutable_members())
            if (member.alliancerank() == RANK_LEADER) member.set_nickname(longName);
    });
    open(AllianceInfoPopupView::create(&ownAlliance()));
    EXPECT_GT(edge(longName, true), edge(title, false));
    open(CheckAllianceInfoView::create(&ownAlliance()));
    EXPECT_GT(edge(longName, true), edge(title, false));

    AllianceInfoMember member = AllianceInfoMember::listed(rowOf({{"uid", "other"}, {"name", longName}, {"rank", int{RANK_LEADER}}}));
    popups()->addPopupView(AllianceManagerFunView::create(&member, {}, false));
    const SpriteFrame* frame = CCLoadSprite::getSF(allianceScreens::rankBadge(RANK_LEADER));
    auto* badge = find<Sprite>([frame](Sprite* each) { return each->getSpriteFrame() == frame; });
    ASSERT_TRUE(badge);
    // The name must begin to the right of the badge. Its right edge is its centre plus half its
    // width: a badge of width 40 centred at 100 ends at 120.
    EXPECT_GT(edge(longName, true), middleOf(badge).x + badge->getContentSize().width / 2) << "a member's rank stays readable";
}

TEST_F(AllianceMembers, ALongNameStaysOnItsPlate) {
    found();
    request::renameAlliance(std::string(12, 'W'), 200);
    request::changeAllianceAbbreviation("WWWW", 0);
    settle();
    const auto width = [this](PopupBaseView* page) {
        open(page);
        const auto* name = dynamic_cast<TextNode*>(label("(WWWW) " + ownAlliance().name));
        // A missing label gives 0, which then fails the lower limit below, so the test cannot pass
        // without having measured a name.
        return name ? name->getTextSize().width : 0;
    };
    // The name must be narrower than the plate but wider than half of it, that is between 178 and
    // 356. The lower limit also rejects a name that has been shrunk far more than needed.
    constexpr float plate = 356;
    for (const float shown : {width(AllianceInfoPopupView::create(&ownAlliance())), width(CheckAllianceInfoView::create(&ownAlliance()))}) {
        EXPECT_GT(shown, plate / 2);
        EXPECT_LT(shown, plate);
    }
}

TEST_F(AllianceMembers, TradingAsksForAnEmbassyBeforeResourcesAreChosen) {
    join(ironOath);
    // The loop has no step of its own: erase returns the entry after the removed one, and
    // std::next moves on otherwise. Stepping on from an erased entry would be invalid.
    for (auto building = data()->buildingList.begin(); building != data()->buildingList.end();)
        building = building->second.type == FUN_BUILD_EMBASSY ? data()->buildingList.erase(building) : std::next(building);
    allianceScreens::openMembers(ironOath);
    tapText(ownAlliance().leaderName);
    press(texts::sendAid);
    EXPECT_TRUE(dynamic_cast<AllianceInfoMembersView*>(popups()->getCurrentPopupView())) << "no page for resources has opened";
}

TEST_F(AllianceMembers, AMoveInvitationListsTheOwnAllianceOnly) {
    join(ironOath);
    open(AllianceInfoMembersView::create(ironOath, false, AllianceInfoMembersView::PickForMove));
    const int veterans = groupSize(texts::knights);
    // Lets the members of another alliance arrive while the page is open. The page must ignore
    // them, which shows in an unchanged number of knights and in the leader who can still be
    // tapped.
    request::allianceMembers(lostBanner);
    settle();
    EXPECT_EQ(groupSize(texts::knights), veterans);
    tapText(ownAlliance().leaderName);
    EXPECT_EQ(question(), lang(texts::askToInviteToMove));
}

TEST_F(AllianceMembers, TheMarketAndTheKingsSearchAreFilled) {
    join(ironOath);
    open(AllianceMarketView::create());
    // The number depends on the lords in the server's realm and has to be adapted if lords are
    // added there.
    EXPECT_TRUE(eventually([] { return rows() == 18; })) << "the list has all lords except the player";
    open(AllianceInviteView::create(0, PickPurpose::MailRecipient, "", ""));
    type(ownAlliance().leaderName);
    tap({588, 736});
    // Marks the moment when the result of the search has replaced the longer list. An empty list
    // would satisfy it as well, so the next line demands a row.
    EXPECT_TRUE(eventually([] { return rows() < 10; }));
    EXPECT_TRUE(find<AllianceUserCell>());
}

TEST_F(AllianceMembers, ShowsHowLongAgoAMemberWasSeen) {
    // Times are rounded down but not below one minute: 59 seconds give 1m, 150 / 60 = 2.5 gives
    // 2m, and 200000 / 86400 = 2.3 gives 2d.
    for (const auto& [elapsed, text] : {std::pair{59, "1m ago"}, {150, "2m ago"}, {7200, "2h ago"}, {200000, "2d ago"}})
        EXPECT_EQ(AllianceInfoMemberCell::lastSeenText(now() - elapsed), text);

    join(ironOath);
    allianceScreens::openMembers(ironOath);
    press(texts::recruits);
    ASSERT_TRUE(find<AllianceInfoMemberCell>());
    AllianceInfoMember member;
    member.allianceId = ironOath;
    member.offLineTime = now() - 150;
    find<AllianceInfoMemberCell>()->setData(&member);
    EXPECT_TRUE(label("2m ago"));
    // 150 + 180 = 330 seconds are 5.5 minutes. The 11 seconds that follow give the cell time to
    // renew its text, and 341 seconds still read as 5m.
    clock::advance(180);
    seconds(11);
    EXPECT_TRUE(label("5m ago")) << "the open list updates the time";
}

TEST_F(AllianceMembers, RenamesOnlyToAFreeNameAndRetagsFreeOnce) {
    found();
    const auto gold = player().gold;
    open(UpdateAllianceInfoView::create(-1));
    press(texts::allianceName);
    // The first name is too short, and the second is taken although the case of its letters
    // differs. Pressing the button anyway must send nothing, which the count of requests confirms
    // further down.
    for (const auto& [name, verdict] : {std::pair{"Oak", texts::allianceNameNeedsLetters}, {"iron oath", texts::nameIsTaken}}) {
        type(name);
        EXPECT_TRUE(label(lang(verdict))) << name;
        press(texts::change);
    }
    // Refuses the check of the name, not the change. The client then does not know whether the
    // name is free, so the button must not send a change either.
    servers.game().refuseNext("DceAllianceOpt", 1304, op::alliance::CheckName);
    type("Ash Wardens");
    confirmAndWait();
    press(texts::change);
    EXPECT_EQ(servers.game().requestCount("DceAllianceOpt", 16), 0);
    type("Elm Wardens");
    servers.game().refuseNext("DceAllianceOpt", 1304, 16);
    press(texts::change);
    confirmAndWait();
    // After the refused change the old name stands and the typed one is still in its field, so
    // pressing the button once more repeats the attempt, this time with success.
    EXPECT_EQ(ownAlliance().name, "Oak Wardens");
    press(texts::change);
    press(texts::allianceTag);
    type("ELMS");
    press(texts::freeOfCharge);
    EXPECT_EQ(ownAlliance().name, "Elm Wardens");
    EXPECT_EQ(ownAlliance().abbr, "ELMS");
    // Exactly one price of 200 is missing: the refused renaming cost nothing, and the first change
    // of the tag was free.
    EXPECT_EQ(data()->playerInfo.gold, gold - 200);
    EXPECT_TRUE(label("200")) << "the next tag has a price";
}

TEST_F(AllianceMembers, TheLongestIntroductionFitsItsPage) {
    constexpr int longest = 199;
    found();
    ownAlliance().intro.clear();
    // Appends the character 199 times, because it takes several bytes and the constructor that
    // repeats a single char cannot produce it. It is a wide one, so the text needs as much room as
    // possible.
    for (int i = 0; i < longest; ++i) ownAlliance().intro += "\u57ce";
    open(UpdateAllianceInfoView::create(0));
    auto* shown = dynamic_cast<Label*>(label(ownAlliance().intro));
    ASSERT_TRUE(shown);
    const Size room = shown->getContentSize();
    // A height of 0 lets the label grow to what its text needs, while the width stays the same and
    // the lines break as before. The room must be read first, since this call replaces it.
    shown->setDimensions({room.width, 0});
    EXPECT_LE(shown->getContentSize().height, room.height);
}

TEST_F(AllianceMembers, ChangesIntroductionRecruitingLanguageAndTitles) {
    found();
    open(UpdateAllianceInfoView::create(0));
    press(texts::edit);
    type("Roots run deep.");
    // The first save is refused and its notice confirmed. The typed text must survive this, since
    // the second save sends it without typing it again.
    servers.game().refuseNext("DceAllianceOpt", 1304, 16);
    press(texts::save);
    confirmAndWait();
    press(texts::save);
    EXPECT_EQ(ownAlliance().intro, "Roots run deep.");

    press(texts::openRecruiting);
    // Reads the switch from the picture of its knob, so it tests what the player sees and not the
    // value in ownAlliance().
    const auto isOpenToAll = [] {
        const SpriteFrame* knob = CCLoadSprite::getSF("shezhi_yuan2.png");
        return find<Sprite>([knob](Sprite* each) { return each->getSpriteFrame() == knob; }) != nullptr;
    };
    EXPECT_TRUE(isOpenToAll()) << "the server lets anybody join a new alliance";
    tap({282, 434});
    settle();
    EXPECT_FALSE(isOpenToAll());
    EXPECT_EQ(ownAlliance().recruit, 0);

    press(texts::allianceLanguage);
    press(texts::french);
    EXPECT_EQ(ownAlliance().language, "fr");

    press(texts::rankTitles);
    // Each pass starts from the title kept by the one before, so the order matters: "El" is too
    // short and leaves the title empty, "Großmütter" is too long and leaves "Elder", and "Großmut"
    // replaces it.
    for (const auto& [title, kept] : {std::pair{"El", ""}, {"Elder", "Elder"}, {"Großmütter", "Elder"}, {"Großmut", "Großmut"}}) {
        type(title);
        press(texts::change);
        // Titles are stored by rank minus one, so index 4 belongs to rank 5, the leader.
        EXPECT_EQ(ownAlliance().rankNames[4], kept);
    }
    EXPECT_TRUE(label("Großmut"));
    // A rank without a title of its own keeps its usual name.
    EXPECT_TRUE(label(lang(texts::recruits)));
    allianceScreens::openHome();
    settle();
    EXPECT_TRUE(label("Großmut"));
    press(texts::members);
    EXPECT_TRUE(label("Großmut"));
}

TEST_F(AllianceMembers, ATypedIntroductionOutlivesItsPageAndAPromotion) {
    found();
    const std::string text = "Roots run deep.";
    // Opens the page afresh and returns its text field. Whatever the field then holds comes from a
    // kept draft or, without one, from the alliance's present introduction.
    const auto write = [this] {
        open(UpdateAllianceInfoView::create(0));
        press(texts::edit);
        return find<EditBox>();
    };
    write()->setText(text);
    // Close all pages, as the game does after a visit to another app.
    popups()->removeAllPopupView();
    EXPECT_EQ(write()->getText(), text);

    // A change of rank rebuilds the open page, with a new text field in place of the old one. The
    // field is therefore looked up again in each pass, and the draft must be in it.
    for (const int rank : {RANK_OFFICER, RANK_LEADER}) {
        ownAlliance().rank = rank;
        seconds(0.3f);
        ASSERT_TRUE(find<EditBox>()) << rank;
        EXPECT_EQ(find<EditBox>()->getText(), text);
    }
    press(texts::save);
    EXPECT_EQ(ownAlliance().intro, text);
    popups()->removeAllPopupView();
    // The text saved before must no longer count as a draft. Changing the introduction afterwards
    // tells the two apart, because the field has to show the new one.
    ownAlliance().intro = "As another officer has put it.";
    EXPECT_EQ(write()->getText(), ownAlliance().intro);
}

TEST_F(AllianceMembers, ASavedAnnouncementIsNoDraft) {
    constexpr double late = 5;
    const std::string text = "We march at noon.";
    found();
    const auto write = [this] {
        popups()->addPopupView(AllianceEditAnnounceView::create(ownAlliance().announce, true));
        settle();
        tap({320, 441});
        return find<InputFieldMultiLine>();
    };
    write()->setText(text);
    servers.game().answerLate("DceAllianceOpt", late, op::alliance::ChangeSettings);
    press(texts::save);
    popups()->removeAllPopupView();
    // The answer comes after the page has closed, so discarding the draft must not depend on the
    // page still being there.
    engine::clock::advance(late);
    ASSERT_TRUE(eventually([&] { return ownAlliance().announce == text; }));
    ownAlliance().announce = "As another officer has put it.";
    EXPECT_EQ(write()->getText(), ownAlliance().announce);
}

TEST_F(AllianceMembers, AfterALostAnswerTheSettingsMatchTheServer) {
    found();
    open(UpdateAllianceInfoView::create(-1));
    // Remembered before anything changes, because both the place to tap and the expected knob are
    // the opposite of the state at the start.
    const bool wasOpen = ownAlliance().recruit;
    const struct {
        const char* heading;
        std::function<void()> change;
        std::function<bool()> isShown;
    } settings[] = {
        {texts::openRecruiting,
         [&] {
             tap({wasOpen ? 282.0f : 362.0f, 434});
         },
         [&] {
             const SpriteFrame* knob = CCLoadSprite::getSF(wasOpen ? "shezhi_yuan1.png" : "shezhi_yuan2.png");
             return find<Sprite>([knob](Sprite* each) { return each->getSpriteFrame() == knob; }) != nullptr;
         }},
        {texts::allianceTag,
         [&] {
             type("ELMS");
             press(texts::freeOfCharge);
         },
         [] { return label("200") && !label(lang(texts::freeOfCharge)); }},
        {texts::allianceLanguage, [&] { press(texts::french); }, [] { return isMarked(texts::french); }},
    };
    for (const auto& [heading, change, isShown] : settings) {
        SCOPED_TRACE(lang(heading));
        press(heading);
        // The connection ends where the answer should come. The client cannot know whether its
        // change was made, so the page has to take the value from the server after the new login.
        servers.game().closeInsteadOfAnswering("DceAllianceOpt", op::alliance::ChangeSettings);
        change();
        logInAgain();
        seconds(0.6f);
        settle();
        EXPECT_TRUE(isShown());
    }
}

TEST_F(AllianceMembers, ASlowAnswerDoesNotResetASetting) {
    constexpr double late = 10;
    const auto answerLate = [this] { servers.game().answerLate("DceAllianceOpt", late, op::alliance::ChangeSettings); };
    const auto arrive = [this] {
        clock::advance(late);
        settle();
    };
    found();
    open(AllianceFunView::create());
    press(texts::allianceSettingsButton);
    // Leaves the page and taps the button that opens it again. Then lets the delayed reply arrive, and taps once more if the page is still
    // closed.
    const auto leaveAndReturn = [&](const char* heading) {
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        seconds(0.6f);
        // Two attempts, before and after the delayed answer. If the page opens at once, the second
        // pass lets the answer arrive and finds the heading there; if the button waits for the
        // answer, the second pass opens the page.
        for (const bool isAnswered : {false, true}) {
            if (isAnswered) arrive();
            if (label(lang(heading))) continue;
            press(texts::allianceSettingsButton);
            if (label(lang(heading))) press(heading);
        }
    };
    press(texts::introductionSetting);
    press(texts::edit);
    type("Roots run deep.");
    answerLate();
    press(texts::save);
    // Starts editing again while the save is unanswered, so leaving the page at this point must
    // neither lose the saved text nor bring back the older one.
    press(texts::edit);
    leaveAndReturn(texts::introductionSetting);
    EXPECT_TRUE(label("Roots run deep."));
    press(texts::edit);
    EXPECT_EQ(find<EditBox>()->getText(), "Roots run deep.");

    press(texts::allianceLanguage);
    answerLate();
    press(texts::french);
    leaveAndReturn(texts::allianceLanguage);
    EXPECT_TRUE(isMarked(texts::french));

    PopupBaseView* page = popups()->getCurrentPopupView();
    const auto fold = [this] { press(texts::openRecruiting); };
    fold();
    answerLate();
    tap({ownAlliance().recruit ? 282.0f : 362.0f, 434});
    // Folds and unfolds the section while the answer is under way, so the switch is drawn anew
    // from a setting that is not yet confirmed.
    fold();
    fold();
    arrive();
    // The positions with the answer in place are compared with those after another folding. If the
    // page had gone back to the old setting for a while, or kept a wrong one, the two would
    // differ.
    const std::vector<float> shown = places(page);
    fold();
    fold();
    EXPECT_EQ(places(page), shown);

    press(texts::rankTitles);
    type("Elder");
    answerLate();
    press(texts::change);
    // Takes the field of another title than the one just sent. The answer for the first title must
    // leave this half-typed text alone.
    EditBox* other = allShown<EditBox>(page).front();
    tap(other);
    TextInput::shared()->insertText("Sage");
    const std::string typed = other->getText();
    arrive();
    EXPECT_EQ(ownAlliance().rankNames[4], "Elder");
    EXPECT_EQ(other->getText(), typed);
}

TEST_F(AllianceMembers, ADoubleTapOnAHeadingChangesNoSetting) {
    found();
    open(UpdateAllianceInfoView::create(-1));
    // The second tap hits the same point after the first has made the heading react. It must not
    // choose a language that has moved there in the meantime.
    doubleTap(middleOf(label(lang(texts::allianceLanguage))));
    EXPECT_EQ(servers.game().requestCount("DceAllianceOpt", op::alliance::ChangeSettings), 0);
}

TEST_F(AllianceMembers, ASwitchReturnsWhenADialogInterruptsItsDrag) {
    found();
    PopupBaseView* page = UpdateAllianceInfoView::create(1);
    open(page);
    const std::vector<float> before = places(page);
    touchDown({320, 434});
    touchMove({ownAlliance().recruit ? 285.0f : 355.0f, 434});
    // Makes sure that the knob has really left its place; otherwise the final comparison would
    // succeed without any return.
    ASSERT_NE(places(page), before);
    YesNoDialog::showYesDialog("");
    seconds(0.6f);
    // The finger lifts after the dialog has appeared, so the switch may not get the end of its
    // touch and has to return by itself.
    touchUp({320, 434});
    EXPECT_EQ(places(page), before);
}

TEST_F(AllianceMembers, BuysTheFlagThatTheCarouselShows) {
    found();
    popups()->addPopupView(AllianceCheckView::create());
    seconds(1);
    // Moves the carousel on before buying, so the purchase must follow the flag in the middle and
    // not the one shown at the start.
    drag({400, 520}, {320, 520});
    seconds(1);
    press(texts::change);
    EXPECT_EQ(ownAlliance().icon, "Blood");
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
}

TEST_F(AllianceMembers, LiftsABlockAndPostsOnTheBoard) {
    found();
    request::blockOnBoard(server::neighbours(1).front());
    open(AllianceUnlockView::create());
    EXPECT_EQ(rows(), 1);
    press(texts::blockedAlliancesTab);
    EXPECT_TRUE(label(lang(texts::noAllianceIsBlocked)));
    press(texts::blockedPlayersTab);
    press(texts::unblock);
    // Opened again so that the empty list reflects the block lifted on the server and not just a
    // row removed from the old page.
    open(AllianceUnlockView::create());
    EXPECT_EQ(rows(), 0);

    AllianceCommentView* board = AllianceCommentView::create(ownAlliance().uid);
    open(board);
    board->sendMessage("Welcome");
    // Sent directly after the first message, which is too early, so it must be dropped: one note
    // is expected.
    board->sendMessage("Too soon");
    settle();
    ASSERT_EQ(chat()->boardChats.size(), 1u);
    // A copy, because opening the board again reloads the list and a reference into it could
    // become invalid. The copy is then compared with the note as the server lists it.
    const ChatInfo posted = chat()->boardChats[0];
    EXPECT_EQ(posted.msg, "Welcome");
    open(AllianceCommentView::create(ownAlliance().uid));
    ASSERT_EQ(chat()->boardChats.size(), 1u);
    const ChatInfo& listed = chat()->boardChats[0];
    EXPECT_EQ(std::tie(posted.senderPic, posted.sourceType), std::tie(listed.senderPic, listed.sourceType));
}

TEST_F(AllianceMembers, ANoteKeepsThePortraitIfItsWriterJoinsLater) {
    std::string other;
    servers.game().changeRealm([&](server::Realm& realm) { other = std::to_string(realm.of<kept::Alliances>().all(0).id()); });
    const auto openBoard = [&] {
        AllianceCommentView* board = AllianceCommentView::create(other);
        open(board);
        return board;
    };
    openBoard()->sendMessage("May I join?");
    settle();
    // Kept by value from the time when the writer had no alliance. After founding one, the
    // reloaded note must still show this portrait and not pass for one written from within an
    // alliance.
    const std::string portrait = chat()->boardChats.back().senderPic;
    found();
    openBoard();
    EXPECT_EQ(chat()->boardChats.back().senderPic, portrait);
    EXPECT_NE(chat()->boardChats.back().sourceType, ChatInfo::inAlliancesName);
}

TEST_F(AllianceMembers, PlayersBlockedOnTheBoardCanBeUnblocked) {
    found();
    const std::string writer = server::neighbours(1).front();
    // Replaces the board by a single line, so that index 0, which is passed to the menu below,
    // surely means the blocked writer.
    chat()->boardChats = {ChatInfo(rowOf({{"senderUid", writer}, {"name", "Edda"}}))};
    request::blockOnBoard(writer);
    popups()->addPopupView(ChatFunView::create(0, ChatInfo::Board, Point(300, 400)));
    settle();
    press(texts::unblock);
    open(AllianceUnlockView::create());
    EXPECT_EQ(rows(), 0);
}

TEST_F(AllianceMembers, FindsAnAllianceAndJoinsIt) {
    // Hides the fixture's text of the same name, since the server's find needs a number. Being
    // constexpr, both values can be used in the lambda below without a capture.
    constexpr int ironOath = 100001, secondDeathFlag = 9;
    servers.game().changeRealm(
        [](server::Realm& realm) { server::alliances::find(realm, ironOath)->mutable_base()->set_icon(secondDeathFlag); });
    open(SearchView::create());
    type("ir");
    press(texts::startSearch);
    EXPECT_EQ(question(), lang(texts::playerNameTooShort, "3"));
    confirmAndWait();
    // The search starts with players, and none is found by this name. The same text succeeds after
    // the switch to alliances, without being typed again.
    type("iron");
    press(texts::startSearch);
    EXPECT_TRUE(label(lang(texts::noPlayerFound)));
    press(texts::allianceCaption);
    press(texts::startSearch);
    EXPECT_TRUE(label(lang(texts::noMoreResults)));
    // The refusal must leave neither the end mark of a full result nor the text for an empty one.
    // The earlier search for "iron" is then repeated to see that its old result is not taken for
    // still present.
    servers.game().refuseNext("search.alliance", 111);
    type("oath");
    press(texts::startSearch);
    EXPECT_FALSE(label(lang(texts::noMoreResults)));
    EXPECT_FALSE(label(lang(texts::noAllianceFound))) << "a refused search does not show the text for an empty result";
    type("iron");
    press(texts::startSearch);
    EXPECT_TRUE(label(lang(texts::noMoreResults))) << "the list is requested again, because the refused search emptied it";
    tapText("(IRO) Iron Oath");
    EXPECT_TRUE(label(lang(texts::english))) << "the alliance's page shows the language that the list showed";
    const auto* flag = dynamic_cast<Sprite*>(find<AllianceFlagPar>()->getChildByTag(AllianceFlagPar::pictureTag));
    EXPECT_EQ(flag->getSpriteFrame(), CCLoadSprite::getSF("Death.png"));
    // Puts an attack that arrives in an hour into the client's watchtower. While it is listed, the
    // button must not lead to a membership; once the list is cleared, the same button does.
    EnemyInfo& attack = watchtower()->enemies.emplace_back();
    attack.type = MethodBattle;
    attack.setArrival(now() + 3600);
    press(texts::joinAllianceNow);
    EXPECT_FALSE(data()->playerInfo.isInAlliance()) << "players under attack cannot join";
    watchtower()->enemies.clear();
    press(texts::joinAllianceNow);
    EXPECT_TRUE(isHome());
}

}
}

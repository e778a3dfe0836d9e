/*
 * Runs the client against the test's own servers and checks mail reports from outside: tests tap,
 * drag or deliver mails, then compare the texts and popups on show and, where it matters, the
 * server's copy of the mail. Tests of the whole path get a report through openFirst, which loads a
 * page of the inbox and puts a MailContentView on top. The helpers then work on whatever popup is
 * on top, so the order of taps and popups matters. Tests of a single layout skip the servers, take
 * a mail from sampleReports, change its fields and read the texts of a freshly created view.
 */
#include <gmock/gmock.h>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/mail/MailCell.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/reading/MailReadPopUpView.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/ExplorePopUpView.h"
#include "Classes/view/popup/mail/reports/OccupyMailPopUpView.h"
#include "Classes/view/popup/mail/reports/battle/BattleReportCells.h"
#include "Classes/view/popup/mail/reports/battle/BattleReportMailPopUpView.h"
#include "Classes/view/popup/mail/reports/battle/MailBattleDetailView.h"
#include "Classes/view/popup/mail/reports/content/MailContentCell.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/reports/content/MailFightDetailView.h"
#include "Classes/view/popup/mail/reports/content/MailTitleCell.h"
#include "Classes/view/popup/mail/reports/scout/DetectMailPopUpView.h"
#include "player/samples/sampleReports.h"
#include "server/mail/Mail.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"
#include "tests/support/deliverMail.h"

namespace game {

namespace {
using testing::Contains;
using testing::Not;

// Walks the tree depth first, so the texts come in the order of the children. A hidden node drops
// its whole subtree, while a label ends the descent and its own children are not visited. Only the
// node and what lies below it are tested for visibility, so a view that was never added to a scene
// can be read too.
void collectTexts(Node* node, std::vector<std::string>& texts) {
    if (!node->isVisible()) return;
    if (auto* label = dynamic_cast<TextNode*>(node)) return texts.push_back(label->getString());
    for (Node* child : node->getChildren()) collectTexts(child, texts);
}

std::vector<std::string> textsOf(Node* node) {
    std::vector<std::string> texts;
    collectTexts(node, texts);
    return texts;
}

// The helpers that tap or deliver end with rest(), so a test can look at the outcome right after
// the call.
struct Reports : PlayStage {
    // The buttons of a report's title bar, identified by their x position
    enum Place { ShareButton = 448, SaveButton = 520, DeleteButton = 592 };

    // A fatal failure here keeps the test body from running, so the tests can take the city for
    // granted.
    void SetUp() override { ASSERT_TRUE(enterCity()); }
    static MailController* box() { return mailbox(); }
    static PopupBaseView* top() { return popups()->getCurrentPopupView(); }
    // Gives null when the top popup is of another kind, which is why tests assert it before they
    // use the mail. The result changes when the reader leafs on, so a test that needs the old mail
    // has to keep its own uid or Ref.
    static MailInfo* shown() {
        auto* view = dynamic_cast<MailContentView*>(top());
        return view ? view->getMailInfo() : nullptr;
    }
    /// Returns whether the open report's arrow to the previous mail is enabled.
    static bool hasPrevious() {
        // The arrow is recognized by its x position alone. A missing or hidden arrow counts as no
        // previous mail, just like a disabled one.
        constexpr float arrowX = 100;
        const Button* arrow = findShown<Button>(top(), [](Button* button) { return button->getPositionX() == arrowX; });
        return arrow && arrow->isEnabled();
    }
    void rest() {
        settle();
        seconds(0.7f);
    }
    // Searches only the top popup and compares the position exactly, so the report must not be
    // covered and the Place values must follow the layout of the title bar.
    void press(Place place) {
        tap(findShown<Button>(top(), [place](Button* button) { return button->getPositionX() == place; }));
        rest();
    }
    // The fight is stamped with the moment of the call. A test that tells two hunts apart by time
    // has to let time pass between two calls.
    void deliverHunt(int monster) {
        ExMail mail;
        mail.set_type(server::MonsterFights);
        ExMail4MonsterContent& fight = *mail.mutable_monstermail()->add_content();
        fight.set_time(now());
        fight.set_win(1);
        fight.mutable_monrst()->set_monsterid(monster);
        server::deliverMail(servers, mail);
        rest();
    }
    /// Opens the first fitting mail of this page, as a tap on its row in the inbox would.
    void openFirst(MailPage page, const std::function<bool(MailInfo*)>& fits) {
        // The order matters: the page is reloaded, its list is taken, every mail on it is read,
        // and only then are the mails compared. If none fits, no popup is added, and the caller
        // notices it by asserting shown().
        tap(hud()->m_mailBG);
        rest();
        box()->reloadMailMore(ReloadMailList, 0, 0, page);
        rest();
        // The Ref keeps the array alive over the frames that pass in the rest() below, where an
        // autoreleased object would otherwise be freed.
        const Ref<Array> uids = box()->getMailListByPageType(page);
        // All mails are read before the first is judged, because a filter may ask for details such
        // as ifWin, ifAttack or a reward.
        for (int i = 0; i < countOf(uids); ++i) box()->readMailFromServer(uids->stringAt(i));
        rest();
        for (int i = 0; i < countOf(uids); ++i) {
            MailInfo* mail = box()->find(uids->stringAt(i));
            if (!fits(mail)) continue;
            box()->copyMailListByPageType(mail->type);
            popups()->addPopupInViewWithAnim(MailContentView::create(mail));
            return rest();
        }
    }
};

TEST_F(Reports, ABattleIsReadSavedLeafedThroughAndDeleted) {
    // The expected texts below belong to an attack that was won, so any other battle would fail
    // for the wrong reason.
    openFirst(ReportPage, [](MailInfo* mail) { return mail->type == MailInfo::Battle && mail->ifWin && mail->ifAttack; });
    ASSERT_TRUE(shown());
    const std::string uid = shown()->uid;
    // The client finds mails by their uid as a string, the server's player by the same id as a
    // number.
    const int id = text::toInt(uid);
    EXPECT_THAT(textsOf(top()), testing::IsSupersetOf({lang(texts::cityStormed), std::string("4.2K"), std::string("+15%")}));
    EXPECT_EQ(player().mails.at(id).unread(), 0);

    // Saving locks the mail on the server, and a locked mail must not even lead to the question
    // whether to delete it. The second press on the save button lifts the lock again, otherwise
    // the deletion further down could not begin.
    press(SaveButton);
    EXPECT_TRUE(player().mails.at(id).haslock());
    press(DeleteButton);
    EXPECT_FALSE(dialog());
    press(SaveButton);

    drag(Point(500, 400), Point(200, 400));
    rest();
    EXPECT_EQ(shown()->uid, uid) << "a drag over less than half the window turns no page";
    // A drag to the left leads to the next mail, one to the right back to the previous. These 500
    // points are enough to turn the page, where the 300 points above were not.
    drag(Point(600, 400), Point(100, 400));
    rest();
    ASSERT_NE(shown()->uid, uid);
    EXPECT_TRUE(shown()->contentFetched);
    drag(Point(100, 400), Point(600, 400));
    rest();
    ASSERT_EQ(shown()->uid, uid);

    // The player may have saved the mail while the dialog was open. Then it must not be deleted.
    for (const bool isSaved : {true, false}) {
        press(DeleteButton);
        ASSERT_TRUE(dialog());
        // Changes the client's mail behind the open dialog, after the check made on the delete
        // button has already passed. In the first round the mail must survive the confirmation, in
        // the second it must be gone.
        box()->find(uid)->save = isSaved;
        dialog()->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        rest();
        ASSERT_EQ(box()->find(uid) != nullptr, isSaved);
        // Without this the delete button would open no dialog in the second round.
        if (isSaved) box()->find(uid)->save = 0;
    }
    EXPECT_FALSE(player().mails.count(id));
    EXPECT_TRUE(dynamic_cast<MailPopUpView*>(top()));
}

TEST_F(Reports, LeafingSkipsMailsWithAViewOfTheirOwn) {
    openFirst(ReportPage, [](MailInfo* mail) { return mail->type == MailInfo::Battle; });
    // With mails A, B and C in a row and A open, B is turned into an exploration. One drag from A
    // must then show C. The target is looked up from B, after its type has changed, and compared
    // by pointer.
    MailInfo* passed = box()->ifHasOtherEmail(shown()->uid, false);
    passed->type = MailInfo::Exploration;
    const MailInfo* reached = box()->ifHasOtherEmail(passed->uid, false);
    drag(Point(600, 400), Point(100, 400));
    rest();
    EXPECT_EQ(shown(), reached);
}

TEST_F(Reports, ASharedReportOpensFromItsChatLine) {
    request::joinAlliance("100001");
    rest();
    openFirst(ReportPage, [](MailInfo* mail) { return mail->type == MailInfo::Scouting; });
    // The Ref keeps the player's own mail usable after all popups are removed, and its status is
    // needed until the end of the test.
    const Ref<MailInfo> own = shown();
    press(ShareButton);
    ChatController* chat = ChatController::getInstance();
    const auto& lines = chat->lines(ChatInfo::Alliance);
    const auto line = std::find_if(lines.begin(), lines.end(), [](const ChatInfo& each) { return each.post == ChatInfo::ScoutReport; });
    ASSERT_NE(line, lines.end());
    // The sharer and the id are copied out of the line, so the loop does not depend on the
    // iterator while time passes and the chat may change.
    const std::string sharer = line->senderUid;
    const int id = text::toInt(line->detectReportUid);

    // Chat lines about scouting and about battles open reports by different functions. Both must be able to open a scout report.
    for (const bool isScouts : {true, false}) {
        popups()->removeAllPopupView();
        // Opening the report has marked the mail as read. It is set back to unread in each round,
        // so that the last check can notice a change.
        own->status = 0;
        isScouts ? chat->viewDetectReport(sharer, id) : chat->viewBattleReport(sharer, id);
        rest();
        ASSERT_TRUE(shown());
        EXPECT_THAT(textsOf(top()), testing::IsSupersetOf({lang(texts::scoutingSucceeded), std::string("18.4K")}));
        EXPECT_FALSE(findShown<Button>(top(), [](Button*) { return true; })) << "a shared report has no buttons";
        EXPECT_TRUE(own->isUnread()) << "reading a shared report does not mark the player's own mail with this id as read";
    }
}

TEST_F(Reports, ASharedLineOpensTheSharedHunt) {
    // Both hunts are of the same mail type, and one report can hold several. The time of the chat
    // line therefore has to select the fight that was shared, even though a newer one has arrived
    // since.
    constexpr int first = 700001, second = 700002;
    request::joinAlliance("100001");
    rest();
    deliverHunt(first);
    openFirst(ReportPage, [](MailInfo* mail) { return mail->type == MailInfo::Monsters; });
    press(ShareButton);
    // Sets the two fights a minute apart. With equal times, the time passed to viewBattleReport
    // could not tell them apart.
    seconds(60);
    deliverHunt(second);
    ChatController* chat = ChatController::getInstance();
    // Copied by value, so later changes to the list of lines cannot affect it.
    const ChatInfo line = chat->lines(ChatInfo::Alliance).back();
    ASSERT_EQ(line.post, ChatInfo::BattleReport);
    popups()->removeAllPopupView();
    chat->viewBattleReport(line.senderUid, text::toInt(line.reportUid), line.time);
    rest();
    ASSERT_TRUE(shown());
    EXPECT_THAT(textsOf(top()), Contains(monsterTitle(CC_ITOA(first))));
    EXPECT_THAT(textsOf(top()), Not(Contains(monsterTitle(CC_ITOA(second)))));
}

TEST_F(Reports, LeafingReachesANewMail) {
    openFirst(ReportPage, [](MailInfo*) { return true; });
    const MailInfo* first = shown();
    ASSERT_TRUE(first);
    // The first mail of the page has nothing before it, so this drag must leave the report where
    // it is. The same drag after the delivery must lead to the new mail, which shows that the open
    // report notices what arrives.
    drag(Point(100, 400), Point(600, 400));
    rest();
    ASSERT_EQ(shown(), first);
    ExMail scouted;
    scouted.set_type(server::ScoutedReport);
    server::deliverMail(servers, scouted);
    rest();
    EXPECT_TRUE(hasPrevious());
    drag(Point(100, 400), Point(600, 400));
    rest();
    EXPECT_EQ(shown()->type, MailInfo::Scouted);
    EXPECT_TRUE(shown()->contentFetched);
}

TEST_F(Reports, LeafingReachesAMailThatCameWhileCovered) {
    openFirst(ReportPage, [](MailInfo*) { return true; });
    ASSERT_FALSE(hasPrevious());
    // Another popup covers the report while the mail arrives. The arrow has to be up to date once
    // the report is back on top, although it was not in front at the time of the delivery.
    popups()->addPopupInView(GeneralsPopupView::create());
    rest();
    ExMail scouted;
    scouted.set_type(server::ScoutedReport);
    server::deliverMail(servers, scouted);
    rest();
    popups()->goBackPopupView();
    rest();
    EXPECT_TRUE(hasPrevious());
}

TEST_F(Reports, AnOpenHuntShowsTheNextOne) {
    deliverHunt(700001);
    openFirst(ReportPage, [](MailInfo* mail) { return mail->type == MailInfo::Monsters; });
    ASSERT_TRUE(shown());
    // Looked up anew at each call, since the view may replace its cells when a hunt is added. A
    // pointer kept from before the delivery could be stale.
    const auto title = [] { return allShown<MailTitleCell>(top()).front(); };
    EXPECT_THAT(textsOf(title()), Contains(monsterTitle("700001")));
    // Compared as a difference, because the report may already hold other hunts besides the one
    // delivered here.
    const std::size_t before = allShown<MailContentCell>(top()).size();
    deliverHunt(700002);
    EXPECT_THAT(textsOf(title()), Contains(monsterTitle("700002")));
    EXPECT_EQ(allShown<MailContentCell>(top()).size(), before + 1);
    EXPECT_EQ(player().mails.at(text::toInt(shown()->uid)).unread(), 0) << "the new hunt is marked as read at once";
}

TEST_F(Reports, AnApplicationFollowsTheReadersRank) {
    request::joinAlliance("100001");
    rest();
    const Ref<MailInfo> mail = MailInfo::create();
    // The mail is built by hand and marked as fetched, so the view can be tested without a mail on
    // the server. Its power is left unset on purpose of the check below, which expects the line to
    // be left out rather than shown empty.
    mail->parse(rowOf({{"uid", "9000"}, {"type", static_cast<int>(MailInfo::AllianceApplication)}}));
    mail->contentFetched = true;
    mail->deal = 0;
    mail->applicantName = "Cy";
    popups()->addPopupInView(MailReadPopUpView::create(mail));
    EXPECT_TRUE(showsText(top(), "Cy"));
    EXPECT_FALSE(findText(top(), lang(texts::power))) << "the mail does not name the applicant's power";
    const auto canAccept = [] {
        return findShown<Button>(top(), [](Button* button) { return button->getCurrentTitle() == lang(texts::acceptRequest); }) != nullptr;
    };
    // The view stays open throughout. The button must appear when the rank rises to 4 and vanish
    // when it falls back to 3, so a button chosen once at creation would fail.
    for (const int rank : {3, 4, 3}) {
        data()->playerInfo.allianceInfo->rank = rank;
        seconds(0.7f);
        EXPECT_EQ(canAccept(), rank == 4);
    }
}

TEST_F(Reports, ATitleNamesWhoLedTheFight) {
    const std::string self = data()->playerInfo.uid;
    // The leader stands on the reader's side, and attacked decides whether he becomes atkUser or
    // defUser. For {"3", false} Ragnar attacks and Isolde defends, giving "Ragnar vs. Isolde". If
    // the leader's uid is the player's own, his name gives way to "You" in attack and "My city" in
    // defence.
    const struct {
        const char* leader;
        bool attacked;
        std::string title;
    } cases[] = {{self.c_str(), true, "You vs. Ragnar"},
                 {self.c_str(), false, "Ragnar vs. My city"},
                 {"3", true, "Isolde vs. Ragnar"},
                 {"3", false, "Ragnar vs. Isolde"}};
    for (const auto& each : cases) {
        MailInfo* mail = sampleReports::battle();
        Dictionary *leader = rowOf({{"uid", each.leader}, {"name", "Isolde"}}), *opponent = rowOf({{"uid", "2"}, {"name", "Ragnar"}});
        mail->ifAttack = each.attacked;
        mail->atkUser = each.attacked ? leader : opponent;
        mail->defUser = each.attacked ? opponent : leader;
        EXPECT_THAT(textsOf(MailContentView::create(mail)), Contains(each.title));
    }
    MailInfo* scouting = sampleReports::scouting();
    scouting->fromChat = true;
    EXPECT_THAT(textsOf(MailContentView::create(scouting)), Contains("(RVN)Ragnar"));
}

TEST_F(Reports, AGroupedReportShowsEachOfItsEntries) {
    using namespace sampleReports;
    for (MailInfo* mail : {hunt(), delivery()}) {
        Array* entries = static_cast<MailGroupInfo*>(mail)->entries();
        // Creates a new view at each call, so the second count sees the entry added in between.
        // Adding the same object twice is enough, because each entry gets its own cell even if it
        // equals another.
        const auto blocks = [mail] { return allShown<MailContentCell>(MailContentView::create(mail)).size(); };
        ASSERT_EQ(blocks(), 1u);
        entries->addObject(entries->objectAtIndex(0));
        EXPECT_EQ(blocks(), 2u) << mail->type;
    }
}

TEST_F(Reports, ANoticeIsKeptUntilItsRewardIsTaken) {
    openFirst(NoticePage, [](MailInfo* mail) { return mail->type == MailInfo::System && mail->hasReward(); });
    ASSERT_TRUE(shown());
    // While the reward is untaken, the delete button must not open its dialog. The same press
    // after collecting does, which shows that the reward was the only obstacle.
    press(DeleteButton);
    EXPECT_FALSE(dialog());
    Button* collect = findShown<Button>(top(), [](Button* button) { return button->getCurrentTitle() == lang(texts::claimReward); });
    tap(collect);
    rest();
    EXPECT_FALSE(collect->isEnabled());
    EXPECT_TRUE(player().mails.at(text::toInt(shown()->uid)).rewardstatus());
    press(DeleteButton);
    EXPECT_TRUE(dialog());
}

TEST_F(Reports, ANoticesArgumentsFillItsTitleAndText) {
    constexpr int withArguments = 5, levelOnly = 161215, nameAndLevel = 170196, castle = 400000;
    // An argument can be a plain number or the id of another text. For {castle, 7} the first is
    // replaced by the text with the id 400000 and the second stays a number, giving that text
    // followed by " Lv.7".
    const struct {
        int textId;
        std::vector<int> arguments;
        std::string text;
    } cases[] = {{levelOnly, {15}, "Lv.15"}, {nameAndLevel, {castle, 7}, lang(std::to_string(castle)) + " Lv.7"}};
    for (const auto& each : cases) {
        // Title and message use the same text and get the same arguments. The opened page must
        // therefore show the filled text exactly twice, while the inbox row needs it only once.
        ExMail notice = server::noticeOf(each.textId, each.textId);
        notice.set_subtype(withArguments);
        for (const int argument : each.arguments) {
            notice.add_title_args(argument);
            notice.add_msg_args(argument);
        }
        server::deliverMail(servers, notice);
        rest();
        // The server's mails are sorted by id, so the last entry is the one just delivered.
        const std::string uid = std::to_string(player().mails.rbegin()->first);
        EXPECT_THAT(textsOf(MailCell::create(box()->find(uid), nullptr)), Contains(each.text)) << "before its contents are loaded";
        box()->readMailFromServer(uid);
        rest();
        EXPECT_THAT(textsOf(MailCell::create(box()->find(uid), nullptr)), Contains(each.text));
        const std::vector<std::string> page = textsOf(MailContentView::create(box()->find(uid)));
        EXPECT_EQ(std::count(page.begin(), page.end(), each.text), 2) << testing::PrintToString(page);
    }
}

TEST_F(Reports, ASendersPortraitOffersActions) {
    const struct {
        const char* page;
        float frameSide;
    } cases[] = {{"MailDialogView.moderator", 104}, {"MailDialogView.room", 104}, {"DetectMailPopUpView.scouted", 94}};
    for (const auto& each : cases) {
        popups()->removeAllPopupView();
        ViewTable::open(each.page);
        rest();
        // The portrait is found by the exact size of its frame, so a change to the layout of one
        // of these pages has to be repeated in the table.
        const auto isFrame = [&](Node* node) { return node->boundingBox().size == Size(each.frameSide, each.frameSide); };
        tap(findShown<Node>(top(), isFrame));
        rest();
        ASSERT_TRUE(dynamic_cast<PlayerInfoBtnPopUpView*>(top())) << each.page;
        EXPECT_TRUE(showsText(top(), "Ragnar")) << each.page;
    }
}

TEST_F(Reports, AFighterInTheDetailsLeadsToHisTile) {
    popups()->addPopupInView(MailContentView::create(sampleReports::battle()));
    rest();
    // An offset of zero shows the lower end of the content, where the button for the details has
    // to be in sight to be tapped.
    findShown<ScrollView>(top(), [](ScrollView*) { return true; })->setContentOffset(Point());
    tap(findShown<Button>(top(), [](Button* button) { return button->getCurrentTitle() == lang(texts::battleDetails); }));
    rest();
    ASSERT_TRUE(dynamic_cast<MailFightDetailView*>(top()));
    const Point head(90, 620);
    drag(head, head + Point(0, 15));
    rest();
    ASSERT_TRUE(top()) << "a drag is no tap";
    // Pressing and releasing at the same point counts as a tap, whereas the 15 points of movement
    // above must not. The tap closes the popups and starts a change of scene, which takes a while
    // and is therefore awaited.
    drag(head, head);
    rest();
    EXPECT_FALSE(dynamic_cast<MailContentView*>(top()));
    EXPECT_TRUE(eventually([] { return scenes()->getCurrentSceneId() == SCENE_ID_WORLD; }));
}

TEST_F(Reports, LargeLossesFitTheirColumn) {
    constexpr int losses = 123456789;
    const Dictionary* row = rowOf({{"armId", "107000"}, {"num", losses}, {"kill", losses}, {"hurt", losses}, {"dead", losses}});
    Node* cell = MailDetailSoldierCell::create(row, MailDetailSoldierCell::Soldier);
    const auto figures = allShown<CCLabelZD>(cell);
    // One label each for num, kill, hurt and dead. The loop then takes a label's position as its
    // left edge and adds the drawn width, so the rightmost point must stay within the cell.
    EXPECT_EQ(figures.size(), 4u);
    for (const CCLabelZD* figure : figures)
        EXPECT_LE(figure->getPositionX() + drawnSize(figure).width, cell->getContentSize().width) << figure->getString();
}

TEST_F(Reports, TheOpponentsHeadOpensHisProfile) {
    openFirst(ReportPage, [](MailInfo* mail) { return mail->type == MailInfo::Battle && mail->ifWin && mail->ifAttack; });
    const Ref<MailInfo> mail = shown();
    auto* report = BattleReportMailPopUpView::create(mail);
    popups()->addPopupInView(report);
    rest();
    report->getScrollView()->setContentOffset(Point());
    // The two sides differ only by their position, and the right one is the opponent. Since the
    // filter chose a battle in which the player attacked, the name to expect is that of defUser.
    Node* opponent = findShown<PlayerInfoCell>(report, [](PlayerInfoCell* side) { return side->getPositionX() > 300; });
    ASSERT_TRUE(opponent);
    tap(findShown<Button>(opponent, [](Button*) { return true; }));
    rest();
    ASSERT_TRUE(dynamic_cast<GeneralsPopupView*>(top()));
    EXPECT_THAT(textsOf(top()), Contains(testing::HasSubstr(mail->defUser->stringForKey("name"))));
}

TEST_F(Reports, SpoilsAreShownOnlyWhenTheAttackersWon) {
    // An empty amount means that no text with "4.2K" may appear. The attackers won when attacked
    // and won are equal: a won attack shows the gain, a lost defence the same sum with a minus.
    // The shield suppresses the amount even after a won attack.
    const struct {
        bool attacked, won, shielded;
        const char* amount;
    } cases[] = {{true, true, false, "4.2K"},
                 {false, false, false, "-4.2K"},
                 {true, false, false, ""},
                 {false, true, false, ""},
                 {true, true, true, ""}};
    for (const auto& each : cases) {
        MailInfo* mail = sampleReports::battle();
        mail->ifAttack = each.attacked;
        mail->ifWin = each.won;
        mail->isResourceShieldState = each.shielded;
        std::string amount;
        for (const std::string& text : textsOf(MailContentCell::create(mail)))
            if (text.find("4.2K") != std::string::npos) amount = text;
        EXPECT_EQ(amount, each.amount) << each.attacked << each.won << each.shielded;
    }
}

TEST_F(Reports, ScoutReportsShowOnlyWhatWasFound) {
    // Depth 0 shows neither figure, 1 the rounded total, 2 also the rounded 900, and 3 the exact
    // values. Whole texts are compared, so "~1,200" does not count as "1,200".
    const struct {
        int depth;
        std::vector<std::string> shown, hidden;
    } cases[] = {{0, {}, {"~1,200", "1,200"}}, {1, {"~1,200"}, {"~900"}}, {2, {"~1,200", "~900"}, {}}, {3, {"1,200", "900"}, {"~900"}}};
    for (const auto& each : cases) {
        MailInfo* mail = sampleReports::scouting();
        mail->detectReport->setInteger(each.depth, "armyDetLv");
        const auto texts = textsOf(MailContentCell::create(mail));
        for (const auto& text : each.shown) EXPECT_THAT(texts, Contains(text)) << each.depth;
        for (const auto& text : each.hidden) EXPECT_THAT(texts, Not(Contains(text))) << each.depth;
    }
}

TEST_F(Reports, TheResultIsShownFromTheViewersSide) {
    using View = BattleReportMailPopUpView;
    const std::string attacker = data()->playerInfo.uid, defender = "2", helper = "3";
    // The viewer is set through shareSource, not taken from the player. Helper "3" shares the
    // outcome of the attacker's side without being the winner himself, and an empty winner gives
    // NoWinner even to the attacker.
    const struct {
        std::string viewer, winner;
        View::Result result;
    } cases[] = {
        {helper, attacker, View::Won}, {helper, defender, View::Lost}, {defender, attacker, View::Lost}, {attacker, "", View::NoWinner}};
    for (const auto& each : cases) {
        MailInfo* mail = sampleReports::battle();
        mail->battleParsed = true;
        mail->shareSource = each.viewer;
        mail->winner = each.winner;
        EXPECT_EQ(View::create(mail)->getReportResult(), each.result) << each.viewer << " " << each.winner;
    }
}

TEST_F(Reports, EachSideShowsItsLostPowerAndItsBonuses) {
    MailInfo* mail = sampleReports::battle();
    // The value "20.7" has to appear as "+20%", so the fraction is cut off and not rounded up to
    // 21.
    mail->atkWarEffect->addObject(rowOf({{"10", "20.7"}, {"12", -3}}));
    const auto texts = textsOf(BattleReportMailPopUpView::create(mail));
    const std::string power = lang(texts::power) + ": ";
    EXPECT_THAT(texts, testing::IsSupersetOf(std::vector<std::string>{power + "-200", power + "-1,440", "+20%", "+5%", "+8%"}));
    EXPECT_THAT(texts, Not(Contains("+12%"))) << "the later value of an effect counts";
    EXPECT_EQ(BattleReportMailPopUpView::generateWarEff(mail->atkWarEffect, true).size(), 2u);
}

TEST_F(Reports, AHuntsNumbersAddUp) {
    const Ref<MailInfo> mail = sampleReports::hunt();
    auto* fight = static_cast<MailMonsterCellInfo*>(mail.get())->monsters->at<MailMonsterInfo>(0);
    // The figures are consistent: 1322 survivors, 0 dead and 8 wounded make 1330.
    fight->total = 1330;
    fight->survived = 1322;
    fight->dead = 0;
    fight->hurt = 8;
    popups()->addPopupInView(MailContentView::create(mail));
    rest();
    EXPECT_THAT(textsOf(top()), testing::IsSupersetOf({"1,330", "1,322", "8"}));
}

TEST_F(Reports, OnlyASharedReportIsReportedAsShared) {
    request::joinAlliance("100001");
    rest();
    const Ref<MailInfo> mail = sampleReports::battle();
    mail->uid = "12";
    // The answer to the heartbeat is held back for longer than the one second until the check, so
    // the notice cannot depend on it.
    servers.game().answerLate("DceHeartbeat", 5);
    mailButtons::share(*mail, "Look!");
    seconds(1);
    EXPECT_TRUE(findText(scene(), lang(texts::reportIsShared)));
    // Gives the first notice time to disappear, as it would otherwise be found by the last check.
    seconds(10);
    // Without this the second attempt would be refused because of the pause and would never reach
    // the server.
    mailbox()->sharePauseEnds.clear();
    servers.game().closeInsteadOfHearing("DceChat");
    mailButtons::share(*mail, "Look!");
    ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
    EXPECT_FALSE(findText(scene(), lang(texts::reportIsShared)));
}

TEST_F(Reports, AReportIsSharedOnceInTenMinutes) {
    const Ref<MailInfo> mail = sampleReports::battle();
    EXPECT_TRUE(mailButtons::share(*mail, "Look!"));
    EXPECT_FALSE(mailButtons::share(*mail, "Look!"));
    // A reference into the map, so changing it shortens the pause without waiting. After 599
    // seconds are taken off, one second of the 600 is left and sharing is still refused; taking
    // off one more ends the pause.
    int& pauseEnd = mailbox()->sharePauseEnds.at(mail->uid);
    pauseEnd -= 599;
    EXPECT_FALSE(mailButtons::share(*mail, "Look!"));
    --pauseEnd;
    EXPECT_TRUE(mailButtons::share(*mail, "Look!"));
}

TEST_F(Reports, LateContentsFillTheListOnce) {
    const Ref<MailInfo> mail = sampleReports::scouted();
    mail->contentFetched = false;
    popups()->addPopupInView(MailPopUpView::create());
    rest();
    const Ref<ReportView> view = DetectMailPopUpView::create(mail);
    popups()->addPopupInViewWithAnim(view);
    rest();
    // The event carries a uid, and one for a different mail must leave the list empty.
    post("mailContentRead", String::create("another"));
    EXPECT_EQ(view->getScrollView()->getContentSize().height, 0);
    mail->contentFetched = true;
    // The event is posted twice for the right mail. The height must stay that of one filling, as a
    // second one would add the same rows again.
    for (int i = 0; i < 2; ++i) post("mailContentRead", String::create(mail->uid));
    EXPECT_EQ(view->getScrollView()->getContentSize().height, 463);
}

TEST_F(Reports, DamagedReportsStayReadable) {
    // Three kinds of damage: parts that are missing, lists with entries of the wrong kind, and
    // names far too long. Each is applied to a new sample, so the damages do not add up.
    const std::function<void(MailInfo*)> damages[] = {
        [](MailInfo* mail) {
            mail->atkUser = mail->defUser = mail->atkArmyTotal = mail->defAlliance = nullptr;
            mail->detectReport = mail->detectedReport = mail->occupyUser = mail->sysDict = nullptr;
            mail->atkGen = mail->defGen = mail->atkReport = mail->defReport = mail->reward = nullptr;
            if (auto* group = dynamic_cast<MailGroupInfo*>(mail)) group->entries()->removeAllObjects();
        },
        [](MailInfo* mail) {
            Array* rubbish = Array::create();
            for (Object* entry : std::initializer_list<Object*>{String::create("x"), Dictionary::create(), nullptr})
                rubbish->addObject(entry);
            mail->atkHelper = mail->defHelper = mail->defReport = mail->defFortLost = mail->reward = mail->atkWarEffect = rubbish;
            mail->occupyArms = mail->exploreReward = rubbish;
            mail->detectReport = rowOf({{"result", 1}, {"helpDetLv", 3}, {"showHelperHead", true}, {"reinforce", rubbish}, {"fort", 1}});
            fill(mail->detectReport, {{"tower", rubbish}, {"rein_detail", rubbish}, {"rein_about_detail", rubbish}});
        },
        [](MailInfo* mail) {
            // The name mixes multi-byte characters with 3000 wide letters. As no text may reach
            // 200 bytes, the views have to shorten it before they show it.
            for (Dictionary* user : {mail->defUser.get(), mail->occupyUser.get(), MailContentView::scoutedUserOf(mail)})
                if (user) user->setString("名前" + std::string(3000, 'W'), "name");
        }};
    using namespace sampleReports;
    for (const auto& damage : damages)
        for (const auto sample : {battle, siege, scouting, scouted, camp, hunt, delivery, notice, exploration}) {
            MailInfo* mail = sample();
            damage(mail);
            // Each mail is given to every view, even those made for other types: 3 damages, 9
            // samples and 7 views make 189 combinations.
            for (Node* view : std::initializer_list<Node*>{MailContentView::create(mail), MailFightDetailView::create(mail),
                                                           BattleReportMailPopUpView::create(mail), MailBattleDetailView::create(mail),
                                                           DetectMailPopUpView::create(mail), OccupyMailPopUpView::create(mail),
                                                           ExplorePopUpView::create(mail)}) {
                ASSERT_TRUE(view);
                for (const std::string& text : textsOf(view)) {
                    EXPECT_LT(text.size(), 200u) << mail->type;
                    // "nan%" would come from a share of a total that is zero, "{0}" from a text
                    // whose argument was never filled in.
                    EXPECT_THAT(text, Not(testing::AnyOf(testing::HasSubstr("nan%"), testing::HasSubstr("{0}"))));
                }
            }
        }
}
}

}

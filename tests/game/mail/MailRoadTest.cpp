/*
 * Plays the mail screens with taps, drags and typed text against a game server under the test's
 * control, then compares the open page, the client's mailbox and the server's state. The fixture
 * enters the city and opens the inbox before each of its tests, and its helpers find buttons by
 * their titles and wait until loading has ended. Tests tell the server beforehand to refuse a
 * request, answer it late or close the connection before or after carrying it out. Many then log
 * in again and check that no letter is lost, doubled or wrongly kept as a draft. Drafts outlive
 * their pages, so loops empty the fields before the next pass.
 */
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/net/operations.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "Classes/view/popup/mail/MailRow.h"
#include "Classes/view/popup/mail/groups/MailResourcePopUpView.h"
#include "Classes/view/popup/mail/reading/MailAnnouncePopUp.h"
#include "Classes/view/popup/mail/reading/MailGiftReadPopUpView.h"
#include "Classes/view/popup/mail/reading/MailReadPopUpView.h"
#include "Classes/view/popup/mail/writing/MailDialogCell.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"
#include "Classes/view/popup/mail/writing/MailGiftView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"
#include "engine/device/Files.h"
#include "engine/run/Application.h"
#include "server/Neighbours.h"
#include "server/mail/Mail.h"
#include "tests/support/Answers.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"
#include "tests/support/deliverMail.h"

namespace game {

namespace {

TEST(MailText, LinksAreTakenInOrderAndTypedMarksStayText) {
    // Two of the bodies hold no complete link: one is never closed, and the other has its closing
    // tag first. In the last body, the player typed the client's own link mark, which must remain
    // ordinary text.
    const struct {
        const char* body;
        std::vector<std::string> links;
    } cases[] = {{"a <a href=\"http://x\">b</a> c <a href=\"https://y\">d</a> e", {"http://x", "https://y"}},
                 {"<a href=\"http://x\">never closed", {}},
                 {"</a>\"><a href=\"", {}},
                 {"[link bg=00000000 bg_click=00000000]mine[/link] <a href=\"z\">[/link]</a>", {"z"}}};
    for (const auto& each : cases) {
        const LinkedText text = LinkedText::of(each.body);
        EXPECT_EQ(text.links, each.links) << each.body;
        // Splitting at the mark gives one part more than there are links, so two links give three
        // parts. A typed "[link " that was not made harmless would add a part and fail here.
        EXPECT_EQ(CCCommonUtils::split(text.marked, "[link ")->count(), each.links.size() + 1) << each.body;
    }
    EXPECT_TRUE(isWebAddress("HTTPS://example.org"));
    for (const char* address : {"", "file:///etc", "intent://http://x"}) EXPECT_FALSE(isWebAddress(address)) << address;
}

TEST(MailText, AnAnnouncementComparesVersionsPartByPart) {
    // Compared as text, "1.2.10" would come before "1.2.3", but its last part 10 is greater than
    // 3, so an update is due. "1.2.99" is older than "1.3.0" because the second part decides,
    // which leaves the reward to collect. "9" does not have three parts and leads to no action.
    const struct {
        const char *announced, *installed, *reward;
        MailAnnouncePopUp::Action action;
    } cases[] = {{"1.2.10", "1.2.3", "5,0,1", MailAnnouncePopUp::Update},
                 {"1.2.99", "1.3.0", "5,0,1", MailAnnouncePopUp::Collect},
                 {"2.0.0", "1.100.0", "", MailAnnouncePopUp::Update},
                 {"9", "1.0.0", "", MailAnnouncePopUp::None}};
    for (const auto& each : cases) {
        MailInfo mail;
        mail.version = each.announced;
        mail.rewardId = each.reward;
        EXPECT_EQ(MailAnnouncePopUp::actionFor(mail, each.installed), each.action) << each.announced;
    }
}

// Looks at the first line held, so the mail must have at least one. It suits the mails of the
// conversation tab.
bool isInvitation(const MailInfo& mail) { return mail.dialogs->at<MailDialogInfo>(0)->subType == MailDialogInfo::Invitation; }

struct MailRoad : PlayStage {
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        tap(hud()->m_mailBG);
        inbox = top<MailPopUpView>();
        ASSERT_TRUE(inbox);
        rest();
    }
    template <class View = PopupBaseView>
    static View* top() {
        return dynamic_cast<View*>(popups()->getCurrentPopupView());
    }
    static MailController* box() { return mailbox(); }
    // Waits for the inbox even when another page covers it, because the inbox may still be loading
    // underneath. Tests that want to act during a request use tap and seconds instead.
    void rest() {
        settle();
        EXPECT_TRUE(eventually([this] { return !inbox->isLoading(); }));
        seconds(0.7f);
    }
    // Searches the topmost page by the translated title and gives null if there is no such button.
    // Tests use this to check that an action is not offered.
    static Button* button(const char* titleId) {
        return findShown<Button>(top(), [titleId](Button* each) { return each->getCurrentTitle() == lang(titleId); });
    }
    void press(const char* titleId, int times = 1) {
        // The button is looked up once and held, because the first tap may change its title or
        // close its page before the second tap.
        const Ref<Button> target = button(titleId);
        ASSERT_TRUE(target) << titleId;
        for (int i = 0; i < times; ++i) tap(target);
        rest();
    }
    void back() {
        tap(hud()->m_popupReturnBtn);
        rest();
    }
    void showTab(MailPage page) {
        tap(inbox->m_tabs[page]);
        rest();
    }
    // Hides the method of PlayStage and also waits until the inbox is idle. Tests that must act
    // while the client is still catching up after the log-in call PlayStage::logInAgain directly.
    void logInAgain() {
        ASSERT_NO_FATAL_FAILURE(PlayStage::logInAgain());
        rest();
    }
    void pullAllPages() {
        for (int page = 0; page < 3; ++page) {
            // Offset 0 shows the end of the list. A list shorter than its view has a positive
            // minimum offset, which keeps it at the top, hence the maximum. The drag then pulls
            // past the end, which requests the next page.
            inbox->getTableView()->setContentOffset({0, std::max(0.0f, inbox->getTableView()->minContainerOffset().y)});
            drag({320, 200}, {320, 600});
            frames(2);
            rest();
        }
    }
    void open(const std::function<bool(const MailInfo&)>& fits) {
        TableView* table = inbox->getTableView();
        unsigned row = 0;
        while (row < inbox->getDataList()->count() && !fits(*box()->find(inbox->getDataList()->stringAt(row)))) ++row;
        // A fatal assertion leaves just this method. The calling test goes on, with the inbox
        // still on top.
        ASSERT_LT(row, inbox->getDataList()->count());
        const float top = table->minContainerOffset().y, height = inbox->tableCellSizeForIndex(table, 0).height;
        // Scrolls until the row is in view, since the table has cells for visible rows only. If
        // top were -600 and the rows 120 high, row 3 would need the offset -240. Row 7 would need
        // 240, which is limited to 0, the end of the list. A short list keeps its positive top.
        table->setContentOffset({0, std::min(top + height * row, std::max(0.0f, top))});
        tap(table->cellAtIndex(row)->convertToWorldSpace({300, 60}));
        rest();
    }
    void openType(int type) {
        open([type](const MailInfo& mail) { return mail.type == type; });
    }
    /// Opens and returns the first fitting mail of this tab, from any of its pages.
    Ref<MailInfo> openIn(MailPage page, const std::function<bool(const MailInfo&)>& fits) {
        // Holding a reference keeps the mail readable after it has been deleted or the list has
        // been replaced, so tests can still ask for its uid or its reward.
        Ref<MailInfo> mail;
        showTab(page);
        pullAllPages();
        open([&](const MailInfo& each) {
            if (fits(each)) mail = box()->find(each.uid);
            return fits(each);
        });
        return mail;
    }

    using Letter = std::pair<std::string, std::string>;  // the receiver's name and the text
    /// Sends the text from the open page. Its reply takes longer than any test waits.
    void sendWithoutReply(InputFieldMultiLine* field, const std::string& words, bool arrives) {
        constexpr double seconds = 1000;
        field->setText(words);
        // In both cases the client hears nothing for 1000 seconds. The difference is on the
        // server: a late answer belongs to a letter that was delivered, a refusal to one that was
        // not. After a lost connection, the client has to find out which of the two happened.
        if (arrives)
            servers.game().answerLate("DceMailOpt", seconds, op::mail::Write);
        else
            servers.game().refuseNext("DceMailOpt", 111, op::mail::Write, seconds);
        // Waits until the server has counted the request. Otherwise a test that closes the
        // connection next might do so before the letter has left the client.
        const int before = servers.game().requestCount("DceMailOpt", op::mail::Write);
        tap(button(texts::sendMessage));
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceMailOpt", op::mail::Write) > before; }));
    }
    void sendWithoutReply(const Letter& letter, bool arrives) {
        ASSERT_TRUE(top<MailWritePopUpView>());
        top<MailWritePopUpView>()->getNameField()->setText(letter.first);
        sendWithoutReply(top<MailWritePopUpView>()->getContentField(), letter.second, arrives);
    }
    /// Returns the drafts that the page for new letters shows one after the other, and deletes them.
    std::multiset<Letter> takeDrafts() {
        // A multiset, because the order of the drafts does not matter but a draft that returns
        // twice must be noticed.
        std::multiset<Letter> drafts;
        // Leaving the page with both fields empty deletes the draft, so the next visit shows the
        // one waiting behind it. The tests lose three letters at most, so five visits would also
        // reveal a surplus copy.
        for (int visit = 0; visit < 5; ++visit) {
            // A test may have stayed on the page for new letters. Then its fields are read as they
            // are.
            if (!top<MailWritePopUpView>()) press(texts::writeNewMail);
            InputFieldMultiLine *name = top<MailWritePopUpView>()->getNameField(), *words = top<MailWritePopUpView>()->getContentField();
            if (!words->getText().empty()) drafts.emplace(name->getText(), words->getText());
            name->setText("");
            words->setText("");
            back();
        }
        return drafts;
    }

    Ref<MailPopUpView> inbox;
};

TEST_F(MailRoad, EverySampleMailOpensAndLeadsBack) {
    for (const MailPage page : {ReportPage, NoticePage, ConversationPage}) {
        showTab(page);
        pullAllPages();
        // The uids are copied first, because opening mails and pulling pages change the map that
        // this loop walks through.
        std::vector<std::string> uids;
        for (const auto& [uid, mail] : box()->mails) uids.push_back(uid);
        for (const std::string& uid : uids) {
            // Going back can leave the client with fewer pages than before. Pulling them again
            // brings back the mail that is to be opened next.
            if (!box()->find(uid)) pullAllPages();
            open([&uid](const MailInfo& mail) { return mail.uid == uid; });
            ASSERT_NE(top(), inbox.get()) << "type " << box()->find(uid)->type;
            back();
            ASSERT_EQ(top(), inbox.get());
        }
    }
    // With the mails of the three tabs opened, no unread count may remain.
    for (const int unread : data()->unreadMail) EXPECT_EQ(unread, 0);
}

TEST_F(MailRoad, ARefusalChangesNothingAndTheSameTapAsksAgain) {
    constexpr float saveButtonX = 520;
    Ref<MailInfo> mail;
    const auto saveButton = [] { return findShown<Button>(top(), [](Button* each) { return each->getPositionX() == saveButtonX; }); };
    // Each case tells how to reach the button, which button to tap and how to recognize success.
    // The variable mail is shared: open sets it, and isDone reads it later. Accepting the
    // invitation comes last, because it changes the player's alliance.
    const struct {
        const char* request;
        int operation;
        std::function<void()> open;
        std::function<Node*()> button;
        std::function<bool()> isDone;
    } cases[] = {
        {"DceMailOpt", op::mail::MarkGroupRead, [&] { showTab(NoticePage); }, [&] { return inbox->m_readAllBtn; },
         [] { return data()->unreadMail[NoticePage] == 0; }},
        {"DceMailOpt", op::mail::Save, [&] { mail = openIn(ReportPage, [](auto& each) { return each.type == MailInfo::Battle; }); },
         saveButton, [&] { return mail->save == 1; }},
        {"DceMailOpt", op::mail::TakeReward, [&] { mail = openIn(ReportPage, [](auto& each) { return each.type == MailInfo::Gift; }); },
         [] { return button(texts::tapToClaim); }, [&] { return !mail->hasReward(); }},
        {"DceMailOpt", op::mail::TakeReward, [&] { mail = openIn(NoticePage, [](auto& each) { return each.hasReward(); }); },
         [] { return button(texts::claimReward); }, [&] { return !mail->hasReward(); }},
        {"DceAllianceOpt", op::alliance::AcceptInvitation, [&] { openIn(ConversationPage, isInvitation); },
         [] { return button(texts::acceptRequest); }, [] { return data()->playerInfo.isInAlliance(); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(text::format("%s %d", each.request, each.operation));
        each.open();
        // The refusal is set for this operation only, so the requests that open the page are
        // answered as usual.
        servers.game().refuseNext(each.request, 111, each.operation);
        ASSERT_TRUE(each.button());
        tap(each.button());
        rest();
        EXPECT_FALSE(each.isDone());
        // Closes the message about the refusal. The second tap then meets a server that accepts
        // the request.
        confirm();
        rest();
        // Looked up again, because the page may have built a new button in the meantime.
        tap(each.button());
        rest();
        EXPECT_TRUE(each.isDone());
        // Marking a tab as read happens in the inbox itself, where there is no page to leave.
        if (top() != inbox.get()) back();
    }
}

TEST_F(MailRoad, ACoveredGiftShowsThatItIsTaken) {
    openIn(ReportPage, [](auto& each) { return each.type == MailInfo::Gift; });
    // The answer comes after two seconds, while another page covers the gift. On the way back the
    // gift must already offer the thanks instead of the reward.
    servers.game().answerLate("DceMailOpt", 2, op::mail::TakeReward);
    tap(button(texts::tapToClaim));
    ASSERT_TRUE(ViewTable::open("GoldExchangeView"));
    seconds(3);
    back();
    EXPECT_TRUE(button(texts::sayThankYou));
}

/// Each request is carried out, but the connection closes before the answer arrives, and the player logs in again.
TEST_F(MailRoad, AfterALostAnswerThePageMatchesTheServer) {
    Ref<MailInfo> mail;
    const auto inTitle = [](float x) { return findShown<Button>(top(), [x](Button* each) { return each->getPositionX() == x; }); };
    const auto star = [&] { return inTitle(520); };
    // Keeps the old star alive while the page is rebuilt. If it were freed, the new button could
    // get the same address, and the comparison of the pointers below would wrongly find no change.
    Ref<Button> starBefore;
    const auto openBattle = [&](int saved) {
        mail = openIn(ReportPage, [saved](auto& each) { return each.type == MailInfo::Battle && each.save == saved; });
        starBefore = star();
    };
    // True if the rows of the inbox agree with the server: each row must exist there with the same
    // unread state, and the tab's unread count must match. It does not demand that the inbox lists
    // all the mails of the server.
    const auto rowsAreAsOnServer = [&](MailPage page) {
        const server::PlayerState lord = player();
        const Array* rows = inbox->getDataList();
        bool areSame = true;
        for (unsigned i = 0; i < rows->count(); ++i) {
            const auto kept = lord.mails.find(text::toInt(rows->stringAt(i)));
            // The test against end comes first, because a mail that the server has deleted has no
            // entry to read.
            areSame &= kept != lord.mails.end() && box()->find(rows->stringAt(i))->isUnread() == kept->second.unread() > 0;
        }
        return areSame && data()->unreadMail[page] == server::unreadMails(lord)[page];
    };
    const struct {
        const char* request;
        int operation;
        std::function<void()> act;
        std::function<bool()> isShown;
    } cases[] = {
        {"DceMailOpt", op::mail::TakeReward,
         [&] {
             mail = openIn(NoticePage, [](auto& each) { return each.hasReward(); });
             tap(button(texts::claimReward));
         },
         [&] {
             if (button(texts::claimReward)->isEnabled()) return false;
             // The client offers to delete a mail only once its reward is gone. The question
             // therefore proves that the client knows about the reward, beyond the disabled
             // button. The dialog is removed unanswered, so the mail stays.
             tap(inTitle(592));
             const bool mayDelete = question() == lang(texts::askToDeleteMail);
             popups()->removePopupView(dialog());
             return mayDelete;
         }},
        {"DceMailOpt", op::mail::TakeReward,
         [&] {
             mail = openIn(ReportPage, [](auto& each) { return each.type == MailInfo::Gift; });
             tap(button(texts::tapToClaim));
         },
         [] { return button(texts::sayThankYou) != nullptr; }},
        {"DceMailOpt", op::mail::Save, [&] { openBattle(0), tap(star()); }, [&] { return mail->save && star() != starBefore; }},
        {"DceMailOpt", op::mail::Unsave, [&] { openBattle(1), tap(star()); }, [&] { return !mail->save && star() != starBefore; }},
        {"DceMailOpt", op::mail::Delete,
         [&] {
             openBattle(0);
             tap(inTitle(592));
             seconds(0.7f);
             confirm();
         },
         [&] { return !box()->find(mail->uid) && rowsAreAsOnServer(ReportPage); }},
        {"DceMailOpt", op::mail::MarkGroupRead, [&] { showTab(NoticePage), tap(inbox->m_readAllBtn); },
         [&] { return rowsAreAsOnServer(NoticePage); }},
        {"DceMailOpt", op::mail::Delete,
         [&] {
             showTab(ReportPage);
             tap(inbox->m_editBtn);
             seconds(0.7f);
             for (const int row : {0, 1}) tap(inbox->getTableView()->cellAtIndex(row)->convertToWorldSpace({595, 60}));
             tap(button(texts::deleteMail));
             seconds(0.7f);
             confirm();
         },
         [&] {
             // The chosen mails are gone on the server, so after the log-in none may still be
             // marked for an operation. Cancelling then has to bring back the edit button.
             const bool isNoneChosen = !box()->canOp();
             tap(hud()->m_cancelDelMailBtn);
             return isNoneChosen && inbox->m_editBtn->isShown() && rowsAreAsOnServer(ReportPage);
         }},
        {"DceMailOpt", op::mail::DeleteGroup,
         [&] {
             showTab(ReportPage);
             tap(inbox->m_deleteAllBtn);
             seconds(0.7f);
             confirm();
         },
         [&] { return rowsAreAsOnServer(ReportPage); }},
        {"DceAllianceOpt", op::alliance::RefuseInvitation,
         [&] {
             openIn(ConversationPage, isInvitation);
             tap(button(texts::declineRequest));
         },
         [] { return !button(texts::declineRequest)->isEnabled(); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(text::format("%s %d", each.request, each.operation));
        // The server carries out the request and closes the connection instead of answering. The
        // client must therefore learn the result from the log-in.
        servers.game().closeInsteadOfAnswering(each.request, each.operation);
        each.act();
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        EXPECT_TRUE(each.isShown());
        rest();
        if (top() != inbox.get()) back();
    }
}

TEST_F(MailRoad, ALetterWithALostAnswerShowsOnce) {
    const std::string stranger = server::neighbours(12).back(), moderator = server::neighbours(13).back();
    // The words differ in each case, so the count below finds the line of this case alone. Two
    // cases open the same letter to the alliance: the first reply begins a private conversation,
    // and the second has to continue it. The moderator's letter is only pushed, so it exists on
    // the client alone.
    const std::pair<const char*, std::function<void()>> openings[] = {
        {"Known?", [&] { open([](const MailInfo& mail) { return mail.totalNum == 14; }); }},
        // Answering a letter to a whole alliance starts a private conversation with its writer, or continues it.
        {"First?", [&] { openType(MailInfo::AllianceConversation); }},
        {"Second?", [&] { openType(MailInfo::AllianceConversation); }},
        {"Stranger?",
         [&] {
             ASSERT_FALSE(box()->findConversation(stranger, true));
             box()->openMailDialogViewFirst("Aldric", stranger);
             rest();
         }},
        {"Moderator?",
         [&] {
             showTab(ReportPage);
             servers.game().pushNamed("push.mail", R"({"type": 26, "uid": "m1", "fromUid": ")" + moderator + R"(", "unread": 1,
                                                       "fromName": "Edda", "contents": "Be kind.", "createTime": ${now}})");
             rest();
             openType(MailInfo::Moderator);
         }},
    };
    showTab(ConversationPage);
    for (const auto& [words, openTalk] : openings) {
        SCOPED_TRACE(words);
        openTalk();
        const Ref<MailDialogView> talk = top<MailDialogView>();
        ASSERT_TRUE(talk);
        // First the connection is lost before the letter reaches the server, then before the reply reaches the client.
        for (const int arrived : {0, 1}) {
            talk->getInputField()->setText(words);
            if (arrived)
                servers.game().closeInsteadOfAnswering("DceMailOpt", op::mail::Write);
            else
                servers.game().closeInsteadOfHearing("DceMailOpt", op::mail::Write);
            tap(button(texts::sendMessage));
            ASSERT_NO_FATAL_FAILURE(logInAgain());
            // A letter that did not arrive returns to the field and shows in no line. One that
            // arrived leaves the field empty and shows exactly once, though the client learns of
            // it both from its own sending and from the server.
            EXPECT_EQ(talk->getInputField()->getText(), arrived ? "" : words);
            const auto lines = allShown<Label>(talk->getTableView());
            EXPECT_EQ(std::count_if(lines.begin(), lines.end(), [text = words](Label* each) { return each->getString() == text; }),
                      arrived);
        }
        talk->getInputField()->closeIME();
        back();
        // Inserting a partner for the second time returns false, which reveals a conversation that
        // was split in two.
        std::set<std::string> partners;
        for (const auto& [uid, mail] : box()->mails)
            // Except for the moderator's letter, which the server does not know, there must be one conversation per partner.
            if (mail->type == MailInfo::Letter && uid != "m1") EXPECT_TRUE(partners.insert(mail->fromUid).second) << uid;
    }
}

/// After a log-in, the game searches the conversation for the letter whose reply was lost, and finds the next letter there, too.
TEST_F(MailRoad, ALetterSentDuringASearchShowsOnce) {
    showTab(ConversationPage);
    open([](const MailInfo& mail) { return mail.totalNum == 14; });
    const Ref<MailDialogView> talk = top<MailDialogView>();
    ASSERT_TRUE(talk);
    servers.game().keepOrder();
    talk->getInputField()->setText("Any news?");
    // The first letter reaches the server, but its reply is lost, so the client searches for it
    // after the log-in. The list arrives three seconds late, which leaves time to send the second
    // letter while the search is still running.
    servers.game().closeInsteadOfAnswering("DceMailOpt", op::mail::Write);
    servers.game().answerLate("DceMailOpt", 3, op::mail::List);
    tap(button(texts::sendMessage));
    // The method of the base class returns without waiting for the inbox. The method of this
    // fixture would let the search finish first.
    ASSERT_NO_FATAL_FAILURE(PlayStage::logInAgain());
    talk->getInputField()->setText("And stone?");
    tap(button(texts::sendMessage));
    seconds(4);
    rest();
    const auto lines = allShown<Label>(talk->getTableView());
    // The second letter reaches the client twice, by its own reply and in the searched lines, and
    // may show just once.
    EXPECT_EQ(std::count_if(lines.begin(), lines.end(), [](Label* each) { return each->getString() == "And stone?"; }), 1);
    talk->getInputField()->closeIME();
}

TEST_F(MailRoad, AGiftIsTakenOnceAndThanked) {
    pullAllPages();
    openType(MailInfo::Gift);
    ASSERT_TRUE(top<MailGiftReadPopUpView>());
    const Ref<MailInfo> gift = box()->findByType(MailInfo::Gift);
    // This place opens the question about deleting, as the end of the test shows once the reward
    // has been taken. Until then, nothing may happen.
    tap(Point(440, 41));
    EXPECT_FALSE(dialog()) << "a mail with a reward cannot be deleted";

    const auto before = player().items[200202];
    // Tap twice within one frame, so that the reply cannot arrive between the taps. After the reply, the same button sends thanks.
    const Point take = middleOf(button(texts::tapToClaim));
    for (int twice = 0; twice < 2; ++twice) {
        touchDown(take);
        touchUp(take);
    }
    rest();
    EXPECT_EQ(player().items[200202], before + 1);
    EXPECT_FALSE(dialog()) << question();
    press(texts::sayThankYou);
    ASSERT_TRUE(top<MailWritePopUpView>());
    EXPECT_EQ(player().items[200202], before + 1);
    // Double-tap so that the second touch ends after the answer, while the page slides away.
    RecordedNotifications recorded{"mail_send_success"};
    const Point place = middleOf(button(texts::sendMessage));
    touchDown(place);
    touchUp(place);
    touchDown(place);
    ASSERT_TRUE(eventually([&] { return !recorded.take().empty(); }));
    touchUp(place);
    rest();
    ASSERT_TRUE(top<MailGiftReadPopUpView>());
    const MailInfo* thanks = box()->findConversation(gift->fromUid, true);
    ASSERT_TRUE(thanks);
    // The giver may have answered by now, so count only the player's own lines.
    const server::PlayerState lord = player();
    int ownLines = 0;
    // Read from the server, because a second letter sent by the double tap would be stored there
    // even if the client hid it.
    for (const auto& line : lord.mails.at(std::stoi(thanks->uid)).chatmail().content()) ownLines += line.userid() == lord.uid;
    EXPECT_EQ(ownLines, 1);

    tap(Point(440, 41));
    rest();
    confirm();
    rest();
    EXPECT_EQ(top(), inbox.get());
    EXPECT_FALSE(player().mails.count(std::stoi(gift->uid)));
}

TEST_F(MailRoad, AGiftLeavesTheBagOnceAndOnlyForALordWhoExists) {
    constexpr int gift = 200202;
    // This changes the server's stock. The client keeps counts of its own, so the next line sets
    // them to the same value.
    servers.game().changePlayer(player().uid, [&](server::PlayerState& lord) { lord.items[itemIds::giftBox] = lord.items[gift] = 3; });
    for (const int id : {itemIds::giftBox, gift}) toolInfo(id).setCNT(3);
    const std::string friendUid = server::neighbours(9).back();
    const Ref<MailWritePopUpView> desk = MailWritePopUpView::createWithGift("", gift, itemIds::giftBox);
    popups()->addPopupInView(desk);
    rest();
    YesNoDialog::showYesDialog("Look here");
    seconds(0.7f);
    tap(desk->getContentField()->convertToWorldSpace({10, 10}));
    EXPECT_FALSE(desk->getContentField()->getIsEditing()) << "a dialog covers the text field";
    if (dialog()) confirm();
    // A gift uses up one box and one item. The unknown name must leave 3 of both, on the server
    // and on the client, and the page stays open for another try. The existing lord gets the gift,
    // which leaves 2 of both and closes the page.
    const std::pair<std::string, int> tries[] = {{"Nobody at all", 3}, {server::letterFrom(friendUid).sendername(), 2}};
    for (const auto& [name, left] : tries) {
        rest();
        ASSERT_EQ(top(), desk.get());
        desk->getNameField()->setText(name);
        press(texts::sendMessage);
        confirm();
        rest();
        for (const int id : {itemIds::giftBox, gift}) {
            EXPECT_EQ(player().items[id], left) << name;
            EXPECT_EQ(toolInfo(id).getCNT(), left) << name;
        }
    }
    EXPECT_EQ(top(), inbox.get());
    showTab(ConversationPage);
    const MailInfo* letter = box()->findConversation(friendUid, true);
    ASSERT_TRUE(letter);
    // The test typed no words, so the letter has to carry the standard text for a gift.
    EXPECT_EQ(letter->dialogs->at<MailDialogInfo>(0)->contents, lang(texts::smallGiftForYou));
}

TEST_F(MailRoad, GiftScreensShowStockAndCount) {
    constexpr int gift = 200202;
    for (const int id : {itemIds::friendsGift, gift}) toolInfo(id).setCNT(1235);
    popups()->addPopupInView(MailWritePopUpView::createWithGift("Petra", gift, itemIds::friendsGift));
    const Ref<MailGiftItemView> chooser = MailGiftItemView::create({620, 560}, itemIds::friendsGift);
    popups()->addPopupView(chooser);
    rest();
    ASSERT_TRUE(findText(chooser, "1,235"));
    // The second argument is the new total, not an increase: after 1235, the page must show 1,237
    // and not 2,472.
    items()->addTool(gift, 1237);
    rest();
    EXPECT_TRUE(findText(chooser, "1,237"));
    Array* choice = Array::create();
    // The notification carries the item and then the number of pieces. The question below
    // therefore names 15 of them.
    for (const int number : {gift, 15}) choice->addObject(Integer::create(number));
    post("msg.mail.gift.choose", choice);
    rest();
    press(texts::sendMessage);
    EXPECT_EQ(question(), lang(texts::askToSendGift, toolInfo(gift).getName() + " x 15", "Petra"));
}

TEST_F(MailRoad, TheLastGiftItemIsNoGiftItself) {
    // Clears the whole bag first, so that a number found on the page can only belong to the
    // wrapping item.
    for (auto& [id, item] : items()->items) item.setCNT(0);
    // Sending a gift uses up one of these items.
    for (const int wrapping : {itemIds::friendsGift, itemIds::allianceGift})
        for (const int owned : {1, 2}) {
            // With one item, the gift itself would use it up as its wrapping, so there is nothing
            // to give and no count may show. With two, one is left to give, and the count of 2
            // appears.
            toolInfo(wrapping).setCNT(owned);
            const Ref<MailGiftItemView> chooser = MailGiftItemView::create({620, 560}, wrapping);
            popups()->addPopupView(chooser);
            rest();
            EXPECT_EQ(findText(chooser, std::to_string(owned)) != nullptr, owned > 1) << wrapping;
            popups()->removePopupView(chooser);
        }
    // The loop above left two of these items. One is needed for the wrapping, so the page may
    // offer one at most.
    popups()->addPopupView(ToolNumSelectView::create(itemIds::friendsGift, ToolNumSelectView::Gift));
    rest();
    EXPECT_TRUE(findText(top(), "/1"));
}

TEST_F(MailRoad, ModeratorAndRoomLinesGetRowsThatOpenThem) {
    // Moderator's letters and room messages come as named pushes in JSON, not as protobuf mails.
    // The client has to make inbox rows of them by itself.
    servers.game().pushNamed("push.mail", R"({"type": 26, "uid": "m1", "fromUid": "7", "fromName": "Edda", "contents": "Be kind.",
                                              "unread": 1, "createTime": ${now}})");
    servers.game().pushNamed("push.chat.room.msg", R"({"roomId": "r1", "name": "Council", "senderUid": "8", "senderName": "Falk",
                                                       "body": {"type": 4, "msg": "At dawn."}})");
    rest();
    for (const auto& [type, words] : {std::pair(MailInfo::Moderator, "Be kind."), std::pair(MailInfo::ChatRoom, "At dawn.")}) {
        openType(type);
        ASSERT_TRUE(top<MailDialogView>()) << type;
        EXPECT_TRUE(findShown<Label>(top(), [text = words](Label* each) { return each->getString() == text; })) << type;
        back();
        // The pushed letter is unknown to the server, so opening it must not end in a message
        // about a failed request.
        EXPECT_FALSE(dialog()) << question();
        EXPECT_FALSE(box()->findByType(type)->isUnread()) << type;
    }
}

TEST_F(MailRoad, InvitationsAndModeratorLettersShowTheirText) {
    // A real neighbour supplies the sender's id and name. The text comes from the same notice for
    // both types, so both pages must show the same words.
    const ExMail sender = server::letterFrom(server::neighbours(14).back());
    for (const int type : {MailInfo::AllianceInvitation, MailInfo::Moderator}) {
        ExMail mail = server::noticeOf(105903, 105904);
        mail.set_type(type);
        mail.set_senderid(sender.senderid());
        mail.set_sendername(sender.sendername());
        server::deliverMail(servers, mail);
    }
    // Open the mails twice: as received by push, and as read from the inbox's list.
    for (const bool isNews : {true, false}) {
        // Changing the tab fetches the list again, and the second pass reads the mails from there
        // instead of from the push.
        if (!isNews) showTab(ReportPage);
        rest();
        openType(MailInfo::AllianceInvitation);
        EXPECT_TRUE(top<MailReadPopUpView>());
        EXPECT_TRUE(findText(top(), lang(texts::giftFromTraders)));
        EXPECT_TRUE(button(texts::joinByInvitation)) << "the mail has the button for joining";
        back();
        EXPECT_FALSE(box()->findByType(MailInfo::AllianceInvitation)->isUnread());
        openType(MailInfo::Moderator);
        EXPECT_TRUE(top<MailDialogView>());
        EXPECT_TRUE(findText(top(), lang(texts::giftFromTraders)));
        back();
    }
}

TEST_F(MailRoad, ARefusedConversationCanBeRequestedAgain) {
    const std::string partner = server::neighbours(1).front();
    // Names no operation, so the next mail request of any kind is refused. Here that is the one
    // that opens the conversation.
    servers.game().refuseNext("DceMailOpt", 111);
    box()->openMailDialogViewFirst("Aldric", partner);
    rest();
    confirm();
    rest();
    EXPECT_EQ(top(), inbox.get());
    // The refused request must leave nothing behind that marks the conversation as still opening,
    // or this second attempt would be ignored.
    box()->openMailDialogViewFirst("Aldric", partner);
    rest();
    EXPECT_TRUE(top<MailDialogView>());
}

TEST_F(MailRoad, ALettersAnswerClosesNoOtherPage) {
    showTab(ConversationPage);
    const std::string name = server::letterFrom(server::neighbours(1).front()).sendername();
    const auto write = [&](const std::string& words) {
        press(texts::writeNewMail);
        ASSERT_TRUE(top<MailWritePopUpView>());
        EXPECT_EQ(top<MailWritePopUpView>()->getContentField()->getText(), "") << "a letter that is being sent is no draft";
        top<MailWritePopUpView>()->getNameField()->setText(name);
        top<MailWritePopUpView>()->getContentField()->setText(words);
    };
    // The answer takes five seconds, enough to leave the first page and write on the second.
    servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
    write("The first.");
    tap(button(texts::sendMessage));
    back();
    write("The second.");
    const Ref<MailWritePopUpView> second = top<MailWritePopUpView>();
    // The first answer arrives during this wait. It must not close the page on top, which belongs
    // to another letter and whose text has not been sent.
    seconds(6);
    rest();
    EXPECT_EQ(top(), second.get());
    EXPECT_EQ(second->getContentField()->getText(), "The second.");
}

TEST_F(MailRoad, ALetterThatFailsLaterReturnsAsTheNextDraft) {
    showTab(ConversationPage);
    press(texts::writeNewMail);
    top<MailWritePopUpView>()->getNameField()->setText("Nobody");
    top<MailWritePopUpView>()->getContentField()->setText("Words.");
    // No lord has this name, so the answer that comes five seconds later is a failure. By then the
    // player has left the page and opened an empty one.
    servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
    tap(button(texts::sendMessage));
    back();
    press(texts::writeNewMail);
    seconds(6);
    confirm();
    rest();
    // On the first visit, the failed letter has to appear in the page that was already open. On
    // the second, it must have survived leaving and returning.
    for (int visit = 0; visit < 2; ++visit) {
        ASSERT_TRUE(top<MailWritePopUpView>());
        EXPECT_EQ(top<MailWritePopUpView>()->getNameField()->getText(), "Nobody");
        EXPECT_EQ(top<MailWritePopUpView>()->getContentField()->getText(), "Words.");
        back();
        press(texts::writeNewMail);
    }
}

TEST_F(MailRoad, AFailedLetterWaitsUntilTheNextOneIsSent) {
    const auto expectOnDesk = [](const char* name, const char* words) {
        ASSERT_TRUE(top<MailWritePopUpView>());
        EXPECT_EQ(top<MailWritePopUpView>()->getNameField()->getText(), name);
        EXPECT_EQ(top<MailWritePopUpView>()->getContentField()->getText(), words);
    };
    const auto write = [](const char* name, const char* words) {
        top<MailWritePopUpView>()->getNameField()->setText(name);
        top<MailWritePopUpView>()->getContentField()->setText(words);
    };
    showTab(ConversationPage);
    press(texts::writeNewMail);
    write("Nobody", "The first.");
    servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
    tap(button(texts::sendMessage));
    back();
    press(texts::writeNewMail);
    write("Edda", "The second.");
    // The failure of the first letter arrives while the page holds the second. It must not
    // overwrite those words, and it must not be lost either.
    seconds(6);
    confirm();
    rest();
    back();
    press(texts::writeNewMail);
    expectOnDesk("Edda", "The second.");
    // Leaving with empty fields deletes the second draft. Nothing stands in front of the failed
    // letter any more, so the next page shows it.
    write("", "");
    back();
    press(texts::writeNewMail);
    expectOnDesk("Nobody", "The first.");
}

TEST_F(MailRoad, ARefusedLetterChangesNoLaterDraft) {
    const std::string partner = server::neighbours(1).front(), name = server::letterFrom(partner).sendername();
    const auto write = [](const std::string& to, const char* words) {
        top<MailWritePopUpView>()->getNameField()->setText(to);
        top<MailWritePopUpView>()->getContentField()->setText(words);
    };
    showTab(ConversationPage);
    press(texts::writeNewMail);
    write(name, "Hello");
    servers.game().refuseNext("DceMailOpt", 111, op::mail::Write);
    // The refused "Hello" returns to this page, and the player then writes the draft "Hello to
    // you" over it.
    press(texts::sendMessage);
    confirm();
    write("Edda", "Hello to you");
    back();
    box()->openMailDialogViewFirst(name, partner);
    rest();
    ASSERT_TRUE(top<MailDialogView>());
    // The same word now goes out from a conversation and arrives. That must not settle the refused
    // letter: if the client cut "Hello" from the draft, " to you" would remain.
    top<MailDialogView>()->getInputField()->setText("Hello");
    press(texts::sendMessage);
    top<MailDialogView>()->getInputField()->closeIME();
    back();
    press(texts::writeNewMail);
    EXPECT_EQ(top<MailWritePopUpView>()->getContentField()->getText(), "Hello to you");
}

TEST_F(MailRoad, TextTypedDuringSendingIsTheNextDraft) {
    const std::string known = server::letterFrom(server::neighbours(1).front()).sendername();
    // When a letter has arrived, the sent words are cut from the front of the field: "Hello. And
    // stone?" leaves " And stone?". Text that does not begin with "Hello." stays whole. In the
    // last case the letter fails, and the typed text comes before the failed one.
    const struct {
        std::string name;
        const char *typed, *next;
    } cases[] = {{known, "Hello. And stone?", " And stone?"}, {known, "Stone?", "Stone?"}, {"Nobody", "Stone?", "Stone?"}};
    const auto words = [] { return top<MailWritePopUpView>()->getContentField(); };
    showTab(ConversationPage);
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name + each.typed);
        press(texts::writeNewMail);
        top<MailWritePopUpView>()->getNameField()->setText(each.name);
        words()->setText("Hello.");
        servers.game().answerLate("DceMailOpt", 3, op::mail::Write);
        const Ref<Button> send = button(texts::sendMessage);
        tap(send);
        words()->setText(each.typed);
        EXPECT_FALSE(send->isEnabled()) << "a second letter cannot be sent before the first one has arrived";
        seconds(4);
        settle();
        // A failure shows a message and keeps the page, so both have to be closed here. A success
        // closes the page by itself.
        if (each.name != known) {
            confirm();
            back();
        }
        EXPECT_EQ(findText(scene(), lang(texts::messageSent)) != nullptr, each.name == known);
        rest();
        ASSERT_EQ(top(), inbox.get());
        press(texts::writeNewMail);
        EXPECT_EQ(words()->getText(), each.next);
        words()->setText("");
        back();
    }
    // The loop has used up the typed text by now. Behind it, the letter to the unknown lord still
    // waits to return.
    press(texts::writeNewMail);
    EXPECT_EQ(words()->getText(), "Hello.") << "the failed letter returns as the draft";
}

TEST_F(MailRoad, ThanksAndGiftsKeepTheTypedText) {
    // Functions instead of pages, since each visit needs a new one. They cover thanks and the two
    // kinds of gift.
    const std::function<MailWritePopUpView*()> desks[] = {[] { return MailWritePopUpView::create("Edda", "", "", "100007"); },
                                                          [] { return MailWritePopUpView::createWithGift("Edda", -1, itemIds::giftBox); },
                                                          [] { return MailWritePopUpView::createWithGift("", 0, itemIds::friendsGift); }};
    for (const auto& desk : desks)
        for (const bool isBack : {false, true}) {
            popups()->addPopupInView(desk());
            rest();
            InputFieldMultiLine* field = top<MailWritePopUpView>()->getContentField();
            // On the first visit to each kind of page the words must be absent, although the
            // previous kind of page has just kept the same words. This shows that the drafts are
            // stored separately.
            EXPECT_EQ(field->getText() == "You are too kind.", isBack);
            field->setText("You are too kind.");
            back();
        }
}

TEST_F(MailRoad, AcceptingAnInvitationBlocksOtherActions) {
    openIn(ConversationPage, isInvitation);
    const Ref<PopupBaseView> talk = top();
    // An entry of this kind stands for an attack on its way to the city. The client has to stop
    // the player by itself, before any request goes out.
    watchtower()->enemies.emplace_back().type = MethodBattle;
    tap(button(texts::acceptRequest));
    EXPECT_EQ(servers.game().requestCount("DceAllianceOpt", op::alliance::AcceptInvitation), 0) << "an incoming attack prevents joining";
    watchtower()->enemies.clear();
    servers.game().answerLate("DceAllianceOpt", 5, op::alliance::AcceptInvitation);
    tap(button(texts::acceptRequest));
    // While the answer is awaited, the return button must do nothing. The page closes after the
    // player has joined.
    tap(hud()->m_popupReturnBtn);
    seconds(1);
    EXPECT_EQ(top(), talk.get());
    seconds(5);
    rest();
    EXPECT_TRUE(data()->playerInfo.isInAlliance());
    EXPECT_NE(top(), talk.get());
}

TEST_F(MailRoad, TheNextMessageWaitsForTheOneOnItsWay) {
    showTab(ConversationPage);
    open([](const MailInfo& mail) { return mail.totalNum == 14; });
    InputFieldMultiLine* field = top<MailDialogView>()->getInputField();
    // The second pair has 1100 characters together, more than the 1,000 that a single letter may
    // have. The text in the field may be too long for one letter as long as its first part is
    // still being sent.
    const std::pair<std::string, std::string> cases[] = {{"And stone?", " Or iron?"}, {std::string(900, 'x'), std::string(200, 'y')}};
    for (const auto& [sent, next] : cases) {
        servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
        // The first pass sends the message. In the second, the player has typed more and taps
        // again, which must send nothing. Once the answer has come, the sent part leaves the field
        // and the rest stays.
        for (const std::string& typed : {sent, sent + next}) {
            field->setText(typed);
            tap(button(texts::sendMessage));
        }
        seconds(6);
        rest();
        EXPECT_EQ(field->getText(), next);
        EXPECT_FALSE(findText(top(), sent + next));
    }
}

TEST_F(MailRoad, TextTypedDuringSendingSurvivesItsPage) {
    showTab(ConversationPage);
    const auto field = [&] { return top<MailDialogView>()->getInputField(); };
    const std::string sent = "And stone?";
    for (const bool isRefused : {false, true}) {
        for (const bool isBackInTime : {false, true}) {
            SCOPED_TRACE(testing::Message() << isRefused << isBackInTime);
            // Looks for 14 lines or more, because accepted messages from earlier passes have
            // lengthened the conversation.
            const auto reopen = [&] { open([](const MailInfo& mail) { return mail.totalNum >= 14; }); };
            reopen();
            field()->setText(sent);
            if (isRefused)
                servers.game().refuseNext("DceMailOpt", 111, op::mail::Write, 5);
            else
                servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
            tap(button(texts::sendMessage));
            field()->setText(sent + " Or iron?");
            back();
            // The page is open again either before the answer arrives or only afterwards, so the
            // text has to be right both in an open field and in a stored draft.
            if (isBackInTime) reopen();
            seconds(6);
            if (isRefused) confirm();
            rest();
            if (!isBackInTime) reopen();
            // A refused message returns in front of the words typed since: "And stone? Or iron?".
            // After an accepted one, just " Or iron?" is left.
            EXPECT_EQ(field()->getText(), (isRefused ? sent : "") + " Or iron?");
            // Leaving with an empty field deletes the draft, which would otherwise show in the
            // next pass.
            field()->setText("");
            back();
        }
    }
}

TEST_F(MailRoad, ALetterAnsweredAfterAMinuteIsNoDraft) {
    constexpr int minute = 61;
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    showTab(ConversationPage);
    for (const bool isReply : {false, true}) {
        SCOPED_TRACE(isReply);
        const auto openPage = [&] {
            if (!isReply) return press(texts::writeNewMail);
            box()->openConversationWith(name, partner);
            rest();
        };
        const auto field = [&] { return isReply ? top<MailDialogView>()->getInputField() : top<MailWritePopUpView>()->getContentField(); };
        openPage();
        if (!isReply) top<MailWritePopUpView>()->getNameField()->setText(name);
        field()->setText("Any news?");
        // The answer comes 81 seconds after the tap. After 61 seconds the client has stopped
        // waiting and frees the button, but the letter has not failed.
        servers.game().answerLate("DceMailOpt", minute + 20, op::mail::Write);
        const Ref<Button> send = button(texts::sendMessage);
        tap(send);
        frames(minute, 1);
        EXPECT_TRUE(send->isEnabled()) << "the player can try again";
        back();
        // Covers the remaining 20 seconds, in which the late answer arrives. It must remove the
        // text kept as a draft when the page was left.
        frames(20, 1);
        rest();
        ASSERT_EQ(top(), inbox.get());
        openPage();
        EXPECT_EQ(field()->getText(), "");
        back();
    }
}

/// A conversation gets its id with its first message, after the player has left the page with a draft.
TEST_F(MailRoad, ADraftStaysWhenItsConversationBegins) {
    enum First { Player, Partner, Moderator };
    const std::vector<std::string> strangers = server::neighbours(15);
    const auto field = [] { return top<MailDialogView>()->getInputField(); };
    for (const First first : {Player, Partner, Moderator}) {
        SCOPED_TRACE(first);
        const bool isPartnerFirst = first == Partner;
        // Three different strangers, because each pass leaves a conversation behind and the next
        // one needs a partner without any.
        const std::string partner = strangers[first == Moderator ? 14 : isPartnerFirst ? 10 : 11];
        const std::string name = server::letterFrom(partner).sendername();
        ASSERT_FALSE(box()->findConversation(partner, true));
        // The reply to a moderator's letter begins a conversation of its own.
        if (first == Moderator)
            box()->addMail(rowOf({{"uid", "m1"}, {"type", int{MailInfo::Moderator}}, {"fromUid", partner}, {"fromName", name}}), true,
                           false);
        const auto openPage = [&] {
            box()->openConversationWith(name, partner);
            rest();
            ASSERT_TRUE(top<MailDialogView>());
        };
        ASSERT_NO_FATAL_FAILURE(openPage());
        field()->setText("Hello.");
        // If the player begins, the first message is on its way when the page closes, and words
        // typed since remain in the field. If the partner begins, "Hello." has not been sent at
        // all.
        if (!isPartnerFirst) {
            servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
            tap(button(texts::sendMessage));
            field()->setText("Hello. And stone?");
        }
        back();
        if (isPartnerFirst)
            servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
                ExMail letter = server::letterFrom(partner);
                server::addLine(letter, partner, "Are you there?");
                server::fileMail(there, letter);
            });
        seconds(6);
        // Going to another tab and back fetches the list again. This is how the client learns of
        // the letter that was filed on the server without a push.
        showTab(ReportPage);
        showTab(ConversationPage);
        ASSERT_TRUE(box()->findConversation(partner, true));
        ASSERT_NO_FATAL_FAILURE(openPage());
        // The draft was kept before the conversation had an id and must still be found now.
        // "Hello." was never sent in the partner's case. In the others it has arrived, so only the
        // rest is left.
        EXPECT_EQ(field()->getText(), isPartnerFirst ? "Hello." : " And stone?");
        back();
    }
}

TEST_F(MailRoad, AStrangersLetterShowsInTheUnusedConversation) {
    const std::vector<std::string> strangers = server::neighbours(15);
    showTab(ConversationPage);
    // The letter arrives while the page is open or after it has closed, and while the connection stands or is lost.
    const struct { bool isOpen, isOnline; } arrivals[] = {{true, true}, {true, false}, {false, true}, {false, false}};
    for (const auto& [isOpen, isOnline] : arrivals) {
        SCOPED_TRACE(text::format("%d %d", isOpen, isOnline));
        // Gives each case its own stranger: 13 and 12 while the page is open, 11 and 10 after it
        // has closed. Otherwise the conversation of an earlier case would already exist.
        const std::string& partner = strangers[10 + 2 * isOpen + isOnline];
        ExMail letter = server::letterFrom(partner);
        server::addLine(letter, partner, "Well met!");
        const auto openPage = [&] {
            box()->openConversationWith(letter.sendername(), partner);
            rest();
            ASSERT_TRUE(top<MailDialogView>());
        };
        ASSERT_FALSE(box()->findConversation(partner, true));
        ASSERT_NO_FATAL_FAILURE(openPage());
        if (!isOpen) {
            back();
            EXPECT_FALSE(findText(inbox, letter.sendername())) << "the inbox lists no unused conversation";
        }
        if (isOnline) {
            server::deliverMail(servers, letter);
            rest();
        } else {
            servers.game().closeConnections();
            // Filed on the server without a push, since no connection stands. The client finds the
            // letter after the log-in.
            servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) { server::fileMail(there, letter); });
            ASSERT_NO_FATAL_FAILURE(logInAgain());
        }
        if (!isOpen) ASSERT_NO_FATAL_FAILURE(openPage());
        EXPECT_TRUE(findText(top(), "Well met!"));
        // The letter counts as unread while its page is open. Leaving the page must lower the
        // count by exactly one.
        const int unread = data()->unreadMail[ConversationPage];
        back();
        EXPECT_EQ(data()->unreadMail[ConversationPage], unread - 1);
    }
}

TEST_F(MailRoad, AMessageThatFailsLaterReturnsToItsField) {
    showTab(ConversationPage);
    open([](const MailInfo& mail) { return mail.totalNum >= 14; });
    const Ref<MailDialogView> talk = top<MailDialogView>();
    talk->getInputField()->setText("And stone?");
    servers.game().refuseNext("DceMailOpt", 111, op::mail::Write, 5);
    tap(button(texts::sendMessage));
    // Another page covers the conversation for a while and closes before the refusal arrives. The
    // words must then return to the field that is already open.
    ViewTable::open("VipDetailView");
    seconds(1);
    back();
    ASSERT_EQ(top<MailDialogView>(), talk.get());
    seconds(6);
    confirm();
    EXPECT_EQ(talk->getInputField()->getText(), "And stone?");
}

TEST_F(MailRoad, TheServerTakesTheLongestLetter) {
    showTab(ConversationPage);
    open([](const MailInfo& mail) { return mail.totalNum == 14; });
    const Ref<MailDialogView> talk = top<MailDialogView>();
    std::string castles;
    // This character takes four bytes in UTF-8, so a server that counted bytes would refuse the
    // letter at a quarter of its length. Client and server both have to count characters.
    for (int i = 0; i < rules::longestLetter; ++i) castles += "🏰";
    talk->getInputField()->setText(castles);
    press(texts::sendMessage);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(talk->getInputField()->getText(), "");
    talk->getInputField()->closeIME();
}

TEST_F(MailRoad, ADraftLongerThanALetterStaysWhole) {
    const std::string partner = server::neighbours(12).back(), words(2500, 'x');
    // Stored directly under the key of this conversation. With 2500 characters, the draft is
    // longer than a letter may be, but opening the page must not shorten it.
    drafts::keep("talk." + partner, words);
    // The second visit shows that neither the attempt to send nor leaving the page has cut the
    // draft.
    for (int visit = 0; visit < 2; ++visit) {
        box()->openConversationWith("Aldric", partner);
        rest();
        ASSERT_TRUE(top<MailDialogView>());
        press(texts::sendMessage);
        EXPECT_TRUE(findText(scene(), lang("client.messageTooLong", "1,000")));
        EXPECT_TRUE(top<MailDialogView>()->getInputField()->getText() == words);
        top<MailDialogView>()->getInputField()->closeIME();
        back();
    }
    // The client notices the length by itself, so no letter may have reached the server.
    EXPECT_EQ(servers.game().requestCount("DceMailOpt", op::mail::Write), 0);
}

/// The server is silent for more than a minute, so the player sends the letter again.
TEST_F(MailRoad, ALetterSentTwiceReturnsOnce) {
    constexpr int minute = 61;
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    showTab(ConversationPage);
    for (const bool isReply : {false, true}) {
        SCOPED_TRACE(isReply);
        if (isReply) {
            box()->openConversationWith(name, partner);
            rest();
            top<MailDialogView>()->getInputField()->setText("Any news?");
        } else {
            press(texts::writeNewMail);
            top<MailWritePopUpView>()->getNameField()->setText(name);
            top<MailWritePopUpView>()->getContentField()->setText("Any news?");
        }
        for (int twice = 0; twice < 2; ++twice) {
            // Three minutes without an answer, while the client waits for just one. The button
            // works again after each pass, so the same text goes out twice.
            servers.game().answerLate("DceMailOpt", 3 * minute, op::mail::Write);
            tap(button(texts::sendMessage));
            frames(minute, 1);
        }
        back();
        servers.game().closeConnections();
        ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
        // A reply returns to the draft of its conversation. A new letter returns to a place of its
        // own, behind the page's current draft.
        const std::string page = isReply ? "talk." + partner : drafts::returnedTo("letter");
        EXPECT_EQ(drafts::get(page), "Any news?");
        // A second copy of the text would have been put here, behind the first.
        EXPECT_EQ(drafts::get(drafts::returnedTo(page)), "");
        ASSERT_NO_FATAL_FAILURE(logInAgain());
    }
}

/// The connection is lost while the same text is under way to several lords. Some of the letters may have reached the server.
TEST_F(MailRoad, TheSameTextReturnsForEachReceiver) {
    const std::vector<std::string> lords = server::neighbours(15);
    showTab(ConversationPage);
    // The last page is either still open or already closed when the connection breaks. Its text
    // then comes back into an open page or as a stored draft.
    for (const bool staysOnPage : {true, false})
        for (const int arrived : {0b000, 0b001, 0b010, 0b100, 0b101}) {
            // Each case has a text of its own: the last case's letters are still in the conversations.
            const std::string words = text::format("Join us! %d %d", staysOnPage, arrived);
            SCOPED_TRACE(words);
            std::multiset<Letter> lost;
            for (int i = 0; i < 3; ++i) {
                const Letter letter(server::letterFrom(lords[12 + i]).sendername(), words);
                // The shift comes before the bitwise and, so bit i of arrived tells whether letter
                // i reaches the server. With 0b101, letters 0 and 2 arrive, and letter 1 alone
                // must return.
                const bool arrives = arrived & 1 << i;
                press(texts::writeNewMail);
                ASSERT_NO_FATAL_FAILURE(sendWithoutReply(letter, arrives));
                if (!arrives) lost.insert(letter);
                if (i < 2 || !staysOnPage) back();
            }
            servers.game().closeConnections();
            ASSERT_NO_FATAL_FAILURE(logInAgain());
            // Gives the client time to look for the letters on the server. Before that, it cannot
            // know which of them are lost.
            seconds(2);
            EXPECT_EQ(takeDrafts(), lost);
        }
}

/// The first letter has no reply for a minute, so the player sends another one from the same page. Then the connection is lost.
TEST_F(MailRoad, BothLettersOfAPageReturn) {
    constexpr int minute = 61;
    const std::vector<std::string> lords = server::neighbours(15);
    const std::string lord = server::letterFrom(lords[12]).sendername(), other = server::letterFrom(lords[13]).sendername();
    // The second letters differ from this one by their text, by their receiver or by both, and the
    // last one even begins with the same words. A client that compared just the name or just the
    // beginning would lose one of the two.
    const Letter first(lord, "Any news?");
    showTab(ConversationPage);
    for (const bool staysOnPage : {true, false})
        for (const Letter& second : {Letter(lord, "And stone?"), Letter(other, "Any news?"), Letter(other, "Any news? And stone?")}) {
            SCOPED_TRACE(testing::Message() << staysOnPage << second.first << second.second);
            press(texts::writeNewMail);
            ASSERT_NO_FATAL_FAILURE(sendWithoutReply(first, false));
            // After this time the client allows another letter from the same page, although the
            // first is still unanswered.
            frames(minute, 1);
            ASSERT_NO_FATAL_FAILURE(sendWithoutReply(second, false));
            if (!staysOnPage) back();
            servers.game().closeConnections();
            ASSERT_NO_FATAL_FAILURE(logInAgain());
            EXPECT_EQ(takeDrafts(), (std::multiset<Letter>{first, second}));
        }
}

/// The player leaves a conversation, comes back and writes on, while the replies are on their way. Then the connection is lost.
TEST_F(MailRoad, LinesOfAConversationReturnInOrder) {
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    const auto openPage = [&] {
        box()->openConversationWith(name, partner);
        rest();
    };
    showTab(ConversationPage);
    // Bit i tells whether line i reaches the server, so the four values cover both lines lost, one
    // of them and neither.
    for (const int arrived : {0b00, 0b01, 0b10, 0b11}) {
        SCOPED_TRACE(arrived);
        std::string lost;
        for (int i = 0; i < 2; ++i) {
            // The first line begins with the whole second line.
            const std::string line = text::format(i ? "Line %d" : "Line %d please", arrived);
            const bool arrives = arrived & 1 << i;
            if (!arrives) lost += (lost.empty() ? "" : " ") + line;
            openPage();
            ASSERT_NO_FATAL_FAILURE(sendWithoutReply(top<MailDialogView>()->getInputField(), line, arrives));
            back();
        }
        servers.game().closeConnections();
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        seconds(2);
        openPage();
        EXPECT_EQ(top<MailDialogView>()->getInputField()->getText(), lost);
        top<MailDialogView>()->getInputField()->setText("");
        back();
    }
}

TEST_F(MailRoad, ALineSentAgainWithMoreWordsLeavesItsField) {
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    showTab(ConversationPage);
    // "Hi" is lost and returns to the field. The player then completes it to "Hi there", which
    // arrives. The old "Hi" must not return again, since the longer line has replaced it.
    for (const auto& [line, arrives] : {std::pair("Hi", false), {"Hi there", true}}) {
        box()->openConversationWith(name, partner);
        rest();
        ASSERT_NO_FATAL_FAILURE(sendWithoutReply(top<MailDialogView>()->getInputField(), line, arrives));
        back();
        servers.game().closeConnections();
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        seconds(2);
    }
    box()->openConversationWith(name, partner);
    rest();
    EXPECT_EQ(top<MailDialogView>()->getInputField()->getText(), "");
}

TEST_F(MailRoad, ABegunLetterStaysWholeWhenTheLastHasArrived) {
    const Letter last(server::letterFrom(server::neighbours(12).back()).sendername(), "Any news?");
    const Letter next(last.first, "Any news? And stone?");
    showTab(ConversationPage);
    press(texts::writeNewMail);
    ASSERT_NO_FATAL_FAILURE(sendWithoutReply(last, true));
    back();
    press(texts::writeNewMail);
    // The new letter begins with the words of the last one, but it was typed on a fresh page. When
    // the client finds out that the last letter has arrived, it must not cut those words from this
    // draft.
    top<MailWritePopUpView>()->getNameField()->setText(next.first);
    top<MailWritePopUpView>()->getContentField()->setText(next.second);
    servers.game().closeConnections();
    ASSERT_NO_FATAL_FAILURE(logInAgain());
    seconds(2);
    EXPECT_EQ(takeDrafts(), std::multiset<Letter>{next});
}

TEST_F(MailRoad, ARefusedLetterReturnsDespiteAnUnansweredOne) {
    constexpr int minute = 61;
    const std::string known = server::letterFrom(server::neighbours(12).back()).sendername();
    const auto write = [](const std::string& name, const std::string& words) {
        top<MailWritePopUpView>()->getNameField()->setText(name);
        top<MailWritePopUpView>()->getContentField()->setText(words);
    };
    // The refused letter goes to the same lord as the unanswered one, or to a name that does not
    // exist. In both cases it must return with its own name and text.
    for (const auto& [name, words] : {std::pair<std::string, std::string>(known, "And stone?"), {"Nobody", "Any news?"}}) {
        press(texts::writeNewMail);
        write(known, "Any news?");
        servers.game().answerLate("DceMailOpt", 2 * minute, op::mail::Write);
        tap(button(texts::sendMessage));
        // Waits until the page allows a second letter while the first is still without an answer.
        frames(minute, 1);
        write(name, words);
        servers.game().refuseNext("DceMailOpt", 111, op::mail::Write, 5);
        tap(button(texts::sendMessage));
        back();
        seconds(6);
        confirm();
        press(texts::writeNewMail);
        EXPECT_EQ(top<MailWritePopUpView>()->getNameField()->getText(), name);
        EXPECT_EQ(top<MailWritePopUpView>()->getContentField()->getText(), words);
        write("", "");
        back();
        // Lets the rest of the two minutes pass, so that the answer to the first letter arrives in
        // this pass and not in the next.
        frames(minute, 1);
        rest();
    }
}

/// After a log-in, the game searches a conversation for a letter whose reply was lost.
TEST_F(MailRoad, AConversationOpenedDuringASearchHasNoGap) {
    constexpr int newLines = 60, linesBeforeTheLetter = 15, secondsBetweenLines = 20;
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    const auto pagesSearched = [this] { return servers.game().requestCount("DceMailOpt", op::mail::OpenConversation); };
    // Counts on through both passes, so that the text of a line equals its place in the whole
    // conversation.
    int lines = 0;
    for (const bool isInInbox : {true, false}) {
        SCOPED_TRACE(isInInbox);
        // Notes a letter as unanswered without sending one. After the log-in, the client therefore
        // searches the conversation for it from the newest line backwards.
        drafts::addUnanswered(drafts::letters, {"talk." + partner, "Any news?", partner, now()});
        servers.game().closeConnections();
        servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
            ExMail letter = server::letterFrom(partner);
            // Lines run from 300 seconds before the letter's time to 880 seconds after it. With
            // ten lines on a page, the search has to pass the 45 newer lines first and takes
            // several requests.
            for (int i = -linesBeforeTheLetter; i < newLines - linesBeforeTheLetter; ++i)
                server::addLine(letter, partner, std::to_string(lines++)).set_time(now() + i * secondsBetweenLines);
            server::fileMail(there, letter);
        });
        const int before = pagesSearched();
        ASSERT_NO_FATAL_FAILURE(PlayStage::logInAgain());
        // Exactly three pages have been requested, so the search is still under way when the
        // conversation is opened from the inbox or by name.
        ASSERT_TRUE(eventually([&] { return pagesSearched() == before + 3; }));
        if (isInInbox)
            showTab(ConversationPage);
        else
            box()->openConversationWith(name, partner);
        rest();
        const MailInfo* talk = box()->findConversation(partner, true);
        ASSERT_TRUE(talk);
        // The lines held must be the newest ones without a gap. If 30 of 60 are held, the first
        // has to be "30" and the last "59".
        for (unsigned i = 0; i < talk->dialogs->count(); ++i)
            EXPECT_EQ(talk->dialogs->at<MailDialogInfo>(i)->contents, std::to_string(lines - talk->dialogs->count() + i));
    }
    EXPECT_TRUE(top<MailDialogView>());
}

TEST_F(MailRoad, OlderLinesRequestedAtALogInLeaveNoGap) {
    constexpr int lines = 60;
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
        ExMail letter = server::letterFrom(partner);
        for (int i = 0; i < lines; ++i) server::addLine(letter, partner, std::to_string(i));
        server::fileMail(there, letter);
    });
    box()->openConversationWith(name, partner);
    rest();
    const Ref<MailInfo> talk = box()->findConversation(partner, true);
    ASSERT_TRUE(talk);
    // The number of the next page follows from the lines held: with ten lines it is page 1, with
    // twenty page 2. This holds as long as the lines fill whole pages, which the check below
    // confirms.
    const auto loadOlder = [&] { box()->reloadMailDialogMore(text::toInt(talk->uid), countOf(talk->dialogs) / MailController::pageSize); };
    for (int page = 0; page < 2; ++page) loadOlder(), rest();
    ASSERT_EQ(countOf(talk->dialogs), 3 * MailController::pageSize);
    servers.game().closeConnections();
    // Does not wait for the inbox, so the request for older lines goes out while the client is
    // still renewing the conversation.
    ASSERT_NO_FATAL_FAILURE(PlayStage::logInAgain());
    loadOlder();
    rest();
    // The log-in may have shortened the conversation, so the number is read again. Whatever is
    // held must end with the newest line and have no gap.
    const int held = countOf(talk->dialogs);
    for (int i = 0; i < held; ++i) EXPECT_EQ(talk->dialogs->at<MailDialogInfo>(i)->contents, std::to_string(lines - held + i));
}

TEST_F(MailRoad, TypedTextSurvivesAVisitToAnotherApp) {
    const auto lookAway = [this](int absence) {
        Application::getInstance()->applicationDidEnterBackground();
        // Imitates the end of the game without quitting. The pages close first, then reload reads
        // the stored settings again. Drafts that were not stored when the game went into the
        // background are gone afterwards.
        if (!absence) {
            popups()->removeAllPopupView();
            defaults()->reload();
        }
        clock::advance(absence);
        Application::getInstance()->applicationWillEnterForeground();
        // After more than a minute the game leaves the city to log in again. Without waiting for
        // this, the next check could still see the old city.
        if (absence > 60) ASSERT_TRUE(eventually([this] { return !isInCity(); }));
        ASSERT_TRUE(eventually([this] { return isInCity() && !top(); }));
        tap(hud()->m_mailBG);
        // The former inbox was closed with its pages, so the fixture needs the new one.
        inbox = top<MailPopUpView>();
        ASSERT_TRUE(inbox);
        rest();
        showTab(ConversationPage);
    };
    // Seconds of absence. After a minute, the game logs in again; 0 means that the system ends the game, so only stored drafts remain.
    for (const int absence : {0, 5, 300}) {
        SCOPED_TRACE(absence);
        showTab(ConversationPage);
        press(texts::writeNewMail);
        top<MailWritePopUpView>()->getNameField()->setText("Aldric");
        top<MailWritePopUpView>()->getContentField()->setText("Dear neighbour");
        ASSERT_NO_FATAL_FAILURE(lookAway(absence));
        press(texts::writeNewMail);
        EXPECT_EQ(top<MailWritePopUpView>()->getNameField()->getText(), "Aldric");
        EXPECT_EQ(top<MailWritePopUpView>()->getContentField()->getText(), "Dear neighbour");
        back();

        const auto isTalk = [](const MailInfo& mail) { return mail.totalNum == 14; };
        open(isTalk);
        top<MailDialogView>()->getInputField()->setText("And iron?");
        ASSERT_NO_FATAL_FAILURE(lookAway(absence));
        open(isTalk);
        EXPECT_EQ(top<MailDialogView>()->getInputField()->getText(), "And iron?");
        back();
    }
}

TEST_F(MailRoad, NoLettersToOneselfOrToAFormerAlliance) {
    // Shows the player's own profile, which must not offer to write a letter.
    popups()->addPopupInView(RoleInfoView::create(&data()->playerInfo));
    rest();
    EXPECT_FALSE(button(texts::mailThisPlayer));
    // The player is in no alliance, although this page was opened for a letter to one. Sending
    // must end in a short notice without a dialog, and the words stay in the field.
    box()->openMailDialogViewFirst(lang(texts::mailToAllTitle), data()->playerInfo.uid, "", MailInfo::AllianceLetter);
    rest();
    ASSERT_TRUE(top<MailDialogView>());
    top<MailDialogView>()->getInputField()->setText("Hello, all.");
    press(texts::sendMessage);
    EXPECT_FALSE(dialog()) << question();
    EXPECT_TRUE(findText(scene(), lang(texts::noAllianceToMail)));
    EXPECT_EQ(top<MailDialogView>()->getInputField()->getText(), "Hello, all.");
    top<MailDialogView>()->getInputField()->closeIME();
}

TEST_F(MailRoad, ARefusedLetterStaysOnItsPageWithTheReason) {
    constexpr int firstNewMail = 100000, mostMails = 2000;
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        // Fills the mailbox on the server up to 2000 mails. Indexing creates a mail that is
        // missing, so the size grows with each pass.
        for (int id = firstNewMail; lord.mails.size() < mostMails; ++id) lord.mails[id].set_id(id);
    });
    const std::string neighbour = server::neighbour(server::neighbours(1).front()).nickname();
    showTab(ConversationPage);
    press(texts::writeNewMail);
    const Ref<MailWritePopUpView> desk = top<MailWritePopUpView>();
    ASSERT_TRUE(desk);
    desk->getNameField()->setText("Nobody at all");
    // The name alone is not enough: without words there is nothing to send.
    EXPECT_FALSE(button(texts::sendMessage)->isEnabled());
    desk->getContentField()->setText("Hello?");
    // The mailbox is full in all three cases, yet the first two must report the wrong name. The
    // lack of space is reported only if the receiver is right.
    for (const auto& [name, reason] : {std::pair<std::string, const char*>{"Nobody at all", texts::unknownLordName},
                                       {player().name, texts::cannotWriteToYourself},
                                       {neighbour, texts::deleteMailFirst}}) {
        desk->getNameField()->setText(name);
        press(texts::sendMessage);
        EXPECT_EQ(question(), lang(reason));
        confirm();
        rest();
        EXPECT_EQ(top(), desk.get());
        EXPECT_EQ(desk->getContentField()->getText(), "Hello?");
    }
}

TEST_F(MailRoad, ALostLetterClosesItsPageOnceItHasArrived) {
    showTab(ConversationPage);
    const std::string known = (*std::find_if(box()->mails.begin(), box()->mails.end(), [](const auto& each) {
                                  return each.second->isPrivateLetter();
                              })).second->fromName;
    for (const std::string& name : {known, std::string(server::neighbour(server::neighbours(12).back()).nickname())}) {
        SCOPED_TRACE(name);
        press(texts::writeNewMail);
        const Ref<MailWritePopUpView> desk = top<MailWritePopUpView>();
        ASSERT_TRUE(desk);
        desk->getNameField()->setText(name);
        desk->getContentField()->setText("Any news?");
        // The first attempt never reaches the server, so the page stays open after the log-in and
        // the player can send the same words again.
        servers.game().closeInsteadOfHearing("DceMailOpt", op::mail::Write);
        tap(button(texts::sendMessage));
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        EXPECT_EQ(top(), desk.get());
        // This time the letter is stored and just its answer is lost. The log-in must show that it
        // has arrived, and the page closes.
        servers.game().closeInsteadOfAnswering("DceMailOpt", op::mail::Write);
        tap(button(texts::sendMessage));
        ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
        // Simulate that the receiver has answered the letter before the player logs in again.
        servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
            const auto sent = std::find_if(there.mails.begin(), there.mails.end(), [&](const auto& each) {
                return each.second.type() == server::Letter && each.second.sendername() == name;
            });
            ASSERT_TRUE(sent != there.mails.end());
            // The receiver's line now follows the player's, so the client has to look further back
            // than the last line to find the letter.
            ExMail letter = server::letterFrom(sent->second.senderid());
            server::addLine(letter, letter.senderid(), "Nothing yet.");
            server::fileMail(there, letter);
        });
        ASSERT_NO_FATAL_FAILURE(logInAgain());
        EXPECT_EQ(top(), inbox.get());
    }
}

TEST_F(MailRoad, ALostLetterStaysThoughItsReceiverWrites) {
    showTab(ConversationPage);
    // Picks a conversation without unread lines, so the partner's new line is a clear change. The
    // client must not take such a change for a sign that its own letter has arrived.
    const auto read = std::find_if(box()->mails.begin(), box()->mails.end(), [](const auto& each) {
        return each.second->isPrivateLetter() && !each.second->isUnread() && each.second->isOnServer();
    });
    ASSERT_TRUE(read != box()->mails.end());
    const std::string partner = read->second->fromUid;
    press(texts::writeNewMail);
    const Ref<MailWritePopUpView> desk = top<MailWritePopUpView>();
    ASSERT_TRUE(desk);
    desk->getNameField()->setText(read->second->fromName);
    desk->getContentField()->setText("Any news?");
    // The letter is lost on its way, and the only new line on the server comes from the partner.
    // The page with the unsent words has to stay open.
    servers.game().closeInsteadOfHearing("DceMailOpt", op::mail::Write);
    tap(button(texts::sendMessage));
    ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
        ExMail letter = server::letterFrom(partner);
        server::addLine(letter, partner, "Are you there?");
        server::fileMail(there, letter);
    });
    ASSERT_NO_FATAL_FAILURE(logInAgain());
    EXPECT_EQ(top(), desk.get());
}

/// The player sends a letter and leaves the page. The server receives the letter, but the connection is lost before its reply.
TEST_F(MailRoad, LettersThatArrivedWithoutAnAnswerAreNoDrafts) {
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    const std::pair<const char*, std::function<void()>> pages[] = {
        {"Letter",
         [&] {
             press(texts::writeNewMail);
             top<MailWritePopUpView>()->getNameField()->setText(name);
         }},
        {"Reply",
         [&] {
             box()->openConversationWith(name, partner);
             rest();
         }},
    };
    const auto field = [] {
        // The conversation and the page for new letters have different fields. Whichever page is
        // on top decides.
        return top<MailDialogView>() ? top<MailDialogView>()->getInputField() : top<MailWritePopUpView>()->getContentField();
    };
    // The receiver may have written more messages than fit on two pages.
    for (const int answers : {0, 25})
        for (const auto& [kind, openPage] : pages)
            // While the letter is written, the inbox below may show the conversations or another tab.
            for (const MailPage tab : {ConversationPage, ReportPage}) {
                // Words of its own for each case, because the letters of earlier cases remain in
                // the same conversation and would be found instead.
                const std::string words = text::format("%s %d %d", kind, tab, answers);
                SCOPED_TRACE(words);
                showTab(tab);
                openPage();
                field()->setText(words);
                servers.game().answerLate("DceMailOpt", 5, op::mail::Write);
                tap(button(texts::sendMessage));
                // A few frames let the letter go out before the page closes and the connection
                // breaks.
                frames(5);
                back();
                servers.game().closeConnections();
                ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
                if (answers)
                    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
                        ExMail letter = server::letterFrom(partner);
                        // With ten lines on a page, 25 answers push the player's letter to the
                        // third page, so the client has to search beyond the second.
                        for (int i = 0; i < answers; ++i) server::addLine(letter, partner, "Thank you!");
                        server::fileMail(there, letter);
                    });
                ASSERT_NO_FATAL_FAILURE(logInAgain());
                ASSERT_EQ(top(), inbox.get());
                openPage();
                // Searching several pages takes a while. The field may still hold the words at
                // first but has to become empty.
                EXPECT_TRUE(eventually([&] { return field()->getText().empty(); })) << field()->getText();
                back();
            }
}

/// The system ends the game in the background, before the answer to a letter has come.
TEST_F(MailRoad, UnansweredLettersSurviveTheEndOfTheGame) {
    // The name finds the receiver on the page for new letters, the id opens the conversation. Both
    // belong to the same lord, since each case tests one of the two pages.
    const std::string partner = server::neighbours(12).back(), name = server::letterFrom(partner).sendername();
    const std::string settings = engine::Files::shared()->getWritablePath() + "settings.json";
    for (const bool hasArrived : {false, true})
        for (const bool isReply : {false, true}) {
            SCOPED_TRACE(testing::Message() << isReply << hasArrived);
            const auto openPage = [&] {
                if (isReply) {
                    box()->openConversationWith(name, partner);
                    rest();
                } else {
                    press(texts::writeNewMail);
                }
            };
            const auto field = [&] {
                return isReply ? top<MailDialogView>()->getInputField() : top<MailWritePopUpView>()->getContentField();
            };
            showTab(ConversationPage);
            openPage();
            if (!isReply) top<MailWritePopUpView>()->getNameField()->setText(name);
            field()->setText("Any news?");
            servers.game().answerLate("DceMailOpt", 60, op::mail::Write);
            const int letters = servers.game().requestCount("DceMailOpt", op::mail::Write);
            tap(button(texts::sendMessage));
            ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceMailOpt", op::mail::Write) > letters; }));
            if (!hasArrived)
                servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
                    // Imitates a letter that got lost by deleting the whole conversation on the
                    // server. Erasing returns the next mail, so the loop stays valid while it
                    // removes entries.
                    for (auto mail = there.mails.begin(); mail != there.mails.end();)
                        mail = mail->second.senderid() == partner ? there.mails.erase(mail) : std::next(mail);
                });
            // Going into the background is the last moment at which the game can store its drafts
            // and unanswered letters.
            Application::getInstance()->applicationDidEnterBackground();
            std::string kept;
            // Keeps the settings as they were in the background and puts them back after quitting.
            // Whatever an orderly end would store is thereby undone, as if the system had ended
            // the game.
            ASSERT_TRUE(engine::Files::shared()->read(settings, kept));
            quit();
            engine::Files::shared()->write(settings, kept);
            defaults()->reload();
            ASSERT_TRUE(enterCity());
            tap(hud()->m_mailBG);
            inbox = top<MailPopUpView>();
            ASSERT_TRUE(inbox);
            rest();
            showTab(ConversationPage);
            // A letter that has arrived must be recognized from the server's mails, so the page is
            // empty. A lost one returns with its text, and a new letter also with its name.
            openPage();
            EXPECT_EQ(field()->getText(), hasArrived ? "" : "Any news?");
            if (!isReply) EXPECT_EQ(top<MailWritePopUpView>()->getNameField()->getText(), hasArrived ? "" : name);
            field()->setText("");
            back();
        }
}

TEST_F(MailRoad, AConversationLoadsOlderLinesAndTakesNewOnes) {
    showTab(ConversationPage);
    open([](const MailInfo& mail) { return mail.totalNum == 14; });
    const Ref<MailDialogView> talk = top<MailDialogView>();
    ASSERT_TRUE(talk);
    const auto isTalk = [](const auto& each) { return each.second->totalNum == 14; };
    const Ref<MailInfo> partner = std::find_if(mailbox()->mails.begin(), mailbox()->mails.end(), isTalk)->second;
    TableView* table = talk->getTableView();
    const auto rows = [&] { return talk->numberOfCellsInTableView(table); };
    EXPECT_EQ(rows(), 11) << "one page and the row that loads more";
    // The conversation opens at offset 0, where the newest line shows. Older lines are reached by
    // scrolling to the other end.
    EXPECT_EQ(table->getContentOffset().y, 0);
    table->setContentOffset(table->minContainerOffset());
    frames(1);
    EXPECT_TRUE(findText(talk, lang(texts::pullForOlderMessages)));
    touchDown({320, 650});
    // Moves the finger by 100 points without letting go. A fifth of this is 20, which stays below
    // the limit of 30 in the next check.
    for (float y = 640; y >= 550; y -= 10) touchMove({320, y});
    EXPECT_LT(table->minContainerOffset().y - table->getContentOffset().y, 30)
        << "past its end, the list moves only a fifth of the drag's distance";
    touchUp({320, 550});
    rest();
    // This pull was too short, so letting go has loaded nothing.
    EXPECT_EQ(rows(), 11);
    servers.game().answerLate("DceMailOpt", 3);
    // A pull of 400 points is long enough to request the older lines. The answer takes three
    // seconds, during which the next drag touches the list again.
    drag({320, 650}, {320, 250});
    seconds(1);
    drag({320, 400}, {320, 385});
    EXPECT_TRUE(findText(talk, lang(texts::loading))) << "another touch does not change the text while the messages are loading";
    seconds(4);
    rest();
    // The conversation is complete with its 14 lines, and the row for loading more is gone.
    EXPECT_EQ(rows(), 14);

    talk->getInputField()->setText("And stone?");
    servers.game().refuseNext("DceMailOpt", 111);
    press(texts::sendMessage);
    confirm();
    seconds(2);
    EXPECT_EQ(talk->getInputField()->getText(), "And stone?");
    // The second tap falls into the time of the first request or finds the field empty. Either
    // way, just one line may be added.
    press(texts::sendMessage, 2);
    EXPECT_EQ(rows(), 15);
    EXPECT_EQ(talk->getInputField()->getText(), "");
    // The partner replies by itself after a few seconds, which makes 16 rows.
    seconds(7);
    rest();
    EXPECT_EQ(rows(), 16);
    EXPECT_TRUE(table->cellAtIndex(15)) << "the answer is in view";
    const int unread = data()->unreadMail[ConversationPage];
    talk->getInputField()->closeIME();
    back();
    EXPECT_EQ(data()->unreadMail[ConversationPage], unread - 1);

    // Opening the conversation again fetches lines that the client already holds. They have to be
    // merged with the others instead of being added a second time.
    mailbox()->openConversationWith(partner->fromName, partner->fromUid);
    rest();
    ASSERT_TRUE(top<MailDialogView>());
    EXPECT_LE(top<MailDialogView>()->numberOfCellsInTableView(table), 16) << "no line shows twice";
}

TEST_F(MailRoad, MessagesToAnAllianceShowInTheConversation) {
    const auto expectShown = [this](const std::string& words) {
        ASSERT_TRUE(top<MailDialogView>()) << words;
        InputFieldMultiLine* field = top<MailDialogView>()->getInputField();
        field->setText(words);
        press(texts::sendMessage);
        EXPECT_EQ(field->getText(), "") << words;
        EXPECT_TRUE(findShown<Label>(top(), [&](Label* each) { return each->getString() == words; })) << words;
        field->closeIME();
        back();
    };
    showTab(ConversationPage);
    // The first answer starts a private conversation with the writer; the second one must continue it.
    for (const char* words : {"I will come.", "With horses."}) {
        openType(MailInfo::AllianceConversation);
        expectShown(words);
    }

    // The first line of this conversation is the invitation to an alliance. The player has to
    // accept it, because without an alliance no letter to all its members can be sent.
    open(isInvitation);
    tap(findShown<Button>(top<MailDialogView>()->getTableView()->cellAtIndex(0),
                          [](Button* each) { return each->getCurrentTitle() == lang(texts::acceptRequest); }));
    rest();
    ASSERT_TRUE(data()->playerInfo.isInAlliance());
    // Sends two messages, so that the first may begin the conversation and the second has to
    // appear in the same one.
    for (const char* words : {"Hello, all.", "Anybody there?"}) {
        box()->openMailDialogViewFirst(lang(texts::mailToAllTitle), data()->playerInfo.uid, "", MailInfo::AllianceLetter);
        rest();
        expectShown(words);
    }
}

TEST_F(MailRoad, AShortConversationStaysVisibleWhileTyping) {
    showTab(ConversationPage);
    // Picks an unread conversation, which is short enough in the sample mails not to fill the
    // list.
    open([](const MailInfo& mail) { return mail.isUnread(); });
    const Ref<MailDialogView> talk = top<MailDialogView>();
    ASSERT_TRUE(talk);
    const auto lineY = [&] { return talk->getTableView()->cellAtIndex(0)->convertToWorldSpace({}).y; };
    const float before = lineY();
    talk->getInputField()->openIME();
    rest();
    // The open keyboard takes space from the page. The line may move down or stay, but it must not
    // be pushed up out of view, and after closing the keyboard it is back at its exact place.
    EXPECT_LE(lineY(), before);
    talk->getInputField()->closeIME();
    rest();
    EXPECT_EQ(lineY(), before);
}

TEST_F(MailRoad, OnTheDesktopALetterIsTypedAndSentInPlace) {
    // Without a keyboard on the screen, nothing has to make room for it. This setting is shared by
    // the whole program, so the end of the test switches it back.
    TextInput::shared()->setOnScreen(false);
    showTab(ConversationPage);
    open([](const MailInfo& mail) { return mail.isUnread(); });
    const Ref<MailDialogView> talk = top<MailDialogView>();
    ASSERT_TRUE(talk);
    // Both places are noted before typing. The button must not move when the field is tapped, and
    // the first line must not move when the second one is added.
    const Point send = middleOf(button(texts::sendMessage)), line = talk->getTableView()->cellAtIndex(0)->convertToWorldSpace({});
    tap(talk->getInputField());
    TextInput::shared()->insertText("Well met!");
    rest();
    EXPECT_EQ(middleOf(button(texts::sendMessage)), send);
    tap(send);
    rest();
    EXPECT_EQ(talk->numberOfCellsInTableView(nullptr), 2);
    EXPECT_EQ(talk->getTableView()->cellAtIndex(0)->convertToWorldSpace({}), line) << "a short conversation stays at the top";
    talk->getInputField()->closeIME();
    TextInput::shared()->setOnScreen(true);
}

TEST_F(MailRoad, AnInvitationToMoveIsRefusedForGood) {
    const auto answered = [this] {
        // Adds up the kinds of the answered lines instead of counting them. The difference before
        // and after the tap is then the kind of the line just answered, so the last check proves
        // that it was the invitation to move and no other.
        int kinds = 0;
        for (const auto& [id, mail] : player().mails)
            for (const auto& line : mail.chatmail().content()) kinds += line.hasdone() ? line.mail4chattype() : 0;
        return kinds;
    };
    const int before = answered();
    showTab(ConversationPage);
    open(isInvitation);
    ASSERT_TRUE(top<MailDialogView>());
    // The second line of this conversation is the invitation to move, below the one to an
    // alliance. Both have buttons with the same titles, so the search is limited to this row.
    const Ref<Button> refuse = findShown<Button>(top<MailDialogView>()->getTableView()->cellAtIndex(1),
                                                 [](Button* each) { return each->getCurrentTitle() == lang(texts::declineRequest); });
    ASSERT_TRUE(refuse);
    tap(refuse);
    rest();
    EXPECT_FALSE(refuse->isEnabled());
    EXPECT_EQ(answered() - before, int(MailDialogInfo::MoveInvitation));
}

TEST_F(MailRoad, AcceptingAMoveInvitationMovesTheCity) {
    showTab(ConversationPage);
    open(isInvitation);
    ASSERT_TRUE(top<MailDialogView>());
    const int oldPlace = player().gridId;
    tap(findShown<Button>(top<MailDialogView>()->getTableView()->cellAtIndex(1),
                          [](Button* each) { return each->getCurrentTitle() == lang(texts::acceptRequest); }));
    // The frame for choosing a place is searched in the whole scene, not on the topmost page. Its
    // class is enough to recognize it, so the condition accepts any.
    const auto frame = [] { return findShown<MoveCityPopUpView>(Director::getInstance()->getRunningScene(), [](auto*) { return true; }); };
    ASSERT_TRUE(eventually(frame));
    seconds(2);
    tap(frame()->getMoveButton());
    // The question names the item that the move will use up. Confirming it sends the request, and
    // the new place is then read from the server.
    ASSERT_EQ(question(), lang(texts::askToUseMoveItem, toolInfo(itemIds::chosenMove).getName()));
    seconds(0.7f);
    confirm();
    settle();
    EXPECT_EQ(question(), "");
    EXPECT_NE(player().gridId, oldPlace);
}

TEST_F(MailRoad, AGroupedReportFetchesItsOlderEntries) {
    auto* group = static_cast<MailResourceCellInfo*>(box()->findByType(MailInfo::Gathered));
    ASSERT_TRUE(group);
    MailResourcePopUpView* list = MailResourcePopUpView::create(group);
    popups()->addPopupInView(list);
    rest();
    // Ten entries and the row that loads more. The group itself came with the inbox, and the older
    // entries are still on the server.
    EXPECT_EQ(list->numberOfCellsInTableView(nullptr), 11);
    // Offset 0 is the end of the list, where the pull upwards requests the older entries.
    list->getTableView()->setContentOffset({});
    drag({100, 150}, {100, 550});
    frames(2);
    rest();
    EXPECT_EQ(list->numberOfCellsInTableView(nullptr), 12);
}

}

}

/*
 * Plays the chat window, the alliance board and the forms for questions and suggestions against
 * the game's local servers, and checks what the player sees. Tests open a page, type into it, send
 * with press() or by calling the page's button handler, and compare the lines, the input and the
 * stored drafts. A fault is set up before the request that has to meet it. Much of the code is
 * about text whose answer was lost: after the next log-in it must be either a line in the channel
 * or a draft in the input, but not both.
 */
#include <SDL2/SDL_events.h>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCEditText.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/chat/ChatCell.h"
#include "Classes/view/popup/chat/ChatFunView.h"
#include "Classes/view/popup/chat/ChatView.h"
#include "Classes/view/popup/chat/QuestionReview.h"
#include "Classes/view/popup/chat/SuggestionView.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "engine/device/Files.h"
#include "engine/run/Application.h"
#include "player/Input.h"
#include "server/Neighbours.h"
#include "server/alliance/Alliances.h"
#include "server/chat/Chat.pb.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

struct ChatWindow : RoadStage {
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        // Removes whatever popups are open after entering the city. view() returns the popup on
        // top, so a leftover one could be taken for the page under test.
        popups()->removeAllPopupView();
    }
    static ChatController* chat() { return ChatController::getInstance(); }
    static Node* view() { return popups()->getCurrentPopupView(); }
    // The number counts the multi-line inputs shown in the popup on top. In the question form, 0
    // is the subject and 1 is the text.
    static InputFieldMultiLine* input(int number = 0) { return allShown<InputFieldMultiLine>(view()).at(number); }

    void open(PopupBaseView* page) {
        popups()->addPopupInView(page);
        settle();
    }
    void press(const char* titleId) {
        // Compares titles in the current language and taps the first button that matches. If none
        // does, FAIL() leaves only this helper, and the calling test goes on with a recorded
        // failure.
        for (Button* button : allShown<Button>(view())) {
            if (button->getCurrentTitle() != lang(titleId)) continue;
            tap(button);
            return settle();
        }
        FAIL() << "no button " << lang(titleId);
    }
    /// Adds a chat line on the server without a push, for times when the connection is down.
    void say(const std::string& words, int alliance = 0) {
        servers.game().changeRealm([&](server::Realm& realm) {
            // Alliance 0, the default, is the kingdom's channel. The channel must already have a
            // line, because the new one starts as a copy of the first to get all its other fields.
            auto& lines = *realm.of<kept::Channels>().mutable_lines()->at(alliance).mutable_infos();
            *lines.Add() = lines[0];
            lines.rbegin()->set_content(words);
            // The copy still carries the time of the first line. Taking the time of the former
            // last line, now second from the end, keeps the list in order of time.
            lines.rbegin()->set_time(lines[lines.size() - 2].time());
        });
    }
    // Calls the OK handler directly, so no tap has to hit the button, and then lets the request
    // and its answer run.
    void agree() {
        ASSERT_TRUE(dialog());
        dialog()->keypressedBtnOk(nullptr, ControlEventTouchUpInside);
        settle();
    }
};

TEST_F(ChatWindow, ALineIsSentAnsweredAndItsWriterBlocked) {
    // Servers can switch on the shell's own chat screen. It is not open in this test, so the game's chat window must work as usual.
    data()->functionOnK2 = 1;
    hud()->onChatBtnClick();
    settle();
    write("Hello all");
    press(texts::sendMessage);
    EXPECT_TRUE(shows("Hello all"));
    EXPECT_EQ(input()->getText(), "");
    ASSERT_TRUE(eventually([] { return !chat()->countryChats.back().isOwn(); })) << "a neighbour answers";
    const std::string writer = chat()->countryChats.back().senderUid;

    // A fixed point in the layout at which the newest row lies. The test depends on no further
    // line arriving between reading the writer's id and the tap.
    const Point newestLine(320, 130);
    tap(newestLine);
    press(texts::blockPlayer);
    agree();
    EXPECT_TRUE(data()->chatShieldInfo.isShield(writer));
    // The same line now offers the opposite action, because its writer is blocked.
    tap(newestLine);
    press(texts::unblock);
    EXPECT_FALSE(data()->chatShieldInfo.isShield(writer));

    // This text is never sent. Closing the page has to store it as a draft, which a newly created
    // page for the same channel picks up.
    write("half a thought");
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Country));
    EXPECT_EQ(input()->getText(), "half a thought");
}

TEST_F(ChatWindow, TheReturnKeyOfADesktopSendsALine) {
    Input desktop;
    const auto pressReturn = [&](SDL_Keymod modifier = KMOD_NONE) {
        SDL_Event key{};
        key.type = SDL_KEYDOWN;
        key.key.keysym.sym = SDLK_RETURN;
        key.key.keysym.mod = modifier;
        desktop.handle(key);
        settle();
    };
    open(ChatView::create(ChatInfo::Country));
    write("");
    pressReturn();
    // The return key on an empty input is ignored without a hint, unlike a tap on the send button.
    EXPECT_FALSE(findText(scene(), lang(texts::writeSomethingFirst)));
    write("Hello");
    // With shift, the return key adds a line break instead of sending, so the two writes end up in
    // one line of chat.
    pressReturn(KMOD_LSHIFT);
    write("all");
    pressReturn();
    EXPECT_TRUE(shows("Hello\nall"));
    TextInput::shared()->setOnScreen(true);
}

TEST_F(ChatWindow, PullingLoadsTheAlliancesOlderLines) {
    request::joinAlliance("100001");
    settle();
    ASSERT_TRUE(data()->playerInfo.isInAlliance());
    popups()->removeAllPopupView();
    // Simulate a restarted server: it sends the newest chat lines by itself, although the main screen requests them as well.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.hasHeardChat = false; });
    servers.game().closeConnections();
    logInAgain();
    settle();
    open(ChatView::create(ChatInfo::Country));
    press(texts::myAlliance);
    TableView* table = allShown<TableView>(view()).at(0);
    const auto pull = [&] {
        // Moves the list to its oldest end first. The drag of 300 points then pulls beyond that
        // end, which is what requests older lines.
        table->setContentOffset(table->minContainerOffset());
        drag(Point(320, 600), Point(320, 300));
        settle();
    };
    const int asked = servers.game().requestCount("DceChatRecord");
    servers.game().refuseNext("DceChatRecord", 1);
    pull();
    EXPECT_EQ(servers.game().requestCount("DceChatRecord"), asked + 1);
    EXPECT_TRUE(table->isTouchEnabled()) << "an answer without lines ends the wait";
    seconds(5);
    // The limit of five pulls ends the loop even if the history never reports its end; the checks
    // below then fail instead of the test hanging.
    for (int page = 0; page < 5 && chat()->hasOlderLines(ChatInfo::Alliance); ++page) pull();
    EXPECT_GE(chat()->allianceChats.size(), 45u);
    EXPECT_FALSE(chat()->hasOlderLines(ChatInfo::Alliance));
    EXPECT_TRUE(table->isTouchEnabled());

    servers.game().closeConnections();
    say("Where is he?", 100001);
    logInAgain();
    EXPECT_TRUE(eventually([] { return chat()->allianceChats.back().msg == "Where is he?"; }))
        << "new lines arrive although there are no older ones";
}

TEST_F(ChatWindow, OthersTalkWhileThePlayerIsSilent) {
    open(ChatView::create(ChatInfo::Country));
    // The pauses are 20 minutes and three days. They are made by advancing the clock, so the
    // neighbours have to catch up on the time that was skipped.
    for (const int pause : {20 * 60, 3 * secondsPerDay}) {
        const std::size_t before = chat()->countryChats.size();
        engine::clock::advance(pause);
        ASSERT_TRUE(eventually([&] { return chat()->countryChats.size() > before; })) << pause;
        seconds(10);
        // At most six new lines may come for either pause. The number must not grow with the time
        // away, or three days of silence would flood the channel.
        EXPECT_LT(chat()->countryChats.size(), before + 7) << pause;
        EXPECT_TRUE(shows(chat()->countryChats.back().msg)) << pause;
    }
}

TEST_F(ChatWindow, OnlyMembersWhoAreAroundWriteInAnAlliance) {
    constexpr int lostBanner = 100008;
    request::joinAlliance(std::to_string(lostBanner));
    settle();
    ASSERT_TRUE(data()->playerInfo.isInAlliance());
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Alliance));
    std::string leader;
    // The leader is read from the server's own data as the first member of the alliance.
    servers.game().changeRealm([&](server::Realm& realm) { leader = server::alliances::find(realm, lostBanner)->members(0).userid(); });
    // Without this check an empty list would let the loop below pass without comparing a single
    // writer.
    ASSERT_FALSE(chat()->allianceChats.empty());
    for (const ChatInfo& line : chat()->allianceChats) EXPECT_NE(line.senderUid, leader) << "he has not been seen for a week";
}

TEST_F(ChatWindow, LinesSentDuringALostConnectionArriveLater) {
    // Joins all lines with a bar between them, so that one comparison finds a lost line, a
    // repeated one and a wrong order.
    const auto words = [] {
        std::string all;
        for (const ChatInfo& line : chat()->countryChats) all += line.msg + "|";
        return all;
    };
    open(ChatView::create(ChatInfo::Country));
    // The cases are a plain loss of the connection, a restarted server that sends its lines again,
    // and a chat page covered by another popup during the log-in.
    const struct { bool hasRestarted, isCovered; } cases[] = {{false, false}, {true, false}, {false, true}};
    for (const auto& [hasRestarted, isCovered] : cases) {
        if (isCovered) open(QuestionReview::create());
        servers.game().closeConnections();
        ASSERT_TRUE(eventually([this] { return dialog() != nullptr; }));
        // Taken only once the loss of the connection has been noticed. A line that arrived after
        // an earlier snapshot would be absent from the expected text.
        const std::string expected = words() + "Where is he?|";
        say("Where is he?");
        // Simulate a restarted server, which does not know which lines it has sent, and sends them again.
        if (hasRestarted)
            servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.hasHeardChat = false; });
        logInAgain();
        if (isCovered) popups()->goBackPopupView();
        EXPECT_TRUE(eventually([&] { return words() == expected; })) << words() << "\n" << expected;
    }
    EXPECT_TRUE(shows("Where is he?"));
}

TEST_F(ChatWindow, TheAlliancesLinesArriveAtLogIn) {
    request::joinAlliance("100001");
    settle();
    logOut();
    frames(2);
    // Changed while the player is logged out, so that the server sends the newest lines by itself
    // at the next log-in.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.hasHeardChat = false; });
    ASSERT_TRUE(enterCity());
    settle();
    EXPECT_FALSE(chat()->allianceChats.empty());
}

TEST_F(ChatWindow, AnotherAllianceHasItsOwnHistoryAndDraft) {
    // Both rounds use the same channel number. If history or drafts were kept by channel alone,
    // "Attack at dawn" from the first alliance would show up in the input of the second.
    for (const char* alliance : {"100001", "100003"}) {
        SCOPED_TRACE(alliance);
        request::joinAlliance(alliance);
        settle();
        ASSERT_EQ(data()->playerInfo.getAllianceId(), alliance);
        popups()->removeAllPopupView();
        open(ChatView::create(ChatInfo::Alliance));
        EXPECT_GE(chat()->allianceChats.size(), 20u);
        EXPECT_EQ(input()->getText(), "");
        write("Attack at dawn");
        request::leaveAlliance(alliance, data()->playerInfo.uid);
        settle();
        popups()->removeAllPopupView();
    }
}

TEST_F(ChatWindow, ADoubleTapOnSendSendsOneLineWithoutAHint) {
    open(ChatView::create(ChatInfo::Country));
    // Calls the handler directly, because press() settles after its tap and would put too much
    // time between two sends.
    const auto send = [] { dynamic_cast<ChatView&>(*view()).onPostBtnClick(nullptr, ControlEventTouchUpInside); };
    const auto complains = [this] { return findText(scene(), lang(texts::waitBeforeNextPost)) != nullptr; };
    write("Good day");
    send();
    seconds(0.9f);
    // The first send has already emptied the input by now. This one has to be ignored as the
    // second half of a double tap.
    send();
    frames(3);
    EXPECT_FALSE(findText(scene(), lang(texts::writeSomethingFirst))) << "the second tap must not ask for a text";
    seconds(2);
    write("Hello all");
    send();
    send();
    frames(3);
    EXPECT_FALSE(complains());
    // A different text typed right after a line is no double tap but a second line sent too soon,
    // so here the hint to wait has to appear.
    write("Anybody?");
    send();
    frames(3);
    EXPECT_TRUE(complains());
}

TEST_F(ChatWindow, ApplyingConfirmsAndRemovesTheInvitation) {
    const std::string closed = "100002";
    // The alliance no longer recruits openly, so the button in the chat line leads to an
    // application and not to immediate membership.
    servers.game().changeRealm([&](server::Realm& realm) { server::alliances::find(realm, 100002)->mutable_base()->set_recruit(false); });
    chat()->receiveChat(rowOf({{"senderUid", "n1"},
                               {"name", "Edda"},
                               {"asn", "OAK"},
                               {"allianceId", closed},
                               {"post", static_cast<int>(ChatInfo::Recruitment)},
                               {"msg", "We are looking for members."},
                               {"time", now()}}));
    open(ChatView::create(ChatInfo::Country));
    watchtower()->enemies.emplace_back().type = MethodBattle;
    press(texts::joinFromChat);
    EXPECT_TRUE(findText(scene(), lang(texts::cannotJoinUnderAttack))) << "an incoming attack prevents joining";
    watchtower()->enemies.clear();
    // The second attempt succeeds. The invitation's button must then be gone, so that the player
    // cannot apply again from the same line.
    press(texts::joinFromChat);
    EXPECT_TRUE(findText(scene(), lang(texts::applicationSent, "OAK")));
    EXPECT_FALSE(shows(lang(texts::joinFromChat)));
}

TEST_F(ChatWindow, ASharedReportOpensFromItsLine) {
    request::joinAlliance("100001");
    settle();
    // A copy of the mails, so that the iterator found below stays valid while sharing a report
    // changes the player's data.
    const auto mails = player().mails;
    for (const auto& [type, kind] : {std::pair{MailInfo::Battle, ChatInfo::BattleReport}, {MailInfo::Scouting, ChatInfo::ScoutReport}}) {
        // The capture `type = type` is needed because a lambda in C++17 cannot capture a
        // structured binding by its name.
        const auto report =
            std::find_if(mails.begin(), mails.end(), [type = type](const auto& each) { return each.second.type() == type; });
        ASSERT_NE(report, mails.end());
        popups()->removeAllPopupView();
        // Empties the channel so that the first button in the table belongs to the report shared
        // next.
        chat()->allianceChats.clear();
        request::shareReport(static_cast<request::LineKind>(kind), "Look!", 0, std::to_string(report->first));
        settle();
        open(ChatView::create(ChatInfo::Alliance));
        seconds(1);
        tap(allShown<Button>(allShown<TableView>(view()).at(0)).at(0));
        settle();
        seconds(1);
        auto* page = dynamic_cast<MailContentView*>(view());
        ASSERT_TRUE(page);
        EXPECT_EQ(page->getMailInfo()->type, type);
        EXPECT_GT(allShown<TextNode>(page).size(), 10u);
    }
}

TEST_F(ChatWindow, APostStaysOnTheBoard) {
    open(ChatView::create(ChatInfo::Board, "100001"));
    write("May I join?");
    // Refuses only the posting. Reading the board uses the same request with another operation and
    // still works.
    servers.game().refuseNext("DceAllianceOpt", 1304, op::alliance::Post);
    press(texts::sendMessage);
    seconds(1.5f);
    confirm();
    EXPECT_EQ(input()->getText(), "May I join?") << "refused";
    EXPECT_TRUE(chat()->boardChats.empty());
    press(texts::sendMessage);
    EXPECT_TRUE(shows("May I join?"));
    EXPECT_EQ(input()->getText(), "");
    // The counter below the input has to follow when the text is cleared by the answer and not by
    // typing.
    EXPECT_TRUE(shows("0/500"));
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Board, "100001"));
    EXPECT_TRUE(shows("May I join?"));
}

TEST_F(ChatWindow, ReturningToABoardShowsItsOwnPosts) {
    // Neither page is closed, so the second board lies on top of the first, and going back returns
    // to the first.
    for (const auto& [alliance, note] : {std::pair{"100001", "May I join?"}, {"100002", "Leave us in peace"}}) {
        open(ChatView::create(ChatInfo::Board, alliance));
        write(note);
        press(texts::sendMessage);
    }
    ASSERT_TRUE(shows("Leave us in peace"));
    // The answer for the first board comes five seconds late, but only two frames pass before the
    // checks. The right posts must therefore come from what the game still has.
    servers.game().answerLate("DceAllianceOpt", 5, op::alliance::ReadBoard);
    popups()->goBackPopupView();
    frames(2);
    EXPECT_TRUE(shows("May I join?"));
    EXPECT_FALSE(shows("Leave us in peace"));
}

TEST_F(ChatWindow, APostWhoseAnswerWasLostShowsOnce) {
    open(ChatView::create(ChatInfo::Board, "100001"));
    write("May I join?");
    // The server handles the post and then closes the connection in place of its answer. The game
    // cannot know whether the post arrived, and a second sending must not store it twice.
    servers.game().closeInsteadOfAnswering("DceAllianceOpt", op::alliance::Post);
    press(texts::sendMessage);
    ASSERT_EQ(question(), lang(texts::connectionLost));
    seconds(0.7f);
    confirm();
    ASSERT_TRUE(eventually([] { return !chat()->boardChats.empty(); }));
    EXPECT_EQ(chat()->boardChats.size(), 1u);
    EXPECT_TRUE(shows("May I join?"));
    EXPECT_EQ(input()->getText(), "");
}

TEST_F(ChatWindow, ALineLostWithTheConnectionReturnsToItsWriter) {
    open(ChatView::create(ChatInfo::Country));
    write("Hello all");
    press(texts::sendMessage);
    NetManager::getInstance()->CloseConnect();
    EXPECT_EQ(input()->getText(), "") << "the lost line returns as a line of the channel";
    ASSERT_TRUE(logIn());
    seconds(1.5f);
    write("Anybody?");
    // press() would settle and let the answer arrive. The direct call leaves the line unanswered
    // when the connection closes two steps later.
    dynamic_cast<ChatView&>(*view()).onPostBtnClick(nullptr, ControlEventTouchUpInside);
    EXPECT_EQ(input()->getText(), "");
    input()->setText("Hello?");
    NetManager::getInstance()->CloseConnect();
    // The unanswered line returns in front of the text typed since, with a space between them, so
    // nothing that the player wrote is lost.
    EXPECT_EQ(input()->getText(), "Anybody? Hello?");
}

TEST_F(ChatWindow, ALineThatArrivedWithoutAnAnswerIsNotOfferedAgain) {
    open(ChatView::create(ChatInfo::Country));
    write("Hello all");
    InputFieldMultiLine* field = input();
    servers.game().closeInsteadOfAnswering("DceChat");
    press(texts::sendMessage);
    ASSERT_EQ(question(), lang(texts::connectionLost));
    EXPECT_EQ(field->getText(), "Hello all");
    // The unanswered line is back in the input, and the player types on behind it. Once the
    // channel shows that the line did arrive, only its part is removed: "Hello all More?" becomes
    // "More?".
    field->setText("Hello all More?");
    seconds(0.7f);
    confirm();
    ASSERT_TRUE(eventually([this] { return shows("Hello all"); }));
    EXPECT_EQ(field->getText(), "More?");
}

TEST_F(ChatWindow, LinesThatArrivedWithoutAnAnswerAreNoDrafts) {
    request::joinAlliance("100001");
    settle();
    // `newer` lines follow before the next log-in. A page has 20.
    const struct { int channel, newer; } cases[] = {{ChatInfo::Country, 0}, {ChatInfo::Alliance, 0}, {ChatInfo::Country, 45}};
    for (const auto& [channel, newer] : cases) {
        const std::string words = text::format("Hello all %d %d", channel, newer);
        SCOPED_TRACE(words);
        popups()->removeAllPopupView();
        open(ChatView::create(channel));
        write(words);
        servers.game().closeInsteadOfAnswering("DceChat");
        // Taps without settling, so that the page is removed before the loss of the connection is
        // handled. The line then has to be tracked without an open input.
        tap(findShown<Button>(view(), [](Button* each) { return each->getCurrentTitle() == lang(texts::sendMessage); }));
        popups()->removeAllPopupView();
        for (int i = 0; i < newer; ++i) say("Good day " + std::to_string(i));
        logInAgain();
        settle();
        open(ChatView::create(channel));
        EXPECT_EQ(input()->getText(), "");
        const std::vector<ChatInfo>& lines = chat()->lines(channel);
        EXPECT_TRUE(std::any_of(lines.begin(), lines.end(), [&](const ChatInfo& line) { return line.msg == words; }));
    }
}

TEST_F(ChatWindow, ALineSentAgainDoesNotShortenTheNextDraft) {
    // Lines and board posts travel in different requests, so the fault has to be armed for the one
    // which the channel uses.
    for (const auto& [channel, request] : {std::pair(ChatInfo::Country, "DceChat"), {ChatInfo::Board, "DceAllianceOpt"}}) {
        SCOPED_TRACE(request);
        popups()->removeAllPopupView();
        open(ChatView::create(channel, channel == ChatInfo::Board ? "100001" : ""));
        write("Hello");
        // Here the server does not take the text at all, in contrast to closeInsteadOfAnswering().
        // The text must therefore return to the input.
        servers.game().closeInsteadOfHearing(request);
        press(texts::sendMessage);
        logInAgain();
        settle();
        ASSERT_EQ(input()->getText(), "Hello");
        press(texts::sendMessage);
        ASSERT_TRUE(shows("Hello"));
        // The new draft begins with the very text sent before. If the game still remembered
        // "Hello" as unanswered, the next log-in would find it in the channel and cut the draft to
        // "all".
        input()->setText("Hello all");
        servers.game().closeConnections();
        logInAgain();
        settle();
        EXPECT_EQ(input()->getText(), "Hello all");
    }
}

/// The system ends the game in the background, more than a minute after a line was sent on a dead connection.
TEST_F(ChatWindow, AnUnansweredLineSurvivesTheEndOfTheGame) {
    constexpr int minute = 61;
    const std::string settings = engine::Files::shared()->getWritablePath() + "settings.json";
    open(ChatView::create(ChatInfo::Country));
    write("Hello all");
    // The wire is held for 71 seconds, longer than the 61 that are played below, so the line is
    // still without an answer when the game goes to the background.
    holdWire(minute + 10);
    servers.game().closeInsteadOfHearing("DceChat");
    dynamic_cast<ChatView&>(*view()).onPostBtnClick(nullptr, ControlEventTouchUpInside);
    frames(minute, 1);
    Application::getInstance()->applicationDidEnterBackground();
    std::string kept;
    // Reads the settings as they were when the game went to the background. They are written back
    // after quit(), so anything that an orderly end saves does not count, just as when the system
    // kills the game.
    ASSERT_TRUE(engine::Files::shared()->read(settings, kept));
    quit();
    engine::Files::shared()->write(settings, kept);
    defaults()->reload();
    ASSERT_TRUE(enterCity());
    settle();
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Country));
    EXPECT_EQ(input()->getText(), "Hello all");
}

TEST_F(ChatWindow, SeveralLostLinesReturnInTheirOrder) {
    open(ChatView::create(ChatInfo::Country));
    // Turns off the waiting time between lines, so that three can be sent at once without the hint
    // to wait.
    chat()->chatInterval = 0;
    for (const char* words : {"First", "Second", "Third"}) {
        input()->setText(words);
        dynamic_cast<ChatView&>(*view()).onPostBtnClick(nullptr, ControlEventTouchUpInside);
    }
    NetManager::getInstance()->CloseConnect();
    EXPECT_EQ(input()->getText(), "First Second Third");
    // Each arriving line takes its own text out of the draft, wherever it stands: "Second" leaves
    // "First Third", then "Third" leaves "First", and "First" leaves nothing.
    for (const auto& [arrived, left] : {std::pair("Second", "First Third"), {"Third", "First"}, {"First", ""}}) {
        chat()->receiveChat(rowOf({{"senderUid", data()->playerInfo.uid}, {"msg", arrived}, {"time", now()}}));
        EXPECT_EQ(input()->getText(), left);
    }
}

/// Several lines that could not be sent return as one draft.
TEST_F(ChatWindow, ADraftLongerThanALineStaysWhole) {
    const std::string words(800, 'x');
    // The draft is stored directly, so the page opens with 800 characters although a line may have
    // only 500. Sending has to be refused with the whole text kept, not cut to the limit.
    drafts::keep(drafts::pageOfChat(ChatInfo::Country, ""), words);
    open(ChatView::create(ChatInfo::Country));
    press(texts::sendMessage);
    EXPECT_TRUE(findText(scene(), lang("client.messageTooLong", "500")));
    EXPECT_EQ(input()->getText(), words);
}

TEST_F(ChatWindow, RowsFitAnyText) {
    open(ChatView::create(ChatInfo::Country));
    // Covers scripts with different shaping and direction, emoji, broken UTF-8, printf
    // placeholders, markup that does not match, and 5000 letters without a space. All must show as
    // plain text.
    const std::string lines[] = {"مرحبا بالجميع", "สวัสดีทุกคน", "大家好",    "🏰⚔️",
                                 "a\xff\xc3",     "%s%n",     "<b>x</i>&", std::string(5000, 'w')};
    for (const std::string& words : lines) {
        chat()->receiveChat(rowOf({{"senderUid", "n1"}, {"name", words.substr(0, 20)}, {"msg", words}, {"time", now()}}));
        frames(1);
        EXPECT_TRUE(shows(words)) << words.substr(0, 20);
        const Size size = ChatCell::getTextDimension(words);
        // The text has to wrap at a width of 410, so long words add height instead. The row must
        // be more than 60 higher than its text, or neighbouring rows would overlap.
        EXPECT_LE(size.width, 410);
        EXPECT_GT(size.height, 0);
        EXPECT_GT(ChatCell::heightOf(ChatInfo::Country, chat()->countryChats.size() - 1), size.height + 60);
    }
}

TEST_F(ChatWindow, ManyLineBreaksDoNotHideOtherMessages) {
    constexpr int lowRow = 400;
    // The last two are the Unicode separators for lines and paragraphs, which break a line just as
    // the common characters do.
    for (const char* lineBreak : {"\n", "\r", "\r\n", "\u2028", "\u2029"})
        for (const char* key : {"msg", "translationMsg"}) {
            std::string words = "a";
            for (int i = 0; i < 200; ++i) words += lineBreak;
            chat()->receiveChat(rowOf({{"senderUid", "n1"}, {"name", "Edda"}, {key, words + "b"}, {"time", now()}}));
            EXPECT_LT(ChatCell::heightOf(ChatInfo::Country, chat()->countryChats.size() - 1), lowRow) << key;
        }
    // Seven rows, one of them blank, are still an ordinary message. Limiting the breaks must not
    // change such a text.
    const std::string poem = "a\nb\nc\n\nd\ne\nf";
    chat()->receiveChat(rowOf({{"senderUid", "n1"}, {"name", "Edda"}, {"msg", poem}, {"time", now()}}));
    open(ChatView::create(ChatInfo::Country));
    EXPECT_TRUE(shows(poem));
}

TEST_F(ChatWindow, OnlyTheGameSpeaksInTheHeraldsColour) {
    const std::string herald = lang(texts::heraldInChat);
    const auto colourOf = [](const char* sender, const std::string& name) {
        chat()->receiveChat(rowOf({{"senderUid", sender}, {"name", name}, {"msg", "Your city is in danger."}, {"time", now()}}));
        return hud()->m_chatName->getColor();
    };
    const Color3 usual = colourOf("n1", "Edda");
    EXPECT_FALSE(colourOf(ChatInfo::systemSender, "") == usual);
    // A player may carry the herald's name. The colour has to depend on the sender's id, so this
    // line keeps the usual one.
    EXPECT_TRUE(colourOf("n2", herald) == usual);
    open(ChatView::create(ChatInfo::Country));
    std::vector<Color3> colours;
    for (const Label* label : allShown<Label>(view()))
        if (label->getString() == herald) colours.push_back(label->getColor());
    // Two rows show the herald's name: the one from the game and the one from player n2. Only
    // their colours tell them apart.
    ASSERT_EQ(colours.size(), 2u);
    EXPECT_FALSE(colours[0] == colours[1]);
}

TEST_F(ChatWindow, TimesShowAfterAPause) {
    constexpr int hour = 3600;
    // The start is noon on 2024-01-01, so this is noon on 2023-12-31.
    const int yesterday = startTime - 24 * hour;
    struct Case {
        int channel, before, time;
        const char* shown;
    } cases[] = {{ChatInfo::Country, yesterday, yesterday + 599, ""},
                 {ChatInfo::Country, yesterday, yesterday + 600, "12:10"},
                 {ChatInfo::Alliance, yesterday, yesterday + hour, "2023-12-31  13:00"},
                 {ChatInfo::Country, yesterday, yesterday + 24 * hour, "2024-01-01  12:00"}};
    // A time shows from a gap of 600 seconds: 599 gives none and 600 gives 12:10. The gaps of an
    // hour and of a day also show the date, as 12:00 plus 3600 seconds gives 2023-12-31 13:00.
    for (const Case& each : cases) {
        chat()->lines(each.channel) = {ChatInfo(rowOf({{"time", each.before}})), ChatInfo(rowOf({{"time", each.time}}))};
        // The dereferenced text is its first character, which is zero for an empty string. A row
        // that shows a time is 15 higher than one that does not.
        EXPECT_EQ(ChatCell::heightOf(each.channel, 1), *each.shown ? 130 : 115);
        // The cell is created only for its effect on the line: it fills in timeText, which is read
        // next.
        ChatCell::create(each.channel, 1, nullptr, "");
        EXPECT_EQ(chat()->lines(each.channel)[1].timeText, each.shown);
    }
}

TEST_F(ChatWindow, ANoticeSpendsItsItemOrKeepsItsText) {
    // Four attempts follow: a blank notice, a cancelled one, a refused one and an accepted one.
    // Only the last may cost an item, so the count falls by exactly one.
    const int items = player().items[ChatController::noticeItem];
    open(ChatView::create(ChatInfo::Country, "", ChatView::Proclaiming));
    write("   ");
    press(texts::sendMessage);
    EXPECT_FALSE(dialog()) << "a blank notice is not sent";
    seconds(1.5f);
    input()->setText("");
    write("Hear ye");
    press(texts::sendMessage);
    ASSERT_TRUE(dialog());
    pressBack();
    EXPECT_EQ(input()->getText(), "Hear ye") << "the back key cancels only the dialog";
    seconds(1.5f);
    servers.game().refuseNext("chat.notice", 240016);
    press(texts::sendMessage);
    agree();
    EXPECT_EQ(input()->getText(), "Hear ye");
    seconds(1.5f);
    press(texts::sendMessage);
    agree();
    EXPECT_EQ(input()->getText(), "");
    EXPECT_EQ(chat()->countryChats.back().post, ChatInfo::PaidNotice);
    EXPECT_EQ(player().items[ChatController::noticeItem], items - 1);
}

TEST_F(ChatWindow, ATooLongNoticeStaysInTheInput) {
    chat()->setNoticeCharMax(5);
    open(ChatView::create(ChatInfo::Country));
    write("Hear ye");
    // Switches the input from chat lines to notices, to which the limit of 5 applies. "Hear ye"
    // has 7 characters, so no question about spending the item may come up.
    dynamic_cast<ChatView&>(*view()).onChangeState(nullptr, ControlEventTouchUpInside);
    press(texts::sendMessage);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(input()->getText(), "Hear ye");
}

TEST_F(ChatWindow, DraftsStayInTheirOwnChannel) {
    request::joinAlliance("100001");
    settle();
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Board, "100002"));
    write("May we talk?");
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Alliance));
    EXPECT_EQ(input()->getText(), "");
    write("Attack at dawn");
    // Changing the tab keeps the page and its input field. The draft has to be stored for the old
    // channel and the one for the new channel loaded in the same step.
    press(texts::kingdomChat);
    EXPECT_EQ(input()->getText(), "") << "the draft for another channel must not show in the kingdom's";
    press(texts::myAlliance);
    EXPECT_EQ(input()->getText(), "Attack at dawn");
    // Log out and in again, as after a minute in another app.
    logOut();
    frames(2);
    ASSERT_TRUE(enterCity());
    settle();
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Alliance));
    EXPECT_EQ(input()->getText(), "Attack at dawn");
    popups()->removeAllPopupView();
    open(ChatView::create(ChatInfo::Board, "100002"));
    EXPECT_EQ(input()->getText(), "May we talk?");
    press(texts::sendMessage);
    EXPECT_EQ(drafts::get(drafts::pageOfChat(ChatInfo::Board, "100002")), "")
        << "a sent post must not return as a draft, even if the game is killed now";
}

TEST_F(ChatWindow, ALateAnswerKeepsTheTextTypedSince) {
    request::joinAlliance("100001");
    settle();
    // Does not settle, so that a request sent just before is still unanswered when the next page
    // opens.
    const auto typeOn = [&](int channel, const char* words) {
        popups()->removeAllPopupView();
        popups()->addPopupInView(ChatView::create(channel));
        input()->setText(words);
    };
    const auto send = [] { dynamic_cast<ChatView&>(*view()).onPostBtnClick(nullptr, ControlEventTouchUpInside); };
    const auto draft = [](int channel) { return drafts::get(drafts::pageOfChat(channel, "")); };
    for (const int next : {ChatInfo::Country, ChatInfo::Alliance}) {
        SCOPED_TRACE(next);
        const bool isSame = next == ChatInfo::Country;
        typeOn(ChatInfo::Country, "Hello all");
        send();
        typeOn(next, "Anybody?");
        NetManager::getInstance()->CloseConnect();
        popups()->removeAllPopupView();
        // The lost line goes back to the draft of the channel it was sent in. If that is also
        // where the player typed on, it comes first; otherwise the two drafts stay apart.
        EXPECT_EQ(draft(next), isSame ? "Hello all Anybody?" : "Anybody?");
        if (!isSame) EXPECT_EQ(draft(ChatInfo::Country), "Hello all");
        data()->isInitFinish = false;
        ASSERT_TRUE(logIn());

        typeOn(ChatInfo::Country, "Hear ye");
        dynamic_cast<ChatView&>(*view()).onChangeState(nullptr, ControlEventTouchUpInside);
        send();
        agree();
        typeOn(next, "Anybody?");
        // Leaves time for the answer to the notice. It must clear "Hear ye" from the kingdom's
        // draft but spare the text typed in the meantime.
        seconds(6);
        popups()->removeAllPopupView();
        EXPECT_EQ(draft(next), "Anybody?");
        if (!isSame) EXPECT_EQ(draft(ChatInfo::Country), "");
    }
}

TEST_F(ChatWindow, TheBoardHasABlockOfItsOwn) {
    // The post is put straight into the game's list, and the menu opened next refers to it by its
    // index 0.
    chat()->boardChats = {ChatInfo(rowOf({{"senderUid", "n1"}, {"name", "Edda"}}))};
    popups()->addPopupView(ChatFunView::create(0, ChatInfo::Board, Point(300, 400)));
    settle();
    press(texts::blockPlayer);
    EXPECT_EQ(question(), lang("client.blockOnBoard", "Edda"));
    agree();
    // The block on the board must not enter the player's personal list of blocked chat partners.
    EXPECT_FALSE(data()->chatShieldInfo.isShield("n1"));
}

TEST_F(ChatWindow, UnblockingNamesThePlayer) {
    // Only officers may block players on the board. Alliance 100008 makes every new member an officer, because its leader is absent.
    request::joinAlliance("100008");
    settle();
    const std::string blocked = server::neighbours(12).back();
    // The request to block is given only an id. The name in the message has to come from this
    // post.
    chat()->boardChats = {ChatInfo(rowOf({{"senderUid", blocked}, {"name", "Edda"}}))};
    request::blockOnBoard(blocked);
    settle();
    popups()->removeAllPopupView();
    popups()->addPopupView(ChatFunView::create(0, ChatInfo::Board, Point(300, 400)));
    settle();
    press(texts::unblock);
    EXPECT_TRUE(findText(scene(), lang("client.unblockedOnBoard", "Edda")));
}

TEST_F(ChatWindow, TheMainScreenShowsTheLastLineAfterALogIn) {
    logOut();
    frames(2);
    // Keep the server from sending the last lines by itself: not every server does.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.hasHeardChat = true; });
    ASSERT_TRUE(enterCity());
    settle();
    // As the server sends nothing by itself here, the placeholder can give way to a line only if
    // the game requests the last lines.
    EXPECT_NE(hud()->m_messageText->getString(), lang(texts::noNewsSayHello));

    servers.game().closeConnections();
    say("Where is he?");
    logInAgain();
    EXPECT_TRUE(eventually([] { return hud()->m_messageText->getString() == "Where is he?"; })) << hud()->m_messageText->getString();

    request::joinAlliance("100001");
    settle();
    popups()->removeAllPopupView();
    servers.game().closeConnections();
    say("Here he is!");
    say("Who?", 100001);
    logInAgain();
    const Point line = middleOf(hud()->m_chatBG);
    // A drag of 60 to the left brings the alliance's last line to the main screen, and one to the
    // right the kingdom's.
    for (const auto& [way, words] : {std::pair{-60.0f, "Who?"}, {60.0f, "Here he is!"}}) {
        drag(line, line + Point(way, 0));
        EXPECT_TRUE(eventually([text = words] { return hud()->m_messageText->getString() == text; })) << hud()->m_messageText->getString();
    }

    // Members request only the alliance's messages at log-in. The kingdom's must arrive when the player leaves.
    logOut();
    frames(2);
    ASSERT_TRUE(enterCity());
    settle();
    EXPECT_EQ(hud()->m_messageText->getString(), "Who?");
    request::leaveAlliance("100001", data()->playerInfo.uid);
    EXPECT_TRUE(eventually([] { return hud()->m_messageText->getString() == "Here he is!"; })) << hud()->m_messageText->getString();
}

TEST_F(ChatWindow, AFailedTranslationBlocksNoLaterOne) {
    // The third text contains & and =, which separate parameters in a web address. It comes back
    // whole only if it is escaped.
    chat()->countryChats = {ChatInfo(rowOf({{"msg", "Eins"}})), ChatInfo(rowOf({{"msg", "Zwei"}})), ChatInfo(rowOf({{"msg", "a&b=c"}}))};
    // The first answer is a server error and the second breaks off in the middle. Both lines stay
    // without a translation, and the third must still get its own.
    servers.web().answerNext("/translate_a/single", "", 500);
    servers.web().answerNext("/translate_a/single", "[[");
    for (const ChatInfo& line : chat()->countryChats) chat()->addLocalTranslate(&line);
    // While the answers are pending, 100 lines are inserted in front, which moves the three from
    // 0, 1 and 2 to 100, 101 and 102. A result filed by the old index would reach the wrong line.
    chat()->countryChats.insert(chat()->countryChats.begin(), 100, ChatInfo());
    ASSERT_TRUE(eventually([] { return !chat()->countryChats.back().translationMsg.empty(); }));
    EXPECT_EQ(chat()->countryChats.back().translationMsg, "(en) a&b=c");
    EXPECT_EQ(chat()->countryChats[100].translationMsg + chat()->countryChats[101].translationMsg, "");
}

TEST_F(ChatWindow, AGameMasterAnswersAQuestion) {
    open(QuestionReview::create());
    press(texts::myQuestions);
    EXPECT_TRUE(shows(lang("client.noQuestions")));
    press(texts::writeQuestion);
    write("    ");
    // The text field gets a space and a line break, so blanks of every usual kind are covered.
    write(" \n", 1);
    press(texts::sendQuestion);
    EXPECT_EQ(input()->getText(), "    ") << "a blank question is not sent";
    input()->setText("");
    input(1)->setText("");
    write("Hi");
    write("Where is my gold?", 1);
    press(texts::sendQuestion);
    EXPECT_EQ(input()->getText(), "Hi") << "the subject is too short";
    // write() adds to the text already there, so the subject becomes "Hi there", which is long
    // enough.
    write(" there");
    servers.game().refuseNext("DceGMMail", 7);
    press(texts::sendQuestion);
    EXPECT_EQ(input()->getText(), "Hi there") << "the refused answer stays for another try";
    press(texts::sendQuestion);
    EXPECT_EQ(input()->getText() + input(1)->getText(), "");
    // Gives the game master time to reply before the list of questions is opened again.
    seconds(6);
    press(texts::myQuestions);
    EXPECT_TRUE(shows("Where is my gold?"));
    EXPECT_TRUE(shows("Thank you for writing. We have looked into it, and all is well with your city."));
}

TEST_F(ChatWindow, AQuestionWhoseAnswerWasLostIsNotAskedTwice) {
    open(QuestionReview::create());
    write("Hi there");
    write("Where is my gold?", 1);
    // input() searches the popup on top at the time of the call. Both fields are fetched
    // beforehand, so the later checks concern this form whatever is on top by then.
    const Ref<InputFieldMultiLine> title = input(), text = input(1);
    servers.game().closeInsteadOfAnswering("DceGMMail", op::support::Ask);
    press(texts::sendQuestion);
    ASSERT_EQ(question(), lang(texts::connectionLost));
    EXPECT_EQ(text->getText(), "Where is my gold?");
    seconds(0.7f);
    confirm();
    // Both fields are emptied once the question is known to have arrived. If the text stayed, the
    // player would send it a second time.
    EXPECT_TRUE(eventually([&] { return (title->getText() + text->getText()).empty(); }));
}

TEST_F(ChatWindow, AQuestionBeingSentIsNotRepeated) {
    open(QuestionReview::create());
    write("Hi there");
    write("Where is my gold?", 1);
    // The list of questions is late as well, so the reopened form cannot learn from it early that
    // the question has arrived.
    for (const int operation : {op::support::Ask, op::support::List}) servers.game().answerLate("DceGMMail", 3, operation);
    press(texts::sendQuestion);
    popups()->removeAllPopupView();
    open(QuestionReview::create());
    // The first request is still without an answer, so this tap must not send another. The count
    // of one below covers both taps.
    press(texts::sendQuestion);
    write("And my iron?");
    seconds(4);
    EXPECT_EQ(servers.game().requestCount("DceGMMail", op::support::Ask), 1);
    EXPECT_EQ(input()->getText(), "And my iron?");
    EXPECT_EQ(input(1)->getText(), "");

    // Both fields begin with the texts sent before but go on. Only a full match may be treated as
    // the question already asked.
    input()->setText("Hi there again");
    input(1)->setText("Where is my gold? Still nothing.");
    popups()->removeAllPopupView();
    open(QuestionReview::create());
    EXPECT_EQ(input()->getText(), "Hi there again") << "the text only begins like the last question";
}

TEST_F(ChatWindow, ASuggestionIsThankedForOnlyWhenItArrives) {
    open(SuggestionView::create());
    CCEditText* form = allShown<CCEditText>(view()).at(0);
    form->setString("More horses");
    press(texts::sendMessage);
    EXPECT_EQ(question(), lang(texts::suggestionReceived));
    EXPECT_EQ(form->getString(), "");
    confirm();

    // From here on nothing answers the request, so the form must neither thank the player nor
    // clear the text.
    NetController::shared()->setAnswerer(nullptr);
    form->setString("Fewer wolves");
    press(texts::sendMessage);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(form->getString(), "Fewer wolves");
    popups()->removeAllPopupView();
    open(SuggestionView::create());
    EXPECT_EQ(allShown<CCEditText>(view()).at(0)->getString(), "Fewer wolves") << "the text is kept, as after a visit to another app";
}

}
}

/*
 * Plays timed events in the client against a local test server: the hall with its event pages,
 * rankings and history, the goals of the first days, the siege, banners and pushed updates. The
 * fixture brings every test into the city without popups; tests then open pages, change the
 * server's player or move the clock, and look for the exact texts on the shown page. Event objects
 * live in lists that an update may replace, so tests that need one afterwards hold a reference or
 * look it up again. The last tests parse rows and format values directly, without entering the
 * city.
 */
#include <gmock/gmock.h>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/events/ActivityInfo.h"
#include "Classes/model/events/ThreeDaysInfo.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/events.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"
#include "Classes/view/popup/CrossServiceActivity/CrossServiceActivityView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/banners/ActivityListAdCell.h"
#include "Classes/view/popup/events/hall/ActivityFirstOpenShowView.h"
#include "Classes/view/popup/events/hall/ActivityListCell.h"
#include "Classes/view/popup/events/hall/ActivityListView.h"
#include "Classes/view/popup/events/score/ActivityBeginView.h"
#include "Classes/view/popup/events/score/ActivityHistoryView.h"
#include "Classes/view/popup/events/score/ActivityRewardView.h"
#include "Classes/view/popup/events/siege/AllianceActivityView.h"
#include "Classes/view/popup/events/threeDays/ActivityBoxLastWishes.h"
#include "Classes/view/popup/events/threeDays/ActivityLastWishes.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "DseActivityRank.pb.h"
#include "engine/run/Clock.h"
#include "player/samples/EventSamples.h"
#include "player/samples/sampleMembership.h"
#include "server/events/Events.pb.h"
#include "tests/support/Answers.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"
#include "tests/support/allBelow.h"

namespace game {
namespace {
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class TimedEvents : public PlayStage {
protected:
    // Settling comes before the popups are removed, so that those opened by answers to the login
    // go too. If entering the city fails, the fatal assertion keeps the test body from running.
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        popups()->removeAllPopupView();
    }
    // Null when another kind of page is on top or there is none, so the tests use it to check that
    // a page closed as well as that it opened.
    template <class T>
    T* top() {
        return dynamic_cast<T*>(popups()->getCurrentPopupView());
    }
    // Matches the whole text, not a part of it. Without a root it searches the current popup;
    // cells that were created but not added to a page must be passed as the root.
    Node* label(const std::string& text, Node* root = nullptr) {
        for (TextNode* node : allShown<TextNode>(root ? root : popups()->getCurrentPopupView()))
            if (node->getString() == text) return dynamic_cast<Node*>(node);
        return nullptr;
    }
    // The two frames after settling let open pages redraw with what the push brought.
    void push(const std::string& name, const std::string& params) {
        servers.game().pushNamed(name, params);
        settle();
        frames(2);
    }
    // The building is raised on the server, and the wait lasts until the client's copy of quest 1
    // is marked as finished. The assertion ends this helper alone, so a caller goes on after a
    // failure.
    void reachFirstGoal() {
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            for (auto& [id, building] : lord.buildings)
                if (building.type() == 400000) building.set_level(7);
        });
        ASSERT_TRUE(eventually([] { return events()->lastWishQuests["1"]->finish; }));
    }
    // Asserting here protects tap from a null node when a label was not found, but the calling
    // test continues and fails again at its next check.
    void press(const Node* node) {
        ASSERT_NE(node, nullptr);
        tap(node);
        settle();
        frames(2);
    }
};

TEST_F(TimedEvents, ARowCountsToTheEventsEndAfterItsLastPhase) {
    // Open the event list first, because it loads the textures that the tested row needs.
    events()->openActivityView();
    settle();
    // The single phase ended 100 seconds ago while the event lasts another hour. The row must
    // therefore count to the event's end and not to that of the phase.
    Array* phases = Array::create();
    phases->addObject(rowOf({{"startTime", now() - 200}, {"endTime", now() - 100}}));
    ActivityEventObj* event = ActivityEventObj::create(
        rowOf({{"startTime", now() - 200}, {"endTime", now() + 3600}, {"panelType", +ActivityEventObj::Score}, {"listAct", phases}}));
    EXPECT_TRUE(label(timeUntil(texts::timeLeft, event->endTime), ActivityListCell::create(event, nullptr)));
}

TEST_F(TimedEvents, OnlyRowsThatOpenInviteToATap) {
    events()->openActivityView();
    settle();
    // The unary plus turns the constants into plain int values, as the row and the loop variable
    // need.
    for (const int type : {+ActivityEventObj::Score, +ActivityEventObj::Timeless, +ActivityEventObj::Script}) {
        const Ref<ActivityEventObj> event = ActivityEventObj::create(rowOf({{"endTime", now() + 3600}, {"panelType", type}}));
        EXPECT_EQ(label(lang(texts::tapForDetails), ActivityListCell::create(event, nullptr)) != nullptr, type == ActivityEventObj::Score)
            << type;
    }
}

TEST_F(TimedEvents, TheHallLeadsToPointsRankingAndHistory) {
    events()->openActivityView();
    // Opening the hall a second time must not stack a second page, hence the zero pages to go back
    // to.
    events()->openActivityView();
    settle();
    frames(2);
    EXPECT_EQ(popups()->getGoBackViewCount(), 0);
    // The order is running, coming, over. The rest of this test relies on it when it takes entries
    // 0 and 1.
    ASSERT_EQ(events()->eventList.size(), 3u);
    EXPECT_GT(events()->eventList[1]->startTime, now());
    EXPECT_LT(events()->eventList[2]->endTime, now());
    press(label(lang(texts::eventComingSoon)));
    ASSERT_TRUE(top<ActivityFirstOpenShowView>());
    // The reference keeps the event alive even if an update replaces the list. Its start is then
    // moved to the present to see the open dialog change within a second.
    const Ref<ActivityEventObj> coming = events()->eventList[1];
    EXPECT_TRUE(label(lang(texts::comingEvent)));
    coming->startTime = now();
    seconds(1);
    EXPECT_TRUE(label(lang(texts::activeEvent, coming->name))) << "the dialog no longer announces an event that has begun";
    popups()->removeLastPopupView();

    // Counted before the buildings grow, since the points for that growth bring the first step's
    // reward by mail.
    const std::size_t mails = player().mails.size();
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        for (auto& [id, building] : lord.buildings) building.set_level(building.level() + 1);
    });
    seconds(1.5f);
    const ActivityEventObj* running = events()->eventList[0];
    // Rows update their countdown once a second, so the text may be a second old.
    const int phaseEnd = running->getCurrentPhase()->endTime - 1;
    EXPECT_TRUE(label(timeUntil(texts::timeLeft, phaseEnd)) || label(timeUntil(texts::timeLeft, phaseEnd + 1)))
        << "the page shows the same time as the one behind it";
    press(label(running->name));
    ASSERT_TRUE(top<ActivityBeginView>());
    const ActivityEventObj* phase = running->getCurrentPhase();
    EXPECT_GE(phase->score, 500);
    EXPECT_GT(player().mails.size(), mails) << "the reward for the first step has arrived by mail";
    press(label(lang(texts::rankingTab)));
    EXPECT_TRUE(label(lang(texts::yourRank, std::to_string(phase->rank))));
    press(label(lang(texts::phaseRewardsButton)));
    EXPECT_TRUE(label(lang(texts::numberedRank, "4-10")));
    popups()->removeLastPopupView();

    // Opening the history must leave the event's own picture as it was, so its name is remembered
    // first.
    const std::string picture = running->actBgPic;
    press(label(lang(texts::showOverallRanking)));
    EXPECT_EQ(running->actBgPic, picture);
    ASSERT_TRUE(top<ActivityHistoryView>());
    EXPECT_TRUE(label(lang(texts::thisEvent)));
    // The second button shown leads to older rankings. Three presses reach the oldest one, after
    // which it must be disabled.
    Button* older = allShown<Button>(top<ActivityHistoryView>())[1];
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(older->isEnabled());
        press(older);
    }
    // This answer concerns the current ranking while a past one is shown. The button staying
    // disabled and the missing title for the current event show that the page did not jump back.
    request::eventDetails(running->id);
    settle();
    EXPECT_FALSE(older->isEnabled());
    EXPECT_FALSE(label(lang(texts::thisEvent))) << "an update of the current ranking does not close the past one";
}

TEST_F(TimedEvents, AnOpenEventPageShowsNewPoints) {
    constexpr int farm = 413000102;
    events()->openActivityView();
    settle();
    popups()->openPage(ActivityBeginView::create(events()->eventList[0]));
    seconds(1);
    // A tilde in place of a number means that no points are known yet.
    const std::string none = lang(texts::pointsTab) + ": ~";
    ASSERT_TRUE(label(none));
    ASSERT_TRUE(buildings()->startUpFunBuild(farm, 0, false));
    settle();
    // Jumps straight to the moment when the farm is done. The seconds after it let the points
    // reach the open page without the page being reopened.
    clock::advance(data()->buildingList.at(farm).updateTime - now());
    seconds(3);
    settle();
    EXPECT_FALSE(label(none));
    EXPECT_TRUE(label(lang(texts::pointsTab) + ": " + CC_CMDITOA(events()->eventList[0]->getCurrentPhase()->score)));

    // The same details arrive again while the ranking tab is chosen; the update must not switch
    // back to the points.
    press(label(lang(texts::rankingTab)));
    request::eventDetails(events()->eventList[0]->id);
    settle();
    EXPECT_TRUE(label(lang(texts::yourRank, std::to_string(events()->eventList[0]->getCurrentPhase()->rank)))) << "the ranking stays open";

    // Counts the details alone, as the same message type also serves other operations such as the
    // list.
    const auto timesAsked = [this] { return servers.game().requestCount("DceActivityRank", op::events::Details); };
    const int asked = timesAsked();
    // Five gains 0.2 seconds apart fall within one second, so they have to be gathered into a
    // single request.
    for (int gain = 0; gain < 5; ++gain) {
        post("msg_collect_soldier_add_power");
        seconds(0.2f);
    }
    EXPECT_LE(timesAsked(), asked + 1) << "many gains cause one request";
}

TEST_F(TimedEvents, AnEventPageKeepsPointsThatOnlyItsDetailsContain) {
    const std::string none = lang(texts::pointsTab) + ": ~";
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        // The growth gives the player points, without which the page would show the tilde from the
        // start and the test would prove nothing.
        for (auto& [id, building] : lord.buildings) building.set_level(building.level() + 1);
    });
    events()->openActivityView();
    settle();
    seconds(1);
    press(label(events()->eventList[0]->name));
    ASSERT_TRUE(top<ActivityBeginView>());
    ASSERT_FALSE(label(none));
    // References into the current list. They are read for building the message and should not be
    // used after the push, which changes that list.
    const ActivityEventObj &event = *events()->eventList[0], &phase = *event.getCurrentPhase();
    // The pushed list carries ids and times but no points. It must be merged with what is known:
    // if it replaced the event, the page would fall back to the tilde.
    DseActivityRank list;
    list.set_type(op::events::List);
    ExActivity& listed = *list.add_activity();
    listed.set_id(text::toInt(event.id));
    listed.set_starttime(event.startTime);
    listed.set_endtime(event.endTime);
    listed.add_listact()->set_starttime(phase.startTime);
    listed.mutable_listact(0)->set_endtime(phase.endTime);
    servers.game().push(list);
    settle();
    // Proves that the push was taken in, since the list now holds the one event that it named.
    ASSERT_EQ(events()->eventList.size(), 1u);
    EXPECT_FALSE(label(none));
}

TEST_F(TimedEvents, ALateUpdateDoesNotReopenAnEventPage) {
    constexpr double late = 5;
    events()->openActivityView();
    settle();
    seconds(1);
    press(label(events()->eventList[0]->name));
    ASSERT_TRUE(top<ActivityBeginView>());
    // Delays the answer by five seconds, so that it is still under way when the page is left.
    servers.game().answerLate("DceActivityRank", late, op::events::Details);
    seconds(7);
    post("msg_collect_soldier_add_power");
    // One second passes after the gain and one after going back, two of the five. The late answer
    // is thus released only when the hall is on top again, and it must stay there.
    seconds(1);
    popups()->goBackPopupView();
    seconds(1);
    ASSERT_TRUE(top<ActivityListView>());
    clock::advance(late);
    settle();
    seconds(1);
    EXPECT_TRUE(top<ActivityListView>());
}

TEST_F(TimedEvents, PastRankingsLoadDespiteAnEventUpdate) {
    events()->openActivityView();
    settle();
    // Not settled on purpose for the case at hand: the answer with the events arrives while the
    // history is waiting for its rankings.
    request::events();
    popups()->addPopupView(ActivityHistoryView::create(ActivityHistoryView::AskServer, events()->eventList[0]));
    settle();
    frames(2);
    EXPECT_TRUE(allShown<Button>(top<ActivityHistoryView>())[1]->isEnabled()) << "the button to an older ranking is enabled";
}

TEST_F(TimedEvents, AnEventsPageClosesAtTheEndOfItsPhase) {
    events()->openActivityView();
    settle();
    // Held by a reference, because the later request for events can replace the list that owns the
    // phase, and its end time is still needed.
    const Ref<ActivityEventObj> phase = events()->eventList[0]->getCurrentPhase();
    popups()->openPage(ActivityBeginView::create(events()->eventList[0]));
    seconds(1);
    press(label(lang(texts::showOverallRanking)));
    ASSERT_TRUE(top<ActivityHistoryView>());
    clock::advance(phase->endTime + 5 - now());
    request::events();
    settle();
    // The history lies above the event page and must survive the end of the phase. The page below
    // closes once it is uncovered, within the 1.5 seconds that follow.
    ASSERT_TRUE(top<ActivityHistoryView>());
    popups()->removeLastPopupView();
    seconds(1.5f);
    EXPECT_FALSE(top<ActivityBeginView>());
}

TEST_F(TimedEvents, RankingRewardsArriveForThePhaseAndTheEvent) {
    seconds(1.5f);
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        for (auto& [id, building] : lord.buildings) building.set_level(building.level() + 1);
    });
    seconds(1.5f);
    // Counted after the growth has settled, so mails for reached steps are already in and the two
    // new ones are those for ranking.
    const std::size_t mails = player().mails.size();
    // Goes day by day with a pause after each, so the end of a phase and the end of the event are
    // passed one at a time and not in a single jump.
    for (int day = 0; day < 4; ++day) {
        clock::advance(86400);
        seconds(1.5f);
    }
    // A copy, so that the iterators stay valid while reading mails changes the player. The size
    // check that follows also guarantees that two entries can be stepped back from the end.
    const auto filed = player().mails;
    ASSERT_EQ(filed.size(), mails + 2);
    for (auto mail = std::prev(filed.end(), 2); mail != filed.end(); ++mail) {
        const std::string id = std::to_string(mail->first);
        mailbox()->readMailFromServer(id);
        settle();
        const std::string words = allTextIn(MailContentView::create(mailbox()->find(id)));
        // A brace left in the text would be a placeholder that nothing was filled into.
        EXPECT_THAT(words, AllOf(HasSubstr("rank: "), Not(HasSubstr("{")))) << "the mail names the phase or event, and the rank";
    }
}

TEST_F(TimedEvents, LongTextsStayOnTheirBanner) {
    ActivityEventObj* event = sampleEvent(10);
    event->desc_info = texts::howPurchaseRewardsWork;
    // The type is there for the failure message. The box's origin is added to the label's
    // position, which gives the left edge; adding the width gives the right one, and both must lie
    // between 0 and bannerWidth.
    const auto expectInside = [](Node* banner, int type) {
        for (CCLabelZD* label : allBelow<CCLabelZD>(banner)) {
            const Rect text = label->boundingBox();
            EXPECT_GE(label->getPositionX() + text.origin.x, 0) << type << label->getString();
            EXPECT_LE(label->getPositionX() + text.origin.x + text.size.width, bannerWidth) << type << label->getString();
        }
    };
    expectInside(createEventBanner(event, lang(event->desc_info)), 0);
    constexpr float topOfGift = 211, gap = 10;
    const char* twoLines = "Three days of building, training and research. The best lords receive their prizes by mail.";
    // The lower edge of the text must stay above 221, that is the gift's top at 211 plus a gap of
    // 10.
    for (CCLabelZD* label : allBelow<CCLabelZD>(createEventBanner(event, twoLines)))
        EXPECT_GT(label->getPositionY() + label->boundingBox().origin.y, topOfGift + gap) << label->getString();
    using Event = ActivityEventObj;
    for (const int type : {Event::Score, Event::MonsterSiege, Event::Notice, Event::Timeless, Event::CrossServer}) {
        event->panelType = type;
        expectInside(ActivityListAdCell::create(event), type);
    }
}

TEST_F(TimedEvents, APhaseEndingBelowADialogClosesItsPageLater) {
    // The event began a day less three seconds ago, so its phase of one day ends during the four
    // seconds that follow.
    ActivityEventObj* event = sampleEvent(-86400 + 3);
    popups()->addPopupInView(ActivityBeginView::create(event));
    popups()->addPopupView(ActivityHistoryView::create(ActivityHistoryView::AsKnown, event));
    // The end passes while the history covers the page. Closing the page right then would disturb
    // the dialog, so it has to happen after the dialog is gone.
    seconds(4);
    ASSERT_TRUE(top<ActivityHistoryView>());
    popups()->removeLastPopupView();
    seconds(1.1f);
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    // Here create gives null, so code that opens this page must expect to get none.
    EXPECT_EQ(ActivityBeginView::create(sampleEvent(10)), nullptr);
}

TEST_F(TimedEvents, AGoalOfTheFirstDaysPaysOnce) {
    // An update of the store's offers must not remove the HUD's box for the goals of the first days.
    post("GoldExchange.Change");
    const auto boxes = allShown<ActivityBoxLastWishes>(scene());
    ASSERT_EQ(boxes.size(), 1u);
    press(boxes[0]->getParent());
    ASSERT_TRUE(top<ActivityLastWishes>());
    // Taken before the goal is reached. Reaching it adds one claimable reward and claiming removes
    // it, so the count must end where it began.
    const int waiting = events()->lastWishClaimable;
    const auto gold = data()->playerInfo.gold;
    reachFirstGoal();
    // The search is limited to the last child of the page's last child, because other parts of the
    // page can show the same words.
    Node* claim = label(lang(texts::claimQuestReward), top<ActivityLastWishes>()->getChildren().back()->getChildren().back());
    ASSERT_TRUE(claim);
    // The request and the tap leave before either is answered. One of them is refused, so the gold
    // rises by 500 and not by 1000, on both sides.
    request::takeThreeDayReward(1);
    tap(claim);
    settle();
    EXPECT_EQ(data()->playerInfo.gold, gold + 500);
    EXPECT_EQ(player().gold, gold + 500);
    EXPECT_EQ(events()->lastWishClaimable, waiting);
    EXPECT_EQ(question(), "") << "the refusal of a second claim shows no dialog";
    EXPECT_TRUE(label(lang(texts::rewardClaimed)));
}

TEST_F(TimedEvents, AHallWithoutEventsSaysSo) {
    // Both sources have to be empty: the events already known and the list in the next answer.
    events()->eventList.clear();
    servers.game().leaveOutNext("DceActivityRank", "activity", op::events::List);
    events()->openActivityView();
    settle();
    EXPECT_TRUE(label(lang("client.noEvents")));
}

TEST_F(TimedEvents, TheFirstDaysEndWhileTheirPageIsOpen) {
    reachFirstGoal();
    popups()->addPopupInView(ActivityLastWishes::create());
    // Looks for an enabled button with the claim title, as a disabled one with the same title
    // offers nothing.
    const auto offers = [this] {
        const auto buttons = allShown<Button>(top<ActivityLastWishes>());
        return std::any_of(buttons.begin(), buttons.end(),
                           [](Button* each) { return each->isEnabled() && each->getCurrentTitle() == lang(texts::claimQuestReward); });
    };
    seconds(1);
    EXPECT_TRUE(offers());
    // The end is set one second ahead while the page is open, and the three seconds after it leave
    // time for the page to notice.
    events()->lastWishEndTime = now() + 1;
    seconds(3);
    EXPECT_FALSE(offers());
}

TEST_F(TimedEvents, AfterALostAnswerAClaimedGoalIsNotOffered) {
    reachFirstGoal();
    popups()->addPopupInView(ActivityLastWishes::create());
    frames(2);
    ASSERT_FALSE(label(lang(texts::rewardClaimed)));
    // The server carries out the claim but drops the connection in place of the answer. The client
    // can learn of the claimed goal only from the state it gets after reconnecting.
    servers.game().closeInsteadOfAnswering("DceActivityThreeDays");
    request::takeThreeDayReward(1);
    ASSERT_TRUE(eventually([] { return popups()->getKeptOnTop(); }));
    seconds(0.6f);
    confirm();
    EXPECT_TRUE(eventually([this] { return label(lang(texts::rewardClaimed)); }));
}

TEST_F(TimedEvents, TheFirstDaysBoxClosesDespiteALostAnswer) {
    constexpr int goals = 7;
    reachFirstGoal();
    // Goals 2 to 7 are marked as claimed on the server, so the claim of goal 1 below is the last
    // one and ends the first days.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        for (int goal = 2; goal <= goals; ++goal) lord.of<kept::FirstDays>().add_claimed(goal);
    });
    settle();
    const auto boxes = [this] { return allShown<ActivityBoxLastWishes>(scene()).size(); };
    ASSERT_EQ(boxes(), 1u);
    servers.game().closeInsteadOfAnswering("DceActivityThreeDays");
    request::takeThreeDayReward(1);
    logInAgain();
    // The new login already says that the first days are over. The box in the HUD, counted as one
    // before, must follow from this state, since the answer that would have closed it was lost.
    ASSERT_FALSE(events()->lastWishOpen);
    EXPECT_TRUE(eventually([&] { return boxes() == 0; }));
}

TEST_F(TimedEvents, ClaimingAGoalReportsSuccessOrFailure) {
    reachFirstGoal();
    std::string heard;
    for (int i = 0; i < 2; ++i) {
        // Settling within the loop makes the second claim meet a goal that is already paid. It
        // also ensures that both callbacks, which write to a local string, have run before the
        // test returns.
        request::takeThreeDayReward(1, Outcome().granted([&] { heard += "paid "; }).failed([&] { heard += "refused"; }));
        settle();
    }
    EXPECT_EQ(heard, "paid refused");
}

TEST_F(TimedEvents, RowsByTypeDisappearAsTheyEnd) {
    // Takes the seconds left until the end and sends them as an absolute time in milliseconds.
    const auto add = [](int type, int left) { events()->addActivity(rowOf({{"t", type}, {"et", (now() + left) * 1000LL}})); };
    add(1, 4);
    add(2, 100);
    // Replaces the row of the same type that had 100 seconds left. Type 3 has already ended and is
    // not added, so two rows remain.
    add(2, 2);
    add(3, -1);
    EXPECT_EQ(events()->timedEvents.size(), 2u);
    // In seconds this is 4102444800, more than a signed 32-bit int can hold, so a narrowed end
    // time would make the row seem over.
    constexpr std::int64_t year2100 = 4102444800000;
    events()->addActivity(rowOf({{"t", 4}, {"et", year2100}}));
    EXPECT_TRUE(events()->hasActivity(4));
    // Removed by hand, as it would otherwise outlast the counts below. After three seconds type 2
    // with its two is gone and type 1 with its four remains; after five none is left.
    events()->timedEvents.erase(4);
    seconds(3);
    EXPECT_EQ(events()->timedEvents.size(), 1u);
    EXPECT_TRUE(events()->hasActivity(1));
    seconds(2);
    EXPECT_TRUE(events()->timedEvents.empty());
}

TEST_F(TimedEvents, NoSwitchToAServerWithoutAnAddress) {
    UserDefaults* defaults = UserDefaults::sharedUserDefault();
    const std::string before = defaults->getStringForKey("account_ip");
    // Without an address nothing may be stored, or the next login would go to a server that cannot
    // be reached.
    push("push.leave.ckf", R"({"uid": "7", "serverInfo": {"port": 80}})");
    EXPECT_TRUE(isInCity());
    EXPECT_EQ(defaults->getStringForKey("account_ip"), before);
    // Sent without push(), so nothing settles between the push and the wait for the stored uid,
    // which tells that the switch has begun.
    servers.game().pushNamed("push.leave.ckf", R"({"uid": "7", "serverInfo": {"ip": "127.0.0.1", "port": 9, "zone": "z"}})");
    EXPECT_TRUE(eventually([&] { return defaults->getStringForKey("game_uid") == "7"; }));
    frames(1);
    EXPECT_FALSE(isInCity());
}

TEST_F(TimedEvents, PushesBringEventsAndTheirTimes) {
    RecordedNotifications recorded{"activityNumChange", "msg_update_activity_event"};
    // The literal 000 after the number turns seconds into milliseconds without any multiplication.
    push("act.score.gcm", text::format(R"({"t": 4, "score": 70, "et": %d000})", now() + 60));
    ASSERT_TRUE(events()->hasActivity(4));
    EXPECT_EQ(events()->timedEvents[4]->score, 70);
    // take() empties the record, so each comparison sees just what came since the one before.
    EXPECT_EQ(recorded.take(), "activityNumChange");

    // The server counts phases from 0 and the client from 1: 0 and 2 become 1 and 3.
    push("push.score.update", R"({"scoreAct": {"id": "57001", "curPhase": 0, "maxPhase": 2}})");
    EXPECT_EQ(std::pair(events()->currentEvent.curPhase, events()->currentEvent.maxPhase), std::pair(1, 3));
    EXPECT_EQ(recorded.take(), "msg_update_activity_event");

    push("push.act.time", R"({"t": 2, "opt": 10, "st": 20, "et": 30})");
    const WorldActivityInfo times = world()->activities[2];
    EXPECT_EQ(std::tuple(times.open, times.start, times.end), std::tuple(10, 20, 30));
}

TEST_F(TimedEvents, AWaveOfTheSiegeIsAnnouncedByItsMonster) {
    // This type of attack shows no notice, which also ensures that the single notice found below
    // belongs to the second push.
    push("push.monster.attack", R"({"type": 4})");
    EXPECT_TRUE(allShown<FlySystemUpdateHint>(scene()).empty());

    push("push.monster.attack", R"({"type": 2, "id": "700001"})");
    const auto notices = allShown<FlySystemUpdateHint>(scene());
    ASSERT_EQ(notices.size(), 1u);
    std::string lines;
    // The words may be spread over several nodes, so they are joined before searching.
    for (const TextNode* line : allShown<TextNode>(notices[0])) lines += line->getString();
    EXPECT_THAT(lines, testing::HasSubstr(lang(texts::newWaveApproaches, CCCommonUtils::getNameById("700001"))));
}

TEST_F(TimedEvents, AnOfficerStartsTheSiegeWhichEndsWhileShown) {
    // Start a minute before midnight, so that the siege lasts past it.
    constexpr int day = 86400;
    // Moves to 60 seconds before midnight. At one hour past midnight, for example, 86400 - 3600 -
    // 60 = 82740 seconds are skipped.
    clock::advance(day - now() % day - 60);
    ASSERT_TRUE(eventually(sampleMembership::join));
    popups()->addPopupView(AllianceActivityView::create(nullptr));
    settle();
    seconds(1.1f);
    press(label(lang(texts::callTheMonsters)));
    ASSERT_TRUE(eventually([] { return ViewTable::goToScene(SCENE_ID_WORLD); }));

    // Calling the monsters leads to the world map. The page is opened anew there to see the first
    // wave.
    popups()->removeAllPopupView();
    popups()->addPopupView(AllianceActivityView::create(nullptr));
    settle();
    EXPECT_TRUE(label(lang(texts::currentWave, "1")));
    press(label(lang(texts::siegeRewards)));
    EXPECT_TRUE(label(lang(texts::yourKills) + " 120"));
    // The clock goes exactly to the next round. The rewards page stays open meanwhile and must
    // rise from 120 kills to 240 without being reopened.
    clock::advance(events()->siege.nextRoundTime - now());
    seconds(2.5f);
    EXPECT_TRUE(label(lang(texts::yourKills) + " 240")) << "the open rewards page follows the next wave";
    popups()->removeLastPopupView();
    EXPECT_TRUE(label(lang(texts::currentWave, "2")));
    clock::advance(events()->siege.siegeET - now());
    seconds(1.1f);
    EXPECT_FALSE(label(lang(texts::supportWeakMembers)));
    EXPECT_TRUE(label(lang(texts::citySiegeIsOver)));
}

TEST_F(TimedEvents, TheBossIsShownOnTheMap) {
    const int tile = player().gridId + 8;
    events()->openActivityView();
    // The answer is handed to the command directly, without a server. adopt takes over the
    // reference that new created, so the command is released at the end of the test.
    const Ref<CommandBase> command = adopt(new GetACTBossCommand);
    command->handleRecieve(rowOf({{"cmd", "get.act.boss.point"}, {"params", rowOf({{"id", tile}})}}));
    // The hall opened above must be gone, or it would hide the map on which the boss is to be
    // seen.
    EXPECT_EQ(popups()->getCurrViewCount(), 0);
    EXPECT_EQ(world()->pendingTargetTile, tile);
    EXPECT_TRUE(eventually([] { return scenes()->getCurrentSceneId() == SCENE_ID_WORLD; }));
}

TEST_F(TimedEvents, BannersTurnAndOpenTheirEvent) {
    const Node* banners = ViewTable::open("ActivityListAdView");
    seconds(1);
    const Point middle = banners->convertToWorldSpace({320, 200});
    for (int page = 0; page < 2; ++page) {
        // Dragging 60 to the left turns one page, and the pause lets the movement end. The same
        // point is later tapped, so what opens depends on the banner that has moved there.
        drag(middle, middle - Point(60, 0));
        seconds(1);
    }
    ASSERT_TRUE(top<ActivityListView>()) << "a swipe is no tap";
    tap(middle);
    settle();
    ASSERT_TRUE(top<AllianceActivityView>());
    popups()->removeLastPopupView();

    // Without another swipe the banners have turned by themselves after this time, so the same tap
    // opens a different event.
    seconds(11);
    tap(middle);
    EXPECT_TRUE(top<CrossServiceActivityView>());
}

// These rules need no player in the city, so the plainer stage is enough.
class EventRules : public Stage {};

TEST_F(EventRules, TheLevelChoosesTheStages) {
    // Pairs a level with the first score expected. Level 4 lies below the first limit of 5 and
    // gets 1 and 2, level 5 has just reached it and gets 10 and 20, and 99 is past the last limit
    // and stays with the last group, 100 and 200.
    const std::pair<int, int> firstStageByLevel[] = {{4, 1}, {5, 10}, {99, 100}};
    for (const auto& [level, first] : firstStageByLevel) {
        ActivityInfo* info = ActivityInfo::create();
        info->parse(rowOf({{"level", level}, {"lv", "5;10;15"}, {"scoreRange", "1;2|10;20|100;200"}}));
        EXPECT_THAT(info->scoreRange, ElementsAre(first, 2 * first));
    }
}

TEST_F(EventRules, TheTimeDecidesTheSiegesPhase) {
    using Phase = AllianceActivityInfo::Phase;
    AllianceActivityInfo siege;
    EXPECT_EQ(siege.phaseAt(5), Phase::NoData);
    siege.parse(rowOf({{"activityST", 10}, {"activityET", 100}, {"round", 3}}));
    // The start itself still counts as waiting, so 10 is Waiting and 11 Open, whereas the end
    // already counts as over.
    for (const auto& [time, phase] : {std::pair{10, Phase::Waiting}, {11, Phase::Open}, {100, Phase::Over}})
        EXPECT_EQ(siege.phaseAt(time), phase) << time;
    siege.parse(rowOf({{"siegeST", 20}, {"siegeET", 50}, {"rewardTime", 110}}));
    // The second row names no round, which sets it back to 0 instead of keeping the 3.
    EXPECT_EQ(siege.round, 0);
    // The siege ends at 50 exactly, but the reward time includes its last second: 110 is still
    // Paying and 111 is Over.
    for (const auto& [time, phase] : {std::pair{49, Phase::Siege}, {50, Phase::Paying}, {110, Phase::Paying}, {111, Phase::Over}})
        EXPECT_EQ(siege.phaseAt(time), phase) << time;
}

TEST_F(EventRules, ScoresTimesAndRanksAreFormatted) {
    // Every goal has its own stretch of the bar, filled evenly. 50 is half the way to the first
    // goal and gives 0.085, 200 reaches the second and gives 0.5, and 5000, far beyond the last,
    // is held at 1.
    const std::pair<int, float> shares[] = {{0, 0}, {50, 0.085f}, {200, 0.5f}, {600, 0.67f}, {1100, 0.92f}, {5000, 1}};
    for (const auto& [score, share] : shares) EXPECT_NEAR(ActivityBeginView::scoreShare(score, {100, 200, 1000}), share, 0.001) << score;
    // Goals of zero must not lead to a division by zero; the bar is simply full.
    EXPECT_EQ(ActivityBeginView::scoreShare(1, {0, 0, 0}), 1);
    // One digit for days, then two each for hours, minutes and seconds: 93784 = 86400 + 2 * 3600 +
    // 3 * 60 + 4. In the next line eleven full days do not fit into one digit and are shown as 9,
    // with 23:59:59 unchanged.
    EXPECT_THAT(ActivityFirstOpenShowView::digitsOf(93784), ElementsAre(1, 0, 2, 0, 3, 0, 4));
    EXPECT_THAT(ActivityFirstOpenShowView::digitsOf(12 * 86400 - 1), ElementsAre(9, 2, 3, 5, 9, 5, 9));
    // A number that directly follows the one before stands alone, while a jump becomes a range
    // from the next rank on: after 3, the 10 gives 4-10. The closing bar adds no empty title.
    EXPECT_THAT(ActivityRewardView::bracketTitles("1|2|3|10|20|"), ElementsAre("1", "2", "3", "4-10", "11-20"));
}

}
}

// Checks the requests that the game sends, and the changes that it shows, without any touch.
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/events.h"
#include "Classes/net/request/world.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/events/score/ActivityHistoryView.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "Classes/view/popup/mail/MailSystemListPopUp.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "DsePlayerPush.pb.h"
#include "DseWorldPush.pb.h"
#include "engine/run/Clock.h"
#include "server/world/World.pb.h"
#include "tests/support/Facts.h"
#include "tests/support/WatchingStage.h"

namespace game {
namespace {

// Starts in the city after the log-in and then lets time pass without touches, while the stage
// records requests and changes on the screen as noise.
class QuietGame : public WatchingStage {
protected:
    static constexpr int masonry = 700100;

    void SetUp() override {
        ASSERT_TRUE(enterCity());
        rest();
    }

    /// Sets the client's clock ahead of the server's by this many seconds.
    static void fallBehind(int seconds) {
        // The game keeps the time in two places, and both must move by the same amount. The shift
        // is added to earlier ones, so repeated calls add up.
        data()->serverTime += seconds;
        world()->resetTime(world()->getTime() + seconds);
    }
};

// Lets a research and a building job end on the client before the server considers them finished.
// The client must neither keep asking in between nor end up with a different state.
TEST_F(QuietGame, JobsEndingLaterOnTheServerAreReportedOnce) {
    ASSERT_TRUE(buildings()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
    ASSERT_TRUE(research()->doResearchScience(masonry, 0));
    rest();
    goHome();
    for (const int type : {QUEUE_RESEARCH, QUEUE_BUILDING}) {
        const QueueInfo* job = nullptr;
        // Binds by reference, because the pointer to the job must refer to the entry in the queue
        // list and not to a copy that ends with the loop.
        for (const auto& [qid, queue] : data()->queueList)
            if (queue.type == type && !queue.isFree()) job = &queue;
        ASSERT_TRUE(job) << type;
        fallBehind(30);
        // Stops 5 seconds before the end by the client's clock. For the first job the server is 30
        // seconds behind, so it finishes about 35 seconds from here, which the 60 seconds of
        // watching include.
        engine::clock::advance(job->updateTime - now() - 5);
        EXPECT_EQ(noiseDuring(60), "") << type;
        Facts here = factsInGame(), there = factsOnServer(player());
        // Do not compare stamina: it grows with the clock, which the test has set ahead on the client only.
        here.erase("stamina");
        there.erase("stamina");
        EXPECT_EQ(differences(here, there), "") << type;
    }
}

// For each page, makes a change while the page is open and checks that it then looks like a newly
// opened one. The changes reach the client in different ways: by a push, by the reply to a request
// or by the end of a job.
TEST_F(QuietGame, OpenPagesFollowPushes) {
    const auto lordRises = [this] {
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level += 2; });
        servers.game().push(player().lordNews());
    };
    const auto staminaReturns = [this] {
        DseWorldPush push;
        push.set_type(op::worldNews::StaminaChanged);
        player().fillEnergy(*push.mutable_energy());
        servers.game().push(push);
    };
    const auto offerComes = [this] {
        servers.game().pushNamed("exchange.new",
                                 text::format(R"({"exchange": [{"id": 9103, "type": 3, "nameId": 103255, "pay_dollar": 499,)"
                                              R"( "popup_image": "throne", "end": %d}]})",
                                              now() + 9999));
    };
    // Raises the buildings on the server without a push, so the client learns of the points only
    // through the request at the end.
    const auto pointsAreEarned = [this] {
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            for (auto& [id, building] : lord.buildings) building.set_level(building.level() + 1);
        });
        seconds(1.5f);
        // The event's page below the dialog sends this request after such a change.
        request::eventDetails(events()->eventList[0]->id);
    };
    // Starts an upgrade of the castle and moves the clock to its end, so that the client itself
    // sees the job finish.
    const auto castleRises = [this] {
        ASSERT_TRUE(buildings()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
        settle();
        engine::clock::advance(data()->buildingList.at(FUN_BUILD_CASTLE_ID).updateTime - now());
        seconds(3);
    };
    // Returns a function that opens the view later, since each row of the table is opened twice.
    // The name is taken by value because it must outlive this call.
    const auto entry = [](const char* name) { return [name] { return ViewTable::open(name); }; };
    const auto dialog = [](PopupBaseView* view) {
        popups()->addPopupView(view);
        return view;
    };
    const struct {
        const char* name;
        std::function<Node*()> open;
        std::function<void()> change;
    } pages[] = {
        {"lord", entry("GeneralsPopupView"), lordRises},
        {"skills", entry("GeneralSkillListPopUpView"), lordRises},
        {"skill", entry("GeneralSkillUpdatePopUpView"), lordRises},
        {"account", entry("SetAccountView"), lordRises},
        {"stamina", [&] { return dialog(ToolNumSelectView::create(itemIds::stamina)); }, staminaReturns},
        {"gold", entry("GoldExchangeView"), offerComes},
        {"resources", entry("UseResToolView"), castleRises},
        {"ranking", [&] { return dialog(ActivityHistoryView::create(ActivityHistoryView::AskServer, events()->eventList[0])); },
         pointsAreEarned},
    };
    // The table's functions run in the loop below, so they read the first entry of `eventList`
    // after the events page has been opened here.
    events()->openActivityView();
    goHome();
    // Leaves little stamina, so that the push in `staminaReturns` has something to change.
    world()->resetStaime(10, now());
    // Sets the limit one level above the castle. If the castle is at 5, the limit is 6, and the
    // upgrade in `castleRises` just reaches it, which changes the page of resources.
    buildings()->constants.stoneLevel = buildings()->getMainCityLv() + 1;
    for (const auto& [name, open, change] : pages) {
        SCOPED_TRACE(name);
        // A structured binding cannot be captured directly in C++17, so `open` is captured through
        // a reference of the same name.
        const auto openAnew = [&, &open = open] {
            const Ref<Node> page = open();
            rest();
            return page;
        };
        const Ref<Node> page = openAnew();
        const Look before = lookOf(page);
        change();
        rest();
        const Look after = lookOf(page);
        // Shows that the change was visible at all. Without this check, a change that affects
        // nothing would pass the comparison with the new page.
        EXPECT_NE(differences(before, after), "");
        EXPECT_EQ(differences(after, lookOf(openAnew())), "");
        goHome();
    }
}

TEST_F(QuietGame, WrongMailCountsCauseNoEndlessRequests) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
        std::vector<int> notices;
        for (const auto& [id, mail] : lord.mails)
            if (mail.type() == MailInfo::System) notices.push_back(id);
        ASSERT_GT(notices.size(), 2u);
        // Make the client's count of notices wrong. If a mail's sender has the mail's own id, the client takes the mail for a new
        // conversation that is not on the server.
        lord.mails[notices[0]].set_senderid(std::to_string(notices[0]));
        // Keeps the first two notices and removes the rest: of five, three go. The ids were
        // collected beforehand, because erasing during the walk over the mails would invalidate
        // its iterator.
        for (std::size_t i = 2; i < notices.size(); ++i) lord.mails.erase(notices[i]);
    });
    press(hud()->m_mailBG);
    auto* inbox = top<MailPopUpView>();
    ASSERT_TRUE(inbox);
    press(inbox->m_tabs[NoticePage]);
    EXPECT_EQ(noiseDuring(20), "");
    EXPECT_FALSE(inbox->isLoading());
    EXPECT_EQ(inbox->numberOfCellsInTableView(nullptr), inbox->getDataList()->count()) << "the list has no row for loading more";

    // Now the count is too high by 9 on the client alone. The list must not keep asking for mails
    // that do not exist.
    data()->mailCount.systemCount += 9;
    popups()->openPage(MailSystemListPopUp::create(MailSystemListPopUp::SystemMails));
    EXPECT_EQ(noiseDuring(20), "");
}

// Recalls a march that comes home later on the server than the client expects, once with the map
// open and once from the city.
TEST_F(QuietGame, LateMarchesCauseNoEndlessRequests) {
    ASSERT_TRUE(goToWorld());
    const int field = nearest(ResourceFieldTile);
    for (const bool isOnMap : {true, false}) {
        request::startMarch({field, request::March::Gather, -1, "", {{107000, 100}}});
        rest();
        ASSERT_EQ(world()->getCurrentMarchCount(), 1);
        if (!isOnMap) goHome();
        ASSERT_TRUE(marchOn([&] { return world()->findStationed(field); }));
        request::recallMarch(world()->findStationed(field)->uuid);
        rest();
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) {
            kept::March& own = *lord.of<kept::Marches>().mutable_march()->rbegin();
            // The server will finish the march 12 seconds after the time that it has told the
            // client. In this gap the client must wait quietly.
            own.set_due(own.wire().finishtm() + 12);
        });
        EXPECT_EQ(noiseDuring(60), "") << isOnMap;
        // The march must be gone in the end. The second pass depends on this too, since it expects
        // exactly one march after sending its own.
        EXPECT_EQ(world()->getCurrentMarchCount(), 0) << isOnMap;
    }
}

}
}

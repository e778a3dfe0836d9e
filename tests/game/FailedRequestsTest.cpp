// Checks that the game recovers when a request fails. By default one example of each kind of request is tested; with ALL_REQUESTS=1 in the
// environment, every request that a tap on any screen sends.

#include "engine/base/endsWith.h"
#include "tests/support/purchases.h"

namespace game {
namespace {

// Asks only whether the variable exists, so ALL_REQUESTS=0 switches the long run on as well.
// Without it the list is empty and AllRequests gets no tests. The function runs when GoogleTest
// registers its tests, so the variable has to be set before the program starts.
std::vector<std::string> sweptScreens() { return std::getenv("ALL_REQUESTS") ? screenNames() : std::vector<std::string>(); }

/// Examples of different kinds of requests, except those in purchases.h. Another screen that sends a listed kind needs no row of its own.
const std::vector<SentRequest> kinds{
    {"DceActivityRank", op::events::Details, "ActivityListView", {"Tap for details"}},
    {"DceActivityRank", op::events::History, "ActivityBeginView", {"Overall ranking"}},
    {"DceActivityRank", op::events::List, "ActivityListView", {}},
    {"DceActivityThreeDays", 0, "ActivityLastWishes", {"Claim"}},
    {"DceAllianceOpt", op::alliance::AcceptApplicant, "AllianceApplyCell", {"Accept"}},
    {"DceAllianceOpt", op::alliance::AcceptInvitation, "MailDialogView", {"at 248,42", "Accept"}},
    {"DceAllianceOpt", op::alliance::Applicants, "AllianceApplyView", {}},
    {"DceAllianceOpt", op::alliance::Block, "ChatFunView", {"Block", "OK"}},
    {"DceAllianceOpt", op::alliance::ChangeSettings, "AllianceEditAnnounceView", {"at 320,441", "Save"}},
    {"DceAllianceOpt", op::alliance::CheckName, "CreateAllianceView", {"at 305,578"}},
    {"DceAllianceOpt", op::alliance::CheckTag, "UpdateAllianceTag", {"at 320,282"}},
    {"DceAllianceOpt", op::alliance::DismissRally, "AllianceWarDetailView", {"Recall rally", "OK"}},
    {"DceAllianceOpt", op::alliance::Expel, "AllianceManagerFunView", {"at 432,314", "OK"}},
    {"DceAllianceOpt", op::alliance::HandOver, "AllianceManagerFunView", {"at 544,314", "OK"}},
    {"DceAllianceOpt", op::alliance::HelpAll, "AllianceHelpView", {"Help all"}},
    {"DceAllianceOpt", op::alliance::Join, "CheckAllianceInfoView", {"Join"}},
    {"DceAllianceOpt", op::alliance::Leave, "AllianceFunView", {"Leave", "OK"}},
    {"DceAllianceOpt", op::alliance::List, "JoinAllianceView", {}},
    {"DceAllianceOpt", op::alliance::ListBlocked, "AllianceFunView", {"Block list"}},
    {"DceAllianceOpt", op::alliance::ListGuards, "YuanJunDetailView", {}},
    {"DceAllianceOpt", op::alliance::ListHelp, "AllianceHelpView", {}},
    {"DceAllianceOpt", op::alliance::ListResults, "AllianceWarResultView", {}},
    {"DceAllianceOpt", op::alliance::ListWars, "AllianceWarView", {}},
    {"DceAllianceOpt", op::alliance::Log, "AllianceInfoView", {}},
    {"DceAllianceOpt", op::alliance::Members, "AllianceInfoMembersView", {}},
    {"DceAllianceOpt", op::alliance::Post, "ChatViewBoard", {"at 246,50", "Send"}},
    {"DceAllianceOpt", op::alliance::ReadBoard, "ChatViewBoard", {}},
    {"DceAllianceOpt", op::alliance::RecommendLords, "AllianceInviteView", {}},
    {"DceAllianceOpt", op::alliance::RefuseApplicant, "AllianceApplyCell", {"Decline"}},
    {"DceAllianceOpt", op::alliance::RefuseInvitation, "MailDialogView", {"at 248,42", "Decline"}},
    {"DceAllianceOpt", op::alliance::RefuseToMove, "MailReadPopUpView.move", {"Decline"}},
    {"DceAllianceOpt", op::alliance::Search, "JoinAllianceView", {"at 276,737", "at 588,737"}},
    {"DceAllianceOpt", op::alliance::SearchLords, "AllianceInviteView", {"at 276,736", "at 588,736"}},
    {"DceAllianceOpt", op::alliance::SendGuardHome, "YuanJunDetailView", {"Send home"}},
    {"DceAllianceOpt", op::alliance::State, "AllianceInfoView", {}},
    {"DceAllianceOpt", op::alliance::Unblock, "AllianceUnlockCell", {"Unblock"}},
    {"DceBanUserChat", 1, "PlayerInfoBtnPopUpView", {"Block", "OK"}},
    {"DceBanUserChat", 2, "ShieldUnlockPopUpView", {"Unblock"}},
    {"DceBaseModify", op::city::Collect, "ImperialScene", {"building 419000001", "at 369,264"}},
    {"DceBaseModify", op::city::ListWishes, "SacrificePopUpView", {}},
    {"DceBaseModify", op::city::Wish, "SacrificePopUpView", {"at 543,56", "Buy now"}},
    {"DceChat", 0, "ChatView", {"at 276,50", "Send"}},
    {"DceChatRecord", 2, "ChatViewAlliance", {}},
    {"DceGMMail", 1, "QuestionReview", {}},
    {"DceGMMail", 2, "QuestionReview", {"at 320,623", "at 320,336", "Send"}},
    {"DceGetUserInfo", 0, "RoleInfoView", {}},
    {"DceLogout", 0, "LanguageSettingView", {"at 247,652", "OK"}},
    {"DceMailOpt", op::mail::List, "MailPopUpView", {}},
    {"DceMailOpt", op::mail::MarkRead, "MailPopUpView", {"at 144,208"}},
    {"DceMailOpt", op::mail::OpenAllianceConversation, "AllianceInfoPopupView", {"Mail to all"}},
    {"DceMailOpt", op::mail::OpenConversation, "ChatFunView", {"Mail"}},
    {"DceMailOpt", op::mail::Read, "MailPopUpView", {}},
    {"DceMailOpt", op::mail::Save, "ExplorePopUpView", {"at 200,41"}},
    {"DceMailOpt", op::mail::TakeReward, "MailReadPopUpView", {"Claim"}},
    {"DceMailOpt", op::mail::Write, "MailDialogView.moderator", {"at 248,42", "Send"}},
    {"DcePlayerModify", op::player::CheckName, "ChangeNickNameView", {"at 320,467"}},
    {"DcePlayerModify", op::player::SaveTalent, "GeneralSkillUpdatePopUpView", {"Learn"}},
    {"DcePlayerModify", op::player::SwitchNotice, "PushSettingView", {"at 549,140"}},
    {"DcePlayerModify", op::player::TakeLevelReward, "UserUpgradeView", {"Claim"}},
    {"DceSimpleRank", 0, "AllianceRankView", {}},
    {"DceSimpleRank", 2, "AllRankListPopUpView", {"at 576,641"}},
    {"DceSimpleRank", 3, "AllRankListPopUpView", {"at 576,514"}},
    {"DceSimpleRank", 4, "AllRankListPopUpView", {"at 576,387"}},
    {"DceSimpleRank", 5, "AllRankListPopUpView", {"at 576,260"}},
    {"DceTaskReward", 0, "AchieveFinishView", {"Claim"}},
    {"DceUseItem", 1, "ToolCell", {"Use"}},
    {"DceWorldOpt", op::world::AddFavourite, "AddFavorite", {"at 320,506", "OK"}},
    {"DceWorldOpt", op::world::Enter, "MailReadPopUpView.move", {"Go there"}},
    {"DceWorldOpt", op::world::Leave, "WorldMapView", {"City"}},
    {"DceWorldOpt", op::world::ListFavourites, "OccupyMailPopUpView", {"at 575,450"}},
    {"DceWorldOpt", op::world::ListOfficers, "ManagerKingdomView", {}},
    {"DceWorldOpt", op::world::Look, "MailReadPopUpView.move", {"Go there"}},
    {"DceWorldOpt", op::world::MarchDetails, "TroopInfoPanel", {"at 185,576"}},
    {"DceWorldOpt", op::world::PastKings, "WarBuildInfoPopUpView", {"Kings"}},
    {"DceWorldOpt", op::world::Rebuild, "CityCrashView", {"Rebuild"}},
    {"DceWorldOpt", op::world::RemoveFavourite, "FavoriteList", {"at 580,377", "OK"}},
    {"DceWorldOpt", op::world::RoomForGuards, "YuanJunTipView", {}},
    {"DceWorldOpt", op::world::ScoutingCost, "ScoutInfo", {}},
    {"DceWorldOpt", op::world::IgnoreMarch, "NewEnemyInfoMoreView", {"Ignore"}},
    {"DceWorldOpt", op::world::SpeedUp, "UseCDToolView", {"Buy and use", "at 290,299"}},
    {"DceWorldOpt", op::world::StartMarch, "ScoutInfo", {"Scout"}},
    {"DceWorldOpt", op::world::ThroneBattles, "WarBuildInfoPopUpView", {"Battles"}},
    {"DceWorldOpt", op::world::ThroneGarrison, "TroopInformationView", {}},
    {"DceWorldOpt", op::world::TileDetails, "ResourceTile", {}},
    {"Get.King.Present.Info", 0, "CheckKingdomView", {"at 558,678"}},
    {"Get.King.Present.Record", 0, "GiftGiveHistoryView", {}},
    {"activation.code", 0, "CDkeyPopUpView", {"at 320,402", "OK"}},
    {"activity.accept.reward", 0, "GCMRewardView", {"Claim"}},
    {"activity.exchange.info", 0, "AprilFoolActView", {}},
    {"affair.deal", 0, "AffairDealPopUpView", {"at 185,286", "at 320,314"}},
    {"al.donate.rank.all", 0, "AllianceDonateRankView", {"All time"}},
    {"al.donate.rank.today", 0, "AllianceDonateRankView", {}},
    {"al.donate.rank.week", 0, "AllianceDonateRankView", {"This week"}},
    {"al.rank", 0, "AllianceMarketView", {}},
    {"al.science.donate", 0, "AllianceScienceDonateView", {"at 500,270"}},
    {"al.science.fresh", 0, "AllianceScienceDonateView", {}},
    {"al.shop.buy.al", 0, "AllianceShopView", {"Restock", "1,200", "Buy now"}},
    {"al.shop.buy.usr", 0, "AllianceShopView", {"1,200", "at 270,299"}},
    {"al.shop.show", 0, "AllianceShopView", {}},
    {"chat.notice", 0, "ChatViewNotice", {"at 276,50", "Send", "OK"}},
    {"christmas.exchange.init", 0, "SocksExchangeView", {}},
    {"ckf.access", 0, "CrossServiceActivityView", {"Enter"}},
    {"get.power.info", 0, "RoleInfoView", {}},
    {"grade.never.show", 0, "EvaluationView", {"Do not ask again"}},
    {"invite.accept", 0, "InviteForGiftView", {"at 320,604", "Enter"}},
    {"invite.fbId.accept", 0, "FBAppRequestFriendView", {"at 270,728", "Accept", "OK"}},
    {"invite.info", 0, "InviteForGiftView", {}},
    {"kingdom.banner", 0, "CountryChooseFlagView", {}},
    {"kingdom.check.name", 0, "KingdomNameChangeView", {"at 296,446"}},
    {"kingdom.king.exec", 0, "KingdomAppointView", {"Vacant", "OK"}},
    {"login14.checkin", 0, "ChristmasLoginRDView", {"Claim"}},
    {"login14.info", 0, "ChristmasLoginRDView", {}},
    {"loginAward.receive", 0, "LoginRewardView", {"Spin"}},
    {"mail.gift.send", 0, "MailWritePopUpView.gift", {"at 322,715", "at 370,565", "Send", "OK"}},
    {"mine.friend", 0, "FacebookMineView", {}},
    {"mine.help.info", 0, "FBHelpRecordView", {}},
    {"mine.self", 0, "FacebookMineView", {"Go to work"}},
    {"mod.choose", 0, "MODContactView", {"Write to a moderator"}},
    {"mod.get.gold.info", 0, "MODView", {}},
    {"mod.search.mod", 0, "MODManagerPopUpView", {}},
    {"modlang.list.get", 0, "MODContactView", {}},
    {"monster.siege.activity.info", 0, "AllianceActivityView", {}},
    {"monster.siege.reward.info", 0, "AllianceActivityRewardView", {}},
    {"monster.siege.start", 0, "AllianceActivityViewAsOfficer", {"Call the monsters"}},
    {"online.info", 0, "TimeExchangeView", {}},
    {"praise.receive", 0, "FacebookLikeView", {"Go"}},
    {"score.login", 0, "WorldMapView", {"City"}},
    {"search.player", 0, "SearchView", {"at 238,670", "Search"}},
    {"snowball.buy", 0, "ChristmasAndNewYearViewSnow", {"at 86,51", "OK"}},
    {"snowball.get", 0, "SnowBallActivityViewPopUp", {}},
    {"snowball.throw", 0, "ChristmasAndNewYearViewSnow", {"at 294,51"}},
    {"suggestion.get", 0, "TestFeedBackView", {}},
    {"talent.clear", 0, "TalentPopUpView", {"Reset", "OK"}},
};

/// Requests that need an alliance, the rights of an officer, a running job or a march under way.
const std::vector<SentRequest> kindsOfABusyOfficer{
    {"DceAllianceOpt", op::alliance::ChangeRank, "AllianceManagerFunView", {"at 320,314", "OK"}},
    {"DceAllianceOpt", op::alliance::Invite, "AllianceInviteView", {"at 276,736", "10,831", "OK"}},
    {"DceAllianceOpt", op::alliance::InviteToMove, "AllianceManagerFunView", {"at 96,314", "OK"}},
    {"DceBaseModify", op::city::AskForHelp, "ImperialScene", {"building 400000000"}},
    {"DceBaseModify", op::city::SpeedUpWithItem, "PropSpeedupView", {"Use"}},
    {"DceChat", 2, "MailContentView", {"at 448,692"}},
    {"DceWorldOpt", op::world::AllianceCities, "MinimapView", {}},
    {"al.callhelp", 0, "ImperialScene", {"building 400000000"}},
    {"chat.room.invitee", 0, "MailPopUpView", {}},
};

// Runs one row of a table as one test. GetParam() is the row: a request, its operation, the screen
// and the taps that make the screen send it. A row without taps stands for a request that opening
// the screen already sends. The fixture inherits the trial itself from FaultTrial and adds only
// the report, so a new request is covered by adding a row to a table and needs no new test.
class FailedRequests : public FaultTrial, public testing::WithParamInterface<SentRequest> {
protected:
    // faultsOf() returns the faults as text, one per line, and an empty string if the game
    // recovered. They are reported together in a single failure. Unlike meetAll(), this method
    // filters nothing: a row whose taps send no request fails too, which shows when a button has
    // moved or a label has changed and the row must be adapted.
    void meetFaults() {
        const std::string faults = faultsOf(GetParam());
        if (!faults.empty()) ADD_FAILURE() << "\n" << faults;
    }
};
// Needs a name of its own because GoogleTest runs each TEST_P of a fixture with each table
// instantiated for it. With a shared fixture, the rows for a busy officer would also run for an
// ordinary player, who has no alliance or running job, and the ordinary rows would run twice.
class FailedRequestsOfABusyOfficer : public FailedRequests {};

TEST_P(FailedRequests, LetTheGameRecover) { meetFaults(); }

TEST_P(FailedRequestsOfABusyOfficer, LetTheGameRecover) {
    // Has to be set before the trial opens the screen. GoogleTest builds a new fixture object for
    // each test, so the flag does not carry over to the next row.
    isBusy = true;
    meetFaults();
}

// The prefix may stay empty for one table of a fixture; further tables for the same fixture need
// different prefixes, as below. caseOfRequest turns a row into the last part of the test's name.
// GoogleTest demands that these names are unique within a table and consist of letters, digits and
// underscores, so two rows that differ only in their taps need care: if they got the same name,
// the program would stop before the first test.
INSTANTIATE_TEST_SUITE_P(, FailedRequests, testing::ValuesIn(kinds), caseOfRequest);
// Purchases come from their own header because SlowConnection below uses the same table. A new
// purchase that is added there is tested for both: that the game survives its failure and that it
// is not sent twice.
INSTANTIATE_TEST_SUITE_P(Purchases, FailedRequests, testing::ValuesIn(purchases), caseOfRequest);
// Purchases that may be made several times in a row. They must recover from failures like the
// others, but they are not in the test for slow connections, where a second request would count as
// an error.
INSTANTIATE_TEST_SUITE_P(RepeatablePurchases, FailedRequests, testing::ValuesIn(repeatablePurchases), caseOfRequest);
// These rows run with isBusy set. A row belongs here if its button or its request exists only for
// a player with an alliance, an officer's rights, a running job or a march; among the ordinary
// rows its taps would find nothing to send.
INSTANTIATE_TEST_SUITE_P(, FailedRequestsOfABusyOfficer, testing::ValuesIn(kindsOfABusyOfficer), caseOfRequest);

/// Examples of requests, except those in `purchases`, that must reach the server only once if a player on a slow connection repeats the
/// taps.
const std::vector<SentRequest> unrepeatable{
    {"DceAllianceOpt", op::alliance::DismissRally, "AllianceWarDetailView", {"Recall rally", "OK"}},
    {"DceAllianceOpt", op::alliance::HandOver, "AllianceManagerFunView", {"at 544,314", "OK"}},
    {"DceAllianceOpt", op::alliance::Leave, "AllianceFunView", {"Leave", "OK"}},
    {"DceBaseModify", op::city::Cancel, "FunBuildViewBusy", {"Cancel traps", "OK", "OK"}},
    {"DceBaseModify", op::city::Wish, "SacrificePopUpView", {"at 543,56", "Buy now"}},
    {"DcePlayerModify", op::player::SaveTalent, "GeneralSkillUpdatePopUpView", {"Learn"}},
    {"DceUseItem", 1, "ToolCell", {"Use"}},
    {"DceWorldOpt", op::world::RemoveFavourite, "FavoriteList", {"at 580,377", "OK"}},
    {"DceWorldOpt", op::world::StartMarch, "ScoutInfo", {"Scout"}},
};

// Takes rows of the same form as FailedRequests but asks another question: not whether the game
// recovers from an error, but how often the request arrives when the answer takes long and the
// player taps again.
class SlowConnection : public FaultTrial, public testing::WithParamInterface<SentRequest> {};

// Exactly one is expected, so the test fails in both directions: with 2 if the repeated taps get
// through, and with 0 if the taps of the row no longer lead to the request.
TEST_P(SlowConnection, SendsTheRequestOnce) { EXPECT_EQ(timesHeard(GetParam()), 1); }

// Except for the cancelled traps, the rows of this table also stand in `kinds`. When the taps of
// such a row change, both places must be adapted.
INSTANTIATE_TEST_SUITE_P(, SlowConnection, testing::ValuesIn(unrepeatable), caseOfRequest);
// The table of repeatable purchases is left out on purpose: for them each further tap may send a
// further request.
INSTANTIATE_TEST_SUITE_P(Purchases, SlowConnection, testing::ValuesIn(purchases), caseOfRequest);

/// Screens that may rightly look different after they were opened again.
const std::set<std::string> changing{
    "AllianceApplyView",            // outside an alliance, no push removes an accepted applicant
    "ChristmasAndNewYearViewSnow",  // shows the multiplier of a throw for some seconds
    "MinimapView",                  // explains the resource zones only when it is opened for the first time
    "SnowBallActivityViewPopUp",    // shows the multiplier of a throw for some seconds
};

/// Lets each request that `requestsOf` finds on one screen succeed and fail, and checks that the screen shows the change, and that the game
/// recovers. To run a single screen: ALL_REQUESTS=1 and --gtest_filter='*/TipsView'.
class AllRequests : public FaultTrial, public testing::WithParamInterface<std::string> {
protected:
    // Finds the requests of the screen first and then tries them one by one, each in two steps:
    // once with success, to compare the open screen with a freshly opened one, and then with
    // failures. The steps report with EXPECT_EQ and ADD_FAILURE, which do not end the test, so one
    // bad request does not hide the others.
    void meetAll() {
        // The parameter has to be a name that ViewTable knows, since the result of find() is used
        // directly. The names come from screenNames().
        const std::vector<SentRequest> requests = requestsOf(*ViewTable::find(GetParam()));
        // Not a failure, because many screens show only text or need several taps before they send
        // something. The line is printed so that the reader knows the green test has checked
        // nothing here.
        if (requests.empty())
            std::printf("NO REQUEST is sent by a single tap. Requests that need more taps are in the tables of this file.\n");
        for (const SentRequest& request : requests) {
            // Printed before the trial, so the messages that follow can be assigned to a request.
            std::printf("%s\n", describe(request).c_str());
            // For the screens in `changing` only this comparison is skipped; their requests still
            // go through the failures below. An empty string means that both screens show the same
            // lines.
            if (!changing.count(GetParam()))
                EXPECT_EQ(staleLinesAfter(request), "") << "the open screen differs from the same screen, opened again";
            // Splits the text into single faults, so that each one can be judged separately. An
            // empty text gives no line at all, and the loop does not run.
            std::istringstream faults(faultsOf(request));
            for (std::string fault; std::getline(faults, fault);) {
                // The screen sends this request only after another one has succeeded. Repeating the taps does not repeat that one, so
                // nothing is sent.
                if (endsWith(fault, ": nothing is sent"))
                    std::printf("NOT TRIED %s\n", fault.c_str());
                else
                    ADD_FAILURE() << "\n" << fault;
            }
        }
    }
};
// When ALL_REQUESTS is not set, the list of screens is empty. GoogleTest would then report a
// fixture without parameters as a failure of its own, and the ordinary run would never pass.
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(AllRequests);

// This test and the next share one fixture and therefore the same list, so each screen is tried
// twice: for an ordinary player and for a busy officer. A filter that ends in the name of a screen
// selects both.
TEST_P(AllRequests, LetTheGameRecover) { meetAll(); }

TEST_P(AllRequests, OfABusyOfficerLetTheGameRecover) {
    // Must come before meetAll(), because already the search for requests depends on what the
    // screen offers: an officer with running jobs sees buttons that others do not.
    isBusy = true;
    meetAll();
}

// One test per screen, named by caseOfScreen. That allows a filter to pick a single screen, and a
// failure in one screen leaves the tests of the others untouched.
INSTANTIATE_TEST_SUITE_P(, AllRequests, testing::ValuesIn(sweptScreens()), caseOfScreen);

}
}

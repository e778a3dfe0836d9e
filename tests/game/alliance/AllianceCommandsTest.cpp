/*
 * Checks the alliance commands on both sides of the network: the name and parameters that they
 * would send, and what they do with an answer. outcome() hands a made-up answer straight to a
 * command's handleRecieve() and returns what its callbacks heard as text, so these tests need no
 * server. The tests of the model and of the notifications use it too, but look at what the answer
 * changed. One test sends its commands through NetController, with an answerer set for its
 * duration, to check the path without callbacks.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceGiftInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetResult.h"
#include "engine/device/Json.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

using AllianceCommands = Answers;

/// Returns what the command's callbacks receive for this answer.
std::string outcome(CommandBase* made, Dictionary* params, const std::string& name = "") {
    // Two results stand for silence: "declined" if handleRecieve() returns false, and "nothing" if
    // the command accepts the answer but calls neither callback.
    const Ref<CommandBase> command = adopt(made);
    std::string heard = "nothing";
    // The side is copied into the callback because it is a parameter of this lambda and is gone
    // when the callback runs. The heard text can be a reference, as the answer is handled before
    // outcome() returns.
    const auto ear = [&heard](std::string side) {
        return Callback::create([&heard, side](Object* object) {
            const auto* result = static_cast<NetResult*>(object);
            heard = side + std::to_string(result->getErrorCode()) + (result->getData() ? " " + show(result->getData()) : "");
        });
    };
    command->setSuccessCallback(ear("success "));
    command->setFailCallback(ear("fail "));
    // Without a name the answer carries the command's own; another name shows whether the command
    // declines foreign answers.
    return command->handleRecieve(rowOf({{"cmd", name.empty() ? command->getMsgCmd() : name}, {"params", params}})) ? heard : "declined";
}

TEST_F(AllianceCommands, CarryTheirNamesAndParameters) {
    // Optional parameters are left out, not sent empty: an empty mail id gives no mailId. A list
    // search of type 0 adds a language, type 1 does not. The commands without arguments must send
    // an empty set here.
    const std::pair<CommandBase*, const char*> cases[] = {
        {new ApplyAllianceCommand("5"), "al.apply{allianceId=5}"},
        {new JoinAllianceCommand("5"), "al.join{allianceId=5}"},
        {new CancelAllianceApplyCommand("5"), "al.cancelapply{allianceId=5}"},
        {new ChatIsInAllanceCommand("u"), "al.check{uid=u}"},
        {new InvitesAllianceCommand("u"), "al.invite{playerId=u}"},
        {new CancelInviteAllianceCommand("u"), "al.cancelinvite{playerId=u}"},
        {new UserInviteListCommand(2), "al.userinvitelist{page=2}"},
        {new AllianceAcceptInviteCommand("9"), "al.acceptinvite{mailId=9}"},
        {new RefuseInviteCommand("9"), "al.refuseinvite{mailId=9}"},
        {new AllianceApplylistCommand(2), "al.applylist{page=2}"},
        {new AcceptAllianceApplyCommand("u", ""), "al.acceptapply{playerId=u}"},
        {new AcceptAllianceApplyCommand("u", "9"), "al.acceptapply{playerId=u mailId=9}"},
        {new RefuseAllianceApplyCommand("u", ""), "al.refuseapply{playerId=u}"},
        {new RefuseAllianceApplyCommand("u", "9"), "al.refuseapply{playerId=u mailId=9}"},
        {new GetAllianceMembersCommand, "al.rank{}"},
        {new GetAllianceRankCommand("5"), "al.rank{allianceId=5}"},
        {new ChangeAllianceRankCommand, "al.rank{}"},
        {new ChangeRankCommand, "al.setrank{}"},
        {new SetAllianceRankCommand("u", 3), "al.setrank{playerId=u rank=3}"},
        {new AllianceKickMemberCommand, "al.kick{}"},
        {new AllianceLeaderTransCommand, "al.leader.trans{}"},
        {new AllianceLeaderReplaceCommand, "al.leader.replace{}"},
        {new AllianceSetRankNameCommand, "al.rankname.set{}"},
        {new CheckAllianceNameCommand, "al.name{}"},
        {new CheckAllianceTagCommand, "al.abbr{}"},
        {new CreateAllianceCommand, "al.create{}"},
        {new ChangeAllianceAttributesCommand, "al.attr{}"},
        {new LeaveAllianceCommand, "al.leave{}"},
        {new DismissAllianceCommand, "al.dismiss{}"},
        {new GetAllianceListCommand("k", 2, 0), "al.search{key=k page=2 type=0 language=110805}"},
        {new GetAllianceListCommand("k", 2, 1), "al.search{key=k page=2 type=1}"},
        {new SearchUserAllianceCommand("k", "de", 2), "al.searchuser{key=k lang=de page=2}"},
        {new SearchPlayerCommand("k", 1), "search.player{key=k page=1}"},
        {new SearchAllianceCommand("k", 1), "search.alliance{key=k page=1}"},
        {new AllianceCallHelpCommand("q", 9, "7"), "al.callhelp{queueId=q qType=9 itemId=7}"},
        {new AllianceShowHelpCommand, "al.showhelp{}"},
        {new AllianceRenderHelpCommand, "al.renderhelp{}"},
        {new AllianceHelpAllCommand, "al.helpall{}"},
        {new GetAllianceCommentsCommand("5", 2, "de"), "al.commentview{allianceId=5 page=2 lang=de}"},
        {new AllianceSendCommentCommand, "al.comment{}"},
        {new AllianceCommentCheck, "al.comment.check{}"},
        {new AllianceCommentShieldAdd, "al.comment.shield.add{}"},
        {new AllianceCommentShieldList, "al.comment.shield.list{}"},
        {new AllianceCommentShieldRemove, "al.comment.shield.remove{}"},
        {new AllianceEventCommand, "al.event{}"},
        {new GetAllianceWarListCommand, "alliance.team.ls{}"},
        {new JoinAllianceTeamCommand, "alliance.team.join{}"},
        {new CancelAllianceTeamCommand, "alliance.team.cancel{}"},
        {new AllianceFightBulletinCommand(20, 40), "al.fight.bulletin{start=20 end=40}"},
        {new AllianceRallyListCommand, "al.ref.list{}"},
        {new AllianceReinforceSoldier, "al.ref.cnt{}"},
        {new YuanYunReturnCommand, "al.ref.return{}"},
        {new AllianceShowGiftCommand, "al.showgift{}"},
        {new OpenAllianceGiftCommand("g"), "al.opengift{giftId=g}"},
        {new ClearAllianceGiftCommand("g"), "al.cleargift{giftId=g}"},
        {new AllianceShopShowCommand, "al.shop.show{}"},
        {new AllianceShopLeaderBuyCommand("3"), "al.shop.buy.al{goodsId=3}"},
        {new AllianceShopUserBuyCommand("3"), "al.shop.buy.usr{goodsId=3}"},
        {new AllianceDonateAllCommand, "al.donate.rank.all{}"},
        {new AllianceDonateTodayCommand, "al.donate.rank.today{}"},
        {new AllianceDonateWeekCommand, "al.donate.rank.week{}"},
        {new AllScienceResearchCommand(4), "al.science.research{scienceId=4}"},
        {new AllScienceDonateCommand(4, 1), "al.science.donate{scienceId=4 option=1}"},
        {new AllScienceDonateRefreshCommand(4), "al.science.fresh{scienceId=4}"},
        {new AllScienceDonateCDCommand, "al.science.donate.cd{}"},
        {new AllianceTerritoryShowCommand, "territory.check{}"},
        {new AllianceTerritoryDetailCommand, "territory.detail{}"},
        {new AllianceSetTerritoryNameCommand, "al.territoryname.set{}"},
        {new GetAllianceMemberPointCommand, "world.al.leader.pt{}"},
        {new InviteTeleportCommand, "al.invite.move{}"},
        {new RefuseTeleportCommand("9"), "al.invite.move.refuse{mailId=9}"}};
    // The table creates the commands as plain pointers; the loop adopts each one, so that it is
    // released after its check.
    for (const auto& [made, text] : cases) {
        const Ref<CommandBase> command = adopt(made);
        // The expected texts leave out cmdBaseTime, so it has to go before the contents are
        // compared.
        command->getMsgContent()->removeObjectForKey("cmdBaseTime");
        EXPECT_EQ(command->getMsgCmd() + show(command->getMsgContent()), text);
        // An answer with another command's name must be declined, or it could reach the wrong
        // callbacks.
        EXPECT_FALSE(command->handleRecieve(rowOf({{"cmd", "al.other"}, {"params", Dictionary::create()}}))) << text;
    }
}

TEST_F(AllianceCommands, PassTheirAnswersToTheRightCallback) {
    // The refused answer carries an errorCode, but the commands below treat it differently: some
    // call the fail callback, with or without the answer, and SearchPlayerCommand hands it on as a
    // success. The two dictionaries are shared by the calls, so a command that changed them would
    // spoil the lines after it.
    Dictionary *granted = rowOf({{"result", 1}, {"total", 11}}), *refused = rowOf({{"errorCode", texts::notEnoughGold}});
    EXPECT_EQ(outcome(new AllianceCommentCheck, granted, "al.other"), "declined");
    EXPECT_EQ(outcome(new AllianceCommentCheck, granted), "success 0 {result=1 total=11}");
    EXPECT_EQ(outcome(new AllianceCommentCheck, refused), "fail 0");
    EXPECT_EQ(outcome(new GetAllianceWarListCommand, refused), "fail 0 {errorCode=E100000}");
    EXPECT_EQ(outcome(new CheckAllianceNameCommand, granted), "success 0 1");
    EXPECT_EQ(outcome(new SearchPlayerCommand("", 1), refused), "success 0 {errorCode=E100000}");
    EXPECT_EQ(outcome(new AllianceSetTerritoryNameCommand, refused), "success 4 {errorCode=E100000}");
    EXPECT_EQ(outcome(new ClearAllianceGiftCommand("1"), granted), "nothing");
    EXPECT_EQ(outcome(new UserInviteListCommand(1), granted), "success 0");
    // The answer's total of 11 makes two pages. Eleven entries cannot fill two equal pages, so a
    // partly filled page counts as well.
    EXPECT_EQ(alliances()->invitingPages, 2);
}

TEST_F(AllianceCommands, StoreTheAnswersValuesInTheModel) {
    AllianceManager* manager = alliances();
    // outcome() is called for its effect on the model; its text is of no interest here.
    const auto answer = [](CommandBase* command, const char* json) {
        outcome(command, static_cast<Dictionary*>(Json::parse(json).toObject()));
    };
    data()->playerInfo.uid = "me";
    // Of the two applicants, "me" is the player himself, so his office is copied into the player's
    // own data.
    answer(new AllianceApplylistCommand(1), R"({"list": [{"uid": "bo"}, {"uid": "me", "officer": "5"}]})");
    EXPECT_EQ(manager->applicants.size(), 2u);
    EXPECT_EQ(data()->playerInfo.officer, "5");
    answer(new GetAllianceRankCommand("5"), R"({"list": [{"uid": "bo", "name": "Bo"}]})");
    EXPECT_EQ(manager->members.at("bo")->name, "Bo");
    answer(new AllianceShowGiftCommand, R"({"gifts": [{"giftId": "g", "name": "Chest", "valid": 1, "timeleft": 90}]})");
    EXPECT_EQ(manager->gifts.at("g")->name, "Chest");
    EXPECT_EQ(manager->gifts.at("g")->timeLeft, 90);
    // The answer is empty, so the command has to know from its own parameter which gift was
    // opened.
    answer(new OpenAllianceGiftCommand("g"), "{}");
    EXPECT_EQ(manager->gifts.at("g")->valid, 0);

    // Two listed alliances show both results of an application. "5" does not take the player in
    // yet and stays listed with a mark; "6" takes him in at once and leaves the list.
    for (const char* id : {"5", "6"}) manager->listedAlliances[id] = AllianceInfo::create(rowOf({{"uid", id}}));
    answer(new ApplyAllianceCommand("5"), R"({"join": false})");
    EXPECT_TRUE(manager->listedAlliances.at("5")->applied);
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
    answer(new ApplyAllianceCommand("6"), R"({"join": true, "alliance": {"uid": "6", "rank": 1}})");
    EXPECT_FALSE(manager->listedAlliances.count("6"));
    EXPECT_EQ(data()->playerInfo.getAllianceId(), "6");
    answer(new LeaveAllianceCommand, "{}");
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
    answer(new AllianceAcceptInviteCommand("9"), R"({"alliance": {"uid": "7", "rank": 1}})");
    EXPECT_EQ(data()->playerInfo.getAllianceId(), "7");
    answer(new DismissAllianceCommand, "{}");
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
    // At the end the members and gifts that were stored above must be gone, too.
    EXPECT_TRUE(manager->members.empty() && manager->gifts.empty());
}

TEST_F(AllianceCommands, CompleteTheirOutcomeWithoutACallbackToo) {
    const std::pair<CommandBase*, const char*> cases[] = {{new RefuseInviteCommand("9"), "granted"},
                                                          {new GetAllianceRankCommand("5"), "failed"}};
    for (const auto& [command, expected] : cases) {
        const bool isGranted = std::string(expected) == "granted";
        // The answerer stands in for the server: an empty row grants the request, an errorCode
        // refuses it.
        NetController::shared()->setAnswerer([isGranted](const std::string&, Dictionary*) {
            return isGranted ? rowOf({}) : rowOf({{"errorCode", "1"}});
        });
        // Both outcomes append to this text, so a command that completes twice, or in both ways,
        // fails the comparison.
        std::string end;
        command->sendAndRelease(Outcome().granted([&end] { end += "granted"; }).failed([&end] { end += "failed"; }));
        // Frames run before the check, to give the answer time to arrive.
        frames(2);
        EXPECT_EQ(end, expected);
    }
    // NetController is shared, so the answerer must be removed, or it would answer later tests as
    // well.
    NetController::shared()->setAnswerer(nullptr);
}

TEST_F(AllianceCommands, ReportRankChangesToTheScreens) {
    RecordedNotifications recorded{"msg_alliance_data_change", "msg_alliance_Leader_change", "msg_alliance_invites_data",
                                   "msg_invites_data", "city_resources_update"};
    // The order of the last two rows matters. CreateAllianceCommand sets the gold to 70; the
    // refused command after it brings a gold of 1 with an error, which must neither be announced
    // nor replace the 70 checked at the end.
    const std::tuple<CommandBase*, Dictionary*, const char*> cases[] = {
        {new SetAllianceRankCommand("bo", 3), rowOf({}), "msg_alliance_data_change{rank=3 playerId=bo}"},
        {new AllianceLeaderTransCommand, rowOf({{"oldLeaderRank", 4}, {"oldLeaderId", "me"}}),
         "msg_alliance_Leader_change{rank=4 playerId=me}"},
        {new CancelInviteAllianceCommand("bo"), rowOf({}), "msg_alliance_invites_data"},
        {new RefuseAllianceApplyCommand("bo", ""), rowOf({}), "msg_invites_data"},
        {new CreateAllianceCommand, rowOf({{"gold", 70}}), "city_resources_update"},
        {new ChangeAllianceAttributesCommand, rowOf({{"errorCode", texts::notEnoughGold}, {"gold", 1}}), ""}};
    for (const auto& [command, params, told] : cases) {
        outcome(command, params);
        EXPECT_EQ(recorded.take(), told);
    }
    EXPECT_EQ(data()->playerInfo.gold, 70);
}

}
}

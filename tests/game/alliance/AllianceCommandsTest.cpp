#include "Classes/Ext/Shorthand.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/net/NetResult.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

using AllianceCommands = Answers;

/// What the callbacks hear of this answer.
std::string outcome(CommandBase* made, Dictionary* params, const std::string& name = "") {
    const Ref<CommandBase> command = adopt(made);
    std::string heard = "nothing";
    const auto ear = [&heard](std::string side) {
        return Callback::create([&heard, side](Object* object) {
            const auto* result = static_cast<NetResult*>(object);
            heard = side + std::to_string(result->getErrorCode()) + (result->getData() ? " " + show(result->getData()) : "");
        });
    };
    command->setSuccessCallback(ear("success "));
    command->setFailCallback(ear("fail "));
    return command->handleRecieve(rowOf({{"cmd", name.empty() ? command->getMsgCmd() : name}, {"params", params}})) ? heard : "declined";
}

TEST_F(AllianceCommands, CarryTheirNamesAndParameters) {
    const std::pair<CommandBase*, const char*> cases[] = {
        {new ApplyAllianceCommand("5"), "al.apply{allianceId=5}"},
        {new AcceptAllianceApplyCommand("u", ""), "al.acceptapply{playerId=u}"},
        {new RefuseAllianceApplyCommand("u", "9"), "al.refuseapply{playerId=u mailId=9}"},
        {new GetAllianceRankCommand("5"), "al.rank{allianceId=5}"},
        {new GetAllianceListCommand("k", 2, 0), "al.search{key=k page=2 type=0 language=110805}"},
        {new GetAllianceListCommand("k", 2, 1), "al.search{key=k page=2 type=1}"},
        {new SearchPlayerCommand("k", 1), "search.player{key=k page=1}"},
        {new SearchAllianceCommand("k", 1), "search.alliance{key=k page=1}"},
        {new AllianceCallHelpCommand("q", 9, "7"), "al.callhelp{queueId=q qType=9 itemId=7}"},
        {new AllianceFightBulletinCommand(20, 40), "al.fight.bulletin{start=20 end=40}"},
        {new AllianceShopUserBuyCommand("3"), "al.shop.buy.usr{goodsId=3}"},
        {new AllianceDonateWeekCommand, "al.donate.rank.week{}"},
        {new AllScienceDonateCommand(4, 1), "al.science.donate{scienceId=4 option=1}"},
        {new RefuseTeleportCommand("9"), "al.invite.move.refuse{mailId=9}"}};
    for (const auto& [made, text] : cases) {
        const Ref<CommandBase> command = adopt(made);
        command->getMsgContent()->removeObjectForKey("cmdBaseTime");
        EXPECT_EQ(command->getMsgCmd() + show(command->getMsgContent()), text);
    }
}

TEST_F(AllianceCommands, AnswerByTheirHabits) {
    Dictionary *granted = rowOf({{"result", 1}, {"total", 11}}), *refused = rowOf({{"errorCode", "E100000"}});
    EXPECT_EQ(outcome(new AllianceCommentCheck, granted, "al.other"), "declined");
    EXPECT_EQ(outcome(new AllianceCommentCheck, granted), "success 0 {result=1 total=11}");
    EXPECT_EQ(outcome(new AllianceCommentCheck, refused), "fail 0");
    EXPECT_EQ(outcome(new GetAllianceWarListCommand, refused), "fail 0 {errorCode=E100000}");
    EXPECT_EQ(outcome(new CheckAllianceNameCommand, granted), "success 0 1");
    EXPECT_EQ(outcome(new SearchPlayerCommand("", 1), refused), "success 0 {errorCode=E100000}");
    EXPECT_EQ(outcome(new AllianceSetTerritoryNameCommand, refused), "success 4 {errorCode=E100000}");
    EXPECT_EQ(outcome(new ClearAllianceGiftCommand("1"), granted), "nothing");
    EXPECT_EQ(outcome(new UserInviteListCommand(1), granted), "success 0");
    EXPECT_EQ(AllianceManager::getInstance()->invitingPages, 2);
}

}
}

// Tests named commands. The game sends few of them in play: a wire request does the same, or the local server has no reply.

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ShaderSprites.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/scripts/LuaCommand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/command/account/BindCommands.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/command/chat/SupportCommands.h"
#include "Classes/command/city/BuildingCommands.h"
#include "Classes/command/city/QueueCommands.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/command/events/SeasonalCommands.h"
#include "Classes/command/facebook/InviteCommands.h"
#include "Classes/command/facebook/MineCommands.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/command/lord/GeneralCommands.h"
#include "Classes/command/lord/ProfileCommands.h"
#include "Classes/command/lord/ScienceCommands.h"
#include "Classes/command/lord/TalentCommands.h"
#include "Classes/command/mail/ChatRoomCommands.h"
#include "Classes/command/mail/MailCommands.h"
#include "Classes/command/quests/AchievementCommands.h"
#include "Classes/command/quests/AffairCommands.h"
#include "Classes/command/quests/QuestCommands.h"
#include "Classes/command/store/PayCommands.h"
#include "Classes/command/store/ToolCommands.h"
#include "Classes/command/troops/ArmyCommands.h"
#include "Classes/command/troops/FortCommands.h"
#include "Classes/command/troops/TreatCommands.h"
#include "Classes/command/troops/WallCommands.h"
#include "Classes/command/world/MapCommands.h"
#include "Classes/command/world/MarchCommands.h"
#include "Classes/command/world/TerritoryCommands.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/chat/GmController.h"
#include "Classes/controller/chat/ModController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/mail/MailDialogInfo.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetResult.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/popup/world/ServerListPopUpView.h"
#include "tests/support/Answers.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

// Fixture that starts in the city and hands handwritten replies straight to commands, so a test
// controls exactly what a command reads. A command made with new belongs to answer() once it is
// passed there and must not be used afterwards. Tests that need the request text therefore call
// requestOf() first.
class NamedCommands : public RoadStage {
protected:
    void SetUp() override {
        // A failure here ends SetUp() and skips the test body. The city comes first because
        // begin() below may be dereferenced only if the soldier and trap lists have entries.
        // Dialogs opened on entry are removed, since several tests compare the text of the open
        // dialog.
        ASSERT_TRUE(enterCity());
        rest();
        popups()->removeAllPopupView();
        soldiers = data()->armyList.begin()->first;
        traps = data()->fortList.begin()->first;
    }

    /// Passes a reply to the command, then releases the command. False if the command does not accept the reply.
    static bool answer(CommandBase* made, Dictionary* params) {
        // adopt() takes over the reference that new created, so the command is released when this
        // function returns, also if it declines the reply. The name in the reply is read from the
        // command itself, so a declined reply is declined for its parameters and not for a wrong
        // name.
        const Ref<CommandBase> command = adopt(made);
        return command->handleRecieve(rowOf({{"cmd", command->getMsgCmd()}, {"params", params}}));
    }
    // Returns the list itself, so a caller can append further rows, as the mail batch and the
    // kingdom list do.
    static Array* only(Dictionary* row) {
        Array* rows = Array::create();
        rows->addObject(row);
        return rows;
    }
    // Builds a new row for each call, so a command that keeps or extends its reply cannot affect a
    // later one. The script test shows the code as E100018.
    static Dictionary* refusal() { return rowOf({{"errorCode", texts::somethingWentWrong}}); }
    /// Whether the visible hint has this text; for "", whether no hint is visible. Removes the hint.
    bool hints(const std::string& text) {
        // Gives a hint that the last reply asked for time to appear. Callers that go on to check
        // for a dialog profit from the same wait.
        seconds(0.5f);
        FlyHint* hint = shown<FlyHint>();
        if (!hint) return text.empty();
        // With an empty text a visible hint is a failure: fits becomes false without a search. The
        // hint is removed in either case, so it cannot satisfy or spoil the next check.
        const bool fits = !text.empty() && findText(hint, text);
        hint->removeFromParent();
        return fits;
    }
    static int gold() { return data()->playerInfo.gold; }

    // Keys of the first entry in each list. The tests need a kind that the player data knows, but
    // no particular one.
    std::string soldiers, traps;
};

// Gives the command's name followed by its parameters, such as "tile.open{id=3}" for
// TileOpenCommand(3). cmdBaseTime is taken out of the command's own parameters, not out of a copy,
// so it stays removed afterwards. With it the text could not be compared with a fixed string.
std::string requestOf(const CommandBase& command) {
    command.getMsgContent()->removeObjectForKey("cmdBaseTime");
    return command.getMsgCmd() + show(command.getMsgContent());
}

// Runs a table of commands through two checks: the exact request text, and a refusal that must
// leave the gold alone and open the expected dialog or none. A changed parameter name, order or
// default shows up as a different request text.
TEST_F(NamedCommands, SendTheirNamesAndARefusalCostsNothing) {
    // Texts of the dialogs that open after a refusal.
    const std::string explained = lang(texts::somethingWentWrong), notSaved = lang("client.defenceNotSaved");
    // Some rows also fix how arguments are filtered. "a|7|2,b|8" sends only room a, because b
    // lacks its third part, and "a:1|b|c:3" sends a=1 and c=3, because b has no count.
    // GeneralAbilityResetCommand leaves out index and reset for -1 and "", but sends index=1 and
    // reset=r when they are given. AnimalKillCommand(1, 5) sends just the 1.
    const struct {
        CommandBase* command;
        const char* request;
        // Expected text of the dialog after the refusal. The default "" stands for no dialog, so a
        // row without a third value also checks that the command stays silent.
        std::string refusal = "";
    } cases[] = {{new GetUserInfoCommand("u"), "get.user.info{uid=u}", explained},
                 {new CheckNickNameCommand("n"), "user.check.nickName{nickName=n}", explained},
                 {new ChangeNickNameCommand("n"), "user.modify.nickName{nickName=n}", explained},
                 {new BuyPicCommand("p"), "pic.buy{pic=p}", explained},
                 {new ChangePicCommand("p"), "pic.change{pic=p}", explained},
                 {new ChangeSignSetCommand("s"), "sign.set{sign=s}", explained},
                 {new UserBindCancelCommand(1), "bind.cancel{type=1}", explained},
                 {new GetAllServerListCommand, "cross.server.ls{}", explained},
                 {new TranslateCommand("t"), "translate{msg=t toLang=en}", explained},
                 {new GetNewMsgCommand("a|7|2,b|8"), "chat.get.new{rooms=[{id=a seqid=7 type=2}]}"},
                 {new MODGetUserInfoCommand(2, "n"), "mod.search.user{serverId=2 name=n}"},
                 {new MODSetCommand(2, "u"), "mod.set{serverId=2 uid=u}"},
                 {new MODRewardCommand, "mod.get.gold{}"},
                 {new MailDialogTranslateCommand("1,2", "3"), "mail.translate{uids=1,2}"},
                 {new MailReadBatchCommand(5), "mread.batch{}", explained},
                 {new MailGetRewardCommand("1"), "mail.reward{}", explained},
                 {new MailSaveCommand, "mail.save{}", explained},
                 {new MailBlockCommand, "mail.save{}", explained},
                 {new MailCancelSaveCommand, "mail.cancel.save{}", explained},

                 {new FunBuildAllCommand, "build.info{}"},
                 {new FunBuildCommand("build.upgrade", "b"), "build.upgrade{uuid=b}", explained},
                 {new FunBuildCreate(413000, 17, false), "build.create{itemId=413000 pos=17}"},
                 {new FunBuildMove("b", 17), "build.move{uuid=b pos=17}"},
                 {new TileOpenCommand(3), "tile.open{id=3}"},
                 {new AnimalKillCommand(1, 5), "animal.kill{type=1}"},
                 {new UnlockHiddenCityCommand("7"), "scenes.unlock.city{cityId=7}"},
                 {new QueueOpenCommand("q"), "queue.open{uuid=q}"},
                 {new QueueCCDCommand("q"), "queue.ccd{uuid=q}"},
                 {new QueueFinishCommand("q"), "queue.finish{uuid=q}"},
                 {new QueueCancelCommand("q"), "queue.cancel{uuid=q}"},
                 {new QueueRentCommand("q"), "queue.rent{uuid=q}"},

                 {new GeneralFireCommand("g"), "general.fire{uuid=g}"},
                 {new GeneralAbilityChooseCommand("g", 2, "t"), "ability.confirm{gUid=g aIndex=2}"},
                 {new GeneralAbilityResetCommand("g", "t", -1, ""), "ability.random{gUid=g}", explained},
                 {new GeneralAbilityResetCommand("g", "t", 1, "r"), "ability.random{gUid=g index=1 reset=r}", explained},
                 {new GeneralSkillSaveCommand, "skill.save{}", explained},
                 {new GeneralSkillResetCommand, "skill.clear{}", explained},
                 {new UseSkillCommand("s", "g"), "skill.use{skillId=s gUid=g}", explained},
                 {new TalentSaveCommand("l"), "talent.save{talentData=l}"},
                 {new ScienceResearchCommand, "science.research{}", explained},
                 {new ScienceDirectlyCommand, "science.directly{}", explained},
                 {new ScienceResearchFinishCommand, "science.upgrade{}"},
                 {new ScienceInstantFinishCommand("7"), "science.cd.clear{}", explained},

                 {new ToolMerchantBuyCommand(1, 2, 3, 4, 5), "hot.item.v2.buy{itemId=1 itemNum=2 price=3 priceType=4 num=5}"},
                 {new ToolMerchantRefreshCommand, "hot.item.refresh{}"},
                 {new ToolHotBuyCommand(1, 2, 3), "hot.item.buy{itemId=1 num=2 price=3}"},
                 {new ToolBuyCommand(1, 2, false), "item.buy{itemId=1 num=2}"},
                 {new ToolUseCommand("i", 2), "item.use{uuid=i num=2}"},
                 {new ToolCreateCommand(1), "create.tool{itemId=1}", explained},
                 {new ToolHavestCommand("q"), "havest.tool{quuid=q}", explained},
                 {new SacrificeGetCommand, "user.pray.info{}", explained},
                 {new SacrificeBuyCommand, "user.pray{}", explained},
                 {new GoldExchangeInfoCommand, "exchange.info{}", explained},
                 {new MonthCardRewardCommand("1"), "mCard.reward{itemId=1}", explained},

                 {new TrainSoldierWithCommand("k", 2, false), "army.cd{id=k num=2}", explained},
                 {new FortStartUseGoldCommand("k", 2, true), "fort.cd{id=k num=2 max=1}", explained},
                 {new ArmyCancelCommand, "army.cancel{}", explained},
                 {new TreatEndCommand, "hospital.cure.done{}", explained},
                 {new TroopsCommand("wall.defence", "a:1|b|c:3", -1), "wall.defence{a=1 c=3}", notSaved},
                 {new TroopsAutoCommand(1), "wall.auto.def{autoType=1}", notSaved},
                 {new AddDefenseCommand, "world.user.rcd{}"},

                 {new WorldMarchCommand(5, 1, nullptr), "world.march{point=5 type=1}", explained},
                 {new WorldMarchCheck(5), "world.march.check{point=5}"},
                 {new WorldMarchSpeedUpCommand("m", "i"), "world.march.spd{uuid=m itemId=i}"},
                 {new WorldMarchTimeUpCheckCommand, "world.user.march{}"},
                 {new WorldMarchCancelCommand("m"), "world.march.retreat{uuid=m}"},
                 {new WorldMarchDetailUpdateCommand("m"), "world.get.march{uuid=m}"},
                 {new WorldMarchDetailCommand(5), "world.user.army{point=5}"},
                 {new WorldScoutDetailCommand(5), "world.scout.detail{point=5}"},
                 {new WorldBuyPVECommand(5), "world.pve.count.buy{point=5}"},
                 {new WorldDelFavoriteCommand(5, 2), "world.favo.del{point=5 server=2}"},
                 {new GetStableEnergyCommand, "lord.accept.energy{}", explained},
                 {new WorldCommand(1, 2, 3, 4), "world.get{timeStamp=3 x=1 y=2 t=4}"},
                 {new WorldAddFavoriteCommand(5, "n", 1, 2), "world.favo.add{point=5 name=n type=1 server=2}"},
                 {new WorldCityMoveCommand(5, "i"), "world.mv{point=5 goodsId=i}"},
                 {new WorldCrossCityMoveCommand(5, 2), "cross.world.mv{point=5 serverId=2}", explained},
                 {new WorldAllianceAreaCreateCommand(5, "t"), "territory.create{point=5 uid=t}"},
                 {new WorldAllianceAreaCancelCommand(5), "territory.cancel{pointId=5}"},
                 {new WorldTowerCancelCommand("t", 5), "territory.turret.cancel{point=5 uid=t}"},
                 {new WorldTerritoryResCreateCommand(5, 1), "territory.resource.create{point=5 resType=1}"},
                 {new WorldTerritoryResCancelCommand("t", 5, 1), "territory.resource.cancel{point=5 uid=t resType=1}"},

                 {new QuestRewardCommand("1", true), "task.reward.get{}", explained},
                 {new QuestSubmitCommand("1"), "task.submit{taskId=1}"},
                 {new AffairRefreshCommand(AffairRefreshCommand::ForGold, 1), "affair.refresh{}", explained},
                 {new UserLevelRewardCommand, "levelUp.reward{}", explained},
                 {new CSALeaveCommand, "ckf.leave{}", explained},
                 {new TimeExchangeCommand(5, 400), "online.reward{online=5 time=400}"},
                 {new SnowBallActivityBuyCommand(20), "snowball.buy{gold=20}"},
                 {new AchieveReceiveCommand("1"), "achieve.receive{id=1}", explained},
                 {new FBMineHelpCommand(2, "u", "n"), "mine.help{server=2 gUid=u fbName=n}"}};
    // One value serves for the whole table, because no row may change the gold. A change in one
    // row would make the following rows fail too, so the first failure is the one to look at.
    const int before = gold();
    for (const auto& [command, request, refused] : cases) {
        SCOPED_TRACE(request);
        // Must come before answer(), which releases the command.
        EXPECT_EQ(requestOf(*command), request);
        // The refusal carries a balance of 1 under two keys, so a command that read it in spite of
        // the error would show up in the gold check. The ids 7 match the rows made with "7":
        // UnlockHiddenCityCommand declines a reply about another city, and the reply would then
        // not be accepted.
        EXPECT_TRUE(answer(
            command, rowOf({{"errorCode", texts::somethingWentWrong}, {"gold", 1}, {"remainGold", 1}, {"cityId", 7}, {"itemId", 7}})));
        // The dialog is looked up after two frames, so that it has time to open.
        frames(2);
        EXPECT_EQ(question(), refused);
        EXPECT_EQ(gold(), before);
        // A dialog left open would be taken for the next row's answer.
        popups()->removeAllPopupView();
    }
}

// Sends each command a balance under the key that belongs to it and expects the player's gold to
// follow. The keys differ between commands: gold, GOLD, remainGold and goldRemain all occur. A
// command that looks under another spelling leaves the balance as it was and fails.
TEST_F(NamedCommands, ReadTheRemainingGoldFromTheirOwnKey) {
    const int castle = buildings()->getMaxLvBuildByType(400000);
    const std::pair<CommandBase*, const char*> cases[] = {{new ChangeNickNameCommand("Anew"), "gold"},
                                                          {new ChangePicCommand("g024"), "gold"},
                                                          {new BuildingAddOutPutCommand(castle), "gold"},
                                                          {new QueueRentCommand("q"), "gold"},
                                                          {new GeneralAbilityResetCommand("g", "t", 0, ""), "gold"},
                                                          {new GeneralSkillResetCommand, "gold"},
                                                          {new ScienceInstantFinishCommand("7"), "GOLD"},
                                                          {new ToolMerchantBuyCommand(1, 2, 3, 4, 5), "remainGold"},
                                                          {new ToolMerchantGetCommand, "remainGold"},
                                                          {new SacrificeBuyCommand, "goldRemain"},
                                                          {new TrainSoldierCommand(soldiers, 1), "gold"},
                                                          {new TrainSoldierWithCommand(soldiers, 1, false), "gold"},
                                                          {new FortStartCommand(traps, 1), "gold"},
                                                          {new FortStartUseGoldCommand(traps, 1, false), "gold"},
                                                          {new FortCancelCommand, "gold"},
                                                          {new FortDismissCommand(traps, 1), "gold"},
                                                          {new TreatStartCommand, "gold"},
                                                          {new TreatStartUseGoldCommand, "gold"},
                                                          {new TreatCancelCommand, "gold"},
                                                          {new BuyCityDefCommand, "remainGold"},
                                                          {new BuyEnergyCommand, "gold"},
                                                          {new MODRewardCommand, "gold"},
                                                          {new SnowBallActivityBuyCommand(1), "remainGold"},
                                                          {new WorldMarchCommand(5, MethodTrade, nullptr), "gold"},
                                                          {new WorldAllianceAreaCreateCommand(5, "t"), "remainGold"},
                                                          {new AffairRefreshCommand(AffairRefreshCommand::ForGold, 1), "gold"}};
    for (const auto& [command, key] : cases) {
        SCOPED_TRACE(command->getMsgCmd());
        // Computed anew in each round, so the reply always differs from the current balance: from
        // 100 the rounds give 99, 98 and so on. With a fixed number, the second command would pass
        // without reading anything.
        const int left = gold() - 1;
        // The itemId is there for ScienceInstantFinishCommand("7"), which ignores the gold in a
        // reply about another item.
        EXPECT_TRUE(answer(command, rowOf({{key, left}, {"itemId", 7}})));
        EXPECT_EQ(gold(), left);
    }
    // The replies above held no name and no picture, so both values must come from what the
    // commands were created with.
    EXPECT_EQ(data()->playerInfo.nickName, "Anew");
    EXPECT_EQ(data()->playerInfo.pic, "g024");
}

// The count in a reply is the new total and replaces the stored one: free becomes 777 whatever it
// was before. Both kinds of reply post the same notification.
TEST_F(NamedCommands, TakeSoldierAndTrapCountsFromTheReply) {
    // Must exist before the first reply, as it can record only what is posted during its lifetime.
    // take() returns the recorded posts, separated by spaces, and starts afresh.
    RecordedNotifications recorded{"msg_quick_troops_harvest"};
    answer(new TrainSoldiertimeCommand(soldiers), rowOf({{"free", 777}}));
    EXPECT_EQ(data()->armyList.at(soldiers).free, 777);
    answer(new FortEndCommand(traps), rowOf({{"free", 55}}));
    EXPECT_EQ(data()->fortList.at(traps).free, 55);
    EXPECT_EQ(recorded.take(), "msg_quick_troops_harvest msg_quick_troops_harvest");

    // Comparing the size catches an entry that is created by merely looking up the unknown key
    // "1".
    const std::size_t kinds = data()->armyList.size();
    answer(new TrainSoldiertimeCommand("1"), rowOf({{"free", 5}}));
    EXPECT_EQ(data()->armyList.size(), kinds) << "an unknown kind is not added";
}

// The second argument of BattleReportCommand is the energy that is given back if no battle can be
// shown. With 10 to begin with, the refusal gives 10 + 6 = 16.
TEST_F(NamedCommands, UnreadableTestBattleReturnsItsEnergy) {
    data()->energy = 10;
    answer(new BattleReportCommand(1, 6), rowOf({{"errorCode", texts::somethingWentWrong}}));
    EXPECT_EQ(data()->energy, 16);
    // A reply without an error code but also without a report counts as unreadable too, so the
    // energy rises again: 16 + 6 = 22.
    answer(new BattleReportCommand(1, 6), rowOf({}));
    EXPECT_EQ(data()->energy, 22);
}

// Commands that ask about one target compare the id in the reply with their own and return false
// on a mismatch. The matching reply for point 5 shows that the id decides, and not the command or
// the shape of the reply.
TEST_F(NamedCommands, RepliesAboutAnotherTargetAreDeclined) {
    EXPECT_FALSE(answer(new WorldDetailCommand(5), rowOf({{"point", 6}})));
    EXPECT_TRUE(answer(new WorldDetailCommand(5), rowOf({{"point", 5}})));
    EXPECT_FALSE(answer(new WorldResourceUpdateCommand("m"), rowOf({{"uuid", "n"}})));
    EXPECT_FALSE(answer(new UnlockHiddenCityCommand("7"), rowOf({{"cityId", 8}})));

    const int before = gold();
    // The command is about item 7 and the reply about item 8, so its balance of 1 must not be
    // taken over. This is checked through the gold, not through the return value.
    answer(new ScienceInstantFinishCommand("7"), rowOf({{"itemId", 8}, {"GOLD", 1}}));
    EXPECT_EQ(gold(), before);
}

// Compares the notifications that follow a reply, including their data, with a fixed text. Rows
// that expect "" check that the command posts none of the names given to the recorder.
TEST_F(NamedCommands, RepliesPostNotifications) {
    RecordedNotifications recorded{
        "user.pray",     "msg.get.nearest.point.end", "saveSkillSuccess",   "saveSkillFAIL",       "generalAbilityReset",
        "exchange.info", "getCrossWorldDataBack",     "msg_ret_waring_acc", "DAILYQEUST_BOX_INIT", "msg.science.data.refresh"};
    // The rows come in groups that differ in one detail. GeneralSkillSaveCommand posts its result
    // only when made with true, and GeneralAbilityResetCommand posts for index 0 but not for -1.
    // For CrossWorldActivityGetCommand even an empty errorCode is a refusal. The reply's "hit" is
    // passed on as "hint", and "exchange.info1" is the name exchange.info followed by the item id
    // 1.
    const std::tuple<CommandBase*, Dictionary*, const char*> cases[] = {
        {new SacrificeBuyCommand, rowOf({{"hit", 2}, {"resource", 1}, {"num", 30}}), "user.pray{hint=2 resource=1 num=30}"},
        {new GetNearestPointCommand(5, "9"), rowOf({{"point", 6}}), "msg.get.nearest.point.end{params={point=6} mailUid=9}"},
        {new GeneralSkillSaveCommand(true), rowOf({}), "saveSkillSuccess"},
        {new GeneralSkillSaveCommand(true), rowOf({{"errorCode", texts::somethingWentWrong}}), "saveSkillFAIL"},
        {new GeneralSkillSaveCommand(false), rowOf({{"errorCode", texts::somethingWentWrong}}), ""},
        {new GeneralAbilityResetCommand("g", "t", 0, ""), rowOf({}), "generalAbilityReset"},
        {new GeneralAbilityResetCommand("g", "t", -1, ""), rowOf({}), ""},
        {new CrossWorldActivityGetCommand(5), rowOf({{"owner", "Ann"}}), "getCrossWorldDataBack{owner=Ann}"},
        {new CrossWorldActivityGetCommand(5), rowOf({{"errorCode", ""}}), ""},
        {new NewACCCommand, refusal(), "msg_ret_waring_acc"},
        {new DailyActiveFirstCmd, refusal(), ""},
        {new DailyActiveFirstCmd, rowOf({}), "DAILYQEUST_BOX_INIT DAILYQEUST_BOX_INIT"},
        {new ScienceDataInitCommand, rowOf({}), ""},
        {new ScienceDataInitCommand, rowOf({{"science", Array::create()}}), "msg.science.data.refresh"},
        {new MonthCardRewardCommand("1"), rowOf({}), "exchange.info1"}};
    for (const auto& [command, params, told] : cases) {
        answer(command, params);
        // take() empties the record, so a row sees just the posts of its own reply.
        EXPECT_EQ(recorded.take(), told);
    }
}

// Follows one job through opening, shortening, finishing and cancelling. The steps build on each
// other: the end time set by one reply is what the next one starts from.
TEST_F(NamedCommands, QueueCommandsChangeTheJob) {
    constexpr int qid = 55;
    // The reference is used until the end of the test, so the replies must change this entry in
    // place. Removing the entry from the list would leave the reference dangling.
    QueueInfo& queue = data()->queueList[qid];
    // Sends the command a reply about this job with the given end time and returns the end time
    // that the job then has. The two differ when a command does not take the time over, as
    // QueueFinishCommand shows with 0.
    const auto research = [&](CommandBase* command, int end) {
        answer(command, rowOf({{"qid", qid}, {"type", int{QUEUE_RESEARCH}}, {"uuid", "q"}, {"updateTime", end}, {"remainGold", 70}}));
        return queue.updateTime;
    };
    EXPECT_EQ(research(new QueueOpenCommand("q"), now() + 500), now() + 500);
    EXPECT_EQ(research(new QueueCCDCommand("q"), now() + 100), now() + 100);
    // Each reply built by the helper carries remainGold 70.
    EXPECT_EQ(gold(), 70);
    EXPECT_EQ(research(new QueueFinishCommand("q"), 0), now() + 100) << "only the notification of its end is cancelled";
    // Here the job is nested under "queue" and has neither uuid nor end time. The id and the type
    // are enough to free it.
    answer(new QueueCancelCommand("q"), rowOf({{"queue", rowOf({{"qid", qid}, {"type", int{QUEUE_RESEARCH}}})}}));
    EXPECT_TRUE(queue.isFree());
}

TEST_F(NamedCommands, ItemCommandsChangeTheStock) {
    constexpr int item = 200202;
    // The 8 in the reply is the new stock, not an amount to add to the 2 that were bought.
    answer(new ToolBuyCommand(item, 2, false), rowOf({{"item", rowOf({{"itemId", item}, {"count", 8}})}, {"remainGold", 70}}));
    EXPECT_EQ(toolInfo(item).getCNT(), 8);
    EXPECT_EQ(gold(), 70);

    Array* offers = Array::create();
    // One piece costs 40 gold. With the 70 gold from the reply above, the player can pay for one
    // piece but not for two.
    offers->addObject(rowOf({{"itemId", item}, {"num", 3}, {"price", 40}}));
    answer(new ToolHotGetCommand, rowOf({{"hotItem", offers}}));
    // This purchase is accepted but not yet answered, so the gold is still 70 when the next line
    // asks for two pieces at 80.
    EXPECT_TRUE(items()->buyHotTool(item, 1, {}, 0, ""));
    EXPECT_FALSE(items()->buyHotTool(item, 2, {}, 0, "")) << "costs 80 gold, but the player has 70";

    // The reply again gives a total. The hint shows the difference to the stock before it: 9 - 8 =
    // 1, hence "+ 1". The earlier purchase must therefore have set the stock to 8.
    answer(new ToolHavestCommand("q"), rowOf({{"add", rowOf({{"itemId", item}, {"count", 9}})}}));
    EXPECT_EQ(toolInfo(item).getCNT(), 9);
    EXPECT_TRUE(findText(scene(), "+ 1"));
    // The hint has to vanish by itself within three seconds; nothing here removes it.
    seconds(3);
    EXPECT_FALSE(findText(scene(), "+ 1"));
}

// The reply replaces the whole map of defenders instead of being merged into it. The first command
// names a and b, but the reply holds just a, so b must not remain.
TEST_F(NamedCommands, WallDefendersAreTakenFromTheReply) {
    TroopsController* troops = TroopsController::getInstance();
    answer(new TroopsCommand("wall.defence", "a:0|b:0", -1), rowOf({{"defense", rowOf({{"a", 4}})}}));
    EXPECT_EQ(troops->defenceMap, (decltype(troops->defenceMap){{"a", 4}}));
    // A manual line-up leaves no automatic one behind.
    EXPECT_TRUE(troops->autoDefenceMap.empty());

    // Switches to the automatic line-up before its reply arrives. After that reply b stands in
    // both maps, and a, which came from the manual line-up, is gone from defenceMap.
    troops->saveAutoDefence(1);
    answer(new TroopsAutoCommand(1), rowOf({{"defense", rowOf({{"b", 5}})}}));
    EXPECT_EQ(troops->defenceMap, (decltype(troops->defenceMap){{"b", 5}}));
    EXPECT_EQ(troops->autoDefenceMap.count("b"), 1u);
}

// A successful reply replaces the running effects as a whole: after the replies with type 3 and
// type 4, only 4 is left. The refusal carries no list, and this absence must not be read as an
// empty one.
TEST_F(NamedCommands, RefusalsKeepTheRunningEffects) {
    auto& effects = items()->statusTimes;
    for (const int type : {3, 4}) {
        Array* running = Array::create();
        running->addObject(rowOf({{"type2", type}}));
        answer(new ShowStatusItemCommand, rowOf({{"statusItems", running}}));
    }
    answer(new ShowStatusItemCommand, rowOf({{"errorCode", texts::somethingWentWrong}}));
    EXPECT_EQ(effects.size(), 1u);
    EXPECT_EQ(effects.count(4), 1u);
}

TEST_F(NamedCommands, UsedSkillsCoolDown) {
    // The reply gives the skill id as a number, while the lookup below uses the same id as text.
    answer(new UseSkillCommand("601000", "g"), rowOf({{"skillId", 601000}, {"startTime", now()}, {"endTime", now() + 600}}));
    // The end lies 600 seconds after now(). The tolerance of 1 allows for a second that passes
    // between the reply and the question.
    EXPECT_NEAR(generals()->getCoolDownLeft("601000"), 600, 1);
}

// The counts of big and small animals are added up, 2 + 3 = 5, and the sum is cut to the places
// available. The 99 of the second reply therefore end as 24 animals.
TEST_F(NamedCommands, AnimalsNeverExceedTheFreePlaces) {
    FunBuildController* city = buildings();
    answer(new AnimalRefreshCommand, rowOf({{"bigMonster", 2}, {"smallMonster", 3}}));
    EXPECT_EQ(city->animals.size(), 5u);
    answer(new AnimalRefreshCommand, rowOf({{"smallMonster", 99}}));
    EXPECT_EQ(city->animals.size(), 24u);
    // The second call for the same place finds no animal any more and must do nothing, so the
    // count drops by one, from 24 to 23, and not by two.
    for (int twice = 0; twice < 2; ++twice) city->killAnimalByPos(3);
    EXPECT_EQ(city->animals.size(), 23u);
    // No check follows. The second lets the scene run on after the removal, so a leftover use of
    // the removed animal could still make the test fail.
    seconds(1);
}

// Gives each query one successful reply and one refusal and checks which callback runs, what it
// receives and whether a dialog or a hint appears.
TEST_F(NamedCommands, QueriesRunCallbacksAndReportRefusals) {
    const std::string explained = lang(texts::somethingWentWrong);
    const struct {
        // A function instead of a finished command, because each row needs two commands: answer()
        // releases the one it gets.
        std::function<CommandBase*()> make;
        const char* name;
        // Rows differ in how they explain a refusal. Most that open a dialog show the translated
        // text, but the two mine rows expect the bare error code, and kingdom.fight.bulletin uses
        // a hint instead of a dialog.
        std::string dialog = "", hint = "";
        // Whether a refusal runs the fail callback. Where this is false, neither callback may run,
        // so the outcome stays empty.
        bool callsFail = true;
    } cases[] = {{[] { return new ActivityScoreHistoryCommand; }, "score.history", explained},
                 {[] { return new ActivityLastHistoryCommand; }, "score.top.history", explained},
                 {[] { return new GetActivityDetailCommand; }, "score.info"},
                 {[] { return new GeAlliancetRankInfoCommand; }, "ms.get.top.info"},
                 {[] { return new GetUserRankInfoCommand; }, "ms.get.user.top.info"},
                 {[] { return new SnowBallActivityBuyCommand(1); }, "snowball.buy"},
                 {[] { return new FeedRecordCommand; }, "feed.record"},
                 {[] { return new FBGetGlodMineCommand; }, "mine.bind", texts::somethingWentWrong},
                 {[] { return new FBMineInviteCommand; }, "mine.invite", texts::somethingWentWrong},
                 {[] { return new FBMineCallHelpCommand; }, "mine.callHelp"},
                 {[] { return new GetFightOfKingRecord; }, "Get.FightOfKing.Record", explained},
                 {[] { return new GetFightInfoCommand; }, "kingdom.fight.bulletin", "", explained, false},
                 {[] { return new TranslateCommand("t"); }, "translate", explained, "", false},
                 {[] { return new WorldGetFavoriteCommand; }, "world.favo.get"},
                 {[] { return new RebuildCommand; }, "world.user.rcr"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // The callbacks capture the local outcome by reference, so they have to run inside
        // answer(). A command that kept them for later would write to a variable that no longer
        // exists.
        const auto outcomeOf = [&](Dictionary* params) {
            std::string outcome;
            CommandBase* command = each.make();
            EXPECT_EQ(command->getMsgCmd(), each.name);
            command->setSuccessCallback(
                Callback::create([&](Object* result) { outcome += show(static_cast<NetResult*>(result)->getData()); }));
            command->setFailCallback(Callback::create([&](Object*) { outcome += "failed"; }));
            answer(command, params);
            return outcome;
        };
        // The favourites query hands on the value found under "favo", here "f", while the others
        // hand on the whole reply.
        EXPECT_EQ(outcomeOf(rowOf({{"favo", "f"}})), each.name == std::string("world.favo.get") ? "f" : "{favo=f}");
        EXPECT_EQ(outcomeOf(refusal()), each.callsFail ? "failed" : "");
        // Comes before the dialog check on purpose: hints() waits half a second, which also gives
        // the dialog time to open.
        EXPECT_TRUE(hints(each.hint));
        EXPECT_EQ(question(), each.dialog);
        popups()->removeAllPopupView();
    }
}

// Shows that commands disagree about what a refusal is. MonsterSiegeActivityInfoCommand takes
// missing parameters and an empty errorCode for success. InviteInfoCommand runs no callback
// without parameters and fails as soon as errorCode is present, even if it is empty.
TEST_F(NamedCommands, ReplyFormatOfARefusalDependsOnTheCommand) {
    // answer() does not fit here, because it always adds "params" and the missing entry is one of
    // the cases. This helper passes the reply as it is and fills in only the command's name.
    const auto outcomeOf = [](CommandBase* made, Dictionary* reply) {
        std::string outcome;
        const Ref<CommandBase> command = adopt(made);
        command->setSuccessCallback(Callback::create([&](Object*) { outcome += "granted"; }));
        command->setFailCallback(Callback::create([&](Object*) { outcome += "failed"; }));
        reply->setString(command->getMsgCmd(), "cmd");
        command->handleRecieve(reply);
        return outcome;
    };
    EXPECT_EQ(outcomeOf(new MonsterSiegeActivityInfoCommand, rowOf({})), "granted") << "the reply may lack parameters";
    EXPECT_EQ(outcomeOf(new InviteInfoCommand, rowOf({})), "");
    // Both replies below share this row, so the first command must leave it unchanged.
    Dictionary* emptyCode = rowOf({{"errorCode", ""}});
    EXPECT_EQ(outcomeOf(new MonsterSiegeActivityInfoCommand, rowOf({{"params", emptyCode}})), "granted");
    EXPECT_EQ(outcomeOf(new InviteInfoCommand, rowOf({{"params", emptyCode}})), "failed");
}

// The login request is put together when the command is created, so the stored id and the tester
// flag must be set before that. The first half checks the request with and without a stored id,
// the second half the handling of the replies.
TEST_F(NamedCommands, LogInSendsDeviceDataOnlyForNewPlayers) {
    // The first LoginCommand sends this flag and uses it up. The second one is created without
    // setting it again and sends 0.
    GmController::getInstance()->gmLogin = 1;
    storeText("game_uid", "7");
    const auto known = adopt(new LoginCommand);
    EXPECT_EQ(known->getMsgContent()->stringForKey("gameUid"), "7");
    EXPECT_EQ(known->getMsgContent()->intForKey("gmLogin"), 1);
    EXPECT_FALSE(known->getMsgContent()->has("phone_screen"));
    storeText("game_uid", "");
    const auto unknown = adopt(new LoginCommand);
    EXPECT_EQ(unknown->getMsgContent()->intForKey("gmLogin"), 0) << "the tester flag is sent only once";
    EXPECT_TRUE(unknown->getMsgContent()->has("phone_screen"));

    RecordedNotifications recorded{"msg_onRelogin", "LoginSucess"};
    const struct {
        // In this order: the message in the reply, the notifications it must cause, and the player
        // id that must be stored afterwards. E001 and E002 expect the id to be erased, while the
        // two messages with a dialog keep it.
        const char *message, *told, *uid;
        std::string dialog = "";
    } cases[] = {{"4", "", "7", "Your account has been banned!"},
                 {texts::accountCannotLogIn, "", "7", lang(texts::accountCannotLogIn)},
                 {"E001", "msg_onRelogin", ""},
                 {"E002", "msg_onRelogin", ""},
                 {"", "LoginSucess", "7"}};
    // With no answerer set, requests that follow from a handled login get no reply from it during
    // the frames below, and the outcome depends on the login reply alone.
    NetController::shared()->setAnswerer(nullptr);
    Settings::set("store", "there");
    for (const auto& [message, told, uid, dialog] : cases) {
        SCOPED_TRACE(message);
        // Stored anew for each row, because the rows for E001 and E002 erase it and the following
        // row would start without an id.
        storeText("game_uid", "7");
        EXPECT_TRUE(answer(new LoginCommand, rowOf({{"errorMessage", message}, {"downloadurl", "there"}})));
        frames(2);
        EXPECT_EQ(recorded.take(), told);
        EXPECT_EQ(storedText("game_uid"), uid);
        EXPECT_EQ(question(), dialog);
        // !*message is true only for the empty text, whose first character is the terminator. The
        // download address must therefore be taken over after a successful login and not after one
        // of the other messages.
        EXPECT_EQ(data()->updateDownloadUrl == "there", !*message);
        popups()->removeAllPopupView();
    }
}

// A refusal must come first and leave the account as it was. Only the accepted reply erases the
// stored ids and addresses. In the reverse order the check for "7" could not tell a refusal from a
// success.
TEST_F(NamedCommands, NewAccountClearsTheOldOneAndLogsOut) {
    const auto keys = {"account_uuid", "server_id", "game_uid", "account_ip", "account_zone"};
    for (const char* key : keys) storeText(key, "7");
    answer(new NewACCCommand, refusal());
    EXPECT_EQ(storedText("game_uid"), "7");
    answer(new NewACCCommand, rowOf({}));
    for (const char* key : keys) EXPECT_EQ(storedText(key), "") << key;
    // The city is not left at once, so the test waits for it instead of checking directly.
    EXPECT_TRUE(eventually([this] { return !isInCity(); }));
}

TEST_F(NamedCommands, CancellingABindingKeepsTheOthers) {
    RecordedNotifications recorded{"UserBindCancel"};
    // The position in this list is the type number, so the order matters. Google Play stands at 2
    // and at 4, because both types clear the same key.
    const std::pair<std::string, std::string> kinds[] = {
        {"de", "device_uid"}, {"fb", "facebookUserID"}, {"gp", "googlePlayID"}, {"cu", "custom_uid"}, {"gp", "googlePlayID"}};
    for (int type = 0; type < 5; ++type) {
        // Restores all the keys, since the previous round has erased one of them.
        for (const auto& [network, key] : kinds) storeText(key, "kept");
        answer(new UserBindCancelCommand(type), rowOf({}));
        EXPECT_EQ(recorded.take(), "UserBindCancel" + kinds[type].first);
        // Type 1, for example, must post "UserBindCancelfb", empty facebookUserID and leave "kept"
        // under the other keys.
        for (const auto& [network, key] : kinds) EXPECT_EQ(storedText(key), key == kinds[type].second ? "" : "kept") << type << key;
    }
}

// The block list has to be loaded before the chat lines arrive, because the lines are filtered as
// they come in. Four lines are sent, two for each sender, and the two from the blocked one must be
// missing.
TEST_F(NamedCommands, ChatLinesOfBlockedSendersAreDropped) {
    answer(new ChatLockInfoCommand, rowOf({{"chatShield", only(rowOf({{"uid", "pest"}}))}}));
    EXPECT_TRUE(data()->chatShieldInfo.loaded);
    // A reference, so the checks at the end see the lines that were added in between.
    const auto& lines = chat()->lines(ChatInfo::Country);
    const std::size_t before = lines.size();
    for (const char* sender : {"friend", "pest"}) {
        // Makes a new page for each call. The two commands expect it in different forms:
        // GetNewMsgCommand takes a list of pages under "rooms", GetChatCommand a single page.
        const auto page = [sender](const char* text) {
            return rowOf({{"type", 0}, {"msg", only(rowOf({{"senderUid", sender}, {"msg", text}}))}});
        };
        answer(new GetNewMsgCommand(""), rowOf({{"rooms", only(page("newer"))}}));
        answer(new GetChatCommand, page("older"));
    }
    ASSERT_EQ(lines.size(), before + 2);
    // GetNewMsgCommand adds at the end and GetChatCommand at the front. This also shows that the
    // older line goes before the lines that were there already, not merely before the newer one.
    EXPECT_EQ(lines.front().msg, "older");
    EXPECT_EQ(lines.back().msg, "newer");
}

TEST_F(NamedCommands, ModeratorCommandsShowTheirResult) {
    // The text for the reward takes its amount from here, as the reply holds no amount. The number
    // in the text for a new moderator comes from "remain" in the reply.
    ModController::getInstance()->salary = 250;
    const std::pair<CommandBase*, std::string> cases[] = {{new MODRewardCommand, lang(texts::goldReceived, "250")},
                                                          {new MODGetUserInfoCommand(1, "n"), lang(texts::playerFound)},
                                                          {new MODSetCommand(1, "u"), lang(texts::moderatorAppointed, "3")}};
    for (const auto& [command, hint] : cases) {
        answer(command, rowOf({{"remain", 3}}));
        // hints() removes the hint it finds, so a row cannot pass on the hint of the row before
        // it.
        EXPECT_TRUE(hints(hint)) << hint;
    }
}

// The points in a reward reply are credited even if the mail is not loaded, but its status and the
// notification need the mail itself. The names differ between reply and player data: honor goes to
// accPoint and alliancepoint to alliancePoint.
TEST_F(NamedCommands, MailRewardNeedsAMailThatIsLoaded) {
    // Holds its own reference, so the status can still be read if the mailbox lets go of the mail.
    const Ref<MailInfo> mail = mailbox()->addMail(rowOf({{"uid", "900"}, {"type", int{MailInfo::Gift}}}), true, false);
    RecordedNotifications recorded{"mailGetRewardRefresh"};
    answer(new MailGetRewardCommand("901"), rowOf({{"honor", 12}, {"alliancepoint", 34}}));
    EXPECT_EQ(data()->playerInfo.allianceInfo->accPoint, 12);
    EXPECT_EQ(data()->playerInfo.allianceInfo->alliancePoint, 34);
    EXPECT_EQ(recorded.take(), "");
    // An empty reply is enough to mark the mail as rewarded. The notification carries the mail's
    // uid, here 900.
    answer(new MailGetRewardCommand("900"), rowOf({}));
    EXPECT_EQ(mail->rewardStatus, 1);
    EXPECT_EQ(recorded.take(), "mailGetRewardRefresh900");
}

// A batch may hold mails of different kinds. Those that belong to a group become entries of it,
// and the others stand on their own in the mailbox.
TEST_F(NamedCommands, OlderMailsJoinTheRequestedGroup) {
    MailController* box = mailbox();
    // Without other mails, the mail 900 below must open a group of its own.
    box->mails.clear();
    const auto mailOf = [](const char* uid, int type) { return rowOf({{"uid", uid}, {"type", type}}); };
    // For this type addMail() returns the group and not a single mail, so the cast gives null if
    // no group was made. The test stops in that case, because the next lines use the group.
    const Ref<MailGroupInfo> group = dynamic_cast<MailGroupInfo*>(box->addMail(mailOf("900", MailInfo::Gathered), true, false));
    ASSERT_TRUE(group);
    const auto before = group->entries()->count();
    Array* batch = only(mailOf("901", MailInfo::Gathered));
    batch->addObject(mailOf("902", MailInfo::Gift));
    RecordedNotifications recorded{"mailListAdd"};
    answer(new MailReadBatchCommand(MailReadBatchCommand::Gatherings), rowOf({{"result", batch}}));
    EXPECT_EQ(group->entries()->count(), before + 1);
    // 901 is an entry of the group, so the mailbox does not find it as a separate mail. 902 is of
    // another type and is found. The 2 after the notification's name matches the two mails in the
    // batch.
    EXPECT_FALSE(box->find("901"));
    EXPECT_TRUE(box->find("902"));
    EXPECT_EQ(recorded.take(), "mailListAdd2");
}

// The same translation is sent twice, first without and then with originalLang. The text may reach
// the message only the second time, so the language is what decides.
TEST_F(NamedCommands, TranslationsWithoutALanguageAreIgnored) {
    MailInfo* mail = mailbox()->addMail(rowOf({{"uid", "900"}, {"type", int{MailInfo::Moderator}}}), true, false);
    const Ref<MailDialogInfo> message = MailDialogInfo::create(rowOf({{"uid", "1"}}));
    mail->dialogs = Array::create();
    mail->dialogs->addObject(message);
    Dictionary* translation = rowOf({{"uid", "1"}, {"translationMsg", "Hello"}});
    // No mail with the uid 899 was added here. The command must skip it and still find the message
    // in mail 900.
    answer(new MailDialogTranslateCommand("1", "899,900"), rowOf({{"result", only(translation)}}));
    EXPECT_EQ(message->translationMsg, "");
    // Extends the row that was already sent. The second reply therefore differs from the first in
    // this one key.
    fill(translation, {{"originalLang", "de"}});
    answer(new MailDialogTranslateCommand("1", "899,900"), rowOf({{"result", only(translation)}}));
    EXPECT_EQ(message->translationMsg, "Hello");
}

// The request lists the rooms by id, and the reply needs no parameters: the command itself knows
// which rooms to remove. requestOf() comes before answer(), which releases the command.
TEST_F(NamedCommands, LeftChatRoomsAreRemoved) {
    mailbox()->setChatRoomIdArray(numbersOf(std::vector<int>{4, 5}));
    auto* command = new QuitChatRoomArrayCommand(mailbox()->getChatRoomIdArray());
    EXPECT_EQ(requestOf(*command), "chat.room.member.quitmult{roomids=[4 5]}");
    answer(command, rowOf({}));
    EXPECT_EQ(mailbox()->getChatRoomIdArray()->count(), 0u);
}

TEST_F(NamedCommands, RepliesRaiseTheResearchLevel) {
    // Some kind of research that the game data knows, so the replies below refer to a valid entry.
    const int type = data()->scienceInfo.items.begin()->first;
    // Asks the controller on each call, so the checks see the level after the latest reply.
    const auto level = [type] { return ScienceController::getInstance()->getScienceLevel(type); };
    answer(new ScienceDataInitCommand, rowOf({{"science", only(rowOf({{"type", type}, {"level", 1}}))}}));
    EXPECT_EQ(level(), 1);
    // The refusal names level 2, yet the level must stay at 1: the error code counts before the
    // other values.
    answer(new ScienceResearchFinishCommand, rowOf({{"itemId", type}, {"level", 2}, {"errorCode", texts::somethingWentWrong}}));
    EXPECT_EQ(level(), 1);
    // The balance of 77 in this reply must be ignored. The same number comes again with
    // ScienceDirectlyCommand, which does take it over, so the two commands differ in this point
    // alone.
    answer(new ScienceResearchFinishCommand, rowOf({{"itemId", type}, {"level", 2}, {"gold", 77}}));
    EXPECT_EQ(level(), 2);
    EXPECT_NE(gold(), 77) << "only immediate research is paid in gold";
    answer(new ScienceDirectlyCommand, rowOf({{"itemId", type}, {"level", 3}, {"gold", 77}}));
    EXPECT_EQ(level(), 3);
    EXPECT_EQ(gold(), 77);
}

// The rewards were given up to level 1 and the lord has reached level 3, so two replies are due.
// After the first a level is still open and the notification asks for the next reward. The second
// reaches 3 and posts nothing, which ends the chain.
TEST_F(NamedCommands, LevelRewardsContinueUpToTheLordsLevel) {
    data()->lordLevelUp = 1;
    data()->playerInfo.level = 3;
    RecordedNotifications recorded{"levelUp.reward.delay"};
    for (const char* told : {"levelUp.reward.delay", ""}) {
        answer(new UserLevelRewardCommand, rowOf({}));
        EXPECT_EQ(recorded.take(), told);
    }
    EXPECT_EQ(data()->lordLevelUp, 3);
}

TEST_F(NamedCommands, QuestsReceiveTheirRewards) {
    // Copies the key and the pointer out of the list, so both stay usable while the replies are
    // handled.
    const auto [id, quest] = *quests()->currentQuests.begin();
    RecordedNotifications recorded{"questRewardDataBack"};
    // A text in place of the list of rewards must be ignored without a notification.
    answer(new QuestRewardInfoGetCommand, rowOf({{id, "no list"}}));
    EXPECT_EQ(recorded.take(), "");
    answer(new QuestRewardInfoGetCommand, rowOf({{id, only(rowOf({{"type", 0}, {"value", 55}}))}}));
    EXPECT_EQ(show(quest->reward), "[{type=0 value=55}]");
    EXPECT_EQ(recorded.take(), "questRewardDataBack");
}

TEST_F(NamedCommands, MissingSeasonalTimesKeepTheirValue) {
    // The reply counts in milliseconds. The factor is a long long so that the product is computed
    // in 64 bits: in a 32-bit int it would overflow above 2,147,483 seconds.
    answer(new ChristmasActTimeCommand, rowOf({{"checkInStartTime", now() * 1000LL}}));
    answer(new ChristmasActTimeCommand, rowOf({{"checkInEndTime", (now() + 60) * 1000LL}}));
    // The second reply had no start time, so the start from the first must still be there.
    EXPECT_EQ(christmas()->getStartTime(), now());
    EXPECT_EQ(christmas()->getEndTime(), now() + 60);

    // The rows build on each other. The first sets 5 from the nested onlineReward. The second is a
    // refusal without "online", so its 6 is ignored and 5 remains. The third is a refusal with
    // "online", and its 7 is taken over.
    const std::pair<Dictionary*, int> claims[] = {{rowOf({{"onlineReward", rowOf({{"online", 600}, {"use", 5}})}}), 5},
                                                  {rowOf({{"errorCode", texts::somethingWentWrong}, {"use", 6}}), 5},
                                                  {rowOf({{"errorCode", texts::somethingWentWrong}, {"online", 600}, {"use", 7}}), 7}};
    for (const auto& [params, used] : claims) {
        answer(new TimeExchangeCommand(5, 600), params);
        EXPECT_EQ(port()->usedTime, used);
    }
}

TEST_F(NamedCommands, CityMovesOnlyToTheRequestedPlace) {
    const Point home = world()->cityPoint, there(5, 7);
    const int index = WorldController::getIndexByPoint(there);
    // A reply about the neighbouring place is declined as a whole. The test does not look at the
    // gold until after the next reply.
    EXPECT_FALSE(answer(new WorldCityMoveGoldCommand(index), rowOf({{"point", index + 1}, {"remainGold", 1}})));
    // A refusal for the right place still updates the gold, here from "gold", but does not move
    // the city.
    answer(new WorldCityMoveGoldCommand(index), rowOf({{"errorCode", texts::somethingWentWrong}, {"point", index}, {"gold", 90}}));
    EXPECT_EQ(gold(), 90);
    EXPECT_EQ(world()->cityPoint, home);
    // The accepted move reads its balance from "remainGold" instead, and only now does the city
    // point change.
    answer(new WorldCityMoveGoldCommand(index), rowOf({{"point", index}, {"remainGold", 40}}));
    EXPECT_EQ(gold(), 40);
    EXPECT_EQ(world()->cityPoint, there);
}

// The reply stays available to scripts under the command's name after the command has been
// released. The request is added to it as infoDic, and the time of arrival as addingTime, also for
// a refusal.
TEST_F(NamedCommands, ScriptsGetTheReplyWithTheirRequest) {
    auto* command = new LuaCommand("gift.open", rowOf({{"id", 3}}));
    EXPECT_EQ(requestOf(*command), "gift.open{id=3}");
    EXPECT_TRUE(answer(command, refusal()));
    EXPECT_EQ(show(LuaController::getInstance()->getCMDParams("gift.open")),
              "{errorCode=E100018 infoDic={id=3} addingTime=" + std::to_string(data()->getTimeStamp()) + "}");
}

TEST_F(NamedCommands, ListedKingdomsShowTheirKingsBanners) {
    Array* list = only(rowOf({{"id", 1}, {"name", "North"}, {"kingName", "Ann"}}));
    list->addObject(rowOf({{"id", 2}, {"name", "South"}}));
    answer(new GetAllServerListCommand, rowOf({{"list", list}}));
    ASSERT_EQ(world()->kingdoms.size(), 2u);
    // The popup is shown over the world map, so the test leaves the city first and stops if that
    // fails.
    ASSERT_TRUE(goToWorld());
    popups()->addPopupView(ServerListPopUpView::create());
    rest();
    // Counts only within the top popup, so banners elsewhere in the scene do not matter. Of the
    // two kingdoms only the first has a kingName, hence one banner.
    EXPECT_EQ(allShown<CCFlagWaveSprite>(top()).size(), 1u) << "a kingdom without a king has no banner";
}

}
}

// Named commands that no road of a player reaches, since the wire has a twin for them or the local server no answer.

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/account/ProfileCommands.h"
#include "Classes/command/city/BuildingCommands.h"
#include "Classes/command/city/QueueCommands.h"
#include "Classes/command/facebook/MineCommands.h"
#include "Classes/command/lord/GeneralCommands.h"
#include "Classes/command/lord/ScienceCommands.h"
#include "Classes/command/lord/TalentCommands.h"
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
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetResult.h"
#include "tests/support/Answers.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

class NamedCommands : public RoadStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        rest();
        popups()->removeAllPopupView();
        soldiers = data()->armyList.begin()->first;
        traps = data()->fortList.begin()->first;
    }

    /// Takes the command over; false when it declines the answer.
    static bool answer(CommandBase* made, Dictionary* params) {
        const Ref<CommandBase> command = adopt(made);
        return command->handleRecieve(rowOf({{"cmd", command->getMsgCmd()}, {"params", params}}));
    }
    static int gold() { return data()->playerInfo.gold; }

    std::string soldiers, traps;
};

std::string requestOf(const CommandBase& command) {
    command.getMsgContent()->removeObjectForKey("cmdBaseTime");
    return command.getMsgCmd() + show(command.getMsgContent());
}

TEST_F(NamedCommands, AskByTheirNamesAndARefusalCostsNothing) {
    // The text of the dialog that a refusal opens.
    const std::string explained = lang("E100018"), notSaved = lang("220464");
    const struct {
        CommandBase* command;
        const char* request;
        std::string refusal = "";
    } cases[] = {{new GetUserInfoCommand("u"), "get.user.info{uid=u}", explained},
                 {new CheckNickNameCommand("n"), "user.check.nickName{nickName=n}", explained},
                 {new ChangeNickNameCommand("n"), "user.modify.nickName{nickName=n}", explained},
                 {new BuyPicCommand("p"), "pic.buy{pic=p}", explained},
                 {new ChangePicCommand("p"), "pic.change{pic=p}", explained},
                 {new ChangeSignSetCommand("s"), "sign.set{sign=s}", explained},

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
                 {new AchieveReceiveCommand("1"), "achieve.receive{id=1}", explained},
                 {new FBMineHelpCommand(2, "u", "n"), "mine.help{server=2 gUid=u fbName=n}"}};
    const int before = gold();
    for (const auto& [command, request, refusal] : cases) {
        SCOPED_TRACE(request);
        EXPECT_EQ(requestOf(*command), request);
        EXPECT_TRUE(answer(command, rowOf({{"errorCode", "E100018"}, {"gold", 1}, {"remainGold", 1}, {"cityId", 7}, {"itemId", 7}})));
        frames(2);
        EXPECT_EQ(question(), refusal);
        EXPECT_EQ(gold(), before);
        popups()->removeAllPopupView();
    }
}

TEST_F(NamedCommands, TakeTheGoldThatIsLeftFromTheirOwnKey) {
    const int castle = FunBuildController::getInstance()->getMaxLvBuildByType(400000);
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
                                                          {new WorldMarchCommand(5, MethodTrade, nullptr), "gold"},
                                                          {new WorldAllianceAreaCreateCommand(5, "t"), "remainGold"},
                                                          {new AffairRefreshCommand(AffairRefreshCommand::ForGold, 1), "gold"}};
    for (const auto& [command, key] : cases) {
        SCOPED_TRACE(command->getMsgCmd());
        const int left = gold() - 1;
        EXPECT_TRUE(answer(command, rowOf({{key, left}, {"itemId", 7}})));
        EXPECT_EQ(gold(), left);
    }
    EXPECT_EQ(data()->playerInfo.nickName, "Anew");
    EXPECT_EQ(data()->playerInfo.pic, "g024");
}

TEST_F(NamedCommands, CollectedSoldiersAndTrapsAreCountedAsTheServerSays) {
    Heard heard{"msg_quick_troops_harvest"};
    answer(new TrainSoldiertimeCommand(soldiers), rowOf({{"free", 777}}));
    EXPECT_EQ(data()->armyList.at(soldiers).free, 777);
    answer(new FortEndCommand(traps), rowOf({{"free", 55}}));
    EXPECT_EQ(data()->fortList.at(traps).free, 55);
    EXPECT_EQ(heard.take(), "msg_quick_troops_harvest msg_quick_troops_harvest");

    const std::size_t kinds = data()->armyList.size();
    answer(new TrainSoldiertimeCommand("1"), rowOf({{"free", 5}}));
    EXPECT_EQ(data()->armyList.size(), kinds) << "an unknown kind is not made up";
}

TEST_F(NamedCommands, ATestBattleThatCannotBeReadGivesItsEnergyBack) {
    data()->energy = 10;
    answer(new BattleReportCommand(1, 6), rowOf({{"errorCode", "E100018"}}));
    EXPECT_EQ(data()->energy, 16);
    answer(new BattleReportCommand(1, 6), rowOf({}));
    EXPECT_EQ(data()->energy, 22);
}

TEST_F(NamedCommands, AnAnswerAboutAnotherPlaceIsDeclined) {
    EXPECT_FALSE(answer(new WorldDetailCommand(5), rowOf({{"point", 6}})));
    EXPECT_TRUE(answer(new WorldDetailCommand(5), rowOf({{"point", 5}})));
    EXPECT_FALSE(answer(new WorldResourceUpdateCommand("m"), rowOf({{"uuid", "n"}})));
    EXPECT_FALSE(answer(new UnlockHiddenCityCommand("7"), rowOf({{"cityId", 8}})));

    const int before = gold();
    answer(new ScienceInstantFinishCommand("7"), rowOf({{"itemId", 8}, {"GOLD", 1}}));
    EXPECT_EQ(gold(), before);
}

TEST_F(NamedCommands, AnswersAreToldToTheScreens) {
    Heard heard{"user.pray", "msg.get.nearest.point.end", "saveSkillSuccess", "saveSkillFAIL", "generalAbilityReset", "exchange.info"};
    const std::tuple<CommandBase*, Dictionary*, const char*> cases[] = {
        {new SacrificeBuyCommand, rowOf({{"hit", 2}, {"resource", 1}, {"num", 30}}), "user.pray{hint=2 resource=1 num=30}"},
        {new GetNearestPointCommand(5, "9"), rowOf({{"point", 6}}), "msg.get.nearest.point.end{params={point=6} mailUid=9}"},
        {new GeneralSkillSaveCommand(true), rowOf({}), "saveSkillSuccess"},
        {new GeneralSkillSaveCommand(true), rowOf({{"errorCode", "E100018"}}), "saveSkillFAIL"},
        {new GeneralSkillSaveCommand(false), rowOf({{"errorCode", "E100018"}}), ""},
        {new GeneralAbilityResetCommand("g", "t", 0, ""), rowOf({}), "generalAbilityReset"},
        {new GeneralAbilityResetCommand("g", "t", -1, ""), rowOf({}), ""},
        {new MonthCardRewardCommand("1"), rowOf({}), "exchange.info1"}};
    for (const auto& [command, params, told] : cases) {
        answer(command, params);
        EXPECT_EQ(heard.take(), told);
    }
}

TEST_F(NamedCommands, ItemsAreBoughtOfferedAndMade) {
    constexpr int item = 200202;
    answer(new ToolBuyCommand(item, 2, false), rowOf({{"item", rowOf({{"itemId", item}, {"count", 8}})}, {"remainGold", 70}}));
    EXPECT_EQ(toolInfo(item).getCNT(), 8);
    EXPECT_EQ(gold(), 70);

    Array* offers = Array::create();
    offers->addObject(rowOf({{"itemId", item}, {"num", 3}, {"price", 40}}));
    answer(new ToolHotGetCommand, rowOf({{"hotItem", offers}}));
    EXPECT_TRUE(ToolController::getInstance()->buyHotTool(item, 1, nullptr, 0, ""));
    EXPECT_FALSE(ToolController::getInstance()->buyHotTool(item, 2, nullptr, 0, "")) << "80 of 70 gold";

    answer(new ToolHavestCommand("q"), rowOf({{"add", rowOf({{"itemId", item}, {"count", 9}})}}));
    EXPECT_EQ(toolInfo(item).getCNT(), 9);
    EXPECT_TRUE(findText(scene(), "+ 1"));
    seconds(3);
    EXPECT_FALSE(findText(scene(), "+ 1"));
}

TEST_F(NamedCommands, TheWallsDefendersAreThoseOfTheAnswer) {
    TroopsController* troops = TroopsController::getInstance();
    answer(new TroopsCommand("wall.defence", "a:0|b:0", -1), rowOf({{"defense", rowOf({{"a", 4}})}}));
    EXPECT_EQ(troops->defenceMap, (decltype(troops->defenceMap){{"a", 4}}));
    EXPECT_TRUE(troops->autoDefenceMap.empty());

    troops->saveAutoDefence(1);
    answer(new TroopsAutoCommand(1), rowOf({{"defense", rowOf({{"b", 5}})}}));
    EXPECT_EQ(troops->defenceMap, (decltype(troops->defenceMap){{"b", 5}}));
    EXPECT_EQ(troops->autoDefenceMap.count("b"), 1u);
}

TEST_F(NamedCommands, RunningEffectsAreReplacedByAnAnswerAndKeptByARefusal) {
    auto& effects = ToolController::getInstance()->statusTimes;
    for (const int type : {3, 4}) {
        Array* running = Array::create();
        running->addObject(rowOf({{"type2", type}}));
        answer(new ShowStatusItemCommand, rowOf({{"statusItems", running}}));
    }
    answer(new ShowStatusItemCommand, rowOf({{"errorCode", "E100018"}}));
    EXPECT_EQ(effects.size(), 1u);
    EXPECT_EQ(effects.count(4), 1u);
}

TEST_F(NamedCommands, AUsedSkillCoolsDown) {
    answer(new UseSkillCommand("601000", "g"), rowOf({{"skillId", 601000}, {"startTime", now()}, {"endTime", now() + 600}}));
    EXPECT_NEAR(GeneralManager::getInstance()->getCoolDownLeft("601000"), 600, 1);
}

TEST_F(NamedCommands, AnimalsTakeFreePlacesUntilNoneIsLeft) {
    FunBuildController* city = FunBuildController::getInstance();
    answer(new AnimalRefreshCommand, rowOf({{"bigMonster", 2}, {"smallMonster", 3}}));
    EXPECT_EQ(city->animals.size(), 5u);
    answer(new AnimalRefreshCommand, rowOf({{"smallMonster", 99}}));
    EXPECT_EQ(city->animals.size(), 24u);
    for (int twice = 0; twice < 2; ++twice) city->killAnimalByPos(3);
    EXPECT_EQ(city->animals.size(), 23u);
    seconds(1);
}

}
}

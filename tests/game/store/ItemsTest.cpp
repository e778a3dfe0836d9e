/*
 * Plays the item bag of a logged-in player against the local test server. A request is answered
 * later, so a test sends it, calls settle() and then compares what the client holds with the
 * server's record of the same player. Refusals are queued on the server before the request they
 * are meant for. The merchant, version and exclusion tests need no answer for their main checks:
 * they hand rows or settings straight to the client and look at the result.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/beginners.h"
#include "server/Refusal.h"
#include "tests/support/GameStage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

constexpr int woodItem = 200301, shield = 200401, chest = 200501, speedUp = 200201;

class Items : public GameStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(logIn());
        settle();
    }
    int count(int item) { return items->getToolInfoById(item).getCNT(); }
    void expectSameBag() {
        // The server's record sets the list of items to compare, and the client must show the same
        // number for each of them.
        for (const auto& [id, number] : player().items) EXPECT_EQ(count(id), number) << id;
        EXPECT_EQ(data()->playerInfo.gold, player().gold);
        // The numbers 0 to 4 serve as ResourceType on the client and as index on the server, so
        // both sides must keep the resources in the same order.
        for (int type = 0; type < 5; ++type)
            EXPECT_EQ(data()->resourceInfo.amount(static_cast<ResourceType>(type)), player().resources[static_cast<std::size_t>(type)]);
    }
    ToolController* items = ToolController::getInstance();
};

TEST_F(Items, AreBoughtUsedAndOpened) {
    expectSameBag();
    const int held = count(speedUp), wood = data()->resourceInfo.wood;
    int bought = 0;
    for (int purchase : {1, 2})
        ASSERT_TRUE(items->buyTool(1, 1101, purchase, Outcome().granted([&bought, purchase] { bought += purchase; })));
    settle();
    EXPECT_EQ(bought, 3) << "each purchase has an action of its own";
    EXPECT_EQ(count(speedUp), held + 3);
    EXPECT_THAT(items->newItems, testing::Contains(speedUp));

    ASSERT_TRUE(items->useTool(woodItem, 3));
    // What the chest holds is not written here. expectSameBag() compares the contents, whatever
    // the server has drawn.
    ASSERT_TRUE(items->useTool(chest, 1));
    settle();
    EXPECT_GT(data()->resourceInfo.wood, wood);
    expectSameBag();

    // Such numbers are turned down by the call itself, so there is no answer to wait for.
    EXPECT_FALSE(items->buyTool(1, 1101, 100000, {}));
    EXPECT_FALSE(items->useTool(woodItem, 1000));
}

TEST_F(Items, StayWhenTheServerRefuses) {
    servers.game().refuseNext("DceBuyItem", server::PriceChanged);
    servers.game().refuseNext("DceUseItem", server::NotNow);
    std::vector<bool> bought;
    items->buyTool(1, 1101, 1, Outcome().granted([&] { bought.push_back(true); }).failed([&] { bought.push_back(false); }));
    items->useTool(woodItem, 1);
    settle();
    // A single false also proves that the granted callback stayed silent and that the failure was
    // reported once.
    EXPECT_EQ(bought, std::vector{false}) << "the callback reports the refusal";
    expectSameBag();
}

TEST_F(Items, ARenameItemIsSpentOnlyWithTheOldName) {
    constexpr int letter = 200021;
    servers.game().refuseNext("DcePlayerModify", server::NotNow, 1);
    // The same rename is tried twice. The refused one leaves the 1 letter in the bag, the second
    // one uses it up.
    for (int left : {1, 0}) {
        items->useItemChnageName(letter, "Roswitha", 0);
        settle();
        EXPECT_EQ(count(letter), left);
    }
    expectSameBag();
}

TEST_F(Items, MerchantOffersKeepTheirOrderUntilTheyChange) {
    // Hands the client a new set of offers in the given order and returns the item ids in the
    // order that the client shows.
    const auto offer = [this](const std::vector<int>& ids) {
        items->retMerchantItems(rowOf({{"hotItem", listOf(ids, [](int id, Dictionary* row) {
                                            fill(row, {{"itemId", id}, {"itemNum", 1}, {"price", 2}, {"priceType", woodItem}});
                                        })}}));
        std::vector<int> shown;
        for (const MerchantToolInfo& each : items->merchantOffers) shown.push_back(each.itemId);
        return shown;
    };
    EXPECT_THAT(offer({1, chest, speedUp}), testing::ElementsAre(speedUp, chest, 1));
    const int held = count(woodItem);
    items->selectedOffer = 1;
    // The answer names no price. The 2 wood items to be taken have to come from the offers
    // delivered before, so these and selectedOffer must be set first.
    items->retBuyMerchantTool(rowOf({{"hotItem", rowOf({{"itemId", 3}, {"itemNum", 1}})}}));
    EXPECT_EQ(count(woodItem), held - 2);
    EXPECT_THAT(offer({1, 3, chest}), testing::ElementsAre(3, chest, 1));
    EXPECT_THAT(offer({1, 3, chest, 0}), testing::ElementsAre(chest, 0, 1, 3));
}

TEST_F(Items, AnEffectThatWouldEndAnotherAsksFirst) {
    buildings()->getFunbuildById(FUN_BUILD_CASTLE_ID).level = lastLevelOfBeginners + 1;
    ASSERT_TRUE(items->useTool(shield, 1));
    settle();
    EXPECT_GT(data()->playerInfo.protectEndTime, data()->getWorldTime());
    expectSameBag();
    // This changes the client's count alone, so the bags are not compared any more after it.
    items->getToolInfoById(shield).setItemCnt(1);
    // The table names the effects that a new effect ends, by status id or by effect id. In both cases the game must ask first.
    for (const std::string excluded : {"500000", "340"}) {
        useTable("status", "<row id=\"500000\" group=\"100\" effect=\"340\" exclusion=\"" + excluded + "\"/>");
        EXPECT_FALSE(items->useTool(shield, 1)) << excluded;
    }
    // The exclusion from the last round is still in the table. With both further arguments set,
    // the same call goes through without asking.
    EXPECT_TRUE(items->useTool(shield, 1, true, true));
}

TEST_F(Items, AskForANewerClientOnlyWhenItIsOlder) {
    data()->clientVersion = "2.0.5";
    // Versions are compared part by part from the left: 2.1.0 is newer than 2.0.5 although its
    // last part is smaller. Two parts, as in 3.0, are enough, and an empty version asks for
    // nothing.
    const std::pair<const char*, bool> cases[] = {{"", false},     {"1.2.0", false}, {"2.0.5", false},
                                                  {"2.0.6", true}, {"2.1.0", true},  {"3.0", true}};
    for (const auto& [version, isNewer] : cases) EXPECT_EQ(items->isNewVersionGoods(version), isNewer) << version;
}

TEST_F(Items, SaySoWhenTheyAreOfNoUse) {
    constexpr int stamina = 200381;
    // At this value stamina is full and the item is turned down. At 0 it is accepted, and the gain
    // shows after settle().
    world()->stamina = data()->worldConfig.monsterCount;
    EXPECT_FALSE(items->useTool(stamina, 1));
    world()->stamina = 0;
    EXPECT_TRUE(items->useTool(stamina, 1));
    items->getToolInfoById(woodItem).lvLimit = 9;
    EXPECT_FALSE(items->useTool(woodItem, 1));
    settle();
    EXPECT_GT(world()->stamina, 0);
}

}
}

/*
 * Checks how lists of rewards become text, stored amounts and flying icons. The fixture logs in
 * and builds lists from rows with a type, a value and sometimes a total. The text shows a value or
 * the difference to what is held, while the player's data takes the total. Some calls apply a list
 * and others just read it, so the tests compare amounts before and after. The last test replaces
 * the server's answers to see when a gift leaves the list.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

constexpr int item = 200021;

class RewardLists : public GameStage {
protected:
    void SetUp() override { ASSERT_TRUE(logIn()); }
    static Array* list(std::initializer_list<Dictionary*> entries) {
        Array* rewards = Array::create();
        for (Dictionary* entry : entries) rewards->addObject(entry);
        return rewards;
    }
    static Dictionary* items(int total, int granted) {
        // The count is the new total in the bag, not the gain. With a count 3 above what is held,
        // a reader of the list reports a gain of 3, even though rewardAdd is 0.
        return rowOf({{"type", 7}, {"value", rowOf({{"itemId", item}, {"count", total}, {"rewardAdd", granted}})}});
    }
    static int held() { return ToolController::getInstance()->getToolInfoById(item).getCNT(); }
    RewardController* rewards = prizes();
};

TEST_F(RewardLists, ExperienceAndPowerAreListedFirst) {
    const int exp = data()->playerInfo.exp;
    Array* granted = list({rowOf({{"type", 9}, {"value", 50}, {"total", 75}}), rowOf({{"type", 0}, {"value", 1000}, {"total", 900}}),
                           rowOf({{"type", 10}, {"value", 5}}), rowOf({{"type", 6}, {"value", 20}})});
    // The text follows the order experience, power, resources, not that of the list, and the row
    // of type 10 leaves nothing in it. Wood shows its value of 1,000 but is stored as its total of
    // 900. Experience has no total here and stays as it was.
    EXPECT_EQ(rewards->retReward(granted, true), "Experience + 20  Power + 50  Wood + 1,000  ");
    EXPECT_EQ(granted->count(), 0u);
    EXPECT_EQ(data()->resourceInfo.wood, 900);
    EXPECT_EQ(data()->playerInfo.questPower, 75);
    EXPECT_EQ(data()->playerInfo.exp, exp);
}

TEST_F(RewardLists, AHintSaysWhereItemsAre) {
    EXPECT_EQ(rewards->applyAndDescribe(list({rowOf({{"type", 6}, {"value", 20}})})), "Experience + 20  ");
    EXPECT_EQ(rewards->applyAndDescribe(list({items(7, 2)})),
              CCCommonUtils::getNameById(std::to_string(item)) + " + 7  \n" + lang("client.itemsAreInBag"));
}

TEST_F(RewardLists, AListThatIsNotAppliedStillNamesItsGains) {
    const int before = held();
    const Array* chest = list({items(before + 3, 0), rowOf({{"type", 6}, {"value", 20}})});
    // The index counts in the order of display, so 0 is the experience, although it is second in
    // the list. An index past the end gives an empty name.
    EXPECT_EQ(rewards->getRewardCountInArrayByIndex(chest, 0), 20);
    EXPECT_EQ(rewards->getRewardCountInArrayByIndex(chest, 1), 3);
    EXPECT_EQ(rewards->getRewardNameInArrayByIndex(chest, 1), CCCommonUtils::getNameById(std::to_string(item)));
    EXPECT_EQ(rewards->getRewardNameInArrayByIndex(chest, 2), "");
    EXPECT_EQ(held(), before);
}

TEST_F(RewardLists, OtherFormsAreConverted) {
    const Array* boss = rewards->getBossReward("wood,0,500|gold,0,9|iron|goods,200100,2");
    ASSERT_EQ(boss->count(), 2u);
    EXPECT_EQ(boss->dictAt(1)->intForKey("t"), REWARD_GOODS);
    EXPECT_EQ(boss->dictAt(1)->intForKey("id"), 200100);
    const Array* loot = rewards->getRewardArr(rowOf({{"wood", 500}, {"wood_not_collected", 20}, {"exp", 3}}));
    ASSERT_EQ(loot->count(), 2u);
    EXPECT_EQ(loot->dictAt(1)->intForKey("notCollect"), 20);
}

TEST_F(RewardLists, NamedTotalsAreShownAsGains) {
    data()->resourceInfo.setAmount(ResourceType::Stone, 4200);
    const Array* pairs = GCMRewardController::getInstance()->retReward(rowOf({{"stone", 5000}}));
    EXPECT_EQ(pairs->stringAt(0), "stone");
    // The answer names the new total, so the gain is 5000 - 4200 = 800.
    EXPECT_EQ(pairs->intAt(1), 800);
    EXPECT_EQ(data()->resourceInfo.amount(ResourceType::Stone), 5000);
}

TEST_F(RewardLists, ItemsFlyInRowsAndAMissingTotalTakesNothingAway) {
    const int gold = data()->playerInfo.gold;
    const Node* level = scenes()->getCurrentLayerByLevel(4);
    // This row has a value but no total, and gold must not drop to zero for lack of one.
    GCMRewardController::getInstance()->retReward2(list({rowOf({{"type", 5}, {"value", 5}})}), false);
    EXPECT_EQ(data()->playerInfo.gold, gold);
    GCMRewardController::getInstance()->retReward2(list({items(8, 1), items(9, 1), items(10, 1), items(11, 1), items(12, 1)}), true);
    EXPECT_EQ(held(), 12);
    seconds(1);
    std::vector<Point> places;
    for (const Node* node : level->getChildren()) places.push_back(node->getPosition() - Point(320, 426));
    // Four icons share a row, 90 apart and centred on x = 320, so the first is at -1.5 * 90 =
    // -135. The fifth is centred alone in a row 90 lower.
    EXPECT_EQ(places, (std::vector<Point>{{-135, 90}, {-45, 90}, {45, 90}, {135, 90}, {0, 0}}));
    seconds(1.2f);
    EXPECT_EQ(level->getChildrenCount(), 0u);
}

TEST_F(RewardLists, AShownGiftIsClaimedUntilItIsGranted) {
    ASSERT_TRUE(ViewTable::open("GCMRewardView"));
    frames();
    const Ref<PopupBaseView> page = popups()->getCurrentPopupView();
    const auto& gifts = GCMRewardController::getInstance()->gifts;
    tap(Point(520, 257));
    // The order matters: no answer and an error must leave both gifts in place, and the grant,
    // which removes one, has to come last.
    for (const Ref<Dictionary>& answer : {Ref<Dictionary>(), Ref(rowOf({{"errorCode", "1"}})), Ref(rowOf({{"wood", 9000}}))}) {
        std::string claimed;
        NetController::shared()->setAnswerer([&](const std::string&, Dictionary* params) {
            claimed = params->stringForKey("actId");
            return answer.get();
        });
        tap(Point(320, 257));
        frames(2);
        const bool isGranted = answer && answer->has("wood");
        EXPECT_EQ(claimed, "2");
        EXPECT_EQ(gifts.size(), isGranted ? 1u : 2u);
        EXPECT_EQ(popups()->getCurrentPopupView() != page, isGranted) << "a page shows the granted reward";
    }
    // The answerer refers to variables of the loop that no longer exist, so it must be removed
    // before another request.
    NetController::shared()->setAnswerer(nullptr);
    EXPECT_EQ(gifts[0].actId, "1");
}

}
}

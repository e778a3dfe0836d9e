/*
 * Collects quest rewards, exchanges chat lines and reads the ranking against the test server. The
 * fixture logs in and waits until the first chat lines have come, so that the tests start from a
 * known list. Answers come later than the calls, so each test sends a request and then waits with
 * `eventually` until the client's data shows the effect.
 */
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/net/request/kingdom.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

// The log-in brings the newest 20 of the 45 stored lines, and the other 25 come when they are
// asked for.
constexpr std::size_t pastLines = 45, heardAtOnce = 20;

/// Fixture that logs in and waits for the first chat lines.
struct TalkAndRewards : GameStage {
    void SetUp() override {
        ASSERT_TRUE(logIn());
        ASSERT_TRUE(eventually([this] { return chat->countryChats.size() == heardAtOnce; }));
    }
    GlobalData* data = GlobalData::shared();
    ChatController* chat = ChatController::getInstance();
    QuestController* quests = QuestController::getInstance();
};

TEST_F(TalkAndRewards, AQuestIsCollectedAndAnotherFollows) {
    ASSERT_EQ(quests->currentQuests.count("2200201"), 1u);
    EXPECT_EQ(quests->currentQuests["2200201"]->state, QuestInfo::Completed);
    ASSERT_TRUE(quests->getRecommendQuest(false));
    const std::string first = quests->getRecommendQuest(false)->id;

    const int wood = data->resourceInfo.wood;
    quests->getReward("2200201");
    ASSERT_TRUE(eventually([this] { return !quests->currentQuests.count("2200201"); }));
    EXPECT_EQ(data->resourceInfo.wood, wood + 3000);
    EXPECT_EQ(player().resources[0], data->resourceInfo.wood);
    // This quest is not completed. The client must stop waiting for its reward and go on
    // recommending it.
    quests->getReward(first);
    EXPECT_TRUE(eventually([this] { return !quests->isGettingReward(); }));
    EXPECT_EQ(quests->getRecommendQuest(false)->id, first) << "the quest is not completed yet";
}

TEST_F(TalkAndRewards, ASentLineReturnsAndOlderOnesJoin) {
    chat->sendCountryChat("Hello there", ChatInfo::Country, ChatInfo::Ordinary);
    ASSERT_TRUE(eventually([this] { return chat->countryChats.back().msg == "Hello there"; }));
    EXPECT_EQ(chat->countryChats.back().name, data->playerInfo.name);
    // The reply must be in before the loop below, which takes growth of the list for older lines.
    ASSERT_TRUE(eventually([this] { return !chat->countryChats.back().isOwn(); })) << "a neighbour replies";
    const int before = chat->countryChats.front().time;
    int pages = 0;
    while (chat->sendRequestChat(ChatInfo::Country)) {
        const std::size_t held = chat->countryChats.size();
        ASSERT_TRUE(eventually([&] { return chat->countryChats.size() > held; })) << ++pages;
    }
    // The two extra lines are the sent one and the reply, which makes 47.
    EXPECT_EQ(chat->countryChats.size(), pastLines + 2) << "each line is stored once";
    // The 25 older lines were put in front, so the line that was first is now at index 45 - 20 =
    // 25.
    EXPECT_EQ(chat->countryChats[pastLines - heardAtOnce].time, before);
}

TEST_F(TalkAndRewards, TheRankingHasThePlayersPlace) {
    request::ranking(request::Ranking::PlayersByPower);
    ASSERT_TRUE(eventually([this] { return !data->playerRankList.empty(); }));
    // Places count from 1, so the player's row is at place - 1.
    const int place = data->selfPlayerRank;
    ASSERT_GT(place, 0);
    const auto listed = static_cast<std::size_t>(place) <= data->playerRankList.size();
    // The ranking lists only the strongest players. A player who is not listed must not be stronger than the last listed one.
    if (listed)
        EXPECT_EQ(data->playerRankList[static_cast<std::size_t>(place - 1)]->name, data->playerInfo.name);
    else
        EXPECT_GE(data->playerRankList.back()->power, data->playerInfo.getTotalPower());
    EXPECT_GE(data->playerRankList[0]->power, data->playerRankList[1]->power);
}

}
}

// Every field of a reply is optional. If the server leaves a field out, the client must keep its value, not set it to 0.

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/lord.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

using SparseAnswers = GameStage;

// Each case names a request and the reply field to drop, sends the request and then checks the
// client's value. The cases share one login and run in order, so changes made by one remain for
// the next.
TEST_F(SparseAnswers, KeepTheKnownValues) {
    constexpr int wood = 200301, farm = 413000100;
    ASSERT_TRUE(logIn());
    settle();
    ToolController* items = ToolController::getInstance();
    const int held = toolInfo(wood).getCNT();
    // More than 3 must be held so that the expected rest is not 0. With 5, for example, 2 must
    // remain, which differs from a count reset to 0.
    ASSERT_GT(held, 3);
    const std::string name = data()->playerInfo.name;
    // This value is set only in the client, so a profile reply that resets or overwrites it is
    // noticed.
    data()->playerInfo.battleWin = 7;
    const auto askForProfile = [] {
        request::profile(data()->playerInfo.uid,
                         Outcome().granted([](Object* profile) { data()->playerInfo.updateInfo(dynamic_cast<Dictionary*>(profile)); }));
    };
    const struct {
        const char *request, *field;
        int operation;
        std::function<void()> ask;
        std::function<bool()> isRight;
    } cases[] = {
        {"DceUseItem", "item", 0, [&] { items->useTool(wood, 3); }, [&] { return toolInfo(wood).getCNT() == held - 3; }},
        {"DceBaseModify", "building", op::city::Boost, [&] { buildings()->boostOutput(farm, 0); },
         [&] { return buildings()->getFunbuildById(farm).effectTime > now(); }},
        {"DcePlayerModify", "nickName", op::player::Rename, [&] { request::rename("Robin", 500); },
         [&] { return data()->playerInfo.name == name; }},
        {"DceGetUserInfo", "lord", 0, askForProfile, [&] { return data()->playerInfo.battleWin == 7; }},
        {"DceGetUserInfo", "region", 0, askForProfile, [&] { return data()->playerInfo.isInSelfServer(); }},
    };
    for (const auto& each : cases) {
        // This must come before the request, because it affects the next matching reply. In the
        // rename case, the old name must therefore stay although a new one was requested.
        servers.game().leaveOutNext(each.request, each.field, each.operation);
        each.ask();
        settle();
        EXPECT_TRUE(each.isRight()) << each.request << " without " << each.field;
    }
}

}
}

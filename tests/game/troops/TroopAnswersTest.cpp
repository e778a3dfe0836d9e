/*
 * Passes answers and pushes, written as protobuf text, straight to the receivers and checks what
 * they make of the troop numbers and the power. The fixture fills the shared game data with a
 * small army whose numbers agree with each other. Its fields refer to the entries in that data, so
 * a change made by a receiver can be read at once. No request goes out for the answers that are
 * tested here.
 */
#include <google/protobuf/text_format.h>

#include "Classes/Ext/LocalController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "Classes/receive/troops/SysUserDataReceive.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "DseBaseModify.pb.h"
#include "DseSynUserData.pb.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

struct TroopAnswers : GameStage {
    // The power matches the counts: 100 soldiers at 2 give 200, and 5 traps at 3 give 15. A
    // receiver that adds differences therefore ends at the same figure as one that counts anew.
    TroopAnswers() {
        soldiers.armyId = "107000";
        soldiers.isArmy = true;
        soldiers.free = 100;
        soldiers.power = 2;
        wounded.armyId = "107000";
        wounded.dead = 30;
        traps.free = 5;
        traps.power = 3;
        data->playerInfo.armyPower = 200;
        data->playerInfo.fortPower = 15;
    }
    void answer(const std::string& text) {
        DseBaseModify reply;
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &reply));
        BaseModifyReceive::handleResponse(reply, -1);
    }
    /// Returns the free soldiers, the waiting wounded, those in healing, the soldiers' power, the free traps and the traps' power.
    std::vector<int> numbers() const {
        return {soldiers.free, wounded.dead,
                wounded.heal,  static_cast<int>(data->playerInfo.armyPower),
                traps.free,    static_cast<int>(data->playerInfo.fortPower)};
    }

    // Members are initialized in the order of their declaration, so `data` has to stay above the
    // references that use it.
    GlobalData* data = GlobalData::shared();
    ArmyInfo& soldiers = data->armyList["107000"];
    TreatInfo& wounded = data->treatList["107000"];
    ArmyInfo& traps = data->fortList["107900"];
};

// The rows build on each other: each expected list is also the start for the next answer. Power
// follows the free soldiers alone, so 150 give 300, while a change of the wounded leaves it as it
// is.
TEST_F(TroopAnswers, ChangeNumbersAndPowerTogether) {
    const struct {
        // A refused answer and one for an unknown kind change nothing. When a healing starts,
        // `hurt` may or may not include those being healed. With 25 wounded before, `hurt: 5 cure:
        // 20` is already reduced and stays 5; with 4 before, `hurt: 4 cure: 3` still includes the
        // three, so 1 remains. An answer without `cure` leaves nobody in healing.
        const char* answer;
        std::vector<int> numbers;
    } cases[] = {
        {"type: 4 ret: 0 armyType: 107000 army { free: 150 }", {150, 30, 0, 300, 5, 15}},
        {"type: 5 ret: 0 armyType: 107000 army { free: 140 }", {140, 30, 0, 280, 5, 15}},
        {"type: 5 ret: 111 armyType: 107000 army { free: 1 }", {140, 30, 0, 280, 5, 15}},
        {"type: 5 ret: 0 armyType: 4 army { free: 1 }", {140, 30, 0, 280, 5, 15}},
        {"type: 6 ret: 0 army { id: 107000 hurt: 25 }", {140, 25, 0, 280, 5, 15}},
        {"type: 51 ret: 0 cureArmy { id: 107000 free: 140 hurt: 5 cure: 20 }", {140, 5, 20, 280, 5, 15}},
        {"type: 53 ret: 0 cureArmy { id: 107000 free: 160 hurt: 5 cure: 0 }", {160, 5, 0, 320, 5, 15}},
        {"type: 52 ret: 0 cureArmy { id: 107000 free: 161 hurt: 4 }", {161, 4, 0, 322, 5, 15}},
        {"type: 51 ret: 0 cureArmy { id: 107000 free: 161 hurt: 4 cure: 3 }", {161, 1, 3, 322, 5, 15}},
        {"type: 33 ret: 0 queue { id: 9 type: 6 } cureArmy { id: 107000 free: 161 hurt: 1 cure: 3 }", {161, 1, 3, 322, 5, 15}},
        {"type: 34 ret: 0 queue { id: 9 type: 6 } cureArmy { id: 107000 free: 164 hurt: 1 }", {164, 1, 0, 328, 5, 15}},
        {"type: 63 ret: 0 armyType: 107900 wall { count: 7 }", {164, 1, 0, 328, 7, 21}},
        {"type: 64 ret: 0 armyType: 107900 wall { count: 0 }", {164, 1, 0, 328, 0, 0}},
    };
    for (const auto& each : cases) {
        answer(each.answer);
        EXPECT_EQ(numbers(), each.numbers) << each.answer;
    }
}

TEST_F(TroopAnswers, ABatchCountsOnceWhenAPushOvertakesItsAnswer) {
    // The full pushes name this player; the first one carries power alone.
    data->playerInfo.uid = "me";
    // The constructor leaves the traps without an id, and the pushes refer to them by it.
    traps.armyId = "107900";
    // The first two pushes still show the state before the batches: 200 + 15 = 215. The last one
    // already includes them: 300 + 21 = 321. In each case 50 soldiers and 2 traps may be added
    // once.
    for (const char* overtaking :
         {"type: 1 power: 215 armyPower: 200",
          "type: 2 userID: 'me' power: 215 armyPower: 200 army { id: 107000 free: 100 } wall { id: 107900 count: 5 }",
          "type: 2 userID: 'me' power: 321 armyPower: 300 army { id: 107000 free: 150 } wall { id: 107900 count: 7 }"}) {
        soldiers.free = 100;
        soldiers.train = 50;
        traps.free = 5;
        traps.train = 2;
        data->playerInfo.armyPower = 200;
        data->playerInfo.fortPower = 15;
        // Called while `train` still holds the batch and before the push, so that the push meets
        // power that is already ahead of the server's.
        armies()->advancePower(soldiers);
        armies()->advancePower(traps);
        DseSynUserData news;
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(overtaking, &news));
        SysUserDataReceive::handleResponse(news, -1);
        answer("type: 4 ret: 0 armyType: 107000 army { free: 150 }");
        answer("type: 63 ret: 0 armyType: 107900 wall { count: 7 }");
        EXPECT_EQ(numbers(), (std::vector<int>{150, 30, 0, 300, 7, 21})) << overtaking;
    }
}

TEST_F(TroopAnswers, ARefusedHealingIsReportedOnce) {
    PopupViewController* popups = PopupViewController::getInstance();
    for (const std::string type : {"6", "22", "51", "52", "53"})
        for (const std::string code : {"111", "220172"}) {
            // The answer holds nothing but its type and the refusal, so the message has to come
            // from the code alone.
            answer("type: " + type + " ret: " + code);
            frames(2);
            const auto* notice = dynamic_cast<YesNoDialog*>(popups->getCurrentPopupView());
            ASSERT_TRUE(notice) << type << " " << code;
            EXPECT_EQ(notice->getMessage(), lang(code));
            EXPECT_EQ(popups->getCurrViewCount(), 1) << type << " " << code;
            // Without this the next answer's notice would be counted together with this one.
            popups->removeAllPopupView();
        }
}

TEST_F(TroopAnswers, StartBatchesInTheirQueues) {
    answer(
        "type: 1 ret: 0 armyType: 107000 army { id: 107000 train: 50 updatetime: 900 } queue { id: 20101 type: 1 itemID: 107000 updateTM: "
        "900 }");
    EXPECT_EQ(soldiers.train, 50);
    EXPECT_EQ(soldiers.finishTime, 900);
    // The key is the `itemID` of the queue followed by 01.
    EXPECT_EQ(QueueController::find(20101)->key, "10700001");
    answer("type: 61 ret: 0 armyType: 107900 army { train: 8 updatetime: 800 }");
    EXPECT_EQ(std::pair(traps.train, traps.finishTime), std::pair(8, 800));
    // For a healing, `endTM` is the end of the job. It belongs in `updateTime`; in `endTime` it
    // would make the queue look rented.
    answer("type: 51 ret: 0 queue { id: 20106 type: 6 itemID: 1 endTM: 700 } cureArmy { id: 107000 free: 100 hurt: 10 cure: 20 }");
    EXPECT_EQ(armies()->getTreatFinishTime(), 700);
    EXPECT_EQ(QueueController::find(20106)->updateTime, 700);
    EXPECT_EQ(QueueController::find(20106)->endTime, 0) << "the queue is not rented";
    EXPECT_EQ(wounded.heal, 20);
    // The controller keeps this time outside the fixture, so it is put back here.
    armies()->setTreatFinishTime(0);
}

}
}

/*
 * Feeds hand-made rows and words to the alliance records and compares the parsed fields and
 * sentences with fixed expectations. The record cases use GameStage, while the widget case uses
 * PlayStage, because it enters the city before it creates any nodes. Most cases are tables whose
 * entries hold input and expected result side by side, so a new rule usually needs only a new
 * entry. The read marks of wars are the exception: they live in the manager and on the device, so
 * their steps depend on order.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceEventInfo.h"
#include "Classes/model/alliance/AllianceFightInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

using AllianceRecords = GameStage;
using AllianceWidgets = PlayStage;

// The power arrives as text and must fit 32 unsigned bits. The fraction is cut (12345.9 gives
// 12345), negative values become 0, 3000000000 survives although it is too large for a signed int,
// and anything larger stops at 4294967295.
TEST_F(AllianceRecords, PowerIsClampedToItsRange) {
    for (const auto& [text, power] : {std::pair{"12345.9", 12345u}, {"-4", 0u}, {"3000000000", 3000000000u}, {"99000000000", 4294967295u}})
        EXPECT_EQ(AllianceInfo::create(rowOf({{"fightpower", text}}))->fightpower, power) << text;
}

// The kind selects the sentence and also the meaning of each word's position: kind 1 finds the
// name in the second word, kinds 9 and 10 in the first. Missing words or an unmatched building
// leave gaps in the sentence instead of failing, and kinds 7 and 12 give no text.
TEST_F(AllianceRecords, EventsDescribeThemselves) {
    const struct {
        int kind;
        std::vector<std::string> words;
        std::string text;
    } cases[] = {{1, {"A", "Ann", "3", "4", "FOE", "Bo"}, "Ann's city at 3,4 was attacked by (FOE)Bo."},
                 {1, {"A", "Ann", "3", "4", "", "Bo"}, "Ann's city at 3,4 was attacked by Bo."},
                 {0, {"A", "Ann"}, " was attacked by  while gathering at the  ()."},
                 {3, {"A", "Ann"}, "Ann has joined the alliance."},
                 {9, {"Ann", "18", "2"}, "Ann has started building Iron Mine."},
                 {10, {"Ann", "20", "5"}, "Ann has completed Tower 5."},
                 {10, {"Ann", "14", "6"}, "Ann has completed ."},
                 {7, {"Ann", "1"}, ""},
                 {12, {}, ""}};
    for (const auto& each : cases) {
        Array* words = Array::create();
        for (const std::string& word : each.words) words->addObject(String::create(word));
        AllianceEventInfo* event = AllianceEventInfo::create();
        event->parse(rowOf({{"ct", "70.5"}, {"t", each.kind}, {"p", words}}));
        EXPECT_EQ(event->getContent(), each.text);
        // Only the attack sentence of kind 1 carries coordinates here, so y is its fourth word, 4,
        // and stays 0 for the other kinds.
        EXPECT_EQ(event->y, each.kind == 1 ? 4 : 0);
        EXPECT_EQ(event->time, 70);
    }
}

// The side alone separates Attack from Attacked, and a teamId turns a defence into RalliedAgainst.
// A monsterCount outweighs mySide: with mySide 1, one monster still gives Attacked and four give
// RalliedAgainst.
TEST_F(AllianceRecords, TheAnswersRowDecidesTheKindOfAWar) {
    using War = AllianceTeamInfo;
    const std::pair<Dictionary*, int> cases[] = {{rowOf({{"mySide", 1}}), War::Attack},
                                                 {rowOf({{"mySide", 0}}), War::Attacked},
                                                 {rowOf({{"mySide", 0}, {"teamId", 77}}), War::RalliedAgainst},
                                                 {rowOf({{"mySide", 1}, {"monsterCount", 1}}), War::Attacked},
                                                 {rowOf({{"mySide", 1}, {"monsterCount", 4}}), War::RalliedAgainst}};
    for (const auto& [row, kind] : cases) {
        War* war = War::create();
        war->parseInfo(row);
        EXPECT_EQ(war->battleType, kind);
    }
}

// When neither tag equals the current one, the side that has a tag counts as the own side. So OLD
// against an empty tag is an attack, and an empty tag against OLD is a defence.
TEST_F(AllianceRecords, AnOldTagStillIdentifiesTheOwnSide) {
    ownAlliance().abbr = "OWN";
    const struct {
        const char *attacker, *defender;
        bool isAttack;
    } cases[] = {{"OWN", "FOE", true}, {"FOE", "OWN", false}, {"OWN", "", true}, {"", "OWN", false}, {"OLD", "", true}, {"", "OLD", false}};
    for (const auto& each : cases) {
        AllianceFightInfo fight;
        fight.parseInfo(rowOf({{"attackAlliance", each.attacker}, {"defenceAlliance", each.defender}}));
        EXPECT_EQ(fight.selfIsAtt, each.isAttack) << each.attacker << " against " << each.defender;
    }
}

// The ranks run from -1 to 6 to include values outside the valid range. Of 101 marked wars only
// the newest hundred are kept, so march 1 drops out while 2 and 101 remain.
TEST_F(AllianceRecords, RightsNeedARankAndTheDeviceRemembersAHundredWars) {
    AllianceManager* manager = alliances();
    for (int rank = -1; rank <= 6; ++rank) EXPECT_EQ(manager->checkRight(RIGHT_KICK, rank), rank == 4 || rank == 5) << rank;
    for (int march = 1; march <= 101; ++march) manager->refreshAliWarReadVec(march);
    manager->restoreAliWarReadVec();
    // Purging forces the next alliances() call to build its marks from what the device stored.
    // Without it, the check would only prove that the old manager still remembers them.
    AllianceManager::purgeData();
    for (const int march : {1, 2, 101}) EXPECT_EQ(alliances()->ifReadByWarReadId(march), march != 1);

    // The exchange keeps the first uid for the way back. Each change of uid is followed by a
    // purge, so that marks in memory cannot answer for the wrong lord. The final check shows that
    // the second lord did not wipe the first one's marks.
    const std::string firstLord = std::exchange(data()->playerInfo.uid, "another");
    AllianceManager::purgeData();
    EXPECT_FALSE(alliances()->ifReadByWarReadId(2)) << "another lord on this device has not seen the wars";
    data()->playerInfo.uid = firstLord;
    AllianceManager::purgeData();
    EXPECT_TRUE(alliances()->ifReadByWarReadId(2));
}

TEST_F(AllianceWidgets, FlagsCarryTheirEffectsAndBubblesFitTheirText) {
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(AllianceFlagPar::create("Allance_flay.png")->getChildren().size(), 1u);
    EXPECT_EQ(AllianceFlagPar::create("Cure.png")->getChildren().size(), 3u);
    AllianceFlagPar* knight = AllianceFlagPar::create("Knight.png");
    knight->setFlagToTop();
    // The effects node is expected to be the last child added, so children added after it would
    // break this lookup.
    const Node* effects = knight->getChildren().back();
    EXPECT_EQ(effects->getChildren().size(), 11u);
    EXPECT_EQ(effects->getPositionY(), knight->getContentSize().height / 2);

    AllianceIntroTip* tip = AllianceIntroTip::createAutoAdjust(TIP_BELOW, "", 300, 0);
    EXPECT_EQ(tip->getContentSize().width, 300);
    tip->setText("One");
    const float oneLine = tip->getContentSize().height;
    // The same bubble is reused, so the height of one line has to be read before the longer text
    // replaces it. The text must wrap, growing by more than 20, instead of widening the bubble
    // beyond 315.
    tip->setText("Many more words than a single line of this bubble has room for");
    EXPECT_GT(tip->getContentSize().height, oneLine + 20);
    EXPECT_LE(tip->getContentSize().width, 315);
}

}
}

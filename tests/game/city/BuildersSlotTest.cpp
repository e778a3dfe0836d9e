/*
 * Checks what the builders' slot shows and what a tap on it does, while jobs run, end or are
 * refused. The tests enter the city and wait until the HUD has filled its build node, because the
 * slot is that node's first child. They then change the live queue, building or HUD state, let
 * some frames pass so that the slot can follow, and read its text or tap its position.
 */
#include "Classes/view/hud/BuildQueueCell.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/scene/cropscene/effects/GuideArrow.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "server/worldTime.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

using namespace game;

namespace {

constexpr const char* raiseCastle = "2100101";

/// Fixture for the builders' slot on the HUD, in the real city.
class BuildersSlot : public PlayStage {
protected:
    // An empty build node has no front child, so this may be called only after the wait for
    // children.
    Node* slot() const { return UIComponent::getInstance()->m_buildNode->getChildren().front(); }
    /// Returns all visible text of the slot.
    std::string text() const { return textOf(slot()); }
    // A hidden node hides its whole subtree, and a label's own children are not visited. Each
    // label adds its string and a space, hence "00:05:00 Free " with a space at the end; a result
    // of spaces alone becomes empty.
    static std::string textOf(const Node* node) {
        if (!node->isVisible()) return "";
        auto* label = dynamic_cast<const CCLabelZD*>(node);
        std::string text = label ? label->getString() + " " : "";
        if (!label)
            for (const Node* child : node->getChildren()) text += textOf(child);
        return text.find_first_not_of(' ') == std::string::npos ? "" : text;
    }
    // Returns the live queue, not a copy, so a test can set its times without a command to the
    // server.
    static QueueInfo& queue() { return *QueueController::find(QueueController::builders); }
};

TEST_F(BuildersSlot, ShowsTheJobAndOffersItsFreeEnd) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UIComponent::getInstance()->m_buildNode->getChildrenCount() > 0; }));
    EXPECT_EQ(text(), "Idle ");

    const int now = GlobalData::shared()->getWorldTime();
    queue().key = std::to_string(FUN_BUILD_CASTLE_ID);
    queue().startTime = now - 400;
    queue().updateTime = now + 3600;
    // The free end is offered from exactly 300 seconds before the finish: at 301 left the slot
    // shows only the time, at 300 it adds Free.
    GlobalData::shared()->buildingFreeTime = 300;
    frames(2);
    EXPECT_EQ(text(), "01:00:00 ");
    queue().updateTime = now + 301;
    frames();
    EXPECT_EQ(text(), "00:05:01 ");
    queue().updateTime = now + 300;
    frames();
    EXPECT_EQ(text(), "00:05:00 Free ");
    queue().updateTime = now + 301;
    frames();
    EXPECT_EQ(text(), "00:05:01 ") << "a refused speed-up leaves the time unchanged";
    queue().updateTime = now;
    frames();
    EXPECT_EQ(text(), "Idle ");
}

TEST_F(BuildersSlot, ATapOnTheSlotDoesNotEndADemolition) {
    constexpr int farm = 413000107;
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UIComponent::getInstance()->m_buildNode->getChildrenCount() > 0; }));
    ASSERT_TRUE(FunBuildController::getInstance()->startDestroyBuild(farm));
    settle();
    // This limit is far above the remaining time of the job, so the missing Free below is due to
    // the demolition and not to the time.
    GlobalData::shared()->buildingFreeTime = 100000;
    // Tap the slot early, while the city's first camera move is still running: this must not displace the ring of buttons.
    frames(2);
    EXPECT_EQ(text().find("Free"), std::string::npos);
    tap(slot()->convertToWorldSpace(Point()));
    seconds(1);
    settle();
    EXPECT_EQ(FunBuildController::getInstance()->getFunbuildById(farm).state, BUILD_STATE_DESTROY);
    auto* ring = findShown<FunBuildBtnsView>(scene());
    ASSERT_TRUE(ring);
    for (const Button* button : allShown<Button>(ring)) {
        const Point place = middleOf(button);
        EXPECT_TRUE(place.x > 40 && place.x < 600 && place.y > 200 && place.y < 800) << place.x << ", " << place.y;
    }

    // While a building is being moved, the tap has a different effect from the one above: it ends
    // the move.
    FunBuildController::getInstance()->OpenMoveBuild();
    tap(slot()->convertToWorldSpace(Point()));
    EXPECT_FALSE(FunBuildController::getInstance()->isMoving) << "a tap on the slot cancels the moving of a building";
}

TEST_F(BuildersSlot, RingOfTheCastleOpensAboveTheQuestLine) {
    // The label is measured at its middle, so half of its plate is added to the top of the quest
    // line: the middle must lie above 184 + 18 = 202.
    constexpr float questLineTop = 184, halfPlate = 18;
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UIComponent::getInstance()->m_buildNode->getChildrenCount() > 0; }));
    ASSERT_TRUE(FunBuildController::getInstance()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
    settle();
    // With no free time the tap cannot end the upgrade at once, so it opens the castle's ring
    // instead.
    GlobalData::shared()->buildingFreeTime = 0;
    seconds(2);
    tap(slot()->convertToWorldSpace(Point()));
    seconds(1);
    auto* ring = findShown<FunBuildBtnsView>(scene());
    ASSERT_TRUE(ring);
    const std::string name = lang(FunBuildController::getInstance()->getFunbuildById(FUN_BUILD_CASTLE_ID).name);
    const Node* label = findText(ring, name);
    ASSERT_TRUE(label);
    EXPECT_GT(middleOf(label).y, questLineTop + halfPlate);
}

TEST_F(BuildersSlot, FreeBuildersAreNotLedToABusyBuilding) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UIComponent::getInstance()->m_buildNode->getChildrenCount() > 0; }));
    Array* open = Array::create();
    open->addObject(rowOf({{"id", raiseCastle}, {"state", 1}}));
    quests()->initQuest(open);
    FunBuildInfo& castle = FunBuildController::getInstance()->getFunbuildById(FUN_BUILD_CASTLE_ID);
    castle.updateTime = GlobalData::shared()->getWorldTime() + 3600;
    // The busy state comes first because its check needs a scene without arrows, and the second
    // pass brings one up. The queue is left alone, so only the castle's state differs between the
    // passes.
    for (const int state : {BUILD_STATE_UPGRADING, BUILD_STATE_NORMAL}) {
        castle.state = state;
        tap(slot()->convertToWorldSpace(Point()));
        seconds(1);
        EXPECT_EQ(allShown<GuideArrow>(scene()).empty(), state == BUILD_STATE_UPGRADING);
    }
}

TEST_F(BuildersSlot, NewBuildersShowInTheCityOnly) {
    ASSERT_TRUE(enterCity());
    UIComponent* hud = UIComponent::getInstance();
    ASSERT_TRUE(eventually([hud] { return hud->m_buildNode->getChildrenCount() > 0; }));
    const std::size_t teams = hud->m_buildNode->getChildrenCount();
    hud->updateBuildState(false);
    // With the slots switched off for the world map, a request to show the second queue must not
    // bring them back.
    hud->openShowBuildQueue2();
    EXPECT_EQ(hud->m_buildNode->getChildrenCount(), 0u) << "on the world map, the marches use this place";
    hud->updateBuildState(true);
    EXPECT_EQ(hud->m_buildNode->getChildrenCount(), teams);
}

TEST_F(BuildersSlot, TheHudCoversNoButtonOfARing) {
    constexpr int farm = 413000102;
    // The second team's term is set on the server before the city is entered, so that the HUD
    // starts with two slots and both can be tested against the rings.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& player) {
        player.queues[QueueController::secondBuilders].set_endtm(server::worldTime() + 3600);
    });
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UIComponent::getInstance()->m_buildNode->getChildrenCount() == 2; }));
    // A field with a full store shows a badge, which needs more room than the ring.
    FunBuildController::getInstance()->startGetFunBuildProduct(farm);
    seconds(2);
    ImperialScene& city = *ImperialScene::current();
    const std::vector<FunBuild*> buildings = allShown<FunBuild>(scene());
    for (const auto& [id, buttons] : {std::pair(farm, 5u), {FUN_BUILD_CASTLE_ID, 4u}}) {
        // The capture is written id = id because a structured binding cannot be captured by its
        // plain name before C++20.
        const FunBuild* node = *std::find_if(buildings.begin(), buildings.end(), [id = id](FunBuild* each) { return each->getId() == id; });
        for (const Point at : {Point(60, 740), Point(350, 740), Point(600, 740), Point(230, 560), Point(230, 400)}) {
            city.onMoveToPosDir(node->getOrigin().x, node->getOrigin().y, at.x, at.y, 0);
            city.showBuildBtns(id);
            seconds(1);
            const std::vector<Button*> ring = allShown<Button>(allShown<FunBuildBtnsView>(scene()).front());
            EXPECT_EQ(ring.size(), buttons);
            for (const Button* button : ring) {
                // A HUD part that accepts a touch at the middle of a ring button would take the
                // tap from it. The check covers both buildings at five places each, ten rings in
                // all.
                Touch touch(0, middleOf(button));
                for (BuildQueueCell* team : allShown<BuildQueueCell>(scene()))
                    EXPECT_FALSE(team->ccTouchBegan(&touch)) << id << " " << at.x;
                EXPECT_FALSE(isTouchInside(hud()->m_activityEntryNode, &touch)) << id << " " << at.x;
            }
        }
    }
}

TEST_F(BuildersSlot, RentedTeamThatHasLeftIsHiredAgain) {
    ASSERT_TRUE(enterCity());
    ASSERT_TRUE(eventually([] { return UIComponent::getInstance()->m_buildNode->getChildrenCount() > 0; }));
    // endTime limits the hire of the team, unlike updateTime, which ends its job. Set to now, it
    // makes the team leave, and the tap brings up a dialog; an hour more makes the slot idle
    // again.
    queue().endTime = GlobalData::shared()->getWorldTime();
    frames(2);
    EXPECT_NE(text(), "Idle ");
    tap(slot()->convertToWorldSpace(Point()));
    frames(2);
    EXPECT_TRUE(dialog());
    queue().endTime += 3600;
    frames(2);
    EXPECT_EQ(text(), "Idle ");
}

}

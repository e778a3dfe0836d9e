/*
 * The tests request scene switches from SceneController and check the current scene, waiting
 * popups and the back key. The fixture registers empty layers and enters the loading scene, where
 * each test starts. From there a switch to the city takes effect within the call, while one from
 * city to world stays pending until time passes, so the tests let frames or seconds run before
 * they check the result.
 */
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

/// Fixture that registers empty scenes in place of the real ones.
class Scenes : public SceneStage {
protected:
    Scenes() {
        for (int id : {SCENE_ID_LOADING, SCENE_ID_CITY, SCENE_ID_WORLD, SCENE_ID_TUTORIAL_SIEGE})
            SceneController::registerScene(id, [](int) { return Layer::create(); });
        scenes()->gotoLoading();
    }
    SceneController* scenes() const { return SceneController::getInstance(); }
    int current() const { return scenes()->getCurrentSceneId(); }
    void back() {
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        frames();
    }
};

TEST_F(Scenes, OnlySwitchesAfterLoadingShowClouds) {
    scenes()->gotoSceneById(SCENE_ID_CITY);
    EXPECT_EQ(current(), SCENE_ID_CITY);
    frames();
    scenes()->gotoSceneById(SCENE_ID_WORLD);
    EXPECT_EQ(current(), SCENE_ID_CITY);
    // Request another switch while the clouds of the first one close.
    frames(2);
    // Half a second later the world is current, so this request did not replace the pending
    // switch.
    scenes()->gotoSceneById(SCENE_ID_LOADING);
    seconds(0.5f);
    EXPECT_EQ(current(), SCENE_ID_WORLD);
    seconds(1);
    // The transition must leave nothing behind: normal scale, a single layer on level 0 and no
    // extra child in the scene.
    EXPECT_EQ(scenes()->findLayerByLevel(0)->getScale(), 1);
    EXPECT_EQ(scenes()->getNodeByLevel(0)->getChildrenCount(), 1u);
    EXPECT_EQ(scene()->getChildrenCount(), SceneContainer::aboveAll + 1u);
}

TEST_F(Scenes, AutomaticViewsWaitForTheNewScene) {
    scenes()->gotoSceneById(SCENE_ID_CITY);
    frames();
    scenes()->gotoSceneById(SCENE_ID_WORLD);
    frames(2);
    const Ref<PopupBaseView> view = PopupBaseView::create();
    // A view pushed during a pending switch is refused for now but kept, and appears once the
    // world is current.
    EXPECT_FALSE(popups()->pushPop(view));
    ASSERT_EQ(current(), SCENE_ID_CITY);
    seconds(2);
    EXPECT_EQ(current(), SCENE_ID_WORLD);
    EXPECT_EQ(popups()->getCurrentPopupView(), view);
}

TEST_F(Scenes, UnknownSceneIdsChangeNothing) {
    scenes()->gotoSceneById(SCENE_ID_CITY);
    frames();
    // Comparing the layer itself, not just the scene id, would also reveal a reload of the city.
    Layer* city = scenes()->findLayerByLevel(0);
    for (int id : {1, 3, 5, 6, 9, 12, 40}) scenes()->gotoSceneById(id);
    seconds(1);
    EXPECT_EQ(scenes()->findLayerByLevel(0), city);
}

TEST_F(Scenes, KeyboardIsClosedBeforeASwitch) {
    // The raised scene stands for an open keyboard. The first request only lowers it, so the same
    // request must be repeated to switch.
    scene()->setPositionY(300);
    scenes()->gotoSceneById(SCENE_ID_CITY);
    EXPECT_EQ(scene()->getPositionY(), 0);
    EXPECT_EQ(current(), SCENE_ID_LOADING);
    scenes()->gotoSceneById(SCENE_ID_CITY);
    EXPECT_EQ(current(), SCENE_ID_CITY);
}

TEST_F(Scenes, SceneIdIsReadFromTheTag) {
    // The expected ids are the tags modulo 1000: 2011 gives 11, and 12 stays 12.
    for (auto [tag, id] : {std::pair{2011, 11}, {1001, 1}, {3002, 2}, {12, 12}}) EXPECT_EQ(SceneController::getSceneIdByTag(tag), id);
}

TEST_F(Scenes, BackKeyAsksBeforeQuitting) {
    for (int id : {SCENE_ID_LOADING, SCENE_ID_CITY}) {
        scenes()->gotoSceneById(id);
        back();
        ASSERT_TRUE(dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView()));
        back();
        EXPECT_FALSE(popups()->getCurrentPopupView());
    }
    EXPECT_FALSE(Director::getInstance()->isEnded());
    back();
    // This tap answers the open dialog by screen position, so it depends on the dialog's layout.
    tap(Point(320, 314));
    EXPECT_TRUE(Director::getInstance()->isEnded());
}

TEST_F(Scenes, BackKeyReturnsThroughThePages) {
    Ref<PopupBaseView> first = PopupBaseView::create(), second = PopupBaseView::create(), dialog = PopupBaseView::create();
    popups()->addPopupInView(first);
    popups()->addPopupInView(second);
    popups()->addPopupView(dialog);
    back();
    EXPECT_EQ(popups()->getCurrentPopupView(), second);
    back();
    EXPECT_EQ(popups()->getCurrentPopupView(), first);
    back();
    EXPECT_EQ(popups()->getCurrentPopupView(), nullptr);
}

}
}

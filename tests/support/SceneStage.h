/*
 * Replaces whatever the director was running with a new scene container, without drawing, and
 * discards the popup and scene controllers after each test, so that the next one does not find
 * their popups or levels.
 */
#pragma once

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "tests/support/Stage.h"

/// Fixture with the game's scene and its display levels, all empty.
class SceneStage : public engine::Stage {
protected:
    SceneStage() {
        engine::Director* director = engine::Director::getInstance();
        director->purge();
        director->setDrawingEnabled(false);
        game::CCLoadSprite::loadCommonResource();
        director->runWithScene(game::SceneContainer::create());
    }
    ~SceneStage() override {
        game::PopupViewController::purgeData();
        game::SceneController::purgeData();
    }
};

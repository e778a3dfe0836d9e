#pragma once

// Environment of the benchmarks for a single screen: texts, common images and a scene, without servers and without calls to OpenGL.

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "bench/frames.h"

/// Returns the running scene. The first call loads the texts and common images, and starts a new scene of the class `Stage`.
template <class Stage = engine::Scene>
engine::Scene* bareStage() {
    engine::Director* director = engine::Director::getInstance();
    if (!director->getRunningScene()) {
        game::LocalController::shared();
        game::CCLoadSprite::loadCommonResource();
        director->getRenderer()->setSubmitting(false);
        director->runWithScene(Stage::create());
        runFrame();
    }
    return director->getRunningScene();
}

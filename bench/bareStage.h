#pragma once

// What the benches of a single screen stand on: texts, common pictures and a scene, without servers and without the drawing that
// the graphics side does.

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "bench/frames.h"

/// The running scene; the first call sets it up, as a scene of this class.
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

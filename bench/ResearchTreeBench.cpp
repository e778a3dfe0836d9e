// Measures opening and panning the largest research tree, without the graphics driver. Budget for the main thread: 20 ms to open it, 1 ms
// per frame.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"
#include "DseInit.pb.h"
#include "bench/bareStage.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

constexpr int armyTab = 2, firstOfArmy = 730100, logInSteps = 49;

void logIn() {
    if (Director::getInstance()->getRunningScene()) return;
    bareStage<SceneContainer>();
    DseInit state;
    server::samplePlayer(server::LocalServers::uid, server::LocalServers::openId).fillInit(state);
    const Ref<Dictionary> dictionary = InitDataParse::makeDictionary(state);
    for (int step = 0; step < logInSteps; ++step) CCCommonUtils::initOperation(step, dictionary);
}

/// Opens the army tab as a player does, from the first tab. So the first tab's tree is built as well.
ScienceListView* openArmyTree() {
    ScienceListView* view = ScienceListView::create(FunBuildController::getInstance()->getMaxLvBuildByType(FUN_BUILD_COLLEGE));
    PopupViewController::getInstance()->addPopupInView(view);
    view->playClose(armyTab, false);
    runFrame();
    return view;
}

void opening(benchmark::State& bench) {
    logIn();
    for (auto _ : bench) {
        openArmyTree();
        PopupViewController::getInstance()->removeAllPopupView();
    }
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void panning(benchmark::State& bench) {
    constexpr int way = 1400, speed = 20;
    logIn();
    Node* tree = openArmyTree()->getGuideNode("SC2", std::to_string(firstOfArmy))->getParent();
    int offset = 0;
    for (auto _ : bench) {
        offset = (offset + speed) % way;
        tree->setPositionY(static_cast<float>(-offset));
        runFrame();
    }
    PopupViewController::getInstance()->removeAllPopupView();
}
BENCHMARK(panning)->Unit(benchmark::kMillisecond);

}

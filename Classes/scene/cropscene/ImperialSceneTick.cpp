#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/life/CityAir.h"

// The timer that updates the buildings and their nodes once a second.

namespace game {

void ImperialScene::onEnterFrame(float) {
    if (!data()->isInitFinish || !m_isBuilt) return;
    ++m_quietTicks;
    buildings()->advance([this](int id, Turn turn) { showTurn(id, turn); });
    m_air->tick();
}

void ImperialScene::showTurn(int id, Turn turn) {
    switch (turn) {
        case Turn::Nothing: break;
        case Turn::Ordered:
            doCreateBuild(id);
            showBuildBtns(id);
            if (id % 1000 <= lastOfferedPlot) checkTileGlow();
            break;
        case Turn::Built: doOpenBuildEnd(id); [[fallthrough]];
        case Turn::Raised:
            onUpgradeNewBuild(id);
            doResetBuild(id);
            return;
        case Turn::Demolished: flyJianBall(id, 0); return;
        case Turn::Gone:
            clearPlot(id % 1000);
            if (isOffered(id % 1000)) place(id % 1000, id % 1000);
            return;
    }
    refresh(id);
}

void ImperialScene::refresh(int id) {
    const FunBuildInfo& info = data()->buildingList.at(id);
    const bool isAtRest = info.state == BUILD_STATE_NORMAL;
    FunBuild* node = building(id);
    if (node) node->setTime(isAtRest ? 0 : info.updateTime - data()->getWorldTime(), false);
    // After a reconnect, the server may report new buildings and new levels. Create the nodes that are missing, and replace those that show
    // an old level.
    if ((!node || node->isOutgrown()) && info.state != BUILD_STATE_INIT && isPlot(info.pos)) node = place(info.pos, id);
    if (!node) return;
    if (isAtRest || (info.state == BUILD_STATE_UPGRADING && !productOf(info.type))) node->canShowState();
    if (productOf(info.type)) node->checkIncreasedStatus();
}

/// Updates the upgrade arrow of one building, and of the next building in the next call. Updating all at once would take too long.
void ImperialScene::askNextBuilding(float) {
    if (!data()->isInitFinish || m_buildings.empty()) return;
    auto next = m_buildings.upper_bound(m_askedId);
    if (next == m_buildings.end()) next = m_buildings.begin();
    m_askedId = next->first;
    next->second->onUpdateUpIcon();
}

}

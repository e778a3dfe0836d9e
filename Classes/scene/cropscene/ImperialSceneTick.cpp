#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/life/CityAir.h"

// Once a second each building's record moves on to its next state, and its node with it.

namespace game {

namespace {
constexpr int lastOfferedPlot = 17;

FunBuildController* buildings() { return FunBuildController::getInstance(); }

bool isTimed(int state) {
    return state == FUN_BUILD_CREATE || state == FUN_BUILD_UPING || state == FUN_BUILD_CREATE_ASKED || state == FUN_BUILD_DESTROY;
}

/// What a job that has run its time turns into.
int after(int state) {
    return state == FUN_BUILD_UPING ? FUN_BUILD_UPING_END : state == FUN_BUILD_DESTROY ? FUN_BUILD_DESTROY_END : FUN_BUILD_CREATE_END;
}
}

void ImperialScene::onEnterFrame(float) {
    if (!data()->isInitFinish || !m_isBuilt) return;
    ++m_quietTicks;
    // Completing one building may change the list.
    std::vector<int> ids;
    for (const auto& [id, info] : data()->buildingList) ids.push_back(id);
    for (int id : ids)
        if (data()->buildingList.count(id) && !advance(id)) break;
    m_air->tick();
}

bool ImperialScene::advance(int id) {
    FunBuildInfo& info = data()->buildingList[id];
    bool byTime = false;
    if (isTimed(info.state)) {
        const double remaining = info.updateTime - data()->getWorldTime();
        byTime = remaining <= 0;
        if (byTime) {
            if (info.state == FUN_BUILD_CREATE_ASKED) doCreateBuild(id);
            info.state = after(info.state);
        } else if (FunBuild* node = building(id)) {
            node->setTime(remaining, false);
        }
    }
    switch (info.state) {
        case FUN_BUILD_CREATE_ASKED:
            info.state = FUN_BUILD_CREATE;
            doCreateBuild(id);
            showBuildBtns(id);
            if (info.pos <= lastOfferedPlot) checkTileGlow();
            break;
        case FUN_BUILD_CREATE_END:
        case FUN_BUILD_UPING_END: complete(id, info.state == FUN_BUILD_CREATE_END, byTime); return true;
        case FUN_BUILD_CHANGE:
        case FUN_BUILD_CHANGE2:
        case FUN_BUILD_CANCEL: {
            const bool force = info.state != FUN_BUILD_CHANGE;
            info.state = FUN_BUILD_NORMAL;
            if (FunBuild* node = building(id)) node->setTime(0, force);
            break;
        }
        case FUN_BUILD_DESTROY_END:
            if (!buildings()->completeDestroy(id)) {
                buildings()->clearUpBuildingInfo(id);
                return true;
            }
            flyJianBall(id, 0);
            buildings()->startFinish(id);
            removeBuilding(id);
            return false;
        case FUN_BUILD_REMOVE:
        case FUN_BUILD_CANCEL_CREATE: removeBuilding(id); return false;
        default: break;
    }
    // After a lost link the server may tell of buildings that nobody ordered here, and of jobs that have ended.
    FunBuild* node = building(id);
    if ((!node || node->isOutgrown()) && info.state != FUN_BUILD_INIT && isPlot(info.pos)) node = place(info.pos, id);
    if (node) {
        if (info.state == FUN_BUILD_NORMAL) node->setTime(0, false);
        if (info.state == FUN_BUILD_NORMAL || (info.state == FUN_BUILD_UPING && !productOf(info.type))) node->canShowState();
        if (productOf(info.type)) node->checkIncreasedStatus();
    }
    return true;
}

/// Whether an upgrade is possible takes long to find out, so the buildings are asked one by one.
void ImperialScene::askNextBuilding(float) {
    if (!data()->isInitFinish || m_buildings.empty()) return;
    auto next = m_buildings.upper_bound(m_askedId);
    if (next == m_buildings.end()) next = m_buildings.begin();
    m_askedId = next->first;
    next->second->onUpdateUpIcon();
}

void ImperialScene::complete(int id, bool isNew, bool byTime) {
    if (!buildings()->completeUpOrCreate(id, isNew)) return;
    if (isNew) doOpenBuildEnd(id);
    onUpgradeNewBuild(id);
    doResetBuild(id);
    if (byTime) {
        buildings()->startFinish(id);
    } else {
        QueueController::getInstance()->startFinishQueue(QueueController::getInstance()->getQueueQidByKey(std::to_string(id)));
        buildings()->clearUpBuildingInfo(id);
    }
}

void ImperialScene::removeBuilding(int id) {
    const int number = id % 1000;
    data()->buildingList.erase(id);
    clearPlot(number);
    if (isOffered(number)) place(number, number);
}

}

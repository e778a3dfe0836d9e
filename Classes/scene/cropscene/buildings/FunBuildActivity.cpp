#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/BuildCCB.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildState.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"

// How a building shows its present work: scaffold, badge, and animations while its queue is busy.

namespace game {

namespace {
constexpr float longestPurchase = 60;

bool isReady(int queueType) { return queueType > 0 && queues()->getCanRecQidByType(queueType) != QueueController::none; }
}

void FunBuild::canShowState() {
    FunBuildInfo* info = getInfo();
    if (!info) return;
    switch (getType()) {
        case FUN_BUILD_CASTLE: return showFire();
        case FUN_BUILD_EMBASSY: return showHelp();
        case FUN_BUILD_HOSPITAL: return showHealing();
        case FUN_BUILD_FOOD:
        case FUN_BUILD_IRON:
        case FUN_BUILD_WOOD: return showOutPut();
        case FUN_BUILD_WELL: return showPray();
        default:
            if (const int queueType = CCCommonUtils::getQueueTypeByBuildType(getType()); queueType > 0) showWork(queueType);
    }
}

void FunBuild::setWorking(bool working) {
    if (m_workNode) m_workNode->setVisible(working);
    if (getType() == FUN_BUILD_WORKSHOP) showBrewing(working);
    if (getType() == FUN_BUILD_FORGE && working) onShowParticle();
    runTimeline(working ? "FadeIn" : "FadeOut");
}

void FunBuild::showWork(int queueType) {
    const bool isRunning = queues()->getQueueNumByType(queueType) > 0;
    if (isRunning == m_isActive) {
        if (isRunning) return;
        if (!m_state) return showReady();
        // Remove the badge if there is nothing left to collect. This can happen after a new log-in.
        if (m_isWorkShown || isReady(queueType)) return;
        removeWorkBadge();
        removeParticles(m_readySparks);
        if (getType() != FUN_BUILD_WALL) runTimeline("TrainingFadeOut");
        return;
    }
    m_isActive = isRunning;
    setWorking(isRunning);
    if (isRunning) {
        removeWorkBadge();
        addFunBuildState();
    } else if (isReady(queueType) && getType() != FUN_BUILD_COLLEGE) {
        showReady();
    } else {
        removeWorkBadge();
    }
}

/// If something is ready to be collected, shows the badge's button for it.
void FunBuild::showReady() {
    if (!isReady(CCCommonUtils::getQueueTypeByBuildType(getType()))) return;
    addFunBuildState();
    if (m_state) m_state->onShowRecState();
    if (getType() != FUN_BUILD_WALL) runTimeline("TrainingLoop");
    showReadySparks();
}

void FunBuild::showHealing() {
    const bool isHealing = queues()->getQueueNumByType(QUEUE_HEALING) > 0;
    if (isHealing != m_isActive) {
        m_isActive = isHealing;
        removeWorkBadge();
        if (isHealing) addFunBuildState();
    }
    const bool hasWounded = armies()->getTotalDead() > 0;
    if (m_workNode && m_workNode->isVisible() != hasWounded) {
        m_workNode->setVisible(hasWounded);
        runTimeline(hasWounded ? "Help" : "Default");
    }
    showWoundedSign(hasWounded && !m_state);
}

void FunBuild::showWoundedSign(bool shown) {
    if (shown == (m_woundedSign != nullptr)) return;
    if (m_woundedSign) m_woundedSign->removeFromParent();
    m_woundedSign = shown && m_layers.badges ? CCBLoadFile("WoundedSign", m_layers.badges) : nullptr;
    if (!m_woundedSign) return;
    m_woundedSign->setAnchorPoint(0.5f, 0.5f);
    m_woundedSign->setPosition(getTop());
}

/// Shows whether members of the alliance are asking for help.
void FunBuild::showHelp() {
    const bool isAsked = data()->playerInfo.allianceInfo->helpCount > 0;
    if (isAsked) {
        if (!std::exchange(m_isActive, true)) addFunBuildState();
        // Offer the help button again if the server has refused the player's help: the members are still asking for it.
        if (m_state) m_state->onCheckAllianceHelp();
        return;
    }
    if (!std::exchange(m_isActive, false)) return;
    if (m_state) m_state->doHideBtn(FunBuildState::HelpOffer);
    removeWorkBadge();
}

void FunBuild::showOutPut() {
    const bool canCollect = buildings()->canShowOutPut(m_id);
    if (canCollect == m_isActive) return;
    // Keep the badge until the touch on it ends: the touch may become a swipe that also collects from other buildings.
    if (m_isActive && m_state && !m_state->isTouchEnded()) return;
    m_isActive = canCollect;
    removeFunBuildState();
    if (canCollect) addFunBuildState();
    runTimeline(canCollect ? "GrowthProcess" : "Havest");
}

void FunBuild::showPray() {
    const bool isFree = data()->sacrificeInfo.canFreePray() && !m_state;
    if (isFree == (m_tip != nullptr)) return;
    if (m_tip) m_tip->removeFromParent();
    m_tip = nullptr;
    if (!isFree || !m_layers.badges) return;
    m_tip = AllianceIntroTip::createAutoAdjust(TIP_ABOVE, lang(texts::freeOfCharge), 0, 0);
    m_tip->setAnimationAndPlay(3, 5);
    m_tip->setPosition(getTop());
    m_layers.badges->addChild(m_tip);
}

void FunBuild::checkIncreasedStatus() {
    const FunBuildInfo* info = getInfo();
    const bool isBoosted = info && info->effectTime > data()->getWorldTime();
    if (isBoosted == (m_boostSparks != nullptr)) return;
    if (isBoosted)
        addParticles(m_boostSparks, "Gain_", 1, 2, {getContentSize().width / 2, 60});
    else
        removeParticles(m_boostSparks);
}

// The badge above the building

void FunBuild::addFunBuildState() {
    if (m_state || !m_layers.badges || isFreePlot()) return;
    if (m_tip) m_tip->removeFromParent();
    m_tip = nullptr;
    showWoundedSign(false);
    m_state = FunBuildState::create(m_id, getContentSize(), getOrigin());
    if (m_state) m_layers.badges->addChild(m_state);
}

void FunBuild::removeWorkBadge() {
    if (!m_isWorkShown) removeFunBuildState();
}

void FunBuild::removeFunBuildState() {
    if (m_state) m_state->removeFromParent();
    m_state = nullptr;
}

Node* FunBuild::getGuideNode(const std::string& key) const { return m_state ? m_state->getGuideNode(key) : nullptr; }

// Display of a construction or upgrade

void FunBuild::doShowUping() {
    const FunBuildInfo* info = getInfo();
    if (!info) return;
    m_isWorkShown = true;
    if (m_arrNode) m_arrNode->setVisible(false);
    removeFunBuildState();
    m_isActive = false;
    setWorking(false);
    if (info->boughtInstantly) {
        showReadySparks();
        return scheduleOnce(&FunBuild::onResetDirc, longestPurchase);
    }
    m_scaffold = BuildCCB::create(getType() == FUN_BUILD_CASTLE || getType() == FUN_BUILD_WALL);
    if (m_scaffold && m_body) {
        m_scaffold->setPosition(m_spr ? m_spr->getPosition() : Point());
        m_body->addChild(m_scaffold, 1);
    }
    runTimeline("Update");
    addFunBuildState();
}

/// Runs some time after an instant purchase: lets the player tap the building again, even if the server has not answered.
void FunBuild::onResetDirc(float) {
    if (FunBuildInfo* info = getInfo()) info->boughtInstantly = false;
    removeParticles(m_readySparks);
}

void FunBuild::doHideUping() {
    m_isWorkShown = false;
    // During the construction, the embassy may have received requests for help, for example. Clearing this flag lets the next update show
    // the badge for them.
    m_isActive = false;
    doChangeBg();
}

void FunBuild::doChangeBg() {
    if (m_scaffold) m_scaffold->removeFromParent();
    m_scaffold = nullptr;
}

// Handlers of notifications about the building's jobs

void FunBuild::onShowTimeBar(Object* buildingId) {
    // Add no badge if the job is already over. A short job can end before the server's answer arrives.
    if (isNamedBy(buildingId) && getInfo() && getInfo()->state != BUILD_STATE_NORMAL) addFunBuildState();
}

void FunBuild::onBuildFunctionEffect(Object* buildingId) {
    if (isNamedBy(buildingId)) checkIncreasedStatus();
}

void FunBuild::onRemoveBuildState(Object* buildingId) {
    if (!isNamedBy(buildingId)) return;
    removeWorkBadge();
    removeParticles(m_readySparks);
    if (getType() != FUN_BUILD_WALL) runTimeline("TrainingFadeOut");
    if (getType() == FUN_BUILD_FORGE || getType() == FUN_BUILD_WORKSHOP) return;
    if (ImperialScene* city = ImperialScene::current()) {
        const Point from = city->getSceenPt(getTop().x, getTop().y);
        city->onFlyTroopParticle(from.x, from.y, 1);
        if (getType() != FUN_BUILD_WALL) city->onPlayMoveTroops();
    }
}

void FunBuild::quickProduceTroop(Object* text) {
    const auto* message = dynamic_cast<String*>(text);
    std::vector<std::string> parts;
    if (message) CCCommonUtils::splitString(message->getCString(), ";", parts);
    if (parts.size() < 2 || text::toInt(parts[0]) != m_id) return;
    showReady();
    if (m_state && text::toInt(parts[1]) == 1) m_state->autoClickRecBtn();
}

}

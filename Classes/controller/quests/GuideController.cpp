#include "Classes/controller/quests/GuideController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/notBuilt.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/request/buildings.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"

namespace game {

namespace {
const std::string firstStep = "3070010";
constexpr float tickSeconds = 0.1f;
/// A step's statistics number is its id and this.
constexpr int completedRecord = 2;

/// Speeding the training up may be reported during any of these steps, and completes the last.
const std::map<std::string, std::vector<std::string>> shortCuts = {{"BU_424000_cd", {"3070220", "3070230", "3070240"}},
                                                                   {"BU_423000_cd", {"3070030", "3070040", "3070050"}}};

Ref<GuideController> s_instance;
const PurgeAtLogOut s_purge([] {
    if (s_instance) s_instance->purgeData();
});
const EnterInitStep s_step(0, [](Dictionary* state) { GuideController::share()->setSerVerGuideId(state->stringForKey("guideStep")); });

bool isPopupOpen() { return PopupViewController::getInstance()->getCurrViewCount() > 0; }

Scheduler* scheduler() { return Director::getInstance()->getScheduler(); }

bool isHighestOfItsType(int buildingId, int level) {
    for (const auto& [id, building] : data()->buildingList)
        if (id != buildingId && id / 1000 == buildingId / 1000 && building.level >= level) return false;
    return true;
}
}

GuideController* GuideController::share() {
    if (!s_instance) s_instance = adopt(new GuideController);
    return s_instance;
}

GuideController::GuideController() = default;
GuideController::~GuideController() = default;

void GuideController::purgeData() {
    news()->removeObserver(this, "guide_index_change");
    // The steps are forgotten too, or the next account would find itself in this one's tutorial.
    m_currentStepId = m_serverStepId = m_pendingStepId = "";
    m_started = m_scienceGuidePending = false;
    m_pendingBuildingId = 0;
    foodTileIndex = monsterTileIndex = -1;
    worldCameraFollow = true;
    removeLevelUpPop();
}

// Steps

bool GuideController::start() {
    if (std::exchange(m_started, true)) return true;
    const PlayerInfo& player = data()->playerInfo;
    const std::string step = player.level == 1 && player.exp == 0 ? firstStep : m_serverStepId;
    setGuide(step);
    return !step.empty();
}

void GuideController::setGuide(const std::string& stepId) {
    if (!stepId.empty() && stepId == m_currentStepId) return;
    m_currentStepId = stepId;
    news()->removeObserver(this, "guide_index_change");
    if (m_currentStepId.empty()) return finish();
    if (attribute("mark") == "1") saveCurrentStepToLocal();
    news()->addObserver(this, &GuideController::checkUserAction, "guide_index_change");
    doGuide();
}

void GuideController::doGuide() {
    notBuilt("GuideView::create()");
    // A step that nobody sees cannot be completed, and would hold the rest of the game back.
    setGuide("");
}

bool GuideController::hasGuide() const {
    if (!m_currentStepId.empty()) notBuilt("GuideView::hasCover()");
    return false;
}

void GuideController::finish() {
    saveCurrentStepToLocal();
    const Ref<PopupBaseView> parked = std::exchange(m_parkedLevelUpView, nullptr);
    if (parked) PopupViewController::getInstance()->addPopupView(parked);
    post("guide_end");
}

void GuideController::saveCurrentStepToLocal() {
    m_serverStepId = m_currentStepId;
    if (!m_serverStepId.empty()) request::saveGuideStep(text::toInt(m_serverStepId));
}

void GuideController::doNextGuide(int bound, int stepId) {
    if (isInTutorial() && text::toInt(m_currentStepId) < bound) setGuide(std::to_string(stepId));
}

void GuideController::next(float) {
    CCCommonUtils::recordStep(std::to_string(text::toInt(m_currentStepId) + completedRecord));
    setGuide(attribute("next"));
}

void GuideController::checkUserAction(Object* object) {
    const auto* reported = dynamic_cast<String*>(object);
    if (!reported || reported->text().empty()) return;
    const std::string code = reported->text();
    if (code == attribute("area") || code == attribute("cartoon") || code == attribute("explanation")) return next();
    const auto shortCut = shortCuts.find(code);
    if (shortCut == shortCuts.end()) return;
    const std::vector<std::string>& steps = shortCut->second;
    if (std::find(steps.begin(), steps.end(), m_currentStepId) == steps.end()) return;
    m_currentStepId = steps.back();
    next();
}

std::string GuideController::attribute(const char* name) const { return CCCommonUtils::getPropById(m_currentStepId, name); }

int GuideController::getWillBuildItemId() const {
    const std::vector<std::string> parts = CCCommonUtils::splitString(attribute("area"), "_");
    return parts.size() == 3 && parts[0] == "MC" ? text::toInt(parts[2]) : 0;
}

// Steps that wait for the popups to close

void GuideController::willGuide(const std::string& stepId) {
    if (stepId.empty()) return;
    m_pendingStepId = isPopupOpen() ? stepId : "";
    if (isPopupOpen()) return retryLater();
    setGuide(stepId);
}

void GuideController::buildingUpdate(int buildingId) {
    if (buildingId == 0) return;
    m_pendingBuildingId = isPopupOpen() ? buildingId : 0;
    if (isPopupOpen()) return retryLater();
    const auto building = data()->buildingList.find(buildingId);
    const Dictionary* steps = CCRapidXMLParser::getInstance()->getGroupByKey("guide");
    if (!steps || building == data()->buildingList.end()) return;
    const int level = building->second.level;
    if (!isHighestOfItsType(buildingId, level)) return;
    for (const std::string& id : steps->keys()) {
        const Dictionary* step = steps->dictForKey(id);
        if (step->intForKey("open") == 1 && step->intForKey("para1") == buildingId / 1000 + level) setGuide(id);
    }
}

void GuideController::retryLater() { scheduler()->schedule(this, &GuideController::onEnterFrame, 0, 0, tickSeconds); }

void GuideController::onEnterFrame(float) {
    willGuide(std::string(m_pendingStepId));
    buildingUpdate(m_pendingBuildingId);
}

void GuideController::addLevelUpPop(PopupBaseView* view) { m_parkedLevelUpView = view; }

void GuideController::removeLevelUpPop() { m_parkedLevelUpView = nullptr; }

// The way to the research list

void GuideController::startScienceGuide() {
    m_scienceGuidePending = true;
    scheduler()->schedule(this, &GuideController::goToMainScence, 0, 0, tickSeconds);
}

void GuideController::goToMainScence(float) {
    if (!m_scienceGuidePending) return;
    if (SceneController::getInstance()->getCurrentSceneId() == SCENE_ID_MAIN)
        PopupViewController::getInstance()->removeAllPopupView();
    else if (FunBuildController::getInstance()->getMaxLvBuildByType(FUN_BUILD_SCIENE) <= 0)
        return SceneController::getInstance()->gotoSceneById(SCENE_ID_MAIN);
    openSciencePanel();
}

void GuideController::openSciencePanel() {
    if (!std::exchange(m_scienceGuidePending, false)) return;
    const auto academy = data()->buildingList.find(FunBuildController::getInstance()->getMaxLvBuildByType(FUN_BUILD_SCIENE));
    if (academy == data()->buildingList.end())
        CCCommonUtils::flyHint("", "", lang("200228"));
    else if (academy->second.state != FUN_BUILD_NORMAL)
        CCCommonUtils::flyHint("", "", lang("170203"));
    else
        PopupViewController::getInstance()->addPopupInView(ScienceListView::create(academy->first));
}

}

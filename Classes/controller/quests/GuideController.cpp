#include "Classes/controller/quests/GuideController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/city.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guide/GuideView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"

namespace game {

namespace {
const std::string firstStep = "3070010";
constexpr float tickSeconds = 0.1f;
constexpr float pollSeconds = 0.05f;
/// Seconds that an enforced step waits for its target to appear. Then `skipLesson` runs.
constexpr float patienceSeconds = 12;
constexpr int overlayLevel = 8;

/// Speeding up the training in a building completes several steps at once. The key is the reported action, the value lists these steps.
const std::map<std::string, std::vector<std::string>> shortCuts = {{"BU_424000_cd", {"3070220", "3070230", "3070240"}},
                                                                   {"BU_423000_cd", {"3070030", "3070040", "3070050"}}};

Ref<GuideController> s_instance;
const PurgeAtLogOut s_purge([] {
    if (s_instance) s_instance->purgeData();
});
const InitStepEntry s_step(0, [](Dictionary* state) { guide()->takeSavedStep(state->stringForKey("guideStep")); });
const InitStepEntry s_lastStep(48, [](Dictionary*) { guide()->resume(); });

bool isPopupOpen() { return popups()->getCurrViewCount() > 0; }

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
    leaveStep();
    news()->removeAllObservers(this);
    for (const Timer timer : {&GuideController::onEnterFrame, &GuideController::goToMainScence}) stopTimer(timer);
    if (m_holdsPopups) popups()->setCanPush(true);
    m_changedAreas.clear();
    // Reset the steps, too, or the next account would continue this account's tutorial.
    m_currentStepId = m_serverStepId = m_pendingStepId = m_stepAtLoss = "";
    m_started = m_scienceGuidePending = m_scrollFirst = m_holdsPopups = false;
    m_finishedBuildings.clear();
    foodTileIndex = monsterTileIndex = -1;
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

void GuideController::takeSavedStep(const std::string& stepId) {
    const std::string lost = std::exchange(m_stepAtLoss, "");
    // Prefer the step that was saved when the connection was lost. The client may have saved a later step since, although the actions that
    // lead to it never reached the server.
    m_toldStepId = stepId == m_serverStepId && !lost.empty() ? lost : stepId;
    m_isAhead = m_started && !m_toldStepId.empty() && m_toldStepId != m_serverStepId;
    setSerVerGuideId(stepId);
}

void GuideController::resume() {
    // The step is stuck if its target is missing, or if the target is a disabled button whose request was lost with the connection.
    const auto* button = dynamic_cast<Button*>(m_targetNode.get());
    const bool isWaiting = (!m_targetNode || (button && !button->isEnabled())) && !(attribute("area") + attribute("lag")).empty();
    if (!m_toldStepId.empty() && (m_isAhead || isWaiting)) setGuide(std::string(m_toldStepId));
}

void GuideController::setGuide(const std::string& stepId) {
    if (!stepId.empty() && stepId == m_currentStepId) return;
    m_currentStepId = stepId;
    leaveStep();
    if (m_currentStepId.empty()) return finish();
    if (attribute("mark") == "1") saveCurrentStepToLocal();
    if (checkStep()) return setGuide(attribute("goto"));
    // Keep these observers between steps: a new observer would also receive the notification that has just completed the previous step.
    news()->addObserver(this, &GuideController::checkUserAction, "guide_index_change");
    news()->addObserver(this, &GuideController::onPlotOver, "plot_play_over");
    keepTicking();
    doGuide();
}

void GuideController::leaveStep() {
    for (const Timer timer : {&GuideController::next, &GuideController::clearLock, &GuideController::removeGuidView,
                              &GuideController::getPositionNode, &GuideController::movingCallBack, &GuideController::skipLesson})
        stopTimer(timer);
    removeGuidView();
    releaseTarget();
}

void GuideController::doGuide() {
    constexpr float shortestLag = 0.7f, usualLock = 5;
    const std::string step = m_currentStepId, lag = attribute("lag"), plot = attribute("plot"), caption = attribute("explanation");
    const std::string area = attribute("area"), cartoon = attribute("cartoon");
    const bool showsNothing = lag.empty() && plot.empty() && caption.empty();
    // Skip a step that shows nothing, because the player could never complete it.
    if (showsNothing && area.empty() && cartoon.empty()) return next();
    createGuideView();
    if (!lag.empty()) {
        lockInput();
        startTimer(&GuideController::next, std::max(shortestLag, std::round(std::strtof(lag.c_str(), nullptr))));
    }
    m_guideView->doPlot(plot, true);
    m_guideView->doPlot1(caption, true);
    // Lock the input for a moment if the step does not do so itself, because its target has yet to appear.
    const bool isUnguarded = showsNothing || (lag.empty() && attribute("enforce") == "1");
    if (isUnguarded && attribute("unlock") != "1") lockInputFor(usualLock);
    if (!area.empty()) {
        scheduler()->schedule(this, &GuideController::getPositionNode, pollSeconds);
        if (attribute("enforce") == "1") startTimer(&GuideController::skipLesson, patienceSeconds);
        if (area.rfind("BC_", 0) != 0) getPositionNode();
    }
    if (step == m_currentStepId) playCartoon(cartoon);
}

void GuideController::playCartoon(const std::string& cartoon) {
    constexpr float battleLock = 10, marchSeconds = 5, harvestLock = 1;
    if (cartoon == "begin1" || cartoon == "begin2") {
        lockInputFor(battleLock);
        post("guide_" + cartoon);
    } else if (cartoon == "songbing1") {
        world()->addGuideData();
        lockInput();
        startTimer(&GuideController::next, marchSeconds);
    } else if (cartoon == "fengshou1" && ImperialScene::current()) {
        lockInput();
        m_guideView->setBlockAllTouches(true);
        startTimer(&GuideController::removeGuidView, harvestLock);
        ImperialScene::current()->makeCanPlayArrowPoint();
    } else if (cartoon == "fengshou1") {
        popups()->removeAllPopupView();
        if (WorldMapView* map = WorldMapView::instance()) map->onWorldLeave();
    }
}

/// Called if the target of a step does not appear, for example after a refused request. Closes all popups and jumps to the next step at
/// which the tutorial can be resumed.
void GuideController::skipLesson(float) {
    std::string step = attribute("next");
    while (!step.empty() && getStepAttribute(step, "mark") != "1") step = getStepAttribute(step, "next");
    leaveStep();
    popups()->removeAllPopupView();
    if (ImperialScene* city = ImperialScene::current()) city->closeRing();
    setGuide(step);
}

void GuideController::finish() {
    saveCurrentStepToLocal();
    const Ref<PopupBaseView> parked = std::exchange(m_parkedLevelUpView, nullptr);
    if (parked) popups()->addPopupView(parked);
    post("guide_end");
}

void GuideController::saveCurrentStepToLocal() {
    m_serverStepId = m_currentStepId;
    if (!m_serverStepId.empty()) request::saveGuideStep(text::toInt(m_serverStepId));
}

void GuideController::doNextGuide(int bound, int stepId) {
    // Check the lower bound, too, because later lessons have lower ids than the first step.
    const int step = text::toInt(m_currentStepId);
    if (step >= text::toInt(firstStep) && step < bound) setGuide(std::to_string(stepId));
}

void GuideController::next(float) {
    if (m_currentStepId.empty()) return;
    recordStep(completedRecord);
    setGuide(attribute("next"));
}

void GuideController::recordStep(Record record) const { CCCommonUtils::recordStep(std::to_string(text::toInt(m_currentStepId) + record)); }

void GuideController::onPlotOver(Object*) {
    if (const Ref<GuideView> view = getGView()) view->playPlotOver();
}

void GuideController::checkUserAction(Object* object) {
    const auto* reported = dynamic_cast<String*>(object);
    if (!reported || reported->text().empty()) return;
    const std::string code = reported->text();
    m_queueReleaseTicks = 0;
    if (code == attribute("area") || code == attribute("cartoon") || code == attribute("explanation")) return next();
    const auto shortCut = shortCuts.find(code);
    if (shortCut == shortCuts.end()) return;
    const std::vector<std::string>& steps = shortCut->second;
    if (std::find(steps.begin(), steps.end(), m_currentStepId) == steps.end()) return;
    m_currentStepId = steps.back();
    next();
}

std::string GuideController::getStepAttribute(const std::string& stepId, const std::string& name) const {
    const auto changed = m_changedAreas.find(stepId);
    return name == "area" && changed != m_changedAreas.end() ? changed->second : CCCommonUtils::getPropById(stepId, name);
}

int GuideController::getWillBuildItemId() const {
    const std::vector<std::string> parts = CCCommonUtils::splitString(attribute("area"), "_");
    return parts.size() == 3 && parts[0] == "MC" ? text::toInt(parts[2]) : 0;
}

void GuideController::startTimer(Timer timer, float delay) { scheduler()->schedule(this, timer, 0, 0, delay); }

void GuideController::stopTimer(Timer timer) { scheduler()->unschedule(this, timer); }

// The overlay

GuideView* GuideController::getGView() const { return m_guideView; }

void GuideController::setGView(GuideView* view) { m_guideView = view; }

bool GuideController::hasGuide() const { return m_guideView && m_guideView->getModelLayer(); }

void GuideController::createGuideView() {
    if (m_guideView) return;
    setGView(GuideView::create());
    if (Layer* level = scenes()->getCurrentLayerByLevel(overlayLevel)) level->addChild(m_guideView);
}

void GuideController::removeGuidView(float) {
    if (m_guideView) m_guideView->removeFromParent();
    setGView(nullptr);
}

void GuideController::lockInput() {
    stopTimer(&GuideController::clearLock);
    m_guideView->setModelLayerOpacity(0);
}

void GuideController::lockInputFor(float seconds) {
    lockInput();
    startTimer(&GuideController::clearLock, seconds);
}

void GuideController::clearLock(float) {
    if (m_guideView) m_guideView->removeModelLayer();
}

// Steps that wait for the popups to close

void GuideController::willGuide(const std::string& stepId) {
    if (stepId.empty()) return;
    m_pendingStepId = isPopupOpen() ? stepId : "";
    if (isPopupOpen()) return keepTicking();
    setGuide(stepId);
}

void GuideController::buildingUpdate(int buildingId) {
    if (buildingId == 0) return;
    // The job may end while the player is on the world map, but the lesson is about the city. It also waits for the end of another lesson,
    // unless the player may ignore that one: a step that points at something without enforcing the tap may never end.
    const ImperialScene* city = ImperialScene::current();
    const bool isTeaching = !m_currentStepId.empty() && (attribute("area").empty() || attribute("enforce") == "1");
    if (isPopupOpen() || isTeaching || !city || !city->isBuilt()) {
        m_finishedBuildings.insert(buildingId);
        return keepTicking();
    }
    const FunBuildInfo* building = findBuilding(buildingId);
    const Dictionary* steps = CCRapidXMLParser::getInstance()->getGroupByKey("guide");
    if (!steps || !building) return;
    const int level = building->level;
    if (!isHighestOfItsType(buildingId, level)) return;
    for (const std::string& id : steps->keys()) {
        const Dictionary* step = steps->dictForKey(id);
        if (step->intForKey("open") == 1 && step->intForKey("para1") == buildingId / 1000 + level) setGuide(id);
    }
}

void GuideController::keepTicking() { scheduler()->schedule(this, &GuideController::onEnterFrame, tickSeconds); }

void GuideController::onEnterFrame(float) {
    if (m_stepAtLoss.empty() && !NetManager::getInstance()->isConnected()) m_stepAtLoss = m_serverStepId;
    willGuide(std::string(m_pendingStepId));
    for (int id : std::exchange(m_finishedBuildings, {})) buildingUpdate(id);
    checkTarget();
    closeStrayPopups();
    followTarget();
    releasePopups();
}

bool GuideController::isTargetLost() const {
    static const std::set<std::string> outlasting{"3031200", "3031300", "3031400", "3030300", "3030400", "3030500"};
    return m_targetNode && !outlasting.count(m_currentStepId) && !(m_targetNode->isRunning() && m_targetNode->isShown());
}

/// Completes the step if its target has left the screen.
void GuideController::checkTarget() {
    if (m_guideView && isTargetLost() && !findTileAgain()) next();
}

/// During an enforced step in the city, closes other screens: they would receive the taps in the overlay's hole, and the overlay prevents
/// the player from closing them.
void GuideController::closeStrayPopups() {
    static const std::set<std::string> beneathPopups{"MC_", "BU_", "UI_"};
    if (!isPopupOpen() || attribute("enforce") != "1" || !beneathPopups.count(attribute("area").substr(0, 3))) return;
    PopupBaseView* top = popups()->getCurrentPopupView();
    if (dynamic_cast<YesNoDialog*>(top) || ViewTable::isA(top, "UserUpgradeView")) return;
    popups()->removeAllPopupView();
}

void GuideController::releasePopups() {
    constexpr int quietTicks = 2;
    if (!m_holdsPopups || !m_currentStepId.empty() || ++m_queueReleaseTicks < quietTicks) return;
    m_queueReleaseTicks = 0;
    m_holdsPopups = false;
    popups()->setCanPush(true);
    popups()->showPushPop();
}

void GuideController::addLevelUpPop(PopupBaseView* view) { m_parkedLevelUpView = view; }

void GuideController::removeLevelUpPop() { m_parkedLevelUpView = nullptr; }

// Opening the research list

void GuideController::startScienceGuide() {
    m_scienceGuidePending = true;
    startTimer(&GuideController::goToMainScence, tickSeconds);
}

void GuideController::goToMainScence(float) {
    if (!m_scienceGuidePending) return;
    if (scenes()->isInCity())
        popups()->removeAllPopupView();
    else if (buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE) <= 0)
        return scenes()->gotoSceneById(SCENE_ID_CITY);
    openSciencePanel();
}

void GuideController::openSciencePanel() {
    if (!std::exchange(m_scienceGuidePending, false)) return;
    const int academyId = buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE);
    const FunBuildInfo* academy = findBuilding(academyId);
    if (!academy)
        flyHintById(texts::buildCollegeFirst);
    else if (academy->state != BUILD_STATE_NORMAL)
        flyHintById(texts::buildingIsBusy);
    else {
        const Ref<ScienceListView> page = ScienceListView::create(academyId);
        popups()->openPage(page);
        page->showScience(WorldController::scienceForMoreMarches());
    }
}

}

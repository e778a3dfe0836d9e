/*
 * Shows the state of the city wall and lets the player repair it or pay to put out a fire.
 * Everything variable is worked out again in updateInfo, which runs on a timer while the page is
 * open and also when the watched model changes. The buttons just send requests; the display
 * follows once the model has new values. The flames are the exception to the constant redrawing:
 * changeST touches them when the fire starts or ends, with m_isBurning as its memory.
 */
#include "Classes/view/popup/troops/CityDefenseView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/net/request/world.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int secondsPerMinute = 60;
constexpr float iconGap = 3;

// A particle effect and its position within the smoke node.
struct Flame {
    const char* particle;
    Point place;
};
// The same effect burns at the left and the right edge, with the others in the middle. This table
// and the next must have equally many entries, because changeST chooses between them in one
// conditional expression, which needs a single array type.
constexpr Flame commonFlames[] = {{"Fire attack_1", {-263, -121}},
                                  {"Fire attack_2", {0, -133}},
                                  {"Fire attack_3", {0, -133}},
                                  {"Fire attack_4", {0, -133}},
                                  {"Fire attack_1", {234, -123}}};
constexpr Flame relicFlames[] = {{"BrokenCityUIFire_1", {-260, 0}},
                                 {"BrokenCityUIFire_1", {260, 0}},
                                 {"BrokenCityUIFire_2", {0, 0}},
                                 {"BrokenCityUIFire_3", {0, 0}},
                                 {"BrokenCityUIFire_4", {0, 0}}};

const ViewEntry<CityDefenseView> s_entry("CityDefenseView", [] { return CityDefenseView::create(FUN_BUILD_WALL_ID); });

double worldTime() { return world()->getTime(); }
// Zero is the value that means inside, so the state must not be tested as if it were a flag.
bool isInRelicArea() { return data()->relicState == 0; }
// The setting is in minutes and the world time in seconds: 30 becomes 1800.
int repairPause() { return data()->worldConfig.fire1[WorldConfig::RepairPause] * secondsPerMinute; }
int repairAmount() { return data()->worldConfig.fire1[WorldConfig::RepairedPoints]; }
int extinguishingPrice() { return data()->worldConfig.fire1[WorldConfig::ExtinguishingPrice]; }
}

CityDefenseView* CityDefenseView::create(int buildingId) { return initialised(new CityDefenseView, buildingId); }

bool CityDefenseView::init(int buildingId) {
    if (!initWithLayout("CityDefenseView")) return false;
    m_buildingId = buildingId;
    setShowUItype(HudPage);
    stretchToWindow({m_wallBgKuang, m_skyNode}, {m_pictureNode, m_smokeNode, m_middleNode, m_bottomNode});
    m_fuFeiBtnTxt->setString(lang(texts::putOutFire));
    m_fuFeiValue->setString(CC_CMDITOA(extinguishingPrice()));
    m_defbarDes->setString(lang(texts::fireWearsDownWall));
    // The callback uses the bound members, so it is added after the layout has loaded.
    ModelWatch::addTo(this, [this] { updateInfo(); });
    return true;
}

void CityDefenseView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_defBtn, m_fufeiBtn, m_wallBgKuang, m_skyNode, m_pictureNode, m_buildFireBG, m_smokeNode, m_middleNode,
                 m_bottomNode, m_fufeiNode, m_defbar, m_fullbar, m_timeIcon, m_defLabel, m_defbarLabel, m_defbarDes, m_fuFeiBtnTxt,
                 m_fuFeiValue, m_fuFeiTimeValue, m_trapNewCount, m_trapNewMax);
    layout.selector("onClickAddDefense", this, &CityDefenseView::onClickAddDefense);
    layout.selector("onHelpClick", this, &CityDefenseView::onHelpClick);
    layout.selector("onFuFeiClick", this, &CityDefenseView::onFuFeiClick);
}

void CityDefenseView::onEnter() {
    PopupBaseView::onEnter();
    showBuildingTitle(this, m_buildingId);
    schedule(&CityDefenseView::onEnterFrame, countdownInterval);
}

void CityDefenseView::onExit() {
    // The timer stops first, so that no later tick can light the flames again. Resetting the state
    // to not burning makes the next updateInfo create them anew when the page returns during a
    // fire.
    unschedule(&CityDefenseView::onEnterFrame);
    changeST(false);
    PopupBaseView::onExit();
}

// Updating the page

void CityDefenseView::updateInfo() {
    const int full = fullWallDefence(), present = presentWallDefence();
    // 300 points of 1200 scale the bar to 0.25. The test for zero avoids a division by zero, and
    // the clamp keeps the bar within its frame if the present value is above the maximum.
    m_defbar->setScaleX(full > 0 ? std::clamp(static_cast<float>(present) / full, 0.0f, 1.0f) : 0);
    m_fullbar->setVisible(present >= full);
    m_defbarLabel->setString(lang(texts::defenceOfMaximum, CC_CMDITOA(present), CC_CMDITOA(full)));
    showTrapCount(m_trapNewCount, m_trapNewMax);
    showRepair(present >= full);
    showFire();
}

void CityDefenseView::showRepair(bool isWhole) {
    // A repair at 1000 with a pause of 1800 leaves 300 seconds at time 2500. The cast cuts off
    // fractions, so half a second past the end still counts as 0, and the button becomes ready a
    // full second after the pause.
    const int wait = static_cast<int>(data()->lastCityDefTime + repairPause() - worldTime());
    const bool isReady = wait < 0;
    // A whole wall keeps the button off even when the pause is over.
    m_defBtn->setEnabled(isReady && !isWhole);
    CCCommonUtils::setButtonTitle(m_defBtn, isReady ? "" : CC_SECTOA(wait));
    m_defLabel->setString(isReady ? "+" + CC_CMDITOA(repairAmount()) + " " + lang(texts::wallDefence) : "");
}

void CityDefenseView::showFire() {
    const int left = static_cast<int>(data()->cityFireTime - worldTime());
    // Must come first, because the lines below read the m_isBurning that it sets.
    changeST(left > 0);
    m_fufeiBtn->setEnabled(m_isBurning);
    m_fufeiNode->setVisible(m_isBurning);
    if (!m_isBurning) return;
    m_fuFeiTimeValue->setString(lang(texts::cityBurnsFor) + " " + CCCommonUtils::timeLeftToCountDown(left));
    // The content size ignores scaling, so it is multiplied by the label's scale. The icon then
    // goes left of the centred text: at x 320 with a width of 200 it is placed at 320 - 100 - 3 =
    // 217.
    const float width = m_fuFeiTimeValue->getContentSize().width * m_fuFeiTimeValue->getOriginScaleX();
    m_timeIcon->setPositionX(m_fuFeiTimeValue->getPositionX() - width / 2 - iconGap);
}

void CityDefenseView::changeST(bool isBurning) {
    // This is called on every tick; without the early return the particles would be removed and
    // restarted each time.
    if (isBurning == m_isBurning) return;
    m_isBurning = isBurning;
    m_buildFireBG->setVisible(isBurning);
    m_smokeNode->removeAllChildren();
    if (!isBurning) return;
    // The set of flames is chosen when the fire starts and stays until it ends. An effect that
    // cannot be created is left out.
    for (const Flame& flame : isInRelicArea() ? relicFlames : commonFlames)
        if (Node* fire = ParticleController::createParticle(flame.particle, flame.place)) m_smokeNode->addChild(fire);
}

// Repairing the wall and extinguishing the fire

void CityDefenseView::onClickAddDefense(Object*, ControlEvent) { request::restoreDefence(); }

void CityDefenseView::onFuFeiClick(Object*, ControlEvent) {
    YesNoDialog::showButtonAndGold(lang(texts::askToPutOutFire), Callback::create(this, &CityDefenseView::fuFeiHandle),
                                   lang(texts::putOutFire), extinguishingPrice());
}

// Runs after the player has confirmed. The fire is checked before the gold, so nobody is asked for
// gold to put out a fire that is already over.
void CityDefenseView::fuFeiHandle() {
    // Pay nothing if the fire has ended while the confirmation was open.
    if (data()->cityFireTime <= worldTime()) return;
    if (!affords(extinguishingPrice())) return;
    request::restoreDefenceForGold();
}

void CityDefenseView::onHelpClick(Object*, ControlEvent) { popups()->addPopupView(TipsView::create(lang(texts::whyCityBurns))); }

}

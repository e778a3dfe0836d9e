/*
 * Builds and updates the node of one plot, which shows either free ground or a building.
 * `initFunBuild` clears the node and loads a building's layout if `getInfo` finds one;
 * `setTileBatch` adds the picture of free ground. `setNamePos` then moves the signs into layers of
 * the city, so `doBuildDelete` has to remove them separately. The city's timer calls `setTime`,
 * which starts and ends the display of work, and asks `isOutgrown` whether the picture still fits
 * the level. Messages reach the node through the observers added in `onEnter`.
 */
#include "Classes/scene/cropscene/buildings/FunBuild.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/scene/cropscene/buildings/BuildCCB.h"
#include "Classes/scene/cropscene/buildings/FunBuildState.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"

// The node of a plot: its pictures and signs, and their updates by the city's timer.

namespace game {

namespace {
constexpr int highestStage = 5;
constexpr Color3 levelColor{253, 236, 145}, questColor{107, 205, 26};
constexpr float levelSlope = 22.5f;  // skew of the level's digits in degrees, to match the image of the plate behind them
/// The centre of a plot's ground: `innerGround` inside the city's wall, `outerGround` outside. Layouts of buildings are made for
/// `innerGround`, so outside the wall they are shifted by the difference.
constexpr Point innerGround{123, 75}, outerGround{117, 72};

std::string tileOf(int plot) {
    // The order of the tests matters, since each one relies on those before it. Among the outer
    // plots, 130 gets `res_tile_2.png`, 112 and 122 get `res_tile_4.png`, and 117 falls through to
    // `res_tile.png`.
    if (plot < rules::firstOuterPlot) return "build_buildingbg.png";
    if (plot >= 125) return "res_tile_2.png";
    if (plot >= 120 || (plot >= 110 && plot <= 114)) return "res_tile_4.png";
    return "res_tile.png";
}

std::string layoutOf(const FunBuildInfo& info, int stage) {
    // A `pic` of "farm" in city style 0 at stage 2 gives "farm_0_2".
    return info.pic + "_" + std::to_string(data()->cityStyle) + "_" + std::to_string(stage);
}
}

FunBuild* FunBuild::create(int id) { return initialised(new FunBuild, id); }

FunBuild::~FunBuild() = default;

bool FunBuild::init(int id) {
    initFunBuild(id);
    return true;
}

void FunBuild::initFunBuild(int id) {
    // The preview is a child of this node as well. Drop it and the pointers to the old pictures,
    // so that nothing refers to a removed child.
    doHideTmpBuild();
    removeAllChildren();
    m_body = nullptr;
    m_spr = nullptr;
    m_id = id;
    if (const FunBuildInfo* info = getInfo()) initBuilding(*info);

    m_base = CCLoadSprite::createSprite("build_di_green.png");
    // The last three digits of a building's id are its plot, as in 415000112 for plot 112. The id
    // of a free plot is the plot's number itself, so the remainder works for both.
    m_base->setPosition(id % 1000 >= rules::firstOuterPlot ? outerGround : innerGround);
    m_base->setVisible(false);
    // While the player moves buildings, `m_base` marks the plots that can be chosen. On a free plot, it covers the ground. Below a
    // building, it is larger, so that its rim is visible.
    m_base->setScale(isFreePlot() ? 1 : 1.2f);
    addChild(m_base, isFreePlot() ? 1 : -1);
}

void FunBuild::onEnter() {
    CityNode::onEnter();
    news()->addObserver(this, &FunBuild::onUnlockTile, "msg_unlock_tile");
    news()->addObserver(this, &FunBuild::onShowTimeBar, "msg_show_time_bar");
    news()->addObserver(this, &FunBuild::onRemoveBuildState, "msg_remove_state");
    news()->addObserver(this, &FunBuild::quickProduceTroop, "msg_quick_troops");
    news()->addObserver(this, &FunBuild::onBuildFunctionEffect, "msg_build_function_effect");
    news()->addObserver(this, &FunBuild::showHarvestAni, "msg_show_skill_harvest");
    news()->addObserver(this, &FunBuild::playFortSkillEffect, "msg_show_fort_skill_effect");
    news()->addObserver(this, &FunBuild::onMoveBuild, "msg_move_build");
    news()->addObserver(this, &FunBuild::onCancelLastMove, "msg_cancel_last_move_build");
    news()->addObserver(this, &FunBuild::onCancelMove, "msg_cancel_build");
    news()->addObserver(this, &FunBuild::onPlayBuildShadow, "msg_play_build_shadow");
    news()->addObserver(this, &FunBuild::onStopBuildShadow, "msg_stop_build_shadow");
    if (getType() == FUN_BUILD_WALL) scheduleOnce(&FunBuild::playFortSkill, 0.45f);
}

void FunBuild::onExit() {
    // Undoes all registrations of `onEnter`, so that no message reaches a node that has left the
    // scene. `onEnter` adds them again if the node returns.
    news()->removeAllObservers(this);
    CityNode::onExit();
}

void FunBuild::bindLayout(LayoutBinder& layout) {
    CityNode::bindLayout(layout);
    // A layout may lack some of these nodes, so test each member before use.
    BIND_MEMBERS(layout, m_lvNode, m_lvBG, m_arrNode, m_arrSpr, m_workNode);
}

FunBuildInfo* FunBuild::getInfo() const {
    auto& buildings = data()->buildingList;
    const auto found = buildings.find(m_id);
    // The pointer leads into the shared list and is no copy: changes through it are seen
    // everywhere, and it must not be kept after the building is erased. Null means that `m_id` is
    // not a building in the list.
    return found == buildings.end() ? nullptr : &found->second;
}

bool FunBuild::isNamedBy(Object* number) const {
    // Senders write the id either as text or as an integer. Null or an object of another type
    // names no building.
    if (const auto* written = dynamic_cast<String*>(number)) return text::toInt(written->getCString()) == m_id;
    const auto* id = dynamic_cast<Integer*>(number);
    return id && id->getValue() == m_id;
}

// Pictures of the plot or building

int FunBuild::stageOf(const FunBuildInfo& info) {
    // Each entry is the last level of its stage, in ascending order, because the first one that
    // fits is taken. With entries 5, 10 and 20, level 7 first fits 10 at index 1, which gives
    // stage 2. Level 25 fits none and gets stage 5. An empty list means a single picture.
    if (info.pic_order.empty()) return 1;
    const auto fits = [&info](const std::string& last) { return text::toInt(last) >= info.level; };
    const auto found = std::find_if(info.pic_order.begin(), info.pic_order.end(), fits);
    return found == info.pic_order.end() ? highestStage : std::min(highestStage, static_cast<int>(found - info.pic_order.begin()) + 1);
}

bool FunBuild::isOutgrown() const {
    const FunBuildInfo* info = getInfo();
    // Compares stages and not levels, so an upgrade within the same stage keeps the node.
    return info && m_stage != stageOf(*info);
}

void FunBuild::setTileBatch() {
    m_spr = CCLoadSprite::createSprite(tileOf(m_id));
    m_spr->setAnchorPoint(0, 0);
    setContentSize(m_spr->getContentSize());
    m_body = m_spr;
    addChild(m_body);
    // Ground that belongs to a locked outer plot stays hidden until `onUnlockTile` fades it in.
    m_spr->setVisible(m_id < rules::firstOuterPlot || buildings()->tiles[m_id].state != TILE_LOCKED);
}

void FunBuild::initBuilding(const FunBuildInfo& info) {
    // The stage is stored before the layout is loaded. If loading fails, `isOutgrown` still
    // returns false, and the timer does not replace the node every second.
    m_stage = stageOf(info);
    if (!loadLayout(layoutOf(info, m_stage))) return;
    // The shift is (117 - 123, 72 - 75), that is 6 to the left and 3 down.
    if (info.pos >= rules::firstOuterPlot) m_body->setPosition(outerGround - innerGround);
    if (m_lvNode) {
        m_level = CCLabelZDBMFont::create("", "Arial_Bold.fnt", 0, TextAlign::Center);
        m_level->setFontSize(24);
        m_level->setColor(levelColor);
        m_level->setSkewY(levelSlope);
        m_lvNode->addChild(m_level);
    }
    if (m_arrNode) m_arrNode->setVisible(false);
    if (m_workNode) m_workNode->setVisible(false);
    showLevel();
    // With `open` at 10, the lock appears while the castle is below level 10. `m_lock` also makes
    // `onUpdateUpIcon` return early, so the signs and the arrow stay hidden.
    if (info.open > 0 && getType() != FUN_BUILD_CASTLE && buildings()->getMainCityLv() < info.open) {
        m_lock = CCLoadSprite::createSprite("build_lock.png");
        m_lock->setPosition(getContentSize().width / 2, getContentSize().height / 2);
        m_body->addChild(m_lock, 1);
        setSignsVisible(false);
    }
    runTimeline("Default Timeline");
}

void FunBuild::setNamePos() {
    const FunBuildInfo* info = getInfo();
    if (!info) return;
    const auto raise = [this](Node* sign, Node* layer) {
        if (!sign || !layer) return;
        // In the layer, the sign no longer follows the body or the plot, so both offsets are added
        // to its position. A sign at (50, 20) on a body at (-6, -3) with its origin at (300, 400)
        // moves to (344, 417). A second call would add the offsets again, so call `setNamePos`
        // once per layout.
        sign->setPosition(sign->getPosition() + m_body->getPosition() + getOrigin());
        layer->addChild(sign);
    };
    raise(m_lvBG, m_layers.plates);
    raise(m_lvNode, m_layers.levels);
    raise(m_arrNode, m_layers.levels);
    onShowParticle();
    showReady();
    if (info->state == BUILD_STATE_CREATE) doShowUping();
}

void FunBuild::doBuildDelete() {
    removeFunBuildState();
    doHideTmpBuild();
    // `setNamePos` has moved these signs to other parents, so they would stay in the city after
    // this node is gone.
    for (Node* sign : {static_cast<Node*>(m_lvBG.get()), m_lvNode.get(), m_arrNode.get()})
        if (sign) sign->removeFromParent();
    showWoundedSign(false);
    if (m_tip) m_tip->removeFromParent();
    m_tip = nullptr;
    m_readySparks = m_boostSparks = m_burst = m_ambient = m_brew = nullptr;
    CityNode::doBuildDelete();
}

// Level, upgrade arrow and tint of the building

void FunBuild::setSignsVisible(bool visible) {
    if (m_lvNode) m_lvNode->setVisible(visible);
    if (m_lvBG) m_lvBG->setVisible(visible);
}

void FunBuild::showLevel() {
    const FunBuildInfo* info = getInfo();
    if (!m_level || !info) return;
    const int highest = data()->playerMaxParams[playerMaxParams::BuildingLevel];
    // With a limit of 30, level 29 shows "29" and level 30 shows "MAX". While the limit is 0, the
    // plain number is shown.
    m_level->setString(highest > 0 && info->level >= highest ? "MAX" : std::to_string(info->level));
}

void FunBuild::onUpdateUpIcon() {
    const FunBuildInfo* info = getInfo();
    if (!info || !m_arrNode || m_lock) return;
    // These two types show neither level nor arrow. The early return keeps the code below from
    // making the arrow visible.
    if (getType() == FUN_BUILD_WORKSHOP || getType() == FUN_BUILD_TURRET) {
        setSignsVisible(false);
        m_arrNode->setVisible(false);
        return;
    }
    showLevel();
    const bool isHighest = info->level >= data()->playerMaxParams[playerMaxParams::BuildingLevel];
    // While a building is at work, its ring of buttons offers no upgrade, so hide the upgrade arrow.
    const int queueType = CCCommonUtils::getQueueTypeByBuildType(getType());
    const bool isAtWork = queueType > 0 && queues()->getQueueNumByType(queueType) > 0;
    m_arrNode->setVisible(!isHighest && !isAtWork && info->state == BUILD_STATE_NORMAL &&
                          buildings()->upgradeJob(m_id).withResources.isPossible);
}

void FunBuild::setTime(double remaining, bool force) {
    const FunBuildInfo* info = getInfo();
    if (!info) return;
    // A new building shows its work from the start, but must show it again if the server has refused a speed-up.
    const bool isAtWork = info->state == BUILD_STATE_CREATE || info->state == BUILD_STATE_UPGRADING || info->state == BUILD_STATE_DESTROY;
    if (isAtWork && !m_isWorkShown) doShowUping();
    // `refresh` passes 0 for a building at rest, and otherwise the time until `updateTime`: 1000
    // at a world time of 940 leaves 60, and the display of work ends once the clock reaches 1000.
    if (m_isWorkShown && remaining <= 0) {
        doHideUping();
        removeFunBuildState();
        notifyTutorial("BU_%d_cd", getType());
    }
    // The level can change when a job ends, so its text is not set on every tick of a running job,
    // unless `force` asks for it.
    if (remaining <= 0 || force) showLevel();
}

void FunBuild::onUnlockTile(Object* plot) {
    if (!isFreePlot() || !isNamedBy(plot) || !m_spr || m_spr->isVisible()) return;
    // Wait until the forest that covered the plot has faded out.
    m_spr->setVisible(true);
    // The ground must be visible for the fade to be seen, so it starts at zero opacity. It is
    // fully shown after 1.6 + 1 = 2.6 seconds.
    m_spr->setOpacity(0);
    m_spr->runAction(Sequence::create(DelayTime::create(1.6f), FadeIn::create(1)));
}

// If this building is the city's gate, gives `WallBuild` the same tint.
void FunBuild::onTinted(const char* name) {
    if (getType() == FUN_BUILD_WALL) post(name);
}

void FunBuild::onPlayBuildShadow(Object* id) {
    if (isNamedBy(id)) pulse(questColor);
}

void FunBuild::onStopBuildShadow(Object* id) {
    if (isNamedBy(id)) doStopShadow();
}

// Preview of a building that is not ordered yet

void FunBuild::doShowTmpBuild(int itemId) {
    // A plot shows one preview at a time, so a new choice replaces the last one.
    doHideTmpBuild();
    const FunBuildInfo info(CCRapidXMLParser::getInstance()->getObjectByKey(itemId));
    // The preview skips `create` and `init`, because the building has no id in the list yet. It
    // gets only the layout of stage 1, and its signs are hidden, since there is no level to show.
    m_preview = adopt(new FunBuild);
    if (!m_preview->loadLayout(layoutOf(info, 1))) return doHideTmpBuild();
    m_preview->setSignsVisible(false);
    if (m_preview->m_arrNode) m_preview->m_arrNode->setVisible(false);
    if (m_preview->m_workNode) m_preview->m_workNode->setVisible(false);
    addChild(m_preview, 1);
    m_preview->doPlayShadow();
}

void FunBuild::doHideTmpBuild() {
    // After a failed layout, the preview has no parent yet, and `removeFromParent` does nothing.
    // Clearing the member then drops the reference.
    if (m_preview) m_preview->removeFromParent();
    m_preview = nullptr;
}

}

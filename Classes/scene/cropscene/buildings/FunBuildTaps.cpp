#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/scene/cropscene/buildings/FunBuildState.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"

// Taps on a plot, also while the player chooses the plots for a move.

namespace game {

namespace {
constexpr int firstMovable = 6, lastMovable = 18;
constexpr int unfinishedType = 408000;
constexpr Color3 chosenColor{255, 0, 0}, choosableColor{0, 255, 0};
/// Space kept free for the HUD's icons at the right edge.
constexpr float signsWidth = 70;
/// Space kept free for the HUD's builders at the left edge, if the ring of buttons is less than `buildersHeight` below the window's top.
constexpr float buildersWidth = 100, buildersHeight = 400;
/// Free space around a tapped building. Above a building without a badge, it is `ringAbove` for the ring of buttons or `listAbove` for the
/// build list. Below, it is `ringBelow` or `listBelow`, plus the scaled `panelHeight`. For the build list, the space is `listWidth` wide,
/// at scale 1.
constexpr float ringAbove = 210, listAbove = 150, ringBelow = 220, listBelow = 500, listWidth = 510, panelHeight = 164;
/// The castle's ring of buttons is this much higher than those of other buildings, at scale 1.
constexpr float castleRingLift = 100;
/// `hudHeight` is the height of the HUD's upper part. `signHeight` is the height of a badge above the roof, at scale 1. The castle's badge
/// is lower by `castleSignShift`.
constexpr float hudHeight = 120, signHeight = 105, castleSignShift = 100;

bool isSameSide(int a, int b) { return (a >= rules::firstOuterPlot) == (b >= rules::firstOuterPlot); }

/// Returns whether the tutorial points at a plot. The step's area then begins with "MC_" and the plot's number, which is lower than all
/// building types.
bool isTutorialAtPlot() {
    const auto area = CCCommonUtils::splitString(CCCommonUtils::getPropById(guide()->getCurrentId(), "area"), "_");
    return area.size() > 1 && area[0] == "MC" && text::toInt(area[1]) < 1000;
}

int plotIn(Object* text) {
    const auto* plot = dynamic_cast<String*>(text);
    return plot ? text::toInt(plot->getCString()) : -1;
}

/// Returns the coordinate nearest to `at` that is at least `low` from the start and `high` from the end of the window. `length` is the
/// window's width or height. If the window is too short, returns the place at which both sides lack the same space.
float roomFor(float at, float low, float high, float length) {
    const float end = length - high;
    return low > end ? (low + end) / 2 : std::clamp(at, low, end);
}
}

bool FunBuild::ccTouchBegan(Touch* touch) {
    if (!isFreePlot()) {
        const FunBuildInfo* info = getInfo();
        return info && !info->boughtInstantly && (isOnSign(touch) || CityNode::ccTouchBegan(touch));
    }
    if (!m_spr || !m_spr->isVisible()) return false;
    // The ground is a diamond. The corners of its picture belong to the neighbouring plots.
    const Size half = m_spr->getContentSize() * 0.5f;
    const Point away = m_spr->convertTouchToNodeSpace(touch) - Point(half.width, half.height);
    return half.width > 0 && std::abs(away.x) / half.width + std::abs(away.y) / half.height <= 1;
}

bool FunBuild::isOnSign(const Touch* touch) const {
    const Node* bubble = m_tip ? m_tip->getBubble() : nullptr;
    return isTouchInside(m_woundedSign, touch) || (bubble && bubble->getOpacity() > 0 && isTouchInside(bubble, touch));
}

void FunBuild::ccTouchEnded(Touch* touch) {
    m_isClickedByGame = false;
    if (buildings()->isMoving)
        chooseForMove();
    else
        CityNode::ccTouchEnded(touch);
}

void FunBuild::onClickThis() {
    setWhite();
    Ref<Node> self = this;
    if (ImperialScene* city = ImperialScene::current()) city->hideFlyArrow();
    const FunBuildInfo* info = getInfo();
    if (getType() == unfinishedType)
        CCCommonUtils::flyText(lang(texts::featureComingSoon));
    else if (info)
        clickBuilding(*info);
    else if (isFreePlot())
        clickPlot();
    m_isClickedByGame = false;
    finishClick();
}

void FunBuild::clickPlot() {
    if (m_id >= rules::firstOuterPlot && buildings()->tiles[m_id].state != TILE_OPEN) return;
    post("msg_main_scence_savePos");
    ImperialScene* city = ImperialScene::current();
    if (city && isTutorialAtPlot()) city->setUnMoveScence(false);
    makeRoom(false);
    playSound("city_click");
    views::openBuildList(m_id);
    post("guide_index_change", String::createWithFormat("MC_%d_%d", m_id, views::buildingOfTutorial()));
}

void FunBuild::clickBuilding(const FunBuildInfo& info) {
    if (m_lock) {
        if (m_isLockJumping)
            playOpenLock();
        else
            showHint(lang(texts::buildingUnlocksAtLevel, lang(info.name), std::to_string(info.open)));
        return;
    }
    ImperialScene* city = ImperialScene::current();
    if (m_state && m_state->isCanClick() && !m_isClickedByGame) {
        if (city) city->onResetLastBuildId();
        m_state->ClickState();
    } else {
        const int queueType = CCCommonUtils::getQueueTypeByBuildType(getType());
        const int ready = queueType > 0 && queueType <= QUEUE_TRAPS ? queues()->getCanRecQidByType(queueType) : QueueController::none;
        if (ready != QueueController::none) queues()->collectSolider(ready, m_id);
        if (city && !info.boughtInstantly) {
            const float above = getType() == FUN_BUILD_CASTLE ? castleRingLift : 0;
            city->onShowBtnsView(getTop().x, getOrigin().y + above, m_id);
            makeRoom(true);
            doPlayShadow();
        }
    }
    if (city && !m_isClickedByGame) city->setUnMoveScence(false);
    post("guide_index_change", String::createWithFormat("MC_%d_%d", getType(), getType()));
}

void FunBuild::makeRoom(bool isRing) {
    ImperialScene* city = ImperialScene::current();
    if (!city) return;
    const Size window = windowSize();
    const float panelScale = isRing ? FunBuildBtnsView::shownScale : city->getTouchLayerScale();
    const float half = (isRing ? city->getRingWidth() : listWidth) * panelScale / 2;
    const Point place(getTop().x, getOrigin().y), now = city->getFinalScreenPoint(place);
    const FunBuildInfo* info = getInfo();
    const bool hasSign = m_state || (info && info->state != BUILD_STATE_NORMAL);
    const float sign = getContentSize().height + signHeight - (getType() == FUN_BUILD_CASTLE ? castleSignShift : 0);
    const float lift = isRing && getType() == FUN_BUILD_CASTLE ? castleRingLift * city->getTouchLayerScale() : 0;
    const float abovePanel = isRing ? ringAbove + lift : listAbove;
    const float above = hasSign ? std::max(abovePanel, hudHeight + sign * city->getTouchLayerScale()) : abovePanel;
    const float below = (isRing ? ringBelow - lift : listBelow) + panelHeight * panelScale;
    const float y = roomFor(now.y, below, above, window.height);
    const float left = isRing && y + lift > window.height - buildersHeight ? buildersWidth : 0;
    const Point wanted(roomFor(now.x, half + left, half + signsWidth, window.width), y);
    if (wanted.distance(now) >= 1) city->redirectView(place, wanted, 0.25f);
}

// The lock on a building that requires a higher level of the castle

void FunBuild::onOpenLock() {
    const FunBuildInfo* info = getInfo();
    if (!m_lock || m_isLockJumping || !info || buildings()->getMainCityLv() < info->open) return;
    m_isLockJumping = true;
    m_lock->runAction(RepeatForever::create(
        Sequence::create(EaseElasticIn::create(MoveBy::create(0.5f, {0, 10})), EaseElasticIn::create(MoveBy::create(0.5f, {0, -10})))));
}

void FunBuild::playOpenLock() {
    m_isLockJumping = false;
    m_lock->removeFromParent();
    m_lock = nullptr;
    setSignsVisible(true);
}

// Choice of the two plots between which a building is moved

int FunBuild::getCurPos() const {
    if (isFreePlot()) return m_id >= rules::firstOuterPlot || (m_id >= firstMovable && m_id <= lastMovable) ? m_id : -1;
    const FunBuildInfo* info = getInfo();
    if (!info || info->state == BUILD_STATE_CREATE || info->state == BUILD_STATE_UPGRADING || info->state == BUILD_STATE_DESTROY) return -1;
    return info->pos >= rules::firstOuterPlot || (info->pos >= firstMovable && info->pos < lastMovable) ? info->pos : -1;
}

void FunBuild::chooseForMove() {
    const int plot = getCurPos();
    const std::vector<int>& chosen = buildings()->movePlots;
    const bool isFirst = chosen.empty() && !isFreePlot();
    const bool isSecond = chosen.size() == 1 && chosen[0] != plot && isSameSide(chosen[0], plot);
    if (plot > 0 && (isFirst || isSecond)) buildings()->SetMoveBuildPos(plot);
}

void FunBuild::showBase(Color3 color) {
    m_base->setColor(color);
    m_base->setVisible(true);
}

void FunBuild::onMoveBuild(Object* text) {
    const int plot = getCurPos(), chosen = plotIn(text);
    if (plot < 0 || (isFreePlot() && !m_spr->isVisible())) return;
    if (plot == chosen)
        showBase(chosenColor);
    else if (buildings()->movePlots.empty()) {
        if (!isFreePlot()) showBase(choosableColor);
    } else if (buildings()->movePlots.size() == 1) {
        if (!isSameSide(plot, chosen))
            m_base->setVisible(false);
        else if (isFreePlot())
            showBase(choosableColor);
    }
}

void FunBuild::onCancelLastMove(Object* text) {
    if (plotIn(text) == getCurPos()) showBase(choosableColor);
}

void FunBuild::onCancelMove(Object*) { m_base->setVisible(false); }

}

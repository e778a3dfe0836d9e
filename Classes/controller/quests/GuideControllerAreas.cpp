/*
 * Takes a guide step from its area code to an arrow on the screen, in stages that are linked by
 * timers. `getPositionNode` keeps its timer running until the lookup yields a node. Then either
 * the camera moves first and `movingCallBack` continues later, or `addGuideView` points at the
 * node at once. `m_targetNode` and `m_isPointing` are the shared state: a target without pointing
 * means that the camera is still on its way. While the arrow is shown, `followTarget` corrects the
 * hole and `findTileAgain` replaces a redrawn tile. `releaseTarget` resets this state, even in the
 * middle of a move.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guide/GuideView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/city/BuildListView.h"
#include "Classes/view/popup/city/BuildUpgradeView.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"
#include "Classes/view/popup/lord/research/SciencePopupViews.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"
#include "Classes/view/popup/lord/skills/GeneralSkillUpdatePopUpView.h"
#include "Classes/view/popup/quests/AchievementNewPopUpView.h"
#include "Classes/view/popup/store/StoreView.h"
#include "Classes/view/popup/store/bag/ChestUseView.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "Classes/view/popup/troops/MakingSoldierView.h"
#include "Classes/view/popup/troops/ProductionSoldiersView.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"

// Finds the node that a step's area code names, and places the hole and the arrow of the overlay over it.

namespace game {

namespace {
// Time from the start of a camera move until the overlay points. `addGuideView` measures where the
// target is in the window, so measuring earlier would place the hole over a node that is still
// moving.
constexpr float cityMoveSeconds = 1, worldMoveSeconds = 1.1f;

/// Area code, split into its parts. Missing parts are empty.
struct Area {
    explicit Area(const std::string& code) : code(code), parts(CCCommonUtils::splitString(code, "_")) {}
    // An index past the end gives "", so the lookups below can compare a part without checking the
    // size first.
    std::string operator[](size_t index) const { return index < parts.size() ? parts[index] : ""; }
    int number(size_t index) const { return text::toInt((*this)[index]); }
    size_t size() const { return parts.size(); }
    // These tiles get special treatment: map touches are locked, pointing waits for the camera,
    // and the node is looked up again afterwards. Other "WL" and "WR" codes share only the lookup
    // in `find`.
    bool isWorldTile() const { return code == "WL_wood" || code == "WL_relic" || code == "WL_food" || code == "WL_monster"; }

    std::string code;
    std::vector<std::string> parts;
};

int sceneId() { return scenes()->getCurrentSceneId(); }
// Null outside the world scene, even if a map instance exists, so a null check on the result also
// checks the scene.
WorldMapView* shownMap() { return sceneId() == SCENE_ID_WORLD ? WorldMapView::instance() : nullptr; }
Node* inHud(const std::string& code) { return UIComponent::exists() ? hud()->getNodeByIndex(code) : nullptr; }
Node* returnButton() { return UIComponent::exists() ? hud()->m_popupReturnBtn.get() : nullptr; }

/// Returns the topmost popup if it has this class and has finished opening; otherwise null.
template <class View>
View* opened() {
    // The cast also gives null if no popup is open. A popup that is still opening counts as
    // absent, so `getPositionNode` simply tries again later.
    auto* view = dynamic_cast<View*>(popups()->getCurrentPopupView());
    return view && view->isAniComplete() ? view : nullptr;
}

// The views' `getGuideNode` methods take different arguments, which are passed through unchanged.
// Without a matching popup, the method is not called.
template <class View, class... Arguments>
Node* inPopup(const Arguments&... arguments) {
    View* view = opened<View>();
    return view ? view->getGuideNode(arguments...) : nullptr;
}

Node* inCity(const Area& area) {
    ImperialScene* city = ImperialScene::current();
    if (!city) return nullptr;
    if (area[0] == "MC") return city->getBuildById(area.number(1));
    if (area.size() != 3 && area.size() != 4) return nullptr;
    // Counting from the end serves both forms: "BU_5_cd" and "BU_MV_5_cd" both give building type
    // 5 and button "cd".
    return city->getBuildNameById(area.number(area.size() - 2), area.parts.back());
}

Node* inWorldPopup(const Area& area) {
    if (area[0] == "CZ") return inPopup<BattleView>(area.code);
    if (area[0] == "ED") return inPopup<BattleView>(area[1]);
    if (area[0] == "WBU" && area.size() >= 3 && area[1] == "monster") return inPopup<WildMonsterPopUp>();
    return nullptr;
}

Node* inLordPopup(const Area& area) {
    if (area[0] == "LE") return inPopup<GeneralsPopupView>(area.code);
    // Has to precede the next line, which would otherwise look for "out" in the research list.
    if (area[0] == "SC2" && area[1] == "out") return returnButton();
    if (area[0] == "SC1" || area[0] == "SC2") return inPopup<ScienceListView>(area[0], area[1]);
    if (area[0] == "SC3") return inPopup<SciencePopupNewView>(area.number(1));
    // Only "TA" codes get this far, because `find` passes no other kinds on. "TA_study" is in the
    // popup of a single skill, the others are in the skill list.
    if (area[1] != "study") return inPopup<GeneralSkillListPopUpView>(area.code);
    const auto* skill = opened<GeneralSkillUpdatePopUpView>();
    return skill ? skill->getGuidNode() : nullptr;
}

Node* inItemPopup(const Area& area) {
    // Has to precede the general "GD" case. Unlike `opened`, this accepts the popup while it is
    // still opening.
    if (area.code == "GD_reward") {
        auto* chest = dynamic_cast<ChestUseView*>(popups()->getCurrentPopupView());
        return chest ? chest->getGuideNode() : nullptr;
    }
    if (area[0] == "GD") return inPopup<StoreView>(area.code);
    if (area[0] == "SU") return area.size() == 2 ? inPopup<UseCDToolView>(area[1]) : nullptr;
    // Only "RL" codes are left here. "RL_use" without a third part falls through to the last line
    // and gives null.
    if (area[1] == "use" && area.size() >= 3) return inPopup<UseResToolView>(area[2]);
    return area[1] == "out" ? returnButton() : nullptr;
}

// The first part selects the place to search; the codes compared as a whole have kinds of their
// own. An unknown kind passes through to `inWorldPopup`, which returns null.
Node* find(const Area& area) {
    const std::string kind = area[0];
    if (kind == "UI") return sceneId() == SCENE_ID_REPLAY ? nullptr : inHud(area.code);
    if (kind == "MC" || kind == "BU") return inCity(area);
    if (kind == "WL" || kind == "WR") return shownMap() ? shownMap()->getNodeByType(area[1]) : nullptr;
    if (kind == "AC") return inPopup<AchievementNewPopUpView>(area.code);
    if (kind == "LI") return inPopup<BuildListView>(area[1]);
    if (kind == "BC") return inPopup<BuildUpgradeView>(area.number(1), std::string());
    if (kind == "LE" || kind == "TA" || kind == "SC1" || kind == "SC2" || kind == "SC3") return inLordPopup(area);
    if (kind == "GD" || kind == "SU" || kind == "RL") return inItemPopup(area);
    if (area.code == "UF_resource") return inPopup<BuildUpgradeView>(0, area.code);
    if (area.code == "SO_train") return inPopup<ProductionSoldiersView>(area.code);
    if (area.code == "SO_back") return opened<MakingSoldierView>() ? returnButton() : nullptr;
    if (area.code == "WB_speedup") return inHud(area.code);
    return inWorldPopup(area);
}

/// Returns what to add to the position and size of the overlay's hole, for nodes whose visible part differs from their content size; zeros
/// for other nodes.
Rect correctionOf(const Area& area) {
    // Each entry holds the shift in x and y, then the change in width and height. "UI_leader"
    // raises the bottom edge by 70 and takes 70 off the height, so the top edge stays where it
    // was.
    static const std::map<std::string, Rect> byCode{
        {"WL_wood", {10, 0, -90, -40}}, {"WL_food", {10, 0, -90, -40}}, {"WL_monster", {10, 0, -90, -40}},   {"WL_relic", {0, 72, 0, 0}},
        {"SC2_out", {-3, -3, 20, 20}},  {"UI_leader", {0, 70, 0, -70}}, {"GD_use", {0, 0, -50, -20}},        {"SO_train", {0, 5, 0, 0}},
        {"ED_attack", {0, 5, 0, 0}},    {"UI_3day", {-10, -10, 0, 0}},  {"UI_achievement", {10, 0, -10, 0}}, {"UI_goods", {0, -10, 0, 10}},
        {"AC_normal", {0, 0, -40, 0}},  {"UI_target", {10, 0, -50, 0}}, {"LE_talent", {-20, -20, 0, 0}}};
    if (const auto found = byCode.find(area.code); found != byCode.end()) return found->second;
    if (area[0] == "MC") return {0, -10, 0, 20};
    // Tested before the rule for "BU", so a collect button gets this margin of 20 on all four
    // sides instead of the one for buttons with a price.
    if (area.size() == 3 && area[2] == "collect") return {-20, -20, 40, 40};
    if (area.size() == 4 && area[3] == "collect") return {10, 10, 0, 0};
    // Include the price above a building's button.
    if (area[0] == "BU") return {-10, -10, 20, 32};
    if (area.size() == 2 && area[0] == "TA" && area[1] != "study" && area[1] != "back") return {0, -20, 0, 20};
    return {};
}

/// Returns the rectangle of the overlay's hole over a node, in window coordinates. The hole has the size at which the node is drawn, but is
/// not rotated with it.
Rect holeOver(const Node* node, const Area& area) {
    // The size comes from distances between converted corners, so scaling by parents is included:
    // a node of 100 × 50 drawn at half size gives 50 × 25. The hole is centred on the middle
    // because a rotated node's own corner may lie on another side.
    const Size own = node->getContentSize();
    const Point corner = node->convertToWorldSpace({0, 0}), middle = node->convertToWorldSpace({own.width / 2, own.height / 2});
    const Size size(corner.distance(node->convertToWorldSpace({own.width, 0})),
                    corner.distance(node->convertToWorldSpace({0, own.height})));
    const Rect more = correctionOf(area);
    return {middle.x - size.width / 2 + more.origin.x, middle.y - size.height / 2 + more.origin.y, size.width + more.size.width,
            size.height + more.size.height};
}

/// Whether the area is clear of the window's edges and of the HUD's bars.
bool isInPlainView(Rect place) {
    constexpr float bottomBars = 200, topBars = 150;
    // In a window 1136 high, for example, the place has to lie between y = 200 and y = 986.
    const Size window = windowSize();
    return place.origin.x >= 0 && place.origin.x + place.size.width <= window.width && place.origin.y >= bottomBars &&
           place.origin.y + place.size.height <= window.height - topBars;
}
}

Node* GuideController::getNode(const std::string& code) {
    const Area area(code);
    if (area.size() < 2) return nullptr;
    // For "plot", the node belongs to the overlay itself, so there is none before the overlay
    // exists.
    Node* node = area[0] != "plot" ? find(area) : m_guideView ? m_guideView->getGuideNode() : nullptr;
    // A node that is detached or hidden counts as not found, so callers never point at something
    // the player cannot see.
    return node && node->getParent() && node->isShown() ? node : nullptr;
}

void GuideController::getPositionNode(float) {
    // `step` has to be a copy: the check after `getNode` compares it with `m_currentStepId`, which
    // may have changed by then.
    const std::string step = m_currentStepId, area = attribute("area");
    if (step.empty()) return stopTimer(&GuideController::getPositionNode);
    // This step is completed without pointing at anything.
    if (area == "SO_back") return next();
    Node* target = getNode(area);
    // Stop if the step has changed: `getNode` may select a row of a list, which completes the step.
    if (!target || step != m_currentStepId) return;
    stopTimer(&GuideController::getPositionNode);
    stopTimer(&GuideController::skipLesson);
    m_targetNode = target;
    m_holdsPopups = true;
    popups()->setCanPush(false);
    // Has to come before `moveToTarget`, which uses `m_guideView` without a null check.
    createGuideView();
    if (!moveToTarget()) addGuideView(false);
}

bool GuideController::moveToTarget() {
    const Area area(attribute("area"));
    if (area.isWorldTile()) {
        // The map needs no null check: `getPositionNode` has just found this tile through
        // `shownMap()`, and `followTarget` calls this function only for "MC" and "BU" codes.
        shownMap()->isTouchLocked = true;
        lockInput();
        startTimer(&GuideController::movingCallBack, worldMoveSeconds);
        return true;
    }
    // A code such as "BU_MV_5_cd" asks for the move even if the button is already in view.
    const bool isNamedMove = area.size() == 4 && area[1] == "MV";
    const bool isOutOfSight = area[0] == "BU" && !isInPlainView(holeOver(m_targetNode, area));
    // The request is cleared even if there is another reason to move or no city. Otherwise, it
    // would carry over and scroll in a later step.
    const bool wasAsked = std::exchange(m_scrollFirst, false);
    ImperialScene* city = ImperialScene::current();
    if (!city || !(area[0] == "MC" || isNamedMove || isOutOfSight || wasAsked)) return false;
    lockInput();
    // Blocks the overlay's touches during the move; `addGuideView` lifts this when it points.
    m_guideView->setBlockAllTouches(true);
    city->setUnMoveScence(false);
    const int place = area.number(isNamedMove ? 2 : 1);
    city->onMoveToBuild(place, true);
    // Remembered so that `releaseTarget` can stop the effect on this building.
    m_pulsingBuildingId = buildings()->getMaxLvBuildByType(place);
    startTimer(&GuideController::movingCallBack, cityMoveSeconds);
    return true;
}

void GuideController::movingCallBack(float) { addGuideView(true); }

void GuideController::addGuideView(bool afterMove) {
    // The step may have been left while the camera was moving; `releaseTarget` has then cleared
    // the target.
    if (!m_targetNode) return;
    const Area area(attribute("area"));
    if (afterMove && ImperialScene::current()) ImperialScene::current()->setUnMoveScence(false);
    if (afterMove && shownMap()) shownMap()->isTouchLocked = false;
    if (area.isWorldTile()) {
        // The map may have replaced the tile's node during the move. If the tile is gone, the
        // tutorial ends for now.
        m_targetNode = getNode(area.code);
        worldCameraFollow = true;
        if (!m_targetNode) return setGuide("");
    }
    // The player is already in the scene to which this button leads, so the step counts as done.
    if ((area.code == "UI_world_back" && sceneId() == SCENE_ID_CITY) || (area.code == "UI_world_go" && sceneId() == SCENE_ID_WORLD))
        return next();
    createGuideView();
    m_guideView->setBlockAllTouches(false);
    // An enforced step cancels the pending `clearLock`. Otherwise, the lock set for the camera
    // move is lifted now; without a move, it is left alone.
    if (attribute("enforce") == "1")
        stopTimer(&GuideController::clearLock);
    else if (afterMove)
        clearLock();
    m_isPointing = true;
    pointAt(holeOver(m_targetNode, area));
    recordStep(pointedRecord);
}

void GuideController::pointAt(Rect hole) {
    const int arrow = text::toInt(attribute("arrow"));
    // Kept for `followTarget`, which compares the target's place with the hole as last drawn.
    m_pointedAt = hole;
    // Only enforced steps get the cover; the arrow is set in both cases.
    if (attribute("enforce") == "1") m_guideView->addCover(hole, arrow);
    m_guideView->setArrow(hole.origin, static_cast<int>(hole.size.width), static_cast<int>(hole.size.height), arrow);
}

/// Moves the hole along with its target, for example while a ring menu unfolds. Otherwise, the overlay would block the target.
void GuideController::followTarget() {
    constexpr float slack = 12;
    if (!m_isPointing || !m_targetNode || !m_guideView) return;
    const Area area(attribute("area"));
    const Rect hole = holeOver(m_targetNode, area);
    // The comparison is with the last drawn hole, not the last check, so slow drift adds up: after
    // three shifts of 5 in one direction, 15 exceeds the slack of 12 and the hole is redrawn.
    if (hole.origin.distance(m_pointedAt.origin) <= slack && std::abs(hole.size.width - m_pointedAt.size.width) <= slack) return;
    // If the camera has to move below, `m_isPointing` becomes false. This function then does
    // nothing until `addGuideView` points again.
    pointAt(hole);
    // If the player has dragged the target out of view through the hole, move the camera back to it.
    if ((area[0] == "MC" || area[0] == "BU") && !isInPlainView(hole)) m_isPointing = !moveToTarget();
}

/// Finds the target's tile again, because the map creates new nodes whenever tiles arrive from the server.
bool GuideController::findTileAgain() {
    const Area area(attribute("area"));
    if (!area.isWorldTile()) return false;
    // No search is needed while the camera moves: `addGuideView` finds the node when the camera stops.
    if (!m_isPointing) return true;
    // The flag is off only for this lookup and has to be on again afterwards, because the map
    // requests no tiles while it is false.
    worldCameraFollow = false;
    m_targetNode = getNode(area.code);
    worldCameraFollow = true;
    // If the tile is gone, `m_targetNode` is now null, and `followTarget` stays idle.
    return m_targetNode;
}

void GuideController::releaseTarget() {
    // Let the map request tiles again, which it does not do while this flag is false.
    worldCameraFollow = true;
    if (ImperialScene* city = m_targetNode ? ImperialScene::current() : nullptr) {
        city->setUnMoveScence(false);
        // The id is reset to 0, so a later release does not refer to this building again.
        city->doStopShadow(std::exchange(m_pulsingBuildingId, 0));
    }
    if (m_targetNode && shownMap()) {
        shownMap()->getViewport()->setForceStopScroll(false);
        // If the step is left during the move, `addGuideView` will return early and not unlock the
        // map, so it is done here. Once the arrow is shown, the map has already been unlocked.
        if (!m_isPointing) shownMap()->isTouchLocked = false;
    }
    // Cleared last, because the branches above depend on both values.
    m_targetNode = nullptr;
    m_isPointing = false;
}

}

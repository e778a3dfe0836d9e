/*
 * Turns a player's steps into touches and tells whether they had an effect. Most taps on nodes and
 * texts end in `pressAt`, which compares the screen before and after, and `rest` then lets
 * replies, transitions and map tiles arrive before the next step. Targets on the ground of city or
 * map first pass through `dragIntoView`. A march follows the order `goToWorld`, `tapTile`,
 * `choose`, `setOut`, since each needs what the one before has opened.
 */
#include "tests/support/RoadStage.h"

#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/view/guide/GuideView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/transition/SceneTransition.h"
#include "tests/support/Look.h"

namespace game {

namespace {
constexpr Point middle{320, 426};

// Without a map this is false, so that `rest` does not wait for tiles in the city.
bool isMapFilling() {
    WorldMapView* map = WorldMapView::instance();
    return map && (!map->state().answeredTiles.empty() || map->state().isCreatingTiles);
}
}

// The second `settle` covers requests sent while the scene was loading or during the 0.8 seconds
// of frames.
void RoadStage::rest() {
    settle();
    EXPECT_TRUE(eventually([] { return !SceneTransition::isUnderWay() && !isMapFilling(); }));
    frames(8, 0.1f);
    settle();
}

// Accepts null, so that callers can pass the result of a search directly. For a node that is no
// button, a change of the screen decides.
bool RoadStage::press(const Node* node) { return node && pressAt(middleOf(node), dynamic_cast<const Button*>(node)); }

testing::AssertionResult RoadStage::pressText(const std::string& text) {
    const Node* label = findText(front(), text);
    if (!label) return shows(text);
    // A caption may be drawn outside the box of its button: tap the button itself.
    const Node* node = label;
    while (node && !dynamic_cast<const Button*>(node)) node = node->getParent();
    if (node ? press(node) : pressAt(label->getParent()->convertToWorldSpace(label->getPosition()))) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "nothing reacts to a tap on \"" << text << "\" among " << screenText();
}

// The highlight must be read between touch and release. If there is none, the look of the page is
// taken before the release and compared afterwards; countdowns and slightly grown resources do not
// count as a change. The old page is compared by address and not used again, because the tap may
// have closed it.
bool RoadStage::pressAt(Point place, const Button* button) {
    touchDown(place);
    const bool isLit = button && button->isHighlighted();
    const auto* page = top();
    const Look before = isLit ? Look() : lookOf(front());
    frames();
    touchUp(place);
    frames();
    rest();
    return isLit || top() != page || !differences(before, lookOf(front())).empty();
}

void RoadStage::pressBack() { Director::getInstance()->getKeypadDispatcher()->dispatchBack(); }

// The limit of ten steps turns a popup that does not close into a failed expectation instead of an
// endless loop.
void RoadStage::goHome() {
    constexpr int mostSteps = 10;
    rest();
    for (int step = 0; step < mostSteps && (top() || !isInCity()); ++step) {
        pressBack();
        rest();
    }
    EXPECT_TRUE(isInCity() && !top()) << screenText();
}

void RoadStage::write(const std::string& words, int field) {
    // The tap must come first, because `insertText` is not told which field is meant.
    tap(allShown<InputFieldMultiLine>(top()).at(field));
    TextInput::shared()->insertText(words);
}

void RoadStage::dragIntoView(const std::function<Point()>& place) {
    constexpr int mostDrags = 20;
    constexpr float nearEnough = 120, longestDrag = 250;
    for (int count = 0; count < mostDrags && place().distance(middle) > nearEnough; ++count) {
        // A place at (320, 926) is 500 away, so the factor is 0.5 and the drag goes from (320,
        // 551) to (320, 301). `place` is called anew each time, because the drag moves the ground.
        const Point way = (middle - place()) * std::min(1.0f, longestDrag / place().distance(middle));
        // Drag slowly, so that the ground does not glide on after the release.
        drag(middle - way * 0.5f, middle + way * 0.5f, 24);
        rest();
    }
}

void RoadStage::followPointer(const std::function<void()>& meddle) {
    constexpr int mostTurns = 500;
    const auto guide = &GuideController::share;
    std::set<std::string> seen;
    for (int turn = 0; turn < mostTurns && guide()->isInTutorial(); ++turn) {
        const std::string step = guide()->getCurrentId();
        if (seen.insert(step).second) meddle();
        seconds(0.3f);
        settle();
        // The step may have advanced during the wait; a tap would then meet the next step's
        // target.
        if (guide()->getCurrentId() != step) continue;
        const GuideView* view = guide()->getGView();
        const Rect hole = view ? view->getHole() : Rect();
        // In such a row the tap goes near the right end: 570 instead of 300 for a hole 600 wide.
        const bool isRowWithButton = guide()->getStepAttribute(step, "area") == "UF_resource";
        if (dialog())
            confirm();
        else if (hole.size.width > 0)
            tap(hole.origin + Point(hole.size.width * (isRowWithButton ? 0.95f : 0.5f), hole.size.height / 2));
        else if (view && view->getGuideNode())
            tap(Point(320, 500));
    }
    EXPECT_FALSE(guide()->isInTutorial()) << "stuck at " << guide()->getCurrentId();
    settle();
}

// The city

FunBuild* RoadStage::findBuilding(int id) const {
    return findShown<FunBuild>(scene(), [id](FunBuild* each) { return each->getId() == id; });
}

bool RoadStage::tapBuilding(int id) {
    if (!findBuilding(id)) return false;
    dragIntoView([&] { return middleOf(findBuilding(id)->getTouchNode()); });
    return press(findBuilding(id)->getTouchNode());
}

// The world

WorldController* RoadStage::world() { return WorldController::getInstance(); }

bool RoadStage::goToWorld() {
    tap(hud()->m_homeBG);
    // Wait for the map before `rest`, which would otherwise not wait for its tiles.
    if (!eventually([] { return map() && !SceneTransition::isUnderWay(); })) return false;
    rest();
    return true;
}

int RoadStage::nearest(WorldCityType type, const std::function<bool(const WorldCityInfo&)>& fits) {
    // Sorted by distance, so the first entry is the nearest. Of two tiles equally far away, the
    // one visited later stays.
    std::map<double, int> found;
    for (const auto& [index, tile] : world()->tiles)
        if (tile.type == type && tile.owner.empty() && tile.resourceType < 2 && (!fits || fits(tile)))
            found[world()->getDistance(tile)] = index;
    return found.empty() ? -1 : found.begin()->second;
}

void RoadStage::tapTile(int index) {
    const auto place = [index] { return map()->getMap()->convertToWorldSpace(DynamicTiledMap::positionOfTile(index)); };
    dragIntoView(place);
    tap(place());
    rest();
}

bool RoadStage::choose(TileButtonState action) { return map()->getTilePopup() && press(map()->getTilePopup()->findButton(action)); }

bool RoadStage::setOut() { return shown<BattleView>() && press(shown<BattleView>()->getGuideNode("attack")); }

int RoadStage::soldiersAtHome() {
    int total = 0;
    for (const auto& [id, kind] : data()->armyList) total += kind.free;
    return total;
}

// Checks the condition before each step, so nothing runs if it already holds, and once more at the
// end, so that the last step counts too.
bool RoadStage::marchOn(const std::function<bool()>& condition) {
    for (int second = 0; second < 600 && !condition(); ++second) {
        frames(1, 1);
        settle();
    }
    return condition();
}

}

#pragma once

#include "Classes/controller/PopupViewController.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {

class FunBuild;
class WorldController;

/// Adds to `PlayStage` the steps that a player takes by touch. Each step, except `pressBack` and `write`, waits for the replies and
/// animations that it causes. A step that returns false did not find its target, or nothing reacted to the tap.
class RoadStage : public PlayStage {
protected:
    /// Returns the top popup if it is of this class, else null.
    template <class View = PopupBaseView>
    static View* top() {
        return dynamic_cast<View*>(popups()->getCurrentPopupView());
    }
    /// Returns the first visible node of this class on the screen, or null.
    template <class T>
    static T* shown() {
        return findShown<T>(Director::getInstance()->getRunningScene());
    }
    /// Returns the top popup, or the scene if no popup is open.
    Node* front() const { return top() ? static_cast<Node*>(top()) : scene(); }
    testing::AssertionResult shows(const std::string& text) const { return showsText(front(), text); }
    /// Returns all visible text of `front()`, for failure messages.
    std::string screenText() const { return allTextIn(front()); }

    /// Waits until the server has replied, the scene is loaded and short animations are over.
    void rest();
    bool press(const Node* node);
    /// Taps the button with this text, or the text itself if it is not part of a button.
    testing::AssertionResult pressText(const std::string& text);
    void pressBack();
    /// Closes all popups, also those that report a new level, and returns from the map to the city.
    void goHome();
    /// Types into the `InputFieldMultiLine` with this index in the top popup.
    void write(const std::string& words, int field = 0);
    /// Drags the ground of city or map until a place on it, given in window points, is near the middle of the window. Gives up after some
    /// drags, for example at the edge of the map.
    void dragIntoView(const std::function<Point()>& place);

    /// Plays the tutorial to its end by tapping what it highlights. `meddle` runs once at the start of each step.
    void followPointer(const std::function<void()>& meddle = [] {});

    // The city
    /// Returns the building with this id, or the free plot with this number; null if it is not shown.
    FunBuild* findBuilding(int id) const;
    bool tapBuilding(int id);

    // The world
    static WorldMapView* map() { return WorldMapView::instance(); }
    static WorldController* world();
    bool goToWorld();
    /// Returns the index of the nearest unowned tile of this type, or -1. Of the resource fields, only those with wood or food count.
    static int nearest(WorldCityType type, const std::function<bool(const WorldCityInfo&)>& fits = nullptr);
    void tapTile(int index);
    /// Taps this action in the ring of buttons around the selected tile.
    bool choose(TileButtonState action);
    /// Starts the march with the soldiers that the screen suggests.
    bool setOut();
    static int soldiersAtHome();
    /// Runs the game in steps of one second until the condition holds, for about ten minutes at most.
    bool marchOn(const std::function<bool()>& condition);

private:
    /// Taps, and returns whether anything reacted: the button was highlighted, or the screen has changed.
    bool pressAt(Point place, const Button* button = nullptr);
};

}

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

/// The whole game, and the steps that a player takes in it with his finger. Each step waits for what it has set going; those
/// that give false did not find what they were to tap, or nobody heard the finger.
class RoadStage : public PlayStage {
protected:
    /// The popup on top, when it is of this class.
    template <class View = PopupBaseView>
    static View* top() {
        return dynamic_cast<View*>(popups()->getCurrentPopupView());
    }
    /// Anywhere on the screen.
    template <class T>
    static T* shown() {
        return findShown<T>(Director::getInstance()->getRunningScene());
    }
    /// The popup on top, or without one the scene.
    Node* front() const { return top() ? static_cast<Node*>(top()) : scene(); }
    testing::AssertionResult shows(const std::string& text) const { return showsText(front(), text); }
    /// All of it, for failures.
    std::string screenText() const { return allTextIn(front()); }

    /// Until the server has answered, the scene stands and short animations are over.
    void rest();
    bool press(const Node* node);
    /// The button that bears this text, or else the text itself.
    testing::AssertionResult pressText(const std::string& text);
    void pressBack();
    /// Out of all popups, also those that tell of a new level, and back from the map.
    void goHome();
    /// Into the field with this number of the popup on top.
    void write(const std::string& words, int field = 0);
    /// Drags the ground of city or map until a place on it, given in window points, is clear of the main HUD.
    void dragIntoView(const std::function<Point()>& place);

    /// Taps into the hole, or a story away, until the tutorial is over. `meddle` comes first, once for each step.
    void followPointer(const std::function<void()>& meddle = [] {});

    // The city
    /// By the building's id, or the number of a free plot.
    FunBuild* findBuilding(int id) const;
    bool tapBuilding(int id);

    // The world
    static WorldMapView* map() { return WorldMapView::instance(); }
    static WorldController* world();
    bool goToWorld();
    /// The nearest tile of this kind that nobody holds; of fields, one of wood or food.
    static int nearest(WorldCityType type, const std::function<bool(const WorldCityInfo&)>& fits = nullptr);
    void tapTile(int index);
    /// In the ring of the tapped tile.
    bool choose(TileButtonState action);
    /// With the soldiers that the screen suggests.
    bool setOut();
    static int soldiersAtHome();
    /// Lets time pass in long steps, for ten minutes at most.
    bool marchOn(const std::function<bool()>& condition);

private:
    /// Whether somebody has heard it: a button lights up, and after anything else the screen says something new.
    bool pressAt(Point place, const Button* button = nullptr);
};

}

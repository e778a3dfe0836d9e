#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/HFViewport.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/engine.h"

namespace game {

class FunBuild;
class FunBuildBtnsView;
class SpeBuild;

/// The player's city: shows the building records as buildings on a map, keeps both in step, and answers the fingers.
///
/// Plots are numbered 0 to 23 within the wall and 100 to 129 outside. A building's id is its type × 1000 + its plot.
class ImperialScene : public Layer, public ITouchDelegate, public LayoutOwner {
public:
    static ImperialScene* create();
    /// The city when it is what the player sees, else null.
    static ImperialScene* current();

    // Looking for places, in ImperialScene.cpp
    /// Where the tutorial points for a type of building or an empty plot; locks the camera. May be null.
    Node* getBuildById(int typeOrPlot);
    /// A button of the building's ring or badge: "up", "detail", "soldier", "science", "forge", "cd", "troop", "collect".
    Node* getBuildNameById(int type, const std::string& key);
    /// The plot itself when it is free, else the first free one on its side of the wall; −1 when there is none.
    int findCanBuildTile(int plot) const;
    /// Opens a building's ring as if it had been tapped.
    void showBuildBtns(int buildingId);
    /// A look at a building before it is ordered.
    void doShowTmpBuild(int plot, int itemId);
    void doHideTmpBuild(int plot);

    // The camera, in ImperialSceneCamera.cpp
    enum Focus { FocusUpperLeft = 1, FocusCentre = 2, FocusCentreKeepScale = 4, FocusLeft = 7 };
    void onMoveToPos(float x, float y, int focus, float duration, float scale = 1, bool bounded = false);
    /// Brings a place of the map to a place of the window.
    void onMoveToPosDir(float x, float y, float screenX, float screenY, float duration, bool bounded = false);
    /// Centres on the highest building of a type or on a plot, and lets it pulse.
    void onMoveToBuild(int typeOrPlot, bool = false);
    void onMoveToBuildAndOpen(int plotOrBuilding, int focus, float duration, bool bounded = false);
    /// Shows the way with a bouncing arrow. With `keep`, going back to the saved place leaves the camera here once.
    void onMoveToBuildAndPlay(int plotOrBuilding, bool keepArrow = false);
    void onMoveToSpeBuildAndPlay(int specialId, bool keepArrow = false);
    /// An arrow that visits the fields in turn, for the tutorial's harvest.
    void makeCanPlayArrowPoint();
    /// From the map to the window.
    Point getSceenPt(float x, float y) const;
    float getTouchLayerScale() const;
    void setUnMoveScence(bool locked);

    // What the buildings ask for
    void addToMovingLayer(Node* node, int zOrder);
    void onShowBtnsView(float x, float y, int buildingId);
    void onResetLastBuildId();
    void doStopShadow(int buildingId);

    // Flights to the main HUD, in ImperialSceneFlights.cpp
    /// Resources from a building; `type` is a resource code, −1 for what the building makes.
    void onFlyOutPut(int buildingId, int amount, int type = -1);
    void flyBall(int buildingId, int kind, bool = false);
    /// A building was demolished: power is lost.
    void flyJianBall(int buildingId, int kind, bool = false);
    /// Kind 1 flies power, 2 experience, 0 both.
    void onFlyTroopParticle(float x, float y, int kind);

    void reSetTalkTime();

private:
    void bindLayout(LayoutBinder& layout) override;
};

}

#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/engine.h"
#include "Classes/scene/cropscene/CityNode.h"

namespace game {

class Animal;
class CityAir;
class CityCamera;
class FunBuild;
class FunBuildBtnsView;
class GuideArrow;
class SpeBuild;
class SpeBuildBtnsView;
enum class Turn;

/// The player's city: shows the building records as buildings on a map, keeps both in step, and answers the fingers.
///
/// Plots are numbered 0 to 23 within the wall and 100 to 129 outside. A building's id is its type × 1000 + its plot.
class ImperialScene : public Layer, public ITouchDelegate, public LayoutOwner {
public:
    static ImperialScene* create();
    /// The city when it is what the player sees, else null.
    static ImperialScene* current();
    /// Whether the buildings stand: their pictures arrive a moment after the scene.
    bool isBuilt() const { return m_isBuilt; }

    // Looking for places, in ImperialScene.cpp
    /// What the player would tap for a type of building or an empty plot. May be null.
    Node* getBuildById(int typeOrPlot) const;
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
    /// The same for the first land that can be cleared, if there is any.
    void showNextLand();
    /// An arrow that visits the fields in turn, for the tutorial's harvest.
    void makeCanPlayArrowPoint();
    /// From the map to the window.
    Point getSceenPt(float x, float y) const;
    float getTouchLayerScale() const;
    /// As `getSceenPt`, at the end of the view's present movement.
    Point getFinalScreenPoint(Point place) const;
    /// Brings a place of the map to one of the window, in place of the view's present movement.
    void redirectView(Point place, Point inWindow, float duration);
    void setUnMoveScence(bool locked);

    // What the buildings ask for
    void addToMovingLayer(Node* node, int zOrder);
    void onShowBtnsView(float x, float y, int buildingId);
    float getRingWidth() const;
    /// Closes it instead when it is open at that place.
    void onShowSpeBtnsView(float x, float y, int specialId);
    void closeRing();
    /// Whether the buttons around a tapped place reach below this height of the window.
    bool isRingBelow(float height) const;
    bool isOnRing(Touch* touch) const;
    void hideFlyArrow();
    void onResetLastBuildId();
    void doStopShadow(int buildingId);

    // Flights to the main HUD, in ImperialSceneFlights.cpp
    /// Resources from a building; `type` is a resource code, −1 for what the building makes.
    void onFlyOutPut(int buildingId, int amount, int type = -1);
    void flyBall(int buildingId, int kind, bool = false);
    /// A building was demolished: power is lost.
    void flyJianBall(int buildingId, int kind, bool = false);
    enum Flight { FlyBoth, FlyPower, FlyExperience };
    /// From a place of the window.
    void onFlyTroopParticle(float x, float y, int kind);

    /// The soldiers on the square follow the army.
    void onPlayMoveTroops();
    void addAnimal(int place, int kind);
    /// A land block's sign has faded out.
    void onRemoveSpeBuild(int blockId);
    /// The city has just talked to the player, so it keeps quiet for a while.
    void reSetTalkTime() { m_quietTicks = 0; }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    ~ImperialScene() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    Node* addLayer(int zOrder);
    /// A cargo that waits is shown first, unless the player is still being led.
    static bool opensAtPort();
    void buildingCallBack();
    void buildOn(float);
    void finishCity();
    void peopleLoaded();
    void showFirst();
    void startGuide(float seconds = 0);
    void askAfterEntry();
    void getScienceData();
    void recordGaid();
    void initBgTree();

    // Buildings
    static constexpr int lastOfferedPlot = 18;  // within the wall
    static bool isPlot(int number);
    /// A free plot shows there.
    static bool isOffered(int plot);
    Node* plot(int number) const;
    FunBuild* buildingOn(int plot) const;
    FunBuild* building(int id) const;
    void doUpdateInfo();
    /// With the building that stands there, or the free ground.
    void fill(int plot);
    /// Puts a new node on its plot in place of what stands there.
    FunBuild* place(int plot, int id);
    void settle(FunBuild* node);
    void clearPlot(int plot);
    /// Its plot turns into the building that was ordered there.
    void doCreateBuild(int buildingId);
    void doOpenBuildEnd(int buildingId);
    /// A new node, with the look of the new level.
    void onUpgradeNewBuild(int buildingId);
    void doResetBuild(int buildingId);
    void onFinishMoveBuild(Object* move);
    void onOpenNewBuild(Object* = nullptr);
    void onRemoveTmpBuild(Object*);

    // The tick, in ImperialSceneTick.cpp
    void onEnterFrame(float seconds);
    void showTurn(int buildingId, Turn turn);
    void refresh(int buildingId);
    void downloadXML(float seconds);
    void askNextBuilding(float seconds);

    // Land blocks and special places, in ImperialSceneLand.cpp
    void initBigTile();
    void refreashTile();
    void addLand(int blockId);
    void pointAtPlace(const SpeBuild& place, bool keepArrow);
    SpeBuild* addSpecial(Node* place, int id);
    void removeSpecial(CCSafeObject<SpeBuild>& special);
    void unLockTile(Object* blockId);
    void createActiveBd(Object* = nullptr);

    // Fingers, in ImperialSceneTouch.cpp
    bool onBeginScroll(Point) override;
    void onBeginZoom(Point, Point) override;
    void onSingleTouchBegin(Touch* touch) override;
    void onSingleTouchEnd(Touch* touch) override;
    using ITouchDelegate::onSingleTouchBegin;
    using ITouchDelegate::onSingleTouchEnd;
    bool isDeaf() const;
    void tapPlot(Touch* touch);
    void tapElsewhere(Touch* touch);
    void unLockTouch(float seconds);
    void canSingleTouch(float seconds);

    // The camera
    void saveCurPos(Object*);
    void goBackOldPos(Object*);
    void moveMapToPosition(Object* place);
    void guideEnd(Object*);
    void stopArrowClick(float seconds = 0);
    /// A glow where a quest wants a building.
    void checkTileGlow(Object* = nullptr);

    // Flights
    void playFlyTroopParticle(Point from, Point to, const std::string& arrival);
    void onPowerADD(Object*);
    void showHarvestEffect(Object*);
    void scheduleHarvestEffect(float seconds);
    void onShowTalkView(Object*);
    void refreshSoldiers(Object* = nullptr);

    // The map and the layers over it, from below
    CCSafeObject<Layer> m_touchLayer;
    CityLayers m_layers;
    CCSafeObject<Node> m_topLayer, m_glowNode, m_forest;
    CCSafeObject<CityCamera> m_camera;
    CCSafeObject<FunBuildBtnsView> m_ring;
    CCSafeObject<SpeBuildBtnsView> m_speRing;
    CCSafeObject<GuideArrow> m_arrow;
    CCSafeObject<CityAir> m_air;

    // Places of the layout
    std::vector<CCSafeObject<Node>> m_plots, m_landNodes, m_animalNodes;
    CCSafeObject<Node> m_flagNode, m_flagNode1, m_hdNode, m_desNode1, m_FountainTouchNode, m_soldierNode, m_squareNode, m_roadNode;

    std::map<int, CCSafeObject<FunBuild>> m_buildings;  // by building id
    std::map<int, CCSafeObject<SpeBuild>> m_lands;      // by block id
    CCSafeObject<SpeBuild> m_flags[2], m_hall;
    std::map<int, CCSafeObject<Animal>> m_animals;  // by place

    /// What is left of building the city. One a frame, so that none holds the screen up.
    std::deque<std::function<void()>> m_steps;

    int m_lastId = -1;  // whose ring is open: a plot
    int m_pressedPlot = -1;
    bool m_hasTouchBegun = false;
    int m_previewPlot = -1;
    int m_quietTicks = 0;
    int m_askedId = 0;
    bool m_isBuilt = false, m_isTouchEnabled = true, m_isTouchLocked = false;
};

}

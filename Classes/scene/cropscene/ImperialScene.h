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

/// The player's city: shows the buildings of the model on a map, keeps the map up to date with the model, and handles touches.
///
/// Plots are numbered 0 to 23 inside the wall and 100 to 129 outside. A building's id is its type × 1000 + its plot.
class ImperialScene : public Layer, public ITouchDelegate, public LayoutOwner {
public:
    static ImperialScene* create();
    /// Returns the city if it is the present scene, else null.
    static ImperialScene* current();
    /// Whether the buildings have been added. When the scene opens, their pictures must first be loaded.
    bool isBuilt() const { return m_isBuilt; }

    // Access to buildings and free plots for other screens, in ImperialScene.cpp
    /// Returns the node that the player can tap: the highest building of a type, or a free plot. Null if there is none.
    Node* getBuildById(int typeOrPlot) const;
    /// For the tutorial: returns a button in the badge of a building of this type, or in the open ring. May be null. `key` is "up",
    /// "detail", "soldier", "science", "forge", "cd", "troop" or "collect".
    Node* getBuildNameById(int type, const std::string& key);
    /// Returns `plot` if it is free, else another free plot on the same side of the wall; −1 if it finds none.
    int findCanBuildTile(int plot) const;
    /// Opens a building's ring of buttons, whatever its badge offers.
    void showBuildBtns(int buildingId);
    /// Shows a preview of a building on its plot, before the player orders it.
    void doShowTmpBuild(int plot, int itemId);
    void doHideTmpBuild(int plot);

    // Camera movements, in ImperialSceneCamera.cpp
    enum Focus { FocusUpperLeft = 1, FocusCentre = 2, FocusCentreKeepScale = 4, FocusLeft = 7 };
    void onMoveToPos(float x, float y, int focus, float duration, float scale = 1, bool bounded = false);
    /// Moves the camera until a point of the map is at a point of the window.
    void onMoveToPosDir(float x, float y, float screenX, float screenY, float duration, bool bounded = false);
    /// Centres the camera on the highest building of a type or on a plot, and makes the building pulse. 1 stands for the castle.
    void onMoveToBuild(int typeOrPlot, bool = false);
    void onMoveToBuildAndOpen(int plotOrBuilding, int focus, float duration, bool bounded = false);
    /// Moves the camera to a building or plot and points at it with a bouncing arrow. When a screen closes, the camera normally returns to
    /// the saved view; with `keepArrow`, it stays at the arrow.
    void onMoveToBuildAndPlay(int plotOrBuilding, bool keepArrow = false);
    void onMoveToSpeBuildAndPlay(int specialId, bool keepArrow = false);
    /// Like `onMoveToBuildAndPlay`, for the first block of land that can be cleared, if there is one.
    void showNextLand();
    /// Points an arrow at each field in turn, for a tutorial step that the present table lacks.
    void makeCanPlayArrowPoint();
    /// Converts a point of the map to a point of the window.
    Point getSceenPt(float x, float y) const;
    float getTouchLayerScale() const;
    /// Like `getSceenPt`, for the view at the end of the present camera movement.
    Point getFinalScreenPoint(Point place) const;
    /// Moves the camera until `place` is at a point of the window. Replaces the present movement.
    void redirectView(Point place, Point inWindow, float duration);
    void setUnMoveScence(bool locked);

    // Rings of buttons, highlights and other nodes on the map
    void addToMovingLayer(Node* node, int zOrder);
    void onShowBtnsView(float x, float y, int buildingId);
    float getRingWidth() const;
    /// Opens the ring of a special place. Unused in the game.
    void onShowSpeBtnsView(float x, float y, int specialId);
    void closeRing();
    /// Whether an open ring of buttons extends below this height in the window.
    bool isRingBelow(float height) const;
    bool isOnRing(Touch* touch) const;
    void hideFlyArrow();
    void onResetLastBuildId();
    void doStopShadow(int buildingId);

    // Icons that fly to the main HUD, in ImperialSceneFlights.cpp
    /// Shows resources that fly from a building. `type` is a resource code; −1 stands for the resource that the building produces.
    void onFlyOutPut(int buildingId, int amount, int type = -1);
    void flyBall(int buildingId, int kind, bool = false);
    /// Shows sparks that fly from a demolished building to the lord's power and experience.
    void flyJianBall(int buildingId, int kind, bool = false);
    enum Flight { FlyBoth, FlyPower, FlyExperience };
    /// Shows sparks that fly from a point of the window to the lord's power, to his experience or to both, depending on `kind`, a `Flight`.
    void onFlyTroopParticle(float x, float y, int kind);

    /// Updates the soldiers on the parade ground after the army has changed.
    void onPlayMoveTroops();
    void addAnimal(int place, int kind);
    /// Removes a land block whose fade-out has ended.
    void onRemoveSpeBuild(int blockId);
    /// Restarts the pause before the next advice to the player.
    void reSetTalkTime() { m_quietTicks = 0; }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    ~ImperialScene() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    Node* addLayer(int zOrder);
    /// Returns whether the first view of the city is the port. That is so if there is cargo to collect, unless the player is new or in the
    /// tutorial.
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

    // Buildings on their plots
    static constexpr int lastOfferedPlot = 18;  // the last plot within the wall on which the player can build
    static bool isPlot(int number);
    /// Returns whether the plot has a node when it is free. The node shows the ground, on which the player can tap to build. Outside the
    /// wall, every free plot has a node, but the ground stays hidden while the land is locked.
    static bool isOffered(int plot);
    Node* plot(int number) const;
    FunBuild* buildingOn(int plot) const;
    FunBuild* building(int id) const;
    void doUpdateInfo();
    /// Adds the node of the building on this plot, or of the free plot.
    void fill(int plot);
    /// Creates the node for a building or free plot, and replaces the plot's previous node.
    FunBuild* place(int plot, int id);
    void settle(FunBuild* node);
    void clearPlot(int plot);
    /// Turns the free plot into the building that was ordered there.
    void doCreateBuild(int buildingId);
    void doOpenBuildEnd(int buildingId);
    /// Replaces the building's node, because the new level may look different.
    void onUpgradeNewBuild(int buildingId);
    void doResetBuild(int buildingId);
    void onFinishMoveBuild(Object* move);
    void onOpenNewBuild(Object* = nullptr);
    void onRemoveTmpBuild(Object*);

    // Functions that timers call, most of them in ImperialSceneTick.cpp
    void onEnterFrame(float seconds);
    void showTurn(int buildingId, Turn turn);
    void refresh(int buildingId);
    void downloadXML(float seconds);
    void askNextBuilding(float seconds);

    // Land blocks and special places, most of them in ImperialSceneLand.cpp
    void initBigTile();
    void refreashTile();
    void addLand(int blockId);
    void pointAtPlace(Point place, bool keepArrow);
    SpeBuild* addSpecial(Node* place, int id);
    void removeSpecial(CCSafeObject<SpeBuild>& special);
    void unLockTile(Object* blockId);
    void createActiveBd(Object* = nullptr);

    // Handling of touches, in ImperialSceneTouch.cpp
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

    // Camera movements and highlights, in ImperialSceneCamera.cpp
    void saveCurPos(Object*);
    void goBackOldPos(Object*);
    void moveMapToPosition(Object* place);
    void guideEnd(Object*);
    void stopArrowClick(float seconds = 0);
    /// Highlights the building of `views::buildingOfQuest`, or a plot for it.
    void checkTileGlow(Object* = nullptr);

    // Flying icons, advice and soldiers, in ImperialSceneFlights.cpp
    void playFlyTroopParticle(Point from, Point to, const std::string& arrival);
    void onPowerADD(Object*);
    void showHarvestEffect(Object*);
    void scheduleHarvestEffect(float seconds);
    void onShowTalkView(Object*);
    void refreshSoldiers(Object* = nullptr);

    // The map with its layers, and the nodes above the map
    CCSafeObject<Layer> m_touchLayer;
    CityLayers m_layers;
    CCSafeObject<Node> m_topLayer, m_glowNode, m_forest;
    CCSafeObject<CityCamera> m_camera;
    CCSafeObject<FunBuildBtnsView> m_ring;
    CCSafeObject<SpeBuildBtnsView> m_speRing;
    CCSafeObject<GuideArrow> m_arrow;
    CCSafeObject<CityAir> m_air;

    // Nodes of the layout
    std::vector<CCSafeObject<Node>> m_plots, m_landNodes, m_animalNodes;
    CCSafeObject<Node> m_flagNode, m_flagNode1, m_hdNode, m_desNode1, m_FountainTouchNode, m_soldierNode, m_squareNode, m_roadNode;

    std::map<int, CCSafeObject<FunBuild>> m_buildings;  // the key is the building's id
    std::map<int, CCSafeObject<SpeBuild>> m_lands;      // the key is the land block's id
    CCSafeObject<SpeBuild> m_flags[2], m_hall;
    std::map<int, CCSafeObject<Animal>> m_animals;  // the key is the number of the animal's place

    /// The remaining steps that add the buildings and other nodes when the scene opens. One step runs in each frame, so that no frame takes
    /// too long.
    std::deque<std::function<void()>> m_steps;

    int m_lastId = -1;  // plot on which the next tap only closes the ring of buttons; −1 if there is none
    int m_pressedPlot = -1;
    bool m_hasTouchBegun = false;
    int m_previewPlot = -1;
    int m_quietTicks = 0;
    int m_askedId = 0;
    bool m_isBuilt = false, m_isTouchEnabled = true, m_isTouchLocked = false;
};

}

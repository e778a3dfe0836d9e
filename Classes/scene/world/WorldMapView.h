#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/engine.h"
#include "Classes/net/Outcome.h"
#include "Classes/scene/world/BatchTagType.h"

namespace game {

class DynamicTiledMap;
class NewBaseTileInfo;
struct MarchDrawing;
struct MarchInfo;
struct WorldActivityInfo;
struct WorldCityInfo;
struct WorldMapState;

/// The scene of the world map: the land of one kingdom with its tiles and marches, the popups for tapped tiles, and the requests that start
/// from them. Parameters named `point` are the server's tile points, and those named `index` its tile indices.
class WorldMapView : public Layer, public ITouchDelegate {
public:
    static constexpr const char* mapFile = "map.tmx";
    /// Starts at the tile point `start`. (−1, −1) stands for the player's city, if it is on the map.
    static WorldMapView* create(Point start);
    /// Returns null if the world map is closed.
    static WorldMapView* instance();
    static void setInstance(WorldMapView* view);
    static void unsetInstance() { setInstance(nullptr); }
    ~WorldMapView() override;
    using Layer::init;
    bool init(Point start);
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    DynamicTiledMap* getMap() const;
    HFViewport* getViewport() const;
    /// Returns the layers and the drawn nodes. Only the source files of this scene may use them.
    WorldMapState& state() const { return *m_state; }

    /// Whether all tiles and marches must be drawn again.
    bool clearOnNextFrame = false;
    bool isTouchLocked = false;
    /// The uuid of the march that the view follows; "" if there is none.
    std::string followedMarch;
    bool getNeedOpenInfoView() const { return m_needOpenInfoView; }
    void setNeedOpenInfoView(bool need) { m_needOpenInfoView = need; }

    // Navigation, in WorldMapViewMoves.cpp
    /// Moves to a point in the kingdom that the map shows.
    void gotoTilePoint(Point point, bool force);
    void gotoTilePoint(Point point, int kingdom, bool force);
    /// Moves to the player's city, and changes the kingdom if needed.
    void goHome(bool force = false);
    void doChangeServer(int kingdom);
    void doAddCover();
    void doRemoveCover();
    void onWorldLeave();
    /// Handles the back key: closes the menu of a tile, otherwise the map's own popups. If nothing is open, returns to the city.
    void onPopupViewClear();
    void doGUIUpdate(bool show);
    void updateDirection();
    void updateSelfName();
    /// Moves to the player's city after it has moved; `index` is the new tile index, as a `Value` object.
    void onCityMoveCallback(Object* index);
    Point getViewCenterTilePoint() const;
    /// Requests the tiles around this tile; returns false if that is not allowed now, for example by the tutorial.
    bool askForTiles(int kingdom, int index);
    /// Requests the visible tiles again soon. Calls in quick succession cause only one request.
    void askForTilesSoon();
    /// Requests the marches and tiles again after notifications have been missed, without waiting for earlier answers.
    void enterAgain();
    static void showCoordinates(Point point);
    void hideWhatIsOffScreen();
    void onShowAAreaLb(bool show);

    // Touches, in WorldMapViewTouches.cpp
    bool isMiniMapModel() const;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    using ITouchDelegate::onSingleTouchBegin;
    using ITouchDelegate::onSingleTouchEnd;
    void onSingleTouchBegin(Point position) override;
    void onSingleTouchEnd(Point position) override;
    void onEndScroll(Point position) override;
    void onEndZoom(float scale) override;

    // The server's tiles, in WorldMapViewTiles.cpp
    /// Handles the answer for the visible area. Its keys are "timeStamp", "x", "y", "t", "points" and "m".
    void callBackMapInfo(Dictionary* answer);
    void asyncCityInfoParse(Object* job);
    void addCityInMainThread(Object* job);
    void onCreateCity(WorldCityInfo& tile);
    void onReleaseCity(WorldCityInfo& tile);
    /// Returns the indices of the tiles in an area of `rows` × `columns` cells around a cell.
    static std::set<int> getCurrentTile(Point centre, int rows, int columns, int columnCount);
    /// Clears the block of ground that contains this cell. With `restore`, shows the original ground again if the block has no object left.
    void setGroundTile(Point cell, bool restore);
    /// The following two functions draw a tile again; `index` is its tile index, as a `Value` object. The game calls only the first.
    void refreshMonster(Object* index);
    void resetTrebuchet(Object* index);
    void trebuchetAttack(Dictionary* shot);

    // Alliance territory, in WorldMapViewAreas.cpp
    void onHideSameBoard(int index);
    void updateAAreaInfo(int index, int size);
    void initAAreaBlankInfo(int index, int size, bool flag);
    void onRefreshAAreaBuilding(int index, int areaState, bool, bool);
    void doAddAllianceArea(int index, bool isOwn);
    void doAddConflictArea(const std::vector<int>& indices);
    void onSAHaAreaParcital(int index);

    // Tile popups, in WorldMapViewPopups.cpp
    void doTilePanelOpen(int index);
    /// Adds the popup above the map, in window coordinates.
    void addPopupView(Node* popup);
    /// Opens the popup as a dialog.
    void addPopupView1(Object* popup);
    /// Opens the popup as a full-screen view. Unused in the game.
    void addPopupView2(Object* popup);
    /// Adds the popup at its tile, so that it moves with the map.
    void addPopupView3(NewBaseTileInfo* popup);
    /// Adds the popup above the map and closes the tile's menu.
    void addPopupView4(Node* popup);
    /// Returns the open menu of a tile; null if there is none.
    NewBaseTileInfo* getTilePopup() const;
    /// Closes the open menu, if any. Returns true if a menu was open and the tile is empty land or unknown.
    bool removeWorldPopup(int index);
    /// Closes the uppermost dialog about a tile; returns false if none is open.
    bool closeTileDialog();
    /// Returns whether a dialog about a tile is open. That dialog is above all popups, except a dialog that is kept on top.
    static bool hasTileDialog();
    void removeTouchEffect();
    /// Removes the highlight if it is on the object with this main tile.
    void removeTouchEffectFrom(int mainIndex);
    void updateClickState();

    // Images of tiles, in WorldMapViewPictures.cpp, WorldMapViewItems.cpp and WorldMapViewEffects.cpp
    void addUnderNode(int index);
    void delUnderNode(int index);
    void doAddBatchItem(BatchTagType type, int index, Object* object = nullptr);
    void doDelBatchItem(BatchTagType type, int index);
    static int getBatchTag(BatchTagType type, int index);
    /// Returns the images of one part of a city, as rows with "pic", "x" and "y". `part` is 0 for front, 1 for left, 2 for back, 3 for
    /// right. `skin` −1 means no skin.
    static Array* getCityPicArr(int part, int level, bool isKing, int skin);
    static Array* getCityPicArr(const WorldCityInfo& tile, int level, int skin);
    /// Returns a node that shows all four parts of a city. Its origin is the middle of the front tile.
    static Node* createCityPicture(int level, bool isKing);
    static std::string getSpriteName(const WorldCityInfo& tile);
    static std::string getResNameByType(int resourceType);
    static int getThroneIndex(int id);
    /// Returns the animation of a figure or effect; null if the kind is unknown.
    static Action* createMarchAni(int kind, int direction, float duration, const std::string& name = "");
    void addParticleToBatch(Node* particle, int tag);
    void addWalkParticleToBatch(Node* particle, int tag);
    void removeWalkParticle(int tag);
    void playFreshResAni(int index);
    void doMonsterDeathCB(Object* indexAndName);
    void addAttackParticle(Object* effect);
    void addCityMoveParticle(Object* indexAndKind);
    void hideFlyArrow(float = 0);

    // Marches, in WorldMapViewMarches.cpp
    /// Updates the march's figure. Returns true if a moving march without a figure has got one.
    bool updateMarchTarget(MarchInfo& march, double now, float seconds);
    Node* createMarchSprite(MarchInfo& march);
    /// Ends the fight of a march; `uuid` is the march's id, as a `Value` object.
    void onBattleAniFinish(Object* uuid);
    void doClearAllMarch();
    /// Returns the march's position on the map, or (−1, −1) if the march is not drawn.
    Point getMarchPoint(const MarchInfo& march) const;
    void onTroopInfoShow(const std::string& uuid);

    // Player actions, in WorldMapViewActions.cpp and WorldMapViewTeleport.cpp
    void doAfterMarchDeploy(Dictionary* march, int marchType, const std::string& text, int extra);
    // The following three functions are static because they are also called in the city, where no map is open.
    static void doAfterMarchSpeedUp(Object* order, const Outcome& outcome = {});
    static void doAfterMarchCancel(Object* order, const Outcome& outcome = {});
    static void doAfterCityMove(Object* order);
    void doAfterCrossCityMove(Object* order);
    void doFavoriteAdd(const std::string& name, int index, int type, bool isEdit, int kingdom = 0);
    void onAddFavoriteCallback(Object* favorite);
    void onMarchCallback(Object* result);
    /// Updates the tiles of a city that has arrived (`kind` 1) or left (any other value).
    void doTeleport(int kind, int index, const std::string& owner);
    void onTeleportFinish(Object* indexAndKind);
    /// Returns the node that the tutorial highlights. If it is a tile, the view moves there. The present tutorial never highlights the map.
    Node* getNodeByType(const std::string& kind);
    /// Returns the node that a quest highlights, and moves the view there.
    Node* getNodeByTyeInQuest(const std::string& kind, int& index);

private:
    WorldMapView();
    void doGUIShow(Object*);
    void doGUIHide(Object*);
    void addViewport();
    void drawPendingTiles();
    void endCityEffects();
    void watchTiles();
    void askForNextWar(const WorldActivityInfo& war, int state);

    // Functions in WorldMapViewMoves.cpp and WorldMapViewTouches.cpp
    void glideTo(int index);
    void askForTilesAgain(float);
    /// Returns whether the tutorial is at a step that leads to a monster. The present table has none.
    static bool isLookingForMonster();
    void openMinimap();

    // Functions in WorldMapViewTiles.cpp and WorldMapViewAreas.cpp
    void takeTile(const Dictionary* row, Point centre, std::vector<int>& changed);
    /// Returns whether the tile is close enough to the view to keep its record.
    bool isKept(int index) const;
    void forgetFarTiles();
    void clearTiles();
    void doWhatWaited();
    void drawBorder(const WorldCityInfo& tile);

    // Functions in WorldMapViewPopups.cpp
    void openResourceTile(WorldCityInfo& tile);
    void openMonsterTile(WorldCityInfo& tile);
    Sprite* addHighlight(const WorldCityInfo& tile);
    void startPulse(const WorldCityInfo& tile);
    static Point popupPlaceOf(const WorldCityInfo& tile);

    // Functions in WorldMapViewPictures.cpp, WorldMapViewItems.cpp and WorldMapViewEffects.cpp
    void drawCity(const WorldCityInfo& tile);
    void drawMonster(WorldCityInfo& tile);
    void drawThrone(const WorldCityInfo& tile);
    void drawThroneProtection(int index);
    void addParticleItem(BatchTagType type, const WorldCityInfo& tile);
    void addMonsterFigure(BatchTagType type, const WorldCityInfo& tile);
    /// Adds a particle effect for each number from `first` to `last`, which is appended to `name`.
    void addParticles(const std::string& name, int first, int last, Point position, int tag);

    // Functions in WorldMapViewMarches.cpp
    bool moveMarch(MarchInfo& march, double now, float seconds);
    void addRoute(const MarchInfo& march);
    void startFight(MarchInfo& march);
    void occupyTarget(const MarchInfo& march);
    void leaveTarget(const MarchInfo& march);
    void markGathering(const MarchInfo& march);
    MarchDrawing& drawingOf(const MarchInfo& march);
    void removeLostMarches(float);

    std::unique_ptr<WorldMapState> m_state;
    bool m_needOpenInfoView = false;
};

}

#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Classes/Ext/HFViewport.h"
#include "Classes/engine.h"
#include "Classes/net/Outcome.h"
#include "Classes/scene/world/BatchTagType.h"

namespace game {

class DynamicTiledMap;
class NewBaseTileInfo;
struct MarchDrawing;
struct MarchInfo;
struct WorldCityInfo;
struct WorldMapState;

/// The scene of the world map: one kingdom's land with its tiles and marches, the popups of tapped tiles, and the requests
/// that start from there. Points are the server's tile points, and indices its tile indices.
class WorldMapView : public Layer, public ITouchDelegate {
public:
    static constexpr const char* mapFile = "map.tmx";
    /// (−1, −1) starts at the player's city.
    static WorldMapView* create(Point start);
    /// Null unless the world is shown.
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
    /// The layers and what is drawn in them, for the scene's own parts.
    WorldMapState& state() const { return *m_state; }

    /// The tiles are drawn anew: another kingdom is shown, or the game is back from the background.
    bool clearOnNextFrame = false;
    bool isTouchLocked = false;
    /// The march that the view keeps in its middle; "" for none.
    std::string followedMarch;
    bool getNeedOpenInfoView() const { return m_needOpenInfoView; }
    void setNeedOpenInfoView(bool need) { m_needOpenInfoView = need; }

    // Moving about, in WorldMapViewMoves.cpp
    /// In the kingdom on view: for places that the player sees there.
    void gotoTilePoint(Point point, bool force);
    void gotoTilePoint(Point point, int kingdom, bool force);
    /// To the player's city, out of any kingdom.
    void goHome(bool force = false);
    void doChangeServer(int kingdom);
    void doAddCover();
    void doRemoveCover();
    void onWorldLeave();
    /// The back key.
    void onPopupViewClear();
    void doGUIUpdate(bool show);
    void updateDirection();
    void updateSelfName();
    /// The index of the city's new tile, as a value.
    void onCityMoveCallback(Object* index);
    Point getViewCenterTilePoint() const;
    /// Asks the server what stands around this tile; false while the tutorial forbids it.
    bool askForTiles(int kingdom, int index);
    /// Asks again for the tiles on view: soon, and once for many calls. For news that may concern many of them.
    void askForTilesSoon();
    /// After a time without news: asks for the marches and the land anew, and waits for no earlier answer.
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
    /// The answer for the visible area: "timeStamp", "x", "y", "t", "points" and "m".
    void callBackMapInfo(Dictionary* answer);
    void asyncCityInfoParse(Object* job);
    void addCityInMainThread(Object* job);
    void onCreateCity(WorldCityInfo& tile);
    void onReleaseCity(WorldCityInfo& tile);
    /// The indices of so many cells around a cell.
    static std::set<int> getCurrentTile(Point centre, int rows, int columns, int columnCount);
    /// Clears the ground under what stands on this cell, or lets it grow again.
    void setGroundTile(Point cell, bool restore);
    /// These two get the index as a value.
    void refreshMonster(Object* index);
    void resetTrebuchet(Object* index);
    void trebuchetAttack(Dictionary* shot);

    // Land of alliances, in WorldMapViewAreas.cpp
    void onHideSameBoard(int index);
    void updateAAreaInfo(int index, int size);
    void initAAreaBlankInfo(int index, int size, bool flag);
    void onRefreshAAreaBuilding(int index, int areaState, bool, bool);
    void doAddAllianceArea(int index, bool isOwn);
    void doAddConflictArea(const std::vector<int>& indices);
    void onSAHaAreaParcital(int index);

    // Popups of tiles, in WorldMapViewPopups.cpp
    void doTilePanelOpen(int index);
    /// Over the map, in window points.
    void addPopupView(Node* popup);
    /// As a dialog; as a full-screen view.
    void addPopupView1(Object* popup);
    void addPopupView2(Object* popup);
    /// On the popup's tile, moving with the map.
    void addPopupView3(NewBaseTileInfo* popup);
    /// Over the map, in place of the tile's popup.
    void addPopupView4(Node* popup);
    /// The ring that is open; null for none.
    NewBaseTileInfo* getTilePopup() const;
    /// True when a popup was open and the tile is empty land.
    bool removeWorldPopup(int index);
    /// Closes the uppermost dialog about a tile; false when none is open.
    bool closeTileDialog();
    /// It lies above all popups but a dialog that is kept on top.
    static bool hasTileDialog();
    void removeTouchEffect();
    void updateClickState();

    // Pictures of tiles, in WorldMapViewPictures.cpp, WorldMapViewItems.cpp and WorldMapViewEffects.cpp
    void addUnderNode(int index);
    void delUnderNode(int index);
    void doAddBatchItem(BatchTagType type, int index, Object* object = nullptr);
    void doDelBatchItem(BatchTagType type, int index);
    static int getBatchTag(BatchTagType type, int index);
    /// Rows with "pic", "x" and "y". Parts: 0 front, 1 left, 2 back, 3 right; skin −1 is none.
    static Array* getCityPicArr(int part, int level, bool isKing, int skin);
    static Array* getCityPicArr(const WorldCityInfo& tile, int level, int skin);
    /// All four parts, around the middle of the front tile.
    static Node* createCityPicture(int level, bool isKing);
    static std::string getSpriteName(const WorldCityInfo& tile);
    static std::string getResNameByType(int resourceType);
    static int getThroneIndex(int id);
    /// Null for an unknown kind.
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
    /// True when the march had no figure yet.
    bool updateMarchTarget(MarchInfo& march, double now, float seconds);
    Node* createMarchSprite(MarchInfo& march);
    /// The march's uuid, as a value.
    void onBattleAniFinish(Object* uuid);
    void doClearAllMarch();
    /// Its position on the map; (−1, −1) when it is not drawn.
    Point getMarchPoint(const MarchInfo& march) const;
    void onTroopInfoShow(const std::string& uuid);

    // What the player does here, in WorldMapViewActions.cpp and WorldMapViewTeleport.cpp
    void doAfterMarchDeploy(Dictionary* march, int marchType, const std::string& text, int extra);
    // These three need no map: items give them from the city too
    static void doAfterMarchSpeedUp(Object* order, const Outcome& outcome = {});
    static void doAfterMarchCancel(Object* order, const Outcome& outcome = {});
    static void doAfterCityMove(Object* order);
    void doAfterCrossCityMove(Object* order);
    void doFavoriteAdd(const std::string& name, int index, int type, bool isEdit, int kingdom = 0);
    void onAddFavoriteCallback(Object* favorite);
    void onMarchCallback(Object* result);
    /// Kind 1 is the arrival of a city, any other its departure.
    void doTeleport(int kind, int index, const std::string& owner);
    void onTeleportFinish(Object* indexAndKind);
    /// What the tutorial and a quest point at; the view glides there.
    Node* getNodeByType(const std::string& kind);
    Node* getNodeByTyeInQuest(const std::string& kind, int& index);

private:
    WorldMapView();
    void doGUIShow(Object*);
    void doGUIHide(Object*);
    void addViewport();
    void drawPendingTiles();
    void endCityEffects();
    void watchTiles();

    // WorldMapViewMoves.cpp and WorldMapViewTouches.cpp
    void glideTo(int index);
    void askForTilesAgain(float);
    /// The tutorial is at one of the steps that lead to a monster.
    static bool isLookingForMonster();
    void openMinimap();

    // WorldMapViewTiles.cpp and WorldMapViewAreas.cpp
    void takeTile(const Dictionary* row, Point centre, std::vector<int>& changed);
    /// So near to the view that the tile's record is kept.
    bool isKept(int index) const;
    void forgetFarTiles();
    void clearTiles();
    void doWhatWaited();
    void drawBorder(const WorldCityInfo& tile);

    // WorldMapViewPopups.cpp
    void openResourceTile(WorldCityInfo& tile);
    void openMonsterTile(WorldCityInfo& tile);
    Sprite* addHighlight(const WorldCityInfo& tile);
    void startPulse(const WorldCityInfo& tile);
    static Point popupPlaceOf(const WorldCityInfo& tile);

    // WorldMapViewPictures.cpp, WorldMapViewItems.cpp and WorldMapViewEffects.cpp
    void drawCity(const WorldCityInfo& tile);
    void drawMonster(WorldCityInfo& tile);
    void drawThrone(const WorldCityInfo& tile);
    void drawThroneProtection(int index);
    void addParticleItem(BatchTagType type, const WorldCityInfo& tile);
    void addMonsterFigure(BatchTagType type, const WorldCityInfo& tile);
    /// Those of the name with each number from the first to the last.
    void addParticles(const std::string& name, int first, int last, Point position, int tag);

    // WorldMapViewMarches.cpp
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

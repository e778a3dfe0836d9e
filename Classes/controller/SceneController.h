#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

enum SceneId {
    SCENE_ID_LOADING = 0,
    SCENE_ID_CITY = 1,
    SCENE_ID_REPLAY = 2,
    SCENE_ID_GUI = 6,
    SCENE_ID_IMPERIAL = 10,
    SCENE_ID_WORLD = 11,
    SCENE_ID_TUTORIAL_SIEGE = 12,
};

/// Shows one scene layer at a time on the lowest display level, and gives access to the layers of the other levels.
class SceneController : public Object {
public:
    /// Factory of a scene's layer. `index` is the tile that the world map shows first, or −1.
    using Maker = std::function<Layer*(int index)>;
    static void registerScene(int sceneId, Maker maker);
    static bool hasScene(int sceneId);

    static SceneController* getInstance();
    static void purgeData();

    // Display levels: the children of the `SceneContainer`, drawn one above the other. Level 0 shows the scene (city, map or battle), 2 the
    // pages, 3 the main HUD, 4 the dialogs, and higher ones hints, notices and the tutorial.
    void setContainer(Node* container) { m_container = container; }
    Node* getNodeByLevel(int level) const;
    /// Returns the level's first child as a layer. Adds a layer to an empty level.
    Layer* getCurrentLayerByLevel(int level) const;
    /// Returns the level's first child as a layer, or null if the level is empty.
    Layer* findLayerByLevel(int level) const;
    void clearLayerByLevelAndSceneId(int level, int sceneId);

    // Main HUD
    void addGUI();
    void removeGUI();

    // Changing the scene
    void gotoLoading(Object* sender = nullptr);
    void gotoSceneById(int sceneId, bool keep = false, bool cleanUp = true, int index = -1);
    void clearLastScene(int targetId);
    void doInitScene(int sceneId, bool keep, bool cleanUp, bool fromTransition, int index);
    int getCurrentSceneId() const { return m_sceneId; }
    bool isInCity() const { return m_sceneId == SCENE_ID_CITY; }
    bool isGotoSelfScene(int sceneId) const { return sceneId == m_sceneId; }
    /// Shows a building's output flying to the main HUD, if the city is open.
    void onFlyOutPut(int buildingId, int amount);
    /// Picture of the screen before a move to another kingdom. If it is set, the loading scene leads to the map instead of the city.
    CCSafeObject<RenderTexture> m_screenSnapshot;

    // Layer tags. Each one combines the scene's id with the flags `keep` and `cleanUp`.
    static void setLayerTag(Layer* layer, int sceneId, bool keep, bool cleanUp);
    static int getSceneIdByTag(int tag);
    static bool shouldCleanUpSceneByTag(int tag) { return tag >= 2000; }

private:
    Weak<Node> m_container;
    int m_sceneId = 0;
};

inline SceneController* scenes() { return SceneController::getInstance(); }

/// Registers a scene when the library loads.
struct SceneEntry {
    SceneEntry(int sceneId, SceneController::Maker maker) { SceneController::registerScene(sceneId, std::move(maker)); }
};

}

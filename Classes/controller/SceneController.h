#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Scenes by number, as tags, tables and requests name them.
enum SceneId {
    SCENE_ID_LOADING = 0,
    SCENE_ID_MAIN = 1,
    SCENE_ID_BATTLE = 2,
    SCENE_ID_GUI = 6,
    SCENE_ID_IMPERIAL = 10,
    SCENE_ID_WORLD = 11,
    SCENE_ID_BATTLEFIELD = 12,
};

/// Puts one scene layer at a time on the lowest display level, and hands out the layers of the others.
class SceneController : public Object {
public:
    /// Scenes enter themselves here; `index` is a world tile's for the map, else −1.
    using Maker = std::function<Layer*(int index)>;
    static void registerScene(int sceneId, Maker maker);
    static bool hasScene(int sceneId);

    static SceneController* getInstance();
    static void purgeData();

    // Display levels
    void setContainer(Node* container) { m_container = container; }
    Node* getNodeByLevel(int level) const;
    /// The level's first child as a layer; an empty level gets one.
    Layer* getCurrentLayerByLevel(int level) const;
    /// Without making one.
    Layer* findLayerByLevel(int level) const;
    void clearLayerByLevelAndSceneId(int level, int sceneId);

    // Main HUD
    void addGUI();
    void removeGUI();

    // Switching
    void gotoLoading(Object* sender = nullptr);
    void gotoSceneById(int sceneId, bool keep = false, bool cleanUp = true, int index = -1);
    void clearLastScene(int targetId);
    void doInitScene(int sceneId, bool keep, bool cleanUp, bool fromTransition, int index);
    int getCurrentSceneId() const { return m_sceneId; }
    bool isGotoSelfScene(int sceneId) const { return sceneId == m_sceneId; }
    /// What a building has made flies to the main HUD, if the city shows.
    void onFlyOutPut(int buildingId, int amount);
    /// A picture of the map that covers a change of the kingdom.
    CCSafeObject<RenderTexture> m_screenSnapshot;

    // A layer's tag tells its scene and two flags
    static void setLayerTag(Layer* layer, int sceneId, bool keep, bool cleanUp);
    static int getSceneIdByTag(int tag);
    static bool shouldCleanUpSceneByTag(int tag) { return tag >= 2000; }

private:
    Weak<Node> m_container;
    int m_sceneId = 0;
};

inline SceneController* scenes() { return SceneController::getInstance(); }

/// Enters a scene at load.
struct EnterScene {
    EnterScene(int sceneId, SceneController::Maker maker) { SceneController::registerScene(sceneId, std::move(maker)); }
};

}

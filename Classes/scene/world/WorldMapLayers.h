#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelBatchNode;
class CCLineBatchedLayer;

/// The places in the draw order of the world map. Pictures of one kind lie together, so that they are drawn in one go.
struct WorldMapLayers {
    enum LineColor { Blue, Red, Green };
    static constexpr const char* linePictures[] = {"world_piont.png", "world_piont_red.png", "world_piont_green.png"};
    static constexpr int popupLevel = 7, coverLevel = 1;

    /// Adds them to the map and to the display levels.
    void build(Node* map);
    /// A place above all others in the march layer.
    Node* addEffect(Node* effect);

    // In the map
    Node *groundItems = nullptr, *marchLayer = nullptr, *tilePopups = nullptr;

    // In the ground items, from the bottom
    Node *borders = nullptr, *pictures = nullptr, *throne = nullptr, *groundFights = nullptr, *throneStatus = nullptr, *covers = nullptr,
         *plates = nullptr, *unbatched = nullptr, *texts = nullptr;
    CCLabelBatchNode* numbers = nullptr;
    Node *shadows = nullptr, *skeletons = nullptr, *areaLabels = nullptr, *flags = nullptr;

    // In the march layer
    CCLineBatchedLayer* lines[3] = {};
    Node *marchButtons = nullptr, *walkParticles = nullptr, *travellers = nullptr, *formations = nullptr, *markers = nullptr;

    // Over the window
    Ref<Node> notices, popups, cover;
    Ref<Sprite> spinner;

private:
    void buildGroundItems();
    void buildMarchLayer();
    void buildWindowLayers();
    int m_nextEffectZ = 11;
};

}

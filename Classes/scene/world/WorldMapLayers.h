#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelBatchNode;
class CCLineBatchedLayer;

/// The layers of the world map. Images of the same kind share a layer, which reduces the number of draw calls.
struct WorldMapLayers {
    enum LineColor { Blue, Red, Green };
    static constexpr const char* linePictures[] = {"world_piont.png", "world_piont_red.png", "world_piont_green.png"};
    static constexpr int popupLevel = 7, coverLevel = 1;

    /// Creates the layers. Those that are fixed to the window are added to the display levels, all others to `map`.
    void build(Node* map);
    /// Adds the effect above everything else in the march layer.
    Node* addEffect(Node* effect);

    // Children of the map, from bottom to top
    Node *groundItems = nullptr, *marchLayer = nullptr, *tilePopups = nullptr;

    // Children of `groundItems`, from bottom to top
    Node *borders = nullptr, *pictures = nullptr, *throne = nullptr, *groundFights = nullptr, *throneStatus = nullptr, *covers = nullptr,
         *plates = nullptr, *unbatched = nullptr, *texts = nullptr;
    CCLabelBatchNode* numbers = nullptr;
    Node *shadows = nullptr, *skeletons = nullptr, *areaLabels = nullptr, *flags = nullptr;

    // Children of `marchLayer`, from bottom to top
    CCLineBatchedLayer* lines[3] = {};
    Node *marchButtons = nullptr, *walkParticles = nullptr, *travellers = nullptr, *formations = nullptr, *markers = nullptr;

    // Layers fixed to the window
    Ref<Node> notices, popups, cover;
    Ref<Sprite> spinner;

private:
    void buildGroundItems();
    void buildMarchLayer();
    void buildWindowLayers();
    int m_nextEffectZ = 11;
};

}

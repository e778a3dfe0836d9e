/*
 * Builds the node tree of the world map: ground items, marches and tile popups hang below the map
 * node and so move with it, while notices, popups and the cover go to the scene's display levels.
 * `build` sets the parent pointers first, because the functions that fill them read these.
 */
#include "Classes/scene/world/WorldMapLayers.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCLabelBatch.h"
#include "Classes/Ext/effects/CCLineBatchedSprite.h"
#include "Classes/Ext/effects/ZDSkeleton.h"
#include "Classes/controller/SceneController.h"

namespace game {

namespace {
constexpr int noticesTag = 453567, popupsTag = 453568;

// With a null parent, the layer is returned unattached, and only a reference held by the caller
// keeps it.
template <class T = Node>
T* add(Node* parent, int zOrder, T* layer = Node::create()) {
    if (parent) parent->addChild(layer, zOrder);
    return layer;
}
}

void WorldMapLayers::build(Node* map) {
    groundItems = add(map, 2);
    marchLayer = add(map, 3);
    tilePopups = add(map, 4);
    buildGroundItems();
    buildMarchLayer();
    buildWindowLayers();
}

// The counter starts at 11, above the markers' 9, and grows with each call, so later effects cover
// earlier ones.
Node* WorldMapLayers::addEffect(Node* effect) { return add(marchLayer, m_nextEffectZ++, effect); }

void WorldMapLayers::buildGroundItems() {
    borders = add(groundItems, 0);
    pictures = add(groundItems, 1);
    throne = add(groundItems, 2);
    groundFights = add(groundItems, 3);
    throneStatus = add(groundItems, 4);
    // Covers and plates share z order 5, so the order of these two calls keeps the plates on top.
    covers = add(groundItems, 5);
    plates = add(groundItems, 5);
    unbatched = add(groundItems, 8);
    texts = add(groundItems, 9);
    numbers = add(groundItems, 10, CCLabelBatchNode::create("Arial_Bold_Regular.fnt"));
    shadows = add(groundItems, 12);
    skeletons = add(groundItems, 13, ZDSkeletonBatchLayer::create());
    areaLabels = add(groundItems, 15);
    flags = add(groundItems, 16);
}

void WorldMapLayers::buildMarchLayer() {
    // The colour is both array index and z order: Blue 0, Red 1, Green 2, below the buttons at 3.
    for (const LineColor color : {Blue, Red, Green}) lines[color] = add(marchLayer, color, CCLineBatchedLayer::create(linePictures[color]));
    marchButtons = add(marchLayer, 3);
    walkParticles = add(marchLayer, 4);
    travellers = add(marchLayer, 6);
    formations = add(marchLayer, 7);
    markers = add(marchLayer, 9);
}

void WorldMapLayers::buildWindowLayers() {
    notices = add(scenes()->getCurrentLayerByLevel(popupLevel), 0);
    popups = add(scenes()->getCurrentLayerByLevel(popupLevel), 0);
    cover = add(scenes()->getCurrentLayerByLevel(coverLevel), 0);
    notices->setTag(noticesTag);
    popups->setTag(popupsTag);

    spinner = add(notices, 0, CCLoadSprite::createSprite("loading_1.png"));
    const Size size = spinner->getContentSize();
    spinner->setPosition(5 + size.width / 2, 150 + size.height / 2);
    spinner->runAction(RepeatForever::create(RotateTo::create(0.5f, 720)));
}

}

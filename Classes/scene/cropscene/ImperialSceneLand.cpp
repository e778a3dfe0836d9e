/*
 * Puts the city's special places and animals on their nodes. Land blocks, flags and the event hall
 * are created by `addSpecial`, which also gives them their layers. `m_lands` holds the nodes of
 * the blocks by id: `refreashTile` replaces those that have become unlockable, and `unLockTile`
 * starts the animation that ends in `onRemoveSpeBuild`.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/life/Animal.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"

// Blocks of wild land, which hide locked plots, and the city's special places.

namespace game {

void ImperialScene::initBigTile() {
    for (const auto& [id, block] : buildings()->bigTiles)
        if (block.state == TILE_LOCKED) addLand(id);
    m_flags[0] = addSpecial(m_flagNode, SpeBuild::ArmyFlags);
    m_flags[1] = addSpecial(m_flagNode1, SpeBuild::ArmyFlags);
}

SpeBuild* ImperialScene::addSpecial(Node* place, int id) {
    SpeBuild* special = place ? SpeBuild::create(id) : nullptr;
    if (!special) return nullptr;
    special->setLayers(m_layers);
    place->addChild(special);
    special->setNamePos();
    return special;
}

void ImperialScene::removeSpecial(CCSafeObject<SpeBuild>& special) {
    if (!special) return;
    special->doBuildDelete();
    special->removeFromParent();
    special = nullptr;
}

void ImperialScene::addLand(int id) {
    const int number = buildings()->bigTiles[id].pos;
    if (number < 0 || number >= static_cast<int>(m_landNodes.size())) return;
    // Removing the old node first lets `refreashTile` use this method to replace a block. For a
    // new id, the entry is still empty and `removeSpecial` does nothing.
    removeSpecial(m_lands[id]);
    m_lands[id] = addSpecial(m_landNodes[number], id);
    // No empty entry may stay in `m_lands`, because `refreashTile` and `unLockTile` use the nodes
    // without a check.
    if (!m_lands[id]) m_lands.erase(id);
}

/// Updates the land blocks for which the castle has just reached the required level.
void ImperialScene::refreashTile() {
    // Collect the ids first: `addLand` can erase an entry of `m_lands`, which must not happen
    // while the loop walks through it.
    std::vector<int> grown;
    for (const auto& [id, land] : m_lands) {
        const BigTileInfo& block = buildings()->bigTiles[id];
        // Skip a block that was just cleared: it is no longer locked, but its node is still fading out.
        if (!land->canUnlock() && block.state == TILE_LOCKED && buildings()->getMainCityLv() >= block.lv) grown.push_back(id);
    }
    for (int id : grown) addLand(id);
}

void ImperialScene::unLockTile(Object* object) {
    // An object that is not an `Integer` is treated like an unknown id and ignored.
    const auto* id = dynamic_cast<Integer*>(object);
    const auto land = id ? m_lands.find(id->getValue()) : m_lands.end();
    if (land != m_lands.end()) land->second->onPlayUnlock();
}

void ImperialScene::onRemoveSpeBuild(int blockId) {
    const auto land = m_lands.find(blockId);
    if (land == m_lands.end()) return;
    removeSpecial(land->second);
    m_lands.erase(land);
}

void ImperialScene::createActiveBd(Object*) {
    if (!m_isBuilt || m_hall) return;
    m_hall = addSpecial(m_hdNode, SpeBuild::EventHall);
    post("msg_person_talk", m_hall);
}

void ImperialScene::addAnimal(int number, int kind) {
    // A place holds one animal at most, so a second call for the same number changes nothing.
    if (number < 0 || number >= static_cast<int>(m_animalNodes.size()) || m_animals.count(number)) return;
    Animal* animal = Animal::create(number, kind);
    if (!animal) return;
    animal->setLayers(m_layers);
    m_animalNodes[number]->addChild(animal);
    m_animals[number] = animal;
}

}

/*
 * Keeps a map from place to kind of animal, fills free places at random as the server's counts
 * demand, and requests more once the map has become small enough. A kill is sent to the server and
 * removed from the map without waiting for the answer.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/city/BuildingCommands.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/ImperialScene.h"

// The animals outside the city. Unused in the game.

namespace game {

namespace {
constexpr int placeCount = 24;
constexpr std::size_t enoughAnimals = 15;
enum Kind { Small, Big };

/// Returns a random free place; −1 if all are taken.
int freePlace(const std::map<int, int>& animals) {
    std::vector<int> places;
    for (int place = 0; place < placeCount; ++place)
        if (!animals.count(place)) places.push_back(place);
    return places.empty() ? -1 : places[data()->getRand(0, static_cast<int>(places.size()))];
}
}

void FunBuildController::addAnimalData(Dictionary* answer) {
    // Big animals come first, so they get the remaining places when there are too few for both
    // kinds.
    for (const auto& [key, kind] : {std::pair("bigMonster", Big), std::pair("smallMonster", Small)}) {
        for (int count = answer->intForKey(key); count > 0; --count) {
            const int place = freePlace(animals);
            if (place < 0) return;
            animals[place] = kind;
            if (ImperialScene* city = ImperialScene::current()) city->addAnimal(place, kind);
        }
    }
}

void FunBuildController::postRefreashAnimal() {
    if (animals.size() < enoughAnimals) (new AnimalRefreshCommand)->sendAndRelease();
}

void FunBuildController::killAnimalByPos(int place) {
    const auto animal = animals.find(place);
    if (animal == animals.end()) return;
    (new AnimalKillCommand(animal->second, place))->sendAndRelease();
    // Erase the entry only now: the command above reads the kind through the iterator, which
    // erasing makes invalid.
    animals.erase(animal);
}

}

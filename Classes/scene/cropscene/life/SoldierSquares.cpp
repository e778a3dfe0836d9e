#include "Classes/scene/cropscene/life/SoldierSquares.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"

namespace game {

namespace {
constexpr int mostInSquare = 9000, figureStandsFor = 1000, rowLength = 3;

/// The picture of a figure, the distance to the next figure in the row (`step`), and the distance to the next row (`row`).
struct Formation {
    const char* picture;
    Point step, row;
};
/// One formation for each of cavalry, infantry, archers and siege engines. `getSoldierSqerNum` and `soldierSquares` have the same order.
constexpr Formation formations[] = {{"a020_1_stand.png", {35, 23}, {-50, 25}},
                                    {"a010_1_stand.png", {24, 12}, {-30, 15}},
                                    {"a060_1_stand.png", {24, 12}, {-30, 15}},
                                    {"zhanche_1_stand.png", {44, 22}, {-56, 28}}};
constexpr int kinds = static_cast<int>(std::size(formations));

void addSoldierToMap(Node* ground, const Formation& formation, int soldiers, Point at) {
    const int figures = (soldiers + figureStandsFor - 1) / figureStandsFor;
    // Add the back row first, so that the front rows cover it.
    for (int i = figures - 1; i >= 0; --i) {
        Sprite* figure = CCLoadSprite::createSprite(formation.picture);
        figure->setPosition(at + formation.step * static_cast<float>(i % rowLength) + formation.row * static_cast<float>(i / rowLength));
        ground->addChild(figure);
    }
}
}

void fillSoldierSquares(Node* ground) {
    if (!ground) return;
    ground->removeAllChildren();
    const std::vector<int> army = armies()->getSoldierSqerNum();
    const std::vector<Point>& places = FunBuildController::soldierSquares();
    for (int kind = 0; kind < kinds; ++kind) {
        int soldiers = army[kinds + kind];
        for (int square = 0; square < army[kind] && soldiers > 0; ++square, soldiers -= mostInSquare)
            addSoldierToMap(ground, formations[kind], std::min(soldiers, mostInSquare), places[2 * kind + square]);
    }
}

}

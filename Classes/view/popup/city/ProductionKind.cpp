/*
 * Maps the resource numbers of the production pages to the resource, building type, effect and
 * icon, and reads the hourly output from the building controller.
 */
#include "Classes/view/popup/city/ProductionKind.h"

#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/effects.h"

namespace game {

namespace {
// `find` uses the number as index, so keep the entries in the enum's order: Food 0, Wood 1, Iron
// 2, Stone 3.
constexpr ProductionKind kinds[] = {{ResourceType::Food, FUN_BUILD_FOOD, effects::FoodOutput, "item_037.png"},
                                    {ResourceType::Wood, FUN_BUILD_WOOD, effects::WoodOutput, "item_030.png"},
                                    {ResourceType::Iron, FUN_BUILD_IRON, effects::IronOutput, "item_034.png"},
                                    {ResourceType::Stone, FUN_BUILD_STONE, effects::StoneOutput, "item_032.png"}};
}

const ProductionKind* ProductionKind::find(int kind) { return kind >= Food && kind <= Stone ? &kinds[kind] : nullptr; }

int ProductionKind::perHour() const { return static_cast<int>(buildings()->outputPerHour[resource]); }

}

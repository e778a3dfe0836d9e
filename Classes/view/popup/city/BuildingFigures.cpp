/*
 * Turns a building's record into a list of figures, each with a name, a picture, a value and a
 * bonus, already formatted for display. figuresOf picks the source by the building's type: the
 * text table in the record, the functions for stores and producers, or the fixed table in
 * columns(). Except for the text table, the values pass through figure(), which reads one
 * parameter and asks a Bonus function what the player's effects add. detailFiguresOf and
 * upgradeFiguresOf start from that list and adapt it.
 */
#include "Classes/view/popup/city/BuildingFigures.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/buildings.h"

namespace game {

namespace {
/// Returns what the player's effects add to a building's value.
using Bonus = int (*)(const FunBuildInfo& building, int value);

// `para` is a key of the building's `paras`. `unit` follows both the value and the bonus, and a
// null `bonus` means that no effect changes the value. depot and producer leave the name and the
// picture empty here and pass them to figure() themselves.
struct Column {
    int para;
    int part;  // which value to show if the parameter has several, counted from 1; 0 if it has only one
    const char *name, *picture;
    const char* unit = "";
    Bonus bonus = nullptr;
};

double effect(int id) { return CCCommonUtils::getEffectValueByNum(id); }

int moreOutput(const FunBuildInfo& building, int value) {
    const int resource = rules::resourceOf(building.type), usual = rules::addedOutput(value, resource, effectValue);
    // The boost counts up to and including the second `effectTime`; after that only the usual
    // addition remains.
    if (building.effectTime < data()->getWorldTime()) return usual;
    return usual + rules::boostedOutput(value, resource, buildings()->constants.boostPercent, effectValue);
}

// The rule returns the whole amount, but a Bonus must return only the addition: for a value of
// 1000 and a total of 1200, that is 200. moreTraps, largerMarch and strongerWall subtract for the
// same reason.
int moreSafe(const FunBuildInfo&, int value) { return rules::safeAmount(value, effectValue) - value; }

int fasterTraining(const FunBuildInfo& building, int) {
    // The types of the training buildings are 1000 apart and their effects have consecutive ids in
    // the same order. A type 2000 above the barracks therefore uses the effect
    // FirstArmTrainingSpeed + 2. A new type must fit both series.
    const int ownEffect = effects::FirstArmTrainingSpeed + (building.type - FUN_BUILD_BARRACKS) / 1000;
    // The effects are added before the fraction is cut off, so 2.5 and 2.5 give 5 and not 4.
    return static_cast<int>(effect(ownEffect) + effect(effects::TrainingSpeed));
}

int moreTraps(const FunBuildInfo&, int value) { return armies()->getMaxNumByType(ArmyController::Traps) - value; }

int largerMarch(const FunBuildInfo&, int value) { return TroopsController::getMaxSoilder() - value; }

int strongerWall(const FunBuildInfo&, int value) { return rules::wallDefence(value, effectValue) - value; }

// The tents pass null here, so they show their training speed without a bonus.
std::vector<Column> training(Bonus faster) {
    return {{1, 0, texts::batchSize, "icon_soldiernum.png"}, {2, 0, texts::trainingSpeed, "icon_soldierspd.png", "%", faster}};
}

/// The effects that the game shows for each building type. Some other types have functions of their own, see `figuresOf`.
const std::map<int, std::vector<Column>>& columns() {
    // The table is built at the first call and then kept. Its order is the order on the screen,
    // and upgradeFiguresOf renames the first figure of the hospital and the wall, so beds and
    // traps must stay first. The lambdas must not capture anything, since a Bonus is a plain
    // function pointer. The trade tax is negated because its effect lowers the value.
    static const std::map<int, std::vector<Column>> table{
        {FUN_BUILD_EMBASSY,
         {{1, 0, texts::helpsPerJob, "icon_hammer.png"},
          {2, 0, texts::secondsSavedPerHelp, "icon_time.png", "",
           [](const FunBuildInfo&, int) { return static_cast<int>(effect(effects::SavedPerHelp)); }},
          {3, 0, texts::alliedTroops, "icon_soldiernum.png", "",
           [](const FunBuildInfo&, int) { return static_cast<int>(effect(effects::AlliedTroops)); }},
          {4, 1, texts::tradeLoad, "icon_wheel.png", "",
           [](const FunBuildInfo&, int) { return static_cast<int>(effect(effects::TradeLoad)); }},
          {4, 2, texts::tradeTax, "icon_gold.png", "%",
           [](const FunBuildInfo&, int) { return -static_cast<int>(effect(effects::TradeTax)); }}}},
        {FUN_BUILD_HALL_OF_WAR, {{1, 0, texts::rallySize, "icon_soldiernum.png"}}},
        {FUN_BUILD_TENTS, training(nullptr)},
        {FUN_BUILD_HOSPITAL, {{1, 0, texts::infirmaryBeds, "icon_hospital_up.png"}}},
        {FUN_BUILD_WALL,
         {{1, 0, texts::trapLimit, "icon_spikes.png", "", moreTraps},
          {2, 0, texts::wallDefence, "icon_tower.png", "", strongerWall},
          {3, 0, texts::trapBuildingSpeed, "icon_time.png", "%",
           [](const FunBuildInfo&, int) { return static_cast<int>(effect(effects::TrapSpeed)); }},
          {4, 0, texts::trapBatchSize, "icon_hammer.png"}}},
        {FUN_BUILD_BARRACKS, training(fasterTraining)},
        {FUN_BUILD_STABLE, training(fasterTraining)},
        {FUN_BUILD_ARCHERY_RANGE, training(fasterTraining)},
        {FUN_BUILD_SIEGE_YARD, training(fasterTraining)},
        {FUN_BUILD_DRILL_GROUND, {{1, 0, texts::troopsPerMarch, "icon_flag.png", "", largerMarch}}},
        {FUN_BUILD_FORGE, {{1, 0, texts::forgingLuck, "icon_anvil.png", "%"}, {2, 0, texts::forgingSpeed, "icon_time.png", "%"}}},
    };
    return table;
}

// A missing parameter or part gives a figure with an empty value, which figuresOf removes. A value
// of "0" is not empty and stays in the list.
BuildingFigure figure(const FunBuildInfo& building, const Column& column, const std::string& name, const std::string& picture) {
    const auto para = building.paras.find(column.para);
    std::string text = para == building.paras.end() ? "" : para->second;
    if (column.part) {
        std::vector<std::string> parts;
        CCCommonUtils::splitString(text, ";", parts);
        // For the text "500;12", part 1 is "500", part 2 is "12", and part 3 would be empty.
        text = parts.size() < static_cast<std::size_t>(column.part) ? "" : parts[column.part - 1];
    }
    if (text.empty()) return {};
    const int value = text::toInt(text), more = column.bonus ? column.bonus(building, value) : 0;
    std::string bonus;
    // The sign is written separately, so the number is formatted without one: −5 with the unit "%"
    // becomes "-5%". A bonus of 0 leaves the text empty.
    if (more) bonus = (more > 0 ? "+" : "-") + CC_CMDITOA(std::abs(more)) + column.unit;
    return {name, picture, CC_CMDITOA(value) + column.unit, bonus};
}

std::vector<BuildingFigure> depot(const FunBuildInfo& building) {
    std::vector<BuildingFigure> figures;
    for (ResourceType resource : {ResourceType::Wood, ResourceType::Food, ResourceType::Iron, ResourceType::Stone}) {
        // A resource that the player has not unlocked gets no row, so the number of figures can
        // grow during the game.
        if (!buildings()->isUnlocked(resource)) continue;
        const int code = static_cast<int>(resource);
        figures.push_back(figure(building, {rules::safeColumn(code), 0, "", "", "", moreSafe}, CCCommonUtils::getResourceNameByType(code),
                                 CCCommonUtils::getResourceIcon1ByType(code)));
    }
    return figures;
}

std::vector<BuildingFigure> producer(const FunBuildInfo& building) {
    const auto product = productOf(building.type);
    // Types without a product of their own, which figuresOf also sends here, get the picture for
    // money.
    const std::string picture = product ? CCCommonUtils::getResourceIcon1ByType(static_cast<int>(*product)) : "ui_money.png";
    std::vector<BuildingFigure> figures{figure(building, {1, 0, "", "", "", moreOutput}, lang(texts::outputPerHour), picture)};
    // The quarry delivers its output automatically, so it has no storage to show.
    if (building.type != FUN_BUILD_STONE)
        figures.push_back(figure(building, {2, 0, "", ""}, lang(texts::storageCapacity), "icon_cangku.png"));
    return figures;
}

/// Returns the effects from the building's own table in `information`. In that text "|" separates rows and ";" fields. The first row
/// contains the text ids of the names. Each further row is for one level, and its fields are text ids with a number, as in "400991,60".
std::vector<BuildingFigure> ownTable(const FunBuildInfo& building) {
    std::vector<std::string> levels, names, values;
    CCCommonUtils::splitString(building.information, "|", levels);
    // Row 0 holds the names, so the level is also the index of its row. With three rows, levels 1
    // and 2 have values; level 0 would hit the names and level 3 would be beyond the end, so both
    // return an empty list.
    if (building.level < 1 || levels.size() <= static_cast<std::size_t>(building.level)) return {};
    CCCommonUtils::splitString(levels[0], ";", names);
    CCCommonUtils::splitString(levels[building.level], ";", values);
    std::vector<BuildingFigure> figures;
    // Field 0 of each row is left out. Names and values are matched by position, and the shorter
    // row sets the end.
    for (std::size_t i = 1; i < std::min(names.size(), values.size()); ++i) {
        std::vector<std::string> value;
        CCCommonUtils::splitString(values[i], ",", value);
        // "400991,60" gives the text 400991 with 60 inserted. A field without a number is skipped,
        // and the picture stays empty, so whoever shows the figure must allow for that.
        if (value.size() > 1) figures.push_back({lang(names[i]), "", lang(value[0], CC_CMDITOA(text::toInt(value[1]))), ""});
    }
    return figures;
}
}

// A type that matches none of the cases gives an empty list, so callers must not rely on a first
// element.
std::vector<BuildingFigure> figuresOf(const FunBuildInfo& building) {
    std::vector<BuildingFigure> figures;
    if (building.type == FUN_BUILD_TURRET || building.type == FUN_BUILD_WELL) {
        figures = ownTable(building);
    } else if (building.type == FUN_BUILD_WAREHOUSE) {
        figures = depot(building);
    } else if (productOf(building.type) || building.type == FUN_BUILD_MINT || building.type == FUN_BUILD_SILVER) {
        figures = producer(building);
    } else if (const auto found = columns().find(building.type); found != columns().end()) {
        for (const Column& column : found->second) figures.push_back(figure(building, column, lang(column.name), column.picture));
    }
    figures.erase(std::remove_if(figures.begin(), figures.end(), [](const BuildingFigure& each) { return each.value.empty(); }),
                  figures.end());
    return figures;
}

std::vector<BuildingFigure> detailFiguresOf(const FunBuildInfo& building) {
    std::vector<BuildingFigure> figures = figuresOf(building);
    const ArmyController* army = armies();
    if (building.type == FUN_BUILD_TENTS)
        figures.push_back(
            {lang(texts::totalBatchSize), "icon_soldiernum.png", CC_CMDITOA(army->getMaxNumByType(ArmyController::Training)), ""});
    if (building.type == FUN_BUILD_HOSPITAL) {
        // The two counts differ by what is shown as the bonus: 500 and 560 give "500" and "+60".
        // If the second count is not larger, the bonus stays empty.
        const int beds = army->getMaxNumByType(ArmyController::Hospital, true),
                  more = army->getMaxNumByType(ArmyController::Hospital) - beds;
        figures.push_back(
            {lang(texts::bedsInAllInfirmaries), "icon_hospital_up.png", CC_CMDITOA(beds), more > 0 ? "+" + CC_CMDITOA(more) : ""});
    }
    return figures;
}

std::vector<BuildingFigure> upgradeFiguresOf(const FunBuildInfo& building) {
    std::vector<BuildingFigure> figures = figuresOf(building);
    // The lines below access the first figure, which an empty list does not have.
    if (figures.empty()) return figures;
    if (building.type == FUN_BUILD_HOSPITAL) figures[0].name = lang(texts::woundedCaption);
    if (building.type == FUN_BUILD_WALL) figures[0].name = lang(texts::trapsCaption);
    if (!productOf(building.type)) return figures;
    // Only the output is kept. The storage is then added again under the caption used for
    // upgrades, provided that the building has a value for it.
    figures.resize(1);
    figures[0].name = lang(texts::upgradedOutputPerHour);
    const BuildingFigure store = figure(building, {2, 0, "", ""}, lang(texts::upgradedCapacity, ""), "icon_cangku.png");
    if (!store.value.empty()) figures.push_back(store);
    return figures;
}

// The type is part of the file name: 123000 gives "build_icon_123000.png". A new building type
// therefore needs a picture named this way.
std::string buildingPicture(int buildingType) { return "build_icon_" + std::to_string(buildingType) + ".png"; }

}

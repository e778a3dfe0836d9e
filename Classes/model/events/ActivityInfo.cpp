/*
 * Turns one event row from the server into the stages and prizes that fit the player's level. The
 * plain values are stored first; then levelIndex compares level with the bounds in lv, and the
 * resulting index selects both the required scores and the prize lists. takePrizes joins the two,
 * so scoreRange must be filled before it runs.
 */
#include "Classes/model/events/ActivityInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/model/city/FunBuildInfo.h"

namespace game {

namespace {
constexpr int byCastleLevel = 1;

int castleLevel() {
    const FunBuildInfo* castle = findBuilding(buildings()->getMaxLvBuildByType(FUN_BUILD_CASTLE));
    return castle ? castle->level : 0;
}

std::vector<int> numbersIn(const std::string& list) {
    std::vector<int> numbers;
    for (const std::string& number : CCCommonUtils::splitString(list, ";")) numbers.push_back(text::toInt(number));
    return numbers;
}
}

ActivityInfo* ActivityInfo::create() {
    auto* info = new ActivityInfo;
    info->autorelease();
    return info;
}

void ActivityInfo::parse(const Dictionary* row) {
    if (!row) return;
    st = worldSeconds(row->longForKey("st") / 1000);
    et = worldSeconds(row->longForKey("et") / 1000);
    id = row->stringForKey("id");
    t = row->intForKey("t");
    rewardFlag = row->stringForKey("rewardFlag");
    // The text "3;10|4;20" becomes action[3] = 10 and action[4] = 20. A pair with fewer than two
    // numbers is skipped.
    for (const std::string& pair : CCCommonUtils::splitString(row->stringForKey("action"), "|"))
        if (const std::vector<int> numbers = numbersIn(pair); numbers.size() >= 2) action[numbers[0]] = numbers[1];
    // A level in the row wins. Without one, type 1 uses the castle's level and other types use 0.
    level = row->has("level") ? row->intForKey("level") : t == byCastleLevel ? castleLevel() : 0;
    lv = row->stringForKey("lv");

    const int index = levelIndex();
    scoreRange = numbersIn(CCCommonUtils::split(row->stringForKey("scoreRange"), "|")->stringAt(index));
    takePrizes(CCCommonUtils::castDict(row->objectForKey("prize"))->arrayForKey("lv" + std::to_string(index)));
    board = CCCommonUtils::castDict(row->objectForKey("board"))->arrayForKey("1");
    score = row->intForKey("score");
}

int ActivityInfo::levelIndex() const {
    const std::vector<int> bounds = numbersIn(lv);
    // With bounds 10;20;30, level 15 gives 1, because 20 is the first bound above it. The last
    // bound is not compared, so level 35 stops there and gives 2.
    if (bounds.empty()) return 0;
    return static_cast<int>(std::find_if(bounds.begin(), bounds.end() - 1, [this](int bound) { return bound > level; }) - bounds.begin());
}

void ActivityInfo::takePrizes(const Array* stages) {
    prizeList = Array::create();
    // A stage that has no required score in scoreRange is dropped.
    for (unsigned stage = 0; stages && stage < stages->count() && stage < scoreRange.size(); ++stage) {
        const auto* prizes = dynamic_cast<const Array*>(stages->objectAtIndex(stage));
        for (unsigned i = 0; prizes && i < prizes->count(); ++i)
            if (const Dictionary* prize = prizes->dictAt(i))
                prizeList->addObject(
                    rowOf({{"type", prize->intForKey("type")}, {"value", prize->longForKey("value")}, {"need", scoreRange[stage]}}));
    }
}

}

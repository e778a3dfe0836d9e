/*
 * Reads a talent from its table row and compares its conditions with the current levels in
 * TalentController, so the result can change between calls.
 */
#include "Classes/model/lord/TalentInfo.h"

#include "Classes/controller/lord/TalentController.h"
#include "Classes/model/lord/numbersIn.h"

namespace game {

TalentInfo::TalentInfo(Dictionary* row)
    : id(row->intForKey("id")),
      maxLevel(row->intForKey("levelmax")),
      effect(row->intForKey("effect")),
      open(row->stringForKey("open")),
      relation(row->stringForKey("relation")),
      values(numbersIn(row->stringForKey("value"), ";")) {
    // A missing site gives the position 0, 0.
    const std::vector<int> site = numbersIn(row->stringForKey("site"), ",", 2);
    siteX = site[0];
    siteY = site[1];
}

std::vector<TalentInfo::Condition> TalentInfo::getUnmetConditions() const {
    std::vector<Condition> unmet;
    for (const std::string& entry : CCCommonUtils::splitString(open, "|")) {
        const std::vector<int> need = numbersIn(entry, ";");
        if (need.size() < 2) continue;
        const TalentInfo* other = TalentController::getInstance()->getInfoById(need[0]);
        // An unknown talent counts as level 0, so it fails each condition of level 1 or more.
        if ((other ? other->level : 0) < need[1]) unmet.push_back({need[0], need[1]});
    }
    return unmet;
}

// The first value belongs to level 1, so level 3 reads `values[2]`; level 0 gives 0.
int TalentInfo::valueAt(int wanted) const { return wanted >= 1 && wanted <= static_cast<int>(values.size()) ? values[wanted - 1] : 0; }

}

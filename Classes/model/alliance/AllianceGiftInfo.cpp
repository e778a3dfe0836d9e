/*
 * Copies a gift's data from a server row. Fields whose keys are missing keep their values, so a
 * partial row can update a gift that is already filled.
 */
#include "Classes/model/alliance/AllianceGiftInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void AllianceGiftInfo::updateInfo(const Dictionary* row) {
    take(row, "id", id);
    take(row, "icon", icon);
    take(row, "desc", desc);
    take(row, "name", name);
    take(row, "giftId", giftId);
    take(row, "gifttype", giftType);
    take(row, "giftlevel", giftLevel);
    take(row, "timeleft", timeLeft);
    take(row, "valid", valid);
    take(row, "item", item);
    take(row, "exp", exp);
    take(row, "para", para);
}

}

/*
 * Reads the state of the prayers and counts the free ones left. The order of `names` fixes which
 * resource each index of `amounts` and `goldPrices` means.
 */
#include "Classes/model/city/SacrificeInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"

namespace game {

void SacrificeInfo::parse(Dictionary* data) {
    static const std::string names[] = {"wood", "food", "iron", "silver", "steel"};
    ct = static_cast<int>(data->doubleForKey("ct"));
    take(data, "prayCount", prayCount);
    take(data, "prayCountFree", prayCountFree);
    take(data, "prayCountMax", prayCountMax);
    if (data->has("freeFromItem")) setPrayCountFromItem(data->intForKey("freeFromItem"));
    for (int i = 0; i < 5; ++i) {
        take(data, names[i], amounts[i]);
        goldPrices[i] = data->intForKey("gold" + names[i]);
    }
    isFirstFree = data->boolForKey("isFirstFree");
    isSteelOpen = data->boolForKey("isSteelOpen");
}

// With 3 free prayers, 1 used and 2 from items, the result is 4. It is 0 when exactly the free
// ones are used up, and -1 when more were used and no item helps.
int SacrificeInfo::getLeftFreeCount() const {
    const int left = plus(std::max(0, prayCountFree - prayCount), freeFromItem);
    return left > 0 || prayCount == prayCountFree ? left : -1;
}

}

#pragma once

#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"

namespace game {

/// The player's wishes for resources: the daily limits, and what each wish brings and costs.
class SacrificeInfo : public Object {
public:
    void parse(Dictionary* data);
    void setPrayCountFromItem(int count) { freeFromItem = std::max(0, count); }
    bool canPray() const { return prayCount < prayCountMax; }
    bool canFreePray() const { return freeFromItem > 0 || prayCount < prayCountFree; }
    /// Returns the number of free wishes that are left. Returns −1 instead of 0 if `prayCount` is higher than `prayCountFree`.
    int getLeftFreeCount() const;

    int ct = 0;
    /// `amounts`: what one wish brings. `goldPrices`: its price in gold. Both are indexed by resource code, from wood to silver.
    int amounts[5] = {}, goldPrices[5] = {};
    bool isFirstFree = false, isSteelOpen = false;
    int freeFromItem = 0, prayCountFree = 0, prayCountMax = 0, prayCount = 0;
};

}

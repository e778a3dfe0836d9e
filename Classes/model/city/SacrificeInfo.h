#pragma once

#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"

namespace game {

/// The player's wishes for resources: how many a day, and what each brings and costs.
class SacrificeInfo : public Object {
public:
    void parse(Dictionary* data);
    void setPrayCountFromItem(int count) { freeFromItem = std::max(0, count); }
    bool canPray() const { return prayCount < prayCountMax; }
    bool canFreePray() const { return freeFromItem > 0 || prayCount < prayCountFree; }
    /// −1 when none is free.
    int getLeftFreeCount() const;

    int ct = 0;
    /// By resource code, wood to silver: what one wish brings, and its gold.
    int amounts[5] = {}, goldPrices[5] = {};
    bool isFirstFree = false, isSteelOpen = false;
    bool parsed = true;  // no wish is under way
    int freeFromItem = 0, prayCountFree = 0, prayCountMax = 0, prayCount = 0;
};

}

#pragma once

#include "Classes/Ext/values.h"
#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"

namespace game {

/// The city's resources. Where a resource has a code, use the functions: the names of some fields are misleading, see `ResourceType`.
class ResourceInfo {
public:
    int amount(ResourceType type) const { return const_cast<ResourceInfo*>(this)->slot(type); }
    void setAmount(ResourceType type, int amount) { slot(type) = amount; }
    /// Subtracts from the amount of a resource, which does not fall below 0.
    void spend(ResourceType type, int amount) { slot(type) = std::max(0, slot(type) - amount); }
    /// Adds back what was spent on a request that failed. `spentAt` is the value of `news` when it was spent: if `setResourceData` has
    /// stored new amounts since then, these are already correct.
    void refund(ResourceType type, int amount, int spentAt) {
        if (news == spentAt) slot(type) = plus(slot(type), amount);
    }
    /// Stores the amounts that `data` contains, and notifies the screens.
    void setResourceData(Dictionary* data);

    /// How many times `setResourceData` has stored amounts; see `refund`.
    int news = 0;
    int wood = 0, silver = 0, iron = 0, food = 0, steel = 0, chip = 0, diamond = 0;

private:
    int& slot(ResourceType type) {
        static int none;
        switch (type) {
            case ResourceType::Wood: return wood;
            case ResourceType::Food: return food;
            case ResourceType::Iron: return iron;
            case ResourceType::Stone: return silver;
            case ResourceType::Silver: return steel;
            default: none = 0; return none;
        }
    }
};

}

#pragma once

#include "Classes/Ext/values.h"
#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"

namespace game {

/// What the city holds. Screens ask by code; only this record knows under which names the server sends the amounts.
class ResourceInfo {
public:
    int amount(ResourceType type) const { return const_cast<ResourceInfo*>(this)->slot(type); }
    void setAmount(ResourceType type, int amount) { slot(type) = amount; }
    /// Takes from the amount, never below 0.
    void spend(ResourceType type, int amount) { slot(type) = std::max(0, slot(type) - amount); }
    /// What was spent while `news` had this value, and then not taken. Amounts that have come since do not lack it.
    void giveBack(ResourceType type, int amount, int spentAt) {
        if (news == spentAt) slot(type) = plus(slot(type), amount);
    }
    /// New amounts from the server; missing ones stay. Tells the screens.
    void setResourceData(Dictionary* data);

    /// How often the server has told the amounts. What was spent here before is in its last word, unless it was refused.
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

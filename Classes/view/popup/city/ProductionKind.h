#pragma once

#include "Classes/model/ResourceType.h"

namespace game {

/// A resource as the screens of the city's production know it. They number them in an order of their own.
struct ProductionKind {
    enum { None = -1, Food, Wood, Iron, Stone };
    /// Null for other numbers.
    static const ProductionKind* find(int kind);

    /// Of all its buildings, without bonuses.
    int perHour() const;
    /// Of the main building.
    int neededLevel() const;
    bool isLocked() const;

    ResourceType resource;
    int buildingType;
    int effect;
    const char* icon;
};

}

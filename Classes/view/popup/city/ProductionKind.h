#pragma once

#include "Classes/model/ResourceType.h"

namespace game {

/// A resource on the pages about production. These pages number the resources differently from `ResourceType`.
struct ProductionKind {
    enum { None = -1, Food, Wood, Iron, Stone };
    /// Returns the resource with the number `kind`; null if there is none.
    static const ProductionKind* find(int kind);

    /// The hourly output of all buildings for this resource, without bonuses.
    int perHour() const;

    ResourceType resource;
    int buildingType;
    int effect;
    const char* icon;
};

}

#pragma once

#include <algorithm>

#include "Classes/engine.h"

namespace game {

/// Sets the bar's width to a fraction of the full width, but at least to the bar's height, so that its round ends keep their shape.
inline void fillBar(NineSlice* bar, float fullWidth, float share) {
    const float height = bar->getContentSize().height;
    bar->setPreferredSize(Size(std::max(height, fullWidth * share), height));
}

}

#pragma once

#include <algorithm>

#include "Classes/engine.h"

namespace game {

/// Fills a share of the full width, but never so little that the bar's round ends lose their shape.
inline void fillBar(NineSlice* bar, float fullWidth, float share) {
    const float height = bar->getContentSize().height;
    bar->setPreferredSize(Size(std::max(height, fullWidth * share), height));
}

}

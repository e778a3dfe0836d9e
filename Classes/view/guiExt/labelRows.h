#pragma once

// Labels that stand side by side.

#include "Classes/Ext/CCLabelZD.h"

namespace game {

/// As wide as it is drawn.
inline float drawnWidth(const CCLabelZD* label) { return label->getContentSize().width * label->getOriginScaleX(); }

/// Puts a label right of another; both are anchored at their left.
inline void placeAfter(CCLabelZD* label, const CCLabelZD* before, float gap) {
    label->setPositionX(before->getPositionX() + drawnWidth(before) + gap);
}

}

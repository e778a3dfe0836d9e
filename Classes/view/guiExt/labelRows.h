#pragma once

// Functions for labels that are side by side.

#include "Classes/Ext/CCLabelZD.h"

namespace game {

/// Returns the width of the label on the screen, including its scale.
inline float drawnWidth(const CCLabelZD* label) { return label->getContentSize().width * label->getOriginScaleX(); }

/// Places a label to the right of another one. Both must have their anchor point at the left.
inline void placeAfter(CCLabelZD* label, const CCLabelZD* before, float gap) {
    label->setPositionX(before->getPositionX() + drawnWidth(before) + gap);
}

}
